/*
 * Connects value fields with the parsers that understand them. Factories register themselves by
 * context type, Init picks one and lets it make the field's parser, and from then on typing,
 * clicks and the context menu go to that parser. The plain text field beneath supplies selection,
 * state colours and the stored menu. Parsers and menus can run foreign code that destroys the
 * field, so a serial number taken beforehand tells whether the object may still be touched.
 */
#include "Pravik/RealEditWnd.h"

#include "MFC/DC.h"
#include "MFC/Menu.h"

#include <map>

// --- Factories of parsers --------------------------------------------------------------------------------------------

namespace {
// Built on first use, so a factory that is itself a static object can register before main,
// whatever the order of initialization between source files.
std::map<int, JEVxRealParserFactory*>& Factories()
{
    static std::map<int, JEVxRealParserFactory*> factories;
    return factories;
}
} // namespace

JEVxRealParserFactory::JEVxRealParserFactory(int contextType) : m_type(contextType)
{
    Factories()[m_type] = this;
}

JEVxRealParserFactory::~JEVxRealParserFactory()
{
    // A factory whose type was taken over by a later one must not remove its successor's entry.
    if (Find(m_type) == this)
        Factories().erase(m_type);
}

JEVxRealParserFactory* JEVxRealParserFactory::Find(int contextType)
{
    const auto found = Factories().find(contextType);
    return found == Factories().end() ? nullptr : found->second;
}

// --- Texts -----------------------------------------------------------------------------------------------------------

BEGIN_MESSAGE_MAP(JEVxEdit, JEVxWnd)
ON_WM_CTLCOLOR_REFLECT()
END_MESSAGE_MAP()

void JEVxEdit::SetFocus(const CString& text)
{
    JEVxWnd::SetFocus();
    if (!text.IsEmpty())
        SetWindowTextW(text, true);
}

void JEVxEdit::GetSel(int& start, int& end) const
{
    DWORD first = 0, last = 0;
    SendMessage(EM_GETSEL, reinterpret_cast<WPARAM>(&first), reinterpret_cast<LPARAM>(&last));
    start = int(first);
    end = int(last);
}

CString JEVxEdit::GetSelText() const
{
    int start = 0, end = 0;
    GetSel(start, end);
    CString text;
    GetWindowText(text);
    return text.Mid(start, end - start);
}

void JEVxEdit::ReplaceSel(const CString& text, bool canUndo)
{
    SendMessage(EM_REPLACESEL, canUndo, reinterpret_cast<LPARAM>(text.c_str()));
}

void JEVxEdit::SetState(EState state)
{
    // Repaints only on a real change, since the colours depend on the state alone.
    if (std::exchange(m_state, state) != state)
        Invalidate();
}

HBRUSH JEVxEdit::CtlColor(CDC* dc, UINT)
{
    // A null brush leaves the colours to the parent's own handling.
    if (m_state == Normal)
        return nullptr;
    dc->SetTextColor(m_state == Error ? RGB(208, 0, 0) : RGB(176, 112, 0));
    return GetSysColorBrush(COLOR_WINDOW);
}

// --- Values ----------------------------------------------------------------------------------------------------------

BEGIN_MESSAGE_MAP(JEVxRealEditWnd, JEVxEdit)
ON_CONTROL_REFLECT(EN_CHANGE, OnTextChanged)
ON_WM_LBUTTONDOWN()
ON_WM_CONTEXTMENU()
END_MESSAGE_MAP()

JEVxRealEditWnd::~JEVxRealEditWnd()
{
    m_parser.reset(); // it may still ask for the text
}

bool JEVxRealEditWnd::Init(JEVxRealEditContextBase& context)
{
    JEVxRealParserFactory* factory = JEVxRealParserFactory::Find(context.GetType());
    // The old parser goes before the new one is made; with the assignment alone both would be tied
    // to this field during Create.
    m_parser.reset();
    m_parser = factory ? factory->Create(this, &context) : nullptr;
    return m_parser != nullptr;
}

