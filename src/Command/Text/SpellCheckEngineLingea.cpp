/*
 * Runs a native spelling library behind the common engine interface. Initialize picks the row for
 * the dictionary, starts the library and opens the main dictionary and the user's one; the other
 * calls rely on that handle and on the row's code page, into which words are converted. CheckText
 * cuts a text into words, applies the ignore rules and passes what is left to CheckWord. Ignored
 * words and the custom dictionary take separate slots in the library, so one can be reset without
 * the other.
 */
#include "Command/Text/SpellCheckEngineLingea.h"

#include "Command/Text/SpellCheckLibrary.h"
#include "Windows/Text/CodePage.h"
#include "Windows/Text/Format.h"
#include "ZOSrv/Preferences/Preferences.h"
#include "ZOSrv/Util.h"
#include "libspel/EntryPoints.h"

#include <algorithm>
#include <cwctype>

// Each member is looked up while the object is built: ENTRY_POINT(init) declares a pointer "init"
// with the type of spell_init and searches for "spell_init". The base class is built first, so the
// library is there before the first search.
struct QVxSpellCheckEngineLingea::Library : QVxSpellCheckLibrary
{
    Library() : QVxSpellCheckLibrary(L"libspel.dll") {}

#define ENTRY_POINT(name) decltype(spell_##name)* name = Find<decltype(spell_##name)>("spell_" #name)
    ENTRY_POINT(init);
    ENTRY_POINT(done);
    ENTRY_POINT(open_mdr);
    ENTRY_POINT(close_mdr);
    ENTRY_POINT(open_udr);
    ENTRY_POINT(close_udr);
    ENTRY_POINT(add_udr);
    ENTRY_POINT(del_udr);
    ENTRY_POINT(check_wrd);
    ENTRY_POINT(sim_words);
#undef ENTRY_POINT
};

// What one dictionary needs: its number, its file, the code page for the words sent to the library
// and the language name for opening it.
struct QVxSpellCheckEngineLingea::Row
{
    int code;
    const wchar_t* file;
    int codePage;
    const char* language;
};

namespace {

// Slots for user dictionaries in the library: one is filled word by word through IgnoreAll, the
// other is backed by the user's file.
enum UserDictionary
{
    kIgnoredWords = 0,
    kCustomWords = 1,
};

} // namespace

// A word of a text while its characters are collected.
class QVxSpellCheckEngineLingea::Word
{
public:
    void Add(wchar_t character, size_t position)
    {
        if (text.empty())
            start = position;
        // The first character and the later ones set different flags, so this must happen before
        // the character is appended. "McDonald" gets a starting capital, an inner capital and
        // lower case; "USA" gets both capitals but no lower case.
        const bool isUpper = std::iswupper(character);
        (text.empty() ? startsWithCapital : hasInnerCapital) |= isUpper;
        hasLowerCase |= std::iswlower(character) != 0;
        hasPunctuation |= std::iswpunct(character) != 0;
        text += character;
    }

    std::wstring text;
    size_t start = 0;
    bool startsWithCapital = false;
    bool hasInnerCapital = false;
    bool hasLowerCase = false;
    bool hasPunctuation = false;
};

const QVxSpellCheckEngineLingea::Library* QVxSpellCheckEngineLingea::GetLibrary()
{
    // Built on the first call and shared by all engines from then on.
    static const Library library;
    return library.IsComplete() ? &library : nullptr;
}

QVxSpellCheckEngineLingea::~QVxSpellCheckEngineLingea()
{
    if (!m_isStarted)
        return;
    // Closes in the reverse order of opening. The user's dictionary has to be closed here, because
    // the base destructor can no longer reach this class's override. An engine that isn't started
    // has nothing to end, as Initialize calls done itself when it fails.
    if (HasCustomDictionary())
        CloseCustomWords();
    m_library->close_mdr(m_handle);
    m_library->done();
}

bool QVxSpellCheckEngineLingea::Serves(int dictionary)
{
    // Must match the codes in the table of Initialize; a new row there needs a wider range here.
    return dictionary >= 16 && dictionary <= 18;
}

