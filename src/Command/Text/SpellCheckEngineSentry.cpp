/*
 * Runs the spelling engine of a DLL behind the interface that QVxSpellChecker drives. Initialize
 * picks a table row, opens a session and then the lexicons; until that has worked, the checking
 * methods and the changes to options and ignored words turn back at once. A text goes to the
 * engine from one finding to the next, and each finding is held against the punctuation option,
 * the user's own words and the ignored words before the caller hears of it. The session, its
 * lexicon handles and the list of ignored words belong together and are shared by the methods.
 */
#include "Command/Text/SpellCheckEngineSentry.h"

#include "Command/Text/SpellCheckLibrary.h"
#include "MvSpellEng/EntryPoints.h"
#include "Windows/Text/Format.h"
#include "ZOSrv/Preferences/Preferences.h"
#include "ZOSrv/Util.h"

#include <algorithm>
#include <cwctype>

// The base class loads the DLL first, then the member initializers look up their functions one
// after the other. One that is missing makes IsComplete() false for good, so a partly usable
// library is never handed out.
struct QVxSpellCheckEngineSentry::Library : QVxSpellCheckLibrary
{
    Library() : QVxSpellCheckLibrary(L"MvSpellEng.dll") {}

// The pointer takes its type from the declaration in the engine's header, and the exported name is
// the same word with SSCE_ before it: OpenSession looks for "SSCE_OpenSession".
#define ENTRY_POINT(name) decltype(SSCE_##name)* name = Find<decltype(SSCE_##name)>("SSCE_" #name)
    ENTRY_POINT(OpenSession);
    ENTRY_POINT(CloseSession);
    ENTRY_POINT(SetOption);
    ENTRY_POINT(CreateLex);
    ENTRY_POINT(OpenLex);
    ENTRY_POINT(CloseLex);
    ENTRY_POINT(ClearLex);
    ENTRY_POINT(SyncLex);
    ENTRY_POINT(AddToLex);
    ENTRY_POINT(CheckWord);
    ENTRY_POINT(CheckString);
    ENTRY_POINT(Suggest);
#undef ENTRY_POINT
};

// The main lexicons of each language, the two letters of its name, and what else its sessions want.
struct QVxSpellCheckEngineSentry::Row
{
    int code;
    const wchar_t* files[2];
    uint16_t language;
    uint32_t sessionOptions;
};

namespace {

// Characters, not bytes, in each buffer that receives a word from the engine.
constexpr int kWordSize = 81;
constexpr uint32_t kSessionOptions = 0x38690;
constexpr uint16_t kAnyLanguage = 30840;

// Pairs our option bits with the engine's. kIgnoreWordsWithPunctuation has no partner here;
// CheckText deals with it.
constexpr std::pair<uint32_t, uint32_t> kOptions[] = {
    {QVxSpellCheckEngine::kIgnoreCapitalizedWords, SSCE_IGNORE_CAPPED_WORD},
    {QVxSpellCheckEngine::kIgnoreWordsWithNumbers, SSCE_IGNORE_MIXED_DIGITS},
    {QVxSpellCheckEngine::kIgnoreUppercaseWords, SSCE_IGNORE_ALL_CAPS_WORD},
    {QVxSpellCheckEngine::kIgnoreWordsWithMixedCase, SSCE_IGNORE_MIXED_CASE},
};

// A result can name several problems; the first one counts. Bit 64 only says that the text has ended.
int FirstProblem(int result)
{
    // The order decides, from the lowest bit up: 66 is 2 and 64, which gives 2, while 64 alone
    // gives 0.
    for (const int problem : {1, 2, 4, 8, 16, 32, 128})
        if (result & problem)
            return problem;
    return 0;
}

// Gives the index of the first white space at or after `from`, or the text's size if there is
// none. `from` must not lie beyond the end.
size_t NextWhiteSpace(const std::wstring& text, size_t from)
{
    return std::find_if(text.begin() + from, text.end(), [](wchar_t each) { return std::iswspace(each) != 0; }) -
           text.begin();
}

} // namespace

const QVxSpellCheckEngineSentry::Library* QVxSpellCheckEngineSentry::GetLibrary()
{
    // Loaded at the first call and shared by all engines of this class. A library that could not
    // be loaded then isn't tried again while the program runs.
    static const Library library;
    return library.IsComplete() ? &library : nullptr;
}

QVxSpellCheckEngineSentry::~QVxSpellCheckEngineSentry()
{
    // m_isStarted is set only after a session was opened through m_library, so both are valid
    // here.
    if (m_isStarted)
        m_library->CloseSession(m_session);
}

