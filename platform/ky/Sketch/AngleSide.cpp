/*
 * Decides which of the two angles between crossing lines a dimension measures, and finds where to
 * draw it. TakeAngleOfText compares the place of the text with both lines and keeps the answer as
 * an attribute on the dimension. The marks carry no data, their presence is the answer, which
 * IsAngleBeside reads back and FindAngle takes as an argument.
 */
#include "ky/Sketch/AngleSide.h"

TQU_META_IMPL(KYxAngleBesideAttr, KYxAttribute)

KYxAngleBesideAttr::KYxAngleBesideAttr() = default;

TQU_META_IMPL(KYxAngleClockwiseAttr, KYxAttribute)

KYxAngleClockwiseAttr::KYxAngleClockwiseAttr() = default;

namespace {
// From the corner the text is reached along both lines or against both, or else it stands beside.
bool IsTextBeside(const PkGeLineSeg3d& a, const PkGeLineSeg3d& b, const PkGePoint3d& text)
{
    // With a along +x and b along +y, text at (1, 1) gives the sides 1 and -1 and lies in the
    // angle between the directions; at (-1, 1) both are 1 and it stands beside. Parallel lines
    // count as not beside.
    const PkGeVector3d up = a.direction().crossProduct(b.direction());
    const auto sideOf = [&](const PkGeLineSeg3d& line) {
        return line.direction().crossProduct(text - line.startPoint()).dotProduct(up);
    };
    return up.length() >= PkGeContext::gTol.equalVector() && sideOf(a) * sideOf(b) > 0;
}

void Mark(KYxNode& dimension, const PkGeLineSeg3d& a, const PkGeLineSeg3d& b, const PkGePoint3d& text)
{
    if (IsTextBeside(a, b, text))
        KYxNewAttribute<KYxAngleBesideAttr>(dimension, *dimension.GetSegment());
}

PkGePoint3d Lift(const PkGePoint2d& point)
{
    return {point.x, point.y, 0};
}

PkGeLineSeg3d GetLineOf(const TQuRef<KYxGeometry2>& geometry)
{
    const auto& line = static_cast<const KYxLine2&>(*geometry);
    return {Lift(line.GetStartPoint()->GetPosition()), Lift(line.GetEndPoint()->GetPosition())};
}

PkGeLineSeg3d GetLineOf(const TQuRef<KYxGeometry3>& geometry)
{
    return static_cast<const KYxLine3&>(*geometry).GetLine3();
}
} // namespace

bool kyx::IsAngleBeside(const KYxNode& dimension)
{
    return bool(TQu::FindAttribute<KYxAngleBesideAttr>(dimension));
}

bool kyx::IsAngleClockwise(const KYxNode& dimension)
{
    return bool(TQu::FindAttribute<KYxAngleClockwiseAttr>(dimension));
}

void kyx::TakeAngleOfText(KYxDimensionConstraint2& dimension)
{
    if (const auto& lines = dimension.GetGeometries(); dimension.GetType() == KYxConstraint2::Angle)
        Mark(dimension, GetLineOf(lines[0]), GetLineOf(lines[1]), Lift(dimension.GetTextPoint()));
}

void kyx::TakeAngleOfText(KYxDimensionConstraint3& dimension)
{
    if (const auto& lines = dimension.GetGeometries(); dimension.GetType() == KYxConstraint3::Angle)
        Mark(dimension, GetLineOf(lines[0]), GetLineOf(lines[1]), dimension.GetTextPoint());
}

void kyx::TakeAngleOf(KYxNode& copy, const KYxNode& original)
{
    if (IsAngleBeside(original))
        KYxNewAttribute<KYxAngleBesideAttr>(copy, *copy.GetSegment());
    if (IsAngleClockwise(original))
        KYxNewAttribute<KYxAngleClockwiseAttr>(copy, *copy.GetSegment());
}

std::vector<PkGePoint3d> kyx::FindAngle(const PkGeLineSeg3d& a, const PkGeLineSeg3d& b, const PkGePoint3d& text,
                                        bool isBeside)
{
    const PkGeVector3d along = a.direction(), other = b.direction(), up = along.crossProduct(other);
    constexpr double kParallel = 1e-9;
    // The crossing is found along a's line; parallel lines have none, so the start of a takes its
    // place.
    const PkGePoint3d corner =
        up.length() < kParallel
            ? a.startPoint()
            : a.startPoint() +
                  along * ((b.startPoint() - a.startPoint()).crossProduct(other).dotProduct(up) / up.dotProduct(up));
    // The text lies against a's direction. The leg on b is then reversed too, unless the angle
    // beside is meant: text at (-1, 1) between the x and y axes gives legs along -x and +y.
    const bool isBackward = (text - corner).crossProduct(other).dotProduct(up) < 0;
    const auto leg = [&](const PkGeLineSeg3d& line, bool isReversed) {
        constexpr double kShortest = 1e-3;
        const PkGeVector3d way = line.direction() * (isReversed ? -1 : 1);
        const PkGePoint3d end = isReversed ? line.startPoint() : line.endPoint();
        // A line that ends before the corner still gets a leg of 0.001, which keeps its direction.
        return corner + way * std::max((end - corner).dotProduct(way), kShortest);
    };
    return {corner, leg(a, isBackward), leg(b, isBackward != isBeside)};
}
