/*
 * Answers questions about space geometry by looking up the constraints that its sketch holds on
 * it. Bends matter most: a bend joins lines with an arc while the lines keep their full length to
 * the corner, so the visible part of a line has to be worked out from its bend constraints.
 */
#include "ky/Sketch3d/SketchUtil3d.h"

#include <algorithm>

bool KYxSketchUtil3d::IsBendEndPoint(const KYxPoint3& point)
{
    const TQuRef<KYxSketch3d> sketch = point.GetSketch3d();
    return sketch && std::ranges::any_of(point.GetCurveUses(), [&](const TQuRef<KYxCurve3>& curve) {
               // Being an end of the arc is required, as the centre is also among the points that
               // a circle uses.
               return (curve->GetStartPoint().get() == &point || curve->GetEndPoint().get() == &point) &&
                      TQuRefCast<KYxCircle3>(curve) &&
                      !sketch->GetConstraints(KYxBendConstraint::_GetMeta(), *curve).empty();
           });
}

bool KYxSketchUtil3d::IsGeometryUserMovable(const TQuRef<KYxSketch3d>& sketch, const KYxGeometry3& geometry)
{
    if (!sketch || geometry.GetSketch3d() != sketch || geometry.IsGeomFlagOn(KYxGeometry3::Projected))
        return false;
    // Other constraints don't count here: only a fixed one makes the geometry immovable.
    return std::ranges::none_of(
        sketch->GetConstraints(KYxConstraint3::_GetMeta(), geometry),
        [](const TQuRef<KYxConstraint3>& each) { return each->GetType() == KYxConstraint3::Fixed; });
}

TQuRef<KYxPoint3> KYxSketchUtil3d::FindCorner(const KYxLine3& line, const KYxLine3& other)
{
    for (const TQuRef<KYxPoint3>& point : line.GetPoints())
        if (std::ranges::count(other.GetPoints(), point))
            return point;
    return {};
}

PkGeLineSeg3d KYxSketchUtil3d::GetVisiblePortionOfLine(const KYxLine3& line)
{
    const TQuRef<KYxSketch3d> sketch = line.GetSketch3d();
    if (!sketch)
        return line.GetLine3();
    PkGePoint3d start = line.GetStartPoint()->GetPoint(), end = line.GetEndPoint()->GetPoint();
    for (const TQuRef<KYxConstraint3>& constraint : sketch->GetConstraints(KYxBendConstraint::_GetMeta(), line)) {
        const auto bend = TQuRefCast<KYxBendConstraint>(constraint);
        // A bend that isn't intact trims nothing. For a line from (0,0,0) to (10,0,0) with its
        // corner at the end and the bend's end at (8,0,0), the result runs from 0 to 8; a second
        // bend at the start would trim that side in the same way.
        if (!bend->IsIntact())
            continue;
        (bend->GetCorner() == line.GetStartPoint() ? start : end) = bend->GetEndOn(line)->GetPoint();
    }
    return {start, end};
}

std::unique_ptr<PkGeCurve3d> KYxSketchUtil3d::GetVisibleCurve(const KYxCurve3& curve)
{
    const auto* line = dynamic_cast<const KYxLine3*>(&curve);
    return line ? std::make_unique<PkGeLineSeg3d>(GetVisiblePortionOfLine(*line)) : curve.GetCurve();
}
