// Editing the plane under the model: the dialog, the view and the document.
#include "Bench.h"
#include "VO/SceneView.h"
#include "ZOSrv/SceneDoc.h"
#include "ZOUI/Command/SceneDocUI.h"

namespace {
using testing::HasSubstr;

// Edits the ground plane of a part by scripted steps and reads the results back as printed text.
// The fixture plays a box and a top view into its Bench, and Begin then opens the edit command
// with a size set by the user. Tests go on with drags in the view, keys and buttons of the dialog,
// and compare what "ground", "undo" and "picked" print before and after. Edits show in "ground"
// before they are confirmed, so what the document really keeps is judged by "undo" as well.
class GroundPlaneEditing : public testing::Test
{
protected:
    GroundPlaneEditing() { Play({"part", "size 960 480", "box -10 -10 -2  20 10 -1", "view top"}); }

    void Play(const std::vector<std::string>& steps) { bench.Play(steps); }
    // A user's plane from −13 −13 to 23 13, in a grid of 1.
    void Begin() { Play({"command ID_GROUND_PLANE_EDIT", "push IDC_GROUND_PLANE_USER_SIZE"}); }
    // Asks the document's UI through the view, so it needs a view that still exists.
    bool IsRunning() const { return bench.GetApplication().GetView()->GetDocument()->UI()->IsCommandContext(); }

    Bench bench;
};

// Takes hold of the edge at X = 23 and drops it at 16.3. With a grid of 1 it comes to rest on 16,
// hence the "to 16 13" in the tests.
const std::string kDragEdge = "drag at 23 5 -2 to at 16.3 5 -2";
} // namespace

TEST_F(GroundPlaneEditing, TheDocumentKeepsOnlyWhatWasConfirmed)
{
    const std::string undo = bench.Print("undo");
    const struct
    {
        const char* name;
        std::vector<std::string> steps;
        bool isKept;
    } cases[] = {{"OK", {"push IDOK"}, true},
                 {"Enter in the view", {"click at 25 0 0", "key Enter"}, true},
                 {"Apply, and more that is cancelled",
                  {"push IDC_GROUND_PLANE_APPLY", "drag at 16 5 -2 to at 12 5 -2", "push IDCANCEL"},
                  true},
                 {"Cancel", {"push IDCANCEL"}, false},
                 {"Esc in the view", {"key Esc"}, false},
                 {"another command", {"command ID_CG_OFFSET_PLANE"}, false}};
    // The cases share one bench. Each must leave the automatic plane and the first undo state
    // behind, or the next one starts from the wrong plane.
    for (const auto& [name, steps, isKept] : cases) {
        SCOPED_TRACE(name);
        Begin();
        Play({kDragEdge});
        // The drag shows before anything is confirmed.
        EXPECT_THAT(bench.Print("ground"), HasSubstr("to 16 13"));
        Play(steps);
        // In the Apply case this is still 16: the later drag to 12 went with the Cancel.
        EXPECT_THAT(bench.Print("ground"), HasSubstr(isKept ? "to 16 13" : "\"automatic\""));
        EXPECT_EQ(bench.Print("undo") != undo, isKept);
        if (isKept) {
            EXPECT_FALSE(IsRunning());
            // One undo has to be enough, even where Apply and Cancel were both pushed.
            Play({"undo"});
        }
        EXPECT_EQ(bench.Print("undo"), undo);
    }
}

