/*
 * Converts Unicode escapes between RTF and format codes, passes requests on to the dialog around
 * the editor, and measures or recolours fonts and bitmaps. The functions for the dialog use
 * FormatterOf to find out whether a window is that dialog, and each has a fallback for other
 * windows. Nothing is kept between calls.
 */
#include "Control/MTextEditor/EditorUtil.h"

#include "Control/MTextEditor/TextFormatterWindow.h"
#include "MFC/DC.h"
#include "MFC/Wnd.h"
#include "QOBSrv/RichEditSpecialChar.h"
#include "Windows/Text/Format.h"
#include "Windows/Text/TextDocument.h"

#include <algorithm>
#include <cwctype>

// Null for a null window as well as for one of another class, so the callers below need just one
// test.
static const TextFormatterWindow* FormatterOf(const CWnd* window)
{
    return dynamic_cast<const TextFormatterWindow*>(window);
}

static TextFormatterWindow* FormatterOf(CWnd* window)
{
    return dynamic_cast<TextFormatterWindow*>(window);
}

// --- Texts ---------------------------------------------------------------------------------------------------------

bool ConvertUnicodeEscape(std::wstring_view text, std::wstring& result, UnicodeEscape direction)
{
    result.clear();
    if (direction == UnicodeEscape::ToText) {
        const size_t end = text.find(L'?');
        constexpr size_t kLongest = 5;
        // Up to five digits may stand before the question mark, and a minus sign allows one
        // character more: "65535?" and "-32768?" both pass. The limit also keeps the number within
        // what stoi can return.
        if (end == std::wstring_view::npos || end == 0 || end > kLongest + (text[0] == L'-'))
            return false;
        const std::wstring number(text.substr(0, end));
        const size_t digits = number[0] == L'-' ? 1 : 0;
        if (digits == number.size() || number.find_first_not_of(L"0123456789", digits) != std::wstring::npos)
            return false;
        // RTF writes the upper half of the 16-bit range as negative numbers. The cast brings them
        // back: -3913 becomes 61623, which is F0B7.
        result = FormatText(L"\\U+%04X", {uint16_t(std::stoi(number))});
        return true;
    }
    constexpr size_t kDigits = 4;
    // Only the first four characters are looked at; what follows them is ignored.
    const std::wstring number(text.substr(0, kDigits));
    if (number.size() < kDigits || number.find_first_not_of(L"0123456789ABCDEFabcdef") != std::wstring::npos)
        return false;
    // The reverse of the cast above: F0B7 is 61623, which as a signed 16-bit number is -3913.
    result = FormatText(L"\\u%d?", {int16_t(std::stoi(number, nullptr, 16))});
    return true;
}

int DigitValue(wchar_t character)
{
    if (character >= L'0' && character <= L'9')
        return character - L'0';
    const wchar_t text[] = {character, 0};
    // A character that wcstol can't read gives 0 too, so the result doesn't tell a zero from a
    // letter.
    return int(wcstol(text, nullptr, 10));
}

// --- The dialog around the editor ----------------------------------------------------------------------------------

double GetFormatterZoomFactor(const CWnd* window)
{
    const TextFormatterWindow* formatter = FormatterOf(window);
    const int step = formatter ? formatter->GetZoomStep() : 0;
    // Steps up count a half each and steps down a tenth: step 2 gives 2.0, step -3 gives 0.7, and
    // step 0 gives 1.
    return 1 + (step > 0 ? 0.5 : 0.1) * step;
}

bool GetFormatterPasteSetting(const CWnd* window, COLORREF& color)
{
    if (const TextFormatterWindow* formatter = FormatterOf(window))
        return formatter->GetPasteSetting(color);
    // Another window's setting comes from this interface, if it is registered. Without it the
    // answer is false and the colour stays as it was.
    const auto* util = TQu::StaticInterfaceSet().Find<QOxEditTextUtil>(JAxGuidForQOxEditTextUtil);
    return util && util->GetPasteSetting(window, color);
}

bool CallFormatterUpdate(CWnd* window, uint32_t request)
{
    TextFormatterWindow* formatter = FormatterOf(window);
    return formatter && formatter->UpdateParameters(request);
}

double SetFormatterFontSize(CWnd* window, double size)
{
    TextFormatterWindow* formatter = FormatterOf(window);
    return formatter ? formatter->SetFontSize(size) : size;
}

bool SetFormatterPasteBusy(CWnd* window, bool on)
{
    TextFormatterWindow* formatter = FormatterOf(window);
    if (formatter)
        formatter->SetPasteBusy(on);
    return formatter;
}

// --- Fonts and bitmaps ---------------------------------------------------------------------------------------------

int GetDigitHeight()
{
    CClientDC screen(nullptr);
    const HGDIOBJ old = screen.SelectStockObject(DEFAULT_GUI_FONT);
    const int height = screen.GetTextExtent(L"0").cy;
    screen.SelectObject(old);
    return height;
}

bool GetFontCharsetAndPitch(std::wstring_view face, int& charSet, int& pitchAndFamily)
{
    LOGFONTW description;
    description.lfHeight = 32;
    description.lfWeight = FW_NORMAL;
    description.lfCharSet = DEFAULT_CHARSET;
    SetFaceName(description, face);
    CFont font;
    font.CreateFontIndirect(&description);

    CClientDC screen(nullptr);
    CFont* const old = screen.SelectObject(&font);
    TEXTMETRICW metrics;
    const bool isRead = screen.GetTextMetrics(&metrics);
    // The font is taken out of the context before both go out of scope. The results are written
    // only if the metrics were read, so after a failure the caller's values stand.
    screen.SelectObject(old);
    if (isRead) {
        charSet = metrics.tmCharSet;
        pitchAndFamily = metrics.tmPitchAndFamily;
    }
    return isRead;
}

CSize GetBitmapSize(const CBitmap& bitmap)
{
    BITMAP info;
    return bitmap.GetBitmap(&info) ? CSize(info.bmWidth, info.bmHeight) : CSize();
}

void RecolorBitmap(CBitmap& bitmap, std::span<const ColorPair> pairs)
{
    if (!bitmap.GetSafeHandle())
        return;
    // The pairs work one after another on the whole bitmap, so their order counts: with red to
    // blue and then blue to green, red pixels end up green.
    for (const auto [from, to] : pairs)
        std::ranges::replace(static_cast<HBITMAP>(bitmap)->image.pixels, PixelOf(from), PixelOf(to));
}

IQojRichEditSpecialChar* RunOleObjectInterface(TextObject* object)
{
    return dynamic_cast<IQojRichEditSpecialChar*>(object);
}
