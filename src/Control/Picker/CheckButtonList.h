// A list whose items show whether they are checked. Items without a picture are labels that the user can edit.
#pragma once

#include "MFC/ListCtrl.h"
#include "Pravik/ScalingImageListHelper.h"

class QVxCheckButtonList : public CListCtrl
{
    DECLARE_MESSAGE_MAP()

public:
    // The first checked item after the index, with its text and data; -1 when there is none.
    virtual int FindNextChecked(int after, std::wstring& text, LPARAM& data) const;
    virtual bool SetItemCheck(int item, int state, bool force = false); // 1, 0; -1: none
    virtual int AddItem(const std::wstring& text, LPARAM data, int position,
                        int state);                                            // or checks the one of that text
    virtual int GetItemCheck(const std::wstring& text, bool& isChecked) const; // its index, -1: none
    virtual bool IsChangedByUser() const { return m_isChangedByUser; }
    virtual bool CheckRange(); // from the item that was toggled last to the selected one
    virtual bool ToggleSelected();
    virtual CImageList* InitImageList();

    void OnChangeEnabledState(); // once the window was enabled or disabled; for other modules

    void OnLButtonDown(UINT keys, CPoint point);
    void OnLButtonDblClk(UINT keys, CPoint point);
    void OnKeyDown(UINT key, UINT repeats, UINT flags);

protected:
    void PreSubclassWindow() override;

private:
    static constexpr int kNoImage = -1;
    int GetImage(int item) const;
    bool IsChecked(int item) const { return GetImage(item) / 2 == 1; }
    int FindText(const std::wstring& text) const;
    void EditEmptyLabel(int item);

    std::unique_ptr<ScalingImageListHelper> m_images;
    int m_anchor = -1;
    bool m_isChangedByUser = false;
};
