/*
 * Puts a context menu together from several sources and shows it. Entries are moved in one by one,
 * and each is checked against what the menu holds by then; Show does the last tidying, as only
 * then is the end known.
 */
#include "ZOUI/MenuContext.h"

#include "KU/SelectionSet.h"
#include "MFC/Wnd.h"

BOOL ZOxMenuContext::AppendMenuResource(UINT id)
{
    CMenu resource;
    if (!resource.LoadMenu(id))
        return FALSE;
    const CMenu* wrapper = resource.GetSubMenu(0);
    AppendItemsOf(wrapper && resource.m_hMenu->items.front().text.empty() ? *wrapper : resource);
    return TRUE;
}

void ZOxMenuContext::AppendItemsOf(const CMenu& menu)
{
    std::vector<MenuItem>& items = m_menu->m_hMenu->items;
    // Emptying the source first leaves each submenu with a single owner.
    for (MenuItem& item : std::exchange(menu.m_hMenu->items, {})) { // submenus belong to this menu from now on
        // After Cut and a separator, another separator and a second Cut are both dropped. Submenus
        // and entries without an id are kept even when they repeat.
        const bool isSuperfluous = item.IsSeparator() ? items.empty() || items.back().IsSeparator()
                                                      : item.id && !item.submenu && IsCmdExist(item.id);
        if (!isSuperfluous)
            items.push_back(std::move(item));
    }
}

BOOL ZOxMenuContext::InsertMenuW(UINT position, UINT flags, uintptr_t id, std::wstring_view text)
{
    return m_menu->InsertMenu(position, flags, id, text);
}

bool ZOxMenuContext::IsCmdExist(UINT id) const
{
    return FindMenuItem(m_menu->m_hMenu, id, MF_BYCOMMAND) != nullptr;
}

void ZOxMenuContext::Show(CWnd* owner, CPoint screen)
{
    std::vector<MenuItem>& items = m_menu->m_hMenu->items;
    // A separator at the end was fine while more entries could follow.
    while (!items.empty() && items.back().IsSeparator())
        items.pop_back();
    if (items.empty() || IsFlagOn(NoMenu))
        return;
    m_menu->TrackPopupMenu(TPM_RIGHTBUTTON, screen.x, screen.y, owner);
}

ZOxCtxMenuExtender::ZOxCtxMenuExtender(ZOxMenuContext* menuContext, SmartPtr<ZOxSelectionSet> selectionSet)
    : m_menuContext(menuContext), m_selectionSet(std::move(selectionSet))
{
}

ZOxCtxMenuExtender::~ZOxCtxMenuExtender() = default;
