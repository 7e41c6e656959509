/*
 * Decides which constraint glyphs and coincidence dots of a sketch are to be seen, by attaching
 * marker attributes to its geometries and constraints and by setting a flag on the constraints.
 * Templates do the work for plane and space sketches alike; the public overloads only choose the
 * types. Adding markers, asking whether some are missing and asking whether all are shown or
 * hidden follow the same split: an intersected constraint carries its own marker, while other
 * constraints rely on the one of their geometry. The functions at the end deal with the tooltips
 * of the dots, whose state is kept in the dot's attribute.
 */
#include "Util/ConstraintBarUIUtil.h"

#include "QvSrv/Constraint/Util.h"
#include "QvSrv/Selection/Sketch/Sketch3dSelection.h"
#include "QvSrv/Selection/Sketch/SketchSelection.h"
#include "QvSrv/Sketch/SketchUtil.h"
#include "QvVoObjects/Sketch/SketchGlyphs.h"
#include "QvVoObjects/Sketch3d/Sketch3dGlyphs.h"
#include "VO/SceneUtil.h"
#include "VO/SceneView.h"
#include "VOData/DLSelection.h"

#include <algorithm>

namespace {
template <class Marker> bool Has(const KYxObject& object)
{
    return bool(TQu::FindAttribute<Marker>(object));
}

// What may have a dot: the geometry, and the points that it is drawn through.
template <class Curve, class Geometry> std::vector<TQuRef<Geometry>> GetPlacesOfDots(const TQuRef<Geometry>& geometry)
{
    std::vector<TQuRef<Geometry>> places{geometry};
    if (const auto curve = TQuRefCast<Curve>(geometry))
        places.insert(places.end(), curve->GetPoints().begin(), curve->GetPoints().end());
    // Runs after the points have been added, so that the geometry and its points pass the same
    // test. A curve may drop out while its points stay.
    std::erase_if(places, [](const TQuRef<Geometry>& each) { return !MayHaveDot(*each); });
    return places;
}

// Attaches the markers for one geometry and appends each new attribute to added, which keeps what
// it had. The attributes are created in the segment, so without one, or without geometry or
// sketch, nothing is done.
template <class Marker, class Curve, class Geometry, class Sketch>
void AddMarkers(const TQuRef<Geometry>& geometry, const TQuRef<Sketch>& sketch, TQuSegment* segment,
                std::vector<TQuRef<KYxAttribute>>& added)
{
    if (!geometry || !sketch || !segment)
        return;
    bool hasGlyphInBar = false;
    for (const auto& constraint : qvsrv::QVxUtil::GetDisplayConstraints(*sketch, *geometry)) {
        // A constraint in the geometry's bar needs only its flag here, because the bar as a whole
        // has one marker, on the geometry. An intersected one stands apart from the bar and gets a
        // marker of its own.
        if (!qvsrv::QVxUtil::IsIntersectedConstraint(*constraint)) {
            constraint->SetFlag(constraint->GlyphShown);
            hasGlyphInBar = true;
        } else if (!Has<Marker>(*constraint))
            added.push_back(KYxNewAttribute<Marker>(*constraint, *segment));
    }
    if (hasGlyphInBar)
        added.push_back(KYxNewAttribute<Marker>(*geometry, *segment));
    if (geometry->IsGeomFlagOn(Geometry::Projected) && !Has<QVxShowConstraintBoxAttr>(*geometry))
        added.push_back(KYxNewAttribute<QVxShowConstraintBoxAttr>(*geometry, *segment));
    for (const TQuRef<Geometry>& place : GetPlacesOfDots<Curve>(geometry))
        if (!Has<QVxShowCoincidentDotAttr>(*place))
            added.push_back(KYxNewAttribute<QVxShowCoincidentDotAttr>(*place, *segment));
}

// The counterpart of AddMarkers, which changes nothing: true as soon as one constraint lacks its
// glyph marker or one point its dot. Geometry and sketch must not be null here; the callers check
// that.
template <class Marker, class Curve, class Geometry, class Sketch>
bool LacksMarkers(const TQuRef<Geometry>& geometry, const TQuRef<Sketch>& sketch)
{
    const auto lacksGlyph = [&](const auto& constraint) {
        // The marker is looked for where AddMarkers puts it: on the constraint if it is
        // intersected, else on the geometry. The two places must be changed together.
        return qvsrv::QVxUtil::IsIntersectedConstraint(*constraint) ? !Has<Marker>(*constraint)
                                                                    : !Has<Marker>(*geometry);
    };
    const auto lacksDot = [](const auto& place) { // that of a curve's middle alone is no reason to show more
        // Only the curve itself is passed over; its points are in the same list and are still
        // asked. A line whose start point has no dot therefore counts as lacking one.
        return !TQuRefCast<Curve>(place) && !Has<QVxShowCoincidentDotAttr>(*place);
    };
    return std::ranges::any_of(qvsrv::QVxUtil::GetDisplayConstraints(*sketch, *geometry), lacksGlyph) ||
           std::ranges::any_of(GetPlacesOfDots<Curve>(geometry), lacksDot);
}

template <class Sketch> void DeleteMarkers(const TQuRef<Sketch>& sketch)
{
    if (!sketch)
        return;
    const auto deleteOf = [](const auto& object) {
        for (const TQuRef<TQuIDed>& attribute : TQu::GetAttributes(*object))
            if (TQuRefCast<QVxGlyphMarker>(attribute))
                TQuRefDeleteTarget(attribute);
    };
    std::ranges::for_each(sketch->GetGeometries(), deleteOf);
    for (const auto& constraint : sketch->GetConstraints()) {
        deleteOf(constraint);
        // The flag has to go along with the attributes, since AllConstraintsShowHide reads both
        // and would otherwise not find the constraint hidden.
        constraint->SetFlag(constraint->GlyphShown, false);
    }
}

bool IsOfDot(uint32_t type)
{
    return type == KYxConstraint2Type::PointOnCurve || type == KYxConstraint2Type::PointOnPoint;
}
} // namespace

