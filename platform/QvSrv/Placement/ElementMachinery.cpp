/*
 * Turns what is picked or typed for a template's arguments into geometry, places and values on the
 * template's copy, and back into a KYxTemplateValue. Make chooses the machinery by the kind of the
 * argument; SetValue loads what an existing feature has, UpdatePlacement writes to the argument
 * and its transform, and GetValue collects the result. Present picks in the selection set go
 * before the stored ones in m_stored. A sketch's place is m_face times a net transform, whose
 * current share is provisional until it is absorbed or dropped.
 */
#include "QvSrv/Placement/ElementMachinery.h"

#include "QvSrv/Dimension/UnitUtil.h"
#include "QvSrv/Placement/CatalogPlacementData.h"
#include "QvSrv/Selection/GeometrySelection.h"
#include "QvSrv/WorkFeature/CGRequestBuilder.h"
#include "QvSrv/WorkFeature/ReferenceUtil.h"
#include "Vy-Qoj/Geometry.h"
#include "WyKernel/UnitEquationParser.h"
#include "ky/Resources.h"
#include "ky/Sketch/PlanarSketch.h"
#include "ky/Sketch/SketchOccNode.h"
#include "ky/WorkFeature/WorkFeatures.h"
#include "tqu/ValueImpl.h"

#include <algorithm>
#include <cmath>

TQU_META_IMPL(KYxSolvedSubstitutionMap, KYxNode)

KYxSolvedSubstitutionMap::KYxSolvedSubstitutionMap() = default;

// --- What all have in common -----------------------------------------------------------------------------------------

std::unique_ptr<QVxInterfaceElementMachinery>
QVxInterfaceElementMachinery::Make(QVxPlacementInterfaceElementCtx& element)
{
    switch (element.GetTemplateArg()->GetKind()) {
    case KYxTemplateArg::Vertex:
        return std::make_unique<QVxVertexElementMachinery>(element);
    case KYxTemplateArg::SketchPlane:
        return std::make_unique<QVxSketchPlaneElementMachinery>(element);
    case KYxTemplateArg::Surface:
        return std::make_unique<QVxSurfaceElementMachinery>(element);
    case KYxTemplateArg::Real:
        return std::make_unique<QVxRealElementMachinery>(element);
    case KYxTemplateArg::PunchTool:
        return std::make_unique<QVxPunchToolElementMachinery>(element);
    case KYxTemplateArg::Plane:
        return std::make_unique<QVxPlaneElementMachinery>(element);
    case KYxTemplateArg::MatchedFace:
        return std::make_unique<QVxMatchedFaceElementMachinery>(element);
    case KYxTemplateArg::MatchedEdge:
        return std::make_unique<QVxMatchedEdgeElementMachinery>(element);
    case KYxTemplateArg::Curve:
        return std::make_unique<QVxCurveElementMachinery>(element);
    case KYxTemplateArg::SolvedSubstMap:
        return std::make_unique<QVxSolvedSubstMapElementMachinery>(element);
    case KYxTemplateArg::Table:
        return std::make_unique<QVxTableElementMachinery>(element);
    default:
        // Other kinds get the base class, which keeps a value and places nothing; its
        // UpdatePlacement succeeds without doing anything.
        return std::make_unique<QVxInterfaceElementMachinery>(element);
    }
}

TQuRef<KYxTemplateArg> QVxInterfaceElementMachinery::GetArg() const
{
    return m_element.GetTemplateArg();
}

int32_t QVxInterfaceElementMachinery::GetKind() const
{
    return GetArg()->GetKind();
}

int32_t QVxInterfaceElementMachinery::GetOrderKey() const
{
    return GetArg()->GetOrder();
}

JAxResult QVxInterfaceElementMachinery::UpdatePlacement(QVxCatalogPlacementDataCtx&)
{
    return {};
}

PkGeMatrix3d QVxInterfaceElementMachinery::GetPlacementTransform(const QVxCatalogPlacementDataCtx&) const
{
    return {};
}

