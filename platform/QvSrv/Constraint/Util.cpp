/*
 * Answers what the constraint glyphs of plane and space sketches need to know: which constraints
 * get a glyph, where one meets its curves, what geometry it refers to and which other glyphs
 * belong to it. Both kinds of sketch share the templates at the top, and small overloads and
 * converters supply what differs between them. The display lists made here are in sketch
 * coordinates. The last functions update the scene and highlight a glyph.
 */
#include "QvSrv/Constraint/Util.h"

#include "QvSrv/Sketch/KdrInterfaces.h"
#include "QvVoObjects/Sketch/SketchGlyphs.h"
#include "QvVoObjects/Sketch/SketchNode.h"
#include "QvVoObjects/Sketch3d/Sketch3dGlyphs.h"
#include "QvVoObjects/Sketch3d/Sketch3dNode.h"
#include "VOData/DataUtil.h"
#include "VOData/GraphicsContext.h"
#include "ky/Sketch/DerivedCurves2.h"
#include "ky/Text/Picture.h"

#include <algorithm>

namespace qvsrv {
namespace {

// All glyphs that the list around the item shows, at any depth.
void CollectMeshes(const VOxDisplayList& list, std::vector<TQuRef<VOxDisplayListMesh>>& meshes)
{
    // Goes down into nested lists and collects the meshes in the order in which they stand; other
    // items are ignored.
    for (const TQuRef<VOxDisplayListItem>& item : list)
        if (const auto inner = TQuRefCast<VOxDisplayList>(item))
            CollectMeshes(*inner, meshes);
        else if (const auto mesh = TQuRefCast<VOxDisplayListMesh>(item))
            meshes.push_back(mesh);
}

// Finds the other glyphs of the constraint that the proxy stands for. The result is empty if the
// proxy's item is in no list or it has no constraint.
template <class Proxy> std::vector<TQuRef<VOxDisplayListMesh>> FindAssociated(const Proxy& proxy)
{
    std::vector<TQuRef<VOxDisplayListMesh>> meshes;
    TQuRef<VOxDisplayList> list = proxy.GetDisplayListItem() ? proxy.GetDisplayListItem()->GetOwner() : nullptr;
    if (!list || !proxy.GetConstraint())
        return meshes;
    // Climbs to the outermost list, because the other glyphs may stand in lists beside this one.
    while (list->GetOwner())
        list = list->GetOwner();
    CollectMeshes(*list, meshes);
    // Drops meshes of another proxy type, the proxy's own and those of other constraints. If a
    // constraint has a glyph at each of two lines, asking with the first leaves just the second.
    std::erase_if(meshes, [&](const TQuRef<VOxDisplayListMesh>& mesh) {
        const auto other = DynamicCast<Proxy>(mesh->GetModelProxy());
        return !other || other == &proxy || other->GetConstraint() != proxy.GetConstraint();
    });
    return meshes;
}

// This overload and the next let FindReferences ask for the sketch without knowing the kind of
// geometry.
TQuRef<KYxNode> GetSketch(const KYxGeometry2& geometry)
{
    return geometry.GetPlanarSketch();
}

TQuRef<KYxNode> GetSketch(const KYxGeometry3& geometry)
{
    return geometry.GetSketch3d();
}

// The places are those of the sketch.
template <class Geometry, class ToSketch>
TQuOwned<VOxDisplayList> MakeList(const std::vector<TQuRef<Geometry>>& geometries, const ToSketch& toSketch)
{
    TQuOwned<VOxDisplayList> list(new VOxDisplayList);
    for (const TQuRef<Geometry>& geometry : geometries) {
        // Null geometry gives a null shape, on which both casts fail, so it adds nothing. Shapes
        // that are neither a position nor a curve are left out too.
        const std::unique_ptr<PkGeEntity3d> shape = geometry ? geometry->GetGeometry() : nullptr;
        if (const auto* point = dynamic_cast<const PkGePosition3d*>(shape.get()))
            list->Add(TQuRef<VOxDisplayListItem>(new VOxDisplayListPoint(toSketch(*geometry, point->point3d()))));
        if (const auto* curve = dynamic_cast<const PkGeCurve3d*>(shape.get())) {
            constexpr double kDeviation = 0.001;
            std::vector<PkGePoint3d> chain = curve->getSamplePoints(kDeviation);
            // The curve is sampled in its own coordinates, and each sample is then converted to
            // those of the sketch.
            for (PkGePoint3d& point : chain)
                point = toSketch(*geometry, point);
            list->Add(TQuRef<VOxDisplayListItem>(new VOxDisplayListPolyLine(std::move(chain))));
        }
    }
    return list;
}

PkGePoint3d ToPlaneSketch(const KYxGeometry2& geometry, const PkGePoint3d& point)
{
    // The geometry must belong to a plane sketch. The result lies in its plane: sketch coordinates
    // (3, 4) become (3, 4, 0).
    const PkGePoint2d place = geometry.GetPlanarSketch()->ToSketch(point);
    return {place.x, place.y, 0};
}

PkGePoint3d ToSpaceSketch(const KYxGeometry3&, const PkGePoint3d& point)
{
    // The points are taken as they are; the function exists so that MakeList can be called alike
    // for both kinds.
    return point;
}

// What the geometry depends on without being drawn through it.
template <class Geometry> std::vector<TQuRef<KYxNode>> FindReferences(const Geometry& geometry)
{
    std::vector<TQuRef<KYxNode>> references = KYxFragment::GetImmediateDependencies(geometry);
    // Removes geometry of the same kind in the same sketch. Geometry of another sketch stays, as
    // do dependencies of other types.
    std::erase_if(references, [&](const TQuRef<KYxNode>& each) {
        const auto drawn = TQuRefCast<Geometry>(each);
        return drawn && GetSketch(*drawn) == GetSketch(geometry);
    });
    return references;
}
} // namespace

// --- Plane sketches --------------------------------------------------------------------------------------------------

std::vector<TQuRef<KYxConstraint2>> QVxUtil::GetDisplayConstraints(const KYxPlanarSketch& sketch,
                                                                   const KYxGeometry2& geometry)
{
    std::vector<TQuRef<KYxConstraint2>> constraints = sketch.GetConstraints(KYxConstraint2::_GetMeta(), geometry);
    // Dimensions, coincidences and picture frames don't count. QVxDeleteConstraintRequest relies
    // on this: geometry with nothing but a dimension left has an empty list, and its bar closes.
    std::erase_if(constraints, [](const TQuRef<KYxConstraint2>& each) {
        return TQuRefCast<KYxDimensionConstraint2>(each) || TQuRefCast<KYxCoincident2>(each) ||
               TQuRefCast<KYxPictureFrameConstraint>(each);
    });
    return constraints;
}

bool QVxUtil::IsIntersectedConstraint(const KYxConstraint2& constraint, PkGePoint2d* point)
{
    const std::optional<PkGePoint2d> meeting = FindMeetingPoint(constraint);
    // The point is written only when there is a meeting point, and a caller that just wants the
    // answer may pass null.
    if (meeting && point)
        *point = *meeting;
    return meeting.has_value();
}

std::vector<TQuRef<KYxNode>> QVxUtil::GetReferenceGeometries(const KYxGeometry2& geometry)
{
    return FindReferences(geometry);
}

TQuOwned<VOxDisplayList> QVxUtil::GetConstraintDispList(const KYxConstraint2& constraint)
{
    return MakeList(constraint.GetGeometries(), ToPlaneSketch);
}

// What was projected together.
TQuOwned<VOxDisplayList> QVxUtil::GetRefConsDispList(const TQuRef<KYxGeometry2>& geometry)
{
    // Geometry that comes from no common projection is shown alone. It must not be null, since its
    // predecessors are looked up first.
    const auto cut = KYxFragment::GetImmediateKindOfPredecessor<KYxProjectCutEdges>(*geometry);
    return MakeList(cut ? cut->GetGeometries() : std::vector{geometry}, ToPlaneSketch);
}

std::vector<TQuRef<VOxDisplayListMesh>> QVxUtil::GetAssociatedMesh(const QVxGeoConstraintModelProxy& proxy)
{
    return FindAssociated(proxy);
}

// --- Space sketches --------------------------------------------------------------------------------------------------

std::vector<TQuRef<KYxConstraint3>> QVxUtil::GetDisplayConstraints(const KYxSketch3d& sketch,
                                                                   const KYxGeometry3& geometry)
{
    std::vector<TQuRef<KYxConstraint3>> constraints = sketch.GetConstraints(KYxConstraint3::_GetMeta(), geometry);
    // A coincidence is left out only if IsShowCoincident finds geometry for its dot; otherwise it
    // stays in the list. The place is needed for the call and not used further.
    std::erase_if(constraints, [](const TQuRef<KYxConstraint3>& each) {
        TQuRef<KYxGeometry3> place;
        return TQuRefCast<KYxDimensionConstraint3>(each) || TQuRefCast<KYxHelixConstraint3>(each) ||
               IsShowCoincident(*each, place);
    });
    return constraints;
}

bool QVxUtil::IsIntersectedConstraint(const KYxConstraint3& constraint, PkGePoint3d* point)
{
    const std::optional<PkGePoint3d> meeting = FindMeetingPoint(constraint);
    if (meeting && point)
        *point = *meeting;
    return meeting.has_value();
}

// The middle of a line has its dot, otherwise the point.
bool QVxUtil::IsShowCoincident(const KYxConstraint3& constraint, TQuRef<KYxGeometry3>& geometry)
{
    const bool isInMiddle = dynamic_cast<const KYxMidPoint3*>(&constraint);
    if (!isInMiddle && !dynamic_cast<const KYxCoincident3*>(&constraint))
        return false;
    // Takes the first curve for a midpoint constraint, and the first geometry that is no curve for
    // a coincidence. With a line and a point bound, the midpoint gives the line and the
    // coincidence the point. Null entries are skipped, and the output is untouched when nothing
    // fits.
    for (const TQuRef<KYxGeometry3>& bound : constraint.GetGeometries())
        if (bound && bool(TQuRefCast<KYxCurve3>(bound)) == isInMiddle) {
            geometry = bound;
            return true;
        }
    return false;
}

std::vector<TQuRef<KYxNode>> QVxUtil::GetReferenceGeometries(const KYxGeometry3& geometry)
{
    return FindReferences(geometry);
}

TQuOwned<VOxDisplayList> QVxUtil::GetConstraintDispList(const KYxConstraint3& constraint)
{
    return MakeList(constraint.GetGeometries(), ToSpaceSketch);
}

TQuOwned<VOxDisplayList> QVxUtil::GetRefConstraintDispList(const TQuRef<KYxGeometry3>& geometry)
{
    // Null is allowed here and gives an empty list, because MakeList skips it.
    return MakeList(std::vector{geometry}, ToSpaceSketch);
}

std::vector<TQuRef<VOxDisplayListMesh>> QVxUtil::GetAssociatedMesh(const QVxGeoConstraint3ModelProxy& proxy)
{
    return FindAssociated(proxy);
}

// --- Glyphs ----------------------------------------------------------------------------------------------------------

void QVxUtil::UpdateScene(const TQuRef<KYxNode>& sketch)
{
    // Each lookup asks for its own type of node, so callers can pass a sketch of either kind. A
    // sketch without a node in the scene is left alone.
    if (const auto node = VOxDataUtil::GetSceneTagMap().GetScene<WUxSketchNode>(sketch))
        node->Update();
    if (const auto node = VOxDataUtil::GetSceneTagMap().GetScene<J4xSketch3dNode>(sketch))
        node->Update();
}

void QVxUtil::HighlightConstraintBar(VOxGraphicsContext* context, const TQuRef<VOxDisplayListMesh>& glyph)
{
    JOxDrawTarget* target = context->GetDrawTarget();
    if (!target || !glyph)
        return;
    target->Push(0, 0);
    // The glyph's transform is worked out from the matrix in force at this moment, so it has to be
    // read before it is replaced.
    target->SetModelingMatrix(glyph->GetXformInView(*context, target->GetModelingMatrix()));
    // Set between Push and Pop, so that being drawn over everything is limited to this glyph.
    target->SetAlwaysVisible(true);
    glyph->DrawInContext(context, context->GetPrimAttrCtx());
    target->Pop(0);
}

QOxNarBridgeUtil* QVxUtil::GetQOxNarBridgeUtil()
{
    // Looked up by its identifier on each call; nothing is kept here.
    return TQu::StaticInterfaceSet().Find<QOxNarBridgeUtil>(JAxGuidForQOxNarBridgeUtil);
}

} // namespace qvsrv
