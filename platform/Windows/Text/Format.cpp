#include "Windows/Text/Format.h"

#include <algorithm>
#include <clocale>
#include <cstdio>

namespace {

// Letters beyond ASCII have their upper and lower case everywhere; numbers stay as the language writes them.
[[maybe_unused]] const char* const s_characters = std::setlocale(LC_CTYPE, "C.UTF-8");

// One conversion of a format: %[flags][width][.precision][size]letter
struct Conversion
{
    std::string flags;
    int width = 0;
    int precision = -1; // none
    wchar_t letter = 0; // 0: the format ends before it
    size_t length = 0;  // in the format, with the percent sign
};

class Formatter
{
public:
    Formatter(std::wstring_view format, std::span<const FormatArgument> arguments)
        : m_format(format), m_arguments(arguments)
    {
    }

    std::wstring Run()
    {
        while (!m_format.empty()) {
            const size_t plain = std::min(m_format.find(L'%'), m_format.size());
            m_text += m_format.substr(0, plain);
            m_format.remove_prefix(plain);
            if (!m_format.empty())
                Convert();
        }
        return std::move(m_text);
    }

private:
    void Convert()
    {
        if (m_format.starts_with(L"%%")) {
            m_text += L'%';
            m_format.remove_prefix(2);
            return;
        }
        const Conversion conversion = Read();
        if (!m_arguments.empty() && Put(conversion, m_arguments.front()))
            m_arguments = m_arguments.subspan(1);
        else
            m_text += m_format.substr(0, conversion.length);
        m_format.remove_prefix(conversion.length);
    }

    Conversion Read()
    {
        Conversion conversion;
        size_t at = 1;
        const auto next = [&] { return at < m_format.size() ? m_format[at] : L'\0'; };
        const auto readNumber = [&](int& number) {
            if (next() == L'*') {
                ++at;
                const int64_t* const whole = m_arguments.empty() ? nullptr : m_arguments.front().Whole();
                number = whole ? static_cast<int>(*whole) : number;
                m_arguments = m_arguments.subspan(whole ? 1 : 0);
                return;
            }
            for (number = 0; next() >= L'0' && next() <= L'9' && number < 10000; ++at)
                number = number * 10 + (next() - L'0');
        };
        for (; next() && std::wstring_view(L"-+ #0").find(next()) != std::wstring_view::npos; ++at)
            conversion.flags += static_cast<char>(next());
        readNumber(conversion.width);
        if (next() == L'.') {
            ++at;
            readNumber(conversion.precision);
        }
        for (const std::wstring_view size : {L"I64", L"I32", L"hh", L"h", L"ll", L"l", L"w", L"L", L"z", L"j", L"t"})
            if (m_format.substr(at).starts_with(size)) {
                at += size.size();
                break;
            }
        conversion.letter = next();
        conversion.length = std::min(at + 1, m_format.size());
        return conversion;
    }

    bool Put(const Conversion& conversion, const FormatArgument& argument)
    {
        const char letter = conversion.letter < 128 ? static_cast<char>(conversion.letter) : '\0';
        switch (letter) {
        case 's':
        case 'S':
            return argument.IsText() && PutText(conversion, argument.Text());
        case 'c':
        case 'C':
            return argument.Whole() && PutText(conversion, std::wstring(1, static_cast<wchar_t>(*argument.Whole())));
        case 'd':
        case 'i':
            return argument.Whole() && PutNumber(conversion, "lld", static_cast<long long>(*argument.Whole()));
        case 'u':
        case 'x':
        case 'X':
        case 'o':
            return argument.Whole() && PutNumber(conversion, std::string("ll") + letter,
                                                 static_cast<unsigned long long>(argument.Unsigned()));
        case 'p':
            return argument.Whole() &&
                   PutNumber(conversion, "llx", static_cast<unsigned long long>(argument.Unsigned()));
        case 'e':
        case 'E':
        case 'f':
        case 'F':
        case 'g':
        case 'G':
        case 'a':
        case 'A':
            return argument.Real() && PutNumber(conversion, std::string(1, letter), *argument.Real());
        default:
            return false;
        }
    }

    bool PutText(const Conversion& conversion, std::wstring text)
    {
        if (conversion.precision >= 0)
            text.resize(std::min(text.size(), size_t(conversion.precision)));
        const size_t width = std::abs(conversion.width);
        const std::wstring blanks(width > text.size() ? width - text.size() : 0, L' ');
        const bool isLeft = conversion.width < 0 || conversion.flags.find('-') != std::string::npos;
        m_text += isLeft ? text + blanks : blanks + text;
        return true;
    }

