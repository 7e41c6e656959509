/*
 * Checks that the scene node of a part keeps up with its bodies through commits, undo, redo and
 * aborted previews, and that it remakes no more than it must. Most tests change the part inside
 * Transact() and then look at the node without updating it, as the end of a transaction does that.
 * Bodies are reached by their index in the part, so a test that uses Node() relies on the order in
 * which the boxes were added.
 */
#include "QvVoObjects/Part/PartNode.h"
#include "Vy-Qoj/Geometry.h"
#include "Vy-Qoj/StrataqReport.h"
#include "Vy-Qoj/Topology.h"
#include "ky/Part/SolidFeature.h"

namespace {

using Shape = KYxSolidFeature::EShape;

class PartNode : public testing::Test
{
protected:
    template <class Change> void Transact(const Change& change)
    {
        uint32_t id = 0;
        ASSERT_TRUE(TQuTxnMgr::StartTxn(&database, L"change", id).IsOk());
        change();
        ASSERT_TRUE(TQuTxnMgr::CommitTxn(id).IsOk());
    }

    void AddBox(double x)
    {
        ASSERT_TRUE(KYxSolidFeature::Create(
                        part, {.shape = Shape::Box, .origin = {x, 0, 0}, .dimensions = {L"1 cm", L"1 cm", L"1 cm"}})
                        .IsOk());
    }

    TQuRef<QIxBodyNode> Node(size_t body) const { return node->GetBodyNode(part->GetBodies().at(body)); }
    // Counts faces and edges together; a whole box gives 6 + 12 = 18.
    static size_t CountItems(QIxBodyNode& body)
    {
        return body.GetBodyDisplayList().GetFaces().size() + body.GetBodyDisplayList().GetEdges().size();
    }

    // Counts just the children that are body nodes, as the part's node may have others.
    size_t CountBodies() const
    {
        return std::ranges::count_if(node->GetChildren(), [](const TQuRef<VOxSceneNode>& child) {
            return bool(TQuRefCast<QIxBodyNode>(child));
        });
    }

    TQuDatabase database;
    TQuRef<KYxPart> part = KYxPart::Create(database);
    TQuRef<VOxGroupNode> root = TQuNew<VOxGroupNode>(database.TransientSegment());
    TQuRef<QIxPartNode> node = QIxPartNode::Create(part, *root);
};

} // namespace

TEST_F(PartNode, ShowsTheBodiesAfterEachChangeUndoAndRedo)
{
    Transact([&] { AddBox(0); });
    Transact([&] { AddBox(2); });
    ASSERT_EQ(CountBodies(), 2);
    EXPECT_EQ(CountItems(*Node(0)), 6 + 12);
    // The boxes fill x 0 to 1 and 2 to 3, so together they reach to 3.
    EXPECT_EQ(node->BoundingBox(nullptr), BBox({0, 0, 0}, {3, 1, 1}));

    ASSERT_TRUE(TQuTxnMgr::UndoTxn().IsOk());
    EXPECT_EQ(CountBodies(), 1);
    EXPECT_EQ(node->BoundingBox(nullptr), BBox({0, 0, 0}, {1, 1, 1}));
    ASSERT_TRUE(TQuTxnMgr::RedoTxn().IsOk());
    EXPECT_EQ(CountBodies(), 2);
    EXPECT_EQ(CountItems(*Node(1)), 6 + 12);
    EXPECT_EQ(node->BoundingBox(nullptr), BBox({0, 0, 0}, {3, 1, 1}));
}

