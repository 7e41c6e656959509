/*
 * Lays a child button over the right part of the select button, which opens a menu of callbacks.
 * The mouse and the Down key come in by ActivatePopupMenu, replayed choices by RunMenuItem; both
 * press the button through StartPicking if it is up, and then run the entry. Pressing tells the
 * parent, which may destroy the window, so the handle is kept in a local variable and tested
 * before members are used again.
 */
#include "Control/Common/SelectButtonWithMenu.h"

#include "Control/Common/Resources.h"
#include "Control/Common/SelectButtonAccessible.h"
#include "MFC/Menu.h"

BEGIN_MESSAGE_MAP(QVxSelectButtonWithMenu, QVxSelectButton)
ON_CONTROL_REFLECT(BN_CLICKED, OnClicked)
ON_WM_MENUSELECT()
ON_WM_DESTROY()
ON_WM_ENABLE()
ON_WM_SIZE()
ON_WM_GETDLGCODE()
ON_WM_KEYDOWN()
END_MESSAGE_MAP()

namespace {
constexpr UINT kCoverId = 1, kMenuButtonId = 2;

QVxSelectButtonWithMenuAccessible* FindElement(const QVxSelectButtonWithMenu& button)
{
    return QVxSelectButtonWithMenuAccessible::Find<QVxSelectButtonWithMenuAccessible>(button);
}
} // namespace

QVxSelectButtonWithMenu::QVxSelectButtonWithMenu() : QVxSelectButton(IDB_SELECT_BUTTON) {}

void QVxSelectButtonWithMenu::PreSubclassWindow()
{
    QVxSelectButton::PreSubclassWindow();
    CRect client;
    GetClientRect(&client);
    const CRect place = CalcMenuButtonRect(client.Width(), client.Height());
    m_cover.Create(L"", WS_CHILD | SS_NOTIFY, place, this, kCoverId);
    m_menuButton.Create(L"", WS_CHILD | WS_VISIBLE | BS_ICON, place, this, kMenuButtonId);
    m_menuButton.SetIcon(IDI_SELECT_MENU);
    UpdateMenuButtonEnabledState();
    // The children are created before this, as the element takes the menu button's handle in its
    // constructor.
    QVxSelectButtonWithMenuAccessible::Register<QVxSelectButtonWithMenuAccessible>(*this);
    if (auto* element = FindElement(*this))
        UiaAccessible::RegisterWindow(m_menuButton, [element](HWND) { return &element->GetMenuButton(); });
}

BOOL QVxSelectButtonWithMenu::OnClicked()
{
    // The element hears of the click first, since the base class tells the parent, which may
    // delete the button.
    if (auto* element = FindElement(*this))
        element->OnButtonClicked();
    return QVxSelectButton::OnClicked();
}

CRect QVxSelectButtonWithMenu::CalcMenuButtonRect(int width, int height) const
{
    return {width - width / 3, 0, width, height};
}

// --- The menu --------------------------------------------------------------------------------------------------------

void QVxSelectButtonWithMenu::SetMenuEnabled(bool isEnabled)
{
    m_isMenuEnabled = isEnabled;
    UpdateMenuButtonEnabledState();
}

void QVxSelectButtonWithMenu::UpdateMenuButtonEnabledState()
{
    if (!m_menuButton.m_hWnd)
        return;
    // Mouse clicks on a disabled child go to its parent and would press the select button. The
    // cover, shown in just that case, takes them instead, thanks to SS_NOTIFY.
    const bool isEnabled = m_isMenuEnabled && IsWindowEnabled();
    m_menuButton.EnableWindow(isEnabled);
    m_cover.ShowWindow(isEnabled ? SW_HIDE : SW_SHOW);
}

