/*
 * Runs a step that shows a modeless dialog in the corner of the active view while its owner keeps
 * the direction itself. The turn command goes from the dialog through the step's OnCmdMsg to the
 * owner. The done command stays with the step, which marks itself done and asks the resolver to
 * activate it again, this time without a target. Cancelling makes the owner ask again. The event
 * target hides the dialog for as long as it is suspended.
 */
#include "Scene/Input/FlipDirection.h"

#include "Scene/Input/GetVectorState.h"
#include "Scene/Input/Resources.h"
#include "ZOUI/MainFrame.h"
#include "ZOUI/TargetStateResolver.h"
#include "ZOUI/Util.h"
#include "ZOUI/View.h"

// --- The dialog ------------------------------------------------------------------------------------------------------

BEGIN_MESSAGE_MAP(QVxFlipDlg, QVxDialog)
ON_COMMAND(ID_FLIP_DIRECTION, OnFlip)
END_MESSAGE_MAP()

QVxFlipDlg::QVxFlipDlg(GVCFlipState* owner, const CRect& view) : QVxDialog(IDD_FLIP_DIRECTION, owner), m_view(view) {}

BOOL QVxFlipDlg::OnInitDialog()
{
    const BOOL result = QVxDialog::OnInitDialog();
    if (!m_view.IsRectEmpty()) {
        constexpr int kMargin = 10;
        CRect window;
        GetWindowRect(&window);
        // With the view's right edge at 1000, its top at 50 and a dialog 200 wide, the dialog's
        // corner lands at 790, 60.
        SetWindowPos(nullptr, m_view.right - kMargin - window.Width(), m_view.top + kMargin, 0, 0,
                     SWP_NOSIZE | SWP_NOZORDER | SWP_NOACTIVATE);
    }
    return result;
}

void QVxFlipDlg::OnFlip()
{
    NotifyTarget(ID_FLIP_DIRECTION);
}

// Closes nothing itself: the window lasts until the step's OnTerminate destroys it.
void QVxFlipDlg::OnOK()
{
    NotifyTarget(ID_FLIP_DONE); // ends the step, and with it the dialog
}

// --- What happens in the view meanwhile ------------------------------------------------------------------------------

BEGIN_MESSAGE_MAP(GVCFlipTarget, ZOxDocEventTarget)
ON_EVENT(WM_KEYUP, OnKeyUp)
END_MESSAGE_MAP()

void GVCFlipTarget::OnSuspend()
{
    if (QVxFlipDlg* dialog = m_step->GetDialog(); dialog && dialog->m_hWnd)
        dialog->ShowWindow(SW_HIDE);
}

void GVCFlipTarget::OnResume()
{
    if (QVxFlipDlg* dialog = m_step->GetDialog(); dialog && dialog->m_hWnd)
        dialog->ShowWindow(SW_SHOW);
}

YUxTargetStatus GVCFlipTarget::OnKeyUp(YUxEvent* event)
{
    return event->wParam == VK_ESCAPE ? YUxTargetStatus(yux::kBack) : ZOxDocEventTarget::OnKeyUp(event);
}

// --- The step --------------------------------------------------------------------------------------------------------

BEGIN_MESSAGE_MAP(GVCFlipState, ZOxTargetState)
ON_FRAMEWORK_EVENT(ID_FLIP_DONE, OnConfirmed)
ON_FRAMEWORK_EVENT(DIALOG_CANCELLED, OnCancelled)
END_MESSAGE_MAP()

YUxEventTarget* GVCFlipState::OnActivate()
{
    // Set by OnConfirmed: the second time no target is returned and no new dialog is made.
    if (m_isDone)
        return nullptr;
    CRect view;
    if (const ZOxView* active = ZOxUtil::GetActiveView())
        active->GetWindowRect(&view);
    m_dialog = std::make_unique<QVxFlipDlg>(this, view);
    m_dialog->Create(IDD_FLIP_DIRECTION, ZOxUtil::GetMainFrameWindow());
    m_dialog->ShowWindow(SW_SHOW);
    if (ZOxMainFrame* frame = ZOxUtil::GetMainFrameWindow())
        frame->SetMessageText({}); // the dialog says it all, and nothing is picked now
    return &m_target;
}

void GVCFlipState::OnTerminate(int64_t)
{
    if (m_dialog && m_dialog->m_hWnd)
        m_dialog->DestroyWindow();
    m_dialog.reset();
    // Lets the step be used again: left true, the next OnActivate would open no dialog.
    m_isDone = false;
}

// The direction itself is the owner's matter.
BOOL GVCFlipState::OnCmdMsg(UINT id, int code, void* extra, AFX_CMDHANDLERINFO* info)
{
    return ZOxTargetState::OnCmdMsg(id, code, extra, info) || m_owner->OnCmdMsg(id, code, extra, info);
}

int GVCFlipState::OnConfirmed()
{
    // Must come before ReActivate, as OnActivate reads it to tell a finished step from a fresh
    // one.
    m_isDone = true;
    GetResolver()->ReActivate(this, yux::kDone);
    return 1;
}

// As Esc does in the view.
int GVCFlipState::OnCancelled()
{
    m_owner->AskAgain();
    return 1;
}
