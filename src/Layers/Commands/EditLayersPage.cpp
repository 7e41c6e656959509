/*
 * Gathers the edits of a layer list in one composite request and hands it to the document as a
 * whole. Page and list share that request: the list adds to it when an edit ends, and the page
 * processes or drops it and then gives both a new one. An open cell has to be ended before the
 * request is looked at, since its change is not in there yet. The same page serves a sheet of the
 * styles editor and a dialog of its own.
 */
#include "Layers/Commands/EditLayersPage.h"

#include "Control/Styles/StylesEditorDialog.h"
#include "Layers/Commands/Editors/Resources.h"
#include "QvSrv/Style/CompositeRequests.h"
#include "QvSrv/Style/LayerRequests.h"
#include "ZOSrv/SceneDoc.h"
#include "ZOUI/Prompter.h"
#include "ZOUI/UIUtil.h"

// Static, so that a page opened later starts with the choice made on an earlier one, until the
// program ends.
bool QVxEditLayersPage::s_addsToStandard = true;

BEGIN_MESSAGE_MAP(QVxEditLayersPage, QVxRequestsPage)
ON_WM_SIZE()
ON_BN_CLICKED(IDC_LAYERS_ADD_TO_STANDARD, OnAddStandardClick)
END_MESSAGE_MAP()

QVxEditLayersPage::QVxEditLayersPage(ZOxSceneDoc* document) : QVxEditLayersPage(IDD_LAYERS_PAGE, document) {}

QVxEditLayersPage::QVxEditLayersPage(UINT templateId, ZOxSceneDoc* document)
    : QVxRequestsPage(templateId, document), m_list(document)
{
    Renew();
}

void QVxEditLayersPage::Renew()
{
    // Page and list have to change over together: a list that kept the former request would add
    // its edits where nobody processes them.
    m_request = QVxCompositeRequests::CreateEditLayersCompositeRequest();
    m_list.SetRequest(m_request);
}

// --- Edits -----------------------------------------------------------------------------------------------------------

void QVxEditLayersPage::InitStyle(const TQuRef<KUxLayerStyle>& layer)
{
    m_layer = layer;
    m_list.SelectLayer(layer);
}

bool QVxEditLayersPage::IsDirty() const
{
    // The open cell may hold the sole change, so it is ended before the request is tested. The
    // window is tested first because the question may come before the list has one.
    if (m_list.m_hWnd && m_list.IsEditing())
        m_list.EndEditCell();
    return !m_request->IsEmpty();
}

JAxResult QVxEditLayersPage::ApplyRequests()
{
    m_list.EndEditCell();
    JAxResult result;
    if (!m_request->IsEmpty()) {
        result = GetDocument()->ProcessChangeRequest(*m_request);
        const QVxStylesEditorDialog* editor = GetStylesEditor();
        if (result.IsOk() && m_hasNewLayer && editor && editor->GetFilterType() == StylesFilterType::StylesOfStandard)
            ZOxPrompter::PromptEx(L"qi_QV_ACTIVE_STANDARD_WARNING", GetParentOwner());
        // Done after a failure too: the rows are read back from the document, and the edits of a
        // failed request are dropped with it instead of being tried again.
        m_list.Refresh();
        GetDocument()->UpdateViews();
        Renew();
    }
    m_hasNewLayer = false;
    return result;
}

void QVxEditLayersPage::ClearRequests()
{
    // The open cell is given up, not kept, so it adds no further request.
    m_list.EndEditCell(FALSE);
    m_list.ClearAddRequestQueued();
    m_list.Refresh();
    Renew();
}

JAxResult QVxEditLayersPage::DoRequest(QVxStylesPropertySheet::QVxStylesRequestData& data)
{
    // A rename from outside joins the edits gathered so far, and ApplyRequests then processes them
    // together.
    if (data.m_kind == QVxStylesPropertySheet::QVxStylesRequestData::Rename && data.m_style)
        m_request->AddRequest(MakeCounted<QVxRenameLayerRequest>(data.m_style->GetStyleName(), data.m_name));
    UpdateData(TRUE);
    const JAxResult result = ApplyRequests();
    // ApplyRequests leaves this flag alone, so it still tells here that the list had queued a new
    // layer.
    if (m_list.IsAddRequestQueued()) {
        data.m_outcome = 1;
        m_list.ClearAddRequestQueued();
    }
    return result;
}

void QVxEditLayersPage::OnAddStandardClick()
{
    s_addsToStandard = AddToStandard();
}

// --- The window ------------------------------------------------------------------------------------------------------

void QVxEditLayersPage::DoDataExchange(CDataExchange* exchange)
{
    QVxRequestsPage::DoDataExchange(exchange);
    DDX_Control(exchange, IDC_LAYERS_LIST, m_list);
    DDX_Control(exchange, IDC_LAYERS_ADD_TO_STANDARD, m_standardBox);
}

BOOL QVxEditLayersPage::OnInitDialog()
{
    if (!QVxRequestsPage::OnInitDialog())
        return FALSE;
    CRect page, list, box;
    GetWindowRect(page);
    m_list.GetWindowRect(list);
    m_standardBox.GetWindowRect(box);
    m_listMargin = {page.right - list.right, page.bottom - list.bottom};
    m_boxOffset = page.bottom - box.top;
    m_standardBox.SetCheck(s_addsToStandard ? BST_CHECKED : BST_UNCHECKED);
    m_list.Refresh();
    ZOxUIUtil::InitDialog(this);
    return TRUE;
}

void QVxEditLayersPage::OnOK()
{
    QVxRequestsPage::OnOK();
    UpdateData(TRUE);
}

void QVxEditLayersPage::OnSize(UINT type, int width, int height)
{
    QVxRequestsPage::OnSize(type, width, height);
    // WM_SIZE also arrives while the page is being created. Until OnInitDialog has measured the
    // distances, m_boxOffset is -1 and there is nothing to lay out.
    if (!m_list.m_hWnd || !m_standardBox.m_hWnd || m_boxOffset < 0)
        return;
    CRect list, box;
    m_list.GetWindowRect(list);
    ScreenToClient(list);
    m_standardBox.GetWindowRect(box);
    ScreenToClient(box);
    // The upper left corner stays and the margins are kept: at a width of 400, with a margin of 10
    // and the list starting at 7, it becomes 383 wide.
    m_list.SetWindowPos(nullptr, 0, 0, width - m_listMargin.cx - list.left, height - m_listMargin.cy - list.top,
                        SWP_NOMOVE | SWP_NOZORDER);
    m_standardBox.SetWindowPos(nullptr, box.left, height - m_boxOffset, 0, 0, SWP_NOSIZE | SWP_NOZORDER);
}

// --- In the styles editor --------------------------------------------------------------------------------------------

IMPLEMENT_DYNAMIC(QVxEditLayersSheet, QVxStylesPropertySheet)

QVxEditLayersSheet::QVxEditLayersSheet(ZOxSceneDoc* document) : QVxRequestsSheet(m_page), m_page(document)
{
    // The base class is constructed before m_page and gets just a reference to it, so the page can
    // be added here at the earliest.
    AddPage(&m_page);
}

// --- By itself -------------------------------------------------------------------------------------------------------

QVxEditLayersDlg::QVxEditLayersDlg(ZOxSceneDoc* document)
    : QVxRequestsDlg(IDD_LAYERS, IDC_LAYERS_PLACE, std::make_unique<QVxEditLayersPage>(document))
{
}
