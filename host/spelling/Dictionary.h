// Words that are right. A dictionary file holds the path of one of hunspell's, without the suffixes, or words in
// UTF-16, one a line.
#pragma once

#include <hunspell/hunspell.hxx>

#include <memory>
#include <string>
#include <string_view>
#include <unordered_set>
#include <vector>

class Dictionary
{
public:
    bool Open(const std::string& path); // false: it cannot be read
    void Clear();
    void Add(std::wstring word) { m_words.insert(std::move(word)); }
    void Remove(const std::wstring& word) { m_words.erase(word); }

    bool Has(const std::wstring& word) const;
    std::vector<std::wstring> Suggest(const std::wstring& word) const; // the most similar first

private:
    std::unordered_set<std::wstring> m_words;
    std::unique_ptr<Hunspell> m_hunspell;
};

// Which words aren't looked at.
struct WordFilter
{
    bool capitalized = false;
    bool mixedCase = false;
    bool withDigits = false;
    bool upperCase = false;

    bool Ignores(std::wstring_view word) const;
};

// Between encodings by the names that iconv knows. Empty when the text isn't valid.
std::string Recode(std::string_view text, const char* from, const char* to);
std::string FromWide(std::wstring_view text, const char* encoding);
std::wstring ToWide(std::string_view text, const char* encoding);
