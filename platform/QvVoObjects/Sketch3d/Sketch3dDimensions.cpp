/*
 * Turns the dimension constraints of a space sketch into items of its node. For a dimension that
 * is visible and intact, FindAnchors picks the points it measures between, FindPlane lays a plane
 * through them, and Describe joins both with the parameter and the kind. The result is kept in an
 * attribute on the dimension, from which the item is built.
 */
#include "QvVoObjects/Sketch3d/Sketch3dDimensions.h"

#include "QvVoObjects/Sketch3d/Sketch3dNode.h"
#include "VOData/PrimAttr.h"
#include "ZOSrv/Preferences/ColorScheme.h"
#include "ZOSrv/Preferences/Preferences.h"
#include "ZOSrv/Util.h"
#include "ky/Component/Component.h"
#include "ky/Sketch/AngleSide.h"

namespace {
std::vector<PkGePoint3d> FindAnchors(const KYxDimensionConstraint3& dimension)
{
    std::vector<PkGePoint3d> points;
    std::vector<PkGeLineSeg3d> lines;
    for (const TQuRef<KYxGeometry3>& geometry : dimension.GetGeometries()) {
        if (const auto point = TQuRefCast<KYxPoint3>(geometry))
            points.push_back(point->GetPoint());
        else if (const auto line = TQuRefCast<KYxLine3>(geometry))
            lines.push_back(line->GetLine3());
        else if (const auto curve = TQuRefCast<KYxCurve3>(geometry)) {
            const std::unique_ptr<PkGeCurve3d> shape = curve->GetCurve();
            const auto circle = TQuRefCast<KYxCircle3>(curve);
            // A curve that is no line settles the anchors alone, and geometries after it aren't
            // looked at. A circle gives its centre and a point on it, others their two ends.
            return {circle ? circle->GetCenter()->GetPoint() : shape->startPoint(), shape->endPoint()};
        }
    }
    if (lines.empty())
        return points;
    if (dimension.GetType() == KYxConstraint3::Angle)
        return kyx::FindAngle(lines[0], lines[1], dimension.GetTextPoint(), kyx::IsAngleBeside(dimension));
    if (points.empty())
        return {lines[0].startPoint(), lines[0].endPoint()};
    // The foot of the perpendicular is sought on the endless line, not on the segment. For a line
    // from (0, 0, 0) to (2, 0, 0) and the point (5, 3, 0) it is (5, 0, 0), at a distance of 3; the
    // nearest point of the segment, (2, 0, 0), would be about 4.24 away.
    return {PkGeLine3d(lines[0].pointOnLine(), lines[0].direction()).closestPointTo(points[0]), points[0]};
}

PkGePlane FindPlane(const KYxDimensionConstraint3& dimension, const std::vector<PkGePoint3d>& anchors)
{
    // Needs at least two anchors.
    const PkGeVector3d way = anchors[1] - anchors[0];
    const auto circle = TQuRefCast<KYxCircle3>(dimension.GetGeometries().front());
    PkGeVector3d normal =
        circle ? circle->GetNormal()
               : way.crossProduct((anchors.size() > 2 ? anchors[2] : dimension.GetTextPoint()) - anchors[0]);
    // With anchors (0, 0, 0) and (4, 0, 0) and the text at (2, 3, 0) the product is (0, 0, 12), so
    // the plane faces along z. With the text at (2, 0, 0), in line with the anchors, it is zero,
    // and some direction across the line has to do.
    if (normal.length() < PkGeContext::gTol.equalPoint())
        normal = way.perpVector();
    return {anchors[0], normal.normal()};
}

KYxFeatureDimInfo Describe(const KYxDimensionConstraint3& dimension)
{
    KYxFeatureDimInfo info{.parameter = dimension.GetParameter(), .isReference = dimension.IsReference()};
    // A bend shows as a radius; types not named here keep the default kind.
    switch (dimension.GetType()) {
    case KYxConstraint3::Angle:
        info.kind = KYxFeatureDimInfo::Angle;
        break;
    case KYxConstraint3::Radius:
    case KYxConstraint3::Bend:
        info.kind = KYxFeatureDimInfo::Radius;
        break;
    default:
        break;
    }
    const std::vector<PkGePoint3d> anchors = FindAnchors(dimension);
    info.PlaceIn(FindPlane(dimension, anchors), anchors, dimension.GetTextPoint());
    return info;
}
} // namespace

void AddSketchDimensions(J4xSketch3dNode& node)
{
    const KYxSketch3d& sketch = *node.GetSketch();
    // While the sketch is edited its dimensions show even if the component hides that kind.
    if (KYxComponent::Of(sketch)->GetHiddenKinds() & KYX_SKETCH_DIMENSIONS && !sketch.HasState(KYxSketch3d::Edited))
        return;
    const JOxColor color =
        KAxUtil::GetPreferences()->GetColorSchemePreferences()->GetCurrentScheme()->GetDimensionColor();
    for (const TQuRef<KYxConstraint3>& constraint : sketch.GetConstraints()) {
        const auto dimension = TQuRefCast<KYxDimensionConstraint3>(constraint);
        // Has to come before Describe, which takes a first geometry and two anchors for granted.
        if (!dimension || !dimension->IsVisible() || !dimension->IsIntact())
            continue;
        const KYxFeatureDimInfo info = Describe(*dimension);
        // Stays on the dimension between updates, so a later one refreshes it instead of adding
        // another.
        auto attribute = TQu::FindAttribute<QVxFeatureDimensionStateAttr>(*dimension);
        if (attribute)
            attribute->Update(info);
        else
            attribute = KYxNewAttribute<QVxFeatureDimensionStateAttr>(*dimension, *node.GetSegment(),
                                                                      TQuRef<KYxNode>(dimension), info);
        const TQuRef<QVxFeatureDimensionItem> item(new QVxFeatureDimensionItem(attribute));
        item->PushAttribute(MakeCounted<VOxColorMaterialPrimAttr>(color));
        item->BuildDisplayList();
        node.Show(dimension, item);
    }
}
