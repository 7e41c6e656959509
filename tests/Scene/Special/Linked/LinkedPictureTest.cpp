// Pictures of other programs in a part: shown, dragged by their handles, made transparent, deleted, saved.
#include "Bench.h"
#include "KU/SelectionSet.h"
#include "QvSrv/Linked/OleEntryRequests.h"
#include "QvSrv/Linked/OleImageRequests.h"
#include "VO/SceneView.h"
#include "Windows/Drawing/Image.h"
#include "Windows/System/Path.h"
#include "ZOSrv/Linked/LinkManager.h"
#include "ZOSrv/SceneDoc.h"
#include "ky/Component/Component.h"

using testing::HasSubstr;
using testing::Not;

namespace {
// Each test plays steps as a user would and reads the result from what the bench prints. The image
// is 20 by 10 pixels and is mostly shown 2 wide and 1 high, so its proportions are 2 to 1.
class LinkedPictures : public testing::Test
{
protected:
    LinkedPictures()
    {
        // A red square on white.
        Image logo(20, 10, 0xFFFFFFFF);
        // Only the left half is painted. With the upper left corner at x = 2 and a width of 2, red
        // reaches from 2 to 3 and white from 3 to 4.
        for (int y = 0; y < 10; ++y)
            for (int x = 0; x < 10; ++x)
                logo.At(x, y) = 0xFFFF0000;
        logo.WritePng(testing::TempDir() + "logo.png");
        // The box lies below z = 0, so a picture at z = 0 is in front of it in the top view.
        bench.Play({"part", "size 960 600", "box 0 0 -2  4 3 -1", "view top"});
    }

    // Looked up on each call, because tests close the document, open it again or make another one
    // active.
    ZOxSceneDoc& Document() const { return *bench.GetApplication().GetActiveDocument(); }
    // Places the image of the first entry with its upper left corner at the given point. It goes
    // through a change request and so becomes a step that can be undone.
    void Show(const PkGePoint3d& corner)
    {
        const auto request = MakeCounted<QVxInsertOleImageRequest>(Document().GetCntrItem(1), corner, 2, 1);
        ASSERT_TRUE(Document().ProcessChangeRequest(*request).IsOk());
    }

    std::vector<TQuRef<KYxPlacedPicture>> Pictures() const
    {
        return KYxComponent::Of(Document().GetTQuDb())->GetFollowers<KYxPlacedPicture>();
    }
    // To a pixel: the mouse can't do better.
    void ExpectPicture(const PkGePoint3d& corner, double width, double height)
    {
        const std::vector<TQuRef<KYxPlacedPicture>> pictures = Pictures();
        // Guards the access by index below. A failure leaves only this helper, and the test goes
        // on.
        ASSERT_EQ(pictures.size(), 1u);
        constexpr double kPixel = 0.015;
        EXPECT_LT(pictures[0]->GetUpperLeft().distanceTo(corner), kPixel) << bench.Print("pictures");
        EXPECT_NEAR(pictures[0]->GetWidth(), width, kPixel);
        EXPECT_NEAR(pictures[0]->GetHeight(), height, kPixel);
    }

    // Initialized before the body of the constructor runs, which already plays steps. It works in
    // the folder that logo.png is written to, so steps can name the file without a path.
    Bench bench{testing::TempDir()};
};
} // namespace

