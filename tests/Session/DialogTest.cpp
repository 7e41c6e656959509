// A user who does anything in dialogs: wrong values, keys, clicks, menus. Whatever it is, the keys reach something, and
// Esc leads out again.
//
// The steps are in random/dialogs-SEED/steps below the folder of the run, also after a crash. With DIALOG_SEEDS="100
// 50" it takes 50 seeds from 100 on.
#include "Bench.h"
#include "Controls.h"
#include "RandomArea.h"
#include "VO/SceneView.h"
#include "Windows/Menu.h"
#include "Windows/Question.h"
#include "ZOSrv/SceneDoc.h"
#include "ZOUI/Command/SceneDocUI.h"
#include "ZOUI/Frame/MainFrame.h"

#include <fstream>

namespace {
constexpr size_t kDialogs = 8;
constexpr size_t kActions = 12; // in each of them
// Counted after the made-up actions are used up. The next attempt beyond it counts as being stuck.
constexpr size_t kMostEscapes = 20;

// What opens dialogs beside the commands of the menus.
const std::string kOthers[]{
    "text Values",          "text Note A",        "text Styles",       "text Along",         "text Lists",
    "text Picking",         "text Ask direction", "text Block hosted", "text VideoSettings", "doubleclick at 0.1 2.8 0",
    "doubleclick at 2 -1 0"};

const char* const kTyped[]{"250", "25",  "a b",   "-1",  "3:",   "1e99", "400 deg", "d0",  "",  "5 mm",
                           "0",   "1/2", "\"x\"", "%%d", "Note", "../x", "ä",       "1:2", "=", " "};
const char* const kKeys[]{"Tab",    "shift Tab", "Enter", "Space",  "Up",        "Down", "Left", "Right",
                          "ctrl A", "ctrl Z",    "Back",  "Delete", "ctrl Back", "Home", "F4",   "alt Down"};

// Goes through the submenus as well. Entries without an id are left out, and so is Exit, which
// would end the application in the middle of the steps.
void AddCommands(HMENU menu, std::vector<UINT>& commands)
{
    for (const MenuItem& item : menu->items)
        if (item.submenu)
            AddCommands(item.submenu, commands);
        else if (item.id && !item.text.starts_with(L"E&xit"))
            commands.push_back(item.id);
}

// Takes each visible window and then what is in it. What lies in a hidden one isn't looked at.
void AddControls(HWND window, std::vector<HWND>& controls)
{
    for (const HWND child : GetChildWindows(window))
        if (IsWindowVisible(child)) {
            controls.push_back(child);
            AddControls(child, controls);
        }
}

// Opens one dialog after another with random steps. Act() does one thing, and it is called from
// two places: by the loop in UseDialog(), and by the modal turn while a step is still waiting for
// its dialog. Play() can therefore be entered again before it has returned.
class DialogUser
{
public:
    explicit DialogUser(uint32_t seed)
        : m_dice(seed), m_folder("random/dialogs-" + std::to_string(seed)), m_bench(MakeFolder())
    {
        // A modal dialog keeps the step that opened it from returning, so the loop in UseDialog()
        // can't go on. The actions have to come from here until the dialog is closed.
        SetModalTurn([this](HWND) {
            Act();
            return true;
        });
        AddCommands(m_bench.GetApplication().GetFrame()->GetMenuBar(), m_commands);
    }

    void UseDialog()
    {
        // Without a document there is nothing to work on, so one is always made then. Otherwise
        // one in three turns starts afresh.
        if (!GetDocument() || m_dice.OneIn(3))
            Begin();
        m_actions = kActions;
        m_escapes = 0;
        Play(m_dice.OneIn(2) ? m_dice.From(kOthers) : Line("command", m_dice.From(m_commands)));
        // Goes on until nothing is open, first with made-up actions and then with Esc.
        while (IsBusy())
            Act();
        CheckFocus();
    }

private:
    std::filesystem::path MakeFolder() const
    {
        // Removes what an earlier run with the same seed has left.
        std::filesystem::remove_all(m_folder);
        std::filesystem::create_directories(m_folder);
        return m_folder;
    }

