/*
 * Writes values as tokens that end in a blank, and reads them back from the front of the text in
 * the same order. The reader cuts off what it has read and keeps a failure once it is set, so a
 * caller can read a whole object and ask HasFailed at the end.
 */
#include "tqu/Stream.h"

#include "JAx/String.h"
#include "tqu/Database.h"

#include <algorithm>
#include <charconv>
#include <cmath>
#include <limits>

namespace {

template <class Number> void Append(std::string& text, Number number)
{
    char digits[32];
    text.append(digits, std::to_chars(std::begin(digits), std::end(digits), number).ptr);
    text += ' ';
}

template <class Number> bool Parse(std::string_view token, Number& number)
{
    const auto [end, error] = std::from_chars(token.data(), token.data() + token.size(), number);
    // The number must fill the token: of "12x" from_chars takes 12 and stops at the x, which is a
    // failure here.
    return error == std::errc() && end == token.data() + token.size();
}

} // namespace

void TQuWriter::PutReal(double value)
{
    constexpr double kLargest = std::numeric_limits<double>::max();
    // What is no number, or too large for one, would make the whole file unreadable.
    value = std::isnan(value) ? 0 : std::clamp(value, -kLargest, kLargest);
    Append(m_text, value); // the shortest text that reads back as the same number
}

void TQuWriter::PutSigned(int64_t value)
{
    Append(m_text, value);
}

void TQuWriter::PutUnsigned(uint64_t value)
{
    Append(m_text, value);
}

void TQuWriter::PutString(std::string_view value)
{
    m_text += '"';
    for (const char c : value)
        if (c == '\n')
            m_text += "\\n";
        else {
            if (c == '"' || c == '\\')
                m_text += '\\';
            m_text += c;
        }
    m_text += "\" ";
}

void TQuWriter::PutString(const std::wstring& value)
{
    PutString(std::string_view(JAx::MakeNarrowString(value)));
}

void TQuWriter::PutRef(const TQuRefBase& ref)
{
    const TQuIDed* target = ref.GetTarget();
    // Anything else is written as 0, which FindObject doesn't count as a failure.
    const bool isSaved = target && target->GetSegment() == &m_segment && !target->GetMeta()->IsTransient();
    PutUnsigned(isSaved ? ref.GetObjID() : 0);
}

std::string_view TQuReader::GetToken()
{
    const std::string_view token = m_text.substr(0, m_text.find(' '));
    m_failed = m_failed || token.empty();
    m_text.remove_prefix(std::min(token.size() + 1, m_text.size()));
    return token;
}

size_t TQuReader::GetCount()
{
    // The limit is the length before the count is cut off, 8 for "3 1 2 3 ". A damaged count of a
    // billion in a short text fails here, before any element is read.
    return GetUnsigned(m_text.size());
}

double TQuReader::GetReal()
{
    double value = 0.0;
    // m_failed comes last, so the token is cut off even after an earlier failure. from_chars
    // accepts inf and nan, hence the test for finite values.
    m_failed = !Parse(GetToken(), value) || !std::isfinite(value) || m_failed;
    return m_failed ? 0.0 : value;
}

int64_t TQuReader::GetSigned(int64_t lowest, int64_t highest)
{
    int64_t value = 0;
    // For an int8_t member the limits are -128 and 127: 200 fails and gives 0 instead of being cut
    // to -56.
    m_failed = !Parse(GetToken(), value) || value < lowest || value > highest || m_failed;
    return m_failed ? 0 : value;
}

uint64_t TQuReader::GetUnsigned(uint64_t highest)
{
    uint64_t value = 0;
    m_failed = !Parse(GetToken(), value) || value > highest || m_failed;
    return m_failed ? 0 : value;
}

void TQuReader::GetString(std::string& value)
{
    value.clear();
    // Skips the opening quotation mark, which is tested only after the loop.
    size_t i = 1;
    for (; i < m_text.size() && m_text[i] != '"'; ++i) {
        const bool isEscaped = m_text[i] == '\\' && i + 1 < m_text.size();
        if (isEscaped)
            ++i;
        value += isEscaped && m_text[i] == 'n' ? '\n' : m_text[i];
    }
    if (m_text.empty() || m_text.front() != '"' || i >= m_text.size()) {
        m_failed = true;
        value.clear();
        m_text = {};
        return;
    }
    // i is at the closing mark: for "ab" it is 3, and 5 characters go.
    m_text.remove_prefix(std::min(i + 2, m_text.size())); // with the blank behind the quotation mark
}

void TQuReader::GetString(std::wstring& value)
{
    std::string narrow;
    GetString(narrow);
    value = JAx::MakeWideString(narrow);
}

TQuRefBase TQuReader::FindObject()
{
    const uint64_t id = GetUnsigned(std::numeric_limits<uint32_t>::max());
    TQuRefBase ref = m_segment.Find(static_cast<uint32_t>(id));
    // An id without an object is a failure, so objects must be in the segment before references to
    // them are read.
    m_failed = m_failed || (id && !ref);
    return ref;
}
