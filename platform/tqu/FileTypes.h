// Tells what a file holds without reading it into a database.
#pragma once

#include <optional>
#include <string>
#include <string_view>

class TQuMetaType;

namespace TQu {
// The type of the file's first object of that type, or of one derived from it. Null when it has none.
const TQuMetaType* FindTypeInFile(const std::string& path, const TQuMetaType* base);
// What the first object of that type has as a text member of the name. Nothing when it has none.
std::optional<std::string> ReadTextInFile(const std::string& path, const TQuMetaType* base, std::string_view member);
} // namespace TQu
