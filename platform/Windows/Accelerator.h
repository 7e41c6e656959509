// Which command a key stands for.
#pragma once

#include "Windows/Message.h"
#include "Windows/System/Resource.h"

// Null: the message, with the modifiers that are held, is no key of the table.
const AcceleratorEntry* FindAccelerator(const std::vector<AcceleratorEntry>& accelerators, const MSG& message);
