/*
 * Runs the context menu of the tree and carries out its commands. OnContextMenu stores the item
 * under the mouse in m_contextItem, UpdateMenu enables and ticks the entries for it, and the
 * command handlers start again from that member, as they are called separately. Documents loaded
 * only for the browser are held open through m_loaded until ReleaseDocuments; ShowChanged opens
 * those that a command has modified. Dialogs and commands can delete items or close the browser,
 * so handlers copy objects beforehand or test them again afterwards.
 */
#include "DebugCommands/Model/BodyReport.h"
#include "DebugCommands/States/Resources.h"
#include "DebugCommands/States/StateBrowserDlg.h"
#include "JAx/Message.h"
#include "JAxShared/XmlElement.h"
#include "MFC/Edit.h"
#include "MFC/Menu.h"
#include "ZOSrv/DocManager.h"
#include "ZOSrv/DocUtil.h"
#include "ZOSrv/SceneDoc.h"
#include "ZOSrv/Util.h"
#include "ZOUI/DocUtil.h"
#include "ZOUI/Errors/ErrorReportCancelDlg.h"
#include "ZOUI/Files/FileDialog.h"
#include "ZOUI/UIUtil.h"

#include <algorithm>

// The reflected entries let the tree handle notifications that it sends to its parent. Without the
// one for TVN_DELETEITEM, m_records would keep handles of deleted items.
BEGIN_MESSAGE_MAP(MyTreeCtrl, CTreeCtrl)
ON_WM_CONTEXTMENU()
ON_WM_MOUSEMOVE()
ON_NOTIFY_REFLECT(NM_RCLICK, OnRightClick)
ON_NOTIFY_REFLECT(TVN_DELETEITEM, OnItemDeleted)
ON_COMMAND(ID_STATE_EXPAND, OnExpandAll)
ON_COMMAND(ID_STATE_COLLAPSE, OnCollapseAll)
ON_COMMAND(ID_STATE_OPEN_DOCUMENT, OnOpenDocument)
ON_COMMAND(ID_STATE_OPEN_REP, OnOpenRep)
ON_COMMAND(ID_STATE_TRACK, OnTrackInstance)
ON_COMMAND(ID_STATE_RENAME, OnRename)
ON_COMMAND(ID_STATE_XML, OnDumpXml)
ON_COMMAND(ID_STATE_SUPPRESS, OnToggleSuppress)
ON_COMMAND(ID_STATE_SAVE_UNIT, OnToggleSaveUnitOwnership)
ON_COMMAND(ID_STATE_EXCLUSIVE, OnToggleExclusiveOwnership)
END_MESSAGE_MAP()

// --- The menu --------------------------------------------------------------------------------------------------------

void MyTreeCtrl::OnRightClick(NMHDR*, LRESULT* result)
{
    // GetMessagePos gives screen coordinates packed as WM_CONTEXTMENU expects them. The result 1
    // stops the default handling of the click.
    SendMessage(WM_CONTEXTMENU, WPARAM(m_hWnd), GetMessagePos());
    *result = 1;
}

void MyTreeCtrl::OnContextMenu(CWnd*, CPoint screen)
{
    if (screen == CPoint(-1, -1)) // by the keyboard
        screen = PointOf(GetMessagePos());
    CPoint point = screen;
    ScreenToClient(&point);
    const HTREEITEM item = HitTest(point);
    if (!item)
        return;
    // Set before UpdateMenu, which reads it, and left set on return, because the chosen command
    // arrives as a message of its own. A click beside the items leaves the former value.
    m_contextItem = item;
    CMenu menu;
    menu.LoadMenu(IDR_STATE_MENU);
    UpdateMenu(*menu.GetSubMenu(0));
    menu.GetSubMenu(0)->TrackPopupMenu(TPM_LEFTALIGN | TPM_RIGHTBUTTON, screen.x, screen.y, this);
}

