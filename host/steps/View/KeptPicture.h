// Compares pictures, also with those that are kept beside scenarios, for what no printed line tells.
#pragma once

#include "Windows/Drawing/Image.h"
#include "Windows/Drawing/Region.h"

#include <filesystem>

// The pixels there that look different in two pictures. Single ones don't count, since processors round differently.
size_t CountDifferences(const Image& one, const Image& other, const Region& area);

// A step error when the picture doesn't look like the kept one. What was compared is written as a file, to be looked
// at, or to be kept from now on.
void CompareWithKept(const Image& shown, const std::filesystem::path& kept, const std::filesystem::path& written);
