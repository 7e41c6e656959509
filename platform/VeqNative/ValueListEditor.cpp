/*
 * Works on its own copy of the values and fills the list box anew from it after each change, so
 * that an index in the box is also one in m_values. This needs a list box that doesn't sort by
 * itself. New lines come in through AddTyped, for the Add button as well as for OnOK, and
 * OnCustomOrder then sorts them unless the user orders them himself. OnInitDialog keeps the first
 * state, with which OnOK compares and which OnCancel restores. The parameter is held by reference
 * and must outlive the dialog.
 */
#include "VeqNative/ValueListEditor.h"

#include "JAx/Message.h"
#include "VeqNative/Resources.h"
#include "Windows/Controls/Control.h"
#include "Windows/Controls/Edit.h"
#include "Windows/Input.h"

#include <algorithm>
#include <cwctype>

namespace {

std::wstring Trim(const std::wstring& text)
{
    const auto isInk = [](wchar_t character) { return !std::iswspace(character); };
    const auto first = std::ranges::find_if(text, isInk);
    // The search from the end stops at first. With nothing but blanks both are the end of the text
    // and the result is empty; without this bound last would come before first.
    const auto last = std::find_if(text.rbegin(), std::make_reverse_iterator(first), isInk).base();
    return {first, last};
}

bool IsSmaller(const std::wstring& a, const std::wstring& b, const IParameterInfo& parameter)
{
    // Numbers go by value: 9 comes before 10, which plain text order would turn round. Equal
    // numbers are ordered by their text.
    const double numberOfA = parameter.GetNumber(a), numberOfB = parameter.GetNumber(b);
    return parameter.IsNumeric() && numberOfA != numberOfB ? numberOfA < numberOfB : CompareText(a, b) < 0;
}

} // namespace

BEGIN_MESSAGE_MAP(VEQxValueListEditor, CDialog)
ON_BN_CLICKED(IDC_VALUE_LIST_ADD, OnAdd)
ON_BN_CLICKED(IDC_VALUE_LIST_DELETE, OnDelete)
ON_BN_CLICKED(IDC_VALUE_LIST_UP, OnUp)
ON_BN_CLICKED(IDC_VALUE_LIST_DOWN, OnDown)
ON_BN_CLICKED(IDC_VALUE_LIST_CUSTOM_ORDER, OnCustomOrder)
ON_LBN_SELCHANGE(IDC_VALUE_LIST_VALUES, UpdateButtons)
END_MESSAGE_MAP()

VEQxValueListEditor::VEQxValueListEditor(const IParameterInfo& parameter, std::vector<std::wstring> values,
                                         const std::wstring& face, int points, CWnd* parent)
    : CDialog(IDD_VALUE_LIST, parent), m_parameter(parameter), m_values(std::move(values))
{
    SetFaceName(m_fontDescription, face);
    // With 0 points it stays 0, and OnInitDialog leaves the controls the font of the dialog.
    m_fontDescription.lfHeight = -points; // in points until there is a window
}

void VEQxValueListEditor::DoDataExchange(CDataExchange* exchange)
{
    CDialog::DoDataExchange(exchange);
    DDX_Control(exchange, IDC_VALUE_LIST_NEW, m_typed);
    DDX_Control(exchange, IDC_VALUE_LIST_VALUES, m_list);
    DDX_Control(exchange, IDC_VALUE_LIST_DELETE, m_delete);
    DDX_Control(exchange, IDC_VALUE_LIST_UP, m_up);
    DDX_Control(exchange, IDC_VALUE_LIST_DOWN, m_down);
    DDX_Control(exchange, IDC_VALUE_LIST_CUSTOM_VALUE, m_customValue);
    DDX_Control(exchange, IDC_VALUE_LIST_CUSTOM_ORDER, m_customOrder);
}

BOOL VEQxValueListEditor::OnInitDialog()
{
    CDialog::OnInitDialog();
    if (m_fontDescription.lfHeight) {
        constexpr int kPointsPerInch = 72;
        const HDC screen = ::GetDC(nullptr);
        // Negative heights are those of the characters, not of the line: 9 points at 96 dots per
        // inch give -9 * 96 / 72 = -12.
        m_fontDescription.lfHeight = m_fontDescription.lfHeight * GetDeviceCaps(screen, LOGPIXELSY) / kPointsPerInch;
        ::ReleaseDC(nullptr, screen);
        m_font.CreateFontIndirect(&m_fontDescription);
        m_typed.SetFont(&m_font);
        m_list.SetFont(&m_font);
    }
    // Taken here and not in the constructor, as SetAllowCustomOrder may be called in between.
    m_initial = {m_values, m_allowsCustomOrder};
    m_customValue.SetCheck(m_allowsCustomValue);
    m_customOrder.SetCheck(m_allowsCustomOrder);
    ShowValues(-1);
    return TRUE;
}

