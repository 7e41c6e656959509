// How the symbols of welds are drawn.
#pragma once

#include "pkge232/Geometry2d.h"

#include <cstdint>
#include <vector>

// Lines through points, in units of the letters' height: from the line of the weld symbol upwards.
using ZExWeldGlyph = std::vector<std::vector<PkGePoint2d>>;

const ZExWeldGlyph& ZExGetWeldGlyph(uint32_t type); // empty when there is nothing to draw
const ZExWeldGlyph& ZExGetWeldTail();
