// The tree of the body browser, with its search.
#pragma once

#include "Control/Common/TreeCtrl.h"
#include "DebugCommands/Dump/BodyData.h"

#include <functional>

class QVxDebugBodyTreeCtrl : public QVxTreeCtrl
{
    DECLARE_MESSAGE_MAP()

public:
    void Fill(const QVxDebugBodyData& root, std::function<void(const QVxDebugBodyData& row)> onSelect);
    void SelectOnly(HTREEITEM item);             // shows it too
    void ExpandRow(HTREEITEM item, bool expand); // and all below it
    const QVxDebugBodyData* GetData(HTREEITEM item) const;
    HTREEITEM FindRow(const VYxENTITY& entity) const; // null when the tree doesn't have it

    // Goes to the next row whose text or details contain the text, or to the one before. Answers its place among all of
    // them, counted from 1; 0 when there is none.
    size_t Search(const std::wstring& text, bool isForward);
    size_t GetMatchCount() const { return m_matches.size(); }
    void ForgetMatches();

    void OnKeyDown(UINT key, UINT count, UINT flags);

protected:
    bool OnHighlight(HTREEITEM, bool, Keys) override { return true; } // a right click selects what is highlighted
    bool OnSelect(HTREEITEM item, bool on, Keys keys) override;
    CFont* OnGetItemFont(HTREEITEM item, bool isHot, bool isSelected) override;

private:
    void AddRow(const QVxDebugBodyData& row, HTREEITEM parent);
    void FindMatches(const std::wstring& text, HTREEITEM start);
    void FindBelow(const std::wstring& text, HTREEITEM item);
    void TestRow(const std::wstring& text, HTREEITEM item);
    HTREEITEM FindNextByKey(HTREEITEM item, UINT key);

    std::function<void(const QVxDebugBodyData& row)> m_onSelect;
    std::vector<HTREEITEM> m_matches;
    CFont m_matchFont;
};