void JEVxRealEditWnd::SetLookupFnCtx(JEVxLookupFnContextBase& context)
{
    if (m_parser)
        m_parser->SetLookupFnCtx(&context);
}

void JEVxRealEditWnd::SetParameter(JEVxParameterContextBase& context)
{
    if (m_parser)
        m_parser->SetParameter(&context);
}

void JEVxRealEditWnd::SetToleranceRequest(JEVxToleranceRequestContextBase& context)
{
    if (m_parser)
        m_parser->SetToleranceRequest(&context);
}

void JEVxRealEditWnd::SetMRUNames(const CString& key, const CString& value)
{
    if (m_parser)
        m_parser->SetMRUNames(key, value);
}

void JEVxRealEditWnd::UpdateToolTip()
{
    CString text;
    if (m_parser)
        m_parser->GetToolTipText(text);
    SetToolTip(text);
}

// The panel hears of it too, once the parser knows.
BOOL JEVxRealEditWnd::OnTextChanged()
{
    if (m_parser) {
        m_parser->OnChange();
        UpdateToolTip();
    }
    // FALSE lets the reflected EN_CHANGE travel on to the parent window.
    return FALSE;
}

void JEVxRealEditWnd::OnLButtonDown(UINT keys, CPoint point)
{
    // Copied to the stack because the parser's answer to the click may destroy this field, and
    // members can't be read after that.
    const uint64_t serial = GetSerial();
    if (m_parser)
        m_parser->OnMouseLeftButtonDown();
    if (SerialNumber::IsAlive(serial))
        JEVxEdit::OnLButtonDown(keys, point);
}

void JEVxRealEditWnd::OnContextMenu(CWnd* window, CPoint screen)
{
    if (GetFocus() != this) {
        SetFocus();
        int start = 0, end = 0;
        GetSel(start, end);
        if (end == 0)
            SetSel(0, -1); // nobody has been in the field yet: what the menu brings takes the place of its value
    }
    // Without a parser, or when it answers 0, the edit control's usual menu appears.
    if (!m_parser || !m_parser->OnContextMenu()) {
        JEVxEdit::OnContextMenu(window, screen);
        return;
    }
    // A copy, because messages go on being handled while the menu is open and may replace the
    // field's own list.
    const JEVxContextMenu items = GetContextMenu();
    CMenu menu;
    menu.CreatePopupMenu();
    for (size_t i = 0; i < items.size(); ++i) {
        const UINT flags = (items[i].isEnabled ? 0 : UINT(MF_GRAYED)) | (items[i].isChecked ? UINT(MF_CHECKED) : 0);
        // Commands count from 1, as TrackPopupMenu returns 0 when nothing is chosen. Separators
        // use up a number too, so the third entry is command 3 and items[2].
        menu.AppendMenu(items[i].id.empty() ? UINT(MF_SEPARATOR) : MF_STRING | flags, i + 1, items[i].label);
    }
    const uint64_t serial = GetSerial();
    const size_t chosen = items.empty() ? 0 : menu.TrackPopupMenu(TPM_RETURNCMD, screen.x, screen.y, this);
    // The parser hears of a menu closed without a choice as well, as the text "0".
    if (SerialNumber::IsAlive(serial) && m_parser)
        m_parser->OnContextMenuItemSelected(chosen ? items[chosen - 1].id : JEVxContextMenuItem::Int2String(0));
}

void JEVxRealEditWnd::PopupEditor()
{
    std::vector<std::wstring> names;
    if (m_parser)
        m_parser->GetParameterNames(names);
    if (names.empty())
        return;
    CMenu menu;
    menu.CreatePopupMenu();
    for (size_t i = 0; i < names.size(); ++i)
        menu.AppendMenu(MF_STRING, i + 1, names[i]);
    CRect place;
    GetWindowRect(place);
    const uint64_t serial = GetSerial();
    const size_t chosen = menu.TrackPopupMenu(TPM_RETURNCMD, place.left, place.bottom, this);
    // Puts the name in place of the selection, or at the caret if nothing is selected.
    if (SerialNumber::IsAlive(serial) && chosen)
        ReplaceSel(CString(names[chosen - 1]), true);
}
