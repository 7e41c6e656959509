/*
 * Runs a window with a tree of collections and styles and, beside it, the property sheet of the
 * selected node. OnInitDialog loads the style types, creates their sheets, fills the tree and
 * selects a first node. From then on most of the work hangs on OnSelchangedTree: it settles
 * unsaved edits, remembers the old selection for Back and swaps the sheet. m_ignoresSelection,
 * m_isStructureChanging and m_isPurging alter what it does, so code that touches the tree has to
 * set them beforehand. Edits stay in the sheet until they are saved or discarded.
 */
#include "Control/Styles/StylesEditorDialog.h"

#include "Control/Styles/Actions/Resources.h"
#include "Control/Styles/Resources.h"
#include "Control/ValueEntry/EnhancedCtrls.h"
#include "JAx/FolderOptions.h"
#include "JAx/Message.h"
#include "JAx/ScopedFlag.h"
#include "KU/Document.h"
#include "KU/GlobalStylesManager.h"
#include "KU/StylesUISupport.h"
#include "MFC/ExtensionModule.h"
#include "Pravik/UIMagnifier.h"
#include "Util/UIUtil.h"
#include "Windows/DialogWindow.h"
#include "Windows/Drawing/Icon.h"
#include "Windows/Menu.h"
#include "ZOSrv/Preferences/StylesEditorPreferences.h"
#include "ZOSrv/SceneDoc.h"
#include "ZOUI/Frame/MainFrame.h"
#include "ZOUI/Frame/View.h"
#include "ZOUI/UIUtil.h"
#include "ZOUI/Uia.h"
#include "ZOUI/Util.h"
#include "Ze/StandardStyle.h"

IMPLEMENT_DYNAMIC(QVxStylesEditorDialog, QVxDialog)

BEGIN_MESSAGE_MAP(QVxStylesEditorDialog, QVxDialog)
ON_WM_SIZE()
ON_WM_GETMINMAXINFO()
ON_WM_HELPINFO()
ON_WM_CLOSE()
ON_NOTIFY(TVN_SELCHANGED, IDC_STYLES_TREE, OnSelchangedTree)
ON_NOTIFY(NM_RCLICK, IDC_STYLES_TREE, OnRclickTreeCtrl)
ON_NOTIFY(NM_DBLCLK, IDC_STYLES_TREE, OnDblClickTreeCtrl)
ON_COMMAND(IDC_STYLES_SAVE, OnSaveButton)
ON_COMMAND(IDC_STYLES_NEW, OnNewButton)
ON_COMMAND(IDC_STYLES_CANCEL, OnCancelButton)
ON_COMMAND(IDC_STYLES_SAVE_AND_CLOSE, OnSaveCloseButton)
ON_COMMAND(IDC_STYLES_DISCARD, OnDiscardChangesButton)
ON_COMMAND(IDC_STYLES_BACK, OnBackButton)
ON_COMMAND(IDC_STYLES_IMPORT, OnImportStyleDefinition)
ON_CONTROL(CBN_SELCHANGE, IDC_STYLES_FILTER, OnChangeFilter)
ON_COMMAND(ID_STYLE_ACTIVE, OnActiveStyle)
ON_COMMAND(ID_STYLE_CACHE, OnCacheLocalStyle)
ON_COMMAND(ID_STYLE_EXPORT, OnExportStyleDefinition)
ON_COMMAND(ID_STYLE_IMPORT, OnImportStyleDefinition)
ON_COMMAND(ID_STYLE_NEW, OnNewButton)
ON_COMMAND(ID_STYLE_PURGE, OnPurgeStyle)
ON_COMMAND(ID_STYLE_PURGE_WITH_SUB_STYLES, OnPurgeStylePlus)
ON_COMMAND(ID_STYLE_RENAME, OnRenameStyle)
ON_COMMAND(ID_STYLE_REPLACE, OnReplaceStyle)
ON_COMMAND(ID_STYLE_SAVE_TO_LIBRARY, OnSaveToGlobalStyle)
ON_COMMAND(ID_STYLE_UPDATE, OnUpdateStyle)
ON_FRAMEWORK_EVENT(ID_QV_STYLES_SET_DIRTY, OnSetDirty)
ON_FRAMEWORK_EVENT(ID_QV_STYLES_SET_SELECTION, OnSetSelection)
ON_FRAMEWORK_EVENT(ID_QV_STYLES_STRUCTURE_CHANGED, OnStructureChange)
ON_MESSAGE(QVxEnhancedCtrls::SkipValidate, OnSkipValidateHandler)
END_MESSAGE_MAP()

StylesFilterType QVxStylesEditorDialog::m_filterTypeValue = StylesFilterType::AllStyles;
// Drawings remember a filter of their own. The constructor copies one of the two values into
// m_filterType and the destructor writes it back, so the choice lasts from one dialog to the next.
StylesFilterType QVxStylesEditorDialog::m_DMFilterTypeValue = StylesFilterType::StylesOfDocument;
// Good for one opening: InitFilter resets it while reading it, and restores the saved selection if
// it was set.
bool QVxStylesEditorDialog::s_bFromMenu = false;
// Shared by all instances. OnInitDialog can raise it but doesn't lower it, so a later dialog opens
// at least as large.
CSize QVxStylesEditorDialog::s_minimumSize(860, 654);

namespace {
constexpr int kClosed = 1, kNothingToEdit = 2; // how the dialog ends

int GetLibraryMode()
{
    return JAx::GetFolderOptions(JAx::StyleLibraryFolder) & JAx::StyleLibraryModeMask;
}

JAxStringResource GetLibraryModeText()
{
    switch (GetLibraryMode()) {
    case JAx::NoStyleLibrary:
        return MSG_STYLES_NO_LIBRARY;
    case JAx::ReadWriteStyleLibrary:
        return MSG_STYLES_LIBRARY_READ_WRITE;
    case JAx::ReadOnlyStyleLibrary:
        return MSG_STYLES_LIBRARY_READ_ONLY;
    default:
        return {};
    }
}
} // namespace

