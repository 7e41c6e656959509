/*
 * Lists styles of a document, and of its components if asked, and lets the user answer yes or no
 * for each. OnChildDocuments fills the list anew: AddStylesToList finds the candidates, and
 * AddStyleToList asks ShowStyleInList and GetFirstAction about each. The answers live in
 * m_records, and the data of a row is an index into it, so rows can be sorted freely. Once a
 * request has been made from the answers, Execute runs it, and Finish keeps the result and closes
 * the dialog. The given styles can get lost when the libraries are synchronized, so
 * SynchronizeLibrary looks them up again by name.
 */
#include "Control/Styles/ManageStylesDialog.h"

#include "Control/Styles/Library/Resources.h"
#include "KU/Document.h"
#include "KU/GlobalStylesManager.h"
#include "KU/MaterialStyle.h"
#include "KU/StylesUISupport.h"
#include "KU/TavrineLib.h"
#include "QvSrv/Style/StyleRequests.h"
#include "ZOSrv/CompositeRequest.h"
#include "ZOSrv/DocManager.h"
#include "ZOSrv/SceneDoc.h"
#include "ZOSrv/Util.h"
#include "ZOUI/UIUtil.h"

IMPLEMENT_DYNAMIC(QVxManageStylesDialog, QVxDialog)

BEGIN_MESSAGE_MAP(QVxManageStylesDialog, QVxDialog)
ON_BN_CLICKED(IDC_MANAGE_STYLES_YES_TO_ALL, OnYesToAll)
ON_BN_CLICKED(IDC_MANAGE_STYLES_NO_TO_ALL, OnNoToAll)
ON_BN_CLICKED(IDC_MANAGE_STYLES_OF_COMPONENTS, OnChildDocuments)
ON_BN_CLICKED(IDC_MANAGE_STYLES_UPDATE_COMPONENTS, OnChildDocuments)
ON_BN_CLICKED(IDC_MANAGE_STYLES_MATERIALS, OnClickMaterials)
ON_BN_CLICKED(IDC_MANAGE_STYLES_STYLES, OnClickStyles)
ON_CBN_SELCHANGE(IDC_MANAGE_STYLES_LIBRARY, OnClickStyles)
ON_WM_HELPINFO()
END_MESSAGE_MAP()

namespace {

using ListCtrl = QVxManageStylesListCtrl;

// Styles that nobody saves, updates or purges by hand.
bool IsNeverListed(std::string_view collection)
{
    return collection == KUxStylesManager::c_SheetMetalCollection ||
           collection == KUxStylesManager::c_AnalysisStyleCollection ||
           collection == KUxStylesManager::c_AnalysisSetupCollection;
}

} // namespace

// With given styles the dialog is about these and their sub-styles, in every document that it
// covers. The filters for styles and materials play no part in what is listed.
QVxManageStylesDialog::QVxManageStylesDialog(const std::vector<TQuRef<ZOxStyle>>& styles, ZOxSceneDoc* document,
                                             CCmdTarget* target, CWnd* parent)
    : QVxDialog(IDD_MANAGE_STYLES, target, parent), m_document(document), m_givenStyles(styles), m_isDeepOperation(true)
{
}

// Without given styles the dialog lists what the document holds, as far as the two filters let it
// through.
QVxManageStylesDialog::QVxManageStylesDialog(ZOxSceneDoc* document, CCmdTarget* target, CWnd* parent)
    : QVxDialog(IDD_MANAGE_STYLES, target, parent), m_document(document), m_isDeepOperation(false)
{
}

QVxManageStylesDialog::QVxManageStylesDialog(const TQuRef<ZOxStyle>& style, ZOxSceneDoc* document, CCmdTarget* target,
                                             CWnd* parent)
    : QVxManageStylesDialog(std::vector{style}, document, target, parent)
{
}

void QVxManageStylesDialog::DoDataExchange(CDataExchange* exchange)
{
    QVxDialog::DoDataExchange(exchange);
    DDX_Control(exchange, IDC_MANAGE_STYLES_LIST, m_list);
    DDX_Control(exchange, IDC_MANAGE_STYLES_LIBRARY, m_libraries);
}