TQuRef<KYxNode> QVxInterfaceElementMachinery::GetResult() const
{
    return m_element.GetFeature() ? m_element.GetFeature()->GetState(m_element.GetStateIndex()) : nullptr;
}

KYxTemplateValue QVxInterfaceElementMachinery::GetValue() const
{
    // The flag is held apart from m_stored, so it can change while the stored picks stay. It is
    // merged here, and SetValue splits it off again.
    KYxTemplateValue value = m_stored;
    value.isReversed = m_isReversed;
    return value;
}

void QVxInterfaceElementMachinery::SetValue(const KYxTemplateValue& value)
{
    m_stored = value;
    m_isReversed = value.isReversed;
}

namespace {
std::vector<KYxWorkReference> GetPicks(const QVxPlacementInterfaceElementCtx& element)
{
    std::vector<KYxWorkReference> picks;
    for (const SmartPtr<ZOxSelection>& each : element.GetSelectionSet()->GetSelections())
        picks.push_back(QVxReferenceUtil::MakeReference(each));
    return picks;
}

// As the part has it now; null when it is lost.
std::unique_ptr<PkGeEntity3d> GetPicked(const KYxWorkReference& pick)
{
    std::vector<std::unique_ptr<PkGeEntity3d>> geometry;
    // Several pieces of geometry count as lost too, because the callers need exactly one entity.
    return kyx::GetPresentGeometry(pick, geometry) && geometry.size() == 1 ? std::move(geometry.front()) : nullptr;
}
} // namespace

// --- Geometry to pick ------------------------------------------------------------------------------------------------

KYxWorkReference QVxGeometryElementMachinery::GetStoredReference() const
{
    // This is the reference that came with SetValue, even if the user has picked something else
    // since; GetValue has the newer one.
    return m_stored.picks.empty() ? KYxWorkReference() : m_stored.picks.front();
}

JAxResult QVxGeometryElementMachinery::UpdatePlacement(QVxCatalogPlacementDataCtx&)
{
    const KYxTemplateValue value = GetValue();
    // GetValue has already put a present pick before the stored one, so the first entry is the one
    // to use. If its geometry is lost, the argument keeps what it had and the user is asked by the
    // prompt.
    std::shared_ptr<const PkGeEntity3d> geometry = value.picks.empty() ? nullptr : GetPicked(value.picks.front());
    if (!geometry)
        return JAxResult(MSG_KY_NO_TEMPLATE_PICK, {GetElementCtx().Prompt()});
    GetArg()->SetReversed(value.isReversed);
    GetArg()->SetGeometry(std::move(geometry));
    return {};
}

KYxTemplateValue QVxGeometryElementMachinery::GetValue() const
{
    KYxTemplateValue value = QVxInterfaceElementMachinery::GetValue();
    // An empty selection set doesn't clear the value: an edited feature that nobody has picked for
    // again keeps its stored reference.
    if (const std::vector<KYxWorkReference> picks = GetPicks(GetElementCtx()); !picks.empty())
        value.picks = {picks.front()};
    return value;
}

// --- Places of sketches ----------------------------------------------------------------------------------------------

TQuRef<KYxPlanarSketch> QVxSketchElementMachinery::PlanarSketch() const
{
    // The sketch is reached through its transform: the first planar sketch among the dependents is
    // taken, and without a transform there is none.
    const TQuRef<KYxTransform> place = GetTransform();
    for (const TQuRef<KYxNode>& each : place ? place->GetDependents() : std::vector<TQuRef<KYxNode>>())
        if (const auto sketch = TQuRefCast<KYxPlanarSketch>(each))
            return sketch;
    return {};
}

PkGeMatrix3d QVxSketchElementMachinery::GetPlacementMatrix() const
{
    // The order matters: the net transform turns and moves within the plane's own frame, then
    // m_face carries that into the part.
    return m_face * GetNetTransform();
}

PkGeMatrix3d QVxSketchElementMachinery::GetPlacementTransform(const QVxCatalogPlacementDataCtx&) const
{
    return GetPlacementMatrix();
}