// IsDrawing reads m_document while the members are still being initialized, so m_document must be
// declared before m_filterType, and the document must not be null.
QVxStylesEditorDialog::QVxStylesEditorDialog(ZOxSceneDoc* document, CCmdTarget* target, const std::string& collection)
    : QVxDialog(IDD_STYLES_EDITOR, target), m_document(document), m_initialCollection(collection),
      m_filterType(IsDrawing() ? m_DMFilterTypeValue : m_filterTypeValue)
{
}

// Asks the document for its type once more, so the document has to outlive the dialog.
QVxStylesEditorDialog::~QVxStylesEditorDialog()
{
    (IsDrawing() ? m_DMFilterTypeValue : m_filterTypeValue) = m_filterType;
}

BOOL QVxStylesEditorDialog::Create()
{
    return Create(IDD_STYLES_EDITOR, ZOxUtil::GetMainFrameWindow());
}

void QVxStylesEditorDialog::SetInitialSelectedStyle(const std::wstring& style, const std::string& collection,
                                                    bool selectFirst)
{
    // This is just noted. ReselectSelectedStyle applies it, either when the dialog opens or when a
    // caller asks for it afterwards.
    m_reselected = {collection, style};
    m_selectsFirst = selectFirst;
}

void QVxStylesEditorDialog::SetInitialSelectedStyle(const TQuRef<ZOxStyle>& style)
{
    if (style)
        SetInitialSelectedStyle(style->GetStyleName(), style->GetCollectionName(), false);
}

bool QVxStylesEditorDialog::IsDrawing() const
{
    return m_document->GetDocumentType() == QOxDocument::DrawingDocument;
}

QOxStylesUISupport* QVxStylesEditorDialog::GetUISupport() const
{
    return m_document->GetTQuDb().Interfaces().Find<QOxStylesUISupport>(JAxGuidForQOxStylesUISupport);
}

QOxStylesDocSupport* QVxStylesEditorDialog::GetDocSupport() const
{
    return m_document->GetTQuDb().Interfaces().Find<QOxStylesDocSupport>(JAxGuidForQOxStylesDocSupport);
}

void QVxStylesEditorDialog::DoDataExchange(CDataExchange* exchange)
{
    DDX_Control(exchange, IDC_STYLES_TREE, m_tree);
    DDX_Control(exchange, IDC_STYLES_SAVE, m_save);
    DDX_Control(exchange, IDC_STYLES_NEW, m_new);
    DDX_Control(exchange, IDC_STYLES_CANCEL, m_cancel);
    DDX_Control(exchange, IDC_STYLES_SAVE_AND_CLOSE, m_saveAndClose);
    DDX_Control(exchange, IDC_STYLES_DISCARD, m_discard);
    DDX_Control(exchange, IDC_STYLES_PURGE, m_purge);
    DDX_Control(exchange, IDC_STYLES_UPDATE, m_update);
    DDX_Control(exchange, IDC_STYLES_SAVE_TO_LIBRARY, m_saveToLibrary);
    DDX_Control(exchange, IDC_STYLES_BACK, m_back);
    DDX_Control(exchange, IDC_STYLES_IMPORT, m_import);
    DDX_Control(exchange, IDC_STYLES_FILTER, m_filter);
    DDX_Control(exchange, IDC_STYLES_TYPE_BITMAP, m_typeBitmap);
    // Checking the dialog's data includes the sheet inside it. The window test matters because the
    // first exchange runs before CreateSheets. Fail throws, so the UpdateData that started the
    // exchange returns FALSE.
    if (exchange->m_bSaveAndValidate && m_sheet && m_sheet->m_hWnd && !m_sheet->UpdateData(TRUE))
        exchange->Fail();
}

// --- Opening ---------------------------------------------------------------------------------------------------------

BOOL QVxStylesEditorDialog::OnInitDialog()
{
    KUxGlobalStylesManager::GetInstance().Synchronize();
    const bool hasTypes = LoadStyleTypes();
    QVxDialog::OnInitDialog();
    // Leaves before CreateSheets, which takes the front of m_styleTypes and so needs at least one
    // type.
    if (!hasTypes) {
        EndDialog(kNothingToEdit);
        return TRUE;
    }

    // Measures how far the sheet's place lies inside the frame in the dialog template. A frame
    // starting at 200 and a place starting at 210 give a left inset of 10, which ShowPage applies
    // whenever the frame changes.
    CRect frame, place;
    GetDlgItem(IDC_STYLES_FRAME)->GetWindowRect(frame);
    GetDlgItem(IDC_STYLES_PLACE)->GetWindowRect(place);
    m_frameInsets =
        CRect(place.left - frame.left, place.top - frame.top, frame.right - place.right, frame.bottom - place.bottom);
    SendMessage(WM_SETICON, FALSE,
                LPARAM(LoadIconW(AfxFindResourceHandle(IDI_STYLES_EDITOR, RT_GROUP_ICON), IDI_STYLES_EDITOR)));
    InitTitle();
    InitFilter();
    InitToolTips();
    CreateSheets();
    BuildImageList();
    RebuildTree();
    // From here on OnSelchangedTree acts on selections and OnSize arranges the controls. Both need
    // the sheets and the tree that the calls above have made.
    m_ignoresSelection = false;

    CRect window;
    GetWindowRect(window);
    const auto* magnifier = QOxQojUIMagnifier::Get();
    // The largest of the three wins. If the old minimum is 860, the window is 1000 wide and Scale
    // returns 1290, the width becomes 1290.
    s_minimumSize.cx = std::max({s_minimumSize.cx, window.Width(), magnifier->Scale(860, true)});
    s_minimumSize.cy = std::max({s_minimumSize.cy, window.Height(), magnifier->Scale(654, false)});
    SetWindowPos(nullptr, 0, 0, s_minimumSize.cx, s_minimumSize.cy, SWP_NOMOVE | SWP_NOZORDER | SWP_NOACTIVATE);
    ArrangeControls();

    SelectInitialStyle();
    // Cleared once the first selection is made. Later calls of ReselectSelectedStyle without a
    // style name then go to the collection and not to its first style.
    m_selectsFirst = false;
    ForgetPreviousSelection();
    UpdateStyleValues();
    UIA_OnInitDialog();
    m_tree.SetFocus(); // or the arrow keys would change the first value of the sheet
    // FALSE tells the dialog manager that the focus has been set; TRUE would move it to the first
    // control.
    return FALSE;
}

