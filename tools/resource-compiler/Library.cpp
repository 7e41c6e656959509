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

static void Join(std::vector<MenuTemplateItem>& menu, const std::vector<MenuTemplateItem>& part)
{
    for (const MenuTemplateItem& item : part) {
        const auto same = std::ranges::find(menu, item.text, &MenuTemplateItem::text);
        if (same != menu.end() && !same->items.empty() && !item.items.empty())
            Join(same->items, item.items);
        else
            menu.push_back(item);
    }
}

void Library::AddMenuPart(UINT id, const std::vector<MenuTemplateItem>& items, const Place& place)
{
    Join(m_menus.try_emplace(id, Parts<MenuTemplateItem>{{}, place}).first->second.items, items);
}

void Library::AddAcceleratorPart(UINT id, const std::vector<AcceleratorEntry>& entries, const Place& place)
{
    std::vector<AcceleratorEntry>& table =
        m_accelerators.try_emplace(id, Parts<AcceleratorEntry>{{}, place}).first->second.items;
    for (const AcceleratorEntry& entry : entries) {
        const auto isSame = [&](const AcceleratorEntry& other) {
            return other.key == entry.key && other.flags == entry.flags;
        };
        if (std::ranges::any_of(table, isSame))
            throw Fault{place, "another command has the key of " + std::to_string(entry.command)};
        table.push_back(entry);
    }
}

void Library::JoinParts()
{
    for (const auto& [id, parts] : m_menus)
        Add(RT_MENU, id, parts.items, parts.place);
    for (const auto& [id, parts] : m_accelerators)
        Add(RT_ACCELERATOR, id, parts.items, parts.place);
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
