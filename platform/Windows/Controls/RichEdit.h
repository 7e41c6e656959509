// Messages of rich edit controls, on top of those of edit controls.
#pragma once

#include "Windows/Controls/Edit.h"
#include "Windows/Controls/RichEditOle.h"
#include "Windows/Notify.h"
#include "Windows/Text/TextFormat.h"

enum : UINT
{
    EM_CANPASTE = WM_USER + 50, // wParam: a clipboard format, 0: any
    EM_EXGETSEL = WM_USER + 52, // lParam: CHARRANGE*
    EM_EXLIMITTEXT = WM_USER + 53,
    EM_EXLINEFROMCHAR = WM_USER + 54,
    EM_EXSETSEL = WM_USER + 55,
    EM_GETCHARFORMAT =
        WM_USER + 58, // wParam: SCF_..., lParam: CHARFORMATW* or CHARFORMAT2W*; the mask of what is uniform
    EM_GETEVENTMASK = WM_USER + 59,
    EM_GETOLEINTERFACE = WM_USER + 60, // lParam: IRichEditOle**
    EM_GETPARAFORMAT = WM_USER + 61,   // lParam: PARAFORMAT2*
    EM_GETSELTEXT = WM_USER + 62,      // lParam: wchar_t*
    EM_PASTESPECIAL = WM_USER + 64,    // wParam: a clipboard format
    EM_SELECTIONTYPE = WM_USER + 66,
    EM_SETBKGNDCOLOR = WM_USER + 67, // wParam: the window colour, lParam: another
    EM_SETCHARFORMAT = WM_USER + 68,
    EM_SETEVENTMASK = WM_USER + 69,
    EM_SETOLECALLBACK = WM_USER + 70, // lParam: IRichEditOleCallback*, which must outlive the control or be taken back
    EM_SETPARAFORMAT = WM_USER + 71,
    EM_SETTARGETDEVICE = WM_USER + 72, // wParam: HDC, null: lines break at the window; lParam: their width in twips
    EM_STREAMIN = WM_USER + 73,        // wParam: SF_..., lParam: const std::string_view*; how much was read
    EM_STREAMOUT = WM_USER + 74,       // wParam: SF_..., lParam: std::string*, to which it is added
    EM_GETTEXTRANGE = WM_USER + 75,    // lParam: TEXTRANGEW*
    EM_FINDWORDBREAK = WM_USER + 76,   // wParam: WB_..., lParam: a position
    EM_SETOPTIONS = WM_USER + 77,      // wParam: ECOOP_..., lParam: ECO_...; the options as they are now
    EM_GETOPTIONS = WM_USER + 78,
    EM_SETUNDOLIMIT = WM_USER + 82,
    EM_REDO = WM_USER + 84,
    EM_CANREDO = WM_USER + 85,
    EM_GETTEXTLENGTHEX = WM_USER + 95, // characters, a line break being one
    EM_FINDTEXTEXW = WM_USER + 124,    // wParam: FR_..., lParam: FINDTEXTEXW*; where it was found, or -1
    EM_GETDOCUMENT = WM_USER + 200,    // lParam: ITextDocument**
    EM_UPDATEOBJECT = WM_USER + 201,   // lParam: const TextObject*, which has got another size or look
};
enum : UINT
{
    SCF_DEFAULT = 0x0,
    SCF_SELECTION = 0x1,
    SCF_ALL = 0x4
};
enum : UINT
{
    SEL_EMPTY = 0x0,
    SEL_TEXT = 0x1,
    SEL_OBJECT = 0x2,
    SEL_MULTICHAR = 0x4
};

