/*
 * Puts candidates under one point into the order that a task prefers. The first test sorts the top
 * and bottom of a box together with the box as a feature, once for each kind of sorter and with or
 * without the top. The second asks a sorter to compare a body, a face and an edge in pairs, under
 * two lists of preferences.
 */
#include "Scene/Selector/TaskSelectSorter.h"
#include "PartScene.h"
#include "QvSrv/Selection/Part/BodySelection.h"
#include "QvSrv/Selection/Part/EdgeSelection.h"
#include "QvSrv/Selection/Part/FaceSelection.h"
#include "QvSrv/Selection/Part/FeatureSelection.h"
#include "Scene/Part/FaceFilter.h"
#include "VOData/FilterItem.h"

using testing::ElementsAre;

namespace {
class TaskSorter : public PartScene
{
protected:
    TaskSorter()
    {
        AddBox({0, 0, 0}, 4, 3, 2);
        LookAlong({0, 0, -1}, {0, 1, 0});
    }

    std::vector<std::string> SortedBy(QVxSelectSorter&& task, bool isTopHidden = false)
    {
        task.SetViewpoint({1, 1, 100}, {});
        // The fixture uses this sorter while it picks. It is reset right after, as the task is a
        // temporary of the caller and would leave a dangling pointer.
        sorter = &task;
        const auto candidates = PickAt({1, 1, 2});
        sorter = nullptr;
        if (isTopHidden)
            candidates->Remove(SmartPtr(candidates->GetSelections().at(1)));
        task.Sort(candidates);
        return Describe(candidates);
    }
};
} // namespace

TEST_F(TaskSorter, ThePreferredKindComesBeforeWhatStandsForIt)
{
    filter.Add(MakeCounted<VOxTypeFilterItem>(typeid(QIxFeatureSelection), 0u, true));
    Accept<QIxFaceFilter>();
    const char *const top = "face \"F1.top\"", *const bottom = "face \"F1.bottom\"", *const box = "feature \"Box1\"";
    // The box as a feature stands for the top face that was hit, so it comes right behind it and
    // before the bottom.
    EXPECT_THAT(SortedBy(QVxSelectSorter()), ElementsAre(top, box, bottom));
    EXPECT_THAT(SortedBy(QVxFaceTasksSelectSorter()), ElementsAre(top, box, bottom));
    EXPECT_THAT(SortedBy(QVxFeatureTasksSelectSorter()), ElementsAre(box, top, bottom));
    EXPECT_THAT(SortedBy(QVxSelectSorter(), true), ElementsAre(box, bottom));
    // Without the top, the general sorter keeps the box ahead of the bottom, while the one for
    // faces takes even a hidden face first.
    EXPECT_THAT(SortedBy(QVxFaceTasksSelectSorter(), true), ElementsAre(bottom, box));
}

TEST_F(TaskSorter, ComparesByThePreferencesInTheirOrder)
{
    // Clears the filter each time, so the same point on the upper right edge of the box gives one
    // kind of selection per call.
    const auto pick = [&](const std::type_info& type) {
        filter.Clear();
        filter.Add(MakeCounted<VOxTypeFilterItem>(type, 0u, true));
        return PickAt({4, 1, 2}, -1)->GetFirst();
    };
    const auto body = pick(typeid(QIxBodySelection)), face = pick(typeid(QIxFaceSelection)),
               edge = pick(typeid(QIxEdgeSelection));
    using Sorter = QVxSelectionPreferencesTasksSelectSorter;
    Sorter sorter;
    const auto isFirst = [&](const SmartPtr<ZOxSelection>& first, const SmartPtr<ZOxSelection>& second) {
        // Asks in both directions, as two selections of equal rank must not pass for an order.
        return sorter.Compare(first, second) && !sorter.Compare(second, first);
    };
    sorter.SetSelectPreference({Sorter::Faces, Sorter::Edges});
    EXPECT_TRUE(isFirst(face, edge));
    // Bodies aren't in the list, so they come after the kinds that are.
    EXPECT_TRUE(isFirst(edge, body));
    // Replaces the earlier list: faces led before and now come last, behind the bodies and edges
    // of the new one.
    sorter.SetSelectPreference({Sorter::BodiesOfAssembly, Sorter::EdgesOfAssembly});
    EXPECT_TRUE(isFirst(body, face));
    EXPECT_TRUE(isFirst(edge, face));
}
