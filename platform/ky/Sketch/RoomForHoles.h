// Where the holes of an outline lie along an axis when that, or one of them, has got another size. Each stays where it
// was drawn as long as it can. Before a thin wall gets thinner the hole goes along with what is behind that, and in the
// middle between two sides with these when they go the same way.
#pragma once

#include <algorithm>
#include <array>
#include <cstddef>
#include <optional>
#include <set>
#include <vector>

namespace kyx {

struct Range // along an axis
{
    double from, to;

    double GetSize() const { return to - from; }
    double GetMiddle() const { return (from + to) / 2; }
};

// A hole, or a straight side of the outline, as far as it reaches along both axes.
struct RoomPiece
{
    std::array<Range, 2> drawn, now;
    size_t body = 0; // those of one move together, those of the first don't
    bool isSide = false;
    double radiusDrawn = 0, radius = 0; // of a round one, or its round ends: it is where their centres are

    // A third of it is the thickest thin wall. Beside a long slot that is no more than its diameter.
    double GetWidth(int axis) const
    {
        const double size = drawn[axis].GetSize();
        return radiusDrawn > 0 ? std::min(size, 6 * radiusDrawn) : size;
    }
};

struct HoleWall // between neighbours along an axis
{
    const RoomPiece *before, *after;
    int axis;

    double GetDrawn() const { return after->drawn[axis].from - before->drawn[axis].to; }
    double GetThickness() const { return after->now[axis].from - before->now[axis].to; }
    double GetWidthOfHole() const; // of the narrower one
    bool IsThin() const;
};
// Also those between holes that lay apart and now lie in one row, unless it is asked for them as drawn.
std::vector<HoleWall> FindWallsAlong(const std::vector<RoomPiece>& pieces, int axis, bool asDrawn);

// The holes that have thin walls all around, as windows and the compartments of a cupboard.
std::set<const RoomPiece*> FindFramed(const std::vector<RoomPiece>& pieces);

// For each body how far it moves along the axis; none where that isn't enough, and holes have to get another size:
// rather than their frames, when these are to be kept.
std::optional<std::vector<double>> FindRoom(const std::vector<RoomPiece>& pieces, int axis, bool keepsFrames);

} // namespace kyx
