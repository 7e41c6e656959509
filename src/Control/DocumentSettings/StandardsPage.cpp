/*
 * Lets the user choose a document's active styles, its standard and its display appearance.
 * QVxDocumentStylesPage does the common work on a set of combo boxes, each tied to a style
 * collection, and the derived constructors decide which boxes there are. Each box remembers the
 * active name, and OnApply turns a choice that differs from it into a request for the sheet.
 * OnApplied then takes the new state as the one to compare with. The assembly page adds a weld
 * standard that follows the chosen drafting standard.
 */
#include "Control/DocumentSettings/StandardsPage.h"

#include "Control/DocumentSettings/Standards/Resources.h"
#include "Control/Styles/Actions/Resources.h"
#include "JAx/Message.h"
#include "KU/Document.h"
#include "KU/LocalStylesManager.h"
#include "QvSrv/Style/SettingsRequests.h"
#include "QvSrv/Style/StyleRequests.h"
#include "Util/DialogUtil.h"
#include "ZOSrv/DocUtil.h"
#include "ZOSrv/SceneDoc.h"
#include "ZOUI/Prompter.h"
#include "ZOUI/UIUtil.h"

namespace {
// Of parts and assemblies, whatever else the library has.
constexpr const wchar_t* kModelStandards[] = {L"ASME", L"ASME-mm", L"DIN", L"ISO"};

// Each text is paired with the type that becomes its entry's data, so the order here affects
// nothing but the order in the list.
constexpr std::pair<uint32_t, ZExStandardStyle::StandardType> kWeldStandards[] = {
    {MSG_STANDARD_ANSI, ZExStandardData::Ansi}, {MSG_STANDARD_BSI, ZExStandardData::Bsi},
    {MSG_STANDARD_DIN, ZExStandardData::Din},   {MSG_STANDARD_GB, ZExStandardData::Gb},
    {MSG_STANDARD_GOST, ZExStandardData::Gost}, {MSG_STANDARD_ISO, ZExStandardData::Iso},
    {MSG_STANDARD_JIS, ZExStandardData::Jis}};

// A document without a QOxDocument interface is of no type. It counts neither as a drawing nor as
// a presentation, and gets the lists of a part.
bool IsOfType(const ZOxSceneDoc& document, QOxDocument::EType type)
{
    const auto* const kind = TQu::InterfaceSet(document.GetTQuDb()).Find<QOxDocument>(JAxGuidForQOxDocument);
    return kind && kind->GetDocumentType() == type;
}
bool IsDrawing(const ZOxSceneDoc& document)
{
    return IsOfType(document, QOxDocument::DrawingDocument);
}
bool IsPresentation(const ZOxSceneDoc& document)
{
    return IsOfType(document, QOxDocument::PresentationDocument);
}
} // namespace

// --- What both have --------------------------------------------------------------------------------------------------

QVxDocumentStylesPage::QVxDocumentStylesPage(UINT templateId, ZOxSceneDoc* document, ZOxExtendPropSheet* sheet)
    : ZOxExtendPropPage(templateId), m_document(document), m_sheet(sheet)
{
}

// To be called before the dialog is created, since DoDataExchange attaches whatever lists exist
// then. Each list has its own allocation, so the returned reference stays good when m_lists grows;
// QVxAssemblyPage relies on that for m_standard.
QVxDocumentStylesPage::StyleList& QVxDocumentStylesPage::AddList(UINT id, std::string collection)
{
    m_lists.push_back(std::make_unique<StyleList>());
    StyleList& list = *m_lists.back();
    list.id = id;
    list.collection = std::move(collection);
    return list;
}

void QVxDocumentStylesPage::DoDataExchange(CDataExchange* exchange)
{
    ZOxExtendPropPage::DoDataExchange(exchange);
    for (const auto& each : m_lists)
        DDX_Control(exchange, int(each->id), each->list);
}

BOOL QVxDocumentStylesPage::OnInitDialog()
{
    if (!ZOxExtendPropPage::OnInitDialog())
        return FALSE;
    for (const auto& each : m_lists)
        Fill(*each);
    ZOxUIUtil::InitDialog(this);
    return TRUE;
}

