/*
 * Keeps a tree of keys and values in memory and mirrors it in a text file that several processes
 * may share. The Reg functions turn a handle into a path, and Registry looks that path up each
 * time, after reading the file again if its stamp has changed. The file is written only through
 * Change, which locks it, refreshes the tree, applies the change and replaces the file. A refresh
 * builds the tree anew, so pointers into it mustn't be kept across a call of Find or Change.
 */
#include "Windows/System/Registry.h"

#include "Windows/System/FileLock.h"
#include "Windows/System/WholeFile.h"
#include "Windows/Text/Format.h"

#include <cerrno>
#include <charconv>
#include <fstream>
#include <map>
#include <sstream>
#include <sys/stat.h>

// An open key: its path, so that it stays valid whatever happens to the tree.
struct RegistryKeyHandle
{
    std::wstring path;
};

RegistryValueType RegistryValue::Type() const
{
    // Stands in the order of the variant's alternatives, whose index picks the entry; the two must
    // be changed together.
    constexpr RegistryValueType types[] = {REG_SZ, REG_DWORD, REG_QWORD, REG_BINARY, REG_MULTI_SZ};
    return expands ? REG_EXPAND_SZ : types[data.index()];
}

namespace {

namespace fs = std::filesystem;

// Orders names by their lower-case forms: "Width" and "WIDTH" are one entry, which keeps the
// spelling it was made with. Being transparent, it lets the maps be searched with a wstring_view.
struct NoCase
{
    static std::wstring Lower(std::wstring_view text)
    {
        std::wstring lower(text);
        std::ranges::transform(lower, lower.begin(), [](wchar_t c) { return wchar_t(std::towlower(c)); });
        return lower;
    }
    using is_transparent = void;
    bool operator()(std::wstring_view a, std::wstring_view b) const { return Lower(a) < Lower(b); }
};

struct Key
{
    std::map<std::wstring, RegistryValue, NoCase> values;
    std::map<std::wstring, Key, NoCase> keys;
};

// --- The file ------------------------------------------------------------------------------------------------------
//
// [HKEY_CURRENT_USER\Software\Company]
// "Name"="text"
// "Number"=dword:0000002a

void WriteText(std::wostream& out, std::wstring_view text)
{
    out << L'"';
    // Line breaks are escaped because the file is read line by line, quotes and backslashes
    // because ReadText gives them a meaning: a\b is written as "a\\b".
    for (const wchar_t c : text)
        switch (c) {
        case L'\n':
            out << L"\\n";
            break;
        case L'\r':
            out << L"\\r";
            break;
        case L'"':
        case L'\\':
            out << L'\\';
            [[fallthrough]];
        default:
            out << c;
        }
    out << L'"';
}

// The word in front tells ReadValue the type; plain text has none. Both functions must know the
// same words.
void WriteValue(std::wostream& out, const RegistryValue& value)
{
    if (const auto* text = std::get_if<std::wstring>(&value.data)) {
        if (value.expands)
            out << L"expand:";
        WriteText(out, *text);
    } else if (const auto* number = std::get_if<uint32_t>(&value.data)) {
        out << FormatText(L"dword:%08x", {*number});
    } else if (const auto* large = std::get_if<uint64_t>(&value.data)) {
        out << FormatText(L"qword:%016x", {*large});
    } else if (const auto* bytes = std::get_if<std::vector<std::byte>>(&value.data)) {
        out << L"hex:";
        // Two digits for each byte, since ReadValue takes them in pairs: 10 is written as 0a.
        for (const std::byte each : *bytes)
            out << FormatText(L"%02x", {uint8_t(each)});
    } else {
        out << L"multi:";
        // The quotes alone separate the texts: multi:"a""b".
        for (const std::wstring& each : std::get<std::vector<std::wstring>>(value.data))
            WriteText(out, each);
    }
}

// Writes a key and then, recursively, those below it. If only A\B has values, [A\B] is the only
// header, and Make creates A from it when reading. An empty key without children gets a header
// too, or it would be lost.
void WriteKey(std::wostream& out, const std::wstring& path, const Key& key)
{
    // A key with keys is named by them.
    if (!path.empty() && (!key.values.empty() || key.keys.empty())) {
        out << L'[' << path << L"]\n";
        for (const auto& [name, value] : key.values) {
            WriteText(out, name);
            out << L'=';
            WriteValue(out, value);
            out << L'\n';
        }
    }
    // The root has no name, so the paths of its children start without a backslash.
    for (const auto& [name, child] : key.keys)
        WriteKey(out, path.empty() ? name : path + L'\\' + name, child);
}

// Takes a text in quotes from the front of the line.
std::optional<std::wstring> ReadText(std::wstring_view& line)
{
    if (!line.starts_with(L'"'))
        return std::nullopt;
    std::wstring text;
    for (size_t i = 1; i < line.size(); ++i) {
        if (line[i] == L'"') {
            // Only a complete text is taken from the line; on failure the line stays as it was.
            line.remove_prefix(i + 1);
            return text;
        }
        // Steps over the backslash to the character that it escapes. If the backslash is the last
        // character, nothing is added and the text counts as unfinished.
        if (line[i] == L'\\' && ++i < line.size())
            text += line[i] == L'n' ? L'\n' : line[i] == L'r' ? L'\r' : line[i];
        else if (i < line.size())
            text += line[i];
    }
    return std::nullopt;
}

template <class Number> std::optional<Number> ReadHex(std::wstring_view digits)
{
    const std::string narrow = ToUtf8(digits);
    Number number = 0;
    const auto [end, error] = std::from_chars(narrow.data(), narrow.data() + narrow.size(), number, 16);
    // All of the text must be digits and the number must fit: "2a" gives 42, while an empty text,
    // "2x" or "100" for a uint8_t gives nothing.
    return error == std::errc() && end == narrow.data() + narrow.size() ? std::optional(number) : std::nullopt;
}

std::optional<RegistryValue> ReadValue(std::wstring_view line)
{
    const auto take = [&](std::wstring_view kind) {
        const bool fits = line.starts_with(kind);
        if (fits)
            line.remove_prefix(kind.size());
        return fits;
    };
    if (take(L"dword:")) {
        const auto number = ReadHex<uint32_t>(line);
        return number ? std::optional(RegistryValue{*number}) : std::nullopt;
    }
    if (take(L"qword:")) {
        const auto number = ReadHex<uint64_t>(line);
        return number ? std::optional(RegistryValue{*number}) : std::nullopt;
    }
    if (take(L"hex:")) {
        std::vector<std::byte> bytes;
        // "0aff" gives the bytes 10 and 255. An unreadable pair becomes 0, and a single digit left
        // at the end is dropped.
        for (; line.size() >= 2; line.remove_prefix(2))
            bytes.push_back(std::byte(ReadHex<uint8_t>(line.substr(0, 2)).value_or(0)));
        return RegistryValue{bytes};
    }
    if (take(L"multi:")) {
        std::vector<std::wstring> texts;
        while (const auto text = ReadText(line))
            texts.push_back(*text);
        return RegistryValue{texts};
    }
    // Whatever has none of the words above must be a text in quotes; otherwise there is no value,
    // and Refresh leaves the line out.
    const bool expands = take(L"expand:");
    const auto text = ReadText(line);
    if (!text)
        return std::nullopt;
    RegistryValue value;
    value.data = *text;
    value.expands = expands;
    return value;
}

// --- The tree ------------------------------------------------------------------------------------------------------

template <class Visit> void ForEachName(std::wstring_view path, Visit&& visit)
{
    while (!path.empty()) {
        // For "Software\Company", end is 8: "Software" is visited and 9 characters go; then end is
        // 7, the rest's whole length, and nothing remains. Empty names between backslashes are
        // skipped, and a visit that answers false ends the walk.
        const size_t end = std::min(path.find(L'\\'), path.size());
        if (end > 0 && !visit(path.substr(0, end)))
            return;
        path.remove_prefix(std::min(end + 1, path.size()));
    }
}

class Registry
{
public:
    void SetFile(const fs::path& path)
    {
        m_path = path;
        m_tree = {};
        // An existing file never has the empty stamp, so the next Refresh reads it.
        m_stamp = {};
    }
    const fs::path& GetFile() const { return m_path; }

