// The class of rich edit controls: text whose characters and paragraphs have formats of their own.
#pragma once

#include "MFC/Wnd.h"
#include "Windows/Controls/RichEdit.h"

// Named only by reference below, so the header can do without MFC/DC.h.
class CDC;

// A format of characters, empty or as it was read.
struct CCharFormat : CHARFORMAT2W
{
    CCharFormat() = default;
    // Not explicit, so a format that was read can be passed where a CCharFormat is wanted.
    CCharFormat(const CHARFORMAT2W& format) : CHARFORMAT2W(format) {}
};

class CRichEditCtrl : public CWnd
{
    DECLARE_DYNCREATE(CRichEditCtrl)

public:
    BOOL Create(DWORD style, const RECT& rect, CWnd* parent, UINT id);

    // Fits for sizing a buffer, as GetTextRange does. For counting characters GetTextLengthEx is
    // the right one.
    long GetTextLength() const { return long(SendMessage(WM_GETTEXTLENGTH)); }     // a line break counts as two
    long GetTextLengthEx() const { return long(SendMessage(EM_GETTEXTLENGTHEX)); } // a line break counts as one
    void GetSel(CHARRANGE& range) const { SendMessage(EM_EXGETSEL, 0, LPARAM(&range)); }
    void SetSel(CHARRANGE range) { SendMessage(EM_EXSETSEL, 0, LPARAM(&range)); }
    // Narrows to the 32-bit positions of CHARRANGE. From 0 to -1 selects the whole text.
    void SetSel(long start, long end) { SetSel({int32_t(start), int32_t(end)}); }
    WORD GetSelectionType() const { return WORD(SendMessage(EM_SELECTIONTYPE)); }
    // By default the replacement can't be undone; pass TRUE for what the user should be able to
    // take back.
    void ReplaceSel(const wchar_t* text, BOOL canUndo = FALSE);
    CString GetSelText() const;
    // A negative last reads to the end of the text. Returns the number of characters in text.
    int GetTextRange(int first, int last, CString& text) const;

    int GetLineCount() const { return int(SendMessage(EM_GETLINECOUNT)); }
    // The first character of a line; -1 means the line with the caret.
    int LineIndex(int line = -1) const { return int(SendMessage(EM_LINEINDEX, line)); }
    // Takes a character position, not a line number, so the length of line n is
    // LineLength(LineIndex(n)).
    int LineLength(int character = -1) const { return int(SendMessage(EM_LINELENGTH, character)); }
    long LineFromChar(long character) const { return long(SendMessage(EM_EXLINEFROMCHAR, 0, character)); }
    // The answer is packed into two signed 16-bit halves, so characters scrolled out at the top or
    // left have negative coordinates.
    CPoint GetCharPos(long character) const { return CPoint(SendMessage(EM_POSFROMCHAR, character)); }

    int CharFromPos(CPoint point) const;
    // Returns where the match starts, or -1 for none; its full range is in find.chrgText, while
    // find.chrg says where to search.
    long FindText(DWORD flags, FINDTEXTEXW& find) const
    {
        find.chrgText = {-1, -1}; // without a window nothing answers
        SendMessage(EM_FINDTEXTEXW, flags, LPARAM(&find));
        return find.chrgText.cpMin;
    }
    long FindWordBreak(UINT code, long position) const { return long(SendMessage(EM_FINDWORDBREAK, code, position)); }

    // The whole text or, with SFF_SELECTION, the selection.
    std::string StreamOut(UINT format) const;
    // Hands over the address of the view itself. The message is handled before the call returns,
    // so the text needn't live any longer.
    long StreamIn(UINT format, std::string_view text) { return long(SendMessage(EM_STREAMIN, format, LPARAM(&text))); }
    IRichEditOle* GetIRichEditOle() const;
    BOOL SetOLECallback(IRichEditOleCallback* callback)
    {
        return BOOL(SendMessage(EM_SETOLECALLBACK, 0, LPARAM(callback)));
    }
    ITextDocument* GetTextDocument() const;