void QVxSketchElementMachinery::AbsorbCurrentTransRot()
{
    // With 30 degrees absorbed and 15 current this gives 45 and 0. The sum, and so the placement,
    // stays the same; only a later drop can no longer take the 15 back.
    m_absorbedAngle += std::exchange(m_currentAngle, 0);
}

void QVxSketchElementMachinery::DropCurrentTransRot()
{
    m_currentAngle = 0;
}

namespace {
// As sketches stand on a plane: their origin is that of the part, brought onto it.
PkGePlane WithPartOrigin(const PkGePlanarEnt& plane)
{
    return {plane.closestPointTo(PkGePoint3d::kOrigin), plane.normal()};
}

PkGeMatrix3d FrameOf(const PkGePlane& plane, const PkGePoint3d& origin)
{
    PkGePoint3d ignored;
    PkGeVector3d x, y;
    // Only the directions come from the plane, the origin is the caller's. The third axis is
    // computed from the other two, which keeps the frame right-handed.
    plane.getCoordSystem(ignored, x, y);
    return PkGeMatrix3d().setCoordSystem(origin, x, y, x.crossProduct(y));
}

// Where the frame lies on the plane, whose normal it has.
void Locate(const PkGeMatrix3d& frame, const PkGePlane& plane, KYxTemplateValue& value)
{
    // The frame is expressed in the plane's coordinates, so its last column is the origin and its
    // first column the turned x axis. A frame at (2, 3) turned by 90 degrees has the first column
    // (0, 1), and atan2(1, 0) gives a quarter turn.
    const PkGeMatrix3d onPlane = FrameOf(plane, plane.pointOnPlane()).inverse() * frame;
    value.origin = {onPlane(0, 3), onPlane(1, 3)};
    value.angle = std::atan2(onPlane(1, 0), onPlane(0, 0));
}
} // namespace

QVxSketchPlaneElementMachinery::QVxSketchPlaneElementMachinery(QVxPlacementInterfaceElementCtx& element)
    : QVxSketchElementMachinery(element)
{
}

PkGePlane QVxSketchPlaneElementMachinery::GetPlane() const
{
    PkGePoint3d origin;
    PkGeVector3d x, y, z;
    m_face.getCoordSystem(origin, x, y, z);
    // The origin is where m_face puts m_originPoint, without the moves and turns of the net
    // transform.
    return {m_face * m_originPoint, x, y};
}

PkGeMatrix3d QVxSketchPlaneElementMachinery::GetNetTransform() const
{
    const PkGeVector2d moved{m_absorbed.x + m_current.x, m_absorbed.y + m_current.y};
    // The turn comes first and is about m_originPoint, so it never shifts that point. With the
    // point at (1, 0), a move of (2, 0) and any angle, the point ends at (3, 0).
    return PkGeMatrix3d().setToTranslation({moved.x, moved.y, 0}) *
           PkGeMatrix3d().setToRotation(m_absorbedAngle + m_currentAngle, PkGeVector3d::kZAxis, m_originPoint);
}

void QVxSketchPlaneElementMachinery::AbsorbCurrentTransRot()
{
    QVxSketchElementMachinery::AbsorbCurrentTransRot();
    m_absorbed = {m_absorbed.x + m_current.x, m_absorbed.y + m_current.y};
    m_current = {};
}

void QVxSketchPlaneElementMachinery::DropCurrentTransRot()
{
    QVxSketchElementMachinery::DropCurrentTransRot();
    m_current = {};
}

void QVxSketchPlaneElementMachinery::SetAligned(bool isAligned, bool isXAligned)
{
    m_isAligned = isAligned;
    m_isXAligned = isXAligned;
    // An axis that was picked under the old setting must not count for the new one. Until another
    // is picked, Recompute leaves the angle alone when aligned.
    m_acceptedAxes->RemoveAll();
}

