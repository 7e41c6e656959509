// What a constraint wants of two pieces of geometry. It knows no components, so that places can be tried.
#pragma once

#include "ky/Assembly/AssyGeometry.h"

#include <limits>

struct KYxAssyRule
{
    enum class Kind : uint8_t
    {
        Mate,  // holds a distance
        Angle, // between their directions
        TangentOutside,
        TangentInside,
        Insert, // on one axis, with a distance along it
    };
    enum class Facing : uint8_t
    {
        Either, // whichever is nearer
        Same,
        Opposed, // only planes and circles do; an axis is the same from both ends
    };

    Kind kind = Kind::Mate;
    Facing facing = Facing::Either;
    // Between these the value is free.
    double least = -std::numeric_limits<double>::infinity();
    double most = std::numeric_limits<double>::infinity();

    // What a constraint wants that comes of two interfaces, but for its value.
    static KYxAssyRule OfInterfaces(KYxInterfaceUtil::EConstraintType type, bool isSecondSolution);
    static bool CanHold(Kind kind, const KYxAssyGeometry& first, const KYxAssyGeometry& second);
    double Measure(const KYxAssyGeometry& first, const KYxAssyGeometry& second) const;
    // The place next to its own where the second one keeps the rule.
    KYxAssyGeometry FindPlace(const KYxAssyGeometry& first, const KYxAssyGeometry& second) const;
    // Whether one of them can't move that way without the other.
    bool HoldsAlong(const PkGeVector3d& way, const KYxAssyGeometry& first, const KYxAssyGeometry& second) const;
    // About what the second direction has turned from the first one, seen so that its angle is the wanted one. Nothing
    // when they are parallel.
    PkGeVector3d FindTurn(const KYxAssyGeometry& first, const KYxAssyGeometry& second) const;
    // Where an axis or a point is, seen from another. Nothing for planes, and where both are at one place.
    PkGeVector3d FindSide(const KYxAssyGeometry& first, const KYxAssyGeometry& second) const;

private:
    struct Gap;

    Gap FindGap(const KYxAssyGeometry& first, const KYxAssyGeometry& second) const;
    PkGeVector3d FindDirection(const KYxAssyGeometry& first, const KYxAssyGeometry& second) const;
    double MeasureAngle(const KYxAssyGeometry& first, const KYxAssyGeometry& second) const;
    double FindWanted(double measured) const;
};
