/*
 * Checks which faces, edges, points, features and bodies of a part a pick finds, and how the
 * selections are drawn and follow changes of the model. Tests build their bodies first, then aim
 * the view, fill the filter and pick at a place or in a rectangle. Items add up in the filter
 * until it is cleared, and a section stays on the root once it is pushed. One test also needs an
 * application with a frame and a running command, which Workplace sets up and takes down.
 */
#include "Command/Select/SelectCmd.h"
#include "KU/Document.h"
#include "PartScene.h"
#include "QvSrv/Selection/Part/BodySelection.h"
#include "QvSrv/Selection/Part/EdgeSelection.h"
#include "QvSrv/Selection/Part/FaceSelection.h"
#include "QvSrv/Selection/Part/FeatureSelection.h"
#include "QvSrv/Selection/Part/PartSelection.h"
#include "Scene/Part/EdgeFilter.h"
#include "Scene/Part/FaceFilter.h"
#include "Scene/Part/LoopFilter.h"
#include "Scene/Part/VertexFilter.h"
#include "Scene/Selector/SelectorState.h"
#include "VO/SceneView.h"
#include "VOData/FilterItem.h"
#include "VOData/SlicingAttr.h"
#include "ZOSrv/App.h"
#include "ZOSrv/SceneDoc.h"
#include "ZOUI/Command/SceneDocUI.h"
#include "ZOUI/Frame/MainFrame.h"

using testing::ElementsAre;
using testing::IsEmpty;

namespace {

// A document with its view, in which the default command runs.
struct Workplace
{
    // The members are already built here. The frame becomes the main window first, the view is
    // created inside it, and only then does the document get its default command.
    Workplace()
    {
        app.m_pMainWnd = frame;
        frame->CreateFrame(L"Test", {0, 0, 100, 100}, WS_POPUP | WS_VISIBLE);
        auto* view = new VOxSceneView(document);
        view->Create({}, {}, WS_CHILD | WS_VISIBLE, {0, 0, 100, 100}, frame, 1);
        frame->SetActiveView(view);
        document->UI()->SetStaticCommand(std::make_unique<QVxSelectCmd>(document));
    }
    // The document is closed while its frame still exists. The pointer is cleared last because the
    // app is destroyed after this body and would otherwise still point to the destroyed frame.
    ~Workplace()
    {
        app.CloseDocument(document);
        frame->DestroyWindow();
        app.m_pMainWnd = nullptr;
    }

    // Has to come first: members are built in this order, and the document is made by the app.
    ZOxApp app{L"Test"};
    ZOxMainFrame* frame = new ZOxMainFrame;
    ZOxSceneDoc* document = app.NewDocument(QOxDocument::PartDocument);
};

class BodyPick : public PartScene
{
protected:
    // Leaves what lies on the side to which the normal points.
    void Cut(const PkGePoint3d& point, const PkGeVector3d& normal)
    {
        root->PushAttribute(
            MakeCounted<VOxSceneSlicingAttr>(VOxSceneSlicingAttr::BeforeFirst, root, PkGePlane(point, normal)));
    }
};

} // namespace

TEST_F(BodyPick, FindsTheMiddleOfAnEdgeAndThenTheEdge)
{
    // The front top edge runs from (0, 0, 10) to (40, 0, 10), so its middle is (20, 0, 10). The
    // pick is a little beside it, yet the selection must give the exact middle and come before the
    // edge.
    AddBox({0, 0, 0}, 40, 20, 10);
    LookAlong({0, 1, -1});
    Accept<QIxEdgeMidpointFilter>(0xFu);
    Accept<QIxEdgeFilter>();
    const auto candidates = PickAt({20, 0, 10}, 3, 1);
    ASSERT_THAT(Describe(candidates), ElementsAre("midpoint \"E1.front|1.top\"", "edge \"E1.front|1.top\""));
    EXPECT_EQ(candidates->GetFirst()->ClosestPoint(), PkGePoint3d(20, 0, 10));

    // Leaves only what is beyond y = 10. The edge at y = 0 is cut away and must no longer be
    // found.
    Cut({20, 10, 5}, {0, 1, 0});
    EXPECT_THAT(Describe(PickAt({20, 0, 10}, 3, 1)), IsEmpty());
}

