// The allocator of the library's wide strings.
#pragma once

#include <memory>

template <class T> using JAxStringAllocator = std::allocator<T>;
