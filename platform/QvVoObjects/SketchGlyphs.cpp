/*
 * Adds the marks of a sketch's constraints to a display list: bars of glyphs beside geometry, dots
 * on points, and bars where two curves touch. Attributes attached to geometry and constraints
 * decide what appears; an object without one adds nothing. The helper class first averages the
 * sketch's points, because the side on which a bar stands is chosen as the one leading away from
 * that middle. One pass then goes over the geometry and a second over the constraints. Places are
 * in sketch coordinates with z = 0.
 */
#include "QvVoObjects/SketchGlyphs.h"

#include "QvVoObjects/ConstraintGlyph.h"
#include "QvVoObjects/ConstraintMarkers.h"
#include "QvVoObjects/ConstraintProxy.h"
#include "QvVoObjects/SketchNode.h"
#include "VOData/DisplayListItems.h"
#include "VOData/PrimAttr.h"

#include <algorithm>

namespace {
using Proxy = QVxGeoConstraintModelProxy;
using Type = KYxConstraint2Type;

// Takes a plain number instead of the enum because the number for projected geometry, which
// belongs to no constraint, comes through here too. Types without a sign of their own fall to
// Other.
QVxGlyphSign GetSign(uint32_t type)
{
    switch (type) {
    case Type::Horizontal:
        return QVxGlyphSign::Horizontal;
    case Type::Vertical:
        return QVxGlyphSign::Vertical;
    case Type::Parallel:
        return QVxGlyphSign::Parallel;
    case Type::Perpendicular:
        return QVxGlyphSign::Perpendicular;
    case Type::Collinear:
        return QVxGlyphSign::Collinear;
    case Type::Concentric:
        return QVxGlyphSign::Concentric;
    case Type::Equal:
        return QVxGlyphSign::Equal;
    case Type::Tangent:
        return QVxGlyphSign::Tangent;
    case Type::Symmetric:
        return QVxGlyphSign::Symmetric;
    case Type::Fixed:
        return QVxGlyphSign::Fixed;
    case Type::MidPoint:
        return QVxGlyphSign::MidPoint;
    case Type::PointOnCurve:
    case Type::PointOnPoint:
        return QVxGlyphSign::Coincident;
    case Proxy::Glyph::kProjected:
        return QVxGlyphSign::Projected;
    default:
        return QVxGlyphSign::Other;
    }
}

// Adds the glyphs of one sketch.
class Glyphs
{
public:
    Glyphs(const TQuRef<KYxPlanarSketch>& sketch, VOxDisplayList& list) : m_sketch(sketch), m_list(list)
    {
        // Only points count towards the middle; curves don't. Points at (0, 0), (4, 0) and (4, 2)
        // give about (2.67, 0.67).
        size_t count = 0;
        for (const TQuRef<KYxGeometry2>& geometry : sketch->GetGeometries())
            if (const auto point = TQuRefCast<KYxPoint2>(geometry)) {
                m_middle = {m_middle.x + point->GetPosition().x, m_middle.y + point->GetPosition().y};
                ++count;
            }
        // Without points there is nothing to divide by, and 0 / 0 would spoil each direction
        // worked out from the middle.
        if (count > 0)
            m_middle = {m_middle.x / double(count), m_middle.y / double(count)};
    }

    void AddBeside(const TQuRef<KYxGeometry2>& geometry)
    {
        // The two attributes are independent, so a point that carries both gets a bar and a dot.
        if (const auto marker = TQu::FindAttribute<QVxGeoConstraintStateAttr>(*geometry))
            AddBar(geometry, *marker);
        if (const auto dot = TQu::FindAttribute<QVxShowCoincidentDotAttr>(*geometry))
            if (const auto point = TQuRefCast<KYxPoint2>(geometry))
                AddDot(point, *dot);
    }

