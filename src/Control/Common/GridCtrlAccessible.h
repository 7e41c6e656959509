// A grid as assistive programs see it. While the user's actions are recorded, its value tells of them, such as
// "CellValueChanged|2|3|12 mm" and "CellSelected|2|3| ", and setting such a text does the same again.
#pragma once

#include "Control/Common/GridCtrl.h"
#include "QojUia/ControlAccessible.h"

#include <optional>

class QVxGridCtrlAccessible : public UiaControlAccessible<QVxGridCtrl>, public UiaAccessibleValueInterface
{
public:
    explicit QVxGridCtrlAccessible(const QVxGridCtrl& grid)
        : UiaControlAccessible(grid, L"QVxGridCtrlAccessible", Value)
    {
    }

    EControlType GetControlTypeId() const override { return GridControl; }
    bool HasKeyboardFocus() const override { return true; }
    void SetValue(const std::wstring& action) override;

    // --- From the grid
    void CacheEditStartText(const std::wstring& text);
    void PostCellValueChanged(uint32_t row, uint32_t column, const std::wstring& text); // if it has
    void PostCellSelected(uint32_t row, uint32_t column);

private:
    void Post(const wchar_t* action, uint32_t row, uint32_t column, const std::wstring& text);

    std::optional<std::wstring> m_startText; // of the cell that is edited
};
