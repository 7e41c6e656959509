/*
 * Checks picking and painting in a scene view with a box whose pixels can be worked out by hand.
 * The fixture puts the view into a frame window, hangs the box below the document's scene root and
 * points the camera down on it. Tests then pick through view.Select, which fills a selection set
 * that the caller brings, or read pixels from view.GetPicture. Painting is checked by comparing a
 * pixel before and after a change to the camera, the preview set or the view's observers.
 */
#include "BoxScene.h"

#include "KU/SelectionFilter.h"
#include "KU/SelectionSetMgr.h"
#include "VO/SceneUtil.h"
#include "VO/SceneView.h"
#include "VOData/DLSelection.h"
#include "VOData/DisplayListItems.h"
#include "VOData/DisplayListSolids.h"
#include "VOData/DisplayListText.h"
#include "VOData/FilterItem.h"
#include "VOData/PrimAttr.h"
#include "ZOSrv/App.h"
#include "ZOSrv/SceneDoc.h"
#include "ZOUI/Frame/MainFrame.h"
#include "ZrkYU/Event.h"

namespace {

// A window that looks from above on a box of 40 by 20 in its middle; a pixel is 0.1 long.
class SceneView : public testing::Test
{
protected:
    SceneView() : document(*app.NewDocument(2)), view(*new VOxSceneView(&document))
    {
        ZOxMainFrame* frame = new ZOxMainFrame;
        frame->CreateFrame(L"Test", CRect(0, 0, 900, 700));
        frame->ShowWindow(SW_SHOW);
        view.Create({}, {}, WS_CHILD | WS_VISIBLE, CRect(0, 0, 800, 600), frame, 1);
        document.GetSceneRoot()->AddChild(box);
        // Comes last, so that the scene update it asks for covers the box that was just added.
        LookFrom({0, 0, 100}, JOxWorldCamera::Parallel);
    }

    // The target stays on the top face at z = 10, where the field of view of 80 by 60 is measured.
    // So a pixel on that face is 0.1 long in both projections, and the same pixels can serve for
    // both.
    void LookFrom(const PkGePoint3d& eye, JOxWorldCamera::EProjection projection)
    {
        JOxWorldCamera& camera = *view.GetGraphicsContext()->GetCamera();
        camera.SetTarget({0, 0, 10});
        camera.SetPosition(eye);
        camera.SetFieldOfView(80, 60);
        camera.SetProjectionType(projection);
        view.InvalidateView(ZOX_UPDATE_SCENE, false);
    }

    // Goes the way of a mouse move: the event gives a point, and the filter admits nothing but
    // faces of the box. The result is null when the set stays empty, which is how tests recognise
    // a miss.
    SmartPtr<ZOxSelection> PickFace(CPoint pixel)
    {
        const YUxEvent event(&view, WM_MOUSEMOVE, 0, MAKELPARAM(pixel.x, pixel.y));
        ZOxSelectionFilter filter;
        filter.Add(MakeCounted<VOxTypeFilterItem>(typeid(BoxFaceSelection), 0u, true));
        const auto candidates = MakeCounted<ZOxSelectionSet>();
        view.Select(VOxSceneUtil::GetPoint3dFromEvent(&event), candidates, &filter);
        return candidates->GetLast(); // the upper one was made after the lower one
    }

    uint32_t PixelAt(CPoint pixel) { return view.GetPicture().At(pixel.x, pixel.y); }