const YAZxLoadedRep* MyTreeCtrl::GetItemRep(HTREEITEM item) const
{
    const YAZxLoadedRep* rep = nullptr;
    // The climb starts at the item itself, so a rep yields itself. Groups have no record and are
    // passed over; documents and factory rows have no rep above them and give null.
    for (; item; item = GetParentItem(item))
        if (const BrowserItemData* record = GetRecord(item); record && record->As<YAZxLoadedRep>())
            rep = record->As<YAZxLoadedRep>();
    return rep;
}

KYxOccurrencePath MyTreeCtrl::GetItemOccPath(HTREEITEM item) const
{
    std::vector<TQuRef<KYxComponentInstance>> instances;
    // The climb meets the innermost instance first. For Bolt inside Sub it collects Bolt, Sub,
    // which the reversal turns into the path Sub/Bolt. An item without instances on its way up
    // gives an empty path.
    for (; item; item = GetParentItem(item))
        if (const BrowserItemData* record = GetRecord(item); record && record->As<YAZxInstance>())
            instances.push_back(record->As<YAZxInstance>()->Get());
    std::ranges::reverse(instances);
    return KYxOccurrencePath(std::move(instances));
}

// Assemblies don't suppress what is inside of their subassemblies: it would go from all places of these.
TQuRef<KYxComponentInstance> MyTreeCtrl::GetItemInstance(HTREEITEM item) const
{
    const KYxOccurrencePath path = GetItemOccPath(item);
    return path.GetCount() == 1 ? path.Last() : nullptr;
}

void MyTreeCtrl::UpdateMenu(CMenu& menu) const
{
    const auto set = [&](UINT id, bool isEnabled, bool isChecked = false) {
        menu.EnableMenuItem(id, MF_BYCOMMAND | (isEnabled ? MF_ENABLED : MF_GRAYED));
        menu.CheckMenuItem(id, MF_BYCOMMAND | (isChecked ? MF_CHECKED : MF_UNCHECKED));
    };
    const BrowserItemData* record = GetRecord(m_contextItem);
    const auto* document = record ? record->As<YAZxLoadedDocument>() : nullptr;
    const auto* rep = record ? record->As<YAZxLoadedRep>() : nullptr;
    const auto* instance = record ? record->As<YAZxInstance>() : nullptr;
    // The two ownerships shut each other out in the menu: while an instance has one, only that
    // entry is enabled, to clear it, and with neither both are. For a document the entries are
    // grey, and their ticks just show its state.
    const bool isSaveUnitOwner = instance && instance->IsSaveUnitOwner();
    const bool isExclusiveOwner = instance && instance->IsExclusiveOwner();
    // Null for an instance inside a subassembly, which greys the entry for suppressing.
    const TQuRef<KYxComponentInstance> occurrence = GetItemInstance(m_contextItem);

    set(ID_STATE_EXPAND, ItemHasChildren(m_contextItem));
    set(ID_STATE_COLLAPSE, ItemHasChildren(m_contextItem));
    set(ID_STATE_OPEN_DOCUMENT, document);
    set(ID_STATE_OPEN_REP, rep && !rep->IsSceneDocLoaded());
    set(ID_STATE_TRACK, rep || instance);
    set(ID_STATE_RENAME, rep || instance);
    set(ID_STATE_SUPPRESS, bool(occurrence), occurrence && occurrence->IsSuppressed());
    set(ID_STATE_SAVE_UNIT, instance && !isExclusiveOwner, (document && document->IsSaveUnit()) || isSaveUnitOwner);
    set(ID_STATE_EXCLUSIVE, instance && (isExclusiveOwner || !isSaveUnitOwner),
        (document && document->IsExclusivelyOwned()) || isExclusiveOwner);
}

void MyTreeCtrl::ExpandBranch(HTREEITEM item, bool expand)
{
    // m_contextItem may have been cleared since the menu opened.
    if (!item)
        return;
    Expand(item, expand ? TVE_EXPAND : TVE_COLLAPSE);
    for (HTREEITEM child = GetChildItem(item); child; child = GetNextSiblingItem(child))
        ExpandBranch(child, expand);
}

// --- Files -----------------------------------------------------------------------------------------------------------

