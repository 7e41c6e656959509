// Drawing and measuring text in a device context.
#include "Windows/Drawing/DeviceContext.h"
#include "Windows/Text/TextLayout.h"

#include <cairo.h>
#include <numbers>

BOOL GetTextMetricsW(HDC dc, TEXTMETRICW& metrics)
{
    if (!dc)
        return FALSE;
    metrics = MeasureFont(dc->state.font->font);
    return TRUE;
}

BOOL GetTextExtentPoint32W(HDC dc, std::wstring_view text, SIZE& size)
{
    if (!dc)
        return FALSE;
    size = TextLayout(dc->state.font->font, text).Size();
    return TRUE;
}

BOOL TextOutW(HDC dc, int x, int y, std::wstring_view text)
{
    return ExtTextOutW(dc, x, y, 0, nullptr, text);
}

BOOL ExtTextOutW(HDC dc, int x, int y, UINT options, const RECT* rect, std::wstring_view text)
{
    if (!dc)
        return FALSE;
    const DeviceContextHandle::State& state = dc->state;
    const TextLayout layout(state.font->font, text);
    const SIZE size = layout.Size();
    // With TA_UPDATECP the coordinates passed in are ignored and the text goes to the current
    // position.
    if (state.textAlign & TA_UPDATECP)
        x = state.position.x, y = state.position.y;
    const int width = text.empty() ? 0 : size.cx;
    // TA_CENTER contains the bit of TA_RIGHT, and TA_BASELINE that of TA_BOTTOM, so the bits are
    // masked and then compared as a whole.
    const UINT horizontal = state.textAlign & TA_CENTER;
    const int left = horizontal == TA_CENTER ? x - width / 2 : horizontal == TA_RIGHT ? x - width : x;
    const UINT vertical = state.textAlign & TA_BASELINE;
    const int top = vertical == TA_BASELINE ? y - layout.Lines().front().baseline
                    : vertical == TA_BOTTOM ? y - size.cy
                                            : y;
    // For right-aligned text the position moves to its left edge, so that the next piece joins on
    // there.
    if (state.textAlign & TA_UPDATECP)
        dc->state.position.x = horizontal == TA_RIGHT ? x - width : x + width;

    const Ink background(state.background);
    if (rect && options & ETO_OPAQUE)
        FillArea(*dc, dc->ToImage(*rect), background);
    else if (state.backgroundMode == OPAQUE)
        FillArea(*dc, dc->ToImage(RECT{left, top, left + width, top + size.cy}), background);

    // Zero means there is nothing to undo, so clipping and restoring are skipped together and the
    // caller's clip region stays as it was.
    const int saved = rect && options & ETO_CLIPPED ? SaveDC(dc) : 0;
    if (saved)
        IntersectClipRect(dc, rect->left, rect->top, rect->right, rect->bottom);
    const Canvas canvas(*dc);
    if (const int turn = state.font->font.lfEscapement) { // tenths of a degree; what lies below the text doesn't turn
        // Moves the origin to (x, y), turns there and moves back, so that the text swings around
        // its reference point. lfEscapement counts counterclockwise and cairo clockwise, hence the
        // minus: 900 is a quarter turn, with the text running upwards.
        cairo_translate(canvas, x, y);
        cairo_rotate(canvas, -turn * std::numbers::pi / 1800);
        cairo_translate(canvas, -x, -y);
    }
    layout.Draw(canvas, left, top, state.textColor);
    if (saved)
        RestoreDC(dc, saved);
    return TRUE;
}

// --- Text in a rectangle --------------------------------------------------------------------------------------------

// Takes out the "&" in front of a character that is an access key, and tells which one that is; "&&" is a plain "&".
static int RemovePrefix(std::wstring& text)
{
    // "Save &As" becomes "Save As" with key 5, and "a&&b" becomes "a&b" with -1. Of several keys
    // the last one counts, and a lone "&" at the end is dropped.
    int key = -1;
    std::wstring plain;
    for (size_t i = 0; i < text.size(); ++i) {
        if (text[i] == L'&') {
            if (++i == text.size())
                break;
            if (text[i] != L'&')
                key = static_cast<int>(plain.size());
        }
        plain += text[i];
    }
    text = plain;
    return key;
}

