/*
 * Turns picks into a work feature by one method. GetPicks brings the geometry of the selections
 * into the coordinates of the edited component, kyx::Fit tells whether it suits the method,
 * kyx::Solve gives the possible results, and ChooseSolution takes one of them. Judging a pick,
 * showing the result and building the request share GetPicks and Solve, so that they agree on the
 * solution. An empty list of picks means that some selection can't be used. The classes at the end
 * override which selections count, which solution is meant, or which value is used.
 */
#include "QvSrv/WorkFeature/CGRequestBuilders.h"

#include "QvSrv/Mesh/MeshSelection.h"
#include "QvSrv/Mesh/PointCloudSelection.h"
#include "QvSrv/Selection/Part/FaceSelection.h"
#include "QvSrv/Selection/Part/LoopSelection.h"
#include "QvSrv/Selection/Part/VertexSelection.h"
#include "QvSrv/Selection/Resources.h"
#include "QvSrv/Selection/Sketch/Sketch3dSelection.h"
#include "QvSrv/Selection/Sketch/SketchGeomSelections.h"
#include "QvSrv/Selection/WorkFeature/WorkfeatReqSelection.h"
#include "QvSrv/WorkFeature/CGSelectUtil.h"
#include "QvSrv/WorkFeature/CGUtil.h"
#include "QvSrv/WorkFeature/ReferenceUtil.h"
#include "Vy-Qoj/GeRep.h"
#include "ky/WorkFeature/PlacedGeometry.h"

#include <algorithm>

// The common base can't be created by its run-time class, but the methods can, as that is how
// builders are made. A new method class needs its own line below and a default constructor.
IMPLEMENT_DYNAMIC(QVxCGMethodReqBuilder, QVxCGRequestBuilder)

IMPLEMENT_DYNCREATE(LinearEdgeAxisReqBuilder, QVxCGMethodReqBuilder)
IMPLEMENT_DYNCREATE(LinearCurveAxisReqBuilder, QVxCGMethodReqBuilder)
IMPLEMENT_DYNCREATE(LinearCurve3dAxisReqBuilder, QVxCGMethodReqBuilder)
IMPLEMENT_DYNCREATE(TwoPointAxisReqBuilder, QVxCGMethodReqBuilder)
IMPLEMENT_DYNCREATE(TwoPlaneAxisReqBuilder, QVxCGMethodReqBuilder)
IMPLEMENT_DYNCREATE(RevolvedFaceAxisReqBuilder, QVxCGMethodReqBuilder)
IMPLEMENT_DYNCREATE(PointPlaneAxisReqBuilder, QVxCGMethodReqBuilder)
IMPLEMENT_DYNCREATE(PointSurfaceAxisReqBuilder, QVxCGMethodReqBuilder)
IMPLEMENT_DYNCREATE(LinePlaneAxisReqBuilder, QVxCGMethodReqBuilder)
IMPLEMENT_DYNCREATE(LoopCenterAxisReqBuilder, QVxCGMethodReqBuilder)
IMPLEMENT_DYNCREATE(PointLineAxisReqBuilder, QVxCGMethodReqBuilder)

IMPLEMENT_DYNCREATE(ThreePointPlaneReqBuilder, QVxCGMethodReqBuilder)
IMPLEMENT_DYNCREATE(TwoLinePlaneReqBuilder, QVxCGMethodReqBuilder)
IMPLEMENT_DYNCREATE(PointLinePlaneReqBuilder, QVxCGMethodReqBuilder)
IMPLEMENT_DYNCREATE(PointPlanePlaneReqBuilder, QVxCGMethodReqBuilder)
IMPLEMENT_DYNCREATE(LinePlanePlaneReqBuilder, QVxCGMethodReqBuilder)
IMPLEMENT_DYNCREATE(PlaneSurfacePlaneReqBuilder, QVxCGMethodReqBuilder)
IMPLEMENT_DYNCREATE(LineSurfacePlaneReqBuilder, QVxCGMethodReqBuilder)
IMPLEMENT_DYNCREATE(PointCurvePlaneReqBuilder, QVxCGMethodReqBuilder)
IMPLEMENT_DYNCREATE(TwoPlanePlaneReqBuilder, QVxCGMethodReqBuilder)
IMPLEMENT_DYNCREATE(PointSurfacePlaneReqBuilder, QVxCGMethodReqBuilder)
IMPLEMENT_DYNCREATE(TorusMidPlaneReqBuilder, QVxCGMethodReqBuilder)
IMPLEMENT_DYNCREATE(PlanarFacePlaneReqBuilder, QVxCGMethodReqBuilder)