void QVxSketchPlaneElementMachinery::Recompute(bool resetsAngle)
{
    const auto picked = DynamicCast<QVxGeometrySelection>(m_acceptedAxes->GetFirst());
    const std::unique_ptr<PkGeEntity3d> geometry = picked ? picked->AllocPkGeRep() : nullptr;
    const auto* line = dynamic_cast<const PkGeLinearEnt3d*>(geometry.get());
    if (m_isAligned && !line)
        return; // the user is about to pick the axis
    // This only matters without alignment, since an aligned sketch gets its angle from the axis
    // below.
    if (resetsAngle)
        m_absorbedAngle = m_currentAngle = 0;
    if (!m_isAligned)
        return;
    // The direction is brought into the frame of m_face, because the angles are measured there.
    const PkGeVector3d way = m_face.inverse() * line->direction();
    // The chosen sketch axis is turned onto the line. For the direction (0, 1) the x axis needs 90
    // degrees and the y axis none; for (1, 0) the x axis needs none and the y axis minus 90.
    m_absorbedAngle = m_isXAligned ? std::atan2(way.y, way.x) : std::atan2(-way.x, way.y);
    m_currentAngle = 0;
}

// What was picked last, or what the edited feature stands on. With the flag that may have turned over.
JAxResult QVxSketchPlaneElementMachinery::TakePick(bool isNew)
{
    const auto picked = DynamicCast<VOxSelection>(GetElementCtx().GetSelectionSet()->GetFirst());
    const std::vector<KYxWorkReference> picks = GetPicks(GetElementCtx());
    // A present pick goes before the stored one. The geometry is fetched anew on each call, so the
    // plane follows changes of the part.
    const std::unique_ptr<PkGeEntity3d> geometry = GetPicked(!picks.empty()           ? picks.front()
                                                             : m_stored.picks.empty() ? KYxWorkReference()
                                                                                      : m_stored.picks.front());
    const auto* found = dynamic_cast<const PkGePlanarEnt*>(geometry.get());
    if (!found)
        return JAxResult(MSG_KY_NO_TEMPLATE_PICK, {GetElementCtx().Prompt()});
    m_plane = WithPartOrigin(IsReversed() ? PkGePlane(found->pointOnPlane(), -found->normal())
                                          : PkGePlane(found->pointOnPlane(), found->normal()));
    // The same selection with another point counts as a new pick, because the point decides where
    // the sketch lands.
    const bool isOther = picked && (picked != m_taken || !picked->ClosestPoint().isEqualTo(m_takenAt));
    // By now m_plane is renewed but m_face is not. Turning the same pick over therefore needs
    // isNew, as Update passes it, or the frame would keep the old direction.
    if (!isOther && !isNew)
        return {};

    // On the same plane it stays where the user has moved it.
    const PkGeMatrix3d before = GetPlacementMatrix();
    // The point that has to stay in place is m_originPoint, not the zero of the frame. It is taken
    // with all moves so far, before m_face changes.
    PkGePoint3d place = before * m_originPoint;
    if (isOther) // a work plane has a space of its own
        place = QVxCGRequestBuilder::ToEditedPartsSpace() * picked->NetXform() * picked->ClosestPoint();
    place = m_plane.closestPointTo(place);
    m_face = FrameOf(m_plane, place);
    // The first frame only supplies directions; this one is shifted so that m_originPoint lands on
    // the place. With the point at (1, 0, 0), the place at (5, 5, 0) and axes along those of the
    // part, the origin becomes (4, 5, 0).
    m_face = FrameOf(m_plane, place - m_face * m_originPoint.asVector());
    const PkGeMatrix3d turned = m_face.inverse() * before;
    // On the same pick the whole former turn is read off in the new frame, including what was
    // current. The moves are part of m_face now, so they must be zero below or they would count
    // twice.
    m_absorbedAngle = isOther ? 0 : std::atan2(turned(1, 0), turned(0, 0));
    m_absorbed = m_current = {};
    m_currentAngle = 0;
    if (isOther) {
        m_taken = picked;
        m_takenAt = picked->ClosestPoint();
    }
    return {};
}

