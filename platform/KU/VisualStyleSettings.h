// How the illustration style shows the model.
#pragma once

#include "JOData/Color.h"

#include <cstdint>

struct VisualStyleSettings
{
    enum EFaceColors : uint32_t
    {
        OwnColors = 0, // of the faces
        OneColor = 1,
        NoColor = 2, // that of what lies behind the model
    };
    enum EShowEdges : uint32_t // can be combined
    {
        NoEdges = 0,
        Edges = 1,
        HiddenEdges = 2, // those behind faces are dashed
        Outlines = 16,   // of rounded faces
    };

    bool useHandDrawn = false; // the lines look drawn by hand
    uint32_t faceColorType = OneColor;
    JOxColor oneFaceColor{80 / 255.0f, 165 / 255.0f, 210 / 255.0f, 1};
    uint32_t showEdgesType = Edges | Outlines;
    JOxColor oneEdgeColor{0, 0, 0, 1};
    float lineWeight = 1; // pixels

    bool operator==(const VisualStyleSettings&) const = default;

    template <class Archive> friend void TQuFields(Archive& archive, VisualStyleSettings& settings)
    {
        JOxColor &face = settings.oneFaceColor, &edge = settings.oneEdgeColor;
        archive(settings.useHandDrawn, settings.faceColorType, face.red, face.green, face.blue, settings.showEdgesType,
                edge.red, edge.green, edge.blue, settings.lineWeight);
    }
};