bool QVxStylesEditorDialog::LoadStyleTypes()
{
    QOxStylesUISupport* const support = GetUISupport();
    if (!support)
        return false;
    support->Refresh();
    // A type without a plugin entry is left out of both containers, so a type in m_styleTypes has
    // an entry in m_entries.
    for (const std::string& type : support->GetStyleTypes(false))
        if (auto entry = support->CreatePluginEntry(type)) {
            m_entries[type] = std::move(entry);
            m_styleTypes.push_back(type);
        }
    // The pair sorts false before true, so the standards come first and the others follow by name.
    // With "B", "A" and the standards the result is the standards, "A", "B".
    std::ranges::sort(m_styleTypes, {}, [](const std::string& type) {
        return std::pair(type != ZExStandardStyle::m_sStandardCollectionName, type);
    });
    return !m_styleTypes.empty();
}

void QVxStylesEditorDialog::InitTitle()
{
    CString title;
    GetWindowText(title);
    SetWindowText(title + JAx::LoadJAxMessage(GetLibraryModeText()));
    for (CWnd* unused : {&m_update, &m_saveToLibrary, &m_purge}) // the context menu of a style has them
        unused->ShowWindow(SW_HIDE);
}

void QVxStylesEditorDialog::InitFilter()
{
    const bool hasLibrary = GetLibraryMode() != JAx::NoStyleLibrary;
    // The item data holds the filter's type. SetFilterComboSel and OnChangeFilter rely on it, so
    // the entries can vary with the document and the library.
    const auto add = [&](uint32_t message, StylesFilterType type) {
        QVxUIUtil::LoadAString(m_filter, JAxStringResource(message), static_cast<long>(type));
    };
    if (IsDrawing())
        add(MSG_STYLES_OF_STANDARD, StylesFilterType::StylesOfStandard);
    add(MSG_STYLES_OF_DOCUMENT, StylesFilterType::StylesOfDocument);
    // Without a library the entry for all styles is missing, so a remembered AllStyles falls back
    // to the document's styles.
    if (hasLibrary)
        add(MSG_STYLES_ALL, StylesFilterType::AllStyles);
    else if (m_filterType == StylesFilterType::AllStyles)
        m_filterType = StylesFilterType::StylesOfDocument;
    m_typeBitmap.SetBitmap(IDB_STYLES_FILTER);
    m_filter.EnableWindow(m_filter.GetCount() > 1);

    if (std::exchange(s_bFromMenu, false)) {
        auto [scope, parent, item] = ZOxStylesEditorPreferences().GetSelection(IsDrawing());
        // The saved selection counts if scope, parent and item are all there and the scope is
        // still among the entries. Otherwise the index is -1 and the remembered filter stays.
        const int index = scope.empty() || parent.empty() || item.empty() ? -1 : m_filter.FindStringExact(-1, scope);
        if (index >= 0) {
            m_filterType = static_cast<StylesFilterType>(m_filter.GetItemData(index));
            m_preferredParent = parent;
            m_preferredItem = item;
        }
    }
    // Sets the box alone. SetFilterType would also rebuild the tree and select in it, which is too
    // early here.
    SetFilterComboSel(m_filterType);
}

void QVxStylesEditorDialog::InitToolTips()
{
    const std::pair<CWnd*, uint32_t> tips[]{
        {&m_save, MSG_STYLES_SAVE_TIP},     {&m_new, MSG_STYLES_NEW_TIP},
        {&m_back, MSG_STYLES_BACK_TIP},     {&m_discard, MSG_STYLES_DISCARD_TIP},
        {&m_update, MSG_STYLES_UPDATE_TIP}, {&m_saveToLibrary, MSG_STYLES_SAVE_TO_LIBRARY_TIP},
        {&m_purge, MSG_STYLES_PURGE_TIP},   {&m_filter, MSG_STYLES_FILTER_TIP},
        {&m_import, MSG_STYLES_IMPORT_TIP},
    };
    for (const auto& [control, message] : tips)
        GetToolTip().AddTool(control, CString(JAxUtil::LoadJAxMessage(message)));
}

void QVxStylesEditorDialog::CreateSheets()
{
    for (const auto& [collection, entry] : m_entries)
        for (QVxStylesPropertySheet* sheet : {entry->m_styleSheet.get(), entry->m_collectionSheet.get()}) {
            if (!sheet)
                continue;
            // The sheets are created without WS_VISIBLE, so they stay hidden until ShowSheet shows
            // one. An entry may lack either sheet.
            sheet->AddPages();
            sheet->Create(this, WS_CHILD | WS_TABSTOP, WS_EX_CONTROLPARENT);
        }
    m_currentCollection = m_styleTypes.front();
    m_sheet = m_entries[m_currentCollection]->m_styleSheet.get();
}

void QVxStylesEditorDialog::SelectInitialStyle()
{
    bool found = false;
    // The result tells whether the collection has a node, and found whether the style has one. A
    // collection without the wanted style means that the filter may hide it, so the document's
    // styles are shown instead. The current names are set first, because SetFilterType selects
    // again what is current.
    if (ReselectSelectedStyle(&found)) {
        if (found)
            return;
        m_currentCollection = m_reselected.collection;
        m_currentStyleName = m_reselected.style;
        SetFilterType(StylesFilterType::StylesOfDocument);
        return;
    }
    const HTREEITEM first = m_tree.GetRootItem();
    m_tree.SelectItem(first);
    if (IsDrawing() && first)
        m_tree.Expand(first, TVE_EXPAND);
    // A collection asked for by the caller goes before the saved selection. Its active style is
    // selected, or the collection's node if there is none.
    if (!m_initialCollection.empty()) {
        if (const TQuRef<ZOxStyle> active = QVxStylesEditorGetActiveStyle(m_document, m_initialCollection)) {
            m_preferredParent = active->GetOwningCollection()->GetStylesCollectionName();
            m_preferredItem = active->GetStyleName();
            SelectUserPreferredStyle();
        } else
            SelectNode(FindStyleCollectionNode(nullptr, m_initialCollection));
    } else if (!m_preferredItem.empty())
        SelectUserPreferredStyle();
}

