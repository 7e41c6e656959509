// Tells what a file holds without reading it into a database.
#pragma once

#include "tqu/Database.h"
#include "tqu/Stream.h"

#include <optional>

namespace TQu {
// The type of the file's first object of that type, or of one derived from it. Null when it has none.
const TQuMetaType* FindTypeInFile(const std::string& path, const TQuMetaType* base);
// What the first object of that type has as the member of the name. Nothing when it has none.
std::optional<std::string> FindMemberInFile(const std::string& path, const TQuMetaType* base, std::string_view member);
template <class T>
std::optional<T> ReadMemberInFile(const std::string& path, const TQuMetaType* base, std::string_view member)
{
    const std::optional<std::string> text = FindMemberInFile(path, base, member);
    if (!text)
        return std::nullopt;
    const TQuDatabase nothing; // to which the member could refer
    TQuReader reader(nothing.MainSegment(), *text);
    T value{};
    reader(value);
    return reader.HasFailed() ? std::nullopt : std::optional(std::move(value));
}
} // namespace TQu
