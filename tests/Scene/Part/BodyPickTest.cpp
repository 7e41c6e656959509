#include "PartScene.h"
#include "Scene/Part/EdgeFilter.h"
#include "Scene/Part/FaceFilter.h"
#include "Scene/Part/LoopFilter.h"
#include "Scene/Part/VertexFilter.h"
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