TEST_F(BodyPick, GoesThroughWhatASectionCutsAway)
{
    Add({.shape = Shape::Sphere, .dimensions = {L"1 cm"}});
    LookAlong({0, 0, -1}, {0, 1, 0});
    Accept<QIxFaceFilter>();
    EXPECT_NEAR(PickAt({0, 0, 0})->GetFirst()->ClosestPoint().z, 1, 0.01);
    // Keeps what is below z = 0.5. The pick then passes the missing top of the sphere and meets
    // the far side from within, at z = -1 instead of 1.
    Cut({0, 0, 0.5}, {0, 0, -1});
    EXPECT_NEAR(PickAt({0, 0, 0})->GetFirst()->ClosestPoint().z, -1, 0.01);
}

TEST_F(BodyPick, PointsOfEdgesSnapToTheMiddleAndTheEnds)
{
    AddBox({0, 0, 0}, 4, 4, 0.01); // a pixel is about as long as it is thick
    LookAlong({0, 0, -1}, {0, 1, 0});
    Accept<QIxEdgePointFilter>();
    // Picks that are 2 beside the middle or an end are drawn to it and marked as snapped. At a
    // quarter of the edge nothing is near, so the point stays free where it was picked.
    const struct
    {
        PkGePoint3d place;
        double right;
        PkGePoint3d picked;
        VOxMarkerStyle::EMarkerStyle style;
    } cases[] = {
        {{2, 0, 0.01}, 2, {2, 0, 0.01}, VOxMarkerStyle::Snapped},
        {{0, 0, 0.01}, 2, {0, 0, 0.01}, VOxMarkerStyle::Snapped},
        {{4, 0, 0.01}, -2, {4, 0, 0.01}, VOxMarkerStyle::Snapped},
        {{1, 0, 0.01}, 0, {1, 0, 0.01}, VOxMarkerStyle::Free},
    };
    for (const auto& [place, right, picked, style] : cases) {
        const auto points = PickAt(place, right)->GetSelections();
        // The lower edge is right under the upper one and gives points at the same pixel, so the
        // edge's name has to decide as well as the place.
        const auto found = std::find_if(points.begin(), points.end(), [&, wanted = picked](const auto& point) {
            return point->ClosestPoint().isEqualTo(wanted) && point->Dump_Name()[1].ends_with(L".top");
        });
        ASSERT_NE(found, points.end()) << place.x;
        EXPECT_EQ(static_cast<QIxEdgePointSelection&>(**found).GetMarkerStyle(), style) << place.x;
    }

    // The upright edges look too short to have ends of their own.
    filter.Clear();
    Accept<QIxVertexFilter>();
    // The upper and the lower corner, one behind the other.
    EXPECT_EQ(PickAt({0, 0, 0})->GetCount(), 2);
    filter.Clear();
    Accept<QIxEdgeFilter>();
    // Two edges meet at the upper corner and two at the lower one, and the upright edge joins
    // them.
    EXPECT_EQ(PickAt({0, 0, 0})->GetCount(), 5);
}

TEST_F(BodyPick, ARectangleTakesAllPointsInIt)
{
    AddBox({0, 0, 0}, 4, 3, 2);
    LookAlong({0, 0, -1}, {0, 1, 0});
    Accept<QIxVertexFilter>();
    // The left half holds the corners at x = 0, two on top and two below them. Hidden ones count
    // too, so the whole window gives all eight.
    EXPECT_EQ(PickIn({0, 0, kWidth / 2, kHeight})->GetCount(), 4);
    EXPECT_EQ(PickIn({0, 0, kWidth, kHeight})->GetCount(), 8);
    filter.Clear();
    Accept<QIxEdgeMidpointFilter>(0xFu);
    // Ends 10 short of the centre, where the edges along x have their middles. What remains at x =
    // 0 are the middles of two edges along y and of two upright ones.
    EXPECT_EQ(PickIn({0, 0, kWidth / 2 - 10, kHeight})->GetCount(), 4);
}