BOOL QVxManageStylesDialog::OnInitDialog()
{
    QVxDialog::OnInitDialog();
    ZOxUIUtil::InitDialog(this);
    // Comes before anything is read from the libraries, because it may reload them.
    SynchronizeLibrary();
    InitializeDialog();
    // Both ticks have to be set before the list is filled. AddStylesToList reads them, and without
    // them it would find nothing to show.
    CheckDlgButton(IDC_MANAGE_STYLES_STYLES, BST_CHECKED);
    CheckDlgButton(IDC_MANAGE_STYLES_MATERIALS, BST_CHECKED);
    if (m_document->GetDocumentType() == QOxDocument::DrawingDocument)
        HideFilters();
    // Also before the list: the columns for location and changes depend on the library that is
    // selected.
    InitializeMaterialList();
    OnChildDocuments();
    // Only with given styles. A dialog that lists the whole document stays open when it is empty,
    // as the user can still change what it covers.
    if (m_records.empty() && m_isDeepOperation)
        OnOK(); // nothing needs a decision
    return TRUE;
}

bool QVxManageStylesDialog::SynchronizeLibrary()
{
    // The names are noted first, since a reference may be null after the synchronization and then
    // can't tell what it stood for.
    std::vector<KUxStyleLink> given;
    // A missing style gets an empty link, so that both lists keep the same indices.
    for (const TQuRef<ZOxStyle>& style : m_givenStyles)
        given.push_back(style ? KUxStyleLink{style->GetCollectionName(), style->GetStyleName()} : KUxStyleLink());
    if (!KUxGlobalStylesManager::GetInstance().Synchronize())
        return false;
    m_hasUnloadedLibrary = true;
    // Only references that were lost are looked up again. One that isn't found stays null, and
    // AddStylesToList passes over it.
    for (size_t i = 0; i < given.size(); ++i)
        if (!m_givenStyles[i] && !given[i].name.empty())
            m_givenStyles[i] = KUxStylesManager::FindStyle(m_document->GetTQuDb(), given[i]);
    return true;
}

bool QVxManageStylesDialog::IsListOutdated()
{
    // When the libraries have changed, the list is filled anew and each style is back at its first
    // action. True tells the caller that the earlier answers no longer count.
    if (!SynchronizeLibrary())
        return false;
    OnChildDocuments();
    JAx::SafeMessageBox(JAxUtil::LoadJAxMessage(MSG_MANAGE_STYLES_OUTDATED), {}, MB_OK, m_hWnd);
    return true;
}

// Drawings have no materials.
void QVxManageStylesDialog::HideFilters()
{
    CRect first, last, window;
    GetDlgItem(IDC_MANAGE_STYLES_STYLES)->GetWindowRect(&first);
    GetDlgItem(IDC_MANAGE_STYLES_MATERIALS)->GetWindowRect(&last);
    // From the top of the upper filter to the bottom of the lower one. If they span 100 to 116 and
    // 124 to 140, everything below moves up by 40. Both are screen coordinates, but the difference
    // is the same in the dialog.
    const int height = last.bottom - first.top;
    for (const UINT id : {IDC_MANAGE_STYLES_STYLES, IDC_MANAGE_STYLES_MATERIALS, IDC_MANAGE_STYLES_LIBRARY_LABEL,
                          IDC_MANAGE_STYLES_LIBRARY})
        GetDlgItem(int(id))->ShowWindow(SW_HIDE);
    for (const UINT id : std::initializer_list<UINT>{
             UINT(IDC_STATIC), IDC_MANAGE_STYLES_LIST, IDC_MANAGE_STYLES_SUB_STYLES,
             IDC_MANAGE_STYLES_UPDATE_COMPONENTS, IDC_MANAGE_STYLES_OF_COMPONENTS, IDC_MANAGE_STYLES_YES_TO_ALL,
             IDC_MANAGE_STYLES_NO_TO_ALL, IDC_MANAGE_STYLES_HELP, IDOK, IDCANCEL}) {
        CRect place;
        CWnd* control = GetDlgItem(int(id));
        control->GetWindowRect(&place);
        // GetWindowRect answers in screen coordinates, while SetWindowPos expects those of the
        // parent for a child window.
        ScreenToClient(&place);
        control->SetWindowPos(nullptr, place.left, place.top - height, 0, 0, SWP_NOSIZE | SWP_NOZORDER);
    }
    // The dialog loses the height by which its controls have moved up, so that no gap is left at
    // the bottom.
    GetWindowRect(&window);
    SetWindowPos(nullptr, 0, 0, window.Width(), window.Height() - height, SWP_NOMOVE | SWP_NOZORDER);
}

