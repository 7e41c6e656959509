// The dialog for the plane under the model, and the command that opens it by itself.
#include "Command/GroundPlane/GroundPlaneSettingDlg.h"

#include "Bench.h"
#include "Command/GroundPlane/Resources.h"
#include "LoadedLibrary.h"
#include "Windows/Question.h"
#include "Workbench.h"
#include "ky/Part/Part.h"

namespace {
using testing::Contains;
using testing::HasSubstr;

// Drives the ground plane dialog through its window messages and checks the settings, the state of
// its controls and what it reports. The dialog edits the fixture's settings in place, so a test
// can read a value right after a control has changed, and a second dialog starts from what the
// first one left. Reports go to Tool, which notes their ids. The last test leaves this fixture
// aside and plays the command that opens the dialog modally, to see what reaches the document and
// its undo list.
class GroundPlaneSettingDlg : public Workbench
{
protected:
    class Tool : public CCmdTarget
    {
    public:
        // TRUE says that the message is handled, so it isn't routed any further.
        BOOL OnCmdMsg(UINT id, int, void*, AFX_CMDHANDLERINFO*) override
        {
            heard.push_back(id);
            return TRUE;
        }
        std::vector<UINT> heard;
    };

    GroundPlaneSettingDlg() { app.SetActiveDocument(part); }

    // Opens the dialog on the shared settings. Messages are pumped before the list is cleared, so
    // whatever opening the dialog itself reports is not taken for the work of a test.
    std::unique_ptr<QVxGroundPlaneSettingDlg> Open(bool hasApply = true)
    {
        auto dialog = std::make_unique<QVxGroundPlaneSettingDlg>(settings, &tool, nullptr, hasApply);
        EXPECT_TRUE(dialog->CreateModeless());
        dialog->ShowWindow(SW_SHOW);
        PumpMessages();
        tool.heard.clear();
        return dialog;
    }
    static int GetPosition(const CWnd& dialog, int slider)
    {
        return static_cast<int>(dialog.SendDlgItemMessage(slider, TBM_GETPOS));
    }
    static bool IsEnabled(const CWnd& dialog, int control) { return dialog.GetDlgItem(control)->IsWindowEnabled(); }
    static void Click(CWnd& dialog, int button) { dialog.SendDlgItemMessage(button, BM_CLICK); }

