// Each line of each menu, started wherever a designer may be: it does something that is seen or heard, and Esc leads
// out.
#include "Bench.h"
#include "Controls.h"
#include "Hands.h"
#include "Resources.h"
#include "Text.h"
#include "Windows/Controls/ControlClasses.h"
#include "Windows/Drawing/Image.h"
#include "Windows/Menu.h"
#include "Windows/Screen.h"
#include "Windows/System/Clipboard.h"
#include "Windows/System/Shell.h"
#include "ZOSrv/SceneDoc.h"
#include "ZOUI/Command/SceneDocUI.h"
#include "ZOUI/Frame/MainFrame.h"
#include "tqu/TxnMgr.h"

#include <chrono>
#include <iostream>

namespace {
using Steps = std::vector<std::string>;

// Plays a designer who starts the lines of the menu bar in one place after another, and checks
// that something comes of each start and that Esc leads back. A place is a list of steps for the
// bench; the user of the menus plays them, starts a line not yet started and looks for lines
// afresh, since a command can enable others. The screen picture and a text of the state, both
// taken before the command, are compared with those after it. Modal windows arrive at a hook that
// shares its count of Esc with the code that starts lines. A changed place is built anew.
struct Place
{
    // It becomes the end of the test's name, so it must be unique and made of letters, digits and
    // underscores.
    const char* name;
    Steps steps;         // lead there, in an application without documents
    std::wstring idle{}; // the line that has nothing to do there
};
void PrintTo(const Place& place, std::ostream* output)
{
    *output << place.name;
}

// The sketch line runs at y = -1, clear of the box, which begins at y = 0. Later places open this
// sketch by the name Sketch1.
const Steps kPart{"part",           "size 360 260", "box 0 0 0  4 3 2", "sketch \"XY Plane\"",
                  "line 0 -1 4 -1", "view iso",     "wheel -1"};

// The first list comes by value, so a shared list such as kPart stays as it is when a longer one
// is made from it.
Steps After(Steps steps, const Steps& more)
{
    steps.insert(steps.end(), more.begin(), more.end());
    return steps;
}
// The plate is 4 wide and B stands at x = 6, which leaves a gap of 2 between the components. This
// copies kPart at start-up and must stay below it, because objects of one file are made in the
// order of their definitions.
const Steps kAssembly = After(kPart, {"save plate.qpk", "assembly", "size 360 260", "place plate.qpk 0 0 0 A",
                                      "place plate.qpk 6 0 0 B", "view iso", "wheel -1"});

// The click at 2 1.5 2 meets the middle of the box's upper face: half of 4, half of 3, and the
// full height of 2. Drawing and presentation start empty, so zooming to everything has nothing to
// show there.
const Place kPlaces[]{
    {"Part", kPart},
    {"PartWithFace", After(kPart, {"click at 2 1.5 2"})},
    {"Sketch", After(kPart, {"edit sketch Sketch1"})},
    {"Assembly", kAssembly},
    {"ComponentInPlace", After(kAssembly, {"edit in place A"})},
    {"SketchInPlace", After(kAssembly, {"edit in place A", "edit sketch Sketch1"})},
    {"Drawing", {"drawing"}, L"View > Zoom All"},
    {"Presentation", {"presentation"}, L"View > Zoom All"},
};

// A copy of what the menu said when it was searched, so it stays valid when the command changes
// the menu.
struct Line
{
    std::wstring path;
    UINT id = 0;
    bool isChecked = false;
};

class MenuUser
{
public:
    explicit MenuUser(const Place& place) : m_place(place)
    {
        // The size comes before the documents, which Begin opens later: pictures and the check
        // that windows fit both count on it.
        SetScreenSize(kScreen.cx, kScreen.cy);
        m_bench.Play({"switch ZedadaroTestToolbar"});
        // Called for a modal window while the command is still being handled. The round with Tab
        // is made just before the first Esc of a line, while the fit is checked at each call.
        // Twelve calls are let through; the thirteenth throws, and Start turns that into a failure
        // of the line.
        SetModalTurn([this](HWND window) {
            m_isAnswered = true;
            ExpectWhole(window);
            if (m_escapes == 0)
                ExpectTabReachesAll(window);
            if (++m_escapes > kMostEscapes)
                throw std::runtime_error("Esc doesn't close " + ToUtf8(GetWindowText(window)));
            ::Press({VK_ESCAPE});
            return true;
        });
    }
    // The hook holds this object's address, so it has to go before the members do.
    ~MenuUser() { SetModalTurn({}); }

