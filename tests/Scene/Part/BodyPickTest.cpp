#include "PartScene.h"
#include "QvSrv/FeatureSelection.h"
#include "Scene/Part/EdgeFilter.h"
#include "Scene/Part/FaceFilter.h"
#include "Scene/Part/LoopFilter.h"
#include "Scene/Part/VertexFilter.h"
#include "VOData/FilterItem.h"
#include "VOData/SlicingAttr.h"

using testing::ElementsAre;
using testing::IsEmpty;

namespace {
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
    AddBox({0, 0, 0}, 40, 20, 10);
    LookAlong({0, 1, -1});
    Accept<QIxEdgeMidpointFilter>(0xFu);
    Accept<QIxEdgeFilter>();
    const auto candidates = PickAt({20, 0, 10}, 3, 1);
    ASSERT_THAT(Describe(candidates), ElementsAre("midpoint \"E1.front|1.top\"", "edge \"E1.front|1.top\""));
    EXPECT_EQ(candidates->GetFirst()->ClosestPoint(), PkGePoint3d(20, 0, 10));

    Cut({20, 10, 5}, {0, 1, 0});
    EXPECT_THAT(Describe(PickAt({20, 0, 10}, 3, 1)), IsEmpty());
}

TEST_F(BodyPick, FindsTheFeaturesThatMadeAFaceOrChangedItsOutlineThere)
{
    AddBox({0, 0, 0}, 4, 3, 2);
    const TQuRef<KYxBody> body = part->GetBodies().at(0);
    Add({.shape = Shape::Box,
         .origin = {0.5, 0.5, 1},
         .dimensions = {L"1 cm", L"1 cm", L"1 cm"},
         .operation = KYxSolidFeature::EOperation::Cut,
         .target = body});
    AddBox({10, 0, 0}, 1, 1, 1);
    LookAlong({0, 0, -1}, {0, 1, 0});
    filter.Add(MakeCounted<VOxTypeFilterItem>(typeid(QIxFeatureSelection), 0u, true));

    EXPECT_THAT(Describe(PickAt({3, 2, 2})), ElementsAre("feature \"Box1\""));
    EXPECT_THAT(Describe(PickAt({1.52, 1, 2})), ElementsAre("feature \"Box2\"", "feature \"Box1\""));
    EXPECT_THAT(Describe(PickAt({10.5, 0.5, 1})), ElementsAre("feature \"Box3\""));
    EXPECT_THAT(Describe(PickAt({4, 1, 2}, 2)), ElementsAre("feature \"Box1\"")); // beside the face, near its edge
    const auto hole = PickAt({1.52, 1, 2})->GetFirst();
    EXPECT_EQ(static_cast<QIxFeatureSelection&>(*hole).BoundingBox(), BBox({0.5, 0.5, 1}, {1.5, 1.5, 2}));

    Accept<QIxEdgeFilter>();
    EXPECT_THAT(Describe(PickAt({4, 1, 2}, 2)), ElementsAre("edge \"E1.right|1.top\"", "edge \"E1.bottom|1.right\""));
}