    // Null if a key on the way is missing; an empty path gives the root.
    Key* Find(std::wstring_view path)
    {
        Refresh();
        Key* key = &m_tree;
        ForEachName(path, [&](std::wstring_view name) {
            const auto child = key->keys.find(name);
            key = child == key->keys.end() ? nullptr : &child->second;
            return key != nullptr;
        });
        return key;
    }

    // Creates what is missing on the way. It doesn't refresh, since Refresh itself builds the tree
    // with it; other callers do so within Change.
    Key& Make(std::wstring_view path)
    {
        Key* key = &m_tree;
        ForEachName(path, [&](std::wstring_view name) {
            key = &key->keys.try_emplace(std::wstring(name)).first->second;
            return true;
        });
        return *key;
    }

    // Changes what the file holds now, which another process may have written, and replaces the file.
    template <class Apply> LSTATUS Change(Apply&& apply)
    {
        std::error_code ignored;
        fs::create_directories(m_path.parent_path(), ignored);
        // Must come before Refresh: otherwise another process could write between the reading and
        // the writing, and its change would be lost.
        const FileLock lock(m_path);
        Refresh();
        // Nothing is written then, so apply must fail before it alters the tree.
        if (const LSTATUS status = apply(); status != ERROR_SUCCESS)
            return status;
        // Without a path the settings live in memory only, and that counts as success.
        if (m_path.empty() || Write())
            return ERROR_SUCCESS;
        m_stamp = {}; // what couldn't be kept isn't true
        m_tree = {};
        Refresh();
        return ERROR_WRITE_FAULT;
    }

private:
    // Tells one state of the file from another. A replaced file can be recognised by its inode
    // even if the times are equal.
    struct Stamp
    {
        ino_t file = 0;
        int64_t time = 0;
        bool operator==(const Stamp&) const = default;
    };

