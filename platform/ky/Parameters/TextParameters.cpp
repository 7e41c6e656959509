/*
 * Works out the letters that a text shows for an embedded parameter or a property. A parameter's
 * value comes from its scalar, by type, or from the last known value when no such scalar is there;
 * a property's text is split into the plain text and the precision code behind it.
 */
#include "ky/Parameters/TextParameters.h"

#include "JAx/Message.h"
#include "WyKernel/Fragment.h"
#include "WyKernel/UnitContext.h"
#include "WyKernel/UnitConversion.h"
#include "WyKernel/UnitUtil.h"
#include "ky/Resources.h"

namespace {

// The precision stands behind the text of a property: "\P2;". Its place, or the end of the text.
size_t FindPrecision(std::wstring_view text, int& precision)
{
    // In "Mass\P2;" the code is found at 4 and one digit lies between it and the semicolon, so the
    // precision becomes 2. On a mismatch the precision stays untouched, which is why callers set
    // −1 first.
    const size_t code = text.rfind(L"\\P");
    if (code == std::wstring_view::npos || !text.ends_with(L';'))
        return text.size();
    const std::wstring_view digits = text.substr(code + 2, text.size() - code - 3);
    // Four digits at most, so that std::stoi can't overflow.
    if (digits.empty() || digits.size() > 4 || digits.find_first_not_of(L"0123456789") != std::wstring_view::npos)
        return text.size();
    precision = std::stoi(std::wstring(digits));
    return code;
}

} // namespace

std::wstring KYxEmbeddedParameter::GetValueText() const
{
    if (const auto text = TQuRefCast<KYxSimpleString>(scalar))
        return text->GetValue().empty() ? L"----" : text->GetValue();
    if (const auto boolean = TQuRefCast<KYxBool>(scalar))
        return JAxUtil::LoadJAxMessage(boolean->GetValue() ? MSG_KY_TRUE : MSG_KY_FALSE);
    const auto real = TQuRefCast<KYxReal>(scalar);
    if (!real)
        return value.empty() ? GenerateErrorToken() : value;
    KYxUnitContext context(real->GetFragment()->GetUnitManager());
    KYxUnitDisplaySettings settings;
    settings.decimalPoint = !decimalComma;
    settings.leadingZeros = leadingZeros;
    settings.trailingZeros = trailingZeros;
    context.SetDisplaySettings(settings);
    // The kept unit holds only while its base type is that of the parameter's unit; otherwise the
    // parameter's own unit is used.
    const KYxUnitComplex& written = unit.BaseType() == real->GetUnit().BaseType() ? unit : real->GetUnit();
    return KYxUnitUtil::FormatNumeric(context, KYxUnitConversion::FromInternal(written, real->GetValue()), precision);
}

std::wstring KYxEmbeddedParameter::ExtractParamNameFromErrorToken(std::wstring_view token)
{
    const size_t start = token.find(L'<'), end = token.rfind(L'>');
    const bool isToken = start != std::wstring_view::npos && end != std::wstring_view::npos && end > start;
    return std::wstring(isToken ? token.substr(start + 1, end - start - 1) : token);
}

int QVxTextParameter::GetPrecision() const
{
    int precision = -1;
    FindPrecision(text, precision);
    return precision;
}

std::wstring QVxTextParameter::GetPlainText() const
{
    int precision = -1;
    return text.substr(0, FindPrecision(text, precision));
}
