/*
 * Checks an equation by working it out for a sample bend, and paints chosen characters in their
 * own colours over the normal text. Initialize gives the field the variables that equations may
 * use, built from the fragment and the unit manager, so these must be set before. Each change runs
 * GetEquation and marks the field when that fails; a dialog calls the same method to fetch the
 * text. Commands chosen in the menu come back to this field as WM_COMMAND messages.
 */
#include "SheetMetal/CustomEquationRealEditCtrl.h"

#include "MFC/DC.h"
#include "MFC/Menu.h"
#include "SheetMetal/Equation/Resources.h"
#include "Windows/System/Clipboard.h"
#include "ZOUI/Resources.h"

IMPLEMENT_DYNAMIC(QVxCustomEquationRealEditCtrl, QVxRealEditCtrlEx)

BEGIN_MESSAGE_MAP(QVxCustomEquationRealEditCtrl, QVxRealEditCtrlEx)
ON_WM_PAINT()
ON_WM_CONTEXTMENU()
ON_COMMAND(ID_EDIT_COPY, OnCopy)
ON_COMMAND(ID_EQUATION_COPY_ALL, OnCopyAll)
ON_COMMAND(ID_EDIT_PASTE, OnPaste)
ON_MESSAGE(QVxEnhancedCtrls::FocusLeft, OnFocusLeft)
END_MESSAGE_MAP()

void QVxCustomEquationRealEditCtrl::Initialize()
{
    // The lookup handed over next lives inside m_variables, which must therefore stay as long as
    // the field uses it.
    m_variables.emplace(GetFragment(), GetUnitManager());
    SetLookupFnCtx(&m_variables->GetLookup());
    QVxRealEditCtrlEx::Initialize();
}

bool QVxCustomEquationRealEditCtrl::GetEquation(std::wstring& equation) const
{
    std::wstring text = GetValueText();
    double value = 0;
    constexpr double kRadius = 1, kThickness = 1, kAngle = 30; // of some bend
    // Only success counts; the value for this bend is dropped. The parser works on the local text,
    // so the caller's equation stays as it was on failure.
    if (!ZUxSheetMetalUnfoldStyleUtil::ParseCustomEquation(text, value, kRadius, kThickness, kAngle, GetFragment(),
                                                           GetUnitManager(), GetExpectedUnit()))
        return false;
    equation = std::move(text);
    return true;
}

bool QVxCustomEquationRealEditCtrl::OnChange()
{
    // Runs before the check, so that Invalid is the last state set here.
    QVxRealEditCtrlEx::OnChange();
    std::wstring equation;
    if (!_IsInitializing() && !GetEquation(equation))
        SetCtrlState(Invalid);
    return false;
}

// --- Colours ---------------------------------------------------------------------------------------------------------

void QVxCustomEquationRealEditCtrl::SetCharColor(wchar_t character, COLORREF color)
{
    m_colors[character] = color;
    if (m_hWnd)
        Invalidate();
}

void QVxCustomEquationRealEditCtrl::OnPaint()
{
    QVxRealEditCtrlEx::OnPaint();
    CString text;
    GetWindowText(text);
    CRect client;
    GetClientRect(&client);
    // The base class has already painted and validated the window, so a second paint DC would have
    // nothing left to draw on. A client DC draws over the result.
    CClientDC dc(this);
    dc.SelectObject(GetFont());
    dc.SetBkMode(TRANSPARENT);
    int start = 0, end = 0;
    if (GetFocus() == this) // otherwise nothing looks selected
        GetSel(start, end);
    for (size_t i = 0; i < text.size(); ++i) {
        const auto color = m_colors.find(text[i]);
        // Selected characters keep the look the base class gave them: with a selection from 2 to
        // 5, characters 2, 3 and 4 are skipped.
        if (color == m_colors.end() || (int(i) >= start && int(i) < end))
            continue;
        const CString character(1, text[i]);
        CRect box(PosFromChar(UINT(i)), dc.GetTextExtent(character));
        if (box.left < client.left || box.top < client.top || box.right > client.right || box.bottom > client.bottom)
            continue; // partly out of sight
        // Nothing shines through, and the caret stays.
        dc.FillSolidRect({box.left + 1, box.top, box.right, box.bottom}, GetSysColor(COLOR_WINDOW));
        dc.SetTextColor(color->second);
        dc.DrawText(character, box, DT_SINGLELINE | DT_CENTER | DT_VCENTER | DT_NOPREFIX);
    }
}

// --- Menu ------------------------------------------------------------------------------------------------------------

void QVxCustomEquationRealEditCtrl::OnContextMenu(CWnd*, CPoint screen)
{
    SetFocus();
    if (screen == CPoint(-1, -1)) { // by a key
        CRect client;
        GetClientRect(&client);
        screen = {client.left, client.bottom};
        ClientToScreen(&screen);
    }
    CMenu menu;
    menu.LoadMenu(IDM_EQUATION);
    CMenu& commands = *menu.GetSubMenu(0);
    UpdateContextMenu(&commands);
    // TPM_RETURNCMD gives the choice back as the result, 0 when the menu is dismissed. It is then
    // sent to the handlers of this field, not to the parent that owns the menu.
    if (const int command = commands.TrackPopupMenu(TPM_RETURNCMD | TPM_NONOTIFY, screen.x, screen.y, GetParent()))
        SendMessage(WM_COMMAND, command);
}

void QVxCustomEquationRealEditCtrl::UpdateContextMenu(CMenu* menu)
{
    const bool isEmpty = GetValueText().IsEmpty();
    // Copying needs a selection, while copying all needs only some text.
    if (isEmpty || GetSelectedString().IsEmpty())
        menu->EnableMenuItem(ID_EDIT_COPY, MF_GRAYED);
    if (isEmpty)
        menu->EnableMenuItem(ID_EQUATION_COPY_ALL, MF_GRAYED);
    if (!IsClipboardFormatAvailable(CF_UNICODETEXT))
        menu->EnableMenuItem(ID_EDIT_PASTE, MF_GRAYED);
}

void QVxCustomEquationRealEditCtrl::OnCopyAll()
{
    SetSel(0, -1);
    Copy();
}