    Stamp ReadStamp() const
    {
        struct stat info;
        if (m_path.empty() || stat(m_path.c_str(), &info))
            return {};
        // The time in nanoseconds: 2 s and 5 ns give 2,000,000,005.
        return {info.st_ino, int64_t(info.st_mtim.tv_sec) * 1'000'000'000 + info.st_mtim.tv_nsec};
    }

    void Refresh()
    {
        // Taken before reading: if the file is replaced after this, the next stamp differs and it
        // is read again.
        const Stamp stamp = ReadStamp();
        // Without a file the tree is the only copy and must not be cleared.
        if (m_path.empty() || stamp == m_stamp)
            return;
        m_stamp = stamp;
        m_tree = {};
        std::ifstream file(m_path);
        Key* key = nullptr;
        for (std::string raw; std::getline(file, raw);) {
            const std::wstring text = FromUtf8(raw);
            std::wstring_view line = text;
            // A header chooses the key for the lines after it. In other lines ReadText takes the
            // name, which leaves "=" in front; lines before the first header, or without a
            // readable value, are skipped.
            if (line.starts_with(L'[') && line.ends_with(L']'))
                key = &Make(line.substr(1, line.size() - 2));
            else if (const auto name = ReadText(line); name && key && line.starts_with(L'='))
                if (const auto value = ReadValue(line.substr(1)))
                    key->values[*name] = *value;
        }
    }

    bool Write()
    {
        std::wostringstream text;
        WriteKey(text, {}, m_tree);
        // A true answer means failure here.
        if (WriteWholeFile(m_path, ToUtf8(text.str())))
            return false;
        // Remembers the file just written, so that the next Refresh doesn't read it back.
        m_stamp = ReadStamp();
        return true;
    }

    fs::path m_path = DefaultPath();
    Key m_tree;
    Stamp m_stamp;

    static fs::path DefaultPath()
    {
        // A variable that is set but empty counts as missing. With neither variable the path is
        // empty, and nothing is kept on disk.
        if (const char* configuration = std::getenv("XDG_CONFIG_HOME"); configuration && *configuration)
            return fs::path(configuration) / "qv" / "registry";
        const char* home = std::getenv("HOME");
        return home && *home ? fs::path(home) / ".config" / "qv" / "registry" : fs::path();
    }
};

Registry& TheRegistry()
{
    static Registry registry;
    return registry;
}

// The three roots are recognised by comparison, and only other handles are followed to their path,
// so callers must rule out null first. A handle for HKEY_CURRENT_USER\Software with "Company"
// below gives HKEY_CURRENT_USER\Software\Company.
std::wstring PathOf(HKEY key, std::wstring_view below = {})
{
    std::wstring path = key == HKEY_CURRENT_USER    ? L"HKEY_CURRENT_USER"
                        : key == HKEY_LOCAL_MACHINE ? L"HKEY_LOCAL_MACHINE"
                        : key == HKEY_CLASSES_ROOT  ? L"HKEY_CLASSES_ROOT"
                                                    : key->path;
    if (!below.empty())
        path += L'\\' + std::wstring(below);
    return path;
}

template <class Map> auto At(Map& map, DWORD index)
{
    // Indices follow the order of the names, so adding or deleting an entry during an enumeration
    // shifts those after it.
    return index < map.size() ? std::next(map.begin(), index) : map.end();
}

} // namespace

void SetRegistryFile(const fs::path& path)
{
    TheRegistry().SetFile(path);
}

fs::path GetRegistryFile()
{
    return TheRegistry().GetFile();
}

// --- Keys ----------------------------------------------------------------------------------------------------------

LSTATUS RegOpenKeyEx(HKEY key, std::wstring_view path, HKEY* opened)
{
    *opened = nullptr;
    if (!key)
        return ERROR_INVALID_HANDLE;
    if (!TheRegistry().Find(PathOf(key, path)))
        return ERROR_FILE_NOT_FOUND;
    *opened = new RegistryKeyHandle{PathOf(key, path)};
    return ERROR_SUCCESS;
}

LSTATUS RegCreateKeyEx(HKEY key, std::wstring_view path, HKEY* opened)
{
    *opened = nullptr;
    if (!key)
        return ERROR_INVALID_HANDLE;
    const std::wstring whole = PathOf(key, path);
    // A key that exists is opened without locking or writing the file.
    if (!TheRegistry().Find(whole))
        if (const LSTATUS status = TheRegistry().Change([&] {
                TheRegistry().Make(whole);
                return ERROR_SUCCESS;
            }))
            return status;
    *opened = new RegistryKeyHandle{whole};
    return ERROR_SUCCESS;
}

LSTATUS RegCloseKey(HKEY key)
{
    if (!key)
        return ERROR_INVALID_HANDLE;
    // The roots weren't allocated by opening, so they aren't deleted.
    if (key != HKEY_CURRENT_USER && key != HKEY_LOCAL_MACHINE && key != HKEY_CLASSES_ROOT)
        delete key;
    return ERROR_SUCCESS;
}

LSTATUS RegDeleteKey(HKEY key, std::wstring_view path)
{
    if (!key || path.empty())
        return ERROR_INVALID_HANDLE;
    const std::wstring whole = PathOf(key, path);
    // There is always a backslash, as the path isn't empty. HKEY_CURRENT_USER\Software\Company is
    // split into the parent HKEY_CURRENT_USER\Software and the name Company.
    const size_t last = whole.rfind(L'\\');
    return TheRegistry().Change([&]() -> LSTATUS {
        Key* parent = TheRegistry().Find(std::wstring_view(whole).substr(0, last));
        // Without a parent this is only an empty iterator; the test below looks at the parent
        // first and doesn't compare it.
        const auto found = parent ? parent->keys.find(whole.substr(last + 1)) : decltype(parent->keys.end())();
        if (!parent || found == parent->keys.end())
            return ERROR_FILE_NOT_FOUND;
        // Everything below the key goes with it.
        parent->keys.erase(found);
        return ERROR_SUCCESS;
    });
}

LSTATUS RegEnumKeyEx(HKEY key, DWORD index, std::wstring* name)
{
    // The handle holds only a path: if its key was deleted meanwhile, nothing is found and the
    // handle counts as invalid.
    const Key* found = key ? TheRegistry().Find(PathOf(key)) : nullptr;
    if (!found)
        return ERROR_INVALID_HANDLE;
    const auto child = At(found->keys, index);
    if (child == found->keys.end())
        return ERROR_NO_MORE_ITEMS;
    *name = child->first;
    return ERROR_SUCCESS;
}

// --- Values --------------------------------------------------------------------------------------------------------

LSTATUS RegQueryValueEx(HKEY key, std::wstring_view name, RegistryValue* value)
{
    if (!key)
        return ERROR_INVALID_HANDLE;
    const auto found = ReadRegistryValue(key, {}, name);
    if (!found)
        return ERROR_FILE_NOT_FOUND;
    // With null the caller only asks whether the value exists.
    if (value)
        *value = *found;
    return ERROR_SUCCESS;
}

LSTATUS RegSetValueEx(HKEY key, std::wstring_view name, const RegistryValue& value)
{
    return WriteRegistryValue(key, {}, name, value);
}

LSTATUS RegDeleteValue(HKEY key, std::wstring_view name)
{
    if (!key)
        return ERROR_INVALID_HANDLE;
    return TheRegistry().Change([&]() -> LSTATUS {
        // Looked up inside Change, since its refresh may have replaced the tree.
        Key* found = TheRegistry().Find(PathOf(key));
        const auto value = found ? found->values.find(name) : decltype(found->values.end())();
        if (!found || value == found->values.end())
            return ERROR_FILE_NOT_FOUND;
        found->values.erase(value);
        return ERROR_SUCCESS;
    });
}

LSTATUS RegEnumValue(HKEY key, DWORD index, std::wstring* name, RegistryValue* value)
{
    const Key* found = key ? TheRegistry().Find(PathOf(key)) : nullptr;
    if (!found)
        return ERROR_INVALID_HANDLE;
    const auto each = At(found->values, index);
    if (each == found->values.end())
        return ERROR_NO_MORE_ITEMS;
    *name = each->first;
    if (value)
        *value = each->second;
    return ERROR_SUCCESS;
}

std::optional<RegistryValue> ReadRegistryValue(HKEY root, std::wstring_view path, std::wstring_view name)
{
    const Key* key = root ? TheRegistry().Find(PathOf(root, path)) : nullptr;
    if (!key)
        return std::nullopt;
    const auto value = key->values.find(name);
    // Answers a copy, which stays good when the tree is built anew.
    return value == key->values.end() ? std::nullopt : std::optional(value->second);
}

LSTATUS WriteRegistryValue(HKEY root, std::wstring_view path, std::wstring_view name, const RegistryValue& value)
{
    if (!root)
        return ERROR_INVALID_HANDLE;
    const std::wstring whole = PathOf(root, path);
    // An equal value is left alone, which spares the lock and the replacing of the file.
    if (const auto old = ReadRegistryValue(root, path, name); old && *old == value)
        return ERROR_SUCCESS;
    return TheRegistry().Change([&] {
        // Creates missing keys too, so writing through a handle brings back a key that was deleted
        // meanwhile.
        TheRegistry().Make(whole).values.insert_or_assign(std::wstring(name), value);
        return ERROR_SUCCESS;
    });
}
