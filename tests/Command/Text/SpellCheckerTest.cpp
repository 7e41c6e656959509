// The spell checker with its engines, and the text command that asks it.
#include "Command/Text/SpellChecker.h"
#include "JAxShared/TextCommand.h"
#include "LoadedLibrary.h"
#include "Windows/Question.h"
#include "Windows/Text/Format.h"
#include "ZOSrv/Preferences/Preferences.h"
#include "ZOSrv/Util.h"

#include <filesystem>
#include <fstream>
#include <gtest/gtest.h>

namespace {

namespace fs = std::filesystem;

// Gives each test an empty folder for the custom dictionary and stops the shared checker
// afterwards, so that the next test starts it with its own folder and not with words learnt here.
class SpellChecker : public testing::Test
{
protected:
    SpellChecker()
    {
        fs::remove_all(folder);
        fs::create_directories(folder);
        preferences.SetSpellCheckCustomDictionaryFolderPath((folder / "").wstring());
    }
    ~SpellChecker() override
    {
        // Stopped before the folder with its dictionary is deleted.
        QVxSpellChecker::Get(false).Stop();
        fs::remove_all(folder);
    }

    void WriteFile(const char* name, std::string_view content) { std::ofstream(folder / name) << content; }

    // The wrong words of a text, one after the other.
    static std::vector<std::wstring> FindWrongWords(const std::wstring& text)
    {
        std::vector<std::wstring> words;
        std::wstring word, replacement;
        // CheckText searches from the offset, moves it to the wrong word that it finds and returns
        // more than 0. Any other result ends the loop.
        for (size_t offset = 0; QVxSpellChecker::Get(true).CheckText(text, offset, word, replacement) > 0;) {
            EXPECT_EQ(text.substr(offset, word.size()), word);
            // Steps over the word; otherwise the next call would find the same one again, without
            // end.
            offset += word.size();
            words.push_back(word);
        }
        return words;
    }

