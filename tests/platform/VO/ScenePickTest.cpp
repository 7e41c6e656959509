/*
 * Checks which parts of a scene are found under a point or in a rectangle, and in what order.
 * PickAt and PickIn set the volume, and Run lets the pick collect candidates from the root and
 * then finish the same set. Describe turns each selection into a short text that begins with the
 * number of the node; numbers follow the order of creation, starting with 1 for the root, so
 * adding a node earlier in a test shifts the expected texts. The filter, options, sorter and
 * adjustor stay set from one pick to the next within a test.
 */
#include "BoxScene.h"

#include "KU/SelectAdjustor.h"
#include "KU/SelectSorter.h"
#include "KU/SelectionFilter.h"
#include "VO/ScenePick.h"
#include "VOData/DLSelectionContext.h"
#include "VOData/DisplayListItems.h"
#include "VOData/FilterItem.h"
#include "VOData/NodeExtension.h"
#include "VOData/PrimAttr.h"
#include "tqu/Database.h"
#include "tqu/TxnMgr.h"

using testing::ElementsAre;
using testing::IsEmpty;
using testing::UnorderedElementsAre;

namespace {

// A scene that is looked at from above: x to the right, y up, a pixel is 0.01 long.
class ScenePick : public testing::Test
{
protected:
    ScenePick() { pick.filter = &filter; }

    TQuRef<BoxNode> AddBox(const PkGePoint3d& low, const PkGePoint3d& high, TQuRef<VOxGroupNode> parent = {})
    {
        const auto box = TQuNew<BoxNode>(database.MainSegment(), low, high);
        (parent ? parent : root)->AddChild(box);
        return box;
    }

    // Replaces whatever the filter held by one accepting item for each type. A test that does not
    // call this has an empty filter, which lets everything pass.
    template <class... Types> void Accept()
    {
        filter.Clear();
        (filter.Add(MakeCounted<VOxTypeFilterItem>(typeid(Types), 0u, true)), ...);
    }

    SmartPtr<ZOxSelectionSet> PickAt(double x, double y)
    {
        pick.volume.pixel = VOxPixelLength(0.01);
        // Removes the rectangle that an earlier PickIn may have left.
        pick.volume.frustum = {};
        // The line runs straight down through the scene. The 2 is the reach in pixels, so edges
        // are found up to 2 * 0.01 = 0.02 away.
        pick.volume.line = VOxPickLine({x, y, 1000}, {x, y, -1000}, pick.volume.pixel, 2);
        return Run();
    }

    SmartPtr<ZOxSelectionSet> PickIn(double left, double bottom, double right, double top)
    {
        pick.volume.pixel = VOxPixelLength(0.01);
        // Each side is a normal that points inwards and the least value along it. For the right
        // side, x <= 6.5 is written as -x >= -6.5. There is no limit in z, so the rectangle
        // reaches through the whole depth.
        pick.volume.frustum =
            VOxFrustumContext({{{1, 0, 0}, left}, {{-1, 0, 0}, -right}, {{0, 1, 0}, bottom}, {{0, -1, 0}, -top}});
        return Run();
    }

    SmartPtr<ZOxSelectionSet> Run()
    {
        const auto candidates = MakeCounted<ZOxSelectionSet>();
        pick.Collect(*root, candidates);
        pick.Finish(candidates);
        return candidates;
    }

    // "node.face" or "node.edge" with their numbers and the place of the hit.
    std::vector<std::string> Describe(const SmartPtr<ZOxSelectionSet>& set)
    {
        std::vector<std::string> texts;
        for (const SmartPtr<ZOxSelection>& selection : set->GetSelections()) {
            const auto scene = VOxToSceneSelection(selection);
            const auto entity = DynamicCast<BoxEntitySelection>(selection);
            // The closest point is in the coordinates of the item; the matrix brings it to the
            // place in the scene, which the expectations name.
            const PkGePoint3d point = scene->NetXform() * scene->ClosestPoint();
            std::ostringstream text;
            text << scene->GetPath().Top().GetObjID();
            // Selections of other kinds are described by the node and the place alone.
            if (entity)
                text << (entity->GetEntity().IsFace() ? ".f" : ".e") << entity->GetEntity().GetIndex();
            text << " at " << point.x << " " << point.y << " " << point.z;
            texts.push_back(text.str());
        }
        return texts;
    }

