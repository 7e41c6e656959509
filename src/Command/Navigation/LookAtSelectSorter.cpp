/*
 * Orders the objects under the cursor for the look-at pick: the nearer one first, but at about the
 * same depth the kind decides, faces before the edges that bound them. Sort lets the base class go
 * first and then rearranges its result with Compare.
 */
#include "Command/Navigation/LookAtSelectSorter.h"

#include "KU/SelectionSet.h"
#include "VOData/Selection.h"

void QVxLookAtSelectSorter::Sort(SmartPtr<ZOxSelectionSet> candidates)
{
    // Compare is no order that a general sort could use, see the base.
    QVxSelectSorter::Sort(candidates);
    ZOxSelectionSet::List selections = candidates->GetSelections();
    // With a margin of 0.01, depths 100, 100.008 and 100.016 tie in neighbouring pairs, but the
    // first and last don't. Swapping neighbours ends whatever Compare answers, as j falls at each
    // step.
    for (size_t i = 1; i < selections.size(); ++i)
        for (size_t j = i; j > 0 && Compare(selections[j], selections[j - 1]); --j)
            std::swap(selections[j], selections[j - 1]);
    candidates->SetSelections(std::move(selections));
}

bool QVxLookAtSelectSorter::Compare(const SmartPtr<ZOxSelection>& a, const SmartPtr<ZOxSelection>& b) const
{
    const SmartPtr<VOxSelection> first = VOxToSceneSelection(a), second = VOxToSceneSelection(b);
    // What isn't in the scene goes last, and two such objects count as equal.
    if (!first || !second)
        return first && !second;

    const auto getPoint = [](VOxSelection& selection) { return selection.NetXform() * selection.ClosestPoint(); };
    const PkGePoint3d point = getPoint(*first);
    const double firstDistance = GetViewpoint().distanceTo(point);
    const double secondDistance = GetViewpoint().distanceTo(getPoint(*second));
    constexpr double kTolerances = 10;
    // A face at 100.005 comes before a curve at 100 if the tolerance is 0.001. Equal ranks fall
    // through to the distance.
    if (std::abs(firstDistance - secondDistance) <= kTolerances * GetToleranceFigurer().GetTolerance(point)) {
        const auto getRank = [](const VOxSelection& selection) {
            switch (selection.Classify()) {
            case VOxSelection::Face:
                return 1;
            case VOxSelection::Body:
                return 2;
            case VOxSelection::Point:
                return 3;
            case VOxSelection::Curve:
                return 4;
            default:
                return 5;
            }
        };
        if (const int rank = getRank(*first), other = getRank(*second); rank != other)
            return rank < other;
    }
    return firstDistance < secondDistance;
}
