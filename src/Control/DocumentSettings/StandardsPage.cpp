#include "Control/DocumentSettings/StandardsPage.h"

#include "Control/DocumentSettings/Standards/Resources.h"
#include "Control/Styles/Actions/Resources.h"
#include "JAx/Message.h"
#include "KU/Document.h"
#include "KU/LocalStylesManager.h"
#include "QvSrv/Style/SettingsRequests.h"
#include "QvSrv/Style/StyleRequests.h"
#include "QvSrv/Style/StylesUISupport.h"
#include "Util/DialogUtil.h"
#include "ZOSrv/DocUtil.h"
#include "ZOSrv/SceneDoc.h"
#include "ZOUI/Prompter.h"
#include "ZOUI/UIUtil.h"

namespace {
// Of parts and assemblies, whatever else the library has.
constexpr const wchar_t* kModelStandards[] = {L"ASME", L"ASME-mm", L"DIN", L"ISO"};

constexpr std::pair<uint32_t, ZExStandardStyle::StandardType> kWeldStandards[] = {
    {MSG_STANDARD_ANSI, ZExStandardData::Ansi}, {MSG_STANDARD_BSI, ZExStandardData::Bsi},
    {MSG_STANDARD_DIN, ZExStandardData::Din},   {MSG_STANDARD_GB, ZExStandardData::Gb},
    {MSG_STANDARD_GOST, ZExStandardData::Gost}, {MSG_STANDARD_ISO, ZExStandardData::Iso},
    {MSG_STANDARD_JIS, ZExStandardData::Jis}};

int GetKind(const ZOxSceneDoc& document)
{
    const auto* const kind = TQu::InterfaceSet(document.GetTQuDb()).Find<QOxDocument>(JAxGuidForQOxDocument);
    return kind ? kind->GetDocumentType() : 0;
}
} // namespace

// --- What both have --------------------------------------------------------------------------------------------------

QVxDocumentStylesPage::QVxDocumentStylesPage(UINT templateId, ZOxSceneDoc* document, ZOxExtendPropSheet* sheet)
    : ZOxExtendPropPage(templateId), m_document(document), m_sheet(sheet)
{
}

QVxDocumentStylesPage::StyleList& QVxDocumentStylesPage::AddList(UINT listId, UINT labelId, std::string collection)
{
    m_lists.push_back(std::make_unique<StyleList>());
    StyleList& list = *m_lists.back();
    list.listId = listId;
    list.labelId = labelId;
    list.collection = std::move(collection);
    return list;
}

void QVxDocumentStylesPage::DoDataExchange(CDataExchange* exchange)
{
    ZOxExtendPropPage::DoDataExchange(exchange);
    for (const auto& each : m_lists)
        DDX_Control(exchange, int(each->listId), each->list);
}

BOOL QVxDocumentStylesPage::OnInitDialog()
{
    if (!ZOxExtendPropPage::OnInitDialog())
        return FALSE;
    auto* const support = m_document->GetTQuDb().Interfaces().Find<QOxStylesUISupport>(JAxGuidForQOxStylesUISupport);
    if (!support)
        return FALSE;
    support->Refresh();
    const std::vector<std::string> offered = support->GetStyleTypes(true);
    for (const auto& each : m_lists)
        if (std::ranges::count(offered, each->collection))
            Fill(*each);
        else
            HideList(*each);
    if (GetKind(*m_document) == QOxDocument::DrawingDocument)
        GetDlgItem(IDC_STANDARDS_APPEARANCE)->ShowWindow(SW_HIDE);
    ZOxUIUtil::InitDialog(this);
    return TRUE;
}

void QVxDocumentStylesPage::HideList(StyleList& list)
{
    list.list.ShowWindow(SW_HIDE);
    GetDlgItem(int(list.labelId))->ShowWindow(SW_HIDE);
}

TQuRef<ZOxStyle> QVxDocumentStylesPage::GetActiveStyle(const std::string& collection) const
{
    if (collection == ZExStandardStyle::m_sStandardCollectionName)
        return ZExStandardManager::GetCurrentStandardStyle(*m_document);
    const TQuRef<ZOxStylesCollection> styles =
        KUxStylesManager::Of(m_document->GetTQuDb()).GetStylesCollection(collection);
    return styles ? styles->GetDefaultStyle() : nullptr;
}

bool QVxDocumentStylesPage::IsStandardOfModel(const StyleList& list) const
{
    return list.collection == ZExStandardStyle::m_sStandardCollectionName &&
           GetKind(*m_document) != QOxDocument::DrawingDocument;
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
    const TQuRef<ZOxStyle> active = GetActiveStyle(list.collection);
    list.active = active ? active->GetStyleName() : std::wstring();
    list.list.SetCurSel(list.active.empty() ? -1 : list.list.FindStringExact(-1, list.active));
}

BOOL QVxDocumentStylesPage::OnSetActive()
{
    EnableControls(!m_document->IsReadOnly() && !KAxDocUtil::IsSubstituteRepSceneDoc(m_document));
    return ZOxExtendPropPage::OnSetActive();
}

