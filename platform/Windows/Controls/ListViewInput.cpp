// What a list view does with mouse and keyboard.
#include "Windows/Controls/ListViewControl.h"

#include <algorithm>
#include <utility>

void ListViewControl::OnMouseDown(UINT message, POINT client, UINT keys)
{
    const bool hadFocus = HasFocus();
    SetFocus(m_window);
    const LVHITTESTINFO test = HitTest(client);
    const bool isOnRow = test.iItem >= 0 && (test.iSubItem == 0 || m_exStyle & LVS_EX_FULLROWSELECT);
    KillTimer(m_window, kEditTimer);
    m_editOnRelease = -1;
    m_pressed = -1;
    m_pressedAt = client;

    if (!isOnRow) {
        if (!(keys & (MK_SHIFT | MK_CONTROL)))
            SelectOnly(-1, -1);
    } else if (test.flags == LVHT_ONITEMSTATEICON) {
        ToggleCheck(test.iItem);
    } else if (message == WM_RBUTTONDOWN) {
        if (!(m_rows[test.iItem].state & LVIS_SELECTED))
            Choose(test.iItem, false, false);
    } else {
        const bool wasChosen =
            test.iItem == m_focused && SelectedCount() == 1 && m_rows[test.iItem].state & LVIS_SELECTED;
        if (Has(LVS_EDITLABELS) && hadFocus && wasChosen && message == WM_LBUTTONDOWN && test.iSubItem == 0 &&
            test.flags == LVHT_ONITEMLABEL)
            m_editOnRelease = test.iItem;
        m_pressed = test.iItem;
        Choose(test.iItem, keys & MK_SHIFT, keys & MK_CONTROL);
    }
    if (message == WM_LBUTTONDBLCLK && IsWindow(m_window)) {
        Notify(NM_DBLCLK, test.iItem, test.iSubItem, client);
        if (isOnRow && IsWindow(m_window))
            Notify(LVN_ITEMACTIVATE, test.iItem, test.iSubItem, client);
    }
}

void ListViewControl::OnMouseMove(POINT client)
{
    if (m_pressed < 0 || !IsDrag(client))
        return;
    m_editOnRelease = -1;
    Notify(LVN_BEGINDRAG, std::exchange(m_pressed, -1), 0, m_pressedAt);
}

void ListViewControl::OnMouseUp(POINT client)
{
    m_pressed = -1;
    const LVHITTESTINFO test = HitTest(client);
    // A double click shall not start with an edit, so the edit waits until there can be none.
    if (m_editOnRelease >= 0)
        SetTimer(m_window, kEditTimer, GetDoubleClickTime(), nullptr);
    Notify(NM_CLICK, test.iItem, test.iSubItem, client);
}

bool ListViewControl::OnKey(int key)
{
    NMLVKEYDOWN info;
    info.wVKey = static_cast<WORD>(key);
    SendNotify(info.hdr, LVN_KEYDOWN);
    if (!IsWindow(m_window))
        return true;

    const bool isShiftHeld = GetKeyState(VK_SHIFT) < 0;
    const bool isControlHeld = GetKeyState(VK_CONTROL) < 0;
    int to = m_focused;
    switch (key) {
    case VK_UP:
        to -= m_itemsPerLine;
        break;
    case VK_DOWN:
        to += m_itemsPerLine;
        break;
    case VK_PRIOR:
        to -= RowsPerPage() * m_itemsPerLine;
        break;
    case VK_NEXT:
        to += RowsPerPage() * m_itemsPerLine;
        break;
    case VK_HOME:
        to = 0;
        break;
    case VK_END:
        to = Count() - 1;
        break;
    case VK_LEFT:
    case VK_RIGHT:
        if (ShowsIcons()) {
            to += key == VK_LEFT ? -1 : 1;
            break;
        }
        ScrollTo(m_top, m_left + (key == VK_LEFT ? -LineHeight() : LineHeight()));
        return true;
    case VK_SPACE:
        if (IsRow(m_focused))
            m_exStyle& LVS_EX_CHECKBOXES ? ToggleCheck(m_focused) : Choose(m_focused, isShiftHeld, isControlHeld);
        return true;
    case VK_RETURN:
        SendNotify(NM_RETURN);
        if (IsWindow(m_window) && IsRow(m_focused))
            Notify(LVN_ITEMACTIVATE, m_focused);
        return true;
    default:
        return false;
    }
    if (m_rows.empty())
        return true;
    to = m_focused < 0 && key != VK_END ? 0 : std::clamp(to, 0, Count() - 1); // without a row they lead to the first
    if (isControlHeld && !isShiftHeld && !Has(LVS_SINGLESEL)) {
        SetState(to, LVIS_FOCUSED, LVIS_FOCUSED);
    } else {
        Choose(to, isShiftHeld, false);
    }
    ShowItem(to);
    return true;
}

void ListViewControl::OnCharacter(wchar_t character)
{
    if (character <= L' ')
        return;
    const std::wstring& text = m_search.Add(character);
    const int start = m_search.StartsBehindCurrent() ? m_focused : m_focused - 1;
    if (const int found = Find(std::max(-1, start), {LVFI_STRING | LVFI_PARTIAL | LVFI_WRAP, text.c_str(), 0});
        found >= 0) {
        Choose(found, false, false);
        ShowItem(found);
    }
}

void ListViewControl::OnEditTimer()
{
    if (IsRow(m_editOnRelease) && m_editOnRelease == m_focused)
        EditLabel(m_editOnRelease);
    m_editOnRelease = -1;
}

HWND ListViewControl::EditLabel(int index)
{
    if (!IsRow(index) || !Has(LVS_EDITLABELS))
        return nullptr;
    SetFocus(m_window);
    ShowItem(index);
    std::wstring text = Text(index, 0);
    NMLVDISPINFOW info;
    info.item = {LVIF_TEXT | LVIF_PARAM, index, 0, 0, 0, text.data(), int(text.size()) + 1, 0, m_rows[index].data, 0};
    if (SendNotify(info.hdr, LVN_BEGINLABELEDIT) != 0 || !IsRow(index))
        return nullptr;
    RECT label = PartRect(index, 0, LVIR_LABEL);
    label.right = std::min<LONG>(label.right, label.left + std::max<LONG>(60, MeasureText(text).cx + 30));
    return m_editor.Begin(m_window, Font(), label, text,
                          [this, index](const auto& newText) { OnLabelEdited(index, newText); });
}

void ListViewControl::OnLabelEdited(int index, const std::optional<std::wstring>& text)
{
    if (!IsRow(index))
        return;
    std::wstring label = text.value_or(L"");
    NMLVDISPINFOW info;
    info.item = {LVIF_TEXT | LVIF_PARAM, index, 0, 0, 0, text ? label.data() : nullptr, int(label.size()) + 1, 0,
                 m_rows[index].data,     0};
    if (SendNotify(info.hdr, LVN_ENDLABELEDIT) == 0 || !text || !IsRow(index))
        return;
    m_rows[index].cells[0].text = label;
    RedrawRow(index);
}
