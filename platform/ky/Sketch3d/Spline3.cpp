/*
 * Computes the shape of space splines from their points and handles, and tells the solver what
 * must hold for them. A spline runs through its fit points, and each handle gives it a tangent at
 * one of them. The handle and its spline refer to each other, so a change of the handle is passed
 * on to what depends on the spline. Reference splines work the other way round: they store a
 * course of places and hold their two end points still, since nothing recomputes the course from
 * them.
 */
#include "ky/Sketch3d/Spline3.h"

#include "ky/Description.h"
#include "ky/GeomUtil.h"
#include "ky/Sketch/SketchSystem.h"
#include "ky/Sketch3d/Sketch3d.h"
#include "tqu/RefsOf.h"
#include "tqu/ValueImpl.h"

TQU_META_IMPL(KYxSpline3, KYxCurve3)
TQU_META_IMPL(KYxHandle3, KYxCurve3)
TQU_META_IMPL(KYxRefSpline3, KYxCurve3)

KYxSpline3::KYxSpline3() = default;
KYxHandle3::KYxHandle3() = default;
KYxRefSpline3::KYxRefSpline3() = default;

std::vector<TQuRef<KYxHandle3>> KYxSpline3::GetHandles() const
{
    return TQuRefsOf<KYxHandle3>(m_handles.Get());
}

std::vector<TQuRef<KYxGeometry3>> KYxSpline3::GetOwned() const
{
    return TQuRefsOf<KYxGeometry3>(m_handles.Get());
}

PkGeSpline3d KYxSpline3::GetSpline3(const KYxHandle3* moved, const PkGeLineSeg3d& line) const
{
    // Only the two ends of the moved handle are replaced; its fit point keeps its own place. With
    // no handle given, both tests fail and the spline comes out as it is, whatever the segment
    // holds.
    return GetSpline3([&](const KYxPoint3& point) {
        const bool isStart = moved && moved->GetStartPoint().get() == &point;
        const bool isEnd = moved && moved->GetEndPoint().get() == &point;
        return isStart ? line.startPoint() : isEnd ? line.endPoint() : point.GetPoint();
    });
}

PkGeSpline3d KYxSpline3::GetSpline3(const std::function<PkGePoint3d(const KYxPoint3& point)>& placeOf) const
{
    std::vector<PkGePoint3d> places;
    for (const TQuRef<KYxPoint3>& point : GetPoints())
        places.push_back(placeOf(*point));
    std::vector<KYxGeomUtil::SplineHandle> handles;
    // A handle goes in as the index of its fit point and the whole vector from its start to its
    // end, so ends at (0,0,0) and (2,0,0) give (2,0,0), not half of it. In a closed spline the
    // first and last points are the same, and the search finds index 0 for it.
    for (const TQuRef<KYxHandle3>& handle : GetHandles())
        handles.push_back({std::ranges::find(GetPoints(), handle->GetTangentPoint()) - GetPoints().begin(),
                           placeOf(*handle->GetEndPoint()) - placeOf(*handle->GetStartPoint())});
    return KYxGeomUtil::GenerateCurve(places, handles);
}

std::unique_ptr<PkGeEntity3d> KYxSpline3::GetGeometry() const
{
    return std::make_unique<PkGeSpline3d>(GetSpline3());
}

std::wstring KYxSpline3::Describe() const
{
    KYxDescription description(L"spline", GetName());
    for (const TQuRef<KYxPoint3>& point : GetPoints())
        description.Add(L"through", point->GetPoint());
    return description;
}

TQuRef<KYxGeometry3> KYxSpline3::DrawCopy(const Copies& copies) const
{
    return copies.target->NewSpline(copies.Of(GetPoints()));
}

void KYxHandle3::Define(const TQuRef<KYxSpline3>& spline, const TQuRef<KYxPoint3>& fitPoint,
                        const TQuRef<KYxPoint3>& start, const TQuRef<KYxPoint3>& end)
{
    m_spline = TQuRef<KYxGeometry3>(spline);
    // The order matters: the getters read the start at index 0, the end at 1 and the fit point at
    // 2. The spline must exist already, because the handle also enters itself in its list.
    SetPoints({start, end, fitPoint});
    spline->m_handles.push_back(TQuRef<KYxGeometry3>(this));
}

