// How a triad looks and what it shows while it is dragged. Each command chooses its own.
#pragma once

#include <cstdint>

namespace QVxTriadDisplayFlag {
enum : uint32_t
{
    ShortArrows = 0x1,
    RotationArrow = 0x2,      // at the end of the arc, also while nothing is dragged
    AngleArc = 0x4,           // the rotation sphere shows its angle as an arc with an arrowhead
    Displacement = 0x8,       // arrows show how far the triad was moved
    Ruler = 0x10,             // beside the dragged arrow, with Displacement
    RotationSector = 0x20,    // grips of rotations may have one
    MirrorNegativeArc = 0x40, // of the angle
    DimOthers = 0x80,         // while one part is dragged
    FadeWhileDragging = 0x100,
    Grips = 0x200,
    GripsMoveInwards = 0x400, // where there is no grip to scale with
    HideEdgeOn = 0x800,
    ActiveRotationArrow = 0x1000, // while the angle isn't 0, or is being changed
    PivotWithArrow = 0x2000,
    NoPivot = 0x4000,
    InPlaceEditing = 0x8000,
    InPlaceRotation = 0x10000,
    PlanesAsBalls = 0x20000,
};
} // namespace QVxTriadDisplayFlag
