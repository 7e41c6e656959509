// Where the holes of one outline lie along an axis when that, or one of them, has got another size. Each keeps its place
// as long as it can. What would lose a thin wall goes along with that, also with the next hole.
#pragma once

#include <array>
#include <cstddef>
#include <optional>
#include <vector>

namespace kyx {

struct Range // along an axis
{
    double from, to;

    double GetSize() const { return to - from; }
    double GetMiddle() const { return (from + to) / 2; }
    bool Overlaps(const Range& other) const;
};

// A hole, or a straight side of the outline, as far as it reaches along both axes.
struct RoomPiece
{
    std::array<Range, 2> drawn, now;
    size_t body = 0; // those of one move together, those of the first don't
    bool isSide = false;
};

// It has thin walls all around, as a window or a compartment in a cupboard.
bool IsFramed(const RoomPiece& hole, const std::vector<RoomPiece>& pieces);

// For each body how far it moves along the axis; none where that isn't enough, and holes have to get another size:
// rather than their frames, when these are to be kept.
std::optional<std::vector<double>> FindRoom(const std::vector<RoomPiece>& pieces, int axis, bool keepsFrames);

} // namespace kyx