bool QVxStylesEditorDialog::SelectUserPreferredStyle()
{
    // Walks the siblings from the given item and compares their texts. A null start or no match
    // gives null.
    const auto find = [this](HTREEITEM item, const std::wstring& text) {
        while (item && m_tree.GetItemText(item) != text)
            item = m_tree.GetNextSiblingItem(item);
        return item;
    };
    const HTREEITEM collection = find(m_tree.GetRootItem(), m_preferredParent);
    const HTREEITEM style = collection ? find(m_tree.GetChildItem(collection), m_preferredItem) : nullptr;
    SelectNode(style);
    return style != nullptr;
}

void QVxStylesEditorDialog::UIA_OnInitDialog()
{
    if (ZOxUia::Get()->IsRecording())
        ZOxUiaAccessibleCmd::NotifyClient(L"CreateDialog:" + std::to_wstring(reinterpret_cast<uintptr_t>(m_hWnd)));
    UiaControlAccessible<QVxStylesTreeCtrl>::Register<QVxStylesEditorTreeListAccessible>(m_tree);
}

void QVxStylesEditorDialog::UIA_OnCloseDialog()
{
    UiaAccessible::UnregisterWindow(m_tree);
    if (ZOxUia::Get()->IsRecording())
        ZOxUiaAccessibleCmd::NotifyClient(L"DestroyDialog:" + std::to_wstring(reinterpret_cast<uintptr_t>(m_hWnd)));
}

// --- The sheet that is shown -----------------------------------------------------------------------------------------

bool QVxStylesEditorDialog::IsDirty() const
{
    return m_editFlags[1] || (m_sheet && m_sheet->IsDirty());
}

// An index out of range reads as false, and SetEditFlag ignores it.
bool QVxStylesEditorDialog::GetEditFlag(int index) const
{
    return index >= 0 && index < std::ssize(m_editFlags) && m_editFlags[index];
}

void QVxStylesEditorDialog::SetEditFlag(int index, bool on)
{
    if (index >= 0 && index < std::ssize(m_editFlags))
        m_editFlags[index] = on;
}

bool QVxStylesEditorDialog::UpdateStyleData(bool isFinal)
{
    bool isTaken = true;
    // The &= calls UpdateStyleData on every page, even after one has refused; && would stop at the
    // first. Without a sheet there is nothing to refuse, and the result is true.
    for (QVxStylesPropertyPage* page : m_sheet ? m_sheet->GetStylePages() : std::vector<QVxStylesPropertyPage*>())
        isTaken &= page->UpdateStyleData(isFinal);
    return isTaken;
}

void QVxStylesEditorDialog::UpdateStyleValues()
{
    if (m_sheet)
        m_sheet->UpdateStyleValues();
}

void QVxStylesEditorDialog::UpdateButtonStates()
{
    const bool isDirty = m_sheet && m_sheet->IsDirty();
    m_save.EnableWindow(isDirty);
    m_discard.EnableWindow(isDirty);
}

void QVxStylesEditorDialog::SetPropertySheetStyle()
{
    // The initial data goes to the sheet once: the exchange leaves 0 for later calls.
    if (m_sheet)
        m_sheet->SetStyleEx(m_selectedStyle, std::exchange(m_initialSheetData, 0));
}

QVxStylesEditorPluginEntry* QVxStylesEditorDialog::FindEntry(const std::string& collection) const
{
    // Uses find because operator[] would add an empty entry for an unknown collection. Callers
    // must expect null.
    const auto found = m_entries.find(collection);
    return found == m_entries.end() ? nullptr : found->second.get();
}

void QVxStylesEditorDialog::ShowSheet(QVxStylesPropertySheet* sheet)
{
    if (m_sheet && m_sheet != sheet)
        m_sheet->ShowWindow(SW_HIDE);
    m_sheet = sheet;
    // The sheet is placed before it is shown, so it doesn't appear at its old position first.
    // ShowPage works on m_sheet, which therefore has to be set already.
    ShowPage();
    if (m_sheet)
        m_sheet->ShowWindow(SW_SHOW);
}

// A list of layers shows them all, whichever is selected.
void QVxStylesEditorDialog::ShowCaption(const QVxStylesEditorPluginEntry& entry)
{
    CString caption;
    if (entry.m_collectionSheet)
        entry.m_collectionSheet->GetWindowText(caption);
    if (!m_currentStyleName.empty() && entry.m_name != KUxStylesManager::c_LayersCollection)
        caption += L" [ " + NameForMenu(m_currentStyleName) + L" ]";
    CWnd* const frame = GetDlgItem(IDC_STYLES_FRAME);
    frame->SetWindowText(caption);
    // Keeps the frame behind the sheet that lies within it.
    frame->SetWindowPos(&wndBottom, 0, 0, 0, 0, SWP_NOMOVE | SWP_NOSIZE | SWP_NOACTIVATE);
}

// --- The selected style ----------------------------------------------------------------------------------------------

TQuRef<ZOxStyle> QVxStylesEditorDialog::GetSelectedStyle()
{
    // The style is looked up when first needed and then kept. Code that moves the selection must
    // empty m_selectedStyle, or the old style would be returned. A collection's record has no
    // style name, so the result stays empty there.
    const QVxStylesEditorItemData* const data = m_selectedStyle ? nullptr : GetRecord(m_tree.GetSelectedItem());
    if (data && !data->m_styleName.empty())
        m_selectedStyle = FindStyle(*data);
    return m_selectedStyle;
}