void QVxConstraintBarUIUtil::HideAll(const TQuRef<KYxFeature>& sketch)
{
    // A feature is at most one of the two kinds of sketch. The cast to the other gives null, which
    // DeleteMarkers ignores, so both can simply be called.
    DeleteMarkers(TQuRefCast<KYxPlanarSketch>(sketch));
    DeleteMarkers(TQuRefCast<KYxSketch3d>(sketch));
    qvsrv::QVxUtil::UpdateScene(sketch);
}

// --- Plane sketches --------------------------------------------------------------------------------------------------

void QVxConstraintBarUIUtil::AddShowConstraintBoxAttr(const TQuRef<KYxGeometry2>& geometry,
                                                      const TQuRef<KYxPlanarSketch>& sketch, TQuSegment* segment,
                                                      std::vector<TQuRef<KYxAttribute>>& added)
{
    AddMarkers<QVxGeoConstraintStateAttr, KYxCurve2>(geometry, sketch, segment, added);
}

bool QVxConstraintBarUIUtil::HasBoxToShow(const TQuRef<KYxGeometry2>& geometry)
{
    // The sketch comes from the geometry, so a null geometry or one outside a plane sketch has
    // nothing to show.
    const TQuRef<KYxPlanarSketch> sketch = geometry ? geometry->GetPlanarSketch() : nullptr;
    if (!sketch)
        return false;
    // A missing box is a reason only for a projected point. A projected curve without its box
    // doesn't make the result true by itself.
    const bool isProjectedPoint = TQuRefCast<KYxPoint2>(geometry) && geometry->IsGeomFlagOn(KYxGeometry2::Projected);
    return LacksMarkers<QVxGeoConstraintStateAttr, KYxCurve2>(geometry, sketch) ||
           (isProjectedPoint && !Has<QVxShowConstraintBoxAttr>(*geometry));
}

