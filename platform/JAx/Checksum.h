// Tells whether stored bytes are still what was written. It notices accidents; whoever wants to can mend it.
#pragma once

#include <cstdint>
#include <string_view>

namespace JAx {
inline uint64_t Checksum(std::string_view bytes)
{
    uint64_t sum = 0xcbf29ce484222325u; // FNV-1a
    for (const char byte : bytes)
        sum = (sum ^ static_cast<uint8_t>(byte)) * 0x100000001b3u;
    return sum;
}
} // namespace JAx
