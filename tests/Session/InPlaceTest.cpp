// What is done to a part that is edited in its assembly comes to the same as in the part's own window.
#include "Bench.h"

#include <filesystem>

namespace {
// One case of the test: steps that are played alike in the part's own window and in an assembly.
struct Work
{
    // Also the last part of the test's name, so it has to be unique and of letters and digits
    // only.
    const char* name;
    std::vector<std::string> steps; // on a plate of 4 x 3 x 2, seen from above
};

// GoogleTest finds this by the namespace of Work and shows the name for a parameter instead of its
// bytes.
void PrintTo(const Work& work, std::ostream* output)
{
    *output << work.name;
}

// Play runs the steps of the current Work after a given opening and returns four models, which the
// test compares between openings.
class InPlaceTest : public testing::TestWithParam<Work>
{
protected:
    // The model before and after the steps, after an undo and after a redo.
    static std::vector<std::string> Play(const std::vector<std::string>& opening)
    {
        Bench bench(std::filesystem::temp_directory_path());
        // The plate comes last, so that it is the document at work when the opening is empty. The
        // other part is there for the steps that import or derive it.
        bench.Play({"part", "box 0 0 0  1 1 1", "save other.qpk", "part", "box 0 0 0  4 3 2", "save plate.qpk"});
        bench.Play(opening);
        bench.Play({"view top"});
        std::vector<std::string> models{bench.Print("model")};
        // One undo takes back the last step, not the whole list, so the third model needn't equal
        // the first. It only has to be the same for each opening.
        for (const std::vector<std::string>& steps : {GetParam().steps, {"undo"}, {"redo"}}) {
            bench.Play(steps);
            models.push_back(bench.Print("model"));
        }
        return models;
    }
};

// The run in the part's own window sets the four models that both runs through an assembly have to
// match. In the last run the editing in place is still open when the window changes.
TEST_P(InPlaceTest, ComesToTheSameAsInItsOwnWindow)
{
    const std::vector<std::string> alone = Play({});
    // Without a change the comparisons below would hold for steps that do nothing anywhere.
    EXPECT_NE(alone[0], alone[1]) << "the steps change nothing";
    // The other place of the plate isn't edited, though it changes too.
    EXPECT_EQ(Play({"assembly", "place plate.qpk 0 0 0 A", "place plate.qpk 6 0 0 B", "edit in place A"}), alone);
    // Nor does it matter to its own window that an assembly edits it too.
    EXPECT_EQ(
        Play({"assembly", "place plate.qpk 0 0 0 A", "edit in place A", "menu Next Document", "menu Next Document"}),
        alone);
}

// A new Work in this list is all that a new case needs. Clicks depend on places set earlier in the
// same case: in Sketch the dimension is put at 2 4, where the double click opens it, and the click
// at 2 9 0 meets the line from 0 9 to 4 9.
INSTANTIATE_TEST_SUITE_P(
    , InPlaceTest,
    testing::Values(Work{"History",
                         {"box 1 1 2  2 2 3 join", "cylinder 3 1 0  0.2 2 cut", "hole 1 2 2  0.5 1",
                          "pattern 2 1 0 0 Box2", "group Box2 Pattern1", "mesh 0 0 5  1 1 6", "cloud 0 0 7  1 1 8",
                          "import other.qpk", "derive other.qpk", "text Length d2 5 cm", "stop before Box2"}},
                    Work{"ShownDimension",
                         {"view iso", "click at 2 1.5 2", "command ID_SHOW_DIMENSIONS", "doubleclick at 2 -0.8 0",
                          "type 5 cm", "key Enter"}},
                    Work{"WorkPlane", {"command ID_CG_OFFSET_PLANE", "click at 2 1.5 2", "type 10 mm", "key Enter"}},
                    Work{"BlockCommand", {"text Block", "click at 2 1.5 2", "type 10 mm", "key Enter"}},
                    Work{"Names", {"model state Short", "property Project Bridge", "design view Bare"}},
                    Work{"Note", {"text Note A", "click on IDC_NOTE_TEXT", "type bolts", "push IDOK"}},
                    Work{"Sketch",
                         {"sketch \"XY Plane\"",
                          "line 0 5  4 5",
                          "line 0 7  4 7",
                          "line 0 9  4 9",
                          "label 1 5 \"a bolt\"",
                          "dimension distance Line3 at 2 4 4 cm",
                          "constrain horizontal Line6",
                          "view top",
                          "edit sketch Sketch1",
                          "click at 2 9 0",
                          "key Delete",
                          "doubleclick at 2 4 0",
                          "type 3 cm",
                          "key Enter",
                          "command ID_SKETCH_LINE",
                          "command ID_PRECISE_INPUT",
                          "type 10 mm",
                          "key Tab",
                          "type 80 mm",
                          "key Enter",
                          "type 30 mm",
                          "key Tab",
                          "type 90 mm",
                          "key Enter",
                          "key Esc",
                          "end sketch"}},
                    Work{"SpaceSketch",
                         {"sketch3d", "line 0 5 0  4 5 0", "line 4 5 0  4 8 0", "view top",
                          "edit sketch \"3D Sketch1\"", "click at 4 7 0", "key Delete", "end sketch"}}),
    [](const auto& info) { return info.param.name; });
} // namespace
