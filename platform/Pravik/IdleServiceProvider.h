// How the common dialogs get idle turns: through a provider that the hosting module installs.
#pragma once

#include <functional>
#include <memory>

// A callback that stays the same one when it is copied.
class JEVxIdleCallback
{
public:
    JEVxIdleCallback() = default;
    explicit JEVxIdleCallback(std::function<void()> call)
        : m_call(std::make_shared<std::function<void()>>(std::move(call)))
    {
    }

    void operator()() const
    {
        if (!m_call)
            throw std::bad_function_call();
        (*m_call)();
    }
    bool operator==(const JEVxIdleCallback&) const = default;

private:
    std::shared_ptr<std::function<void()>> m_call;
};

class JEVxIdleServiceProvider
{
public:
    virtual ~JEVxIdleServiceProvider() = default;
    virtual void RegisterIdleCallback(JEVxIdleCallback callback) = 0;
    virtual void UnregisterIdleCallback(JEVxIdleCallback callback) = 0;
};
