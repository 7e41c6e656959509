/*
 * Builds a line of text from left to right. The constructor writes the kind and the quoted name,
 * and each Add puts a space before what it appends and returns the object, so that calls can be
 * chained.
 */
#include "ky/Description.h"

#include <cwchar>

namespace {
std::wstring FormatNumber(double value)
{
    // Six digits: 1234567 becomes 1.23457e+06, and 0.1 + 0.2 becomes 0.3.
    wchar_t text[32];
    std::swprintf(text, std::size(text), L"%.6g", value == 0 ? 0.0 : value); // no negative zero
    return text;
}

// What is computed leaves a trace where there should be nothing.
std::wstring FormatCoordinate(double value)
{
    // For points and vectors only: there 3e-17 becomes 0, while a single value given to Add keeps
    // it.
    return FormatNumber(std::abs(value) < 1e-8 ? 0 : value);
}
} // namespace

KYxDescription::KYxDescription(std::wstring_view kind, std::wstring_view name) : m_text(kind)
{
    m_text.append(L" \"").append(name).append(L"\"");
}

KYxDescription& KYxDescription::Add(std::wstring_view name, double value)
{
    m_text.append(L" ").append(name).append(L" ").append(FormatNumber(value));
    return *this;
}

KYxDescription& KYxDescription::Add(std::wstring_view name, const PkGePoint2d& point)
{
    m_text.append(L" ").append(name);
    for (const double value : {point.x, point.y})
        m_text.append(L" ").append(FormatCoordinate(value));
    return *this;
}

KYxDescription& KYxDescription::Add(std::wstring_view name, const PkGePoint3d& point)
{
    m_text.append(L" ").append(name);
    for (const double value : {point.x, point.y, point.z})
        m_text.append(L" ").append(FormatCoordinate(value));
    return *this;
}

KYxDescription& KYxDescription::Add(std::wstring_view name, const PkGeVector3d& vector)
{
    // Adding to the origin leaves the components as they are, so a vector reads like a point.
    return Add(name, PkGePoint3d::kOrigin + vector);
}

KYxDescription& KYxDescription::AddText(std::wstring_view name, std::wstring_view text)
{
    m_text.append(L" ").append(name).append(L" \"").append(text).append(L"\"");
    return *this;
}
