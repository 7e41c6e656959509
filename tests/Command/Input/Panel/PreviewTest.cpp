// Bodies, lines and points that commands show in a preview.
#include "Command/Input/Panel/Preview.h"
#include "Command/Input/Panel/PreviewBuilder.h"
#include "PartScene.h"
#include "QvSrv/Selection/Part/PreviewFaceSelection.h"
#include "VO/ScenePainter.h"
#include "VOData/DisplayListItems.h"
#include "VOData/FilterItem.h"
#include "Vy-Qoj/Topology.h"
#include "Workbench.h"
#include "ZOUI/Interaction/Command.h"
#include "ZOUI/Interaction/Interactor.h"

using Kind = JOxRecordingDrawTarget::Kind;

namespace {

class PreviewBodyTest : public PartScene
{
protected:
    PreviewBodyTest()
    {
        AddBox({0, 0, 0}, 4, 3, 2);
        root->AddChild(preview);
        // The box itself is hidden, so what is drawn comes from the preview group.
        node->SetVisible(false);
    }

    VYxBODY Body() const { return part->GetSolidModelerBodies().front(); }

    // How often something of the kind is drawn, with its colour and whether it shows through: "0.2+ 0.3".
    std::string Draw(Kind kind)
    {
        // Records draw calls with their state instead of making pixels. The target is local, so
        // the context has to let go of it before this method returns.
        JOxRecordingDrawTarget target(kWidth, kHeight, *context.GetCamera());
        context.PaintOn(&target);
        VOxScenePainter(context).DrawScene(*root);
        context.PaintOn(nullptr);
        std::vector<std::string> looks;
        for (const auto& entry : target.GetEntries()) {
            std::ostringstream look;
            // Triangles give their transparency but lines their alpha, which run in opposite
            // directions: a line with 1 is opaque, a face with 0 is.
            look << (kind == Kind::Triangles ? entry.state.material.GetTransparency() : entry.state.color.alpha)
                 << (entry.state.isAlwaysVisible ? "+" : "") << (entry.state.hasBacks ? "" : "front");
            // A look already listed is skipped, so the text holds the different looks in the order
            // they first appear, however many faces or edges share one.
            if (entry.kind == kind && std::ranges::find(looks, look.str()) == looks.end())
                looks.push_back(look.str());
        }
        std::string text;
        for (const std::string& look : looks)
            text += (text.empty() ? "" : " ") + look;
        return text;
    }

