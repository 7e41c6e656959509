/*
 * Builds the plane spline from its fit points and handles and keeps the handles at their fit
 * points. A handle or arc handle enters itself into its spline when it is defined, and GetSpline3d
 * turns the straight handles into direction vectors for the curve. When something that a straight
 * handle depends on changes, it tells the dependents of its spline, too. Copies are drawn one by
 * one: that of a handle finds the copied spline and enters itself there.
 */
#include "ky/Sketch/Spline2.h"

#include "ky/Description.h"
#include "ky/GeomUtil.h"
#include "ky/Sketch/PlanarSketch.h"
#include "ky/Sketch/SketchSystem.h"
#include "tqu/RefsOf.h"
#include "tqu/ValueImpl.h"

TQU_META_IMPL(KYxSpline2, KYxCurve2)
TQU_META_IMPL(KYxHandle2, KYxCurve2)
TQU_META_IMPL(KYxArcHandle2, KYxArc2)

KYxSpline2::KYxSpline2() = default;
KYxHandle2::KYxHandle2() = default;
KYxArcHandle2::KYxArcHandle2() = default;

std::vector<TQuRef<KYxHandle2>> KYxSpline2::GetHandles() const
{
    return TQuRefsOf<KYxHandle2>(m_handles.Get());
}

std::vector<TQuRef<KYxGeometry2>> KYxSpline2::GetOwned() const
{
    return TQuRefsOf<KYxGeometry2>(m_handles.Get());
}

// The list is taken out, extended and set again as a whole, not changed in place. It doesn't look
// for duplicates, so Define of a handle has to run once for each handle.
void KYxSpline2::Add(const TQuRef<KYxGeometry2>& handle)
{
    std::vector<TQuRef<KYxGeometry2>> handles = m_handles;
    handles.push_back(handle);
    m_handles = handles;
}

std::vector<PkGePoint3d> KYxSpline2::GetFitPoints() const
{
    std::vector<PkGePoint3d> places;
    for (const TQuRef<KYxPoint2>& point : GetPoints())
        places.push_back(point->GetPosition3d());
    return places;
}

PkGeSpline3d KYxSpline2::GetSpline3d() const
{
    std::vector<KYxGeomUtil::SplineHandle> handles;
    // A handle is given by the place of its fit point in the list and the way from its start to
    // its end. In a closed spline with the points A, B, C, A, a handle at A gets 0, as the search
    // stops at the first.
    for (const TQuRef<KYxHandle2>& handle : GetHandles())
        handles.push_back({std::ranges::find(GetPoints(), handle->GetFitPoint()) - GetPoints().begin(),
                           handle->GetEndPoint()->GetPosition3d() - handle->GetStartPoint()->GetPosition3d()});
    return KYxGeomUtil::GenerateCurve(GetFitPoints(), handles);
}

std::unique_ptr<PkGeEntity3d> KYxSpline2::GetGeometry() const
{
    return std::make_unique<PkGeSpline3d>(GetSpline3d());
}

std::wstring KYxSpline2::Describe() const
{
    KYxDescription description(L"spline", GetName());
    for (const TQuRef<KYxPoint2>& point : GetPoints())
        description.Add(L"through", point->GetPosition());
    return description;
}

TQuRef<KYxGeometry2> KYxSpline2::DrawCopy(const Copies& copies) const
{
    const auto copy = copies.target->NewGeometry<KYxSpline2>(L"Spline");
    // Handles aren't copied here. Theirs come through their own DrawCopy, which needs this copy to
    // be there already.
    copy->Define(copies.Of(GetPoints()));
    return copy;
}

void KYxHandle2::Define(const TQuRef<KYxSpline2>& spline, const TQuRef<KYxPoint2>& fitPoint,
                        const TQuRef<KYxPoint2>& start, const TQuRef<KYxPoint2>& end)
{
    m_spline = TQuRef<KYxNode>(spline);
    // The getters read these by place: 0 is the start, 1 the end, 2 the fit point. AddTo counts on
    // the same order.
    SetPoints({start, end, fitPoint});
    spline->Add(TQuRef<KYxGeometry2>(this));
}

void KYxHandle2::OnDependencyChanged()
{
    KYxCurve2::OnDependencyChanged();
    // The handle isn't among the points of the spline, so what depends on the spline would miss
    // that its shape has changed.
    if (const TQuRef<KYxSpline2> spline = GetOwnerSpline())
        spline->TellDependents();
}

std::unique_ptr<PkGeEntity3d> KYxHandle2::GetGeometry() const
{
    return std::make_unique<PkGeLineSeg3d>(GetStartPoint()->GetPosition3d(), GetEndPoint()->GetPosition3d());
}

std::wstring KYxHandle2::Describe() const
{
    return KYxDescription(L"handle", GetName())
        .Add(L"from", GetStartPoint()->GetPosition())
        .Add(L"to", GetEndPoint()->GetPosition());
}

TQuRef<KYxGeometry2> KYxHandle2::DrawCopy(const Copies& copies) const
{
    const auto copy = copies.target->NewGeometry<KYxHandle2>(L"Handle");
    copy->Define(copies.Of(GetOwnerSpline()), copies.Of(GetFitPoint()), copies.Of(GetStartPoint()),
                 copies.Of(GetEndPoint()));
    return copy;
}

void KYxHandle2::AddTo(kyx::SketchSystem& system) const
{
    // One equation for x and one for y: the middle of start and end less the fit point. With x of
    // 2 and 6 at the ends and 5 at the fit point it gives 4 - 5 = -1, and 0 once that is at 4.
    for (const int axis : {0, 1})
        system.Add({system.Of(*GetStartPoint()), system.Of(*GetEndPoint()), system.Of(*GetFitPoint())},
                   [axis](const double* v) { return (v[axis] + v[axis + 2]) / 2 - v[axis + 4]; });
}

void KYxArcHandle2::Define(const TQuRef<KYxSpline2>& spline, const TQuRef<KYxPoint2>& center,
                           const TQuRef<KYxPoint2>& start, const TQuRef<KYxPoint2>& end)
{
    m_spline = TQuRef<KYxNode>(spline);
    KYxArc2::Define(center, start, end);
    // This makes the spline own the arc, but doesn't bend it: GetSpline3d reads straight handles
    // only.
    spline->Add(TQuRef<KYxGeometry2>(this));
}

TQuRef<KYxGeometry2> KYxArcHandle2::DrawCopy(const Copies& copies) const
{
    const auto copy = copies.target->NewGeometry<KYxArcHandle2>(L"Handle");
    copy->Define(copies.Of(GetOwnerSpline()), copies.Of(GetCenter()), copies.Of(GetStartPoint()),
                 copies.Of(GetEndPoint()));
    return copy;
}
