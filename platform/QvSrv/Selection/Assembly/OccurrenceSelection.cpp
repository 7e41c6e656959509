/*
 * Ties a selection to the component instance at the end of its path, which decides its name, how
 * it is measured and whether it can be deleted. A static object further down implements the
 * interface by which others test selections, turn paths into occurrences and list the components
 * inside or around one. It keeps no results: its answers come from the class or path of the
 * selection at hand, upwards by popping nodes and downwards through the assembly nodes.
 */
#include "QvSrv/Selection/Assembly/OccurrenceSelection.h"

#include "QvSrv/Assembly/ComponentRequests.h"
#include "QvSrv/Assembly/Resources.h"
#include "QvVoObjects/Assembly/AssmNode.h"
#include "QvVoObjects/PathUtil.h"
#include "ZOSrv/DocUtil.h"
#include "ZOSrv/EditContext.h"
#include "ZOSrv/SceneDoc.h"

constinit const VOxSelectionRecord WOxOccurrenceSelection::kRecord{
    .type = 1100, .name = MSG_QV_COMPONENT, .word = L"component", .rank = Body};

WOxOccurrenceSelection::WOxOccurrenceSelection(const VOxScenePath& path, const PkGePoint3d& point,
                                               const VOxScenePath& picked)
    : QVxDocSelection(path, point), m_picked(picked)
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
    // Joins the names from the outermost instance inwards: "Axle" in "Cart" gives "Cart/Axle". An
    // instance that is gone is left out, without a stray slash.
    for (const TQuRef<KYxComponentInstance>& instance : GetOccurrencePath())
        if (instance)
            name += (name.empty() ? L"" : L"/") + instance->GetName();
    return name;
}

bool WOxOccurrenceSelection::CanDelete() const
{
    const TQuRef<KYxComponentInstance> instance = GetInstance();
    // Both conditions must hold. The first asks to which document the instance belongs, the second
    // about this path, because the same instance can be reached by several paths when its assembly
    // stands in several places.
    return instance && KAxDocUtil::DocumentOf(instance) == KAxDocUtil::GetActiveServerDocument() &&
           KAxDocUtil::GetActiveDocument()->GetEditContext()->IsInScope(GetPath());
}

void WOxOccurrenceSelection::SetTypes()
{
    const TQuRef<KYxComponentInstance> instance = GetInstance();
    // A missing instance, or one of another document, is measured like a part.
    const bool isComponent = instance && KAxDocUtil::DocumentOf(instance) == KAxDocUtil::GetActiveServerDocument();
    QVxMeasureableSelection::SetTypes(isComponent ? MeasuredComponent : MeasuredPart, 0, OtherGeom);
}

JAxResult WOxOccurrenceSelection::Delete(SmartPtr<ZOxChangeRequest>& request)
{
    // Hands out a request and deletes nothing itself. CanDelete isn't asked here, so callers have
    // to ask it first.
    request = MakeCounted<QVxDeleteComponentReq>(GetInstance());
    return JAxResult::Ok();
}

// --- What others may ask ---------------------------------------------------------------------------------------------

namespace {
// The path ends with the node of an assembly.
void SelectOccurrencesBelow(const VOxScenePath& path, ZOxSelectionSet::List& found)
{
    // Ends the recursion at parts, whose nodes aren't those of an assembly.
    const auto node = TQuRefCast<WOxAssmNode>(path.Top());
    if (!node || !node->GetAssembly())
        return;
    for (const TQuRef<KYxComponentInstance>& instance : node->GetAssembly()->GetInstances()) {
        const TQuRef<WOxComponentInstanceNode> place = node->GetInstanceNode(instance);
        // Skips the whole branch: what stands in a suppressed component isn't listed either, as
        // the recursion comes later.
        if (!place || instance->IsSuppressed())
            continue;
        VOxScenePath below = path;
        below.Push(place);
        // A component is listed before what stands in it: if A holds A1 and is followed by B, the
        // order is A, A1, B.
        found.push_back(MakeCounted<WOxOccurrenceSelection>(below, PkGePoint3d()));
        // Has to follow the line above. The path of an occurrence ends with the instance node, but
        // the recursion looks for an assembly node at its end.
        below.Push(place->GetComponentNode());
        SelectOccurrencesBelow(below, found);
    }
}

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
        // Occurrences derive from document selections and would pass the first test, so they are
        // excluded by name.
        return selection && selection->IsA<QVxDocSelection>() && !IsOccurrence(selection);
    }

    SmartPtr<VOxSelection> MakeOccurrenceSelection(const VOxScenePath& path, const PkGePoint3d& point) const override
    {
        VOxScenePath instance = path;
        // Pops from the end, so the innermost component is found: a face in P, which stands in S,
        // gives P. WOxComponentFilter goes the other way and finds the outermost below what is
        // edited.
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
        // For a selection that isn't one of the scene, the answer is false and the given path
        // stays untouched.
        return picked && QVxPathUtil::PathToPath(picked->GetPath(), path);
    }

    ZOxSelectionSet::List GetOccurrencesIn(const SmartPtr<ZOxSelection>& selection) const override
    {
        ZOxSelectionSet::List found;
        const auto document = DynamicCast<QVxDocSelection>(selection);
        VOxScenePath path = document ? document->GetPath() : VOxScenePath();
        // An occurrence ends with its instance node, so one step down is needed to reach the
        // assembly. The path of a document at the top ends with its component node already.
        if (const auto place = TQuRefCast<WOxComponentInstanceNode>(path.Top()))
            path.Push(place->GetComponentNode());
        SelectOccurrencesBelow(path, found);
        return found;
    }

    ZOxSelectionSet::List GetOccurrencesAround(const SmartPtr<ZOxSelection>& selection) const override
    {
        ZOxSelectionSet::List found;
        const SmartPtr<VOxSelection> picked = VOxToSceneSelection(selection);
        VOxScenePath path = picked ? picked->GetPath() : VOxScenePath();
        while (!path.IsEmpty()) {
            // Popping before looking keeps the selected component itself out of the list. For
            // root, assembly, S, its assembly, P: the path of 4 nodes adds nothing, that of 3 adds
            // S, and that of 2 adds the document, so the nearest comes first.
            path.Pop();
            if (TQuRefCast<WOxComponentInstanceNode>(path.Top()))
                found.push_back(MakeCounted<WOxOccurrenceSelection>(path, PkGePoint3d()));
            else if (path.GetCount() == 2) // below the scene's root
                found.push_back(MakeCounted<QVxDocSelection>(path));
        }
        return found;
    }
};
const OccurrenceSelectionUtil s_util;
} // namespace
