// The application object and its main thread: message loop, idle turns, commands that end at the application.
#pragma once

#include "MFC/Wnd.h"

// Thread message: wParam is the id of a command, lParam the CCmdTarget that gets it with the code of a framework event.
constexpr UINT WM_THREAD_COMMAND = WM_USER + 7;

class CWinThread : public CCmdTarget
{
    DECLARE_DYNCREATE(CWinThread)

public:
    CWnd* m_pMainWnd = nullptr;
    const DWORD m_nThreadID = GetMainThreadId();

    virtual CWnd* GetMainWnd() { return m_pMainWnd; }
    virtual BOOL PreTranslateMessage(MSG* message); // true: done with
    virtual BOOL OnIdle(int turn);                  // true: wants another turn

protected:
    BOOL DispatchThreadMessage(const MSG& message);
};

class CWinApp : public CWinThread
{
    DECLARE_DYNAMIC(CWinApp)

public:
    CString m_pszAppName;
    CString m_pszProfileName; // the registry key below HKEY_CURRENT_USER that holds the profile

    explicit CWinApp(std::wstring_view name = {});
    ~CWinApp() override;

    virtual int DoMessageBox(std::wstring_view text, UINT type, UINT helpId);
    virtual void WinHelp(uintptr_t data, UINT command = 1) {}

    CString GetProfileString(std::wstring_view section, std::wstring_view entry,
                             std::wstring_view otherwise = {}) const;
    BOOL WriteProfileString(std::wstring_view section, std::wstring_view entry, std::wstring_view value);

    HCURSOR LoadCursor(UINT id) const;
    HCURSOR LoadStandardCursor(UINT id) const;
    HICON LoadIcon(UINT id) const;
};

CWinApp* AfxGetApp(); // null when the process has none
CWinThread* AfxGetThread();
CWnd* AfxGetMainWnd();

// Delivers the command to the target after the current message, as WM_THREAD_COMMAND, unless the target is gone by
// then. A target inside another object is found by its own address: pass the pointer, don't cast it.
BOOL PostCommand(CCmdTarget* target, UINT command);
BOOL PostThreadMessage(DWORD thread, UINT message, WPARAM wParam, CCmdTarget* target);

// The answer is the button's id. Without a type the box has an OK button.
int AfxMessageBox(std::wstring_view text, UINT type = MB_OK, UINT helpId = 0);
int AfxMessageBox(UINT textId, UINT type = MB_OK, UINT helpId = UINT(-1));

// The hour glass, as long as the object lives.
class CWaitCursor
{
public:
    CWaitCursor();
    CWaitCursor(const CWaitCursor&) = delete;
    ~CWaitCursor();

private:
    HCURSOR m_before;
};
