/*
 * Moves styles between parts by name. OnOpenDocument loads a part and notes it in m_others, then
 * OnChooseDocument passes it to the pages through SetSource; a page sends its copy and delete
 * requests to the edited document and afterwards brings its lists in line with the outcome. A
 * position in the combo box is also the index in m_others, so the two have to keep the same order.
 * Handles from KeepOpen are held until the destructor, which releases them before it closes
 * documents.
 */
#include "Command/Document/OrganizerDlg.h"

#include "Command/Document/Organizer/Resources.h"
#include "MFC/Resources.h"
#include "QvSrv/Style/StyleRequests.h"
#include "Util/Resources.h"
#include "ZOSrv/App.h"
#include "ZOSrv/DocManager.h"
#include "ZOSrv/DocTemplate.h"
#include "ZOSrv/SceneDoc.h"
#include "ZOSrv/Util.h"
#include "ZOUI/DocUtil.h"
#include "ZOUI/Files/DocManagerUI.h"
#include "ZOUI/UIUtil.h"
#include "ZOUI/Util.h"

namespace {

// Needs a list with multiple selection: for a single-selection list GetSelCount returns LB_ERR,
// which is no size for a vector.
std::vector<int> GetSelectedItems(const CListBox& list)
{
    std::vector<int> items(list.GetSelCount());
    list.GetSelItems(static_cast<int>(items.size()), items.data());
    return items;
}

CString GetText(const CListBox& list, int item)
{
    CString text;
    list.GetText(item, text);
    return text;
}

// A null collection leaves the list empty, which is how a page looks before a source is chosen.
void ShowStyles(CListBox& list, const ZOxStylesCollection* collection)
{
    list.ResetContent();
    if (collection)
        for (const TQuRef<ZOxStyle>& style : collection->GetAllStyles())
            list.AddString(style->GetStyleName());
}

} // namespace

// --- A collection ----------------------------------------------------------------------------------------------------

BEGIN_MESSAGE_MAP(COrganizerStylePg, CPropertyPage)
ON_BN_CLICKED(IDC_ORGANIZER_COPY, OnCopy)
ON_LBN_DBLCLK(IDC_ORGANIZER_SOURCE, OnCopy)
ON_BN_CLICKED(IDC_ORGANIZER_DELETE, OnDelete)
END_MESSAGE_MAP()

COrganizerStylePg::COrganizerStylePg(ZOxSceneDoc* document, const TQuRef<ZOxStylesCollection>& collection)
    : CPropertyPage(IDD_ORGANIZER_PAGE), m_document(document), m_collection(collection)
{
}

void COrganizerStylePg::DoDataExchange(CDataExchange* exchange)
{
    CPropertyPage::DoDataExchange(exchange);
    DDX_Control(exchange, IDC_ORGANIZER_SOURCE, m_source);
    DDX_Control(exchange, IDC_ORGANIZER_TARGET, m_target);
}

// A property page gets its window when it is first shown, which may be after SetSource. The source
// list is therefore filled here too.
BOOL COrganizerStylePg::OnInitDialog()
{
    CPropertyPage::OnInitDialog();
    ShowStyles(m_target, m_collection.get());
    ShowStyles(m_source, m_sourceCollection.get());
    ZOxUIUtil::InitDialog(this);
    return TRUE;
}

void COrganizerStylePg::SetSource(ZOxSceneDoc& document)
{
    // The counterpart in the other document is found by internal name. If there is none, the list
    // is emptied and OnCopy has nothing to do.
    m_sourceCollection =
        KUxStylesManager::Of(document.GetTQuDb()).FindStylesCollection(m_collection->GetInternalName());
    // Without a window there is no list to fill yet; OnInitDialog does it later from
    // m_sourceCollection.
    if (m_source.m_hWnd)
        ShowStyles(m_source, m_sourceCollection.get());
}

