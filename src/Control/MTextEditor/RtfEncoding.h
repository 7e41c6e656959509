// Text as RTF writes it.
#pragma once

#include <string>
#include <string_view>

// In the bytes of a code page. Characters that it lacks become "?".
std::wstring EncodeForRtf(std::wstring_view text, int codePage);
// As Unicode escapes. They are read right whatever the code page is.
std::wstring EncodeForRtf(std::wstring_view text);
