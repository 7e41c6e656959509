// Where a rounded surface ends to the eye though it has no edge there.
#pragma once

#include "Jo/DrawTarget.h"

#include <array>

// The sides of triangles, as numbers of their points, at which a triangle that faces the viewer meets one that doesn't.
// The triangles have normals; the places are where their points are seen, in pixels or parts of them.
std::vector<std::array<uint32_t, 2>> JOxFindOutline(const JOxTriangles& triangles,
                                                    std::span<const std::array<float, 2>> places,
                                                    const PkGeMatrix3d& toWorld, const JOxViewTransform& view);