void COrganizerStylePg::OnCopy()
{
    if (!m_sourceCollection)
        return;
    ZOxStyles styles;
    std::vector<int> items;
    for (const int item : GetSelectedItems(m_source)) {
        const CString name = GetText(m_source, item);
        const TQuRef<ZOxStyle> style = m_sourceCollection->GetStyleByName(name);
        // A style whose name the target already has is skipped, not overwritten. With A, B and C
        // selected at 0, 1 and 2 and B present, styles holds A and C, items holds 0 and 2, and B
        // stays selected.
        if (!style || m_collection->GetStyleByName(name))
            continue;
        // Both vectors grow together, so items[i] is the row of styles[i] when the copies are
        // matched up below.
        styles.push_back(style);
        items.push_back(item);
    }
    if (styles.empty())
        return;
    const auto request = MakeCounted<QVxStyleCopyReq>(styles);
    if (m_document->ProcessChangeRequest(*request).IsError())
        return;
    // The target row takes its name from the copy, not from the original. A style without a copy
    // adds no row and stays selected.
    for (size_t i = 0; i < styles.size(); ++i)
        if (const TQuRef<ZOxStyle> copy = request->CopyOf(styles[i])) {
            m_target.AddString(copy->GetStyleName());
            m_source.SetSel(items[i], FALSE);
        }
}

void COrganizerStylePg::OnDelete()
{
    const std::vector<int> items = GetSelectedItems(m_target);
    ZOxStyles styles;
    // The lookup is narrowed by StylesOfDocument; a selected name that it doesn't find is left out
    // of the request.
    for (const int item : items)
        if (const TQuRef<ZOxStyle> style = m_collection->GetStyleByName(GetText(m_target, item), StylesOfDocument))
            styles.push_back(style);
    if (styles.empty() || m_document->ProcessChangeRequest(*MakeCounted<QVxStyleDeleteReq>(styles)).IsError())
        return;
    // Rows go from the last to the first, because deleting one moves up those behind it: with 1
    // and 3 selected, removing 1 first would turn 3 into 2.
    for (auto item = items.rbegin(); item != items.rend(); ++item) // styles in use are still there
        if (!m_collection->GetStyleByName(GetText(m_target, *item)))
            m_target.DeleteString(*item);
}

// --- The dialog ------------------------------------------------------------------------------------------------------

BEGIN_MESSAGE_MAP(COrganizerDlg, QVxDialog)
ON_BN_CLICKED(IDC_ORGANIZER_OPEN, OnOpenDocument)
ON_CBN_SELENDOK(IDC_ORGANIZER_DOCUMENTS, OnChooseDocument)
END_MESSAGE_MAP()

COrganizerDlg::COrganizerDlg(ZOxSceneDoc* document, CWnd* parent)
    : QVxDialog(IDD_ORGANIZER, nullptr, parent), m_document(document)
{
}

COrganizerDlg::~COrganizerDlg()
{
    // The handle is released first, so that it no longer holds the document when it is closed. The
    // document is looked up by path, as it may have been replaced or closed meanwhile; then
    // FindDocument decides what is left to close. Those that were open before the dialog loaded
    // them stay open.
    for (OtherDocument& other : std::exchange(m_others, {})) {
        other.keepsOpen.reset();
        if (ZOxSceneDoc* document = other.isOpenedHere ? KAxUtil::GetDocManager()->FindDocument(other.path) : nullptr)
            ZOxUtil::GetApp()->CloseDocument(document);
    }
}

void COrganizerDlg::DoDataExchange(CDataExchange* exchange)
{
    QVxDialog::DoDataExchange(exchange);
    DDX_Control(exchange, IDC_ORGANIZER_OPEN, m_open);
    DDX_Control(exchange, IDC_ORGANIZER_HELP, m_help);
    DDX_Control(exchange, IDC_ORGANIZER_DOCUMENTS, m_documents);
}