bool QVxSpellCheckEngineSentry::Initialize(int dictionary, uint32_t options)
{
    // Looked up by code, so the order of the rows doesn't matter. Codes 6 and 7 share their files
    // and differ in the session options; 8 and 9 differ in the second file.
    static constexpr Row kRows[] = {
        {0, {L"enu.dct", L"enu2.dct"}, 24941, 0x4000},   // English (United States)
        {1, {L"eng.dct", L"eng2.dct"}, 25202, 0x4000},   // English (United Kingdom)
        {2, {L"enc.dct", L"enc2.dct"}, 25441, 0x4000},   // English (Canada)
        {3, {L"dan.dct", L"dan2.dct"}, 25697, 0},        // Danish
        {4, {L"nld.dct", L"nld2.dct"}, 25717, 0},        // Dutch
        {5, {L"fin.dct", L"fin2.dct"}, 26217, 0x1000},   // Finnish
        {6, {L"fra.dct", L"fra2.dct"}, 26226, 0},        // French
        {7, {L"fra.dct", L"fra2.dct"}, 26226, 0x800},    // French, capitals without accents
        {9, {L"deu.dct", L"deu2.dct"}, 26469, 0},        // German
        {8, {L"deu.dct", L"deuo2.dct"}, 26469, 0},       // German, the older spelling
        {10, {L"ita.dct", L"ita2.dct"}, 26996, 0},       // Italian
        {11, {L"nor.dct", L"nor2.dct"}, 28258, 0},       // Norwegian
        {12, {L"ptg.dct", L"ptg2.dct"}, 28783, 0},       // Portuguese
        {13, {L"ptb.dct", L"ptb2.dct"}, 28770, 0},       // Portuguese (Brazil)
        {14, {L"esp.dct", L"esp2.dct"}, 29552, 0},       // Spanish
        {15, {L"sve.dct", L"sve2.dct"}, 29559, 0x80000}, // Swedish
    };
    // A started engine keeps its dictionary, whatever is asked for now. For another one the caller
    // has to make a new object, as QVxSpellChecker does.
    if (m_isStarted)
        return true;
    const Row* row = std::ranges::find(kRows, dictionary, &Row::code);
    m_library = GetLibrary();
    if (!m_library || row == std::end(kRows))
        return false;

    // Three sources are joined: the bits for every session, those of the language, and those the
    // user has chosen.
    uint32_t sessionOptions = kSessionOptions | row->sessionOptions;
    for (const auto& [option, sessionOption] : kOptions)
        if (options & option)
            sessionOptions |= sessionOption;
    m_ignoresPunctuation = options & kIgnoreWordsWithPunctuation;
    m_session = m_library->OpenSession(row->language, sessionOptions);
    if (m_session < 0)
        return false;
    m_isStarted = OpenDictionaries(*row);
    // The destructor closes the session only of a started engine, so after a failure it has to be
    // closed here.
    if (!m_isStarted)
        m_library->CloseSession(m_session);
    return m_isStarted;
}

// Needs an open session. It doesn't close what it has opened when a later step fails; Initialize
// then ends the session.
bool QVxSpellCheckEngineSentry::OpenDictionaries(const Row& row)
{
    const ZOxSpellCheckPreferences& preferences = *KAxUtil::GetPreferences()->GetSpellCheckPreferences();
    m_ignoredLexicon = m_library->CreateLex(m_session, nullptr, kAnyLanguage);
    if (m_ignoredLexicon < 0 || !LoadCustomDictionary(preferences.GetSpellCheckCustomDictionaryPath()))
        return false;
    const std::wstring folder = preferences.GetSpellCheckMainDictionaryFolderPath();
    // Stops at the first file that can't be opened, so a language works with both of its files or
    // not at all. Folder and file name are joined without a separator, which the folder path has
    // to bring along.
    return std::ranges::all_of(row.files, [&](const wchar_t* file) {
        return m_library->OpenLex(m_session, ToUtf8(folder + file).c_str(), 0) >= 0;
    });
}

void QVxSpellCheckEngineSentry::SetOptions(uint32_t options)
{
    if (!m_isStarted)
        return;
    // Goes through the whole table, so options are switched off as well as on. Initialize can only
    // add bits, as its session is new.
    for (const auto& [option, sessionOption] : kOptions)
        m_library->SetOption(m_session, sessionOption, options & option);
    m_ignoresPunctuation = options & kIgnoreWordsWithPunctuation;
}

// --- Checking ------------------------------------------------------------------------------------------------------

int QVxSpellCheckEngineSentry::CheckWord(const std::wstring& word, std::wstring& replacement)
{
    if (!m_isStarted)
        return kError;
    wchar_t better[kWordSize] = {};
    const int result = m_library->CheckWord(m_session, word.c_str(), better, kWordSize);
    // Zero means that there is nothing to report, and `replacement` stays as it was.
    if (result <= 0)
        return result < 0 ? kError : 0;
    replacement = better;
    const int problem = FirstProblem(result);
    // A positive result without any of the known problem bits counts as an error, because 0 would
    // tell the caller that the word is right.
    return problem ? problem : kError;
}

