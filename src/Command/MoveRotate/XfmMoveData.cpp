#include "Command/MoveRotate/XfmMoveData.h"

#include "WyKernel/UnitUtil.h"

using T = WAxTriadTypes;

namespace {

const PkGeVector3d& GetUnitVector(T::EAxisType axis)
{
    return axis == T::XAxis ? PkGeVector3d::kXAxis : axis == T::YAxis ? PkGeVector3d::kYAxis : PkGeVector3d::kZAxis;
}

PkGeMatrix3d MoveBy(const PkGeMatrix3d& transform, const PkGeVector3d& offset)
{
    PkGeMatrix3d moved = transform;
    return moved.setTranslation(transform.translation() + offset);
}

KYxUnitSystem GetSystem(const TQuRef<KYxUnitManager>& units)
{
    return units ? units->System() : KYxUnitSystem();
}

std::wstring MakeZeroLengthText(const TQuRef<KYxUnitManager>& units)
{
    const KYxUnitSimple length = GetSystem(units).Length();
    const bool isMillimetre = length.Code() == KYxUnitSimple::Metre && std::abs(length.Factor() * 1000) < 1.001;
    if (isMillimetre)
        return KYxUnitUtil::Format(KYxUnitContext(units), 0, 0.001, KYxUnitUtil::Metres, true, 0);
    if (length.Code() == KYxUnitSimple::Inch)
        return KYxUnitUtil::Format(KYxUnitContext(units), 0, 1, KYxUnitUtil::Inches, true, 0);
    return L"0";
}

std::wstring MakeZeroAngleText(const TQuRef<KYxUnitManager>& units)
{
    const KYxUnitSimple::ECode angle = GetSystem(units).Angle().Code();
    if (angle == KYxUnitSimple::Radian)
        return KYxUnitUtil::Format(KYxUnitContext(units), 0, 1, KYxUnitUtil::Radians, true, 0);
    if (angle == KYxUnitSimple::Degree)
        return KYxUnitUtil::Format(KYxUnitContext(units), 0, 1, KYxUnitUtil::Degrees, true, 0);
    return L"0";
}

} // namespace

QVx3dXfmMoveData::QVx3dXfmMoveData(const TQuRef<KYxUnitManager>& units)
    : unitManager(units), lengthUnit(GetSystem(units).Length()), angleUnit(GetSystem(units).Angle()),
      zeroLengthText(MakeZeroLengthText(units)), zeroAngleText(MakeZeroAngleText(units))
{
}

TQuRef<KYxFragment> QVx3dXfmMoveData::GetFragment() const
{
    return model ? model->GetFragment() : nullptr;
}

void QVx3dXfmMoveData::Accept()
{
    baseTriadXform = pendingTriadXform;
    if (!moveTriadOnly || forceObjectAccept)
        baseObjectXform = pendingObjectXform;
}

void QVx3dXfmMoveData::Revert()
{
    pendingTriadXform = baseTriadXform;
    pendingObjectXform = baseObjectXform;
}

// --- Moving ----------------------------------------------------------------------------------------------------------

void QVx3dXfmMoveData::ClearOffsets()
{
    offsetX = offsetY = offsetZ = angle = 0;
}

void QVx3dXfmMoveData::SetFreeOffset(double x, double y, double z)
{
    offsetX = x, offsetY = y, offsetZ = z;
    ApplyOffsets(false);
}

void QVx3dXfmMoveData::SetPlanarOffset(double a, double b, EHotZone plane)
{
    if (plane == T::PlaneYZ)
        offsetX = 0, offsetY = a, offsetZ = b;
    else if (plane == T::PlaneXZ)
        offsetX = b, offsetY = 0, offsetZ = a;
    else if (plane == T::PlaneXY)
        offsetX = a, offsetY = b, offsetZ = 0;
    ApplyOffsets(true);
}

void QVx3dXfmMoveData::SetAxialOffset(double distance, EHotZone arrow)
{
    if (arrow & T::kAxialDrags) {
        offsetX = arrow == T::DragX ? distance : 0;
        offsetY = arrow == T::DragY ? distance : 0;
        offsetZ = arrow == T::DragZ ? distance : 0;
    }
    ApplyOffsets(true);
}

void QVx3dXfmMoveData::ApplyOffsets(bool inTriadFrame)
{
    const PkGeVector3d offset{offsetX, offsetY, offsetZ};
    MoveTriadBy(inTriadFrame ? baseTriadXform * offset : offset);
}

void QVx3dXfmMoveData::MoveTriadBy(const PkGeVector3d& offset)
{
    pendingTriadXform = MoveBy(baseTriadXform, offset);
    if (!moveTriadOnly)
        pendingObjectXform = MoveBy(baseObjectXform, offset);
}

void QVx3dXfmMoveData::SetTypedComponent(double value, EAxisType axis)
{
    if (redefineMode) {
        PkGeVector3d origin = pendingTriadXform.translation();
        (axis == T::XAxis ? origin.x : axis == T::YAxis ? origin.y : origin.z) = value;
        pendingTriadXform.setTranslation(origin);
        if (!moveTriadOnly)
            pendingObjectXform = MoveBy(baseObjectXform, origin - baseTriadXform.translation());
        return;
    }
    (axis == T::XAxis ? offsetX : axis == T::YAxis ? offsetY : offsetZ) = value;
    ApplyOffsets(true);
}

// --- Turning ---------------------------------------------------------------------------------------------------------

void QVx3dXfmMoveData::SetRotation(double newAngle, EAxisType axis)
{
    angle = newAngle;
    const PkGeVector3d& ownAxis = GetUnitVector(axis);
    pendingTriadXform = baseTriadXform * PkGeMatrix3d().setToRotation(angle, ownAxis);
    if (moveTriadOnly)
        return;
    if (baseObjectXform.isEqualTo(baseTriadXform)) { // and stays so, however often it is turned
        pendingObjectXform = pendingTriadXform;
        return;
    }
    const PkGePoint3d center = PkGePoint3d::kOrigin + baseTriadXform.translation();
    pendingObjectXform = PkGeMatrix3d().setToRotation(angle, baseTriadXform * ownAxis, center) * baseObjectXform;
}
