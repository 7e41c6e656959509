// The tool bar: buttons with pictures in rows.
#include "Windows/Controls/Button.h"
#include "Windows/Controls/Control.h"
#include "Windows/Controls/ControlClasses.h"
#include "Windows/Controls/ControlDrawing.h"
#include "Windows/Controls/ToolBar.h"
#include "Windows/Input.h"

namespace {

// Buttons lie in m_buttons and their rectangles in m_places under the same index. Arrange computes
// the rectangles anew after a change to buttons, sizes, indent or window width, while Paint and
// HitTest just read them. So whatever adds, removes, hides or resizes a button has to call Arrange
// before the next paint or mouse message.
class ToolBarControl : public Control
{
public:
    using Control::Control;
    LRESULT OnMessage(UINT message, WPARAM wParam, LPARAM lParam) override;

private:
    void Paint(HDC dc, const RECT& client, HBRUSH background) override;
    // Empty when the message is none of the bar's own, which tells OnMessage to go on with it.
    std::optional<LRESULT> OnButtonMessage(UINT message, WPARAM wParam, LPARAM lParam);

    int Count() const { return static_cast<int>(m_buttons.size()); }
    TBBUTTON* Find(int command);
    int AddPictures(int count, const Image& strip);
    RECT SetRows(int rows, bool allowsMore);
    int Arrange(); // the number of rows
    int HitTest(POINT point) const;
    void SetHot(int index);
    void Click(int index);

