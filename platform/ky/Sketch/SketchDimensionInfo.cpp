#include "ky/Sketch/SketchDimensionInfo.h"

#include "ky/Sketch/AngleSide.h"

namespace {
PkGePoint3d In3d(const PkGePoint2d& point)
{
    return {point.x, point.y, 0};
}

struct Line
{
    explicit Line(const KYxLine2& line)
        : start(In3d(line.GetStartPoint()->GetPosition())), end(In3d(line.GetEndPoint()->GetPosition()))
    {
    }

    PkGeVector3d Direction() const { return (end - start).normal(); }
    PkGePoint3d FootOf(const PkGePoint3d& point) const
    {
        return start + Direction() * (point - start).dotProduct(Direction());
    }

    PkGePoint3d start, end;
};

// Corner and legs, on the side of the text. A leg runs along its line, as far as the line goes.
std::vector<PkGePoint3d> FindAngle(const Line& a, const Line& b, const PkGePoint3d& text, bool isBeside)
{
    const PkGeVector3d along = a.Direction(), other = b.Direction();
    const double sine = along.crossProduct(other).z;
    constexpr double kParallel = 1e-9;
    const PkGePoint3d corner =
        std::abs(sine) < kParallel ? a.start : a.start + along * ((b.start - a.start).crossProduct(other).z / sine);
    const bool isBackward = (text - corner).crossProduct(other).z * sine < 0;
    const auto leg = [&](const Line& line, bool isReversed) {
        constexpr double kShortest = 1e-3;
        const PkGeVector3d way = line.Direction() * (isReversed ? -1 : 1);
        return corner + way * std::max(((isReversed ? line.start : line.end) - corner).dotProduct(way), kShortest);
    };
    return {corner, leg(a, isBackward), leg(b, isBackward != isBeside)};
}

std::vector<PkGePoint3d> FindAnchors(const KYxDimensionConstraint2& dimension)
{
    std::vector<PkGePoint3d> points;
    std::vector<Line> lines;
    for (const TQuRef<KYxGeometry2>& geometry : dimension.GetGeometries()) {
        if (const auto point = TQuRefCast<KYxPoint2>(geometry))
            points.push_back(In3d(point->GetPosition()));
        else if (const auto line = TQuRefCast<KYxLine2>(geometry))
            lines.emplace_back(*line);
        else if (const auto arc = TQuRefCast<KYxArc2>(geometry)) {
            const PkGePoint3d center = In3d(arc->GetCenter()->GetPosition());
            std::vector<PkGePoint3d> anchors{center, center + PkGeVector3d::kXAxis * arc->GetRadius()};
            if (!arc->IsCircle() && dimension.GetType() == KYxConstraint2::Radius)
                for (const TQuRef<KYxPoint2>& end : {arc->GetStartPoint(), arc->GetEndPoint()})
                    anchors.push_back(In3d(end->GetPosition()));
            return anchors;
        }
    }
    if (lines.empty())
        return dimension.GetType() == KYxConstraint2::AngleOfPoints ? std::vector{points[1], points[0], points[2]}
                                                                    : points;
    if (dimension.GetType() == KYxConstraint2::Angle)
        return FindAngle(lines[0], lines[1], In3d(dimension.GetTextPoint()), kyx::IsAngleBeside(dimension));
    if (lines.size() == 2)
        points.push_back(lines[1].start);
    return points.empty() ? std::vector{lines[0].start, lines[0].end}
                          : std::vector{lines[0].FootOf(points[0]), points[0]};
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
} // namespace

KYxFeatureDimInfo kyx::GetDimensionInfo(const KYxDimensionConstraint2& dimension)
{
    return {KindOfDimension(dimension), dimension.GetParameter(),       {},
            FindAnchors(dimension),     In3d(dimension.GetTextPoint()), dimension.IsReference()};
}
