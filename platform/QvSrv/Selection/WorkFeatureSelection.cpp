/*
 * Does what selections of work features have in common, from naming and comparing to drawing and
 * deleting. The feature comes from the derived class, the graphics from the node at the end of the
 * path, and either may be missing.
 */
#include "QvSrv/Selection/WorkFeatureSelection.h"

#include "QvSrv/Document/DeleteReq.h"
#include "VO/GraphicsContext.h"
#include "tqu/Database.h"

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
    // Health is that of the feature itself; the path isn't asked.
    return feature && feature->IsHealthy();
}

JAxResult QVxWorkFeatureSelection::Delete(SmartPtr<ZOxChangeRequest>& request)
{
    // Nothing is deleted yet: the caller gets a request for it, and the result says only that
    // there is one.
    request = MakeCounted<JYxWorkFeatureDeleteReq>(GetFeature());
    return {};
}

bool QVxWorkFeatureSelection::IsEqual(const SmartPtr<VOxSelection>& other) const
{
    const auto* feature = dynamic_cast<const QVxWorkFeatureSelection*>(other.get());
    // The feature alone isn't enough, since the base class has to find the selections equal too.
    return feature && feature->GetFeature() == GetFeature() && QIxPartSelectionBase::IsEqual(other);
}

uint32_t QVxWorkFeatureSelection::HashKey() const
{
    // Setting the last bit keeps the key from being 0: base key 4 and serial 5 give 14, then 15.
    return (QIxPartSelectionBase::HashKey() + static_cast<uint32_t>(GetFeature().GetSerial() * 2)) | 1;
}

void QVxWorkFeatureSelection::Draw(VOxGraphicsContext* context, bool)
{
    const TQuRef<QVxWorkFeatureNode> node = GetSceneNode();
    // Leaving here, before Push, keeps Push and Pop in pairs.
    if (!node)
        return;
    constexpr double kGripSize = 8; // pixels
    JOxDrawTarget* target = context->GetDrawTarget();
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
    // The node's box is in its own coordinates; without a node the box is empty.
    return node ? node->BoundingBox(nullptr).TransformedBy(NetXform()) : BBox();
}

std::unique_ptr<PkGeEntity3d> QVxWorkFeatureSelection::AllocPkGeRep() const
{
    const TQuRef<KYxGeometry3> feature = GetFeature();
    return feature ? feature->GetGeometry() : nullptr;
}

KUxPathedObject QVxWorkFeatureSelection::OnTarget() const
{
    const TQuRef<KYxGeometry3> feature = GetFeature();
    if (!feature)
        return {};
    // The path is made for the feature's database and then filled from the scene path.
    KUxPath path(TQu::DatabaseOf(feature));
    GetPath().ConvertTo(path);
    return {path, MakeCounted<KUxIDedObject>(feature, 0)};
}
