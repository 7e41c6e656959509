// Asks for memory before it is needed. Side by side it comes much faster than piece by piece.
#pragma once

#include <cstddef>
#include <cstdint>

inline void VOxPrefetch(const void* start, size_t size)
{
    constexpr uintptr_t kLine = 64; // what the processor fetches at once
    const auto first = reinterpret_cast<uintptr_t>(start);
    for (uintptr_t line = first & ~(kLine - 1); line < first + size; line += kLine)
        __builtin_prefetch(reinterpret_cast<const void*>(line));
}

template <class T> void VOxPrefetch(const T* object)
{
    VOxPrefetch(object, sizeof(T));
}
