/*
 * Start opens a numbered watch, and a task on a worker thread then polls Esc until the key is
 * seen, Stop is called or a newer watch begins. The running operation asks IsInterrupted, which on
 * the main thread also shows the waiting sign and checks the key messages. The flags and the watch
 * number are written under one mutex, and a condition variable wakes the task early.
 */
#include "Interfaces/UserInterrupter.h"

#include "Interfaces/Resources.h"
#include "JAx/Message.h"
#include "MFC/App.h"
#include "Windows/Input.h"
#include "Windows/Message.h"
#include "Windows/Window.h"
#include "ZOUI/Frame/StatusBar.h"
#include "ZOUI/Util.h"

#include <optional>

// The cursor that waits, and how the user can end that. The rest of the window stays as it is, since its document is
// just changing.
class QVxVYxUserInterrupter::Sign
{
public:
    // Keeps the notice shown so far, which the destructor puts back. Hence no copies: each would
    // restore it again.
    explicit Sign(ZOxStatusBar& statusBar) : m_statusBar(statusBar), m_before(statusBar.GetNotice()) {}
    Sign(const Sign&) = delete;
    ~Sign() { m_statusBar.ShowNotice(m_before); }

    void Tell(const std::wstring& step)
    {
        // An optional without a value equals no string, so even an empty first step is shown.
        if (m_step == step)
            return;
        m_step = step;
        m_statusBar.ShowNotice(JAx::LoadJAxMessage(MSG_COMPUTING, step));
        // Paints at once, since no messages are handled while the operation runs.
        m_statusBar.UpdateWindow();
    }

private:
    ZOxStatusBar& m_statusBar;
    const CString m_before;
    std::optional<std::wstring> m_step; // that the window names
    const CWaitCursor m_cursor;
};

class QVxVYxUserInterrupter::MonitorEscTask : public JAxThreading::JAxAction
{
public:
    MonitorEscTask(QVxVYxUserInterrupter& interrupter, uint32_t watch) : m_interrupter(interrupter), m_watch(watch) {}

    void Run() override
    {
        constexpr auto kPause = std::chrono::milliseconds(100);
        std::unique_lock lock(m_interrupter.m_mutex);
        while (!IsOver()) {
            // Nonzero if the key is down or was pressed since the last look, so a short tap
            // between two looks still counts.
            const bool isDownOrWasPressed = GetAsyncKeyState(VK_ESCAPE) != 0;
            if (isDownOrWasPressed && IsWindow(GetForegroundWindow())) {
                m_interrupter.m_isInterrupted = m_interrupter.m_isStopped = true;
                return;
            }
            // Releases the mutex while it waits, so Start and Stop can get in, and returns early
            // when they notify.
            m_interrupter.m_change.wait_for(lock, kPause, [this] { return IsOver(); });
        }
    }

private:
    // The flag alone is not enough. If watch 4 sleeps while Stop and Start follow each other, the
    // flag is false again, but the number is now 5, so the old task ends.
    bool IsOver() const { return m_interrupter.m_isStopped || m_interrupter.m_watch != m_watch; }

    QVxVYxUserInterrupter& m_interrupter;
    const uint32_t m_watch;
};

void QVxVYxUserInterrupter::ShowSign()
{
    constexpr int64_t kPatience = 500;
    ZOxStatusBar* const statusBar = ZOxUtil::GetStatusBar();
    // At 499 ms nothing is shown yet, at 500 the sign appears. It then stays until Stop.
    if (!m_sign && statusBar && Clock::Now() - m_start >= kPatience)
        m_sign = std::make_unique<Sign>(*statusBar);
    if (m_sign)
        m_sign->Tell(vyx::InterruptibleOperation::GetStep());
}

void QVxVYxUserInterrupter::Start()
{
    m_start = Clock::Now();
    const std::lock_guard lock(m_mutex);
    m_isInterrupted = m_isStopped = false;
    ++m_watch;
    m_change.notify_all();       // the watch before may not have noticed its end yet
    GetAsyncKeyState(VK_ESCAPE); // forgets what was pressed before; the thread may take its first look late
    if (!m_thread)
        m_thread = std::make_unique<JAxThreading::JAxThread>();
    if (m_thread->Ready())
        m_thread->AppendTask(std::make_unique<MonitorEscTask>(*this, m_watch));
}

void QVxVYxUserInterrupter::Stop()
{
    m_sign.reset();
    const std::lock_guard lock(m_mutex);
    m_isStopped = true;
    m_change.notify_all();
}

bool QVxVYxUserInterrupter::IsInterrupted()
{
    const bool isOnMainThread = GetCurrentThreadId() == GetMainThreadId();
    if (isOnMainThread)
        ShowSign();
    // Other threads get the flag as it is; only the main thread looks at messages.
    if (!m_isInterrupted || !isOnMainThread)
        return m_isInterrupted;
    MSG message;
    // Without a waiting key-up nothing is taken out, and the flag stays set, so a later call can
    // look again.
    if (!PeekMessage(&message, nullptr, WM_KEYUP, WM_KEYUP, PM_NOREMOVE))
        return false;
    bool isEsc = false;
    while (PeekMessage(&message, nullptr, WM_KEYFIRST, WM_KEYLAST, PM_REMOVE))
        isEsc = isEsc || (message.message == WM_KEYUP && message.wParam == VK_ESCAPE);
    return isEsc;
}

QVxVYxUserInterrupter::QVxVYxUserInterrupter() = default;

// Stop must come before Join, or the task would go on polling and the join would wait for it. The
// task refers to members, so they have to outlive it.
QVxVYxUserInterrupter::~QVxVYxUserInterrupter()
{
    Stop();
    if (m_thread)
        m_thread->Join();
}

namespace {
QVxVYxUserInterrupter s_interrupter;
}
