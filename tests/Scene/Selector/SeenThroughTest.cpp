// A face hides what lies behind it only as long as nobody can see through it.
#include "Bench.h"
#include "KU/TavrineUtil.h"
#include "QvSrv/Style/TavrineStyleRequests.h"
#include "ZOSrv/DocUtil.h"
#include "ZOSrv/SceneDoc.h"

#include <gtest/gtest.h>

TEST(TransparentFace, LetsTheNoteBehindItBeTaken)
{
    Bench bench;
    // The note lies at z = 2 and the view looks from below, so the bottom face at z = 0 comes
    // before it under the cursor.
    bench.Play({"part", "size 960 600", "box 0 0 0  8 5 2", "annotate dimension Width 0 0 2  8 0 2 at 6 0.5 2",
                "view bottom", "move at 6 0.5 2"});
    EXPECT_EQ(bench.Print("preview"), "face \"F8.bottom\"\n");
    // The appearance has to exist before the painting step below can call it by its name.
    ASSERT_TRUE(KAxDocUtil::GetActiveServerDocument()
                    ->ProcessChangeRequest(*MakeCounted<QVxCreateTavrineStyleReq>(
                        KUxStylesManager::c_RenderingCollection, L"",
                        KUxTavrineUtil::MakeAppearance(L"Pane", {0.7f, 0.9f, 0.9f, 0.3f})))
                    .IsOk());
    // The cursor goes to 2 2 2 and back, so that the second look at 6 0.5 2 is a new move made
    // after the painting.
    bench.Play({"paint face F8.bottom Pane", "move at 2 2 2", "move at 6 0.5 2"});
    EXPECT_EQ(bench.Print("preview"), "annotation \"Width\"\n");
    // No note lies at this point, so the face is taken although it can be seen through.
    bench.Play({"move at 2 2 2"});
    EXPECT_EQ(bench.Print("preview"), "face \"F8.bottom\"\n") << "a click on the pane means the pane";
}
