/*
 * Draws a small scene with a viewer attached to a plain window and checks background, lights and
 * the window's content. The scene reaches the viewer through an observer that holds the root, and
 * the options are handed over by address, so later changes to them show in the next picture.
 * GetPicture gives an image to read, while OnRenderScene paints into the window.
 */
#include "VO/SceneViewer.h"

#include "BoxScene.h"
#include "MFC/DC.h"
#include "Stage.h"
#include "VO/SceneView.h"
#include "tqu/Database.h"

namespace {

// Looks from above on a box that fills the middle of the stage.
class SceneViewer : public testing::Test
{
protected:
    SceneViewer()
    {
        root->AddChild(TQuNew<BoxNode>(database.TransientSegment(), PkGePoint3d{-2, -2, 0}, PkGePoint3d{2, 2, 1}));
        observer.SetSceneRoot(root);
        viewer.AddSceneObserver(&observer);
        viewer.SetOptionsRef(&options);
        viewer.Attach(stage.m_hWnd);
        // The box is 4 by 4, so a view of 8 by 6 leaves background around it, and the corners can
        // be checked as well as the middle.
        viewer.GetGraphicsContext()->GetCamera()->SetFieldOfView(8, 6);
    }

    COLORREF Middle()
    {
        const Image picture = viewer.GetPicture();
        return ColorOf(picture.At(picture.width / 2, picture.height / 2));
    }

    TQuDatabase database;
    TQuRef<VOxGroupNode> root = TQuNew<VOxGroupNode>(database.TransientSegment());
    Stage stage;
    VOxStdSceneRenderObserver observer;
    VOxSceneViewOptions options;
    // Declared last and therefore destroyed first, while the window, the observer and the options
    // it was given still exist.
    VOxSceneViewer viewer;
};

TEST_F(SceneViewer, DrawsTheSceneOverItsBackgroundIntoTheWindow)
{
    options.GetBackgroundStrategy().SetBackgroundColor({0, 0, 1, 1});
    const Image picture = viewer.GetPicture();
    EXPECT_EQ(ColorOf(picture.At(2, 2)), RGB(0, 0, 255));
    EXPECT_NE(Middle(), RGB(0, 0, 255));

    options.GetBackgroundStrategy().SetIsUsingGradedBackground(true);
    options.GetBackgroundStrategy().SetBackgroundColor2({1, 0, 0, 1});
    // A COLORREF keeps red in its lowest byte, so the mask leaves the red of the second background
    // colour, which is full in the last row.
    EXPECT_EQ(ColorOf(viewer.GetPicture().At(2, picture.height - 1)) & 0xFF, 0xFF);

    viewer.OnRenderScene();
    CClientDC dc(&stage);
    EXPECT_EQ(dc.GetPixel(picture.width / 2, picture.height / 2), Middle());

    // Without a window there is no picture, and rendering has to pass without effect.
    viewer.Attach(nullptr);
    EXPECT_TRUE(viewer.GetPicture().IsEmpty());
    viewer.OnRenderScene();
}

TEST_F(SceneViewer, IsLitByItsOwnLightsOnceItHasSome)
{
    const COLORREF lamps = Middle();
    JOxLight red({0, 0, 0, 1}, {1, 0, 0, 1}, {0, 0, 0, 1});
    const uint32_t id = viewer.AddLight(red);
    // Green and blue sit above the lowest byte, so a value from 101 to 255 is a red with neither
    // of them.
    EXPECT_GT(Middle(), 100u); // only red
    EXPECT_LT(Middle(), 256u);
    red.SetDirection({1, 0, 0}); // along the face
    // The new light comes before the old one goes, so the viewer has a light of its own
    // throughout. This one grazes the top face and leaves it black.
    viewer.AddLight(red);
    viewer.RemoveLight(id);
    EXPECT_EQ(Middle(), RGB(0, 0, 0));
    for (const uint32_t each : viewer.GetActiveLights())
        viewer.RemoveLight(each);
    EXPECT_TRUE(viewer.GetActiveLights().empty());
    // The initial lamps don't come back when the last light is removed: the box stays black,
    // though it was lit at the start.
    EXPECT_EQ(Middle(), RGB(0, 0, 0));
    EXPECT_NE(lamps, RGB(0, 0, 0));
}

} // namespace