    // Constraints whose curves meet at the same place share a bar.
    void AddWhereCurvesMeet()
    {
        struct Meeting
        {
            // Already moved by the marker's offset, and taken from the first constraint put here.
            PkGePoint2d place;
            std::vector<TQuRef<KYxConstraint2>> constraints;
        };
        std::vector<Meeting> meetings;
        for (const TQuRef<KYxConstraint2>& constraint : m_sketch->GetConstraints()) {
            const auto marker = TQu::FindAttribute<QVxGeoConstraintStateAttr>(*constraint);
            const std::optional<PkGePoint2d> place = marker ? FindMeetingPoint(*constraint) : std::nullopt;
            if (!place)
                continue;
            // The offset counts before places are compared. Two constraints that meet at (1, 1)
            // share a bar, but if one has the offset (0.5, 0) it gets its own bar at (1.5, 1).
            const PkGePoint2d moved = *place + marker->GetOffset();
            constexpr double kSamePlace = 1e-4;
            const auto same = std::ranges::find_if(
                meetings, [&](const Meeting& each) { return each.place.distanceTo(moved) < kSamePlace; });
            if (same == meetings.end())
                meetings.push_back({moved, {constraint}});
            else
                same->constraints.push_back(constraint);
        }
        for (const Meeting& meeting : meetings) {
            QVxGlyphBar bar = MakeBar(meeting.place, GetWayOut(meeting.place));
            // A meeting starts with one constraint, so front() exists. Only constraints with a
            // marker got into the list, which is why the attributes found here and below are used
            // without a test.
            const auto first = TQu::FindAttribute<QVxGeoConstraintStateAttr>(*meeting.constraints.front());
            // The proxy of the grip names the sketch alone, as the bar may stand for several
            // constraints.
            bar.grip = first->GetProxy<Proxy>({.sketch = m_sketch});
            for (const TQuRef<KYxConstraint2>& constraint : meeting.constraints)
                AddGlyph(bar, *TQu::FindAttribute<QVxGeoConstraintStateAttr>(*constraint), {}, constraint);
            m_list.Add(bar.Build());
        }
    }

private:
    // The grip stays null unless the caller sets it; the bar of a dot goes without one.
    QVxGlyphBar MakeBar(const PkGePoint2d& place, const PkGeVector2d& side) const
    {
        return {.place = {place.x, place.y, 0},
                .side = {side.x, side.y, 0},
                .grip = nullptr,
                .frame = MakeCounted<QVxGeoConstraintBoxModelProxy>(),
                .glyphs = {}};
    }

    void AddGlyph(QVxGlyphBar& bar, QVxGlyphMarker& marker, const TQuRef<KYxGeometry2>& geometry,
                  const TQuRef<KYxConstraint2>& constraint) const
    {
        // An empty constraint stands for the projected glyph. The geometry may be empty instead,
        // as it is for bars where curves meet.
        const uint32_t type = constraint ? uint32_t(constraint->GetType()) : Proxy::Glyph::kProjected;
        bar.glyphs.push_back({GetSign(type), marker.GetProxy<Proxy>({m_sketch, geometry, constraint, type})});
    }

    void AddBar(const TQuRef<KYxGeometry2>& geometry, QVxGeoConstraintStateAttr& marker)
    {
        // Filled by FindPlace, so that call has to come before MakeBar.
        PkGeVector2d side;
        const PkGePoint2d place = FindPlace(*geometry, side) + marker.GetOffset();
        QVxGlyphBar bar = MakeBar(place, side);
        // The projected glyph goes in first and so leads the bar; the constraints follow in the
        // order the sketch returns them.
        if (TQu::FindAttribute<QVxShowConstraintBoxAttr>(*geometry))
            AddGlyph(bar, marker, geometry, {});
        for (const TQuRef<KYxConstraint2>& constraint : m_sketch->GetConstraints(KYxConstraint2::_GetMeta(), *geometry))
            if (constraint->HasState(KYxConstraint2::GlyphShown))
                AddGlyph(bar, marker, geometry, constraint);
        // A marker alone doesn't make a bar: with no glyph to show, nothing is added.
        if (bar.glyphs.empty())
            return;
        bar.grip = marker.GetProxy<Proxy>({.sketch = m_sketch, .geometry = geometry});
        m_list.Add(bar.Build());
    }

    void AddDot(const TQuRef<KYxPoint2>& point, QVxShowCoincidentDotAttr& marker)
    {
        const PkGePoint2d place = point->GetPosition();
        const TQuRef<VOxDisplayListItem> dot(new VOxDisplayListPoint({place.x, place.y, 0}));
        m_list.Add(dot);
        const JOxColor color =
            marker.IsTooltipShown() ? JOxColor{0.95f, 0.3f, 0.1f, 1} : JOxColor{0.95f, 0.75f, 0.1f, 1};
        dot->PushAttribute(MakeCounted<VOxColorMaterialPrimAttr>(color));
        dot->PushAttribute(MakeCounted<VOxDepthPriorityPrimAttr>(1));
        // The dot shows either way; the bar that names the constraints of the point comes only
        // with the tooltip.
        if (!marker.IsTooltipShown())
            return;
        QVxGlyphBar bar = MakeBar(place, GetWayOut(place));
        for (const TQuMetaType* type : {KYxCoincident2::_GetMeta(), KYxMidPoint2::_GetMeta()})
            for (const TQuRef<KYxConstraint2>& constraint : m_sketch->GetConstraints(type, *point))
                AddGlyph(bar, marker, point, constraint);
        if (!bar.glyphs.empty())
            m_list.Add(bar.Build());
    }

