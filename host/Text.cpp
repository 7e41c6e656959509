#include "Text.h"

#include <cstdio>
#include <cwchar>
#include <stdexcept>

std::string ToUtf8(std::wstring_view text)
{
    std::string utf8;
    for (const wchar_t character : text) {
        const auto code = static_cast<uint32_t>(character);
        if (code < 0x80) {
            utf8 += static_cast<char>(code);
            continue;
        }
        const int more = code < 0x800 ? 1 : code < 0x10000 ? 2 : 3;
        static const unsigned char kLead[] = {0, 0xC0, 0xE0, 0xF0};
        utf8 += static_cast<char>(kLead[more] | code >> 6 * more);
        for (int i = more - 1; i >= 0; --i)
            utf8 += static_cast<char>(0x80 | (code >> 6 * i & 0x3F));
    }
    return utf8;
}

std::wstring FromUtf8(std::string_view text)
{
    std::wstring wide;
    for (size_t i = 0; i < text.size();) {
        const auto lead = static_cast<unsigned char>(text[i++]);
        const int more = lead < 0x80 ? 0 : lead < 0xE0 ? 1 : lead < 0xF0 ? 2 : 3;
        uint32_t code = more == 0 ? lead : lead & (0x3F >> more);
        if (i + more > text.size())
            throw std::runtime_error("the text is no UTF-8");
        for (int j = 0; j < more; ++j)
            code = code << 6 | (text[i++] & 0x3F);
        wide += static_cast<wchar_t>(code);
    }
    return wide;
}

std::wstring FormatNumber(double value)
{
    wchar_t text[32];
    std::swprintf(text, std::size(text), L"%.6g", value == 0 ? 0.0 : value); // no negative zero
    return text;
}
