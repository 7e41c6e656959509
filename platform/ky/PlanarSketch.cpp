/*
 * Holds the points, curves and constraints of a sketch and solves them together on a plane that
 * follows its support. Creating or removing objects marks the sketch as changed, and the next
 * update of the part solves it through Compute. Each solve fills a new system with the geometry
 * first and the constraints second, and writes positions back only when the result is usable.
 * While it does so, m_isSolving keeps the sketch from marking itself as changed.
 */
#include "ky/PlanarSketch.h"

#include "ky/Description.h"
#include "ky/Part.h"
#include "ky/Picture.h"
#include "ky/Resources.h"
#include "ky/SketchDeletion.h"
#include "ky/SketchSystem.h"
#include "ky/String.h"
#include "tqu/ValueImpl.h"

TQU_META_IMPL(KYxPlanarSketch, KYxFeature)

KYxPlanarSketch::KYxPlanarSketch() = default;

JAxResult KYxPlanarSketch::Create(const TQuRef<KYxPart>& part, const KYxWorkReference& support,
                                  TQuRef<KYxPlanarSketch>* created)
{
    const TQuRef<KYxPlanarSketch> sketch = part->NewFeature<KYxPlanarSketch>(L"Sketch");
    sketch->m_support = support;
    // FindPlane reads m_support, so that has to be set before this call.
    const std::optional<PkGePlane> plane = sketch->FindPlane();
    if (!plane)
        return JAxResult(MSG_KY_NO_SKETCH_PLANE);
    sketch->SetPlane(*plane);
    const auto body = TQuRefCast<KYxBody>(support.node);
    // On a body the sketch depends on the last step before it that modified the body, not on the
    // body itself. With any other support it depends on the support's node.
    sketch->SetDependencies({body ? TQuRef<KYxNode>(body->GetLastModifierBefore(*sketch)) : support.node});
    if (created)
        *created = sketch;
    return part->Update();
}

// --- Its place in the part -------------------------------------------------------------------------------------------

void KYxPlanarSketch::SetPlane(const PkGePlane& plane)
{
    m_origin = plane.pointOnPlane();
    m_normal = plane.normal();
}

std::optional<PkGePlane> KYxPlanarSketch::FindPlane() const
{
    std::vector<std::unique_ptr<PkGeEntity3d>> geometry;
    // Anything but exactly one piece of geometry counts as no plane, and so does a reference
    // without a node.
    if (!m_support->node || !m_support->GetGeometry(*this, geometry) || geometry.size() != 1)
        return {};
    const auto* plane = dynamic_cast<const PkGePlanarEnt*>(geometry.front().get());
    if (!plane)
        return {};
    const PkGeVector3d normal = plane->normal();
    // The origin is the foot of the perpendicular from the part's origin, whichever point the
    // support names. With normal (0, 0, 1) and point (5, 7, 3) the dot product is 3, so the origin
    // becomes (0, 0, 3). A face that only grows or shifts within its plane thus leaves the sketch
    // where it is.
    return PkGePlane(PkGePoint3d::kOrigin + normal * plane->pointOnPlane().asVector().dotProduct(normal), normal);
}

PkGeMatrix3d KYxPlanarSketch::GetTransform() const
{
    PkGePoint3d origin;
    PkGeVector3d x, y;
    GetPlane().getCoordSystem(origin, x, y);
    // The third axis is built from the other two, which keeps the system right-handed and in line
    // with ToPart and ToSketch, as all three take their axes from getCoordSystem.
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
    // The distance along the normal drops out, because only x and y are measured. With origin (0,
    // 0, 3) and axes along x and y, the point (4, 5, 9) becomes (4, 5), and ToPart gives (4, 5, 3)
    // back.
    return {(point - origin).dotProduct(x), (point - origin).dotProduct(y)};
}

// --- What it holds ---------------------------------------------------------------------------------------------------

template <class Object> static std::vector<TQuRef<Object>> WithoutDeleted(const std::vector<TQuRef<Object>>& all)
{
    // A stored reference whose object is gone tests false and is skipped here. Callers get a copy,
    // so they can change it, or remove objects from the sketch, while they go through it.
    std::vector<TQuRef<Object>> objects;
    std::ranges::copy_if(all, std::back_inserter(objects), [](const TQuRef<Object>& each) { return bool(each); });
    return objects;
}

std::vector<TQuRef<KYxGeometry2>> KYxPlanarSketch::GetGeometries() const
{
    return WithoutDeleted(m_geometries.Get());
}

std::vector<TQuRef<KYxConstraint2>> KYxPlanarSketch::GetConstraints() const
{
    return WithoutDeleted(m_constraints.Get());
}