    std::vector<TBBUTTON> m_buttons;
    std::vector<RECT> m_places; // empty for hidden buttons
    std::vector<Image> m_pictures;
    // The size AddPictures cuts a strip into. It has to be set before the pictures come, since
    // those already added keep the size they were cut to.
    SIZE m_pictureSize{16, 15};
    SIZE m_buttonSize{23, 22};
    int m_indent = 0;
    // Set by SetRows and kept from then on. While it isn't 0, the width of the window no longer
    // breaks rows.
    int m_perRow = 0; // 0: as many as fit
    // Index of the button under the mouse. Like m_pressed it is negative for none, and also for a
    // separator.
    int m_hot = -1;
    int m_pressed = -1;
};

// The initializer registers the window class as the program starts, so nobody has to call anything
// before creating a tool bar.
const bool s_toolBarIsRegistered = RegisterControl<ToolBarControl>(TOOLBAR_CLASS);

std::optional<LRESULT> ToolBarControl::OnButtonMessage(UINT message, WPARAM wParam, LPARAM lParam)
{
    // An index for some messages, but a command for TB_GETSTATE and TB_SETSTATE, a number of
    // pictures for TB_ADDBITMAP and a distance for TB_SETINDENT. isButton means something for the
    // first kind alone.
    const int index = static_cast<int>(wParam);
    const bool isButton = index >= 0 && index < Count();
    const SIZE size{LOWORD(lParam), HIWORD(lParam)};
    switch (message) {
    case TB_BUTTONCOUNT:
        return Count();
    case TB_ADDBUTTONS: {
        const auto* added = reinterpret_cast<const TBBUTTON*>(lParam);
        m_buttons.insert(m_buttons.end(), added, added + wParam);
        Arrange();
        return TRUE;
    }
    case TB_DELETEBUTTON:
        if (isButton)
            m_buttons.erase(m_buttons.begin() + index);
        Arrange();
        return isButton;
    case TB_GETBUTTON:
        if (isButton)
            *reinterpret_cast<TBBUTTON*>(lParam) = m_buttons[index];
        return isButton;
    case TB_GETSTATE: {
        const TBBUTTON* found = Find(index);
        return found ? found->fsState : -1;
    }
    case TB_SETSTATE: {
        TBBUTTON* found = Find(index);
        if (found)
            found->fsState = static_cast<uint8_t>(lParam);
        // The state holds the hidden and wrap bits, which move the buttons behind this one, so a
        // repaint would not be enough.
        Arrange();
        return found != nullptr;
    }
    case TB_GETITEMRECT:
        // A hidden button has just an empty rectangle in m_places, so the caller is told that
        // there is none.
        if (!isButton || m_buttons[index].fsState & TBSTATE_HIDDEN)
            return FALSE;
        *reinterpret_cast<RECT*>(lParam) = m_places[index];
        return TRUE;
    case TB_HITTEST:
        return HitTest(*reinterpret_cast<const POINT*>(lParam));
    case TB_ADDBITMAP:
        return lParam ? AddPictures(index, reinterpret_cast<HBITMAP>(lParam)->image) : -1;
    case TB_SETBITMAPSIZE:
        m_pictureSize = size;
        return TRUE;
    case TB_SETBUTTONSIZE:
        m_buttonSize = size;
        Arrange();
        return TRUE;
    case TB_SETPADDING:
        // Padding can enlarge the buttons but not shrink them. With pictures of 16 x 15 and
        // buttons of 23 x 22, a padding of 7 x 7 changes nothing, and one of 10 x 10 gives 26 x
        // 25.
        m_buttonSize = {std::max(m_buttonSize.cx, m_pictureSize.cx + size.cx),
                        std::max(m_buttonSize.cy, m_pictureSize.cy + size.cy)};
        Arrange();
        return TRUE;
    case TB_SETINDENT:
        m_indent = index;
        Arrange();
        return TRUE;
    case TB_SETROWS:
        *reinterpret_cast<RECT*>(lParam) = SetRows(LOWORD(wParam), HIWORD(wParam));
        return 0;
    }
    return std::nullopt;
}

LRESULT ToolBarControl::OnMessage(UINT message, WPARAM wParam, LPARAM lParam)
{
    if (const auto answer = OnButtonMessage(message, wParam, lParam))
        return *answer;
    switch (message) {
    case WM_SIZE:
        Arrange();
        break;
    case WM_MOUSEMOVE: {
        SetHot(HitTest(PointOf(lParam)));
        // One request brings one WM_MOUSELEAVE, so it is renewed with each move. Without it the
        // last button would stay hot after the mouse has left.
        TRACKMOUSEEVENT leave{TME_LEAVE, m_window};
        TrackMouseEvent(&leave);
        return 0;
    }
    case WM_MOUSELEAVE:
        SetHot(-1);
        return 0;
    case WM_LBUTTONDOWN:
        m_pressed = HitTest(PointOf(lParam));
        // With the capture the release arrives here even when the mouse has left the window, so
        // m_pressed can't stay set.
        SetCapture(m_window);
        Redraw();
        return 0;
    case WM_LBUTTONUP: {
        // The press is taken back before Click sends its command, because the program may do
        // anything in answer. A release over another button than the pressed one clicks nothing.
        const int pressed = std::exchange(m_pressed, -1);
        ReleaseCapture();
        Redraw();
        if (pressed >= 0 && pressed == HitTest(PointOf(lParam)))
            Click(pressed);
        return 0;
    }
    }
    return HandleCommon(message, wParam, lParam);
}

// The first button with this command, or null. The pointer holds until m_buttons grows or shrinks.
TBBUTTON* ToolBarControl::Find(int command)
{
    const auto found = std::ranges::find(m_buttons, command, &TBBUTTON::idCommand);
    return found == m_buttons.end() ? nullptr : &*found;
}

// Cuts count pictures that lie side by side in the strip: with a width of 16, picture 2 begins at
// x = 32. Pixels beyond the strip's edge are skipped, so a short strip does no harm. The answer is
// what a button's iBitmap needs for the first new picture.
int ToolBarControl::AddPictures(int count, const Image& strip)
{
    const int first = static_cast<int>(m_pictures.size());
    for (int i = 0; i < count; ++i) {
        Image& picture = m_pictures.emplace_back(m_pictureSize.cx, m_pictureSize.cy);
        for (int y = 0; y < picture.height; ++y)
            for (int x = 0; x < picture.width; ++x)
                if (strip.Contains(i * picture.width + x, y))
                    picture.At(x, y) = strip.At(i * picture.width + x, y);
    }
    return first;
}

// --- Places --------------------------------------------------------------------------------------------------------

int ToolBarControl::Arrange()
{
    constexpr int kSeparator = 8;
    const int perRow = m_perRow ? m_perRow : Count();
    // Rows break at the window's edge only for a wrapping bar without a fixed number per row.
    // INT_MAX means that no width is too much.
    const int widest = m_perRow || !(Style() & TBSTYLE_WRAPABLE) ? INT_MAX : static_cast<int>(Client().right);
    int x = m_indent, y = 0, inRow = 0, rows = 0;
    // Does nothing in an empty row, so a wrap that follows a full row leaves no gap.
    const auto endRow = [&] {
        if (!inRow)
            return;
        x = m_indent;
        y += m_buttonSize.cy;
        inRow = 0;
    };
    m_places.assign(m_buttons.size(), {});
    for (int i = 0; i < Count(); ++i) {
        const TBBUTTON& button = m_buttons[i];
        const bool isSeparator = button.fsStyle & TBSTYLE_SEP, wraps = button.fsState & TBSTATE_WRAP;
        if (button.fsState & TBSTATE_HIDDEN) {
            // A hidden button takes no place, but its wrap still ends the row, so hiding the last
            // button of a row doesn't join two rows.
            if (wraps)
                endRow();
            continue;
        }
        if (isSeparator && wraps) { // a line between two rows
            endRow();
            // As wide as a full row of buttons. It isn't counted as a row and uses up height of
            // its own.
            m_places[i] = {m_indent, y, m_indent + perRow * m_buttonSize.cx, y + kSeparator};
            y += kSeparator;
            continue;
        }
        const int width = !isSeparator ? m_buttonSize.cx : button.iBitmap ? button.iBitmap : kSeparator;
        // In a window 100 wide, four buttons of 23 reach 92 and the fifth would reach 115, so it
        // begins the next row at y = 22. A button wider than the window still gets a place, since
        // endRow leaves an empty row as it is.
        if (inRow == perRow || x + width > widest)
            endRow();
        // A row counts when its first button is placed, so a wrap at the very end adds none.
        rows += inRow == 0;
        m_places[i] = {x, y, x + width, y + m_buttonSize.cy};
        x += width;
        ++inRow;
        if (wraps)
            endRow();
    }
    Redraw();
    return rows;
}

// The longest rows that give the wanted number.
RECT ToolBarControl::SetRows(int rows, bool allowsMore)
{
    int reached = 0;
    // Begins with everything in one row and shortens the rows until there are enough. For 10
    // buttons in 3 rows, 5 per row still gives 2 rows, and 4 per row gives 4, 4 and 2.
    for (m_perRow = std::max(1, Count()); (reached = Arrange()) < rows && m_perRow > 1;)
        --m_perRow;
    // One button less per row can skip the wanted number: of 10 buttons, 2 per row make 5 rows and
    // 1 per row makes 10. If 6 are wanted and more are not allowed, it goes back to 2 per row.
    if (reached > rows && !allowsMore) {
        ++m_perRow;
        Arrange();
    }
    RECT bounds;
    for (const RECT& place : m_places) {
        bounds.right = std::max(bounds.right, place.right);
        bounds.bottom = std::max(bounds.bottom, place.bottom);
    }
    return bounds;
}

// Right and bottom edges belong to the neighbour, so no point hits two buttons. A separator
// answers its negative index, and at least -1 so that index 0 stays distinct: number 0 gives -1,
// number 5 gives -5.
int ToolBarControl::HitTest(POINT point) const
{
    for (int i = 0; i < Count(); ++i) {
        const RECT& place = m_places[i];
        if (point.x >= place.left && point.x < place.right && point.y >= place.top && point.y < place.bottom)
            return m_buttons[i].fsStyle & TBSTYLE_SEP ? -std::max(1, i) : i;
    }
    return -1;
}

// --- Use -----------------------------------------------------------------------------------------------------------

void ToolBarControl::SetHot(int index)
{
    if (std::exchange(m_hot, index) != index)
        Redraw();
}

void ToolBarControl::Click(int index)
{
    TBBUTTON& button = m_buttons[index];
    if (!(button.fsState & TBSTATE_ENABLED) || !button.idCommand)
        return;
    // The check mark changes before the command is sent, so a listener that asks with TB_GETSTATE
    // gets the new state.
    if (button.fsStyle & TBSTYLE_CHECK)
        button.fsState ^= TBSTATE_CHECKED;
    SendMessage(Listener(), WM_COMMAND, MAKEWPARAM(button.idCommand, BN_CLICKED), LPARAM(m_window));
}

void ToolBarControl::Paint(HDC dc, const RECT& client, HBRUSH)
{
    FillRect(dc, client, GetSysColorBrush(COLOR_3DFACE));
    for (int i = 0; i < Count(); ++i) {
        const TBBUTTON& button = m_buttons[i];
        RECT place = m_places[i];
        if (button.fsState & TBSTATE_HIDDEN)
            continue;
        if (button.fsStyle & TBSTYLE_SEP) {
            const int x = (place.left + place.right) / 2, y = (place.top + place.bottom) / 2;
            const bool isBetweenRows = button.fsState & TBSTATE_WRAP;
            FillRect(dc,
                     isBetweenRows ? RECT{place.left, y, place.right, y + 1} : RECT{x, place.top, x + 1, place.bottom},
                     GetSysColorBrush(COLOR_3DSHADOW));
            continue;
        }
        const bool isEnabled = button.fsState & TBSTATE_ENABLED;
        // A pressed button looks up again while the mouse is dragged off it, which shows that a
        // release there won't click.
        const bool isDown = button.fsState & (TBSTATE_CHECKED | TBSTATE_PRESSED) || (i == m_pressed && i == m_hot);
        // On a flat bar a button has a frame only while it is hot or down. A disabled one has none
        // on either kind of bar.
        if (isEnabled && (isDown || i == m_hot || !(Style() & TBSTYLE_FLAT)))
            DrawFrameControl(dc, place, DFC_BUTTON,
                             DFCS_BUTTONPUSH | FlagIf(isDown, DFCS_PUSHED) | FlagIf(i == m_hot, DFCS_HOT));
        // An index without a picture, such as a negative one, leaves the button blank.
        if (button.iBitmap < 0 || button.iBitmap >= static_cast<int>(m_pictures.size()))
            continue;
        const Image& picture = m_pictures[button.iBitmap];
        const int left = (place.left + place.right - picture.width) / 2;
        const int top = (place.top + place.bottom - picture.height) / 2;
        DrawImage(dc, {left, top, left + picture.width, top + picture.height},
                  isEnabled ? picture : MakeDisabledImage(picture));
    }
}

} // namespace
