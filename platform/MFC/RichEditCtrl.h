// The class of rich edit controls: text whose characters and paragraphs have formats of their own.
#pragma once

#include "MFC/Wnd.h"
#include "Windows/RichEdit.h"

class CRichEditCtrl : public CWnd
{
    DECLARE_DYNCREATE(CRichEditCtrl)

public:
    BOOL Create(DWORD style, const RECT& rect, CWnd* parent, UINT id);

    long GetTextLength() const { return long(SendMessage(WM_GETTEXTLENGTH)); }
    void GetSel(CHARRANGE& range) const { SendMessage(EM_EXGETSEL, 0, LPARAM(&range)); }
    void GetSel(long& start, long& end) const;
    void SetSel(CHARRANGE range) { SendMessage(EM_EXSETSEL, 0, LPARAM(&range)); }
    void SetSel(long start, long end) { SetSel({int32_t(start), int32_t(end)}); }
    WORD GetSelectionType() const { return WORD(SendMessage(EM_SELECTIONTYPE)); }
    void ReplaceSel(const wchar_t* text, BOOL canUndo = FALSE);
    CString GetSelText() const;
    int GetTextRange(int first, int last, CString& text) const;

    int GetLineCount() const { return int(SendMessage(EM_GETLINECOUNT)); }
    int LineIndex(int line = -1) const { return int(SendMessage(EM_LINEINDEX, line)); }
    int LineLength(int character = -1) const { return int(SendMessage(EM_LINELENGTH, character)); }
    long LineFromChar(long character) const { return long(SendMessage(EM_EXLINEFROMCHAR, 0, character)); }
    void LineScroll(int lines, int characters = 0) { SendMessage(EM_LINESCROLL, characters, lines); }
    CPoint GetCharPos(long character) const { return CPoint(SendMessage(EM_POSFROMCHAR, character)); }

    DWORD GetSelectionCharFormat(CHARFORMAT2W& format) const;
    DWORD GetDefaultCharFormat(CHARFORMAT2W& format) const;
    BOOL SetSelectionCharFormat(const CHARFORMAT2W& format);
    BOOL SetDefaultCharFormat(const CHARFORMAT2W& format);
    DWORD GetParaFormat(PARAFORMAT2& format) const;
    BOOL SetParaFormat(const PARAFORMAT2& format);
    // Of any range, without selecting it.
    DWORD GetCharFormat(CHARRANGE range, CHARFORMAT2W& format) const;
    void SetCharFormat(CHARRANGE range, const CHARFORMAT2W& format);

    DWORD SetEventMask(DWORD mask) { return DWORD(SendMessage(EM_SETEVENTMASK, 0, mask)); }
    DWORD GetEventMask() const { return DWORD(SendMessage(EM_GETEVENTMASK)); }
    void LimitText(long characters = 0) { SendMessage(EM_EXLIMITTEXT, 0, characters); }
    long GetLimitText() const { return long(SendMessage(EM_GETLIMITTEXT)); }
    COLORREF SetBackgroundColor(BOOL ofWindows, COLORREF color);
    BOOL SetReadOnly(BOOL readOnly = TRUE) { return BOOL(SendMessage(EM_SETREADONLY, readOnly)); }
    BOOL GetModify() const { return BOOL(SendMessage(EM_GETMODIFY)); }
    void SetModify(BOOL modified = TRUE) { SendMessage(EM_SETMODIFY, modified); }

    BOOL CanUndo() const { return BOOL(SendMessage(EM_CANUNDO)); }
    BOOL CanRedo() const { return BOOL(SendMessage(EM_CANREDO)); }
    BOOL Undo() { return BOOL(SendMessage(EM_UNDO)); }
    BOOL Redo() { return BOOL(SendMessage(EM_REDO)); }
    void EmptyUndoBuffer() { SendMessage(EM_EMPTYUNDOBUFFER); }
    UINT SetUndoLimit(UINT steps) { return UINT(SendMessage(EM_SETUNDOLIMIT, steps)); }
    void Cut() { SendMessage(WM_CUT); }
    void Copy() { SendMessage(WM_COPY); }
    void Paste() { SendMessage(WM_PASTE); }
    void Clear() { SendMessage(WM_CLEAR); }
};
