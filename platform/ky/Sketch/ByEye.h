// How well a hand draws: what is off by no more than this looks right, and is meant so.
#pragma once

namespace kyx::byEye {

// Directions
constexpr double kAlike = 0.01;         // the sine: a side is level or upright, parallel or square to another one
constexpr double kHardlyMet = 0.05;     // the same for short sides, and those of a web, which a hand draws less well
constexpr double kRoundSide = 0.005;    // the same beside an arc that isn't tangent: with more a bore's flats turn
constexpr double kFacing = -0.99;       // the cosine: two sides face each other, also in a strap that gets narrower
constexpr double kTangent = 0.05;       // the sine: an arc is tangent to what it joins
constexpr double kFilletTangent = 0.15; // the same for fillets and the ends of curved slots, if both ends are so
constexpr double kFillet = 0.15;        // of all that is drawn: none has a larger radius
constexpr double kTurnsBack = 1.9;      // an angle: the outline comes back around such a round end

// Places
constexpr double kPlace = 0.01;  // of all that is drawn: a point is where others are
constexpr double kBound = 0.025; // the same: so far points are off that a constraint puts right
constexpr double kMitre = 0.02;  // of the gap between sides: they end beside each other. Farther off is mostly a bend
constexpr double kRow = 0.01;    // of their distance: sides are in one line, holes or round ends in a row
constexpr double kRoundCenter = 0.05; // of a radius: a round end has its centre between its ends, and its bore there
constexpr double kHoleCenter = 0.02;  // of a radius: two holes are about one centre

// Sizes
constexpr double kSameSize = 0.1; // of a diagonal: pieces repeat each other

// The middle of something
constexpr double kMiddle = 0.03;  // of what is there, or of the room between two sides
constexpr double kPixels = 0.004; // of all that is drawn, or of the face, which the view shows then

// Walls: a thin one stays as it is, and takes what is behind it along
constexpr double kThinWall = 1.0 / 3; // of the width of the hole beside it
constexpr bool IsThin(double wall, double hole)
{
    return wall < 1.0001 * kThinWall * hole; // on a grid a third is common, and no last digit may decide
}
constexpr double kThinAtBore = 4; // radii from its centre: a bore keeps its place between much thicker walls

} // namespace kyx::byEye
