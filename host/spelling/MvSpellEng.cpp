// A spelling engine: sessions with several lexicons.
#include "Dictionary.h"
#include "MvSpellEng/EntryPoints.h"

#include <cwctype>
#include <map>

namespace {

// Keeps numbered spelling sessions, each with its own options and numbered lexicons. A caller
// opens a session, opens or creates lexicons in it, checks words or whole texts, and closes them
// by the same numbers. Checks go through Session::IsRight, which asks the options first and then
// the lexicons. The sessions live in one map that all calls share, and a number that isn't in it
// gives kError.
constexpr int16_t kError = -1;

struct Lexicon : Dictionary
{
    std::string path; // empty: it isn't kept
};

struct Session
{
    WordFilter ignored;
    std::map<int16_t, Lexicon> lexicons;

    // One lexicon that has the word is enough. Without lexicons, only ignored words are right.
    bool IsRight(const std::wstring& word) const
    {
        return ignored.Ignores(word) ||
               std::ranges::any_of(lexicons, [&](const auto& each) { return each.second.Has(word); });
    }
};

std::map<int16_t, Session>& Sessions()
{
    static std::map<int16_t, Session> sessions;
    return sessions;
}

// The new number is one past the largest in use: after 0, 1 and 2 it is 3, also when 1 was closed,
// but once 2 is closed it is given out again.
template <class Value> int16_t AddTo(std::map<int16_t, Value>& values, Value value)
{
    const int16_t id = values.empty() ? 0 : int16_t(values.rbegin()->first + 1);
    values.emplace(id, std::move(value));
    return id;
}

template <class Value> Value* Find(std::map<int16_t, Value>& values, int16_t id)
{
    const auto found = values.find(id);
    return found == values.end() ? nullptr : &found->second;
}

Lexicon* FindLexicon(int16_t session, int16_t lexicon)
{
    Session* found = Find(Sessions(), session);
    return found ? Find(found->lexicons, lexicon) : nullptr;
}

// Cuts what doesn't fit: "plate" with a size of 4 becomes "pla" and the null. The size counts that
// null, so it must be at least 1.
void CopyText(std::wstring_view text, wchar_t* buffer, int size)
{
    const size_t length = std::min<size_t>(text.size(), size - 1);
    std::copy_n(text.data(), length, buffer);
    buffer[length] = 0;
}

// One call may carry several bits. Options whose bits aren't set keep their value.
void SetOption(WordFilter& ignored, uint32_t option, bool on)
{
    if (option & SSCE_IGNORE_CAPPED_WORD)
        ignored.capitalized = on;
    if (option & SSCE_IGNORE_MIXED_CASE)
        ignored.mixedCase = on;
    if (option & SSCE_IGNORE_MIXED_DIGITS)
        ignored.withDigits = on;
    if (option & SSCE_IGNORE_ALL_CAPS_WORD)
        ignored.upperCase = on;
}

// The end of the word that starts there. Full stops and apostrophes between letters belong to it.
size_t EndOfWord(std::wstring_view text, size_t start)
{
    size_t end = start;
    while (end < text.size()) {
        // In "U.S. law" the first full stop joins, as S follows it, and the second doesn't, so the
        // word is "U.S". Digits count like letters here: "3.14" is one word.
        const bool joins = std::wstring_view(L".'\u2019").find(text[end]) != std::wstring_view::npos &&
                           end + 1 < text.size() && std::iswalnum(text[end + 1]);
        // The test against start keeps a word from beginning with a full stop or apostrophe; then
        // start itself is returned, which means no word.
        if (!std::iswalnum(text[end]) && !(joins && end > start))
            break;
        ++end;
    }
    return end;
}

} // namespace

int16_t SSCE_OpenSession(uint16_t /*language*/, uint32_t options)
{
    Session session;
    SetOption(session.ignored, options, true);
    return AddTo(Sessions(), std::move(session));
}

int16_t SSCE_CloseSession(int16_t session)
{
    return Sessions().erase(session) ? 0 : kError;
}

int16_t SSCE_SetOption(int16_t session, uint32_t option, bool on)
{
    Session* found = Find(Sessions(), session);
    if (!found)
        return kError;
    SetOption(found->ignored, option, on);
    return 0;
}

