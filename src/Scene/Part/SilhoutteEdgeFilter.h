// The filter item that admits the silhouettes of curved faces.
#pragma once

#include "QvSrv/Selection/Part/SilhoutteEdgeSelection.h"
#include "Scene/Part/BodyEntityFilter.h"

class QIxSilhoutteEdgeFilter : public QIxBodyEntityFilterFor<QIxSilhoutteEdgeSelection>
{
public:
    enum ESubType : uint32_t
    {
        Lines = 0x1, // either admits both
        Curves = 0x2,
        AnyCurve = 0x3,
        ExceptSolidBodies = 0x4,
        SurfaceBodies = 0x8,
        CompositeBodies = 0x10, // admitted with the surface bodies
    };

    explicit QIxSilhoutteEdgeFilter(uint32_t subtypes = AnyCurve);

protected:
    bool Admits(const QIxSilhoutteEdgeSelection& selection) override;
};
