// Where something lies on a face or an edge of a part, so that it stays there: as its relative place in the box around
// that, as the step that made it has made it. What other steps cut off, cover or join changes nothing, and when that
// step itself changes, the place goes along. On a body that was taken over from elsewhere, places stay as they are.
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

    PkGePoint3d GetPlace(const PkGePoint3d& point) const; // from 0 at the one end to 1 at the other, along each axis
    PkGePoint3d GetPoint(const PkGePoint3d& place) const;
    // On what its step has left; the point itself when it is there.
    PkGePoint3d GetNearest(const PkGePoint3d& point) const;

    // Two corners of the box around a piece of it, and whether another one has its middle in there.
    std::vector<PkGePoint3d> GetCorners(const VYxENTITY& piece) const;
    bool IsWithin(const std::vector<PkGePoint3d>& corners, const VYxENTITY& piece) const;
    // What there is now of the piece that had them: when none is within, the nearest.
    std::vector<VYxENTITY> FindWithin(const std::vector<PkGePoint3d>& corners,
                                      const std::vector<VYxENTITY>& pieces) const;

    // Of the pieces into which it was cut the one at the point, or else the nearest.
    static VYxENTITY FindPiece(const KYxBody& body, const _GeomId& name, const PkGePoint3d& point);

private:
    BBox m_box;  // with what other steps have covered of it
    BBox m_left; // empty: any point is right
};
