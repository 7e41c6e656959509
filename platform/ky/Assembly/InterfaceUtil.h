// What is said of the interfaces of components: by them a component knows how it wants to be assembled.
#pragma once

#include "WyKernel/Unit.h"
#include "ky/Assembly/AssyTypes.h"

class KYxUnitSystem;
class PkGeEntity3d;

struct KYxInterfaceUtil
{
    enum EConstraintType : uint32_t // how an interface holds the component; files hold the codes
    {
        Mate = 0,
        Flush = 1, // a mate whose planes look the same way
        Angle = 2,
        Tangent = 3,
        Insert = 4,
        Rotation = 5,
        RotationTranslation = 6,
        Translation = 7,
        Composite = 8, // by several interfaces at once
        Any = 10,      // what a filter admits
    };
    friend constexpr EConstraintType TQuLast(EConstraintType) { return Any; }

    // What is picked for an interface.
    enum EGeometryKind : uint32_t
    {
        Point = 0x1,
        Line = 0x2,
        Circle = 0x4,
        Plane = 0x8,
        Cylinder = 0x10000,
        Cone = 0x20000,
        Sphere = 0x40000,
        Torus = 0x80000,
        OtherSurface = 0x100000,
    };
    static bool Holds(EConstraintType type) { return type <= Insert; } // motions and composites hold no component
    static uint32_t GetGeometryKinds(EConstraintType type);            // that the type takes
    static uint32_t GetGeometryKind(const PkGeEntity3d& geometry);     // 0 for what no type takes

    // A constraint that comes of such an interface is of this type.
    static KYxAssyTypes::KYxAssyConstrType ToConstraintType(EConstraintType type);
    static EConstraintType FromConstraintType(KYxAssyTypes::KYxAssyConstrType type, bool isOpposed);

    static KYxUnitComplex GetUnit(EConstraintType type, const KYxUnitSystem& system); // of its value
    static std::wstring GetTypeName(EConstraintType type);
};
