// Single cached nodes, and the filter that restricts picks to some of them.
#include "PartScene.h"
#include "QvVoObjects/Assembly/CachedGraphics.h"
#include "QvVoObjects/HLRBodyDataNode.h"
#include "Scene/Part/FaceFilter.h"
#include "Scene/Special/CachedGraphics/CachedGraphicsSceneNodeFilter.h"

namespace {
// A scene with one box of 4 x 3 x 2, an index for cached graphics on its root, and a filter that
// takes faces. The attribute is pushed before the tests run because one of them reads the
// occurrence tree from the root.
class CachedNodeTest : public PartScene
{
protected:
    CachedNodeTest()
    {
        AddBox({0, 0, 0}, 4, 3, 2);
        root->PushAttribute(MakeCounted<VOxOccurrenceTree>(std::make_unique<QVxCachedGraphicsIndex>()));
        Accept<QIxFaceFilter>(0x1BFu);
    }

    TQuSegment& segment = database.TransientSegment();
};
} // namespace

TEST_F(CachedNodeTest, ViewsWithHiddenLinesPickWhereTheyShowTheModel)
{
    const auto leaf = TQuNew<QVxCachedGraphicsGeometrySceneNode>(segment, VOxCachedGraphicsSceneNode::PartBody,
                                                                 node->GetBodyNode(part->GetBodies().front()));
    // The view shows the box moved by 10 along X, so it is picked at x = 12 and not at x = 2,
    // where the model itself is.
    const auto view =
        TQuNew<WIxHLRBodyDataNode>(segment, root, leaf, PkGeMatrix3d().setToTranslation(PkGeVector3d(10, 0, 0)));
    root = view;
    LookAlong({0, 0, -1}, {0, 1, 0});
    EXPECT_EQ(PickAt({12, 1, 2})->GetCount(), 2u) << "the upper face and the lower one";
    EXPECT_EQ(PickAt({2, 1, 2})->GetCount(), 0u);
    // Picking must leave no trace of the view's placement on the shared leaf, nor the flag on the
    // view.
    EXPECT_EQ(leaf->GetSpatialDBBridgeNode().GetTransform(), PkGeMatrix3d::kIdentity) << "as it was before";
    EXPECT_FALSE(view->GetAccessFlag(VOxSceneNode::PlacedForPick));
}

TEST_F(CachedNodeTest, AFilterRestrictsPicksToAComponent)
{
    const auto tree = root->GetOccurrenceTree();
    const auto cached = TQuNew<WOxCachedGraphicsRootComponentNode>(segment, node, *tree);
    const auto instance = TQuNew<VOxInstanceNode>(segment);
    instance->SetInstancedNode(cached);
    cached->Build();
    root->AddChild(instance);
    // The real component is hidden, so the two faces found next come from the cached instance.
    node->SetVisible(false);
    LookAlong({0, 0, -1}, {0, 1, 0});
    EXPECT_EQ(PickAt({2, 1, 2})->GetCount(), 2u);

    using Filter = VOxCachedGraphicsSceneNodeFilter;
    // Clearing drops the face filter too, so it has to be added again before the item under test.
    const auto pickWith = [this](const SmartPtr<Filter>& item) {
        filter.Clear();
        Accept<QIxFaceFilter>(0x1BFu);
        filter.Add(item);
        return PickAt({2, 1, 2})->GetCount();
    };
    // One path ends at the root, above everything shown, and the other at the instance node
    // itself, which lets nothing through.
    const VOxScenePath below{TQuRef<VOxSceneNode>(root)}, elsewhere{TQuRef<VOxSceneNode>(instance)};
    EXPECT_EQ(pickWith(MakeCounted<Filter>(TQuRef<QVxComponentNode>(node))), 2u);
    EXPECT_EQ(pickWith(MakeCounted<Filter>(below)), 2u);
    EXPECT_EQ(pickWith(MakeCounted<Filter>(elsewhere)), 0u);
}
