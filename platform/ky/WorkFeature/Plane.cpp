/*
 * Keeps a work plane as a point, a normal and a flag that turns the normal round, and works out
 * the rectangle in which it is shown. GetPlane joins the three, and geometry, extent and
 * description are taken from it, so a flip reaches them all. The rectangle is computed by Fit
 * around the component or, once SetExtent has been called, read from two stored corners. Those are
 * in the plane's own coordinates, which is why Flip has to convert them.
 */
#include "ky/WorkFeature/Plane.h"

#include "ky/Description.h"
#include "ky/Part/Part.h"
#include "tqu/ValueImpl.h"

TQU_META_IMPL(KYxPlane, KYxGeometry3)

namespace {
constexpr double kMargin = 0.1;
}

KYxPlane::KYxPlane() = default;

PkGePlane KYxPlane::GetPlane() const
{
    return PkGePlane(m_origin, m_isFlipped ? -m_normal.Get() : m_normal.Get());
}

std::unique_ptr<PkGeEntity3d> KYxPlane::GetGeometry() const
{
    return std::make_unique<PkGePlane>(GetPlane());
}

bool KYxPlane::SetGeometry(const PkGeEntity3d& geometry)
{
    const auto& plane = static_cast<const PkGePlane&>(geometry);
    // The comparison is with the stored normal, not the flipped one, and the flag isn't written
    // below: a flip outlasts recomputing. False tells the caller that nothing moved.
    if (plane.pointOnPlane() == m_origin && plane.normal() == m_normal)
        return false;
    m_origin = plane.pointOnPlane();
    m_normal = plane.normal();
    return true;
}

void KYxPlane::Flip()
{
    PkGePoint3d lowerLeft, upperRight;
    // Read before the flag changes, since the corners are measured along the old axes.
    GetExtent(lowerLeft, upperRight);
    const PkGePlane before = GetPlane();
    m_isFlipped = !m_isFlipped;
    TellDependents();
    if (IsAutoResizable())
        return;

    // The rectangle stays where it is; its coordinates are mirrored.
    PkGePoint3d origin;
    PkGeVector3d u, v, newU, newV;
    before.getCoordSystem(origin, u, v);
    GetPlane().getCoordSystem(origin, newU, newV);
    BBox rectangle;
    // If the new U axis is the opposite of the old one, corners at 1 and 4 come to -1 and -4; the
    // box puts them in order again.
    for (const PkGePoint3d& corner : {lowerLeft, upperRight}) {
        const PkGeVector3d way = u * corner.x + v * corner.y;
        rectangle.Extend({way.dotProduct(newU), way.dotProduct(newV), 0});
    }
    SetExtent(rectangle.Min(), rectangle.Max());
}

bool KYxPlane::IsReversed() const
{
    const bool hasDistance = GetMethod() == KYxWorkMethod::PlaneOffset && !GetReferences().empty();
    const auto base = hasDistance ? TQuRefCast<KYxPlane>(GetReferences().front().node) : nullptr;
    // Two reversals cancel: a flipped plane at a distance from a reversed one is not reversed. The
    // question runs down a chain of such planes.
    return m_isFlipped != (base && base->IsReversed());
}

void KYxPlane::GetExtent(PkGePoint3d& lowerLeft, PkGePoint3d& upperRight) const
{
    if (IsAutoResizable()) {
        Fit(KYxComponent::Of(*this)->GetBoundingBox(), GetPlane(), kMargin, lowerLeft, upperRight);
        return;
    }
    lowerLeft = m_lowerLeft;
    upperRight = m_upperRight;
}

void KYxPlane::SetExtent(const PkGePoint3d& lowerLeft, const PkGePoint3d& upperRight)
{
    SetAutoResizable(false);
    m_lowerLeft = lowerLeft;
    m_upperRight = upperRight;
}

BBox KYxPlane::GetBoundingBox() const
{
    PkGePoint3d lowerLeft, upperRight, origin;
    PkGeVector3d u, v;
    GetExtent(lowerLeft, upperRight);
    GetPlane().getCoordSystem(origin, u, v);
    BBox box;
    for (const double x : {lowerLeft.x, upperRight.x})
        for (const double y : {lowerLeft.y, upperRight.y})
            box.Extend(origin + u * x + v * y);
    return box;
}

void KYxPlane::Fit(const BBox& box, const PkGePlane& plane, double margin, PkGePoint3d& lowerLeft,
                   PkGePoint3d& upperRight)
{
    PkGePoint3d origin;
    PkGeVector3d u, v;
    plane.getCoordSystem(origin, u, v);
    BBox covered;
    if (box.IsEmpty())
        covered = {{-1, -1, 0}, {1, 1, 0}};
    else
        for (int corner = 0; corner < 8; ++corner) {
            // The bits choose the maximum or minimum for each axis: corner 5 takes the greatest x,
            // the least y and the greatest z.
            const PkGePoint3d point{(corner & 1 ? box.Max() : box.Min()).x, (corner & 2 ? box.Max() : box.Min()).y,
                                    (corner & 4 ? box.Max() : box.Min()).z};
            covered.Extend({(point - origin).dotProduct(u), (point - origin).dotProduct(v), 0});
        }
    // Across a flat thing the rectangle would be a line.
    const PkGeVector3d size = covered.Max() - covered.Min();
    const double least = std::max(size.x, size.y) * margin;
    // With a margin of 0.1, a box that covers 10 by 0 gives halves of 6 and 1, so a rectangle of
    // 12 by 2.
    const PkGeVector3d half{std::max(size.x * (0.5 + margin), least), std::max(size.y * (0.5 + margin), least), 0};
    lowerLeft = covered.Center() - half;
    upperRight = covered.Center() + half;
}

std::wstring KYxPlane::Describe() const
{
    KYxDescription description(L"plane", GetName());
    description.Add(L"origin", GetPlane().pointOnPlane()).Add(L"normal", GetPlane().normal());
    if (!IsAutoResizable())
        description.Add(L"from", m_lowerLeft).Add(L"to", m_upperRight);
    return description;
}