TEST_F(BodyPick, KeepsToOnePartOrLeavesItOut)
{
    AddBox({0, 0, 0}, 1, 1, 1);
    const auto other = TQuNew<VOxGroupNode>(database.TransientSegment()); // shows the part a second time
    other->SetMatrix(PkGeMatrix3d().setToTranslation({2, 0, 0}));
    other->AddChild(node);
    root->AddChild(other);
    LookAlong({0, 0, -1}, {0, 1, 0});
    // The same node hangs under the root twice, so only the path tells which showing is meant. It
    // runs from the root down, and through the group it includes the shift by 2, as the bounds
    // confirm.
    VOxScenePath path(root);
    path.Push(other);
    path.Push(node);
    const SmartPtr<VOxSelection> whole = new QIxPartSelection(path, {});
    EXPECT_EQ(whole->BoundingBox(), BBox({2, 0, 0}, {3, 1, 1}));

    // With accept the item lets only the shifted showing pass, without it everything but that one.
    // The two places must therefore always give opposite results.
    for (const bool accept : {true, false}) {
        filter.Clear();
        Accept<QIxFaceFilter>();
        filter.Add(MakeCounted<VOxEntityFilterItem>(whole, accept));
        EXPECT_EQ(PickAt({0.5, 0.5, 1})->IsEmpty(), accept);
        EXPECT_EQ(PickAt({2.5, 0.5, 1})->IsEmpty(), !accept);
    }
}

TEST_F(BodyPick, GivesOnlyTheBodyWhenBodiesAreSelectedWithoutACommand)
{
    AddBox({0, 0, 0}, 1, 1, 1);
    LookAlong({0, 1, -1});
    filter.Add(MakeCounted<VOxTypeFilterItem>(typeid(QIxBodySelection), 0u, true));
    Accept<QIxFaceFilter>();
    // The ray enters through the front and, going down at a slant, leaves through the bottom at y
    // = 0.5.
    EXPECT_EQ(PickAt({0.5, 0, 0.5})->GetCount(), 3) << "the body and two faces";

    // From here on the default command runs, so the body level counts and the faces are left out.
    // The flag is static and has to be reset for later tests.
    Workplace workplace;
    QVxSelectCmd::m_isBodyLevelTask = true;
    EXPECT_THAT(Describe(PickAt({0.5, 0, 0.5})), ElementsAre("body \"Solid1\""));
    QVxSelectCmd::m_isBodyLevelTask = false;
}

TEST_F(BodyPick, SelectionsFollowTheModel)
{
    AddBox({0, 0, 0}, 4, 3, 2);
    LookAlong({0, 0, -1}, {0, 1, 0});
    Accept<QIxFaceFilter>(QIxFaceFilter::Plane);
    // The last one is the top face here; the check below makes sure that it isn't the bottom at z
    // = 0.
    const SmartPtr<ZOxSelection> before = PickAt({2, 1, 2})->GetLast();
    const auto& top = static_cast<const QIxFaceSelection&>(*before);
    ASSERT_EQ(top.ClosestPoint().z, 2);

    const auto height = TQuRefCast<KYxReal>(part->GetFragment()->FindVariable(L"d2"));
    // The part is computed anew before its node is updated, or the scene would go on showing the
    // old height. The selection made before must then report bounds at z = 5 by itself.
    ASSERT_TRUE(height->SetEquation(L"5 cm").IsOk() && part->Update().IsOk());
    node->Update();
    EXPECT_EQ(top.BoundingBox(), BBox({0, 0, 5}, {4, 3, 5}));
    EXPECT_EQ(static_cast<PkGePlane&>(*top.AllocPkGeRep()).pointOnPlane().z, 5);
    const SmartPtr<ZOxSelection> after = PickAt({2, 1, 5})->GetLast();
    EXPECT_TRUE(after->IsEqual(before));
    // Selections that are equal must hash alike, or a hashed container would keep both.
    EXPECT_EQ(after->HashKey(), before->HashKey());
}

