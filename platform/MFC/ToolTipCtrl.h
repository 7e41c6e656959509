// The class of tool tips: one control shows the tips of many windows or areas, its tools.
#pragma once

#include "MFC/Wnd.h"
#include "Windows/Controls/CommonControls.h"

class CToolTipCtrl : public CWnd
{
    DECLARE_DYNCREATE(CToolTipCtrl)

public:
    virtual BOOL Create(CWnd* parent, DWORD style = 0);

    // Id 0: the whole window. The text may be LPSTR_TEXTCALLBACK; then the tool's parent is asked.
    BOOL AddTool(CWnd* tool, const wchar_t* text = LPSTR_TEXTCALLBACK, const RECT* rect = nullptr, uintptr_t id = 0);
    BOOL AddTool(CWnd* tool, const CString& text, const RECT* rect = nullptr, uintptr_t id = 0);
    BOOL AddTool(CWnd* tool, UINT textId, const RECT* rect = nullptr, uintptr_t id = 0);
    void DelTool(CWnd* tool, uintptr_t id = 0);
    void UpdateTipText(const CString& text, CWnd* tool, uintptr_t id = 0);
    void GetText(CString& text, CWnd* tool, uintptr_t id = 0) const;
    int GetToolCount() const { return static_cast<int>(SendMessage(TTM_GETTOOLCOUNT)); }

    void Activate(BOOL activate) { SendMessage(TTM_ACTIVATE, activate); }
    void RelayEvent(MSG* message); // lets the control see the mouse of its tools
    void Pop() { SendMessage(TTM_POP); }
    void Update() { SendMessage(TTM_UPDATE); }
    int SetMaxTipWidth(int width) { return static_cast<int>(SendMessage(TTM_SETMAXTIPWIDTH, 0, width)); }
    void SetDelayTime(UINT which, int milliseconds) { SendMessage(TTM_SETDELAYTIME, which, milliseconds); }
    void SetDelayTime(UINT milliseconds) { SetDelayTime(TTDT_AUTOMATIC, static_cast<int>(milliseconds)); }
};