// Shortens one line until it fits, the dots at its end or, for a path, in front of the last folder or file.
static std::wstring FitText(const LOGFONTW& font, std::wstring_view text, int width, UINT format)
{
    const auto fits = [&](std::wstring_view part) { return TextLayout(font, part).Size().cx <= width; };
    if (fits(text))
        return std::wstring(text);
    // Without a separator in it, a path is shortened at its end like other text.
    const size_t slash = format & DT_PATH_ELLIPSIS ? text.find_last_of(L"\\/") : text.npos;
    const std::wstring tail = L"..." + std::wstring(slash == text.npos ? L"" : text.substr(slash));
    size_t least = 0, most = slash == text.npos ? text.size() : slash;
    while (least < most) {
        // Rounded up so that least grows when the middle fits; rounded down, the loop would hang
        // once most is least + 1. If no part of the text fits, least stays 0 and the tail is
        // returned alone, even if it is too wide.
        const size_t middle = (least + most + 1) / 2;
        if (fits(std::wstring(text.substr(0, middle)) + tail))
            least = middle;
        else
            most = middle - 1;
    }
    return std::wstring(text.substr(0, least)) + tail;
}

int DrawTextW(HDC dc, std::wstring_view text, RECT& rect, UINT format)
{
    // The caller's text can't be changed here, so DT_MODIFYSTRING is taken out and the shortened
    // copy is dropped.
    std::wstring copy(text);
    return DrawTextW(dc, copy, rect, format & ~DT_MODIFYSTRING);
}

int DrawTextW(HDC dc, std::wstring& original, RECT& rect, UINT format)
{
    if (!dc)
        return 0;
    const LOGFONTW& font = dc->state.font->font;
    std::wstring text = original;
    const int key = format & DT_NOPREFIX ? -1 : RemovePrefix(text);
    if (format & DT_SINGLELINE)
        std::ranges::replace_if(text, [](wchar_t c) { return c == L'\r' || c == L'\n'; }, L' ');
    const int width = rect.right - rect.left;
    if (format & (DT_END_ELLIPSIS | DT_PATH_ELLIPSIS | DT_WORD_ELLIPSIS) && !(format & DT_WORDBREAK)) {
        text = FitText(font, text, width, format);
        if (format & DT_MODIFYSTRING)
            original = text;
    }

    TextLayout layout(font, text);
    if (format & DT_WORDBREAK && !(format & DT_SINGLELINE))
        layout.SetWidth(width, format & DT_EDITCONTROL ? TextLayout::Wrap::WordOrCharacter : TextLayout::Wrap::Word);
    // Empty text measures zero for DT_CALCRECT, but otherwise keeps the height of its layout for
    // the placing and the result.
    const SIZE size = text.empty() ? SIZE{0, format & DT_CALCRECT ? 0 : layout.Size().cy} : layout.Size();
    if (format & DT_CALCRECT) {
        rect.right = rect.left + size.cx;
        rect.bottom = rect.top + size.cy;
        return size.cy;
    }
    if (key >= 0 && key < layout.Length() && !(format & DT_HIDEPREFIX))
        layout.Underline(key, key + 1);

    const int free = width - size.cx;
    int left = rect.left;
    // Several lines have to be aligned one by one, which the layout does within the full width.
    // Otherwise the text is moved as a block: with 40 to spare, centring moves it by 20.
    if (layout.Lines().size() > 1 && free >= 0)
        layout.SetAlign(format & DT_CENTER  ? TextLayout::Align::Center
                        : format & DT_RIGHT ? TextLayout::Align::Right
                                            : TextLayout::Align::Left,
                        width);
    else if (format & DT_CENTER)
        left += free / 2;
    else if (format & DT_RIGHT)
        left += free;
    int top = rect.top;
    if (format & DT_SINGLELINE && format & DT_VCENTER)
        top += (rect.bottom - rect.top - size.cy) / 2;
    else if (format & DT_SINGLELINE && format & DT_BOTTOM)
        top = rect.bottom - size.cy;

    const int saved = format & DT_NOCLIP ? 0 : SaveDC(dc);
    if (saved)
        IntersectClipRect(dc, rect.left, rect.top, rect.right, rect.bottom);
    // The background is filled behind each line's own box, not across the whole rectangle.
    if (dc->state.backgroundMode == OPAQUE)
        for (const TextLine& line : layout.Lines())
            FillArea(*dc,
                     dc->ToImage(
                         RECT{left + line.box.left, top + line.box.top, left + line.box.right, top + line.box.bottom}),
                     Ink(dc->state.background));
    layout.Draw(Canvas(*dc), left, top, dc->state.textColor);
    if (saved)
        RestoreDC(dc, saved);
    return top + size.cy - rect.top;
}
