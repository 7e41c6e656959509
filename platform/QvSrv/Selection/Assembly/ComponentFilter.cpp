/*
 * Works on the scene path of the edit context: Qualify turns away picks that don't start with that
 * path, and TranslateSelection walks an accepted pick from its start to the first instance node
 * that lies deeper. TranslateChosen does the same, except that it leaves occurrences and bodies
 * alone. The edit context is read again at each call, so a change of what is edited counts from
 * the next pick on.
 */
#include "QvSrv/Selection/Assembly/ComponentFilter.h"

#include "QvSrv/Debug/DebugGeomNode.h"
#include "QvSrv/Selection/Assembly/OccurrenceSelection.h"
#include "QvSrv/Selection/Part/BodySelection.h"
#include "QvVoObjects/Assembly/ComponentInstanceNode.h"
#include "ZOSrv/EditContext.h"
#include "ZOSrv/SceneDoc.h"

WOxComponentFilter::WOxComponentFilter(ZOxSceneDoc* assembly) : ZOxEntityFilterItem(nullptr, true), m_assembly(assembly)
{
}

bool WOxComponentFilter::Qualify(const SmartPtr<ZOxSelection>& selection)
{
    const VOxScenePath edited = m_assembly->GetEditContext()->GetScenePath();
    const SmartPtr<VOxSelection> picked = VOxToSceneSelection(selection);
    // While no component is edited in place the path is empty, and nothing is turned away. A
    // selection without a scene path passes too, as there is nothing to compare.
    return edited.IsEmpty() || !picked || picked->GetPath().HasSameRootPath(edited) ||
           TQuRefCast<QVxDebugGeomNode>(picked->GetPath().Top()); // which belongs to no component
}

bool WOxComponentFilter::TranslateSelection(const SmartPtr<ZOxSelection>& accepted, SmartPtr<ZOxSelection>& result)
{
    const SmartPtr<VOxSelection> picked = VOxToSceneSelection(accepted);
    if (!picked || picked->IsModifier())
        return false;
    const size_t edited = m_assembly->GetEditContext()->GetScenePath().GetCount();
    VOxScenePath path; // to the outermost component of what is edited
    for (const TQuRef<VOxSceneNode>& node : picked->GetPath()) {
        path.Push(node);
        // With an edited path of 2 nodes, nodes 1 and 2 are passed over even if one is an
        // instance. The first instance from node 3 on is taken, so a pick inside nested components
        // gives the outermost.
        if (path.GetCount() <= edited || !TQuRefCast<WOxComponentInstanceNode>(node))
            continue;
        // The pick may end deeper than the component, so its point is brought into the coordinates
        // where the shortened path ends.
        const PkGePoint3d point = picked->GetPath().MakeRelativeTo(path).NetXform() * picked->ClosestPoint();
        result = MakeCounted<WOxOccurrenceSelection>(path, point, picked->GetPath());
        return true;
    }
    // No instance lies below what is edited. The result is left as it was.
    return false;
}

bool WOxComponentFilter::IsWhole(const SmartPtr<ZOxSelection>& selection)
{
    return selection && selection->IsA<WOxOccurrenceSelection, QIxBodySelection>();
}

bool WOxComponentFilter::TranslateChosen(const SmartPtr<ZOxSelection>& accepted, SmartPtr<ZOxSelection>& result)
{
    return !IsWhole(accepted) && TranslateSelection(accepted, result);
}