IMPLEMENT_DYNCREATE(PointCloudPlaneReqBuilder, QVxCGMethodReqBuilder)

IMPLEMENT_DYNCREATE(ThreePlanePointReqBuilder, QVxCGMethodReqBuilder)
IMPLEMENT_DYNCREATE(LineSurfacePointReqBuilder, QVxCGMethodReqBuilder)
IMPLEMENT_DYNCREATE(VertexPointReqBuilder, QVxCGMethodReqBuilder)
IMPLEMENT_DYNCREATE(EdgeMidpointPointReqBuilder, QVxCGMethodReqBuilder)
IMPLEMENT_DYNCREATE(SketchCGPointReqBuilder, QVxCGMethodReqBuilder)
IMPLEMENT_DYNCREATE(Sketch3dCGPointReqBuilder, QVxCGMethodReqBuilder)
IMPLEMENT_DYNCREATE(TwoLinePointReqBuilder, QVxCGMethodReqBuilder)
IMPLEMENT_DYNCREATE(CurvePlanePointReqBuilder, QVxCGMethodReqBuilder)
IMPLEMENT_DYNCREATE(TorusCenterPointReqBuilder, QVxCGMethodReqBuilder)
IMPLEMENT_DYNCREATE(LoopCenterPointReqBuilder, QVxCGMethodReqBuilder)
IMPLEMENT_DYNCREATE(SphereCenterPointReqBuilder, QVxCGMethodReqBuilder)
IMPLEMENT_DYNCREATE(PointCloudPointReqBuilder, QVxCGMethodReqBuilder)

namespace {

// Null unless the selection stands for a work feature that is still to be made. BuildRequest
// chains such a request to its own as an input.
SmartPtr<QVxCGRequest> RequestOf(const SmartPtr<ZOxSelection>& selection)
{
    const auto pending = DynamicCast<QVxWorkfeatReqSelection>(selection);
    return pending ? pending->GetRequest() : nullptr;
}

// Through which a sketch shows geometry of a block for which nothing stands in the sketch itself.
std::vector<TQuRef<KYxSketchInstance2>> InstancesOf(const SmartPtr<ZOxSelection>& selection)
{
    // Empty when the geometry isn't of a sketch, and also when a node for it is found in the
    // sketch, since a reference can name that directly. Otherwise the instances keep the order of
    // the path, from which QVxCGInputPlace::Refer builds it again.
    const auto sketched = DynamicCast<WUxSketchGeomSelection>(selection);
    if (!sketched || KYxIGeometry2(sketched->GetSketchGeomOccGeom()).FindGeomOrInstGeom())
        return {};
    const KYxSketchOccPath& path = sketched->GetSketchGeomOccGeom().GetSketchOccPath();
    return {path.begin(), path.end()};
}

TQuRef<KYxComponent> ComponentOf(const SmartPtr<ZOxSelection>& selection)
{
    // A pending feature isn't in the model yet, so its request has to be asked first. If no
    // component is found in either way, GetPicks refuses the whole set.
    if (const SmartPtr<QVxCGRequest> request = RequestOf(selection))
        return request->GetComponent();
    const TQuRef<KYxNode> node = QVxReferenceUtil::MakeReference(selection).node;
    return node ? KYxComponent::Of(*node) : nullptr;
}

// That gets what is made from the selections.
TQuRef<KYxComponent> TargetOf(const SmartPtr<ZOxSelectionSet>& selections)
{
    // The edited component comes first even when no pick belongs to it, since picks from elsewhere
    // are placed into it. The first selection decides only when no component is being edited.
    const TQuRef<KYxComponent> target = QVxCGRequestBuilder::GetTarget();
    return target ? target : ComponentOf(selections->GetFirst());
}

bool IsCurved(const PkGeEntity3d& geometry)
{
    // A line is a curve by its class too, so it has to be excluded: a circle counts and a line
    // doesn't.
    return geometry.isKindOf(PkGeEntity3d::kOtherSurface) ||
           (dynamic_cast<const PkGeCurve3d*>(&geometry) && !dynamic_cast<const PkGeLinearEnt3d*>(&geometry));
}

// Both sides of a plane count alike, so the sign is dropped. What is neither plane nor curve is
// taken for a point without a check, so only results of these three kinds may come here.
double DistanceTo(const PkGeEntity3d& result, const PkGePoint3d& point)
{
    if (const auto* plane = dynamic_cast<const PkGePlane*>(&result))
        return std::abs(plane->signedDistanceTo(point));
    if (const auto* curve = dynamic_cast<const PkGeCurve3d*>(&result))
        return curve->distanceTo(point);
    return static_cast<const PkGePosition3d&>(result).point3d().distanceTo(point);
}

// Whichever way they look.
bool AreSame(const PkGeEntity3d& result, const PkGeEntity3d& other)
{
    // Both must be of one kind, as the casts of the other aren't checked; results of a single
    // Solve are meant. Parallel lines may still lie apart, so a point of one must also be on the
    // other.
    if (const auto* plane = dynamic_cast<const PkGePlane*>(&result))
        return plane->isCoplanarTo(static_cast<const PkGePlane&>(other));
    if (const auto* line = dynamic_cast<const PkGeLinearEnt3d*>(&result))
        return line->isParallelTo(static_cast<const PkGeLinearEnt3d&>(other)) &&
               line->isOn(static_cast<const PkGeLinearEnt3d&>(other).pointOnLine());
    return result.isOn(static_cast<const PkGePosition3d&>(other).point3d());
}

// A loop can give several entities, so there may be more inputs than picks, and an index into one
// list isn't valid for the other. The pointers belong to the picks, which must outlive the inputs.
std::vector<kyx::WorkInput> InputsOf(const auto& picks)
{
    std::vector<kyx::WorkInput> inputs;
    for (const auto& pick : picks)
        for (const auto& entity : pick.geometry)
            inputs.push_back(entity.get());
    return inputs;
}

} // namespace

