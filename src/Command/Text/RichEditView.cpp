/*
 * Puts push buttons into formatted text as objects and gives the text view its keys, context menu
 * and edit commands. A button travels as one line of data: Save writes it and Load reads it back.
 * In the view, paste requests pass through the OLE callback, while menu states and commands go
 * through OnUpdateUIPopup and OnEditCommand. Pastes and undos are also reported to the parent
 * window if that is a QVxTextFormater. Fields are runs of characters that share a field id, and
 * CanBeInserted keeps an edit from cutting into one.
 */
#include "Command/Text/RichEditView.h"

#include "Command/Text/Resources.h"
#include "Command/Text/TextFormater.h"
#include "Control/MTextEditor/RichEditUtil.h"
#include "MFC/Menu.h"
#include "Windows/Controls/ControlDrawing.h"
#include "Windows/Drawing/SystemColors.h"
#include "Windows/Input.h"
#include "Windows/System/Clipboard.h"
#include "Windows/Text/Format.h"

#include <sstream>

// --- Buttons in texts -----------------------------------------------------------------------------------------------

constexpr JAxGUID QVxTextBtn::kClassId{0x846217D0, 0x8954, 0x11D2, {0x8D, 0xCD, 0x00, 0x60, 0xB0, 0xC3, 0x25, 0x31}};

// Pairs the class id with a factory for empty buttons, which Load can then fill.
static const TextObjectClass s_buttonClass(QVxTextBtn::kClassId, [] { return std::make_shared<QVxTextBtn>(); });

void QVxTextBtn::SetText(const std::wstring& text)
{
    // The member is set before onChange runs, so a listener that reads the button sees the new
    // text. Load sets the members without calling onChange.
    m_text = text;
    if (onChange)
        onChange();
}

void QVxTextBtn::SetSize(SIZE size)
{
    m_size = size;
    if (onChange)
        onChange();
}

void QVxTextBtn::Draw(HDC dc, const RECT& place, bool)
{
    RECT inside = place;
    DrawFrameControl(dc, place, DFC_BUTTON, DFCS_BUTTONPUSH);
    SetTextColor(dc, GetSysColor(COLOR_BTNTEXT));
    DrawTextW(dc, std::wstring_view(m_text), inside, DT_CENTER | DT_VCENTER | DT_SINGLELINE);
}

std::string QVxTextBtn::Save() const
{
    std::ostringstream data;
    // The text comes last because it may hold blanks itself. Value 7, size 40 by 16 and text "Yes"
    // give "7 40 16 Yes".
    data << m_value << ' ' << m_size.cx << ' ' << m_size.cy << ' ' << ToUtf8(m_text);
    return data.str();
}

bool QVxTextBtn::Load(std::string_view data)
{
    std::istringstream input{std::string(data)};
    int value;
    SIZE size;
    std::string text;
    // Everything is read into locals first, so data that is refused leaves the button as it was.
    // Both sides must be positive: "7 0 16 Yes" fails.
    if (!(input >> value >> size.cx >> size.cy) || size.cx <= 0 || size.cy <= 0)
        return false;
    // Skips just the one blank that Save puts before the text, so further leading blanks stay part
    // of it. Reading up to a zero character instead of a line end keeps line breaks in the text.
    input.ignore();
    std::getline(input, text, '\0');
    m_value = value;
    m_size = size;
    m_text = FromUtf8(text);
    return true;
}

// --- The view -------------------------------------------------------------------------------------------------------

BEGIN_MESSAGE_MAP(QVxRichEditView, CRichEditView)
ON_WM_KEYDOWN()
ON_WM_RBUTTONUP()
ON_COMMAND(ID_TEXT_UNDO, OnEditCommand)
ON_COMMAND(ID_TEXT_CUT, OnEditCommand)
ON_COMMAND(ID_TEXT_COPY, OnEditCommand)
ON_COMMAND(ID_TEXT_DELETE, OnEditCommand)
ON_COMMAND(ID_TEXT_PASTE, OnEditCommand)
ON_COMMAND(ID_TEXT_SELECT_ALL, OnEditCommand)
END_MESSAGE_MAP()

static QVxTextFormater* FormaterOf(const CWnd& view)
{
    // Null when there is no parent or it is of another class, so callers have to test the result.
    return dynamic_cast<QVxTextFormater*>(view.GetParent());
}

void QVxRichEditView::PreSubclassWindow()
{
    CRichEditView::PreSubclassWindow();
    // The callback is a member of the view, so it lives as long as the view does.
    SetOLECallback(&m_callback);
}

bool QVxRichEditView::CanPaste()
{
    // Text that comes along with a picture is refused too, not just a picture alone.
    return IsClipboardFormatAvailable(CF_UNICODETEXT) && !IsClipboardFormatAvailable(CF_BITMAP) &&
           !IsClipboardFormatAvailable(CF_DIB);
}

RichEditAnswer QVxRichEditView::Callback::QueryAcceptData(const RichEditData&, UINT&, bool isImporting)
{
    if (!CanPaste())
        return RichEditAnswer::Refuse;
    // A mere question whether data would be accepted comes with isImporting false, so the formater
    // hears of a paste only when data is really brought in.
    if (QVxTextFormater* formater = FormaterOf(m_view); formater && isImporting)
        formater->SetPasteExecuted(true);
    return RichEditAnswer::Default;
}