    ZOxSceneDoc* GetDocument() const { return m_bench.GetApplication().GetActiveDocument(); }

    void Begin()
    {
        if (m_dice.OneIn(4))
            return Play("drawing");
        for (const char* step : {"part", "box 0 0 0  4 3 2", "sketch \"XY Plane\"", "line 0 -1 4 -1",
                                 "label 0 3 \"word\"", "view top", "edit sketch Sketch1"})
            Play(step);
        if (m_dice.OneIn(2))
            Play("end edit");
    }

    // A dialog is open, or a command runs.
    bool IsBusy() const
    {
        // Busy means that a command runs, that another window is active, or that another window is
        // visible. The last counts only while actions are left, so a window that just stays open
        // can't keep the loop going forever.
        const HWND frame = m_bench.GetApplication().GetFrame()->GetSafeHwnd();
        const auto isDialog = [&](HWND window) { return window != frame && IsWindowVisible(window); };
        const bool runs = GetDocument() && GetDocument()->UI()->IsCommandContext();
        return runs || GetActiveWindow() != frame ||
               (m_actions && std::ranges::any_of(GetChildWindows(nullptr), isDialog));
    }

    void Act()
    {
        CheckFocus();
        if (m_actions > 0) {
            // Counted before the step is played, since that step may open a dialog whose actions
            // use the same number.
            --m_actions;
            return Play(MakeUpAction());
        }
        // Esc is pressed up to 20 times, and the 21st attempt throws instead.
        if (++m_escapes > kMostEscapes)
            throw std::runtime_error("Esc doesn't lead out");
        Play("key Esc");
    }

    std::string MakeUpAction()
    {
        // One in four types, one in four presses a key, and the other half clicks. Of those clicks
        // one in four is with the right button.
        switch (m_dice.Below(4)) {
        case 0:
            return Line("type", m_dice.From(kTyped));
        case 1:
            return Line("key", m_dice.From(kKeys));
        default:
            break;
        }
        std::vector<HWND> controls;
        AddControls(GetActiveWindow(), controls);
        if (controls.empty())
            return "key Tab";
        const POINT place = MiddleOf(m_dice.From(controls));
        // The middle of the control is a place on the screen, while the steps take places relative
        // to the view. For a dialog beside the view they can be negative.
        CPoint inView = place;
        if (const VOxSceneView* view = m_bench.GetApplication().GetView())
            view->ScreenToClient(&inView);
        return Line(m_dice.OneIn(4) ? "rightclick" : "click", inView.x, inView.y);
    }

    void CheckFocus() const
    {
        const HWND focus = GetFocus();
        // An open menu gets the keys without having the focus, so it is exempt. If no window has
        // the focus, the handle is null, which isn't visible, and this throws as well.
        if (!IsMenuOpen() && (!IsWindowVisible(focus) || !IsWindowEnabled(focus)))
            throw std::runtime_error("the keys reach nothing");
    }

    void Play(const std::string& step)
    {
        const size_t number = m_played.size(); // others may follow while this one waits
        // Written before the step is played, so that the file names it even if the application
        // crashes in it.
        m_played.push_back(step);
        WritePlayed();
        try {
            m_bench.Play({step});
        } catch (const StepError&) { // what can't be done here is none of this test's business
            // Marked by its index, as nested steps may have been added behind it. With "fails " in
            // front, the file can be played again as it stands. Other exceptions pass through and
            // end this seed.
            m_played[number].insert(0, "fails ");
            WritePlayed();
        }
    }

    void WritePlayed() const
    {
        // Writes the whole file anew, since a step that is already in it may have been marked.
        std::ofstream file(m_folder / "steps");
        for (const std::string& step : m_played)
            file << step << "\n";
    }

    // The order matters: m_bench is initialized with MakeFolder(), which needs m_folder.
    Dice m_dice;
    std::filesystem::path m_folder;
    Bench m_bench;
    std::vector<UINT> m_commands;
    Steps m_played;
    size_t m_actions = 0, m_escapes = 0;
};
} // namespace

