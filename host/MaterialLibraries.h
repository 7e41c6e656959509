// The libraries from which the user takes materials and appearances: two that come with the application and can't be
// changed, and one of his own.
#pragma once

#include <filesystem>

constexpr wchar_t kNewPartMaterial[] = L"Generic";

void MakeMaterialLibraries(const std::filesystem::path& folder);

// Those that the user had open when he closed the application. His settings know them, and are told of what he opens
// and closes from now on.
void OpenRememberedLibraries();
