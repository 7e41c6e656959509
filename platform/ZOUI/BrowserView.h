// The view that shows a document's model browser as a tree.
#pragma once

#include "MFC/TreeCtrl.h"
#include "QE/AbsPath.h"
#include "ZOUI/View.h"

#include <functional>
#include <optional>
#include <unordered_map>
#include <unordered_set>
#include <vector>

class ZOxBrowserView : public ZOxView
{
    DECLARE_DYNAMIC(ZOxBrowserView)
    DECLARE_MESSAGE_MAP()

public:
    static constexpr int kWidth = 220; // at the left of the main window

    using ZOxView::ZOxView;

    // The item of a path, or null when the browser has no such entry.
    HTREEITEM GetHandleFromPath(const QExAbsPath& path);
    bool IsExpanded(const QExAbsPath& path);
    void ExpandItem(const QExAbsPath& path, bool expand);
    bool EnsureVisibleItem(const QExAbsPath& path); // opens what is above it, and scrolls

    HTREEITEM HitTest(CPoint point);
    bool GetItemRect(HTREEITEM item, CRect& rect);                          // false when the item isn't shown
    std::optional<CRect> GetItemRectInTree(HTREEITEM item, bool labelOnly); // the same
    CRect GetTreeRect();                                                    // on the screen
    void SetScrollCallback(std::function<void()> callback);                 // an empty one takes it away

    // Lets the user type another name, if the entry can have one.
    void StartEditLabelText(const QExAbsPath& path);

    // Which entries are expanded, by their place among their siblings. It fits a browser of the same structure.
    std::vector<uint16_t> GetCurrentState();
    void ApplyState(const std::vector<uint16_t>& state);

    CTreeCtrl& GetTree(); // as the browser is now

    void OnDraw(CDC* dc) override;
    int OnCreate(CREATESTRUCT* creation);
    void OnSize(UINT type, int width, int height);
    void OnItemExpanding(NMHDR* header, LRESULT* result);
    void OnBeginLabelEdit(NMHDR* header, LRESULT* result);
    void OnEndLabelEdit(NMHDR* header, LRESULT* result);

private:
    // Tells when other items are at its top, whatever the reason.
    struct Tree : CTreeCtrl
    {
        LRESULT WindowProc(UINT message, WPARAM wParam, LPARAM lParam) override;

        std::function<void()> onScroll;
        HTREEITEM top = nullptr;
        bool isAsking = false;
    };

    void Fill(HTREEITEM item); // makes or renews the items below it, and below those that have some
    void Describe(HTREEITEM item, const TQuRef<QExEntry>& entry);
    HTREEITEM Insert(HTREEITEM parent, HTREEITEM after, const TQuRef<QExEntry>& entry);
    void Remove(HTREEITEM item);
    void CollectState(HTREEITEM item, std::vector<uint16_t>& state);
    void ApplyState(HTREEITEM item, std::vector<uint16_t>::const_iterator& next,
                    std::vector<uint16_t>::const_iterator end);

    Tree m_tree;
    std::unordered_map<HTREEITEM, TQuRef<QExEntry>> m_entries; // of the items that exist
    std::unordered_set<HTREEITEM> m_filled;                    // items whose children exist too
    uint64_t m_seenChanges = 0;
};
