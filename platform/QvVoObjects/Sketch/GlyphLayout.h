// Where a sketch, in the plane or in space, shows the glyphs of its constraints and the dots of its points.
#pragma once

#include "QvVoObjects/Sketch/ConstraintGlyph.h"
#include "QvVoObjects/Sketch/ConstraintMarkers.h"
#include "QvVoObjects/Sketch/ConstraintProxy.h"

#include <algorithm>
#include <optional>

// The kind of sketch says which classes its objects have, and what only it knows. All places are those of the list.
template <class Kind> class QVxGlyphLayout
{
public:
    using Sketch = typename Kind::Sketch;
    using Geometry = typename Kind::Geometry;
    using Constraint = typename Kind::Constraint;
    using Marker = typename Kind::Marker;
    using Proxy = typename Kind::Proxy;

    // Averages the positions of the sketch's points; the sides of later bars lead away from that
    // middle. Points at (0,0), (4,0) and (2,3) sum to (6,3), and a third of that is (2,1). The
    // list is kept by reference and must outlive the layout.
    QVxGlyphLayout(const TQuRef<Sketch>& sketch, VOxDisplayList& list) : m_sketch(sketch), m_list(list)
    {
        PkGeVector3d sum;
        double count = 0;
        for (const TQuRef<Geometry>& geometry : sketch->GetGeometries())
            if (const auto point = TQuRefCast<typename Kind::Point>(geometry)) {
                sum = sum + Kind::GetPlace(*point).asVector();
                ++count;
            }
        if (count > 0)
            m_middle = PkGePoint3d::kOrigin + sum * (1 / count);
    }

    // The order matters, since MakeBar looks at the bars made before: those of the geometry choose
    // their sides first, and the ones where curves meet give way to them.
    void Add()
    {
        for (const TQuRef<Geometry>& geometry : m_sketch->GetGeometries()) {
            AddBar(geometry);
            if (const auto dot = TQu::FindAttribute<QVxShowCoincidentDotAttr>(*geometry);
                dot && MayHaveDot(*geometry)) // what it marked may be gone
                AddDot(geometry, *dot);
        }
        AddWhereCurvesMeet();
    }

private:
    // In the units of the list. Closer places count as one, both for bars that compete for a side
    // and for meetings that share a bar.
    static constexpr double kSamePlace = 1e-4;

    // On the other side where one stands already.
    QVxGlyphBar MakeBar(const PkGePoint3d& place, PkGeVector3d side)
    {
        // Taken means that an earlier bar at this place has a side pointing into the same half.
        // With (0,1,0) there already, a new side of (0.6,0.8,0) gives a product of 0.8 and turns
        // to (-0.6,-0.8,0); one at a right angle gives 0 and stays.
        const auto isTaken = [&](const auto& bar) {
            return bar.first.distanceTo(place) < kSamePlace && bar.second.dotProduct(side) > 0;
        };
        if (std::ranges::any_of(m_bars, isTaken))
            side = side * -1;
        m_bars.emplace_back(place, side);
        return {.place = place, .side = side, .grip = nullptr, .frame = Kind::MakeBoxProxy(), .glyphs = {}};
    }

    void AddGlyph(QVxGlyphBar& bar, QVxGlyphMarker& marker, const TQuRef<Geometry>& geometry,
                  const TQuRef<Constraint>& constraint) const
    {
        // The type is also part of the key by which the marker keeps its proxies, so a rebuild
        // finds the same proxy again and a selection still matches.
        const uint32_t type = constraint ? uint32_t(constraint->GetType()) : Proxy::Glyph::kProjected;
        bar.glyphs.push_back({constraint ? Kind::GetSign(constraint->GetType()) : QVxGlyphSign::Projected,
                              marker.template GetProxy<Proxy>({m_sketch, geometry, constraint, type})});
    }

    void AddBar(const TQuRef<Geometry>& geometry)
    {
        const auto marker = TQu::FindAttribute<Marker>(*geometry);
        const auto projected = geometry->IsGeomFlagOn(Geometry::Projected)
                                   ? TQu::FindAttribute<QVxShowConstraintBoxAttr>(*geometry)
                                   : nullptr;
        if (!marker && !projected)
            return;
        PkGeVector3d side;
        // The side belongs to the geometry's own place, so moving a bar changes where it stands
        // but not the side it asks for.
        const PkGePoint3d own = FindPlace(*geometry, side);
        QVxGlyphBar bar = MakeBar(marker ? Kind::Place(*marker, own) : own, side);
        if (projected)
            AddGlyph(bar, *projected, geometry, {});
        if (marker) {
            // Only a bar with this marker gets a grip; one that shows just the projected sign
            // keeps a null one. The grip's type is kNoType, which sets its key apart from those of
            // the constraints.
            bar.grip = marker->template GetProxy<Proxy>({.sketch = m_sketch, .geometry = geometry});
            for (const TQuRef<Constraint>& constraint : m_sketch->GetConstraints(Constraint::_GetMeta(), *geometry))
                if (constraint->HasState(Constraint::GlyphShown))
                    AddGlyph(bar, *marker, geometry, constraint);
        }
        if (!bar.glyphs.empty())
            m_list.Add(bar.Build());
    }

    // The dot of a curve is in its middle.
    void AddDot(const TQuRef<Geometry>& geometry, QVxShowCoincidentDotAttr& marker)
    {
        PkGeVector3d side;
        const PkGePoint3d place = FindPlace(*geometry, side);
        AddGlyphDot(m_list, place, marker.IsTooltipShown());
        if (!marker.IsTooltipShown())
            return;
        std::vector<TQuRef<Constraint>> constraints;
        const bool isOfMiddle = bool(TQuRefCast<typename Kind::Curve>(geometry));
        for (const TQuMetaType* type : {Kind::Coincident::_GetMeta(), Kind::MidPoint::_GetMeta()})
            for (const TQuRef<Constraint>& constraint : m_sketch->GetConstraints(type, *geometry)) {
                if (isOfMiddle && type == Kind::Coincident::_GetMeta())
                    continue; // somewhere else on the curve
                constraints.push_back(constraint);
                // Called for the side alone, which replaces the way out found for the dot. With
                // several curves the last one decides.
                for (const TQuRef<Geometry>& bound : constraint->GetGeometries())
                    if (TQuRefCast<typename Kind::Curve>(bound))
                        FindPlace(*bound, side); // beside the curve on which the point lies
            }
        QVxGlyphBar bar = MakeBar(place, side);
        bar.gap = 3; // the cursor gets there without leaving the dot
        for (const TQuRef<Constraint>& constraint : constraints)
            AddGlyph(bar, marker, geometry, constraint);
        if (!bar.glyphs.empty())
            m_list.Add(bar.Build());
    }

    // Constraints whose curves meet at the same place share a bar.
    void AddWhereCurvesMeet()
    {
        struct Meeting
        {
            PkGePoint3d place;
            std::vector<TQuRef<Constraint>> constraints;
        };
        std::vector<Meeting> meetings;
        for (const TQuRef<Constraint>& constraint : m_sketch->GetConstraints()) {
            const auto marker = TQu::FindAttribute<Marker>(*constraint);
            // No marker or no meeting leaves the constraint out, so each one in the groups below
            // has a marker; the later lookups rely on that.
            const std::optional<PkGePoint3d> own = marker ? Kind::FindMeeting(*constraint) : std::nullopt;
            if (!own)
                continue;
            // Groups form by the place after the user's moves. In the plane, two constraints that
            // meet at (1,1) with offsets of (0,0) and (3,0) stand at (1,1) and (4,1) and get a bar
            // each.
            const PkGePoint3d place = Kind::Place(*marker, *own);
            const auto same = std::ranges::find_if(
                meetings, [&](const Meeting& each) { return each.place.distanceTo(place) < kSamePlace; });
            if (same == meetings.end())
                meetings.push_back({place, {constraint}});
            else
                same->constraints.push_back(constraint);
        }
        for (const Meeting& meeting : meetings) {
            QVxGlyphBar bar = MakeBar(meeting.place, GetWayOut(meeting.place));
            const auto first = TQu::FindAttribute<Marker>(*meeting.constraints.front());
            bar.grip = first->template GetProxy<Proxy>({.sketch = m_sketch});
            for (const TQuRef<Constraint>& constraint : meeting.constraints)
                AddGlyph(bar, *TQu::FindAttribute<Marker>(*constraint), {}, constraint);
            m_list.Add(bar.Build());
        }
    }

    // Where the bar of a geometry stands, and on which side of it.
    PkGePoint3d FindPlace(const Geometry& geometry, PkGeVector3d& side) const
    {
        const std::unique_ptr<PkGeEntity3d> shape = geometry.GetGeometry();
        if (const auto* point = dynamic_cast<const PkGePosition3d*>(shape.get())) {
            const PkGePoint3d place = Kind::ToList(*m_sketch, point->point3d());
            side = GetWayOut(place);
            return place;
        }
        const auto* curve = dynamic_cast<const PkGeCurve3d*>(shape.get());
        if (!curve)
            return {};
        double start, end;
        curve->getInterval(start, end);
        const PkGePoint3d middle = curve->evalPoint((start + end) / 2);
        const PkGePoint3d place = Kind::ToList(*m_sketch, middle);
        // ToList converts places, not directions, so the tip of the derivative is converted and
        // the place taken off it.
        const PkGeVector3d along =
            (Kind::ToList(*m_sketch, middle + curve->evalDerivative((start + end) / 2)) - place).normal();
        // Removes from the way out its part along the curve. With out (0.6,0.8,0) and along
        // (1,0,0) the product is 0.6, and (0,0.8,0) remains, which becomes (0,1,0).
        const PkGeVector3d out = GetWayOut(place), across = out - along * out.dotProduct(along);
        constexpr double kClear = 1e-3;
        // When the way out runs along the curve, almost nothing remains and its direction would be
        // chance. Z crossed with the curve's direction serves then: (1,0,0) gives (0,1,0).
        side = across.length() > kClear ? across.normal() : PkGeVector3d::kZAxis.crossProduct(along).normal();
        return place;
    }

    // Away from what is drawn.
    PkGeVector3d GetWayOut(const PkGePoint3d& place) const
    {
        const PkGeVector3d way = place - m_middle;
        // A place right in the middle, as in a sketch with a single point, has no way out and gets
        // the diagonal instead.
        return way.isZeroLength() ? PkGeVector3d{1, 1, 0}.normal() : way.normal();
    }

    TQuRef<Sketch> m_sketch;
    VOxDisplayList& m_list;
    PkGePoint3d m_middle;                                     // of all points
    std::vector<std::pair<PkGePoint3d, PkGeVector3d>> m_bars; // where they stand, and on which side
};
