// A change that a user may make to an ordinary shape, made up by chance, and what may come of it.
#pragma once

#include "Families.h"

#include <optional>

using Measure = std::function<double(const Shape& shape)>;

// What a dimension says: the length or radius of a side, or how far two are apart.
struct ShapeSize
{
    size_t side, other; // the same: its own size

    double Of(const Shape& shape) const;
};

struct ShapeChange
{
    Shape drawn;
    std::vector<ShapeSize> held{}; // these have dimensions already, and stay
    ShapeSize changed{};
    std::optional<double> value{}; // the new one; without it the two sides get equal
    bool isAtOnce = false;         // its dimension comes with that, and nobody goes back
    // Of the same family: they are as the user wants it, each by a change of another one of its sizes.
    std::vector<Shape> members{};

    // What is the same in all of these has to stay.
    bool Keeps(const Measure& measure) const;
};

// Falls the same for the same family and seed, whichever others there are.
ShapeChange MakeUpChange(const ShapeFamily& family, uint32_t seed);
