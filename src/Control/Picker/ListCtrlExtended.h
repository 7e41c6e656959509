// An editable list whose last row asks the user to add a further one.
#pragma once

#include "ZOUI/Controls/ListCtrl.h"

class QVxListCtrlExtended : public ZOxListCtrl
{
    DECLARE_MESSAGE_MAP()

public:
    explicit QVxListCtrlExtended(uint32_t promptId);

    // What a last row shows that asks for a further one.
    static void DrawPrompt(CDC& dc, const CRect& rect, const CString& prompt, bool hasFocus);

    void OnLButtonDown(UINT keys, CPoint point);
    void OnKeyDown(UINT key, UINT repeats, UINT flags);

protected:
    virtual void OnMakeNewItem() {} // to be inserted before the last row
    virtual void OnRemoveItem(int /*row*/) {}

    void Initialize() override;
    int DrawRow(CDC* dc, int row) override;
    void DrawCell(CDC* dc, const RECT& rect, int row, int column, int state) override;
    bool IsSelecting() const override { return !IsEditing(); }

    CRect GetLastRect() const; // empty while the last row is out of sight

private:
    bool IsLast(int row) const { return row == GetItemCount() - 1; }

    const CString m_prompt;
};
