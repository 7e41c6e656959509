/*
 * Runs a dialog that holds a property sheet with pages for text, tolerance and inspection as a
 * child window, and gathers their values for a request. OnInitDialog creates the sheet, and
 * doResize then fits the buttons and the dialog around it. Validation goes down from the dialog to
 * the sheet and on to its active page, and a failure comes back up the same way. The tolerance and
 * inspection pages are each given a reference to the other. SetValuesToRequestData copies the
 * values out together with flags for what was modified.
 */
#include "Command/DimensionFormat/DimFormatDlg.h"

#include "Command/DimensionFormat/Dialog/Resources.h"

// --- The sheet -------------------------------------------------------------------------------------------------------

IMPLEMENT_DYNAMIC(QVxDimFormatSheet, ZOxPropertySheet)

void QVxDimFormatSheet::DoDataExchange(CDataExchange* exchange)
{
    // Only the active page is exchanged, and only if its window exists. Fail throws, which makes
    // the UpdateData call on the sheet return FALSE.
    CPropertyPage* const page = GetActivePage();
    if (page && page->m_hWnd && !page->UpdateData(exchange->m_bSaveAndValidate))
        exchange->Fail();
}

// --- The dialog ------------------------------------------------------------------------------------------------------

IMPLEMENT_DYNAMIC(QVxDimFormatDlg, QVxDialog)

BEGIN_MESSAGE_MAP(QVxDimFormatDlg, QVxDialog)
ON_WM_HELPINFO()
ON_MESSAGE(QVxEnhancedCtrls::SkipValidate, OnSkipValidateHandler)
END_MESSAGE_MAP()

QVxDimFormatDlg::QVxDimFormatDlg(ZOxSceneDoc* document, const TQuRef<ZExFormattedDimBoxState>& box,
                                 const SmartPtr<ZExDimensionStyleWrapper>& style, const TQuRef<KYxString>& text,
                                 CWnd* parent, CCmdTarget* owner)
    : QVxDialog(IDD_DIM_FORMAT, owner, parent), m_document(document), m_box(box), m_style(style),
      m_textPage(*this, text), m_tolerancePage(*this, m_inspectionPage), m_inspectionPage(*this, m_tolerancePage)
{
}

void QVxDimFormatDlg::DoDataExchange(CDataExchange* exchange)
{
    QVxDialog::DoDataExchange(exchange);
    DDX_Check(exchange, IDC_DIM_EDIT_ON_CREATE, m_editOnCreate);
    // The first exchange runs while the dialog is being initialised, before the sheet has a
    // window, hence the check of the handle.
    if (exchange->m_bSaveAndValidate && m_sheet.m_hWnd && !m_sheet.UpdateData(TRUE))
        exchange->Fail();
}

BOOL QVxDimFormatDlg::OnInitDialog()
{
    // Set before the base call, whose data exchange writes this member into the check box.
    m_editOnCreate = QueryEditDimOnCreate() ? BST_CHECKED : BST_UNCHECKED;
    QVxDialog::OnInitDialog();
    for (CPropertyPage* page : {static_cast<CPropertyPage*>(&m_textPage), static_cast<CPropertyPage*>(&m_tolerancePage),
                                static_cast<CPropertyPage*>(&m_inspectionPage)})
        m_sheet.AddPage(page);
    m_sheet.Create(this, WS_CHILD | WS_VISIBLE, 0);
    // Lets the Tab key go from the buttons of the dialog into the controls of the pages.
    m_sheet.ModifyStyleEx(0, WS_EX_CONTROLPARENT);
    m_sheet.ModifyStyle(0, WS_TABSTOP);
    constexpr int kMargin = 5;
    // Puts the sheet first among its siblings, and that order is also the tab order.
    m_sheet.SetWindowPos(&wndTop, kMargin, kMargin, 0, 0, SWP_NOSIZE | SWP_NOACTIVATE);
    doResize();
    m_sheet.SetActivePage(&m_textPage);
    m_textPage.SetInitialFocus();
    // FALSE tells the system that the focus is already set; with TRUE it would move to the first
    // control.
    return FALSE;
}

