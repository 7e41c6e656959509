#include "Control/DocumentSettings/StandardTolerancePage.h"

#include "Control/DocumentSettings/Resources.h"
#include "JAx/Message.h"
#include "ZOSrv/DocUtil.h"
#include "ZOSrv/SceneDoc.h"
#include "ZOUI/UIUtil.h"

// --- The lists -------------------------------------------------------------------------------------------------------

void QVxStandardToleranceListCtrl::Initialize()
{
    constexpr int kSymbolWidth = 16, kRoomForValues = 100;
    InsertColumn(0, CString(), LVCFMT_LEFT, kSymbolWidth);
    for (const uint32_t id : {MSG_TOLERANCE_PRECISION_COLUMN, MSG_TOLERANCE_VALUE_COLUMN}) {
        const CString title = JAxUtil::LoadJAxMessage(id);
        InsertColumn(GetColumnCount(), title, LVCFMT_LEFT, GetStringWidth(title) + kRoomForValues);
    }
}

void QVxStandardToleranceListCtrl::Show(const QVxTolerancePageData::Tolerances& tolerances)
{
    for (const auto& tolerance : tolerances) {
        const int row = InsertItem(GetItemCount(), CString());
        SetItemText(row, 1, QVxStandardTolerancePage::GetPrecisionSample(tolerance->GetPrecision()));
        SetItemText(row, 2, tolerance->GetTolerance());
    }
}

// --- The page --------------------------------------------------------------------------------------------------------

BEGIN_MESSAGE_MAP(QVxStandardTolerancePage, ZOxExtendPropPage)
ON_BN_CLICKED(IDC_USE_TOLERANCES, OnUseStandardTolerances)
ON_BN_CLICKED(IDC_EXPORT_TOLERANCES, OnExportStandardTolerances)
END_MESSAGE_MAP()

QVxStandardTolerancePage::QVxStandardTolerancePage(UINT templateId, ZOxSceneDoc* document)
    : ZOxExtendPropPage(templateId), m_document(document), m_data(document),
      m_areTablesActive(m_data.AreStandardTolerancesUsed())
{
}

std::wstring QVxStandardTolerancePage::GetPrecisionSample(int decimals)
{
    return std::wstring(L"0.12345678").substr(0, size_t(decimals) + 2);
}

void QVxStandardTolerancePage::DoDataExchange(CDataExchange* exchange)
{
    ZOxExtendPropPage::DoDataExchange(exchange);
    DDX_Control(exchange, IDC_LINEAR_TOLERANCES, m_linear);
    DDX_Control(exchange, IDC_ANGULAR_TOLERANCES, m_angular);
}

BOOL QVxStandardTolerancePage::OnInitDialog()
{
    if (!ZOxExtendPropPage::OnInitDialog())
        return FALSE;
    m_linear.Show(m_data.GetLinearTolerances());
    m_angular.Show(m_data.GetAngularTolerances());
    CheckDlgButton(IDC_USE_TOLERANCES, m_data.AreStandardTolerancesUsed());
    CheckDlgButton(IDC_EXPORT_TOLERANCES, m_data.AreStandardTolerancesExported());
    ZOxUIUtil::InitDialog(this);
    EnableControls();
    return TRUE;
}

BOOL QVxStandardTolerancePage::OnSetActive()
{
    EnableControls();
    return ZOxExtendPropPage::OnSetActive();
}

void QVxStandardTolerancePage::OnUseStandardTolerances()
{
    m_data.SetUseStandardTolerances(IsDlgButtonChecked(IDC_USE_TOLERANCES));
    OnSwitched();
}

void QVxStandardTolerancePage::OnExportStandardTolerances()
{
    m_data.SetExportStandardTolerances(IsDlgButtonChecked(IDC_EXPORT_TOLERANCES));
    OnSwitched();
}

void QVxStandardTolerancePage::OnSwitched()
{
    m_areTablesActive = m_data.AreStandardTolerancesUsed() || m_data.AreStandardTolerancesExported();
    EnableControls();
    Modified();
}

void QVxStandardTolerancePage::EnableControls()
{
    const bool isWritable = !m_document->IsReadOnly();
    for (const int id : {IDC_USE_TOLERANCES, IDC_EXPORT_TOLERANCES})
        GetDlgItem(id)->EnableWindow(isWritable);
    for (const int id :
         {IDC_LINEAR_TOLERANCES, IDC_LINEAR_TOLERANCES_LABEL, IDC_ANGULAR_TOLERANCES, IDC_ANGULAR_TOLERANCES_LABEL})
        GetDlgItem(id)->EnableWindow(isWritable && m_areTablesActive);
}
