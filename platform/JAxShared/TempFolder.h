#pragma once

#include <filesystem>

// For the user's temporary files. Empty when there is none.
std::filesystem::path JAxGetTempFolder();
