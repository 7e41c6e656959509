/*
 * Places a planar sketch in its part, makes its geometry and solves it. Compute is the centre: it
 * finds the plane of the support, lets GoWithGround turn and shift it, stores it with SetPlane and
 * then solves, at first under the strictest conditions. Stored are an origin, a normal and perhaps
 * an x axis, from which GetPlane and the conversions between sketch and part are derived. Other
 * state remembers the ground and the first normal, so that a tilt is always reckoned from the same
 * start. Drag and Scale change the geometry and leave the rest to a later Compute.
 */
#include "ky/Sketch/PlanarSketch.h"

#include "Vy-Qoj/Geometry.h"
#include "Vy-Qoj/Pieces.h"
#include "Vy-Qoj/Topology.h"
#include "ky/Description.h"
#include "ky/Part/Extrusion.h"
#include "ky/Sketch/OutlineTurn.h"
#include "ky/Sketch/ProfileMemory.h"
#include "ky/Sketch/SketchBaseImpl.h"
#include "ky/Sketch/SketchCopy.h"
#include "ky/Sketch/SketchDimensionInfo.h"
#include "ky/Sketch/SketchGround.h"
#include "ky/Sketch/SketchOccGeom.h"
#include "ky/Sketch/SketchPattern.h"
#include "ky/Sketch/SketchRigidSetDef.h"
#include "ky/Sketch/SketchRounds.h"
#include "ky/Template/TemplateArg.h"
#include "ky/Template/TemplateCopy.h"
#include "ky/Text/Picture.h"
#include "ky/Text/String.h"
#include "ky/WorkFeature/Transform.h"
#include "ky/WorkFeature/UCS.h"
#include "tqu/TakeMembers.h"
#include "tqu/TxnMgr.h"

#include <set>

// Explicit instantiation: the members of the base template are compiled for this kind of sketch
// here.
template class kyx::SketchBase<KYxPlanarSketch, KYxDimensionConstraint2>;

TQU_META_IMPL(KYxPlanarSketch, KYxFeature)

namespace {
// The foot of the perpendicular from the origin, whichever point the plane is given by. A plane
// with normal (0, 0, 1) through (5, 7, 3) gets (0, 0, 3), so a sketch doesn't slide when its face
// names another point.
PkGePlane PutBelowOrigin(const PkGePlanarEnt& plane)
{
    const PkGeVector3d normal = plane.normal();
    return PkGePlane(PkGePoint3d::kOrigin + normal * plane.pointOnPlane().asVector().dotProduct(normal), normal);
}

// In a template the support is an argument, and the ground is what was picked for it first. Before
// anything is picked it is empty, which callers have to expect.
KYxWorkReference FindGround(const KYxPlanarSketch& sketch)
{
    const auto argument = TQuRefCast<KYxTemplateArg>(sketch.GetSupport().node);
    if (!argument)
        return sketch.GetSupport();
    return argument->GetPicks().empty() ? KYxWorkReference() : argument->GetPicks().front();
}

bool IsAtDistance(const KYxPlane& plane)
{
    return plane.GetMethod() == KYxWorkMethod::PlaneOffset && !plane.GetReferences().empty();
}

// On what the ground stands itself: a plane on that from which it has its distance, a face on that under the sketch
// from which it was extruded. Empty for others.
KYxWorkReference FindBelow(const KYxWorkReference& ground, const KYxComponent& component)
{
    if (const auto plane = TQuRefCast<KYxPlane>(ground.node))
        return IsAtDistance(*plane) ? plane->GetReferences().front() : KYxWorkReference();
    const bool isFace = bool(TQuRefCast<KYxBody>(ground.node)); // of this component
    // Only the first feature noted on the face is asked. If there is none, or it is no extrusion,
    // the null goes through the casts and the way down ends here.
    const std::vector<uint32_t> makers = isFace ? vyx::get_features(ground.entity) : std::vector<uint32_t>();
    const auto extrusion = TQuRefCast<KYxExtrusion>(makers.empty() ? nullptr : component.GetFeature(makers[0]));
    const TQuRef<KYxPlanarSketch> sketch = extrusion ? extrusion->GetSketch() : nullptr;
    return sketch ? sketch->GetSupport() : KYxWorkReference();
}

// The work plane on which all of it stands.
TQuRef<KYxPlane> FindBase(KYxWorkReference ground, const KYxComponent& component)
{
    // Goes down from ground to ground: from a plane at a distance to the face that it refers to,
    // from there to the support of the extruded sketch, until a plane that isn't defined by a
    // distance. Empty when the chain ends before.
    for (; ground.node; ground = FindBelow(ground, component))
        if (const auto plane = TQuRefCast<KYxPlane>(ground.node); plane && !IsAtDistance(*plane))
            return plane;
    return {};
}

TQuRef<KYxUCS> GetSystem(const TQuRef<KYxPlane>& plane) // empty when it belongs to none
{
    const bool isOfOrigin = plane && plane->HasState(KYxGeometry3::OfOrigin) && !plane->GetDependencies().empty();
    return isOfOrigin ? TQuRefCast<KYxUCS>(plane->GetDependencies().front()) : nullptr;
}

PkGeVector3d GetHinge(const TQuRef<KYxPlane>& plane) // about which its angle turns it; null for others
{
    std::vector<std::unique_ptr<PkGeEntity3d>> geometry;
    if (plane && plane->GetMethod() == KYxWorkMethod::PlaneAtAngle)
        for (const KYxWorkReference& each : plane->GetReferences())
            if (each.GetGeometry(*plane, geometry))
                if (const auto* line = dynamic_cast<const PkGeLinearEnt3d*>(geometry.back().get()))
                    return line->direction();
    return {};
}
} // namespace

