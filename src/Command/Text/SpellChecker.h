// The application's spell checker: the engine for the user's language, with the user's options and words.
#pragma once

#include "Command/Text/SpellCheckEngine.h"

#include <memory>

class QVxSpellChecker
{
public:
    // Forgets an engine whose dictionary the user has left; with `start` there is one afterwards, if that works.
    static QVxSpellChecker& Get(bool start);

    bool IsInitialized() const { return m_engine != nullptr; }
    bool StartFromPreferences();
    bool SelectDictionary(int code);
    void TakePreferences(); // after the user has changed them
    void Stop() { m_engine.reset(); }

    // The engine's (see there). Without one: an error, or false.
    int CheckWord(const std::wstring& word, std::wstring& replacement);
    int CheckText(const std::wstring& text, size_t& offset, std::wstring& word, std::wstring& replacement);
    bool GetSuggestions(const std::wstring& word, std::vector<std::wstring>& suggestions);
    bool AddToDictionary(const std::wstring& word);
    bool IgnoreAll(const std::wstring& word);
    bool ResetIgnoredWords();
    bool HasCustomDictionary() const;
    void SetCustomDictionary(const std::wstring& path);
    void UpdateCustomDictionary();
    void SetOptions(uint32_t options);

private:
    QVxSpellChecker() = default;

    std::unique_ptr<QVxSpellCheckEngine> m_engine; // started
    int m_dictionary = 0;
};
