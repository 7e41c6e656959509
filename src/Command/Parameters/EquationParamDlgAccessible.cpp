/*
 * Lets the user's actions in the dialog be recorded and played again through UI Automation. The
 * Fire functions at the end look for the dialog's element, which turns a click into a text and
 * posts it as a change of its value, or posts an invoked event for the child that stands for a
 * menu command. SetValue goes the other way: it reads such a text and sends the dialog the click
 * message with the same numbers. DescribeClick and ReadClick therefore have to agree on the
 * format.
 */
#include "Command/Parameters/EquationParamDlgAccessible.h"

#include "Command/Parameters/Resources.h"
#include "ZOUI/Uia.h"

#include <cwchar>

namespace {

constexpr wchar_t kCellLeft[] = L"CellLeft", kCellRight[] = L"CellRight";

std::wstring DescribeClick(const wchar_t* kind, std::initializer_list<int> numbers)
{
    std::wstring text = kind;
    for (const int number : numbers)
        text += L"|" + std::to_wstring(number);
    return text;
}

// The numbers behind the kind; none when the text is of another kind or isn't made of numbers.
std::vector<int> ReadClick(const std::wstring& text, std::wstring_view kind)
{
    std::vector<int> numbers;
    if (!text.starts_with(kind))
        return numbers;
    // For "CellLeft|3|0" the first pass stands on a bar, reads 3 and stops at the next bar; the
    // second reads 0 and reaches the end. A missing bar leaves end null and a missing number
    // leaves it just behind the bar, and both reject the whole text.
    for (const wchar_t* at = text.c_str() + kind.size(); *at;) {
        wchar_t* end = nullptr;
        const long number = *at == L'|' ? std::wcstol(at + 1, &end, 10) : 0;
        if (!end || end == at + 1)
            return {};
        numbers.push_back(int(number));
        at = end;
    }
    return numbers;
}

} // namespace

// Cancel mode comes first so that a menu still open ends before its command runs.
void EquationParamDlgContextMenuAccessible::Invoke()
{
    ::SendMessage(GetHwnd(), WM_CANCELMODE, 0, 0);
    ::SendMessage(GetHwnd(), WM_COMMAND, m_command, 0);
}

EquationParamDlgAccessible::EquationParamDlgAccessible(const EquationParamDlg& dialog)
    : UiaControlAccessible(dialog, L"EquationParamDlgAccessible", Value)
{
    // PostCommand casts each child to this class, so a child of another class can't be added here
    // alone.
    for (const UINT command : {ID_PARAM_DUPLICATE, ID_PARAM_MAKE_VALUE_LIST, ID_PARAM_DELETE})
        new EquationParamDlgContextMenuAccessible(this, command); // becomes a child
}

void EquationParamDlgAccessible::SetValue(const std::wstring& action)
{
    EquationParamDlg* dialog = GetControl();
    if (!dialog)
        return;
    // The count of numbers has to fit as well; other texts do nothing. SendMessage returns only
    // after the click is handled, so it may point to a local.
    if (const std::vector<int> left = ReadClick(action, kCellLeft); left.size() == 2) {
        const VEQxCellPosition cell{left[0], left[1]};
        dialog->SendMessage(VEQ_CELL_CLICK, 0, LPARAM(&cell));
    } else if (const std::vector<int> right = ReadClick(action, kCellRight); right.size() == 5) {
        const VEQxRightClick click{{right[0], right[1]}, {right[2], right[3]}, right[4]};
        dialog->SendMessage(VEQ_CELL_RIGHT_CLICK, 0, LPARAM(&click));
    }
}

void EquationParamDlgAccessible::Post(const std::wstring& action)
{
    if (ZOxUia::Get()->IsRecording())
        UiaAccessible::PostPropertyChangedEvent(*this, UiaEvent::ValueProperty, {}, action);
}

void EquationParamDlgAccessible::PostLeftClick(const VEQxCellPosition& cell)
{
    Post(DescribeClick(kCellLeft, {cell.node, cell.column}));
}

void EquationParamDlgAccessible::PostRightClick(const VEQxRightClick& click)
{
    Post(DescribeClick(kCellRight, {click.node, click.column, int(click.point.x), int(click.point.y), click.keys}));
}

void EquationParamDlgAccessible::PostCommand(UINT command)
{
    for (size_t i = 0; i < GetChildCount() && ZOxUia::Get()->IsRecording(); ++i)
        if (auto* entry = static_cast<EquationParamDlgContextMenuAccessible*>(GetChild(i));
            entry->GetCommand() == command)
            UiaAccessible::PostEvent(*entry, UiaEvent::Invoked);
}

// --- The dialog ------------------------------------------------------------------------------------------------------

void EquationParamDlg::FireLeftClickUiaEvent(const VEQxCellPosition& cell)
{
    if (auto* element = UiaControlAccessible<EquationParamDlg>::Find<EquationParamDlgAccessible>(*this))
        element->PostLeftClick(cell);
}

void EquationParamDlg::FireRightClickUiaEvent(const VEQxRightClick& click)
{
    if (auto* element = UiaControlAccessible<EquationParamDlg>::Find<EquationParamDlgAccessible>(*this))
        element->PostRightClick(click);
}

void EquationParamDlg::FireCommandInvokeUiaEvent(UINT commandId)
{
    if (auto* element = UiaControlAccessible<EquationParamDlg>::Find<EquationParamDlgAccessible>(*this))
        element->PostCommand(commandId);
}