    TQuDatabase database;
    TQuRef<VOxGroupNode> root = TQuNew<VOxGroupNode>(database.MainSegment()); // number 1
    ZOxSelectionFilter filter;
    VOxScenePick pick;
};

} // namespace

TEST_F(ScenePick, FindsFacesUnderThePixelAndEdgesNearIt)
{
    AddBox({0, 0, 0}, {4, 3, 2});
    Accept<BoxFaceSelection>();
    EXPECT_THAT(Describe(PickAt(1, 1)), ElementsAre("2.f4 at 1 1 0", "2.f5 at 1 1 2"));
    EXPECT_THAT(Describe(PickAt(4.015, 1)), IsEmpty()); // a face that only passes nearby
    Accept<BoxEdgeSelection>();
    EXPECT_THAT(Describe(PickAt(1, 1)), IsEmpty());
    // The edge at x 4 is 0.015 away and so within the reach of 0.02; from 4.025 it is not. The
    // place given is the one on the edge, not the one under the pointer.
    EXPECT_THAT(Describe(PickAt(4.015, 1)), ElementsAre("2.e6 at 4 1 2", "2.e7 at 4 1 0"));
    EXPECT_THAT(Describe(PickAt(4.025, 1)), IsEmpty());
    filter.Clear();
    // Two faces and the two edges at x 4, which are only 0.01 away.
    EXPECT_EQ(PickAt(3.99, 1)->GetCount(), 4u); // a filter without items accepts everything
}

TEST_F(ScenePick, FollowsWhatChangesInTheScene)
{
    Accept<BoxFaceSelection>();
    std::vector<TQuRef<BoxNode>> boxes;
    for (int i = 0; i < 100; ++i)
        boxes.push_back(AddBox({2.0 * i, 0, 0}, {2.0 * i + 1, 1, 1}));
    const auto isHit = [&](double x) { return !PickAt(x, 0.5)->IsEmpty(); };
    EXPECT_TRUE(isHit(20.5));
    EXPECT_FALSE(isHit(21.5));

    // Picks were made before this change, so anything remembered from them has to be brought up to
    // date. It is also made outside the transaction, and the undo below therefore returns to this
    // place and not to the first one.
    boxes[10]->SetMatrix(PkGeMatrix3d().setToTranslation({1, 0, 0}));
    EXPECT_FALSE(isHit(20.5));
    EXPECT_TRUE(isHit(21.5));

    uint32_t id = 0;
    TQuTxnMgr::StartTxn(&database, L"Change", id);
    boxes[10]->SetMatrix(PkGeMatrix3d::kIdentity);
    TQuRefDeleteTarget(boxes[20]);
    root->RemoveChild(boxes[30]);
    const auto added = AddBox({500, 0, 0}, {501, 1, 1});
    // The transaction is still open here; picks must already see what it has changed. 40.5 and
    // 60.5 are the places of the deleted and the removed box.
    EXPECT_TRUE(isHit(20.5) && isHit(500.5));
    EXPECT_FALSE(isHit(40.5) || isHit(60.5));
    TQuTxnMgr::CommitTxn(id);
    TQuTxnMgr::UndoTxn();
    EXPECT_FALSE(isHit(20.5) || isHit(500.5));
    EXPECT_TRUE(isHit(21.5) && isHit(40.5) && isHit(60.5));
    TQuTxnMgr::RedoTxn();
    EXPECT_TRUE(isHit(20.5) && isHit(500.5));
    EXPECT_FALSE(isHit(40.5) || isHit(60.5));

    // Only the display list changes, while the node stays in the scene, and this too must reach
    // the pick.
    added->GetBodyDisplayList().Clear();
    EXPECT_FALSE(isHit(500.5));
}

