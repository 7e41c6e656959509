// What the adapters of spelling engines share: the user's own dictionary, a file in UTF-16 with a word in each line.
#pragma once

#include "Windows/Types.h"

#include <cstdint>
#include <string>
#include <vector>

class QVxSpellCheckEngine
{
public:
    enum Option : uint32_t
    {
        kIgnoreCapitalizedWords = 1,
        kIgnoreWordsWithNumbers = 2,
        kIgnoreUppercaseWords = 4,
        kIgnoreWordsWithMixedCase = 8,
        kIgnoreWordsWithPunctuation = 32,
    };
    static constexpr int kError = -1; // also when the engine isn't started

    QVxSpellCheckEngine() = default;
    QVxSpellCheckEngine(const QVxSpellCheckEngine&) = delete;
    QVxSpellCheckEngine& operator=(const QVxSpellCheckEngine&) = delete;
    virtual ~QVxSpellCheckEngine() = default;

    virtual bool Initialize(int dictionary, uint32_t options) = 0; // true: it is started
    virtual void SetOptions(uint32_t options) = 0;

    // 0: the word is right. Otherwise what is wrong with it; the replacement is the word itself when none is known.
    virtual int CheckWord(const std::wstring& word, std::wstring& replacement) = 0;
    // Looks for the next wrong word from the offset, which then is that of its first character. 0: there is none.
    virtual int CheckText(const std::wstring& text, size_t& offset, std::wstring& word, std::wstring& replacement) = 0;
    virtual bool GetSuggestions(const std::wstring& word, std::vector<std::wstring>& suggestions) = 0; // 8 at most

    virtual bool IgnoreAll(const std::wstring& word) = 0;
    virtual bool ResetIgnoredWords() = 0;

    bool HasCustomDictionary() const { return m_hasCustomDictionary; }
    bool SetCustomDictionary(const std::wstring& path);
    void UpdateCustomDictionary(); // its file has changed
    bool AddToDictionary(const std::wstring& word);

    // That the file of the user's dictionary is missing is said once. This has it said again.
    static void RearmLoadErrorMessage();

protected:
    static constexpr size_t kMostSuggestions = 8;

    // The same file in the engine.
    virtual bool OpenCustomWords(const std::wstring& path) = 0;
    virtual void CloseCustomWords() = 0;
    virtual void ReloadCustomWords() = 0;

    bool LoadCustomDictionary(const std::wstring& path);
    bool IsCustomWord(const std::wstring& word) const;

    bool m_isStarted = false;

private:
    bool ReadCustomWords();

    std::vector<std::wstring> m_customWords;
    bool m_hasCustomDictionary = false;
};
