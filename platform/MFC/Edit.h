// The class of edit controls.
#pragma once

#include "MFC/Wnd.h"
#include "Windows/Controls/Edit.h"

class CEdit : public CWnd
{
    DECLARE_DYNCREATE(CEdit)

public:
    BOOL Create(DWORD style, const RECT& rect, CWnd* parent, UINT id);

    void SetSel(int start, int end, BOOL noScroll = FALSE);
    void GetSel(int& start, int& end) const;
    void ReplaceSel(const wchar_t* text, BOOL canUndo = FALSE);
    void ScrollCaret() { SendMessage(EM_SCROLLCARET); }

    int LineLength(int character = -1) const { return int(SendMessage(EM_LINELENGTH, character)); }
    CPoint PosFromChar(UINT character) const { return CPoint(SendMessage(EM_POSFROMCHAR, character)); }

    void SetLimitText(UINT characters) { SendMessage(EM_SETLIMITTEXT, characters); }
    UINT GetLimitText() const { return UINT(SendMessage(EM_GETLIMITTEXT)); }
    BOOL SetReadOnly(BOOL readOnly = TRUE) { return BOOL(SendMessage(EM_SETREADONLY, readOnly)); }
    void SetMargins(UINT left, UINT right);

    BOOL Undo() { return BOOL(SendMessage(EM_UNDO)); }
    void EmptyUndoBuffer() { SendMessage(EM_EMPTYUNDOBUFFER); }
    void Copy() { SendMessage(WM_COPY); }
    void Paste() { SendMessage(WM_PASTE); }
    void Clear() { SendMessage(WM_CLEAR); }
};