// --- All methods -----------------------------------------------------------------------------------------------------

std::wstring QVxCGMethodReqBuilder::GetWorkFeatureName() const
{
    return ZOxSelection::GetTypeNameString(kyx::KindOf(m_method) == kyx::EWorkKind::Plane  ? MSG_QV_WORK_PLANE
                                           : kyx::KindOf(m_method) == kyx::EWorkKind::Axis ? MSG_QV_WORK_AXIS
                                                                                           : MSG_QV_WORK_POINT);
}

bool QVxCGMethodReqBuilder::IsInput(const SmartPtr<ZOxSelection>& selection) const
{
    // Loops are refused unless a method asks for them, as LoopCenterPointReqBuilder does. An
    // override replaces this test, so it has to name everything that it accepts.
    return !selection->IsA<QIxLoopSelection>();
}

// Prepares all selections or none: a single unusable one gives an empty list. The known geometry
// is matched by index, and an entry that is missing or null is worked out from the selection.
std::vector<QVxCGMethodReqBuilder::Pick> QVxCGMethodReqBuilder::GetPicks(const SmartPtr<ZOxSelectionSet>& selections,
                                                                         const Geometry& known) const
{
    std::vector<Pick> picks;
    for (size_t i = 0; i < selections->GetCount(); ++i) {
        const SmartPtr<ZOxSelection>& selection = selections->GetSelections()[i];
        const TQuRef<KYxComponent> component = ComponentOf(selection);
        if (!component || !IsInput(selection))
            return {};
        Pick& pick = picks.emplace_back(Pick{selection, GetInputPlace(selection, component), {}});
        pick.place.instances = InstancesOf(selection);
        if (pick.place.IsElsewhere() && !pick.place.instances.empty())
            return {}; // another component has no name for it
        // A loop is split into its entities; anything else gives just one. Known geometry is
        // copied because it may be transformed below, and the caller's must stay where it is.
        if (selection->IsA<QIxLoopSelection>())
            pick.geometry = vyx::make_entities(DynamicCast<QIxBodyNodeSelection>(selection)->GetEntity());
        else
            pick.geometry.push_back(i < known.size() && known[i] ? known[i]->copy()
                                                                 : QVxCGSelectUtil::GetPkGeRep(selection));
        // What belongs to the edited component is already in its coordinates.
        if (!pick.place.IsElsewhere())
            continue;
        // A foreign pick will be frozen as placed geometry when the request runs, so a kind that
        // can't be held is refused here already, before the user gets as far as the error in
        // Refer. One that an assembly shows stays a real reference and only has to be moved.
        for (const auto& entity : pick.geometry) {
            if (!entity || (pick.place.isForeign && !KYxPlacedGeometry::CanHold(*entity)))
                return {};
            entity->transformBy(pick.place.toTarget);
        }
    }
    return picks;
}

