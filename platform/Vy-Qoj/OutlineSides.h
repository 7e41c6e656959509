// Which faces the curves of outlines bound when they are extruded, and what these are called.
#pragma once

#include "Vy-Qoj/Modeling.h"

namespace vyx {

struct OutlineSide
{
    OutlineCurve curve;
    // Behind it ends another curve, which only divides what the outline bounds. What goes on level there bounds the
    // same face.
    bool goesOn = false;
};
// One outline after the other, with the sides behind each other as the outline passes them. Pieces of one curve are
// told apart by the curves beside them.
std::vector<std::vector<OutlineCurve>> join_sides(std::vector<std::vector<OutlineSide>> outlines,
                                                  const VYxMaker& maker);

} // namespace vyx
