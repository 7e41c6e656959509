// A small window that pops up in another one and offers items as pictures. What the pointer or the arrow keys reach is
// selected. It closes when the user turns away from it.
#pragma once

#include "MFC/ImageList.h"
#include "MFC/ToolTipCtrl.h"

class QVxActiveTip : public CWnd
{
    DECLARE_MESSAGE_MAP()

public:
    // The corner of the tip that lies at the anchor, also when items come and go.
    enum EAlignment : int
    {
        TopLeft = 0,
        TopRight = 1,
        BottomLeft = 2,
        BottomRight = 3,
    };

    // To the parent, with an item.
    enum ENotification : int
    {
        Closed = 1000,
        Selected = 1001, // index −1: nothing is
        Removed = 1002,
        Selecting = 1003, // also before the menu opens; 0 refuses
    };
    struct Notice
    {
        NMHDR hdr;
        int index = -1;
        int image = -1;
        CString text{};
        DWORD data = 0;
    };

    // The owner keeps the tip, and may open it again.
    explicit QVxActiveTip(int notificationId = 0) : m_notificationId(notificationId) {}

    // Takes the focus and the mouse.
    using CWnd::Create;
    virtual BOOL Create(CPoint anchor, EAlignment alignment, CWnd* parent, UINT id);

    int InsertItem(const CString& text, int image, int position);
    int InsertItem(UINT textId, int image, int position); // the text behind the first line feed; −1: there is none
    bool RemoveItem(int index);
    void RemoveAllItems();
    int GetItemCount() const { return static_cast<int>(m_items.size()); }
    int GetCurrentItem() const { return m_current; } // −1: none
    bool Select(int index);
    DWORD GetItemData(int index) const; // throws CInvalidArgException when there is no such item; so does the other
    void SetItemData(int index, DWORD data);

    CRect GetItemRect(int index) const;
    bool HitTest(CPoint point, int& index) const; // false beside the tip; −1 between the items

    BOOL PreTranslateMessage(MSG* message) override;
    int OnCreate(CREATESTRUCT* creation);
    void OnDestroy();
    void OnPaint();
    BOOL OnEraseBkgnd(CDC*) { return TRUE; }
    void OnKeyDown(UINT key, UINT repeats, UINT flags);
    void OnLButtonDown(UINT keys, CPoint point);
    void OnLButtonUp(UINT keys, CPoint point);
    void OnMouseMove(UINT keys, CPoint point);
    void OnKillFocus(CWnd* next);
    void OnCaptureChanged(CWnd* next);
    void OnContextMenu(CWnd* window, CPoint screen);

    // --- For other modules
    void SetImageList(CImageList* images) { m_images = images; }
    CImageList* GetImageList() const { return m_images; }
    CPoint GetItemTopLeft(int index) const { return GetItemRect(index).TopLeft(); }

private:
    struct Item
    {
        CString text{};
        int image = -1;
        DWORD data = 0;
    };

    LRESULT Tell(ENotification code, int index) const;
    LRESULT Tell(ENotification code, int index, const Item& item) const;
    int GetColumns() const;
    CRect GetDragStrip() const;
    void RecalcLayout();
    void OnEraseItem();
    void Close();

    int m_notificationId;
    CImageList* m_images = nullptr; // not owned
    CToolTipCtrl m_toolTip;
    std::vector<Item> m_items;
    int m_current = -1;
    CPoint m_anchor;
    EAlignment m_alignment = TopLeft;
    std::optional<CPoint> m_dragStart;
    bool m_hasMenu = false; // which has the mouse meanwhile
};