// What is streamed. RTF is written in ASCII; plain text is UTF-8.
enum : UINT
{
    SF_TEXT = 0x1,
    SF_RTF = 0x2,
    SF_RTFNOOBJS = 0x3, // blanks stand for objects
    SFF_SELECTION = 0x8000
};
enum : UINT
{
    FR_DOWN = 0x1, // else towards the start, from cpMin down to cpMax
    FR_WHOLEWORD = 0x2,
    FR_MATCHCASE = 0x4
};
enum : UINT
{
    WB_LEFT = 0,
    WB_RIGHT = 1,
    WB_ISDELIMITER = 2,
    WB_MOVEWORDLEFT = 4, // to the start of a word
    WB_MOVEWORDRIGHT = 5,
    WB_LEFTBREAK = 6, // to the end of a word
    WB_RIGHTBREAK = 7
};
enum : UINT
{
    ECOOP_SET = 1,
    ECOOP_OR = 2,
    ECOOP_AND = 3,
    ECOOP_XOR = 4
};
enum : DWORD // some have the value of their window style
{
    ECO_AUTOVSCROLL = 0x40,
    ECO_AUTOHSCROLL = 0x80,
    ECO_NOHIDESEL = 0x100,
    ECO_READONLY = 0x800,
    ECO_WANTRETURN = 0x1000,
    ECO_VERTICAL = 0x400000
};

struct FINDTEXTEXW
{
    CHARRANGE chrg;
    const wchar_t* lpstrText = nullptr;
    CHARRANGE chrgText; // what was found
};

struct TEXTRANGEW
{
    CHARRANGE chrg;
    wchar_t* lpstrText = nullptr;
};

// What input methods and keyboards tell the control that is written in.
enum : UINT
{
    WM_INPUTLANGCHANGE = 0x51, // wParam: the character set of the language, lParam: the keyboard
    WM_IME_STARTCOMPOSITION = 0x10D,
    WM_IME_ENDCOMPOSITION = 0x10E
};

// Formats of a range that needn't be selected, so that what is typed next keeps its own.
enum : UINT
{
    EM_GETRANGEFORMAT = WM_USER + 400, // wParam: const CHARRANGE*, lParam: CHARFORMAT2W*; the mask of what is uniform
    EM_SETRANGEFORMAT = WM_USER + 401  // wParam: const CHARRANGE*, lParam: const CHARFORMAT2W*
};

// A rich edit control tells only what the event mask asks for.
enum : UINT
{
    ENM_CHANGE = 0x1,
    ENM_UPDATE = 0x2,
    ENM_SCROLL = 0x4,
    ENM_KEYEVENTS = 0x10000,
    ENM_MOUSEEVENTS = 0x20000,
    ENM_REQUESTRESIZE = 0x40000,
    ENM_SELCHANGE = 0x80000,
    ENM_DROPFILES = 0x100000,
    ENM_PROTECTED = 0x200000,
    ENM_LINK = 0x4000000
};
enum : UINT
{
    EN_MSGFILTER = 0x700,
    EN_SELCHANGE = 0x702,
    EN_PROTECTED = 0x704,
    EN_LINK = 0x70B
};

struct SELCHANGE
{
    NMHDR nmhdr;
    CHARRANGE chrg;
    WORD seltyp = 0;
};

// Before the user changes protected text; the answer 0 allows it. Backspace and Delete ask as key-downs, Enter as a
// character. What is selected after the answer is what changes.
struct ENPROTECTED
{
    NMHDR nmhdr;
    UINT msg = 0;
    WPARAM wParam = 0;
    LPARAM lParam = 0;
    CHARRANGE chrg;
};

// A button of the mouse over a link. With an answer other than 0 the control does nothing itself.
struct ENLINK
{
    NMHDR nmhdr;
    UINT msg = 0;
    WPARAM wParam = 0;
    LPARAM lParam = 0;
    CHARRANGE chrg; // what is seen of the link
};

// The history of a control, and marks that are only drawn: they move with the text, and neither its formats nor its
// history know them. It belongs to the control, and ends with it.
class ITextDocument
{
public:
    // Changes in between are undone in one step. Collections may be nested.
    virtual void BeginEditCollection() = 0;
    virtual void EndEditCollection() = 0;
    // Changes in between can't be undone by themselves. Suspending may be nested.
    virtual void SuspendUndo() = 0;
    virtual void ResumeUndo() = 0;

    // The selected text leads to the address, which then stands in front of it, unseen; without one it is text again.
    // All of it is selected afterwards.
    virtual void LinkSelection(std::wstring_view address) = 0;

    // A wavy line below the text.
    virtual void DrawMark(CHARRANGE range, COLORREF color) = 0;
    virtual void EraseMarks(CHARRANGE range) = 0;
    virtual std::vector<CHARRANGE> GetMarks() const = 0;

protected:
    ~ITextDocument() = default;
};
