#include "QvSrv/Constraint/Util.h"

#include "QvVoObjects/Sketch3dNode.h"
#include "QvVoObjects/SketchGlyphs.h"
#include "QvVoObjects/SketchNode.h"
#include "VO/GraphicsContext.h"
#include "VOData/DataUtil.h"
#include "ky/DerivedCurves2.h"
#include "ky/Picture.h"

#include <algorithm>

namespace qvsrv {
namespace {

// All glyphs that the list around the item shows, at any depth.
void CollectMeshes(const VOxDisplayList& list, std::vector<TQuRef<VOxDisplayListMesh>>& meshes)
{
    for (const TQuRef<VOxDisplayListItem>& item : list)
        if (const auto inner = TQuRefCast<VOxDisplayList>(item))
            CollectMeshes(*inner, meshes);
        else if (const auto mesh = TQuRefCast<VOxDisplayListMesh>(item))
            meshes.push_back(mesh);
}

template <class Proxy> std::vector<TQuRef<VOxDisplayListMesh>> FindAssociated(const Proxy& proxy)
{
    std::vector<TQuRef<VOxDisplayListMesh>> meshes;
    TQuRef<VOxDisplayList> list = proxy.GetDisplayListItem() ? proxy.GetDisplayListItem()->GetOwner() : nullptr;
    if (!list || !proxy.GetConstraint())
        return meshes;
    while (list->GetOwner())
        list = list->GetOwner();
    CollectMeshes(*list, meshes);
    std::erase_if(meshes, [&](const TQuRef<VOxDisplayListMesh>& mesh) {
        const auto other = DynamicCast<Proxy>(mesh->GetModelProxy());
        return !other || other == &proxy || other->GetConstraint() != proxy.GetConstraint();
    });
    return meshes;
}

TQuOwned<VOxDisplayList> MakeList(const std::vector<TQuRef<KYxGeometry2>>& geometries)
{
    TQuOwned<VOxDisplayList> list(new VOxDisplayList);
    for (const TQuRef<KYxGeometry2>& geometry : geometries) {
        const std::unique_ptr<PkGeEntity3d> shape = geometry ? geometry->GetGeometry() : nullptr;
        const auto toSketch = [&](const PkGePoint3d& point) {
            const PkGePoint2d place = geometry->GetPlanarSketch()->ToSketch(point);
            return PkGePoint3d{place.x, place.y, 0};
        };
        if (const auto* point = dynamic_cast<const PkGePosition3d*>(shape.get()))
            list->Add(TQuRef<VOxDisplayListItem>(new VOxDisplayListPoint(toSketch(point->point3d()))));
        if (const auto* curve = dynamic_cast<const PkGeCurve3d*>(shape.get())) {
            constexpr double kDeviation = 0.001;
            std::vector<PkGePoint3d> chain = curve->getSamplePoints(kDeviation);
            std::ranges::transform(chain, chain.begin(), toSketch);
            list->Add(TQuRef<VOxDisplayListItem>(new VOxDisplayListPolyLine(std::move(chain))));
        }
    }
    return list;
}
} // namespace

// --- Plane sketches --------------------------------------------------------------------------------------------------

std::vector<TQuRef<KYxConstraint2>> QVxUtil::GetDisplayConstraints(const KYxPlanarSketch& sketch,
                                                                   const KYxGeometry2& geometry)
{
    std::vector<TQuRef<KYxConstraint2>> constraints = sketch.GetConstraints(KYxConstraint2::_GetMeta(), geometry);
    std::erase_if(constraints, [](const TQuRef<KYxConstraint2>& each) {
        return TQuRefCast<KYxDimensionConstraint2>(each) || TQuRefCast<KYxCoincident2>(each) ||
               TQuRefCast<KYxPictureFrameConstraint>(each);
    });
    return constraints;
}

bool QVxUtil::IsIntersectedConstraint(const KYxConstraint2& constraint, PkGePoint2d* point)
{
    const std::optional<PkGePoint2d> meeting = FindMeetingPoint(constraint);
    if (meeting && point)
        *point = *meeting;
    return meeting.has_value();
}

std::vector<TQuRef<KYxNode>> QVxUtil::GetReferenceGeometries(const KYxGeometry2& geometry)
{
    std::vector<TQuRef<KYxNode>> references = KYxFragment::GetImmediateDependencies(geometry);
    std::erase_if(references, [&](const TQuRef<KYxNode>& each) {
        const auto drawn = TQuRefCast<KYxGeometry2>(each);
        return drawn && drawn->GetPlanarSketch() == geometry.GetPlanarSketch();
    });
    return references;
}

TQuOwned<VOxDisplayList> QVxUtil::GetConstraintDispList(const KYxConstraint2& constraint)
{
    return MakeList(constraint.GetGeometries());
}

// What was projected together.
TQuOwned<VOxDisplayList> QVxUtil::GetRefConsDispList(const TQuRef<KYxGeometry2>& geometry)
{
    const auto cut = KYxFragment::GetImmediateKindOfPredecessor<KYxProjectCutEdges>(*geometry);
    return MakeList(cut ? cut->GetGeometries() : std::vector{geometry});
}

std::vector<TQuRef<VOxDisplayListMesh>> QVxUtil::GetAssociatedMesh(const QVxGeoConstraintModelProxy& proxy)
{
    return FindAssociated(proxy);
}

// --- Glyphs ----------------------------------------------------------------------------------------------------------

void QVxUtil::UpdateScene(const TQuRef<KYxNode>& sketch)
{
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
    target->SetModelingMatrix(glyph->GetXformInView(*context, target->GetModelingMatrix()));
    target->SetAlwaysVisible(true);
    glyph->DrawInContext(context, context->GetPrimAttrCtx());
    target->Pop(0);
}
} // namespace qvsrv
