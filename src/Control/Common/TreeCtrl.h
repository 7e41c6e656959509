// A tree with a selection of several items, in the order in which they were selected. Derived classes decide what can
// be selected and highlighted, how items look, and what clicks do: without them nothing can be selected.
#pragma once

#include "Control/Common/PartToolTip.h"
#include "MFC/GdiObject.h"
#include "Pravik/TreeCtrl.h"
#include "QE/AbsPath.h"

#include <map>

class QVxTreeCtrl : public QojTreeCtrl
{
    DECLARE_DYNAMIC(QVxTreeCtrl)
    DECLARE_MESSAGE_MAP()

public:
    using Keys = unsigned short;
    enum EKeys : Keys // that were held
    {
        ControlKey = 1,
        ShiftKey = 2,
    };
    static Keys GetKeyState();

    // --- Items
    // The image is the item's state image, or its normal one when the tree shows no state images.
    HTREEITEM InsertTreeItem(const std::wstring& text, uint16_t image, HTREEITEM parent, void* data, HTREEITEM after,
                             bool usesStateImage);
    void DeleteItem(HTREEITEM item) { OnRemoveItem(item); }
    void RemoveAllItems();
    void SetTreeItemImage(HTREEITEM item, uint16_t image, bool isNative);
    void SetShowStateImage(bool show) { m_showsStateImage = show; }
    // Searches the item, its later siblings and all below them, the last ones first.
    HTREEITEM GetItemOfData(const void* data, HTREEITEM start = nullptr) const;
    void ExpandItem(HTREEITEM item, bool expand, bool isRecursive); // the first root item stays as it is

    // --- Pictures of the model browser: an index into the tree's images, 0 when there is none
    uint16_t GetBrowserImage(uint32_t iconId, bool isFirstVariant, bool isShared);
    uint16_t GetBrowserImage(const TQuRef<QExEntry>& entry, const QExAbsPath& path, bool isShared);
    uint16_t GetBrowserImage(const TQuRef<TQuIDed>& object, bool isShared);
    uint16_t GetWeldFolderImage();
    static TQuRef<QExEntry> GetBrowserEntry(const TQuRef<TQuIDed>& object, QExAbsPath& path);

    // --- Selection
    using CTreeCtrl::SelectItem;
    void SelectItem(HTREEITEM item, bool select, bool makeCaret);
    void UnselectAllItems(const std::vector<HTREEITEM>& keep = {});
    const std::vector<HTREEITEM>& GetSelSet() const { return m_selection; }
    bool IsItemSelected(HTREEITEM item) const { return item && std::ranges::count(m_selection, item); }
    bool IsParentSelected(HTREEITEM item) const;
    bool IsParent(HTREEITEM item, HTREEITEM ancestor) const;
    bool IsSibling(HTREEITEM item, HTREEITEM other) const;
    // Whether the item may join a selection of siblings.
    bool IsValidForSiblingSelect(HTREEITEM item, Keys keys) const;

    void HighlightItem(HTREEITEM item, bool on);
    bool IsItemHighlighted(HTREEITEM item) const { return item && item == m_highlighted; }
    HTREEITEM GetHighlightItem() const { return m_highlighted; }

    intptr_t OnToolHitTest(CPoint point, TOOLINFO* info) const override;

    void OnLButtonDown(UINT flags, CPoint point);
    void OnLButtonDblClk(UINT flags, CPoint point);
    void OnRButtonDown(UINT flags, CPoint point);
    void OnMouseMove(UINT flags, CPoint point);
    void OnDestroy();