TEST(Dialogs, KeysReachSomethingAndEscLeadsOut)
{
    uint32_t first = 1, count = 3;
    // "100 50" gives the seeds 100 to 149. With "100" alone the count stays at 3.
    if (const char* seeds = std::getenv("DIALOG_SEEDS"))
        std::istringstream(seeds) >> first >> count;
    // The try is inside the loop, so a failure ends only its own seed and the others still run.
    for (uint32_t seed = first; seed < first + count; ++seed)
        try {
            DialogUser user(seed);
            for (size_t i = 0; i < kDialogs; ++i)
                user.UseDialog();
        } catch (const std::exception& error) {
            ADD_FAILURE() << "random/dialogs-" << seed << "/steps: " << error.what();
        }
}

// Whoever cancels is asked nothing, and changes nothing: a question that nobody answers would end the steps.
TEST(Dialogs, DropWrongInputWhenCancelledAndRefuseItUntilCorrected)
{
    // Each row opens a dialog and names one field in it, with a value that must be refused and one
    // that must be kept. The right name for Draft1 is the one it already has, so steps that look
    // for it go on working.
    const struct
    {
        Steps opening; // again and again
        std::string id, wrong, right;
    } fields[]{
        {{"menu Document Settings...", "choose AFX_IDC_TAB_CONTROL Sketch"}, "3113", "abc", "2 mm"},
        {{"browse C", "command ID_INTERFACE_PROPERTIES"}, "3351", "30 deg", "5 mm"},
        {{"browse Draft1", "command ID_EDIT_ANALYSIS"}, "2746", "1/0", "-7 deg"},
        {{"browse Draft1", "command ID_EDIT_ANALYSIS"}, "2743", "", "Draft1"},
        {{"browse Section1", "command ID_EDIT_ANALYSIS"}, "3966", "abc", "5 mm"},
        {{"edit sketch Sketch1", "doubleclick at 0.1 4.8 0"}, "3946", "", "120"},
        {{"edit sketch Sketch1", "click at 2 -1 0", "command ID_LINE_PROPERTIES"}, "3428", "abc", "0.7 mm"},
    };
    Bench bench(testing::TempDir());
    bench.Play({"part", "size 900 600", "box 0 0 0  4 3 2", "interface C mate face 4 1 1",
                "analyze draft pull 1 1 2 name Draft1", "analyze section face 3 1.5 2 name Section1",
                "sketch \"XY Plane\"", "line 0 -1 4 -1", "label 0 5 \"word\"", "view top"});
    for (const auto& [opening, id, wrong, right] : fields) {
        SCOPED_TRACE(opening.back() + ", " + id);
        // Opens the dialog anew, goes on with the given steps and returns what all of them have
        // printed.
        const auto open = [&](const Steps& steps) {
            Steps all = opening;
            all.insert(all.end(), steps.begin(), steps.end());
            return bench.Show(all);
        };
        // The dialog as it is before anything is typed, and the undo list that cancelling must not
        // change.
        const std::string set = "set " + id + " ", shown = open({"print dialog", "push IDCANCEL"}),
                          before = bench.Print("undo");
        open({set + wrong, "push IDCANCEL"});
        // Closing the window has to drop the input just as the Cancel button does.
        open({set + wrong, "key alt F4"});
        EXPECT_EQ(open({"print dialog", "push IDCANCEL"}), shown);
        EXPECT_EQ(bench.Print("undo"), before);

        // The answer is given before OK is pushed, because the question comes up during the push.
        // After it the dialog must still be open, so the field can be corrected and OK pushed
        // again.
        const std::string refused =
            open({set + wrong, "answer OK", "push IDOK", "print questions", "print focus", set + right, "push IDOK"});
        EXPECT_THAT(refused, testing::HasSubstr(" OK\nEdit ")) << "he is told, and stands in the field";
        // The wrong text is still in the field, so he can correct it instead of typing it all
        // again.
        EXPECT_THAT(refused, testing::EndsWith(" \"" + wrong + "\"\n"));
        // Opened once more, the dialog shows the corrected value, so the second OK was accepted.
        EXPECT_THAT(open({"print dialog", "push IDCANCEL"}), testing::HasSubstr("\"" + right + "\""));
    }
}
