// What the user has changed in a dialog, one record after the other: a key with a value, and named attributes.
#pragma once

#include <cstdint>
#include <list>
#include <map>
#include <string>
#include <variant>

struct KUxObjectEditRecord
{
    using Value = std::variant<std::wstring, int32_t, uint32_t, bool>;

    std::wstring key;
    Value value;
    std::map<std::wstring, Value> attributes{};

    // Numbers and what is true or false, whichever of them it is.
    int64_t GetNumber() const { return NumberOf(value); }
    int64_t GetNumber(const std::wstring& attribute) const
    {
        const auto found = attributes.find(attribute);
        return found == attributes.end() ? 0 : NumberOf(found->second);
    }
    std::wstring GetText() const { return TextOf(value); }
    std::wstring GetText(const std::wstring& attribute) const
    {
        const auto found = attributes.find(attribute);
        return found == attributes.end() ? std::wstring() : TextOf(found->second);
    }

    bool operator==(const KUxObjectEditRecord&) const = default;

private:
    static int64_t NumberOf(const Value& value)
    {
        if (const auto* number = std::get_if<int32_t>(&value))
            return *number;
        if (const auto* number = std::get_if<uint32_t>(&value))
            return *number;
        const auto* flag = std::get_if<bool>(&value);
        return flag && *flag;
    }
    static std::wstring TextOf(const Value& value)
    {
        const auto* text = std::get_if<std::wstring>(&value);
        return text ? *text : std::wstring();
    }
};

using KUxObjectEditRecords = std::list<KUxObjectEditRecord>;
