/*
 * Plays scripted user sessions on files in temporary folders and checks the commands that deal
 * with a document's file: copying its path, showing it in the shell, Save As when the chosen name
 * gets taken, and resolving a lost reference. A test builds its models through a Bench, and an
 * "answer" step has to come before the command that asks the question. Results are read back from
 * the clipboard, the recorded shell requests and questions, and the text that the bench prints. A
 * colleague on the same folder is played by a callback that copies a file into place while the
 * command is under way.
 */
#include "Bench.h"
#include "KU/SelectionSet.h"
#include "MFC/Menu.h"
#include "Windows/Question.h"
#include "Windows/System/Clipboard.h"
#include "Windows/System/Shell.h"
#include "ZOSrv/AppEvent.h"
#include "ZOSrv/DocumentPart.h"
#include "ZOSrv/SceneDoc.h"
#include "ZOUI/Command/SceneDocUI.h"
#include "ZOUI/MenuContext.h"

namespace {

TEST(FileCommands, LeadToTheFileOfWhatIsSelected)
{
    const std::filesystem::path folder = std::filesystem::path(testing::TempDir()) / "my files";
    std::filesystem::create_directories(folder);
    Bench bench(folder);
    bench.Play({"part", "box 0 0 0  4 3 1", "save plate.qpk", "close", "assembly", "place plate.qpk 0 0 0 A",
                "place plate.qpk 9 0 0 B"});
    const auto isOffered = [&] { // also when two commands add the same
        ZOxSceneDoc* document = bench.GetApplication().GetActiveDocument();
        CMenu menu;
        menu.CreatePopupMenu();
        ZOxMenuContext context(nullptr, {}, &menu);
        ZOxCtxMenuExtender extender(&context, document->GetPreSelectionSet());
        // Both rounds fill one menu through one extender. If repeats weren't dropped, a single
        // selected component would give 4 entries instead of the 2 expected below. The qualified
        // call goes past any override of OnCmdMsg, straight to the routing of CCmdTarget.
        for (int i = 0; i < 2; ++i)
            document->UI()->FindCommand(31536)->CCmdTarget::OnCmdMsg(ZOX_MENU_FILE, 0xFFFF, &extender, nullptr);
        return menu.GetMenuItemCount();
    };
    // The dash marks the clipboard first: if it is still there afterwards, the command has copied
    // nothing.
    const auto copied = [&] {
        SetClipboardText(L"-");
        bench.Play({"command ID_COPY_FILE_PATH"});
        return GetClipboardText();
    };

    bench.Play({"browse A"});
    EXPECT_EQ(isOffered(), 2);
    EXPECT_EQ(copied(), L'"' + (folder / "plate.qpk").wstring() + L'"');
    // Drops requests recorded so far, so that the comparison below sees just the one from the next
    // command.
    TakeShellRequests();
    bench.Play({"command ID_OPEN_FILE_LOCATION"});
    EXPECT_EQ(TakeShellRequests(), std::vector({ShellRequest{L"select", {folder / "plate.qpk"}}}));

    // Ctrl adds B to A. Two selected components offer nothing, even though both come from
    // plate.qpk.
    bench.Play({"browse ctrl B"});
    EXPECT_EQ(isOffered(), 0);
    EXPECT_EQ(copied(), L"-");
    bench.Play({"browse Document2"});
    EXPECT_EQ(isOffered(), 0) << "the assembly has no file yet";
    bench.Play({"save frame.qmb", "browse frame"});
    EXPECT_EQ(copied(), L'"' + (folder / "frame.qmb").wstring() + L'"');

    // A lost file: where it should be.
    bench.Play({"close", "rename plate.qpk base.qpk", "open frame.qmb", "browse A"});
    EXPECT_EQ(copied(), L'"' + (folder / "plate.qpk").wstring() + L'"');
}

// Two people give new documents the same name at once: the second one is asked.
TEST(FileCommands, SaveOverNothingThatSomebodyElseHasJustSaved)
{
    const std::filesystem::path folder = std::filesystem::path(testing::TempDir()) / "one name";
    std::filesystem::remove_all(folder);
    std::filesystem::create_directories(folder);
    Bench bench(folder);
    bench.Play({"part", "sphere 0 0 0 1", "save theirs.qpk", "close", "part", "box 0 0 0  4 3 1"});
    // The copy is made on the notice before the save, when the name has been chosen already but
    // the document isn't written yet. Without skip_existing, copy_file would throw if a further
    // notice came while plate.qpk is there.
    TQuFunctionalObjectObserver colleague([&](TQuEvent& event) {
        if (event.GetCode() == ZOxAppEvent::DocumentSaved)
            std::filesystem::copy_file(folder / "theirs.qpk", folder / "plate.qpk",
                                       std::filesystem::copy_options::skip_existing);
        return false;
    });
    // Must come after theirs.qpk has been saved above, or the observer would try to copy a file
    // that doesn't exist yet.
    TQuNotifier::NotifyOnEventTo(KAxApp::Get(), colleague, kBeforeChange);
    // Frees the name first, so that the second answer goes to the question about the file that has
    // just appeared. The title tells whether the document took the new name, and the reopened
    // plate.qpk tells whose model is in it. Closing it makes the unsaved document active again for
    // the next call.
    const auto saveAs = [&](const std::string& answer) {
        std::filesystem::remove(folder / "plate.qpk");
        bench.Play({"answer new plate.qpk", "answer " + answer, "menu Save As..."});
        return bench.Show({"print title", "open plate.qpk", "print model", "close"});
    };
    // After No the document keeps its old title and the file holds the colleague's sphere. The
    // same document can therefore try again with Yes, which puts the box there.
    EXPECT_THAT(saveAs("No"), testing::AllOf(testing::StartsWith("Document"), testing::HasSubstr("Sphere1")));
    EXPECT_THAT(saveAs("Yes"), testing::AllOf(testing::StartsWith("plate"), testing::HasSubstr("Box1")));
}

// Nor over what appears while he is asked something else.
TEST(FileCommands, SaveOverNothingThatSomebodyElseSavesMeanwhile)
{
    const std::filesystem::path folder = std::filesystem::path(testing::TempDir()) / "one question";
    // An other.qmb from an earlier run would be there from the start, but it has to appear during
    // the command.
    std::filesystem::remove_all(folder);
    std::filesystem::create_directories(folder);
    Bench bench(folder);
    bench.Play({"part", "box 0 0 0  4 3 1", "save plate.qpk", "assembly", "place plate.qpk 0 0 0 A", "save theirs.qmb",
                "save frame.qmb", "edit in place A", "box 0 0 0  1 1 9", "end edit"});
    // The first round's copy isn't removed, so without skip_existing the second round would throw
    // here.
    const ZOxDocumentPart colleague({}, {}, {}, [&](const std::vector<ZOxSceneDoc*>&) {
        std::filesystem::copy_file(folder / "theirs.qmb", folder / "other.qmb",
                                   std::filesystem::copy_options::skip_existing);
        return true;
    });
    // The box added in place has changed the component, which brings a question of its own between
    // the choice of the name and the one about replacing other.qmb. Whatever is said about the
    // components, the last No leaves the document with its old name.
    for (const std::string withComponents : {"No", "Yes"}) {
        bench.Play({"answer new other.qmb", "answer " + withComponents, "answer No", "menu Save As..."});
        EXPECT_EQ(bench.Show({"print title"}), "frame\n") << withComponents;
    }
}

TEST(ResolveFile, IsOfferedWhereSomethingIsLost)
{
    const std::filesystem::path folder = std::filesystem::path(testing::TempDir()) / "lost";
    std::filesystem::create_directories(folder);
    Bench bench(folder);
    bench.Play({"part", "box 0 0 0  4 3 1", "save plate.qpk", "close", "assembly", "place plate.qpk 0 0 0 A",
                "save frame.qmb"});
    // The context menu is recorded as a question whose choices are its entries, and Cancel closes
    // it. Comparing with 1 also catches an entry that is offered twice.
    const auto isOffered = [&](const std::string& entry) {
        TakeQuestions();
        bench.Play({"answer Cancel", "browse right " + entry});
        return std::ranges::count(TakeQuestions().back().choices, L"Resolve File...") == 1;
    };
    EXPECT_FALSE(isOffered("frame"));
    bench.Play({"command ID_TO_LIGHTWEIGHT_MODE"});
    EXPECT_FALSE(isOffered("frame")) << "a lightweight assembly hasn't loaded its files";
    bench.Play({"close", "rename plate.qpk base.qpk", "open frame.qmb"});
    EXPECT_TRUE(isOffered("frame"));
    EXPECT_FALSE(isOffered("A")) << "only where everything can be found that the document needs";

    // The click into the empty view clears the selection. Esc must also take away the selection
    // set that the command has made.
    bench.Play({"click 5 5", "command ID_RESOLVE_FILE", "key Esc"});
    EXPECT_EQ(bench.Print("set QVxResolveFileSelectionSet"), "no such set\n");

    // Started without a selection, the command waits for the document's entry.
    bench.Play({"click 5 5", "command ID_RESOLVE_FILE"});
    EXPECT_EQ(bench.Print("status"), "Select the document in the model browser\n");
    // The picture is a byte for byte copy of a good part, so it is the name that gets it refused,
    // not the content.
    std::filesystem::copy_file(folder / "base.qpk", folder / "base.png",
                               std::filesystem::copy_options::overwrite_existing);
    // Emptied so that the index below counts from this command: 0 is the first choice of a file, 1
    // the message about base.png, 2 the second choice.
    TakeQuestions();
    bench.Play({"answer file base.png", "answer OK", "answer file base.qpk", "browse frame"});
    EXPECT_THAT(TakeQuestions().at(1).text, testing::HasSubstr(L"base.png holds neither a part nor an assembly"));
    EXPECT_FALSE(isOffered("frame"));
    EXPECT_THROW(bench.Play({"command ID_RESOLVE_FILE"}), StepError) << "nothing is lost any more";

    // In an assembly above it, while it is edited there.
    bench.Play({"undo", "assembly", "place frame.qmb 0 0 0 Frame"});
    EXPECT_FALSE(isOffered("Frame"));
    bench.Play({"edit in place Frame"});
    EXPECT_TRUE(isOffered("Frame"));
}

} // namespace