// Marks the sketches that stand on this plane directly or through others in between. The flag
// makes GoWithGround treat the ground as a new one, and is cleared there.
void kyx::PutSketchesAnew(const KYxPlane& plane)
{
    const KYxComponent& component = *KYxComponent::Of(plane);
    for (const TQuRef<KYxFeature>& each : component.GetAllFeatures())
        if (const auto sketch = TQuRefCast<KYxPlanarSketch>(each))
            for (KYxWorkReference ground = FindGround(*sketch); ground.node; ground = FindBelow(ground, component))
                if (ground.node.get() == &plane)
                    sketch->SetFlag(KYxPlanarSketch::PutAnew);
}

KYxPlanarSketch::KYxPlanarSketch() = default;

JAxResult KYxPlanarSketch::Create(const TQuRef<KYxComponent>& component, const KYxWorkReference& support,
                                  TQuRef<KYxPlanarSketch>* created)
{
    const TQuRef<KYxPlanarSketch> sketch = component->NewFeature<KYxPlanarSketch>(L"Sketch");
    sketch->m_support = support;
    // The support has to be set by now, as both FindPlane and GoWithGround start from it.
    const std::optional<PkGePlane> plane = sketch->FindPlane();
    if (!plane)
        return JAxResult(MSG_KY_NO_SKETCH_PLANE);
    sketch->SetPlane(sketch->GoWithGround(*plane));
    sketch->SetDependencies({support.GetSource(*sketch)});
    if (created)
        *created = sketch;
    return component->Update();
}

bool KYxPlanarSketch::IsLostWithout(const std::set<TQuRef<KYxFeature>>& gone) const
{
    return m_support->IsLostWithout(gone);
}

JAxResult KYxPlanarSketch::DeleteContents()
{
    // The placement goes even when the base class reports an error, the blocks only when it
    // doesn't. Their folder is deleted whatever DeleteBlocks returns.
    const JAxResult result = SketchBase::DeleteContents();
    TQuRefDeleteTarget(m_place.Get());
    const TQuRef<KYxSketchRigidSetDefsFolder> blocks = KYxSketchRigidSetDefsFolder::Of(*this);
    if (result.IsError() || !blocks)
        return result;
    const JAxResult error = KYxSketchRigidSetDef::DeleteBlocks(blocks->GetDefinitions());
    TQuRefDeleteTarget(blocks);
    return error;
}

// --- Its place in the part -------------------------------------------------------------------------------------------

