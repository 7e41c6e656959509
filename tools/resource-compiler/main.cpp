// Compiles the resources of all areas into one library: resource-compiler OUTPUT FOLDER HEADERS...
//
// Each folder below FOLDER may hold Resources.h (the ids of its area, also for the folders in it), scripts (*.rc:
// dialogs, menus, strings, images) and Messages.txt. The other headers hold names for all of them: a file each, or all
// Resources.h below a folder. Every fault is told with its file and line.
#include "Script.h"

#include <cstdio>

namespace {

template <class Condition>
std::vector<std::filesystem::path> FindFiles(const std::filesystem::path& folder, Condition fits)
{
    std::vector<std::filesystem::path> files;
    for (const auto& entry : std::filesystem::recursive_directory_iterator(folder))
        if (fits(entry.path()))
            files.push_back(entry.path());
    // The same faults in the same order everywhere, and Resources.rc in front of what stands in its folder.
    std::ranges::sort(files, {}, [](const std::filesystem::path& file) {
        return file.filename() == "Resources.rc" ? file.parent_path() / "" : file;
    });
    return files;
}

std::vector<std::filesystem::path> FilesNamed(const std::filesystem::path& folder, const char* name)
{
    return FindFiles(folder, [name](const std::filesystem::path& file) { return file.filename() == name; });
}

// A folder's own comes before those of the folders in it.
std::vector<std::filesystem::path> FindHeaders(const std::filesystem::path& place)
{
    if (!is_directory(place))
        return {place};
    std::vector<std::filesystem::path> headers = FilesNamed(place, "Resources.h");
    std::ranges::sort(headers, {}, &std::filesystem::path::parent_path);
    return headers;
}

class Compiler
{
public:
    Compiler(const std::filesystem::path& folder, std::span<char*> places) : m_folder(folder)
    {
        for (const char* place : places)
            for (const std::filesystem::path& header : FindHeaders(place))
                Try([&] { m_common.ReadHeader(header); });
        // Of an area's header only the commands are common, and the texts: the control classes that it brings along.
        for (const std::filesystem::path& header : FindHeaders(folder))
            Try([&] {
                m_areas.try_emplace(header.parent_path(), &NamesFor(header.parent_path()))
                    .first->second.ReadHeader(header);
            });
        for (const auto& [area, names] : m_areas)
            m_common.AddCommon(names);

        RefuseTwice(m_common.Commands());
        for (const auto& [area, names] : m_areas)
            RefuseTwice(names.Commands());
    }

    bool WriteTo(const char* output)
    {
        const auto isScript = [](const std::filesystem::path& file) { return file.extension() == ".rc"; };
        for (const auto& script : FindFiles(m_folder, isScript))
            Try([&] { ReadScript(script, NamesFor(script), m_library, m_faults); });
        for (const auto& messages : FilesNamed(m_folder, "Messages.txt"))
            Try([&] { ReadMessages(messages, NamesFor(messages), m_library, m_faults); });
        Try([&] { m_library.JoinParts(); });
        AddNumbers();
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

    // Of two commands with one number only one would ever run.
    void RefuseTwice(const std::vector<CommandName>& commands)
    {
        for (const CommandName& command : commands) {
            const auto [entry, isNew] = m_commands.try_emplace(command.number, command);
            const CommandName& first = entry->second;
            const bool isSame = command.name == first.name && command.place.file == first.place.file; // read twice
            if (!isNew && !isSame)
                m_faults.push_back({command.place, command.name + " has the number " + std::to_string(command.number) +
                                                       " of " + first.name + " at " + first.place.file.string() + ":" +
                                                       std::to_string(first.place.line)});
        }
    }

    // Whoever works the application by its resources can call commands, dialogs and controls by their names.
    void AddNumbers()
    {
        std::map<std::string, uint32_t> numbers = m_common.Numbers();
        for (const auto& [area, names] : m_areas)
            for (const auto& [name, number] : names.Numbers())
                if (numbers.try_emplace(name, number).first->second != number && name.starts_with("ID"))
                    m_faults.push_back({{area, 0}, name + " is another number elsewhere"});
        for (const auto& [name, number] : numbers)
            if (name.starts_with("ID") || name.starts_with("AFX_ID"))
                Try([&] {
                    m_library.Add(resource_format::RT_NAMED_NUMBER, resource_format::NameId(name), number,
                                  {m_folder, 0});
                });
    }

    // Those of the nearest folder that has ids.
    const Names& NamesFor(const std::filesystem::path& file) const
    {
        for (std::filesystem::path folder = file.parent_path();; folder = folder.parent_path()) {
            if (const auto area = m_areas.find(folder); area != m_areas.end())
                return area->second;
            if (folder == m_folder || !folder.has_relative_path())
                return m_common;
        }
    }

    std::filesystem::path m_folder;
    Names m_common;
    std::map<std::filesystem::path, Names> m_areas;
    std::map<uint32_t, CommandName> m_commands;
    Library m_library;
    std::vector<Fault> m_faults;
};

} // namespace

int main(int argc, char** argv)
{
    if (argc < 3) {
        std::fprintf(stderr, "resource-compiler OUTPUT FOLDER HEADERS...\n");
        return 2;
    }
    return Compiler(argv[2], std::span(argv + 3, argv + argc)).WriteTo(argv[1]) ? 0 : 1;
}