void QVxStylesEditorDialog::SetSelectedStyle(const TQuRef<ZOxStyle>& style)
{
    // Does not touch the tree. Without a style the current collection is kept and just the name is
    // cleared; the sheet gets the empty style.
    m_selectedStyle = style;
    m_currentStyleName = style ? style->GetStyleName() : std::wstring();
    if (style) {
        m_currentCollection = style->GetCollectionName();
        if (const QVxStylesEditorPluginEntry* entry = FindEntry(m_currentCollection))
            ShowCaption(*entry);
    }
    UpdateData(FALSE);
    SetPropertySheetStyle();
}

void QVxStylesEditorDialog::OnSelchangedTree(NMHDR* header, LRESULT* result)
{
    *result = 0;
    const HTREEITEM item = m_tree.GetSelectedItem();
    if (m_ignoresSelection || !item)
        return;
    auto* const element = UiaControlAccessible<QVxStylesTreeCtrl>::Find<QVxStylesEditorTreeListAccessible>(m_tree);
    if (element && ZOxUia::Get()->IsRecording())
        element->PostSelectionChanged(static_cast<long>(m_tree.GetItemData(item)));
    // After OnStructureChange the same selection is made in a new tree. The sheet then gets the
    // fresh style object, without a question about edits and without a change of sheet.
    if (m_isStructureChanging) {
        if (m_sheet)
            m_sheet->UpdateStaleStyle(GetSelectedStyle());
        return;
    }

    // Saving may make the tree anew, so the items don't last.
    const QVxStylesEditorItemData data = *GetRecord(item);
    const HTREEITEM before = reinterpret_cast<NMTREEVIEW*>(header)->itemOld.hItem;
    const QVxStylesEditorPluginEntry* const entry = FindEntry(data.m_collectionName);
    // All layers share one sheet and are edited together, so going from one layer to another needs
    // no saving. Going to the collection's node or another collection does.
    const bool keepsEdits = data.m_collectionName == KUxStylesManager::c_LayersCollection && !data.m_isCollection &&
                            entry && entry->m_styleSheet.get() == m_sheet;
    const bool isAccepted = UpdateStyleData(true);
    // Refused input sends the selection back without a question. Otherwise the old node is
    // selected while the question is shown, so that a cancel leaves tree and sheet in agreement.
    if (!isAccepted || (IsDirty() && !m_isPurging && !keepsEdits)) {
        const JAxScopedFlag ignoring(m_ignoresSelection);
        m_tree.SelectItem(before); // nothing, when a control inside the sheet has taken the selection away
        if (!isAccepted || !SaveUnsavedEdits())
            return;
        // Looked up by name, since the item clicked on may no longer exist after saving. The flag
        // still holds, so this doesn't run the handler again; the code below shows the new node.
        m_tree.SelectItem(FindNode({data.m_collectionName, data.m_styleName}));
    }
    // Must come before the new node is shown, which changes the current collection and style. Here
    // GetSelection still gives what is being left.
    m_previous = GetSelection();

    if (data.m_isCollection)
        ShowCollectionNode(data);
    else if (const TQuRef<ZOxStyle> style = FindStyle(data))
        ShowStyleNode(style);
    UpdateBackButton();
    UpdateButtonStates();
    UpdateStyleValues();
    ClearEditFlags();
}

void QVxStylesEditorDialog::ShowStyleNode(const TQuRef<ZOxStyle>& style)
{
    const QVxStylesEditorPluginEntry* const entry = FindEntry(style->GetCollectionName());
    if (!entry)
        return;
    // The sheet is refreshed when it was hidden or held no style before. Between two styles of one
    // collection setting the new style is enough.
    const bool wasShown = m_sheet == entry->m_styleSheet.get() && m_selectedStyle;
    ShowSheet(entry->m_styleSheet.get());
    SetSelectedStyle(style);
    if (!wasShown && m_sheet)
        m_sheet->OnRefreshDialog();
    m_new.EnableWindow(TRUE);
}

void QVxStylesEditorDialog::ShowCollectionNode(const QVxStylesEditorItemData& data)
{
    const QVxStylesEditorPluginEntry* const entry = FindEntry(data.m_collectionName);
    if (!entry)
        return;
    const bool wasShown = m_sheet == entry->m_collectionSheet.get();
    m_currentCollection = data.m_collectionName;
    m_currentStyleName.clear();
    // Emptied before SetPropertySheetStyle, which passes it on, so the sheet learns that no single
    // style is selected.
    m_selectedStyle = {};
    ShowSheet(entry->m_collectionSheet.get());
    ShowCaption(*entry);
    if (!wasShown && m_sheet)
        m_sheet->OnRefreshDialog();
    SetPropertySheetStyle();
    m_new.EnableWindow(FALSE);
}

void QVxStylesEditorDialog::ChangeSelectedStyle(const TQuRef<ZOxStyle>& style)
{
    // The edits are settled before the tree is touched. If the user cancels, nothing has moved.
    if (!style || !UpdateStyleData(false) || (IsDirty() && !SaveUnsavedEdits()))
        return;
    const HTREEITEM collection = FindStyleCollectionNode(nullptr, style->GetCollectionName());
    if (!collection)
        return;
    m_tree.Expand(collection, TVE_EXPAND);
    // The filter may hide the style, which then has no node; the user is told and the selection
    // stays.
    if (const HTREEITEM node = FindStyleNode(collection, style))
        SelectNode(node);
    else
        JAx::SafeMessageBox(JAxUtil::LoadJAxMessage(MSG_STYLES_NOT_SHOWN), {}, MB_OK, m_hWnd);
}

void QVxStylesEditorDialog::DoOnClickStyleBtn(const CComboBox& box, const TQuRef<ZOxStyle>& style)
{
    // The box may sit in a window outside the editor, and then nothing happens.
    auto* const editor =
        dynamic_cast<QVxStylesEditorDialog*>(QVxUIUtil::GetParentWndByType(typeid(QVxStylesEditorDialog), &box, false));
    if (editor && style)
        editor->ChangeSelectedStyle(style);
}