void KYxPlanarSketch::SetPlane(const PkGePlane& plane)
{
    PkGePoint3d origin = plane.pointOnPlane();
    PkGeVector3d x, y, z;
    if (m_place) {
        // With a placement of its own the sketch takes origin and x axis from there, after that
        // has followed the plane.
        m_place->Follow(plane, this);
        m_place->GetTransform().getCoordSystem(origin, x, y, z);
    } else {
        plane.getCoordSystem(origin, x, y);
        PkGeVector3d horizontal;
        PkGePlane(origin, plane.normal()).getCoordSystem(origin, horizontal, y);
        // A null axis means the one that a plane finds for itself from its point and normal.
        // GetPlane relies on this and lets it be found again.
        if (x.isEqualTo(horizontal))
            x = {};
    }
    m_origin = origin;
    m_normal = plane.normal();
    m_axis = x;
}

PkGePlane KYxPlanarSketch::GetPlane() const
{
    const PkGeVector3d& x = m_axis;
    return x == PkGeVector3d() ? PkGePlane(m_origin, m_normal) : PkGePlane(m_origin, x, m_normal->crossProduct(x));
}

void KYxPlanarSketch::SetVisited(bool isVisited)
{
    // 0 means not visited. Adding 1 keeps a visit apart from that even if the newest id is 0.
    m_visit = isVisited ? TQuTxnMgr::GetNewestId() + 1 : 0;
}

void KYxPlanarSketch::PlaceAt(const PkGePoint2d& origin, double angle, const TQuRef<KYxPlanarSketch>& neighbour)
{
    // The transform is made at the first call only, and a neighbour is heeded only then. It starts
    // from the present plane and is added to the dependencies that there are, which must not be
    // replaced. Later calls just set the place.
    if (!m_place) {
        const TQuRef<KYxTransform> place = GetFragment()->New<KYxTransform>();
        if (neighbour)
            place->SetNeighbour(neighbour);
        place->Follow(GetPlane(), this);
        m_place = place;
        std::vector<TQuRef<KYxNode>> dependencies = GetDependencies();
        dependencies.push_back(place);
        SetDependencies(dependencies);
    }
    m_place->SetPlace(origin, angle);
    KYxSketchBorders::Forget(*this);
}

void KYxPlanarSketch::ChangeReferences(const std::function<void(KYxWorkReference&)>& change)
{
    KYxWorkReference support = m_support;
    change(support);
    m_support = support;
}

std::optional<PkGePlane> KYxPlanarSketch::FindPlane() const
{
    // A face of a body in the same fragment is looked up as it was before this sketch, since later
    // features, such as an extrusion of the sketch itself, may have changed it. If it isn't found
    // there the reference is asked for its geometry.
    const auto body = TQuRefCast<KYxBody>(m_support->node);
    const KYxBodyResult::Ptr before =
        body && body->GetFragment() == GetFragment() ? body->GetResultBefore(*this) : nullptr;
    if (const VYxFACE face = before ? before->FindPlane(m_support->entity) : VYxFACE())
        return PutBelowOrigin(PkGePlane(vyx::plane_point(face), vyx::plane_normal(face)));
    std::vector<std::unique_ptr<PkGeEntity3d>> geometry;
    // Only a reference that gives exactly one entity, and a planar one, can carry a sketch. For
    // others the result is empty; Create then fails, while Compute leaves the sketch where it is.
    if (!m_support->node || !m_support->GetGeometry(*this, geometry) || geometry.size() != 1)
        return {};
    const auto* plane = dynamic_cast<const PkGePlanarEnt*>(geometry.front().get());
    if (!plane)
        return {};
    return PutBelowOrigin(*plane);
}

KYxWorkReference KYxPlanarSketch::GetGround() const
{
    return FindGround(*this);
}