TQuRef<ZOxStyle> QVxDocumentStylesPage::GetActiveStyle(const std::string& collection) const
{
    // The current standard is known to the standard manager; for other collections it is the
    // default style. The result is null if the document has no such collection.
    if (collection == ZExStandardStyle::m_sStandardCollectionName)
        return ZExStandardManager::GetCurrentStandardStyle(*m_document);
    const TQuRef<ZOxStylesCollection> styles =
        KUxStylesManager::Of(m_document->GetTQuDb()).GetStylesCollection(collection);
    return styles ? styles->GetDefaultStyle() : nullptr;
}

// Standards outside drawings are a special case twice: Fill offers the fixed names for them, and
// OnApply sends the bare name instead of a style.
bool QVxDocumentStylesPage::IsStandardOfModel(const StyleList& list) const
{
    return list.collection == ZExStandardStyle::m_sStandardCollectionName && !IsDrawing(*m_document);
}

void QVxDocumentStylesPage::Fill(StyleList& list)
{
    list.list.ResetContent();
    if (IsStandardOfModel(list)) {
        for (const wchar_t* standard : kModelStandards)
            list.list.AddString(standard);
    } else {
        const TQuRef<ZOxStylesCollection> styles =
            KUxStylesManager::Of(m_document->GetTQuDb()).GetStylesCollection(list.collection);
        for (const TQuRef<ZOxStyle>& style : styles->GetAllStyles())
            list.list.AddString(style->GetStyleName());
    }
    // Must come before the selection, which is looked up by list.active. If there is no active
    // style, or its name isn't in the list, nothing is selected.
    NoteActive(list);
    list.list.SetCurSel(list.active.empty() ? -1 : list.list.FindStringExact(-1, list.active));
}

// Sets the name that OnApply compares the choice with. Calling it before a change has been carried
// out would keep the old name.
void QVxDocumentStylesPage::NoteActive(StyleList& list) const
{
    const TQuRef<ZOxStyle> active = GetActiveStyle(list.collection);
    list.active = active ? active->GetStyleName() : std::wstring();
}

// Empty if nothing is selected, which callers take as no choice.
std::wstring QVxDocumentStylesPage::GetChosen(const StyleList& list)
{
    CString chosen;
    if (const int row = list.list.GetCurSel(); row >= 0)
        list.list.GetLBText(row, chosen);
    return chosen;
}

BOOL QVxDocumentStylesPage::OnSetActive()
{
    // Asked on each visit, since the answer may differ from that of the last one.
    EnableControls(KAxDocUtil::CanChangeSettings(*m_document));
    return ZOxExtendPropPage::OnSetActive();
}

void QVxDocumentStylesPage::EnableControls(BOOL enable)
{
    for (const auto& each : m_lists)
        each->list.EnableWindow(enable);
    // The button isn't checked for null, so the template of each derived page must have it, even
    // where it is hidden.
    GetDlgItem(IDC_STANDARDS_APPEARANCE)->EnableWindow(enable);
}

BOOL QVxDocumentStylesPage::OnCommand(WPARAM wParam, LPARAM lParam)
{
    const BOOL result = ZOxExtendPropPage::OnCommand(wParam, lParam);
    // This goes by the notification and not by the control, so it also covers boxes outside
    // m_lists, such as that of the weld standards. Selections made by code send no such
    // notification and don't mark the page.
    if (HIWORD(wParam) == CBN_SELCHANGE)
        Modified();
    if (LOWORD(wParam) == IDC_STANDARDS_APPEARANCE && HIWORD(wParam) == BN_CLICKED)
        OnDisplayAppearanceSettingBtn();
    return result;
}

