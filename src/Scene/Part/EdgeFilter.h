// Filter items that admit the edges of parts, and points on them.
#pragma once

#include "QvSrv/Selection/Part/EdgeSelection.h"
#include "Scene/Part/BodyEntityFilter.h"

class QIxEdgeFilter : public QIxBodyEntityFilterFor<QIxEdgeSelection>
{
public:
    enum ESubType : uint32_t
    {
        Line = 0x1,
        Ellipse = 0x2, // circles too
        OtherCurve = 0x4,
        AnyCurve = 0x7,
        ExceptSolidBodies = 0x8,
        SurfaceBodies = 0x10,
        ExceptWireBodies = 0x20,
        SurfaceBodiesAmongOthers = 0x40, // where a part has several bodies
    };

    explicit QIxEdgeFilter(uint32_t subtypes = AnyCurve);

protected:
    bool Admits(const QIxEdgeSelection& selection) override;
};

// The same for what is picked in a view that shows only a part of the scene.
class QIxViewTypeEdgeFilter : public QIxEdgeFilter
{
public:
    explicit QIxViewTypeEdgeFilter(uint32_t subtypes = AnyCurve);
};

class QIxEdgeMidpointFilter : public QIxBodyEntityFilterFor<QIxEdgeMidpointSelection>
{
public:
    enum ESubType : uint32_t
    {
        Line = 0x1,
        Circle = 0x2,
        Ellipse = 0x4,
        OtherCurve = 0x8,
        ExceptSolidBodies = 0x10,
        SurfaceBodies = 0x20,
        ExceptWireBodies = 0x40,
        BodiesAmongOthers = 0x80, // where a part has several bodies
    };

    explicit QIxEdgeMidpointFilter(uint32_t subtypes = 0);

protected:
    bool Admits(const QIxEdgeMidpointSelection& selection) override;
};

// Admits any point of an edge.
class QIxEdgePointFilter : public QIxBodyEntityFilterFor<QIxEdgePointSelection>
{
public:
    enum ESubType : uint32_t
    {
        ExceptSolidBodies = 0x1,
        SurfaceBodies = 0x2,
        ExceptWireBodies = 0x4,
        SurfaceBodiesAmongOthers = 0x8, // where a part has several bodies
    };

    explicit QIxEdgePointFilter(uint32_t subtypes = 0);

protected:
    bool Admits(const QIxEdgePointSelection& selection) override;
};