TEST_F(ScenePick, SeesANodeInEveryPlaceWhereItIsShown)
{
    Accept<BoxFaceSelection>();
    const auto part = TQuNew<VOxGroupNode>(database.MainSegment());  // 2
    const auto left = TQuNew<VOxGroupNode>(database.MainSegment());  // 3
    const auto right = TQuNew<VOxGroupNode>(database.MainSegment()); // 4
    const auto box = AddBox({0, 0, 0}, {1, 1, 1}, part);             // 5
    left->AddChild(part);
    right->AddChild(part);
    // The scaling acts first and the translation after it, so the box appears from x 10 to 12 and
    // y 0 to 2. The point (11.5, 1.5) is (0.75, 0.75) in its own coordinates, and the top face
    // lies at z 2.
    right->SetMatrix(PkGeMatrix3d().setToTranslation({10, 0, 0}) * PkGeMatrix3d().setToScaling(2));
    root->AddChild(left);
    root->AddChild(right);

    const auto first = PickAt(0.5, 0.5), second = PickAt(11.5, 1.5);
    EXPECT_THAT(Describe(first), ElementsAre("5.f4 at 0.5 0.5 0", "5.f5 at 0.5 0.5 1"));
    EXPECT_THAT(Describe(second), ElementsAre("5.f4 at 11.5 1.5 0", "5.f5 at 11.5 1.5 2"));
    // The same face of the same node, but reached by another path, is a different selection. On
    // the same path, the next line shows, another point of the hit makes no difference.
    EXPECT_FALSE(first->Contains(second->GetFirst()));
    EXPECT_TRUE(first->Contains(PickAt(0.7, 0.7)->GetFirst()));

    box->SetMatrix(PkGeMatrix3d().setToTranslation({0, 5, 0}));
    EXPECT_TRUE(PickAt(0.5, 0.5)->IsEmpty() && PickAt(11.5, 1.5)->IsEmpty());
    EXPECT_EQ(PickAt(0.5, 5.5)->GetCount(), 2u);
    // The shift of 5 is doubled on the right, so the box now covers y from 10 to 12 there.
    EXPECT_EQ(PickAt(11.5, 11.5)->GetCount(), 2u);

    // Only on the left, or everywhere but there.
    const auto entity =
        MakeCounted<BoxFaceSelection>(VOxScenePath(first->GetFirst()->GetHierPath(typeid(VOxScenePath))
                                                       ? VOxToSceneSelection(first->GetFirst())->GetPath()
                                                       : VOxScenePath()),
                                      PkGePoint3d(), *box->GetBodyDisplayList().GetFaces()[0]);
    filter.Add(MakeCounted<VOxEntityFilterItem>(entity, false));
    // The item was made from face 0, yet it also keeps out the faces 4 and 5 that lie under this
    // point. It goes by the path: the same box is still found on the right.
    EXPECT_TRUE(PickAt(0.5, 5.5)->IsEmpty());
    EXPECT_EQ(PickAt(11.5, 11.5)->GetCount(), 2u);
}

TEST_F(ScenePick, PassesOverWhatIsHiddenOrLocked)
{
    Accept<BoxFaceSelection>();
    const auto box = AddBox({0, 0, 0}, {1, 1, 1});
    const auto visibility = MakeCounted<VOxSceneVisibilityAttr>(false);
    const auto selectability = MakeCounted<VOxSceneSelectabilityAttr>(true);
    root->PushAttribute(visibility);
    EXPECT_TRUE(PickAt(0.5, 0.5)->IsEmpty());
    // The attribute object is shared with the node, so changing it takes effect without pushing it
    // again.
    visibility->SetVisibility(true);
    box->PushAttribute(selectability);
    EXPECT_EQ(PickAt(0.5, 0.5)->GetCount(), 2u);
    selectability->SetSelectability(false);
    EXPECT_TRUE(PickAt(0.5, 0.5)->IsEmpty());
    selectability->SetSelectability(true);

    box->GetBodyDisplayList().GetFaces()[5]->PushAttribute(MakeCounted<VOxSelectablePrimAttr>(false));
    // Face 5 is refused alone, and the one behind it can still be found.
    EXPECT_THAT(Describe(PickAt(0.5, 0.5)), ElementsAre("2.f4 at 0.5 0.5 0"));
    VOxPrimAttrCtx::SetForceSelectable(true);
    EXPECT_EQ(PickAt(0.5, 0.5)->GetCount(), 2u);
    // The switch belongs to the class and not to this test, so leaving it on would change the
    // picks of others.
    VOxPrimAttrCtx::SetForceSelectable(false);
}

