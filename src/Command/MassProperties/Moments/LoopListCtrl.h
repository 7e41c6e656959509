// The list of the loops that bound a section. Its last row asks for a further one.
#pragma once

#include "Control/Picker/ListCtrlExtended.h"

class QVxLoopListCtrl : public QVxListCtrlExtended
{
public:
    QVxLoopListCtrl();

    int GetRowCount() const { return GetItemCount() - 1; }   // without the last one
    void InsertRow(int row, const std::wstring& name);       // takes the place of an empty row that waits there
    void AddRow();                                           // an empty one, for the next pick
    void DeleteRow(int row);                                 // the one that takes its place becomes the active one
    bool IsDeletingLoop() const { return m_isDeletingLoop; } // while the dialog hears that a row goes

protected:
    void Initialize() override;
    void OnMakeNewItem() override { AddRow(); }
    void OnRemoveItem(int row) override { DeleteRow(row); }

private:
    bool m_isWaiting = false; // the row before the last one is empty
    bool m_isDeletingLoop = false;
};
