/*
 * Checks what reaches the draw target when scenes, display lists, selections and observers are
 * drawn. The fixture's context paints on a target that records entries instead of pixels; a test
 * builds its nodes or lists in the segment of a database, draws them through the painter or
 * straight into the context, and compares the kinds, points and states of the entries. Entries
 * pile up until the target is cleared, so a test that compares several draws has to clear it or
 * look at the newest entry. Pictures made of real pixels are compared in one test, and the solids
 * are checked from their triangles without any drawing.
 */
#include "BoxScene.h"

#include "Jo/ImageDrawTarget.h"
#include "Jo/RecordingDrawTarget.h"
#include "VO/HighlightOption.h"
#include "VO/ScenePainter.h"
#include "VO/SceneViewObserver.h"
#include "VOData/DisplayListItems.h"
#include "VOData/DisplayListSolids.h"
#include "VOData/GraphicsContext.h"
#include "VOData/PrimAttr.h"
#include "VOData/SlicingAttr.h"
#include "tqu/Database.h"

#include <thread>

using testing::ElementsAre;
using testing::Pair;
using testing::SizeIs;

using Kind = JOxRecordingDrawTarget::Kind;

namespace {

const JOxColor kRed{1, 0, 0, 1}, kGreen{0, 1, 0, 1}, kBlue{0, 0, 1, 1};

// A view on a scene that writes down what it draws.
class ScenePainter : public testing::Test
{
protected:
    ScenePainter()
    {
        context.SetSize(800, 600);
        context.PaintOn(&target);
    }
    // The target is declared after the context and is therefore destroyed before it, so the
    // context has to let go of it here, while both still exist.
    ~ScenePainter() override { context.PaintOn(nullptr); }

    // The x is what tells the points apart later: TakeMarkers returns it together with the colour.
    // The point is returned so that a test can push attributes on it.
    TQuRef<VOxDisplayListPoint> AddPoint(VOxDisplayList& list, double x)
    {
        const auto point = TQuNew<VOxDisplayListPoint>(segment, PkGePoint3d{x, 0, 0});
        list.Add(point);
        return point;
    }

    // The places and colours of the markers drawn since the last call.
    std::vector<std::pair<double, JOxColor>> TakeMarkers()
    {
        std::vector<std::pair<double, JOxColor>> markers;
        for (const auto& entry : target.GetEntries())
            if (entry.kind == Kind::Marker)
                markers.emplace_back(entry.points[0].x, entry.state.color);
        // Clearing here makes each call report only what was drawn after the one before. Whoever
        // wants to look at the states of the entries must do so before calling this.
        target.Clear();
        return markers;
    }

    TQuDatabase database;
    TQuSegment& segment = database.MainSegment();
    VOxGraphicsContext context;
    // Takes the camera of the context, so the context must be declared first.
    JOxRecordingDrawTarget target{800, 600, *context.GetCamera()};
    VOxScenePainter painter{context};
};

} // namespace

TEST_F(ScenePainter, VisibleNodesAreDrawnWhereTheyAre)
{
    const auto root = TQuNew<VOxGroupNode>(segment);
    const auto hidden = TQuNew<VOxGroupNode>(segment);
    const auto moved = TQuNew<VOxGroupNode>(segment);
    // Both groups hold the same box, which differs only in the attribute or the matrix of its
    // parent. If the hidden one were drawn, the lower corner below would be at x 0 instead of 10.
    for (const auto& group : {hidden, moved}) {
        root->AddChild(group);
        group->AddChild(TQuNew<BoxNode>(segment, PkGePoint3d{0, 0, 0}, PkGePoint3d{1, 1, 1}));
    }
    hidden->PushAttribute(MakeCounted<VOxSceneVisibilityAttr>(false));
    moved->SetMatrix(PkGeMatrix3d().setToTranslation({10, 0, 0}));

    painter.DrawScene(*root);

    BBox drawn;
    for (const auto& entry : target.GetEntries())
        for (const PkGePoint3d& point : entry.points)
            drawn.Extend(point);
    EXPECT_EQ(drawn.Min(), PkGePoint3d(10, 0, 0));
    EXPECT_EQ(drawn.Max(), PkGePoint3d(11, 1, 1));
}

