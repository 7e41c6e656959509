// Chooses one of a few words in a cell of a list.
#pragma once

#include "MFC/ComboBox.h"

class QVxKeyCellEditor : public CComboBox
{
    DECLARE_MESSAGE_MAP()

public:
    BOOL PreTranslateMessage(MSG* message) override;

private:
    BOOL OnKillFocus(); // its owner hears of it, as it does from other editors
    BOOL OnChoice() { return TRUE; }
    LRESULT Notify(NMHDR& header, int code) const;
};
