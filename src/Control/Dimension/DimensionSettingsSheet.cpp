/*
 * Edits one dimension's name and tolerance on the first page and the document's precision and
 * display on the second, then applies both as a single change. ApplyPages creates an empty
 * composite request in the shared QVxDimensionSettingsData, the OnApply of the pages adds to it,
 * and the document processes the whole. The pages therefore must not be applied before that
 * request exists. Once the change has gone through, the views are updated and the first page shows
 * the parameter's new value.
 */
#include "Control/Dimension/DimensionSettingsSheet.h"

#include "Control/Dimension/Resources.h"
#include "Control/DocumentSettings/Resources.h"
#include "JAx/Message.h"
#include "Pravik/UIMagnifier.h"
#include "QvSrv/Dimension/EditFeatureDimensionReq.h"
#include "Util/Resources.h"
#include "Windows/DialogWindow.h"
#include "Windows/System/Help.h"
#include "WyKernel/Fragment.h"
#include "ZOSrv/SceneDoc.h"
#include "ZOUI/UIUtil.h"

#include <algorithm>

// --- The dimension ---------------------------------------------------------------------------------------------------

namespace {
bool IsAngle(const KYxReal& parameter)
{
    return parameter.GetUnit().GetSimpleUnit().Type() == KYxUnitSimple::Angle;
}
} // namespace

QVxDimensionSettingsPg::QVxDimensionSettingsPg(QVxDimensionSettingsData& data)
    : QVxDimensionSettingsPg(data, data.parameter->GetFragment()->GetUnitManager())
{
}

// Takes the unit manager as an argument because the tolerance fields need it several times while
// the members are being initialized. m_request has to stay declared before m_tolerance, which is
// built on it. An angle gets the system's angular unit and angle fields, any other parameter the
// length ones.
QVxDimensionSettingsPg::QVxDimensionSettingsPg(QVxDimensionSettingsData& data, const TQuRef<KYxUnitManager>& units)
    : ZOxPropertyPage(IDD_DIMENSION_SETTINGS), m_data(data),
      m_request(MakeCounted<RVECModifyToleranceReq>(data.parameter)),
      m_tolerance(*this, *m_request, units,
                  IsAngle(*data.parameter) ? units->System().Angle() : units->System().Length(),
                  IsAngle(*data.parameter) ? QVxRealEditCtrlBase::Angle : QVxRealEditCtrlBase::Length)
{
}

void QVxDimensionSettingsPg::DoDataExchange(CDataExchange* exchange)
{
    ZOxPropertyPage::DoDataExchange(exchange);
    m_tolerance.DoDataExchange(exchange);
    DDX_Control(exchange, IDC_DIMENSION_NAME, m_name);
}

BOOL QVxDimensionSettingsPg::OnInitDialog()
{
    const BOOL result = ZOxPropertyPage::OnInitDialog();
    ZOxUIUtil::InitDialog(this);
    m_name.SetWindowText(m_data.parameter->GetName());
    m_tolerance.Initialize();
    if (m_data.isReference)
        GetDlgItem(IDC_TOLERANCE_TYPE)->EnableWindow(FALSE);
    // Setting the name above sends EN_CHANGE, which OnCommand takes for an edit, so this has to
    // stay behind the filling of the fields.
    SetModified(FALSE); // to fill a page is no change
    return result;
}

BOOL QVxDimensionSettingsPg::OnCommand(WPARAM wParam, LPARAM lParam)
{
    const BOOL isHandled = ZOxPropertyPage::OnCommand(wParam, lParam);
    const UINT id = LOWORD(wParam), notification = HIWORD(wParam);
    // The tolerance fields are asked first and so see each command; the name counts only when its
    // text changes.
    if (m_tolerance.OnCommand(id, notification) || (id == IDC_DIMENSION_NAME && notification == EN_CHANGE))
        SetModified();
    return isHandled;
}

