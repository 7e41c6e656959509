// Selections of the points that a picked edge has.
#pragma once

#include "QvSrv/Selection/VertexSelection.h"

class QVxGeomUtil
{
public:
    // Null for an edge that has none.
    static SmartPtr<QIxEdgeMidpointSelection> MakeMidpointSelection(const SmartPtr<QIxEdgeSelection>& edge);
    static SmartPtr<QIxVertexSelection> MakeVertexSelection(const SmartPtr<QIxEdgeSelection>& edge); // next to the pick
};