void QVxSketchPlaneElementMachinery::SetPicking(bool isPicking)
{
    m_before.reset();
    if (!isPicking)
        return;
    // Current moves and turns are not remembered, so they have to be absorbed before picking
    // begins if DropPick is to bring them back.
    m_before = {.taken = m_taken, .plane = m_plane, .face = m_face, .moved = m_absorbed, .angle = m_absorbedAngle};
    // The selections are copied into a set of their own, as the element's set changes while the
    // user picks.
    m_before->picks->SetSelections(GetElementCtx().GetSelectionSet()->GetSelections());
}

void QVxSketchPlaneElementMachinery::DropPick()
{
    if (!m_before)
        return;
    GetElementCtx().SetSelectionSet(m_before->picks);
    m_taken = m_before->taken;
    // Both the selection and its point are put back, so that TakePick below sees the old pick as
    // already taken and leaves the sketch at its place.
    m_takenAt = m_taken ? m_taken->ClosestPoint() : PkGePoint3d();
    m_plane = m_before->plane;
    m_face = m_before->face;
    m_absorbed = m_before->moved;
    m_absorbedAngle = m_before->angle;
    m_current = {};
    m_currentAngle = 0;
    m_before.reset();
    TakePick(true); // he may have reversed it
}

void QVxSketchPlaneElementMachinery::Update()
{
    TakePick(true);
}

JAxResult QVxSketchPlaneElementMachinery::UpdatePlacement(QVxCatalogPlacementDataCtx&)
{
    // Without the flag an unchanged pick only refreshes m_plane, so repeated updates don't disturb
    // what the user has moved.
    if (const JAxResult error = TakePick(false); error.IsError())
        return error;
    KYxTemplateValue value;
    Locate(GetPlacementMatrix(), m_plane, value);
    GetArg()->SetGeometry(std::make_shared<PkGePlane>(m_plane));
    // The origin was measured from the point of m_plane, so the transform has to follow this same
    // plane for SetPlace to mean the same spot.
    GetTransform()->Follow(m_plane);
    GetTransform()->SetPlace(value.origin, value.angle);
    return {};
}

KYxTemplateValue QVxSketchPlaneElementMachinery::GetValue() const
{
    KYxTemplateValue value = QVxSketchElementMachinery::GetValue();
    if (const std::vector<KYxWorkReference> picks = GetPicks(GetElementCtx()); !picks.empty())
        value.picks = {picks.front()};
    // Measured as in UpdatePlacement, so what is stored agrees with what the preview shows.
    Locate(GetPlacementMatrix(), m_plane, value);
    return value;
}

void QVxSketchPlaneElementMachinery::SetValue(const KYxTemplateValue& value)
{
    QVxSketchElementMachinery::SetValue(value);
    // This has to come first: it sets m_plane from the picks, and the origin in the value is
    // measured on that plane.
    TakePick(false);
    const PkGeMatrix3d onPlane = FrameOf(m_plane, m_plane.pointOnPlane());
    m_face = onPlane * PkGeMatrix3d().setToTranslation({value.origin.x, value.origin.y, 0});
    m_absorbedAngle = value.angle;
    m_currentAngle = 0;
    m_absorbed = m_current = {};
}

// --- Punch tools -----------------------------------------------------------------------------------------------------

PkGeMatrix3d QVxPunchToolElementMachinery::GetNetTransform() const
{
    // There is only a turn and no move, because the picked points decide where the tool stands.
    return PkGeMatrix3d().setToRotation(m_absorbedAngle + m_currentAngle, PkGeVector3d::kZAxis);
}

std::vector<KYxWorkReference> QVxPunchToolElementMachinery::GetPoints() const
{
    const std::vector<KYxWorkReference> picks = GetPicks(GetElementCtx());
    // Present picks replace the stored points as a whole; the two lists are never mixed.
    return picks.empty() ? m_stored.picks : picks;
}

void QVxPunchToolElementMachinery::ClearCenterPoints()
{
    GetElementCtx().GetSelectionSet()->RemoveAll();
    // The stored points must go too, or GetPoints would fall back on them once the selection set
    // is empty.
    m_stored.picks.clear();
    m_stamps.clear();
    m_planes.clear();
}

