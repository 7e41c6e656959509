// Checks Czech, Russian and Catalan texts with the engine "libspel.dll".
#pragma once

#include "Command/Text/SpellCheckEngine.h"

// Connects the common spelling interface to a native library that works with handles and code
// pages. Serves tells whether a dictionary number belongs here, and Initialize must succeed before
// words can be checked or ignored. The library itself is shared, while the handle, options and
// ignored words belong to each engine.
class QVxSpellCheckEngineLingea : public QVxSpellCheckEngine
{
public:
    ~QVxSpellCheckEngineLingea() override;

    static bool Serves(int dictionary);

    bool Initialize(int dictionary, uint32_t options) override;
    void SetOptions(uint32_t options) override;
    int CheckWord(const std::wstring& word, std::wstring& replacement) override;
    int CheckText(const std::wstring& text, size_t& offset, std::wstring& word, std::wstring& replacement) override;
    bool GetSuggestions(const std::wstring& word, std::vector<std::wstring>& suggestions) override;
    bool IgnoreAll(const std::wstring& word) override;
    bool ResetIgnoredWords() override;

protected:
    bool OpenCustomWords(const std::wstring& path) override;
    void CloseCustomWords() override;
    void ReloadCustomWords() override;

private:
    struct Library;
    struct Row;
    class Word;

    static const Library* GetLibrary(); // null: there is none
    bool OpenDictionaries();
    std::string Encode(const std::wstring& word) const;
    int CheckCollected(const Word& word);

    const Library* m_library = nullptr;
    // Points into a static table in Initialize, so it is not owned.
    const Row* m_row = nullptr;
    // Valid from 0 upwards; a negative value means that no main dictionary is open.
    int m_handle = -1;
    int m_wordFlags = 0;
    bool m_ignoresCapitalized = false;
    bool m_ignoresMixedCase = false;
    bool m_ignoresPunctuation = false;
    // In the order they were added, for ResetIgnoredWords.
    std::vector<std::wstring> m_ignoredWords;
};
