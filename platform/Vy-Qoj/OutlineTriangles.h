// Cuts a part of a plane into triangles.
#pragma once

#include "pkge232/Geometry2d.h"

#include <array>
#include <cstdint>
#include <span>
#include <vector>

namespace vyx {
using OutlineTriangle = std::array<uint32_t, 3>; // the numbers of its corners, anticlockwise

// The largest outline bounds the part, and the others are holes in it; each is a list of points by their numbers, in
// either direction. The triangles have no corners but these, and no point lies on the side of one: so the faces beside
// fit. Where three neighbours allow it they are rather even than long and thin.
// Empty when outlines cross or touch in a way for which there is no answer.
std::vector<OutlineTriangle> TriangulateOutlines(std::span<const PkGePoint2d> points,
                                                 std::span<const std::vector<uint32_t>> outlines);
// The same where they do: some triangles are turned over then, but each line of the outlines still has its triangle.
std::vector<OutlineTriangle> TriangulateCrossedOutlines(std::span<const PkGePoint2d> points,
                                                        std::span<const std::vector<uint32_t>> outlines);
// Divides neighbours the other way where that makes them more even.
void EvenTriangles(std::span<const PkGePoint2d> points, std::vector<OutlineTriangle>& triangles);
} // namespace vyx
