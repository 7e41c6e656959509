/*
 * Shows or hides the pane of design views, and adds the command for it to the context menu when a
 * single QVxViewRepFolderSelection is selected. OnShow looks for the pane by its internal name and
 * gets from its list to the manager; only when there is no pane does it make a manager of its own
 * and keep it in s_window.
 */
#include "Command/Document/DesignView/ShowDesignViewsWindowCmd.h"

#include "Command/Document/DesignView/DesignViewListCtrl.h"
#include "Command/Document/DesignView/DesignViewWindowMgr.h"
#include "Command/Document/DesignView/Resources.h"
#include "KU/Document.h"
#include "KU/SelectionSet.h"
#include "MFC/CmdUI.h"
#include "Main/LibrarySetup.h"
#include "Scene/Special/Browser/ViewRepSelection.h"
#include "ZOSrv/DocUtil.h"
#include "ZOSrv/SceneDoc.h"
#include "ZOUI/Frame/DockableWindowManager.h"
#include "ZOUI/MenuContext.h"

IMPLEMENT_DYNAMIC(QVxShowDesignViewsWindowCmd, ZOxCommand)

BEGIN_MESSAGE_MAP(QVxShowDesignViewsWindowCmd, ZOxCommand)
ON_COMMAND(ID_SHOW_DESIGN_VIEWS, OnShow)
ON_UPDATE_COMMAND_UI(ID_SHOW_DESIGN_VIEWS, OnUpdateShow)
ON_FRAMEWORK_EVENT(ZOX_MENU_EDIT, OnExtendContextMenu)
END_MESSAGE_MAP()

namespace {
std::unique_ptr<QVxDesignViewWindowMgr> s_window; // that this command has opened
// Declared after s_window and so destroyed before it, which means the pointer outlives the
// function that resets it.
const QVxLibrarySetup s_setup([] {}, [] { s_window.reset(); });

QVxDesignViewWindowMgr* FindWindowOf(const QojDockablePane& pane)
{
    for (CWnd* child = pane.GetWindow(GW_CHILD); child; child = child->GetNextWindow())
        if (const auto* list = dynamic_cast<QVxDesignViewListCtrl*>(child))
            return list->GetDesignViewWindowMgr();
    return nullptr;
}
} // namespace

void QVxShowDesignViewsWindowCmd::OnShow()
{
    QVxDesignViewWindowMgr* window = nullptr;
    if (const QojDockablePane* pane =
            ZOxDockableWindowManager::GetDockableWindowByInternalName(QVxDesignViewWindowMgr::c_sDesignViewsWndName)) {
        window = FindWindowOf(*pane);
    } else {
        // The assignment destroys any earlier manager before the new one makes a pane under the
        // same name.
        s_window = std::make_unique<QVxDesignViewWindowMgr>();
        window = s_window.get();
    }
    if (window)
        window->ShowDesignViewWindow(true);
}

void QVxShowDesignViewsWindowCmd::OnUpdateShow(CCmdUI* ui)
{
    ZOxSceneDoc* document = KAxDocUtil::GetActiveDocument();
    const int type = document ? document->GetDocumentType() : 0;
    // A document whose server document is another one leaves the command grey, even if it is a
    // part or an assembly.
    ui->Enable((type == QOxDocument::PartDocument || type == QOxDocument::AssemblyDocument) &&
               KAxDocUtil::GetServerDocument(document) == document);
}

int QVxShowDesignViewsWindowCmd::OnExtendContextMenu(ZOxCtxMenuExtender* extender)
{
    const SmartPtr<ZOxSelectionSet>& selections = extender->GetSelectionSet();
    // The size is tested before front is called, which needs at least one element.
    if (selections && selections->GetSelections().size() == 1 &&
        selections->GetSelections().front()->IsA<QVxViewRepFolderSelection>())
        extender->GetMenuContext()->InsertMenuW(0, MF_BYPOSITION, ID_SHOW_DESIGN_VIEWS,
                                                JAxUtil::LoadJAxMessage(MSG_SHOW_DESIGN_VIEWS));
    return 0;
}
