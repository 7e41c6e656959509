// A flat shape, as tests draw and measure it: the lines, arcs and circles of its outlines.
#pragma once

#include "pkge232/Geometry2d.h"

#include <string>
#include <vector>

struct Side
{
    enum EKind
    {
        Line,
        Arc,
        Circle
    };

    EKind kind = Line;
    PkGePoint2d start{}, end{}; // an arc runs counterclockwise; a circle begins and ends on its right
    PkGePoint2d center{};       // of a line its middle
    std::string name{};         // in the model

    PkGeVector2d GetWay() const { return end - start; }
    double GetRadius() const { return center.distanceTo(start); }
    double GetLength() const { return kind == Circle ? 2 * GetRadius() : GetWay().length(); } // of an arc its chord
};

using Shape = std::vector<Side>;

// --- To draw with: places are those of the sketch, in centimetres ----------------------------------------------------

Shape operator+(Shape shape, const Shape& other);

Shape Circle(double x, double y, double radius);
Shape Box(double x, double y, double width, double height);
Shape Slot(double x, double y, double length, double radius); // level, between the centres of its ends

// An outline with only level and upright sides: the first one goes right, the next up, and so on in turn. With a
// negative length they go left or down. The last side isn't named: it leads back to the start.
Shape Section(const std::vector<double>& lengths, const PkGePoint2d& start = {});

// Any outline, from place to place. Where the last step doesn't lead back to the first place, a line does.
struct Step
{
    PkGePoint2d place, center{};
    int turn = 0; // 1: in an arc to the left, -1: to the right
};
Shape Ring(std::vector<Step> steps);

inline Step To(double x, double y)
{
    return {{x, y}};
}
inline Step Left(const PkGePoint2d& place, const PkGePoint2d& center)
{
    return {place, center, 1};
}
inline Step Right(const PkGePoint2d& place, const PkGePoint2d& center)
{
    return {place, center, -1};
}

// A strip of sheet from the origin on, with its thickness to the left of the way.
struct Bend
{
    double degrees; // to the left; negative: to the right
    double radius;  // the inner one
    double length;  // of the straight piece behind it
};
Shape Sheet(double thickness, double heading, double length, const std::vector<Bend>& bends);
