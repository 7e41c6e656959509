/*
 * Adds one entry to the menu of a value edit and opens the export format dialog when it is picked.
 * AppendExtraMenus and OnExtraMenus are tied together by the command ID alone, so they must change
 * together.
 */
#include "Command/Parameters/FormattedRealEditCtrl.h"

#include "Command/Parameters/FormatExportParamDlg.h"
#include "Command/Parameters/Resources.h"
#include "Control/ValueEntry/MenuData.h"
#include "JAx/Message.h"

QVxFormattedRealEditCtrl::QVxFormattedRealEditCtrl(const TQuRef<KYxReal>& parameter,
                                                   const TQuRef<KYxFragment>& fragment, CString& name,
                                                   CString& valueText, const TQuRef<KYxUnitManager>& unitManager,
                                                   const KYxUnitComplex& expectedUnit, EValueType valueType)
    : QVxRealEditCtrl(fragment, name, valueText, unitManager, expectedUnit, valueType), m_parameter(parameter)
{
}

bool QVxFormattedRealEditCtrl::AppendExtraMenus(RECMenuData& menu) const
{
    menu.AddItem(ID_PARAM_EXPORT_FORMAT, JAx::LoadJAxMessage(MSG_PARAM_EXPORT_FORMAT));
    return true;
}

// A new format may close the edit, which is still busy with its menu.
void QVxFormattedRealEditCtrl::OnExtraMenus(int command)
{
    // The lambda holds its own reference to the parameter and nothing of the edit, so it can still
    // run when the edit is gone.
    if (command == ID_PARAM_EXPORT_FORMAT)
        JAxAsyncProvider::StartAsyncWorker([parameter = m_parameter] { QVxFormatExportParamDlg(parameter).DoModal(); },
                                           {this});
}
