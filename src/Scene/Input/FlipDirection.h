// The step in which the user may turn a direction round: a small dialog in the corner of the view.
#pragma once

#include "WJ/Dialog.h"
#include "ZOUI/EventTarget.h"
#include "ZOUI/State.h"

#include <memory>

class GVCFlipState;
class QVxGetVectorState;

class QVxFlipDlg : public QVxDialog
{
    DECLARE_MESSAGE_MAP()

public:
    // The rectangle is that of the view on the screen; empty without one.
    QVxFlipDlg(GVCFlipState* owner, const CRect& view);

    BOOL OnInitDialog() override;
    void OnOK() override;
    void OnFlip();

protected:
    WindowSavedPosOption GetWindowSavedPosOptions() const override { return SavesNothing; }

private:
    CRect m_view;
};

class GVCFlipTarget : public ZOxDocEventTarget
{
    DECLARE_MESSAGE_MAP()

public:
    explicit GVCFlipTarget(GVCFlipState* step) : m_step(step) {}

    void OnSuspend() override;
    void OnResume() override;
    YUxTargetStatus OnKeyUp(YUxEvent* event);

private:
    GVCFlipState* m_step;
};

class GVCFlipState : public ZOxTargetState
{
    DECLARE_MESSAGE_MAP()

public:
    explicit GVCFlipState(QVxGetVectorState* owner) : m_owner(owner) {}

    YUxEventTarget* OnActivate() override;
    void OnTerminate(int64_t reason) override;
    BOOL OnCmdMsg(UINT id, int code, void* extra, AFX_CMDHANDLERINFO* info) override;

    QVxFlipDlg* GetDialog() const { return m_dialog.get(); } // while it is open
    int OnConfirmed();
    int OnCancelled();

private:
    QVxGetVectorState* m_owner;
    std::unique_ptr<QVxFlipDlg> m_dialog;
    bool m_isDone = false;
    GVCFlipTarget m_target{this};
};