void QVxSelectButtonWithMenu::ActivatePopupMenu()
{
    const HWND window = m_hWnd;
    // This has to precede StartPicking, while the state still shows whether a click will follow.
    if (auto* element = FindElement(*this))
        element->GetMenuButton().PostMenuInvokeEvent(!GetDownState());
    if (!StartPicking())
        return;
    CMenu menu;
    menu.CreatePopupMenu();
    // Numbers start at 1, because TrackPopupMenu returns 0 when nothing is chosen.
    for (size_t i = 0; i < m_items.size(); ++i)
        menu.AppendMenu(MF_STRING, UINT(i + 1), m_items[i]->GetText());
    CRect place;
    m_menuButton.GetWindowRect(&place);
    const int chosen = menu.TrackPopupMenu(TPM_RETURNCMD | TPM_NONOTIFY, place.left, place.bottom, this);
    if (!IsWindow(window))
        return;
    SetFocus();
    if (auto* element = FindElement(*this))
        element->PostMenuItemSelected(chosen);
    // The temporary shared_ptr keeps the entry alive until Run returns, even if Run empties
    // m_items.
    if (chosen >= 1 && size_t(chosen) <= m_items.size())
        std::shared_ptr(m_items[chosen - 1])->Run(); // which may change the entries, or close the dialog
}

bool QVxSelectButtonWithMenu::StartPicking()
{
    const HWND window = m_hWnd;
    if (!GetDownState())
        SendMessage(BM_CLICK);
    return IsWindow(window);
}

void QVxSelectButtonWithMenu::RunMenuItem(int number)
{
    // The number is checked first, so a wrong one doesn't press the button.
    if (number >= 1 && size_t(number) <= m_items.size() && StartPicking())
        std::shared_ptr(m_items[number - 1])->Run();
}

void QVxSelectButtonWithMenu::OnMenuSelect(UINT item, UINT, HMENU)
{
    // Item 0 comes when the menu closes. The first entry is then asked to clear the preview,
    // whichever entry made it.
    if (item == 0 && !m_items.empty())
        std::shared_ptr(m_items.front())->ClearPreview();
    else if (item >= 1 && item <= m_items.size())
        std::shared_ptr(m_items[item - 1])->Preview();
}

BOOL QVxSelectButtonWithMenu::OnCommand(WPARAM wParam, LPARAM lParam)
{
    const HWND window = m_hWnd;
    if (HIWORD(wParam) == BN_CLICKED && reinterpret_cast<HWND>(lParam) == m_menuButton.m_hWnd)
        ActivatePopupMenu();
    // TRUE for a destroyed window keeps the base class from working on it.
    return !IsWindow(window) || QVxSelectButton::OnCommand(wParam, lParam);
}

UINT QVxSelectButtonWithMenu::OnGetDlgCode()
{
    // Without this the dialog would use the arrow keys to move the focus, and OnKeyDown wouldn't
    // see Down.
    return QVxSelectButton::OnGetDlgCode() | DLGC_WANTARROWS;
}

void QVxSelectButtonWithMenu::OnKeyDown(UINT key, UINT repeats, UINT flags)
{
    QVxSelectButton::OnKeyDown(key, repeats, flags);
    if (key == VK_DOWN && m_menuButton.IsWindowEnabled())
        ActivatePopupMenu();
}

// --- The window ------------------------------------------------------------------------------------------------------

void QVxSelectButtonWithMenu::OnDestroy()
{
    // The menu button's registration holds a plain pointer to the element, so it ends before the
    // element's own.
    UiaAccessible::UnregisterWindow(m_menuButton);
    UiaAccessible::UnregisterWindow(*this);
    QVxSelectButton::OnDestroy();
    m_menuButton.DestroyWindow();
    m_cover.DestroyWindow();
}

void QVxSelectButtonWithMenu::OnEnable(BOOL enable)
{
    QVxSelectButton::OnEnable(enable);
    UpdateMenuButtonEnabledState();
}

void QVxSelectButtonWithMenu::OnSize(UINT type, int width, int height)
{
    QVxSelectButton::OnSize(type, width, height);
    const CRect place = CalcMenuButtonRect(width, height);
    m_menuButton.MoveWindow(place);
    m_cover.MoveWindow(place);
}

// Picture and text stand in what the menu leaves free.
void QVxSelectButtonWithMenu::DrawItem(DRAWITEMSTRUCT* draw)
{
    DRAWITEMSTRUCT narrower = *draw;
    CRect rect = draw->rcItem;
    // Of a width of 100 the menu takes 33, and the rest ends at 69, 2 pixels under the menu
    // button. The maximum keeps the right side from passing the left in a very narrow button.
    narrower.rcItem.right =
        std::max(rect.left, rect.right - CalcMenuButtonRect(rect.Width(), rect.Height()).Width() + 2);
    QVxSelectButton::DrawItem(&narrower);
}