    // Has to be declared before the two references and the box, since members are initialised in
    // this order and those get their values from it or from its document.
    ZOxApp app;
    ZOxSceneDoc& document;
    VOxSceneView& view;
    TQuRef<BoxNode> box =
        TQuNew<BoxNode>(document.GetTQuDb().TransientSegment(), PkGePoint3d{-20, -10, 0}, PkGePoint3d{20, 10, 10});
};

// Selects whatever item is hit.
class ItemSelection : public VOxDLSelection
{
public:
    ItemSelection(const VOxScenePath& path, const PkGePoint3d& point, const SmartPtr<VOxModelProxy>& proxy)
        : VOxDLSelection(path, point), m_proxy(DynamicCast<VOxDLModelProxy>(proxy))
    {
    }
    std::wstring GetTypeName() const override { return L"Item"; }
    SmartPtr<VOxDLModelProxy> GetModelProxy() const override { return m_proxy; }

private:
    SmartPtr<VOxDLModelProxy> m_proxy;
};
// Hands out a selection for an item without asking the filter. The using declaration keeps the
// base class's other overloads visible, which the override would hide.
class ItemSelector : public VOxDisplayListSelector
{
public:
    using VOxDisplayListSelector::OnSelection;
    bool OnSelection(SmartPtr<VOxSelection>* selection, VOxDisplayListItem* item, VOxScenePath& path,
                     ZOxSelectionFilter*, PkGePoint3d& point) override
    {
        *selection = new ItemSelection(path, point, item->GetModelProxy());
        return true;
    }
};

// A pixel p looks at x = (p - 400) / 10. The middle is x = 0, the pixel beside the box is x = -30
// and the one near the edge is x = 19, while the box reaches from -20 to 20.
constexpr CPoint kMiddle{400, 300}, kBeside{100, 300}, kNearEdge{590, 300};

} // namespace

TEST_F(SceneView, PicksWhatIsUnderTheCursor)
{
    for (const auto projection : {JOxWorldCamera::Parallel, JOxWorldCamera::Perspective}) {
        LookFrom({0, 0, 100}, projection);
        EXPECT_TRUE(PickFace(kMiddle));
        EXPECT_FALSE(PickFace(kBeside));
    }
    LookFrom({0, 0, 11}, JOxWorldCamera::Parallel); // what lies behind the eye shows, too
    EXPECT_TRUE(PickFace(kMiddle));
}

TEST_F(SceneView, PicksWhatARectangleTouches)
{
    // Without a filter, whatever the scene offers within the rectangle is counted.
    const auto countIn = [&](const CRect& rectangle) {
        const auto candidates = MakeCounted<ZOxSelectionSet>();
        view.Select(rectangle, candidates, nullptr);
        return candidates->GetCount();
    };
    for (const auto projection : {JOxWorldCamera::Parallel, JOxWorldCamera::Perspective}) {
        LookFrom({0, 0, 100}, projection);
        EXPECT_EQ(countIn({0, 0, 800, 600}), 18u);
        EXPECT_EQ(countIn({390, 290, 410, 310}), 2u); // top and bottom
        // This corner spans x from -40 to -30, left of the box.
        EXPECT_EQ(countIn({0, 0, 100, 100}), 0u);
        // A rectangle without width picks nothing, though it lies across the middle of the box.
        EXPECT_EQ(countIn({400, 290, 400, 310}), 0u);
    }
}

TEST_F(SceneView, ShowsWhatIsUnderTheCursor)
{
    const uint32_t plain = PixelAt(kMiddle);
    const SmartPtr<ZOxSelectionSet> preview = document.GetPreviewSelectionSet();
    preview->Add(PickFace(kMiddle));
    // The preview set belongs to the document, and after changing it the test asks the view for a
    // selection update before it looks again.
    view.InvalidateView(ZOX_UPDATE_SELECTION, false);
    EXPECT_NE(PixelAt(kMiddle), plain);
    preview->RemoveAll();
    view.InvalidateView(ZOX_UPDATE_SELECTION, false);
    EXPECT_EQ(PixelAt(kMiddle), plain);
}

TEST_F(SceneView, ShowsTransientObserversUntilTheyLeave)
{
    const uint32_t plain = PixelAt(kBeside);
    auto observer = std::make_unique<VOxDLViewObserver>();
    observer->SetDisplayList(TQuNew<VOxDisplayList>(document.GetTQuDb().TransientSegment()));
    // In the picture the line runs from column 0 to column 400 at the height of kBeside, so it
    // crosses that pixel, where there was only background.
    observer->GetDisplayList()->Add(TQuNew<VOxDisplayListLine>(document.GetTQuDb().TransientSegment(),
                                                               PkGePoint3d{-40, 0, 0}, PkGePoint3d{0, 0, 0}));
    view.AddTransientObserver(observer.get());
    EXPECT_NE(PixelAt(kBeside), plain);
    view.RemoveTransientObserver(observer.get());
    EXPECT_EQ(PixelAt(kBeside), plain);
    view.AddTransientObserver(observer.get());
    observer.reset(); // leaves by itself
    EXPECT_EQ(PixelAt(kBeside), plain);
}

