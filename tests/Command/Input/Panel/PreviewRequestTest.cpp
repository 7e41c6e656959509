// Previews that change the model: what they build on, what they leave, and errors on the way.
#include "Command/Input/Panel/PreviewRequest.h"
#include "QvVoObjects/Part/FaceColorAttr.h"
#include "QvVoObjects/Part/PartNode.h"
#include "VOData/GroupNode.h"
#include "Vy-Qoj/Geometry.h"
#include "Vy-Qoj/Topology.h"
#include "ZOSrv/Resources.h"
#include "ZOSrv/SceneDoc.h"
#include "ky/Part/Part.h"
#include "ky/Part/SolidFeature.h"

namespace {

using Type = WAxPreviewTypes::PreviewType;

// Joins a block of some height to the first body. A negative height is an error, after the model has changed.
class BlockReq : public ZOxChangeRequest
{
public:
    explicit BlockReq(int height) : ZOxChangeRequest(MSG_ZO_CHANGE, TQU_CHANGES_MODEL), m_height(height) {}

    JAxResult _Execute(ZOxSceneDoc* document) override
    {
        const auto part = TQuRefCast<KYxPart>(KYxComponent::Of(document->GetTQuDb()));
        // The base is 1 cm by 1 cm, so the volume of a block equals its height, and a sum such as
        // 101 = 1 + 100 tells which blocks are in the model. The sign is dropped here, so a
        // request that is going to fail still builds its block.
        const JAxResult result = KYxSolidFeature::Create(
            part, {.shape = KYxSolidFeature::EShape::Box,
                   .origin = {0, 0, 1.0 * s_made++},
                   .dimensions = {L"1 cm", L"1 cm", std::to_wstring(std::abs(m_height)) + L" cm"}});
        // Runs while the request is still executing and its block is already made, so a test can
        // look at the model from inside a change.
        if (andNow)
            andNow();
        return m_height < 0 ? JAxResult(MSG_ZO_CHANGE) : result;
    }

    std::function<void()> andNow;

private:
    static inline int s_made = 0;
    int m_height;
};

class Owner : public WAxIPreviewRequestSupport
{
public:
    explicit Owner(ZOxSceneDoc* document) : document(document) {}

    // Null for a type without a height, which is how a test leaves a request out. The type is
    // noted even then.
    SmartPtr<ZOxChangeRequest> DoCreateRequest(PreviewType type) override
    {
        made += std::to_string(type);
        // contains is asked first because operator[] alone would add the missing type with height
        // 0.
        return heights.contains(type) ? MakeCounted<BlockReq>(heights[type]) : nullptr;
    }
    ZOxSceneDoc* SceneDoc() const override { return document; }
    void DetachGraphicsUIArtifacts() override { ++detached; }
    void ReattachGraphicsUIArtifacts() override { --detached; }
    void InvalidateGraphicsUIArtifacts() override {}
    void UpdateViews() override {}
    void UpdatePreview() override { preview->Generate(); }
    TQuRef<VOxSceneNode> PreviewAttributeNode(const TQuRef<VOxSceneNode>&, bool) override { return attributeNode; }

    ZOxSceneDoc* document;
    // Set by the fixture, since the owner is built before the preview that refers to it.
    WAxIPreviewRequest* preview = nullptr;
    // With 10 for SecondPrePreview, each type has its own decimal place in the volume.
    std::map<PreviewType, int> heights{{PrePreview, 1}, {Preview, 100}};
    std::string made; // the types
    int detached = 0;
    TQuRef<VOxSceneNode> attributeNode;
};

class PreviewRequestTest : public testing::Test
{
protected:
    PreviewRequestTest() { owner.preview = &preview; }
    // Runs before the members are destroyed, so detaching and reattaching must balance while the
    // preview still exists.
    ~PreviewRequestTest() override { EXPECT_EQ(owner.detached, 0); }

    int Volume() const
    {
        double sum = 0;
        for (const VYxBODY& body : part->GetSolidModelerBodies())
            sum += vyx::get_mass_properties(body).volume;
        return int(std::lround(sum));
    }
    size_t UndoSteps() { return TQuTxnMgr::GetDoneTxns(&document.GetTQuDb()).size(); }

