// Turns a view step by step, by an angle that the user types.
#pragma once

#include "Control/Common/DialogFields.h"
#include "Jo/Camera.h"
#include "Pravik/Button.h"
#include "WJ/Dialog.h"

class VOxSceneView;

class QVxRotateAtAngleDlg : public QVxDialogWithFields<QVxDialog>
{
    DECLARE_MESSAGE_MAP()

public:
    QVxRotateAtAngleDlg(VOxSceneView* view, CCmdTarget* notifyTarget, CWnd* parent);

    BOOL OnInitDialog() override;
    void OnCancel() override; // the camera is again as it was at the beginning

protected:
    void DoDataExchange(CDataExchange* exchange) override;

private:
    VOxSceneView* GetView() const; // null when there was none, or it has been closed
    void OnDestroy();
    void OnReset();
    void OnTurnLeft() { Orbit(1, 0); }
    void OnTurnRight() { Orbit(-1, 0); }
    void OnTurnUp() { Orbit(0, 1); }
    void OnTurnDown() { Orbit(0, -1); }
    void OnRollLeft() { Roll(1); }
    void OnRollRight() { Roll(-1); }
    void Orbit(int horizontal, int vertical); // by so many angles
    void Roll(int angles);

    QojButton m_turnRight, m_turnLeft, m_turnUp, m_turnDown, m_rollRight, m_rollLeft;
    double m_angle = 10; // degrees
    HWND m_view;         // a handle, since the view may be closed before the dialog
    JOxWorldCamera m_savedCamera;
};
