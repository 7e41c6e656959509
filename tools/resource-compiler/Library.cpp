#include "Library.h"

#include <fstream>

using namespace resource_format;

void Library::AddText(UINT type, UINT id, const std::wstring& text, const Place& place)
{
    if (text.empty())
        throw Fault{place, "the text is empty"};
    AddWords(type, id, text, place);
}

void Library::AddWords(UINT type, UINT id, const std::wstring& words, const Place& place)
{
    const auto [entry, isNew] = m_resources.try_emplace({type, id}, Resource{words, place});
    if (!isNew) {
        const Place& first = entry->second.place;
        throw Fault{place,
                    "this resource is already defined at " + first.file.string() + ":" + std::to_string(first.line)};
    }
}

void Library::Write(const std::filesystem::path& file) const
{
    std::wstring header{wchar_t(kSignature), wchar_t(m_resources.size())};
    std::wstring contents;
    const size_t contentsStart = kHeaderWords + m_resources.size() * kEntryWords;
    for (const auto& [key, resource] : m_resources) {
        header += {wchar_t(key.first), wchar_t(key.second), wchar_t(contentsStart + contents.size()),
                   wchar_t(resource.words.size())};
        contents += resource.words;
    }
    std::ofstream stream(file, std::ios::binary);
    for (const std::wstring& words : {header, contents})
        stream.write(reinterpret_cast<const char*>(words.data()), words.size() * sizeof(wchar_t));
    if (!stream.flush())
        throw Fault{{file, 0}, "cannot be written"};
}
