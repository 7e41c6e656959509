#include "Command/Document/Linked/OlePropertiesEditCmd.h"

#include "Command/Document/Linked/Resources.h"
#include "JAxShared/Util.h"
#include "MFC/App.h"
#include "QvSrv/Linked/OleUtil.h"
#include "ZOSrv/DocManager.h"
#include "ZOSrv/Linked/OleClientItem.h"
#include "ZOSrv/Linked/RefdFile.h"
#include "ZOSrv/SceneDoc.h"
#include "ZOSrv/Util.h"
#include "ZOUI/Frame/MainFrame.h"
#include "ZOUI/MenuContext.h"
#include "ZOUI/Util.h"

IMPLEMENT_DYNAMIC(QVxOlePropertiesEditCmd, QVxOleItemCmd)

BEGIN_MESSAGE_MAP(QVxOlePropertiesEditCmd, QVxOleItemCmd)
ON_COMMAND(ID_OLE_EDIT, OnCommand)
ON_UPDATE_COMMAND_UI(ID_OLE_EDIT, OnUpdateAlwaysEnabled)
ON_FRAMEWORK_EVENT(ZOX_MENU_EDIT, OnExtendContextMenu)
END_MESSAGE_MAP()

void QVxOlePropertiesEditCmd::Run(QVxOleLinkEmbedEntrySelection& selection)
{
    ZOxOleClientItem* item = selection.GetCntrItem();
    if (!item)
        return;
    if (const std::wstring source = item->GetLinkedZedadaroSourceFileName(); !source.empty())
        item = QVxOleUtil::FindOriginal(*item, KAxUtil::GetDocManager()->OpenDocument(source), *GetActiveDocument());
    const int editor = JAxSharedUtil::GetSpreadSheetUIEditor();
    if (!item || editor == JAxSharedUtil::NoEditor)
        return;
    if (editor == JAxSharedUtil::FileEditor && !item->IsOleFileHandledByNonOleApp())
        item->CreateProxy();

    const CWaitCursor wait;
    ZOxMainFrame* frame = ZOxUtil::GetMainFrameWindow();
    if (frame)
        frame->EnableWindow(FALSE);
    QVxOleUtil::Open(*item);
    if (frame)
        frame->EnableWindow(TRUE);
}

void QVxOlePropertiesEditCmd::ExtendMenu(QVxOleLinkEmbedEntrySelection& selection, ZOxMenuContext& menu)
{
    const ZOxOleClientItem* item = selection.GetCntrItem();
    if (item && (!item->IsLink() || (item->GetRefdFile() && item->GetRefdFile()->IsFound())))
        menu.AppendMenuResource(IDM_OLE_EDIT);
}
