// What menus hold. How they are shown stands in PopupMenu.cpp.
#include "Windows/Menu.h"

#include "Windows/System/Resource.h"

// Deleting a submenu runs this destructor again for that menu, so the whole tree below it goes. An
// item still in the list owns its submenu; items without one hold null, for which delete does
// nothing.
MenuHandle::~MenuHandle()
{
    for (const MenuItem& item : items)
        delete item.submenu;
}

HMENU CreateMenu()
{
    return new MenuHandle;
}

HMENU CreatePopupMenu()
{
    return new MenuHandle;
}

BOOL DestroyMenu(HMENU menu)
{
    delete menu;
    return menu != nullptr;
}

static HMENU CreateFromTemplate(const std::vector<MenuTemplateItem>& items)
{
    HMENU menu = CreateMenu();
    for (const MenuTemplateItem& item : items) {
        // The reference stays valid through the recursion below, because that fills the list of a
        // new menu and not this one.
        MenuItem& added = menu->items.emplace_back();
        added.id = item.id;
        added.flags = item.flags;
        added.text = item.text;
        // Child items alone are enough to make a submenu. With MF_POPUP and no children the
        // submenu is an empty menu, not null.
        if (item.flags & MF_POPUP || !item.items.empty()) {
            added.flags |= MF_POPUP;
            added.submenu = CreateFromTemplate(item.items);
        }
    }
    return menu;
}

HMENU LoadMenuW(HINSTANCE module, UINT id)
{
    const std::optional<std::vector<MenuTemplateItem>> source = FindMenuTemplate(module, id);
    return source ? CreateFromTemplate(*source) : nullptr;
}

// --- Items ----------------------------------------------------------------------------------------------------------

static constexpr UINT kNotFound = ~0u;

namespace {
struct ItemPlace
{
    HMENU menu = nullptr;
    size_t index = 0;
};
} // namespace

static std::optional<ItemPlace> FindPlace(HMENU menu, UINT item, UINT flags)
{
    if (!menu)
        return std::nullopt;
    // A position counts in this menu alone. With three items, 0 to 2 fit; a negative int from
    // GetSubMenu arrives as a huge UINT and fails here too.
    if (flags & MF_BYPOSITION)
        return item < menu->items.size() ? std::optional(ItemPlace{menu, item}) : std::nullopt;
    for (size_t i = 0; i < menu->items.size(); ++i) {
        const MenuItem& each = menu->items[i];
        // By command the search goes depth first, and an item with a submenu is itself never the
        // answer, whatever its id. Separators are passed over, or a search for command 0 could end
        // at one.
        if (each.submenu) {
            if (const std::optional<ItemPlace> inside = FindPlace(each.submenu, item, flags))
                return inside;
        } else if (each.id == item && !each.IsSeparator()) {
            return ItemPlace{menu, i};
        }
    }
    return std::nullopt;
}

// The pointer goes into the item list of the menu that holds the item, so it must not be kept
// across an insertion or removal there.
MenuItem* FindMenuItem(HMENU menu, UINT item, UINT flags)
{
    const std::optional<ItemPlace> place = FindPlace(menu, item, flags);
    return place ? &place->menu->items[place->index] : nullptr;
}

static MenuItem MakeItem(UINT flags, uintptr_t id, std::wstring_view text)
{
    MenuItem item;
    // MF_BYPOSITION tells how to find a place and is no state of the item, so GetMenuState must
    // not see it.
    item.flags = flags & ~MF_BYPOSITION;
    item.text = text;
    // The number is a menu handle here, and the item owns that menu once it is in a list.
    if (flags & MF_POPUP)
        item.submenu = reinterpret_cast<HMENU>(id);
    else
        item.id = static_cast<UINT>(id);
    return item;
}

BOOL AppendMenuW(HMENU menu, UINT flags, uintptr_t id, std::wstring_view text)
{
    return InsertMenuW(menu, kNotFound, flags | MF_BYPOSITION, id, text);
}

BOOL InsertMenuW(HMENU menu, UINT position, UINT flags, uintptr_t id, std::wstring_view text)
{
    if (!menu)
        return FALSE;
    // The end of the outer menu is the place unless the lookup finds another. By command, the new
    // item lands in front of the found one, even inside a submenu.
    ItemPlace place{menu, menu->items.size()};
    if (position != kNotFound)
        place = FindPlace(menu, position, flags).value_or(place);
    place.menu->items.insert(place.menu->items.begin() + place.index, MakeItem(flags, id, text));
    return TRUE;
}

