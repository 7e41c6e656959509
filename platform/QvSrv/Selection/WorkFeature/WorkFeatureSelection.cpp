/*
 * Does what the selections of work planes, axes and points have in common. The derived classes
 * supply the feature through GetFeature and the markers through GetGrips, while the node at the
 * end of the path supplies graphics and bounds. Feature and node can be missing independently of
 * each other, so naming and geometry test for the one, drawing and bounds for the other.
 */
#include "QvSrv/Selection/WorkFeature/WorkFeatureSelection.h"

#include "QvSrv/Selection/WorkFeature/WorkaxisSelection.h"
#include "QvSrv/Selection/WorkFeature/WorkplaneSelection.h"
#include "QvSrv/Selection/WorkFeature/WorkpointSelection.h"
#include "VOData/DataUtil.h"
#include "VOData/GraphicsContext.h"
#include "tqu/Database.h"

SmartPtr<QVxWorkFeatureSelection> QVxWorkFeatureSelection::Make(const TQuRef<KYxGeometry3>& feature, VOxScenePath path)
{
    // Without a node there is nothing with which the path could end, so no selection is made.
    const auto node = VOxDataUtil::GetSceneTagMap().GetScene<QVxWorkFeatureNode>(feature);
    if (!node)
        return nullptr;
    // The path was passed by value, so the caller's stays as it was. The node has to come last
    // because GetSceneNode reads the top.
    path.Push(node);
    const TQuRef<KYxComponent>& component = node->GetComponent();
    // Nobody has picked a point here, so the selection gets a default one.
    const PkGePoint3d nowhere;
    if (const auto plane = TQuRefCast<KYxPlane>(feature))
        return MakeCounted<QVxWorkplaneSelection>(MakeCounted<QVxWorkplaneProxy>(component, plane), path, nowhere);
    if (const auto axis = TQuRefCast<KYxLine3>(feature))
        return MakeCounted<QVxWorkaxisSelection>(MakeCounted<QVxWorkaxisProxy>(component, axis), path, nowhere);
    // What is neither a plane nor a line is taken for a point.
    const auto point = TQuRefCast<KYxPoint3>(feature);
    return MakeCounted<QVxWorkpointSelection>(MakeCounted<QVxWorkpointProxy>(component, point), path, nowhere);
}

TQuRef<QVxWorkFeatureNode> QVxWorkFeatureSelection::GetSceneNode() const
{
    return TQuRefCast<QVxWorkFeatureNode>(GetPath().Top());
}

std::wstring QVxWorkFeatureSelection::GetNameInModel() const
{
    const TQuRef<KYxGeometry3> feature = GetFeature();
    return feature ? feature->GetName() : std::wstring();
}

bool QVxWorkFeatureSelection::IsHealthy() const
{
    const TQuRef<KYxGeometry3> feature = GetFeature();
    return feature && QIxPartSelectionBase::IsHealthy();
}

bool QVxWorkFeatureSelection::CanDelete() const
{
    const TQuRef<KYxGeometry3> feature = GetFeature();
    return feature && !feature->HasState(KYxGeometry3::OfOrigin) && QIxPartSelectionBase::CanDelete();
}

bool QVxWorkFeatureSelection::IsEqual(const SmartPtr<VOxSelection>& other) const
{
    // The cast gives null for no selection as well as for one of another kind, and both count as
    // unequal.
    const auto* feature = dynamic_cast<const QVxWorkFeatureSelection*>(other.get());
    return feature && feature->GetFeature() == GetFeature() && QIxPartSelectionBase::IsEqual(other);
}

uint32_t QVxWorkFeatureSelection::HashKey() const
{
    // The last bit is set, so the key is odd and never 0: a base key of 10 and serial 3 give 10 +
    // 6 = 16, then 17.
    return (QIxPartSelectionBase::HashKey() + static_cast<uint32_t>(GetFeature().GetSerial() * 2)) | 1;
}

void QVxWorkFeatureSelection::Draw(VOxGraphicsContext* context, bool)
{
    const TQuRef<QVxWorkFeatureNode> node = GetSceneNode();
    if (!node)
        return;
    constexpr double kGripSize = 8; // pixels
    JOxDrawTarget* target = context->GetDrawTarget();
    // Push and Pop enclose the change of matrix, so the return for a missing node has to come
    // before them.
    target->Push(0, 0);
    target->SetModelingMatrix(NetXform());
    node->GetDisplayList()->Draw(context, context->GetPrimAttrCtx());
    for (const PkGePoint3d& grip : GetGrips())
        target->DrawMarker(grip, kGripSize);
    target->Pop(0);
}

BBox QVxWorkFeatureSelection::BoundingBox() const
{
    const TQuRef<QVxWorkFeatureNode> node = GetSceneNode();
    return node ? node->BoundingBox(nullptr).TransformedBy(NetXform()) : BBox();
}

std::unique_ptr<PkGeEntity3d> QVxWorkFeatureSelection::AllocPkGeRep() const
{
    const TQuRef<KYxGeometry3> feature = GetFeature();
    return feature ? feature->GetGeometry() : nullptr;
}

std::unique_ptr<PkGeEntity3d> QVxWorkFeatureSelection::AllocMeasuredForm() const
{
    std::unique_ptr<PkGeEntity3d> geometry = AllocPkGeRep();
    // A segment becomes an endless line, so that measuring doesn't stop at its ends: one from
    // (0,0,0) to (5,0,0) becomes the whole x axis.
    if (const auto* axis = dynamic_cast<const PkGeLineSeg3d*>(geometry.get()))
        return std::make_unique<PkGeLine3d>(axis->pointOnLine(), axis->direction());
    return geometry;
}

KUxPathedObject QVxWorkFeatureSelection::OnTarget() const
{
    const TQuRef<KYxGeometry3> feature = GetFeature();
    if (!feature)
        return {};
    // The path belongs to the feature's database, which is why the feature must be known first.
    KUxPath path(TQu::DatabaseOf(feature));
    GetPath().ConvertTo(path);
    return {path, MakeCounted<KUxIDedObject>(feature, 0)};
}
