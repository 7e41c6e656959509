/*
 * Lists style collections and their styles in the tree of a modal dialog, and rows about the
 * selected style beside it. Filling the tree puts each style into m_styles and its number there
 * into the tree item, so both must be emptied and filled together. A change of selection finds the
 * style by that number and writes its rows anew. Each row carries its background colour as item
 * data, which the list control reads when it draws the row.
 */
#include "DebugCommands/Model/DebugStylesCmd.h"

#include "Control/Styles/StyleDefinitionFile.h"
#include "DebugCommands/Group/DebugCmdGroup.h"
#include "JAx/Message.h"
#include "JAxShared/XmlElement.h"
#include "KU/GlobalStylesManager.h"
#include "KU/MaterialStyle.h"
#include "KU/StyleRecords.h"
#include "KU/StyleUse.h"
#include "MFC/DC.h"
#include "Windows/Drawing/SystemColors.h"
#include "Windows/Text/Format.h"
#include "ZOSrv/DocUtil.h"
#include "ZOSrv/SceneDoc.h"
#include "tqu/TxnMgr.h"

static const QVxDebugTool<QVxDebugStylesCommand> s_styles(22);

BEGIN_MESSAGE_MAP(QVxDebugStylesCommand, ZOxDocCmd)
ON_COMMAND(ID_DEBUG_STYLES, OnCommand)
ON_UPDATE_COMMAND_UI(ID_DEBUG_STYLES, OnUpdateCommand)
END_MESSAGE_MAP()

BEGIN_MESSAGE_MAP(DebugStylesDlg, QVxResizableDlg)
ON_CBN_SELENDOK(IDC_DEBUG_STYLES_FILTER, OnStyleFilterChanged)
ON_NOTIFY(TVN_SELCHANGED, IDC_DEBUG_STYLES_TREE, OnTreeSelChanged)
ON_BN_CLICKED(IDC_DEBUG_STYLES_EXPORT, OnExportStyle)
END_MESSAGE_MAP()

void QVxDebugStylesCommand::OnActivate()
{
    ZOxDocCmd::OnActivate();
    DebugStylesDlg(*GetDocument()).DoModal();
}

// --- The dialog ------------------------------------------------------------------------------------------------------

BOOL DebugStylesDlg::OnInitDialog()
{
    QVxResizableDlg::OnInitDialog();
    EnableMinSizeCheck(kDivider, true);
    static constexpr Control kMap[] = {
        {IDC_DEBUG_STYLES_FILTER_LABEL, 0, 0, 0, 0},
        {IDC_DEBUG_STYLES_FILTER, 0, 0, 0, 0},
        {IDC_DEBUG_STYLES_TREE, 0, 0, 0, 100},
        {IDC_DEBUG_STYLES_VALUES, 0, 0, 100, 100},
        {IDC_DEBUG_STYLES_EXPORT, 100, 100, 100, 100},
        {IDOK, 100, 100, 100, 100},
        {},
    };
    RegisterControlMap(kMap);
    // The combo box comes first, because filling the tree reads the filter from its selected
    // entry.
    FillStyleFilterCombo();
    FillCollectionTree();
    SetUpColumns();
    return TRUE;
}

void DebugStylesDlg::DoDataExchange(CDataExchange* exchange)
{
    QVxResizableDlg::DoDataExchange(exchange);
    DDX_Control(exchange, IDC_DEBUG_STYLES_FILTER, m_filter);
    DDX_Control(exchange, IDC_DEBUG_STYLES_TREE, m_tree);
    DDX_Control(exchange, IDC_DEBUG_STYLES_VALUES, m_values);
}

void DebugStylesDlg::FillStyleFilterCombo()
{
    // The filter is stored at the index that AddString returns, so it stays with its text even if
    // the box sorts its entries.
    for (const auto& [text, filter] : {std::pair{MSG_ALL_STYLES, StylesOfBoth},
                                       {MSG_LIBRARY_STYLES, StylesOfLibrary},
                                       {MSG_DOCUMENT_STYLES, StylesOfDocument}})
        m_filter.SetItemData(m_filter.AddString(JAxUtil::LoadJAxMessage(text)), filter);
    // Selecting by code sends no notification, so the caller has to fill the tree itself.
    m_filter.SetCurSel(0);
}

void DebugStylesDlg::FillCollectionTree()
{
    const int filter = int(m_filter.GetItemData(m_filter.GetCurSel()));
    const HTREEITEM root = m_tree.InsertItem(L"Style Collections");
    for (const KUxStyleClass* each : KUxStyleClass::GetAll()) {
        const TQuRef<ZOxStylesCollection> collection =
            KUxStylesManager::Of(m_document.GetTQuDb()).GetStylesCollection(each->collection);
        const HTREEITEM parent =
            m_tree.InsertItem(FromUtf8(each->collection) + L" [" + collection->GetStylesCollectionName() + L"]", root);
        for (const TQuRef<ZOxStyle>& style : collection->GetAllStyles(filter)) {
            // The size after push_back is the style's number: the first style gets 1 and is
            // m_styles[0]. The root and the collections keep 0, which marks them as no style.
            m_styles.push_back(style);
            m_tree.SetItemData(m_tree.InsertItem(style->GetStyleName(), parent), m_styles.size());
        }
    }
    // An item without children can't be expanded, so this has to wait until the collections are
    // in.
    m_tree.Expand(root, TVE_EXPAND);
}