    TQuRef<VOxGroupNode> preview = TQuNew<VOxGroupNode>(database.TransientSegment());
};

TEST_F(PreviewBodyTest, ShowsThroughWhatLiesInFront)
{
    LookAlong({-1, -1, -1});
    WAxPreviewBodyNodeDesc wires, surface;
    wires.SetIfOnlyDispWire(true);
    wires.SetWireBackTransparency(0.5f);
    surface.SetSurfaceBody(true);
    // "0.2+ 0.3" means one pass that shows through what lies in front and one ordinary pass. The
    // 0.5 set for the wires changes only their pass that shows through, from 0.2 to 0.5.
    const struct
    {
        WAxPreviewBodyNodeDesc description;
        std::string faces, edges;
    } cases[] = {{{}, "0.2+ 0.3", "0.2+ 1"}, {wires, "0+ 0", "0.5+ 1"}, {surface, "0.2+front 0.3", "0.2+ 1"}};
    for (const auto& each : cases) {
        const TQuRef<WAxPreviewBodyNode> shown = WAxPreviewBuilder::AddChild(preview, Body(), each.description);
        EXPECT_EQ(Draw(Kind::Triangles), each.faces);
        EXPECT_EQ(Draw(Kind::Polyline), each.edges);
        // Taken out again, or the next case would list the looks of this one too.
        preview->RemoveChild(shown);
        shown->Destroy();
    }
}

TEST_F(PreviewBodyTest, ItsFacesCanBePickedIfTheCommandWantsIt)
{
    LookAlong({0, 0, -1}, PkGeVector3d::kYAxis);
    filter.Add(MakeCounted<VOxTypeFilterItem>(typeid(WAxPreviewFaceSelection), 0u, true));
    WAxPreviewBodyNodeDesc description;
    // The empty body gets no node, so two bodies give one child.
    WAxPreviewBuilder::AddChild(preview, std::vector{VYxBODY(), Body()}, description);
    EXPECT_EQ(preview->GetChildren().size(), 1u);
    EXPECT_TRUE(PickAt({1, 1, 2})->GetSelections().empty());

    // The first node stays in the scene. It gave no hit above, so a face found now comes from the
    // second.
    description.SetSupportSelection(true);
    WAxPreviewBuilder::AddChild(preview, Body(), description);
    SmartPtr<WAxPreviewFaceSelection> face; // the upper one; the pick goes on to the lower one
    const SmartPtr<ZOxSelectionSet> all = PickAt({1, 1, 2});
    // The hit point tells the upper face at z = 2 from the lower one at z = 0. Without a hit
    // there, face stays null and the test stops below.
    for (const SmartPtr<ZOxSelection>& picked : all->GetSelections())
        if (picked->ClosestPoint().isEqualTo({1, 1, 2}))
            face = DynamicCast<WAxPreviewFaceSelection>(picked);
    ASSERT_TRUE(face);
    // The picked face leads to the very body that was passed in, not to a copy.
    EXPECT_EQ(vyx::find_owning_entity(face->GetFace()), Body());
    EXPECT_EQ(face->BoundingBox().Min().z, 2);
}

TEST_F(PreviewBodyTest, LinesAndPointsStandAtTheEdges)
{
    Add({.shape = Shape::Cylinder, .origin = {9, 0, 0}, .dimensions = {L"2 cm", L"1 cm"}});
    VOxDisplayList list;
    size_t circles = 0;
    for (const VYxEDGE& edge : vyx::get_all_edges(part->GetSolidModelerBodies().at(1))) {
        // AddCirArc adds nothing for a straight edge, so the growth of the list counts the arcs: 1
        // + 1 for the rims and 0 for the seam.
        const size_t before = list.GetCount();
        WAxPreviewBuilder::AddCirArc(list, edge);
        circles += list.GetCount() - before;
    }
    EXPECT_EQ(circles, 2u) << "the seam is straight";

    list.RemoveAll();
    // Edges of the box are straight, so the centre of the bounding box is the midpoint of the
    // edge. The added point lies on the edge and doesn't widen that box.
    const VYxEDGE edge = vyx::get_edge_at(Body(), 0);
    WAxPreviewBuilder::Add(list, edge);
    WAxPreviewBuilder::AddEdgeMidPoint(list, edge);
    const BBox box = list.BoundingBox(nullptr);
    // Item 0 is the edge and item 1 the point, in the order they were added.
    const auto middle = TQuRefCast<VOxDisplayListPoint>(list.GetItemAt(1));
    ASSERT_TRUE(middle);
    EXPECT_TRUE(middle->GetPoint().isEqualTo(box.Center()));

    list.RemoveAll();
    const JOxColor red{1, 0, 0, 1}, blue{0, 0, 1, 1};
    // Six indices make two triangles, (0, 1, 2) and (1, 3, 2), which share the side from 1 to 2
    // and together cover the unit square.
    WAxPreviewBuilder::Add(list, {{0, 0, 0}, {1, 0, 0}, {0, 1, 0}, {1, 1, 0}}, {0, 1, 2, 1, 3, 2}, {red, blue});
    EXPECT_EQ(list.GetCount(), 2u) << "one for each colour";
}

// --- In an interactor ------------------------------------------------------------------------------------------------

class PlainCmd : public WAxCommand
{
public:
    explicit PlainCmd(ZOxSceneDoc* document) : WAxCommand(document, 40125) {}
    // This interactor has no inputs of its own, and its artifacts node is empty until the preview
    // puts something there.
    std::unique_ptr<WAxInteractor> CreateInteractor() override { return std::make_unique<WAxInteractor>(this); }
};

using PreviewTest = Workbench;

TEST_F(PreviewTest, IsInTheSceneFromItsFirstUseToItsEnd)
{
    UI().AddCommand(WAxCommand::MakeFWCommand(std::make_unique<PlainCmd>(part)));
    UI().OnCmdMsg(40125, CN_COMMAND, nullptr, nullptr);
    WAxInteractor& interactor = *WAxCommand::GetActive(part)->RunningInteractor();
    // A reference to the live list, so the later checks see what has come and gone since.
    const std::vector<TQuRef<VOxSceneNode>>& shown = interactor.UIArtifactsNode()->GetChildren();
    {
        // The inner block ends the life of the preview before the last check, which shows that its
        // destructor takes the node out of the scene.
        WAxPreview preview(interactor);
        EXPECT_FALSE(preview.HasGraphics());
        EXPECT_TRUE(shown.empty());
        // Making the preview adds nothing to the scene; asking for its display list does.
        WAxPreviewBuilder::AddPoint(*preview.GetDisplayList(), {1, 2, 3});
        EXPECT_TRUE(preview.HasGraphics());
        EXPECT_EQ(shown.size(), 1u);
        preview.Clear();
        EXPECT_FALSE(preview.HasGraphics());
        // A child node counts as graphics even when it is empty itself and the display list has
        // been cleared.
        preview.GetNode()->AddChild(TQuRef<VOxSceneNode>(new VOxGroupNode));
        EXPECT_TRUE(preview.HasGraphics());
        preview.UpdateGraphics();
    }
    EXPECT_TRUE(shown.empty());
}

} // namespace
