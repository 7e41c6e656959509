#include "Ze/NumberParser.h"

#include "Windows/Text/TypedNumber.h"

#include <cmath>

namespace {

constexpr std::wstring_view kBlanks = L" \t\r\n";

bool IsDigit(wchar_t c)
{
    return c >= L'0' && c <= L'9';
}

class Reader
{
public:
    explicit Reader(std::wstring_view text) : m_text(text) { SkipBlanks(); }

    bool TakeNumber(double& number)
    {
        const bool isNegative = Take(L'-');
        if (!isNegative)
            Take(L'+');
        bool isWhole = true;
        double value = 0;
        if (!TakeDecimal(value, isWhole))
            return false;
        if (isWhole)
            TakeFraction(value);
        if (!std::isfinite(value))
            return false;
        number = isNegative ? -value : value;
        return true;
    }

    bool Take(wchar_t character)
    {
        if (!m_text.starts_with(character))
            return false;
        m_text.remove_prefix(1);
        return true;
    }

    std::wstring_view SkipBlanks()
    {
        m_text.remove_prefix(std::min(m_text.find_first_not_of(kBlanks), m_text.size()));
        return m_text;
    }

private:
    bool TakeDecimal(double& value, bool& isWhole)
    {
        size_t digits = 0;
        for (; !m_text.empty() && IsDigit(m_text[0]); m_text.remove_prefix(1), ++digits)
            value = value * 10 + (m_text[0] - L'0');
        const bool hasPoint = m_text.starts_with(L'.') || m_text.starts_with(L',');
        if (hasPoint && (digits || (m_text.size() > 1 && IsDigit(m_text[1])))) {
            isWhole = false;
            m_text.remove_prefix(1);
            double divisor = 1;
            for (; !m_text.empty() && IsDigit(m_text[0]); m_text.remove_prefix(1), ++digits) {
                value = value * 10 + (m_text[0] - L'0');
                divisor *= 10;
            }
            value /= divisor;
        }
        return digits > 0;
    }

    // "/2" after a whole number, or " 1/2".
    void TakeFraction(double& value)
    {
        const std::wstring_view start = m_text;
        double numerator = 0, divisor = 0;
        bool isWhole = true;
        const bool isMixed = SkipBlanks().size() < start.size() && TakeDecimal(numerator, isWhole) && isWhole;
        if ((isMixed || m_text.size() == start.size()) && Take(L'/') && TakeDecimal(divisor, isWhole) && isWhole &&
            divisor > 0)
            value = isMixed ? value + numerator / divisor : value / divisor;
        else
            m_text = start;
    }

    std::wstring_view m_text;
};

} // namespace

bool ZExNumberParser::ExtractNumberFromString(std::wstring_view text, double& number, std::wstring& rest)
{
    const std::wstring typed = WithTypedSigns(text);
    Reader reader(typed);
    if (!reader.TakeNumber(number))
        return false;
    rest = reader.SkipBlanks();
    rest.erase(rest.find_last_not_of(kBlanks) + 1);
    return true;
}

bool ZExScaleUtil::ScaleStringToDouble(std::wstring_view text, double& scale)
{
    const std::wstring typed = WithTypedSigns(text);
    Reader reader(typed);
    double drawn = 0, real = 1;
    if (!reader.TakeNumber(drawn))
        return false;
    reader.SkipBlanks();
    if (reader.Take(L':')) {
        reader.SkipBlanks();
        if (!reader.TakeNumber(real))
            return false;
    }
    if (!reader.SkipBlanks().empty() || drawn <= 0 || real <= 0 || !std::isfinite(drawn / real))
        return false;
    scale = drawn / real;
    return true;
}
