// Characters that stand in formatted texts as codes of their number.
#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <string_view>

namespace QOBx::TextEditor {

// The character of a code at the very start of the text: "\U+00E9", or "\M+" with the number of an Asian code page, 1
// to 5, and the four digits of a character there.
std::optional<wchar_t> getCIF(std::wstring_view text);
std::optional<wchar_t> getMIF(std::wstring_view text);

} // namespace QOBx::TextEditor