void DebugStylesDlg::SetUpColumns()
{
    // The 17 pixels cover the mark column of 16 and one to spare. With a client width of 437 and a
    // scroll bar of 17, room is 403, the key column gets 161 and the value column 242.
    constexpr int kMarkWidth = 16, kBorders = 17;
    CRect client;
    m_values.GetClientRect(&client);
    const int room = client.Width() - GetSystemMetrics(SM_CXVSCROLL) - kBorders, key = room * 2 / 5;
    // This runs again after each change of the filter: the columns are made once, but their widths
    // are set back, which undoes the widening by DrawRow.
    if (m_values.GetColumnCount() == 0)
        for (const wchar_t* title : {L"", L"Key", L"Value"})
            m_values.InsertColumn(m_values.GetColumnCount(), title);
    m_values.SetColumnWidth(0, kMarkWidth);
    m_values.SetColumnWidth(1, key);
    m_values.SetColumnWidth(2, room - key);
}

void DebugStylesDlg::OnStyleFilterChanged()
{
    // The tree is emptied before m_styles, so that a selection change sent meanwhile still finds
    // numbers that match.
    m_values.DeleteAllItems();
    m_tree.DeleteAllItems();
    m_styles.clear();
    FillCollectionTree();
    SetUpColumns();
}

TQuRef<ZOxStyle> DebugStylesDlg::GetSelectedStyle() const
{
    const HTREEITEM item = m_tree.GetSelectedItem();
    // No selection gives 0, as do the root and the collections. Number 3 gives m_styles[2], and a
    // number beyond the end gives an empty reference.
    const size_t number = item ? m_tree.GetItemData(item) : 0;
    return number && number <= m_styles.size() ? m_styles[number - 1] : nullptr;
}

void DebugStylesDlg::OnTreeSelChanged(NMHDR*, LRESULT*)
{
    // Emptied first in any case, so that nothing of the previous style remains when a collection
    // is selected.
    m_values.DeleteAllItems();
    if (const TQuRef<ZOxStyle> style = GetSelectedStyle())
        ShowStyle(*style);
}

void DebugStylesDlg::OnExportStyle()
{
    const TQuRef<ZOxStyle> style = GetSelectedStyle();
    // Without a style the file dialog doesn't open, and nothing is exported unless it returns
    // true.
    if (std::wstring path; style && BrowseStyleDefinitionFile(path, false))
        KUxStylesManager::ExportStyle({style}, path).PostResult();
}

// --- A style ---------------------------------------------------------------------------------------------------------

namespace {
// Takes the first pair that matches. A value that isn't in the table shows as question marks, so a
// new enumerator needs a pair in the caller's table.
template <class Number> std::wstring NameOf(Number number, std::initializer_list<std::pair<Number, const wchar_t*>> all)
{
    for (const auto& [known, name] : all)
        if (known == number)
            return name;
    return L"???";
}

std::wstring YesOrNo(bool value)
{
    return value ? L"Yes" : L"No";
}

size_t CountStyles(const TQuRef<ZOxStylesCollection>& collection, int filter)
{
    // A manager may have no such collection, which counts as no styles.
    return collection ? collection->GetStylesCount(filter) : 0;
}

// By undo steps.
size_t CountChanges(const ZOxStyle& style)
{
    // Objects are compared by address, and a step counts once however often it holds the style. If
    // two of three steps hold it, the result is 2.
    return std::ranges::count_if(TQuTxnMgr::GetDoneTxns(), [&](const TQuTxn* step) {
        return std::ranges::any_of(step->GetObjects(), [&](const auto& object) { return object.get() == &style; });
    });
}
} // namespace

// Appends a row and leaves column 0 empty. The colour must be set for every row, since DrawRow
// takes the item data as a colour without asking.
void DebugStylesDlg::AddRow(const std::wstring& key, const std::wstring& value, COLORREF background)
{
    const int row = m_values.InsertItem(m_values.GetItemCount(), L"");
    m_values.SetItemText(row, 1, key);
    m_values.SetItemText(row, 2, value);
    m_values.SetItemData(row, background);
}