PkGeLineSeg3d KYxHandle3::GetLine() const
{
    return {GetStartPoint()->GetPoint(), GetEndPoint()->GetPoint()};
}

void KYxHandle3::OnDependencyChanged()
{
    KYxCurve3::OnDependencyChanged();
    // The ends of the handle shape the spline, so whatever is built on the spline has to hear of
    // the change as well. Before the handle is defined there is no owner, and nobody further is
    // told.
    if (const TQuRef<KYxSpline3> spline = GetOwnerSpline())
        spline->TellDependents();
}

std::unique_ptr<PkGeEntity3d> KYxHandle3::GetGeometry() const
{
    return std::make_unique<PkGeLineSeg3d>(GetLine());
}

std::wstring KYxHandle3::Describe() const
{
    return KYxDescription(L"handle", GetName())
        .Add(L"from", GetStartPoint()->GetPoint())
        .Add(L"to", GetEndPoint()->GetPoint());
}

TQuRef<KYxGeometry3> KYxHandle3::DrawCopy(const Copies& copies) const
{
    // The copy is defined with the copy of the spline, which must therefore have been drawn before
    // its handles.
    const auto copy = copies.target->NewGeometry<KYxHandle3>(L"Handle");
    copy->Define(copies.Of(GetOwnerSpline()), copies.Of(GetTangentPoint()), copies.Of(GetStartPoint()),
                 copies.Of(GetEndPoint()));
    return copy;
}

void KYxHandle3::AddTo(kyx::SketchSystem& system) const
{
    const auto start = system.Of(*GetStartPoint()), end = system.Of(*GetEndPoint()),
               fit = system.Of(*GetTangentPoint());
    // One equation per axis keeps the fit point midway between the ends. The function returns what
    // is missing: ends at 0 and 4 with the fit point at 2 give 0, with the fit point at 3 they
    // give -1.
    for (const int axis : {0, 1, 2})
        system.AddEquation({start[axis], end[axis], fit[axis]},
                           [](const double* v) { return (v[0] + v[1]) / 2 - v[2]; });
}

void KYxRefSpline3::Define(const std::vector<PkGePoint3d>& course, const TQuRef<KYxPoint3>& start,
                           const TQuRef<KYxPoint3>& end)
{
    m_course = course;
    SetPoints({start, end});
}

std::unique_ptr<PkGeEntity3d> KYxRefSpline3::GetGeometry() const
{
    std::vector<PkGeSpline3d::FitPoint> points;
    for (const PkGePoint3d& point : m_course.Get())
        points.push_back({point});
    return std::make_unique<PkGeSpline3d>(points);
}

std::wstring KYxRefSpline3::Describe() const
{
    return KYxDescription(L"reference spline", GetName())
        .Add(L"from", GetStartPoint()->GetPoint())
        .Add(L"to", GetEndPoint()->GetPoint());
}

TQuRef<KYxGeometry3> KYxRefSpline3::DrawCopy(const Copies& copies) const
{
    // The places are shifted in a local copy, so this spline keeps its own course. They have to
    // move by the same way as the end points, which stand at the first and the last place.
    std::vector<PkGePoint3d> course = m_course;
    for (PkGePoint3d& place : course)
        place = place + copies.way;
    const auto copy = copies.target->NewGeometry<KYxRefSpline3>(L"Spline");
    copy->Define(course, copies.Of(GetStartPoint()), copies.Of(GetEndPoint()));
    return copy;
}

uint32_t KYxRefSpline3::GetFilterBit() const
{
    const TQuRef<KYxSketch3d> sketch = GetSketch3d();
    // Only a helix constraint in the sketch tells a helix from other reference splines; without a
    // sketch it counts as one of the others.
    return sketch && !sketch->GetConstraints(KYxHelixConstraint3::_GetMeta(), *this).empty() ? Helices : RefSplines;
}

void KYxRefSpline3::AddTo(kyx::SketchSystem& system) const
{
    // All three coordinates of both ends are fixed, six variables in all. If the solver moved an
    // end, the stored course would no longer meet it.
    for (const TQuRef<KYxPoint3>& end : GetPoints())
        for (const auto variable : system.Of(*end))
            system.Fix(variable);
}
