/*
 * Lays out the main window and decides where its keys and commands go. RecalcLayout stacks the
 * bars from the top, sets the status bar at the bottom and leaves the views what panels and panes
 * don't take. PreTranslateMessage tries a message as a shortcut first, then as a key for the view,
 * then for the menu bar. OnCmdMsg offers a command to the base class, the command group, the
 * support found for its id and last the contextual commands, and stops at the first that takes it.
 */
#include "ZOUI/Frame/MainFrame.h"

#include "MFC/App.h"
#include "MFC/CmdUI.h"
#include "MFC/DialogBar.h"
#include "Windows/Accelerator.h"
#include "Windows/Controls/Edit.h"
#include "Windows/Drawing/Icon.h"
#include "Windows/Input.h"
#include "Windows/Menu.h"
#include "ZOUI/Command/CommandSupport.h"
#include "ZOUI/Command/ContextualCommands.h"
#include "ZOUI/Frame/DockableWindowManager.h"
#include "ZOUI/Frame/PanelManager.h"
#include "ZOUI/Frame/View.h"
#include "ZOUI/Util.h"

#include <algorithm>

IMPLEMENT_DYNAMIC(ZOxMainFrame, CFrameWnd)

BEGIN_MESSAGE_MAP(ZOxMainFrame, CFrameWnd)
ON_WM_CREATE()
END_MESSAGE_MAP()

int ZOxMainFrame::OnCreate(CREATESTRUCT* creation)
{
    if (CFrameWnd::OnCreate(creation) == -1)
        return -1;
    JEVxDialog::SetPanelSite(&ZOxPanelManager::Get());
    // Returning -1 from WM_CREATE makes the creation of the whole window fail.
    return m_statusBar.Create({}, {}, WS_CHILD | WS_VISIBLE, {}, this, 0) ? 0 : -1;
}

void ZOxMainFrame::RecalcLayout(BOOL notify)
{
    CFrameWnd::RecalcLayout(notify);
    // A layout may be asked for before OnCreate has made the status bar; there is nothing to
    // arrange yet.
    if (!m_statusBar.m_hWnd)
        return;
    CRect client;
    GetClientRect(client);
    // From here top is the lower edge of the bars placed so far: a menu bar of 20 and the tool bar
    // of 26 put the next one at 46.
    int top = m_menuBar.m_hWnd ? GetMenuBarHeight() : 0;
    if (m_menuBar.m_hWnd)
        m_menuBar.MoveWindow(0, 0, client.right, top);
    if (m_toolBar) {
        constexpr int kToolBarHeight = 26;
        ::MoveWindow(m_toolBar, 0, top, client.right, kToolBarHeight, TRUE);
        top += kToolBarHeight;
    }
    for (CWnd* child = GetWindow(GW_CHILD); child; child = child->GetNextWindow())
        if (auto* bar = dynamic_cast<CDialogBar*>(child); bar && bar->IsAtTop() && bar->IsVisible()) {
            CRect place;
            // These are screen coordinates, but only the height is used.
            bar->GetWindowRect(place);
            bar->MoveWindow(0, top, client.right, place.Height());
            top += place.Height();
        }
    // In a very low window the status bar stays below the other bars, and the area becomes empty
    // instead of upside down.
    const int bottom = std::max<int>(client.bottom - ZOxStatusBar::kHeight, top);
    m_statusBar.MoveWindow(0, bottom, client.right, ZOxStatusBar::kHeight);
    CRect area(0, top, client.right, bottom);
    // The panes divide the area as it stands after the panels' turn, and the views get what
    // remains, so both must come before the loop below.
    ZOxPanelManager::Get().Arrange(area);
    ZOxDockableWindowManager::Arrange(area);
    for (CWnd* child = GetWindow(GW_CHILD); child; child = child->GetNextWindow())
        if (child->IsKindOf(RUNTIME_CLASS(CView)))
            child->MoveWindow(area);
}

void ZOxMainFrame::SetMenuBar(HMENU menu)
{
    // The same member holds the new bar, so it has to give up the old window first.
    m_menuBar.DestroyWindow();
    m_menuBar.Create(WC_MENUBAR, {}, WS_CHILD | WS_VISIBLE, {}, this, 0, menu);
    RecalcLayout();
}