std::vector<TQuRef<KYxConstraint2>> KYxPlanarSketch::GetConstraints(const TQuMetaType* type,
                                                                    const KYxGeometry2& geometry) const
{
    std::vector<TQuRef<KYxConstraint2>> constraints = GetConstraints();
    std::erase_if(constraints, [&](const TQuRef<KYxConstraint2>& each) {
        // Bound geometry is compared by identity: another point at the same place doesn't count.
        return !tqu::IsKindOf(each.get(), type) ||
               std::ranges::none_of(each->GetGeometries(), [&](const auto& bound) { return bound.get() == &geometry; });
    });
    return constraints;
}

std::wstring KYxPlanarSketch::NewName(const std::wstring& kind)
{
    // All kinds share one counter, and removing an object doesn't lower it: after Point1 and
    // Point2 the next line is Line3, even if Point2 has been deleted.
    m_lastNumber = m_lastNumber + 1;
    return kind + std::to_wstring(m_lastNumber);
}

void KYxPlanarSketch::Enter(const TQuRef<KYxGeometry2>& geometry, const std::wstring& kind)
{
    geometry->m_sketch = TQuRef<KYxNode>(this);
    geometry->SetName(NewName(kind));
    m_geometries.push_back(geometry);
    // This only marks the sketch; nothing is solved until the part is updated. A caller can
    // therefore enter a curve first and define it afterwards, as NewCurve and NewArc do.
    MarkChanged();
}

void KYxPlanarSketch::Enter(const TQuRef<KYxConstraint2>& constraint, Constraint2Type type,
                            const std::vector<TQuRef<KYxGeometry2>>& geometries)
{
    constraint->Bind(*this, type, geometries);
    m_constraints.push_back(constraint);
    MarkChanged();
}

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
    const auto circle = NewCurve<KYxArc2>(L"Circle", {center});
    // The centre is the only point of a circle, so the radius has to be kept as a value; an arc is
    // defined by three points instead.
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

JAxResult KYxPlanarSketch::NewConstraint(Constraint2Type type, const std::vector<TQuRef<KYxGeometry2>>& geometries,
                                         TQuRef<KYxConstraint2>* created)
{
    const TQuRef<KYxConstraint2> constraint = KYxConstraint2::Create(*this, type, geometries);
    // A dimension is refused here because it would get neither a parameter nor a text point;
    // NewDimension gives it both.
    if (!constraint || TQuRefCast<KYxDimensionConstraint2>(constraint))
        return JAxResult(MSG_KY_NO_CONSTRAINT);
    m_constraints.push_back(constraint);
    if (created)
        *created = constraint;
    MarkChanged();
    // Updating at once lets the caller see whether the sketch can still be solved. By then the
    // constraint is already in the list, so after an error it is up to the caller's transaction to
    // take it back.
    return GetPart()->Update();
}

JAxResult KYxPlanarSketch::NewDimension(Constraint2Type type, const std::vector<TQuRef<KYxGeometry2>>& geometries,
                                        const Dimension& definition, TQuRef<KYxDimensionConstraint2>* created)
{
    // The cast gives null both when nothing could be created and when the type is no dimension, so
    // one check covers both.
    const auto dimension = TQuRefCast<KYxDimensionConstraint2>(KYxConstraint2::Create(*this, type, geometries));
    if (!dimension)
        return JAxResult(MSG_KY_NO_CONSTRAINT);
    // The parameter is made before the dimension joins m_constraints, so an expression that fails
    // here never reaches the solver.
    if (const JAxResult error = dimension->MakeParameter(definition.text, definition.isReference); error.IsError())
        return error;
    dimension->SetTextPoint(definition.textPoint);
    m_constraints.push_back(dimension);
    if (created)
        *created = dimension;
    MarkChanged();
    return GetPart()->Update();
}

bool KYxPlanarSketch::CanDelete(const TQuRef<KYxNode>& object) const
{
    return TQuRefCast<KYxGeometry2>(object) || TQuRefCast<KYxConstraint2>(object) || TQuRefCast<KYxString>(object) ||
           TQuRefCast<KYxPicture>(object);
}

JAxResult KYxPlanarSketch::Delete(const std::vector<TQuRef<KYxNode>>& objects)
{
    // All that has to go is gathered before the first removal, while the links between the objects
    // are still there.
    const kyx::SketchDeletion deletion(objects);
    for (const TQuRef<KYxNode>& object : deletion.GetAll()) {
        // Sketches around a block can have bound its points.
        const auto geometry = TQuRefCast<KYxGeometry2>(object);
        const auto constraint = TQuRefCast<KYxConstraint2>(object);
        // Each object is removed by the sketch that holds it, since that one has it in its lists
        // and must be marked as changed. Texts and pictures have no holder here and fall to this
        // sketch.
        const TQuRef<KYxPlanarSketch> holder = geometry     ? geometry->GetPlanarSketch()
                                               : constraint ? constraint->GetPlanarSketch()
                                                            : nullptr;
        (holder ? *holder : *this).Remove(object);
    }
    return GetPart()->Update();
}

