/*
 * Holds the journal settings in one object for the process and writes a numbered text file for an
 * operation or a kernel error. WriteJournal applies the name filter but doesn't look at the
 * journal flag, while DumpError checks its own flag itself.
 */
#include "Vy-Qoj/Journal.h"

#include "JAxShared/TempFolder.h"
#include "Vy-Qoj/Description.h"
#include "Vy-Qoj/Operation.h"
#include "Windows/Text/Format.h"

#include <filesystem>
#include <fstream>
#include <regex>

namespace {
struct JournalSettings
{
    bool isOn = false;
    std::string folder;
    std::string filter;
    std::regex expression;
    bool matches = true;
    bool dumpsErrors = false;
    int journalCount = 0, dumpCount = 0;
};

JournalSettings& TheJournal()
{
    static JournalSettings settings;
    return settings;
}

std::filesystem::path NameJournal(const char* kind, int number, const std::string& operation)
{
    const std::string& folder = TheJournal().folder;
    char digits[16];
    // At least four digits, so that the files sort by number: number 7 of an operation Cut gives
    // Journal0007-Cut.txt, and a dump, which has no operation, KernelError0007.txt.
    std::snprintf(digits, sizeof digits, "%04d", number);
    const std::string name = std::string(kind) + digits + (operation.empty() ? "" : "-") + operation + ".txt";
    return (folder.empty() ? JAxGetTempFolder() : std::filesystem::path(folder)) / name;
}
} // namespace

bool vyx::get_journal_flag()
{
    return TheJournal().isOn;
}

void vyx::set_journal_flag(bool isOn)
{
    TheJournal().isOn = isOn;
}

std::string vyx::get_journal_path()
{
    return TheJournal().folder;
}

void vyx::set_journal_path(const std::string& folder)
{
    TheJournal().folder = folder;
}

std::string vyx::get_journal_filter(bool& matches)
{
    matches = TheJournal().matches;
    return TheJournal().filter;
}

bool vyx::set_journal_filter(const std::string& expression, bool matches)
{
    try {
        // An invalid expression throws before anything is assigned, so the old one stays together
        // with its text and `matches`.
        TheJournal().expression = std::regex(expression);
    } catch (const std::regex_error&) {
        return false;
    }
    TheJournal().filter = expression;
    TheJournal().matches = matches;
    return true;
}

bool vyx::get_fatal_dump_flag()
{
    return TheJournal().dumpsErrors;
}

void vyx::set_fatal_dump_flag(bool isOn)
{
    TheJournal().dumpsErrors = isOn;
}

// --- What the kernel tells -------------------------------------------------------------------------------------------

void vyx::WriteJournal(const std::string& operation, const VYxBODY& result)
{
    JournalSettings& settings = TheJournal();
    // The search finds the expression anywhere in the name. With the filter loft and `matches`
    // false, create_loft is found, true differs from false, and no journal is written.
    if (!settings.filter.empty() && std::regex_search(operation, settings.expression) != settings.matches)
        return;
    // Counted only after the filter, so that skipped operations leave no gaps in the numbers.
    std::ofstream(NameJournal("Journal", ++settings.journalCount, operation))
        << operation << "\n"
        << (result ? ToUtf8(describe(result)) : "no body\n");
}

void vyx::DumpError(const Standard_Failure& failure)
{
    if (TheJournal().dumpsErrors)
        std::ofstream(NameJournal("KernelError", ++TheJournal().dumpCount, {}))
            << failure.DynamicType()->Name() << ": " << failure.GetMessageString() << "\n";
}
