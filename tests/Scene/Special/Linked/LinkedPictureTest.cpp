// Pictures of other programs in a part: shown, dragged by their handles, made transparent, deleted, saved.
#include "Bench.h"
#include "QvSrv/Linked/OleImageRequests.h"
#include "Windows/Image.h"
#include "Windows/Question.h"
#include "ZOSrv/SceneDoc.h"

using testing::HasSubstr;
using testing::Not;

namespace {
class LinkedPictures : public testing::Test
{
protected:
    LinkedPictures()
    {
        // A red square on white.
        Image logo(20, 10, 0xFFFFFFFF);
        for (int y = 0; y < 10; ++y)
            for (int x = 0; x < 10; ++x)
                logo.At(x, y) = 0xFFFF0000;
        logo.WritePng(testing::TempDir() + "logo.png");
        bench.Play({"part", "size 960 600", "box 0 0 -2  4 3 -1", "view top"});
    }

    ZOxSceneDoc& Document() const { return *bench.GetApplication().GetActiveDocument(); }
    void Show(const PkGePoint3d& corner)
    {
        const auto request = MakeCounted<QVxInsertOleImageRequest>(Document().GetCntrItem(1), corner, 2, 1);
        ASSERT_TRUE(Document().ProcessChangeRequest(*request).IsOk());
    }

    Bench bench{testing::TempDir()};
};
} // namespace

TEST_F(LinkedPictures, AreDraggedAndResized)
{
    bench.Play({"link logo.png 2 1"});
    Show({2, 1.5, 0});
    EXPECT_THAT(bench.Print("browser"), HasSubstr("Linked Files\n"));
    bench.Play({"click at 2.5 1.2 0"});
    EXPECT_THAT(bench.Print("selection"), HasSubstr("linked object \"logo.png\""));
    for (double x : {3.99, 3.98, 3.97, 3.95, 3.9}) {
        bench.Play({"move at " + std::to_string(x) + " 0.52 0"});
        std::cout << x << bench.Print("status") << bench.Print("preview");
    }
    bench.Play({"picture selected.png", "drag at 3.98 0.52 0 to at 4.58 0.42 0"});
    EXPECT_THAT(bench.Print("pictures"), HasSubstr("at 2 1.5 0 width 2.6 height 1.3"));
    bench.Play({"drag at 3 1 0 to at 2 2 0"});
    EXPECT_THAT(bench.Print("pictures"), HasSubstr("at 1 2.5 0 width 2.6 height 1.3"));
    bench.Play({"press at 2 2 0", "move at 3 2 0", "picture dragged.png", "key Esc", "release"});
    EXPECT_THAT(bench.Print("pictures"), HasSubstr("at 1 2.5 0 width 2.6 height 1.3"));
    bench.Play({"undo", "undo"});
    EXPECT_THAT(bench.Print("pictures"), HasSubstr("at 2 1.5 0 width 2 height 1"));
    std::cout << bench.Print("undo") << bench.Print("browser") << bench.Print("model");
}

TEST_F(LinkedPictures, BehindTheModelTakeNoPicks)
{
    bench.Play({"link logo.png 2 1"});
    Show({2, 1.5, -3});
    bench.Play({"click at 2.5 1.2 -1"});
    EXPECT_THAT(bench.Print("selection"), Not(HasSubstr("linked")));
}