TEST_F(ScenePainter, SectionsCutTheSceneOpen)
{
    const auto root = TQuNew<VOxGroupNode>(segment);
    const auto box = TQuNew<BoxNode>(segment, PkGePoint3d{0, 0, 0}, PkGePoint3d{4, 4, 4});
    box->SetMatrix(PkGeMatrix3d().setToTranslation({10, 0, 0}));
    root->AddChild(box);
    // The planes are given in the coordinates of the box: x = 1 and y = 1 there are x = 11 and y =
    // 1 in the scene, because the box is moved by 10. Their normals point to the lower side, and
    // that is the side which stays.
    const PkGePlane left({1, 0, 0}, {-1, 0, 0}), bottom({0, 1, 0}, {0, -1, 0}); // in the box
    // From above, where the remaining pieces of the box's edges end.
    const auto ends = [&](VOxSceneSlicingAttr::ESlicingMode mode) {
        // Drops the attribute of the previous mode; otherwise the cuts of several calls would act
        // together.
        box->SetAttributeStack(nullptr);
        box->PushAttribute(MakeCounted<VOxSceneSlicingAttr>(mode, box, left, bottom));
        target.Clear();
        painter.DrawScene(*root);
        // A set, because the upper and the lower edges of the box end at the same x and y and
        // should count once.
        std::set<std::pair<double, double>> places;
        for (const auto& entry : target.GetEntries())
            for (const PkGePoint3d& point : entry.points)
                if (entry.kind == Kind::Polyline)
                    places.emplace(point.x, point.y);
                else // faces are cut along with their edges
                    EXPECT_TRUE(point.x <= 11 || (point.y <= 1 && mode == VOxSceneSlicingAttr::BeforeEither));
        return places;
    };
    EXPECT_THAT(ends(VOxSceneSlicingAttr::BeforeFirst),
                ElementsAre(Pair(10, 0), Pair(10, 4), Pair(11, 0), Pair(11, 4)));
    // What remains is the corner with x up to 11 and y up to 1. Its fourth corner (11, 1) is
    // missing from the list because no edge of the box passes there; only the cut faces reach it.
    EXPECT_THAT(ends(VOxSceneSlicingAttr::BeforeBoth), ElementsAre(Pair(10, 0), Pair(10, 1), Pair(11, 0)));
    // The remaining shape is an L. The edge at y 0 stays whole from 10 to 14 but is drawn in two
    // pieces that meet at the first plane, hence (11, 0). The edge at x 10 is not divided at the
    // second plane, so (10, 1) does not appear.
    EXPECT_THAT(ends(VOxSceneSlicingAttr::BeforeEither),
                ElementsAre(Pair(10, 0), Pair(10, 4), Pair(11, 0), Pair(11, 4), Pair(14, 0), Pair(14, 1)));
}

TEST_F(ScenePainter, StrongerAttributesWin)
{
    const auto outer = TQuNew<VOxDisplayList>(segment);
    const auto inner = TQuNew<VOxDisplayList>(segment);
    outer->Add(inner);
    AddPoint(*outer, 1);
    AddPoint(*inner, 2);
    AddPoint(*inner, 3)->PushAttribute(MakeCounted<VOxColorMaterialPrimAttr>(kBlue));
    AddPoint(*inner, 4)->PushAttribute(MakeCounted<VOxVisibilityPrimAttr>(false));
    outer->PushAttribute(MakeCounted<VOxColorMaterialPrimAttr>(kRed));
    inner->PushAttribute(MakeCounted<VOxColorMaterialPrimAttr>(kGreen));

    outer->Draw(&context, context.GetPrimAttrCtx());
    // Markers come in the order of the items, the inner list first because it was added first.
    // Point 2 takes the green of the nearer list, point 3 its own blue, point 1 the red of the
    // outer list, and point 4 is invisible.
    EXPECT_THAT(TakeMarkers(), ElementsAre(std::pair(2., kGreen), std::pair(3., kBlue), std::pair(1., kRed)));

    // The extra argument 1 raises this red above the colours that were pushed without one, even
    // those that are nearer to the points. It concerns the colour alone, so point 4 stays hidden.
    outer->PushAttribute(MakeCounted<VOxColorMaterialPrimAttr>(kRed, 1));
    outer->Draw(&context, context.GetPrimAttrCtx());
    EXPECT_THAT(TakeMarkers(), ElementsAre(std::pair(2., kRed), std::pair(3., kRed), std::pair(1., kRed)));
}

