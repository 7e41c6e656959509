// The axes that show how a sketch would lie.
#include "Scene/Sketch3D/SketchCSPreview.h"
#include "PartScene.h"
#include "VOData/SceneContext.h"

namespace {
class SketchCSPreview : public PartScene
{
protected:
    using Preview = QVxSketchCSPreviewNode;

    // The view looks straight down on the box with world Y up, so offsets in pixels run along
    // world axes. The upper face lies at z = 1, and the origin of kFrame is its centre.
    SketchCSPreview()
    {
        AddBox({0, 0, 0}, 8, 6, 1);
        LookAlong({0, 0, -1}, {0, 1, 0});
        filter.Add(MakeCounted<QVxSketchCSPreviewSelectFilterItem>());
    }

    template <class... Origin> TQuRef<Preview> Show(const Origin&... origin)
    {
        const auto preview = TQuNew<Preview>(database.TransientSegment(), kFrame, origin...);
        root->AddChild(preview);
        return preview;
    }

    // A first hit that isn't a selection of the preview fails the cast and counts as NoPart.
    Preview::EPart PickPart(const PkGePoint3d& point, double right, double up)
    {
        const auto picked = DynamicCast<QVxSketchCSPreviewSelection>(PickAt(point, right, up)->GetFirst());
        return picked ? picked->GetPart() : Preview::NoPart;
    }

    // The X axis of the sketch points up in the view, and Y to the left.
    static const inline PkGeMatrix3d kFrame =
        PkGeMatrix3d().setCoordSystem({4, 3, 1}, PkGeVector3d::kYAxis, -PkGeVector3d::kXAxis, PkGeVector3d::kZAxis);
};

TEST_F(SketchCSPreview, PartsArePickedWhereTheySeemToBe)
{
    const struct
    {
        double right, up; // of the origin, in pixels
        Preview::EPart ofWhole, ofAxes;
    } cases[] = {
        {0, 0, Preview::Origin, Preview::AxisX},   {0, 50, Preview::AxisX, Preview::AxisX},
        {0, 85, Preview::AxisX, Preview::AxisX},   {0, 100, Preview::AxisX, Preview::AxisX}, // the head and the label
        {-50, 0, Preview::AxisY, Preview::AxisY},  {-100, 0, Preview::AxisY, Preview::AxisY},
        {50, 0, Preview::NoPart, Preview::NoPart},
    };
    const TQuRef<Preview> whole = Show();
    for (const auto& [right, up, part, _] : cases)
        EXPECT_EQ(PickPart({4, 3, 1}, right, up), part) << right << ", " << up;
    // This frame isn't turned, so X now points to the right: 50 pixels right of the new origin
    // hits it, and the old place is empty.
    whole->UpdateCSDisplayList(PkGeMatrix3d().setToTranslation({1, 1, 1}));
    EXPECT_EQ(PickPart({1, 1, 1}, 50, 0), Preview::AxisX);
    EXPECT_EQ(PickPart({4, 3, 1}, 0, 50), Preview::NoPart);
    // Without this the first preview would still be there to answer the picks meant for the
    // second.
    root->RemoveChild(whole);

    // In kFrame, 1 along X is world +Y and 2 along Y is world -X, so {4, 3, 1} becomes {2, 4, 1};
    // the 7 along the normal is dropped.
    Show(PkGePoint3d(1, 2, 7)); // of which only the place in the plane counts
    for (const auto& [right, up, _, part] : cases)
        EXPECT_EQ(PickPart({2, 4, 1}, right, up), part) << right << ", " << up;
}

TEST_F(SketchCSPreview, ASelectionEndsWithItsPicture)
{
    const TQuRef<Preview> preview = Show();
    const SmartPtr<ZOxSelection> x = PickAt({4, 3, 1}, 0, 50)->GetFirst(), again = PickAt({4, 3, 1}, 0, 85)->GetFirst(),
                                 y = PickAt({4, 3, 1}, -50, 0)->GetFirst();
    ASSERT_TRUE(x && again && y);
    EXPECT_TRUE(x->IsEqual(again));
    EXPECT_FALSE(x->IsEqual(y));
    preview->ClearDisplayList();
    EXPECT_FALSE(x->IsEqual(again));
    EXPECT_TRUE(DynamicCast<VOxSelection>(x)->BoundingBox().IsEmpty());
    // Nothing is expected of the output; drawing must just cope with a part whose picture is gone.
    DynamicCast<VOxSelection>(x)->Draw(&context, false);
}

TEST_F(SketchCSPreview, TakesRoomWithItsLabels)
{
    const TQuRef<Preview> preview = Show();
    VOxSceneContext scene(&context);
    const BBox box = preview->BoundingBoxViewDependent(&scene);
    EXPECT_TRUE(box.Center().isEqualTo(PkGePoint3d::kOrigin));
    // The box is in the preview's own coordinates, centred on its origin, and reaches the 100
    // pixels at which the label is picked above.
    EXPECT_NEAR(box.Max().x, 100 * context.GetPixelLength().At({4, 3, 1}), 1e-9);
}
} // namespace
