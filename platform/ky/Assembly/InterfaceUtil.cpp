#include "ky/Assembly/InterfaceUtil.h"

#include "JAx/Message.h"
#include "Vy-Qoj/GeRep.h"
#include "WyKernel/UnitSystem.h"
#include "ky/Resources.h"

uint32_t KYxInterfaceUtil::GetGeometryKinds(EConstraintType type)
{
    switch (type) {
    case Mate:
    case Flush:
        return Point | Line | Circle | Plane | Cylinder | Cone | Sphere;
    case Angle:
        return Line | Plane;
    case Tangent:
        return Plane | Cylinder | Cone | Sphere | Torus | OtherSurface;
    case Insert:
        return Circle;
    case Rotation:
    case RotationTranslation:
    case Translation:
        return Line | Circle | Cylinder | Cone | Torus; // what has an axis
    default:
        return 0;
    }
}

uint32_t KYxInterfaceUtil::GetGeometryKind(const PkGeEntity3d& geometry)
{
    if (dynamic_cast<const PkGePosition3d*>(&geometry))
        return Point;
    if (dynamic_cast<const PkGeLinearEnt3d*>(&geometry))
        return Line;
    if (dynamic_cast<const PkGeCircArc3d*>(&geometry))
        return Circle;
    if (dynamic_cast<const PkGePlanarEnt*>(&geometry))
        return Plane;
    const auto* surface = dynamic_cast<const VYxSurface*>(&geometry);
    if (!surface)
        return 0;
    switch (surface->GetEquation().kind) {
    case vyx::SurfaceEquation::Kind::Cylinder:
        return Cylinder;
    case vyx::SurfaceEquation::Kind::Cone:
        return Cone;
    case vyx::SurfaceEquation::Kind::Sphere:
        return Sphere;
    case vyx::SurfaceEquation::Kind::Torus:
        return Torus;
    default:
        return OtherSurface;
    }
}

KYxAssyTypes::KYxAssyConstrType KYxInterfaceUtil::ToConstraintType(EConstraintType type)
{
    return type <= Flush ? KYxAssyTypes::Mate : static_cast<KYxAssyTypes::KYxAssyConstrType>(type + 1);
}

KYxInterfaceUtil::EConstraintType KYxInterfaceUtil::FromConstraintType(KYxAssyTypes::KYxAssyConstrType type,
                                                                       bool isOpposed)
{
    if (type == KYxAssyTypes::Mate)
        return isOpposed ? Mate : Flush;
    return type <= KYxAssyTypes::TranslationTranslation ? static_cast<EConstraintType>(type - 1) : Any;
}

KYxUnitComplex KYxInterfaceUtil::GetUnit(EConstraintType type, const KYxUnitSystem& system)
{
    if (type == Angle)
        return system.Angle();
    return type == Rotation || type == Translation ? KYxUnitComplex(KYxUnitSimple::Constant) : system.Length();
}

std::wstring KYxInterfaceUtil::GetTypeName(EConstraintType type)
{
    static constexpr uint32_t kNames[]{MSG_KY_MATE,
                                       MSG_KY_FLUSH,
                                       MSG_KY_ANGLE,
                                       MSG_KY_TANGENT,
                                       MSG_KY_INSERT,
                                       MSG_KY_ROTATION,
                                       MSG_KY_ROTATION_TRANSLATION,
                                       MSG_KY_TRANSLATION,
                                       MSG_KY_COMPOSITE};
    return type <= Composite ? JAx::LoadJAxMessage(kNames[type]) : std::wstring();
}
