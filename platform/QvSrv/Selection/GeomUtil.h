// Selections of the points that a picked edge has, and what is said of picks that hold components.
#pragma once

#include "QvSrv/Selection/Part/VertexSelection.h"

class QVxGeomUtil
{
public:
    // To what the angle between two planes or edges is measured, and how the directions of mated edges look.
    enum class EAngleSolution
    {
        Directed = 0,
        Undirected = 1,
        ExplicitReference = 2,
    };
    enum class MateDirection
    {
        Undirected = 0,
        Opposed = 1,
        Aligned = 2,
    };

    // Null for an edge that has none.
    static SmartPtr<QIxEdgeMidpointSelection> MakeMidpointSelection(const SmartPtr<QIxEdgeSelection>& edge);
    static SmartPtr<QIxVertexSelection> MakeVertexSelection(const SmartPtr<QIxEdgeSelection>& edge); // next to the pick
};