TEST_F(GroundPlaneEditing, EnterIsTheButtonOfTheDialog)
{
    const std::string undo = bench.Print("undo");
    Play({"command ID_GROUND_PLANE_EDIT", "click at 25 0 0", "key Enter"});
    EXPECT_FALSE(IsRunning());
    EXPECT_EQ(bench.Print("undo"), undo) << "nothing has changed";

    // The answer has to be waiting before Enter is pressed, because that key brings up the message
    // that needs it.
    Play({"command ID_GROUND_PLANE_EDIT", "set IDC_GROUND_PLANE_MINOR_SIZE nonsense", "click at 25 0 0", "answer OK",
          "key Enter"});
    EXPECT_TRUE(IsRunning()) << "the dialog complains";
    Play({"set IDC_GROUND_PLANE_MINOR_SIZE 2 cm", "click at 25 0 0", "key Enter"});
    EXPECT_FALSE(IsRunning());
    EXPECT_THAT(bench.Print("ground"), HasSubstr("grid 2 "));

    // A drag of the origin is a change, too.
    Play({"view iso", "command ID_GROUND_PLANE_EDIT", "push IDC_GROUND_PLANE_USER_SIZE", "push IDOK",
          "command ID_GROUND_PLANE_EDIT", "drag at 0 0 -2 to at 3 2 -2"});
    // Taken before Enter. The mouse still moves after the drag has ended, and that must not carry
    // the origin along.
    const std::string dragged = bench.Print("ground");
    EXPECT_THAT(dragged, Not(HasSubstr("origin 0 0 ")));
    Play({"move 5 5", "key Enter"});
    EXPECT_FALSE(IsRunning());
    EXPECT_EQ(bench.Print("ground"), dragged);
}

TEST_F(GroundPlaneEditing, TheOriginIsDraggedAgainAndAgain)
{
    Play({"view iso"});
    Begin();
    const std::string before = bench.Print("ground");
    Play({"drag at 0 0 -2 to at 3 2 -2"});
    EXPECT_NE(bench.Print("ground"), before);
    // A drag leaves nothing picked, unlike the click further down.
    EXPECT_EQ(bench.Print("picked"), "");
    Play({"drag at 3 2 -2 to at 0 0 -2"});
    EXPECT_THAT(bench.Print("ground"), before);

    // Picked by a click, it waits to be dragged until something else is.
    Play({"click at 0 0 -2", "move at 5 5 -2", "move at 6 6 -2"});
    EXPECT_THAT(bench.Print("picked"), HasSubstr("triad"));
    // The edge is dragged although the triad is still picked: X goes to 16 and the origin stays at
    // 0 0.
    Play({kDragEdge});
    EXPECT_THAT(bench.Print("ground"), HasSubstr("origin 0 0 -2 from -13 -13 to 16 13"));
    // Esc works in two stages. With a pick it gives up the pick; without one it cancels the
    // command, as the case "Esc in the view" shows.
    Play({"click at 0 0 -2", "key Esc"});
    EXPECT_TRUE(IsRunning()) << "only the pick is taken back";
    EXPECT_EQ(bench.Print("picked"), "");
}

TEST_F(GroundPlaneEditing, APlaneThatSizesItselfCannotBeDragged)
{
    Play({"command ID_GROUND_PLANE_EDIT", kDragEdge, "drag at 3.3 0 -2 to at 5.5 0 -2"});
    EXPECT_THAT(bench.Print("ground"), HasSubstr("\"automatic\" origin 0 0 -2 from -13 -13 to 23 13"));
    // The user's edge at 16 is dropped on the way back to the automatic size, which reaches 3
    // beyond the box again: 20 + 3 = 23.
    Play({"push IDC_GROUND_PLANE_USER_SIZE", kDragEdge, "push IDC_GROUND_PLANE_AUTOMATIC_SIZE"});
    EXPECT_THAT(bench.Print("ground"), HasSubstr("\"automatic\" origin 0 0 -2 from -13 -13 to 23 13"));
    Play({kDragEdge});
    EXPECT_THAT(bench.Print("ground"), HasSubstr("to 23 13"));
}

TEST_F(GroundPlaneEditing, EndsWithItsView)
{
    Begin();
    // Fetched while there is still a view to ask; the document is used after the view's window has
    // gone.
    ZOxSceneDoc* document = bench.GetApplication().GetView()->GetDocument();
    bench.GetApplication().GetView()->DestroyWindow();
    EXPECT_FALSE(document->UI()->IsCommandContext());
}
