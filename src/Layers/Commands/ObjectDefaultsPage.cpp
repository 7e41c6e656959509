#include "Layers/Commands/ObjectDefaultsPage.h"

#include "Control/Styles/StylesEditorDialog.h"
#include "JAx/Message.h"
#include "Layers/Commands/Editors/Resources.h"
#include "QvSrv/Style/ObjectDefaultsRequests.h"
#include "ZOSrv/SceneDoc.h"
#include "ZOUI/UIUtil.h"
#include "Ze/StandardStyle.h"

BEGIN_MESSAGE_MAP(QVxObjectDefaultsPage, QVxRequestsPage)
ON_WM_SIZE()
ON_CBN_SELENDOK(IDC_OBJECT_DEFAULTS_CATEGORY, OnChangeFilter)
ON_EN_KILLFOCUS(IDC_OBJECT_DEFAULTS_DESCRIPTION, OnEditComments)
END_MESSAGE_MAP()

QVxObjectDefaultsPage::QVxObjectDefaultsPage(ZOxSceneDoc* document)
    : QVxObjectDefaultsPage(IDD_OBJECT_DEFAULTS_PAGE, document)
{
}

QVxObjectDefaultsPage::QVxObjectDefaultsPage(UINT templateId, ZOxSceneDoc* document)
    : QVxRequestsPage(templateId, document), m_list(document)
{
    Renew();
}

QVxObjectDefaultsPage::~QVxObjectDefaultsPage() = default;

void QVxObjectDefaultsPage::Renew()
{
    m_request = MakeCounted<QVxObjectDefaultsRequest>();
    m_list.SetRequest(m_request.get());
}

// --- Edits -----------------------------------------------------------------------------------------------------------

void QVxObjectDefaultsPage::InitStyle(const TQuRef<KUxObjectDefaultsStyle>& style)
{
    m_style = style;
    m_styleName = style ? style->GetStyleName() : std::wstring();
    if (!m_list.m_hWnd)
        return;
    m_list.UpdateObjectDefaults(style);
    ShowDescription();
}

void QVxObjectDefaultsPage::ShowDescription()
{
    TQuRef<KUxObjectDefaultsStyle> style = m_style;
    if (const TQuRef<ZExStandardStyle> standard = ZExStandardManager::GetCurrentStandardStyle(*GetDocument());
        !style && standard)
        style = standard->ObjectDefaults();
    m_shownDescription = style ? style->GetStyleDescription() : std::wstring();
    m_description.SetWindowText(m_shownDescription);
}

bool QVxObjectDefaultsPage::CommentEdited() const
{
    CString text;
    if (m_description.m_hWnd)
        m_description.GetWindowText(text);
    return m_description.m_hWnd && text != m_shownDescription;
}

bool QVxObjectDefaultsPage::IsDirty() const
{
    if (m_list.m_hWnd && m_list.IsEditing())
        m_list.EndEditCell();
    return CommentEdited() || !m_request->IsEmpty();
}

void QVxObjectDefaultsPage::CreateNewStyle(const TQuRef<ZOxStyle>& copied)
{
    m_request->AddRequest(MakeCounted<QVxAddObjectDefaultsRequest>(m_request.get(), std::wstring(),
                                                                   copied ? copied->GetStyleName() : std::wstring()));
}

JAxResult QVxObjectDefaultsPage::ApplyRequests()
{
    m_list.EndEditCell(); // or what the user has picked last would be lost
    if (CommentEdited()) {
        CString text;
        m_description.GetWindowText(text);
        m_request->AddRequest(MakeCounted<QVxDefaultsDescriptionRequest>(m_request.get(), std::wstring(), text));
    }
    if (m_request->IsEmpty())
        return {};
    const JAxResult result = GetDocument()->ProcessChangeRequest(*m_request);
    if (const TQuRef<ZOxStyle>& changed = m_request->StyleData())
        m_style = TQuRefCast<KUxObjectDefaultsStyle>(changed);
    InitStyle(m_style);
    Renew();
    return result;
}