void QVxDocumentStylesPage::OnDisplayAppearanceSettingBtn()
{
    // Settings confirmed earlier but not yet applied come first, so a second visit to the dialog
    // continues from them. Otherwise it starts from the document's.
    const ZOxDisplayAppearanceData data =
        m_appearance.value_or(ZOxDisplayAppearanceData(KUxStyles::Of(m_document->GetTQuDb())->GetSceneOptions()));
    if (!m_appearanceDialog)
        m_appearanceDialog = std::make_unique<ZOxDisplayAppearanceDlg>(
            data, this, JAxUtil::LoadJAxMessageN(MSG_DISPLAY_APPEARANCE_OF, m_document->GetTitle()));
    // The dialog is made once and used again, so it has to be given the present settings each
    // time. This also drops what was left in it by a cancelled visit.
    m_appearanceDialog->Init(data);
    if (m_appearanceDialog->DoModal() != IDOK)
        return;
    if (!ZOxVisualStylePreferences().IsVisualStyleFromDoc())
        ZOxPrompter::PromptEx(L"qi_DISPLAY_APPEARANCE_SETTINGS_INFO_APP", this);
    // Filled only after OK, so cancelling keeps what an earlier visit confirmed.
    m_appearance.emplace();
    m_appearanceDialog->GetSettings(*m_appearance);
    Modified();
}

// The last choice counts, however often the user has changed his mind.
BOOL QVxDocumentStylesPage::OnApply()
{
    for (const auto& each : m_lists) {
        const std::wstring chosen = GetChosen(*each);
        // Going from ISO to DIN and back to ISO leaves the active name chosen, and no request is
        // made.
        if (chosen.empty() || chosen == each->active)
            continue;
        if (IsStandardOfModel(*each))
            m_sheet->AddRequest(MakeCounted<QVxPartPageReq>(chosen));
        else
            m_sheet->AddRequest(MakeCounted<QVxActivateStyleRequest>(
                KUxStylesManager::FindStyle(m_document->GetTQuDb(), {each->collection, chosen})));
    }
    if (m_appearance)
        m_sheet->AddRequest(MakeCounted<ZOxUpdateDisplayAppearanceReq>(*m_appearance));
    return ZOxExtendPropPage::OnApply();
}

// Belongs after the requests have been carried out, as it reads the active styles from the
// document. Dropping m_appearance keeps the next Apply from sending it again.
void QVxDocumentStylesPage::OnApplied()
{
    for (const auto& each : m_lists)
        NoteActive(*each);
    m_appearance.reset();
}

// --- Parts and drawings ----------------------------------------------------------------------------------------------

QVxStandardsPage::QVxStandardsPage(ZOxSceneDoc* document, ZOxExtendPropSheet* sheet)
    : QVxDocumentStylesPage(IDD_STANDARDS_PAGE, document, sheet)
{
    // The box for lighting serves for the standard here, which is why OnInitDialog gives it the
    // other label.
    if (IsDrawing(*document)) {
        AddList(IDC_STANDARDS_LIGHTING, ZExStandardStyle::m_sStandardCollectionName);
        return;
    }
    AddList(IDC_STANDARDS_LIGHTING, KUxStylesManager::c_LightingCollection);
    AddList(IDC_STANDARDS_MATERIAL, KUxStylesManager::c_MaterialCollection);
    if (!IsPresentation(*document))
        AddList(IDC_STANDARDS_STANDARD, ZExStandardStyle::m_sStandardCollectionName);
}

// Drawings have only a standard, in the first list. Presentations have none.
BOOL QVxStandardsPage::OnInitDialog()
{
    const BOOL result = QVxDocumentStylesPage::OnInitDialog();
    if (IsPresentation(*m_document))
        for (const int id : {IDC_STANDARDS_STANDARD, IDC_STANDARDS_STANDARD_LABEL})
            GetDlgItem(id)->ShowWindow(SW_HIDE);
    if (!IsDrawing(*m_document))
        return result;
    // The text comes from the template's own label for the standard, so the two can't differ in
    // wording.
    CString label;
    GetDlgItemText(IDC_STANDARDS_STANDARD_LABEL, label);
    SetDlgItemText(IDC_STANDARDS_LIGHTING_LABEL, label);
    for (const int id : {IDC_STANDARDS_MATERIAL, IDC_STANDARDS_MATERIAL_LABEL, IDC_STANDARDS_STANDARD,
                         IDC_STANDARDS_STANDARD_LABEL, IDC_STANDARDS_APPEARANCE})
        GetDlgItem(id)->ShowWindow(SW_HIDE);
    return result;
}

// --- Assemblies ------------------------------------------------------------------------------------------------------