TEST_F(BodyPick, HighlightsWhatIsSelected)
{
    AddBox({0, 0, 0}, 4, 3, 2);
    LookAlong({0, 1, -1});
    using Kind = JOxRecordingDrawTarget::Kind;
    // Draws the first pick onto a recording target of the same size and camera and gives the kinds
    // of entries in order. The context has to let go of the target before it goes out of scope.
    const auto draw = [&](const SmartPtr<ZOxFilterItem>& item, const PkGePoint3d& place) {
        filter.Clear();
        filter.Add(item);
        const auto picked = VOxToSceneSelection(PickAt(place)->GetFirst());
        JOxRecordingDrawTarget target(kWidth, kHeight, *context.GetCamera());
        context.PaintOn(&target);
        picked->Draw(&context, true);
        context.PaintOn(nullptr);
        std::vector<Kind> kinds;
        for (const auto& entry : target.GetEntries())
            kinds.push_back(entry.kind);
        return kinds;
    };
    const PkGePoint3d front{2, 0, 1}, edge{1, 0, 2}, middle{2, 0, 2}, corner{0, 0, 2};
    EXPECT_THAT(draw(MakeCounted<QIxFaceFilter>(), front), ElementsAre(Kind::Triangles));
    EXPECT_THAT(draw(MakeCounted<QIxEdgeFilter>(), edge), ElementsAre(Kind::Polyline));
    EXPECT_THAT(draw(MakeCounted<QIxEdgeMidpointFilter>(0xFu), middle), ElementsAre(Kind::Marker));
    EXPECT_THAT(draw(MakeCounted<QIxVertexFilter>(), corner), ElementsAre(Kind::Marker));
    // A loop is drawn edge by edge, here the four round one face of the box.
    EXPECT_EQ(draw(MakeCounted<QIxLoopFilter>(), edge).size(), 4);
    context.SetRenderStyle(VOxGraphicsContext::FilledHighlights, false);
    EXPECT_EQ(draw(MakeCounted<QIxFaceFilter>(), front).size(), 4) << "the outline";
}

TEST_F(BodyPick, FindsTheFeaturesThatMadeAFaceOrChangedItsOutlineThere)
{
    AddBox({0, 0, 0}, 4, 3, 2);
    const TQuRef<KYxBody> body = part->GetBodies().at(0);
    // Cuts a pocket from x = 0.5 to 1.5 that is open at the top. The body to cut is fetched right
    // after the first box was added, so index 0 is that box.
    Add({.shape = Shape::Box,
         .origin = {0.5, 0.5, 1},
         .dimensions = {L"1 cm", L"1 cm", L"1 cm"},
         .operation = KYxSolidFeature::EOperation::Cut,
         .target = body});
    AddBox({10, 0, 0}, 1, 1, 1);
    LookAlong({0, 0, -1}, {0, 1, 0});
    filter.Add(MakeCounted<VOxTypeFilterItem>(typeid(QIxFeatureSelection), 0u, true));

    EXPECT_THAT(Describe(PickAt({3, 2, 2})), ElementsAre("feature \"Box1\""));
    // Only 0.02 from the pocket's rim at x = 1.5. The feature that changed the outline there comes
    // before the one that made the face; at (3, 2, 2) the rim is too far away to matter.
    EXPECT_THAT(Describe(PickAt({1.52, 1, 2})), ElementsAre("feature \"Box2\"", "feature \"Box1\""));
    EXPECT_THAT(Describe(PickAt({10.5, 0.5, 1})), ElementsAre("feature \"Box3\""));
    EXPECT_THAT(Describe(PickAt({4, 1, 2}, 2)), ElementsAre("feature \"Box1\"")); // beside the face, near its edge
    const auto hole = PickAt({1.52, 1, 2})->GetFirst();
    EXPECT_EQ(static_cast<QIxFeatureSelection&>(*hole).BoundingBox(), BBox({0.5, 0.5, 1}, {1.5, 1.5, 2}));

    Accept<QIxEdgeFilter>();
    EXPECT_THAT(Describe(PickAt({4, 1, 2}, 2)), ElementsAre("feature \"Box1\"")) << "not the edge itself";
}