// What lies on a face goes with it when that tilts, by the shortest way. On another one the sketch stands upright
// again. What stands on a plane of a coordinate system does all this there.
PkGePlane KYxPlanarSketch::GoWithGround(const PkGePlane& plane)
{
    const KYxWorkReference ground = GetGround();
    // An empty ground counts as another one each time, so nothing is turned along with it.
    const bool isOther = ground != m_ground.Get() || !ground.node || HasState(PutAnew);
    SetFlag(PutAnew, false);
    m_ground = ground;
    const TQuRef<KYxPlane> base = FindBase(ground, *KYxComponent::Of(*this));
    const TQuRef<KYxUCS> system = GetSystem(base);
    PkGePlane place = plane;
    if (system) {
        // Measured within its coordinate system the normal doesn't change when that is turned as a
        // whole, and the sketch goes along without a turn of its own. The point is dropped anew
        // because this system has another origin.
        place.transformBy(system->GetTransform().inverse());
        place = PutBelowOrigin(place);
    }
    const PkGeVector3d now = place.normal();
    if (isOther) {
        // With this the two normals below are equal, and the plane keeps the axes that it has by
        // itself.
        m_firstNormal = now;
        if (ground.node) // in a template it has none yet
            KYxSketchBorders::Forget(*this);
    }
    // Always from the first normal, not from the last position: a ground that tilts and comes back
    // brings the sketch back exactly, without errors adding up.
    const PkGeVector3d before = m_firstNormal;
    constexpr double kOpposite = 1e-3;
    // True within about 2.6 degrees of the opposite direction, where the cosine is below -0.999.
    // There the shortest way is nearly undefined, and a small change could swing the axes around.
    const bool isOpposite = 1 + before.dotProduct(now) < kOpposite; // which can be turned any way
    const PkGeVector3d hinge = isOpposite ? GetHinge(base) : PkGeVector3d();
    if (before != now && (!isOpposite || !hinge.isZeroLength())) {
        PkGePoint3d origin;
        PkGeVector3d x, y;
        // The axes that the sketch would have on a plane with the first normal; these are then
        // turned along.
        PkGePlane(origin, before).getCoordSystem(origin, x, y);
        // The angle with its sign about the hinge: from (0, 0, 1) to (0, 0, -1) it is atan2 of 0
        // and -1, half a turn. Without a hinge the condition above has left the plane as it is.
        if (isOpposite)
            x.rotateBy(std::atan2(before.crossProduct(now).dotProduct(hinge), before.dotProduct(now)), hinge);
        else
            x.transformBy(before.rotateTo(now));
        place = {place.pointOnPlane(), x, now.crossProduct(x)};
    }
    if (system)
        place.transformBy(system->GetTransform());
    // If no way is found now the last one stays. It is counted along the x and y of the turned
    // plane, so it can be applied only after the turn and the return to the part.
    m_way = KYxSketchBorders::FindWay(*this, place).value_or(m_way);
    PkGePoint3d origin;
    PkGeVector3d x, y;
    place.getCoordSystem(origin, x, y);
    place.transformBy(PkGeMatrix3d().setToTranslation(x * m_way->x + y * m_way->y));
    return place;
}

PkGeMatrix3d KYxPlanarSketch::GetTransform() const
{
    PkGePoint3d origin;
    PkGeVector3d x, y;
    GetPlane().getCoordSystem(origin, x, y);
    return PkGeMatrix3d().setCoordSystem(origin, x, y, x.crossProduct(y));
}

PkGePoint3d KYxPlanarSketch::ToPart(const PkGePoint2d& point) const
{
    PkGePoint3d origin;
    PkGeVector3d x, y;
    GetPlane().getCoordSystem(origin, x, y);
    return origin + x * point.x + y * point.y;
}

PkGePoint2d KYxPlanarSketch::ToSketch(const PkGePoint3d& point) const
{
    PkGePoint3d origin;
    PkGeVector3d x, y;
    GetPlane().getCoordSystem(origin, x, y);
    // What lies off the plane is projected onto it. With the origin at (0, 0, 3) and axes along x
    // and y, (4, 2, 9) becomes (4, 2), and ToPart makes (4, 2, 3) of that.
    return {(point - origin).dotProduct(x), (point - origin).dotProduct(y)};
}

// --- What it holds ---------------------------------------------------------------------------------------------------

template <class Curve>
TQuRef<Curve> KYxPlanarSketch::NewCurve(const wchar_t* kind, const std::vector<TQuRef<KYxPoint2>>& points)
{
    const auto curve = NewGeometry<Curve>(kind);
    curve->SetPoints(points);
    return curve;
}

TQuRef<KYxPoint2> KYxPlanarSketch::NewPoint(const PkGePoint2d& position)
{
    const auto point = NewGeometry<KYxPoint2>(L"Point");
    point->SetPosition(position);
    return point;
}

