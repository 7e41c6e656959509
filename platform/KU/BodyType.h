// What a body is made of.
#pragma once

#include <cstdint>

namespace KUx {
enum BodyType : uint8_t
{
    SolidBody = 0,
    SurfaceBody = 1,
    WireBody = 2,
};
} // namespace KUx
