// What bills of materials ask of files.
#pragma once

#include <cstdint>
#include <string>

namespace VL {
// The structure that components made from the template have; 0, the normal one, when the file doesn't say.
int32_t GetBOMStructureByFilename(const std::wstring& file);
} // namespace VL
