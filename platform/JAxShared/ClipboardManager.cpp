/*
 * Opens the clipboard in the constructor and closes it in the destructor; in between, the
 * overloads pass their text to Place, which hands it over as bytes. When opening failed, they
 * place nothing and answer false.
 */
#include "JAxShared/ClipboardManager.h"

#include "Windows/System/Clipboard.h"
#include "Windows/Text/Format.h"

namespace JAxShared {

template <class Character> static bool Place(UINT format, const std::basic_string<Character>& text)
{
    const auto* first = reinterpret_cast<const std::byte*>(text.c_str());
    // Text formats end with a zero character, so it is counted: "ab" takes 3 bytes as char and 6
    // in UTF-16.
    return SetClipboardData(format, {first, first + (text.size() + 1) * sizeof(Character)});
}

ZedadaroClipboardManager::ZedadaroClipboardManager(bool startsAnew) : m_isOpen(OpenClipboard(nullptr))
{
    if (m_isOpen && startsAnew)
        EmptyClipboard();
}

ZedadaroClipboardManager::~ZedadaroClipboardManager()
{
    if (m_isOpen)
        CloseClipboard();
}

bool ZedadaroClipboardManager::PlaceTextOnClipboard(std::wstring_view text)
{
    return m_isOpen && Place(CF_UNICODETEXT, ToUtf16(text));
}

bool ZedadaroClipboardManager::PlaceTextOnClipboard(std::string_view text)
{
    return PlaceTextOnClipboard(text, CF_TEXT);
}

bool ZedadaroClipboardManager::PlaceTextOnClipboard(std::string_view text, UINT format)
{
    return m_isOpen && Place(format, std::string(text));
}

} // namespace JAxShared
