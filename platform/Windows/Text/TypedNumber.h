// Numbers as people type them. Many keypads write "2,5": that means the same on every machine, whatever its language.
#pragma once

#include <optional>
#include <string>
#include <string_view>

// With the blanks and the minus of a keyboard: what is copied from a page has others, which look the same.
std::wstring WithTypedSigns(std::wstring_view text);

enum class CommaMeaning
{
    Separates, // since it has no digits on both sides
    Decimal,
    Unclear, // "1,234" is more than a thousand for some
};
CommaMeaning FindCommaMeaning(std::wstring_view text, size_t comma);

std::wstring WithDecimalPoint(std::wstring_view text); // for its first comma, when that is a decimal one

// All of the text but blanks around it; nothing when it is no finite number.
std::optional<double> ReadTypedNumber(std::wstring_view text);
