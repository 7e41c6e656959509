/*
 * Keeps a position within a range, draws it as a thumb on a channel and lets mouse, wheel and keys
 * change it. User input goes through Move, which sets the position and tells the listener if it
 * changed; messages from the program go straight to SetPosition and tell nobody. PlaceOf and
 * PositionAt convert between positions and pixels, and Across turns the result into a rectangle
 * for either orientation, so the remaining code needs no separate vertical version.
 */
#include "Windows/Controls/SliderControl.h"

#include "Windows/Controls/ControlClasses.h"
#include "Windows/Controls/ControlDrawing.h"

#include <algorithm>
#include <utility>

namespace {

// Nothing reads this value; it exists so that the registration runs during static initialization.
const bool s_sliderIsRegistered = RegisterControl<SliderControl>(TRACKBAR_CLASS);

constexpr int kThumbWidth = 11;
constexpr int kThumbHeight = 19;
constexpr int kEndMargin = 8; // from the slider's end to the first tick
} // namespace

LRESULT SliderControl::OnMessage(UINT message, WPARAM wParam, LPARAM lParam)
{
    const int value = static_cast<int>(lParam);
    const auto setRange = [&](int minimum, int maximum) {
        m_minimum = minimum;
        m_maximum = maximum;
        SetPosition(m_position);
        return 0;
    };
    switch (message) {
    case TBM_GETPOS:
        return m_position;
    case TBM_SETPOS:
        SetPosition(value);
        return 0;
    case TBM_GETRANGEMIN:
        return m_minimum;
    case TBM_GETRANGEMAX:
        return m_maximum;
    case TBM_SETRANGE:
        // The limits are signed 16-bit words; without the casts a minimum of -10 would arrive as
        // 65526.
        return setRange(int16_t(LOWORD(lParam)), int16_t(HIWORD(lParam)));
    case TBM_SETRANGEMIN:
        return setRange(value, m_maximum);
    case TBM_SETRANGEMAX:
        return setRange(m_minimum, value);
    case TBM_SETTIC:
        m_ticks.push_back(value);
        Redraw();
        return TRUE;
    case TBM_CLEARTICS:
        m_ticks.clear();
        Redraw();
        return 0;
    case TBM_SETTICFREQ:
        m_tickFrequency = std::max(1, static_cast<int>(wParam));
        Redraw();
        return 0;
    case TBM_GETLINESIZE:
        return m_lineSize;
    case TBM_SETLINESIZE:
        return std::exchange(m_lineSize, value);
    case TBM_GETPAGESIZE:
        // A range of 0 to 100 gives pages of 20. A range of 0 to 3 would give 0, so the page is at
        // least 1 and paging always has a step.
        return m_pageSize ? m_pageSize : std::max(1, (m_maximum - m_minimum) / 5);
    case TBM_SETPAGESIZE:
        return std::exchange(m_pageSize, value);
    case TBM_GETTHUMBRECT:
        *reinterpret_cast<RECT*>(lParam) = ThumbRect();
        return 0;
    case TBM_GETCHANNELRECT:
        *reinterpret_cast<RECT*>(lParam) = ChannelRect();
        return 0;

    case WM_GETDLGCODE:
        return DLGC_WANTARROWS;
    case WM_LBUTTONDOWN: {
        SetFocus(m_window);
        const POINT point = PointOf(lParam);
        const RECT thumb = ThumbRect();
        const int place = Has(TBS_VERT) ? point.y : point.x;
        const int first = Has(TBS_VERT) ? thumb.top : thumb.left;
        if (place >= first && place < first + kThumbWidth) {
            m_isDragging = true;
            // The distance between the mouse and the thumb's center. WM_MOUSEMOVE subtracts it
            // again, so the thumb doesn't jump to center itself under the mouse when the drag
            // begins.
            m_grip = place - PlaceOf(m_position);
            SetCapture(m_window);
        } else {
            // Asks through the message rather than reading m_pageSize, which is 0 while the
            // default page applies.
            const int page = static_cast<int>(SendMessage(m_window, TBM_GETPAGESIZE, 0, 0));
            const bool isBefore = place < first;
            Move(m_position + (isBefore ? -page : page), isBefore ? TB_PAGEUP : TB_PAGEDOWN);
            Tell(TB_ENDTRACK);
        }
        return 0;
    }
    case WM_MOUSEMOVE:
        if (m_isDragging)
            Move(PositionAt((Has(TBS_VERT) ? PointOf(lParam).y : PointOf(lParam).x) - m_grip), TB_THUMBTRACK);
        return 0;
    case WM_LBUTTONUP:
        if (!m_isDragging)
            return 0;
        m_isDragging = false;
        ReleaseCapture();
        Redraw();
        Tell(TB_THUMBPOSITION);
        Tell(TB_ENDTRACK);
        SendNotify(NM_RELEASEDCAPTURE);
        return 0;
    case WM_MOUSEWHEEL: {
        const bool isUp = GET_WHEEL_DELTA_WPARAM(wParam) > 0;
        // The codes follow the value, as for the keys: turning the wheel up raises the position,
        // and a rise is TB_LINEDOWN. The size of the delta doesn't matter; each message moves one
        // line.
        Move(m_position + (isUp ? m_lineSize : -m_lineSize), isUp ? TB_LINEDOWN : TB_LINEUP);
        Tell(TB_ENDTRACK);
        return 0;
    }
    case WM_KEYDOWN: {
        const int page = static_cast<int>(SendMessage(m_window, TBM_GETPAGESIZE, 0, 0));
        switch (wParam) {
        case VK_LEFT:
        case VK_UP:
            Move(m_position - m_lineSize, TB_LINEUP);
            return 0;
        case VK_RIGHT:
        case VK_DOWN:
            Move(m_position + m_lineSize, TB_LINEDOWN);
            return 0;
        case VK_PRIOR:
            Move(m_position - page, TB_PAGEUP);
            return 0;
        case VK_NEXT:
            Move(m_position + page, TB_PAGEDOWN);
            return 0;
        case VK_HOME:
            Move(m_minimum, TB_TOP);
            return 0;
        case VK_END:
            Move(m_maximum, TB_BOTTOM);
            return 0;
        }
        break;
    }
    case WM_KEYUP:
        // The key codes from VK_PRIOR to VK_DOWN are contiguous and cover exactly the eight keys
        // handled in WM_KEYDOWN. A held key repeats its moves, but ends them once, here.
        if ((wParam >= VK_PRIOR && wParam <= VK_DOWN))
            Tell(TB_ENDTRACK);
        return 0;
    }
    return HandleCommon(message, wParam, lParam);
}

