// Text from a format as printf knows it, with arguments that know their own type.
//
// %s takes any text, wide or narrow; %d, %i, %u, %x, %X, %o and %c whole numbers of any size, %f, %e, %g and %a
// doubles, %p pointers. Size letters (l, ll, h, I64, ...) are read and not needed. A conversion that its argument
// doesn't suit, or that has none, stays in the text as it was written.
#pragma once

#include <concepts>
#include <cstdint>
#include <initializer_list>
#include <span>
#include <string>
#include <string_view>
#include <variant>

class FormatArgument
{
public:
    template <std::integral T> FormatArgument(T value) : m_value(static_cast<int64_t>(value)), m_size(sizeof(T)) {}
    template <class T> requires std::is_enum_v<T>
    FormatArgument(T value) : FormatArgument(static_cast<std::underlying_type_t<T>>(value))
    {
    }
    FormatArgument(double value) : m_value(value) {}
    FormatArgument(const wchar_t* text) : m_value(text ? std::wstring_view(text) : L"(null)") {}
    FormatArgument(std::wstring_view text) : m_value(text) {}
    FormatArgument(const std::wstring& text) : m_value(std::wstring_view(text)) {}
    FormatArgument(const char* text) : m_value(text ? std::string_view(text) : "(null)") {}
    FormatArgument(const std::string& text) : m_value(std::string_view(text)) {}
    FormatArgument(const void* pointer) : m_value(reinterpret_cast<int64_t>(pointer)), m_size(sizeof pointer) {}

    const int64_t* Whole() const { return std::get_if<int64_t>(&m_value); }
    uint64_t Unsigned() const; // the bits of the argument's own size
    const double* Real() const { return std::get_if<double>(&m_value); }
    bool IsText() const { return std::get_if<std::wstring_view>(&m_value) || std::get_if<std::string_view>(&m_value); }
    std::wstring Text() const;

private:
    std::variant<int64_t, double, std::wstring_view, std::string_view> m_value;
    size_t m_size = 0;
};

std::wstring FormatText(std::wstring_view format, std::span<const FormatArgument> arguments);
inline std::wstring FormatText(std::wstring_view format, std::initializer_list<FormatArgument> arguments)
{
    return FormatText(format, std::span(arguments.begin(), arguments.size()));
}

// Between wide text and UTF-8. What isn't valid becomes U+FFFD.
std::string ToUtf8(std::wstring_view text);
std::wstring FromUtf8(std::string_view text);
// Between wide text and the 16-bit units of blocks with a fixed layout.
std::u16string ToUtf16(std::wstring_view text);
std::wstring FromUtf16(std::u16string_view text);