BOOL QVxDimensionSettingsPg::OnApply()
{
    m_tolerance.Apply();
    // A new request goes into the composite, while m_request stays behind as the one that the
    // tolerance fields work on. The next Apply thus starts from what the page holds and doesn't
    // touch a request that was already handed over.
    const auto request = MakeCounted<RVECModifyToleranceReq>(m_data.parameter);
    request->SetTolerance(m_request->GetTolerance());
    CString name;
    m_name.GetWindowText(name);
    // An emptied name isn't an error: the field goes back to the present name, and the request
    // carries the tolerance alone. An unchanged name isn't set either.
    if (name.empty()) // a parameter always has one
        m_name.SetWindowText(m_data.parameter->GetName());
    else if (name != m_data.parameter->GetName())
        request->SetName(name);
    m_data.request->AddRequest(request);
    // Compares the parameter as it still is with what is requested, which works because the
    // composite is processed only after the pages have added to it.
    const KYxRealToleranceInfo &before = m_data.parameter->GetTolerance(), &after = request->GetTolerance();
    if (before != after && (before.setting || after.setting)) // the model may get another size
        m_data.request->AddRequest(MakeCounted<QVxPartialUpdateRequest>());
    return ZOxPropertyPage::OnApply();
}

// m_tolerance works on m_request, so the new value goes there before the fields are told to show
// it.
void QVxDimensionSettingsPg::ShowValue()
{
    m_request->SetCurrentValue(m_data.parameter->GetValue());
    m_tolerance.ShowValue();
}

// --- The document ----------------------------------------------------------------------------------------------------

BEGIN_MESSAGE_MAP(QVxDimensionDocumentSettingsPg, QVxStandardTolerancePage)
ON_CBN_SELCHANGE(IDC_LINEAR_PRECISION, OnChosen)
ON_CBN_SELCHANGE(IDC_ANGULAR_PRECISION, OnChosen)
ON_CBN_SELCHANGE(IDC_DIMENSION_DISPLAY, OnChosen)
END_MESSAGE_MAP()

QVxDimensionDocumentSettingsPg::QVxDimensionDocumentSettingsPg(ZOxSceneDoc* document, QVxDimensionSettingsData& data)
    : QVxStandardTolerancePage(IDD_DIMENSION_DOCUMENT_SETTINGS, document), m_data(data)
{
}

void QVxDimensionDocumentSettingsPg::DoDataExchange(CDataExchange* exchange)
{
    QVxStandardTolerancePage::DoDataExchange(exchange);
    DDX_Control(exchange, IDC_LINEAR_PRECISION, m_linearPrecision);
    DDX_Control(exchange, IDC_ANGULAR_PRECISION, m_angularPrecision);
    DDX_Control(exchange, IDC_DIMENSION_DISPLAY, m_display);
}

BOOL QVxDimensionDocumentSettingsPg::OnInitDialog()
{
    const BOOL result = QVxStandardTolerancePage::OnInitDialog();
    // The index of an entry is its number of decimals: entry 3 stands for three. OnChosen stores
    // the index as the precision, so the lists must stay unsorted and without gaps.
    for (int decimals = 0; decimals <= kMaxPrecision; ++decimals)
        for (CComboBox* list : {&m_linearPrecision, &m_angularPrecision})
            list->AddString(GetPrecisionSample(decimals));
    for (const uint32_t id :
         {MSG_DIMENSIONS_SHOW_VALUE, MSG_DIMENSIONS_SHOW_NAME, MSG_DIMENSIONS_SHOW_EXPRESSION,
          MSG_DIMENSIONS_SHOW_TOLERANCE, MSG_DIMENSIONS_SHOW_PRECISE_VALUE}) // in the order of the numbers
        m_display.AddString(JAxUtil::LoadJAxMessage(id));
    QVxTolerancePageData& data = *GetTolerancePageData();
    data.hasTexts = true;
    // A stored precision above kMaxPrecision has no entry, so the last one is shown for it.
    m_linearPrecision.SetCurSel(std::min<int>(data.linearPrecision, kMaxPrecision));
    m_angularPrecision.SetCurSel(std::min<int>(data.angularPrecision, kMaxPrecision));
    // EDisplay counts from 1 and the list from 0: value 1 is entry 0, and value 5 is entry 4.
    // OnChosen adds the 1 again.
    m_display.SetCurSel(int(data.display) - 1);
    return result;
}

// Serves the three lists alike and reads them all, whichever of them has changed.
void QVxDimensionDocumentSettingsPg::OnChosen()
{
    QVxTolerancePageData& data = *GetTolerancePageData();
    data.linearPrecision = uint16_t(m_linearPrecision.GetCurSel());
    data.angularPrecision = uint16_t(m_angularPrecision.GetCurSel());
    data.display = KYxDimensionSettings::EDisplay(m_display.GetCurSel() + 1);
    Modified();
}

