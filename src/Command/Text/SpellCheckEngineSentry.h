// Checks texts with the engine "MvSpellEng.dll", which knows most languages.
#pragma once

#include "Command/Text/SpellCheckEngine.h"

class QVxSpellCheckEngineSentry : public QVxSpellCheckEngine
{
public:
    ~QVxSpellCheckEngineSentry() override;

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

    static const Library* GetLibrary(); // null: there is none
    bool OpenDictionaries(const Row& row);

    // Set by Initialize and not owned: the library is a static object that outlasts the engine.
    const Library* m_library = nullptr;
    // Handles that the engine gives out. A negative one stands for a failure or for nothing opened
    // yet.
    int16_t m_session = -1;
    int16_t m_ignoredLexicon = -1;
    int16_t m_customLexicon = -1;
    // Applied by CheckText itself, since the session has no option for it.
    bool m_ignoresPunctuation = false;
    // The same words as in m_ignoredLexicon, kept here so that CheckText can compare what the
    // engine reports.
    std::vector<std::wstring> m_ignoredWords;
};