void VEQxValueListEditor::ShowValues(int selected)
{
    m_list.ResetContent();
    for (const std::wstring& value : m_values)
        m_list.AddString(value);
    // -1 leaves nothing selected. SetCurSel sends no LBN_SELCHANGE, so the buttons need the call
    // below.
    m_list.SetCurSel(selected);
    UpdateButtons();
}

void VEQxValueListEditor::UpdateButtons()
{
    const int selected = m_list.GetCurSel();
    m_delete.EnableWindow(selected >= 0);
    m_up.EnableWindow(m_allowsCustomOrder && selected > 0);
    m_down.EnableWindow(m_allowsCustomOrder && selected >= 0 && selected + 1 < m_list.GetCount());
}

bool VEQxValueListEditor::AddTyped()
{
    CString typed, refused;
    std::wstring problem;
    m_typed.GetWindowText(typed);
    typed.Replace(L"\r\n", L"\n");
    int start = 0, selected = m_list.GetCurSel();
    for (CString line = typed.Tokenize(L"\n", start); start >= 0; line = typed.Tokenize(L"\n", start)) {
        const std::wstring value = Trim(line);
        if (value.empty())
            continue;
        // Also finds what an earlier line of the same text has just added.
        const bool isTwice = std::ranges::find(m_values, value) != m_values.end();
        if (isTwice || !m_parameter.IsValid(value)) {
            refused += (refused.empty() ? L"" : L"\r\n") + value;
            if (problem.empty())
                problem = JAx::LoadJAxMessage(isTwice ? MSG_VEQ_VALUE_TWICE : MSG_VEQ_VALUE_REFUSED, value);
            continue;
        }
        m_values.push_back(value);
        selected = int(m_values.size()) - 1;
    }
    // The box must be filled before OnCustomOrder, which reads the selected index from it and
    // looks that value up again after sorting.
    ShowValues(selected);
    OnCustomOrder();
    SetDlgItemText(IDC_VALUE_LIST_PROBLEM, problem);
    m_typed.SetWindowText(refused);
    m_typed.SetSel(0, -1);
    m_typed.SetFocus();
    return refused.empty();
}

void VEQxValueListEditor::OnDelete()
{
    const int selected = m_list.GetCurSel();
    if (selected < 0)
        return;
    m_values.erase(m_values.begin() + selected);
    // Of three values, deleting the one at 2 selects 1. After the last value is gone this gives
    // -1.
    ShowValues(std::min(selected, int(m_values.size()) - 1));
}

void VEQxValueListEditor::MoveBy(int places)
{
    const int selected = m_list.GetCurSel();
    // Both places must exist, or at throws. UpdateButtons enables Up and Down just where they do.
    std::swap(m_values.at(selected), m_values.at(selected + places));
    ShowValues(selected + places);
}

void VEQxValueListEditor::OnCustomOrder()
{
    m_allowsCustomOrder = m_customOrder.GetCheck() == BST_CHECKED;
    const int selected = m_list.GetCurSel();
    const std::wstring value = selected < 0 ? std::wstring() : m_values[selected];
    if (!m_allowsCustomOrder)
        std::ranges::stable_sort(
            m_values, [&](const std::wstring& a, const std::wstring& b) { return IsSmaller(a, b, m_parameter); });
    ShowValues(selected < 0 ? -1 : int(std::ranges::find(m_values, value) - m_values.begin()));
}

BOOL VEQxValueListEditor::PreTranslateMessage(MSG* message)
{
    // In the edit box the Delete key must still delete characters, so the window is compared too.
    if (message->message != WM_KEYDOWN || message->wParam != VK_DELETE || message->hwnd != m_list.m_hWnd)
        return CDialog::PreTranslateMessage(message);
    OnDelete();
    return TRUE;
}

void VEQxValueListEditor::OnOK()
{
    if (!AddTyped())
        return;
    const bool allowedCustomValue = std::exchange(m_allowsCustomValue, m_customValue.GetCheck() == BST_CHECKED);
    // AddTyped has sorted the values by now if custom order is off, so a list that came unsorted
    // counts as changed.
    const bool isUnchanged = m_values == m_initial.values && m_allowsCustomValue == allowedCustomValue &&
                             m_allowsCustomOrder == m_initial.allowsCustomOrder;
    EndDialog(isUnchanged ? kUnchanged : int(IDOK));
}

void VEQxValueListEditor::OnCancel()
{
    // The buttons have worked on m_values directly. The custom value flag needs no restoring, as
    // the dialog writes it in OnOK alone.
    m_values = m_initial.values;
    m_allowsCustomOrder = m_initial.allowsCustomOrder;
    CDialog::OnCancel();
}