// --- Space sketches --------------------------------------------------------------------------------------------------

void QVxConstraintBarUIUtil::AddShowConstraintBoxAttr(const TQuRef<KYxGeometry3>& geometry,
                                                      const TQuRef<KYxSketch3d>& sketch, TQuSegment* segment,
                                                      std::vector<TQuRef<KYxAttribute>>& added)
{
    AddMarkers<QVxGeoConstraint3StateAttr, KYxCurve3>(geometry, sketch, segment, added);
}

bool QVxConstraintBarUIUtil::HasBoxToShow(const TQuRef<KYxGeometry3>& geometry)
{
    const TQuRef<KYxSketch3d> sketch = geometry ? geometry->GetSketch3d() : nullptr;
    return sketch && LacksMarkers<QVxGeoConstraint3StateAttr, KYxCurve3>(geometry, sketch);
}

bool QVxConstraintBarUIUtil::IsToShowDot3(const TQuRef<KYxGeometry3>& geometry)
{
    return geometry && MayHaveDot(*geometry);
}

// Changes nothing, in spite of its name: it tells whether everything in the sketch is already
// shown, or already hidden, as show asks. One deviation makes it false, so a sketch that is partly
// shown gives false for both values. A sketch without geometries and constraints gives true for
// both, a null one false.
bool QVxConstraintBarUIUtil::AllConstraintsShowHide(const TQuRef<KYxSketch3d>& sketch, bool show)
{
    if (!sketch)
        return false;
    // Projected geometries have a box that belongs to no constraint, so the loop over the
    // constraints wouldn't notice it.
    for (const TQuRef<KYxGeometry3>& geometry : sketch->GetGeometries())
        if (geometry->IsGeomFlagOn(KYxGeometry3::Projected) && Has<QVxShowConstraintBoxAttr>(*geometry) != show)
            return false;
    const auto isAsAsked = [&](const TQuRef<KYxConstraint3>& constraint) {
        TQuRef<KYxGeometry3> place;
        switch (constraint->GetType()) {
        case KYxConstraint3::PointOnPoint:
        case KYxConstraint3::PointOnCurve:
            // The first call also fills in place, the point with the dot, and must therefore stand
            // before the test of its attribute. A coincidence that isn't to be shown has no place
            // and counts as being as asked.
            return !qvsrv::QVxUtil::IsShowCoincident(*constraint, place) ||
                   Has<QVxShowCoincidentDotAttr>(*place) == show;
        case KYxConstraint3::Perpendicular:
        case KYxConstraint3::Tangent:
            // If the two curves meet, the glyph sits on the constraint and that marker alone
            // decides. Otherwise the constraint is judged like those below, by its flag and its
            // geometries.
            if (qvsrv::QVxUtil::IsIntersectedConstraint(*constraint))
                return Has<QVxGeoConstraint3StateAttr>(*constraint) == show;
            [[fallthrough]];
        case KYxConstraint3::Parallel:
        case KYxConstraint3::Collinear:
        case KYxConstraint3::Equal:
        case KYxConstraint3::Fixed:
        case KYxConstraint3::ParallelToX:
        case KYxConstraint3::ParallelToY:
        case KYxConstraint3::ParallelToZ:
            // The flag and the markers of all geometries must agree. If AddMarkers was called for
            // only one of two parallel lines, the flag is set but the other line has no marker:
            // the result is false for show, and because of the flag also for hide.
            return constraint->HasState(KYxConstraint3::GlyphShown) == show &&
                   std::ranges::all_of(constraint->GetGeometries(), [&](const TQuRef<KYxGeometry3>& each) {
                       return Has<QVxGeoConstraint3StateAttr>(*each) == show;
                   });
        default:
            // Other types have no glyph that is checked here, so they must not spoil the result.
            return true;
        }
    };
    return std::ranges::all_of(sketch->GetConstraints(), isAsAsked);
}

