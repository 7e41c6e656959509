// The Parameters dialog: when it may change anything, and with which units.
#include "Command/Parameters/EquationParamDlg.h"
#include "Command/Parameters/Resources.h"
#include "KU/Document.h"
#include "ZOSrv/DocUtil.h"
#include "ZOSrv/SceneDoc.h"
#include "ZOUI/SceneDocUI.h"
#include "ZOUI/UIUtil.h"

void EquationParamDlg::RefreshDesignUnit()
{
    m_designUnit = m_document ? KYxDesignUnit::Of(m_document->GetTQuDb()) : nullptr;
    m_fragment = m_designUnit ? m_designUnit->GetFragment() : nullptr;
}

bool EquationParamDlg::ShouldBeReadOnly() const
{
    const ZOxSceneDoc* active = KAxDocUtil::GetActiveDocument();
    if (!m_document || !m_fragment || !active || KAxDocUtil::GetEditingDocument(m_document) != active)
        return true;
    const bool isBusy = active->UI()->IsCommandContext() && !active->UI()->IsWorkingOnViews();
    return isBusy || !ZOxUIUtil::IsCommandEnabled(ID_PARAMETERS);
}

void EquationParamDlg::UpdateReadOnlyState()
{
    const bool wasReadOnly = std::exchange(m_isReadOnly, ShouldBeReadOnly());
    if (m_isReadOnly && !wasReadOnly)
        RemoveEditorsAndNewRow();
    for (const int id : {IDC_PARAM_ADD, IDC_PARAM_LINK, IDC_PARAM_PURGE, IDC_PARAM_IMPORT, IDC_PARAM_EXPORT,
                         IDC_PARAM_RESET_TO_UPPER, IDC_PARAM_RESET_TO_NOMINAL, IDC_PARAM_RESET_TO_LOWER,
                         IDC_PARAM_RESET_TO_MEDIAN, IDC_PARAM_IMMEDIATE_UPDATE})
        GetDlgItem(id)->EnableWindow(!m_isReadOnly);
    RefreshUpdateButtonState();
    m_tree.SetReadOnly(m_isReadOnly);
}
