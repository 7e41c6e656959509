/*
 * Converts the values of a text between their plain form and the quoted expressions in which a
 * scalar's list stores them. Writing doubles each inner quote and reading halves it again, so a
 * text survives both ways.
 */
#include "ky/Parameters/TextParameterUtil.h"

std::wstring KYxTextParameterUtil::CreateStringExpression(const std::wstring& text)
{
    std::wstring expression = L"\"";
    for (const wchar_t character : text)
        expression.append(character == L'"' ? 2 : 1, character);
    return expression + L'"';
}

// A text that is no expression stays.
static std::wstring ReadStringExpression(const std::wstring& expression)
{
    if (expression.size() < 2 || !expression.starts_with(L'"') || !expression.ends_with(L'"'))
        return expression;
    std::wstring text;
    for (size_t i = 1; i + 1 < expression.size(); ++i) {
        text += expression[i];
        // An inner quote needs a second one before the closing quote. In "a" & "b" a space follows
        // instead, so the whole is returned unread.
        if (expression[i] == L'"' && (expression[++i] != L'"' || i + 1 == expression.size()))
            return expression;
    }
    return text;
}

std::vector<std::wstring> KYxTextParameterUtil::UserVisibleValueListGet(const KYxScalar& parameter)
{
    std::vector<std::wstring> values = parameter.GetValueList();
    if (parameter.GetScalarType() == KYxScalar::TextScalar)
        std::ranges::transform(values, values.begin(), ReadStringExpression);
    return values;
}