    LoadedLibrary library;
    TQuRef<KYxPart> component = KYxPart::Create(part->GetTQuDb());
    Tool tool;
    // Starts from the defaults of the scene options for each test; expectations such as 10 lines
    // per major one rest on them.
    GroundPlaneSetting settings = KUxSceneOptions().groundPlane;
};

TEST_F(GroundPlaneSettingDlg, SlidersComeBackWhereTheyWereSet)
{
    // The opacity slider is enabled only while the plane has its own color.
    settings.usePlaneColor = true;
    const struct
    {
        int slider;
        // Widens to double, so the expected value must be rounded in the same way: the opacity is
        // compared with 0.29f, which as a double is not 0.29, while the fall-off is compared with
        // 0.29 itself.
        std::function<double()> get;
        double value; // at 29
    } cases[] = {{IDC_GROUND_PLANE_OPACITY, [&] { return settings.planeOpacity; }, 0.29f},
                 {IDC_GROUND_PLANE_REFLECTANCE, [&] { return settings.reflectance; }, 29},
                 {IDC_GROUND_PLANE_BLUR_AMOUNT, [&] { return settings.blurAmount; }, 29},
                 {IDC_GROUND_PLANE_BLUR_FALL_OFF, [&] { return settings.blurFallOff; }, 0.29}};
    for (const auto& [slider, get, value] : cases) {
        SCOPED_TRACE(slider);
        {
            const auto dialog = Open();
            // Setting the position by message doesn't notify the parent. The arrow key does, and
            // its step takes the slider from 28 to 29.
            dialog->SendDlgItemMessage(slider, TBM_SETPOS, TRUE, 28);
            dialog->SendDlgItemMessage(slider, WM_KEYDOWN, VK_RIGHT);
            EXPECT_EQ(get(), value);
            // The setting has changed at once, but the report to the tool is looked for only after
            // the waiting messages have been handled.
            PumpMessages();
            EXPECT_THAT(tool.heard, Contains(DIALOG_CHANGED));
        }
        // A new dialog has to round when it turns the setting into a position. In double, 0.29 *
        // 100 is slightly less than 29, and cutting off the fraction would put the slider at 28.
        EXPECT_EQ(GetPosition(*Open(), slider), 29);
    }
}

TEST_F(GroundPlaneSettingDlg, ColorComesBackAsItWasPicked)
{
    settings.usePlaneColor = true;
    for (const wchar_t* color : {L"#FF8000", L"#1D7F53"}) {
        // Returns the text of the question, which is the color that the picker started with. The
        // answer is given first, since the click doesn't return before the question is answered.
        // The dialog lives only for that statement, so each pick reads the settings anew.
        const auto pick = [&](const wchar_t* answer) {
            GiveAnswer(answer);
            Click(*Open(), IDC_GROUND_PLANE_COLOR);
            return TakeQuestions().at(0).text;
        };
        pick(color);
        EXPECT_EQ(settings.planeColor.alpha, 1);
        // Cancelling the second pick shows what the first one stored, and does so without changing
        // it.
        EXPECT_EQ(pick(L"Cancel"), color);
    }
}

TEST_F(GroundPlaneSettingDlg, TakesOnlyValuesThatThePlaneCanHave)
{
    const auto dialog = Open();
    // The rows build on each other in one dialog. A size of 0 or an unfinished "5 +" leaves the
    // 0.5 of the first row, and an empty number of lines leaves 10. Numbers out of range are moved
    // to the nearest limit instead: 600 becomes 512, and 0 becomes 1.
    const struct
    {
        int edit;
        const wchar_t* text;
        double minor;
        int major;
    } cases[] = {{IDC_GROUND_PLANE_MINOR_SIZE, L"5 mm", 0.5, 10}, {IDC_GROUND_PLANE_MINOR_SIZE, L"0", 0.5, 10},
                 {IDC_GROUND_PLANE_MINOR_SIZE, L"5 +", 0.5, 10},  {IDC_GROUND_PLANE_MINOR_SIZE, L"2 cm", 2, 10},
                 {IDC_GROUND_PLANE_MAJOR_LINES, L"", 2, 10},      {IDC_GROUND_PLANE_MAJOR_LINES, L"600", 2, 512},
                 {IDC_GROUND_PLANE_MAJOR_LINES, L"0", 2, 1},      {IDC_GROUND_PLANE_MAJOR_LINES, L"8", 2, 8}};
    for (const auto& [edit, text, minor, major] : cases) {
        SCOPED_TRACE(text);
        // Read back with no change of focus and no pumping in between, so the dialog has to take
        // the text as soon as it changes.
        dialog->SetDlgItemText(edit, text);
        EXPECT_EQ(settings.minorGridSize, minor);
        EXPECT_EQ(settings.majorPerLines, major);
    }
}

TEST_F(GroundPlaneSettingDlg, ControlsAreEnabledWhileTheyCount)
{
    const auto dialog = Open();
    const struct
    {
        int button;
        std::vector<int> controls;
        bool areEnabled; // after a click
    } cases[] = {
        {IDC_GROUND_PLANE_USE_COLOR, {IDC_GROUND_PLANE_COLOR, IDC_GROUND_PLANE_OPACITY}, true},
        {IDC_GROUND_PLANE_SHOW_GRID,
         {IDC_GROUND_PLANE_MINOR_SIZE, IDC_GROUND_PLANE_MAJOR_LINES, IDC_GROUND_PLANE_MAJOR_SPIN,
          IDC_GROUND_PLANE_REDUCE_GRID},
         false},
        {IDC_GROUND_PLANE_USER_SIZE, {IDC_GROUND_PLANE_HEIGHT_OFFSET}, false},
        {IDC_GROUND_PLANE_AUTOMATIC_SIZE, {IDC_GROUND_PLANE_HEIGHT_OFFSET}, true},
    };
    // The order counts, as each row first expects the opposite of its result. The height offset is
    // enabled at the start, so the user size must switch it off before the automatic size can
    // switch it on.
    for (const auto& [button, controls, areEnabled] : cases) {
        SCOPED_TRACE(button);
        for (const int control : controls)
            EXPECT_NE(IsEnabled(*dialog, control), areEnabled);
        Click(*dialog, button);
        for (const int control : controls)
            EXPECT_EQ(IsEnabled(*dialog, control), areEnabled);
    }
    EXPECT_TRUE(settings.usePlaneColor);
    EXPECT_FALSE(settings.showGrid);
    // Four buttons were clicked, but only two of the clicks are reported this way. No messages are
    // pumped here, so the reports come during the clicks themselves.
    EXPECT_EQ(std::ranges::count(tool.heard, DIALOG_FOCUS_CHANGED), 2);
}

TEST_F(GroundPlaneSettingDlg, OkAndApplyWaitForAChange)
{
    const auto dialog = Open();
    // OK and Apply go together, and the third button reads "Cancel" only while there is something
    // to take back.
    const auto expectButtons = [&](bool areEnabled, const wchar_t* cancel) {
        EXPECT_EQ(IsEnabled(*dialog, IDOK), areEnabled);
        EXPECT_EQ(IsEnabled(*dialog, IDC_GROUND_PLANE_APPLY), areEnabled);
        CString text;
        dialog->GetDlgItemText(IDCANCEL, text);
        EXPECT_EQ(text, cancel);
    };
    expectButtons(false, L"Close");
    // Above the limit of 512. The text counts as a change, but Apply must refuse it.
    dialog->SetDlgItemText(IDC_GROUND_PLANE_MAJOR_LINES, L"600");
    expectButtons(true, L"Cancel");
    GiveAnswer(L"OK");
    Click(*dialog, IDC_GROUND_PLANE_APPLY);
    // The prepared answer is used up, so a message was shown.
    EXPECT_FALSE(HasAnswers()) << "the user is told what is wrong";
    expectButtons(true, L"Cancel");
    EXPECT_FALSE(dialog->GetApplied());

    dialog->SetDlgItemText(IDC_GROUND_PLANE_MAJOR_LINES, L"6");
    Click(*dialog, IDC_GROUND_PLANE_APPLY);
    expectButtons(false, L"Close");
    PumpMessages();
    EXPECT_THAT(tool.heard, Contains(DIALOG_APPLY));
    // What was applied is the whole of the settings, not just the number that changed.
    EXPECT_EQ(dialog->GetApplied(), settings);
}

TEST_F(GroundPlaneSettingDlg, WithoutApplyTheOthersTakeItsPlace)
{
    // Measured from the client area of its own dialog, so that places in two windows can be
    // compared.
    const auto placeOf = [](const CWnd& dialog, int button) {
        CRect place;
        dialog.GetDlgItem(button)->GetWindowRect(&place);
        dialog.ScreenToClient(&place);
        return place.TopLeft();
    };
    const auto usual = Open(), plain = Open(false);
    // Without Apply each button moves on by one place: OK to that of Cancel, and Cancel to that of
    // Apply. The hidden button still exists, so code that looks it up finds a window.
    EXPECT_NEAR(placeOf(*plain, IDOK).x, placeOf(*usual, IDCANCEL).x, 1);
    EXPECT_EQ(placeOf(*plain, IDCANCEL), placeOf(*usual, IDC_GROUND_PLANE_APPLY));
    EXPECT_FALSE(plain->GetDlgItem(IDC_GROUND_PLANE_APPLY)->IsWindowVisible());
}

// --- Modal, as the command opens it ----------------------------------------------------------------------------------

TEST(GroundPlaneSettings, DocumentKeepsWhatOkOrApplyHasTaken)
{
    Bench bench;
    bench.Play({"part", "box 0 0 0  4 3 2"});
    const std::string undo = bench.Print("undo");
    const struct
    {
        std::vector<std::string> steps;
        const char* grid;
        bool isKept;
    } cases[] = {{{"set IDC_GROUND_PLANE_MINOR_SIZE 5 mm", "push IDCANCEL"}, "grid 1 ", false},
                 {{"set IDC_GROUND_PLANE_MINOR_SIZE 5 mm", "push IDOK"}, "grid 0.5 ", true},
                 {{"set IDC_GROUND_PLANE_MINOR_SIZE 2 mm", "push IDC_GROUND_PLANE_APPLY",
                   "set IDC_GROUND_PLANE_MINOR_SIZE 3 mm", "push IDCANCEL"},
                  "grid 0.2 ",
                  true}};
    // The printed grid is in centimetres, so 5 mm reads 0.5. The blank after each number keeps
    // "grid 1 " from matching a grid of 10.
    for (const auto& [steps, grid, isKept] : cases) {
        SCOPED_TRACE(grid);
        // The command and the steps go into one script because the dialog is modal: the steps have
        // to be played while the command is still waiting for it.
        std::vector<std::string> all{"command ID_GROUND_PLANE_SETTINGS"};
        all.insert(all.end(), steps.begin(), steps.end());
        bench.Play(all);
        EXPECT_THAT(bench.Print("ground"), HasSubstr(grid));
        EXPECT_EQ(bench.Print("undo") != undo, isKept);
        // Taking back a single step must bring the grid of 1 back for the next case. In the last
        // one the 3 mm typed after Apply leave no step of their own.
        if (isKept)
            bench.Play({"undo"});
        EXPECT_EQ(bench.Print("undo"), undo);
        EXPECT_THAT(bench.Print("ground"), HasSubstr("grid 1 "));
    }
}
} // namespace
