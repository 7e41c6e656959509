// The segment that shows a work axis as long as its component is, whatever the user has made of it.
#pragma once

#include "ky/Sketch3d/Line3.h"

namespace kyx {
PkGeLineSeg3d GetFittedSegment(const KYxLine3& axis);
}