// Adds to the rows that are there, so the caller empties the list first. The colours tell three
// groups apart: the document, the style, and the attributes it is saved with.
void DebugStylesDlg::ShowStyle(const ZOxStyle& style)
{
    // A COLORREF has blue in its high byte and red in its low one, so the first is a light blue
    // and the second a light green.
    constexpr COLORREF kOfDocument = 0xFFD7D7, kOfStyle = 0xD7FFD7;
    // The cast gives null for styles of other classes, whose library id then stays empty.
    const auto* const material = dynamic_cast<const ZOxTavrineStyleBase*>(&style);
    const std::wstring library = material ? material->GetTavrineLibraryId() : std::wstring();
    const char* const collection = style.GetCollectionName();
    const size_t ofDocument =
        CountStyles(KUxStylesManager::Of(m_document.GetTQuDb()).GetStylesCollection(collection), StylesOfDocument);
    const size_t ofLibrary =
        CountStyles(KUxGlobalStylesManager::GetInstance().GetStylesCollection(collection, library), StylesOfLibrary);
    AddRow(L"Document", m_document.GetTitle(), kOfDocument);
    // The document's count comes first: 4 styles there and 20 in the library give "4/20".
    AddRow(L"Local/global Styles", FormatText(L"%d/%d", {ofDocument, ofLibrary}), kOfDocument);

    const auto add = [&](const wchar_t* key, const std::wstring& value) { AddRow(key, value, kOfStyle); };
    add(L"Name", style.GetStyleName());
    add(L"Internal Name", style.GetInternalName());
    add(L"Description", style.GetStyleDescription());
    add(L"Repository", style.IsCached() ? L"Local" : L"Global");

    const TQuSegment* const segment = TQu::SegmentOf(&style);
    const ZOxSceneDoc* const owner = KAxDocUtil::DocumentOf(&style);
    // A style without a segment, or in one that isn't saved, has no lasting place, and so gets no
    // reference id below. In a saved segment, a style that belongs to no document is shown as one
    // of the library.
    const bool isTransient = !segment || !segment->IsSaved();
    const std::wstring segmentName = isTransient ? L"Transient" : owner ? owner->GetTitle() : L"Style Library";
    add(L"Segment", segmentName);
    // For object 57 in a document titled Part1 this gives "Part1.57".
    if (!isTransient)
        add(L"String Ref Id", segmentName + L"." + std::to_wstring(style.GetObjID()));

    const QOxStyleUse* const paint = QOxStyleUse::Of(style);
    // Adds the style's users to the uses that QOxStyleUse counts, if there is one for this style:
    // 2 and 3 give 5. "In Use" below goes by the same sum.
    const size_t uses = style.GetUsers().size() + (paint ? paint->CountUses(style) : 0);
    add(L"UseCount", std::to_wstring(uses));
    add(L"Location", NameOf(style.GetReferenceStatus(), {{ZOxStyle::OnlyInLibrary, L"Library"},
                                                         {ZOxStyle::OnlyInDocument, L"Local"},
                                                         {ZOxStyle::InBoth, L"Both"}}));
    add(L"Changes", NameOf(style.GetUpdateStatus(), {{ZOxStyle::NoChanges, L"No"},
                                                     {ZOxStyle::LibraryChanged, L"Library"},
                                                     {ZOxStyle::DocumentChanged, L"Local"},
                                                     {ZOxStyle::BothChanged, L"Both"}}));
    add(L"In Use", YesOrNo(uses > 0));
    add(L"Purge Policy",
        NameOf(style.GetPurgePolicy(), {{ZOxStyle::AutomaticPurge, L"Automatic"}, {ZOxStyle::ManualPurge, L"Manual"}}));
    add(L"Deleteable", YesOrNo(style.IsDeleteable()));
    const TQuRef<ZOxStylesCollection> siblings = style.GetOwningCollection();
    add(L"Default", YesOrNo(siblings && siblings->GetDefaultStyle().get() == &style));
    add(L"Update/edit Count", std::to_wstring(CountChanges(style)));

    // The style is saved into a temporary element and its attributes are read back, so an
    // attribute that SaveTo adds appears here without further code. Child elements would not be
    // listed.
    KUxXmlElement element(L"Style");
    KUxStyleRecord(style).SaveTo(element);
    for (const auto& [name, value] : element.GetAttributes())
        AddRow(name, value, GetSysColor(COLOR_WINDOW));
}

// Widens the key and value columns to the texts of the rows as they are drawn, so a long text
// counts only once its row comes into sight. A text of 120 pixels needs 130 and widens a column of
// 100. Columns don't shrink here.
int DebugStylesListCtrl::DrawRow(CDC* dc, int row)
{
    constexpr int kMargins = 10;
    for (const int column : {1, 2})
        if (const int wanted = GetStringWidth(GetItemText(row, column)) + kMargins; wanted > GetColumnWidth(column))
            SetColumnWidth(column, wanted);
    // The row's colour holds only for this row; the old one is put back because the same device
    // context may serve for others.
    const COLORREF before = dc->SetBkColor(COLORREF(GetItemData(row)));
    const int result = ZOxListCtrl::DrawRow(dc, row);
    dc->SetBkColor(before);
    return result;
}
