// Bars with controls that float over a frame, each in a small frame of its own.
#pragma once

#include "JAx/Idle.h"
#include "MFC/Dialog.h"
#include "MFC/FrameWnd.h"

// Around one bar, whose size it has.
class CMiniFrameWnd : public CFrameWnd
{
    DECLARE_DYNCREATE(CMiniFrameWnd)

public:
    void RecalcLayout(BOOL notify = TRUE) override;

protected:
    BOOL PreCreateWindow(CREATESTRUCT& creation) override;
};

class CDialogBar : public CDialog, private JAxIdle
{
    DECLARE_DYNAMIC(CDialogBar)

public:
    ~CDialogBar() override;

    // Hidden, until the frame shows it.
    BOOL Create(CFrameWnd* frame, UINT templateId);
    void Float(CFrameWnd* frame, CPoint screen);

    BOOL IsVisible() const { return IsWindowVisible(); }

    // Called when the application has nothing else to do.
    virtual void OnUpdateCmdUI(CFrameWnd* /*frame*/, BOOL /*disableIfNoHandler*/) {}

protected:
    // Neither Enter nor Esc ends a bar.
    void OnOK() override {}
    void OnCancel() override {}

private:
    bool OnIdle(int count) override;
};