    template <class Number> bool PutNumber(const Conversion& conversion, const std::string& letters, Number number)
    {
        const std::string format = '%' + conversion.flags + "*.*" + letters; // a negative precision counts as none
        const int length = std::snprintf(nullptr, 0, format.c_str(), conversion.width, conversion.precision, number);
        std::string digits(length + 1, '\0');
        std::snprintf(digits.data(), digits.size(), format.c_str(), conversion.width, conversion.precision, number);
        m_text.append(digits.begin(), digits.end() - 1);
        return true;
    }

    std::wstring_view m_format;
    std::span<const FormatArgument> m_arguments;
    std::wstring m_text;
};

constexpr wchar_t kReplacement = 0xFFFD;

constexpr bool IsCharacter(uint32_t code)
{
    return code < 0xD800 || (code > 0xDFFF && code <= 0x10FFFF);
}

} // namespace

uint64_t FormatArgument::Unsigned() const
{
    const uint64_t bits = static_cast<uint64_t>(*Whole());
    return m_size < sizeof bits ? bits & ((uint64_t(1) << 8 * m_size) - 1) : bits;
}

std::wstring FormatArgument::Text() const
{
    if (const auto* wide = std::get_if<std::wstring_view>(&m_value))
        return std::wstring(*wide);
    const auto* narrow = std::get_if<std::string_view>(&m_value);
    return narrow ? FromUtf8(*narrow) : std::wstring();
}

std::wstring FormatText(std::wstring_view format, std::span<const FormatArgument> arguments)
{
    return Formatter(format, arguments).Run();
}

std::string ToUtf8(std::wstring_view text)
{
    std::string bytes;
    bytes.reserve(text.size());
    for (const wchar_t character : text) {
        const uint32_t code = IsCharacter(character) ? character : kReplacement;
        if (code < 0x80) {
            bytes += static_cast<char>(code);
            continue;
        }
        const int more = code < 0x800 ? 1 : code < 0x10000 ? 2 : 3; // bytes after the first
        bytes += static_cast<char>((0xFF00 >> (more + 1)) | (code >> 6 * more));
        for (int shift = 6 * (more - 1); shift >= 0; shift -= 6)
            bytes += static_cast<char>(0x80 | ((code >> shift) & 0x3F));
    }
    return bytes;
}

std::wstring FromUtf8(std::string_view text)
{
    std::wstring characters;
    characters.reserve(text.size());
    for (size_t i = 0; i < text.size();) {
        const auto first = static_cast<unsigned char>(text[i++]);
        if (first < 0x80) {
            characters += static_cast<wchar_t>(first);
            continue;
        }
        const int more = first >= 0xF0 ? 3 : first >= 0xE0 ? 2 : 1;
        uint32_t code = first & (0x3F >> more);
        int found = 0;
        for (; found < more && i < text.size() && (text[i] & 0xC0) == 0x80; ++found)
            code = code << 6 | (text[i++] & 0x3F);
        constexpr uint32_t kLowest[] = {0, 0x80, 0x800, 0x10000}; // a longer form than needed isn't valid
        const bool isValid =
            first >= 0xC2 && first < 0xF5 && found == more && code >= kLowest[more] && IsCharacter(code);
        characters += isValid ? static_cast<wchar_t>(code) : kReplacement;
    }
    return characters;
}

std::u16string ToUtf16(std::wstring_view text)
{
    std::u16string units;
    for (const wchar_t character : text) {
        const uint32_t code = IsCharacter(character) ? character : kReplacement;
        if (code < 0x10000) {
            units += static_cast<char16_t>(code);
            continue;
        }
        units += static_cast<char16_t>(0xD7C0 + (code >> 10));
        units += static_cast<char16_t>(0xDC00 | (code & 0x3FF));
    }
    return units;
}

std::wstring FromUtf16(std::u16string_view text)
{
    std::wstring characters;
    for (size_t i = 0; i < text.size(); ++i) {
        const char16_t unit = text[i];
        const bool isPair = unit >= 0xD800 && unit < 0xDC00 && i + 1 < text.size() && (text[i + 1] & 0xFC00) == 0xDC00;
        if (isPair)
            characters += static_cast<wchar_t>(0x10000 + ((unit & 0x3FF) << 10) + (text[++i] & 0x3FF));
        else
            characters += IsCharacter(unit) ? static_cast<wchar_t>(unit) : kReplacement;
    }
    return characters;
}
