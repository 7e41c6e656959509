/*
 * Asks for one value, a distance or an angle, as fixed at construction. Typed changes and turns of
 * the mouse wheel both go through the edit control, and OnEditChange then posts a command to the
 * notify target, which can read the new value.
 */
#include "Command/WorkFeature/OffsetWorkplaneDlg.h"

#include "Command/WorkFeature/Resources.h"
#include "Control/ValueEntry/Resources.h"
#include "JAx/Message.h"
#include "MFC/App.h"
#include "Util/DialogUtil.h"
#include "Vy-Qoj/Geometry.h"
#include "ZOUI/Frame/View.h"
#include "ZOUI/Util.h"

#include <numbers>

BEGIN_MESSAGE_MAP(QVxOffsetWorkplaneDlg, QVxVariableEditDlg)
ON_WM_MOUSEWHEEL()
END_MESSAGE_MAP()

QVxOffsetWorkplaneTexts::QVxOffsetWorkplaneTexts(bool isAngle)
    : prompt(JAxUtil::LoadJAxMessage(isAngle ? MSG_CG_ANGLE : MSG_CG_DISTANCE)), value(isAngle ? L"90" : L"0")
{
}

// The texts are the first base class, so prompt and value exist before the dialog base receives
// them and are destroyed after it.
QVxOffsetWorkplaneDlg::QVxOffsetWorkplaneDlg(const TQuRef<KYxComponent>& component,
                                             const SmartPtr<VOxSelection>& selection, bool isAngle,
                                             CCmdTarget& notifyTarget)
    : QVxOffsetWorkplaneTexts(isAngle),
      QVxVariableEditDlg(
          component->GetFragment(), prompt, value, ZOxUtil::GetActiveView(), &notifyTarget, component->GetUnitManager(),
          isAngle ? component->GetUnitManager()->System().Angle() : component->GetUnitManager()->System().Length()),
      m_selection(selection), m_isAngle(isAngle)
{
    if (!isAngle)
        return;
    // In radians: about -6.283 to 6.283, a full turn either way. Distances get no range here.
    constexpr double kFullTurn = 2 * std::numbers::pi;
    GetValueEdit().SetLowerRange(-kFullTurn, true);
    GetValueEdit().SetUpperRange(kFullTurn, true);
}

void QVxOffsetWorkplaneDlg::ExchangeValue(CDataExchange* exchange)
{
    DDX_RealEditCtrl(exchange, IDC_VARIABLE_VALUE, GetValueEdit(), m_isAngle ? L"Angle" : L"Offset",
                     L"Feature Dimension");
    if (m_isAngle)
        GetValueEdit().SetEType(QVxRealEditCtrlBase::Angle);
}

void QVxOffsetWorkplaneDlg::OnEditChange()
{
    QVxVariableEditDlg::OnEditChange();
    PostCommand(GetNotifyTarget(), ID_CG_VALUE_CHANGED); // who reads the value when the edit is done with the change
}

void QVxOffsetWorkplaneDlg::OnActiveControlChange(UINT oldId, UINT newId)
{
    // Lives only for this call, so the receiver mustn't keep its address.
    QVxDialogFocusChangeData change(oldId, newId);
    NotifyTarget(DIALOG_FOCUS_CHANGED, &change);
}

BOOL QVxOffsetWorkplaneDlg::OnMouseWheel(UINT, short delta, CPoint)
{
    // A step that is zero within the modeling tolerance counts as none. The wheel message is still
    // reported as handled.
    if (m_isAngle || std::abs(m_wheelStep) < vyx::get_resabs())
        return TRUE;
    double value = 0;
    GetValueEdit().GetValueAsReal(value);
    // Turning forward lowers the value: with a step of 0.5, a value of 2 becomes 1.5, and turning
    // back makes it 2.5.
    GetValueEdit().SetValue(value + (delta >= 0 ? -m_wheelStep : m_wheelStep)); // heard like a typed change
    return TRUE;
}
