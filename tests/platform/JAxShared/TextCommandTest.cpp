/*
 * Runs command lines through JAxTextCommand::Run, which finds a command by its name, whatever the
 * case, and answers with text. Echo returns its flag and, in brackets, its parameters, so the
 * reply shows how a line was split. A command is known as long as its object lives, which is why
 * the inner scope ends before the last check.
 */
#include "JAxShared/TextCommand.h"

namespace {

class Echo : public JAxTextCommand
{
public:
    Echo() : JAxTextCommand(L"Echo", L"Answers what it was given") {}

    std::wstring Execute(const JAxTextCommandParameters& parameters) override
    {
        std::wstring reply = parameters.HasFlag(L"all") ? L"all" : L"";
        for (size_t i = 0; i < parameters.Parameters(); ++i)
            reply += L"[" + parameters.Parameter(i) + L"]";
        return reply;
    }
};

} // namespace

TEST(TextCommand, RunsALineAndAnswers)
{
    {
        Echo echo;
        // Quotes keep blanks together even inside a word, two quotes within quotes give one, and a
        // quoted /all is a parameter, not a flag.
        const struct
        {
            const wchar_t* line;
            const wchar_t* reply;
        } cases[] = {
            {L"Echo", L""},
            {L" echo d0  \"25 mm\" ", L"[d0][25 mm]"},
            {L"ECHO /ALL a/b \"/tmp/x\"", L"all[a/b][/tmp/x]"},
            {L"Echo /tmp/x \"/all\"", L"[/tmp/x][/all]"},
            {L"Echo a\"b c\"d \"\" \"open end", L"[ab cd][][open end]"},
            {L"Echo \"3\"\" pipe\" \"\"\"\"", L"[3\" pipe][\"]"}, // such folders there are
            {L"help echo", L"Answers what it was given"},
            {L"", L""},
            {L"Ech o", L"There is no text command Ech."},
        };
        for (const auto& [line, reply] : cases)
            EXPECT_EQ(JAxTextCommand::Run(line), reply) << testing::PrintToString(line);
        EXPECT_THAT(JAxTextCommand::Run(L"help"), testing::HasSubstr(L"Echo\r\n")); // beside those of the library
    }
    EXPECT_EQ(JAxTextCommand::Run(L"Echo a"), L"There is no text command Echo.");
}
