// What the spelling engine offers that the application loads by its name. Results below zero are errors.
#pragma once

#include <cstdint>

enum SpellingSessionOption : uint32_t
{
    SSCE_IGNORE_CAPPED_WORD = 0x1,
    SSCE_IGNORE_MIXED_CASE = 0x2,
    SSCE_IGNORE_MIXED_DIGITS = 0x4,
    SSCE_IGNORE_ALL_CAPS_WORD = 0x8,
};

// What is wrong with a word: one of the lowest bits, or 128.
enum SpellingResult : int16_t
{
    SSCE_MISSPELLED_WORD = 0x1,
    SSCE_END_OF_TEXT = 0x40, // nothing more is wrong
};

constexpr int16_t SSCE_IGNORE_ALL_ACTION = 105; // of a word: it counts as right

extern "C" {
int16_t SSCE_OpenSession(uint16_t language, uint32_t options);
int16_t SSCE_CloseSession(int16_t session);
int16_t SSCE_SetOption(int16_t session, uint32_t option, bool on);

// Lexicons. A null path makes one that isn't kept.
int16_t SSCE_CreateLex(int16_t session, const char* path, uint16_t language);
int16_t SSCE_OpenLex(int16_t session, const char* path, int reserved);
int16_t SSCE_CloseLex(int16_t session, int16_t lexicon);
int16_t SSCE_ClearLex(int16_t session, int16_t lexicon);
int16_t SSCE_SyncLex(int16_t session, int16_t lexicon); // reads what others have written to its file
int16_t SSCE_AddToLex(int16_t session, int16_t lexicon, const wchar_t* word, int16_t action, const wchar_t* other);

// The replacement is the word itself when the engine knows no other.
int16_t SSCE_CheckWord(int16_t session, const wchar_t* word, wchar_t* replacement, int size);
// The next wrong word from the offset, which then is that of its first character.
int16_t SSCE_CheckString(int16_t session, const wchar_t* text, uint32_t* offset, wchar_t* word, int wordSize,
                         wchar_t* replacement, int replacementSize);
// Suggestions, each with a closing zero, then an empty one; and a score of up to 100 for each.
int16_t SSCE_Suggest(int16_t session, const wchar_t* word, int depth, wchar_t* suggestions, int size, int16_t* scores,
                     int scoreCount);
}
