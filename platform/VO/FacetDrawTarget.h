// Draws surfaces with the edges of their triangles.
#pragma once

#include "Jo/DrawTargetSurrogate.h"

// Passes triangles on as they are and then outlines them in black, one closed line for each three
// corners.
class VOxFacetDrawTarget : public JOxDrawTargetSurrogate
{
public:
    void DrawTriangles(const JOxTriangles& triangles) override
    {
        JOxDrawTargetSurrogate::DrawTriangles(triangles);
        Push(0, 0);
        SetColor({0, 0, 0, 1});
        SetLineStyle({JOxLineStyle::kSolid, 1});
        // Edges lie in the same plane as their surface, so they need a higher priority to be seen;
        // Pop restores it.
        SetDepthPriority(GetDepthPriority() + 1);
        for (size_t i = 0; i + 2 < triangles.corners.size(); i += 3) {
            const auto point = [&](size_t corner) { return triangles.points[triangles.corners[i + corner]]; };
            const PkGePoint3d outline[] = {point(0), point(1), point(2), point(0)};
            DrawPolyline(outline);
        }
        Pop(0);
    }
};
