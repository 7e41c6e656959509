/*
 * Callers queue tasks under a mutex and wake the worker thread, which takes them off the front and
 * runs them in order.
 */
#include "JAx/Thread.h"

void JAxThreading::JAxThread::AppendTask(std::unique_ptr<JAxAction> task)
{
    const std::lock_guard lock(m_mutex);
    m_tasks.push_back(std::move(task));
    m_change.notify_one();
}

void JAxThreading::JAxThread::Join()
{
    {
        const std::lock_guard lock(m_mutex);
        m_isEnding = true;
        m_change.notify_one();
    }
    if (m_thread.joinable())
        m_thread.join();
}

void JAxThreading::JAxThread::Work()
{
    for (;;) {
        std::unique_lock lock(m_mutex);
        m_change.wait(lock, [this] { return m_isEnding || !m_tasks.empty(); });
        // Only an ending thread gets here without tasks; what was queued before Join still runs
        // first.
        if (m_tasks.empty())
            return;
        const std::unique_ptr<JAxAction> task = std::move(m_tasks.front());
        m_tasks.pop_front();
        // Released before Run, so that others, even the task itself, can append meanwhile.
        lock.unlock();
        task->Run();
    }
}