void QVxPunchToolElementMachinery::StandAt(size_t stamp)
{
    // The planes come from UpdatePlacement, one for each point; at() throws for an index beyond
    // them.
    const PkGePlane& plane = m_planes.at(stamp);
    m_face = FrameOf(plane, plane.pointOnPlane());
    // The argument and the transform get the plane with the part's origin, while m_face stands at
    // the point itself. Locate bridges the two: its origin is the distance of the point from the
    // plane's origin.
    GetArg()->SetGeometry(std::make_shared<PkGePlane>(WithPartOrigin(plane)));
    KYxTemplateValue value;
    Locate(GetPlacementMatrix(), WithPartOrigin(plane), value);
    GetTransform()->Follow(WithPartOrigin(plane));
    GetTransform()->SetPlace(value.origin, value.angle);
}

std::vector<TQuRef<KYxTransform>> QVxPunchToolElementMachinery::GetRelativeTransforms() const
{
    return {m_stamps.begin(), m_stamps.end()};
}

JAxResult QVxPunchToolElementMachinery::UpdatePlacement(QVxCatalogPlacementDataCtx&)
{
    // Both lists are rebuilt from the start, so their indexes keep matching the order of the
    // points.
    m_stamps.clear();
    m_planes.clear();
    for (const KYxWorkReference& each : GetPoints()) {
        const TQuRef<KYxPlanarSketch> sketch = KYxTemplateFeature::GetSketchOfPoint(each);
        const std::unique_ptr<PkGeEntity3d> geometry = GetPicked(each);
        const auto* point = dynamic_cast<const PkGePosition3d*>(geometry.get());
        if (!sketch || !point)
            return JAxResult(MSG_KY_NO_TEMPLATE_PICK, {GetElementCtx().Prompt()});
        // The point gives the place and its sketch the direction, so points from differently
        // oriented sketches can be stamped together.
        const PkGePlane plane(point->point3d(), sketch->GetPlane().normal());
        const PkGeMatrix3d face = FrameOf(plane, plane.pointOnPlane());
        m_planes.push_back(plane);
        // The first point must be set before the relative transforms are computed, since
        // GetPlacementMatrix uses the m_face that StandAt sets.
        if (m_planes.size() == 1)
            StandAt(0);
        // Each stamp is expressed relative to the first, which itself gets the identity. If the
        // second point lies 10 along x and the tool is turned by 90 degrees, its relative origin
        // is (0, -10), because it is seen from the turned tool.
        PkGePoint3d origin;
        PkGeVector3d x, y, z;
        (GetPlacementMatrix().inverse() * face * GetNetTransform()).getCoordSystem(origin, x, y, z);
        // The transforms serve the preview only and are made anew with each update, hence the
        // transient segment.
        m_stamps.emplace_back(TQuNew<KYxTransform>(TQu::TransientSegment()));
        m_stamps.back()->Follow(PkGePlane(origin, x, y));
    }
    return m_stamps.empty() ? JAxResult(MSG_KY_NO_TEMPLATE_PICK, {GetElementCtx().Prompt()}) : JAxResult();
}

KYxTemplateValue QVxPunchToolElementMachinery::GetValue() const
{
    KYxTemplateValue value = QVxSketchElementMachinery::GetValue();
    // Unlike the other elements, which keep the first pick, this one keeps all points.
    value.picks = GetPoints();
    value.angle = m_absorbedAngle + m_currentAngle;
    return value;
}

void QVxPunchToolElementMachinery::SetValue(const KYxTemplateValue& value)
{
    QVxSketchElementMachinery::SetValue(value);
    m_absorbedAngle = value.angle;
    m_currentAngle = 0;
}

// --- Values ----------------------------------------------------------------------------------------------------------

