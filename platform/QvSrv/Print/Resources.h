// Texts around printing in 3D.
#pragma once

#include <cstdint>

enum : uint32_t
{
    MSG_QV_PRINT_FILTER = 0x604B307C, // of the files that 3D printers read, as file prompts show it
};
