// Menus as objects.
#pragma once

#include "MFC/Object.h"
#include "MFC/String.h"
#include "Windows/Menu.h"

// Wraps native menus as objects that destroy them at the end of their life. A menu is created or
// loaded, filled by item calls and shown with TrackPopupMenu; the native menu keeps the items. A
// derived class draws its own items by overriding MeasureItem and DrawItem, for which
// GetTrackedMenu gives the object to ask.
class CBitmap;
class CWnd;
struct DRAWITEMSTRUCT;
struct MEASUREITEMSTRUCT;

class CMenu : public CObject
{
    DECLARE_DYNCREATE(CMenu)

public:
    HMENU m_hMenu = nullptr;

    CMenu() = default;
    CMenu(const CMenu&) = delete;
    CMenu& operator=(const CMenu&) = delete;
    ~CMenu() override { DestroyMenu(); }

    static CMenu* FromHandle(HMENU menu);
    HMENU GetSafeHmenu() const { return m_hMenu; }
    void SetHandle(HMENU menu) { m_hMenu = menu; } // without any claim on it
    BOOL Attach(HMENU menu);
    HMENU Detach();
    BOOL CreatePopupMenu() { return Attach(::CreatePopupMenu()); }
    BOOL LoadMenu(UINT id); // from the resource library that holds it
    BOOL DestroyMenu();

    // With MF_POPUP the id is the handle of a submenu, hence the pointer-sized type.
    BOOL AppendMenu(UINT flags, uintptr_t id = 0, std::wstring_view text = {});
    BOOL InsertMenu(UINT position, UINT flags, uintptr_t id = 0, std::wstring_view text = {});
    BOOL ModifyMenu(UINT position, UINT flags, uintptr_t id = 0, std::wstring_view text = {});
    // Takes a submenu out without destroying it, while DeleteMenu destroys it too.
    BOOL RemoveMenu(UINT position, UINT flags) { return ::RemoveMenu(m_hMenu, position, flags); }
    BOOL DeleteMenu(UINT position, UINT flags) { return ::DeleteMenu(m_hMenu, position, flags); }

    UINT GetMenuItemCount() const { return ::GetMenuItemCount(m_hMenu); }
    UINT GetMenuItemID(int position) const { return ::GetMenuItemID(m_hMenu, position); }
    // Gives UINT(-1) when there is no such item, so test for that before looking at single flags.
    UINT GetMenuState(UINT item, UINT flags) const { return ::GetMenuState(m_hMenu, item, flags); }
    int GetMenuString(UINT item, CString& text, UINT flags) const;
    // Null when the item opens no submenu. A submenu without an object of its own gets a temporary
    // one, which the caller doesn't delete.
    CMenu* GetSubMenu(int position) const { return FromHandle(::GetSubMenu(m_hMenu, position)); }

    UINT EnableMenuItem(UINT item, UINT flags) { return ::EnableMenuItem(m_hMenu, item, flags); }
    UINT CheckMenuItem(UINT item, UINT flags) { return ::CheckMenuItem(m_hMenu, item, flags); }
    BOOL CheckMenuRadioItem(UINT first, UINT last, UINT checked, UINT flags);
    BOOL SetMenuItemBitmaps(UINT item, UINT flags, const CBitmap* unchecked, const CBitmap* checked);

    int TrackPopupMenu(UINT flags, int x, int y, CWnd* owner);

    // For items that a derived class draws itself: the owner of the menu passes the question on while it is tracked.
    static CMenu* GetTrackedMenu();
    // Empty by default, so menus with ordinary items need not override it.
    virtual void DrawItem(DRAWITEMSTRUCT* item) {}
    virtual void MeasureItem(MEASUREITEMSTRUCT* item) {}
};
