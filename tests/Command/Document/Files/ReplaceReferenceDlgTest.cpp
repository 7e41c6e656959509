/*
 * Drives the dialog that gives an assembly or a derived part other files to refer to, then checks
 * the references, the printed model and the undo list. The fixture saves a family of files in a
 * fresh folder and leaves frame.qmb open. Choose scripts one run of the dialog and returns what
 * Describe finds in the active document, so that a test can compare one string. Rows count from 1,
 * and an answer has to be queued before the push that raises its question.
 */
#include "Bench.h"
#include "Command/Document/Files/ReplaceModelReferenceDialog.h"
#include "Windows/Question.h"
#include "Windows/System/Path.h"
#include "ZOSrv/App.h"
#include "ZOSrv/DocManager.h"
#include "ZOSrv/SceneDoc.h"
#include "ZOSrv/Util.h"
#include "ZOUI/Util.h"

namespace {

// An assembly of two parts and a smaller assembly; another one shows it all.
class ReplaceReferenceDlg : public testing::Test
{
protected:
    ReplaceReferenceDlg()
    {
        std::filesystem::remove_all(folder);
        std::filesystem::create_directories(folder);
        // Files are saved before others place them: the parts and small.qmb before frame.qmb, and
        // that before top.qmb. Since top.qmb is closed again, a test can tell whether the dialog
        // has left it open.
        bench.Play({"part",
                    "box 0 0 0  4 3 1",
                    "save plate.qpk",
                    "close",
                    "part",
                    "box 0 0 0  2 2 2",
                    "save cube.qpk",
                    "close",
                    "assembly",
                    "save small.qmb",
                    "close",
                    "assembly",
                    "place plate.qpk 0 0 0 A",
                    "place cube.qpk 9 0 0 B",
                    "place small.qmb 0 0 0 C",
                    "save frame.qmb",
                    "close",
                    "assembly",
                    "place frame.qmb 0 0 0 Frame",
                    "save top.qmb",
                    "close",
                    "open frame.qmb"});
    }

    // Chooses files for rows of the dialog, and answers what the components are afterwards.
    std::string Choose(const std::vector<std::pair<int, std::string>>& choices, const std::string& button = "1")
    {
        // For {1, "cube.qpk"} the steps are: click column 3 of row 1, queue the answer, push the
        // button that opens the file dialog. The row has to be selected first, as the button works
        // on the selected one.
        std::vector<std::string> steps{"command ID_REPLACE_REFERENCES"};
        for (const auto& [row, file] : choices) {
            steps.push_back("click cell IDC_REFERENCE_LIST " + std::to_string(row) + " 3");
            steps.push_back(file == "Cancel" ? "answer Cancel" : "answer file " + file);
            steps.push_back("push IDC_REFERENCE_EXPLORE");
        }
        // "1" is IDOK and "2" is IDCANCEL.
        steps.push_back("push " + button);
        bench.Play(steps);
        return Describe();
    }

    // Gives the names without extension, in the order of the references, with a blank between
    // them: "plate cube small" for the assembly as it is built above.
    std::string Describe() const
    {
        std::string names;
        const ZOxSceneDoc* document = bench.GetApplication().GetActiveDocument();
        for (const YAZxReference& reference : KAxUtil::GetDocManager()->GetReferences(*document))
            names += (names.empty() ? "" : " ") + ToPath(reference.path).stem().string();
        return names;
    }

    bool IsOpen(const char* name) const
    {
        return KAxUtil::GetDocManager()->FindDocument(FromPath(folder / name)) != nullptr;
    }