TEST_F(LinkedPictures, AreDraggedAndResized)
{
    bench.Play({"link logo.png 2 1"});
    EXPECT_THAT(bench.Print("browser"), HasSubstr("  Linked Files\n    logo.png\n"));
    Show({2, 1.5, 0});
    bench.Play({"click at 2.5 1.2 0"});
    EXPECT_THAT(bench.Print("selection"), HasSubstr("linked object \"logo.png\""));

    // The corner keeps the proportions.
    bench.Play({"drag at 3.98 0.52 0 to at 4.58 0.42 0"});
    // The mouse went 0.6 to the right but only 0.1 down. The width grows from 2 to 2.6 and the
    // height follows to 1.3, not to 1.1.
    ExpectPicture({2, 1.5, 0}, 2.6, 1.3);
    // Away from the edges the same gesture moves the picture: by -1 and 1, from 2, 1.5 to 1, 2.5.
    bench.Play({"drag at 3 1 0 to at 2 2 0"});
    ExpectPicture({1, 2.5, 0}, 2.6, 1.3);
    // Esc gives up the drag before the button is released, so nothing changes and no undo step is
    // left.
    bench.Play({"press at 2 2 0", "move at 3 2 0", "key Esc", "release"});
    ExpectPicture({1, 2.5, 0}, 2.6, 1.3);
    // An edge moves alone, never over the other one, and follows the mouse again when that comes back.
    bench.Play({"press at 3.58 1.85 0", "move at 2 2 0", "move at 0 2 0", "move at 1.2 2 0", "release at 2.98 1 0"});
    ExpectPicture({1, 2.5, 0}, 2, 1.3);
    // Three undos for the three drags that were completed.
    bench.Play({"undo", "undo", "undo"});
    ExpectPicture({2, 1.5, 0}, 2, 1);
}

TEST_F(LinkedPictures, BehindTheModelTakeNoPicks)
{
    bench.Play({"link logo.png 2 1"});
    Show({2, 1.5, -3});
    bench.Play({"click at 2.5 1.2 -1"});
    EXPECT_THAT(bench.Print("selection"), Not(HasSubstr("linked")));
    // Close to the upper left corner, where a handle would be if the picture were in front:
    // handles are covered by the model too.
    bench.Play({"click at 2.01 1.49 -1"});
    EXPECT_THAT(bench.Print("selection"), Not(HasSubstr("linked")));
}

TEST_F(LinkedPictures, LoseTheirBackground)
{
    bench.Play({"link logo.png 2 1"});
    Show({2, 1.5, 0});
    // Looks for the word only within the printed line of that button, as other buttons may be
    // ticked as well. A button that the dialog doesn't have counts as not ticked.
    const auto isTicked = [&](int button) {
        const std::string dialog = bench.Print("dialog"), name = "Button " + std::to_string(button);
        const size_t line = dialog.find(name);
        return line != std::string::npos &&
               dialog.substr(line, dialog.find('\n', line) - line).find("ticked") != std::string::npos;
    };
    EXPECT_THROW(bench.Play({"command ID_IMAGE_PROPERTIES"}), StepError) << "nothing is selected";
    // Answers are given before the step that asks for them, here the menu that the right click
    // opens.
    bench.Play({"answer Image Properties...", "rightclick at 2.5 1.2 0"});
    EXPECT_TRUE(isTicked(4836));
    EXPECT_THAT(bench.Print("dialog"), Not(HasSubstr("4839"))) << "the picture has no alpha channel";
    bench.Play({"push IDC_IMAGE_MASK_COLOR"});
    EXPECT_TRUE(isTicked(4837) && !isTicked(4836));
    bench.Play(
        {"answer Cancel", "push IDC_IMAGE_PICK_COLOR", "answer #FFFFFF", "push IDC_IMAGE_PICK_COLOR"}); // no change
    // Finding the same place from both ends means that the word isn't there twice: neither the
    // cancelled choice nor the choice of the same color has added a step.
    EXPECT_EQ(bench.Print("undo").find("Transparency"), bench.Print("undo").rfind("Transparency"));
    bench.Play({"answer #FF0000", "push IDC_IMAGE_PICK_COLOR"});
    // The mask color has red in its lowest byte, unlike the pixels of an image, where red is
    // 0xFFFF0000.
    EXPECT_EQ(Pictures()[0]->GetMaskColor(), 0xFFu);
    bench.Play({"undo"});
    EXPECT_EQ(bench.Print("dialog"), "") << "undo ends what is running";
    EXPECT_EQ(Pictures()[0]->GetMaskColor(), KYxPlacedPicture::kNoMaskColor);

    // Undo in another window of the document may take the picture away.
    bench.Play({"click at 2.5 1.2 0", "command ID_IMAGE_PROPERTIES"});
    EXPECT_TRUE(isTicked(4837));
    // The request goes past the bench's steps while the dialog is open, so the dialog loses its
    // picture without any input of its own.
    ASSERT_TRUE(Document()
                    .ProcessChangeRequest(*MakeCounted<QVxDeleteOleLinkEmbedEntryRequest>(Document().GetCntrItem(1)))
                    .IsOk());
    // Gives the dialog time to notice that the picture is gone and to close.
    bench.Play({"wait 10"});
    EXPECT_EQ(bench.Print("dialog"), "");
}

