/*
 * Creates the points and curves of a sketch in space, and solves for where they go. Each new thing
 * is entered with its sketch, a numbered name and a change mark for the part. To solve, every
 * geometry puts its share into a fresh system, dragged points are pulled to their places, and only
 * a solution is written back. Drag does this with pulls and then updates the part; Compute does it
 * without pulls.
 */
#include "ky/Sketch3d.h"

#include "ky/Description.h"
#include "ky/Part.h"
#include "ky/Resources.h"
#include "ky/SketchSystem.h"
#include "tqu/ValueImpl.h"

TQU_META_IMPL(KYxSketch3d, KYxFeature)

KYxSketch3d::KYxSketch3d() = default;

TQuRef<KYxSketch3d> KYxSketch3d::Create(const TQuRef<KYxPart>& part)
{
    return part->NewFeature<KYxSketch3d>(L"3D Sketch");
}

std::vector<TQuRef<KYxGeometry3>> KYxSketch3d::GetGeometries() const
{
    std::vector<TQuRef<KYxGeometry3>> geometries = m_geometries.Get();
    // Empty references are dropped from the copy that is returned, while the stored list keeps
    // them. Callers needn't check for null.
    std::erase_if(geometries, [](const TQuRef<KYxGeometry3>& each) { return !each; });
    return geometries;
}

void KYxSketch3d::Enter(const TQuRef<KYxGeometry3>& geometry, const wchar_t* kind)
{
    geometry->m_sketch = TQuRef<KYxFeature>(this);
    // One count runs through all kinds, so the first two points and the line between them are
    // Point1, Point2 and Line3.
    m_lastNumber = m_lastNumber + 1;
    geometry->SetName(kind + std::to_wstring(m_lastNumber));
    m_geometries.push_back(geometry);
    MarkChanged();
}

template <class Geometry>
TQuRef<Geometry> KYxSketch3d::Add(const wchar_t* kind, const std::vector<TQuRef<KYxPoint3>>& points)
{
    const TQuRef<Geometry> curve = GetFragment()->New<Geometry>();
    // The curve gets its sketch and name before its points.
    Enter(curve, kind);
    curve->SetPoints(points);
    return curve;
}

TQuRef<KYxPoint3> KYxSketch3d::NewPoint(const PkGePoint3d& position)
{
    const TQuRef<KYxPoint3> point = GetFragment()->New<KYxPoint3>();
    Enter(point, L"Point");
    point->SetPoint(position);
    return point;
}

TQuRef<KYxLine3> KYxSketch3d::NewLine(const TQuRef<KYxPoint3>& start, const TQuRef<KYxPoint3>& end)
{
    return Add<KYxLine3>(L"Line", {start, end});
}

TQuRef<KYxCircle3> KYxSketch3d::NewCircle(const TQuRef<KYxPoint3>& center, const PkGeVector3d& normal, double radius)
{
    const auto circle = Add<KYxCircle3>(L"Circle", {center});
    circle->m_normal = normal.normal();
    circle->m_radius = radius;
    return circle;
}

TQuRef<KYxCircle3> KYxSketch3d::NewArc(const TQuRef<KYxPoint3>& center, const TQuRef<KYxPoint3>& start,
                                       const TQuRef<KYxPoint3>& end)
{
    const auto arc = Add<KYxCircle3>(L"Arc", {center, start, end});
    // The radius is taken from the start alone. With the start 5 from the centre it is 5, wherever
    // the end was given.
    arc->m_radius = center->GetPoint().distanceTo(start->GetPoint());
    return arc;
}

TQuRef<KYxEllipse3> KYxSketch3d::NewEllipse(const TQuRef<KYxPoint3>& center, const PkGeVector3d& firstHalfAxis,
                                            const PkGeVector3d& secondHalfAxis)
{
    const auto ellipse = Add<KYxEllipse3>(L"Ellipse", {center});
    ellipse->m_first = firstHalfAxis;
    ellipse->m_second = secondHalfAxis;
    return ellipse;
}

TQuRef<KYxSpline3> KYxSketch3d::NewSpline(const std::vector<TQuRef<KYxPoint3>>& fitPoints)
{
    return Add<KYxSpline3>(L"Spline", fitPoints);
}

TQuRef<KYxHandle3> KYxSketch3d::NewHandle(const TQuRef<KYxSpline3>& spline, const TQuRef<KYxPoint3>& fitPoint,
                                          const PkGePoint3d& start)
{
    // The start is mirrored at the fit point: from x = 1 with the fit point at 3 the end comes to
    // 3 + (3 - 1) = 5.
    const PkGePoint3d end = fitPoint->GetPoint() + (fitPoint->GetPoint() - start);
    const auto handle = Add<KYxHandle3>(L"Handle", {NewPoint(start), NewPoint(end), fitPoint});
    handle->m_spline = TQuRef<KYxGeometry3>(spline);
    // Both sides are tied here: the handle knows its spline, and the spline lists the handle.
    spline->m_handles.push_back(TQuRef<KYxGeometry3>(handle));
    return handle;
}

void KYxSketch3d::MarkChanged()
{
    if (!m_isSolving) // what it moves itself is no news to it
        GetPart()->MarkChanged(*this);
}

bool KYxSketch3d::Solve(const std::vector<Move>& moves)
{
    kyx::SketchSystem system;
    const std::vector<TQuRef<KYxGeometry3>> geometries = GetGeometries();
    for (const TQuRef<KYxGeometry3>& geometry : geometries)
        geometry->AddTo(system);
    // Pulls come after the geometry has added its part. They draw the three coordinates towards
    // the place, which the point needn't reach.
    for (const Move& move : moves) {
        const auto [x, y, z] = system.Of(*move.point);
        system.Pull(x, move.place.x);
        system.Pull(y, move.place.y);
        system.Pull(z, move.place.z);
    }
    // Without a solution nothing has been written back yet, so the geometry stays as it was.
    if (!system.Solve())
        return false;
    // Taking over the values may report changes, which MarkChanged ignores as long as this is set.
    // It has to be cleared again, or later edits would go unnoticed.
    m_isSolving = true;
    for (const TQuRef<KYxGeometry3>& geometry : geometries)
        geometry->TakeFrom(system);
    m_isSolving = false;
    return true;
}

JAxResult KYxSketch3d::Drag(const std::vector<Move>& moves)
{
    // The part is updated only after a solution; otherwise the message names this sketch.
    if (!Solve(moves))
        return JAxResult(MSG_KY_UNSOLVED_SKETCH, {GetName()});
    return GetPart()->Update();
}

JAxResult KYxSketch3d::Compute()
{
    return Solve() ? JAxResult::Ok() : JAxResult(MSG_KY_UNSOLVED_SKETCH, {GetName()});
}

std::wstring KYxSketch3d::Describe() const
{
    std::wstring text = KYxDescription(L"sketch3d", GetName());
    for (const TQuRef<KYxGeometry3>& geometry : GetGeometries())
        text += L"\n  " + geometry->Describe();
    return text;
}
