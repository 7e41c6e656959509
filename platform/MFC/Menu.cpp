/*
 * Links CMenu objects to native menus and forwards the menu calls to them. Attach sets the handle
 * and the menu's link back to the object, Detach clears both, and FromHandle follows that link.
 * While TrackPopupMenu runs, the object also sits in one static slot that GetTrackedMenu reads.
 */
#include "MFC/Menu.h"

#include "MFC/ExtensionModule.h"
#include "MFC/GdiObject.h"
#include "MFC/Wnd.h"
#include "Windows/System/Resource.h"

IMPLEMENT_DYNCREATE(CMenu, CObject)

CMenu* CMenu::FromHandle(HMENU menu)
{
    return menu ? afx::ObjectOf<CMenu>(menu, menu->objects) : nullptr;
}

BOOL CMenu::Attach(HMENU menu)
{
    if (!menu)
        return FALSE;
    m_hMenu = menu;
    menu->objects.attached = this;
    return TRUE;
}

HMENU CMenu::Detach()
{
    // Only the attached object may cut the link; a temporary one from FromHandle just drops its
    // handle.
    if (m_hMenu && m_hMenu->objects.attached == this)
        m_hMenu->objects.attached = nullptr;
    return std::exchange(m_hMenu, nullptr);
}

BOOL CMenu::DestroyMenu()
{
    // Detach comes first, so that the object no longer holds the handle when the menu goes away.
    return ::DestroyMenu(Detach());
}

BOOL CMenu::LoadMenu(UINT id)
{
    return Attach(::LoadMenuW(AfxFindResourceHandle(id, RT_MENU), id));
}

BOOL CMenu::AppendMenu(UINT flags, uintptr_t id, std::wstring_view text)
{
    return ::AppendMenuW(m_hMenu, flags, id, text);
}

BOOL CMenu::InsertMenu(UINT position, UINT flags, uintptr_t id, std::wstring_view text)
{
    return ::InsertMenuW(m_hMenu, position, flags, id, text);
}

BOOL CMenu::ModifyMenu(UINT position, UINT flags, uintptr_t id, std::wstring_view text)
{
    return ::ModifyMenuW(m_hMenu, position, flags, id, text);
}

int CMenu::GetMenuString(UINT item, CString& text, UINT flags) const
{
    return ::GetMenuStringW(m_hMenu, item, text, flags);
}

BOOL CMenu::CheckMenuRadioItem(UINT first, UINT last, UINT checked, UINT flags)
{
    return ::CheckMenuRadioItem(m_hMenu, first, last, checked, flags);
}

BOOL CMenu::SetMenuItemBitmaps(UINT item, UINT flags, const CBitmap* unchecked, const CBitmap* checked)
{
    // Either bitmap may be null; the test keeps the conversion from reading through it.
    const auto handle = [](const CBitmap* bitmap) { return bitmap ? HBITMAP(*bitmap) : nullptr; };
    return ::SetMenuItemBitmaps(m_hMenu, item, flags, handle(unchecked), handle(checked));
}

static CMenu*& TrackedMenu()
{
    static CMenu* menu = nullptr;
    return menu;
}

CMenu* CMenu::GetTrackedMenu()
{
    return TrackedMenu();
}

int CMenu::TrackPopupMenu(UINT flags, int x, int y, CWnd* owner)
{
    // The destructor puts the earlier menu back when the function is left. If menu B is tracked
    // while A is, the slot holds B, then A again, and null at the end.
    struct Restore
    {
        CMenu* before = std::exchange(TrackedMenu(), nullptr);
        ~Restore() { TrackedMenu() = before; }
    } restore;
    TrackedMenu() = this;
    return ::TrackPopupMenu(m_hMenu, flags, x, y, owner ? owner->m_hWnd : nullptr);
}
