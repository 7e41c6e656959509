// What is drawn in place of something that takes too long, or is too small.
#pragma once

#include "pkge232/BBox.h"

#include <vector>

class JOxDrawTarget;

std::vector<PkGePoint3d> VOxOutlineOf(const BBox& box); // its twelve edges, as one line
void VOxDrawIcosahedron(JOxDrawTarget& target, const PkGePoint3d& center, double radius);
