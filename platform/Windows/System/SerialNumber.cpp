// The numbers by which posted messages know their targets.
#include "Windows/Message.h"

#include <mutex>
#include <unordered_set>

namespace {
struct LiveNumbers
{
    std::mutex mutex;
    std::unordered_set<uint64_t> numbers;
    uint64_t last = 0;
};

// Never destroyed: static objects may have numbers.
LiveNumbers& Live()
{
    static auto* live = new LiveNumbers;
    return *live;
}
} // namespace

SerialNumber::~SerialNumber()
{
    if (!m_serial)
        return;
    const std::lock_guard lock(Live().mutex);
    Live().numbers.erase(m_serial);
}

uint64_t SerialNumber::Get() const
{
    if (!m_serial) {
        const std::lock_guard lock(Live().mutex);
        m_serial = ++Live().last;
        Live().numbers.insert(m_serial);
    }
    return m_serial;
}

bool SerialNumber::IsAlive(uint64_t serial)
{
    const std::lock_guard lock(Live().mutex);
    return Live().numbers.contains(serial);
}
