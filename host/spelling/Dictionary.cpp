/*
 * Checks spelling against a plain word list or a Hunspell dictionary, whichever the opened file
 * turns out to be. Open fills either m_words or m_hunspell, and Has asks the words first. Text
 * passes through Recode on its way from the file and to and from Hunspell, which works in the
 * encoding of its own dictionary. WordFilter stands apart and judges a word by its letters alone.
 */
#include "Dictionary.h"

#include <algorithm>
#include <cwctype>
#include <filesystem>
#include <fstream>
#include <iconv.h>
#include <iterator>

std::string Recode(std::string_view text, const char* from, const char* to)
{
    const iconv_t converter = iconv_open(to, from);
    if (converter == iconv_t(-1))
        return {};
    // Enough for one input byte becoming a wide character of four bytes. Running out of room would
    // count as a failure below.
    std::string recoded(4 * text.size() + 4, '\0');
    char* input = const_cast<char*>(text.data());
    char* output = recoded.data();
    size_t inputLeft = text.size();
    size_t outputLeft = recoded.size();
    // One invalid or incomplete character makes the whole result empty, not just shorter.
    const bool isValid = iconv(converter, &input, &inputLeft, &output, &outputLeft) != size_t(-1);
    iconv_close(converter);
    recoded.resize(isValid ? recoded.size() - outputLeft : 0);
    return recoded;
}

std::string FromWide(std::wstring_view text, const char* encoding)
{
    return Recode({reinterpret_cast<const char*>(text.data()), text.size() * sizeof(wchar_t)}, "WCHAR_T", encoding);
}

std::wstring ToWide(std::string_view text, const char* encoding)
{
    const std::string wide = Recode(text, encoding, "WCHAR_T");
    std::wstring result(wide.size() / sizeof(wchar_t), L'\0');
    // Copied byte by byte, since the buffer of a std::string need not be aligned for wchar_t.
    std::ranges::copy(wide, reinterpret_cast<char*>(result.data()));
    return result;
}

bool Dictionary::Open(const std::string& path)
{
    // Done before reading, so a failed Open leaves an empty dictionary, not the previous one.
    Clear();
    m_hunspell.reset();
    std::ifstream file(path, std::ios::binary);
    const std::string content{std::istreambuf_iterator<char>(file), {}};
    if (!file)
        return false;

    // In UTF-16LE a leading slash is followed by a zero byte, so 2F 00 begins a word list, while
    // 2F 75 begins the path "/u...".
    if (content.size() > 1 && content[0] == '/' && content[1] != '\0') {
        const std::string base = content.substr(0, content.find_first_of("\r\n"));
        if (!std::filesystem::exists(base + ".dic") || !std::filesystem::exists(base + ".aff"))
            return false;
        m_hunspell = std::make_unique<Hunspell>((base + ".aff").c_str(), (base + ".dic").c_str());
        return true;
    }
    const std::wstring words = ToWide(content, "UTF-16LE");
    // The byte order mark counts as a separator, or it would stick to the first word.
    constexpr wchar_t kBetween[] = L"\r\n\uFEFF";
    for (size_t start = words.find_first_not_of(kBetween); start != std::wstring::npos;) {
        // Without a final line break the search finds nothing, and min turns that into the end of
        // the text. "ab\r\ncd" gives 0 to 2, then 4 to 6.
        const size_t end = std::min(words.find_first_of(kBetween, start), words.size());
        Add(words.substr(start, end - start));
        start = words.find_first_not_of(kBetween, end);
    }
    return true;
}

void Dictionary::Clear()
{
    m_words.clear();
}

namespace {
// As a sentence or a heading has it: "Gusset" and "GUSSET", but not "GusSet".
std::wstring WithoutCapitals(std::wstring word)
{
    const auto isUpper = [](wchar_t each) { return std::iswupper(each) != 0; };
    // Skips the first letter, or nothing if the word is empty. "GusSet" has one capital in the
    // rest and also small letters, so it stays as it is.
    const auto rest = std::ranges::count_if(word.begin() + !word.empty(), word.end(), isUpper);
    if (rest == 0 || std::ranges::none_of(word, [](wchar_t each) { return std::iswlower(each) != 0; }))
        std::ranges::transform(word, word.begin(), [](wchar_t each) { return wchar_t(std::towlower(each)); });
    return word;
}
} // namespace

bool Dictionary::Has(const std::wstring& word) const
{
    // A listed "gusset" also covers "Gusset" and "GUSSET", but a listed "Gusset" doesn't cover
    // "gusset".
    if (m_words.contains(word) || m_words.contains(WithoutCapitals(word)))
        return true;
    if (!m_hunspell)
        return false;
    const std::string encoded = FromWide(word, m_hunspell->get_dic_encoding());
    // A word that can't be written in the dictionary's encoding comes back empty and counts as
    // unknown.
    return !encoded.empty() && m_hunspell->spell(encoded);
}

std::vector<std::wstring> Dictionary::Suggest(const std::wstring& word) const
{
    std::vector<std::wstring> suggestions;
    const std::string encoded = m_hunspell ? FromWide(word, m_hunspell->get_dic_encoding()) : std::string();
    if (!encoded.empty())
        for (const std::string& suggestion : m_hunspell->suggest(encoded))
            suggestions.push_back(ToWide(suggestion, m_hunspell->get_dic_encoding()));
    return suggestions;
}

// One enabled rule that fits is enough, and a word may fit several: "M8" is capitalized, has a
// digit and has no small letters.
bool WordFilter::Ignores(std::wstring_view word) const
{
    const auto isUpper = [](wchar_t each) { return std::iswupper(each) != 0; };
    const auto isLower = [](wchar_t each) { return std::iswlower(each) != 0; };
    const bool hasLower = std::ranges::any_of(word, isLower);
    // The min keeps substr from throwing on an empty word.
    const bool hasInnerCapital = std::ranges::any_of(word.substr(std::min<size_t>(1, word.size())), isUpper);
    const bool isCapitalized = !word.empty() && isUpper(word[0]) && !hasInnerCapital;
    return (capitalized && isCapitalized) || (mixedCase && hasLower && hasInnerCapital) ||
           (withDigits && std::ranges::any_of(word, [](wchar_t each) { return std::iswdigit(each) != 0; })) ||
           (upperCase && !hasLower && std::ranges::any_of(word, isUpper));
}
