// A spelling engine: main dictionaries, each with two of the user.
#include "Dictionary.h"
#include "libspel/EntryPoints.h"

#include <array>
#include <cstring>
#include <map>

namespace {

// Keeps main dictionaries under integer handles, each with two user dictionaries that are opened,
// changed and emptied separately. Words arrive in the code page given to spell_init, are decoded
// for the lookup, and suggestions are encoded back. That encoding is shared by all handles, so
// spell_init has to come before any call that takes a word.
constexpr int kError = -1;

struct Language
{
    Dictionary main;
    std::array<Dictionary, 2> users;
};

std::map<int, Language> s_languages;
std::string s_encoding;

Language* Find(int handle)
{
    const auto found = s_languages.find(handle);
    return found == s_languages.end() ? nullptr : &found->second;
}

// The range check comes before the index, so any other slot than 0 or 1 gives null, as an unknown
// handle does.
Dictionary* FindUsers(int handle, int which)
{
    Language* language = Find(handle);
    return language && (which == 0 || which == 1) ? &language->users[which] : nullptr;
}

std::wstring Decode(const char* word)
{
    return ToWide(word, s_encoding.c_str());
}

} // namespace

int spell_init(const char* codePage)
{
    s_encoding = std::string("CP") + codePage;
    // Converting a plain letter is the trial: "1252" becomes "CP1252", and an empty result means
    // that the encoding can't be used.
    return ToWide("a", s_encoding.c_str()).empty() ? kError : 0;
}

void spell_done()
{
    s_languages.clear();
}

int spell_open_mdr(const char* /*language*/, const char* path)
{
    Language language;
    // Opened before it gets a handle, so a failure leaves nothing in the map.
    if (!language.main.Open(path))
        return kError;
    const int handle = s_languages.empty() ? 0 : s_languages.rbegin()->first + 1;
    s_languages.emplace(handle, std::move(language));
    return handle;
}

int spell_close_mdr(int handle)
{
    return s_languages.erase(handle) ? 0 : kError;
}

int spell_open_udr(int handle, int which, const char* path)
{
    Dictionary* words = FindUsers(handle, which);
    return words && words->Open(path) ? 0 : kError;
}

// Empties the slot but doesn't remove it; words can be added or a file opened there again.
int spell_close_udr(int handle, int which)
{
    Dictionary* words = FindUsers(handle, which);
    if (!words)
        return kError;
    words->Clear();
    return 0;
}

int spell_add_udr(int handle, int which, const char* word, int /*reserved*/)
{
    Dictionary* words = FindUsers(handle, which);
    if (!words)
        return kError;
    words->Add(Decode(word));
    return 0;
}

int spell_del_udr(int handle, int which, const char* word)
{
    Dictionary* words = FindUsers(handle, which);
    if (!words)
        return kError;
    words->Remove(Decode(word));
    return 0;
}

// Gives 1 for a right or ignored word, 0 for a wrong one and -1 for an unknown handle, so the
// result can't be used as a plain bool.
int spell_check_wrd(int handle, const char* word, int flags, int /*reserved*/)
{
    const Language* language = Find(handle);
    if (!language)
        return kError;
    WordFilter ignored;
    ignored.upperCase = flags & SPELL_IGNORE_UPPERCASE;
    ignored.withDigits = flags & SPELL_IGNORE_NUMBERS;
    const std::wstring decoded = Decode(word);
    return ignored.Ignores(decoded) || language->main.Has(decoded) || language->users[0].Has(decoded) ||
           language->users[1].Has(decoded);
}

int spell_sim_words(int handle, const char* word, int /*reserved*/, char* words, int size, int /*reserved2*/,
                    int /*reserved3*/)
{
    const Language* language = Find(handle);
    if (!language)
        return kError;
    int count = 0;
    for (const std::wstring& suggestion : language->main.Suggest(Decode(word))) {
        const std::string encoded = FromWide(suggestion, s_encoding.c_str());
        const int needed = int(encoded.size()) + 1;
        // A suggestion that the code page can't express comes back empty. Copied, it would look
        // like the end of the list, so it is passed over.
        if (encoded.empty())
            continue;
        // One byte stays free for the closing null: with 12, "plate" takes 6, and another of five
        // bytes no longer fits.
        if (needed >= size)
            break;
        std::memcpy(words, encoded.c_str(), needed);
        words += needed;
        size -= needed;
        ++count;
    }
    *words = 0;
    return count;
}
