/*
 * Reorders the candidates of one pick when a body leads them. A curve that is visible at the point
 * moves to the front or, failing that, a narrow body exactly behind the point; the others keep
 * their order. To learn what is visible, it picks again through the view, at the point itself or
 * some pixels beside it, and measures which body is nearest there. Offsets to the side are pixels
 * on the screen, while depth is compared as distance in the scene.
 */
#include "Scene/Selector/ExactPick.h"

#include "Jo/DrawTarget.h"
#include "KU/SelectSorter.h"
#include "KU/SelectionFilter.h"
#include "KU/SelectionSet.h"
#include "VO/SceneView.h"
#include "VOData/GraphicsContext.h"
#include "VOData/Selection.h"
#include "ZOUI/Util.h"

#include <algorithm>
#include <limits>

namespace {
// The closest point goes through the net transform, so that it can be compared with the picked
// point in the scene.
PkGePoint3d GetPlace(const VOxSelection& selection)
{
    return selection.NetXform() * selection.ClosestPoint();
}

// On the screen, in pixels.
PkGeVector3d GetWay(const JOxDrawTarget& target, const PkGePoint3d& from, const PkGePoint3d& to)
{
    PkGeVector3d way = target.WorldToDevice(to) - target.WorldToDevice(from);
    // Otherwise depth would count too, and a place straight behind the point would seem to lie
    // aside.
    way.z = 0;
    return way;
}

// Of all that was hit of a body, only what lies exactly behind the point counts, and there the nearest.
class ExactSorter : public ZOxSelectSorter
{
public:
    ExactSorter(const JOxDrawTarget& target, const PkGePoint3d& point) : m_target(target), m_point(point) {}

    // The order of the hits doesn't matter, as FindBody looks for the nearest itself.
    void Sort(SmartPtr<ZOxSelectionSet>) override {}
    bool Compare(const SmartPtr<ZOxSelection>& first, const SmartPtr<ZOxSelection>& second) const override
    {
        return GetDistance(first) < GetDistance(second);
    }

    double GetDistance(const SmartPtr<ZOxSelection>& selection) const // infinite for everything else
    {
        constexpr double kNone = std::numeric_limits<double>::infinity(), kRounding = 0.01;
        const auto body = DynamicCast<VOxSelection>(selection);
        if (!body || body->Classify() != VOxSelection::Body)
            return kNone;
        const PkGePoint3d place = GetPlace(*body);
        // A body whose closest point is 3 pixels aside was only hit within the tolerance, so it
        // counts as absent. The small limit absorbs what the conversion to pixels loses.
        return GetWay(m_target, m_point, place).length() < kRounding ? m_point.distanceTo(place) : kNone;
    }

private:
    const JOxDrawTarget& m_target;
    const PkGePoint3d m_point;
};
} // namespace

// Keeps references to the view and its draw target and the bare filter pointer, so all of them
// must outlive this object.
QVxExactPick::QVxExactPick(VOxSceneView& view, const PkGePoint3d& point, ZOxSelectionFilter* filter)
    : m_view(view), m_target(*view.GetGraphicsContext()->GetDrawTarget()), m_point(point), m_filter(filter)
{
}

void QVxExactPick::PutThinFirst(const SmartPtr<ZOxSelectionSet>& candidates) const
{
    const auto first = DynamicCast<VOxSelection>(candidates->GetFirst());
    if (!first || candidates->GetCount() < 2 || first->Classify() != VOxSelection::Body)
        return;
    ZOxSelectionSet::List ordered = candidates->GetSelections();
    auto found = std::ranges::find_if(ordered, [this](const SmartPtr<ZOxSelection>& selection) {
        const auto candidate = DynamicCast<VOxSelection>(selection);
        return candidate && IsSeenLine(*candidate);
    });
    if (found == ordered.end()) {
        // No offset: the body exactly behind the mouse.
        const SmartPtr<VOxSelection> body = FindBody({});
        // The cheap tests come first, because IsNarrow may pick eight more times and IsThinner
        // twice.
        if (!body || body->IsEqual(first) || !IsNarrow(body) || IsThinner(first, body))
            return;
        // The body comes from a pick of its own, so it is compared by IsEqual and not by pointer.
        // If it isn't among the candidates, their order stays.
        found = std::ranges::find_if(ordered,
                                     [&](const SmartPtr<ZOxSelection>& candidate) { return candidate->IsEqual(body); });
        if (found == ordered.end())
            return;
    }
    // Moves one element without disturbing the rest: A B C D with C found becomes C A B D.
    std::rotate(ordered.begin(), found, found + 1);
    candidates->SetSelections(std::move(ordered));
}