void QVxRichEditView::OnKeyDown(UINT key, UINT, UINT)
{
    // GetKeyState is negative while a key is held. Only Insert alone switches the mode, since with
    // Shift or Ctrl it is a shortcut for the clipboard. Default still hands each key to the
    // control.
    if (key == VK_INSERT && GetKeyState(VK_SHIFT) >= 0 && GetKeyState(VK_CONTROL) >= 0)
        m_inputMode = m_inputMode == InsertText ? OverwriteText : InsertText;
    Default();
}

void QVxRichEditView::OnRButtonUp(UINT, CPoint point)
{
    CMenu menu;
    if (!menu.LoadMenu(IDM_TEXT_VIEW))
        return;
    CMenu* popup = menu.GetSubMenu(0);
    // The items get their states before the menu opens. TrackPopupMenu expects screen coordinates,
    // hence the conversion, and sends the chosen command to this view, where OnEditCommand takes
    // it.
    OnUpdateUIPopup(*popup);
    ClientToScreen(&point);
    popup->TrackPopupMenu(0, point.x, point.y, this);
}

// A part of a field is never taken away.
void QVxRichEditView::OnUpdateUIPopup(CMenu& menu)
{
    CHARRANGE selection;
    GetSel(selection);
    const bool hasSelection = selection.cpMin < selection.cpMax;
    CHARFORMAT2W format;
    // When CFM_PROTECTED is missing from the returned mask, the selection is protected only in
    // part. That counts as holding a field, just like full protection.
    const bool hasField =
        hasSelection && (!(GetSelectionCharFormat(format) & CFM_PROTECTED) || format.dwEffects & CFE_PROTECTED);
    const std::pair<UINT, bool> items[] = {
        {ID_TEXT_UNDO, CanUndo()},
        {ID_TEXT_CUT, hasSelection && !hasField},
        {ID_TEXT_COPY, hasSelection && !hasField},
        {ID_TEXT_PASTE, CanPaste() && !hasField},
        {ID_TEXT_DELETE, hasSelection && QVxRichEditUtil::CanBeInserted(*this)},
        {ID_TEXT_SELECT_ALL, selection.cpMax - selection.cpMin < GetTextLengthEx()},
    };
    for (const auto& [id, isEnabled] : items)
        menu.EnableMenuItem(id, isEnabled ? MF_ENABLED : MF_GRAYED);
}

void QVxRichEditView::OnEditCommand(UINT id)
{
    // The mark is set before the command runs, so it already stands while the undo changes the
    // text.
    if (QVxTextFormater* formater = FormaterOf(*this); formater && id == ID_TEXT_UNDO)
        formater->SetUndoExecuted(true);
    QVxRichEditUtil::ExecuteEditCommand(*this, id);
}

void QVxRichEditView::InsertFormattedText(const CString& text, const CHARFORMAT2W& format)
{
    // The format has to be set before the text is replaced, so that the new text takes it on.
    SetSelectionCharFormat(format);
    ReplaceSel(text.c_str());
}

std::shared_ptr<QVxTextBtn> QVxRichEditView::InsertButtonObject(const CString& caption, int value, CSize size,
                                                                CHARFORMAT2W format)
{
    const auto button = std::make_shared<QVxTextBtn>();
    button->SetText(caption);
    button->SetValue(value);
    button->SetSize(size);

    CHARRANGE selection;
    GetSel(selection);
    // Collapses the selection so that the button is put before the selected text and doesn't
    // replace it. With 5 to 9 selected, the button becomes character 5, the format goes to 5 to 6
    // and the caret ends at 6.
    SetSel(selection.cpMin, selection.cpMin);
    REOBJECT object;
    object.clsid = QVxTextBtn::kClassId;
    object.poleobj = button;
    object.dwFlags = REO_DYNAMICSIZE | REO_BLANK;
    IRichEditOle* objects = GetIRichEditOle();
    if (!objects || !objects->InsertObject(object))
        return nullptr;
    SetCharFormat({selection.cpMin, selection.cpMin + 1}, format);
    SetSel(selection.cpMin + 1, selection.cpMin + 1);
    // The button already has its format, protection included. Only the caret's format loses the
    // flag, and as format is a copy, the caller's stays unchanged.
    format.dwEffects &= ~CFE_PROTECTED;
    SetSelectionCharFormat(format);
    return button;
}

// --- Fields ---------------------------------------------------------------------------------------------------------

bool QVxRichEditUtil::CanBeInserted(const JUWxQVxRichEditView& view)
{
    // Without a control the answer is no.
    return view.GetRichEditCtrl() && CanBeInserted(*view.GetRichEditCtrl());
}

bool QVxRichEditUtil::CanBeInserted(const QVxRichEditView& view)
{
    CHARRANGE selection;
    view.GetSel(selection);
    // Gives the id of the field that the character belongs to, or 0 for none.
    const auto fieldAt = [&](int position) {
        CHARFORMAT2W format;
        view.GetCharFormat({position, position + 1}, format);
        return CPelmRichEdit::IsField(format) ? CPelmRichEdit::GetFieldId(format) : 0;
    };
    // A position cuts a field only if the characters on both sides have the same field id; the two
    // ends of the text cut nothing. With a field on characters 3 to 6, a selection from 3 to 7 is
    // allowed, but one from 4 to 7 is not, because characters 3 and 4 belong together.
    const auto cutsField = [&](int position) {
        return position > 0 && position < view.GetTextLengthEx() && fieldAt(position) != 0 &&
               fieldAt(position - 1) == fieldAt(position);
    };
    return !cutsField(selection.cpMin) && !cutsField(selection.cpMax);
}
