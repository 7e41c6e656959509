// Bars with controls. They float over a frame, each in a small frame of its own, or stand above its views.
#pragma once

#include "MFC/Dialog.h"
#include "MFC/FrameWnd.h"
#include "MFC/Idle.h"

// Around one bar, whose size it has.
class CMiniFrameWnd : public CFrameWnd
{
    DECLARE_DYNCREATE(CMiniFrameWnd)

public:
    void RecalcLayout(BOOL notify = TRUE) override;

protected:
    BOOL PreCreateWindow(CREATESTRUCT& creation) override;
};

enum : UINT // styles of bars
{
    CBRS_SIZE_DYNAMIC = 0x4,
    CBRS_TOOLTIPS = 0x10,
    CBRS_FLYBY = 0x20,
    CBRS_BORDER_BOTTOM = 0x800,
    CBRS_ALIGN_TOP = 0x2000, // above the views
};

class CDialogBar : public CDialog, private JAxIdle
{
    DECLARE_DYNAMIC(CDialogBar)

public:
    ~CDialogBar() override;

    // Hidden, until the frame shows it.
    BOOL Create(CFrameWnd* frame, UINT templateId, UINT barStyle = 0);
    void Float(CFrameWnd* frame, CPoint screen);

    BOOL IsVisible() const { return IsWindowVisible(); }
    bool IsAtTop() const { return m_barStyle & CBRS_ALIGN_TOP; }

    // Called when the application has nothing else to do.
    virtual void OnUpdateCmdUI(CFrameWnd* /*frame*/, BOOL /*disableIfNoHandler*/) {}

protected:
    // Neither Enter nor Esc ends a bar.
    void OnOK() override {}
    void OnCancel() override {}

private:
    bool OnIdle(int count) override;

    UINT m_barStyle = 0;
};