SmartPtr<VOxSelection> QVxExactPick::FindBody(const PkGeVector3d& way) const
{
    // The offset is added in device coordinates and has no z, so the shifted point keeps its depth
    // on the screen and still lies before the scene.
    const PkGePoint3d point = m_target.DeviceToWorld(m_target.WorldToDevice(m_point) + way);
    ExactSorter sorter(m_target, point);
    const auto hits = MakeCounted<ZOxSelectionSet>();
    m_view.Select(point, hits, m_filter, &sorter);
    const ZOxSelectionSet::List& all = hits->GetSelections();
    const auto nearest = std::ranges::min_element(
        all, {}, [&](const SmartPtr<ZOxSelection>& selection) { return sorter.GetDistance(selection); });
    // If no hit lies exactly behind the point, even the smallest distance is infinite, and the
    // result is null.
    return nearest != all.end() && std::isfinite(sorter.GetDistance(*nearest)) ? DynamicCast<VOxSelection>(*nearest)
                                                                               : nullptr;
}

bool QVxExactPick::IsSeen(const SmartPtr<VOxSelection>& body, const PkGeVector3d& way) const
{
    const SmartPtr<VOxSelection> found = FindBody(way);
    return found && found->IsEqual(body);
}

bool QVxExactPick::IsSeenLine(const VOxSelection& candidate) const
{
    const PkGePoint3d place = GetPlace(candidate);
    const PkGeVector3d way = GetWay(m_target, m_point, place);
    const double halfWidth = ZOxUtil::GetDPIBasedSelectionTolerance() / 2; // of a thick line
    if (candidate.Classify() != VOxSelection::Curve || way.length() > halfWidth)
        return false;
    // It may lie on the edge of a body. What is seen on this side of it tells whether that covers it.
    constexpr double kBeside = 0.05;
    // Looks just short of the line: if that is 3 pixels to the right, 2.95 pixels to the right.
    // Within 0.05 pixels it looks at the point itself.
    const SmartPtr<VOxSelection> body =
        FindBody(way.length() > kBeside ? way - way.normal() * kBeside : PkGeVector3d());
    // The tolerance lets a line on the surface of a body count as seen. With the body at 100 and a
    // tolerance of 0.5, a line at 100.2 is seen and one at 101 is hidden.
    return !body || m_point.distanceTo(GetPlace(*body)) + m_view.GetToleranceFigurer().GetTolerance(place) >
                        m_point.distanceTo(place);
}

// In some direction it ends on both sides.
bool QVxExactPick::IsNarrow(const SmartPtr<VOxSelection>& body) const
{
    // With a tolerance of 5 pixels it looks 10 pixels to either side, so a strip 8 pixels wide is
    // narrow wherever on it the mouse is.
    const double reach = 2 * ZOxUtil::GetDPIBasedSelectionTolerance();
    // Gives the diagonals a length of about 0.99, so they reach nearly as far as the other
    // directions.
    constexpr double kSlant = 0.7;
    const PkGeVector3d directions[] = {{0, 1, 0}, {1, 0, 0}, {kSlant, kSlant, 0}, {kSlant, -kSlant, 0}};
    return std::ranges::any_of(directions, [&](const PkGeVector3d& direction) {
        // A body also ends where another one covers it, since only the nearest is found.
        return !IsSeen(body, direction * reach) && !IsSeen(body, direction * -reach);
    });
}

// The near one ends soon behind its edge, and the other one doesn't on this side of it.
bool QVxExactPick::IsThinner(const SmartPtr<VOxSelection>& near, const SmartPtr<VOxSelection>& body) const
{
    // Points from the mouse to the edge of the near body. If that is 3 pixels to the right and the
    // tolerance 5, the near body must be gone at 8 pixels to the right and the other one still be
    // seen at 5 to the left.
    const PkGeVector3d way = GetWay(m_target, m_point, GetPlace(*near));
    const PkGeVector3d reach = way.normal() * ZOxUtil::GetDPIBasedSelectionTolerance();
    return !IsSeen(near, way + reach) && IsSeen(body, -reach);
}
