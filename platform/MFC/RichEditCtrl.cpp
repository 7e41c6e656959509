/*
 * Wraps the messages of a rich edit window in calls with typed parameters. Many methods hand over
 * the address of a structure, which the control reads or fills before SendMessage returns. The
 * undo classes at the end work on the control's document instead and fetch it by window handle at
 * both ends of their life.
 */
#include "MFC/RichEditCtrl.h"

#include "MFC/DC.h"
#include "Windows/Controls/ControlClasses.h"

IMPLEMENT_DYNCREATE(CRichEditCtrl, CWnd)

BOOL CRichEditCtrl::Create(DWORD style, const RECT& rect, CWnd* parent, UINT id)
{
    return CWnd::Create(RICHEDIT_CLASS, {}, style, rect, parent, id);
}

void CRichEditCtrl::ReplaceSel(const wchar_t* text, BOOL canUndo)
{
    SendMessage(EM_REPLACESEL, canUndo, LPARAM(text));
}

CString CRichEditCtrl::GetSelText() const
{
    CHARRANGE range;
    GetSel(range);
    CString text;
    // An empty selection has equal ends and gives an empty text.
    GetTextRange(range.cpMin, range.cpMax, text);
    return text;
}

int CRichEditCtrl::GetTextRange(int first, int last, CString& text) const
{
    // A negative end stands for the end of the text. Its length counts a line break as two, so the
    // buffer may be larger than what arrives.
    const int end = last < 0 ? int(GetTextLength()) : last;
    // The control writes straight into the string, so it must have its size beforehand; max keeps
    // a reversed range from asking for a huge one.
    text.assign(std::max(0, end - first), L'\0');
    TEXTRANGEW range{{first, end}, text.data()};
    // Cuts the string to the characters that were really copied.
    text.resize(SendMessage(EM_GETTEXTRANGE, 0, LPARAM(&range)));
    return int(text.size());
}

DWORD CRichEditCtrl::GetSelectionCharFormat(CHARFORMAT2W& format) const
{
    return DWORD(SendMessage(EM_GETCHARFORMAT, SCF_SELECTION, LPARAM(&format)));
}

DWORD CRichEditCtrl::GetDefaultCharFormat(CHARFORMAT2W& format) const
{
    return DWORD(SendMessage(EM_GETCHARFORMAT, SCF_DEFAULT, LPARAM(&format)));
}

BOOL CRichEditCtrl::SetSelectionCharFormat(const CHARFORMAT2W& format)
{
    return BOOL(SendMessage(EM_SETCHARFORMAT, SCF_SELECTION, LPARAM(&format)));
}

BOOL CRichEditCtrl::SetDefaultCharFormat(const CHARFORMAT2W& format)
{
    return BOOL(SendMessage(EM_SETCHARFORMAT, SCF_DEFAULT, LPARAM(&format)));
}

DWORD CRichEditCtrl::GetParaFormat(PARAFORMAT2& format) const
{
    return DWORD(SendMessage(EM_GETPARAFORMAT, 0, LPARAM(&format)));
}

BOOL CRichEditCtrl::SetParaFormat(const PARAFORMAT2& format)
{
    return BOOL(SendMessage(EM_SETPARAFORMAT, 0, LPARAM(&format)));
}

DWORD CRichEditCtrl::GetCharFormat(CHARRANGE range, CHARFORMAT2W& format) const
{
    return DWORD(SendMessage(EM_GETRANGEFORMAT, WPARAM(&range), LPARAM(&format)));
}

void CRichEditCtrl::SetCharFormat(CHARRANGE range, const CHARFORMAT2W& format)
{
    SendMessage(EM_SETRANGEFORMAT, WPARAM(&range), LPARAM(&format));
}

COLORREF CRichEditCtrl::SetBackgroundColor(BOOL ofWindows, COLORREF color)
{
    // With ofWindows set the system's window colour is used and the other argument is ignored.
    return COLORREF(SendMessage(EM_SETBKGNDCOLOR, ofWindows, color));
}

int CRichEditCtrl::CharFromPos(CPoint point) const
{
    // Both coordinates travel in one parameter, so each must fit into 16 bits.
    return int(SendMessage(EM_CHARFROMPOS, 0, MAKELPARAM(point.x, point.y)));
}

std::string CRichEditCtrl::StreamOut(UINT format) const
{
    std::string text;
    // The parameter is the address of a std::string, not of the EDITSTREAM that the system's own
    // control takes, so the window's class must know this form.
    SendMessage(EM_STREAMOUT, format, LPARAM(&text));
    return text;
}

IRichEditOle* CRichEditCtrl::GetIRichEditOle() const
{
    IRichEditOle* objects = nullptr;
    SendMessage(EM_GETOLEINTERFACE, 0, LPARAM(&objects));
    return objects;
}

// Needs just the handle, so the undo classes can use it without a control object. The pointer
// stays null if no window answers.
static ITextDocument* DocumentOf(HWND window)
{
    ITextDocument* document = nullptr;
    SendMessage(window, EM_GETDOCUMENT, 0, LPARAM(&document));
    return document;
}

ITextDocument* CRichEditCtrl::GetTextDocument() const
{
    return DocumentOf(m_hWnd);
}

BOOL CRichEditCtrl::SetTargetDevice(CDC& dc, long lineWidth)
{
    return BOOL(SendMessage(EM_SETTARGETDEVICE, WPARAM(dc.GetSafeHdc()), lineWidth));
}

CUndoGroup::CUndoGroup(const CRichEditCtrl& control) : m_window(control.m_hWnd)
{
    if (ITextDocument* document = DocumentOf(m_window))
        document->BeginEditCollection();
}

CUndoGroup::~CUndoGroup()
{
    // Asks again instead of keeping the pointer, which would dangle if the control was destroyed
    // meanwhile.
    if (ITextDocument* document = DocumentOf(m_window))
        document->EndEditCollection();
}

CUndoSuspension::CUndoSuspension(const CRichEditCtrl& control) : m_window(control.m_hWnd)
{
    if (ITextDocument* document = DocumentOf(m_window))
        document->SuspendUndo();
}

CUndoSuspension::~CUndoSuspension()
{
    // Undo stays suspended until here, also when the scope is left by an exception.
    if (ITextDocument* document = DocumentOf(m_window))
        document->ResumeUndo();
}
