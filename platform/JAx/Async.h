// Work that runs on the user-interface thread once the current message has been handled.
#pragma once

#include "Windows/Message.h"

#include <functional>
#include <vector>

// An object that deferred work may refer to: the work is dropped when the object is gone by then.
class JAxQOxAsyncSupport
{
public:
    virtual ~JAxQOxAsyncSupport() = default;

private:
    friend class JAxAsyncProvider;

    SerialNumber m_serial;
};

class JAxAsyncProvider
{
public:
    static void StartAsyncWorker(std::function<void()> work, const std::vector<JAxQOxAsyncSupport*>& participants = {});
};
