#include "DebugCommands/Model/SceneWriter.h"
#include "VOData/GroupNode.h"

#include <gmock/gmock.h>
#include <numbers>

TEST(SceneWriter, TellsTheRotationOfWhatIsScaled)
{
    const TQuRef<VOxGroupNode> node(new VOxGroupNode);
    for (const double angle : {std::numbers::pi / 2, std::numbers::pi}) {
        PkGeMatrix3d turned, larger;
        turned.setToRotation(angle, PkGeVector3d::kZAxis);
        larger.setToScaling(2);
        node->SetMatrix(turned * larger);
        EXPECT_THAT(QVxSceneWriter({}).Write(*node),
                    testing::HasSubstr("rotation 0.000000 0.000000 1.000000 " + std::to_string(angle)));
    }
}