TEST_F(LinkedPictures, AreDeletedWithTheirEntryAndComeBack)
{
    bench.Play({"link logo.png 2 1"});
    Show({2, 1.5, 0});
    // Browser and pictures are compared together, because an entry and its picture have to go and
    // come back as one.
    const std::string before = bench.Print("pictures") + bench.Print("browser");
    bench.Play({"click at 2.5 1.2 0", "answer No", "key Delete"});
    EXPECT_EQ(bench.Print("pictures") + bench.Print("browser"), before);
    bench.Play({"answer Yes", "key Delete"});
    EXPECT_THAT(bench.Print("pictures") + bench.Print("browser") + bench.Print("selection"), Not(HasSubstr("logo")));
    bench.Play({"undo"});
    EXPECT_EQ(bench.Print("pictures") + bench.Print("browser"), before);
    // Undo takes away what is selected.
    bench.Play({"browse logo.png", "undo", "undo"});
    EXPECT_EQ(bench.Print("selection") + bench.Print("pictures"), "");
    bench.Play({"link logo.png 3 1", "undo", "redo", "browse logo.png"});
    EXPECT_EQ(bench.Print("pictures"), "link \"logo.png\" size 3 1\n");
}

TEST_F(LinkedPictures, AreSavedWithWhatTheyShow)
{
    bench.Play({"link logo.png 2 1"});
    Show({2, 1.5, 0});
    const std::string before = bench.Print("pictures");
    bench.Play({"save logo.qpk", "menu Close"});
    // Another size and color than the saved image, so the width tells which of the two is shown.
    Image(40, 20, 0xFF00FF00).WritePng(testing::TempDir() + "logo.png");
    bench.Play({"open logo.qpk"});
    EXPECT_EQ(Document().GetCntrItem(1)->GetImage().width, 40) << "the link follows its file";
    // Reading the changed file on opening must not count as an edit.
    EXPECT_FALSE(Document().IsModified());
    // This save puts the new image into the document, which is why the width is still 40 after the
    // file is removed.
    bench.Play({"save logo.qpk", "menu Close"});
    std::filesystem::remove(testing::TempDir() + "logo.png"); // the document still shows it
    bench.Play({"open logo.qpk", "view top", "click at 2.5 1.2 0"});
    EXPECT_EQ(bench.Print("pictures"), before);
    EXPECT_THAT(bench.Print("selection"), HasSubstr("logo.png"));
    EXPECT_EQ(Document().GetCntrItem(1)->GetImage().width, 40);
    // The entry keeps the full path even though no file is there any more.
    EXPECT_EQ(ToPath(Document().GetCntrItem(1)->GetDisplayName(true)), testing::TempDir() + "logo.png");
}

// The user has edited the file in its own program, and comes back.
TEST_F(LinkedPictures, FollowTheirFilesWhileTheyAreShown)
{
    bench.Play({"link logo.png 2 1"});
    Show({2, 1.5, 0});
    const std::string steps = bench.Print("undo");
    // This pixel is on the picture, so its color is that of the image at that place.
    const auto colorInView = [&] { return bench.GetApplication().GetView()->GetPicture().At(600, 360); };
    const uint32_t before = colorInView();
    Image(40, 20, 0xFF00FF00).WritePng(testing::TempDir() + "logo.png");
    bench.Play({"press at 2.5 1.2 0", "move at 3 1.2 0"});
    // The update comes in the middle of a drag. Giving up the drag afterwards must not bring the
    // old image back.
    ZOxLinkManager::UpdateAllLinks();
    bench.Play({"key Esc", "release"});
    EXPECT_NE(colorInView(), before);
    EXPECT_EQ(colorInView(), 0xFF00FF00);
    // Following the file is no step of the user's, so the undo list stays as it was.
    EXPECT_EQ(bench.Print("undo"), steps);
    // Takes the picture away and brings it back, which must show the new content and not that of
    // the time when it was placed.
    bench.Play({"undo", "redo"});
    EXPECT_EQ(colorInView(), 0xFF00FF00);
}

