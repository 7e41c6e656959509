/*
 * Works out from a dimension which points it measures between, and keeps its text in place
 * relative to them. GetDimensionInfo bundles the kind, the anchors and the place of the text.
 * DimensionTexts notes the middle between the anchors when it is constructed; GoAlong, called once
 * the geometry has moved, shifts each text by the difference between the middle now and then. Both
 * rest on FindAnchors, whose order of points depends on the kind of dimension.
 */
#include "ky/Sketch/SketchDimensionInfo.h"

#include "ky/Sketch/AngleSide.h"
#include "ky/Sketch/PlanarSketch.h"

namespace {
PkGePoint3d In3d(const PkGePoint2d& point)
{
    return {point.x, point.y, 0};
}

// Between two lines it measures at that end of the second one which is nearer to its text.
bool IsAtEnd(const KYxDimensionConstraint2& dimension)
{
    const auto line = TQuRefCast<KYxLine2>(dimension.GetGeometries().back());
    const auto distance = [&](const TQuRef<KYxPoint2>& point) {
        return point->GetPosition().distanceTo(dimension.GetTextPoint());
    };
    // False when the last geometry is no line, and also when both ends are equally far away, so
    // the start wins a tie.
    return line && distance(line->GetEndPoint()) < distance(line->GetStartPoint());
}

std::vector<PkGePoint3d> FindAnchors(const KYxDimensionConstraint2& dimension, bool isAtEnd)
{
    // Points and lines are gathered first and combined at the end, whatever their order in the
    // constraint. An arc or circle settles the result by itself and returns from the loop.
    std::vector<PkGePoint3d> points;
    std::vector<PkGeLineSeg3d> lines;
    for (const TQuRef<KYxGeometry2>& geometry : dimension.GetGeometries()) {
        if (const auto point = TQuRefCast<KYxPoint2>(geometry))
            points.push_back(In3d(point->GetPosition()));
        else if (const auto line = TQuRefCast<KYxLine2>(geometry))
            lines.emplace_back(In3d(line->GetStartPoint()->GetPosition()), In3d(line->GetEndPoint()->GetPosition()));
        else if (const auto arc = TQuRefCast<KYxArc2>(geometry)) {
            const PkGePoint3d center = In3d(arc->GetCenter()->GetPosition());
            // The second anchor shows the radius along the x axis: centre (2, 3) and radius 5 give
            // (2, 3) and (7, 3).
            std::vector<PkGePoint3d> anchors{center, center + PkGeVector3d::kXAxis * arc->GetRadius()};
            if (!arc->IsCircle() && dimension.GetType() == KYxConstraint2::Radius)
                for (const TQuRef<KYxPoint2>& end : {arc->GetStartPoint(), arc->GetEndPoint()})
                    anchors.push_back(In3d(end->GetPosition()));
            return anchors;
        }
    }
    // For an angle the apex comes first in the result, while the constraint has it as the second
    // of its three points.
    if (lines.empty())
        return dimension.GetType() == KYxConstraint2::AngleOfPoints ? std::vector{points[1], points[0], points[2]}
                                                                    : points;
    if (dimension.GetType() == KYxConstraint2::Angle)
        return kyx::FindAngle(lines[0], lines[1], In3d(dimension.GetTextPoint()), kyx::IsAngleBeside(dimension));
    // Two lines are reduced to one line and a point: the chosen end of the second line stands for
    // it.
    if (lines.size() == 2)
        points.push_back(isAtEnd ? lines[1].endPoint() : lines[1].startPoint());
    if (points.empty())
        return {lines[0].startPoint(), lines[0].endPoint()};
    // The foot of the perpendicular is sought on the endless line, so it may lie beyond the ends.
    // A line from (0, 0) to (4, 0) and the point (6, 3) give (6, 0) and (6, 3).
    return {PkGeLine3d(lines[0].pointOnLine(), lines[0].direction()).closestPointTo(points[0]), points[0]};
}

KYxFeatureDimInfo::EKind KindOfDimension(const KYxDimensionConstraint2& dimension)
{
    switch (dimension.GetType()) {
    case KYxConstraint2::HorizontalDistance:
        return KYxFeatureDimInfo::Horizontal;
    case KYxConstraint2::VerticalDistance:
        return KYxFeatureDimInfo::Vertical;
    case KYxConstraint2::Radius:
        return KYxFeatureDimInfo::Radius;
    case KYxConstraint2::Diameter:
        return KYxFeatureDimInfo::Diameter;
    case KYxConstraint2::Angle:
    case KYxConstraint2::AngleOfPoints:
        return KYxFeatureDimInfo::Angle;
    default:
        return KYxFeatureDimInfo::Aligned;
    }
}

PkGePoint3d FindMiddle(const KYxDimensionConstraint2& dimension, bool isAtEnd)
{
    const std::vector<PkGePoint3d> anchors = FindAnchors(dimension, isAtEnd);
    const KYxFeatureDimInfo::EKind kind = KindOfDimension(dimension);
    const bool isRound = kind == KYxFeatureDimInfo::Diameter || kind == KYxFeatureDimInfo::Radius;
    // For round ones the centre is taken. The middle of their anchors would shift with the radius:
    // by 2 when that grows from 5 to 9, though nothing has moved.
    return isRound ? anchors[0] : anchors[0] + (anchors[1] - anchors[0]) * 0.5;
}
} // namespace

KYxFeatureDimInfo kyx::GetDimensionInfo(const KYxDimensionConstraint2& dimension)
{
    return {KindOfDimension(dimension),     dimension.GetParameter(), {}, FindAnchors(dimension, IsAtEnd(dimension)),
            In3d(dimension.GetTextPoint()), dimension.IsReference()};
}

kyx::DimensionTexts::DimensionTexts(const KYxPlanarSketch& sketch)
{
    for (const TQuRef<KYxConstraint2>& each : sketch.GetConstraints())
        if (const auto dimension = TQuRefCast<KYxDimensionConstraint2>(each);
            dimension && KindOfDimension(*dimension) != KYxFeatureDimInfo::Angle) {
            // Kept with the place, because the nearer end could be the other one after the
            // geometry has moved, and the middles of two different measures would then be
            // compared.
            const bool isAtEnd = IsAtEnd(*dimension);
            m_places.push_back({dimension, isAtEnd, FindMiddle(*dimension, isAtEnd)});
        }
}

void kyx::DimensionTexts::GoAlong() const
{
    // The noted middles aren't renewed, so a second call would add the same way again.
    for (const auto& [dimension, isAtEnd, middle] : m_places)
        if (const PkGeVector3d way = FindMiddle(*dimension, isAtEnd) - middle;
            way.length() > PkGeContext::gTol.equalPoint())
            dimension->SetTextPoint(dimension->GetTextPoint() + PkGeVector2d(way.x, way.y));
}
