// Lets the user stop long modeling operations with the Esc key. Its thread watches the key, since the main thread is
// busy then.
#pragma once

#include "JAx/Thread.h"
#include "Vy-Qoj/UserInterrupter.h"

#include <atomic>

class QVxVYxUserInterrupter : public vyx::VYxIUserInterrupter
{
public:
    QVxVYxUserInterrupter();

    void Start() override;
    void Stop() override;
    // On the main thread Esc must also be among the keys that wait. They are taken out, whichever they are.
    bool IsInterrupted() override;
    ~QVxVYxUserInterrupter() override;

private:
    class MonitorEscTask;
    class Sign;

    void ShowSign(); // once it takes longer than the user expects

    std::atomic<bool> m_isInterrupted = false;
    std::atomic<bool> m_isStopped = true;
    std::atomic<uint32_t> m_watch = 0; // the one that counts: others end
    std::mutex m_mutex;                // of everything that is written here
    std::condition_variable m_change;  // a watch is to end
    std::unique_ptr<JAxThreading::JAxThread> m_thread;
    int64_t m_start = 0; // milliseconds
    std::unique_ptr<Sign> m_sign;
};