BOOL COrganizerDlg::OnInitDialog()
{
    const BOOL result = QVxDialog::OnInitDialog();
    for (const TQuRef<ZOxStylesCollection>& collection :
         KUxStylesManager::Of(m_document->GetTQuDb()).GetAllCollections())
        if (collection->GetInternalName() == KUxStylesManager::c_SheetMetalCollection) {
            // The page belongs to m_pages, and the sheet gets a plain pointer. Pages are added
            // before the sheet is created, so that their tabs exist for the titles below.
            m_pages.push_back(std::make_unique<COrganizerStylePg>(m_document, collection));
            m_sheet.AddPage(m_pages.back().get());
        }
    // The sheet is a child window within the dialog; WS_EX_CONTROLPARENT lets the Tab key move
    // into its pages.
    m_sheet.Create(this, WS_CHILD | WS_VISIBLE | WS_TABSTOP, WS_EX_CONTROLPARENT);
    // The pages share one dialog template and so one caption; the tabs get the names of the
    // collections instead. The mask says that only the text of the tab is set.
    for (size_t i = 0; i < m_pages.size(); ++i) {
        CString title = m_pages[i]->GetTitle();
        TCITEM tab;
        tab.mask = TCIF_TEXT;
        tab.pszText = title.data();
        m_sheet.GetTabControl()->SetItem(static_cast<int>(i), &tab);
    }
    // The 7 by 7 margin is in dialog units, and MapDialogRect turns it into pixels: with base
    // units of 8 by 16 it becomes 14 by 14. The sheet is moved left and up by that much from the
    // placeholder.
    CRect place, border(0, 0, 7, 7);
    GetDlgItem(IDC_ORGANIZER_PLACE)->GetWindowRect(place);
    ScreenToClient(place);
    MapDialogRect(border);
    m_sheet.SetWindowPos(nullptr, place.left - border.right, place.top - border.bottom, 0, 0,
                         SWP_NOSIZE | SWP_NOZORDER);
    if (!m_pages.empty())
        m_sheet.SetActivePage(0);
    ModifyStyleEx(WS_EX_CONTEXTHELP, 0);
    m_help.SetIcon(IDI_SHOW_HELP);
    return result;
}

BOOL COrganizerDlg::PreTranslateMessage(MSG* message)
{
    // Escape is caught before the sheet or a control can use it, and cancels the whole dialog. The
    // command is posted, so this call returns before the dialog closes.
    if (message->message != WM_KEYDOWN || message->wParam != VK_ESCAPE)
        return QVxDialog::PreTranslateMessage(message);
    PostMessage(WM_COMMAND, IDCANCEL);
    return TRUE;
}

void COrganizerDlg::OnOpenDocument()
{
    std::wstring path;
    {
        // This object lives just as long as the prompt; the block ends before anything is loaded.
        const ZOxDocManagerUI::OpeningUnrelatedDocument opening({});
        if (!ZOxDocManagerUI::Get()->DoPromptFileName(path, IDS_OPEN_FILE, OFN_FILEMUSTEXIST | OFN_HIDEREADONLY,
                                                      KAxUtilTypes::OpenFile,
                                                      ZOxDocTemplate::GetFileFilter({QOxDocument::PartDocument}), {}))
            return;
    }
    // Without a bar, find returns npos, min makes it the length, and nothing is erased.
    path.erase(std::min(path.find(L'|'), path.size())); // behind it stands which form of the part is meant

    ZOxDocManager* const manager = KAxUtil::GetDocManager();
    // This has to be asked before LoadDocument, after which the document is open in either case.
    const bool isOpen = manager->FindDocument(path) != nullptr;
    ZOxDocUtil::FollowFilesOfOthers(path, m_document);
    ZOxSceneDoc* document = nullptr;
    if (const JAxResult result = manager->LoadDocument(path, document); result.IsError()) {
        result.PostResult();
        return;
    }
    // A part that was opened here before is selected again, not listed twice, and its isOpenedHere
    // keeps the first answer.
    const auto known = std::ranges::find(m_others, document->GetPathName(), &OtherDocument::path);
    if (known == m_others.end()) {
        m_others.push_back({document->GetPathName(), manager->KeepOpen(*document), !isOpen});
        m_documents.SetCurSel(m_documents.AddString(path));
    } else {
        m_documents.SetCurSel(static_cast<int>(known - m_others.begin()));
    }
    // SetCurSel sends no notification, so the handler is called directly.
    OnChooseDocument();
}

void COrganizerDlg::OnChooseDocument()
{
    const int selected = m_documents.GetCurSel();
    // GetCurSel gives -1 when nothing is selected.
    if (selected < 0 || selected >= static_cast<int>(m_others.size()))
        return;
    OtherDocument& other = m_others[selected];
    ZOxSceneDoc* document = nullptr;
    // Loading by path gives the current document even if the file was read anew since. The new
    // handle is taken before the assignment drops the old one, so a document that is still the
    // same is held throughout.
    if (const JAxResult result = KAxUtil::GetDocManager()->LoadDocument(other.path, document); result.IsError()) {
        result.PostResult();
        return;
    }
    other.keepsOpen = KAxUtil::GetDocManager()->KeepOpen(*document);
    for (const auto& page : m_pages)
        page->SetSource(*document);
}
