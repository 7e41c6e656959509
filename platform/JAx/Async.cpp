#include "JAx/Async.h"

void JAxAsyncProvider::StartAsyncWorker(std::function<void()> work,
                                        const std::vector<JAxQOxAsyncSupport*>& participants)
{
    std::vector<uint64_t> serials;
    for (const JAxQOxAsyncSupport* participant : participants)
        serials.push_back(participant->m_serial.Get());
    PostWork([work = std::move(work), serials = std::move(serials)] {
        if (std::all_of(serials.begin(), serials.end(), &SerialNumber::IsAlive))
            work();
    });
}
