/*
 * Checks helpers that turn the camera to the isometric view, find the place of a component edited
 * inside an assembly and split a transform into rotations. The fixture shows a cube with an edge
 * of 2 in a square scene view, so the expected camera can be worked out by hand. The tests for
 * views call a helper and read the camera of that view; the one for rotations needs no window.
 */
#include "Util/UIUtil.h"

#include "BoxScene.h"
#include "Command/Select/SelectCmd.h"
#include "KU/LocalStylesManager.h"
#include "Scene/Selector/SelectorState.h"
#include "VO/SceneView.h"
#include "Workbench.h"
#include "ZOSrv/InPlaceEditor.h"

#include <numbers>

namespace {

constexpr double kThirtyDegrees = std::numbers::pi / 6;

class Views : public Workbench
{
protected:
    Views()
    {
        // The view that came with the workbench is replaced, so that the scene view can be made
        // the active one.
        view->DestroyWindow();
        scene->Create({}, {}, WS_CHILD | WS_VISIBLE, {0, 0, 400, 400}, frame, 2);
        part->GetSceneRoot()->AddChild(box);
        frame->SetActiveView(scene);
    }

    VOxSceneView* scene = new VOxSceneView(part);
    // The centre of this cube, (11, 1, 1), is where the camera has to look.
    TQuRef<BoxNode> box =
        TQuNew<BoxNode>(part->GetTQuDb().TransientSegment(), PkGePoint3d{10, 0, 0}, PkGePoint3d{12, 2, 2});
    // A reference to the camera of the view, so it shows each change without being fetched again.
    JOxWorldCamera& camera = *scene->GetGraphicsContext()->GetCamera();
};

TEST_F(Views, TurnToTheIsometricSide)
{
    const double distance = camera.GetDistance();
    QVxUIUtil::SetToIsometricView(scene, nullptr, 0);
    EXPECT_TRUE(camera.GetTarget().isEqualTo({11, 1, 1}));
    EXPECT_TRUE(camera.GetViewDirection().isEqualTo(PkGeVector3d{-1, -1, -1}.normal()));
    // The camera turns around the new target but keeps its distance.
    EXPECT_NEAR(camera.GetDistance(), distance, 1e-9);
    double width = 0, height = 0;
    camera.GetNominalFieldOfView(width, height);
    // The width is the diagonal of a face, 2 * sqrt(2) or about 2.83; the height is about 3.27.
    EXPECT_NEAR(width, 2 * std::numbers::sqrt2, 1e-9) << "the cube seen over its corner";
    EXPECT_NEAR(height, 4 * std::sqrt(2. / 3), 1e-9);

    QVxUIUtil::SetToIsometricView(scene, box, 0.1);
    double withMargin = 0;
    camera.GetNominalFieldOfView(withMargin, height);
    // The diagonal of the cube is 2 * sqrt(3), about 3.46. A tenth of it on both sides makes the
    // edge 2.69 instead of 2, and the field of view grows by the same factor, 1.35.
    EXPECT_NEAR(withMargin / width, 1 + 0.2 * std::numbers::sqrt3, 1e-9) << "a tenth of the diagonal on each side";
}

TEST_F(Views, FollowTheDocumentsOwnDirection)
{
    const auto turn = [&](const PkGeVector3d& iso, const PkGeVector3d& up) {
        // Has to exist while the view is set, as the directions are read from the document's
        // styles.
        const KUxStyles styles(part->GetTQuDb(), {.iso = iso, .isoUp = up});
        QVxUIUtil::SetToIsometricView(scene, nullptr, 0);
    };
    // The direction points from the model to the eye, so the camera looks the opposite way. Its
    // length of 5 doesn't matter.
    turn({0, 0, 5}, {1, 0, 0});
    EXPECT_TRUE(camera.GetViewDirection().isEqualTo({0, 0, -1}));
    EXPECT_TRUE(camera.GetUpVector().isEqualTo({1, 0, 0}));
    // Up runs along the line of sight here, so another direction at right angles to it has to be
    // used.
    turn({0, 1, 0}, {0, 1, 0});
    EXPECT_TRUE(camera.GetUpVector().isPerpendicularTo({0, 1, 0})) << "what is up can't lie behind the model";
}

TEST_F(Views, StayWhenThereIsNothingToShow)
{
    // A copy, unlike the reference in the fixture, so later changes can be seen against it.
    const JOxWorldCamera before = camera;
    QVxUIUtil::SetToIsometricView(nullptr, box, 0);
    // An empty group has no extents that the camera could be fitted to.
    QVxUIUtil::SetToIsometricView(scene, TQuNew<VOxGroupNode>(part->GetTQuDb().TransientSegment()), 0);
    EXPECT_EQ(camera, before);
}

TEST_F(Views, KnowWhereTheEditedComponentIs)
{
    EXPECT_EQ(QVxUIUtil::GetOccurrenceTransform(), PkGeMatrix3d::kIdentity);
    ZOxSceneDoc* component = app.NewDocument(QOxDocument::PartDocument);
    const PkGeMatrix3d place = PkGeMatrix3d().setToTranslation({1, 2, 3});
    box->SetMatrix(place);
    // Joins the component with the box in the scene, whose matrix is its place in the assembly.
    part->GetInPlaceEditor()->Connect(component, VOxScenePath(TQuRef<VOxSceneNode>(box)));
    EXPECT_EQ(QVxUIUtil::GetOccurrenceTransform(), PkGeMatrix3d::kIdentity) << "no command runs";

    // With a command running the place is found through it: (1, 2, 3), the translation of the box.
    part->UI()->SetStaticCommand(std::make_unique<QVxSelectCmd>(part));
    EXPECT_EQ(QVxUIUtil::GetOccurrenceTransform(), place);
}

TEST(Rotations, TurnTransformsBack)
{
    // Builds a transform that turns about Z first, then Y, then X when applied to a point.
    const auto turned = [](double x, double y, double z) {
        return PkGeMatrix3d().setToRotation(x, PkGeVector3d::kXAxis) *
               PkGeMatrix3d().setToRotation(y, PkGeVector3d::kYAxis) *
               PkGeMatrix3d().setToRotation(z, PkGeVector3d::kZAxis);
    };
    // The angles are those that undo the transform, hence the opposite signs. After a quarter turn
    // about Y, turns about X and Z can't be told apart, and the result has to settle on zero for
    // both.
    const struct
    {
        PkGeMatrix3d transform;
        double angles[3];
    } cases[] = {
        {{}, {0, 0, 0}},
        {turned(kThirtyDegrees, 0, 0), {-kThirtyDegrees, 0, 0}},
        {turned(0.3, -0.4, 0.5), {-0.3, 0.4, -0.5}},
        {turned(0, std::numbers::pi / 2, 0), {0, -std::numbers::pi / 2, 0}}, // Z lies where X was
    };
    for (const auto& [transform, expected] : cases) {
        PkGeMatrix3d rest = transform;
        double angles[3];
        // Changes its first argument as well: the turns about X and Y are taken out of it, and the
        // one about Z remains.
        QVxUIUtil::CalcRotations(rest, angles);
        EXPECT_THAT(angles, testing::Pointwise(testing::DoubleNear(1e-9), expected));
        // Undoing that last turn has to lead to the identity, which shows that angles and
        // remainder fit together.
        const PkGeMatrix3d back = PkGeMatrix3d().setToRotation(angles[2], PkGeVector3d::kZAxis) * rest;
        EXPECT_TRUE(back.isEqualTo({}));
    }
}

} // namespace
