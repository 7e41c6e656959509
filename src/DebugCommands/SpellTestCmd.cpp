// For developers: the text command that checks the spelling of a word.
#include "Command/Text/SpellChecker.h"
#include "JAxShared/TextCommand.h"

namespace {

// Runs one word through the shared spell checker and answers with text. The answer is OK, a
// replacement, a list of suggestions or nothing, tried in that order.
class QVxSpellTestCmd : public JAxTextCommand
{
public:
    QVxSpellTestCmd() : JAxTextCommand(L"spellcheck", L"Spell Check test") {}

    std::wstring Execute(const JAxTextCommandParameters& parameters) override
    {
        if (parameters.Parameters() != 1 || parameters.Flags() != 0)
            return L"Usage: spellcheck <word>\r\n";
        const std::wstring& word = parameters.Parameter(0);
        QVxSpellChecker& checker = QVxSpellChecker::Get(true);
        std::wstring replacement;
        if (checker.CheckWord(word, replacement) == 0)
            return L"OK";
        // CheckWord has objected by now. Text that differs from the word is the whole answer;
        // suggestions are looked up only when the replacement equals the word.
        if (replacement != word)
            return replacement;

        std::vector<std::wstring> suggestions;
        if (!checker.GetSuggestions(word, suggestions) || suggestions.empty())
            return {};
        std::wstring list = L"Wrong/unknown, list of suggestions:\r\n";
        for (const std::wstring& suggestion : suggestions)
            list += suggestion + L"\r\n";
        return list;
    }
};
const QVxSpellTestCmd s_command;

} // namespace
