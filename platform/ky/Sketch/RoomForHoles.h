// Where the holes of an outline lie along an axis when that, or one of them, has got another size. Each stays where it
// was drawn as long as it can, and bores where they have been put before. Before a thin wall gets thinner the hole goes
// along with what is behind that. With two sides that go the same way it goes in the middle between them, or where it
// has no room any more: by the lesser way.
#pragma once

#include "ky/Sketch/SketchHoles.h"

#include <algorithm>
#include <cstddef>
#include <optional>
#include <set>
#include <vector>

namespace kyx {

// A hole, or a straight side of the outline, as far as it reaches along both axes.
struct RoomPiece
{
    SketchOutline outline; // of the hole, or only that side
    SketchOutline::Box drawn, now;
    SketchOutline::Box placeDrawn, place; // of a hole: what says where it is, however large it gets
    double radiusDrawn;                   // of a round one, or its round ends
    bool fallsDrawn, falls;               // a slanted side, along the first axis
    size_t body = 0;                      // those of one move together, those of the first don't

    bool IsSide() const { return outline.sides.size() == 1 && !outline.IsCircle(); }
    // A third of it is the thickest thin wall. Beside a long slot that is no more than its diameter.
    double GetWidth(int axis) const
    {
        const double size = drawn[axis].GetSize();
        return radiusDrawn > 0 ? std::min(size, 6 * radiusDrawn) : size;
    }
};

std::vector<RoomPiece> FindPieces(const SketchOutline& around, const std::vector<SketchHole>& holes,
                                  const SketchValues& drawn, const SketchValues& now);

struct HoleWall // between neighbours along an axis
{
    const RoomPiece *before, *after;
    int axis;

    // Of a slanted side only counts what runs beside the hole.
    double GetThickness(bool asDrawn = false) const;
    double GetDrawn() const { return GetThickness(true); }
    double GetWidthOfHole() const; // of the narrower one
    bool IsThin() const;
};
std::vector<HoleWall> FindWallsAlong(const std::vector<RoomPiece>& pieces, int axis);

// The holes that have thin walls all around, as windows and the compartments of a cupboard. A bore has no frame.
std::set<const RoomPiece*> FindFramed(const std::vector<RoomPiece>& pieces);

// For each body how far it moves along the axis; none where that isn't enough, and holes have to get another size:
// rather than their frames, when these are to be kept.
std::optional<std::vector<double>> FindRoom(const std::vector<RoomPiece>& pieces, int axis, bool keepsFrames);

// How far both sides between which the hole lies along the axis have gone the same way.
double FindWayOfSides(const SketchHole& hole, int axis, const SketchValues& drawn, const SketchValues& now);

// The wishes know walls between straight sides, and around circles. The round end of a slot has one, too.
struct WallAtRound
{
    SketchEnd before, after;
    double drawn;
    bool isThin;
};
std::vector<WallAtRound> FindWallsAtRounds(const SketchOutline& around, const std::vector<SketchHole>& holes,
                                           const SketchValues& drawn);
void AddWishes(EquationSolver& solver, const std::vector<WallAtRound>& walls, int failures);

} // namespace kyx
