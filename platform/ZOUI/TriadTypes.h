// The parts of a triad that the user can drag: its hot zones, and what each of them does.
#pragma once

#include <cstdint>

struct WAxTriadTypes
{
    // One bit for each hot zone, so that masks tell which of them a triad has.
    enum EHotZone : uint32_t
    {
        None = 0,
        OriginSphere = 0x1,
        DragX = 0x2,
        DragY = 0x4,
        DragZ = 0x8,
        RotateX = 0x10,
        RotateY = 0x20,
        RotateZ = 0x40,
        PlaneYZ = 0x80,
        PlaneXZ = 0x100,
        PlaneXY = 0x200,
        Scale = 0x2000,
        ScaleX = 0x4000,
        ScaleY = 0x8000,
        ScaleZ = 0x10000,
        ScaleYZ = 0x20000,
        ScaleXZ = 0x40000,
        ScaleXY = 0x80000,
        RotateSphere = 0x800000,
        DragSphere = 0x1000000,
        eFollowEdge = 0x2000000,
        eDragRadius = 0x4000000,
        eFollowEdgesSphere = 0x40000000,
        Custom = 0x80000000,

        // No hot zones, but parts that are drawn, or that lie on one.
        LabelX = 0x400,
        LabelY = 0x800,
        LabelZ = 0x1000,
        LinearTick = 0x100000,
        AngularTick = 0x200000,
        EdgeArc = 0x400000, // drags along Y
        ScaleGuideX = 0x8000000,
        ScaleGuideY = 0x10000000,
        ScaleGuideZ = 0x20000000,
    };

    static constexpr uint32_t kAxialDrags = DragX | DragY | DragZ;
    static constexpr uint32_t kAxialRotations = RotateX | RotateY | RotateZ;
    static constexpr uint32_t kPlanes = PlaneYZ | PlaneXZ | PlaneXY;
    static constexpr uint32_t kLabels = LabelX | LabelY | LabelZ;
    static constexpr uint32_t kTicks = LinearTick | AngularTick;
    static constexpr uint32_t kTranslations = kAxialDrags | DragSphere | eFollowEdge | eDragRadius | eFollowEdgesSphere;
    static constexpr uint32_t kRotations = kAxialRotations | RotateSphere;
    static constexpr uint32_t kScales = Scale | ScaleX | ScaleY | ScaleZ | ScaleYZ | ScaleXZ | ScaleXY;
    static constexpr uint32_t kLinearDrags = kAxialDrags | DragSphere;

    enum EActionType : uint32_t
    {
        NoAction = 0,
        FreeDrag = 1,
        AxialDrag = 2,
        AxialRotate = 4,
        SphereRotate = 8,
        PlanarDrag = 16,
        FollowEdge = 0x20,
        DragRadius = 0x40,
        UniformScale = 0x80,
        AxialScale = 0x100,
        PlanarScale = 0x200,
        CustomAction = 0x800,
    };

    enum EAxisType : uint32_t // of a plane the axis that it doesn't contain
    {
        NoAxis = 0,
        XAxis = 1,
        YAxis = 2,
        ZAxis = 3,
    };

    // What the spheres at the origin do.
    enum EFreeMoveType : uint32_t
    {
        FreeMoveIdle = 0, // the origin sphere can be dragged, the drag sphere can't
        FreeMoving = 1,
        FreeMoveFixed = 2, // the origin sphere can't
        FreeMoveInPlane = 3,
        FreeMoveAlongAxis = 4,
    };

    // Only for a single hot zone; a mask of several has neither.
    static EActionType GetActionType(EHotZone zone);
    static EAxisType GetAxisType(EHotZone zone);
};

// A hot zone with what follows from it.
struct WAxTriadZone
{
    WAxTriadZone(WAxTriadTypes::EHotZone zone = WAxTriadTypes::None)
        : hotZone(zone), action(WAxTriadTypes::GetActionType(zone)), axis(WAxTriadTypes::GetAxisType(zone))
    {
    }

    WAxTriadTypes::EHotZone hotZone;
    WAxTriadTypes::EActionType action;
    WAxTriadTypes::EAxisType axis;
};