void QVxObjectDefaultsPage::ClearRequests()
{
    const KUxStyleLink link{KUxStylesManager::c_ObjectDefaultsCollection, m_styleName};
    InitStyle(TQuRefCast<KUxObjectDefaultsStyle>(KUxStylesManager::FindStyle(GetDocument()->GetTQuDb(), link)));
    Renew();
}

JAxResult QVxObjectDefaultsPage::DoRequest(QVxStylesPropertySheet::QVxStylesRequestData& data)
{
    using Data = QVxStylesPropertySheet::QVxStylesRequestData;
    UpdateData(TRUE);
    m_list.EndEditCell();
    if (data.m_kind == Data::Rename)
        m_request->AddRequest(MakeCounted<QVxRenameObjectDefaultsRequest>(m_request.get(), data.m_style, data.m_name));
    // What was picked comes before the new name, and works on the style as it is called until then.
    const bool keepsName = data.m_style && (data.m_name.empty() || data.m_kind == Data::Rename);
    m_request->NameData(keepsName ? data.m_style->GetStyleName() : data.m_name);
    const JAxResult result = ApplyRequests();
    if (result.IsOk())
        data.m_style = m_style;
    return result;
}

void QVxObjectDefaultsPage::OnEditComments()
{
    SetIsDirty(true);
}

// --- Categories ------------------------------------------------------------------------------------------------------

void QVxObjectDefaultsPage::InitFilterChoices()
{
    static constexpr std::pair<uint32_t, uint32_t> kChoices[] = {
        {MSG_ALL_OBJECTS, QVxObjectDefaultsListCtrl::kAllObjects},
        {MSG_ANNOTATION_OBJECTS, 4},
        {MSG_DIMENSION_OBJECTS, 8},
        {MSG_SYMBOL_OBJECTS, 16},
        {MSG_VIEW_OBJECTS, 32},
    };
    for (const auto& [text, categories] : kChoices)
        m_categories.SetItemData(m_categories.AddString(JAxUtil::LoadJAxMessage(text)), categories);
    CRect box;
    m_categories.GetWindowRect(box);
    m_categories.SetWindowPos(nullptr, 0, 0, box.Width(), box.Height() * (m_categories.GetCount() + 2),
                              SWP_NOMOVE | SWP_NOZORDER);
    m_categories.SetCurSel(0);
}

void QVxObjectDefaultsPage::SelectFilter(uint32_t categories)
{
    for (int i = 0; i < m_categories.GetCount(); ++i)
        if (m_categories.GetItemData(i) == categories)
            m_categories.SetCurSel(i);
}

void QVxObjectDefaultsPage::OnChangeFilter()
{
    const int selected = m_categories.GetCurSel();
    if (selected < 0)
        return;
    const auto categories = static_cast<uint32_t>(m_categories.GetItemData(selected));
    if (IsDirty()) {
        if (QVxStylesEditorDialog* const editor = GetStylesEditor()) {
            if (!editor->SaveUnsavedEdits()) {
                SelectFilter(m_list.GetCategoryFilter());
                return;
            }
            if (m_style && !m_style->IsCached()) { // the document may have its own since then
                const KUxStyleLink link{KUxStylesManager::c_ObjectDefaultsCollection, m_styleName};
                if (const auto own = TQuRefCast<KUxObjectDefaultsStyle>(
                        KUxStylesManager::FindStyle(GetDocument()->GetTQuDb(), link, StylesOfDocument)))
                    InitStyle(own);
            }
        }
        SetIsDirty(false);
    }
    FilterChoices(categories);
}

// --- The window ------------------------------------------------------------------------------------------------------