void QVxDocumentStylesPage::EnableControls(BOOL enable)
{
    for (const auto& each : m_lists)
        each->list.EnableWindow(enable);
    GetDlgItem(IDC_STANDARDS_APPEARANCE)->EnableWindow(enable);
}

BOOL QVxDocumentStylesPage::OnCommand(WPARAM wParam, LPARAM lParam)
{
    const BOOL result = ZOxExtendPropPage::OnCommand(wParam, lParam);
    if (HIWORD(wParam) == CBN_SELCHANGE)
        Modified();
    if (LOWORD(wParam) == IDC_STANDARDS_APPEARANCE && HIWORD(wParam) == BN_CLICKED)
        OnDisplayAppearanceSettingBtn();
    return result;
}

void QVxDocumentStylesPage::OnDisplayAppearanceSettingBtn()
{
    const ZOxDisplayAppearanceData data =
        m_appearance.value_or(ZOxDisplayAppearanceData(KUxStyles::Of(m_document->GetTQuDb())->GetSceneOptions()));
    if (!m_appearanceDialog)
        m_appearanceDialog = std::make_unique<ZOxDisplayAppearanceDlg>(
            data, this, JAxUtil::LoadJAxMessageN(MSG_DISPLAY_APPEARANCE_OF, m_document->GetTitle()));
    m_appearanceDialog->Init(data);
    if (m_appearanceDialog->DoModal() != IDOK)
        return;
    if (!ZOxVisualStylePreferences().IsVisualStyleFromDoc())
        ZOxPrompter::PromptEx(L"qi_DISPLAY_APPEARANCE_SETTINGS_INFO_APP", this);
    m_appearance.emplace();
    m_appearanceDialog->GetSettings(*m_appearance);
    Modified();
}

// The last choice counts, however often the user has changed his mind.
BOOL QVxDocumentStylesPage::OnApply()
{
    for (const auto& each : m_lists) {
        const int row = each->list.GetCurSel();
        CString chosen;
        if (row >= 0)
            each->list.GetLBText(row, chosen);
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

// --- Parts and drawings ----------------------------------------------------------------------------------------------

QVxStandardsPage::QVxStandardsPage(ZOxSceneDoc* document, ZOxExtendPropSheet* sheet)
    : QVxDocumentStylesPage(IDD_STANDARDS_PAGE, document, sheet)
{
    AddList(IDC_STANDARDS_LIGHTING, IDC_STANDARDS_LIGHTING_LABEL, KUxStylesManager::c_LightingCollection);
    AddList(IDC_STANDARDS_MATERIAL, IDC_STANDARDS_MATERIAL_LABEL, KUxStylesManager::c_MaterialCollection);
    AddList(IDC_STANDARDS_STANDARD, IDC_STANDARDS_STANDARD_LABEL, ZExStandardStyle::m_sStandardCollectionName);
}

// --- Assemblies ------------------------------------------------------------------------------------------------------

QVxAssemblyPage::QVxAssemblyPage(ZOxSceneDoc* document, ZOxExtendPropSheet* sheet)
    : QVxDocumentStylesPage(IDD_DOC_ASSEMBLY_PAGE, document, sheet)
{
    AddList(IDC_ASSEMBLY_LIGHTING, IDC_ASSEMBLY_LIGHTING_LABEL, KUxStylesManager::c_LightingCollection);
    AddList(IDC_ASSEMBLY_MATERIAL, IDC_ASSEMBLY_MATERIAL_LABEL, KUxStylesManager::c_MaterialCollection);
    AddList(IDC_ASSEMBLY_STANDARD, IDC_ASSEMBLY_STANDARD_LABEL, ZExStandardStyle::m_sStandardCollectionName);
}

void QVxAssemblyPage::DoDataExchange(CDataExchange* exchange)
{
    QVxDocumentStylesPage::DoDataExchange(exchange);
    DDX_Control(exchange, IDC_ASSEMBLY_WELDS, m_weldStandard);
}

BOOL QVxAssemblyPage::OnInitDialog()
{
    const BOOL result = QVxDocumentStylesPage::OnInitDialog();
    for (const auto& [text, standard] : kWeldStandards) {
        QVxDialogUtil::AddStringWithData(m_weldStandard, JAxUtil::LoadJAxMessage(text), uintptr_t(standard));
        if (standard == ZExStandardManager::GetStandardWeldType(*m_document))
            m_weldStandard.SetCurSel(m_weldStandard.GetCount() - 1);
    }
    return result;
}

void QVxAssemblyPage::EnableControls(BOOL enable)
{
    QVxDocumentStylesPage::EnableControls(enable);
    // It belongs to the standard.
    m_weldStandard.EnableWindow(enable && ZExStandardManager::GetCurrentStandardStyle(*m_document));
}

BOOL QVxAssemblyPage::OnApply()
{
    const BOOL result = QVxDocumentStylesPage::OnApply();
    const auto chosen = ZExStandardStyle::StandardType(QVxDialogUtil::GetCurSelData(m_weldStandard));
    if (m_weldStandard.GetCurSel() >= 0 && chosen != ZExStandardManager::GetStandardWeldType(*m_document))
        m_sheet->AddRequest(MakeCounted<QVxAssemblyPageReq>(chosen));
    return result;
}
