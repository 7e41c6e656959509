/*
 * Extends the context menu for picked debug geometry and carries out the deletion offered there.
 * The menu part looks at the first selection, finds a name for the kind of its item and appends
 * two entries, whose ids lead to the two commands. The delete command gathers the items of all
 * picked debug geometry, has them removed by a request to the document, and then empties the
 * selection.
 */
#include "DebugCommands/Model/DebugGeomCmds.h"

#include "DebugCommands/Group/DebugCmdGroup.h"
#include "DebugCommands/Model/Resources.h"
#include "KU/SelectionSet.h"
#include "QvSrv/Debug/DebugGeomRequests.h"
#include "Util/Util.h"
#include "VOData/DisplayListItems.h"
#include "ZOSrv/SceneDoc.h"
#include "ZOUI/Frame/View.h"
#include "ZOUI/MenuContext.h"

static const QVxDebugTool<QVxDebugGeomContextMenuCmd> s_debugGeomMenu(31);
static const QVxDebugTool<QVxDebugGeomPropCmd> s_debugGeomProperties(32);
static const QVxDebugTool<QVxDebugGeomDeleteCmd> s_debugGeomDeletion(33);

// --- The menu --------------------------------------------------------------------------------------------------------

BEGIN_MESSAGE_MAP(QVxDebugGeomContextMenuCmd, CCmdTarget)
ON_FRAMEWORK_EVENT(ZOX_MENU_EDIT, OnExtendContextMenu)
END_MESSAGE_MAP()

int QVxDebugGeomContextMenuCmd::OnExtendContextMenu(ZOxCtxMenuExtender* extender)
{
    // The first selection alone decides. If it isn't debug geometry the cast gives null, and
    // ShowDebugGeomContextMenu adds nothing.
    const SmartPtr<ZOxSelectionSet>& picked = extender->GetSelectionSet();
    if (picked && !picked->IsEmpty())
        ShowDebugGeomContextMenu(extender->GetMenuContext(),
                                 DynamicCast<QVxDebugGeomSelection>(picked->GetFirst()).get());
    return 0;
}

void QVxDebugGeomContextMenuCmd::ShowDebugGeomContextMenu(ZOxMenuContext* menuContext,
                                                          const QVxDebugGeomSelection* selection)
{
    // While a part is edited in its assembly, the tools of both hear of the menu.
    if (!menuContext || !selection || !QVxUtil::AllowTestToolbar() || menuContext->IsCmdExist(ID_DEBUG_GEOM_PROPERTIES))
        return;
    // The name becomes the text of the properties entry. It is empty when the item was deleted
    // after it had been picked, and the menu then stays as it is.
    const CString name = FindItemName(selection->GetItem().get());
    if (name.empty())
        return;
    CMenu& menu = *menuContext->GetMenu();
    menu.AppendMenu(MF_STRING, ID_DEBUG_GEOM_PROPERTIES, name);
    menu.AppendMenu(MF_STRING, ID_DEBUG_GEOM_DELETE, L"Delete Geometry");
    menu.AppendMenu(MF_SEPARATOR);
}

CString QVxDebugGeomContextMenuCmd::FindItemName(const VOxDisplayListItem* item)
{
    if (!item)
        return {};
    const std::pair<const TQuMetaType*, const wchar_t*> names[] = {
        {VOxDisplayListLine::_GetMeta(), L"VOxDisplayListLine"},
        {VOxDisplayListArc::_GetMeta(), L"VOxDisplayListArc"}, // circles too
        {VOxDisplayListEllipArc::_GetMeta(), L"VOxDisplayListEllipArc"},
        {VOxDisplayListPolyLine::_GetMeta(), L"VOxDisplayListPolyLine"},
        {VOxDisplayListSpline3d::_GetMeta(), L"VOxDisplayListSpline3d"},
    };
    // The first match wins, and derived types match as well, so a type has to stand before its
    // base if both are ever listed.
    for (const auto& [type, name] : names)
        if (tqu::IsKindOf(item, type))
            return name;
    // Not empty, so that items of other kinds get the menu entries too and can be deleted.
    return L"UnSupported Type";
}

// --- The commands ----------------------------------------------------------------------------------------------------

BEGIN_MESSAGE_MAP(QVxDebugGeomPropCmd, ZOxDocCmd)
ON_COMMAND(ID_DEBUG_GEOM_PROPERTIES, OnCommand)
ON_UPDATE_COMMAND_UI(ID_DEBUG_GEOM_PROPERTIES, OnUpdateCommand)
END_MESSAGE_MAP()

BEGIN_MESSAGE_MAP(QVxDebugGeomDeleteCmd, ZOxDocCmd)
ON_COMMAND(ID_DEBUG_GEOM_DELETE, OnCommand)
ON_UPDATE_COMMAND_UI(ID_DEBUG_GEOM_DELETE, OnUpdateCommand)
END_MESSAGE_MAP()

void QVxDebugGeomDeleteCmd::OnActivate()
{
    const SmartPtr<ZOxSelectionSet> picked = GetPreSelectionSet();
    std::vector<TQuRef<VOxDisplayListItem>> items;
    for (const SmartPtr<ZOxSelection>& selection : picked->GetSelections())
        if (const auto geometry = DynamicCast<QVxDebugGeomSelection>(selection))
            items.push_back(geometry->GetItem());
    // With no debug geometry among the picks, the selection is left untouched.
    if (items.empty())
        return;
    GetActiveDocument()->ProcessQueryRequest(*MakeCounted<QVxDebugRemoveGeomRequest>(std::move(items)));
    // The selections still refer to the items that the request removes, so both sets are emptied
    // before the views are updated. Picks of other kinds are dropped along with them.
    picked->RemoveAll();
    GetActiveDocument()->GetDrawSelectionSet()->RemoveAll();
    UpdateViews(ZOX_UPDATE_SCENE);
}