QVxCGRequestBuilder::SelectionUsability QVxCGMethodReqBuilder::CanUseSelection(const SmartPtr<ZOxSelection>& selection,
                                                                               const SmartPtr<ZOxSelectionSet>& picks,
                                                                               const Geometry& geometry) const
{
    // The test works on a copy, so the caller's picks stay as they are whatever the answer.
    const auto all = MakeCounted<ZOxSelectionSet>(*picks);
    all->Add(selection); // which may be one of them already
    const std::vector<Pick> inputs = GetPicks(all, geometry);
    if (inputs.empty())
        return NotUsable;
    // A partial set is answered without solving, since a result needs all inputs.
    switch (kyx::Fit(m_method, InputsOf(inputs))) {
    case kyx::EWorkFit::None:
        return NotUsable;
    case kyx::EWorkFit::Partial:
        return Usable;
    case kyx::EWorkFit::Complete:
        break;
    }
    // Inputs that fit may still give nothing, as two parallel planes have no line in common. So a
    // set is called complete only once a result has been found; its number isn't needed here.
    uint32_t solution;
    return Solve(inputs, solution) ? Complete : NotUsable;
}

uint32_t QVxCGMethodReqBuilder::ChooseSolution(const std::vector<Pick>& picks, const Geometry& results) const
{
    // The first curved pick decides, because a curve or curved surface can be touched or met in
    // several places and the picked point tells which one is meant. Later curved picks aren't
    // asked, and without any the first solution is taken.
    for (const Pick& pick : picks)
        if (IsCurved(*pick.geometry.front())) {
            // The results are in the coordinates of the edited component, so the point has to be
            // moved there before distances are compared.
            const PkGePoint3d point = pick.place.toTarget * pick.selection->ClosestPoint();
            const auto nearest =
                std::ranges::min_element(results, {}, [&](const auto& result) { return DistanceTo(*result, point); });
            // The same one may be there once more, under a number that stays when an input looks the other way.
            const auto last = std::find_if(results.rbegin(), results.rend(),
                                           [&](const auto& each) { return AreSame(*each, **nearest); });
            // Turns the reverse iterator into an index from the front. With three results at
            // distances 5, 0.1 and 0.1, the last two in the same place, the nearest is number 1,
            // the search from the end stops at number 2, and 3 - 0 - 1 = 2 is returned.
            return static_cast<uint32_t>(results.rend() - last - 1);
        }
    return 0;
}

// The solution is written only when there is a result, so callers must not read it after null. It
// indexes the results, and an override of ChooseSolution must therefore return a number that
// exists among them.
std::unique_ptr<PkGeEntity3d> QVxCGMethodReqBuilder::Solve(const std::vector<Pick>& picks, uint32_t& solution) const
{
    Geometry results = kyx::Solve(m_method, InputsOf(picks), GetValue());
    if (results.empty())
        return nullptr;
    solution = ChooseSolution(picks, results);
    return std::move(results[solution]);
}

std::unique_ptr<PkGeEntity3d> QVxCGMethodReqBuilder::BuildRep(const SmartPtr<ZOxSelectionSet>& picks) const
{
    uint32_t solution;
    return Solve(GetPicks(picks), solution);
}

BBox QVxCGMethodReqBuilder::BuildRepBBox(const SmartPtr<ZOxSelectionSet>& picks) const
{
    // As large as the feature is going to be shown.
    const TQuRef<KYxComponent> target = TargetOf(picks);
    // The picks serve only to find the component; without one the box is a default one.
    return target ? target->GetBoundingBox() : BBox();
}

uint32_t QVxCGMethodReqBuilder::FindSolution(const SmartPtr<ZOxSelectionSet>& picks) const
{
    // Stays 0 when the picks give no result, as Solve then leaves it alone.
    uint32_t solution = 0;
    Solve(GetPicks(picks), solution);
    return solution;
}