void ZOxMainFrame::SetToolBar(HWND bar)
{
    m_toolBar = bar;
    RecalcLayout();
}

HMENU ZOxMainFrame::GetMenuBar() const
{
    return GetMenuOfBar(m_menuBar.m_hWnd);
}

namespace {
// What somebody types into a text, or does to it, is not for the commands of the window.
bool BelongsToText(const MSG& message)
{
    const HWND focus = GetFocus();
    // Edit controls answer with DLGC_HASSETSEL, so this recognises a text field without knowing
    // its class.
    if (!focus || !(SendMessage(focus, WM_GETDLGCODE, 0, 0) & DLGC_HASSETSEL))
        return false;
    const auto isHeld = [](int key) { return GetKeyState(key) < 0; };
    // With Alt, and for F1 to F24, the window's commands come first even while a text has the
    // focus.
    if (isHeld(VK_MENU) || (message.wParam >= VK_F1 && message.wParam <= VK_F1 + 23))
        return false;
    if (!isHeld(VK_CONTROL))
        return true;
    switch (message.wParam) {
    case 'Z':
    case 'Y':
        // Undo belongs to the text only while it has something to undo; after that the key reaches
        // the window's command.
        return SendMessage(focus, EM_CANUNDO, 0, 0);
    case 'A':
    case 'C':
    case 'V':
    case 'X':
        return true;
    default:
        // The codes of the arrows, Home, End, Delete and Backspace lie below '0'. So Ctrl+Left
        // stays with the text, while Ctrl+S runs a command.
        return message.wParam < '0'; // the caret moves by words
    }
}

// Home, the arrows and their like move inside of lists and trees.
bool MovesInControl(const MSG& message)
{
    const HWND focus = GetFocus();
    // This range holds Page Up, Page Down, End, Home and the four arrows. They remain shortcuts
    // when a view has the focus or Alt is held.
    const bool isMove = message.wParam >= VK_PRIOR && message.wParam <= VK_DOWN;
    return isMove && focus && !dynamic_cast<ZOxView*>(CWnd::FromHandlePermanent(focus)) && GetKeyState(VK_MENU) >= 0;
}

// F2 to F6, held or pressed in a button or a field. Lists, trees and tables have their own use for them.
bool MovesView(const MSG& message)
{
    const bool isKey = message.message == WM_KEYDOWN || message.message == WM_KEYUP;
    if (!isKey || message.wParam < VK_F2 || message.wParam > VK_F6)
        return false;
    // The control is asked about this very message, so one that wants the key for itself can say
    // so with DLGC_WANTMESSAGE.
    const LRESULT code = SendMessage(message.hwnd, WM_GETDLGCODE, message.wParam, reinterpret_cast<LPARAM>(&message));
    return code & (DLGC_BUTTON | DLGC_HASSETSEL) && !(code & DLGC_WANTMESSAGE);
}
} // namespace

// A count instead of a flag, so that holders may overlap.
int ZOxAllowCommandsIfWindowIsDisabled::s_count = 0;

UINT ZOxMainFrame::GetCommandOfKey(UINT key) const
{
    MSG press;
    press.message = WM_KEYDOWN;
    press.wParam = key;
    const AcceleratorEntry* entry = FindAccelerator(m_accelerators, press);
    return entry ? entry->command : 0;
}

bool ZOxMainFrame::TranslateKey(const MSG& message)
{
    const bool isPress = message.message == WM_KEYDOWN || message.message == WM_SYSKEYDOWN;
    const bool isAllowed = IsWindowEnabled() || ZOxAllowCommandsIfWindowIsDisabled::IsHeld();
    // TranslateAccelerator stands last because it runs the command; the tests before it must have
    // passed.
    return isPress && isAllowed && !BelongsToText(message) && !MovesInControl(message) &&
           TranslateAccelerator(m_hWnd, m_accelerators, message);
}

