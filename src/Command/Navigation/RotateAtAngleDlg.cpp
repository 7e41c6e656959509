/*
 * Turns or rolls the camera of one view by the typed angle at each press of a button. The camera
 * is copied when the dialog opens, and both Reset and Cancel write that copy back. The view is
 * looked up from its window handle at each use, so once it is closed the buttons simply do
 * nothing.
 */
#include "Command/Navigation/RotateAtAngleDlg.h"

#include "Command/Navigation/Resources.h"
#include "JAx/Message.h"
#include "VO/SceneView.h"

#include <numbers>

BEGIN_MESSAGE_MAP(QVxRotateAtAngleDlg, QVxDialog)
ON_WM_DESTROY()
ON_BN_CLICKED(IDC_TURN_RIGHT, OnTurnRight)
ON_BN_CLICKED(IDC_TURN_LEFT, OnTurnLeft)
ON_BN_CLICKED(IDC_TURN_UP, OnTurnUp)
ON_BN_CLICKED(IDC_TURN_DOWN, OnTurnDown)
ON_BN_CLICKED(IDC_ROLL_RIGHT, OnRollRight)
ON_BN_CLICKED(IDC_ROLL_LEFT, OnRollLeft)
ON_BN_CLICKED(IDC_ANGLE_RESET, OnReset)
END_MESSAGE_MAP()

namespace {
constexpr double kDegree = std::numbers::pi / 180;
}

QVxRotateAtAngleDlg::QVxRotateAtAngleDlg(VOxSceneView* view, CCmdTarget* notifyTarget, CWnd* parent)
    : QVxDialogWithFields(IDD_ROTATE_AT_ANGLE, notifyTarget, parent), m_view(view ? view->GetSafeHwnd() : nullptr)
{
    fields.Number(IDC_ANGLE, m_angle);
}

VOxSceneView* QVxRotateAtAngleDlg::GetView() const
{
    // The permanent map holds only windows that still have their MFC object; the cast also rules
    // out a handle that now belongs to another kind of window.
    return m_view ? dynamic_cast<VOxSceneView*>(CWnd::FromHandlePermanent(m_view)) : nullptr;
}

BOOL QVxRotateAtAngleDlg::OnInitDialog()
{
    // Comes first: its data exchange attaches the button members to their controls, which the loop
    // below needs.
    QVxDialog::OnInitDialog();
    const struct
    {
        QojButton& button;
        UINT icon, tip;
    } buttons[] = {{m_turnRight, IDI_TURN_RIGHT, MSG_TURN_RIGHT}, {m_turnLeft, IDI_TURN_LEFT, MSG_TURN_LEFT},
                   {m_turnUp, IDI_TURN_UP, MSG_TURN_UP},          {m_turnDown, IDI_TURN_DOWN, MSG_TURN_DOWN},
                   {m_rollRight, IDI_ROLL_RIGHT, MSG_ROLL_RIGHT}, {m_rollLeft, IDI_ROLL_LEFT, MSG_ROLL_LEFT}};
    for (const auto& [button, icon, tip] : buttons) {
        button.SetIcon(icon);
        GetToolTip().AddTool(&button, JAxUtil::LoadJAxMessage(tip));
    }
    if (VOxSceneView* view = GetView()) {
        m_savedCamera = *view->GetGraphicsContext()->GetCamera();
        // Opens the history entry that OnDestroy closes, so the turns in between are not entries
        // of their own.
        view->RememberCameraChangeBegin();
    }
    return TRUE;
}

void QVxRotateAtAngleDlg::DoDataExchange(CDataExchange* exchange)
{
    QVxDialogWithFields::DoDataExchange(exchange);
    DDX_Control(exchange, IDC_TURN_RIGHT, m_turnRight);
    DDX_Control(exchange, IDC_TURN_LEFT, m_turnLeft);
    DDX_Control(exchange, IDC_TURN_UP, m_turnUp);
    DDX_Control(exchange, IDC_TURN_DOWN, m_turnDown);
    DDX_Control(exchange, IDC_ROLL_RIGHT, m_rollRight);
    DDX_Control(exchange, IDC_ROLL_LEFT, m_rollLeft);
}

// However the dialog ends, the camera's history has one entry for it.
void QVxRotateAtAngleDlg::OnDestroy()
{
    if (VOxSceneView* view = GetView())
        view->RememberCameraChangeEnd();
    // From here on GetView returns null, and no late call reaches the view.
    m_view = nullptr;
    QVxDialog::OnDestroy();
}

void QVxRotateAtAngleDlg::OnCancel()
{
    // The camera is put back while the dialog still has its view, before the base class closes it.
    OnReset();
    QVxDialog::OnCancel();
}

// The saved copy is left as it is, so this can be repeated, and the dialog stays open.
void QVxRotateAtAngleDlg::OnReset()
{
    if (VOxSceneView* view = GetView()) {
        *view->GetGraphicsContext()->GetCamera() = m_savedCamera;
        view->InvalidateView(ZOX_UPDATE_SCENE, true);
    }
}

void QVxRotateAtAngleDlg::Orbit(int horizontal, int vertical)
{
    if (VOxSceneView* view = GetView()) {
        // The camera takes radians: with an angle of 10, one step up is 1 * 10 * pi / 180, about
        // 0.175.
        view->GetGraphicsContext()->GetCamera()->Orbit(horizontal * m_angle * kDegree, vertical * m_angle * kDegree);
        view->InvalidateView(ZOX_UPDATE_SCENE, true);
    }
}

void QVxRotateAtAngleDlg::Roll(int angles)
{
    if (VOxSceneView* view = GetView()) {
        view->GetGraphicsContext()->GetCamera()->Roll(angles * m_angle * kDegree);
        view->InvalidateView(ZOX_UPDATE_SCENE, true);
    }
}