// Only remembers the path, without reading it. SSCE_SyncLex is what opens it.
int16_t SSCE_CreateLex(int16_t session, const char* path, uint16_t /*language*/)
{
    Session* found = Find(Sessions(), session);
    if (!found)
        return kError;
    Lexicon lexicon;
    lexicon.path = path ? path : "";
    return AddTo(found->lexicons, std::move(lexicon));
}

int16_t SSCE_OpenLex(int16_t session, const char* path, int /*reserved*/)
{
    Session* found = Find(Sessions(), session);
    Lexicon lexicon;
    lexicon.path = path;
    return found && lexicon.Open(path) ? AddTo(found->lexicons, std::move(lexicon)) : kError;
}

int16_t SSCE_CloseLex(int16_t session, int16_t lexicon)
{
    Session* found = Find(Sessions(), session);
    return found && found->lexicons.erase(lexicon) ? 0 : kError;
}

int16_t SSCE_ClearLex(int16_t session, int16_t lexicon)
{
    Lexicon* found = FindLexicon(session, lexicon);
    if (!found)
        return kError;
    found->Clear();
    return 0;
}

// Reads the file again and writes nothing. A lexicon without a path has nothing to read, which
// counts as success.
int16_t SSCE_SyncLex(int16_t session, int16_t lexicon)
{
    Lexicon* found = FindLexicon(session, lexicon);
    return found && (found->path.empty() || found->Open(found->path)) ? 0 : kError;
}

int16_t SSCE_AddToLex(int16_t session, int16_t lexicon, const wchar_t* word, int16_t /*action*/,
                      const wchar_t* /*other*/)
{
    Lexicon* found = FindLexicon(session, lexicon);
    if (!found)
        return kError;
    found->Add(word);
    return 0;
}

int16_t SSCE_CheckWord(int16_t session, const wchar_t* word, wchar_t* replacement, int size)
{
    const Session* found = Find(Sessions(), session);
    if (!found)
        return kError;
    // No correction is looked up: the caller gets its own word back, also when it is right.
    CopyText(word, replacement, size);
    return found->IsRight(word) ? 0 : SSCE_MISSPELLED_WORD;
}

// Finds the next wrong word from *offset on and sets *offset to its start. The caller has to move
// it past the word before the next call, or the same word is found again.
int16_t SSCE_CheckString(int16_t session, const wchar_t* text, uint32_t* offset, wchar_t* word, int wordSize,
                         wchar_t* replacement, int replacementSize)
{
    const Session* found = Find(Sessions(), session);
    if (!found)
        return kError;
    const std::wstring_view all(text);
    size_t start = *offset;
    while (start < all.size()) {
        const size_t end = EndOfWord(all, start);
        const std::wstring each(all.substr(start, end - start));
        if (end > start && !found->IsRight(each)) {
            *offset = uint32_t(start);
            CopyText(each, word, wordSize);
            CopyText(each, replacement, replacementSize);
            return SSCE_MISSPELLED_WORD;
        }
        // Where no word starts, end equals start, so at least one character is skipped and the
        // loop can't hang.
        start = std::max(end, start + 1);
    }
    *offset = uint32_t(all.size());
    return SSCE_END_OF_TEXT;
}

int16_t SSCE_Suggest(int16_t session, const wchar_t* word, int /*depth*/, wchar_t* suggestions, int size,
                     int16_t* scores, int scoreCount)
{
    const Session* found = Find(Sessions(), session);
    if (!found)
        return kError;
    int count = 0;
    for (const auto& [id, lexicon] : found->lexicons)
        for (const std::wstring& suggestion : lexicon.Suggest(word)) {
            const int needed = int(suggestion.size()) + 1;
            // Keeps room for the null that ends the list: with 10 characters, "word" takes 5, and
            // another of four letters needs 5 of the 5 left, so it is refused. This leaves the
            // inner loop only; a later lexicon may still add a shorter one.
            if (count == scoreCount || needed >= size)
                break;
            CopyText(suggestion, suggestions, size);
            suggestions += needed;
            size -= needed;
            // Scores only tell the order: 100, 98, 96 and so on, across all lexicons.
            scores[count] = int16_t(100 - 2 * count);
            ++count;
        }
    *suggestions = 0;
    return int16_t(count);
}