void QVxManageStylesDialog::InitializeColumns(uint32_t title, uint32_t explanation, uint32_t actionHeading)
{
    SetWindowText(JAxUtil::LoadJAxMessage(title));
    SetDlgItemText(IDC_MANAGE_STYLES_EXPLANATION, JAxUtil::LoadJAxMessage(explanation));
    // The headings must stay in the order of the column numbers of the list control, because
    // AddStyleToList and SetStyleAction fill the cells by these numbers. The document is the text
    // of the row itself, in column 0.
    int column = 0;
    for (const uint32_t heading :
         {uint32_t(MSG_MANAGE_STYLES_DOCUMENT), uint32_t(MSG_MANAGE_STYLES_NAME), uint32_t(MSG_MANAGE_STYLES_TYPE),
          uint32_t(MSG_STYLE_LOCATION), uint32_t(MSG_STYLE_CHANGES), actionHeading})
        m_list.InsertColumn(column++, JAxUtil::LoadJAxMessage(heading));
}

void QVxManageStylesDialog::InitializeFilters(uint32_t libraryLabel, uint32_t stylesTip, uint32_t materialsTip,
                                              uint32_t libraryTip)
{
    SetDlgItemText(IDC_MANAGE_STYLES_LIBRARY_LABEL, JAxUtil::LoadJAxMessage(libraryLabel));
    const std::pair<UINT, uint32_t> tips[] = {{IDC_MANAGE_STYLES_STYLES, stylesTip},
                                              {IDC_MANAGE_STYLES_MATERIALS, materialsTip},
                                              {IDC_MANAGE_STYLES_LIBRARY, libraryTip}};
    for (const auto& [control, text] : tips)
        GetToolTip().AddTool(GetDlgItem(int(control)), CString(JAxUtil::LoadJAxMessage(text)));
}

// --- The list --------------------------------------------------------------------------------------------------------

void QVxManageStylesDialog::OnChildDocuments()
{
    m_list.DeleteAllItems();
    // Rows and records are cleared together, as a row left behind would point at a record that is
    // gone.
    m_records.clear();
    AddStylesToList(m_document);
    if (IsChildCheckboxSet())
        for (ZOxSceneDoc* document : GetAllDependents())
            AddStylesToList(document);
    m_list.ResizeColumns();
    // Groups the rows by document title. Sorting moves rows but not records, which is why a row
    // number is never used as an index into m_records.
    m_list.SortByColumn(0);
}

std::vector<std::string> QVxManageStylesDialog::GetOfferedCollections(const ZOxSceneDoc& document)
{
    // A document without this interface offers no collections, so none of its styles are listed.
    const auto* support = document.GetTQuDb().Interfaces().Find<QOxStylesUISupport>(JAxGuidForQOxStylesUISupport);
    std::vector<std::string> names = support ? support->GetStyleTypes(true) : std::vector<std::string>();
    std::erase_if(names, IsNeverListed);
    return names;
}

