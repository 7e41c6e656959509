/*
 * Checks that an assembly's scene shows two components through the one node of their part, and
 * that it follows changes to those components. The fixture places the part from PartScene twice
 * and puts the assembly's node under root instead of what was there. After a component is
 * suppressed, resolved or deleted, the tests call top->Update() before they look at the scene.
 */
#include "QvVoObjects/Assembly/AssmNode.h"
#include "PartScene.h"
#include "QvVoObjects/PathUtil.h"

#include <numbers>

namespace {

// An assembly that shows the part twice: as it is, and turned a quarter at (10, 0, 0).
class AssmNodeTest : public PartScene
{
protected:
    AssmNodeTest()
    {
        AddBox({0, 0, 0}, 4, 3, 2);
        PkGeMatrix3d turned;
        // The turn is set first and the translation after it, so (x, y, z) lands at (10 - y, x,
        // z): the box of 4 by 3 fills x 7 to 10 and y 0 to 4 there.
        turned.setToRotation(std::numbers::pi / 2, PkGeVector3d::kZAxis).setTranslation({10, 0, 0});
        a = Place(L"A", {});
        b = Place(L"B", turned);
        top->Update();
        root->RemoveAllChildren();
        root->AddChild(top);
    }

    TQuRef<KYxComponentInstance> Place(const wchar_t* name, const PkGeMatrix3d& position)
    {
        const auto instance = assembly->NewInstance(name, {});
        instance->SetPosition(position);
        instance->Resolve(part, nullptr);
        return instance;
    }

    TQuDatabase file;
    TQuRef<KYxAssembly> assembly = KYxAssembly::Create(file);
    TQuRef<QVxComponentNode> top = QVxComponentNode::GetNodeOf(assembly);
    TQuRef<KYxComponentInstance> a, b;
};

} // namespace

TEST_F(AssmNodeTest, ShowsOneNodeInManyPlaces)
{
    const BBox box = top->BoundingBox(nullptr);
    EXPECT_TRUE(box.Min().isEqualTo({0, 0, 0}) && box.Max().isEqualTo({10, 4, 2}));
    VOxScenePath path;
    ASSERT_TRUE(QVxPathUtil::PathToPath(KYxOccurrencePath({b}), path, false));
    EXPECT_EQ(path.Top(), node) << "the part has no second one";
    EXPECT_TRUE((path.NetXform() * PkGePoint3d(4, 3, 2)).isEqualTo({7, 4, 2}));
    KYxOccurrencePath back;
    EXPECT_TRUE(QVxPathUtil::PathToPath(path, back));
    EXPECT_EQ(back, KYxOccurrencePath({b}));

    // There is no top->Update() after this, since both places share the part's node. The new box
    // reaches from z 2 to 2 + 3 = 5.
    AddBox({0, 0, 2}, 1, 1, 3);
    EXPECT_NEAR(top->BoundingBox(nullptr).Max().z, 5, 1e-9) << "both places follow";
}

TEST_F(AssmNodeTest, FollowsItsComponents)
{
    b->Suppress(true);
    top->Update();
    EXPECT_NEAR(top->BoundingBox(nullptr).Max().x, 4, 1e-9);
    b->Suppress(false);
    a->Resolve(nullptr, nullptr); // its file went missing
    top->Update();
    // A has no part now and B is back, so the left edge is B's: 10 - 3 = 7.
    EXPECT_NEAR(top->BoundingBox(nullptr).Min().x, 7, 1e-9);
    ASSERT_TRUE(assembly->Delete(b).IsOk());
    top->Update();
    EXPECT_TRUE(top->BoundingBox(nullptr).IsEmpty());
}