    // Where its bar stands, and on which side of it.
    PkGePoint2d FindPlace(const KYxGeometry2& geometry, PkGeVector2d& side) const
    {
        // Whatever isn't a curve is taken to be a position, without a check. A new kind of
        // geometry that is neither would break the cast below.
        const std::unique_ptr<PkGeEntity3d> shape = geometry.GetGeometry();
        const auto* curve = dynamic_cast<const PkGeCurve3d*>(shape.get());
        if (!curve) {
            const PkGePoint2d place = m_sketch->ToSketch(static_cast<const PkGePosition3d&>(*shape).point3d());
            side = GetWayOut(place);
            return place;
        }
        double start, end;
        curve->getInterval(start, end);
        const double middle = (start + end) / 2;
        const PkGePoint3d point = curve->evalPoint(middle);
        const PkGePoint2d place = m_sketch->ToSketch(point);
        // Both ends of the derivative are mapped to the sketch and subtracted, so the position of
        // the plane drops out and only the direction remains.
        const PkGeVector2d along = m_sketch->ToSketch(point + curve->evalDerivative(middle)) - place;
        // A quarter turn of the direction: (3, 4) has length 5 and gives (-0.8, 0.6). A derivative
        // of zero has no direction, so the way out serves instead.
        side =
            along.length() > 0 ? PkGeVector2d{-along.y / along.length(), along.x / along.length()} : GetWayOut(place);
        // Of the two sides of the curve, takes the outer one. With the way out (1, 0), the side
        // (-0.8, 0.6) has the product -0.8 and turns into (0.8, -0.6).
        if (side.dotProduct(GetWayOut(place)) < 0)
            side = side * -1;
        return place;
    }

    // Away from what is drawn.
    PkGeVector2d GetWayOut(const PkGePoint2d& place) const
    {
        // At the middle itself there is no direction to normalize, so a fixed diagonal of nearly
        // unit length stands in.
        const PkGeVector2d way = place - m_middle;
        constexpr double kDiagonal = 0.7071;
        return way.length() > PkGeContext::gTol.equalPoint() ? way * (1 / way.length())
                                                             : PkGeVector2d{kDiagonal, kDiagonal};
    }

    TQuRef<KYxPlanarSketch> m_sketch;
    // Borrowed from the caller; it has to outlive this object.
    VOxDisplayList& m_list;
    PkGePoint2d m_middle; // of all points
};
} // namespace

void AddSketchGlyphs(WUxSketchNode& node, VOxDisplayList& list)
{
    Glyphs glyphs(node.GetSketch(), list);
    for (const TQuRef<KYxGeometry2>& geometry : node.GetSketch()->GetGeometries())
        glyphs.AddBeside(geometry);
    glyphs.AddWhereCurvesMeet();
}

// The point in sketch coordinates where the two curves of a perpendicular or tangent constraint
// touch. Empty for other types, for a constraint that isn't intact or doesn't bind exactly two
// curves, and for curves that stay apart.
std::optional<PkGePoint2d> FindMeetingPoint(const KYxConstraint2& constraint)
{
    const std::vector<TQuRef<KYxGeometry2>>& bound = constraint.GetGeometries();
    if ((constraint.GetType() != Type::Perpendicular && constraint.GetType() != Type::Tangent) || bound.size() != 2 ||
        !constraint.IsIntact())
        return {};
    // Owns the shapes while the plain pointers below look into them.
    const std::unique_ptr<PkGeEntity3d> shapes[] = {bound[0]->GetGeometry(), bound[1]->GetGeometry()};
    const auto *a = dynamic_cast<const PkGeCurve3d*>(shapes[0].get()),
               *b = dynamic_cast<const PkGeCurve3d*>(shapes[1].get());
    if (!a || !b)
        return {};
    PkGePoint3d onOther;
    const PkGePoint3d point = a->closestPointTo(*b, onOther);
    constexpr double kMeet = 1e-4; // what the search for the nearest points leaves
    // Curves can satisfy the constraint without touching: two perpendicular lines whose nearest
    // ends are 0.5 apart have no meeting point.
    if (point.distanceTo(onOther) > kMeet)
        return {};
    return constraint.GetPlanarSketch()->ToSketch(point);
}
