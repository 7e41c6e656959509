// The prompt for a file that holds styles, for importing or exporting them.
#pragma once

#include <string>

// False, and the path stays as it is, when the user chooses none.
bool BrowseStyleDefinitionFile(std::wstring& path, bool open);