    DWORD GetSelectionCharFormat(CHARFORMAT2W& format) const;
    DWORD GetDefaultCharFormat(CHARFORMAT2W& format) const;
    // Changes the attributes that the format's mask names and leaves the others as they are.
    BOOL SetSelectionCharFormat(const CHARFORMAT2W& format);
    BOOL SetDefaultCharFormat(const CHARFORMAT2W& format);
    DWORD GetParaFormat(PARAFORMAT2& format) const;
    BOOL SetParaFormat(const PARAFORMAT2& format);
    // Of any range, without selecting it.
    DWORD GetCharFormat(CHARRANGE range, CHARFORMAT2W& format) const;
    void SetCharFormat(CHARRANGE range, const CHARFORMAT2W& format);

    // Returns the former mask, so a caller can silence notifications for a while and then put it
    // back.
    DWORD SetEventMask(DWORD mask) { return DWORD(SendMessage(EM_SETEVENTMASK, 0, mask)); }
    DWORD GetEventMask() const { return DWORD(SendMessage(EM_GETEVENTMASK)); }
    // 0 stands for the control's default limit, not for an empty text.
    void LimitText(long characters = 0) { SendMessage(EM_EXLIMITTEXT, 0, characters); }
    long GetLimitText() const { return long(SendMessage(EM_GETLIMITTEXT)); }
    COLORREF SetBackgroundColor(BOOL ofWindows, COLORREF color);
    BOOL SetTargetDevice(CDC& dc, long lineWidth);
    // Sends no device and a width of 0, which ends the layout set by SetTargetDevice.
    void WrapToWindow() { SendMessage(EM_SETTARGETDEVICE); }
    // The operation says how the options combine with the present ones: replace, add, mask or
    // toggle.
    DWORD SetOptions(UINT operation, DWORD options) { return DWORD(SendMessage(EM_SETOPTIONS, operation, options)); }
    DWORD GetOptions() const { return DWORD(SendMessage(EM_GETOPTIONS)); }
    BOOL SetReadOnly(BOOL readOnly = TRUE) { return BOOL(SendMessage(EM_SETREADONLY, readOnly)); }
    BOOL GetModify() const { return BOOL(SendMessage(EM_GETMODIFY)); }
    void SetModify(BOOL modified = TRUE) { SendMessage(EM_SETMODIFY, modified); }

    BOOL CanUndo() const { return BOOL(SendMessage(EM_CANUNDO)); }
    BOOL CanRedo() const { return BOOL(SendMessage(EM_CANREDO)); }
    BOOL Undo() { return BOOL(SendMessage(EM_UNDO)); }
    BOOL Redo() { return BOOL(SendMessage(EM_REDO)); }
    void EmptyUndoBuffer() { SendMessage(EM_EMPTYUNDOBUFFER); }
    void Cut() { SendMessage(WM_CUT); }
    void Copy() { SendMessage(WM_COPY); }
    void Paste() { SendMessage(WM_PASTE); }
    // 0 asks whether any format on the clipboard will do.
    BOOL CanPaste(UINT format = 0) const { return BOOL(SendMessage(EM_CANPASTE, format)); }
    void Clear() { SendMessage(WM_CLEAR); }
};

// What changes while it lives is undone in one step.
class CUndoGroup
{
public:
    explicit CUndoGroup(const CRichEditCtrl& control);
    // A copy would end the same group a second time in its destructor.
    CUndoGroup(const CUndoGroup&) = delete;
    CUndoGroup& operator=(const CUndoGroup&) = delete;
    ~CUndoGroup();

private:
    HWND m_window; // the control may go in between
};

// What changes while it lives can't be undone by itself.
class CUndoSuspension
{
public:
    explicit CUndoSuspension(const CRichEditCtrl& control);
    // As with CUndoGroup, a copy would resume undo twice for one suspension.
    CUndoSuspension(const CUndoSuspension&) = delete;
    CUndoSuspension& operator=(const CUndoSuspension&) = delete;
    ~CUndoSuspension();

private:
    // A handle and not the CRichEditCtrl, so that the destructor doesn't depend on that object
    // still being there.
    HWND m_window;
};
