// The objects of a document as a tree. Rows are made when somebody looks at them.
#pragma once

#include "Control/Common/TreeCtrl.h"
#include "DebugCommands/Dump/DumpText.h"
#include "ky/NodeStatus.h"
#include "tqu/PassiveOccPath.h"

class QVxDumpDocDlg;

// Which objects are sick, or made from what is.
class QVxDumpHealth
{
public:
    bool IsSick(const TQuDumpRef& object);
    void Forget() { m_statuses.clear(); } // the model has changed

private:
    std::map<TQuRef<KYxComponent>, KYxNodeStatuses> m_statuses;
};

class QVxDumpDocTreeCtrl : public QVxTreeCtrl
{
    DECLARE_MESSAGE_MAP()

public:
    QVxDumpDocTreeCtrl(QVxDumpDocDlg& dialog, QVxDumpHealth& health);

    void Show(const TQuDumpRef& root); // in place of what was there, and selects it
    void Refresh();                    // follows the objects: what is gone leaves, what has come joins
    TQuDumpRef GetObject(HTREEITEM item) const;
    HTREEITEM GetPrimaryItem() const { return GetSelSet().empty() ? nullptr : GetSelSet().front(); }

    void FillChildren(HTREEITEM item);
    std::vector<HTREEITEM> GetChildItems(HTREEITEM item); // fills first
    // Among the start, its later siblings and all below them, as far as there are rows.
    HTREEITEM FindItem(const TQuDumpRef& object, HTREEITEM start) const;
    bool SelectObject(const TQuDumpRef& object); // near the selection first; without such a row nothing is selected
    void SelectOnly(HTREEITEM item);             // shows it too
    void ExpandRow(HTREEITEM item, bool expand, bool isRecursive = false);
    bool IsExpanded(HTREEITEM item) const;

    // In names and attributes, whatever the case: near the primary item, and so many levels below it. False when there
    // is no match; the matches stand until they are forgotten.
    bool FindNext(const std::wstring& text, bool isForward, int depth);
    size_t GetFoundCount() const { return m_found.size(); }
    void ClearFoundItems();

    YAZxPassiveOccPath GetOccurrencePath(HTREEITEM item) const; // the instances above the row
    void CopyItemText(HTREEITEM item, bool withChildren) const;

    // Which branches are open, by the names on the way to the last open row of each.
    std::vector<std::wstring> CollectExpandedPaths() const;
    void ExpandTreePath(const std::wstring& path); // as far as there are rows with similar names

    void PreSubclassWindow() override;
    void OnKeyDown(UINT key, UINT count, UINT flags);
    bool MoveByKey(UINT key); // false: the key means nothing here

protected:
    bool OnHighlight(HTREEITEM item, bool on, Keys keys) override;
    bool OnSelect(HTREEITEM item, bool on, Keys keys) override;
    void OnLabelDblClicked(HTREEITEM item, Keys keys) override;
    void OnRemoveAllItems() override;
    int OnRemoveItem(HTREEITEM item) override;
    CFont* OnGetItemFont(HTREEITEM item, bool isHot, bool isSelected) override;
    COLORREF OnGetItemTextCol(HTREEITEM item, bool isHot, bool isSelected) override;
    COLORREF OnGetItemBGCol(HTREEITEM item, bool isHot, bool isSelected) override;

private:
    struct Row
    {
        TQuDumpRef object;
        std::optional<QVxDumpTextFormat> format;
    };

    HTREEITEM InsertObject(const TQuDumpRef& object, HTREEITEM parent, HTREEITEM after, bool eager);
    HTREEITEM InsertPlaceholder(HTREEITEM parent);
    bool IsPlaceholder(HTREEITEM item) const { return item && !m_rows.contains(item); }
    uint16_t GetImage(const TQuDumpRef& object);
    void RefreshRow(HTREEITEM item);
    void RefreshChildren(HTREEITEM item);
    void ReleaseItemData(HTREEITEM item);

    bool Search(const std::wstring& text, HTREEITEM start, int depth);
    void CollectDescendants(HTREEITEM item, int depth, std::vector<HTREEITEM>& items);
    bool IsFound(HTREEITEM item) const { return std::ranges::count(m_found, item) != 0; }
    void CollectExpandedPaths(HTREEITEM item, std::wstring path, std::vector<std::wstring>& paths) const;

    void OnItemExpanding(NMHDR* header, LRESULT* result);

    QVxDumpDocDlg& m_dialog;
    QVxDumpHealth& m_health;
    std::map<HTREEITEM, Row> m_rows; // all but placeholders, which stand for children that nobody has looked at
    std::vector<HTREEITEM> m_found;
    CFont m_boldFont;
};