    void StartEachLine()
    {
        Begin();
        // Numbers and not paths: a command that stands in two menus is started once.
        std::set<UINT> started;
        for (;;) {
            const std::vector<Line> lines = FindLines();
            const auto next = std::ranges::find_if(lines, [&](const Line& line) { return !started.contains(line.id); });
            if (next == lines.end())
                return;
            // Noted before the start, so that a line that fails isn't chosen again and the loop
            // comes to its end.
            started.insert(next->id);
            Start(*next);
        }
    }

private:
    static constexpr int kMostEscapes = 12;
    static constexpr SIZE kScreen{900, 700}; // the smallest on which all windows have room

    static void ExpectWhole(HWND window)
    {
        const auto contains = [](const RECT& outer, const RECT& inner) {
            return inner.left >= outer.left && inner.top >= outer.top && inner.right <= outer.right &&
                   inner.bottom <= outer.bottom;
        };
        RECT place, button;
        GetWindowRect(window, &place);
        EXPECT_TRUE(contains({0, 0, kScreen.cx, kScreen.cy}, place))
            << ToUtf8(GetWindowText(window)) << " doesn't fit on the screen";
        std::vector<HWND> inside = GetChildWindows(window);
        // The list grows while it is walked, as the children of a visible window are added at its
        // end. An index outlasts that; an iterator wouldn't. What lies within a hidden window is
        // passed over with it.
        for (size_t i = 0; i < inside.size(); ++i) {
            if (!IsWindowVisible(inside[i]))
                continue;
            GetWindowRect(inside[i], &button);
            EXPECT_TRUE(GetClassName(inside[i]) != WC_BUTTON || contains(place, button))
                << ToUtf8(GetWindowText(inside[i])) << " is cut off";
            std::ranges::copy(GetChildWindows(inside[i]), std::back_inserter(inside));
        }
    }

    // All that the mouse can work in a dialog, and then the start.
    static void ExpectTabReachesAll(HWND dialog)
    {
        const std::set<std::wstring> stops{WC_BUTTON,   WC_EDIT,       WC_COMBOBOX,    WC_LISTBOX,    WC_LISTVIEW,
                                           WC_TREEVIEW, WC_TABCONTROL, TRACKBAR_CLASS, RICHEDIT_CLASS};
        // The edit field within a combo box has the focus in its place, so the combo box itself is
        // counted as reached.
        const auto isInOther = [](HWND control) { return GetClassName(GetParent(control)) == WC_COMBOBOX; };
        const auto findFocus = [&] { return isInOther(GetFocus()) ? GetParent(GetFocus()) : GetFocus(); };
        const HWND start = findFocus();
        std::set<HWND> reached{start};
        // Ends as soon as the focus comes to a control for the second time. If that isn't the
        // start, as in start, a, b, a, the check below fails; a focus that stays put ends the loop
        // too.
        do
            ::Press({VK_TAB});
        while (reached.insert(findFocus()).second);
        EXPECT_EQ(findFocus(), start) << "Tab doesn't lead all round";
        std::vector<HWND> inside = GetChildWindows(dialog);
        for (size_t i = 0; i < inside.size(); ++i) {
            const HWND each = inside[i];
            if (!IsWindowVisible(each) || !IsWindowEnabled(each))
                continue;
            const bool isButton = GetClassName(each) == WC_BUTTON;
            // The kinds of button are numbers in the low bits of the style and not single flags,
            // so they are masked and compared. For other classes these bits mean something else,
            // hence the test of the class beside them.
            const DWORD type = DWORD(GetWindowLongPtr(each, GWL_STYLE)) & BS_TYPEMASK;
            const bool isInGroup =
                isButton && (type == BS_AUTORADIOBUTTON || type == BS_RADIOBUTTON); // arrows lead there
            // A group box has the class of a button too, though it is just a frame that takes no
            // focus.
            EXPECT_TRUE(!stops.contains(GetClassName(each)) || (isButton && type == BS_GROUPBOX) || isInGroup ||
                        isInOther(each) || reached.contains(each))
                << "Tab doesn't reach " << GetDlgCtrlID(each) << " " << ToUtf8(GetWindowText(each));
            std::ranges::copy(GetChildWindows(each), std::back_inserter(inside));
        }
    }

    const Application& GetApplication() const { return m_bench.GetApplication(); }
    ZOxMainFrame& GetFrame() const { return *GetApplication().GetFrame(); }
    // Null when no document is open, which Begin takes as the end of its closing.
    ZOxSceneDoc* GetDocument() const { return GetApplication().GetActiveDocument(); }

    void Begin()
    {
        while (GetDocument()) {
            // The question comes while Close is being played, so its answer must be ready
            // beforehand.
            if (GetDocument()->IsModified())
                GiveAnswer(L"No");
            m_bench.Play({"menu Close"});
        }
        m_bench.Play(m_place.steps);
        // A picture that still changes after the steps would pass for an effect of the first line.
        m_bench.Play({"wait 1000"});
    }

