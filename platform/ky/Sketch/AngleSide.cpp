#include "ky/Sketch/AngleSide.h"

TQU_META_IMPL(KYxAngleBesideAttr, KYxAttribute)

KYxAngleBesideAttr::KYxAngleBesideAttr() = default;

TQU_META_IMPL(KYxAngleClockwiseAttr, KYxAttribute)

KYxAngleClockwiseAttr::KYxAngleClockwiseAttr() = default;

bool kyx::IsAngleBeside(const KYxDimensionConstraint2& dimension)
{
    return bool(TQu::FindAttribute<KYxAngleBesideAttr>(dimension));
}

bool kyx::IsAngleClockwise(const KYxDimensionConstraint2& dimension)
{
    return bool(TQu::FindAttribute<KYxAngleClockwiseAttr>(dimension));
}

void kyx::TakeAngleOfText(KYxDimensionConstraint2& dimension)
{
    if (dimension.GetType() != KYxConstraint2::Angle)
        return;
    // From the corner the text is reached along both lines or against both, or else it stands beside.
    double sides = 1, turns[2] = {};
    for (size_t i = 0; i < 2; ++i) {
        const auto& line = static_cast<const KYxLine2&>(*dimension.GetGeometries()[i]);
        const PkGePoint2d start = line.GetStartPoint()->GetPosition();
        const PkGeVector2d way = line.GetEndPoint()->GetPosition() - start, toText = dimension.GetTextPoint() - start;
        sides *= way.x * toText.y - way.y * toText.x;
        turns[i] = std::atan2(way.y, way.x);
    }
    const bool areParallel = std::abs(std::sin(turns[0] - turns[1])) < PkGeContext::gTol.equalVector();
    if (sides > 0 && !areParallel)
        KYxNewAttribute<KYxAngleBesideAttr>(dimension, *dimension.GetSegment());
}

void kyx::TakeAngleOf(KYxDimensionConstraint2& copy, const KYxDimensionConstraint2& original)
{
    if (IsAngleBeside(original))
        KYxNewAttribute<KYxAngleBesideAttr>(copy, *copy.GetSegment());
    if (IsAngleClockwise(original))
        KYxNewAttribute<KYxAngleClockwiseAttr>(copy, *copy.GetSegment());
}
