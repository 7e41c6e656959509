#include "ky/Assembly/AssyBody.h"

#include <numbers>

PkGeMatrix3d KYxAssyBody::FindTurn(const PkGePoint3d& grip, const PkGeVector3d& now, const PkGeVector3d& wanted) const
{
    constexpr double kNearlyOver = -0.99; // what was placed by others is never exactly opposite
    if (now.normal().dotProduct(wanted.normal()) > kNearlyOver)
        return now.rotateTo(wanted);
    PkGeMatrix3d over;
    over.setToRotation(std::numbers::pi, FindLengthAcross(now, grip));
    return (over * now).rotateTo(wanted) * over;
}

// The one of its own axes along which it lies, seen from the grip. Where that is in its middle, the longest one.
PkGeVector3d KYxAssyBody::FindLengthAcross(const PkGeVector3d& direction, const PkGePoint3d& grip) const
{
    constexpr double kOfSize = 0.2; // beside where it lies its size counts little: a sign goes on hanging from its edge
    BBox box = bounds;
    if (box.IsEmpty()) // it has only work features
        box.Extend(PkGePoint3d());
    const PkGeMatrix3d toOwn = position.inverse();
    const PkGeVector3d normal = (toOwn * direction).normal(), toMiddle = box.Center() - toOwn * grip;
    PkGeVector3d longest = normal.perpVector();
    double most = 1e-6; // a point has no length
    for (const PkGeVector3d& axis : {PkGeVector3d::kXAxis, PkGeVector3d::kYAxis, PkGeVector3d::kZAxis}) {
        const PkGeVector3d across = axis - normal * normal.dotProduct(axis);
        const double length = std::abs(across.dotProduct(toMiddle)) +
                              kOfSize * across.length() * (box.Max() - box.Min()).dotProduct(axis) / 2;
        if (length > most) {
            most = length;
            longest = across.normal();
        }
    }
    return position * longest;
}
