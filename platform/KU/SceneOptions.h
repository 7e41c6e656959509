// What a document says of how its scene is shown.
#pragma once

#include "JOData/Color.h"
#include "KU/VisualStyleSettings.h"
#include "pkge232/Geometry3d.h"

#include <cstdint>

// The plane under the model. Its own coordinates have their origin in it, the axes of the model, and Z as its normal.
struct GroundPlaneSetting
{
    enum EResizeType : int32_t
    {
        UserSize = 0,
        Automatic = 1, // lies under the model, and reaches a little further
    };

    PkGePoint3d originPoint;
    PkGePoint3d lowerLeft, upperRight; // in its own coordinates
    double heightOffset = 0;           // of an automatic one from the lowest point of the model
    JOxColor planeColor{0, 0, 0, 0};
    int32_t orientation = 0;
    float planeOpacity = 0;
    double planeRadius = 0;
    double minorGridSize = 0;
    int32_t resizeType = UserSize;
    int32_t majorPerLines = 0; // how many spaces of the minor grid lie between lines of the major one
    int32_t reflectance = 0;   // percent
    int32_t blurAmount = 0;
    double blurFallOff = 0;
    bool usePlaneColor = false;
    bool showGrid = false;
    bool dynamicReduceGrid = true; // lines that would lie too close on the screen are left out

    bool operator==(const GroundPlaneSetting&) const = default;

    template <class Archive> friend void TQuFields(Archive& archive, GroundPlaneSetting& plane)
    {
        archive(plane.originPoint, plane.lowerLeft, plane.upperRight, plane.heightOffset, plane.planeColor.red,
                plane.planeColor.green, plane.planeColor.blue, plane.planeColor.alpha, plane.orientation,
                plane.planeOpacity, plane.planeRadius, plane.minorGridSize, plane.resizeType, plane.majorPerLines,
                plane.reflectance, plane.blurAmount, plane.blurFallOff, plane.usePlaneColor, plane.showGrid,
                plane.dynamicReduceGrid);
    }
};

struct KUxSceneOptions
{
    static constexpr uint32_t kNoRenderingMode = 0xFFFF;

    GroundPlaneSetting groundPlane = GetNewGroundPlane();
    // With what its views begin.
    uint32_t renderingMode = kNoRenderingMode; // a VOxVisualStyle::ERenderingMode; none: as the application says
    int32_t shadowType = 0;                    // a VOxSceneView::EShadowType
    VisualStyleSettings illustration;

    bool HasRenderingMode() const { return renderingMode != kNoRenderingMode; }

    bool operator==(const KUxSceneOptions&) const = default;

    template <class Archive> friend void TQuFields(Archive& archive, KUxSceneOptions& options)
    {
        archive(options.groundPlane, options.renderingMode, options.shadowType, options.illustration);
    }

private:
    static GroundPlaneSetting GetNewGroundPlane() // of documents that say nothing else
    {
        GroundPlaneSetting plane;
        plane.resizeType = GroundPlaneSetting::Automatic;
        plane.minorGridSize = 1;
        plane.majorPerLines = 10;
        plane.showGrid = true;
        plane.planeColor = {0.6f, 0.65f, 0.7f, 0.5f}; // for when the user wants one
        plane.planeOpacity = 0.5f;
        return plane;
    }
};
