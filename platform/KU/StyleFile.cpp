/*
 * Loads a whole text file when the reader is made and hands it out one line per call of Next. Next
 * keeps the first word as keyword and the rest as text, which GetLengths and GetValues then take
 * apart into numbers. A unit line is used up inside Next and changes the factor that GetLengths
 * applies from there on. An error is kept as a flag that ends the reading, so callers ask
 * HasFailed when Next gives false and after taking numbers.
 */
#include "KU/StyleFile.h"

#include "JAx/String.h"
#include "WyKernel/Unit.h"

#include <charconv>
#include <cmath>
#include <fstream>
#include <sstream>

namespace {

constexpr std::wstring_view kBlanks = L" \t\r\uFEFF";
constexpr double kEndless = 1e15; // no unit makes a smaller number infinite

std::wstring TakeWord(std::wstring_view& text)
{
    text.remove_prefix(std::min(text.find_first_not_of(kBlanks), text.size()));
    const std::wstring word(text.substr(0, text.find_first_of(kBlanks)));
    text.remove_prefix(word.size());
    return word;
}

// The whole word has to be a number: 45 passes, 45deg doesn't. The comparison with kEndless also
// turns away inf and nan, which from_chars accepts.
bool ReadNumber(std::wstring_view word, double& number)
{
    const std::string digits = JAx::MakeNarrowString(word);
    const auto [end, error] = std::from_chars(digits.data(), digits.data() + digits.size(), number);
    return error == std::errc() && end == digits.data() + digits.size() && std::abs(number) < kEndless;
}

} // namespace

KUxStyleFileReader::KUxStyleFileReader(const std::wstring& path)
{
    std::ifstream file(JAx::MakeNarrowString(path));
    std::ostringstream content;
    // Inserting an empty buffer sets the fail state of the stream, so a file without content
    // counts as failed too.
    m_hasFailed = !file || !(content << file.rdbuf());
    m_content = JAx::MakeWideString(content.str());
}

bool KUxStyleFileReader::Next()
{
    while (!m_hasFailed && m_next < m_content.size()) {
        const size_t end = std::min(m_content.find(L'\n', m_next), m_content.size());
        std::wstring_view text = std::wstring_view(m_content).substr(m_next, end - m_next);
        m_next = end + 1;

        m_keyword = TakeWord(text);
        if (m_keyword.empty() || m_keyword[0] == L'#')
            continue;
        text.remove_prefix(std::min(text.find_first_not_of(kBlanks), text.size()));
        // With nothing behind the keyword find_last_not_of gives npos, and npos + 1 is 0, which
        // leaves the text empty.
        m_text = text.substr(0, text.find_last_not_of(kBlanks) + 1);
        if (m_keyword != L"unit")
            return true;

        const KYxUnitSimple unit = KYxUnitSimple::FromText(m_text);
        if (unit.Type() == KYxUnitSimple::Length) {
            m_unit = unit.InternalFactor();
            m_unitText = m_text;
        } else
            Fail();
    }
    return false;
}

std::vector<double> KUxStyleFileReader::GetLengths()
{
    std::vector<double> lengths;
    std::wstring_view text = m_text;
    for (std::wstring word = TakeWord(text); !word.empty(); word = TakeWord(text)) {
        double number = 0;
        if (!ReadNumber(word, number))
            Fail();
        lengths.push_back(number * m_unit);
    }
    return lengths;
}

std::map<std::wstring, std::vector<double>> KUxStyleFileReader::GetValues()
{
    std::map<std::wstring, std::vector<double>> values;
    std::vector<double>* current = nullptr;
    std::wstring_view text = m_text;
    for (std::wstring word = TakeWord(text); !word.empty(); word = TakeWord(text)) {
        double number = 0;
        // A word that comes twice continues its list: "dashes 2 dashes 3" gives 2 and 3. A number
        // before the first word is an error.
        if (!ReadNumber(word, number))
            current = &values[word];
        else if (current)
            current->push_back(number);
        else
            Fail();
    }
    return values;
}
