/*
 * Supplies the glyph layout with what it must know of plane sketches: their classes, the way from
 * their places to those of the list, and the sign for each type of constraint. The list works in
 * the sketch's own coordinates with z at 0, so places in space pass through ToSketch first.
 * FindMeetingPoint and MayHaveDot judge by the sketch as it is now, whatever the markers say.
 */
#include "QvVoObjects/Sketch/SketchGlyphs.h"

#include "QvVoObjects/Sketch/GlyphLayout.h"
#include "QvVoObjects/Sketch/SketchNode.h"

namespace {
struct PlaneSketch
{
    using Sketch = KYxPlanarSketch;
    using Geometry = KYxGeometry2;
    using Point = KYxPoint2;
    using Curve = KYxCurve2;
    using Constraint = KYxConstraint2;
    using Coincident = KYxCoincident2;
    using MidPoint = KYxMidPoint2;
    using Marker = QVxGeoConstraintStateAttr;
    using Proxy = QVxGeoConstraintModelProxy;

    static SmartPtr<VOxModelProxy> MakeBoxProxy() { return MakeCounted<QVxGeoConstraintBoxModelProxy>(); }
    static PkGePoint3d ToList(const PkGePoint2d& place) { return {place.x, place.y, 0}; }
    static PkGePoint3d ToList(const Sketch& sketch, const PkGePoint3d& inPart)
    {
        return ToList(sketch.ToSketch(inPart));
    }
    static PkGePoint3d GetPlace(const Point& point) { return ToList(point.GetPosition()); }
    static PkGePoint3d Place(const Marker& marker, const PkGePoint3d& own)
    {
        // The offset lies in the plane: (3,1,0) moved by (2,-1) gives (5,0,0).
        return own + PkGeVector3d{marker.GetOffset().x, marker.GetOffset().y, 0};
    }
    static std::optional<PkGePoint3d> FindMeeting(const Constraint& constraint)
    {
        const std::optional<PkGePoint2d> place = FindMeetingPoint(constraint);
        return place ? std::optional(ToList(*place)) : std::nullopt;
    }
    static QVxGlyphSign GetSign(KYxConstraint2Type::Constraint2Type type);
};

QVxGlyphSign PlaneSketch::GetSign(KYxConstraint2Type::Constraint2Type type)
{
    switch (type) {
    case Constraint::Horizontal:
        return QVxGlyphSign::Horizontal;
    case Constraint::Vertical:
        return QVxGlyphSign::Vertical;
    case Constraint::Parallel:
        return QVxGlyphSign::Parallel;
    case Constraint::Perpendicular:
        return QVxGlyphSign::Perpendicular;
    case Constraint::Collinear:
        return QVxGlyphSign::Collinear;
    case Constraint::Concentric:
        return QVxGlyphSign::Concentric;
    case Constraint::Equal:
        return QVxGlyphSign::Equal;
    case Constraint::Tangent:
        return QVxGlyphSign::Tangent;
    case Constraint::Symmetric:
        return QVxGlyphSign::Symmetric;
    case Constraint::Fixed:
        return QVxGlyphSign::Fixed;
    case Constraint::MidPoint:
        return QVxGlyphSign::MidPoint;
    // Both ways of holding a point share one sign.
    case Constraint::PointOnCurve:
    case Constraint::PointOnPoint:
        return QVxGlyphSign::Coincident;
    default:
        return QVxGlyphSign::Other;
    }
}
} // namespace

void AddSketchGlyphs(WUxSketchNode& node, VOxDisplayList& list)
{
    QVxGlyphLayout<PlaneSketch>(node.GetSketch(), list).Add();
}

std::optional<PkGePoint2d> FindMeetingPoint(const KYxConstraint2& constraint)
{
    const std::vector<TQuRef<KYxGeometry2>>& bound = constraint.GetGeometries();
    const bool mayMeet =
        constraint.GetType() == KYxConstraint2::Perpendicular || constraint.GetType() == KYxConstraint2::Tangent;
    // Must come before the two curves are read by index below. Other types give none, even where
    // their curves cross.
    if (!mayMeet || bound.size() != 2 || !constraint.IsIntact())
        return {};
    const std::optional<PkGePoint3d> place = FindMeetingPoint(bound[0]->GetGeometry(), bound[1]->GetGeometry());
    // The curves are compared in space, so the place found still has to be brought into the
    // sketch.
    return place ? std::optional(constraint.GetPlanarSketch()->ToSketch(*place)) : std::nullopt;
}

bool MayHaveDot(const KYxGeometry2& geometry)
{
    const auto* point = dynamic_cast<const KYxPoint2*>(&geometry);
    // A corner of two lines has two uses and passes without a constraint; the free end of one line
    // has a single use and needs a coincident constraint. A curve fails the cast and gives false.
    return point && (point->GetCurveUses().size() > 1 ||
                     !point->GetPlanarSketch()->GetConstraints(KYxCoincident2::_GetMeta(), *point).empty());
}