void MyTreeCtrl::OnOpenDocument()
{
    ZOxFileDialog prompt(true, {}, {}, OFN_FILEMUSTEXIST | OFN_HIDEREADONLY,
                         L"Zedadaro Files (*.qpk, *.qmb, *.qdv, *.qfe, *.qpx)|*.qpk;*.qmb;*.qdv;*.qfe;*.qpx|"
                         L"All Files (*.*)|*.*||");
    if (prompt.DoModal() != IDOK)
        return;
    ZOxDocManager& manager = *KAxUtil::GetDocManager();
    ZOxSceneDoc* document = nullptr;
    manager.LoadDocument(prompt.GetPathName(), document).PostResult();
    // The document stays null if none was loaded. One without a view gets a keeper, which holds it
    // open while m_loaded has it.
    if (document && !document->GetFirstViewPosition())
        m_loaded.emplace_back(*document, manager.KeepOpen(*document));
    DebugYAZxBrowserDlg::RefreshOpen();
}

void MyTreeCtrl::ReleaseDocuments()
{
    // The old list is a temporary that dies at the end of the condition. So its keepers have let
    // go before the call below looks for unreferenced documents.
    if (!std::exchange(m_loaded, {}).empty())
        KAxDocUtil::CloseUnreferencedDocuments();
}

// What was loaded for the browser alone comes into view once it has changed. So the user can save it, and is asked
// before it closes.
void MyTreeCtrl::ShowChanged() const
{
    const ZOxDocManager& manager = *KAxUtil::GetDocManager();
    // The copy also holds the keepers, so the documents stay open until the loop is through, even
    // if m_loaded is emptied meanwhile.
    for (const auto& [loaded, keeper] : std::vector(m_loaded)) // a question may close the browser
        if (const ZOxSceneDoc* document = loaded.SceneDoc();
            document && document->IsModified() && !manager.IsInUse(*document))
            manager.OpenDocument(document->GetPathName());
}

void MyTreeCtrl::OnOpenRep()
{
    const BrowserItemData* record = GetRecord(m_contextItem);
    const auto* rep = record && !record->IsGone() ? record->As<YAZxLoadedRep>() : nullptr;
    if (rep)
        YAZxLoadedRep(*rep).Open(); // the item may go
    DebugYAZxBrowserDlg::RefreshOpen();
}

void MyTreeCtrl::OnDumpXml()
{
    ZOxFileDialog prompt(false, L"xml", L"YAZxDump.xml", OFN_HIDEREADONLY | OFN_OVERWRITEPROMPT,
                         L"XML Files (*.xml)|*.xml|All Files (*.*)|*.*||");
    if (prompt.DoModal() != IDOK)
        return;
    // The dump takes in all loaded documents, whichever item the menu was opened on.
    KUxXmlElement root(L"YAZxDebug");
    YAZxLoadedDocument::SaveAllToXml(root);
    if (!root.save(prompt.GetPathName()))
        TellUnwritten(prompt.GetPathName());
}

// --- Changes ---------------------------------------------------------------------------------------------------------

namespace {
// For debuggers, which find the instance here. It is empty while undo has taken that away.
TQuRef<KYxComponentInstance> s_trackedInstance;

// Asks for a new name. OK is enabled only while the field has text, so a dialog ended by that
// button gives a name that isn't empty.
class DebugYAZxRenameDlg : public QVxDialog
{
    DECLARE_MESSAGE_MAP()

public:
    explicit DebugYAZxRenameDlg(const std::wstring& prompt) : QVxDialog(IDD_STATE_RENAME), m_prompt(prompt) {}

    const CString& GetNewName() const { return m_newName; }

protected:
    void DoDataExchange(CDataExchange* exchange) override
    {
        QVxDialog::DoDataExchange(exchange);
        DDX_Text(exchange, IDC_STATE_NEW_NAME, m_newName);
        DDX_Text(exchange, IDC_STATE_RENAME_PROMPT, m_prompt);
    }

    BOOL OnInitDialog() override
    {
        const BOOL result = QVxDialog::OnInitDialog();
        ZOxUIUtil::InitDialog(this);
        GetDlgItem(IDOK)->EnableWindow(FALSE);
        return result;
    }

private:
    void OnNameChanged()
    {
        // Brings the typed text into m_newName; without it the test below would see the text of
        // the last exchange.
        UpdateData(TRUE);
        GetDlgItem(IDOK)->EnableWindow(!m_newName.empty());
    }

