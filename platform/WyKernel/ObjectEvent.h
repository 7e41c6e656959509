// What observers of a single model object hear. Undo and redo aren't told as such: see TQuTxnObserver.
#pragma once

#include <cstdint>

enum KYxObjectEvent : uint32_t
{
    KYX_OBJECT_DELETED = 0x10000,
    KYX_OBJECT_CHANGED = 0x10001, // itself: not what it holds, nor who depends on it
};
