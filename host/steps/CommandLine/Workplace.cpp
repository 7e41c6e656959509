/*
 * Works out what a step applies to and at which point, from the edited document, its selection and
 * the last click. The constructor takes document, view, part, sketch, transform and units once,
 * while selection and click are read anew at each call. FindPlace prefers the point of the
 * selection and falls back on the line of sight of the last click, which FindClickedPlace follows
 * to a body or to the XY plane. Points found either way usually pass through Even, which rounds
 * them as far as they stay on the form that was hit.
 */
#include "steps/CommandLine/Workplace.h"

#include "Application.h"
#include "KU/SelectionSet.h"
#include "LastClick.h"
#include "QvSrv/Selection/Part/FaceSelection.h"
#include "QvSrv/Sketch/SketchGrid.h"
#include "QvSrv/Triad/XfmSceneUtil.h"
#include "QvSrv/WorkFeature/ReferenceUtil.h"
#include "QvVoObjects/3DAnnotationNode.h"
#include "VO/SceneView.h"
#include "Vy-Qoj/GeRep.h"
#include "Vy-Qoj/Geometry.h"
#include "ZOSrv/CommandCtx.h"
#include "ZOSrv/DocUtil.h"
#include "ZOSrv/Preferences/SketchPreferences.h"
#include "ZOSrv/SceneDoc.h"
#include "ky/Assembly/AssemblyFeature.h"
#include "ky/Part/Body.h"
#include "ky/Part/Extrusion.h"
#include "steps/Sketch/SketchRequest.h"

Workplace::Workplace(const Application& application)
    : m_shown(application.GetActiveDocument()), m_view(application.GetView())
{
    const ZOxSceneDoc* edited = KAxDocUtil::GetServerDocument(m_shown);
    if (!edited || !m_view)
        return;
    // Stays empty when the component isn't a part, and FindClickedPlace then looks for no bodies.
    m_part = TQuRefCast<KYxPart>(KYxComponent::Of(edited->GetTQuDb()));
    m_sketch = SketchRequest::FindSketch(*edited);
    // Kept by value: a Workplace that outlives a change of the edited part goes on with the old
    // transform.
    m_partToScene = QVx3dXfmSceneUtil::GetXformFromEditedPartToRoot();
    if (const TQuRef<KYxUnitManager> units = KYxUnitManager::Of(edited->GetTQuDb()))
        m_units = units->System();
}

TQuRef<KYxFeature> Workplace::FindExtrusionOf(const KYxFeature& sketch)
{
    // Assembly features count as well as extrusions, and the first dependent of either kind wins.
    for (const TQuRef<KYxNode>& dependent : sketch.GetDependents())
        if (TQuRefCast<KYxExtrusion>(dependent) || TQuRefCast<KYxAssemblyFeature>(dependent))
            return TQuRefCast<KYxFeature>(dependent);
    return {};
}

bool Workplace::IsForDrawing() const
{
    // The bit is the same in space.
    return m_sketch && (m_sketch->HasState(KYxPlanarSketch::Edited) || !FindExtrusionOf(*m_sketch));
}

std::vector<TQuRef<TQuIDed>> Workplace::GetSelectedObjects() const
{
    // Keeps the order of the selection and leaves out whatever isn't an object selection or has no
    // object.
    std::vector<TQuRef<TQuIDed>> objects;
    if (m_shown)
        for (const SmartPtr<ZOxSelection>& each : m_shown->GetPreSelectionSet()->GetSelections())
            if (const auto selected = DynamicCast<QVxObjectSelection>(each); selected && selected->GetSelectionObject())
                objects.push_back(selected->GetSelectionObject());
    return objects;
}

bool Workplace::HasClickedSince(const TQuIDed& made) const
{
    return m_shown && LastClick::HasClickedSince(*m_shown, made);
}

std::vector<TQuRef<KYxFeature>> Workplace::GetMakersOfSelected(const TQuIDed& made) const
{
    // Two faces made by the same feature yield it once, in the order in which they were selected.
    std::vector<TQuRef<KYxFeature>> makers;
    if (m_shown && LastClick::HasSelectedSince(*m_shown, made))
        for (const SmartPtr<ZOxSelection>& each : m_shown->GetPreSelectionSet()->GetSelections())
            if (const KYxWorkReference picked = QVxReferenceUtil::MakeReference(each); TQuRefCast<KYxBody>(picked.node))
                if (const TQuRef<KYxFeature> maker = QVxReferenceUtil::FindMaker(picked);
                    maker && !std::ranges::count(makers, maker))
                    makers.push_back(maker);
    return makers;
}