void QVxStylesEditorDialog::DoOnClickStyleBtn(const CComboBox& box, const std::string& collection)
{
    const auto* const editor = dynamic_cast<const QVxStylesEditorDialog*>(
        QVxUIUtil::GetParentWndByType(typeid(QVxStylesEditorDialog), &box, false));
    CString name;
    box.GetWindowText(name);
    // A name that the collection doesn't know should give no style; the other overload ignores an
    // empty one.
    if (const TQuRef<ZOxStylesCollection> styles = editor ? editor->GetCollection(collection) : nullptr)
        DoOnClickStyleBtn(box, styles->GetStyleByName(name));
}

void QVxStylesEditorDialog::CacheSelectedStyleInfo()
{
    m_reselected = GetSelection();
}

bool QVxStylesEditorDialog::ReselectSelectedStyle(bool* found)
{
    // Stays true when the collection itself has no node, so callers must look at the return value
    // first. It turns false when a style was named and isn't in the tree.
    if (found)
        *found = true;
    const HTREEITEM collection =
        m_reselected.collection.empty() ? nullptr : FindStyleCollectionNode(nullptr, m_reselected.collection);
    if (!collection)
        return false;
    // Emptied so that GetSelectedStyle looks the style up again. After a change the old object may
    // no longer be the one in the document.
    m_selectedStyle = {};
    m_tree.Expand(collection, TVE_EXPAND);
    HTREEITEM node = m_reselected.style.empty() ? nullptr : FindStyleNode(collection, m_reselected.style);
    if (!m_reselected.style.empty() && !node && found)
        *found = false;
    if (m_reselected.style.empty() && m_selectsFirst)
        node = m_tree.GetChildItem(collection);
    SelectNode(node ? node : collection);
    GetSelectedStyle();
    return true;
}

void QVxStylesEditorDialog::ForgetPreviousSelection()
{
    // Makes the previous selection equal to the current one, which grays the Back button. Used
    // where going back could lead to a node that is gone.
    m_previous = GetSelection();
    UpdateBackButton();
}

void QVxStylesEditorDialog::UpdateBackButton()
{
    m_back.EnableWindow(!m_currentCollection.empty() && m_previous != GetSelection());
}

void QVxStylesEditorDialog::OnBackButton()
{
    // One step is remembered. Selecting the node makes OnSelchangedTree store the selection being
    // left, so a second Back returns to it.
    if (!m_previous.collection.empty())
        SelectNode(FindNode(m_previous));
}

// --- Unsaved edits ---------------------------------------------------------------------------------------------------

bool QVxStylesEditorDialog::ForgetIdleEdits()
{
    // Edit flag 1 marks edits outside the sheet's own state and rules out forgetting, whatever the
    // sheet says.
    const bool areIdle = m_sheet && !m_editFlags[1] && !m_sheet->IsWorthSaving();
    if (areIdle)
        OnDiscardChangesButton();
    return areIdle;
}

bool QVxStylesEditorDialog::SaveUnsavedEdits()
{
    // True means that the caller may go on. Yes depends on SaveEdits, No throws the edits away,
    // and Cancel or a closed box returns false with the edits untouched.
    if (ForgetIdleEdits())
        return true;
    CString question = JAxUtil::LoadJAxMessage(MSG_STYLES_SAVE_QUESTION);
    if (m_sheet)
        m_sheet->GetSaveQuestion(question);
    const int answer = JAx::SafeMessageBox(question, {}, MB_YESNOCANCEL | MB_ICONQUESTION, m_hWnd);
    if (answer == IDYES)
        return SaveEdits();
    if (answer != IDNO)
        return false;
    ClearEditFlags();
    if (m_sheet)
        m_sheet->DiscardChanges();
    return true;
}

void QVxStylesEditorDialog::OnDiscardChangesButton()
{
    ClearEditFlags();
    if (!m_sheet)
        return;
    m_sheet->DiscardChanges();
    // Loads the style into the sheet again, so that it shows the unedited values.
    if (m_selectedStyle)
        SetPropertySheetStyle();
}

// --- The filter ------------------------------------------------------------------------------------------------------

void QVxStylesEditorDialog::SetFilterComboSel(StylesFilterType type)
{
    // SetCurSel sends no CBN_SELCHANGE, so this doesn't lead back into OnChangeFilter. A type
    // without an entry leaves the box as it is.
    for (int i = 0; i < m_filter.GetCount(); ++i)
        if (static_cast<StylesFilterType>(m_filter.GetItemData(i)) == type)
            m_filter.SetCurSel(i);
}

void QVxStylesEditorDialog::OnChangeFilter()
{
    if (const int index = m_filter.GetCurSel(); index >= 0)
        SetFilterType(static_cast<StylesFilterType>(m_filter.GetItemData(index)));
}

void QVxStylesEditorDialog::SetFilterType(StylesFilterType type)
{
    // The box already shows the new choice. If the edits can't be settled, it goes back to the
    // filter that is still in force.
    if (!UpdateStyleData(true) || (IsDirty() && !SaveUnsavedEdits())) {
        SetFilterComboSel(m_filterType);
        return;
    }
    m_filterType = type;
    SetFilterComboSel(type);
    // Taken before the tree is rebuilt, so that the same style can be selected in the new one. If
    // its collection is filtered out, the first node is selected.
    CacheSelectedStyleInfo();
    RebuildTree();
    if (m_sheet)
        m_sheet->OnRefreshDialog();
    if (!ReselectSelectedStyle())
        m_tree.SelectItem(m_tree.GetRootItem());
    ForgetPreviousSelection();
}

// --- What sheets and pages tell --------------------------------------------------------------------------------------

int QVxStylesEditorDialog::OnSetDirty(void*)
{
    UpdateButtonStates();
    return TRUE;
}

