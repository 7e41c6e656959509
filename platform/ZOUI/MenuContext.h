// A context menu while it is being put together, and the same with the objects that it is about.
#pragma once

#include "MFC/Menu.h"
#include "MFC/Rect.h"
#include "JAxShared/SmartPtr.h"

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

// The framework events by which commands add their entries to the context menu of a view.
enum : UINT
{
    ZOX_EXTEND_SELECTION_MENU = 24594, // also to that of the browser
    ZOX_EXTEND_VIEW_MENU = 24778,
};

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
