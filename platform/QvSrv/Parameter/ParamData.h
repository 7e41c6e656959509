// What a request gives a parameter, or makes one with. What isn't set stays as it is.
#pragma once

#include <optional>
#include <string>
#include <vector>

// Carries the properties of one parameter from a caller to a request, each in an optional, so that
// a request can tell what wasn't given from an empty text or a false. Callers fill it through the
// constructor or the setters. The getters return the optional itself, and the reader has to test
// it or choose a default before using the value. Nothing is checked here: units and equations are
// plain text until a request has them parsed.
class ParamData
{
public:
    ParamData() = default;
    // All four are texts, so the compiler notices no swap: ParamData(L"Width", L"mm", L"5") has
    // the unit before the equation, and leaves the comment unset.
    explicit ParamData(std::optional<std::wstring> name, std::optional<std::wstring> unit = {},
                       std::optional<std::wstring> equation = {}, std::optional<std::wstring> comment = {})
        : m_name(std::move(name)), m_unit(std::move(unit)), m_equation(std::move(equation)),
          m_comment(std::move(comment))
    {
    }

    // --- Of every parameter
    const std::optional<std::wstring>& GetName() const { return m_name; }
    // A setter can only give a value. SetName(L"") gives an empty name, which isn't the same as
    // giving none.
    void SetName(const std::wstring& name) { m_name = name; }
    const std::optional<std::wstring>& GetComment() const { return m_comment; }
    void SetComment(const std::wstring& comment) { m_comment = comment; }
    const std::optional<bool>& GetExported() const { return m_isExported; }
    void SetExported(bool isExported) { m_isExported = isExported; }
    const std::optional<bool>& GetKeyParameter() const { return m_isKey; }
    void SetKeyParameter(bool isKey) { m_isKey = isKey; }
    const std::optional<bool>& GetBroken() const { return m_isBroken; } // what it came from is gone
    void SetBroken(bool isBroken) { m_isBroken = isBroken; }

    // --- The value, as its kind has it
    const std::optional<std::wstring>& GetEquation() const { return m_equation; } // of a number
    void SetEquation(const std::wstring& equation) { m_equation = equation; }
    const std::optional<std::wstring>& GetUnit() const { return m_unit; }
    void SetUnit(const std::wstring& unit) { m_unit = unit; }
    const std::optional<std::wstring>& GetStringValue() const { return m_string; }
    void SetStringValue(const std::wstring& value) { m_string = value; }
    const std::optional<bool>& GetBooleanValue() const { return m_boolean; }
    void SetBooleanValue(bool value) { m_boolean = value; }

    // --- The values among which the user chooses; an empty list is none
    const std::optional<std::vector<std::wstring>>& GetValueList() const { return m_values; }
    // Sets the optional even for an empty vector, so a list that was emptied can be told from one
    // that wasn't given.
    void SetValueList(const std::vector<std::wstring>& values) { m_values = values; }
    const std::optional<bool>& GetAllowCustomValue() const { return m_allowsCustomValue; }
    void SetAllowCustomValue(bool allow) { m_allowsCustomValue = allow; }
    const std::optional<bool>& GetAllowCustomOrder() const { return m_allowsCustomOrder; }
    void SetAllowCustomOrder(bool allow) { m_allowsCustomOrder = allow; }

private:
    std::optional<std::wstring> m_name, m_unit, m_equation, m_comment, m_string;
    // Three states each. Testing the optional asks whether it was given, not whether it is true.
    std::optional<bool> m_isExported, m_isKey, m_isBroken, m_boolean;
    std::optional<std::vector<std::wstring>> m_values;
    std::optional<bool> m_allowsCustomValue, m_allowsCustomOrder;
};
