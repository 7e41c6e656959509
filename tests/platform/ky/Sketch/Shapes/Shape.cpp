/*
 * Builds shapes as flat lists of sides. Box goes through Section, and Section, Slot and Sheet
 * describe a path of steps that Ring turns into a closed outline; Circle makes its single side
 * directly. Ring is where arcs get their one direction, counterclockwise, whichever way the path
 * runs.
 */
#include "Shape.h"

#include <cmath>
#include <numbers>
#include <stdexcept>

Shape operator+(Shape shape, const Shape& other)
{
    // The sides of the first shape keep their indices. Nothing is cut: a hole is just another ring
    // in the list.
    shape.insert(shape.end(), other.begin(), other.end());
    return shape;
}

Shape Circle(double x, double y, double radius)
{
    const PkGePoint2d right{x + radius, y};
    return {{Side::Circle, right, right, {x, y}}};
}

Shape Box(double x, double y, double width, double height)
{
    // Three lengths are enough, as Ring adds the fourth side.
    return Section({width, height, -width}, {x, y});
}

// The length is between the centres of the round ends: 6 with radius 1 is 8 from tip to tip.
Shape Slot(double x, double y, double length, double radius)
{
    return Ring({To(x, y - radius), To(x + length, y - radius), Left({x + length, y + radius}, {x + length, y}),
                 To(x, y + radius), Left({x, y - radius}, {x, y})});
}

Shape Section(const std::vector<double>& lengths, const PkGePoint2d& start)
{
    std::vector<Step> steps{{start}};
    PkGePoint2d at = start;
    for (size_t i = 0; i < lengths.size(); ++i) {
        (i % 2 == 0 ? at.x : at.y) += lengths[i];
        steps.push_back({at});
    }
    return Ring(steps);
}

Shape Ring(std::vector<Step> steps)
{
    Shape shape;
    PkGePoint2d at = steps.front().place;
    // The first step is only a starting place, so a path that doesn't return to it gets a straight
    // closing side.
    if (steps.back().place.distanceTo(at) > 1e-9)
        steps.push_back({at});
    for (auto step = steps.begin() + 1; step != steps.end(); ++step) {
        // A clockwise arc is stored with its ends swapped; the path itself goes on from
        // step->place.
        const PkGePoint2d from = step->turn < 0 ? step->place : at, to = step->turn < 0 ? at : step->place;
        if (step->turn != 0 && std::abs(step->center.distanceTo(from) - step->center.distanceTo(to)) > 1e-6)
            throw std::logic_error("the centre of an arc isn't as far from its start as from its end");
        if (step->turn == 0)
            shape.push_back({Side::Line, from, to, from + (to - from) * 0.5});
        else
            shape.push_back({Side::Arc, from, to, step->center});
        at = step->place;
    }
    return shape;
}

Shape Sheet(double thickness, double heading, double length, const std::vector<Bend>& bends)
{
    double angle = heading * std::numbers::pi / 180;
    std::vector<Step> right, left; // both sides of the strip, in its direction
    const auto across = [&](double distance) { return PkGeVector2d{-std::sin(angle), std::cos(angle)} * distance; };
    const auto go = [&](const Step& step) {
        right.push_back(step);
        left.push_back({step.place + across(thickness), step.center, step.turn});
    };
    const auto goStraight = [&](double distance) {
        go({right.back().place + PkGeVector2d{std::cos(angle), std::sin(angle)} * distance});
    };
    go({});
    goStraight(length);
    for (const Bend& bend : bends) {
        // The radius is that of the inner face: with thickness 0.2 and radius 0.5, a left bend
        // gives the right side 0.7 and the left side 0.5.
        const double toCenter = bend.degrees > 0 ? thickness + bend.radius : -bend.radius;
        const PkGePoint2d center = right.back().place + across(toCenter);
        // The centre needs the old heading and the end of the arc the new one, so the angle
        // changes between them.
        angle += bend.degrees * std::numbers::pi / 180;
        go({center + across(-toCenter), center, bend.degrees > 0 ? 1 : -1});
        goStraight(bend.length);
    }
    right.push_back({left.back().place});
    // Going back, the arc to place i - 1 is the one that led to i, with its turn reversed.
    for (size_t i = left.size() - 1; i > 0; --i)
        right.push_back({left[i - 1].place, left[i].center, -left[i].turn});
    return Ring(right);
}
