// What a value-list editor asks about the values that the user types.
#pragma once

#include <string>

class IParameterInfo
{
public:
    virtual ~IParameterInfo() = default;

    virtual bool IsNumeric() const = 0; // the values are numbers with units, and are sorted as such
    virtual bool IsValid(const std::wstring& text) const = 0;
    virtual double GetNumber(const std::wstring& text) const = 0; // by which a valid one is sorted
};
