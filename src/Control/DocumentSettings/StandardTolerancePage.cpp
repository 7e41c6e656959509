/*
 * Runs a page with two lists of tolerances, for lengths and for angles, and two switches, all
 * working on the one m_data. The lists edit that data directly and report changes through
 * callbacks that mark the page as modified. Before the page is left or applied, OnKillActive has
 * both lists finish their edits, so OnApply finds the data complete. EnableControls derives what
 * can be used from the document's read-only state and m_areTablesActive.
 */
#include "Control/DocumentSettings/StandardTolerancePage.h"

#include "Control/DocumentSettings/Resources.h"
#include "ZOSrv/DocUtil.h"
#include "ZOSrv/SceneDoc.h"
#include "ZOUI/UIUtil.h"

BEGIN_MESSAGE_MAP(QVxStandardTolerancePage, ZOxExtendPropPage)
ON_BN_CLICKED(IDC_USE_TOLERANCES, OnUseStandardTolerances)
ON_BN_CLICKED(IDC_EXPORT_TOLERANCES, OnExportStandardTolerances)
END_MESSAGE_MAP()

QVxStandardTolerancePage::QVxStandardTolerancePage(ZOxSceneDoc* document, ZOxExtendPropSheet* sheet)
    : QVxStandardTolerancePage(IDD_STANDARD_TOLERANCES, document)
{
    m_sheet = sheet;
}

// The lists keep a reference to m_data and their callbacks keep this, so m_data must be declared
// before the lists and the page must not be moved.
QVxStandardTolerancePage::QVxStandardTolerancePage(UINT templateId, ZOxSceneDoc* document)
    : ZOxExtendPropPage(templateId), m_document(document), m_data(document),
      m_areTablesActive(m_data.AreStandardTolerancesUsed()),
      m_linear(KYxUnitManager::Of(document->GetTQuDb()), m_data, QVxStandardToleranceListCtrl::Linear,
               [this] { Modified(); }),
      m_angular(KYxUnitManager::Of(document->GetTQuDb()), m_data, QVxStandardToleranceListCtrl::Angular,
                [this] { Modified(); })
{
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
    // The base class has run DoDataExchange by now, so the lists have their windows and can take
    // rows.
    m_linear.ShowTolerances();
    m_angular.ShowTolerances();
    CheckDlgButton(IDC_USE_TOLERANCES, m_data.AreStandardTolerancesUsed());
    CheckDlgButton(IDC_EXPORT_TOLERANCES, m_data.AreStandardTolerancesExported());
    ZOxUIUtil::InitDialog(this);
    EnableControls();
    return TRUE;
}

BOOL QVxStandardTolerancePage::OnSetActive()
{
    // Asks again on each visit, as the document may have become read-only or writable in between.
    EnableControls();
    return ZOxExtendPropPage::OnSetActive();
}

BOOL QVxStandardTolerancePage::OnKillActive()
{
    // Stops at the first list that refuses, so the user deals with one fault at a time and the
    // page stays open.
    return m_linear.CommitEdit() && m_angular.CommitEdit() && ZOxExtendPropPage::OnKillActive();
}

BOOL QVxStandardTolerancePage::OnApply()
{
    // Without a sheet nothing is queued here; a derived page gets at the data through
    // GetTolerancePageData.
    if (m_sheet)
        m_sheet->AddRequest(MakeCounted<QVxTolerancePageReq>(m_data));
    return ZOxExtendPropPage::OnApply();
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
    // Either switch is enough to make the tables usable. This must be worked out before
    // EnableControls, which reads it.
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
    // The headers are windows of their own and draw their titles grey by their own state, so
    // disabling the lists alone wouldn't show there.
    for (QVxStandardToleranceListCtrl* const list : {&m_linear, &m_angular})
        list->GetHeaderCtrl()->EnableWindow(isWritable && m_areTablesActive);
}
