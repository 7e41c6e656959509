/*
 * Writes the fields of a text as codes between markers, and gets the shown text back from such
 * codes. A field with an info builds its code from that: a "value" code with the name and format
 * of a parameter, or a "text" code with mere words. A field without one splits its stored code,
 * decodes the words and looks the parameter up by name in the database. Both kinds of code end
 * with a text to show, which serves where there is no database.
 */
#include "ky/Text/TextField.h"

#include "WyKernel/Fragment.h"

#include <charconv>
#include <fmt/format.h>
#include <fmt/xchar.h>

// A code is a word and arguments, separated by blanks: "value Width 2 0 1 1 10.00". What could be taken for something
// else, here or in the formats through which texts go, is written as a number: "%20:".
namespace {

constexpr std::wstring_view kStart = L"#<", kEnd = L">#";

constexpr std::wstring_view kValue = L"value"; // name, precision, comma, leading and trailing zeros, text
constexpr std::wstring_view kText = L"text";

// "d 1" becomes "d%20:1". No blank is left in the result, on which Split relies. An empty text
// becomes a lone %, because an empty word would vanish between the blanks and evaluate would count
// too few words.
std::wstring Encode(std::wstring_view text)
{
    std::wstring result;
    for (const wchar_t character : text) {
        const bool isPlain = (character >= L'0' && character <= L'9') || (character >= L'A' && character <= L'Z') ||
                             (character >= L'a' && character <= L'z') || character == L'_' || character == L'.';
        if (isPlain)
            result += character;
        else
            result += fmt::format(L"%{:X}:", uint32_t(character));
    }
    return result.empty() ? L"%" : result;
}

// The inverse of Encode. Nothing is returned for a % without a colon after it, for a number that
// is empty or has other than hexadecimal digits, such as "%2G:", and for one above 10FFFF.
std::optional<std::wstring> Decode(std::wstring_view text)
{
    std::wstring result;
    if (text == L"%")
        return result;
    for (size_t i = 0; i < text.size(); ++i) {
        if (text[i] != L'%') {
            result += text[i];
            continue;
        }
        const size_t end = text.find(L':', i);
        if (end == std::wstring_view::npos)
            return {};
        const std::wstring_view digits = text.substr(i + 1, end - i - 1);
        const std::string narrow(digits.begin(), digits.end());
        uint32_t value = 0;
        const auto [stop, error] = std::from_chars(narrow.data(), narrow.data() + narrow.size(), value, 16);
        if (error != std::errc() || stop != narrow.data() + narrow.size() || value > 0x10FFFF)
            return {};
        result += wchar_t(value);
        // The loop's own step then passes the colon.
        i = end;
    }
    return result;
}

std::vector<std::wstring> Split(std::wstring_view code)
{
    std::vector<std::wstring> words;
    while (!code.empty()) {
        const size_t blank = code.find(L' ');
        // A blank at the very start gives no word, so several blanks in a row count as one.
        if (blank != 0)
            words.emplace_back(code.substr(0, blank));
        code.remove_prefix(blank == std::wstring_view::npos ? code.size() : blank + 1);
    }
    return words;
}

std::wstring BuildValueCode(const KYxEmbeddedParameter& parameter, const std::wstring& text)
{
    return fmt::format(L"{} {} {} {:d} {:d} {:d} {}", kValue, Encode(parameter.GetName()), parameter.precision,
                       parameter.decimalComma, parameter.leadingZeros, parameter.trailingZeros, Encode(text));
}

} // namespace

void pkdbGetFieldMarkers(std::wstring& start, std::wstring& end)
{
    start = kStart;
    end = kEnd;
}

std::wstring PkDbField::getFieldCode(int form) const
{
    return form == MarkedCode ? std::wstring(kStart) + m_code + std::wstring(kEnd) : m_text;
}

void PkDbField::setFieldCode(std::wstring_view code)
{
    // A code may come with its markers or without them; the same words are stored either way.
    if (code.starts_with(kStart) && code.ends_with(kEnd) && code.size() >= kStart.size() + kEnd.size())
        code = code.substr(kStart.size(), code.size() - kStart.size() - kEnd.size());
    m_code = code;
}