void QVxManageStylesDialog::AddStylesToList(ZOxSceneDoc* document)
{
    const std::vector<std::string> offered = GetOfferedCollections(*document);
    KUxStylesManager& manager = KUxStylesManager::Of(document->GetTQuDb());
    if (!m_isDeepOperation) {
        // Each collection follows one of the two ticks: those that a material library holds follow
        // the one for materials, the rest the one for styles.
        const bool showsStyles = IsTicked(IDC_MANAGE_STYLES_STYLES),
                   showsMaterials = IsTicked(IDC_MANAGE_STYLES_MATERIALS);
        for (const TQuRef<ZOxStylesCollection>& collection : manager.GetAllCollections())
            if (std::ranges::count(offered, collection->GetInternalName()) &&
                (KUxTavrineLibManager::HoldsCollection(collection->GetInternalName()) ? showsMaterials : showsStyles))
                for (const TQuRef<ZOxStyle>& style : collection->GetAllStyles(StylesOfDocument))
                    AddStyleToList(style, document);
        return;
    }
    for (const TQuRef<ZOxStyle>& given : m_givenStyles) {
        // A given style is skipped when it is null or when this document doesn't offer its
        // collection.
        const TQuRef<ZOxStylesCollection> collection = given && std::ranges::count(offered, given->GetCollectionName())
                                                           ? manager.GetStylesCollection(given->GetCollectionName())
                                                           : nullptr;
        // The style is sought by name, because a component has its own style of that name. What is
        // listed is the one of this document, along with its sub-styles.
        if (const TQuRef<ZOxStyle> found = collection ? collection->GetStyleByName(given->GetStyleName()) : nullptr)
            for (const TQuRef<ZOxStyle>& member : QVxStyleUtil::WithSubStyles({found}))
                AddStyleToList(member, document);
    }
}

void QVxManageStylesDialog::AddStyleToList(const TQuRef<ZOxStyle>& style, ZOxSceneDoc* document)
{
    // ShowStyleInList can put another style in place of this one, so it has to run before the
    // search for duplicates. Two styles that lead to the same shown style get one row. Name and
    // type come from the shown style; location, changes and the first action come from the
    // original.
    TQuRef<ZOxStyle> shown = style;
    if (IsNeverListed(style->GetCollectionName()) || !ShowStyleInList(style, shown) ||
        std::ranges::any_of(m_records, [&](const Record& record) { return record.style == shown; }))
        return;
    // The answer is only a placeholder until SetStyleAction below replaces it. That call needs
    // both the record and the row's data, so it comes last.
    m_records.push_back({shown, No});
    const int row = m_list.InsertItem(m_list.GetItemCount(), document->GetTitle());
    m_list.SetItemData(row, m_records.size() - 1);
    m_list.SetItemText(row, ListCtrl::NameColumn, shown->GetStyleName());
    m_list.SetItemText(row, ListCtrl::TypeColumn,
                       JAxUtil::LoadJAxMessage(KUxStyleClass::Find(shown->GetCollectionName())->title));
    m_list.SetItemText(row, ListCtrl::LocationColumn, GetLocation(*style));
    m_list.SetItemText(row, ListCtrl::ChangesColumn, GetChanges(*style));
    SetStyleAction(row, GetFirstAction(*style));
}

const std::wstring& QVxManageStylesDialog::GetFullyQualifiedStyleName(int record) const
{
    // Takes an index into the records, not a row of the list.
    return m_records[size_t(record)].style->GetStyleName();
}

std::wstring QVxManageStylesDialog::GetLocation(const ZOxStyle& style) const
{
    // The status is relative to the selected library, so the same style can have another location
    // after a different library is chosen.
    switch (style.GetReferenceStatus(GetSelectedLibraryID())) {
    case ZOxStyle::OnlyInLibrary:
        return JAxUtil::LoadJAxMessage(MSG_STYLE_IN_LIBRARY);
    case ZOxStyle::OnlyInDocument:
        return JAxUtil::LoadJAxMessage(MSG_STYLE_IN_DOCUMENT);
    case ZOxStyle::InBoth:
        break;
    }
    // A material that is in both places needs a closer look. Without a selected library there is
    // nothing to name, and the cell stays empty.
    const auto* material = dynamic_cast<const ZOxTavrineStyleBase*>(&style);
    if (material && !GetSelectedLibrary())
        return {};
    // A material that comes from library A counts as being only in the document while library B is
    // selected. Styles that aren't materials have no such library and count as being in both.
    const bool isOfLibrary = !material || material->GetTavrineLibraryId() == GetSelectedLibraryID();
    return JAxUtil::LoadJAxMessage(isOfLibrary ? MSG_STYLE_IN_BOTH : MSG_STYLE_IN_DOCUMENT);
}