TQuRef<KYxLine2> KYxPlanarSketch::NewLine(const TQuRef<KYxPoint2>& start, const TQuRef<KYxPoint2>& end)
{
    return NewCurve<KYxLine2>(L"Line", {start, end});
}

TQuRef<KYxArc2> KYxPlanarSketch::NewCircle(const TQuRef<KYxPoint2>& center, double radius)
{
    // A circle is an arc with its centre as the only point, so the radius has to be stored
    // separately.
    const auto circle = NewCurve<KYxArc2>(L"Circle", {center});
    circle->m_radius = radius;
    return circle;
}

TQuRef<KYxArc2> KYxPlanarSketch::NewArc(const TQuRef<KYxPoint2>& center, const TQuRef<KYxPoint2>& start,
                                        const TQuRef<KYxPoint2>& end)
{
    const auto arc = NewGeometry<KYxArc2>(L"Arc");
    arc->Define(center, start, end);
    return arc;
}

bool KYxPlanarSketch::CanDelete(const TQuRef<KYxNode>& object) const
{
    return SketchBase::CanDelete(object) || TQuRefCast<KYxString>(object) || TQuRefCast<KYxPicture>(object);
}

namespace {
// What is made from its outline, also where that shows it as a block. They aren't told as dependents: the sketch itself
// is still the same.
void MarkFeaturesOf(const KYxPlanarSketch& sketch)
{
    for (const TQuRef<KYxNode>& dependent : sketch.GetDependents())
        if (const auto feature = TQuRefCast<KYxFeature>(dependent))
            KYxComponent::Of(sketch)->MarkChanged(*feature);
        else if (const auto instance = TQuRefCast<KYxSketchInstance2>(dependent))
            if (const TQuRef<KYxPlanarSketch> around = instance->GetPlanarSketch())
                MarkFeaturesOf(*around);
}
} // namespace

JAxResult KYxPlanarSketch::Drag(const TQuRef<KYxPoint2>& point, const PkGePoint2d& place)
{
    const auto pull = [&](kyx::SketchSystem& system) {
        const auto [x, y] = system.Of(*point);
        system.Pull(x, place.x);
        system.Pull(y, place.y);
    };
    const kyx::SketchRest rest = KYxSketchRest::Of(*this);
    KYxSketchRest::Set(*this, {}); // a hand moves what is there now
    const bool isSolved = Solve(pull);
    // Before the result is looked at, so that the drawn shape is back after a failure as well.
    KYxSketchRest::Set(*this, rest);
    if (!isSolved)
        return JAxResult(MSG_KY_UNSOLVED_SKETCH, {GetName()});
    kyx::SketchShape::MarkRedrawn(*this); // Compute puts it into that shape, and knows how outlines may lie
    MarkChanged();
    return KYxComponent::Of(*this)->Update();
}

bool KYxPlanarSketch::IsSizeOpen() const
{
    const auto part = TQuRefCast<KYxPart>(KYxComponent::Of(*this));
    if (part && !part->GetSolidModelerBodies().empty())
        return false; // it was drawn where the body shows how large everything is
    // Dependents that belong to this sketch itself don't count, such as its own constraints;
    // another step does.
    const auto isUsedIn = [this](const KYxNode& node) {
        return std::ranges::any_of(node.GetDependents(), [this](const TQuRef<KYxNode>& each) {
            const TQuRef<KYxFeature> step = GetStepOf(each);
            return step && step.get() != this;
        });
    };
    // A sketch without geometry passes the second test, and its size is open as long as no other
    // step uses it.
    return !isUsedIn(*this) && std::ranges::all_of(GetGeometries(), [&](const TQuRef<KYxGeometry2>& each) {
        return each->IsGeomFlagOn(KYxGeometry2::SizeOpen | KYxGeometry2::Projected) && !isUsedIn(*each);
    });
}

