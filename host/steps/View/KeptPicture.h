// Pictures that are kept beside scenarios, for what no printed line tells.
#pragma once

#include "Windows/Drawing/Image.h"

#include <filesystem>

// A step error when the picture doesn't look like the kept one. Single pixels may differ, since processors round
// differently. What was compared is written as a file, to be looked at, or to be kept from now on.
void CompareWithKept(const Image& shown, const std::filesystem::path& kept, const std::filesystem::path& written);
