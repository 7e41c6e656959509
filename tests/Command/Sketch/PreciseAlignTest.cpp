// The steps that place the triad of typed points by geometry, in space.
#include "Bench.h"
#include "Command/Input/Points/PreciseInputMiniToolbar.h"
#include "Command/Sketch/PreciseAlignAxisTool.h"
#include "Command/Sketch/PreciseAlignToPlaneTool.h"
#include "QvVoObjects/Part/PartNode.h"
#include "VOData/DataUtil.h"
#include "ZOSrv/DocUtil.h"
#include "ZOSrv/SceneDoc.h"
#include "ZOUI/Command/DocCmd.h"
#include "ZOUI/Command/SceneDocUI.h"
#include "ZOUI/Command/TargetStateResolver.h"

namespace {
using T = WAxTriadTypes;

class StepCmd : public ZOxDocStateCmd
{
public:
    StepCmd(ZOxSceneDoc* document, ZOxState* step) : ZOxDocStateCmd(document, true), m_resolver(step) {}

    YUxTargetResolver* GetResolver() override { return &m_resolver; }

private:
    ZOxTargetStateResolver m_resolver;
};

class PreciseAlignTest : public testing::Test
{
protected:
    PreciseAlignTest() { bench.Play({"part", "size 500 400", "box 0 0 0  4 3 2", "view iso"}); }

    // Runs a step in which the user does that; whether it ended.
    bool Run(ZOxState& step, const std::vector<std::string>& input)
    {
        ZOxSceneDoc* document = KAxDocUtil::GetActiveDocument();
        StepCmd command(document, &step);
        command.Execute();
        bench.Play(input);
        const bool hasEnded = !command.IsActive();
        document->UI()->TerminateDynamicContexts();
        return hasEnded;
    }

    Bench bench;
};

TEST_F(PreciseAlignTest, AxisTurnsAlongThePickedDirection)
{
    const double kSin = 1 / std::sqrt(5), kCos = 2 * kSin;
    const struct
    {
        T::EAxisType axis;
        const char* click;
        PkGeVector3d x, y, z;
        bool turns = true;
    } cases[] = {
        {T::XAxis, "click at 4 1.5 2", {0, 1, 0}, {-1, 0, 0}, {0, 0, 1}},           // an edge along Y
        {T::XAxis, "click at 2 3 2", {}, {}, {}, false},                            // one along X
        {T::YAxis, "click at 2 1.5 2", {1, 0, 0}, {0, 0, 1}, {0, -1, 0}},           // the normal of the upper face
        {T::ZAxis, "click at 4 0 2", {kSin, 0, -kCos}, {0, 1, 0}, {kCos, 0, kSin}}, // the way to a corner
    };
    for (const auto& each : cases) {
        SCOPED_TRACE(each.click);
        QVxPreciseAlignAxisTool tool({}, each.axis);
        EXPECT_TRUE(Run(tool, {each.click}));
        PkGeMatrix3d aligned;
        ASSERT_EQ(tool.PreciseAlignAxis({}, aligned), each.turns);
        if (!each.turns) {
            EXPECT_TRUE(aligned.isEqualTo({}));
            continue;
        }
        PkGePoint3d origin;
        PkGeVector3d x, y, z;
        aligned.getCoordSystem(origin, x, y, z);
        EXPECT_NEAR(x.crossProduct(y).dotProduct(z), 1, 1e-9);
        for (const auto& [got, wanted] : {std::pair(x, each.x), {y, each.y}, {z, each.z}})
            EXPECT_TRUE(got.isEqualTo(wanted)) << got.x << ' ' << got.y << ' ' << got.z;
    }
}

TEST_F(PreciseAlignTest, PointsStayInThePickedPlane)
{
    ZOxSceneDoc* document = KAxDocUtil::GetActiveDocument();
    const auto part = VOxDataUtil::GetSceneTagMap().GetScene<QVxComponentNode>(KYxComponent::Of(document->GetTQuDb()));
    QVxPreciseInputMiniToolbar input;
    input.Create(document, document, part, QVxPreciseInputMiniToolbar::GetDefaultPosition());
    QVxPreciseAlignToPlaneTool tool(input);
    EXPECT_FALSE(Run(tool, {"click 20 380"}));
    EXPECT_FALSE(input.IsAligned());
    EXPECT_TRUE(Run(tool, {"click at 4 1.5 1"}));
    EXPECT_TRUE(input.IsAligned());
    EXPECT_TRUE((input.GetNetXForm() * PkGeVector3d::kZAxis).isEqualTo(PkGeVector3d::kXAxis));
    EXPECT_NEAR(input.GetRelativeOrigin().x, 4, 1e-9);
}
} // namespace
