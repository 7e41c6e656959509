// Where something lies on a face or an edge of a part, so that it stays there: as its relative place in the box around
// that, as the step that made it has left it. What later steps cut off or join changes nothing, and when that step
// itself changes, the place goes along. On a body that was taken over from elsewhere, places stay as they are.
#pragma once

#include "Vy-Qoj/Entity.h"
#include "pkge232/BBox.h"

class KYxBody;

class KYxPlaceOnFace
{
public:
    // The body may be any of the part.
    KYxPlaceOnFace(const KYxBody& body, const _GeomId& name);

    PkGePoint3d GetPlace(const PkGePoint3d& point) const; // from 0 at the one end to 1 at the other, along each axis
    PkGePoint3d GetPoint(const PkGePoint3d& place) const;
    PkGePoint3d GetNearest(const PkGePoint3d& point) const; // the point itself when it lies within

    // Of the pieces into which it was cut the one at the point, or else the nearest.
    static VYxENTITY FindPiece(const KYxBody& body, const _GeomId& name, const PkGePoint3d& point);

private:
    BBox m_box;
    bool m_isKnown = true; // otherwise any point is right
};
