// The solids that welds make.
#pragma once

#include "Fusari/WeldSeam.h"
#include "Vy-Qoj/Modeling.h"

namespace KYxWeldGeometry {
// What lies in the corner of a seam's piece: its legs, and between their ends a flat face, or one that is by so much
// higher in the middle, or lower.
struct Bead
{
    double firstLeg = 0, secondLeg = 0, bulge = 0;

    double GetArea(double angle) const; // of its section; the angle is that between the legs
    // By how much it can be higher or lower without running into the faces.
    double GetLargestBulge(double angle) const;
};
struct BeadPiece
{
    KYxSeamPiece seam;
    Bead bead;
    VYxMaker maker;
};
// Of pieces one behind the other, each with a body of its own. They have nothing in common, and around an outer corner
// they meet; so do the last and the first one when these end there. One is empty when there is no room for it.
std::vector<VYxBODY> Fill(std::span<const BeadPiece> pieces);

// What lies between two parallel faces that look at each other: empty when they don't, or when there is nothing.
struct Gap
{
    PkGeVector3d direction{}; // null: straight across
    bool isFullFirst = false, isFullSecond = false;
    bool ignoresInternalLoops = false;
};
VYxBODY Fill(const KYxWeldFace& first, const KYxWeldFace& second, const Gap& gap, const VYxMaker& maker);
// The longest straight edge of the filling along the face; of several the highest one.
KYxSeamPiece FindLongestEdge(const VYxBODY& filling, const KYxWeldFace& face);

// The ring between a shaft and the bore around it, or the part of it that both have. Empty like that above, and when a
// face has another outline than circles and straight lines along the axis.
struct Ring
{
    VYxBODY filling;
    KYxSeamPiece edge{}; // along the first face, at the end to which the axis goes
    double area = 0;     // of its section
};
Ring FillRing(const KYxWeldFace& first, const KYxWeldFace& second, const Gap& gap, const VYxMaker& maker);
} // namespace KYxWeldGeometry
