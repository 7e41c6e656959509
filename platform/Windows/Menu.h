// Menus: lists of commands that pop up at a point, with their separators, submenus, marks and greyed entries.
#pragma once

#include "Windows/Drawing/Gdi.h"
#include "Windows/Styles.h"

enum : UINT
{
    TPM_LEFTBUTTON = 0x0,
    TPM_RIGHTBUTTON = 0x2,
    TPM_LEFTALIGN = 0x0,
    TPM_CENTERALIGN = 0x4,
    TPM_RIGHTALIGN = 0x8,
    TPM_TOPALIGN = 0x0,
    TPM_VCENTERALIGN = 0x10,
    TPM_BOTTOMALIGN = 0x20,
    TPM_NONOTIFY = 0x80,
    TPM_RETURNCMD = 0x100
};

struct MenuItem
{
    UINT id = 0;
    UINT flags = 0; // MF_...; MF_POPUP: `submenu` is there
    std::wstring text;
    HMENU submenu = nullptr; // deleted with the menu
    uintptr_t data = 0;      // of an item that its owner draws
    HBITMAP bitmap = nullptr;
    HBITMAP checkedBitmap = nullptr;
    HBITMAP uncheckedBitmap = nullptr;

    bool IsSeparator() const { return flags & MF_SEPARATOR; }
    bool IsEnabled() const { return !(flags & (MF_GRAYED | MF_DISABLED | MF_SEPARATOR)); }
    bool IsChecked() const { return flags & MF_CHECKED; }
};

struct MenuHandle
{
    std::vector<MenuItem> items;
    HandleObjects objects;

    MenuHandle() = default;
    MenuHandle(const MenuHandle&) = delete;
    ~MenuHandle();
};

HMENU CreateMenu();
HMENU CreatePopupMenu();
HMENU LoadMenuW(HINSTANCE module, UINT id);
BOOL DestroyMenu(HMENU menu);

// `id` is the command, the submenu of MF_POPUP, or the item data of MF_OWNERDRAW; -1 as position appends.
BOOL AppendMenuW(HMENU menu, UINT flags, uintptr_t id = 0, std::wstring_view text = {});
BOOL InsertMenuW(HMENU menu, UINT position, UINT flags, uintptr_t id = 0, std::wstring_view text = {});
BOOL ModifyMenuW(HMENU menu, UINT position, UINT flags, uintptr_t id = 0, std::wstring_view text = {});
BOOL DeleteMenu(HMENU menu, UINT position, UINT flags);
BOOL RemoveMenu(HMENU menu, UINT position, UINT flags); // leaves the submenu alive

// An item by position, or by command also inside the submenus; null when there is none.
MenuItem* FindMenuItem(HMENU menu, UINT item, UINT flags);

// The text in front of the tab, where its key is named, and without the mark of its access key.
std::wstring GetPlainText(const MenuItem& item);
std::wstring NameForMenu(std::wstring_view name); // as text of an item: the "&" of a name marks no access key

int GetMenuItemCount(HMENU menu);
UINT GetMenuItemID(HMENU menu, int position);         // -1 for a submenu
UINT GetMenuState(HMENU menu, UINT item, UINT flags); // -1 when there is none
int GetMenuStringW(HMENU menu, UINT item, std::wstring& text, UINT flags);
HMENU GetSubMenu(HMENU menu, int position);
int EnableMenuItem(HMENU menu, UINT item, UINT flags);  // the old state, -1 when there is none
DWORD CheckMenuItem(HMENU menu, UINT item, UINT flags); // the same
BOOL CheckMenuRadioItem(HMENU menu, UINT first, UINT last, UINT checked, UINT flags);
BOOL SetMenuItemBitmaps(HMENU menu, UINT item, UINT flags, HBITMAP unchecked, HBITMAP checked);

// Shows the menu until the user has chosen or left it. The owner hears WM_MENUSELECT for each entry that the user comes
// to. The chosen command is posted to it, or is the answer with TPM_RETURNCMD; 0 when nothing was chosen.
int TrackPopupMenu(HMENU menu, UINT flags, int x, int y, HWND owner);
BOOL GetMenuItemRect(HMENU menu, UINT position, RECT* rect); // on the screen, while the menu is open

// The menu that a right click on the window's caption opens; its commands are those of WM_SYSCOMMAND. Null when the
// window has none. It belongs to the window.
HMENU GetSystemMenu(HWND window);
bool IsMenuOpen();  // mouse and keys are its own until it closes
void CancelMenus(); // closes what is open, with no choice

// A menu bar is a child window of this class, made with its HMENU as parameter, which belongs to it from then on. It
// tells its parent of the menus that open, and of the command that was chosen.
constexpr wchar_t WC_MENUBAR[] = L"MenuBar";
HMENU GetMenuOfBar(HWND bar);
int GetMenuBarHeight();
// Opens the menu with that access key, or the first one for 0. False when there is none.
BOOL OpenMenuBar(HWND bar, wchar_t accessKey);
