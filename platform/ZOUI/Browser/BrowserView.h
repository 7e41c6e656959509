// The view that shows a document's model browser as a tree. A click on an entry selects what it stands for, with Ctrl
// too, and with Shift all from the last click on; one more click lets the user type its name. Otherwise the keyboard
// stays where it was: keys are for the running command.
#pragma once

#include "KU/SelectionSet.h"
#include "MFC/TreeCtrl.h"
#include "QE/AbsPath.h"
#include "ZOUI/Controls/ControlTip.h"
#include "ZOUI/Frame/View.h"

#include <functional>
#include <map>
#include <optional>
#include <unordered_map>
#include <unordered_set>
#include <vector>

class ZOxBrowserDrag;

class ZOxBrowserView : public ZOxView
{
    DECLARE_DYNAMIC(ZOxBrowserView)
    DECLARE_MESSAGE_MAP()

public:
    explicit ZOxBrowserView(ZOxSceneDoc* document);
    ~ZOxBrowserView() override;

    QExAbsPath GetPath(HTREEITEM item);
    // The item of a path, or null when the browser has no such entry.
    HTREEITEM GetHandleFromPath(const QExAbsPath& path);
    bool IsExpanded(const QExAbsPath& path);
    void ExpandItem(const QExAbsPath& path, bool expand);
    // An entry with all that is below it; of an empty path the whole tree, whose top stays open.
    void ExpandAll(const QExAbsPath& path = {});
    void CollapseAll(const QExAbsPath& path = {});
    void ExpandAllFolders(const QExAbsPath& path = {}); // which are below it, or in what is open there
    bool EntryItemHasChildren(const QExAbsPath& path);
    bool EnsureVisibleItem(const QExAbsPath& path); // opens what is above it, and scrolls

    HTREEITEM HitTest(CPoint point);
    bool GetItemRect(HTREEITEM item, CRect& rect);                          // false when the item isn't shown
    std::optional<CRect> GetItemRectInTree(HTREEITEM item, bool labelOnly); // the same
    CRect GetTreeRect();                                                    // on the screen
    void SetScrollCallback(std::function<void()> callback);                 // an empty one takes it away

    // As a click does: the running command gets what the entry stands for, if it takes that. With `add` what is
    // selected stays so, and the entry's own selection changes sides.
    void Select(const QExAbsPath& path, bool add);

    // The picture before an entry that tells to which model states a change applies. Other modules know the numbers.
    enum EEditScope : uint32_t
    {
        NoEditScope = 0,
        ChangesActiveState = 1, // at their folder
        ChangesAllStates = 2,
        ChangesSomeStates = 3,
        StateIsActive = 4, // at each of them
        StateChanges = 5,
        StateStays = 6,
    };
    void SetNodeEditScope(const QExAbsPath& path, EEditScope scope);
    EEditScope GetNodeEditScope(const TQuRef<QExEntry>& entry) const;

    // Lets the user type another name, if the entry can have one. A second click on what is selected does it too.
    void StartEditLabelText(const QExAbsPath& path);

    // Which entries are expanded, by their place among their siblings. It fits a browser of the same structure.
    std::vector<uint16_t> GetCurrentState();
    void ApplyState(const std::vector<uint16_t>& state);

    CTreeCtrl& GetTree(); // as the browser is now

    bool HasMenuWithoutSelection() const override { return true; }
    void OnDraw(CDC* dc) override;
    void OnUpdate(int updateState, LPARAM hint, CObject* hintObject) override;
    BOOL PreTranslateMessage(MSG* message) override;
    int OnCreate(CREATESTRUCT* creation);
    void OnSize(UINT type, int width, int height);
    int OnMouseActivate(CWnd* desktop, UINT hitTest, UINT message);
    void OnClick(NMHDR* header, LRESULT* result);
    void OnRightClick(NMHDR* header, LRESULT* result);
    void OnDoubleClick(NMHDR* header, LRESULT* result);
    void OnTimer(uintptr_t id);
    void OnCustomDraw(NMHDR* header, LRESULT* result);
    void OnBeginDrag(NMHDR* header, LRESULT* result);
    void OnItemExpanding(NMHDR* header, LRESULT* result);
    void OnBeginLabelEdit(NMHDR* header, LRESULT* result);
    void OnEndLabelEdit(NMHDR* header, LRESULT* result);

private:
    // Tells when other items are at its top, whatever the reason, and shows the tip of the item on which the mouse
    // rests.
    struct Tree : CTreeCtrl
    {
        explicit Tree(ZOxBrowserView& view) : view(view) {}
        LRESULT WindowProc(UINT message, WPARAM wParam, LPARAM lParam) override;
        void ShowTips(UINT message, CPoint point);

        ZOxBrowserView& view;
        std::function<CString(HTREEITEM)> getTip;
        ZOxControlTip tip{[this] { return getTip(hovered); }};
        HTREEITEM hovered = nullptr;
        std::function<void()> onScroll;
        HTREEITEM top = nullptr;
        bool isAsking = false;
    };

    HTREEITEM FindItem(const QExAbsPath& path, bool makeItems = false);            // null for one that was never shown
    HTREEITEM GetItemUnderCursor(UINT parts = TVHT_ONITEMICON | TVHT_ONITEMLABEL); // null beside these parts
    bool SelectRange(HTREEITEM end, bool add); // from the last click on; false: there is none
    void ReturnFocus();
    HTREEITEM NeedItem(const QExAbsPath& path); // the top for an empty one
    void ExpandBelow(HTREEITEM item, bool foldersOnly);
    bool OnDragInput(UINT message, WPARAM wParam, LPARAM lParam); // true: it is for the drag alone
    void EndDrag();
    void ChangeEditScope();
    bool IsSelectedAlone(const QExAbsPath& path) const;
    bool CanRename(const QExAbsPath& path) const;

    void Fill(HTREEITEM item); // makes or renews the items below it, and below those that have some
    void Describe(HTREEITEM item, const TQuRef<QExEntry>& entry);
    int GetPicture(HTREEITEM item, const QExEntry& entry); // its place among the pictures; I_IMAGENONE without one
    HTREEITEM Insert(HTREEITEM parent, HTREEITEM after, const TQuRef<QExEntry>& entry);
    void Remove(HTREEITEM item);
    void CollectState(HTREEITEM item, std::vector<uint16_t>& state);
    void ApplyState(HTREEITEM item, std::vector<uint16_t>::const_iterator& next,
                    std::vector<uint16_t>::const_iterator end);

    std::unordered_map<TQuRef<QExEntry>, EEditScope> m_editScopes;
    CImageList m_editScopePictures; // by their numbers
    CImageList m_pictures;          // those that were needed; entries without one leave no room for it
    std::map<uint32_t, int> m_pictureOfIcon;
    Tree m_tree{*this};
    std::unique_ptr<ZOxBrowserDrag> m_drag;
    bool m_isDragOver = false;                                 // but the button is still down
    std::unordered_map<HTREEITEM, TQuRef<QExEntry>> m_entries; // of the items that exist
    std::unordered_set<HTREEITEM> m_filled;                    // items whose children exist too
    uint64_t m_seenChanges = 0;
    ZOxSelectionSet::List m_shownSelections;     // whose items are marked
    std::unordered_set<HTREEITEM> m_markedItems; // while the tree is painted
    HWND m_focusBefore = nullptr;                // the click that takes it away
    QExAbsPath m_clicked;                        // last
    QExAbsPath m_toRename;                       // once it is too late for a double click
    bool m_isDoubleClick = false;                // its second click comes next
};