TEST_F(ScenePick, ARectangleTakesWhatReachesIntoIt)
{
    Accept<BoxFaceSelection>();
    for (int i = 0; i < 5; ++i)
        AddBox({2.0 * i, 0, 0}, {2.0 * i + 1, 1, 1});
    // Box 2 only with a side, 3 and 4 whole, 5 in the middle of its faces.
    const auto hit = Describe(PickIn(1, 0.2, 6.5, 0.8));
    // Box 2 ends exactly at x 1, where the rectangle begins, and touching counts: its side and the
    // ends of its top and bottom are taken. Faces 2 and 3 are absent throughout because they lie
    // at y 0 and 1, outside 0.2 to 0.8. Box 5 lacks its far side at x 7.
    EXPECT_THAT(hit, UnorderedElementsAre(
                         testing::StartsWith("2.f1 "), testing::StartsWith("3.f0 "), testing::StartsWith("3.f1 "),
                         testing::StartsWith("3.f4 "), testing::StartsWith("3.f5 "), testing::StartsWith("4.f0 "),
                         testing::StartsWith("4.f1 "), testing::StartsWith("4.f4 "), testing::StartsWith("4.f5 "),
                         testing::StartsWith("5.f0 "), testing::StartsWith("5.f4 "), testing::StartsWith("5.f5 "),
                         testing::StartsWith("2.f4 "), testing::StartsWith("2.f5 ")));
    EXPECT_EQ(PickIn(-1, -1, 20, 20)->GetCount(), 30u);
    EXPECT_TRUE(PickIn(1.2, 0.2, 1.8, 0.8)->IsEmpty());
}

namespace {

class NodeSelection : public VOxSelection
{
public:
    using VOxSelection::VOxSelection;
    std::wstring GetTypeName() const override { return L"Node"; }
    void Draw(VOxGraphicsContext*, bool) override {}
    BBox BoundingBox() const override { return {}; }
};

// Knows only the path on which the hit was, and hands its selection back.
class PathSelector : public VOxDisplayListSelector
{
public:
    using VOxDisplayListSelector::OnSelection;
    bool OnSelection(SmartPtr<VOxSelection>* selection, VOxDisplayListItem*, VOxScenePath& path, ZOxSelectionFilter*,
                     PkGePoint3d& point) override
    {
        *selection = new NodeSelection(path, point);
        // Accepts whatever was hit, without looking at the item or the filter.
        return true;
    }
};

} // namespace

TEST_F(ScenePick, ReachesSelectorsThatOverrideOnlyThePathForm)
{
    const auto node = TQuNew<VOxDisplayListNode>(database.MainSegment());
    const auto list = TQuNew<VOxDisplayList>(database.MainSegment());
    node->GetDisplayList()->Add(list, 7);
    list->Add(TQuNew<VOxDisplayListLine>(database.MainSegment(), PkGePoint3d{0, -1, 0}, PkGePoint3d{0, 1, 0}), 8);
    list->SetTransform(PkGeMatrix3d().setToTranslation({3, 0, 0}));
    root->AddChild(node);
    EXPECT_TRUE(PickAt(3, 0.5)->IsEmpty()); // nobody makes selections of it

    struct Extension : VOxNodeExtension
    {
        // Creating the extension is enough to make it known for this kind of node. The node was
        // already in the scene and had been picked in vain, and still gets its selector.
        Extension() : VOxNodeExtension(VOxDisplayListNode::_GetMeta()) {}
        void SetSelector(VOxDisplayListNode& node) override { node.SetSelector(std::make_unique<PathSelector>()); }
    };
    const Extension extension;
    const auto selections = PickAt(3.01, 0.5);
    ASSERT_EQ(selections->GetCount(), 1u);
    // The list moves the line by 3, which the closest point does not contain. The pick at 3.01 is
    // 0.01 beside the line and so within reach.
    EXPECT_EQ(selections->GetFirst()->ClosestPoint(), (PkGePoint3d{0, 0.5, 0})); // in the coordinates of the item
    EXPECT_EQ(node->GetDisplayList()->FindItem(8), list->GetItemAt(0));
    // Item 8 sits in the nested list, so a search that may go no deeper than level 0 does not find
    // it.
    EXPECT_FALSE(node->GetDisplayList()->FindItem(8, 0));
}

