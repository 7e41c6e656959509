#include "Rules.h"

#include "Measures.h"
#include "RandomRun.h"

#include <algorithm>
#include <fmt/format.h>

namespace {

constexpr double kNear = 2e-4; // nobody sees so little

std::string Tell(const Side& side)
{
    const auto at = [](const PkGePoint2d& place) { return fmt::format("{:.5} {:.5}", place.x, place.y); };
    return side.name + (side.kind == Side::Circle ? " about " + at(side.center)
                                                  : " from " + at(side.start) + " to " + at(side.end));
}

void ExpectNoCrossing(const Shape& came)
{
    for (size_t i = 0; i < came.size(); ++i)
        for (size_t j = 0; j < i; ++j)
            if (DoCross(came[i], came[j]))
                throw Fault(Tell(came[i]) + " crosses " + Tell(came[j]));
}

void ExpectNoHair(const ShapeChange& change, const Shape& came)
{
    constexpr double kLeast = 0.12; // of what it should be
    const auto expectSize = [&](size_t i, double (Side::*measure)() const, const std::string& what) {
        double wanted = (change.drawn[i].*measure)();
        for (const Shape& member : change.members)
            wanted = std::min(wanted, (member[i].*measure)());
        if ((came[i].*measure)() < kLeast * wanted)
            throw Fault(fmt::format("{} has nearly lost its {}", Tell(came[i]), what));
    };
    for (size_t i = 0; i < came.size(); ++i) {
        expectSize(i, &Side::GetLength, "length");
        if (came[i].kind != Side::Line)
            expectSize(i, &Side::GetRadius, "radius");
    }
}

void ExpectUpright(const ShapeChange& change, const Shape& came)
{
    for (size_t i = 0; i < came.size(); ++i)
        if (IsUpright(change.drawn[i]) && change.Keeps([i](const Shape& shape) { return GetLean(shape[i]); }) &&
            GetLean(came[i]) > kNear)
            throw Fault(Tell(came[i]) + " leans");
}

void ExpectTangent(const ShapeChange& change, const Shape& came)
{
    constexpr double kTangent = 2e-3;
    for (size_t i = 0; i < came.size(); ++i)
        for (size_t j = 0; j < i; ++j) {
            const bool hasArc = came[i].kind == Side::Arc || came[j].kind == Side::Arc;
            const auto turn = [i, j](const Shape& shape) { return GetTurn(shape[i], shape[j]); };
            if (hasArc && turn(change.drawn) < kSame && change.Keeps(turn) && turn(came) > kTangent)
                throw Fault(Tell(came[i]) + " isn't tangent any more to " + Tell(came[j]));
        }
}

// Between parallel sides, or arcs about one centre.
bool IsThinWall(const Shape& shape, size_t i, const Opposite& opposite)
{
    const Side &side = shape[i], &other = shape[opposite.side];
    if (!IsParallel(side, other)) // the radii of circles say enough
        return (side.kind == Side::Arc || other.kind == Side::Arc) && AreAboutOneCenter(side, other) &&
               opposite.distance < 0.6 * side.GetRadius();
    const double hole =
        std::min(FindOpposite(shape, i, false).distance, FindOpposite(shape, opposite.side, false).distance);
    return opposite.distance < std::min({0.35 * side.GetLength(), 0.35 * other.GetLength(), 0.3 * hole});
}

void ExpectThinWalls(const ShapeChange& change, const Shape& came)
{
    for (size_t i = 0; i < came.size(); ++i) {
        const Opposite opposite = FindOpposite(change.drawn, i, true);
        const auto thickness = [i, j = opposite.side](const Shape& shape) { return GetThickness(shape[i], shape[j]); };
        if (opposite.side != i && IsThinWall(change.drawn, i, opposite) && change.Keeps(thickness) &&
            std::abs(thickness(came) - thickness(change.drawn)) > kNear)
            throw Fault(fmt::format("The wall between {} and {} has the thickness {:.4g} instead of {:.4g}",
                                    Tell(came[i]), Tell(came[opposite.side]), thickness(came),
                                    thickness(change.drawn)));
    }
}

// But where bent sheet or a sector gets thicker, either arc may stay.
void ExpectRadii(const ShapeChange& change, const Shape& came)
{
    const auto getsThicker = [&](size_t i) {
        for (size_t j = 0; j < came.size(); ++j)
            if (came[i].kind == Side::Arc && came[j].kind == Side::Arc &&
                AreAboutOneCenter(change.drawn[i], change.drawn[j]) &&
                !change.Keeps([i, j](const Shape& shape) { return GetThickness(shape[i], shape[j]); }))
                return true;
        return false;
    };
    for (size_t i = 0; i < came.size(); ++i) {
        const auto radius = [i](const Shape& shape) { return shape[i].GetRadius(); };
        if (came[i].kind != Side::Line && change.Keeps(radius) && !getsThicker(i) &&
            std::abs(radius(came) - radius(change.drawn)) > kNear)
            throw Fault(fmt::format("{} has the radius {:.4g} instead of {:.4g}", Tell(came[i]), radius(came),
                                    radius(change.drawn)));
    }
}

// A curved slot stays on its centre line, where its round ends have their centres.
void ExpectCenterLines(const ShapeChange& change, const Shape& came)
{
    for (size_t i = 0; i < came.size(); ++i)
        for (size_t j = 0; j < i; ++j) {
            const auto radius = [i, j](const Shape& shape) { return shape[i].center.distanceTo(shape[j].center); };
            if (came[i].kind == Side::Arc && came[j].kind == Side::Arc &&
                GetTurn(change.drawn[i], change.drawn[j]) < kSame && change.Keeps(radius) &&
                std::abs(radius(came) - radius(change.drawn)) > kNear)
                throw Fault(fmt::format("The slot of {} and {} has the radius {:.4g} instead of {:.4g}", Tell(came[i]),
                                        Tell(came[j]), radius(came), radius(change.drawn)));
        }
}

void ExpectBoresAtOrigin(const ShapeChange& change, const Shape& came)
{
    for (size_t i = 0; i < came.size(); ++i) {
        const auto way = [i](const Shape& shape) { return shape[i].center.distanceTo({}); };
        if (came[i].kind == Side::Circle && way(change.drawn) < kSame && change.Keeps(way) && way(came) > kNear)
            throw Fault(Tell(came[i]) + " was at the origin");
    }
}

// Of a shape that stays as wide, or as high.
void ExpectBoresInMiddle(const ShapeChange& change, const Shape& came)
{
    for (double PkGePoint2d::*axis : {&PkGePoint2d::x, &PkGePoint2d::y}) {
        const auto size = [axis](const Shape& shape) {
            const Reach reach = GetReach(shape, axis);
            return reach.most - reach.least;
        };
        if (!change.Keeps(size) || std::abs(size(came) - size(change.drawn)) > kNear)
            continue;
        for (size_t i = 0; i < came.size(); ++i) {
            const auto way = [i, axis](const Shape& shape) {
                const Reach reach = GetReach(shape, axis);
                return std::abs(shape[i].center.*axis - (reach.least + reach.most) / 2);
            };
            if (came[i].kind == Side::Circle && way(change.drawn) < kSame && change.Keeps(way) && way(came) > kNear)
                throw Fault(Tell(came[i]) + " was in the middle");
        }
    }
}

} // namespace

void ExpectKept(const ShapeChange& change, const Shape& came)
{
    ExpectNoCrossing(came);
    ExpectNoHair(change, came);
    ExpectUpright(change, came);
    ExpectTangent(change, came);
    ExpectRadii(change, came);
    ExpectThinWalls(change, came);
    ExpectCenterLines(change, came);
    ExpectBoresAtOrigin(change, came);
    ExpectBoresInMiddle(change, came);
}

void ExpectAsDrawn(const Shape& drawn, const Shape& came)
{
    for (size_t i = 0; i < came.size(); ++i)
        for (PkGePoint2d Side::*place : {&Side::start, &Side::end, &Side::center})
            if ((came[i].*place).distanceTo(drawn[i].*place) > kNear)
                throw Fault(Tell(came[i]) + " isn't where it was: " + Tell(drawn[i]));
}
