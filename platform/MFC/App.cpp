/*
 * Connects the platform's message loop with the application's objects. The loop's hooks pass
 * messages and idle turns to the thread that AfxGetThread answers; it offers window messages to
 * the windows, and thread messages to a command target or its own message map. The application
 * registers itself when constructed, and its message boxes, settings and resources build on that
 * object.
 */
#include "MFC/App.h"

#include "MFC/ExtensionModule.h"
#include "MFC/Idle.h"
#include "Windows/Drawing/Icon.h"
#include "Windows/System/Registry.h"
#include "Windows/System/Resource.h"

// --- Thread --------------------------------------------------------------------------------------------------------

IMPLEMENT_DYNCREATE(CWinThread, CCmdTarget)

BOOL CWinThread::PreTranslateMessage(MSG* message)
{
    // Without a window the message was posted to the thread, so there is no window to ask.
    if (!message->hwnd)
        return DispatchThreadMessage(*message);
    // From the window up, and to the owners of dialogs.
    bool wasMainAsked = false;
    // Windows without a permanent object are skipped. The flag keeps the main window from being
    // asked a second time after the loop when it was already met on the way up.
    for (HWND window = message->hwnd; window; window = GetParent(window))
        if (CWnd* each = CWnd::FromHandlePermanent(window)) {
            wasMainAsked |= each == GetMainWnd();
            if (each->PreTranslateMessage(message))
                return TRUE;
        }
    return !wasMainAsked && GetMainWnd() && GetMainWnd()->PreTranslateMessage(message);
}

BOOL CWinThread::OnIdle(int turn)
{
    return JAxIdle::GiveTurn(turn);
}

BOOL CWinThread::DispatchThreadMessage(const MSG& message)
{
    if (message.message == WM_THREAD_COMMAND) {
        // An address in lParam doesn't tell whether its object still lives. So a command must
        // carry the target's serial as well, which PostThreadMessage below puts in.
        if (!message.objects.target)
            throw std::logic_error("a command was posted without its target; use PostCommand");
        // The address was taken from a CCmdTarget pointer, so this cast gets back the same base
        // object. Whether the target handles the command doesn't matter: the message is done with.
        reinterpret_cast<CCmdTarget*>(message.lParam)
            ->OnCmdMsg(UINT(message.wParam), CN_FRAMEWORK_EVENT, nullptr, nullptr);
        return TRUE;
    }
    const AFX_MSGMAP_ENTRY* entry = FindMessageEntry(message.message);
    if (!entry)
        return FALSE;
    AfxCall call{message.message, 0, 0, message.wParam, message.lParam, nullptr, 0};
    return entry->invoke(*this, call);
}

BOOL PostThreadMessage(DWORD thread, UINT message, WPARAM wParam, CCmdTarget* target)
{
    // A null target posts nothing and gives FALSE.
    return target && PostThreadMessage(thread, message, wParam, reinterpret_cast<LPARAM>(target),
                                       MessageObjects{target->GetSerial(), nullptr});
}

BOOL PostCommand(CCmdTarget* target, UINT command)
{
    return PostThreadMessage(GetMainThreadId(), WM_THREAD_COMMAND, command, target);
}

// --- Application ---------------------------------------------------------------------------------------------------

namespace {

CWinApp* s_app = nullptr;

// Runs while statics are initialised, perhaps before there is an application. So the hooks ask for
// the thread at each call instead of keeping it.
const bool s_loopIsJoined = [] {
    SetMessageLoopHooks({[](MSG& message) { return AfxGetThread()->PreTranslateMessage(&message) != FALSE; },
                         [](int turn) { return AfxGetThread()->OnIdle(turn) != FALSE; }});
    return true;
}();

} // namespace

IMPLEMENT_DYNAMIC(CWinApp, CWinThread)

CWinApp::CWinApp(std::wstring_view name) : m_pszAppName(name)
{
    s_app = this;
}

CWinApp::~CWinApp()
{
    // A later application may have taken the place; then it stays registered.
    if (s_app == this)
        s_app = nullptr;
}

CWinApp* AfxGetApp()
{
    return s_app;
}

CWinThread* AfxGetThread()
{
    // Made at the first call and not deleted, so that callers get a thread even before an
    // application exists or after it is gone.
    static CWinThread* withoutApp = new CWinThread;
    return s_app ? s_app : withoutApp;
}

CWnd* AfxGetMainWnd()
{
    return AfxGetThread()->GetMainWnd();
}

int CWinApp::DoMessageBox(std::wstring_view text, UINT type, UINT)
{
    const CWnd* window = GetMainWnd();
    const HWND active = GetActiveWindow();
    // The active window comes first, so that the box belongs to an open dialog rather than to the
    // main window behind it. Without either it has no owner.
    return MessageBox(active ? active : window ? window->m_hWnd : nullptr, text, m_pszAppName, type);
}

int AfxMessageBox(std::wstring_view text, UINT type, UINT helpId)
{
    return s_app ? s_app->DoMessageBox(text, type, helpId) : MessageBox(GetActiveWindow(), text, {}, type);
}

int AfxMessageBox(UINT textId, UINT type, UINT helpId)
{
    CString text;
    text.LoadString(textId);
    // Without a help id of its own, the box uses the id of its text.
    return AfxMessageBox(text, type, helpId == UINT(-1) ? textId : helpId);
}

// --- Settings ------------------------------------------------------------------------------------------------------

namespace {
std::wstring GetSectionKey(const CWinApp& app, std::wstring_view section)
{
    // Profile name "A\B" and section "C" give the key "A\B\C".
    return app.m_pszProfileName + L'\\' + std::wstring(section);
}
} // namespace

CString CWinApp::GetProfileString(std::wstring_view section, std::wstring_view entry, std::wstring_view otherwise) const
{
    const auto value = ReadRegistryValue(HKEY_CURRENT_USER, GetSectionKey(*this, section), entry);
    // A missing value and one that isn't text both give the default; a stored empty text is
    // answered as it is.
    const std::wstring* text = value ? std::get_if<std::wstring>(&value->data) : nullptr;
    return text ? CString(*text) : CString(otherwise);
}

BOOL CWinApp::WriteProfileString(std::wstring_view section, std::wstring_view entry, std::wstring_view value)
{
    return WriteRegistryValue(HKEY_CURRENT_USER, GetSectionKey(*this, section), entry, {std::wstring(value)}) ==
           ERROR_SUCCESS;
}

// --- Resources -----------------------------------------------------------------------------------------------------

HCURSOR CWinApp::LoadCursor(UINT id) const
{
    return LoadCursorW(AfxFindResourceHandle(id, RT_GROUP_CURSOR), id);
}

HCURSOR CWinApp::LoadStandardCursor(UINT id) const
{
    // With a null module the id means one of the system's cursors.
    return LoadCursorW(nullptr, id);
}

HICON CWinApp::LoadIcon(UINT id) const
{
    return LoadIconW(AfxFindResourceHandle(id, RT_GROUP_ICON), id);
}

// SetCursor answers the cursor it replaces. Nested objects therefore undo in reverse order: the
// inner one puts back the hour glass, the outer one the cursor from before.
CWaitCursor::CWaitCursor() : m_before(SetCursor(LoadCursorW(nullptr, IDC_WAIT))) {}

CWaitCursor::~CWaitCursor()
{
    SetCursor(m_before);
}