void KYxPlanarSketch::Scale(double factor)
{
    const std::vector<TQuRef<KYxConstraint2>> constraints = GetConstraints();
    std::set<const KYxGeometry2*> fixed;
    std::optional<PkGePoint2d> fixedPoint;
    // The first fixed point met becomes the centre, so that scaling leaves it in place; without
    // one it is the origin. A fixed curve fixes its points, too, or they would be scaled away from
    // under it.
    const auto fix = [&](const TQuRef<KYxGeometry2>& geometry) {
        fixed.insert(geometry.get());
        if (const auto point = TQuRefCast<KYxPoint2>(geometry); point && !fixedPoint)
            fixedPoint = point->GetPosition();
    };
    for (const TQuRef<KYxConstraint2>& constraint : constraints)
        for (const TQuRef<KYxGeometry2>& geometry : constraint->GetGeometries()) {
            if (constraint->GetType() != KYxConstraint2Type::Fixed || !geometry)
                continue;
            fix(geometry);
            if (const auto curve = TQuRefCast<KYxCurve2>(geometry))
                for (const TQuRef<KYxPoint2>& point : curve->GetPoints())
                    fix(point);
        }
    const PkGePoint2d center = fixedPoint.value_or(PkGePoint2d::kOrigin);
    for (const TQuRef<KYxGeometry2>& geometry : GetGeometries())
        if (!geometry->IsGeomFlagOn(KYxGeometry2::Projected) && !fixed.contains(geometry.get())) {
            geometry->Scale(factor, center);
            geometry->SetGeomFlag(KYxGeometry2::SizeOpen, false); // now it is as large as somebody has said
        }
    for (const TQuRef<KYxConstraint2>& constraint : constraints) {
        // Texts move by the same rule as the geometry: with centre (10, 0) and factor 2 one at
        // (15, 5) goes to (20, 10).
        if (const auto dimension = TQuRefCast<KYxDimensionConstraint2>(constraint))
            dimension->SetTextPoint(center + (dimension->GetTextPoint() - center) * factor);
        else if (const auto step = TQuRefCast<KYxPatternDim2>(constraint))
            step->Scale(factor);
    }
    kyx::SketchShape::MarkRedrawn(*this);
    MarkChanged();
}

std::wstring KYxPlanarSketch::Describe() const
{
    KYxDescription description(L"sketch", GetName());
    description.Add(L"origin", m_origin).Add(L"normal", m_normal);
    if (m_place) {
        PkGePoint3d origin;
        PkGeVector3d x, y;
        GetPlane().getCoordSystem(origin, x, y);
        description.Add(L"x", x);
    }
    return description.GetText() + DescribeContents();
}

// Lines that are level are so, too.
static size_t CountUpright(const KYxPlanarSketch& sketch)
{
    return std::ranges::count_if(sketch.GetGeometries(), [](const TQuRef<KYxGeometry2>& geometry) {
        const auto* line = dynamic_cast<const KYxLine2*>(geometry.get());
        // What isn't a line gets a way of (1, 1), which is far from level and upright and so isn't
        // counted.
        const PkGeVector2d way =
            line ? line->GetEndPoint()->GetPosition() - line->GetStartPoint()->GetPosition() : PkGeVector2d(1, 1);
        return std::min(std::abs(way.x), std::abs(way.y)) < PkGeContext::gTol.equalPoint();
    });
}

static kyx::SketchSystem FindShape(const KYxPlanarSketch& sketch, const kyx::SketchRest& rest)
{
    // Only the shapes of the geometry go in, no constraints. It serves to look at the ways and
    // their values, at rest or now, and nothing is solved.
    kyx::SketchSystem system(rest);
    for (const TQuRef<KYxGeometry2>& geometry : sketch.GetGeometries())
        system.KeepShape(*geometry);
    return system;
}

static bool HasKinks(const KYxPlanarSketch& sketch) // where arcs were drawn tangent
{
    // An empty rest shows the shape of now, the stored one that which was drawn. Fewer bends now
    // mean that some arc no longer runs smoothly into its neighbours.
    const auto countBends = [&](const kyx::SketchRest& rest) {
        return kyx::SketchRounds(FindShape(sketch, rest).GetWays()).GetBends().size();
    };
    return countBends({}) < countBends(KYxSketchRest::Of(sketch));
}

