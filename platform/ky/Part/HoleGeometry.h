// How far a drill has to go, and where it begins.
#pragma once

#include "Vy-Qoj/Modeling.h"
#include "ky/Part/BodyResult.h"

#include <span>

namespace kyx {

// Where the drill is set on a body.
struct DrillPlace
{
    PkGePoint3d origin;
    PkGeVector3d axis;         // into the body
    bool isFaceHollow = false; // and so higher around the place
    bool mayBeCovered = false; // by more of the body: where a copy stands, or the face was lost
    PkGeVector3d away{};       // of a copy, from the first hole
};

// Somewhere on the rim of a hole with that radius, or in its middle.
bool IsHollow(const VYxFACE& face, const DrillPlace& place, double radius);
// Through the body, and through others that stand so close behind it that the drill would meet them.
double FindWayThrough(const DrillPlace& place, double diameter, const VYxBODY& body,
                      std::span<const KYxBodyResult::Ptr> others);
// How far above its place it has to begin, so that nothing of the body is left over it. What no drill gets through,
// such as a shelf that stands there on the side of a cabinet, stays whole and covers the hole.
double FindRise(const DrillPlace& place, double radius, const VYxBODY& body);

} // namespace kyx
