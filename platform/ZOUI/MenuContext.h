// A context menu while it is being put together, and the same with the objects that it is about.
#pragma once

#include "MFC/Menu.h"
#include "MFC/Rect.h"
#include "Windows/SmartPtr.h"

class ZOxSelectionSet;
class ZOxView;

class ZOxMenuContext
{
public:
    enum EFlag : UINT
    {
        NoMenu = 1 // the menu must not be shown
    };

    ZOxMenuContext(ZOxView* view, CPoint point, CMenu* menu) : m_view(view), m_point(point), m_menu(menu) {}

    ZOxView* GetView() const { return m_view; }
    CPoint GetPoint() const { return m_point; } // in the view
    CMenu* GetMenu() const { return m_menu; }

    void SetFlag(UINT flag) { m_flags |= flag; }
    bool IsFlagOn(UINT flag) const { return m_flags & flag; }

    // Adds the entries of a menu resource at the end, or those of the untitled popup that it consists of. Commands that
    // the menu has already are left out, as several may offer them; so is a separator that would stand first or
    // doubled.
    BOOL AppendMenuResource(UINT id);      // false when there is none with the id
    void AppendItemsOf(const CMenu& menu); // which is empty afterwards
    BOOL InsertMenuW(UINT position, UINT flags, uintptr_t id = 0, std::wstring_view text = {});
    bool IsCmdExist(UINT id) const; // in submenus too

    // Lets the commands update their entries and shows the menu, unless it is empty or unwanted. The chosen command
    // goes to the owner.
    void Show(CWnd* owner, CPoint screen);

private:
    ZOxView* m_view;
    CPoint m_point;
    CMenu* m_menu;
    UINT m_flags = 0;
};

// The sections of context menus, as they follow one another. Each is the event by which commands add their entries to
// it: they answer it with ON_FRAMEWORK_EVENT, and get a ZOxCtxMenuExtender. A separator stands between two that have
// entries.
enum ZOxMenuSection : UINT
{
    // --- While no other command runs, for what is selected in the view or the browser
    ZOX_MENU_FIRST = 24742,
    ZOX_MENU_EDIT = 24741, // most commands
    ZOX_MENU_AFTER_EDIT = 24743,
    ZOX_MENU_FOLDERS = 24740, // of the browser
    ZOX_MENU_DELETE = 24739,
    ZOX_MENU_AFTER_DELETE = 24738,
    ZOX_MENU_FILE = 24637,
    ZOX_MENU_PROPERTIES = 24757,

    // --- Behind the entries of the running step, without separators of their own
    ZOX_MENU_SELECTION = 24594, // when something is selected
    ZOX_MENU_VIEW = 24778,
};

// Those for what is selected.
constexpr ZOxMenuSection kSelectionMenuSections[] = {ZOX_MENU_FIRST,   ZOX_MENU_EDIT,      ZOX_MENU_AFTER_EDIT,
                                                     ZOX_MENU_FOLDERS, ZOX_MENU_DELETE,    ZOX_MENU_AFTER_DELETE,
                                                     ZOX_MENU_FILE,    ZOX_MENU_PROPERTIES};

// What the framework events that extend a context menu carry.
class ZOxCtxMenuExtender
{
public:
    ZOxCtxMenuExtender(ZOxMenuContext* menuContext, SmartPtr<ZOxSelectionSet> selectionSet);
    ~ZOxCtxMenuExtender();

    ZOxMenuContext* GetMenuContext() const { return m_menuContext; }
    CMenu* GetMenu() const { return m_menuContext->GetMenu(); }
    const SmartPtr<ZOxSelectionSet>& GetSelectionSet() const { return m_selectionSet; }

private:
    ZOxMenuContext* m_menuContext;
    SmartPtr<ZOxSelectionSet> m_selectionSet;
};
