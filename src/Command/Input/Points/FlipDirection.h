// The step in which the user may turn a direction round: a small dialog in the corner of the view.
#pragma once

#include "Control/Common/DialogState.h"

class GVCFlipState;
class QVxGetVectorState;

class QVxFlipDlg : public QVxDialog
{
    DECLARE_MESSAGE_MAP()

public:
    // The rectangle is that of the view on the screen; empty without one.
    QVxFlipDlg(GVCFlipState* owner, const CRect& view);

    BOOL OnInitDialog() override;
    void OnFlip();

protected:
    WindowSavedPosOption GetWindowSavedPosOptions() const override { return SavesNothing; }

private:
    CRect m_view;
};

class GVCFlipState : public QVxDialogState
{
public:
    explicit GVCFlipState(QVxGetVectorState* owner) : m_owner(owner) {}

    BOOL OnCmdMsg(UINT id, int code, void* extra, AFX_CMDHANDLERINFO* info) override;
    void OnSuspend() override;
    void OnResume() override;

protected:
    bool OnOpen() override;
    void OnAnswered(bool isConfirmed) override;

private:
    QVxGetVectorState* m_owner;
};