TEST_F(ScenePainter, NonScalableItemsKeepTheirSizeOnTheScreen)
{
    const auto list = TQuNew<VOxDisplayList>(segment);
    list->Add(TQuNew<VOxDisplayListLine>(segment, PkGePoint3d{1, 1, 1}, PkGePoint3d{1, 1, 3}));
    // The line is 2 long, and the last argument says that a length of 2 is to cover 50 pixels. The
    // point in the middle is the one that stays in place, here the start of the line.
    list->PushAttribute(MakeCounted<VOxNonScalablePrimAttr>(50, PkGePoint3d{1, 1, 1}, 2.));
    for (const double height : {10., 1000.}) {
        context.GetCamera()->LookAlong({0, 1, 0}, PkGeVector3d::kZAxis);
        context.GetCamera()->FrameExtent({{0, 0, 0}, {1, 1, height}});
        list->Draw(&context, context.GetPrimAttrCtx());
        // The target is not cleared between the rounds, so the newest entry is the one of this
        // zoom. The reference holds only until the next draw adds an entry.
        const std::vector<PkGePoint3d>& line = target.GetEntries().back().points;
        EXPECT_EQ(line[0], PkGePoint3d(1, 1, 1));
        // The model tolerance serves as the length of a pixel in the model, so the quotient is the
        // length on the screen.
        EXPECT_NEAR(line[0].distanceTo(line[1]) / context.GetModelTolerance(), 50, 1e-6);
    }
}

TEST_F(ScenePainter, BillboardsFaceTheViewer)
{
    const auto list = TQuNew<VOxDisplayList>(segment);
    list->SetTransform(PkGeMatrix3d().setToTranslation({5, 0, 0}));
    const PkGePoint3d anchor{1, 1, 1};
    const auto line = TQuNew<VOxDisplayListLine>(segment, anchor, anchor + PkGeVector3d{1, 2, 0});
    line->PushAttribute(MakeCounted<VOxBillboardPrimAttr>(anchor));
    list->Add(line);
    // The view goes along y with z up, so right on the screen is x and up is z. The offset (1, 2,
    // 0) from the anchor becomes 1 to the right and 2 up, that is (1, 0, 2). With the list moved
    // by 5, the anchor lies at (6, 1, 1) and the other end at (7, 1, 3).
    context.GetCamera()->LookAlong({0, 1, 0}, PkGeVector3d::kZAxis);
    // Made after the camera has been turned, since it is given the camera when it is built.
    JOxRecordingDrawTarget fromFront(800, 600, *context.GetCamera());
    context.PaintOn(&fromFront);
    list->Draw(&context, context.GetPrimAttrCtx());
    EXPECT_THAT(fromFront.GetEntries()[0].points, ElementsAre(PkGePoint3d{6, 1, 1}, PkGePoint3d{7, 1, 3}));
}

TEST_F(ScenePainter, PassesDrawTheSameAgainWithTheirOwnAttributes)
{
    const auto list = TQuNew<VOxDisplayList>(segment);
    AddPoint(*list, 1)->PushAttribute(MakeCounted<VOxColorMaterialPrimAttr>(JOxColor{1, 0, 0, 0.5}));
    const auto front = MakeCounted<VOxPrimAttrStack>(), faint = MakeCounted<VOxPrimAttrStack>();
    front->Push(MakeCounted<VOxDepthRangePrimAttr>(0, 0.1));
    // With true the factor is multiplied with the alpha that is there, 0.5 * 0.5 = 0.25; with
    // false, as in the other pass, it replaces it, and 0.125 is the result.
    front->Push(MakeCounted<VOxTransparencyOverridePrimAttr>(0.5f, true));
    faint->Push(MakeCounted<VOxTransparencyOverridePrimAttr>(0.125f, false));
    list->PushAttribute(MakeCounted<VOxMultiPassPrimAttr>(std::vector{front, faint}));
    list->Draw(&context, context.GetPrimAttrCtx());
    ASSERT_THAT(target.GetEntries(), SizeIs(2));
    // Only the first pass narrows the depth range to the front, and the state of the second shows
    // that this does not leak into it. Both are read before TakeMarkers empties the target.
    EXPECT_TRUE(target.GetEntries()[0].state.isAlwaysVisible);
    EXPECT_FALSE(target.GetEntries()[1].state.isAlwaysVisible);
    EXPECT_THAT(TakeMarkers(),
                ElementsAre(std::pair(1., JOxColor{1, 0, 0, 0.25}), std::pair(1., JOxColor{1, 0, 0, 0.125})));
}