BOOL QVxDimensionDocumentSettingsPg::OnApply()
{
    m_data.request->AddRequest(MakeCounted<QVxTolerancePageReq>(*GetTolerancePageData()));
    return QVxStandardTolerancePage::OnApply();
}

// --- The sheet -------------------------------------------------------------------------------------------------------

BEGIN_MESSAGE_MAP(QVxDimensionSettingsSheet, ZOxPropertySheet)
ON_COMMAND(IDOK, OnCloseButton)
ON_COMMAND(IDC_DIMENSION_SETTINGS_HELP, OnHelpButton)
END_MESSAGE_MAP()

QVxDimensionSettingsSheet::QVxDimensionSettingsSheet(ZOxSceneDoc* document, QVxDimensionSettingsData& data,
                                                     CWnd* parent)
    : ZOxPropertySheet(JAxUtil::LoadJAxMessage(MSG_DIMENSION_SETTINGS), parent), m_document(document), m_data(data),
      m_dimension(data), m_documentPage(document, data)
{
    // The sheet keeps pointers to its pages. They are members, so they last as long as it does.
    AddPage(&m_dimension);
    AddPage(&m_documentPage);
}

BOOL QVxDimensionSettingsSheet::OnInitDialog()
{
    const BOOL result = ZOxPropertySheet::OnInitDialog();
    MakeHelpButton();
    return result;
}

// In the lower left corner, as high as the others.
void QVxDimensionSettingsSheet::MakeHelpButton()
{
    CRect place;
    GetDlgItem(IDOK)->GetWindowRect(place);
    // GetWindowRect gives screen coordinates, but Create wants those of the parent. Top and bottom
    // stay those of the OK button; left and right are replaced below, which makes the button 23
    // units wide before scaling.
    ScreenToClient(place);
    const auto* magnifier = QOxQojUIMagnifier::Get();
    place.left = magnifier->Scale(7, QOxQojUIMagnifier::Horizontal);
    place.right = magnifier->Scale(30, QOxQojUIMagnifier::Horizontal);
    if (m_help.Create(CString(), WS_CHILD | WS_VISIBLE | BS_ICON, place, this, IDC_DIMENSION_SETTINGS_HELP))
        m_help.SetIcon(IDI_SHOW_HELP);
}

// Checks the tolerance before anything is collected, so a refused entry leaves the document
// untouched. False also comes back when a page refuses or the document reports an error; the views
// and the shown value are then not renewed.
bool QVxDimensionSettingsSheet::ApplyPages()
{
    if (!m_dimension.CheckTolerance())
        return false;
    // Made anew each time, so that a second Apply doesn't repeat the requests of the first.
    m_data.request = MakeCounted<QVxCompositeDimensionDisplayRequest>();
    if (!ZOxPropertySheet::ApplyPages() || m_document->ProcessChangeRequest(*m_data.request).IsError())
        return false;
    m_document->UpdateViews();
    m_dimension.ShowValue();
    return true;
}

void QVxDimensionSettingsSheet::OnCloseButton()
{
    // The Apply button is enabled while there is something to apply. If there is nothing, the
    // sheet closes without sending the document an empty change.
    if (IsEnabled(ID_APPLY_NOW))
        PressButton(PSBTN_OK);
    else
        EndDialog(IDOK);
}

BOOL QVxDimensionSettingsSheet::PreTranslateMessage(MSG* message)
{
    // Enter is caught here, before the dialog handling turns it into a press of the default
    // button. With changes pending the first Enter applies them and keeps the sheet open, and the
    // next one closes it. Keys that IsForControl claims go the usual way.
    if (message->message != WM_KEYDOWN || message->wParam != VK_RETURN || IsForControl(*message))
        return ZOxPropertySheet::PreTranslateMessage(message);
    if (IsEnabled(ID_APPLY_NOW))
        PressButton(PSBTN_APPLYNOW);
    else
        OnCloseButton();
    return TRUE;
}

// --- Help ------------------------------------------------------------------------------------------------------------

void QVxDimensionSettingsSheet::OnHelpButton()
{
    SendMessage(WM_KEYF1);
}
