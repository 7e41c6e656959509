// Steps that use mouse and keyboard, dialogs and questions.
#include "Application.h"
#include "Controls.h"
#include "Grid/GridWnd.h"
#include "Jo/DrawTarget.h"
#include "MFC/ListCtrl.h"
#include "Steps.h"
#include "Text.h"
#include "VO/SceneView.h"
#include "Windows/Controls/ControlClasses.h"
#include "Windows/Controls/Edit.h"
#include "Windows/Controls/RichEdit.h"
#include "Windows/Menu.h"
#include "Windows/Message.h"
#include "Windows/Question.h"
#include "Windows/System/Path.h"
#include "Windows/Window.h"
#include "ZOUI/Frame/MainFrame.h"
#include "ZOUI/MiniToolbar/MiniToolbar.h"
#include "steps/Input/TreeListSteps.h"
#include "steps/Part/GeometryAt.h"

#include <algorithm>

namespace {
const std::map<std::string, int> kKeys{
    {"Enter", VK_RETURN}, {"Esc", VK_ESCAPE}, {"Tab", VK_TAB},      {"Space", VK_SPACE},   {"Delete", VK_DELETE},
    {"Back", VK_BACK},    {"Up", VK_UP},      {"Down", VK_DOWN},    {"Left", VK_LEFT},     {"Right", VK_RIGHT},
    {"Home", VK_HOME},    {"End", VK_END},    {"PageUp", VK_PRIOR}, {"PageDown", VK_NEXT}, {"ctrl", VK_CONTROL},
    {"shift", VK_SHIFT},  {"alt", VK_MENU},   {"space", VK_SPACE},
};

int ReadKey(const std::string& name)
{
    if (const auto found = kKeys.find(name); found != kKeys.end())
        return found->second;
    if (name.size() == 1 && std::isalnum(static_cast<unsigned char>(name[0])))
        return std::toupper(static_cast<unsigned char>(name[0]));
    if (name.size() > 1 && name[0] == 'F')
        return VK_F1 + std::atoi(name.c_str() + 1) - 1;
    throw StepError("there is no key '" + name + "'");
}

// Keys that stay down for one step: `click ctrl shift at 1 2 3`.
class HeldKeys
{
public:
    explicit HeldKeys(Words& words)
    {
        for (const char* name : {"ctrl", "shift", "alt", "space", "ctrl", "shift"})
            if (words.Take(name))
                m_keys.push_back(ReadKey(name));
        for (const int key : m_keys)
            Input::KeyDown(key);
    }
    HeldKeys(const HeldKeys&) = delete;
    ~HeldKeys()
    {
        for (const int key : m_keys)
            Input::KeyUp(key);
        PumpMessages();
    }

private:
    std::vector<int> m_keys;
};

// In the windows below this one, the front ones first. Other windows may have the same id.
CListCtrl* FindList(HWND parent, int id)
{
    for (HWND window = GetWindow(parent, GW_CHILD); window; window = GetWindow(window, GW_HWNDNEXT)) {
        if (!IsWindowVisible(window))
            continue;
        auto* list = dynamic_cast<CListCtrl*>(CWnd::FromHandlePermanent(window));
        if (list && list->GetDlgCtrlID() == id)
            return list;
        if (CListCtrl* below = FindList(window, id))
            return below;
    }
    return nullptr;
}

POINT FindGridCell(CGXGridWnd& grid, uint32_t row, uint32_t column)
{
    if (!grid.ScrollCellInView(row, column))
        throw StepError("there is no such cell");
    CPoint middle = grid.CalcRectFromRowCol(row, column).CenterPoint();
    grid.ClientToScreen(&middle);
    return middle;
}

// A list's id, the row and the column, from 1; or the row's text and the column's title in a tree list.
POINT ReadListCell(Words& words)
{
    const std::string first = words.Next("list");
    const auto id = FindId(first);
    if (!id)
        return FindTreeListCell(FromUtf8(first), FromUtf8(words.Next("column")));
    const int row = words.Integer("row") - 1, column = words.Integer("column") - 1;
    auto* list = FindList(GetDesktopWindow(), *id);
    if (auto* grid = list ? nullptr : dynamic_cast<CGXGridWnd*>(CWnd::FromHandlePermanent(FindControl(*id))))
        return FindGridCell(*grid, uint32_t(row + 1), uint32_t(column + 1));
    CRect cell;
    if (!list || !list->EnsureVisible(row, FALSE) || !list->GetSubItemRect(row, column, LVIR_BOUNDS, cell))
        throw StepError("there is no such cell");
    CRect shown;
    list->GetClientRect(shown);
    if (const int beyond = std::min<int>(cell.right - shown.right, cell.left); beyond > 0) {
        list->Scroll({beyond, 0});
        list->GetSubItemRect(row, column, LVIR_BOUNDS, cell);
    } else if (cell.left < 0) {
        list->Scroll({cell.left, 0});
        list->GetSubItemRect(row, column, LVIR_BOUNDS, cell);
    }
    CPoint middle = cell.CenterPoint();
    list->ClientToScreen(&middle);
    return middle;
}

// In the text with formats that has the focus.
POINT ReadWordInText(Words& words)
{
    const HWND control = GetFocus();
    const std::wstring word = FromUtf8(words.Next("word"));
    FINDTEXTEXW find{{0, -1}, word.c_str(), {}};
    if (!control || GetClassName(control) != RICHEDIT_CLASS ||
        SendMessage(control, EM_FINDTEXTEXW, FR_DOWN | FR_MATCHCASE, LPARAM(&find)) < 0)
        throw StepError("there is no such word");
    const CPoint start(SendMessage(control, EM_POSFROMCHAR, find.chrgText.cpMin, 0));
    const CPoint end(SendMessage(control, EM_POSFROMCHAR, find.chrgText.cpMax, 0));
    POINT middle{(start.x + end.x) / 2, start.y + 5};
    ClientToScreen(control, &middle);
    return middle;
}

// `on ID` is a control, `cell ID ROW COLUMN` a list's cell, `word TEXT` in a text with formats, `at X Y Z` where the
// view shows that point of the model, `X Y` a pixel of the view. Moves and drags may leave it.
POINT ReadPlace(const Application& application, Words& words, bool isClicked = false)
{
    if (words.Take("on"))
        return MiddleOf(ReadControl(words));
    if (words.Take("cell"))
        return ReadListCell(words);
    if (words.Take("word"))
        return ReadWordInText(words);
    VOxSceneView* view = application.GetView();
    if (!view)
        throw StepError("there is no view");
    CPoint pixel;
    if (words.Take("at")) {
        const PkGePoint3d point = ReadPoint3(words);
        const JOxDrawTarget* picture = view->GetGraphicsContext()->GetDrawTarget();
        if (!picture)
            throw StepError("the view has no room for its picture");
        const PkGePoint3d device = picture->WorldToDevice(point);
        pixel = {static_cast<int>(std::lround(device.x)), static_cast<int>(std::lround(device.y))};
        CRect shown;
        view->GetClientRect(&shown);
        if (isClicked && !shown.PtInRect(pixel))
            throw StepError("the view doesn't show that point");
    } else {
        pixel.x = words.Integer("x");
        pixel.y = words.Integer("y");
    }
    view->ClientToScreen(&pixel);
    return pixel;
}

// The command of a menu's entry, also in its submenus, as it is now; 0: there is none.
UINT FindMenuCommand(const ZOxMainFrame& frame, HMENU menu, const std::wstring& text)
{
    frame.SendMessage(WM_INITMENUPOPUP, reinterpret_cast<WPARAM>(menu));
    for (const MenuItem& item : menu->items) {
        if (item.submenu) {
            if (const UINT id = FindMenuCommand(frame, item.submenu, text))
                return id;
        } else if (GetPlainText(item) == text) {
            if (!item.IsEnabled())
                throw StepError("the menu's entry '" + ToUtf8(text) + "' is disabled");
            return item.id;
        }
    }
    return 0;
}

// - `move`, `click`, `doubleclick`, `rightclick` `at 2 1.5 2`: where the view shows that point of the model; `click 400
//   300` is a pixel of the view, `click on 3416` is a dialog's control, `click cell 3201 2 3` the third cell in the
//   second row of its list, `click cell d0 Equation` a cell of a tree list, `click word norm` a word of the text with
//   formats that has the focus, `click ctrl shift at …` holds keys. The mouse glides there over what lies between, but
//   not while a button is held
// - `press`, `release`: the left button, where the mouse is or at a place
// - `drag at … to at …`: also `drag middle …`, with the middle button
// - `wheel 1`: away from the user
// - `type 10 mm`: characters, to whatever has the focus
// - `key Enter`: also `Esc`, `Tab`, `Up`, `F5`, `ctrl A`, …
// - `hold F4`, `let go F4`: a key that stays down for the steps between
// - `set 3416 5 mm`: the text of a dialog's control, by its number or its name
// - `push IDOK`: a button. An item of a mini-toolbar goes by its name: `push Common_Ok`, a cell of a panel's table by
//   the table's id, row and column: `push 20143:2:1`
// - `menu Undo`: the entry of the menu bar, in whichever menu it is
// - `answer Yes`: to the next question, file prompt or menu; `answer file FILE` is one of the scenario's files, and
//   `answer file FILE 3444=B2` also fills the prompt's own controls; `answer new FILE` is one to be written
// - `print questions`: what message boxes have asked since the last time, and how they were answered
// - `wait 300`: milliseconds on the clock
const StepArea s_inputSteps([](Scenario& scenario, Application& application, const Folders& folders) {
    const auto addClick = [&](const char* name, MouseButton button, int times) {
        scenario.AddForPlay(name, [&application, button, times](Words& words) {
            const HeldKeys keys(words);
            Click(ReadPlace(application, words, true), button, times);
        });
    };
    addClick("click", MouseButton::Left, 1);
    addClick("doubleclick", MouseButton::Left, 2);
    addClick("rightclick", MouseButton::Right, 1);

    scenario.AddForPlay("move", [&](Words& words) { MoveTo(ReadPlace(application, words)); });
    scenario.AddForPlay("press", [&](Words& words) {
        if (!words.AtEnd())
            MoveTo(ReadPlace(application, words));
        Press(MouseButton::Left, true);
    });
    scenario.AddForPlay("release", [&](Words& words) {
        if (!words.AtEnd())
            MoveTo(ReadPlace(application, words));
        Press(MouseButton::Left, false);
        PumpMessagesFor(kPause);
    });
    scenario.AddForPlay("drag", [&](Words& words) {
        const HeldKeys keys(words);
        const MouseButton button = words.Take("middle") ? MouseButton::Middle : MouseButton::Left;
        const POINT start = ReadPlace(application, words);
        if (!words.Take("to"))
            throw StepError("missing: to");
        const POINT end = ReadPlace(application, words);
        MoveTo(start);
        Press(button, true);
        constexpr int kSteps = 8;
        for (int i = 1; i <= kSteps; ++i)
            MoveTo({start.x + (end.x - start.x) * i / kSteps, start.y + (end.y - start.y) * i / kSteps});
        Press(button, false);
        PumpMessagesFor(kPause);
    });
    scenario.AddForPlay("wheel", [&](Words& words) {
        Input::Wheel(words.Integer("notches"));
        PumpMessages();
    });

    scenario.AddForPlay("type", [&](Words& words) {
        Input::Type(FromUtf8(words.Rest()));
        PumpMessages();
    });
    scenario.AddForPlay("key", [&](Words& words) {
        const HeldKeys keys(words);
        const int key = ReadKey(words.Next("key"));
        Input::KeyDown(key);
        PumpMessages();
        Input::KeyUp(key);
        PumpMessages();
    });

    scenario.AddForPlay("hold", [&](Words& words) {
        Input::KeyDown(ReadKey(words.Next("key")));
        PumpMessages();
    });
    scenario.AddForPlay("let", [&](Words& words) {
        if (!words.Take("go"))
            throw StepError("missing: go");
        Input::KeyUp(ReadKey(words.Next("key")));
        PumpMessages();
    });

    scenario.AddForPlay("set", [&](Words& words) {
        const HWND control = ReadControl(words);
        if (!IsWindowEnabled(control))
            throw StepError("the field is disabled");
        SetFocus(control);
        SendMessage(control, EM_SETSEL, 0, -1);
        if (const std::string text = words.Rest(); !text.empty())
            Input::Type(FromUtf8(text));
        else {
            Input::KeyDown(VK_DELETE);
            Input::KeyUp(VK_DELETE);
        }
        PumpMessages();
    });
    scenario.AddForPlay("push", [&](Words& words) {
        const HWND button = ReadControl(words);
        if (!IsWindowEnabled(button))
            throw StepError("the button is disabled");
        Click(MiddleOf(button), MouseButton::Left);
    });
    scenario.AddForPlay("menu", [&](Words& words) {
        const std::string text = words.Rest();
        NeedMainWindow(application);
        const ZOxMainFrame& frame = *application.GetFrame();
        const UINT id = FindMenuCommand(frame, frame.GetMenuBar(), FromUtf8(text));
        if (!id)
            throw StepError("the menu has no entry '" + text + "'");
        frame.SendMessage(WM_COMMAND, id);
        PumpMessages();
    });
    scenario.AddForPlay("answer", [&](Words& words) {
        if (words.Take("new")) {
            const std::filesystem::path file = folders.output / words.Next("file");
            std::filesystem::remove(file); // of an earlier run
            GiveAnswer(FromPath(file));
        } else if (words.Take("file")) {
            std::wstring answer = FromPath(folders.Find(words.Next("file")));
            while (!words.AtEnd())
                answer += L'\n' + FromUtf8(words.Next("control"));
            GiveAnswer(answer);
        } else
            GiveAnswer(FromUtf8(words.Rest()));
    });
    scenario.AddPrint("questions", [](std::ostream& output) {
        for (const Question& each : TakeQuestions())
            if (each.kind == QuestionKind::MessageBox)
                output << ToUtf8(each.text) << " " << ToUtf8(each.answer) << "\n";
    });
    scenario.AddForPlay("wait", [&](Words& words) { PumpMessagesFor(words.Integer("milliseconds")); });

    scenario.AddCheck([&application](const std::string&) {
        if (application.IsClosed())
            throw StepError("the application is closed");
    });
    // Steps that open a modal window come back when it closes: the lines that follow play inside it.
    SetModalTurn([&scenario](HWND) { return scenario.PlayNextLine(); });
});
} // namespace
