// Small helpers that the parts of the text editor share.
#pragma once

#include "MFC/GdiObject.h"
#include "Windows/Types.h"

#include <cstdint>
#include <memory>
#include <span>
#include <string>
#include <string_view>

class CWnd;
class IQojRichEditSpecialChar;
class TextObject;

enum class UnicodeEscape
{
    ToText, // "233?" of an RTF escape becomes "\U+00E9"
    ToRtf   // the digits "00E9" become "\u233?"
};
// False, and an empty result, when the text isn't such an escape.
bool ConvertUnicodeEscape(std::wstring_view text, std::wstring& result, UnicodeEscape direction);

// The value of a digit in any script.
int DigitValue(wchar_t character); // for other modules

// --- The dialog around the editor (TextFormatterWindow); other windows have zoom 1 and no settings -------------------

double GetFormatterZoomFactor(const CWnd* window);
bool GetFormatterPasteSetting(const CWnd* window, COLORREF& color);
bool CallFormatterUpdate(CWnd* window, uint32_t request);
double SetFormatterFontSize(CWnd* window, double size); // the size that it selects instead
bool SetFormatterPasteBusy(CWnd* window, bool on);

// --- Fonts, bitmaps and objects in texts -----------------------------------------------------------------------------

int GetDigitHeight(); // of the dialogs' font, in pixels
bool GetFontCharsetAndPitch(std::wstring_view face, int& charSet, int& pitchAndFamily); // for other modules

CSize GetBitmapSize(const CBitmap& bitmap);
struct ColorPair
{
    COLORREF from;
    COLORREF to;
};
void RecolorBitmap(CBitmap& bitmap, std::span<const ColorPair> pairs);

// What a stack or another special character in a text answers; null for other objects.
IQojRichEditSpecialChar* RunOleObjectInterface(TextObject* object); // for other modules
