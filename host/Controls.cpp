/*
 * Turns the words of a step into windows and plays the mouse on them. ReadControl tries a word as
 * a table cell, then as an id, then as the name of a toolbar item, and the Find functions throw a
 * StepError when nothing fits. Mouse input goes through MoveTo and Press, which let the
 * application handle its messages after every single event, so a later step meets the state that
 * the earlier one has caused.
 */
#include "Controls.h"

#include "MFC/ExtensionModule.h"
#include "MFC/Wnd.h"
#include "Pravik/Table.h"
#include "Text.h"
#include "Windows/Message.h"
#include "Windows/System/Resource.h"
#include "Windows/System/ResourceNames.h"
#include "Windows/Window.h"

#include <algorithm>

// Not that of a hidden panel, which another document may have. Those nearest to the window come first.
static HWND FindSeenControl(HWND parent, int id)
{
    std::vector<HWND> seen;
    for (HWND window = GetWindow(parent, GW_CHILD); window; window = GetWindow(window, GW_HWNDNEXT))
        if (IsWindowVisible(window))
            seen.push_back(window);
    // All direct children are compared before the search goes deeper. Below that, the first child
    // with a match inside wins.
    for (const HWND window : seen)
        if (GetDlgCtrlID(window) == id)
            return window;
    for (const HWND window : seen)
        if (const HWND control = FindSeenControl(window, id))
            return control;
    return nullptr;
}

HWND FindControl(int id)
{
    for (HWND window = GetWindow(GetDesktopWindow(), GW_CHILD); window; window = GetWindow(window, GW_HWNDNEXT)) {
        if (!IsWindowVisible(window))
            continue;
        if (const HWND control = FindSeenControl(window, id))
            return control;
        // A second look at the same window that takes in hidden controls too. It comes before the
        // next window, so a hidden control here wins over a visible one further back.
        if (CWnd* control = CWnd::FromHandle(window)->GetDescendantWindow(id))
            return control->GetSafeHwnd();
    }
    throw StepError("no window shows a control " + std::to_string(id));
}

ToolbarItem FindToolbarItem(const std::string& name)
{
    const std::wstring item = FromUtf8(name);
    for (const ZOxMiniToolbar* toolbar : ZOxMiniToolbar::GetVisibleToolbars())
        if (const HWND window = toolbar->GetItemWindow(item))
            return {window, toolbar->FindItem(item)->type};
    throw StepError("no toolbar shows '" + name + "'");
}

std::optional<int> FindId(const std::string& word)
{
    // The parameter is unsigned because isdigit isn't defined for negative values, which bytes of
    // UTF-8 can have in a char.
    if (std::ranges::all_of(word, [](unsigned char c) { return std::isdigit(c); }))
        return std::atoi(word.c_str());
    // The application's own names go before those of the platform.
    const auto id = FindNumber(AfxGetResourceHandle(), word);
    return id ? id : FindNumber(GetPlatformResources(), word);
}

int ReadId(Words& words, const char* what)
{
    const std::string word = words.Next(what);
    if (const auto id = FindId(word))
        return *id;
    throw StepError("there is no " + std::string(what) + " '" + word + "'");
}

namespace {
// A table's id, the row and the column, from 1: `20143:2:1`.
HWND FindCell(const std::string& word)
{
    // For `20143:2:1` the name is 20143 and sscanf reads 2 and 1. A further character would make
    // the count 3, and a word without a colon leaves nothing to read, so neither is taken for a
    // cell.
    const size_t nameEnd = std::min(word.find(':'), word.size());
    const auto id = FindId(word.substr(0, nameEnd));
    int row = 0, column = 0;
    char end = 0;
    if (!id || std::sscanf(word.c_str() + nameEnd, ":%d:%d%c", &row, &column, &end) != 2)
        return nullptr;
    // A window of another kind gives null here and ends in the same error as a row or column that
    // the table lacks.
    const auto* table = dynamic_cast<JEVxTable::JEVxTableWnd*>(CWnd::FromHandlePermanent(FindControl(*id)));
    const JEVxWnd* cell = table ? table->GetControl(row - 1, column - 1) : nullptr;
    if (!cell)
        throw StepError("no table has a cell " + word);
    // A long table has to be scrolled there first.
    for (int i = 0; i < table->GetRowCount(); ++i) {
        // Both rectangles have to be in screen coordinates to be compared. The wheel turns up for
        // a cell above the visible part and down for one below, at most once per row, so the loop
        // ends even if the table can't scroll any further.
        CRect shown, place;
        table->GetClientRect(shown);
        table->ClientToScreen(shown);
        cell->GetWindowRect(place);
        if (place.top >= shown.top && place.bottom <= shown.bottom)
            break;
        const short way = place.top < shown.top ? WHEEL_DELTA : -WHEEL_DELTA;
        table->SendMessage(WM_MOUSEWHEEL, MAKEWPARAM(0, way), MAKELPARAM(shown.left, shown.top));
    }
    return cell->GetSafeHwnd();
}
} // namespace

HWND ReadControl(Words& words)
{
    const std::string word = words.Next("control");
    if (const HWND cell = FindCell(word))
        return cell;
    // Ids come before toolbar items, so an item whose name is also that of a resource can't be
    // reached by name.
    const auto id = FindId(word);
    return id ? FindControl(*id) : FindToolbarItem(word).window;
}

POINT MiddleOf(HWND control)
{
    RECT area;
    GetWindowRect(control, &area);
    return {(area.left + area.right) / 2, (area.top + area.bottom) / 2};
}

// As a hand does: across what lies between, and slower at the end. So the mouse comes onto a thing before it is where
// it clicks. While a button is held, the scenario gives the way.
void MoveTo(POINT place)
{
    POINT from;
    GetCursorPos(&from);
    const auto move = [](POINT to) {
        Input::Move(to);
        PumpMessages();
    };
    // GetKeyState is negative while a button is down. From (0, 0) to (160, 80) the stops are (80,
    // 40) and (150, 75), then the place itself.
    if (GetKeyState(VK_LBUTTON) >= 0 && GetKeyState(VK_MBUTTON) >= 0)
        for (const int rest : {2, 16})
            move({place.x - (place.x - from.x) / rest, place.y - (place.y - from.y) / rest});
    move(place);
}

void Press(MouseButton button, bool isDown)
{
    isDown ? Input::Press(button) : Input::Release(button);
    PumpMessages();
}

std::string DescribeKind(HWND window)
{
    const std::wstring name = GetClassName(window);
    return ToUtf8(name.substr(0, name.find(L':')));
}

void Click(POINT place, MouseButton button, int times)
{
    MoveTo(place);
    // There is no pause between the clicks, so two of them can count as a double click. The pause
    // after the last keeps the next step's click apart.
    for (int i = 0; i < times; ++i) {
        Press(button, true);
        Press(button, false);
    }
    PumpMessagesFor(kPause);
}