void SliderControl::SetPosition(int position)
{
    // The limits can be set one at a time, so the minimum may for a while exceed the maximum.
    // std::clamp requires ordered limits; with 50 and 20 both become 50 and the position rests on
    // the minimum.
    m_position = std::clamp(position, m_minimum, std::max(m_minimum, m_maximum));
    Redraw();
}

void SliderControl::Move(int position, UINT code)
{
    const int before = m_position;
    SetPosition(position);
    // At an end of the range the position stays put, and the listener hears nothing of the
    // attempt.
    if (m_position != before)
        Tell(code);
}

void SliderControl::Tell(UINT code) const
{
    if (!IsWindow(m_window))
        return;
    // Only these two codes carry the position, cut to 16 bits by MAKEWPARAM. For the others the
    // listener has to ask with TBM_GETPOS.
    const bool hasPosition = code == TB_THUMBTRACK || code == TB_THUMBPOSITION;
    SendMessage(Listener(), Has(TBS_VERT) ? WM_VSCROLL : WM_HSCROLL, MAKEWPARAM(code, hasPosition ? m_position : 0),
                LPARAM(m_window));
}

// --- Places --------------------------------------------------------------------------------------------------------

int SliderControl::Length() const
{
    const RECT client = Client();
    return std::max(1, static_cast<int>(Has(TBS_VERT) ? client.bottom : client.right) - 2 * kEndMargin);
}

int SliderControl::PlaceOf(int position) const
{
    // At least 1, so an empty range doesn't divide by zero. In a client 216 wide, Length is 200,
    // and position 25 of 0 to 100 lies at 8 + 50 = 58.
    const double range = std::max(1, m_maximum - m_minimum);
    return kEndMargin + static_cast<int>((position - m_minimum) / range * Length() + 0.5);
}

int SliderControl::PositionAt(int place) const
{
    const double range = std::max(0, m_maximum - m_minimum);
    // Places beyond the ends count as the ends, so a drag may leave the slider. Place 58 in a
    // client 216 wide gives 50 / 200 = 0.25, which is position 25 of 0 to 100.
    const double part = std::clamp(double(place - kEndMargin) / Length(), 0.0, 1.0);
    return m_minimum + static_cast<int>(part * range + 0.5);
}

RECT SliderControl::Across(int first, int last, int from, int to) const
{
    return Has(TBS_VERT) ? RECT{from, first, to, last} : RECT{first, from, last, to};
}

RECT SliderControl::ThumbRect() const
{
    const int place = PlaceOf(m_position);
    // The extra 1 is for the center pixel: around place 58 the thumb covers 53 up to but not
    // including 64, which is kThumbWidth.
    return Across(place - kThumbWidth / 2, place + kThumbWidth / 2 + 1, 2, 2 + kThumbHeight);
}

RECT SliderControl::ChannelRect() const
{
    // The middle row of the thumb, so the channel of three pixels runs behind its center.
    const int middle = 2 + kThumbHeight / 2;
    return Across(kEndMargin - 3, kEndMargin + Length() + 3, middle - 1, middle + 2);
}

// --- Drawing -------------------------------------------------------------------------------------------------------

void SliderControl::Paint(HDC dc, const RECT& client, HBRUSH background)
{
    FillRect(dc, client, background);
    const RECT channel = ChannelRect();
    FillRect(dc, channel, GetSysColorBrush(COLOR_3DLIGHT));
    FrameRect(dc, channel, GetSysColorBrush(COLOR_3DSHADOW));

    if (!Has(TBS_NOTICKS)) {
        const auto drawTick = [&](int position, int length) {
            const int place = PlaceOf(position);
            FillRect(dc, Across(place, place + 1, kThumbHeight + 4, kThumbHeight + 4 + length),
                     GetSysColorBrush(COLOR_3DSHADOW));
        };
        drawTick(m_minimum, 4);
        drawTick(m_maximum, 4);
        for (const int tick : m_ticks)
            drawTick(tick, 3);
        // The ends already have their longer ticks, so these lie strictly between them.
        // TBM_SETTICFREQ keeps the frequency at 1 or more, without which the loop wouldn't
        // advance.
        if (Has(TBS_AUTOTICKS))
            for (int tick = m_minimum + m_tickFrequency; tick < m_maximum; tick += m_tickFrequency)
                drawTick(tick, 3);
    }
    DrawFrameControl(dc, ThumbRect(), DFC_BUTTON,
                     DFCS_BUTTONPUSH | FlagIf(m_isDragging, DFCS_PUSHED) | FlagIf(!IsEnabled(), DFCS_INACTIVE));
    if (HasFocus())
        DrawFocusRect(dc, client);
}
