#pragma once

#include <filesystem>
#include <string_view>

// For the user's temporary files. Empty when there is none.
std::filesystem::path JAxGetTempFolder();

// A file that somebody has typed or that a setting names. Backslashes separate folders too, and what would be on drive
// C, with or without its folder Temp, is in the folder for temporary files.
std::filesystem::path JAxGetLocalPath(std::wstring_view name);