std::wstring QVxRealElementMachinery::GetText() const
{
    const TQuRef<KYxReal> parameter = GetParameter();
    // A text that was typed is returned as it was written, not as the parameter would format it.
    if (!m_stored.text.empty())
        return m_stored.text;
    // An equation without dependencies names nothing and can be shown as it stands. One such as a
    // * 2 with a = 5 is shown as its value 10 in the parameter's unit instead.
    if (parameter->GetDependencies().empty())
        return parameter->GetEquationWithUnits(); // the part may have others
    // It names parameters of the template, and the part may have others that are called so.
    return QVxUnitUtil::WriteExactly(KYxUnitContext(parameter->GetFragment()->GetUnitManager()),
                                     parameter->GetNominalValue(), parameter->GetUnit(), vyx::get_resabs());
}

JAxResult QVxRealElementMachinery::SetText(std::wstring_view text, double value)
{
    if (m_stored.text.empty()) {
        // The template's own text and equation are remembered before the first change, because
        // SetValue below replaces the equation.
        m_ownText = GetText();
        m_ownEquation = GetParameter()->GetEquation();
    }
    // Typing the original text again brings back the equation, not just its number, so the
    // parameter depends on the others as before. The stored text is then empty, which marks the
    // template's own value.
    const bool isOwn = text == m_ownText;
    const JAxResult result = isOwn ? GetParameter()->SetEquation(m_ownEquation) : GetParameter()->SetValue(value);
    if (result.IsOk())
        m_stored.text = isOwn ? std::wstring_view() : text;
    return result;
}

void QVxRealElementMachinery::SetValue(const KYxTemplateValue& value)
{
    QVxInterfaceElementMachinery::SetValue(value);
    // Names are those of the part, from which the template has their values already.
    const TQuRef<KYxReal> parameter = GetParameter();
    // A text that isn't a simple expression leaves the parameter alone, but m_stored has it
    // already, so GetText still shows it and GetValue still returns it.
    if (KYxUnitEquationParser::ParseSimpleExpression(value.text,
                                                     KYxUnitContext(parameter->GetFragment()->GetUnitManager())))
        parameter->SetEquation(value.text);
}

JAxResult QVxSolvedSubstMapElementMachinery::PostProcessDangNames(QVxCatalogPlacementDataCtx& context,
                                                                  const KYxTemplateArgFeatureMap& features,
                                                                  const KYxNodes& nodes, const YIxNameMap& names)
{
    // The features from the map are handled like the nodes; whatever is no feature, or null, is
    // skipped by the cast below.
    KYxNodes all = nodes;
    for (const auto& [arg, feature] : features)
        all.push_back(feature);
    for (const TQuRef<KYxNode>& node : all)
        if (const auto feature = TQuRefCast<KYxFeature>(node)) {
            feature->ChangeReferences([&](KYxWorkReference& reference) {
                const auto found = names.find(reference.entity);
                // A name is replaced only if the reference no longer leads to a single entity. One
                // that still does keeps its name, even if the map has another for it.
                if (found != names.end() && !GetPicked(reference))
                    reference.entity = found->second;
            });
            feature->FollowHistory();
            KYxComponent::Of(*feature)->MarkChanged(*feature);
        }
    // The part is computed once, after all features have their new names and are marked, so no
    // feature is computed against half of the changes.
    return context.sourcePart ? context.sourcePart->Update() : JAxResult();
}

bool QVxSolvedSubstMapElementMachinery::UpdateExtractorNameTable(KYxSolvedSubstitutionMap& map, KYxTemplateArg& arg,
                                                                 KYxInstance& instance)
{
    const auto* placed = dynamic_cast<const KYxTemplateFeature*>(&instance);
    // The order of the argument serves as an index into those of the placed feature. A negative
    // order becomes a huge number in the cast and is refused here as well.
    if (!placed || static_cast<size_t>(arg.GetOrder()) >= placed->GetArgs().size())
        return false;
    const std::vector<KYxWorkReference>& before = arg.GetPicks();
    const std::vector<KYxWorkReference>& now = placed->GetArgs()[arg.GetOrder()]->GetPicks();
    // Picks are paired by position. With three before and two now, two pairs are entered and the
    // third name gets no entry here.
    for (size_t i = 0; i < std::min(before.size(), now.size()); ++i)
        map.Set(before[i].entity, now[i].entity);
    // True means that at least one pair was entered.
    return !before.empty() && !now.empty();
}
