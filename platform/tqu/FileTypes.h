// Tells what a file holds without reading it into a database.
#pragma once

#include <string>

class TQuMetaType;

namespace TQu {
// The type of the file's first object of that type, or of one derived from it. Null when it has none.
const TQuMetaType* FindTypeInFile(const std::string& path, const TQuMetaType* base);
} // namespace TQu
