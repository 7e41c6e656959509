// Where something lies on a face or an edge of a part, so that it stays there: what other steps cut off, cover or join
// changes nothing. When the step itself changes that made the face, the place goes along, in proportion to the box
// around that. On a body that was taken over from elsewhere, places stay as they are.
#pragma once

#include "Vy-Qoj/Entity.h"
#include "pkge232/BBox.h"

#include <vector>

class KYxBody;

class KYxPlaceOnFace
{
public:
    // The body may be any of the part.
    KYxPlaceOnFace(const KYxBody& body, const _GeomId& name);

    struct Place
    {
        PkGePoint3d relative{}; // from 0 at the one end of the face to 1 at the other, along each axis
        BBox face{};            // as its step has left it
        BBox tools{};           // of the step; empty when it has none

        PkGePoint3d GetPoint() const;

        bool operator==(const Place&) const = default;
    };
    Place GetPlace(const PkGePoint3d& point) const;
    Place Follow(const Place& place) const;                 // as it is now
    PkGePoint3d GetNearest(const PkGePoint3d& point) const; // the point itself when it lies within

    // Of the pieces into which it was cut the one at the point, or else the nearest.
    static VYxENTITY FindPiece(const KYxBody& body, const _GeomId& name, const PkGePoint3d& point);

private:
    BBox m_box, m_tools;
    bool m_isKnown = true; // otherwise any point is right
};

template <class Archive> void TQuFields(Archive& archive, KYxPlaceOnFace::Place& place)
{
    archive(place.relative, place.face, place.tools);
}

namespace kyx {
// Where a piece lies among all those into which its face or edge was cut: the box around it, without end where the
// whole ends. It tells which pieces there are of it now, whatever the cuts have made of its name; when none is left,
// the nearest.
BBox GetPlace(const VYxENTITY& piece, const std::vector<VYxENTITY>& all);
std::vector<VYxENTITY> FindAt(const BBox& place, const std::vector<VYxENTITY>& all);
} // namespace kyx
