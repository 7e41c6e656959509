// What the spelling engine for Czech, Russian and Catalan offers, which the application loads by its name. Words are in
// the code page that it was started with. Results below zero are errors.
#pragma once

enum SpellWordFlag : int
{
    SPELL_IGNORE_UPPERCASE = 1,
    SPELL_IGNORE_NUMBERS = 2,
};

extern "C" {
int spell_init(const char* codePage);
void spell_done();

int spell_open_mdr(const char* language, const char* path); // a main dictionary; answers its handle
int spell_close_mdr(int handle);

// The user's dictionaries: 0 is forgotten in the end, 1 has a file.
int spell_open_udr(int handle, int which, const char* path);
int spell_close_udr(int handle, int which);
int spell_add_udr(int handle, int which, const char* word, int reserved);
int spell_del_udr(int handle, int which, const char* word);

int spell_check_wrd(int handle, const char* word, int flags, int reserved); // 1: right, 0: wrong
// Similar words, each with a closing zero, then an empty one.
int spell_sim_words(int handle, const char* word, int reserved, char* words, int size, int reserved2, int reserved3);
}