int QVxStylesEditorDialog::OnSetSelection(void* extra)
{
    const auto* const style = static_cast<const TQuRef<ZOxStyle>*>(extra);
    // With a style the selection runs through OnSelchangedTree as if the user had clicked. Without
    // one it is cleared under the flag, so the sheet on view stays.
    if (style && *style) {
        SelectNode(FindStyleNode(FindStyleCollectionNode(nullptr, (*style)->GetCollectionName()), *style));
        return TRUE;
    }
    const JAxScopedFlag ignoring(m_ignoresSelection);
    m_tree.SelectItem(nullptr);
    m_currentStyleName.clear();
    return TRUE;
}

int QVxStylesEditorDialog::OnStructureChange(void*)
{
    RebuildTree();
    // Set after the rebuild and in force for the reselection: OnSelchangedTree then renews the
    // sheet's style and does nothing more.
    const JAxScopedFlag changing(m_isStructureChanging);
    SelectNode(FindNode(GetSelection()));
    return TRUE;
}

void QVxStylesEditorDialog::OnMigrate()
{
    RebuildTree();
    // Without the flag that OnStructureChange sets, the selection is handled in full and the sheet
    // is shown anew.
    SelectNode(FindNode(GetSelection()));
}

LRESULT QVxStylesEditorDialog::OnSkipValidateHandler(WPARAM, LPARAM lParam)
{
    auto& data = *reinterpret_cast<QVxEnhancedCtrls::EnhCtrlMsgData*>(lParam);
    data.handled = true;
    // On the way to Discard or Cancel a wrong value doesn't matter, since it is about to be
    // dropped. Checking it would keep the user in the field.
    data.skip = GetFocus() == &m_discard || GetFocus() == &m_cancel;
    return TRUE;
}

// --- Closing ---------------------------------------------------------------------------------------------------------

void QVxStylesEditorDialog::PrepareClose()
{
    // PrepareClose has to run before EndDialog: it reads the filter and the tree, and unregisters
    // the tree while its window exists.
    UIA_OnCloseDialog();
    ZOxStylesEditorPreferences::Selection last;
    CString scope;
    m_filter.GetWindowText(scope);
    last.scope = scope;
    const HTREEITEM item = m_tree.GetSelectedItem();
    // A selected collection has no parent item, so parent and item stay empty. InitFilter then
    // ignores what was saved.
    if (const HTREEITEM parent = item ? m_tree.GetParentItem(item) : nullptr) {
        last.parent = m_tree.GetItemText(parent);
        last.item = m_tree.GetItemText(item);
    }
    ZOxStylesEditorPreferences().SetSelection(IsDrawing(), last);
}

void QVxStylesEditorDialog::OnClose()
{
    if (UpdateStyleData(true))
        OnCloseButton();
}

void QVxStylesEditorDialog::OnCloseButton()
{
    if (IsDirty() && !SaveUnsavedEdits())
        return;
    PrepareClose();
    EndDialog(kClosed);
}

void QVxStylesEditorDialog::OnCancelButton()
{
    // Drops the edits without asking, unlike OnCloseButton.
    if (IsDirty())
        m_sheet->DiscardChanges();
    PrepareClose();
    EndDialog(kClosed);
}

void QVxStylesEditorDialog::OnSaveCloseButton()
{
    // Saves without a question. If input is refused or saving fails, the dialog stays open with
    // the edits.
    if (!UpdateStyleData(true) || (IsDirty() && !SaveEdits()))
        return;
    PrepareClose();
    EndDialog(kClosed);
}

// --- The window ------------------------------------------------------------------------------------------------------

void QVxStylesEditorDialog::OnSize(UINT type, int width, int height)
{
    QVxDialog::OnSize(type, width, height);
    // Sizes that come before the controls exist or while the dialog opens are ignored;
    // OnInitDialog arranges once itself. A minimized window has no room to arrange for.
    if (GetManualResize() && m_tree.m_hWnd && !m_ignoresSelection && type != SIZE_MINIMIZED)
        ArrangeControls();
}

void QVxStylesEditorDialog::ArrangeControls()
{
    constexpr int kMargin = 7, kGap = 8;
    CRect client;
    GetClientRect(client);
    const auto rectOf = [this](const CWnd& control) {
        CRect rect;
        control.GetWindowRect(rect);
        ScreenToClient(rect);
        return rect;
    };
    const auto moveTo = [&](CWnd& control, int left, int top) {
        const CRect rect = rectOf(control);
        control.MoveWindow(left, top, rect.Width(), rect.Height(), FALSE);
    };
    // Painting is off while the controls move one by one, and MoveWindow gets FALSE for the same
    // reason. Invalidate at the end paints everything once.
    SetRedraw(FALSE);

    const int bottomRow = client.bottom - kGap - rectOf(m_cancel).Height();
    // Cancel comes first because its neighbour is placed from it. With a client width of 900,
    // Cancel 80 wide starts at 900 - 7 - 80 = 813, and a button 120 wide beside it at 813 - 7 -
    // 120 = 686.
    moveTo(m_cancel, client.right - kMargin - rectOf(m_cancel).Width(), bottomRow);
    moveTo(m_saveAndClose, rectOf(m_cancel).left - kMargin - rectOf(m_saveAndClose).Width(), bottomRow);
    for (CWnd* control : {GetDlgItem(IDC_STYLES_HELP), static_cast<CWnd*>(&m_import), static_cast<CWnd*>(&m_purge),
                          static_cast<CWnd*>(&m_update), static_cast<CWnd*>(&m_saveToLibrary)})
        moveTo(*control, rectOf(*control).left, bottomRow);

    CRect tree = rectOf(m_tree);
    // Three tenths of the width: 1000 gives 300. Multiplying first matters, since 3 / 10 in
    // integers is 0.
    tree.right = client.right * 3 / 10;
    tree.bottom = bottomRow - kGap;
    m_tree.MoveWindow(tree, FALSE);

    int left = tree.right + 6;
    // Each button starts where the one before it ends, so the order in this list is the order on
    // the screen.
    for (CWnd* control : {&m_back, &m_new, &m_save, &m_discard}) {
        moveTo(*control, left, tree.top);
        left = rectOf(*control).right + kGap;
    }
    moveTo(m_filter, client.right - kMargin - rectOf(m_filter).Width(), tree.top);
    // Read after the filter has moved, as the bitmap goes to its left and is centred on its
    // height.
    const CRect bitmap = rectOf(m_typeBitmap), filter = rectOf(m_filter);
    moveTo(m_typeBitmap, filter.left - kGap - bitmap.Width(), filter.CenterPoint().y - bitmap.Height() / 2);

    ShowPage();
    SetRedraw(TRUE);
    Invalidate();
}