std::unique_ptr<QVxCGRequestPackage>
QVxCGMethodReqBuilder::BuildRequest(const SmartPtr<ZOxSelectionSet>& selections) const
{
    const std::vector<Pick> picks = GetPicks(selections);
    // The definition gets the value as text, while Solve computes with the number from GetValue.
    // The two must mean the same, or the feature would differ from what was shown.
    KYxGeometry3::Definition definition{.method = m_method, .value = GetValueText()};
    std::unique_ptr<PkGeEntity3d> result = Solve(picks, definition.solution);
    if (!result)
        return nullptr;
    // References name what was picked, not the moved geometry; the request places them when it is
    // executed. There is one for each pick, even for a loop with many entities, so the index i
    // below fits the picks, the references and the setters alike.
    for (const Pick& pick : picks)
        definition.references.push_back(QVxReferenceUtil::MakeReference(pick.selection));
    const auto request = MakeCounted<QVxCGRequest>(TargetOf(selections), definition);
    for (size_t i = 0; i < picks.size(); ++i) {
        // The reference made above for a pending input is only a placeholder, which _Execute
        // overwrites with the finished feature.
        if (SmartPtr<QVxCGRequest> pending = RequestOf(picks[i].selection))
            request->SetInputRequest(i, std::move(pending));
        if (picks[i].place.IsElsewhere() || !picks[i].place.instances.empty())
            request->SetInputPlace(i, picks[i].place);
        // The path of a pick from elsewhere leads to another component, so the path of the edited
        // one is given in its place. Selections that aren't in the scene leave theirs empty.
        if (const auto inScene = DynamicCast<VOxSelection>(picks[i].selection))
            request->SetScenePath(i, picks[i].place.IsElsewhere() ? GetTargetPath() : inScene->GetPath());
    }
    return std::make_unique<QVxCGRequestPackage>(request, std::move(result));
}

std::unique_ptr<QVxCGRequestPackage>
QVxCGMethodReqBuilder::BuildEditRequest(const TQuRef<KYxNode>& workFeature, const TQuRef<KYxFeature>& rolledTo,
                                        const SmartPtr<ZOxSelectionSet>& picks) const
{
    std::unique_ptr<QVxCGRequestPackage> package = BuildRequest(picks);
    // An edit differs from a new feature only in this call. It has to follow the build, as it
    // marks the finished request, and picks that make nothing still give null.
    if (package)
        package->GetRequest()->SetEditFeature(workFeature, rolledTo);
    return package;
}

// --- Methods that know more ------------------------------------------------------------------------------------------

bool LinearEdgeAxisReqBuilder::IsInput(const SmartPtr<ZOxSelection>& selection) const
{
    // Edges of bodies and of meshes both count. Whether the edge is straight isn't looked at here;
    // a curved one passes and is left to kyx::Fit and kyx::Solve.
    return selection->IsA<QIxEdgeSelection, QVxMeshEdgeSelection>();
}

bool LinearCurveAxisReqBuilder::IsInput(const SmartPtr<ZOxSelection>& selection) const
{
    return selection->IsA<WUxCurveSelection>();
}

bool LinearCurve3dAxisReqBuilder::IsInput(const SmartPtr<ZOxSelection>& selection) const
{
    return selection->IsA<J4xCurveSelection>();
}

bool SketchCGPointReqBuilder::IsInput(const SmartPtr<ZOxSelection>& selection) const
{
    return selection->IsA<WUxPointSelection>();
}

bool Sketch3dCGPointReqBuilder::IsInput(const SmartPtr<ZOxSelection>& selection) const
{
    return selection->IsA<J4xPointSelection>();
}

bool VertexPointReqBuilder::IsInput(const SmartPtr<ZOxSelection>& selection) const
{
    return selection->IsA<QIxVertexSelection, QVxMeshVertexSelection>();
}

bool EdgeMidpointPointReqBuilder::IsInput(const SmartPtr<ZOxSelection>& selection) const
{
    // Midpoints have selection classes of their own, so picking the edge itself doesn't count.
    return selection->IsA<QIxEdgeMidpointSelection, QVxMeshEdgeMidPointSelection>();
}

bool PointCloudPlaneReqBuilder::IsInput(const SmartPtr<ZOxSelection>& selection) const
{
    return selection->IsA<QVxPointCloudSelection>();
}

