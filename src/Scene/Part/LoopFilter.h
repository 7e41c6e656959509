// The filter item that admits the loops that bound the faces of parts.
#pragma once

#include "QvSrv/Selection/Part/LoopSelection.h"
#include "Scene/Part/BodyEntityFilter.h"

class QIxLoopFilter : public QIxBodyEntityFilterFor<QIxLoopSelection>
{
public:
    enum ESubType : uint32_t
    {
        OfPlane = 0x1,
        OfCylinder = 0x2,
        OfOtherFace = 0x4,
        OfAnyFace = 0x7,
        ExceptSolidBodies = 0x8,
        SurfaceBodies = 0x10,
        CompositeBodies = 0x20, // admitted with the surface bodies
    };

    explicit QIxLoopFilter(uint32_t subtypes = OfAnyFace);

protected:
    bool Admits(const QIxLoopSelection& selection) override;
};
