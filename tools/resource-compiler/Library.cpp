/*
 * Gathers compiled resources in memory, each as a run of words under its type and number, and
 * writes them to one file behind a table of entries. Whole resources go straight into m_resources
 * through AddWords, which refuses a second one with the same key. Menu and accelerator parts wait
 * in maps of their own until JoinParts turns them into whole resources, so it must run after the
 * last part and before Write, or they would be missing from the file. Refusals are thrown as a
 * Fault with the place in the script.
 */
#include "Library.h"

#include "Windows/Styles.h"

#include <fstream>

using namespace resource_format;

// The text is stored bare, without the length that Writer puts before a string inside a record.
// Its length stands in the entry that Write makes.
void Library::AddText(UINT type, UINT id, const std::wstring& text, const Place& place)
{
    if (text.empty())
        throw Fault{place, "the text is empty"};
    AddWords(type, id, text, place);
}

void Library::AddWords(UINT type, UINT id, const std::wstring& words, const Place& place)
{
    // try_emplace leaves an existing entry alone, so the first definition stays and its place can
    // be named in the fault.
    const auto [entry, isNew] = m_resources.try_emplace({type, id}, Resource{words, place});
    if (!isNew) {
        const Place& first = entry->second.place;
        throw Fault{place,
                    "this resource is already defined at " + first.file.string() + ":" + std::to_string(first.line)};
    }
}

// --- Menus ----------------------------------------------------------------------------------------------------------

static std::wstring WithoutAccessKey(std::wstring text)
{
    std::erase(text, L'&');
    return text;
}

// A submenu also when it stands in one of the menu's groups.
static MenuTemplateItem* FindSame(std::vector<MenuTemplateItem>& menu, const MenuTemplateItem& item)
{
    for (MenuTemplateItem& other : menu) {
        // Both must be submenus or both groups, and "&File" matches "File". Plain items and
        // separators have neither flag, so they never match and are always appended.
        if (item.flags & other.flags & (MF_POPUP | kMenuGroup) &&
            WithoutAccessKey(item.text) == WithoutAccessKey(other.text))
            return &other;
        // The search goes down into groups but not into submenus, because a group's lines end up
        // in the same menu as those around it.
        if (MenuTemplateItem* inside = other.flags & kMenuGroup ? FindSame(other.items, item) : nullptr)
            return inside;
    }
    return nullptr;
}

// Merges `part` into `menu` level by level; a match keeps the text and flags it had first. The
// pointer `joined` stays valid during the recursion, since that only grows the items beneath it.
static void Join(std::vector<MenuTemplateItem>& menu, const std::vector<MenuTemplateItem>& part)
{
    for (const MenuTemplateItem& item : part) {
        MenuTemplateItem* joined = FindSame(menu, item);
        if (!joined) {
            joined = &menu.emplace_back(item);
            joined->items.clear(); // they may name a submenu twice
        }
        Join(joined->items, item.items);
    }
}

// Turns the groups of a joined menu into plain lines with separators between them. Groups [A, B]
// and [C] become A, B, separator, C.
static std::vector<MenuTemplateItem> ResolveGroups(const std::vector<MenuTemplateItem>& items)
{
    std::vector<MenuTemplateItem> lines;
    bool isApart = false; // a separator belongs in front of the next line
    const auto add = [&](const MenuTemplateItem& line) {
        // The separator is only added once another line follows, so none comes first or last, and
        // several wishes in a row, as from an empty group, give just one.
        if (std::exchange(isApart, false) && !lines.empty())
            lines.emplace_back().flags = MF_SEPARATOR;
        lines.push_back(line);
    };
    for (const MenuTemplateItem& item : items) {
        if (item.flags & MF_SEPARATOR) {
            isApart = true;
        } else if (item.flags & kMenuGroup) {
            isApart = true;
            std::ranges::for_each(ResolveGroups(item.items), add);
            isApart = true;
        } else if (item.flags & MF_POPUP) {
            MenuTemplateItem submenu = item;
            submenu.items = ResolveGroups(item.items);
            // A submenu without lines is left out.
            if (!submenu.items.empty())
                add(submenu);
        } else {
            add(item);
        }
    }
    return lines;
}

// `known` belongs to one menu and lives on between its parts, so a command is found again at any
// depth and from any script. Items with the id 0 may repeat.
void Library::RefuseTwice(const std::vector<MenuTemplateItem>& items, std::map<UINT, Place>& known, const Place& place)
{
    for (const MenuTemplateItem& item : items) {
        RefuseTwice(item.items, known, place);
        if (item.id == 0)
            continue;
        const auto [first, isNew] = known.try_emplace(item.id, place);
        if (!isNew)
            throw Fault{place, "command " + std::to_string(item.id) + " stands in this menu already, from " +
                                   first->second.file.string() + ":" + std::to_string(first->second.line)};
    }
}

void Library::AddMenuPart(UINT id, const std::vector<MenuTemplateItem>& items, const Place& place)
{
    // This comes before Join, so a part with a repeated command adds no items to the menu.
    RefuseTwice(items, m_menuCommands[id], place);
    Join(m_menus.try_emplace(id, Parts<MenuTemplateItem>{{}, place}).first->second.items, items);
}

// --- Keys -----------------------------------------------------------------------------------------------------------

void Library::AddAcceleratorPart(UINT id, const std::vector<AcceleratorEntry>& entries, const Place& place)
{
    std::vector<AcceleratorEntry>& table =
        m_accelerators.try_emplace(id, Parts<AcceleratorEntry>{{}, place}).first->second.items;
    for (const AcceleratorEntry& entry : entries) {
        const auto isSame = [&](const AcceleratorEntry& other) {
            return other.key == entry.key && other.flags == entry.flags;
        };
        // The table grows as the loop runs, so two equal keys within one part clash as well.
        if (std::ranges::any_of(table, isSame))
            throw Fault{place, "another command has the key of " + std::to_string(entry.command)};
        table.push_back(entry);
    }
}

// A number that is already taken by a whole menu or table is refused here, with the place of the
// first part.
void Library::JoinParts()
{
    for (const auto& [id, parts] : m_menus)
        Add(RT_MENU, id, ResolveGroups(parts.items), parts.place);
    for (const auto& [id, parts] : m_accelerators)
        Add(RT_ACCELERATOR, id, parts.items, parts.place);
}

void Library::Write(const std::filesystem::path& file) const
{
    std::wstring header{wchar_t(kSignature), wchar_t(m_resources.size())};
    std::wstring contents;
    // Starts are counted in words from the beginning of the file. If the first resource has 5
    // words, the second starts at contentsStart + 5.
    const size_t contentsStart = kHeaderWords + m_resources.size() * kEntryWords;
    for (const auto& [key, resource] : m_resources) {
        header += {wchar_t(key.first), wchar_t(key.second), wchar_t(contentsStart + contents.size()),
                   wchar_t(resource.words.size())};
        contents += resource.words;
    }
    std::ofstream stream(file, std::ios::binary);
    for (const std::wstring& words : {header, contents})
        stream.write(reinterpret_cast<const char*>(words.data()), words.size() * sizeof(wchar_t));
    // A file that could not be opened also shows up here, as the stream has failed since then.
    if (!stream.flush())
        throw Fault{{file, 0}, "cannot be written"};
}