// Sides of which the radii of their corners or round ends leave nothing.
static size_t CountUsedUp(const KYxPlanarSketch& sketch)
{
    const kyx::SketchRest rest = KYxSketchRest::Of(sketch);
    if (rest.empty())
        return 0;
    const kyx::SketchSystem shape = FindShape(sketch, rest);
    // The bends are those of the drawn shape, so that one which has got too large is still among
    // them. Compute compares the counts before and after solving.
    return std::ranges::count_if(kyx::SketchRounds(shape.GetWays()).GetBends(), [&](const kyx::SketchBend& bend) {
        return !bend.LeavesSide(shape.GetValues(bend.variables).data());
    });
}

static bool HasLostOpenings(const KYxPlanarSketch& sketch)
{
    const kyx::SketchRest rest = KYxSketchRest::Of(sketch);
    if (rest.empty())
        return false;
    const kyx::SketchSystem shape = FindShape(sketch, rest);
    return kyx::HasLostHoles(shape.GetWays(), shape.AtRest(), shape.Now());
}

// Fillets that were drawn about one point, as the two of a bent sheet, get centres of their own: their radii don't
// always fit together, if only until the next value. False when there are none.
static bool PartFillets(KYxPlanarSketch& sketch)
{
    kyx::SketchRest drawn = KYxSketchRest::Of(sketch);
    // Kept and put back at the end, so that parting the fillets doesn't change whether the sketch
    // counts as redrawn.
    const bool isRedrawn = kyx::SketchShape::IsRedrawn(sketch);
    kyx::SketchSystem shape = FindShape(sketch, drawn);
    const kyx::SketchRounds rounds(shape.GetWays());
    std::set<TQuRef<KYxPoint2>> centers;
    bool hasParted = false;
    for (const TQuRef<KYxGeometry2>& geometry : sketch.GetGeometries()) {
        const auto arc = TQuRefCast<KYxArc2>(geometry);
        const auto isFillet = [&](const kyx::SketchWay& way) {
            return way.StartsAt() == shape.Of(*arc->GetStartPoint())[0] && rounds.RoundsOff(way);
        };
        // The order matters: isFillet needs an arc, and a centre may be noted only for a fillet.
        // The first fillet about a centre keeps it; of three, the second and third get new ones.
        if (!arc || arc->IsCircle() || std::ranges::none_of(shape.GetWays(), isFillet) ||
            centers.insert(arc->GetCenter()).second)
            continue;
        const TQuRef<KYxPoint2> center = sketch.NewPoint(arc->GetCenter()->GetPosition());
        // The new centre needs a drawn position under its own id, the same as that of the old one.
        // If nothing is stored it must stay so, as an empty rest has a meaning of its own.
        if (!drawn.empty())
            drawn[center->GetNodeId()] = drawn[arc->GetCenter()->GetNodeId()];
        arc->Define(center, arc->GetStartPoint(), arc->GetEndPoint());
        hasParted = true;
    }
    KYxSketchRest::Set(sketch, drawn);
    kyx::SketchShape::MarkRedrawn(sketch, isRedrawn);
    return hasParted;
}