    // --- For other modules
    void UpdateAllItems(HTREEITEM item = nullptr); // and those below; without one, from the first root item on
    bool GetShowStateImage() const { return m_showsStateImage; }

protected:
    // --- For derived classes
    virtual int GetTreeItemState(HTREEITEM /*item*/) const { return 0; } // the image it should have; negative: as it is
    virtual bool ShowBlankAreaforInvalidStateImage() const { return true; } // for image 0; false: the state's own
    virtual bool OnHighlight(HTREEITEM /*item*/, bool /*on*/, Keys) { return false; } // false: refused
    virtual bool OnSelect(HTREEITEM /*item*/, bool /*on*/, Keys) { return false; }    // the same
    virtual void OnStateClicked(HTREEITEM /*item*/, Keys) {}
    virtual void OnIconClicked(HTREEITEM /*item*/, Keys) {}
    virtual void OnButtonClicked(HTREEITEM /*item*/, Keys) {}
    virtual void OnLabelDblClicked(HTREEITEM /*item*/, Keys) {}
    virtual bool OnToolTip(HTREEITEM item, UINT hitFlags, std::wstring& text); // false: no tip
    virtual void OnRemoveAllItems() { DeleteAllItems(); }
    virtual int OnRemoveItem(HTREEITEM item) { return CTreeCtrl::DeleteItem(item); }
    virtual CFont* OnGetItemFont(HTREEITEM /*item*/, bool /*isHot*/, bool /*isSelected*/) { return nullptr; }
    virtual COLORREF OnGetItemTextCol(HTREEITEM item, bool isHot, bool isSelected);
    virtual COLORREF OnGetItemBGCol(HTREEITEM item, bool isHot, bool isSelected);
    virtual void OnSelectionSetModified() {}

    int _GetItemDispStateImageIndex(HTREEITEM item, int proposed) override;
    void* _PreDrawItem(CDC* dc, HTREEITEM item) override;
    void _PostDrawItem(CDC* dc, HTREEITEM item, void* preDrawn) override;

    int _AddBrowserIconToImageList(int iconId, bool isShared, bool isSecondVariant);
    static HICON _AddSharedOverlay(HICON icon, bool isSecondVariant); // takes the icon
    void InvalidateItem(HTREEITEM item);

    BOOL OnNotify(WPARAM wParam, LPARAM lParam, LRESULT* result) override;

    bool m_allowsMultiSelection = true;

private:
    enum class Overlay
    {
        None,
        First,
        Second,
    };
    uint16_t GetIconImage(uint32_t iconId, Overlay overlay);

    BOOL OnItemDeleted(NMHDR* header, LRESULT* result);
    BOOL OnCaretMoved(NMHDR* header, LRESULT* result);
    void SelectOnly(HTREEITEM item);
    void SelectUpTo(HTREEITEM clicked);
    void OnLabelClicked(HTREEITEM item, Keys keys);

    std::vector<HTREEITEM> m_selection; // the last one is the anchor of a range
    HTREEITEM m_highlighted = nullptr;
    std::map<HTREEITEM, uint16_t> m_images;
    std::map<std::pair<uint32_t, Overlay>, uint16_t> m_iconImages;
    CImageList m_ownImages; // while the tree has been given none
    bool m_showsStateImage = true;

    QVxPartToolTip m_tip;
    std::wstring m_tipText;
};

// A tree whose items carry pointers of the caller's.
class QVxTreeCtrlEx : public QVxTreeCtrl
{
    DECLARE_DYNAMIC(QVxTreeCtrlEx)
    DECLARE_MESSAGE_MAP()

public:
    HTREEITEM AppendItem(const std::wstring& text, uint16_t image, HTREEITEM parent, const void* data, bool isFolder);
    void Clear();

    const void* GetData(HTREEITEM item) const { return item ? GetData(intptr_t(GetItemData(item))) : nullptr; }
    const void* GetData(intptr_t index) const;
    HTREEITEM GetFolder(const void* data) const;
    HTREEITEM GetItem(const void* data) const; // the folder first

    // --- For other modules
    // For TVSORTCB: the order in which the items were appended.
    static int CompareDefault(LPARAM a, LPARAM b, LPARAM) { return static_cast<int>(a - b); }

private:
    struct Record
    {
        const void* data;
        HTREEITEM item;
    };

    void OnItemExpanding(NMHDR* header, LRESULT* result);

    std::vector<Record> m_records; // an item's data is the index of its record
    std::map<const void*, HTREEITEM> m_folders;
};
