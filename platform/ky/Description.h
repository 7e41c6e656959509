// A line about an object of the model, for scenarios and developers: its kind, its name in quotes, then names and
// values with at most six significant digits.
#pragma once

#include "pkge232/Geometry2d.h"
#include "pkge232/Geometry3d.h"

#include <string>

class KYxDescription
{
public:
    KYxDescription(std::wstring_view kind, std::wstring_view name);

    KYxDescription& Add(std::wstring_view name, double value);
    KYxDescription& Add(std::wstring_view name, const PkGePoint2d& point);
    KYxDescription& Add(std::wstring_view name, const PkGePoint3d& point);
    KYxDescription& Add(std::wstring_view name, const PkGeVector3d& vector);
    KYxDescription& AddText(std::wstring_view name, std::wstring_view text); // in quotes

    const std::wstring& GetText() const { return m_text; }
    operator std::wstring() const { return m_text; }

private:
    std::wstring m_text;
};