    // Has to stand before bench, which is initialised from it; members are initialised in the
    // order of their declaration.
    const std::filesystem::path folder = std::filesystem::path(testing::TempDir()) / "references";
    Bench bench{folder};
};

TEST_F(ReplaceReferenceDlg, ReplacesAllAtTheSameTime)
{
    // One replacement after the other would go wrong here: plate becomes cube, then both cubes
    // become plate, and the result is "plate plate small". Both must be looked up before either is
    // changed.
    EXPECT_EQ(Choose({{1, "cube.qpk"}, {2, "plate.qpk"}}), "cube plate small");
    bench.Play({"edit in place A"});
    EXPECT_THAT(bench.Print("model"), testing::HasSubstr("to 2 2 2"));
    bench.Play({"end edit", "undo"});
    EXPECT_EQ(Describe(), "plate cube small");
    // A single undo has brought both files back, so the exchange is one step and nothing remains
    // to be undone.
    EXPECT_EQ(bench.Print("undo"), "");
}

TEST_F(ReplaceReferenceDlg, ChangesNothingWithoutAFileThatFits)
{
    const std::string before = Describe();
    EXPECT_EQ(Choose({{1, "Cancel"}}), before);
    EXPECT_EQ(Choose({{1, "plate.qpk"}}), before) << "the same";
    EXPECT_EQ(Choose({{1, "small.qmb"}}), before) << "an assembly for a part";
    // Choose can't be used here, because the message needs an OK of its own after the file. As
    // top.qmb places frame.qmb, taking it would make the assembly contain itself.
    bench.Play({"command ID_REPLACE_REFERENCES", "click cell IDC_REFERENCE_LIST 3 3", "answer file top.qmb",
                "answer OK", "push IDC_REFERENCE_EXPLORE", "push IDOK"});
    EXPECT_THAT(TakeQuestions().back().text, testing::HasSubstr(L"top is the document, or needs it"));
    EXPECT_EQ(Describe(), before);
    // Finding out what top.qmb needs must not leave it open.
    EXPECT_FALSE(IsOpen("top.qmb"));
    EXPECT_EQ(Choose({{1, "cube.qpk"}}, "2"), before) << "the dialog was cancelled";
    EXPECT_EQ(bench.Print("undo"), "");
}

TEST_F(ReplaceReferenceDlg, TellsThatAConstraintHasNoFacesAnyMore)
{
    bench.Play({"part", "cylinder 0 0 0 1 2", "save rod.qpk", "close", "mate A top to B bottom 1 cm"});
    const std::string before = bench.Print("model");
    // The file is accepted when it is chosen; the message comes with the push of IDOK, so its
    // answer is queued just before that.
    bench.Play({"command ID_REPLACE_REFERENCES", "click cell IDC_REFERENCE_LIST 2 3", "answer file rod.qpk",
                "push IDC_REFERENCE_EXPLORE", "answer OK", "push IDOK"});
    EXPECT_THAT(TakeQuestions().back().text, testing::HasSubstr(L"Mate:1 doesn't find its faces"));
    EXPECT_EQ(bench.Print("model"), before) << "the components stay where they are";
    Choose({{2, "cube.qpk"}});
    // The top of plate.qpk is at height 1, so a distance of 3 cm puts the bottom of B at 4. That
    // the component moves shows that the constraint has found its faces on the cube again.
    bench.Play({"text QVxEditParameter d0 \"3 cm\""});
    EXPECT_THAT(bench.Print("model"), testing::HasSubstr("component \"B\" origin 9 0 4")) << "it holds again";
}

TEST_F(ReplaceReferenceDlg, KeepsTheModelStatesOfALostFile)
{
    bench.Play({"part", "model state Short", "save bar.qpk", "close", "assembly", "place bar.qpk 0 0 0 A",
                "place bar.qpk<Short> 9 0 0 B", "save row.qmb", "close", "rename bar.qpk rod.qpk", "open row.qmb"});
    // Both components come from bar.qpk, so one row stands for the two and one choice replaces
    // both. B must keep its state "Short", which the renamed file still has.
    EXPECT_EQ(Choose({{1, "rod.qpk"}}), "rod rod");
    EXPECT_EQ(bench.Print("model"), "component \"A\" origin 0 0 0\ncomponent \"B\" origin 9 0 0 state \"Short\"\n");
}

TEST_F(ReplaceReferenceDlg, WorksWithoutTheMouse)
{
    // Down twice leads to row 2 and Shift+Tab back to the button that Space pushes. Enter then
    // confirms, and the cube has become a plate.
    bench.Play({"command ID_REPLACE_REFERENCES", "key Down", "key Down", "key shift Tab", "answer file plate.qpk",
                "key Space", "key Enter"});
    EXPECT_EQ(Describe(), "plate plate small");
}

// A derived part takes over the body of its new source, which has another number there.
TEST_F(ReplaceReferenceDlg, GivesDerivedPartsAnotherSource)
{
    bench.Play({"part", "cylinder 0 0 0 1 2", "save rod.qpk", "close", "part", "derive plate.qpk", "save child.qpk",
                "assembly", "place child.qpk 0 0 0 Child", "edit in place Child"});
    // The command works on child.qpk, the document that is being edited in place. The new size is
    // that of the cylinder, with radius 1 and height 2; the old one was that of the plate.
    Choose({{1, "rod.qpk"}});
    EXPECT_THAT(bench.Print("model"), testing::HasSubstr("from -1 -1 0 to 1 1 2"));
    bench.Play({"end edit", "undo", "edit in place Child"});
    EXPECT_THAT(bench.Print("model"), testing::HasSubstr("from 0 0 0 to 4 3 1"));

    // The grandchild derives from the child, so it would close a circle as the child's source.
    // Renaming plate.qpk gives the command something to resolve.
    bench.Play({"part", "derive child.qpk", "save grandchild.qpk", "close", "rename plate.qpk lost.qpk"});
    ZOxUtil::GetApp()->OpenDocumentFile(FromPath(folder / "child.qpk"));
    // The refused file brings a message and then the file dialog again, which is why Cancel
    // follows OK.
    bench.Play({"browse child", "answer file grandchild.qpk", "answer OK", "answer Cancel", "command ID_RESOLVE_FILE"});
    EXPECT_EQ(Describe(), "plate") << "a part that needs this one can't be its source";
}

TEST_F(ReplaceReferenceDlg, LeavesOutWhatOnlyMakesModelStates)
{
    // The part is loaded along with frame.qmb. Its active representation becomes a factory of
    // model states, which takes cube.qpk out of the list, while plate.qpk is placed a second time
    // as D.
    ZOxSceneDoc& cube = *KAxUtil::GetDocManager()->FindDocument(FromPath(folder / "cube.qpk"));
    cube.SetYAZxRep(cube.GetYAZxRep()->Document()->AddRep(L"Factory", YAZxRep::ModelStateFactory));
    bench.Play({"place plate.qpk 0 9 0 D"});
    QVxModelReferenceMap references;
    QVxReplaceModelReferenceDialog::GetTopLevelModelReference(*bench.GetApplication().GetActiveDocument(), references);
    std::vector<std::string> files;
    for (const auto& [key, path] : references)
        files.push_back(ToPath(path).filename().string());
    EXPECT_THAT(files, testing::ElementsAre("plate.qpk", "small.qmb")) << "each once";
}

} // namespace
