// A list whose entries have a check box, a picture and a caption, and carry a value.
#pragma once

#include "MFC/CheckListBox.h"

class QVxBitmapCheckBoxList : public CCheckListBox
{
    DECLARE_MESSAGE_MAP()

public:
    // The caption is a message. Without a module the picture is found by itself. The answer is the entry's index.
    long AddItem(uint32_t value, uint32_t bitmapId, uint32_t captionId, bool isChecked, HMODULE module = nullptr);
    // -1: the selected entry. False: there is none.
    bool GetItemInfo(int entry, uint32_t& value, uint32_t& bitmapId, uint32_t& captionId, bool& isChecked) const;
    bool ForceSelect(); // checks the selected entry when none is checked; whether it did
    void SetCompactItems(bool compact) { m_isCompact = compact; }
    virtual int CreateAt(int top, CWnd* parent);

    void DrawItem(DRAWITEMSTRUCT* draw) override;
    void MeasureItem(MEASUREITEMSTRUCT* measure) override { measure->itemHeight = 20; }

    void OnLButtonDown(UINT keys, CPoint point);
    void OnRButtonDown(UINT keys, CPoint point);

protected:
    LRESULT WindowProc(UINT message, WPARAM wParam, LPARAM lParam) override;

private:
    struct Record
    {
        uint32_t value, bitmapId, captionId;
        HMODULE module;
    };

    const Record* GetRecord(int entry) const;

    std::vector<Record> m_records; // an entry's data is the index of its record
    bool m_isCompact = false;
};
