// How a point of the scene is marked.
#pragma once

struct VOxMarkerStyle
{
    enum EMarkerStyle : int
    {
        Vertex = 1,
        Snapped = 3,   // a point that the model has: the end or the middle of an edge
        Free = 8,      // any other point of an edge or face
        Freeform = 17, // a point of a freeform body
        Measured = 19, // an end of a measurement
    };
};