    CString m_newName, m_prompt;
};

BEGIN_MESSAGE_MAP(DebugYAZxRenameDlg, QVxDialog)
ON_EN_UPDATE(IDC_STATE_NEW_NAME, OnNameChanged)
END_MESSAGE_MAP()

template <class Named> void AskAndRename(Named object, const wchar_t* kind) // a copy: the item may go meanwhile
{
    DebugYAZxRenameDlg dialog(std::wstring(L"Rename ") + kind + L" '" + object.Name() + L"' to:");
    // The dialog runs its own message loop, in which the object can disappear, so this is tested
    // after it has closed and not before it opens.
    if (dialog.DoModal() == IDOK && !object.IsGone())
        object.Rename(dialog.GetNewName()).PostResult();
}
} // namespace

void MyTreeCtrl::OnTrackInstance()
{
    const BrowserItemData* record = GetRecord(m_contextItem);
    if (const auto* instance = record ? record->As<YAZxInstance>() : nullptr)
        s_trackedInstance = instance->Get();
    DebugYAZxBrowserDlg::RefreshOpen();
}

void MyTreeCtrl::OnRename()
{
    const BrowserItemData* record = GetRecord(m_contextItem);
    if (!record || record->IsGone())
        return;
    if (const auto* rep = record->As<YAZxLoadedRep>())
        AskAndRename(*rep, L"YAZxRep");
    else if (const auto* instance = record->As<YAZxInstance>())
        AskAndRename(*instance, L"YAZxInstance");
    // A question asked in here may close the browser, so the calls after it use no member of the
    // tree.
    ShowChanged();
    ZOxDocUtil::PrepareBrowsersForFullRebuild();
    KAxDocUtil::UpdateViews();
    DebugYAZxBrowserDlg::RefreshOpen();
}

void MyTreeCtrl::OnToggleSuppress()
{
    const TQuRef<KYxComponentInstance> instance = GetItemInstance(m_contextItem);
    if (!instance || !GetItemRep(m_contextItem))
        return;
    ZOxDocUtil::CancelDynamicCommands();
    KAxDocUtil::ClearSelections();
    // The suppressed state is read only now, after running commands have ended, so that the toggle
    // starts from what is true at this moment.
    if (instance) // the command that ended may have made it
        YAZxInstance(instance).Suppress(!instance->IsSuppressed()).PostResult();
    ZOxDocUtil::PrepareBrowsersForFullRebuild();
    KAxDocUtil::UpdateViews();
    ShowChanged();
    KAxDocUtil::CloseUnreferencedDocuments();
    DebugYAZxBrowserDlg::RefreshOpen();
}

void MyTreeCtrl::OnToggleSaveUnitOwnership()
{
    const BrowserItemData* record = GetRecord(m_contextItem);
    const auto* instance = record && !record->IsGone() ? record->As<YAZxInstance>() : nullptr;
    // An owner is cleared, any other instance becomes one. UpdateMenu keeps an exclusive owner
    // from getting here by the menu.
    if (instance)
        TellOfOwnership(!instance->IsSaveUnitOwner() ? instance->SetOwnership(KYxComponentInstance::SaveUnitOwnership)
                                                     : instance->ClearOwnership());
}

void MyTreeCtrl::OnToggleExclusiveOwnership()
{
    const BrowserItemData* record = GetRecord(m_contextItem);
    const auto* instance = record && !record->IsGone() ? record->As<YAZxInstance>() : nullptr;
    if (instance)
        TellOfOwnership(instance->IsExclusiveOwner()
                            ? instance->ClearOwnership()
                            : instance->SetOwnership(KYxComponentInstance::ExclusiveOwnership));
}

void MyTreeCtrl::TellOfOwnership(const JAxResult& result)
{
    // An error doesn't end the method: the check for modified documents follows either way.
    if (result.IsError())
        ZOxErrorReportCancelDlg(result, GetParent()).DoModal();
    ShowChanged();
}
