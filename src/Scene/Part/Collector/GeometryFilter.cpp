/*
 * Decides which picks on the bodies of collectors a filter lets through. The face, edge and vertex
 * filters work alike: PreQualify turns away selections by class, CanSelectAll accepts without
 * looking at geometry, and only then are the kind of body and the shape compared with the
 * subtypes. YOxBodyFilter instead takes a pick on any part of a body, checks the path and the kind
 * of body, and replaces the pick with a selection of the whole body.
 */
#include "Scene/Part/Collector/GeometryFilter.h"

#include "QvSrv/Collector/GroupSelection.h"
#include "Scene/Part/Collector/BodySelection.h"
#include "Scene/Part/Resources.h"
#include "Vy-Qoj/Geometry.h"
#include "Vy-Qoj/Topology.h"

namespace {
// After the general text, the others follow the bits of ESubType from the lowest up: planar faces
// for 0x1, faces of surfaces for 0x80. A new subtype needs its text in the matching place; the
// same goes for the edges and vertices below.
constexpr QVxNamedFilterItem::Texts kFaceTexts{MSG_FACES,
                                               {MSG_PLANAR_FACES, MSG_CYLINDRICAL_FACES, MSG_CONICAL_FACES,
                                                MSG_TOROIDAL_FACES, MSG_SPHERICAL_FACES, MSG_OTHER_FACES,
                                                MSG_COLLECTED_FACES_OF_SOLIDS, MSG_FACES_OF_SURFACES}};
constexpr QVxNamedFilterItem::Texts kEdgeTexts{MSG_EDGES,
                                               {MSG_LINEAR_EDGES, MSG_CIRCULAR_EDGES, MSG_OTHER_EDGES,
                                                MSG_COLLECTED_EDGES_OF_SOLIDS, MSG_EDGES_OF_SURFACES,
                                                MSG_EDGES_OF_WIRES}};
constexpr QVxNamedFilterItem::Texts kVertexTexts{
    MSG_VERTICES, {MSG_COLLECTED_VERTICES_OF_SOLIDS, MSG_VERTICES_OF_SURFACES, MSG_VERTICES_OF_WIRES}};

KUx::BodyType GetBodyType(const YOxBodyNodeSelection& selection)
{
    return vyx::GetBodyType(vyx::find_owning_entity(selection.GetEntity()));
}

bool IsOnMultiBodyNode(const VOxScenePath& path)
{
    // The node may stand anywhere on the path, not just at its end.
    return std::any_of(path.begin(), path.end(),
                       [](const auto& node) { return TQuRefCast<YOxMultiBodyNode>(node) != nullptr; });
}
} // namespace

YOxFaceFilter::YOxFaceFilter(uint32_t subtypes) : QVxFilterItemFor(kFaceTexts, subtypes) {}

bool YOxFaceFilter::Admits(const YOxFaceSelection& selection)
{
    if (!PreQualify(typeid(selection)))
        return false;
    if (CanSelectAll())
        return true;
    // The body is tested before the shape, and both must pass. With Plane and SolidBodies, 0x41, a
    // planar face of a solid is admitted, while one of a surface body fails here because 0x80 is
    // not set. Whatever is not a solid counts as a surface body.
    if (!IsSelectable(GetBodyType(selection) == KUx::SolidBody ? SolidBodies : SurfaceBodies))
        return false;
    switch (vyx::get_surface_equation(selection.Face()).kind) {
    case vyx::SurfaceEquation::Kind::Plane:
        return IsSelectable(Plane);
    case vyx::SurfaceEquation::Kind::Cylinder:
        return IsSelectable(Cylinder);
    case vyx::SurfaceEquation::Kind::Cone:
        return IsSelectable(Cone);
    case vyx::SurfaceEquation::Kind::Torus:
        return IsSelectable(Torus);
    case vyx::SurfaceEquation::Kind::Sphere:
        return IsSelectable(Sphere);
    default:
        return IsSelectable(OtherFace);
    }
}

YOxEdgeFilter::YOxEdgeFilter(uint32_t subtypes) : QVxFilterItemFor(kEdgeTexts, subtypes) {}

bool YOxEdgeFilter::Admits(const YOxEdgeSelection& selection)
{
    if (!PreQualify(typeid(selection)))
        return false;
    if (CanSelectAll())
        return true;
    const KUx::BodyType body = GetBodyType(selection);
    // Bodies that are neither solid nor surface count as wires. With Line and WireBodies, 0x21, a
    // straight edge of a wire passes, but the same edge on a solid is refused for want of 0x8.
    if (!IsSelectable(body == KUx::SolidBody ? SolidBodies : body == KUx::SurfaceBody ? SurfaceBodies : WireBodies))
        return false;
    const vyx::CurveEquation curve = vyx::get_curve_equation(selection.Edge());
    // Straightness is asked first; what is neither straight nor an ellipse, such as a spline,
    // falls to OtherCurve.
    return IsSelectable(vyx::is_straight(curve) ? Line : vyx::is_ellipse(curve) ? Ellipse : OtherCurve);
}

YOxVertexFilter::YOxVertexFilter(uint32_t subtypes) : QVxFilterItemFor(kVertexTexts, subtypes) {}

bool YOxVertexFilter::Admits(const YOxVertexSelection& selection)
{
    // The three bits work together, not one by one. With SolidBodies and WireBodies, 0x5, this is
    // false, and a vertex of a solid is then refused although its bit is set; one of a wire body
    // passes.
    const bool admitsAll =
        CanSelectAll() || (IsSelectable(SolidBodies) && IsSelectable(SurfaceBodies) && IsSelectable(WireBodies));
    return admitsAll || (IsSelectable(WireBodies) && GetBodyType(selection) == KUx::WireBody);
}

YOxGroupFilter::YOxGroupFilter() : ZOxTypeFilterItem(typeid(YOxBucketSelection), typeid(YOxSubGroupSelection), 0, true)
{
}

YOxBodyFilter::YOxBodyFilter(bool accept, bool withWires) : ZOxEntityFilterItem(nullptr, accept), m_withWires(withWires)
{
}

bool YOxBodyFilter::PreQualify(const JAxHierPath& path)
{
    // Paths of another class, such as that of a browser entry, give null here and are refused.
    const auto* scenePath = dynamic_cast<const VOxScenePath*>(&path);
    return scenePath && IsOnMultiBodyNode(*scenePath);
}

bool YOxBodyFilter::Qualify(const SmartPtr<ZOxSelection>& selection)
{
    const auto picked = DynamicCast<YOxBodyNodeSelection>(selection);
    if (!picked || !IsOnMultiBodyNode(picked->GetPath()))
        return false;
    const QUxRef body = picked->GetEERef();
    // The kind matters only when wires are unwanted. A missing reference, or one without a target,
    // has no kind to ask for and is let through.
    return m_withWires || !body || !body.GetTarget() || body.GetKind() != KUx::WireBody;
}

bool YOxBodyFilter::TranslateSelection(const SmartPtr<ZOxSelection>& accepted, SmartPtr<ZOxSelection>& result)
{
    const auto picked = DynamicCast<YOxBodyNodeSelection>(accepted);
    if (!picked)
        return false;
    // The picked entity may be a face, an edge or a vertex; its owner becomes the entity of the
    // new selection. Node, path and picked point are carried over, but the box is not, so the
    // constructor offers that of the whole body instead.
    result = MakeCounted<YOxBodySelection>(picked->GetBodyNode(), vyx::find_owning_entity(picked->GetEntity()),
                                           picked->GetPath(), picked->ClosestPoint());
    return true;
}
