// The list of a dialog in which the user picks rows: a double click on a row is OK, Ctrl+A selects all.
#pragma once

#include "Control/Picker/SortedListCtrl.h"

#include <span>

class CPickListCtrl : public CSortedListCtrl
{
public:
    struct Column
    {
        uint32_t titleId;
        int width;
        int format = LVCFMT_LEFT;
    };
    void AddColumns(std::span<const Column> columns);
    int AddRow(std::initializer_list<std::wstring> texts, uintptr_t data = 0);

    std::vector<int> GetSelectedRows() const; // from the top
    int GetFirstSelectedRow() const { return GetNextItem(-1, LVNI_SELECTED); }
    int GetCurrentRow() const { return GetNextItem(-1, LVNI_FOCUSED | LVNI_SELECTED); }
    int GetOnlySelectedRow() const { return GetSelectedCount() == 1 ? GetCurrentRow() : -1; }
    void SelectData(uintptr_t data); // and brings the row into view

    BOOL PreTranslateMessage(MSG* message) override;

protected:
    virtual bool IsPickedBy(int /*column*/) const { return true; } // a double click there is OK

    static int CompareTexts(const std::wstring& first, const std::wstring& second, bool isAscending);
};
