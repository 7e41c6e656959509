/*
 * Checks the text that the scene writer makes of transformed nodes and of an assembly whose places
 * look different. The first test needs only a group node with a matrix, the second a whole scene
 * made by bench commands.
 */
#include "DebugCommands/Model/SceneWriter.h"
#include "Bench.h"
#include "VOData/GroupNode.h"
#include "ZOSrv/DocUtil.h"
#include "ZOSrv/SceneDoc.h"

#include <gmock/gmock.h>
#include <numbers>

TEST(SceneWriter, TellsTheRotationOfWhatIsScaled)
{
    const TQuRef<VOxGroupNode> node(new VOxGroupNode);
    // The scaling by 2 must be taken out before the rotation is read. A half turn is a case of its
    // own: its matrix is symmetric, so the axis can't be had from the differences of opposite
    // elements.
    for (const double angle : {std::numbers::pi / 2, std::numbers::pi}) {
        PkGeMatrix3d turned, larger;
        turned.setToRotation(angle, PkGeVector3d::kZAxis);
        larger.setToScaling(2);
        node->SetMatrix(turned * larger);
        EXPECT_THAT(QVxSceneWriter({}).Write(*node),
                    testing::HasSubstr("rotation 0.000000 0.000000 1.000000 " + std::to_string(angle)));
    }
}

// What an assembly cuts off is missing in that place alone; those that look the same are written once.
TEST(SceneWriter, EachPlaceIsWrittenAsItIsSeen)
{
    Bench bench;
    // The carving begins at z = 1 and reaches only plate A, whose upper corner sinks from 2 to 1.
    // B and C stay whole and share one shape, hence two shapes for three places.
    bench.Play({"part", "box 0 0 0  4 3 2", "save plate.qpk", "assembly", "place plate.qpk 0 0 0 A",
                "place plate.qpk 20 0 0 B", "place plate.qpk 40 0 0 C", "carve -1 -1 1  5 4 3"});
    const std::string text = QVxSceneWriter({}).Write(*KAxDocUtil::GetActiveDocument()->GetSceneRoot());
    std::vector<std::string> shapes;
    for (size_t at = text.find("Shape {"); at != std::string::npos;) {
        const size_t next = text.find("Shape {", at + 1);
        // For the last shape next is npos, and substr then takes all that is left.
        shapes.push_back(text.substr(at, next - at));
        at = next;
    }
    ASSERT_EQ(shapes.size(), 2u);
    constexpr char kUpperCorner[] = "4.000000 3.000000 2.000000";
    EXPECT_THAT(shapes[0], testing::Not(testing::HasSubstr(kUpperCorner)));
    EXPECT_THAT(shapes[0], testing::HasSubstr("4.000000 3.000000 1.000000"));
    EXPECT_THAT(shapes[1], testing::HasSubstr(kUpperCorner));
}