bool QVxSpellCheckEngineLingea::Initialize(int dictionary, uint32_t options)
{
    static constexpr Row kRows[] = {
        {16, L"csy.dct", 1250, "cz"},
        {17, L"rus.dct", 1251, "ru"},
        {18, L"cat.dct", 1252, "ct"},
    };
    // A second call changes nothing, not even when it brings another dictionary or other options.
    if (m_isStarted)
        return true;
    m_row = std::ranges::find(kRows, dictionary, &Row::code);
    m_library = GetLibrary();
    // For an unknown code the search gives the end of the table, so m_row may be used only after
    // this test.
    if (!m_library || m_row == std::end(kRows))
        return false;
    SetOptions(options);
    // The library wants the code page as text, such as "1250".
    if (m_library->init(std::to_string(m_row->codePage).c_str()) < 0)
        return false;
    m_isStarted = OpenDictionaries();
    if (!m_isStarted)
        m_library->done();
    return m_isStarted;
}

bool QVxSpellCheckEngineLingea::OpenDictionaries()
{
    const ZOxSpellCheckPreferences& preferences = *KAxUtil::GetPreferences()->GetSpellCheckPreferences();
    const std::wstring path = preferences.GetSpellCheckMainDictionaryFolderPath() + m_row->file;
    m_handle = m_library->open_mdr(m_row->language, ToUtf8(path).c_str());
    // The user's dictionary is opened under the handle of the main one, so that must come first.
    // If either fails, the engine doesn't start.
    return m_handle >= 0 && LoadCustomDictionary(preferences.GetSpellCheckCustomDictionaryPath());
}

void QVxSpellCheckEngineLingea::SetOptions(uint32_t options)
{
    // Numbers and uppercase words are left to the library. The other three options are applied
    // while a text is cut into words, so they have no effect on a direct call of CheckWord.
    m_wordFlags = (options & kIgnoreWordsWithNumbers ? SPELL_IGNORE_NUMBERS : 0) +
                  (options & kIgnoreUppercaseWords ? SPELL_IGNORE_UPPERCASE : 0);
    m_ignoresCapitalized = options & kIgnoreCapitalizedWords;
    m_ignoresMixedCase = options & kIgnoreWordsWithMixedCase;
    m_ignoresPunctuation = options & kIgnoreWordsWithPunctuation;
}

std::string QVxSpellCheckEngineLingea::Encode(const std::wstring& word) const
{
    // Uses m_row, so it may be called only after Initialize has found the dictionary.
    return PkCodePage::FromUnicode(word, m_row->codePage);
}

// --- Checking ------------------------------------------------------------------------------------------------------

int QVxSpellCheckEngineLingea::CheckWord(const std::wstring& word, std::wstring& replacement)
{
    if (!m_isStarted)
        return kError;
    // The library gives a negative number on an error, 0 for a wrong word and more for a right
    // one. That is turned round here: 1 means wrong and 0 right. The replacement is left alone
    // unless the word is wrong.
    const int result = m_library->check_wrd(m_handle, Encode(word).c_str(), m_wordFlags, 0);
    if (result < 0)
        return kError;
    if (result == 0)
        replacement = word;
    return result == 0;
}

int QVxSpellCheckEngineLingea::CheckCollected(const Word& word)
{
    // "Praha" counts as capitalized, "McDonald" as mixed case because of its inner capital, and
    // "USA" as neither.
    const bool isIgnored = (m_ignoresCapitalized && word.startsWithCapital && !word.hasInnerCapital) ||
                           (m_ignoresMixedCase && word.hasLowerCase && word.hasInnerCapital) ||
                           (m_ignoresPunctuation && word.hasPunctuation);
    std::wstring replacement;
    return word.text.empty() || isIgnored || IsCustomWord(word.text) ? 0 : CheckWord(word.text, replacement);
}