PkGePoint3d Workplace::FindPlaceInSketch() const
{
    // Without a planar sketch, so also in one in space, the coordinates of the part apply.
    const auto sketch = TQuRefCast<KYxPlanarSketch>(m_sketch);
    if (!sketch)
        return FindPlaceInPart().value_or(PkGePoint3d::kOrigin);
    // A block is edited where one of its instances shows it.
    const QVxCommandCtx* context =
        KAxDocUtil::GetServerDocument(m_shown)->FindActiveContext(ZOxSceneDoc::ECommandContext::Sketch);
    const PkGeMatrix3d toPart = context ? context->GetSketchTransform() : sketch->GetTransform();
    PkGePoint3d place = FindPlace(&toPart).value_or(PkGePoint3d::kOrigin);
    // The place can lie off the plane when a selection has no line of sight to go with it.
    // Dropping z projects it at right angles: (3, 4, 7) becomes (3, 4, 0).
    place.z = 0;
    return place;
}

// What was chosen in the browser has none: its point is the origin, though nobody has clicked there.
bool Workplace::HasPlace(const VOxSelection& selected) const
{
    if (!selected.ClosestPoint().isEqualTo(PkGePoint3d::kOrigin))
        return true;
    // The origin may also have been clicked in earnest. That is so when the last line of sight
    // passes it within the tolerance of the view, compared in the scene, where that line runs.
    const PkGePoint3d origin = selected.NetXform() * selected.ClosestPoint();
    const std::optional<PkGeLine3d> sight = LastClick::In(*m_shown);
    return sight && sight->distanceTo(origin) <= m_view->GetToleranceFigurer().GetTolerance(origin);
}

std::optional<PkGePoint3d> Workplace::FindPlace(const PkGeMatrix3d* sketchToPart) const
{
    // The rightmost factor applies first, so this goes from sketch to part to scene. The inverse
    // brings scene points into the sketch, or into the part when there is none.
    const PkGeMatrix3d fromScene = (sketchToPart ? m_partToScene * *sketchToPart : m_partToScene).inverse();
    const SmartPtr<VOxSelection> selected =
        m_shown ? VOxToSceneSelection(m_shown->GetPreSelectionSet()->GetLast()) : nullptr;
    std::optional<PkGeLine3d> sight = m_shown ? LastClick::In(*m_shown) : std::nullopt;
    // Whoever hits a dimension that crosses the part means what lies behind it.
    const bool isBeside = selected && TQuRefCast<QVx3DAnnotationNode>(selected->GetPath().Top());
    if (selected && !isBeside && HasPlace(*selected)) {
        const PkGePoint3d place = fromScene * (selected->NetXform() * selected->ClosestPoint());
        // What lies above or below a sketch, such as the far edge of the plate on which it is drawn, isn't seen in it
        // where it is nearest to it.
        if (!sketchToPart || !sight || PkGePlane::kXYPlane.isOn(place))
            return EvenOn(selected, place, fromScene, sketchToPart);
    }
    if (!sight)
        return std::nullopt;
    // A selected point off the sketch plane also ends up here. The line has to be in the target
    // coordinates, because it is met with their XY plane and with the shapes of the bodies.
    sight->transformBy(fromScene);
    return FindClickedPlace(*sight, sketchToPart);
}

PkGePoint3d Workplace::EvenOn(const SmartPtr<VOxSelection>& selected, const PkGePoint3d& place,
                              const PkGeMatrix3d& fromScene, bool isInSketch) const
{
    std::unique_ptr<PkGeEntity3d> form;
    if (const auto measured = DynamicCast<QVxMeasureableSelection>(selected)) {
        measured->SetTypes();
        form = measured->MakeSurface();
        if (!form)
            form = measured->MakeCurve(QVxMeasureableSelection::MeasuredCurve);
    }
    if (form)
        form->transformBy(fromScene);
    const auto onFace = DynamicCast<QIxFaceSelectionBase>(selected);
    // The face stays in the coordinates of the part, whereas place and form are in those of the
    // sketch when there is one. Its borders can therefore be tested only outside a sketch.
    return Even(place, form.get(), onFace && !isInSketch ? onFace->Face() : VYxFACE());
}