void QVxObjectDefaultsPage::DoDataExchange(CDataExchange* exchange)
{
    QVxRequestsPage::DoDataExchange(exchange);
    DDX_Control(exchange, IDC_OBJECT_DEFAULTS_LIST, m_list);
    DDX_Control(exchange, IDC_OBJECT_DEFAULTS_DESCRIPTION, m_description);
    DDX_Control(exchange, IDC_OBJECT_DEFAULTS_CATEGORY, m_categories);
    DDX_Control(exchange, IDC_OBJECT_DEFAULTS_DESCRIPTION_LABEL, m_descriptionLabel);
}

BOOL QVxObjectDefaultsPage::OnInitDialog()
{
    if (!QVxRequestsPage::OnInitDialog())
        return FALSE;
    CRect page, list, label, description;
    GetWindowRect(page);
    m_list.GetWindowRect(list);
    m_descriptionLabel.GetWindowRect(label);
    m_description.GetWindowRect(description);
    m_listMargin = {page.right - list.right, page.bottom - list.bottom};
    m_labelWidth = label.Width();
    m_descriptionWidth = description.Width();
    InitFilterChoices();
    ShowDescription();
    ZOxUIUtil::InitDialog(this);
    return TRUE;
}

void QVxObjectDefaultsPage::OnOK()
{
    QVxRequestsPage::OnOK();
    UpdateData(TRUE);
}

// The list fills the page. The description ends with it, but leaves the box of the categories free.
void QVxObjectDefaultsPage::OnSize(UINT type, int width, int height)
{
    QVxRequestsPage::OnSize(type, width, height);
    if (!m_list.m_hWnd || !m_description.m_hWnd || m_descriptionWidth < 0)
        return;
    const auto place = [this](const CWnd& control) {
        CRect rect;
        control.GetWindowRect(rect);
        ScreenToClient(rect);
        return rect;
    };
    CRect list = place(m_list);
    list.right = width - m_listMargin.cx;
    list.bottom = height - m_listMargin.cy;
    m_list.SetWindowPos(nullptr, 0, 0, list.Width(), list.Height(), SWP_NOMOVE | SWP_NOZORDER);

    constexpr int kGap = 10;
    const int left = std::max<int>(list.right - m_descriptionWidth, place(m_categories).right + kGap);
    m_description.SetWindowPos(nullptr, left, place(m_description).top, list.right - left,
                               place(m_description).Height(), SWP_NOZORDER);
    m_descriptionLabel.SetWindowPos(nullptr, left, place(m_descriptionLabel).top, m_labelWidth,
                                    place(m_descriptionLabel).Height(), SWP_NOZORDER);
}

// --- In the styles editor --------------------------------------------------------------------------------------------

IMPLEMENT_DYNAMIC(QVxObjectDefaultsSheet, QVxStylesPropertySheet)

QVxObjectDefaultsSheet::QVxObjectDefaultsSheet(ZOxSceneDoc* document) : QVxRequestsSheet(m_page), m_page(document)
{
    AddPage(&m_page);
}

TQuRef<ZOxStyle> QVxObjectDefaultsSheet::CreateNewStyle(ZOxSceneDoc* document, const TQuRef<ZOxStyle>& source,
                                                        const CString& name, const TQuRef<ZOxStyle>& standard)
{
    const auto request = MakeCounted<QVxObjectDefaultsRequest>();
    request->AddRequest(MakeCounted<QVxAddObjectDefaultsRequest>(
        request.get(), name, source ? source->GetStyleName() : std::wstring(), standard));
    if (document->ProcessChangeRequest(*request).IsError())
        return {};
    return TQuRefCast<KUxObjectDefaultsStyle>(request->StyleData());
}

// --- By itself -------------------------------------------------------------------------------------------------------

QVxObjectDefaultsDlg::QVxObjectDefaultsDlg(ZOxSceneDoc* document)
    : QVxRequestsDlg(IDD_OBJECT_DEFAULTS, IDC_OBJECT_DEFAULTS_PLACE, std::make_unique<QVxObjectDefaultsPage>(document))
{
}
