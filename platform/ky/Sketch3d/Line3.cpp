/*
 * Serves both as a work axis, with a root and a direction of its own, and as a sketch line, which
 * reads its place from its two end points. IsSketched decides between them in the getters, and
 * GetLine3 turns either into a segment. An axis is cut to the part's bounding box until SetExtent
 * fixes its ends.
 */
#include "ky/Sketch3d/Line3.h"

#include "ky/Description.h"
#include "ky/Part/Part.h"
#include "ky/Sketch/SketchSystem.h"
#include "ky/Sketch3d/Sketch3d.h"
#include "ky/WorkFeature/FittedAxis.h"
#include "tqu/ValueImpl.h"

TQU_META_IMPL(KYxLine3, KYxCurve3)

KYxLine3::KYxLine3() = default;

PkGePoint3d KYxLine3::GetRootPosition() const
{
    return IsSketched() ? GetStartPoint()->GetPoint() : m_root;
}

PkGeVector3d KYxLine3::GetDirection() const
{
    return IsSketched() ? GetLine3().direction() : m_direction;
}

std::unique_ptr<PkGeEntity3d> KYxLine3::GetGeometry() const
{
    return std::make_unique<PkGeLineSeg3d>(GetLine3());
}

bool KYxLine3::SetGeometry(const PkGeEntity3d& geometry)
{
    const auto& line = static_cast<const PkGeLineSeg3d&>(geometry);
    // An unchanged axis returns false, so Compute doesn't tell the dependents. The extent is not
    // touched, so ends set by the user move along with the root.
    if (line.pointOnLine() == m_root && line.direction() == m_direction)
        return false;
    m_root = line.pointOnLine();
    m_direction = line.direction();
    return true;
}

PkGeLineSeg3d KYxLine3::GetLine3() const
{
    if (IsSketched())
        return {GetStartPoint()->GetPoint(), GetEndPoint()->GetPoint()};
    // Bound to the plain types, so that the arithmetic below works on points and vectors and not
    // on the value wrappers.
    const PkGePoint3d& root = m_root;
    const PkGeVector3d& direction = m_direction;
    if (!IsAutoResizable())
        return {root + direction * m_start, root + direction * m_end};
    return kyx::GetFittedSegment(*this);
}

PkGeLineSeg3d kyx::GetFittedSegment(const KYxLine3& axis)
{
    // Reads root and direction, not GetLine3, which calls this function for an axis that sizes
    // itself.
    const PkGePoint3d root = axis.GetRootPosition();
    const PkGeVector3d direction = axis.GetDirection();
    const BBox box = KYxComponent::Of(axis)->GetBoundingBox();
    if (box.IsEmpty())
        return {root - direction, root + direction};
    // As far as the part reaches along the axis, and a tenth more at each end.
    constexpr double kMargin = 0.1;
    const PkGeVector3d half = (box.Max() - box.Min()) * 0.5;
    // The sum is half the width of the box as seen along the axis. For a box 100 long in x and an
    // axis along x it is 50, times 1.2 gives 60: the segment is 120 long and stands out by 10 at
    // each end.
    const double reach =
        (std::abs(half.x * direction.x) + std::abs(half.y * direction.y) + std::abs(half.z * direction.z)) *
        (1 + 2 * kMargin);
    // Centres the segment on the part while keeping it on the axis, however far away the root
    // lies.
    const double middle = (box.Center() - root).dotProduct(direction);
    return {root + direction * (middle - reach), root + direction * (middle + reach)};
}

void KYxLine3::SetExtent(const PkGePoint3d& start, const PkGePoint3d& end)
{
    SetAutoResizable(false);
    // Only the distance along the axis is kept, so a point beside the axis counts as its foot on
    // it. Values can be negative.
    m_start = (start - m_root.Get()).dotProduct(m_direction);
    m_end = (end - m_root.Get()).dotProduct(m_direction);
}

std::wstring KYxLine3::Describe() const
{
    if (IsSketched())
        return KYxDescription(L"line", GetName())
            .Add(L"from", GetStartPoint()->GetPoint())
            .Add(L"to", GetEndPoint()->GetPoint());
    return KYxDescription(L"axis", GetName()).Add(L"point", m_root).Add(L"direction", m_direction);
}

TQuRef<KYxGeometry3> KYxLine3::DrawCopy(const Copies& copies) const
{
    return copies.target->NewLine(copies.Of(GetStartPoint()), copies.Of(GetEndPoint()));
}

void KYxLine3::AddTo(kyx::SketchSystem& system) const
{
    system.KeepApart(*GetStartPoint(), *GetEndPoint());
}