BOOL ModifyMenuW(HMENU menu, UINT position, UINT flags, uintptr_t id, std::wstring_view text)
{
    MenuItem* item = FindMenuItem(menu, position, flags);
    if (!item)
        return FALSE;
    MenuItem changed = MakeItem(flags, id, text);
    // A caller may pass the submenu that the item already has, to change its text alone; that one
    // must survive.
    if (item->submenu != changed.submenu)
        delete item->submenu;
    *item = std::move(changed);
    return TRUE;
}

BOOL RemoveMenu(HMENU menu, UINT position, UINT flags)
{
    const std::optional<ItemPlace> place = FindPlace(menu, position, flags);
    // Erasing the item leaves its submenu alone, since only ~MenuHandle deletes submenus. Whoever
    // removes it has to keep the handle.
    if (place)
        place->menu->items.erase(place->menu->items.begin() + place->index);
    return place.has_value();
}

BOOL DeleteMenu(HMENU menu, UINT position, UINT flags)
{
    MenuItem* item = FindMenuItem(menu, position, flags);
    // Items with a submenu are found only by position, so the second lookup in RemoveMenu doesn't
    // walk into the menu deleted here.
    if (item)
        delete item->submenu;
    return RemoveMenu(menu, position, flags);
}

int GetMenuItemCount(HMENU menu)
{
    return menu ? int(menu->items.size()) : -1;
}

UINT GetMenuItemID(HMENU menu, int position)
{
    const MenuItem* item = FindMenuItem(menu, position, MF_BYPOSITION);
    return item && !item->submenu ? item->id : kNotFound;
}

UINT GetMenuState(HMENU menu, UINT item, UINT flags)
{
    const MenuItem* found = FindMenuItem(menu, item, flags);
    return found ? found->flags : kNotFound;
}

int GetMenuStringW(HMENU menu, UINT item, std::wstring& text, UINT flags)
{
    const MenuItem* found = FindMenuItem(menu, item, flags);
    text = found ? found->text : L"";
    return static_cast<int>(text.size());
}

HMENU GetSubMenu(HMENU menu, int position)
{
    const MenuItem* item = FindMenuItem(menu, position, MF_BYPOSITION);
    return item ? item->submenu : nullptr;
}

// Sets the bits of the mask and answers what they were.
static UINT SetState(HMENU menu, UINT item, UINT flags, UINT mask)
{
    MenuItem* found = FindMenuItem(menu, item, flags);
    if (!found)
        return kNotFound;
    // An item with MF_GRAYED that gets MF_ENABLED, which is 0, loses the bit, and the answer is
    // MF_GRAYED. Bits outside the mask stay as they are and are left out of the answer.
    return std::exchange(found->flags, (found->flags & ~mask) | (flags & mask)) & mask;
}

int EnableMenuItem(HMENU menu, UINT item, UINT flags)
{
    return int(SetState(menu, item, flags, MF_GRAYED | MF_DISABLED));
}

DWORD CheckMenuItem(HMENU menu, UINT item, UINT flags)
{
    return SetState(menu, item, flags, MF_CHECKED);
}

BOOL CheckMenuRadioItem(HMENU menu, UINT first, UINT last, UINT checked, UINT flags)
{
    bool found = false;
    for (UINT item = first; item <= last; ++item)
        if (MenuItem* each = FindMenuItem(menu, item, flags)) {
            // The answer is true only if the checked item exists within the range. With 10 to 12
            // and 11 checked, 10 and 12 lose both marks; with 15 checked, all three lose them and
            // the answer is false.
            found |= item == checked;
            each->flags &= ~(MF_CHECKED | MF_RADIOCHECK);
            if (item == checked)
                each->flags |= MF_CHECKED | MF_RADIOCHECK;
        }
    return found;
}

BOOL SetMenuItemBitmaps(HMENU menu, UINT item, UINT flags, HBITMAP unchecked, HBITMAP checked)
{
    MenuItem* found = FindMenuItem(menu, item, flags);
    if (!found)
        return FALSE;
    found->uncheckedBitmap = unchecked;
    found->checkedBitmap = checked;
    return TRUE;
}
