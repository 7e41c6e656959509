// The filter item that admits the loops that bound the faces of parts.
#pragma once

#include "Scene/Part/BodyEntityFilter.h"

class QIxLoopFilter : public QIxBodyEntityFilter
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

    using QIxBodyEntityFilter::Qualify;
    bool Qualify(const SmartPtr<VOxSelection>& selection) override;
};