TEST_F(ScenePick, HitsWhatKeepsItsSizeWhereItAppears)
{
    // An arrow of length 5 that is 100 pixels long, whatever the zoom: from (2, 0) to (3, 0).
    const auto node = TQuNew<VOxDisplayListNode>(database.MainSegment());
    const auto list = node->GetDisplayList();
    list->Add(TQuNew<VOxDisplayListLine>(database.MainSegment(), PkGePoint3d{2, 0, 0}, PkGePoint3d{7, 0, 0}));
    // 100 pixels of 0.01 make a length of 1 for the 5 units of the line. It shrinks towards its
    // start at (2, 0), so 2.9 is on the arrow and 3.1 is 0.1 past its tip.
    list->PushAttribute(MakeCounted<VOxNonScalablePrimAttr>(100.0, PkGePoint3d{2, 0, 0}, 5.0));
    node->SetSelector(std::make_unique<PathSelector>());
    root->AddChild(node);
    EXPECT_THAT(Describe(PickAt(2.9, 0)), ElementsAre("2 at 2.9 0 0"));
    EXPECT_TRUE(PickAt(3.1, 0)->IsEmpty());
    // What changes its size with the zoom adds nothing to the bounds of the scene, so the pick
    // cannot rely on those bounds to find it.
    EXPECT_TRUE(root->BoundingBox(nullptr).IsEmpty());
}

TEST_F(ScenePick, SortsCandidatesAndLetsTheAdjustorChangeThem)
{
    struct NearestFirst : ZOxSelectSorter
    {
        void Sort(SmartPtr<ZOxSelectionSet> candidates) override
        {
            ZOxSelectionSet::List list = candidates->GetSelections();
            std::stable_sort(list.begin(), list.end(), [this](const auto& a, const auto& b) { return Compare(a, b); });
            candidates->SetSelections(list);
        }
        bool Compare(const SmartPtr<ZOxSelection>& a, const SmartPtr<ZOxSelection>& b) const override
        {
            // The view is from above, so the greater z is nearer. The points can be compared as
            // they are because no box here has a matrix. Strictly greater, since std::stable_sort
            // needs a comparison that is false for equals.
            return a->ClosestPoint().z > b->ClosestPoint().z;
        }
    };
    struct DropFirst : ZOxSelectAdjustor
    {
        void Adjust(SmartPtr<ZOxSelectionSet> candidates) override { candidates->Remove(candidates->GetFirst()); }
    };
    AddBox({0, 0, 0}, {1, 1, 1});
    AddBox({0, 0, 4}, {1, 1, 5});
    Accept<BoxFaceSelection>();
    NearestFirst sorter;
    pick.sorter = &sorter;
    EXPECT_THAT(Describe(PickAt(0.5, 0.5)),
                ElementsAre("3.f5 at 0.5 0.5 5", "3.f4 at 0.5 0.5 4", "2.f5 at 0.5 0.5 1", "2.f4 at 0.5 0.5 0"));
    // Depth 1 keeps both faces of the upper box and not just one candidate, so it counts things in
    // depth and not selections.
    pick.options.depth = 1;
    pick.options.isSorted = true;
    EXPECT_THAT(Describe(PickAt(0.5, 0.5)), ElementsAre("3.f5 at 0.5 0.5 5", "3.f4 at 0.5 0.5 4"));
    DropFirst adjustor;
    pick.adjustor = &adjustor;
    // The adjustor sees the sorted set: what it drops is the top face of the upper box, while in
    // the order of collection a face of the lower box came first.
    EXPECT_THAT(Describe(PickAt(0.5, 0.5)), ElementsAre("3.f4 at 0.5 0.5 4"));
}