// --- Dots ------------------------------------------------------------------------------------------------------------

bool QVxConstraintBarUIUtil::IsCoincidentBox(const VOxDLSelection* glyph)
{
    // A null glyph gives a null proxy; then both casts below fail and the result is false.
    const SmartPtr<VOxDLModelProxy> proxy = glyph ? glyph->GetModelProxy() : nullptr;
    if (const auto* space = dynamic_cast<const QVxGeoConstraint3ModelProxy*>(proxy.get()))
        return space->GetConstraintType() == KYxConstraint3::PointOnPoint ||
               space->GetConstraintType() == KYxConstraint3::PointOnCurve ||
               space->GetConstraintType() == KYxConstraint3::MidPoint;
    const auto* plane = dynamic_cast<const QVxGeoConstraintModelProxy*>(proxy.get());
    return plane && IsOfDot(plane->GetConstraintType());
}

void QVxConstraintBarUIUtil::HideTooltip(const SmartPtr<ZOxSelectionSet>& selections)
{
    if (!selections)
        return;
    for (const SmartPtr<ZOxSelection>& selection : selections->GetSelections()) {
        // Declared inside the loop, so that a selection of another kind leaves the sketch null and
        // is skipped, instead of using what the one before it had.
        TQuRef<KYxNode> geometry, sketch;
        if (const auto* inPlane = dynamic_cast<const WUxSketchGeomSelection*>(selection.get());
            inPlane && inPlane->GetGeometry()) {
            geometry = inPlane->GetGeometry();
            sketch = inPlane->GetGeometry()->GetPlanarSketch();
        } else if (const auto* inSpace = dynamic_cast<const J4xSketch3dGeomSelection*>(selection.get());
                   inSpace && inSpace->GetGeometry()) {
            geometry = inSpace->GetGeometry();
            sketch = inSpace->GetGeometry()->GetSketch3d();
        }
        if (!sketch)
            continue;
        // Ends the whole search, not just this selection: in a sketch that isn't being edited no
        // tooltip is touched.
        if (QVxSketchUtil::SketchIsNotActive(sketch))
            return;
        const auto dot = TQu::FindAttribute<QVxShowCoincidentDotAttr>(*geometry);
        if (!dot || !dot->IsTooltipShown())
            continue;
        // The attribute is changed first, so that the update of the scene and the redrawing of the
        // view already see the new state. After the first tooltip that was hidden the function
        // returns; others in the selection stay.
        dot->ShowTooltip(false);
        qvsrv::QVxUtil::UpdateScene(sketch);
        if (VOxSceneView* view = VOxSceneUtil::GetActiveView())
            view->InvalidateView(4, true);
        return;
    }
}

void QVxConstraintBarUIUtil::TurnOffToolTip(const std::vector<SmartPtr<ZOxSelection>>& selections)
{
    for (const SmartPtr<ZOxSelection>& selection : selections) {
        const auto* glyph = dynamic_cast<const VOxDLSelection*>(selection.get());
        // Besides sorting out other glyphs, this makes sure that the glyph isn't null and that its
        // proxy is of one of the two kinds. The code below relies on that when it uses space
        // without a check.
        if (!IsCoincidentBox(glyph))
            continue;
        const SmartPtr<VOxDLModelProxy> proxy = glyph->GetModelProxy();
        TQuRef<KYxNode> point;
        if (const auto* plane = dynamic_cast<const QVxGeoConstraintModelProxy*>(proxy.get()))
            point = TQuRefCast<KYxPoint2>(plane->GetGeometry());
        else if (const auto* space = dynamic_cast<const QVxGeoConstraint3ModelProxy*>(proxy.get());
                 space->GetConstraintType() == KYxConstraint3::PointOnPoint)
            point = TQuRefCast<KYxPoint3>(space->GetGeometry());
        if (const auto dot = point ? TQu::FindAttribute<QVxShowCoincidentDotAttr>(*point) : nullptr)
            dot->ShowTooltip(false);
    }
}