void KYxPlanarSketch::Remove(const TQuRef<KYxNode>& object)
{
    const auto dimension = TQuRefCast<KYxDimensionConstraint2>(object);
    // Fetched now, because the dimension can't be asked for it once it is deleted.
    const TQuRef<KYxReal> parameter = dimension ? dimension->GetParameter() : nullptr;
    if (const auto geometry = TQuRefCast<KYxGeometry2>(object)) {
        m_geometries.Remove(geometry);
        // Dependents are told while the geometry still exists; after the deletion below it could
        // no longer be asked for them.
        geometry->TellDependents();
    } else if (const auto constraint = TQuRefCast<KYxConstraint2>(object))
        m_constraints.Remove(constraint);
    TQuRefDeleteTarget(object);
    // The parameter goes too, unless something living still depends on it, such as another
    // expression. This is asked after the deletion, so that references to deleted objects test
    // false and don't count.
    if (parameter && std::ranges::none_of(parameter->GetDependents(), [](const auto& each) { return bool(each); }))
        TQuRefDeleteTarget(parameter);
    MarkChanged();
}

// --- Solving ---------------------------------------------------------------------------------------------------------

void KYxPlanarSketch::MarkChanged()
{
    if (!m_isSolving) // what it moves itself is no news to it
        GetPart()->MarkChanged(*this);
}

// Works on values inside the system and touches the sketch only after success, so a failed solve
// leaves all positions as they were.
bool KYxPlanarSketch::Solve(const KYxPoint2* dragged, const PkGePoint2d& place)
{
    kyx::SketchSystem system;
    const std::vector<TQuRef<KYxGeometry2>> geometries = GetGeometries();
    const std::vector<TQuRef<KYxConstraint2>> constraints = GetConstraints();
    for (const TQuRef<KYxGeometry2>& geometry : geometries)
        geometry->AddTo(system);
    for (const TQuRef<KYxConstraint2>& constraint : constraints)
        constraint->AddTo(system);
    if (dragged) {
        // The point's two coordinates are unknowns of the system, and each is pulled towards the
        // wanted place on its own.
        const auto [x, y] = system.Of(*dragged);
        system.Pull(x, place.x);
        system.Pull(y, place.y);
    }
    const auto hasShape = [&](const TQuRef<KYxGeometry2>& geometry) {
        const auto arc = TQuRefCast<KYxArc2>(geometry);
        // A circle or arc shrunk to a radius within tolerance may satisfy the equations but is no
        // curve any more, so such a solution is refused. Points and lines always pass.
        return !arc || system.GetValue(system.RadiusOf(*arc)) > PkGeContext::gTol.equalPoint();
    };
    if (!system.Solve() || !std::ranges::all_of(geometries, hasShape))
        return false;
    m_isSolving = true;
    for (const TQuRef<KYxGeometry2>& geometry : geometries)
        geometry->TakeFrom(system);
    // Reference dimensions measure the geometry, so they come after it has taken its new
    // positions, and still under the flag.
    for (const TQuRef<KYxConstraint2>& constraint : constraints)
        if (const auto dimension = TQuRefCast<KYxDimensionConstraint2>(constraint))
            dimension->UpdateReference();
    m_isSolving = false;
    return true;
}

JAxResult KYxPlanarSketch::Drag(const TQuRef<KYxPoint2>& point, const PkGePoint2d& place)
{
    // The pull lasts for this one solve; Compute solves without it.
    if (!Solve(point.get(), place))
        return JAxResult(MSG_KY_UNSOLVED_SKETCH, {GetName()});
    return GetPart()->Update();
}

std::wstring KYxPlanarSketch::Describe() const
{
    std::wstring text = KYxDescription(L"sketch", GetName()).Add(L"origin", m_origin).Add(L"normal", m_normal);
    // The getters leave out deleted objects, so each line stands for one that exists.
    for (const TQuRef<KYxGeometry2>& geometry : GetGeometries())
        text += L"\n  " + geometry->Describe();
    for (const TQuRef<KYxConstraint2>& constraint : GetConstraints())
        text += L"\n  " + constraint->Describe();
    return text;
}

JAxResult KYxPlanarSketch::Compute()
{
    // It stays where it was when the model loses what it lies on.
    const std::optional<PkGePlane> plane = FindPlane();
    // Points keep their sketch coordinates when the plane moves, but their places in the part
    // change, so whatever depends on them has to be told. If a face goes from z = 3 to z = 5, the
    // origin goes from (0, 0, 3) to (0, 0, 5) and all geometry goes with it.
    if (plane && (plane->pointOnPlane() != m_origin.Get() || plane->normal() != m_normal.Get())) {
        SetPlane(*plane);
        for (const TQuRef<KYxGeometry2>& geometry : GetGeometries())
            geometry->TellDependents();
    }
    // Solved even if the plane hasn't moved, as a changed dimension or constraint also leads here.
    return Solve() ? JAxResult::Ok() : JAxResult(MSG_KY_UNSOLVED_SKETCH, {GetName()});
}
