// The plane under the model: where it lies, and who knows of its settings.
#include "VO/GroundPlane.h"
#include "KU/Document.h"
#include "KU/LocalStylesManager.h"
#include "QvVoObjects/Part/PartNode.h"
#include "VO/SceneView.h"
#include "ZOSrv/App.h"
#include "ZOSrv/SceneDoc.h"
#include "ZOUI/Frame/MainFrame.h"
#include "ky/Part/SolidFeature.h"

namespace {
// Two views show the same document, so that a test can set the plane through the first and read
// from the second what has reached it. The members are built in the order in which they stand, and
// the later ones need the document.
class GroundPlane : public testing::Test
{
protected:
    GroundPlane()
    {
        frame->CreateFrame(L"Test", CRect(0, 0, 900, 700));
        for (VOxSceneView* view : {first, second})
            view->Create({}, {}, WS_CHILD | WS_VISIBLE, CRect(0, 0, 400, 300), frame, 1);
        QIxPartNode::Create(part, *document.GetSceneRoot());
    }
    // The views are child windows of the frame, so destroying its window takes theirs along.
    ~GroundPlane() override { frame->DestroyWindow(); }

    // In a transaction, as a request does it.
    void Change(const GroundPlaneSetting& settings)
    {
        uint32_t id = 0;
        // A failed assertion only leaves Change; the test that called it goes on.
        ASSERT_TRUE(TQuTxnMgr::StartTxn(&document.GetTQuDb(), L"Ground Plane", id).IsOk());
        first->GetGroundPlane()->LoadPreference(settings, styles.GetLocalStylesManager());
        ASSERT_TRUE(TQuTxnMgr::CommitTxn(id).IsOk());
    }

    ZOxApp app{L"Test"};
    ZOxMainFrame* frame = new ZOxMainFrame;
    ZOxSceneDoc& document = *app.NewDocument(QOxDocument::PartDocument);
    KUxStyles styles{document.GetTQuDb()};
    TQuRef<KYxPart> part = KYxPart::Create(document.GetTQuDb());
    VOxSceneView* first = new VOxSceneView(&document);
    VOxSceneView* second = new VOxSceneView(&document);
};
} // namespace

TEST_F(GroundPlane, LiesUnderTheModelUnlessTheUserGivesItASize)
{
    ASSERT_TRUE(KYxSolidFeature::Create(part, {.shape = KYxSolidFeature::EShape::Box,
                                               .origin = {-1.5, 2, -3},
                                               .dimensions = {L"4 cm", L"3 cm", L"2 cm"}})
                    .IsOk());
    // The bounds are marked as stale and the node is updated before the plane is asked, since its
    // place follows from the extent of the model.
    document.GetSceneRoot()->GetChildren().front()->Invalidate(true, VOxSceneNode::Bounds);
    static_cast<QIxPartNode&>(*document.GetSceneRoot()->GetChildren().front()).Update();
    VOxGroundPlane& plane = *first->GetGroundPlane();
    EXPECT_EQ(plane.GetPreference().originPoint, (PkGePoint3d{0, 0, -3}));
    // The box spans x from -1.5 to 2.5 and y from 2 to 5, so the plane reaches 2.5 beyond it on
    // both sides in x, and 2 in y.
    EXPECT_EQ(plane.LowerLeft(), (PkGePoint3d{-4, 0, 0}));
    EXPECT_EQ(plane.UpperRight(), (PkGePoint3d{5, 7, 0}));

    GroundPlaneSetting settings = plane.GetPreference();
    settings.heightOffset = -1;
    plane.LoadPreference(settings);
    // The underside of the box at -3, and the offset of -1 on top of that.
    EXPECT_EQ(plane.GetMatrix() * PkGePoint3d(), (PkGePoint3d{0, 0, -4}));
    settings.resizeType = GroundPlaneSetting::UserSize; // where it lay when the user took it
    settings.upperRight = {10, 10, 0};
    plane.LoadPreference(settings);
    EXPECT_EQ(plane.GetPreference(), settings);
    // heightOffset is still -1 but no longer counts: with UserSize the plane lies at the
    // originPoint in the settings.
    EXPECT_EQ(plane.GetMatrix() * PkGePoint3d(), (PkGePoint3d{0, 0, -3}));
}

TEST_F(GroundPlane, UndoReachesEveryView)
{
    const GroundPlaneSetting before = second->GetGroundPlane()->GetPreference();
    GroundPlaneSetting settings = before;
    settings.minorGridSize = 5;
    first->GetGroundPlane()->LoadPreference(settings); // this view alone
    EXPECT_EQ(second->GetGroundPlane()->GetPreference(), before);

    settings.resizeType = GroundPlaneSetting::UserSize;
    Change(settings);
    EXPECT_EQ(second->GetGroundPlane()->GetPreference(), settings);
    // Equal settings leave no step behind although a transaction is committed, so the undo below
    // takes back the first Change.
    Change(settings); // which is none
    EXPECT_EQ(TQuTxnMgr::GetDoneTxns(&document.GetTQuDb()).size(), 1u);
    ASSERT_TRUE(TQuTxnMgr::UndoTxn().IsOk());
    // The first view also returns to this state, not to the grid size it was given alone.
    for (VOxSceneView* view : {first, second})
        EXPECT_EQ(view->GetGroundPlane()->GetPreference(), before);
}

TEST_F(GroundPlane, IsSeenWhileItIsShownOrEdited)
{
    GroundPlaneSetting settings = first->GetGroundPlane()->GetPreference();
    // At this spacing a single unit of width already holds 100,000 lines.
    settings.minorGridSize = 1e-5; // more lines than anybody could draw
    settings.dynamicReduceGrid = false;
    first->GetGroundPlane()->LoadPreference(settings);
    JOxWorldCamera& camera = *first->GetGraphicsContext()->GetCamera();
    camera.LookAlong({0, 0, -1}, {0, 1, 0});
    camera.SetFieldOfView(0.001, 0.001);
    const auto look = [&] {
        // Without this the picture might still be the one from before the switch.
        first->InvalidateView(ZOX_UPDATE_SCENE, false);
        return first->GetPicture();
    };
    const Image hidden = look();
    first->SetGroundPlaneEnabled(true);
    const Image shown = look();
    EXPECT_NE(shown.pixels, hidden.pixels);
    first->SetGroundPlaneEnabled(false);
    first->GetGroundPlane()->SetEditing(true);
    EXPECT_EQ(look().pixels, shown.pixels);
    first->GetGroundPlane()->SetEditing(false);
    EXPECT_EQ(look().pixels, hidden.pixels);
}
