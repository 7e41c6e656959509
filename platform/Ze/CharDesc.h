// The symbols of geometric tolerances and notes, as drawings know them.
#pragma once

#include "Windows/Drawing/Gdi.h"

#include <string>

// Describes one symbol by its type, group, bitmap and description, and answers for a bare type
// which text and which group it has. The two static functions need no object, while LoadBitmap
// works on the module and the bitmap id stored in one.
class WIxCharDesc
{
public:
    // The order matters: GetGroup compares these numbers to recognize tolerances, from Angularity
    // to OrientationPlane. Moving an enumerator across these bounds changes its group.
    enum ECharType : uint32_t
    {
        Degree = 1,
        Diameter,
        Square,
        AllAround,
        AllOver,
        Between,
        // Set explicitly, which leaves 7 unused: Between is 6. The numbers after it count on from
        // 8.
        PlusMinus = 8,
        CenterLine,
        LessOrEqual,
        GreaterOrEqual,
        StatisticalTolerance,
        Times,
        DimensionOrigin,
        Micro,
        ArcLength,
        Slope,
        Counterbore,
        Countersink,
        Depth,
        Angularity,
        ConicalTaper,
        FreeState,
        ProjectedZone,
        MaximumMaterial,
        Spotface,
        ContinuousFeature,
        TangentPlane,
        Circularity,
        CircularRunout,
        TotalRunout,
        Straightness,
        Symmetry,
        RegardlessOfSize,
        SurfaceProfile,
        IntersectionPlane,
        LineProfile,
        Parallelism,
        Cylindricity,
        Concentricity,
        Position,
        Perpendicularity,
        Flatness,
        CollectionPlane,
        DirectionFeature,
        FilledCircularRunout,
        FilledTotalRunout,
        ControlledRadius,
        LeastMaterial,
        OrientationPlane,
        CombinedZone,
        SeparateZones,
        OffsetZone,
        LinearOffsetZone,
        AngularOffsetZone,
        UnitedFeature,
        Simultaneous,
        CommonTolerance,
        MinorDiameter,
        MajorDiameter,
        PitchDiameter,
        AnyCrossSection,
        AnyLongitudinalSection,
        SpecificCrossSection,
        TwoPointSize,
        SphericalSize,
        LeastSquaresSize,
        InscribedSize,
        CircumscribedSize,
        CircumferenceDiameter,
        AreaDiameter,
        VolumeDiameter,
        MaximumRankSize,
        MinimumRankSize,
        AverageSize,
        MedianSize,
        MidRangeSize,
        SizeRange,
        Translation,
        UnequallyDisposed,
        Independency,
        Reciprocity,
        Envelope,
        MedianFeature,
        MinimaxFeature,
        LeastSquaresFeature,
        CircumscribedFeature,
        InscribedFeature,
        Alpha,
        Beta,
        Lambda,
        Pi,
        Delta,
        Sigma,
        Omega,
        Infinity,
        SphericalDiameter,
    };
    // GetGroup sorts types into the first three. It does not return Common, so that group has to
    // be assigned by other means.
    enum EGroupType : uint32_t
    {
        Tolerances = 1,
        Modifiers = 2,
        Further = 3,
        Common = 4,
    };

    // How it stands in texts: as its character, or as letters and signs that read the same.
    static std::wstring GetText(ECharType type);
    static EGroupType GetGroup(ECharType type);

    HBITMAP LoadBitmap() const { return LoadBitmapW(module, bitmapId); } // the caller's; null when there is none

    // These members have no default values. Whoever makes a description fills them in, and module
    // and bitmapId must be set before LoadBitmap is called.
    ECharType type;
    EGroupType group;
    HMODULE module; // that has the bitmap
    UINT bitmapId;
    std::wstring description;
};