// The sheet is as large as its pages need it; the buttons follow, and the dialog goes around all.
void QVxDimFormatDlg::doResize()
{
    CWnd *const help = GetDlgItem(IDC_DIM_HELP), *const ok = GetDlgItem(IDOK), *const cancel = GetDlgItem(IDCANCEL),
                *const check = GetDlgItem(IDC_DIM_EDIT_ON_CREATE);
    // The check box may be missing and is tested later; without the others nothing is moved.
    if (!m_sheet.m_hWnd || !help || !ok || !cancel)
        return;
    const auto getRect = [this](const CWnd& window) {
        CRect rect;
        window.GetWindowRect(&rect);
        ScreenToClient(&rect);
        return rect;
    };
    const auto move = [](CWnd& window, int x, int y) {
        window.SetWindowPos(nullptr, x, y, 0, 0, SWP_NOSIZE | SWP_NOZORDER | SWP_NOACTIVATE);
    };
    constexpr int kMargin = 10, kCheckGap = 17, kCheckRise = 2;
    // Measured before anything moves, as the distance between OK and Cancel is taken from the old
    // places.
    const CRect tabs = getRect(*m_sheet.GetTabControl()), okRect = getRect(*ok), cancelRect = getRect(*cancel);
    const int row = tabs.bottom + kMargin;
    move(*help, tabs.left, row);
    if (check) {
        // Read after Help has moved. With its right edge at 85, its bottom at 323 and a check box
        // 10 high, the box goes to 102, 311.
        const CRect helpRect = getRect(*help);
        move(*check, helpRect.right + kCheckGap, helpRect.bottom - kCheckRise - getRect(*check).Height());
    }
    move(*cancel, tabs.right - cancelRect.Width(), row);
    // Keeps the old spacing: if OK began at 100 and Cancel ran from 180 to 255, OK starts 155 and
    // Cancel 75 left of the tab edge, still 80 apart.
    move(*ok, tabs.right - (cancelRect.right - okRect.left), row);

    CRect client(0, 0, tabs.right + kMargin, row + cancelRect.Height() + kMargin);
    // Turns the wanted client area into a window size by adding the frame and caption; FALSE
    // stands for no menu.
    AdjustWindowRectEx(client, GetStyle(), FALSE, GetExStyle());
    SetWindowPos(nullptr, 0, 0, client.Width(), client.Height(), SWP_NOMOVE | SWP_NOZORDER | SWP_NOACTIVATE);
}

void QVxDimFormatDlg::OnOK()
{
    // The text is applied first; after that, either check below can keep the dialog open.
    m_textPage.ApplyText();
    // A value may have been typed that nobody has looked at yet.
    if (m_tolerancePage.m_hWnd && !QVxCommittingCtrl::CommitAll(m_tolerancePage))
        return;
    if (m_tolerancePage.ValidateData())
        QVxDialog::OnOK();
}

LRESULT QVxDimFormatDlg::OnSkipValidateHandler(WPARAM id, LPARAM data)
{
    // The message carries a pointer, so its data has to live until the handler returns.
    return QVxEnhancedCtrls::OnSkipValidateHandler(this, UINT(id),
                                                   reinterpret_cast<QVxEnhancedCtrls::EnhCtrlMsgData*>(data));
}

// Assigns the whole structure, so nothing that was in it before remains, and data must not be
// null. Label, rate and shape share one flag: a change of the label alone sets
// isInspectionModified. The initialisers have to keep the order in which the members are declared.
void QVxDimFormatDlg::SetValuesToRequestData(QVxEditDimRequestData* data) const
{
    *data = {
        .value = GetDimValue(),
        .method = GetTolMethod(),
        .methodName = GetTolMethodName(),
        .upper = GetTolMaximum(),
        .lower = GetTolMinimum(),
        .isUpperPlus = GetTolMaxSignPlus(),
        .isLowerPlus = GetTolMinSignPlus(),
        .hole = GetHole(),
        .shaft = GetShaft(),
        .hasLeadingZero = GetLeadingZero(),
        .hasTrailingZero = GetTrailingZero(),
        .precision = GetPrimaryPrecision(),
        .tolerancePrecision = GetPrimaryTolPrecision(),
        .alternatePrecision = GetAltUnitPrecision(),
        .alternateTolerancePrecision = GetAltUnitTolPrecision(),
        .inspectionLabel = GetLabelString(),
        .inspectionRate = GetRateString(),
        .isInspected = GetInspectionDim(),
        .inspectionShape = GetShapeType(),
        .isValueOverridden = IsDimValueModified(),
        .isMethodModified = IsTolMethodModified(),
        .isUpperModified = IsTolMaximumModified(),
        .isUpperSignModified = IsTolMaxSignPlusModified(),
        .isLowerModified = IsTolMinimumModified(),
        .isLowerSignModified = IsTolMinSignPlusModified(),
        .isHoleModified = IsHoleModified(),
        .isShaftModified = IsShaftModified(),
        .isLeadingZeroModified = IsLeadingZeroModified(),
        .isTrailingZeroModified = IsTrailingZeroModified(),
        .isPrecisionModified = IsPrimaryPrecisionModified(),
        .isTolerancePrecisionModified = IsPrimaryTolPrecisionModified(),
        .isAlternatePrecisionModified = IsAltUnitPrecisionModified(),
        .isAlternateTolerancePrecisionModified = IsAltUnitTolPrecisionModified(),
        .isInspectionModified = IsLabelStringModified() || IsRateStringModified() || IsShapeTypeModified(),
        .hidesValue = GetHideValue(),
        .editsOnCreate = GetEditDimOnCreate(),
        .isEditOnCreateModified = IsEditDimOnCreateModified(),
        .presetId = m_presetId,
        .presetName = m_presetName,
    };
}