TEST_F(LinkedPictures, AreRenamedInTheBrowser)
{
    // The first browse selects the entry, the second one on the selected entry starts typing its
    // name.
    bench.Play({"link logo.png 2 1", "browse logo.png", "browse logo.png", "type badge", "key Enter"});
    EXPECT_EQ(bench.Print("pictures"), "link \"badge\" size 2 1\n");
    EXPECT_THAT(bench.Print("selection"), HasSubstr("badge"));
    // Undo takes the entry away whose name is being typed.
    bench.Play({"browse badge", "type emblem", "undo", "undo", "click at 2 1 -1", "redo"});
    EXPECT_THAT(bench.Print("browser"), HasSubstr("Linked Files\n    logo.png\n"));
}

TEST_F(LinkedPictures, AreOpenedByADoubleClickInTheBrowser)
{
    bench.Play({"link logo.png 2 1", "browse double logo.png"});
    EXPECT_THAT(bench.Print("opened"), HasSubstr("logo.png"));
    // What was embedded has no file, so it gets one.
    bench.Play({"undo", "embed logo.png 2 1", "browse double logo.png"});
    EXPECT_THAT(bench.Print("opened"), HasSubstr("logo.png"));
}

TEST_F(LinkedPictures, AreSelectedAgainByTheirTarget)
{
    // Makes a new selection from the target of the current one and compares them in both
    // directions, as either class could decide differently. Something has to be selected, since
    // the first one is used without a check.
    const auto find = [&] {
        const auto selected = DynamicCast<ZOxSelection>(Document().GetPreSelectionSet()->GetFirst());
        const auto again = DynamicCast<ZOxSelection>(JAxSelection::Generate(selected->Target()));
        return again && again->IsThere() && again->IsEqual(selected) && selected->IsEqual(again);
    };
    bench.Play({"link logo.png 2 1", "browse logo.png"});
    EXPECT_TRUE(find()) << "without a picture";
    Show({2, 1.5, 0});
    // The entry is still selected from the browser, but now it has a picture.
    EXPECT_TRUE(find());
    bench.Play({"click at 2.5 1.2 0"});
    EXPECT_TRUE(find());
}

TEST_F(LinkedPictures, OfAComponentAreMovedInItsPlaceOnly)
{
    bench.Play({"link logo.png 2 1"});
    Show({2, 1.5, 0});
    // B stands 10 further along x, so 12.5 hits its picture at the place that is 2.5 in the part.
    // In the assembly such a hit selects the component.
    bench.Play({"save plate.qpk", "assembly", "place plate.qpk 0 0 0 A", "place plate.qpk 10 0 0 B", "view top",
                "click at 12.5 1.2 0"});
    EXPECT_EQ(bench.Print("selection"), "component \"B\"\n");
    bench.Play({"edit in place A", "click at 12.5 1.2 0"});
    EXPECT_EQ(bench.Print("selection"), "") << "another place of the same part";
    bench.Play({"drag at 2.5 1.2 0 to at 2.5 2.2 0"});
    // Moved up by 1, from 1.5 to 2.5. The mouse only comes within a pixel of that, hence 2.49 and
    // some more digits.
    EXPECT_THAT(bench.Print("pictures"), HasSubstr("at 2 2.49"));
    bench.Play({"answer Yes", "key Delete"});
    EXPECT_EQ(bench.Print("pictures"), "");
    // One undo for the deletion and one for the move.
    bench.Play({"undo", "undo"});
    EXPECT_THAT(bench.Print("pictures"), HasSubstr("at 2 1.5 0"));
}
