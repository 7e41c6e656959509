/*
 * Selects a component instance by a scene path that ends with its node. The instance is not stored
 * but read from that node on each call, and deleting and measuring start from it, while the name
 * is put together from the whole occurrence path. The static interface at the end lets callers
 * that don't know the class test selections, make one from a deeper path, or get the occurrence
 * path.
 */
#include "QvSrv/Selection/OccurrenceSelection.h"

#include "QvSrv/Assembly/ComponentRequests.h"
#include "QvSrv/Assembly/Resources.h"
#include "QvVoObjects/AssmNode.h"
#include "QvVoObjects/PathUtil.h"
#include "ZOSrv/DocUtil.h"
#include "ZOSrv/EditContext.h"
#include "ZOSrv/SceneDoc.h"

constinit const VOxSelectionRecord WOxOccurrenceSelection::kRecord{
    .type = 1100, .name = MSG_QV_COMPONENT, .word = L"component", .rank = Body};

WOxOccurrenceSelection::WOxOccurrenceSelection(const VOxScenePath& path, const PkGePoint3d& point)
    : QVxDocSelection(path, point)
{
}

TQuRef<KYxComponentInstance> WOxOccurrenceSelection::GetInstance() const
{
    const auto node = TQuRefCast<WOxComponentInstanceNode>(GetPath().Top());
    return node ? node->GetComponentInstance() : nullptr;
}

std::wstring WOxOccurrenceSelection::GetNameInModel() const
{
    std::wstring name;
    // Null steps are skipped, and a slash goes only between names: instances A and B give "A/B", A
    // alone gives "A".
    for (const TQuRef<KYxComponentInstance>& instance : GetOccurrencePath())
        if (instance)
            name += (name.empty() ? L"" : L"/") + instance->GetName();
    return name;
}

bool WOxOccurrenceSelection::CanDelete() const
{
    // An instance owned by another document can't be deleted from here, nor can one outside the
    // scope of the current edit.
    const TQuRef<KYxComponentInstance> instance = GetInstance();
    return instance && KAxDocUtil::DocumentOf(instance) == KAxDocUtil::GetActiveServerDocument() &&
           KAxDocUtil::GetActiveDocument()->GetEditContext()->IsInScope(GetPath());
}

void WOxOccurrenceSelection::SetTypes()
{
    const TQuRef<KYxComponentInstance> instance = GetInstance();
    // Ownership decides, not the kind of node: an instance of another document, or none at all, is
    // measured as a part.
    const bool isComponent = instance && KAxDocUtil::DocumentOf(instance) == KAxDocUtil::GetActiveServerDocument();
    QVxMeasureableSelection::SetTypes(isComponent ? MeasuredComponent : MeasuredPart, 0, OtherGeom);
}

JAxResult WOxOccurrenceSelection::Delete(SmartPtr<ZOxChangeRequest>& request)
{
    // Only makes the request and leaves it to the caller to carry out; CanDelete is not asked
    // again.
    request = MakeCounted<QVxDeleteComponentReq>(GetInstance());
    return JAxResult::Ok();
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

    bool IsRoot(const SmartPtr<ZOxSelection>& selection) const override
    {
        // Occurrence selections derive from QVxDocSelection too, so they have to be ruled out
        // explicitly.
        return selection && selection->IsA<QVxDocSelection>() && !IsOccurrence(selection);
    }

    SmartPtr<VOxSelection> MakeOccurrenceSelection(const VOxScenePath& path, const PkGePoint3d& point) const override
    {
        // Nodes are dropped from the end until the innermost instance is last: root, instance,
        // body becomes root, instance. A path without one runs empty and gives null.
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
        // When there is no scene selection, the result is false and the caller's path stays
        // untouched.
        const SmartPtr<VOxSelection> picked = VOxToSceneSelection(selection);
        return picked && QVxPathUtil::PathToPath(picked->GetPath(), path);
    }
};
const OccurrenceSelectionUtil s_util;
} // namespace