    // Those that can be started now.
    std::vector<Line> FindLines() const
    {
        std::vector<Line> lines;
        AddLines(GetFrame().GetMenuBar(), L"", lines);
        return lines;
    }
    // What a line may have changed, beside what is seen and asked: other lines, undo steps, the camera, the clipboard.
    std::string Describe()
    {
        std::ostringstream text;
        // A checked line with the number 100 gives "1001 ". A line that has become disabled is
        // missing from the list, so that changes the text too.
        for (const Line& line : FindLines())
            text << line.id << line.isChecked << " ";
        if (GetDocument())
            text << TQuTxnMgr::GetDoneTxns(&GetDocument()->GetTQuDb()).size() << m_bench.Print("camera");
        // The system raises this number when the clipboard changes, so copying the same content
        // twice is noticed as well.
        text << GetClipboardSequenceNumber();
        return text.str();
    }
    void AddLines(HMENU menu, const std::wstring& path, std::vector<Line>& lines) const
    {
        // Lines are enabled and checked when their menu is about to open, so each menu is told of
        // that before its items are read.
        GetFrame().SendMessage(WM_INITMENUPOPUP, reinterpret_cast<WPARAM>(menu));
        for (const MenuItem& item : menu->items) {
            const std::wstring name = path + GetPlainText(item);
            if (item.submenu)
                AddLines(item.submenu, name + L" > ", lines);
            else if (item.IsEnabled() && item.id != ID_APP_EXIT)
                lines.push_back({name, item.id, item.IsChecked()});
        }
    }

    void Start(const Line& line)
    {
        SCOPED_TRACE(ToUtf8(line.path));
        const auto begin = std::chrono::steady_clock::now();
        const Image before = TakeScreenPicture();
        const std::string state = Describe();
        m_escapes = 0;
        m_isAnswered = false;
        // Questions and shell requests left from earlier steps are thrown away here, so that those
        // found later belong to this line.
        TakeQuestions();
        TakeShellRequests();
        try {
            // This returns when the command is handled, so a modal window has come and gone by
            // then. The second of messages after it is for what the command leaves to be done
            // later.
            GetFrame().SendMessage(WM_COMMAND, line.id);
            PumpMessagesFor(1000);
            for (const HWND window : GetChildWindows(nullptr))
                if (IsWindowVisible(window) && window != GetFrame().GetSafeHwnd())
                    ExpectWhole(window);
            const bool isSeen = TakeScreenPicture().pixels != before.pixels;
            EXPECT_TRUE(isSeen || m_isAnswered || line.isChecked || line.path == m_place.idle ||
                        !TakeQuestions().empty() || !TakeShellRequests().empty() || Describe() != state)
                << "nothing happens";
            // The hook counts on the same variable, so a modal window that opens at an Esc uses up
            // the twelve as well.
            for (m_escapes = 0; IsBusy() && m_escapes < kMostEscapes; ++m_escapes)
                ::Press({VK_ESCAPE});
            EXPECT_FALSE(IsBusy()) << "Esc doesn't lead out";
        } catch (const std::exception& error) {
            ADD_FAILURE() << error.what();
        }
        // Building a place takes time, so it is left as it is when the picture and the state are
        // those from before the command.
        if (IsBusy() || TakeScreenPicture().pixels != before.pixels || Describe() != state)
            Begin();
        if (std::getenv("VERBOSE"))
            std::cerr << ToUtf8(line.path) << " "
                      << std::chrono::duration<double>(std::chrono::steady_clock::now() - begin).count() << "\n";
    }

    bool IsBusy() const
    {
        // Three things keep the designer from going on: a running command, another window in front
        // of the frame, and the preview for 3D printing.
        return (GetDocument() && GetDocument()->UI()->IsCommandContext()) ||
               GetActiveWindow() != GetFrame().GetSafeHwnd() || GetApplication().In3DPrintPreviewMode();
    }

    const Place& m_place;
    Bench m_bench{testing::TempDir()}; // others may run at the same time
    int m_escapes = 0;
    bool m_isAnswered = false; // a window was modal
};

class MenuLine : public testing::TestWithParam<Place>
{
};
} // namespace

TEST_P(MenuLine, DoesSomethingAndEscLeadsOut)
{
    // The temporary object lives to the end of this statement, so the hook is taken away even if a
    // step throws.
    MenuUser(GetParam()).StartEachLine();
}
// Each place becomes a test with a bench of its own, such as
// Everywhere/MenuLine.DoesSomethingAndEscLeadsOut/Part.
INSTANTIATE_TEST_SUITE_P(Everywhere, MenuLine, testing::ValuesIn(kPlaces),
                         [](const auto& info) { return info.param.name; });
