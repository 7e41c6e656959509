// What stands in the file of a saved part.
#pragma once

#include <filesystem>
#include <fstream>

inline std::string ReadFile(const std::filesystem::path& file)
{
    std::ifstream stream(file, std::ios::binary);
    return {std::istreambuf_iterator<char>(stream), {}};
}

// All objects, member for member. Left out is what tells nothing of the model: the next id, which undo doesn't take
// back, the computed bodies, and how often the document was changed since it was made.
inline std::string ReadObjects(const std::filesystem::path& file)
{
    std::istringstream lines(ReadFile(file));
    std::string objects, line;
    std::getline(lines, line);
    bool isLeftOut = false;
    while (std::getline(lines, line)) {
        if (line.starts_with("object "))
            isLeftOut = line.find(" ZOxSavedChanges ") != std::string::npos;
        if (!isLeftOut && !line.starts_with(" results ") && !line.starts_with("end ")) // their number
            objects += line + "\n";
    }
    return objects;
}
