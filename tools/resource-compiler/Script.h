// Reads the scripts and message files of an area.
#pragma once

#include "Library.h"
#include "Names.h"

// resources/README.md shows the syntax. Faults that leave the rest of a file readable are added to `faults`; the others
// are thrown.
void ReadScript(const std::filesystem::path& file, const Names& names, Library& library, std::vector<Fault>& faults);
void ReadMessages(const std::filesystem::path& file, const Names& names, Library& library, std::vector<Fault>& faults);