bool PkDbField::evaluate(const PkDbDatabase* database)
{
    const std::vector<std::wstring> words = Split(m_code);
    // The number of words must fit exactly. In "value Width 2 0 1 1 10.00" the parameter Width has
    // the precision 2, no decimal comma, and both leading and trailing zeros. For anything else
    // the shown text stays as it was.
    const bool isText = words.size() == 2 && words[0] == kText, isValue = words.size() == 7 && words[0] == kValue;
    const std::optional<std::wstring> text = isText || isValue ? Decode(words.back()) : std::nullopt;
    if (!text)
        return false;
    // The text from the code is taken first, so it is still shown when the parameter can't be
    // found below and the result is false.
    m_text = *text;
    if (isText || !database)
        return true;
    const std::optional<std::wstring> name = Decode(words[1]);
    if (!name || !database->GetParameters())
        return false;
    KYxEmbeddedParameter parameter;
    parameter.scalar = database->GetParameters()->FindVariable(*name);
    parameter.precision = int(std::wcstol(words[2].c_str(), nullptr, 10));
    parameter.decimalComma = words[3] == L"1";
    parameter.leadingZeros = words[4] == L"1";
    parameter.trailingZeros = words[5] == L"1";
    if (!parameter.scalar)
        return false;
    m_text = parameter.GetValueText();
    return true;
}

KYxFieldInfo::KYxFieldInfo(const KYxEmbeddedParameter& parameter)
    : precision(parameter.precision), fieldText(parameter.GetValueText()), scalar(parameter.scalar),
      embeddedParameter(parameter), decimalComma(parameter.decimalComma), leadingZeros(parameter.leadingZeros),
      trailingZeros(parameter.trailingZeros), firstText(parameter.GetName())
{
}

// The info belongs to one field alone, so the copy gets its own, and evaluating one field doesn't
// change the text of the other.
KYxTextField::KYxTextField(const KYxTextField& other)
    : PkDbField(other), m_info(other.m_info ? std::make_unique<KYxFieldInfo>(*other.m_info) : nullptr),
      m_type(other.m_type), m_fieldId(other.m_fieldId)
{
}

KYxEmbeddedParameter KYxTextField::GetParameter() const
{
    // Needs an info. A whole embedded parameter takes precedence; otherwise one is put together
    // from the separate members, and its name is drawn from the shown text if none was kept.
    if (m_info->embeddedParameter)
        return *m_info->embeddedParameter;
    KYxEmbeddedParameter parameter;
    parameter.scalar = m_info->scalar;
    parameter.name = m_info->firstText.empty() ? KYxEmbeddedParameter::ExtractParamNameFromErrorToken(m_info->fieldText)
                                               : m_info->firstText;
    parameter.precision = m_info->precision;
    parameter.decimalComma = m_info->decimalComma;
    parameter.leadingZeros = m_info->leadingZeros;
    parameter.trailingZeros = m_info->trailingZeros;
    return parameter;
}

std::wstring KYxTextField::getFieldCode(int form) const
{
    if (!m_info)
        return PkDbField::getFieldCode(form);
    if (form != MarkedCode)
        return m_info->fieldText;
    // A value that has been set goes into the code in place of the field's text. The form without
    // markers, above, doesn't use it.
    const std::wstring& text = m_info->value.empty() ? m_info->fieldText : m_info->value;
    const bool isOwn =
        m_type == EmbeddedParameter && GetParameter().path.IsEmpty(); // another's isn't found by its name
    const std::wstring code = isOwn ? BuildValueCode(GetParameter(), text) : std::wstring(kText) + L" " + Encode(text);
    return std::wstring(kStart) + code + std::wstring(kEnd);
}

bool KYxTextField::evaluate(const PkDbDatabase* database)
{
    if (!m_info)
        return PkDbField::evaluate(database);
    // The parameter holds its scalar directly, so no database is needed here. Fields of other
    // types keep the text they have.
    if (m_type == EmbeddedParameter)
        m_info->fieldText = GetParameter().GetValueText();
    return true;
}
