// Messages of the requests for mass properties.
#pragma once

#include <cstdint>

enum : uint32_t
{
    MSG_QV_COMPUTE_MASS = 0x604B5F60,
    MSG_QV_OVERRIDE_MASS = 0x604B5F61,
    MSG_QV_CHANGE_MATERIAL = 0x604B5F62,
    MSG_QV_WRONG_MASS = 0x604B5F63,
    MSG_QV_NO_SUCH_SOLID = 0x604B5F64,
};
