#include "Interfaces/UserInterrupter.h"

#include "Windows/Input.h"
#include "Windows/Message.h"
#include "Windows/Window.h"

class QVxVYxUserInterrupter::MonitorEscTask : public JAxThreading::JAxAction
{
public:
    MonitorEscTask(QVxVYxUserInterrupter& interrupter, uint32_t watch) : m_interrupter(interrupter), m_watch(watch) {}

    void Run() override
    {
        constexpr auto kPause = std::chrono::milliseconds(100);
        std::unique_lock lock(m_interrupter.m_mutex);
        for (bool isFirst = true; !IsOver(); isFirst = false) {
            const int16_t key = GetAsyncKeyState(VK_ESCAPE);
            const bool counts = key < 0 || (!isFirst && key & 1); // what was pressed before doesn't
            if (counts && IsWindow(GetForegroundWindow())) {
                m_interrupter.m_isInterrupted = m_interrupter.m_isStopped = true;
                return;
            }
            m_interrupter.m_change.wait_for(lock, kPause, [this] { return IsOver(); });
        }
    }

private:
    bool IsOver() const { return m_interrupter.m_isStopped || m_interrupter.m_watch != m_watch; }

    QVxVYxUserInterrupter& m_interrupter;
    const uint32_t m_watch;
};

void QVxVYxUserInterrupter::Start()
{
    const std::lock_guard lock(m_mutex);
    m_isInterrupted = m_isStopped = false;
    ++m_watch;
    m_change.notify_all(); // the watch before may not have noticed its end yet
    if (!m_thread)
        m_thread = std::make_unique<JAxThreading::JAxThread>();
    if (m_thread->Ready())
        m_thread->AppendTask(std::make_unique<MonitorEscTask>(*this, m_watch));
}

void QVxVYxUserInterrupter::Stop()
{
    const std::lock_guard lock(m_mutex);
    m_isStopped = true;
    m_change.notify_all();
}

bool QVxVYxUserInterrupter::IsInterrupted()
{
    if (!m_isInterrupted)
        return false;
    MSG message;
    if (GetCurrentThreadId() != GetMainThreadId())
        return true;
    if (!PeekMessage(&message, nullptr, WM_KEYUP, WM_KEYUP, PM_NOREMOVE))
        return false;
    bool isEsc = false;
    while (PeekMessage(&message, nullptr, WM_KEYFIRST, WM_KEYLAST, PM_REMOVE))
        isEsc = isEsc || (message.message == WM_KEYUP && message.wParam == VK_ESCAPE);
    return isEsc;
}

QVxVYxUserInterrupter::~QVxVYxUserInterrupter()
{
    Stop();
    if (m_thread)
        m_thread->Join();
}

namespace {
QVxVYxUserInterrupter s_interrupter;
}