std::wstring QVxManageStylesDialog::GetChanges(const ZOxStyle& style) const
{
    switch (style.GetUpdateStatus(GetSelectedLibraryID())) {
    case ZOxStyle::NoChanges:
        break;
    case ZOxStyle::LibraryChanged:
        return JAxUtil::LoadJAxMessage(MSG_STYLE_IN_LIBRARY);
    case ZOxStyle::DocumentChanged:
        return JAxUtil::LoadJAxMessage(MSG_STYLE_IN_DOCUMENT);
    case ZOxStyle::BothChanged:
        return JAxUtil::LoadJAxMessage(MSG_STYLE_IN_BOTH);
    }
    return JAxUtil::LoadJAxMessage(MSG_MANAGE_STYLES_NO);
}

// --- What is done with each style ------------------------------------------------------------------------------------

void QVxManageStylesDialog::SetStyleAction(int row, eListActions action)
{
    // The row's data leads to the record. After sorting, row 0 may well belong to record 5.
    m_records[m_list.GetItemData(row)].action = action;
    m_list.SetItemText(row, ListCtrl::ActionColumn,
                       JAxUtil::LoadJAxMessage(action == Yes ? MSG_MANAGE_STYLES_YES : MSG_MANAGE_STYLES_NO));
}

void QVxManageStylesDialog::OnClickStyleList(int row, int column)
{
    // A click beside the rows gives a negative row. Clicks in other columns change nothing.
    if (row >= 0 && column == ListCtrl::ActionColumn)
        SetStyleAction(row, m_records[m_list.GetItemData(row)].action == No ? Yes : No);
}

void QVxManageStylesDialog::SetAllActions(eListActions action)
{
    for (int row = 0; row < m_list.GetItemCount(); ++row)
        SetStyleAction(row, action);
}

std::vector<TQuRef<ZOxStyle>> QVxManageStylesDialog::GetStyles(eListActions action) const
{
    std::vector<TQuRef<ZOxStyle>> styles;
    for (const Record& record : m_records)
        if (record.style && record.action == action)
            styles.push_back(record.style);
    return styles;
}

std::optional<std::vector<TQuRef<ZOxStyle>>> QVxManageStylesDialog::StylesToOverwrite() const
{
    // No value means that nothing was listed, so there was nothing to decide. An empty vector
    // means that styles were listed and the user said no to all of them.
    return m_records.empty() ? std::nullopt : std::optional(GetStyles(Yes));
}

void QVxManageStylesDialog::Execute(ZOxCompositChangeRequest& request)
{
    JAxResult result;
    // With no to everything the request may be empty. It isn't run then, but the dialog still
    // finishes.
    if (!request.IsEmpty())
        result = m_document->ProcessChangeRequest(request);
    // The request as a whole can succeed although one of its parts failed. Its first error then
    // becomes the result and is reported.
    if (result.IsOk() && request.GetFirstError().IsError()) {
        result = request.GetFirstError(); // the others were done
        result.PostResult();
    }
    Finish(result);
}

void QVxManageStylesDialog::Finish(const JAxResult& result)
{
    // The result is stored before the dialog closes, so that the caller finds it afterwards. The
    // base's OnOK is called by name, so an override that led here isn't entered a second time.
    m_requestResult = result;
    QVxDialog::OnOK();
}

// --- Documents -------------------------------------------------------------------------------------------------------

bool QVxManageStylesDialog::IsTicked(UINT id) const
{
    return IsDlgButtonChecked(int(id)) == BST_CHECKED;
}

void QVxManageStylesDialog::EnableChildCheckbox(UINT id)
{
    CheckDlgButton(int(id), BST_UNCHECKED);
    GetDlgItem(int(id))->ShowWindow(SW_SHOW);
    // The box can't be ticked when there are no components to cover.
    GetDlgItem(int(id))->EnableWindow(!GetAllDependents().empty());
}

bool QVxManageStylesDialog::IsChildCheckboxSet() const
{
    // Either box counts, so a dialog needs to enable just the one that it uses.
    return IsTicked(IDC_MANAGE_STYLES_OF_COMPONENTS) || IsTicked(IDC_MANAGE_STYLES_UPDATE_COMPONENTS);
}

