// How the numbers of paragraphs are written.
#pragma once

#include <string>

// The type is one of PFN_…: "•", "3", "c", "iii".
std::wstring FormatNumbering(int type, int number);
