// Filter items that admit the vertices of parts.
#pragma once

#include "QvSrv/Selection/Part/VertexSelection.h"
#include "Scene/Part/BodyEntityFilter.h"

class QIxVertexFilter : public QIxBodyEntityFilterFor<QIxVertexSelection>
{
public:
    enum ESubType : uint32_t
    {
        ExceptSolidBodies = 0x1,
        SurfaceBodies = 0x2,
        ExceptWireBodies = 0x4,
        SurfaceBodiesAmongOthers = 0x8, // where a part has several bodies
    };

    explicit QIxVertexFilter(uint32_t subtypes = 0);

protected:
    bool Admits(const QIxVertexSelection& selection) override;
};

// The same for what is picked in a view that shows only a part of the scene.
class QIxViewTypeVertexFilter : public QIxVertexFilter
{
public:
    explicit QIxViewTypeVertexFilter(uint32_t subtypes = 0);
};
