#include "Control/Common/ProgressDialog.h"

#include "Control/Common/Resources.h"
#include "JAx/Message.h"
#include "MFC/App.h"
#include "Windows/Controls/CommonControls.h"
#include "Windows/Drawing/Icon.h"
#include "Windows/Input.h"

namespace {
int64_t s_lastPump = 0; // of all progress dialogs, in seconds

int64_t Seconds()
{
    return Clock::Now() / 1000;
}
} // namespace

QVxProgressDialog::QVxProgressDialog(CWnd* parent, bool idlesFully)
    : QVxDialog(IDD_PROGRESS, nullptr, parent), m_idlesFully(idlesFully)
{
    s_lastPump = Seconds();
}

QVxProgressDialog::~QVxProgressDialog()
{
    if (GetCapture() == this)
        ReleaseCapture();
    DestroyWindow();
}

BOOL QVxProgressDialog::OnInitDialog()
{
    const BOOL result = QVxDialog::OnInitDialog();
    SetCapture();
    return result;
}

void QVxProgressDialog::OnCancel()
{
    m_isCanceled = true;
    QVxDialog::OnCancel();
}

// --- Reports ---------------------------------------------------------------------------------------------------------

void QVxProgressDialog::SetActivityText(const CString& text)
{
    if (IsCanceled())
        return;
    SetDlgItemText(IDC_PROGRESS_ACTIVITY, text);
    Update();
}

void QVxProgressDialog::SetRange(int minimum, int maximum)
{
    if (IsCanceled())
        return;
    m_minimum = minimum;
    m_maximum = maximum;
    SendDlgItemMessage(IDC_PROGRESS_BAR, PBM_SETRANGE32, minimum, maximum);
}

void QVxProgressDialog::SetPos(int position)
{
    if (IsCanceled())
        return;
    m_position = position;
    SendDlgItemMessage(IDC_PROGRESS_BAR, PBM_SETPOS, position);
    Update();
}

bool QVxProgressDialog::IsCanceled()
{
    AllowMessages();
    return m_isCanceled;
}

void QVxProgressDialog::Update()
{
    const int64_t size = int64_t(m_maximum) - m_minimum;
    SetDlgItemText(IDC_PROGRESS_TEXT,
                   size ? JAx::LoadJAxMessage(MSG_PROGRESS, m_position, size, m_position * int64_t(100) / size)
                        : std::wstring());
}

// --- The user --------------------------------------------------------------------------------------------------------

// Only the dialog's own messages: the application must not change under the operation.
void QVxProgressDialog::AllowMessages()
{
    const int64_t now = Seconds();
    if (now - s_lastPump < 1 || !m_hWnd)
        return;
    s_lastPump = now;
    MSG message;
    while (m_hWnd && PeekMessage(&message, m_hWnd, 0, 0, PM_REMOVE)) {
        // What isn't dispatched stays unpainted, and a window that waits for its paint is found again for ever.
        if (!IsDialogMessage(m_hWnd, message) && !PreTranslateMessage(&message))
            DispatchMessage(message);
        // The dialog has the mouse, so neither the button nor the close box sees its click.
        if (message.message == WM_LBUTTONUP && !m_isCanceled)
            m_isCanceled = Contains(GetDlgItem(IDCANCEL), message.pt) ||
                           SendMessage(WM_NCHITTEST, 0, MAKELPARAM(int(message.pt.x), int(message.pt.y))) == HTCLOSE;
        else if (message.message == WM_MOUSEMOVE)
            SetCursor(LoadCursorW(nullptr, Contains(this, message.pt) ? IDC_ARROW : IDC_WAIT));
    }
    if (m_idlesFully)
        AfxGetApp()->OnIdle(0);
    AfxGetApp()->OnIdle(1);
}

bool QVxProgressDialog::Contains(const CWnd* window, POINT screen) const
{
    CRect area;
    if (window && window->m_hWnd)
        window->GetWindowRect(&area);
    return area.PtInRect(screen);
}