bool ZOxMainFrame::IsForMenuBar(const MSG& message)
{
    const bool isMouse = message.message >= WM_MOUSEFIRST && message.message <= WM_MOUSELAST;
    const bool isPress = message.message == WM_KEYDOWN || message.message == WM_SYSKEYDOWN;
    const bool isRelease = message.message == WM_KEYUP || message.message == WM_SYSKEYUP;
    // Read before it is overwritten, since the release of Alt itself clears the flag. Alt down and
    // up opens the menu bar; Alt down, another key or a mouse message, then Alt up does not.
    const bool wasAlone = m_isAltAlone;
    if (isMouse || isPress || isRelease)
        m_isAltAlone = message.message == WM_SYSKEYDOWN && message.wParam == VK_MENU && GetKeyState(VK_SHIFT) >= 0;
    return (wasAlone && isRelease && message.wParam == VK_MENU) ||
           (message.message == WM_SYSKEYDOWN && message.wParam == VK_F10 && GetKeyState(VK_SHIFT) >= 0);
}

BOOL ZOxMainFrame::PreTranslateMessage(MSG* message)
{
    // Must see each message, even one that turns out to be a shortcut. Otherwise Alt would still
    // count as alone after Alt with a letter, and its release would open the menu bar.
    const bool isForMenuBar = IsForMenuBar(*message);
    if (TranslateKey(*message))
        return TRUE;
    // A modal window is open, so neither the view nor the menu bar may get the key.
    if (!IsWindowEnabled())
        return CFrameWnd::PreTranslateMessage(message);
    if (ZOxView* view = MovesView(*message) ? ZOxUtil::GetActiveView() : nullptr) {
        // The view gets the key although the focus stays in the button or field.
        view->SendMessage(message->message, message->wParam, message->lParam);
        return TRUE;
    }
    if (isForMenuBar && OpenMenuBar(m_menuBar.m_hWnd, 0))
        return TRUE;
    // Alt with a letter arrives as WM_SYSCHAR; if the menu bar doesn't take the letter, the base
    // class gets the message.
    if (message->message == WM_SYSCHAR && OpenMenuBar(m_menuBar.m_hWnd, wchar_t(message->wParam)))
        return TRUE;
    return CFrameWnd::PreTranslateMessage(message);
}

void ZOxMainFrame::SetMessageText(std::wstring_view text)
{
    CFrameWnd::SetMessageText(text);
    m_statusBar.SetPaneText(0, text);
}

void ZOxMainFrame::SetCursorShape(UINT id)
{
    m_cursorShape = id;
    const HCURSOR own = id ? AfxGetApp()->LoadCursor(id) : nullptr;
    // The application's own picture is preferred; without one the id is taken for a standard
    // cursor.
    SetCursor(own ? own : AfxGetApp()->LoadStandardCursor(id ? id : UINT(IDC_ARROW)));
}

BOOL ZOxMainFrame::OnCmdMsg(UINT id, int code, void* extra, AFX_CMDHANDLERINFO* info)
{
    // A call with info only asks who would handle the command, so the notice stays.
    if (code == CN_COMMAND && !info)
        m_statusBar.ShowNotice({}); // it was about what was done before
    if (CFrameWnd::OnCmdMsg(id, code, extra, info) || m_commandGroup.OnCmdMsg(id, code, extra, info))
        return TRUE;
    // What follows can only run or update a command; it can't say who handles it.
    if (info || (code != CN_COMMAND && code != CN_UPDATE_COMMAND_UI))
        return FALSE;

    const bool isUpdate = code == CN_UPDATE_COMMAND_UI;
    auto* ui = isUpdate ? static_cast<CCmdUI*>(extra) : nullptr;
    if (ZOxCommandSupport* support = ZOxCommandSupport::Find(id)) {
        if (isUpdate) {
            ui->Enable(support->ShouldEnable());
            ui->SetCheck(support->ShouldSetCheck());
        } else if (support->ShouldEnable())
            support->OnCommand();
        // Also TRUE when the support is disabled: the command is known, so it is dropped here and
        // does not reach the contextual commands.
        return TRUE;
    }
    ZOxContextualCommands& contextual = ZOxContextualCommands::Get();
    return isUpdate ? contextual.Update(id, ui) : contextual.Execute(id);
}