TEST_F(ScenePainter, SelectedThingsHaveTheColorOfTheirSet)
{
    const auto box = TQuNew<BoxNode>(segment, PkGePoint3d{0, 0, 0}, PkGePoint3d{1, 1, 1});
    const auto selections = MakeCounted<ZOxSelectionSet>();
    selections->SetColor(kGreen);
    const VOxScenePath path(box);
    selections->Add(MakeCounted<BoxEntitySelection>(path, PkGePoint3d(), *box->GetBodyDisplayList().GetFaces()[0]));
    selections->Add(MakeCounted<BoxEntitySelection>(path, PkGePoint3d(), *box->GetBodyDisplayList().GetEdges()[0]));

    painter.DrawSelections(selections, false);

    ASSERT_THAT(target.GetEntries(), SizeIs(2));
    const auto &face = target.GetEntries()[0], &edge = target.GetEntries()[1];
    EXPECT_EQ(face.kind, Kind::Triangles);
    JOxColor color = face.state.material.GetColor();
    EXPECT_LT(color.alpha, 1); // so that the shape can still be seen
    // The alpha has been judged on its own, so it is set to 1 to compare the remaining channels
    // with the colour of the set.
    color.alpha = 1;
    EXPECT_EQ(color, kGreen);
    EXPECT_EQ(edge.kind, Kind::Polyline);
    EXPECT_EQ(edge.state.color, kGreen);
    EXPECT_GT(edge.state.lineStyle.width, JOxLineStyle().width);
}

// Notes the styles in which it is to be drawn.
class StyledSelection : public BoxEntitySelection
{
public:
    using BoxEntitySelection::BoxEntitySelection;

    void Draw(VOxGraphicsContext* context, bool) override
    {
        // Every call adds three signs, for faces, edges and filled highlights in this order, so
        // several draws can be read from one string.
        for (const auto style :
             {VOxGraphicsContext::Faces, VOxGraphicsContext::Edges, VOxGraphicsContext::FilledHighlights})
            styles += context->IsRenderStyleOn(style) ? '+' : '-';
    }
    std::string styles;
};

TEST_F(ScenePainter, SurfacesCanBeSeenThoughTheyAreSelected)
{
    const auto box = TQuNew<BoxNode>(segment, PkGePoint3d{0, 0, 0}, PkGePoint3d{1, 1, 1});
    const auto selected =
        MakeCounted<StyledSelection>(VOxScenePath(box), PkGePoint3d(), *box->GetBodyDisplayList().GetFaces()[0]);
    const auto selections = MakeCounted<ZOxSelectionSet>();
    selections->Add(selected);
    // Switched off so that edges in the result can only come from the highlighting itself.
    context.SetRenderStyle(VOxGraphicsContext::Edges, false);
    // The three draws give "+-+", "-+-" and "+-+". The last round shows that the styles of the
    // second were not left behind in the context, and it also puts the option, which is not bound
    // to an object, back to false.
    for (const bool edgesOnly : {false, true, false}) {
        QVxConfigureHighlightOption::SetNoShadedHighlighting(edgesOnly);
        painter.DrawSelections(selections, false);
    }
    EXPECT_EQ(selected->styles, "+-+-+-+-+");
}

TEST_F(ScenePainter, OnlyActiveObserversDraw)
{
    VOxDLViewObserver active, inactive;
    for (VOxDLViewObserver* observer : {&active, &inactive}) {
        observer->SetDisplayList(TQuNew<VOxDisplayList>(segment));
        AddPoint(*observer->GetDisplayList(), observer == &active ? 1 : 2);
    }
    inactive.SetActive(false);
    // The inactive one stands first, so the test would also notice if drawing stopped at it.
    // Points without a colour attribute come out in opaque black.
    VOxSceneViewObserver* const observers[] = {&inactive, &active};
    painter.DrawObservers(observers);
    EXPECT_THAT(TakeMarkers(), ElementsAre(std::pair(1., JOxColor{0, 0, 0, 1})));
}

TEST_F(ScenePainter, SolidsAreSeenFromOutside)
{
    const PkGePoint3d inside{1, 2, 3};
    const TQuRef<VOxDisplayListMesh> solids[] = {
        TQuNew<VOxDisplayListSphere>(segment, inside, 2.),
        TQuNew<VOxDisplayListCone>(segment, inside, PkGeVector3d::kXAxis, 1., -1., 2.),
        TQuNew<VOxDisplayListCone>(segment, inside, PkGeVector3d::kXAxis, -1., 1., 2.),
        TQuNew<VOxDisplayListCylinder>(segment, inside, PkGeVector3d::kYAxis, -1., 1., 2.)};
    // By the usual formulas with radius 2; cones and cylinder are 2 high, from -1 to 1 along the
    // axis.
    const double volumes[] = {4 / 3. * M_PI * 8, 2 / 3. * M_PI * 4, 2 / 3. * M_PI * 4, 2 * M_PI * 4};
    for (size_t i = 0; i < std::size(solids); ++i) {
        double volume = 0; // negative for triangles that are seen from the inside
        const std::vector<PkGePoint3d>& points = solids[i]->GetPoints();
        const std::vector<uint32_t>& corners = solids[i]->GetCorners();
        for (size_t corner = 0; corner < corners.size(); corner += 3) {
            const PkGeVector3d a = points[corners[corner]] - inside, b = points[corners[corner + 1]] - inside,
                               c = points[corners[corner + 2]] - inside;
            // The signed volume of the tetrahedron between the triangle and the inner point. For a
            // closed surface whose triangles all face outwards these add up to the volume of the
            // solid.
            volume += a.crossProduct(b).dotProduct(c) / 6;
        }
        // The flat triangles only approximate the round surface, hence the 3 percent. A solid
        // turned inside out would give about -1.
        EXPECT_NEAR(volume / volumes[i], 1, 0.03) << i;
    }
}