QVxAssemblyPage::QVxAssemblyPage(ZOxSceneDoc* document, ZOxExtendPropSheet* sheet)
    : QVxDocumentStylesPage(IDD_DOC_ASSEMBLY_PAGE, document, sheet),
      m_standard(AddList(IDC_ASSEMBLY_STANDARD, ZExStandardStyle::m_sStandardCollectionName))
{
    AddList(IDC_ASSEMBLY_LIGHTING, KUxStylesManager::c_LightingCollection);
    AddList(IDC_ASSEMBLY_MATERIAL, KUxStylesManager::c_MaterialCollection);
}

void QVxAssemblyPage::DoDataExchange(CDataExchange* exchange)
{
    QVxDocumentStylesPage::DoDataExchange(exchange);
    // The weld box isn't in m_lists because it has no style collection. Filling, enabling and
    // applying it is therefore up to this class.
    DDX_Control(exchange, IDC_ASSEMBLY_WELDS, m_weldStandard);
}

BOOL QVxAssemblyPage::OnInitDialog()
{
    const BOOL result = QVxDocumentStylesPage::OnInitDialog();
    for (const auto& [text, standard] : kWeldStandards)
        QVxDialogUtil::AddStringWithData(m_weldStandard, JAxUtil::LoadJAxMessage(text), uintptr_t(standard));
    // Selects by entry data, so the entries must have been added before.
    ShowWeldStandard();
    return result;
}

// It belongs to the drafting standard, so the list follows when the user chooses another.
std::optional<ZExStandardStyle::StandardType> QVxAssemblyPage::GetWeldTypeOfStandard() const
{
    // Looks up the standard chosen in the box, which may not be the active one yet. The names
    // offered are fixed, so the document may have no style for one of them, and then there is no
    // type.
    const TQuRef<ZExStandardStyle> standard = TQuRefCast<ZExStandardStyle>(
        KUxStylesManager::FindStyle(m_document->GetTQuDb(), {m_standard.collection, GetChosen(m_standard)}));
    return standard ? std::optional(standard->GetData().weldType) : std::nullopt;
}

void QVxAssemblyPage::ShowWeldStandard()
{
    const std::optional<ZExStandardStyle::StandardType> type = GetWeldTypeOfStandard();
    // Clears the old selection first, so that nothing stays selected if the standard is unknown or
    // its type isn't in the list.
    m_weldStandard.SetCurSel(-1);
    for (int row = 0; type && row < m_weldStandard.GetCount(); ++row)
        if (m_weldStandard.GetItemData(row) == uintptr_t(*type))
            m_weldStandard.SetCurSel(row);
}

void QVxAssemblyPage::EnableControls(BOOL enable)
{
    QVxDocumentStylesPage::EnableControls(enable);
    // Without a known standard there is no weld type to change, so the box stays disabled even in
    // a document that can be changed.
    m_weldStandard.EnableWindow(enable && GetWeldTypeOfStandard());
}

BOOL QVxAssemblyPage::OnCommand(WPARAM wParam, LPARAM lParam)
{
    if (LOWORD(wParam) == IDC_ASSEMBLY_STANDARD && HIWORD(wParam) == CBN_SELCHANGE) {
        ShowWeldStandard();
        // Whether settings can be changed needn't be asked again: the user can pick a standard
        // only while its box is enabled.
        m_weldStandard.EnableWindow(GetWeldTypeOfStandard().has_value());
    }
    return QVxDocumentStylesPage::OnCommand(wParam, lParam);
}

BOOL QVxAssemblyPage::OnApply()
{
    // The base class goes first, so the request for a new drafting standard is queued before that
    // for its weld type.
    const BOOL result = QVxDocumentStylesPage::OnApply();
    const auto chosen = ZExStandardStyle::StandardType(QVxDialogUtil::GetCurSelData(m_weldStandard));
    // The comparison is with the type of the chosen standard, which ShowWeldStandard has already
    // selected. Choosing another standard alone thus adds no weld request; picking a different
    // type afterwards does. The row is checked as well, because chosen means nothing without a
    // selection.
    if (m_weldStandard.GetCurSel() >= 0 && chosen != GetWeldTypeOfStandard())
        m_sheet->AddRequest(MakeCounted<QVxAssemblyPageReq>(chosen));
    return result;
}