void QVxStylesEditorDialog::ShowPage()
{
    CRect client, back, tree;
    GetClientRect(client);
    m_back.GetWindowRect(back);
    ScreenToClient(back);
    m_tree.GetWindowRect(tree);
    ScreenToClient(tree);
    // Derived from where the Back button and the tree are now, so ArrangeControls moves those
    // first. With a client width of 900, Back ending at 40 and the tree at 600, the frame spans
    // from 50 to 600 and ends at 893 on the right.
    const CRect frame(back.left, back.bottom + 10, client.right - 7, tree.bottom);
    GetDlgItem(IDC_STYLES_FRAME)
        ->SetWindowPos(&wndBottom, frame.left, frame.top, frame.Width(), frame.Height(), SWP_NOACTIVATE);
    if (!m_sheet)
        return;
    const CRect place(frame.left + m_frameInsets.left, frame.top + m_frameInsets.top, frame.right - m_frameInsets.right,
                      frame.bottom - m_frameInsets.bottom);
    m_sheet->SetWindowPos(&wndTop, place.left, place.top, place.Width(), place.Height(), SWP_NOACTIVATE);
}

void QVxStylesEditorDialog::OnGetMinMaxInfo(MINMAXINFO* info)
{
    QVxDialog::OnGetMinMaxInfo(info);
    if (GetManualResize())
        info->ptMinTrackSize = {s_minimumSize.cx, s_minimumSize.cy};
}

BOOL QVxStylesEditorDialog::OnHelpInfo(HELPINFO* info)
{
    return ZOxUIUtil::PropertySheetHelpInfo(info, m_isContextHelp, m_sheet ? m_sheet->GetActivePage() : nullptr);
}

// --- Keys ------------------------------------------------------------------------------------------------------------

// Esc closes when it comes up, so that nothing behind the editor hears of the key.
BOOL QVxStylesEditorDialog::PreTranslateMessage(MSG* message)
{
    if (PreTranslateZoomPanRotate(message))
        return TRUE;
    // A key that belongs to a control goes on to it and isn't noted, so releasing it doesn't close
    // the editor.
    if (message->wParam == VK_ESCAPE && message->message == WM_KEYDOWN && !IsForControl(*message)) {
        m_isEscDown = true;
        return TRUE;
    }
    // The exchange comes last in the condition, so other messages don't reset the flag. An Esc
    // whose press wasn't noted here is passed on.
    if (message->wParam == VK_ESCAPE && message->message == WM_KEYUP && std::exchange(m_isEscDown, false)) {
        OnCloseButton();
        return TRUE;
    }
    return QVxDialog::PreTranslateMessage(message);
}

// These stay null until other code sets them. PreTranslateZoomPanRotate does nothing unless both
// the start function of the key and the stop function are there.
void (*QVxStylesEditorDialog::m_pStartZoom)() = nullptr;
void (*QVxStylesEditorDialog::m_pStartPan)() = nullptr;
void (*QVxStylesEditorDialog::m_pStartRotate)() = nullptr;
void (*QVxStylesEditorDialog::m_pStopZoomPanRotate)() = nullptr;
ZOxView* (*QVxStylesEditorDialog::m_pActiveSceneViewThunk)() = nullptr;

namespace {
// The view that moves while a key is held, and the window that had the mouse before.
bool s_isMoving = false;
HWND s_movedView = nullptr, s_capture = nullptr;

void StopMoving()
{
    // Harmless when nothing moves: the exchange lets the rest run once per start.
    if (!std::exchange(s_isMoving, false))
        return;
    // Released only if the view still holds the mouse, as another window may have taken it
    // meanwhile.
    if (s_movedView && GetCapture() == s_movedView)
        ReleaseCapture();
    // The window may have been destroyed while the key was held, so the handle is checked before
    // it gets the mouse back.
    if (s_capture && IsWindow(s_capture))
        SetCapture(s_capture);
    s_movedView = s_capture = nullptr;
    // Not checked for null here, because s_isMoving is set only after PreTranslateZoomPanRotate
    // has found it.
    QVxStylesEditorDialog::m_pStopZoomPanRotate();
}
} // namespace

int QVxStylesEditorDialog::PreTranslateZoomPanRotate(MSG* message)
{
    const bool isDown = message->message == WM_KEYDOWN;
    void (*const start)() = message->wParam == VK_F2   ? m_pStartPan
                            : message->wParam == VK_F3 ? m_pStartZoom
                            : message->wParam == VK_F4 ? m_pStartRotate
                                                       : nullptr;
    if (!start || !m_pStopZoomPanRotate || (!isDown && message->message != WM_KEYUP))
        return 0;
    // Once the view has lost the mouse, a repeated key isn't skipped: the movement is stopped and
    // started again below.
    if (isDown && s_isMoving && s_movedView && ::GetCapture() == s_movedView)
        return 1; // the key repeats
    // Ends whatever is running, be it that of the released key or that of another one still held.
    StopMoving();
    if (!isDown)
        return 1;
    s_isMoving = true;
    start();
    const ZOxView* const view = m_pActiveSceneViewThunk ? m_pActiveSceneViewThunk() : nullptr;
    s_movedView = view ? view->m_hWnd : nullptr;
    // Read after start, so it is the window that has the mouse at that moment. StopMoving gives it
    // back.
    s_capture = ::GetCapture();
    if (s_capture)
        ReleaseCapture();
    if (s_movedView)
        ::SetCapture(s_movedView);
    return 1;
}