std::vector<ZOxSceneDoc*> QVxManageStylesDialog::GetAllDependents() const
{
    // A part has no components at all.
    if (m_document->GetDocumentType() == QOxDocument::PartDocument || m_document->IsLWResolvedState())
        return {}; // a lightweight assembly hasn't loaded its parts
    return KAxUtil::GetDocManager()->GetComponents(*m_document);
}

// --- Material libraries ----------------------------------------------------------------------------------------------

void QVxManageStylesDialog::InitializeMaterialList()
{
    using Paths = KUxTavrineLibPathUtil;
    static constexpr struct
    {
        bool (*isIt)(std::wstring_view path);
        uint32_t text;
    } kOfApplication[] = {
        {Paths::IsMorvantaPhysicalTavrineLibrary, MSG_PHYSICAL_LIBRARY},
        {Paths::IsSystemAppearanceTavrineLibrary, MSG_APPEARANCE_LIBRARY},
        {Paths::IsMorvantaPhysicalAdvancedLibrary, MSG_PHYSICAL_ADVANCED_LIBRARY},
        {Paths::IsSystemAppearanceAdvancedLibrary, MSG_APPEARANCE_ADVANCED_LIBRARY},
        {Paths::IsSystemPhysicalTavrineLibrary, MSG_OWN_PHYSICAL_LIBRARY},
    };
    std::vector<KUxTavrineLib*> others = KUxTavrineLibManager::GetTavrineLibManager().GetAllTavrineLibs();
    // The predicate does the work: a library that matches is added under its own title and leaves
    // the list at once. So none is added twice, and one that fits two tests gets the title of the
    // first.
    for (const auto& each : kOfApplication)
        std::erase_if(others, [&](KUxTavrineLib* library) {
            const bool isIt = each.isIt(library->GetLibPath());
            if (isIt)
                AddLibrary(JAxUtil::LoadJAxMessage(each.text), library);
            return isIt;
        });
    // What is left has no fixed title and is shown under its file name.
    for (KUxTavrineLib* library : others)
        AddLibrary(GetMajorFileName(library->GetLibName()), library);
    SelectActiveLibrary();
}

void QVxManageStylesDialog::AddLibrary(const std::wstring& name, KUxTavrineLib* library)
{
    // AddString answers with the place where the entry landed, so the pointer goes to the right
    // entry even if the box sorts its entries.
    m_libraries.SetItemDataPtr(m_libraries.AddString(name), library);
}

void QVxManageStylesDialog::SelectActiveLibrary()
{
    // The first entry is the fallback when the active library isn't among the entries.
    m_libraries.SetCurSel(0);
    for (int i = 0; i < m_libraries.GetCount(); ++i)
        if (m_libraries.GetItemDataPtr(i) == KUxTavrineLibManager::GetTavrineLibManager().GetActiveLib())
            m_libraries.SetCurSel(i);
}

std::wstring QVxManageStylesDialog::GetMajorFileName(const std::wstring& name)
{
    // Cuts at the last dot, so "a.b.c" becomes "a.b". Without a dot, rfind gives npos and the
    // whole name stays.
    return name.substr(0, name.rfind(L'.'));
}

KUxTavrineLib* QVxManageStylesDialog::GetSelectedLibrary() const
{
    const int selected = m_libraries.GetCurSel();
    // Nothing is selected when the box is empty, so callers have to expect null.
    return selected < 0 ? nullptr : static_cast<KUxTavrineLib*>(m_libraries.GetItemDataPtr(selected));
}

std::wstring QVxManageStylesDialog::GetSelectedLibraryID() const
{
    const KUxTavrineLib* library = GetSelectedLibrary();
    // An empty id stands for no library; GetLocation and GetChanges pass it on as it is.
    return library ? library->GetLibraryId() : std::wstring();
}

void QVxManageStylesDialog::OnClickMaterials()
{
    // The choice of a library matters only while materials are shown. The list is then filled
    // anew, which sets the answers back to their first actions.
    m_libraries.EnableWindow(IsTicked(IDC_MANAGE_STYLES_MATERIALS));
    OnChildDocuments();
}

// --- Help ------------------------------------------------------------------------------------------------------------

BOOL QVxManageStylesDialog::OnHelpInfo(HELPINFO*)
{
    ZOxUIUtil::CDialogWinHelp(GetIDD());
    return TRUE;
}