TEST_F(ScenePainter, UsedMemoryAndSeveralThreadsGiveTheSamePicture)
{
    // On one thread, in the order of the scene.
    struct PlainTarget : JOxImageDrawTarget
    {
        using JOxImageDrawTarget::JOxImageDrawTarget;
        // Runs the drawing at once and on this very target, which makes the result a yardstick for
        // the base class.
        void DrawApart(const std::function<void(JOxDrawTarget&)>& draw) override { draw(*this); }
    };
    const TQuRef<VOxGroupNode> scene = MakeBoxGrid(segment, 1800);
    const auto look = [&](const PkGeVector3d& direction) {
        context.GetCamera()->LookAlong(direction, PkGeVector3d::kZAxis);
        context.GetCamera()->FrameExtent(scene->BoundingBox(nullptr));
    };
    const auto draw = [&](JOxImageDrawTarget& picture) {
        context.PaintOn(&picture);
        painter.DrawScene(*scene);
        picture.Keep();
        return picture.Finish().pixels;
    };
    look({1, 0, 0});
    JOxImageDrawTarget used(800, 600, *context.GetCamera());
    const std::vector<uint32_t> before = draw(used);
    used.SetLit(false); // what the next picture must not take over
    look({1, 1.3, -0.7});
    PlainTarget plain(800, 600, *context.GetCamera());
    // The used target gets the camera as it is now, after the second look. Nothing of the first
    // picture or of the lighting switched off above may remain.
    used.StartAgain(*context.GetCamera());
    const std::vector<uint32_t> after = draw(used);
    // Guards the comparison below: had the second draw changed nothing, an old picture could pass
    // for a new one.
    EXPECT_TRUE(after != before);
    EXPECT_TRUE(after == draw(plain));
}

TEST_F(ScenePainter, WhileTheCameraMovesSmallThingsAreThinnedOutButLargeOnesStay)
{
    const TQuRef<VOxGroupNode> scene = MakeBoxGrid(segment, 12000);
    context.GetCamera()->FrameExtent(scene->BoundingBox(nullptr));
    const auto draw = [&] {
        target.Clear();
        painter.DrawScene(*scene);
        std::this_thread::sleep_for(std::chrono::milliseconds(30)); // more than there is for a picture
        // Comes after the pause, so that the time counts as part of this picture. That is what
        // makes the context believe that drawing is too slow and leave out things while the camera
        // moves.
        context.GetDetail().OnPictureDone();
        return target.GetEntries().size();
    };
    const auto isLargeOneDrawn = [&] {
        return std::ranges::any_of(target.GetEntries(), [](const auto& entry) {
            // The large box lies between x -40 and -20. That nothing else lies beyond -10 is
            // confirmed further down, where this is false once the box has been removed.
            return std::ranges::any_of(entry.points, [](const PkGePoint3d& point) { return point.x < -10; });
        });
    };
    const size_t all = draw();
    context.SetFlag(VOxGraphicsContext::Interactive, true);
    const size_t some = draw();
    EXPECT_TRUE(some > 0 && some < all) << some << " of " << all;

    const auto large = TQuNew<BoxNode>(segment, PkGePoint3d{-40, 0, 0}, PkGePoint3d{-20, 20, 20});
    scene->AddChild(large);
    draw();
    EXPECT_TRUE(isLargeOneDrawn());
    scene->RemoveChild(large);
    draw();
    EXPECT_FALSE(isLargeOneDrawn());

    context.SetFlag(VOxGraphicsContext::Interactive, false);
    // The same number as at the start can be expected only because the large box is gone again.
    EXPECT_EQ(draw(), all);
}