TEST_F(SceneView, IsPaintedOnceAfterManyChanges)
{
    struct Counter : VOxSceneViewObserver
    {
        void OnRenderScene(VOxGraphicsContext&) override { ++count; }
        int count = 0;
    } counter;
    view.AddTransientObserver(&counter);
    // Gets rid of the painting that is still due from the setup and the new observer. Otherwise it
    // would be counted below.
    view.UpdateWindow();
    counter.count = 0;
    for (int i = 0; i < 3; ++i)
        view.InvalidateView(ZOX_UPDATE_TRANSIENTS, false);
    // Invalidating merely marks the window. The three marks merge into one paint at the next
    // UpdateWindow, and the second UpdateWindow finds nothing left to paint.
    EXPECT_EQ(counter.count, 0);
    view.UpdateWindow();
    view.UpdateWindow();
    EXPECT_EQ(counter.count, 1);
    // The counter is a local and ends before the fixture does, so the view has to let go of it
    // here.
    view.RemoveTransientObserver(&counter);
}

TEST_F(SceneView, IsPaintedAnewWhenTheCameraMoves)
{
    const uint32_t plain = PixelAt(kNearEdge);
    // With the eye moved to x = 20, this pixel looks at x = 39, beyond the box. No InvalidateView
    // follows, since the view has to notice the camera's move itself.
    view.GetGraphicsContext()->GetCamera()->Dolly({20, 0, 0});
    EXPECT_NE(PixelAt(kNearEdge), plain);
}

TEST_F(SceneView, ThingsOfConstantSizeArePickedWhereTheyStand)
{
    TQuSegment& segment = document.GetTQuDb().TransientSegment();
    const auto node = TQuNew<VOxDisplayListNode>(segment);
    // With this selector a hit on any item of the node becomes a candidate, so that the count
    // tells whether the item was hit.
    node->SetSelector(std::make_unique<ItemSelector>());
    document.GetSceneRoot()->AddChild(node);
    const auto countAt = [&](double x) {
        const auto candidates = MakeCounted<ZOxSelectionSet>();
        view.Select(view.GetPointBefore({int(x), kBeside.y}), candidates, nullptr);
        return candidates->GetCount();
    };
    // Looks two pixels inside both ends and two beyond the right one. A width of 60 around column
    // 100 means hits at 72 and 128 and a miss at 132. The box begins at column 200 and adds
    // nothing.
    const auto expectWidth = [&](double width) {
        EXPECT_EQ(countAt(kBeside.x - width / 2 + 2), 1u);
        EXPECT_EQ(countAt(kBeside.x + width / 2 - 2), 1u);
        EXPECT_EQ(countAt(kBeside.x + width / 2 + 2), 0u);
    };

    // Parallel projection shows this point at kBeside in spite of its depth.
    const PkGePoint3d farBehind{-30, 0, -500};
    const auto ball = TQuNew<VOxDisplayListSphere>(segment, farBehind, 1.);
    // One unit is 10 pixels in this view, yet the ball has to be picked over 60 pixels, as the
    // attribute's 30 to either side demands.
    ball->PushAttribute(MakeCounted<VOxNonScalablePrimAttr>(30, farBehind, 1.));
    node->GetDisplayList()->Add(ball);
    expectWidth(60);
    node->ClearDisplayList();

    const auto text = TQuNew<VOxDisplayListText>(segment, L"25,000 mm", farBehind);
    node->GetDisplayList()->Add(text);
    // The right end of the text's bounding box serves as its width in pixels, and the text is
    // expected to stand centred on its point.
    expectWidth(VOxDisplayListText::ComputeTextBoundingBox(text->GetText(), text->GetStyle()).Max().x);
}