    // The order of the members matters: the last is destroyed first, so the preview goes while its
    // owner and the document are still there.
    ZOxSceneDoc document{1, L"Part"};
    TQuRef<KYxPart> part = KYxPart::Create(document.GetTQuDb());
    Owner owner{&document};
    WAxPreviewRequest preview{owner};
};

TEST_F(PreviewRequestTest, FollowsTheInputsAndLeavesNothing)
{
    preview.Remove();
    EXPECT_FALSE(preview.IsStale());
    // Generate returns true on an error, so false means success.
    EXPECT_FALSE(preview.Generate());
    EXPECT_EQ(Volume(), 101);
    EXPECT_TRUE(preview.IsShown());
    owner.heights[Type::Preview] = 200;
    EXPECT_FALSE(preview.Generate());
    EXPECT_EQ(Volume(), 201);
    // The first Generate asks for 1, 4 and 2, the second only for 2, the Preview. SecondPrePreview
    // has no height here, and that is no error.
    EXPECT_EQ(owner.made, "1422") << "what it builds on stays";

    // Suspend takes back the Preview block of 200 and keeps the 1 it builds on. Remove below takes
    // back both and drops the request.
    preview.Suspend();
    EXPECT_EQ(Volume(), 1);
    EXPECT_FALSE(preview.Generate());
    EXPECT_EQ(Volume(), 201);
    preview.Remove();
    EXPECT_EQ(Volume(), 0);
    EXPECT_FALSE(preview.IsShown());
    EXPECT_FALSE(preview.GetRequest(Type::Preview));

    // Gives 1 + 10 + 300 = 311, then 411. If the first preview stayed in the model, the second
    // round would measure 711.
    owner.heights[Type::SecondPrePreview] = 10;
    for (const int height : {300, 400}) {
        owner.heights[Type::Preview] = height;
        EXPECT_FALSE(preview.Generate());
        EXPECT_EQ(Volume(), height + 11) << "in place of the one before";
    }
    preview.Reset();
    EXPECT_EQ(Volume(), 0);
    EXPECT_EQ(UndoSteps(), 0u);
}

TEST_F(PreviewRequestTest, AFailedTryIsTakenBackBeforeTheNext)
{
    for (const Type type : {Type::PrePreview, Type::SecondPrePreview, Type::Preview}) {
        // The sign is turned three times in a round and ends negative, so each round needs fresh
        // heights.
        owner.heights = {{Type::PrePreview, 1}, {Type::SecondPrePreview, 10}, {Type::Preview, 100}};
        owner.heights[type] *= -1;
        EXPECT_TRUE(preview.Generate()) << type;
        EXPECT_TRUE(preview.HasError());
        owner.heights[type] *= -1;
        // The failed try had already built its block. Left in the model it would count twice, for
        // a failing Preview 211 instead of 111.
        EXPECT_FALSE(preview.Generate()) << type;
        EXPECT_EQ(Volume(), 111);
        owner.heights[type] *= -1;
        // Now the failure comes with no good preview before it, and Remove has to clear what it
        // left.
        preview.Remove();
        preview.Generate();
        preview.Remove();
        EXPECT_EQ(Volume(), 0) << type;
    }

    // SecondPrePreview isn't tried because it may be missing. Without a Preview request, the block
    // of 1 must not stay behind either.
    for (const Type type : {Type::PrePreview, Type::Preview}) {
        owner.heights = {{Type::PrePreview, 1}, {Type::Preview, 100}};
        owner.heights.erase(type);
        testing::internal::CaptureStderr();
        preview.Generate();
        EXPECT_EQ(testing::internal::GetCapturedStderr(), type == Type::Preview
                                                              ? "Failed to create preview request\n"
                                                              : "Failed to create pre-preview request\n");
        EXPECT_EQ(Volume(), 0);
    }
}

TEST_F(PreviewRequestTest, CanStandBeforeAFeature)
{
    BlockReq first(1000), second(2000);
    ASSERT_TRUE(document.ProcessChangeRequest(first).IsOk());
    ASSERT_TRUE(document.ProcessChangeRequest(second).IsOk());
    const TQuRef<KYxFeature> feature = part->GetAllFeatures().at(1);

    ASSERT_TRUE(preview.PrepareModel(feature).IsOk());
    EXPECT_FALSE(preview.Generate());
    // 1000 + 1 + 100: the second block, 2000, is out of the model while the preview stands before
    // its feature.
    EXPECT_EQ(Volume(), 1101);
    preview.Remove();
    EXPECT_EQ(Volume(), 1000) << "it is still looked at from there";
    EXPECT_TRUE(preview.GetRequest(Type::ModelPosition));
    // Reset gives up the position too, so both blocks are back. The two undo steps are those of
    // the blocks, none of the preview.
    preview.Reset();
    EXPECT_EQ(Volume(), 3000);
    EXPECT_EQ(UndoSteps(), 2u);

    // Another change takes all of it back, and then it is there again.
    for (const bool isShown : {true, false}) {
        ASSERT_TRUE(preview.PrepareModel(feature).IsOk());
        preview.Generate();
        if (!isShown)
            preview.Suspend();
        BlockReq third(4000);
        // Measured in the middle of the change: 1000 + 2000 + 4000, so the preview's blocks and
        // its position are already out of the way.
        third.andNow = [&] { EXPECT_EQ(Volume(), 7000); };
        ASSERT_TRUE(document.ProcessChangeRequest(third).IsOk());
        EXPECT_EQ(Volume(), 7000);
        // The preview comes back only when messages are handled. The third block lies behind the
        // position, so it doesn't count: 1000 + 1 + 100 if shown, 1000 if suspended.
        PumpMessages();
        EXPECT_EQ(Volume(), isShown ? 1101 : 1000);
        // With the preview gone, Undo takes back the block of 4000, and the next round starts from
        // 3000 again.
        preview.Reset();
        ASSERT_TRUE(document.Undo().IsOk());
        EXPECT_EQ(Volume(), 3000);
    }

    preview.SetDirect(true);
    ASSERT_TRUE(preview.PrepareModel(feature).IsOk());
    preview.Reset();
    EXPECT_EQ(Volume(), 1000) << "the command takes it back itself";

    // Stands last, since the owner has no document from here on.
    owner.document = nullptr;
    EXPECT_EQ(preview.PrepareModel({}).GetId(), 0x200402F1u);
}

TEST_F(PreviewRequestTest, FacesKeepTheirColours)
{
    BlockReq block(2);
    ASSERT_TRUE(document.ProcessChangeRequest(block).IsOk());
    const TQuRef<VOxGroupNode> root = document.GetSceneRoot();
    const TQuRef<QIxPartNode> partNode = QIxPartNode::Create(part, *root);
    const TQuRef<QIxBodyNode> bodyNode = partNode->GetBodyNode(part->GetBodies().front());
    EXPECT_FALSE(preview.ApplyRecordedColors(partNode, bodyNode, true));

    // The colour stands on a node beside the body, as commands keep it that replace the body's own.
    const JOxColor red{1, 0, 0, 1};
    VOxScenePath path(root);
    path.Push(partNode);
    path.Push(bodyNode);
    // The planar test comes first, as the normal is asked of a plane. On a block this picks one
    // face: the sides have z = 0, the bottom has -1.
    const auto isUpper = [](const VYxFACE& each) {
        return vyx::is_PlanarFace(each) && vyx::plane_normal(each).z > 0.5;
    };
    // Kept in a variable because find_if on a temporary vector would return no usable iterator.
    const std::vector<VYxFACE> before = vyx::get_all_faces(bodyNode->GetModelerBody());
    const VYxFACE face = *std::ranges::find_if(before, isUpper);
    owner.attributeNode = TQuRef<VOxSceneNode>(new VOxGroupNode);
    owner.attributeNode->PushAttribute(MakeCounted<QIxFaceColorAttr>(path, std::vector{face}, red));
    ASSERT_TRUE(preview.PrepareModel({}).IsOk());
    EXPECT_TRUE(preview.HasRecordedNames());

    // The slot is 0.2 wide around the middle of the 1 by 1 face, runs past it on both sides in y
    // and starts 0.5 below it. Two strips remain, each 0.4 wide.
    const KYxSolidFeature::Definition slot{.shape = KYxSolidFeature::EShape::Box,
                                           .origin = vyx::average_point(face) - PkGeVector3d(0.1, 5, 0.5),
                                           .dimensions = {L"0.2 cm", L"10 cm", L"5 cm"},
                                           .operation = KYxSolidFeature::EOperation::Cut,
                                           .target = part->GetBodies().front()};
    ASSERT_TRUE(KYxSolidFeature::Create(part, slot).IsOk());
    partNode->Update();
    ASSERT_TRUE(preview.ApplyRecordedColors(partNode, bodyNode, false));
    const auto colors = bodyNode->GetAttributeStack()->Find<QIxFaceColorAttr>();
    ASSERT_TRUE(colors);
    // The floor of the slot faces up as well and would pass isUpper, so it is the count that shows
    // it didn't get the colour.
    EXPECT_EQ(colors->GetFaces().size(), 2u) << "the slot has split it";
    EXPECT_TRUE(std::ranges::all_of(colors->GetFaces(), isUpper));
    EXPECT_EQ(colors->GetColor(), red);
    preview.Reset();
    EXPECT_FALSE(preview.HasRecordedNames());
    // The reference doesn't own the node, so the test deletes it itself, after the preview has
    // been reset.
    TQuRefDeleteTarget(owner.attributeNode);
}

} // namespace
