#include "Windows/System/ResourceFormat.h"
#include "Windows/System/ResourceNames.h"

#include <algorithm>
#include <dlfcn.h>
#include <fstream>
#include <memory>
#include <type_traits>

using namespace resource_format;

namespace {

class ResourceFile
{
public:
    static std::unique_ptr<ResourceFile> Read(const std::filesystem::path& path)
    {
        std::ifstream file(path, std::ios::binary);
        wchar_t signature = 0;
        if (!file.read(reinterpret_cast<char*>(&signature), sizeof signature) || signature != wchar_t(kSignature))
            return nullptr;
        auto library = std::make_unique<ResourceFile>();
        library->m_path = path;
        library->m_words.resize(std::filesystem::file_size(path) / sizeof(wchar_t));
        file.seekg(0);
        file.read(reinterpret_cast<char*>(library->m_words.data()), library->m_words.size() * sizeof(wchar_t));
        return file && library->IsSound() ? std::move(library) : nullptr;
    }

    std::optional<std::wstring_view> Find(UINT type, UINT id) const
    {
        size_t first = 0, last = Count();
        while (first < last) {
            const size_t middle = (first + last) / 2;
            const Entry entry = At(middle);
            if (entry.type == type && entry.id == id)
                return std::wstring_view(m_words).substr(entry.offset, entry.size);
            if (std::pair(entry.type, entry.id) < std::pair(type, id))
                first = middle + 1;
            else
                last = middle;
        }
        return std::nullopt;
    }

    const std::filesystem::path& Path() const { return m_path; }

    int uses = 1;

private:
    struct Entry
    {
        UINT type, id;
        size_t offset, size;
    };

    size_t Count() const { return UINT(m_words[1]); }
    Entry At(size_t index) const
    {
        const wchar_t* words = m_words.data() + kHeaderWords + index * kEntryWords;
        return {UINT(words[0]), UINT(words[1]), UINT(words[2]), UINT(words[3])};
    }
    bool IsSound() const
    {
        if (m_words.size() < kHeaderWords || Count() > (m_words.size() - kHeaderWords) / kEntryWords)
            return false;
        for (size_t i = 0; i < Count(); ++i)
            if (const Entry entry = At(i); entry.offset > m_words.size() || entry.size > m_words.size() - entry.offset)
                return false;
        return true;
    }

    std::filesystem::path m_path;
    std::wstring m_words;
};

// Reads records from the words of one resource. Behind the end everything is zero or empty.
class Reader
{
public:
    explicit Reader(std::wstring_view words) : m_words(words) {}

    template <class... Values> void operator()(Values&... values) { (Read(values), ...); }

    template <class Value> void Read(Value& value)
    {
        if constexpr (std::is_integral_v<Value>)
            value = Value(Next());
        else
            Transfer(*this, value);
    }
    void Read(std::wstring& text) { text = Take(Next()); }
    template <class Value> void Read(std::vector<Value>& values)
    {
        values.resize(std::min<size_t>(Next(), m_words.size())); // every value takes a word at least
        for (Value& value : values)
            Read(value);
    }

private:
    UINT Next() { return m_words.empty() ? 0 : UINT(Take(1)[0]); }
    std::wstring_view Take(size_t count)
    {
        const std::wstring_view taken = m_words.substr(0, count);
        m_words.remove_prefix(taken.size());
        return taken;
    }

    std::wstring_view m_words;
};

std::vector<std::unique_ptr<ResourceFile>>& OpenLibraries()
{
    static std::vector<std::unique_ptr<ResourceFile>> libraries;
    return libraries;
}

HMODULE HandleOf(const ResourceFile* library)
{
    return reinterpret_cast<HMODULE>(const_cast<ResourceFile*>(library));
}

auto FindOpen(HMODULE module)
{
    return std::ranges::find(OpenLibraries(), module, [](const auto& each) { return HandleOf(each.get()); });
}

std::optional<std::wstring_view> Find(HMODULE module, UINT type, UINT id)
{
    const auto library = FindOpen(module);
    return library == OpenLibraries().end() ? std::nullopt : (*library)->Find(type, id);
}

template <class Value> std::optional<Value> ReadResource(HMODULE module, UINT type, UINT id)
{
    const auto words = Find(module, type, id);
    if (!words)
        return std::nullopt;
    Value value;
    Reader(*words).Read(value);
    return value;
}

} // namespace

HMODULE FindResourceLibrary(const std::filesystem::path& path)
{
    for (const auto& library : OpenLibraries())
        if (library->Path() == path)
            return HandleOf(library.get());
    return nullptr;
}

HMODULE OpenResourceLibrary(const std::filesystem::path& path)
{
    if (const HMODULE open = FindResourceLibrary(path)) {
        ++(*FindOpen(open))->uses;
        return open;
    }
    auto library = ResourceFile::Read(path);
    return library ? HandleOf(OpenLibraries().emplace_back(std::move(library)).get()) : nullptr;
}

bool CloseResourceLibrary(HMODULE module)
{
    const auto library = FindOpen(module);
    if (library == OpenLibraries().end())
        return false;
    if (--(*library)->uses == 0)
        OpenLibraries().erase(library);
    return true;
}

HMODULE GetPlatformResources()
{
    // The file lies beside this library.
    static const HMODULE module = [] {
        Dl_info self{};
        dladdr(reinterpret_cast<void*>(&GetPlatformResources), &self);
        return OpenResourceLibrary(std::filesystem::path(self.dli_fname).replace_filename("PlatformRes.dll"));
    }();
    return module;
}

bool HasResource(HMODULE module, UINT type, UINT id)
{
    return Find(module, type, id).has_value();
}

std::wstring_view FindResourceString(HMODULE module, UINT id)
{
    return Find(module, RT_STRING, id).value_or(L"");
}

std::wstring_view FindMessage(HMODULE module, UINT id)
{
    return Find(module, RT_MESSAGETABLE, id).value_or(L"");
}

std::wstring_view FindMessage(HMODULE module, std::string_view name)
{
    return Find(module, RT_NAMED_MESSAGE, NameId(name)).value_or(L"");
}

std::optional<UINT> FindNumber(HMODULE module, std::string_view name)
{
    return ReadResource<UINT>(module, RT_NAMED_NUMBER, NameId(name));
}

std::optional<DialogTemplate> FindDialogTemplate(HMODULE module, UINT id)
{
    return ReadResource<DialogTemplate>(module, RT_DIALOG, id);
}

std::optional<std::vector<MenuTemplateItem>> FindMenuTemplate(HMODULE module, UINT id)
{
    return ReadResource<std::vector<MenuTemplateItem>>(module, RT_MENU, id);
}

std::vector<AcceleratorEntry> FindAccelerators(HMODULE module, UINT id)
{
    return ReadResource<std::vector<AcceleratorEntry>>(module, RT_ACCELERATOR, id)
        .value_or(std::vector<AcceleratorEntry>());
}

std::optional<ResourceImage> FindImage(HMODULE module, UINT type, UINT id)
{
    return ReadResource<ResourceImage>(module, type, id);
}
