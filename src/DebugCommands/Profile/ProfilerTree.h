// The tree of the profiler: what was computed, and the search in it.
#pragma once

#include "Control/Common/TreeCtrl.h"
#include "QvSrv/Profile/ProfileData.h"

#include <functional>

class ProfilerDlgTreeCtrl : public QVxTreeCtrl
{
    DECLARE_MESSAGE_MAP()

public:
    ProfilerDlgTreeCtrl() { SetShowStateImage(false); }

    void SetListener(std::function<void(const QVxProfileData& row)> onSelect) { m_onSelect = std::move(onSelect); }
    void SetDisplay(bool isByObject, bool showsTime);

    void InsertTree(QVxProfileData& root); // which outlives its rows
    // Opens the tree along what took most, and selects the last of it. False when nothing stands out there.
    bool SelectHotPath(HTREEITEM start = nullptr);
    QVxProfileData* GetData(HTREEITEM item) const;

    // Goes to the next row whose text, or whose object, has the text, and whose share lies between these; behind the
    // last one comes the first. The first time it searches in the selected row, below it and beside it.
    bool FindNext(const std::wstring& text, bool isForward, double minimum, double maximum);
    size_t GetFoundCount() const { return m_found.size(); }
    void ClearFoundList();

    void PreSubclassWindow() override;
    void OnKeyDown(UINT key, UINT count, UINT flags);

protected:
    bool OnHighlight(HTREEITEM, bool, Keys) override { return true; } // a right click selects what is highlighted
    bool OnSelect(HTREEITEM item, bool on, Keys keys) override;
    bool OnToolTip(HTREEITEM item, UINT hitFlags, std::wstring& text) override;
    void OnRemoveAllItems() override;
    CFont* OnGetItemFont(HTREEITEM item, bool isHot, bool isSelected) override;
    COLORREF OnGetItemTextCol(HTREEITEM item, bool isHot, bool isSelected) override;

private:
    void InsertNode(QVxProfileData& node, HTREEITEM parent);
    uint16_t GetImage(const QVxProfileData& node);
    void SelectOnly(HTREEITEM item);
    bool IsFound(HTREEITEM item) const { return std::ranges::count(m_found, item) > 0; }

    void FindAll(const std::wstring& text, HTREEITEM start, double minimum, double maximum);

    std::function<void(const QVxProfileData& row)> m_onSelect;
    std::vector<HTREEITEM> m_found; // in the order of the tree
    CFont m_boldFont, m_strikeOutFont;
    bool m_isByObject = false, m_showsTime = false;
};
