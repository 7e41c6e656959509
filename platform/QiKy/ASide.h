// Which side of a sheet-metal part is the one that matters: a face, and the side opposite to it.
#pragma once

#include "ky/Part/MatchedGeometry.h"

class ZUxASideConstraint : public KYxNode
{
    TQU_META(ZUxASideConstraint)

public:
    ZUxASideConstraint();
    static TQuRef<ZUxASideConstraint> Create(const TQuRef<KYxMatchedFace>& face);

    TQuRef<KYxMatchedFace> GetFace() const; // empty when it was deleted
    std::vector<VYxFACE> GetFaces() const;  // as they are now
};

// The other side of the sheet, found from a face.
class ZUxOppositeFace : public KYxNode
{
    TQU_META(ZUxOppositeFace)

public:
    ZUxOppositeFace();
    static TQuRef<ZUxOppositeFace> Create(const TQuRef<KYxMatchedFace>& face);
};