// On the body that was clicked, or else on the ground.
PkGePoint3d Workplace::FindClickedPlace(const PkGeLine3d& sight, bool isInSketch) const
{
    std::unique_ptr<PkGeEntity3d> form;
    VYxFACE face;
    double nearest = 0;
    if (m_part && !isInSketch)
        for (const TQuRef<KYxBody>& body : m_part->GetBodies()) {
            double way = 0;
            VYxENTITY hit;
            // The ray test has to come before the comparison, since it fills in the distance. A
            // first hit at 12 is kept until another body is hit at 7; one at 15 changes nothing.
            if (const VYxBODY shape = body->GetGeometry();
                shape &&
                vyx::ray_test_entity(sight.pointOnLine(), sight.direction(), vyx::get_resabs(), shape, way, hit) &&
                (!form || way < nearest)) {
                nearest = way;
                face = VYxFACE(hit);
                form = vyx::make_surface(face);
            }
        }
    if (form)
        return Even(sight.pointOnLine() + sight.direction() * nearest, form.get(), face);
    PkGePoint3d place;
    // A line of sight parallel to the plane never meets it.
    if (!sight.intersectWith(PkGePlane::kXYPlane, place))
        return PkGePoint3d::kOrigin;
    // Grid snapping takes the place of Even here, so the grid decides and not the decimal step.
    if (isInSketch && ZOxSketchPreferences().IsSnappingToGrid()) {
        const QVxSketchGrid grid(KAxDocUtil::GetServerDocument(m_shown)->GetTQuDb());
        const double pixel = m_view->GetGraphicsContext()->GetDrawTarget()->DeviceToWorld(1, 0);
        const PkGePoint2d snapped = grid.Snap({place.x, place.y}, pixel);
        return {snapped.x, snapped.y, 0};
    }
    return Even(place, &PkGePlane::kXYPlane);
}

namespace {
// What was picked lies only about there.
PkGePoint3d BringOnto(const PkGeEntity3d& form, const PkGePoint3d& place)
{
    if (const auto* surface = dynamic_cast<const PkGeSurface*>(&form))
        return surface->closestPointTo(place);
    const auto* curve = dynamic_cast<const PkGeCurve3d*>(&form);
    return curve ? curve->closestPointTo(place) : place;
}
} // namespace

double Workplace::FindTolerance(const PkGePoint3d& place) const
{
    return m_view->GetToleranceFigurer().GetTolerance(place);
}

// Nobody clicks more precisely than the view can tell.
double Workplace::FindStep(const PkGePoint3d& place) const
{
    const double unit = GetLengthUnit().InternalFactor();
    // The power of ten nearest to the tolerance on a logarithmic scale, counted in the user's
    // unit. With a factor of 0.1, a tolerance of 0.03 is 0.3 units and gives a step of 0.1 units,
    // or 0.01 internally; 0.04 is 0.4 units and gives a whole unit.
    return std::pow(10, std::round(std::log10(FindTolerance(place) / unit))) * unit;
}

PkGePoint3d Workplace::Round(const PkGePoint3d& place) const
{
    const double step = FindStep(place);
    return {std::round(place.x / step) * step, std::round(place.y / step) * step, std::round(place.z / step) * step};
}

PkGePoint3d Workplace::FindMiddle(const VYxFACE& face) const
{
    // The average point can miss the face, as in the hole of a ring; Even first brings it onto the
    // surface. The temporary surface lives until that call returns.
    return Even(vyx::average_point(face), vyx::make_surface(face).get(), face);
}

PkGePoint3d Workplace::Even(const PkGePoint3d& place, const PkGeEntity3d* form, const VYxFACE& face) const
{
    if (!form)
        return place;
    const double step = FindStep(place);
    PkGePoint3d even = BringOnto(*form, place);
    // A point that starts outside the borders is held to the surface alone, or else every move
    // would be refused.
    const bool isOnFace = face && vyx::is_point_on_face(even, face); // there may be a hole by now
    const auto moveTo = [&](const PkGePoint3d& moved) {
        if (form->isOn(moved) && (!isOnFace || vyx::is_point_on_face(moved, face)))
            even = moved;
    };
    if (const auto* plane = dynamic_cast<const PkGePlane*>(form)) { // one that leans tells only the third number
        const PkGeVector3d axes[] = {PkGeVector3d::kXAxis, PkGeVector3d::kYAxis, PkGeVector3d::kZAxis};
        // The axis closest to the normal can't run parallel to the plane, so the line always meets
        // it. On z = x / 2 with a step of 0.1, (1.27, 2.04, 0.635) is rounded to (1.3, 2, 0.6) and
        // meets the plane at (1.3, 2, 0.65).
        const PkGeVector3d across = std::ranges::max(
            axes, {}, [&](const PkGeVector3d& axis) { return std::abs(axis.dotProduct(plane->normal())); });
        if (PkGePoint3d met; PkGeLine3d(Round(even), across).intersectWith(*plane, met))
            moveTo(met);
    }
    // Each coordinate is tried alone, starting from what the earlier moves reached. On a cylinder
    // along z, the height becomes even although rounding x or y may leave the surface and be
    // refused.
    for (int axis = 0; axis < 3; ++axis) {
        PkGePoint3d moved = even;
        moved[axis] = std::round(moved[axis] / step) * step;
        moveTo(moved);
    }
    return even;
}
