// The environment that comes with the application: a clear sky over a plain, with the sun at the upper left.
#pragma once

#include <filesystem>

constexpr wchar_t kDefaultEnvironment[] = L"Sky"; // its id

void MakeDefaultEnvironment(const std::filesystem::path& environments); // in a folder of its own in that one
