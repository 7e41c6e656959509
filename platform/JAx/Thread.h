// A thread that does one task after the other.
#pragma once

#include <condition_variable>
#include <deque>
#include <memory>
#include <mutex>
#include <thread>

namespace JAxThreading {

class JAxAction
{
public:
    virtual ~JAxAction() = default;
    virtual void Run() = 0;
};

class JAxThread
{
public:
    JAxThread() : m_thread([this] { Work(); }) {}
    JAxThread(const JAxThread&) = delete;
    JAxThread& operator=(const JAxThread&) = delete;
    ~JAxThread() { Join(); }

    bool Ready() const { return m_thread.joinable(); } // to take tasks
    void AppendTask(std::unique_ptr<JAxAction> task);
    void Join(); // waits until all tasks are done; it takes no more

private:
    void Work();

    std::mutex m_mutex;
    std::condition_variable m_change;
    std::deque<std::unique_ptr<JAxAction>> m_tasks;
    bool m_isEnding = false;
    std::thread m_thread;
};

} // namespace JAxThreading