// Searches from `offset` for the next word to report. When it returns a problem, `offset` is at
// the start of that word, so the caller has to move it on before the next call or will get the
// same word again. An `offset` at or behind the end is an error, but reaching the end by skipping
// words gives 0.
int QVxSpellCheckEngineSentry::CheckText(const std::wstring& text, size_t& offset, std::wstring& word,
                                         std::wstring& replacement)
{
    if (!m_isStarted || offset >= text.size())
        return kError;
    while (offset < text.size()) {
        wchar_t found[kWordSize] = {}, better[kWordSize] = {};
        // The engine moves this position to what it has found. It wants 32 bits, hence the copy.
        auto start = uint32_t(offset);
        const int result = m_library->CheckString(m_session, text.c_str(), &start, found, kWordSize, better, kWordSize);
        if (result < 0)
            return kError;
        offset = start;
        const int problem = FirstProblem(result);
        if (!problem)
            return 0;

        const std::wstring wrong(found);
        // At least one character is passed even if the engine names no word, so the loop can't
        // stand still. The end is held within the text: at offset 4 a word of 3 letters in a text
        // of 6 characters ends at 6, not 7.
        const size_t end = std::min(offset + std::max<size_t>(wrong.size(), 1), text.size());
        // Punctuation counts within the word if it is a full stop, and also directly behind it. In
        // "abc-def" with "abc" reported, text[end] is the hyphen.
        const bool hasPunctuation =
            wrong.find(L'.') != std::wstring::npos || (end < text.size() && std::iswpunct(text[end]));
        if (m_ignoresPunctuation && hasPunctuation) {
            // Skips the rest of the chain too. Going on at `end` would have "def" of "abc-def"
            // checked as a word of its own.
            offset = NextWhiteSpace(text, end);
        } else if (IsCustomWord(wrong) || std::ranges::find(m_ignoredWords, wrong) != m_ignoredWords.end()) {
            offset = end;
        } else {
            word = wrong;
            replacement = better;
            return problem;
        }
    }
    return 0;
}

// True with an empty list means that the engine had nothing good enough. The list is left alone if
// there is no session or no word.
bool QVxSpellCheckEngineSentry::GetSuggestions(const std::wstring& word, std::vector<std::wstring>& suggestions)
{
    if (!m_isStarted || word.empty())
        return false;
    constexpr int kDepth = 50, kBufferSize = 649;
    constexpr int kLeastScore = 50, kMostBelowBest = 20;
    wchar_t buffer[kBufferSize] = {};
    int16_t scores[kMostSuggestions] = {};
    suggestions.clear();
    if (m_library->Suggest(m_session, word.c_str(), kDepth, buffer, kBufferSize, scores, int(kMostSuggestions)) < 0)
        return false;
    // The engine writes the words one behind the other, each with its terminating zero, so a word
    // of 5 letters moves `next` by 6. An empty word ends the list.
    const wchar_t* next = buffer;
    // With a best score of 90 the words down to 70 are taken; with 60 the fixed limit of 50
    // decides, not 40. The first word that fails ends the loop, which counts on the best coming
    // first.
    for (const int score : scores) {
        if (!*next || score < kLeastScore || score < scores[0] - kMostBelowBest)
            break;
        next += suggestions.emplace_back(next).size() + 1;
    }
    return true;
}

// --- The user's words ----------------------------------------------------------------------------------------------

bool QVxSpellCheckEngineSentry::IgnoreAll(const std::wstring& word)
{
    if (!m_isStarted ||
        m_library->AddToLex(m_session, m_ignoredLexicon, word.c_str(), SSCE_IGNORE_ALL_ACTION, nullptr) < 0)
        return false;
    // Noted only after the engine has accepted it, so list and lexicon agree. CheckText compares
    // with this list exactly, including upper and lower case.
    m_ignoredWords.push_back(word);
    return true;
}

bool QVxSpellCheckEngineSentry::ResetIgnoredWords()
{
    if (!m_isStarted || m_library->ClearLex(m_session, m_ignoredLexicon) < 0)
        return false;
    m_ignoredWords.clear();
    return true;
}

bool QVxSpellCheckEngineSentry::OpenCustomWords(const std::wstring& path)
{
    // Runs while Initialize is still at work, so it can rely on m_session but not on m_isStarted.
    m_customLexicon = m_library->OpenLex(m_session, ToUtf8(path).c_str(), 0);
    return m_customLexicon >= 0;
}

void QVxSpellCheckEngineSentry::CloseCustomWords()
{
    // The handle isn't checked, so this and ReloadCustomWords belong after an OpenCustomWords that
    // returned true.
    m_library->CloseLex(m_session, m_customLexicon);
}

void QVxSpellCheckEngineSentry::ReloadCustomWords()
{
    m_library->SyncLex(m_session, m_customLexicon);
}
