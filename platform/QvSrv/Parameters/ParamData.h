// What a parameter is to become. What isn't given stays as it is, or is that of a new parameter.
#pragma once

#include <optional>
#include <string>
#include <vector>

class ZOxRequestArguments;

class ParamData
{
public:
    using Text = std::optional<std::wstring>;
    using Flag = std::optional<bool>;

    ParamData() = default;
    // The value is the equation of a number.
    explicit ParamData(const Text& name, const Text& unit = {}, const Text& value = {}, const Text& comment = {})
        : name(name), unit(unit), equation(value), comment(comment)
    {
    }

    void SetName(const std::wstring& text) { name = text; }
    void SetUnit(const std::wstring& text) { unit = text; } // "mm"
    void SetComment(const std::wstring& text) { comment = text; }

    // --- The value: one of these, by the parameter's type
    void SetEquation(const std::wstring& text) { equation = text; }
    void SetStringValue(const std::wstring& text) { string = text; }
    void SetBooleanValue(bool value) { boolean = value; }

    void SetExported(bool value) { isExported = value; }
    void SetKeyParameter(bool value) { isKey = value; }
    void SetBroken(bool value) { isBroken = value; }

    // Expressions among which the user chooses the value; none: he types it.
    void SetValueList(const std::vector<std::wstring>& values) { valueList = values; }
    void SetAllowCustomValue(bool value) { allowsCustomValue = value; }
    void SetAllowCustomOrder(bool value) { allowsCustomOrder = value; }

    void ExchangeArguments(ZOxRequestArguments& arguments);

    Text name, unit, equation, comment, string;
    Flag boolean, isExported, isKey, isBroken;
    std::optional<std::vector<std::wstring>> valueList;
    Flag allowsCustomValue, allowsCustomOrder;
};
