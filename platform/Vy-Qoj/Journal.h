// Journals of what the kernel does, for developers: a text file for each operation that makes a body. The settings hold
// as long as the process.
#pragma once

#include <string>

namespace vyx {
bool get_journal_flag();
void set_journal_flag(bool isOn);

std::string get_journal_path(); // the folder; empty: that of temporary files
void set_journal_path(const std::string& folder);

// A regular expression by which the operations are chosen that get a journal: those whose name it matches, or with
// `matches` false all others. Empty: all of them. False, and the filter stays, when it isn't a valid expression.
std::string get_journal_filter(bool& matches);
bool set_journal_filter(const std::string& expression, bool matches);

// Whether an error that the kernel throws leaves a dump in the same folder.
bool get_fatal_dump_flag();
void set_fatal_dump_flag(bool isOn);
} // namespace vyx
