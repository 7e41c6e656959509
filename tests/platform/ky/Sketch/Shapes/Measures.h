// Measures shapes and their sides.
#pragma once

#include "Shape.h"

#include <optional>

constexpr double kSame = 1e-7; // of two members of a family

double GetLean(const Side& line); // 0 when it is level or upright
bool RunsAlongAxis(const Side& side);
bool IsParallel(const Side& side, const Side& other);
bool AreAboutOneCenter(const Side& side, const Side& other);
double GetDistance(const Side& line, const PkGePoint2d& point);
double GetThickness(const Side& side, const Side& other); // between parallel lines, or arcs about one centre
std::optional<PkGePoint2d> FindJoint(const Side& side, const Side& other);
double GetTurn(const Side& side, const Side& other); // 0 where they meet without a corner, 1 where they don't meet
bool DoCross(const Side& side, const Side& other);

// The next side straight across from the middle of this one, through the material or through the air.
struct Opposite
{
    size_t side;     // the same when there is none
    double distance; // endless then
};
Opposite FindOpposite(const Shape& shape, size_t side, bool inMaterial);

struct Reach
{
    double least, most;
};
Reach GetReach(const Shape& shape, double PkGePoint2d::* axis);

// Whether it can be of one family with the other one: no side crosses another or is tiny, and what is hollow stays so.
bool IsSound(const Shape& shape, const Shape& other);
