// The preview of a sketch's axes: what is picked of it, and where it stands.
#include "Scene/Sketch3D/SketchCSPreviewNode.h"
#include "PartScene.h"
#include "Scene/Sketch3D/SketchCSPreviewSelection.h"
#include "VOData/SceneContext.h"
#include "ZOSrv/Preferences.h"

namespace {
using Selection = QVxSketchCSPreviewSelection;

class SketchCSPreview : public PartScene
{
protected:
    SketchCSPreview()
    {
        AddBox({-5, -5, -5}, 10, 10, 10); // hides the preview, if anything does
        LookAlong({0, 0, -1}, PkGeVector3d::kYAxis);
        Accept<QVxSketchCSPreviewSelectFilterItem>();
    }

    template <class... Arguments> void Show(const Arguments&... arguments)
    {
        preview = TQuNew<QVxSketchCSPreviewNode>(database.TransientSegment(), arguments...);
        root->AddChild(preview);
    }

    uint32_t PartAt(const PkGePoint3d& place, double right, double up)
    {
        const auto picked = DynamicCast<Selection>(PickAt(place, right, up)->GetFirst());
        return picked ? uint32_t(picked->GetPart()) : 0;
    }

    TQuRef<QVxSketchCSPreviewNode> preview;
};
} // namespace

TEST_F(SketchCSPreview, ItsPartsArePicked)
{
    const PkGePoint3d place{1, 2, 0};
    const PkGeMatrix3d matrix = PkGeMatrix3d().setToTranslation(place.asVector());
    const struct
    {
        double right, up;
        uint32_t part, partWithoutBall;
    } cases[] = {{50, 0, Selection::AxisX, Selection::AxisX},
                 {82, 2, Selection::AxisX, Selection::AxisX},
                 {100, 0, Selection::AxisX, Selection::AxisX},
                 {0, 50, Selection::AxisY, Selection::AxisY},
                 {0, 100, Selection::AxisY, Selection::AxisY},
                 {-3, -3, Selection::Origin, 0},
                 {50, 50, 0, 0}};
    Show(matrix);
    for (const auto& each : cases)
        EXPECT_EQ(PartAt(place, each.right, each.up), each.part) << each.right << ' ' << each.up;
    root->RemoveChild(preview);
    Show(PkGeMatrix3d(), place, true);
    EXPECT_TRUE(preview->IsSelectable());
    for (const auto& each : cases)
        EXPECT_EQ(PartAt(place, each.right, each.up), each.partWithoutBall) << each.right << ' ' << each.up;
}

TEST_F(SketchCSPreview, MovesWithWhatIsPicked)
{
    Show(PkGeMatrix3d());
    const SmartPtr<ZOxSelection> before = PickAt({0, 0, 0}, 50, 0)->GetFirst();
    preview->UpdateCSDisplayList(PkGeMatrix3d().setToTranslation({2, 2, 0}));
    EXPECT_EQ(PartAt({0, 0, 0}, 50, 0), 0u);
    const SmartPtr<ZOxSelection> after = PickAt({2, 2, 0}, 50, 0)->GetFirst();
    ASSERT_TRUE(before && after);
    EXPECT_TRUE(before->IsEqual(after));
    EXPECT_FALSE(after->IsEqual(PickAt({2, 2, 0}, 0, 50)->GetFirst()));
    root->RemoveChild(preview);
    TQuRefDeleteTarget(preview);
    EXPECT_FALSE(before->IsEqual(after)) << "nothing is left of either";
}

TEST_F(SketchCSPreview, TakesAsMuchRoomAsOnTheScreen)
{
    Show(PkGeMatrix3d());
    VOxSceneContext view(&context);
    const double size = preview->BoundingBox(&view).Max().x;
    EXPECT_NEAR(context.GetDrawTarget()->WorldToDevice({size, 0, 0}).x, kWidth / 2 + 100, 1e-6);
}