JAxResult KYxPlanarSketch::Compute()
{
    // It stays where it was when the model loses what it lies on.
    const PkGeMatrix3d before = GetTransform();
    const std::optional<PkGePlane> plane = FindPlane();
    // One that was put there has no support. Files don't know what a lost one was, but that it is lost.
    m_isHealthy = plane || (m_isHealthy && m_support->node.GetSerial() == 0);
    if (plane)
        SetPlane(GoWithGround(*plane));
    else if (m_place)
        SetPlane(m_place->GetPlane());
    // Dependents hear of it only when the sketch has really moved.
    if (GetTransform() != before) {
        for (const TQuRef<KYxGeometry2>& geometry : GetGeometries())
            geometry->TellDependents();
        // Goes through a copy, because a placement that reacts may change the list of dependents.
        for (const TQuRef<KYxNode>& dependent : std::vector(GetDependents()))
            if (const auto place = TQuRefCast<KYxTransform>(dependent))
                place->OnNeighbourMoved();
    }
    KYxSketchBorders::Note(*this);
    // Declared outside the tries, because the limits write to it while solving and it collects
    // over all of them. In the end it tells which of the two errors is returned.
    bool isCrossed = false;
    const auto solve = [&](bool mayCross, bool mayBend) {
        return Solve([&](kyx::SketchSystem& system) {
            system.SetMayBend(mayBend);
            kyx::KeepOutlines(*this, system, mayCross, isCrossed);
            KYxSketchBorders::Hold(*this, system);
        });
    };
    kyx::SketchSystem equations;
    AddTo(equations);
    KYxSketchBorders::GoWithFaces(*this, equations);
    // Taken before solving, together with the counts below: where the texts were in relation to
    // the geometry, and what was upright or used up, can't be told afterwards.
    const kyx::DimensionTexts texts(*this);
    const size_t upright = CountUpright(*this), usedUp = CountUsedUp(*this);
    // From strict to loose: as it is, then with crossing allowed, then with bending, at last with
    // both. The first try that succeeds ends it, so a crossing is preferred to a bend.
    for (const bool mayBend : {false, true})
        for (const bool mayCross : {false, true}) {
            if (!solve(mayCross, mayBend)) {
                // This can't go on endlessly: once parted, fillets no longer share a centre, and
                // the next failure goes on to the looser tries.
                if (PartFillets(*this))
                    return {}; // it has changed, and is computed anew
                continue;
            }
            // Sides that were used up before don't matter, only additional ones. Looser conditions
            // aren't tried then.
            if (CountUsedUp(*this) > usedUp)
                return JAxResult(MSG_KY_UNSOLVED_SKETCH, {GetName()});
            texts.GoAlong();
            // The sketch is solved, so these are only messages, and just the first that applies is
            // posted.
            if (mayCross)
                JAxResult(MSG_KY_CROSSING_OUTLINE, {GetName()}).PostResult();
            else if (mayBend && CountUpright(*this) < upright)
                JAxResult(MSG_KY_LEANING_SIDES, {GetName()}).PostResult();
            else if (mayBend && HasKinks(*this))
                JAxResult(MSG_KY_KINKED_ROUNDS, {GetName()}).PostResult();
            else if (HasLostOpenings(*this) || KYxSketchBorders::HasLeftGround(*this))
                JAxResult(MSG_KY_LOST_OPENINGS, {GetName()}).PostResult();
            MarkFeaturesOf(*this);
            return {};
        }
    return JAxResult(isCrossed ? MSG_KY_CROSSED_OUTLINE : MSG_KY_UNSOLVED_SKETCH, {GetName()});
}

JAxResult KYxPlanarSketch::CopyTo(KYxTemplateCopy& copies, TQuRef<KYxFeature>& copy) const
{
    KYxWorkReference support;
    if (const JAxResult error = copies.Refer(m_support, *this, support); error.IsError())
        return error;
    TQuRef<KYxPlanarSketch> sketch;
    if (const JAxResult error = Create(copies.GetPart(), support, &sketch); error.IsError())
        return error;
    TQu::TakeMembers(*sketch, *this,
                     {"name", "place", "isTruncated", "modelState", "isHealthy", "lastNumber", // and how it lies:
                      "origin", "normal", "axis", "firstNormal", "way"});
    KYxLineProperties::SetSuppressed(*sketch, KYxLineProperties::IsSuppressed(*this));
    copies.Place(*this, *sketch);
    // The copier takes a reference that isn't const, hence the cast in this const method.
    kyx::SketchCopy content{TQuRef<KYxPlanarSketch>(const_cast<KYxPlanarSketch*>(this))};
    content.SetTranslator(copies.GetTranslator());
    content.SetParameters(&copies.GetParameters());
    if (const JAxResult error = content.Draw(*sketch, {}); error.IsError())
        return error;
    // These pairs have to be noted before the steps below, which look up by CopyOf what became of
    // each geometry.
    for (const auto& [original, drawn] : content.GetCopies())
        copies.AddCopy(original, drawn);
    kyx::SketchShape::Copy(*this, *sketch, [&](uint32_t geometry) {
        const TQuRef<KYxNode> drawn = copies.CopyOf(GetFragment()->GetNode(geometry));
        // 0 stands for geometry that has no copy.
        return drawn ? drawn->GetNodeId() : 0;
    });
    KYxSketchBorders::Copy(*this, *sketch, copies);
    if (const TQuRef<KYxProfileMemory> memory = KYxProfileMemory::Of(*this))
        memory->CopyTo(*sketch, copies);
    // Set only now, so that the caller gets no half-made copy after an error.
    copy = sketch;
    return {};
}
