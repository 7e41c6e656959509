#include "QvSrv/Selection/OccurrenceSelection.h"

#include "QvSrv/Assembly/ComponentRequests.h"
#include "QvSrv/Assembly/Resources.h"
#include "QvSrv/Selection/BodySelection.h"
#include "QvVoObjects/AssmNode.h"
#include "QvVoObjects/BodyNode.h"
#include "QvVoObjects/PathUtil.h"
#include "VOData/DLSelection.h"
#include "VOData/SceneContext.h"
#include "ZOSrv/DocUtil.h"

constinit const VOxSelectionRecord WOxOccurrenceSelection::kRecord{
    .type = 1100, .name = MSG_QV_COMPONENT, .word = L"component", .rank = Body};

WOxOccurrenceSelection::WOxOccurrenceSelection(const VOxScenePath& path, const PkGePoint3d& point)
    : VOxSelection(path, point)
{
}

TQuRef<KYxComponentInstance> WOxOccurrenceSelection::GetInstance() const
{
    const auto node = TQuRefCast<WOxComponentInstanceNode>(GetPath().Top());
    return node ? node->GetComponentInstance() : nullptr;
}

KYxOccurrencePath WOxOccurrenceSelection::GetOccurrencePath() const
{
    KYxOccurrencePath path;
    QVxPathUtil::PathToPath(GetPath(), path);
    return path;
}

std::wstring WOxOccurrenceSelection::GetNameInModel() const
{
    std::wstring name;
    for (const TQuRef<KYxComponentInstance>& instance : GetOccurrencePath())
        if (instance)
            name += (name.empty() ? L"" : L"/") + instance->GetName();
    return name;
}

bool WOxOccurrenceSelection::CanDelete() const
{
    const TQuRef<KYxComponentInstance> instance = GetInstance();
    return instance && KAxDocUtil::DocumentOf(instance) == KAxDocUtil::GetActiveServerDocument();
}

JAxResult WOxOccurrenceSelection::Delete(SmartPtr<ZOxChangeRequest>& request)
{
    request = MakeCounted<QVxDeleteComponentReq>(GetInstance());
    return JAxResult::Ok();
}

bool WOxOccurrenceSelection::IsEqual(const SmartPtr<VOxSelection>& other) const
{
    return other && other->IsKindOf(SelectionTypeID()) && VOxSelection::IsEqual(other);
}

namespace {
void DrawBodies(const VOxScenePath& path, VOxGraphicsContext* context, bool isPreview)
{
    const auto group = TQuRefCast<VOxGroupNode>(path.Top());
    if (!group)
        return;
    for (const TQuRef<VOxSceneNode>& child : group->GetChildren()) {
        VOxScenePath below = path;
        below.Push(child);
        if (!child || !VOxSceneContext::StandsBelow(path, *child))
            continue;
        if (const auto body = TQuRefCast<QIxBodyNode>(child))
            QIxBodySelection(body, below, {}).Draw(context, isPreview);
        else if (const auto mesh = TQuRefCast<QVxDisplayMeshNode>(child))
            DrawSelected(*context, below.NetXform(), *mesh->GetDisplayList());
        else if (TQuRefCast<VOxInstanceNode>(child) || TQuRefCast<QVxComponentNode>(child))
            DrawBodies(below, context, isPreview);
    }
}
} // namespace

void WOxOccurrenceSelection::Draw(VOxGraphicsContext* context, bool isPreview)
{
    DrawBodies(GetPath(), context, isPreview);
}

BBox WOxOccurrenceSelection::BoundingBox() const
{
    const TQuRef<VOxSceneNode> node = GetPath().Top();
    return node ? node->BoundingBox(nullptr).TransformedBy(NetXform()) : BBox();
}

// --- What others may ask ---------------------------------------------------------------------------------------------

namespace {
class OccurrenceSelectionUtil : public QOxOccurrenceSelectionUtil, public TQuStaticInterface
{
public:
    OccurrenceSelectionUtil() : TQuStaticInterface(JAxGuidForQOxOccurrenceSelectionUtil) {}

    bool IsOccurrence(const SmartPtr<ZOxSelection>& selection) const override
    {
        return selection && selection->IsA<WOxOccurrenceSelection>();
    }

    SmartPtr<VOxSelection> MakeOccurrenceSelection(const VOxScenePath& path, const PkGePoint3d& point) const override
    {
        VOxScenePath instance = path;
        while (!instance.IsEmpty() && !TQuRefCast<WOxComponentInstanceNode>(instance.Top()))
            instance.Pop();
        if (instance.IsEmpty())
            return nullptr;
        // The point was in the coordinates of the whole path's end.
        const PkGePoint3d there = path.MakeRelativeTo(instance).NetXform() * point;
        return MakeCounted<WOxOccurrenceSelection>(instance, there);
    }

    bool GetOccurrencePath(const SmartPtr<ZOxSelection>& selection, KYxOccurrencePath& path) const override
    {
        const SmartPtr<VOxSelection> picked = VOxToSceneSelection(selection);
        return picked && QVxPathUtil::PathToPath(picked->GetPath(), path);
    }
};
const OccurrenceSelectionUtil s_util;
} // namespace
