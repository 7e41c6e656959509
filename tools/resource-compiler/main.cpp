// Compiles the resources of all areas into one library: resource-compiler OUTPUT FOLDER HEADER...
//
// Each folder below FOLDER may hold Resources.h (the ids of its area), Resources.rc (dialogs, menus, strings, images)
// and Messages.txt. The other headers hold names for all of them. Every fault is told with its file and line.
#include "Script.h"

#include <cstdio>

namespace {

std::vector<std::filesystem::path> FilesNamed(const std::filesystem::path& folder, const char* name)
{
    std::vector<std::filesystem::path> files;
    for (const auto& entry : std::filesystem::recursive_directory_iterator(folder))
        if (entry.path().filename() == name)
            files.push_back(entry.path());
    std::ranges::sort(files); // the same faults in the same order everywhere
    return files;
}

class Compiler
{
public:
    Compiler(const std::filesystem::path& folder, std::span<char*> headers) : m_folder(folder)
    {
        for (const char* header : headers)
            Try([&] { m_common.ReadHeader(header); });
        // Only the texts of an area's header are common: they are the control classes that it brings along.
        for (const auto& header : FilesNamed(folder, "Resources.h"))
            Try([&] { m_areas.try_emplace(header.parent_path(), &m_common).first->second.ReadHeader(header); });
        for (const auto& [area, names] : m_areas)
            m_common.AddTexts(names);
    }

    bool WriteTo(const char* output)
    {
        for (const auto& script : FilesNamed(m_folder, "Resources.rc"))
            Try([&] { ReadScript(script, NamesFor(script), m_library, m_faults); });
        for (const auto& messages : FilesNamed(m_folder, "Messages.txt"))
            Try([&] { ReadMessages(messages, NamesFor(messages), m_library, m_faults); });
        if (m_faults.empty())
            Try([&] { m_library.Write(output); });
        for (const Fault& fault : m_faults)
            std::fprintf(stderr, "%s:%d: error: %s\n", fault.place.file.c_str(), fault.place.line, fault.text.c_str());
        return m_faults.empty();
    }

private:
    template <class Step> void Try(Step step)
    {
        try {
            step();
        } catch (const Fault& fault) {
            m_faults.push_back(fault);
        }
    }

    const Names& NamesFor(const std::filesystem::path& file) const
    {
        const auto area = m_areas.find(file.parent_path());
        return area == m_areas.end() ? m_common : area->second;
    }

    std::filesystem::path m_folder;
    Names m_common;
    std::map<std::filesystem::path, Names> m_areas;
    Library m_library;
    std::vector<Fault> m_faults;
};

} // namespace

int main(int argc, char** argv)
{
    if (argc < 3) {
        std::fprintf(stderr, "resource-compiler OUTPUT FOLDER HEADER...\n");
        return 2;
    }
    return Compiler(argv[2], std::span(argv + 3, argv + argc)).WriteTo(argv[1]) ? 0 : 1;
}
