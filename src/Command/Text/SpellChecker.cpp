/*
 * Keeps one spell checker for the whole program and hands calls on to its engine. Get compares the
 * dictionary in use with the preferences, drops an engine that no longer fits and, if asked to,
 * starts a new one through SelectDictionary, which also decides between the two engine classes.
 * The forwarding methods answer with an error or false, or do nothing, while there is no engine,
 * so callers need not ask first.
 */
#include "Command/Text/SpellChecker.h"

#include "Command/Text/SpellCheckEngineLingea.h"
#include "Command/Text/SpellCheckEngineSentry.h"
#include "Main/LibrarySetup.h"
#include "ZOSrv/Preferences/Preferences.h"
#include "ZOSrv/Util.h"

// The engine closes its dictionaries while the library is still whole.
static const QVxLibrarySetup s_setup([] {}, [] { QVxSpellChecker::Get(false).Stop(); });

static const ZOxSpellCheckPreferences& GetPreferences()
{
    return *KAxUtil::GetPreferences()->GetSpellCheckPreferences();
}

QVxSpellChecker& QVxSpellChecker::Get(bool start)
{
    static QVxSpellChecker checker;
    // The preference wins: an engine that SelectDictionary started with another code lasts only
    // until the next call of Get.
    if (checker.m_dictionary != GetPreferences().GetSpellCheckDictionary())
        checker.Stop();
    // After a failed start there is still no engine, so the next call with `start` tries again.
    if (start && !checker.IsInitialized())
        checker.StartFromPreferences();
    return checker;
}

// Turns the five separate preferences into the bits that the engines take.
static uint32_t GetChosenOptions()
{
    const ZOxSpellCheckPreferences& preferences = GetPreferences();
    const std::pair<bool, uint32_t> options[] = {
        {preferences.GetIgnoreCapitalizedWords(), QVxSpellCheckEngine::kIgnoreCapitalizedWords},
        {preferences.GetIgnoreWordsWithNumbers(), QVxSpellCheckEngine::kIgnoreWordsWithNumbers},
        {preferences.GetIgnoreUppercaseWords(), QVxSpellCheckEngine::kIgnoreUppercaseWords},
        {preferences.GetIgnoreWordsWithMixedCase(), QVxSpellCheckEngine::kIgnoreWordsWithMixedCase},
        {preferences.GetIgnoreWordsWithPunctuation(), QVxSpellCheckEngine::kIgnoreWordsWithPunctuation},
    };
    uint32_t bits = 0;
    for (const auto& [isChosen, option] : options)
        if (isChosen)
            bits |= option;
    return bits;
}

bool QVxSpellChecker::StartFromPreferences()
{
    return SelectDictionary(GetPreferences().GetSpellCheckDictionary());
}

bool QVxSpellChecker::SelectDictionary(int code)
{
    // Keeps the running engine, and with it the words that the user has ignored so far.
    if (m_engine && m_dictionary == code)
        return true;

    Stop(); // an engine works with one dictionary at a time
    if (QVxSpellCheckEngineLingea::Serves(code))
        m_engine = std::make_unique<QVxSpellCheckEngineLingea>();
    else
        m_engine = std::make_unique<QVxSpellCheckEngineSentry>();
    if (!m_engine->Initialize(code, GetChosenOptions())) {
        // An engine that didn't start is thrown away, so that having one means having one that
        // works. m_dictionary keeps its old value.
        Stop();
        return false;
    }
    m_dictionary = code;
    return true;
}

int QVxSpellChecker::CheckWord(const std::wstring& word, std::wstring& replacement)
{
    return m_engine ? m_engine->CheckWord(word, replacement) : QVxSpellCheckEngine::kError;
}

int QVxSpellChecker::CheckText(const std::wstring& text, size_t& offset, std::wstring& word, std::wstring& replacement)
{
    return m_engine ? m_engine->CheckText(text, offset, word, replacement) : QVxSpellCheckEngine::kError;
}

bool QVxSpellChecker::GetSuggestions(const std::wstring& word, std::vector<std::wstring>& suggestions)
{
    return m_engine && m_engine->GetSuggestions(word, suggestions);
}

bool QVxSpellChecker::AddToDictionary(const std::wstring& word)
{
    return m_engine && m_engine->AddToDictionary(word);
}

bool QVxSpellChecker::IgnoreAll(const std::wstring& word)
{
    return m_engine && m_engine->IgnoreAll(word);
}

bool QVxSpellChecker::ResetIgnoredWords()
{
    return m_engine && m_engine->ResetIgnoredWords();
}

bool QVxSpellChecker::HasCustomDictionary() const
{
    return m_engine && m_engine->HasCustomDictionary();
}

void QVxSpellChecker::SetCustomDictionary(const std::wstring& path)
{
    if (m_engine)
        m_engine->SetCustomDictionary(path);
}

void QVxSpellChecker::UpdateCustomDictionary()
{
    if (m_engine)
        m_engine->UpdateCustomDictionary();
}

void QVxSpellChecker::SetOptions(uint32_t options)
{
    if (m_engine)
        m_engine->SetOptions(options);
}

// Brings the running engine up to date with options and custom dictionary. A new language isn't
// handled here; Get notices it and drops the engine.
void QVxSpellChecker::TakePreferences()
{
    QVxSpellCheckEngine::RearmLoadErrorMessage();
    SetOptions(GetChosenOptions());
    SetCustomDictionary(GetPreferences().GetSpellCheckCustomDictionaryPath());
}
