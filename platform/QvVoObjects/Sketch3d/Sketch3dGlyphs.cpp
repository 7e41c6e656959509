/*
 * Fits space sketches to the shared glyph layout and answers two questions about their geometry.
 * SpaceSketch hands the template its types and small conversions, and AddSketch3dGlyphs runs the
 * layout once on the node's sketch. FindMeetingPoint serves the layout through
 * SpaceSketch::FindMeeting; MayHaveDot goes by the constraints and curves that use a geometry.
 */
#include "QvVoObjects/Sketch3d/Sketch3dGlyphs.h"

#include "QvVoObjects/Sketch/GlyphLayout.h"
#include "QvVoObjects/Sketch3d/Sketch3dNode.h"

namespace {
// Passed to QVxGlyphLayout as its template argument, which reaches these members by name, so a
// renamed one breaks the template.
struct SpaceSketch
{
    using Sketch = KYxSketch3d;
    using Geometry = KYxGeometry3;
    using Point = KYxPoint3;
    using Curve = KYxCurve3;
    using Constraint = KYxConstraint3;
    using Coincident = KYxCoincident3;
    using MidPoint = KYxMidPoint3;
    using Marker = QVxGeoConstraint3StateAttr;
    using Proxy = QVxGeoConstraint3ModelProxy;

    static SmartPtr<VOxModelProxy> MakeBoxProxy() { return MakeCounted<QVxGeoConstraint3BoxModelProxy>(); }
    // The node draws in the coordinates of the part, so nothing is converted.
    static PkGePoint3d ToList(const Sketch&, const PkGePoint3d& inPart) { return inPart; }
    static PkGePoint3d GetPlace(const Point& point) { return point.GetPoint(); }
    static PkGePoint3d Place(Marker& marker, const PkGePoint3d& own) { return marker.FindPlace(own); }
    static std::optional<PkGePoint3d> FindMeeting(const Constraint& constraint) { return FindMeetingPoint(constraint); }
    static QVxGlyphSign GetSign(Constraint::Constraint3Type type);
};

QVxGlyphSign SpaceSketch::GetSign(Constraint::Constraint3Type type)
{
    switch (type) {
    case Constraint::Parallel:
        return QVxGlyphSign::Parallel;
    case Constraint::Perpendicular:
        return QVxGlyphSign::Perpendicular;
    case Constraint::Collinear:
        return QVxGlyphSign::Collinear;
    case Constraint::Tangent:
        return QVxGlyphSign::Tangent;
    case Constraint::Equal:
        return QVxGlyphSign::Equal;
    case Constraint::Fixed:
        return QVxGlyphSign::Fixed;
    case Constraint::ParallelToX:
        return QVxGlyphSign::ParallelToX;
    case Constraint::ParallelToY:
        return QVxGlyphSign::ParallelToY;
    case Constraint::ParallelToZ:
        return QVxGlyphSign::ParallelToZ;
    case Constraint::MidPoint:
        return QVxGlyphSign::MidPoint;
    case Constraint::PointOnPoint:
    case Constraint::PointOnCurve:
        return QVxGlyphSign::Coincident;
    // Takes in the types without a sign of their own, such as Angle and Radius.
    default:
        return QVxGlyphSign::Other;
    }
}
} // namespace

void AddSketch3dGlyphs(J4xSketch3dNode& node, VOxDisplayList& list)
{
    QVxGlyphLayout<SpaceSketch>(node.GetSketch(), list).Add();
}

std::optional<PkGePoint3d> FindMeetingPoint(const KYxConstraint3& constraint)
{
    const std::vector<TQuRef<KYxGeometry3>>& bound = constraint.GetGeometries();
    const bool mayMeet =
        constraint.GetType() == KYxConstraint3::Perpendicular || constraint.GetType() == KYxConstraint3::Tangent;
    // Tested before the two geometries are read: with fewer than two, bound[1] would lie past the
    // end.
    if (!mayMeet || bound.size() != 2 || !constraint.IsIntact())
        return {};
    // Calls the overload for two geometries, not this function again.
    return FindMeetingPoint(bound[0]->GetGeometry(), bound[1]->GetGeometry());
}

bool MayHaveDot(const KYxGeometry3& geometry)
{
    const TQuRef<KYxSketch3d> sketch = geometry.GetSketch3d();
    if (!sketch)
        return false;
    const auto* point = dynamic_cast<const KYxPoint3*>(&geometry);
    // A middle constraint is enough for points and curves alike. A point also counts when more
    // than one curve uses it or a coincidence holds it: the shared corner of two lines has two
    // uses and passes, while the free end of a single line has one and doesn't.
    return !sketch->GetConstraints(KYxMidPoint3::_GetMeta(), geometry).empty() ||
           (point && (point->GetCurveUses().size() > 1 ||
                      !sketch->GetConstraints(KYxCoincident3::_GetMeta(), geometry).empty()));
}