    LoadedLibrary library;
    fs::path folder = fs::temp_directory_path() / ("spelling-" + std::to_string(getpid()));
    ZOxSpellCheckPreferences& preferences = *KAxUtil::GetPreferences()->GetSpellCheckPreferences();
};

using Words = std::vector<std::wstring>;

TEST_F(SpellChecker, TextCommandChecksAWord)
{
    EXPECT_EQ(JAxTextCommand::Run(L"spellcheck bolt"), L"OK");
    EXPECT_TRUE(JAxTextCommand::Run(L"spellcheck teh").starts_with(L"Wrong/unknown, list of suggestions:\r\nthe\r\n"));
    // The command wants exactly one word and no option; all else gets the usage.
    for (const wchar_t* line : {L"spellcheck", L"spellcheck two words", L"spellcheck bolt /all"})
        EXPECT_EQ(JAxTextCommand::Run(line), L"Usage: spellcheck <word>\r\n");
    preferences.SetSpellCheckDictionary(99); // there is no such language
    EXPECT_EQ(JAxTextCommand::Run(L"spellcheck teh"), L"");
}

TEST_F(SpellChecker, FindsWrongWordsInATextAsTheUserWantsThem)
{
    const std::wstring text = L"Teh bolt, wrnog. McDnald 3mmx ABCDX don't end.of endd";
    // Stopping makes the next Get(true) start with the preferences just set.
    const auto set = [&](bool ignore) {
        preferences.SetIgnoreCapitalizedWords(ignore);
        preferences.SetIgnoreWordsWithNumbers(ignore);
        preferences.SetIgnoreUppercaseWords(ignore);
        preferences.SetIgnoreWordsWithMixedCase(ignore);
        preferences.SetIgnoreWordsWithPunctuation(ignore);
        QVxSpellChecker::Get(false).Stop();
    };
    set(false);
    // "end.of" counts as one word because no space follows the point, and "don't" is right as it
    // stands.
    EXPECT_EQ(FindWrongWords(text), (Words{L"Teh", L"wrnog", L"McDnald", L"3mmx", L"ABCDX", L"end.of", L"endd"}));
    set(true);
    EXPECT_EQ(FindWrongWords(text), (Words{L"endd"})); // what a punctuation mark follows is passed over, too
    // Changes the running checker without its preferences, and replaces all options at once. Only
    // Teh is passed over: McDnald and ABCDX begin with a capital too, but don't count as
    // capitalized words.
    QVxSpellChecker::Get(true).SetOptions(QVxSpellCheckEngine::kIgnoreCapitalizedWords);
    EXPECT_EQ(FindWrongWords(text), (Words{L"wrnog", L"McDnald", L"3mmx", L"ABCDX", L"end.of", L"endd"}));
}

TEST_F(SpellChecker, LearnsTheUsersWords)
{
    QVxSpellChecker& checker = QVxSpellChecker::Get(true);
    ASSERT_TRUE(checker.HasCustomDictionary());
    std::wstring replacement;
    // A result above 0 means a wrong word, 0 a right one.
    EXPECT_GT(checker.CheckWord(L"zorloh", replacement), 0);
    EXPECT_TRUE(checker.AddToDictionary(L"zorloh"));
    EXPECT_EQ(checker.CheckWord(L"zorloh", replacement), 0);
    EXPECT_TRUE(checker.IgnoreAll(L"grmpf"));
    EXPECT_EQ(FindWrongWords(L"xyzt zorloh grmpf"), Words{L"xyzt"});
    // Only the ignored word is forgotten. The added one stays known, as it is in the dictionary.
    EXPECT_TRUE(checker.ResetIgnoredWords());
    EXPECT_EQ(FindWrongWords(L"zorloh grmpf"), Words{L"grmpf"});

    // The next time they are known from the start.
    checker.Stop();
    EXPECT_EQ(FindWrongWords(L"zorloh"), Words{});

    // The file vanishes while the checker runs, so the word can't be saved. The user is told once,
    // and the answer to that has to wait in advance.
    fs::remove(folder / "Custom.cus");
    GiveAnswer(L"OK");
    EXPECT_FALSE(checker.AddToDictionary(L"nowhere"));
    EXPECT_EQ(TakeQuestions().size(), 1u);
}

TEST_F(SpellChecker, MissingCustomDictionaryIsSaidOnce)
{
    preferences.SetSpellCheckCustomDictionaryPath((folder / "Other.cus").wstring());
    // The message is held back once it has been shown, so an earlier failure in this process could
    // have used it up.
    QVxSpellCheckEngine::RearmLoadErrorMessage();
    GiveAnswer(L"OK");
    for (int i = 0; i < 3; ++i)
        EXPECT_FALSE(QVxSpellChecker::Get(true).IsInitialized());
    EXPECT_EQ(TakeQuestions().size(), 1u);
}

TEST_F(SpellChecker, ChangesTheEngineWithTheLanguage)
{
    // A tiny Hunspell dictionary: the first line of words.dic is the number of words. csy.dct only
    // names the path of both files, without their endings.
    WriteFile("words.aff", "SET UTF-8\nTRY abcdefghijklmnopqrstuvwxyz\n");
    WriteFile("words.dic", "3\n\u0161roub\nmatice\na\n");
    WriteFile("csy.dct", (folder / "words").string() + "\n");
    // An engine for the first language runs already. The checker isn't stopped after the
    // preferences change, so the next Get(true) must notice the new language itself.
    ASSERT_TRUE(QVxSpellChecker::Get(true).IsInitialized());
    preferences.SetSpellCheckMainDictionaryFolderPath((folder / "").wstring());
    preferences.SetSpellCheckDictionary(16);

    // The tags are no words, and Bolt is wrong because this dictionary has just three words.
    EXPECT_EQ(FindWrongWords(L"<b>\u0161roub a matcie</b>, Bolt"), (Words{L"matcie", L"Bolt"}));
    QVxSpellChecker& checker = QVxSpellChecker::Get(true);
    std::vector<std::wstring> suggestions;
    EXPECT_TRUE(checker.GetSuggestions(L"\u0161ruob", suggestions));
    EXPECT_EQ(suggestions, Words{L"\u0161roub"});
    EXPECT_TRUE(checker.IgnoreAll(L"Bolt"));
    EXPECT_TRUE(checker.AddToDictionary(L"matcie"));
    EXPECT_EQ(FindWrongWords(L"matcie Bolt \u0161"), Words{L"\u0161"});
    checker.SetOptions(QVxSpellCheckEngine::kIgnoreCapitalizedWords | QVxSpellCheckEngine::kIgnoreWordsWithPunctuation |
                       QVxSpellCheckEngine::kIgnoreWordsWithNumbers);
    // Each option passes over one word: Vrut for its capital, x-y for the punctuation, 5x for the
    // number. Only z is left, so single letters are checked.
    EXPECT_EQ(FindWrongWords(L"Vrut x-y 5x z"), Words{L"z"});

    preferences.SetSpellCheckDictionary(17); // its dictionary isn't installed
    EXPECT_FALSE(QVxSpellChecker::Get(true).IsInitialized());
}

} // namespace