bool PointCloudPointReqBuilder::IsInput(const SmartPtr<ZOxSelection>& selection) const
{
    return selection->IsA<QVxPointCloudSelection>();
}

bool LoopCenterPointReqBuilder::IsInput(const SmartPtr<ZOxSelection>& selection) const
{
    // Accepts the loops that the base class refuses; GetPicks then splits them into their
    // entities.
    return selection->IsA<QIxEdgeSelection, QIxLoopSelection>();
}

uint32_t TwoPlanePlaneReqBuilder::ChooseSolution(const std::vector<Pick>& picks, const Geometry&) const
{
    // Faces of one body look outwards, and the first solution goes through it. Of others the smaller angle is halved.
    const auto bodyOf = [](const Pick& pick) {
        const auto face = DynamicCast<QIxBodyNodeSelection>(pick.selection);
        return face ? face->GetBodyNode() : nullptr;
    };
    const auto normalOf = [](const Pick& pick) {
        return static_cast<const PkGePlane&>(*pick.geometry.front()).normal();
    };
    // The same body may be shown at two places of an assembly, where its faces no longer belong
    // together, so the paths are compared as well. Picks that aren't of a body, such as work
    // planes, never count as one. Exactly two picks are expected, both planes.
    const bool isOneBody =
        bodyOf(picks[0]) && bodyOf(picks[0]) == bodyOf(picks[1]) && picks[0].place.path == picks[1].place.path;
    // True becomes solution 1. For separate planes with normals (0, 0, 1) and (0, 0.6, 0.8) the
    // product is 0.8, so the second is taken; with the latter reversed it is -0.8 and the first
    // is. Perpendicular planes stay within the tolerance and take the first.
    return !isOneBody && normalOf(picks[0]).dotProduct(normalOf(picks[1])) > vyx::get_resabs();
}

std::wstring LinePlanePlaneReqBuilder::GetValueText() const
{
    constexpr double kDegrees = 57.29577951308232;
    // Typed text wins, so that it reaches the definition unchanged. Otherwise the angle is
    // converted from radians: 0.5 gives "28.647890 deg", as to_wstring writes six decimals.
    return m_angleText.empty() ? std::to_wstring(m_angle * kDegrees) + L" deg" : m_angleText;
}

uint32_t LinePlanePlaneReqBuilder::ChooseSolution(const std::vector<Pick>& picks, const Geometry&) const
{
    // The first turns about the line, the second about its reverse.
    const auto line =
        std::ranges::find_if(picks, [](const Pick& pick) { return pick.selection->IsA<QIxEdgeSelection>(); });
    // Only an edge of a body has a coedge that can run against the line; if no such edge was
    // picked the line counts as not flipped.
    const bool isFlipped = line != picks.end() &&
                           QVxCGUtil::IsFlipNeededByCoedge(DynamicCast<QIxBodyNodeSelection>(line->selection)->Edge());
    // Two reversals cancel each other: a flipped edge with m_isReversed set gives solution 0, and
    // just one of them gives 1.
    return isFlipped != m_isReversed;
}

std::unique_ptr<PkGeEntity3d> LinePlanePlaneReqBuilder::BuildRep(const SmartPtr<ZOxSelectionSet>& picks) const
{
    // Null when the picks make no plane, and then there is nothing to turn. The picks are worked
    // out again below because the base class doesn't keep them.
    std::unique_ptr<PkGeEntity3d> result = QVxCGMethodReqBuilder::BuildRep(picks);
    if (auto* plane = static_cast<PkGePlane*>(result.get()))
        for (const Pick& pick : GetPicks(picks)) {
            // When the picked plane looks against m_referenceNormal, the shown plane is turned
            // over in place. A picked normal of (0, 0, 1) against a reference of (0, 0, -1) gives
            // -1 and turns it; a product of zero doesn't. Only the shown plane is affected, since
            // BuildRequest takes its result from Solve.
            const PkGeEntity3d& picked = *pick.geometry.front();
            if (picked.isKindOf(PkGeEntity3d::kPlane) &&
                static_cast<const PkGePlane&>(picked).normal().dotProduct(m_referenceNormal) < 0)
                plane->set(plane->pointOnPlane(), -plane->normal());
        }
    return result;
}