// Undo keeps each version of a body, but only one is seen.
TEST_F(PartNode, KeepsNoMeshesOfVersionsThatItDoesntShow)
{
    const auto countMeshes = [] {
        StrataqFileContent content;
        vyx::GatherStrataqData(content);
        return content.meshes;
    };
    // The count covers the whole modeler, so what was there before this test has to be taken off.
    const size_t others = countMeshes();
    Transact([&] { AddBox(0); });
    for (const wchar_t* height : {L"2 cm", L"3 cm", L"4 cm"})
        Transact([&] {
            const auto parameter = TQuRefCast<KYxReal>(part->GetFragment()->FindVariable(L"d2"));
            ASSERT_TRUE(parameter->SetEquation(height).IsOk());
            ASSERT_TRUE(part->Update().IsOk());
        });
    // The box has had the heights 1, 2, 3 and 4 cm. If each version kept its mesh, there would be
    // 4 more, not 1.
    EXPECT_EQ(countMeshes(), others + 1);
    // The height goes back to 3 cm: that version has a mesh again and the one of 4 cm has lost its
    // own, so the count stays.
    ASSERT_TRUE(TQuTxnMgr::UndoTxn().IsOk());
    EXPECT_EQ(countMeshes(), others + 1);
    EXPECT_EQ(Node(0)->GetBodyDisplayList().BoundingBox(nullptr).Max().z, 3);
}

TEST_F(PartNode, MakesOnlyChangedBodiesAnew)
{
    AddBox(0);
    AddBox(2);
    // These boxes were added outside a transaction, so the node has to be told.
    node->Update();
    // These handles don't keep the items alive: each turns false once its item is gone. That is
    // how the test sees which body was made anew.
    const auto kept = Node(0)->GetBodyDisplayList().GetFaceItem(0), lost = Node(1)->GetBodyDisplayList().GetFaceItem(0);
    const VYxBODY before = Node(1)->GetModelerBody();
    // The face is found by its name, made of the id of the second box's feature and "top". It is
    // looked up before the change, as a selection would have it.
    const VYxENTITY top =
        vyx::find_entity({&before, 1}, {"F" + std::to_string(part->GetAllFeatures()[1]->GetNodeId()) + ".top"});

    Transact([&] {
        // Each box takes three parameters, so d0 to d2 belong to the first and d5 is the height of
        // the second.
        const auto height = TQuRefCast<KYxReal>(part->GetFragment()->FindVariable(L"d5"));
        ASSERT_TRUE(height->SetEquation(L"3 cm").IsOk());
        ASSERT_TRUE(part->Update().IsOk());
    });
    EXPECT_TRUE(kept);
    EXPECT_FALSE(lost);
    EXPECT_EQ(node->BoundingBox(nullptr).Max().z, 3);

    // What was picked before is found among the new entities.
    const auto item = Node(1)->GetItem(top);
    ASSERT_TRUE(item);
    // The top face is flat, so its lowest point is at the new height 3 too; a side face would
    // begin at 0.
    EXPECT_EQ(item->BoundingBox().Min().z, 3);
    EXPECT_EQ(Node(1)->GetEntity(*item), top);
    EXPECT_EQ(item->GetGeomType(), VOxBodyDLEntity::Plane);
}

// A preview inside an open transaction is shown, and gone without a trace when it is taken back.
TEST_F(PartNode, FollowsTransactionsInsideOthers)
{
    Transact([&] { AddBox(0); });
    uint32_t preview = 0;
    ASSERT_TRUE(TQuTxnMgr::StartTxn(&database, L"preview", preview).IsOk());
    Transact([&] { AddBox(2); });
    EXPECT_EQ(CountBodies(), 2);
    // The inner transaction was committed, yet aborting the outer one takes it back as well.
    ASSERT_TRUE(TQuTxnMgr::AbortTxns(preview).IsOk());
    EXPECT_EQ(CountBodies(), 1);
    EXPECT_EQ(node->BoundingBox(nullptr), BBox({0, 0, 0}, {1, 1, 1}));

    // A commit inside another transaction must leave the node able to follow undo and redo: the
    // box at 4 has to come back with all its 18 items.
    Transact([&] { Transact([&] { AddBox(4); }); });
    ASSERT_TRUE(TQuTxnMgr::UndoTxn().IsOk());
    ASSERT_TRUE(TQuTxnMgr::RedoTxn().IsOk());
    EXPECT_EQ(CountBodies(), 2);
    EXPECT_EQ(CountItems(*Node(1)), 6 + 12);
}
