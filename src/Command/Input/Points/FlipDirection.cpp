/*
 * Runs a small dialog whose flip button turns the direction found by the owning state, while the
 * dialog stays open. The command travels from the dialog to GVCFlipState and, if unhandled there,
 * on to the owner, which keeps the direction. Cancelling sends the owner back to its first pick.
 */
#include "Command/Input/Points/FlipDirection.h"

#include "Command/Input/Points/GetVectorState.h"
#include "Command/Input/Points/Resources.h"
#include "ZOUI/Frame/View.h"
#include "ZOUI/Util.h"

// --- The dialog ------------------------------------------------------------------------------------------------------

BEGIN_MESSAGE_MAP(QVxFlipDlg, QVxDialog)
ON_COMMAND(ID_FLIP_DIRECTION, OnFlip)
END_MESSAGE_MAP()

QVxFlipDlg::QVxFlipDlg(GVCFlipState* owner, const CRect& view) : QVxDialog(IDD_FLIP_DIRECTION, owner), m_view(view) {}

BOOL QVxFlipDlg::OnInitDialog()
{
    const BOOL result = QVxDialog::OnInitDialog();
    // With a view whose right edge is at 1000 and a dialog 200 wide, the left edge comes to 1000 -
    // 10 - 200 = 790.
    if (!m_view.IsRectEmpty()) {
        constexpr int kMargin = 10;
        CRect window;
        GetWindowRect(&window);
        SetWindowPos(nullptr, m_view.right - kMargin - window.Width(), m_view.top + kMargin, 0, 0,
                     SWP_NOSIZE | SWP_NOZORDER | SWP_NOACTIVATE);
    }
    return result;
}

void QVxFlipDlg::OnFlip()
{
    NotifyTarget(ID_FLIP_DIRECTION);
}

// --- The step --------------------------------------------------------------------------------------------------------

bool GVCFlipState::OnOpen()
{
    CRect view;
    // Without an active view the rectangle stays empty, and OnInitDialog doesn't move the dialog.
    if (const ZOxView* active = ZOxUtil::GetActiveView())
        active->GetWindowRect(&view);
    SetDialog(std::make_unique<QVxFlipDlg>(this, view));
    return true;
}

void GVCFlipState::OnSuspend()
{
    GetDialog()->ShowWindow(SW_HIDE);
}

void GVCFlipState::OnResume()
{
    GetDialog()->ShowWindow(SW_SHOW);
}

// The direction itself is the owner's matter.
BOOL GVCFlipState::OnCmdMsg(UINT id, int code, void* extra, AFX_CMDHANDLERINFO* info)
{
    return QVxDialogState::OnCmdMsg(id, code, extra, info) || m_owner->OnCmdMsg(id, code, extra, info);
}

void GVCFlipState::OnAnswered(bool isConfirmed)
{
    if (!isConfirmed)
        m_owner->AskAgain();
}
