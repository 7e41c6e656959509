/*
 * Turns edits and selections in the grid into texts of four parts divided by bars, and such texts
 * back into actions. The grid caches a cell's text when an edit starts and reports the new one
 * when it ends; SetValue goes the other way and drives the grid through its own handlers.
 */
#include "Control/Common/GridCtrlAccessible.h"

#include "ZOUI/Uia.h"

namespace {
constexpr wchar_t kCellValueChanged[] = L"CellValueChanged";
constexpr wchar_t kCellSelected[] = L"CellSelected";

std::vector<std::wstring> Split(const std::wstring& text)
{
    std::vector<std::wstring> parts;
    for (size_t start = 0; start != std::wstring::npos;) {
        const size_t end = text.find(L'|', start);
        // Empty parts are kept: "a||b" gives three, and an empty text gives one.
        parts.push_back(text.substr(start, end == std::wstring::npos ? end : end - start));
        start = end == std::wstring::npos ? end : end + 1;
    }
    return parts;
}
} // namespace

void QVxGridCtrlAccessible::SetValue(const std::wstring& action)
{
    const std::vector<std::wstring> parts = Split(action);
    QVxGridCtrl* grid = GetControl();
    if (!grid || parts.size() != 4)
        return;
    const auto row = uint32_t(std::wcstoul(parts[1].c_str(), nullptr, 10));
    const auto column = uint32_t(std::wcstoul(parts[2].c_str(), nullptr, 10));
    // Row and column may equal the counts, and 0 is accepted too.
    if (row > grid->GetRowCount() || column > grid->GetColCount())
        return;
    if (parts[0] == kCellValueChanged)
        grid->SetCellText(row, column, parts[3]);
    else if (parts[0] == kCellSelected) {
        // Repeats a click in the middle of the cell, then moves the current cell and announces the
        // selection.
        grid->OnLButtonClickedRowCol(row, column, 0, grid->CalcRectFromRowCol(row, column).CenterPoint());
        grid->SetCurrentCell(row, column);
        grid->OnChangedSelection(nullptr, false, false);
    }
}

void QVxGridCtrlAccessible::CacheEditStartText(const std::wstring& text)
{
    if (ZOxUia::Get()->IsRecording())
        m_startText = text;
}

void QVxGridCtrlAccessible::PostCellValueChanged(uint32_t row, uint32_t column, const std::wstring& text)
{
    // Taking the text out makes it serve one edit only. An edit that began before recording has
    // none and posts nothing.
    const std::optional<std::wstring> before = std::exchange(m_startText, std::nullopt);
    if (before && *before != text)
        Post(kCellValueChanged, row, column, text);
}

void QVxGridCtrlAccessible::PostCellSelected(uint32_t row, uint32_t column)
{
    // The blank only fills the fourth part, which SetValue demands but doesn't read for a
    // selection.
    Post(kCellSelected, row, column, L" ");
}

void QVxGridCtrlAccessible::Post(const wchar_t* action, uint32_t row, uint32_t column, const std::wstring& text)
{
    if (ZOxUia::Get()->IsRecording())
        UiaAccessible::PostPropertyChangedEvent(*this, UiaEvent::ValueProperty, {},
                                                std::wstring(action) + L'|' + std::to_wstring(row) + L'|' +
                                                    std::to_wstring(column) + L'|' + text);
}
