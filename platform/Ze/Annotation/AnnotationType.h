// The kinds of annotations, by the numbers that browser, selections and drags know them by.
#pragma once

enum class ZEx3daType : int
{
    None = 0,
    LinearDimension = 1,
    AngularDimension = 2,
    DiameterDimension = 3,
    RadiusDimension = 4,
    ToleranceFrame = 5,
    SurfaceTexture = 6,
    SymbolOfWeld = 7, // that belongs to a weld
    DatumIdentifier = 8,
    LeaderText = 9,
    HoleNote = 10,
    GeneralNote = 14,
    ThreadNote = 15,
    Composite = 16,
    DatumTarget = 17,
    PlainWeldSymbol = 18,
};