int QVxSpellCheckEngineLingea::CheckText(const std::wstring& text, size_t& offset, std::wstring& word,
                                         std::wstring& replacement)
{
    if (!m_isStarted)
        return kError;
    // The Unicode character that stands for an embedded object. It is dropped without ending the
    // word, so a word with an object inside is checked in one piece.
    constexpr wchar_t kObject = 0xFFFC;
    word.clear();
    Word collected;
    bool isMarkup = false; // between "<" and ">"
    // Goes one step past the end, where a line end is assumed, so that the last word is checked as
    // well.
    for (size_t i = offset; i <= text.size(); ++i) {
        const wchar_t character = i < text.size() ? text[i] : L'\n';
        const bool isPunctuation = std::iswpunct(character);
        // If words with punctuation are to be ignored, the marks must stay in the word for
        // CheckCollected to see them: "don't" is then one word, otherwise "don" and "t".
        const bool separates =
            std::iswcntrl(character) || std::iswspace(character) || (isPunctuation && !m_ignoresPunctuation);
        if (!separates) {
            const bool isDropped = character == kObject || isMarkup || (isPunctuation && collected.text.empty());
            if (!isDropped)
                collected.Add(character, i);
            continue;
        }
        if (const int result = CheckCollected(collected)) {
            if (result > 0) {
                // The offset stays on the wrong word. To go on, the caller has to move it past
                // that word, or the same one is found again.
                offset = collected.start;
                word = replacement = collected.text;
            }
            return result;
        }
        // Comes after the check, so the word before "<" still counts. When punctuation separates,
        // "ab<b>cd" checks "ab" and "cd" and drops the "b" between the brackets.
        if (character == L'<' || character == L'>')
            isMarkup = character == L'<';
        collected = {};
        // All up to here is checked. After a full pass the offset is the length of the text.
        offset = std::min(i, text.size());
    }
    return 0;
}

bool QVxSpellCheckEngineLingea::GetSuggestions(const std::wstring& word, std::vector<std::wstring>& suggestions)
{
    if (!m_isStarted || word.empty())
        return false;
    suggestions.clear();
    std::string buffer(16384, '\0');
    if (m_library->sim_words(m_handle, Encode(word).c_str(), 0, buffer.data(), int(buffer.size()), 0, 0) < 0)
        return false;
    // The suggestions lie one behind the other, each closed by a zero, and an empty one ends the
    // list: "ab", zero, "cd", zero, zero gives two.
    for (const char* next = buffer.c_str(); *next && suggestions.size() < kMostSuggestions;) {
        const std::string_view suggestion(next);
        suggestions.push_back(PkCodePage::ToUnicode(suggestion, m_row->codePage));
        next += suggestion.size() + 1;
    }
    return true;
}

// --- The user's words ----------------------------------------------------------------------------------------------

bool QVxSpellCheckEngineLingea::IgnoreAll(const std::wstring& word)
{
    if (!m_isStarted || m_library->add_udr(m_handle, kIgnoredWords, Encode(word).c_str(), 0) < 0)
        return false;
    // Kept because ResetIgnoredWords deletes the words from the library one by one. A word that
    // the library refused isn't noted.
    m_ignoredWords.push_back(word);
    return true;
}

bool QVxSpellCheckEngineLingea::ResetIgnoredWords()
{
    if (!m_isStarted)
        return false;
    for (const std::wstring& word : m_ignoredWords)
        m_library->del_udr(m_handle, kIgnoredWords, Encode(word).c_str());
    m_ignoredWords.clear();
    return true;
}

bool QVxSpellCheckEngineLingea::OpenCustomWords(const std::wstring& path)
{
    // Needs an open main dictionary but doesn't test m_isStarted, which is still false when this
    // is first called during Initialize.
    return m_library->open_udr(m_handle, kCustomWords, ToUtf8(path).c_str()) >= 0;
}

void QVxSpellCheckEngineLingea::CloseCustomWords()
{
    m_library->close_udr(m_handle, kCustomWords);
}

void QVxSpellCheckEngineLingea::ReloadCustomWords()
{
    // The dictionary is closed and opened again in the same slot so that the library takes in the
    // changed file.
    CloseCustomWords();
    OpenCustomWords(KAxUtil::GetPreferences()->GetSpellCheckPreferences()->GetSpellCheckCustomDictionaryPath());
}
