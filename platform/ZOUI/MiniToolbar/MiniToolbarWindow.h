// The window of a mini-toolbar: a control for each item that is visible, row below row.
#pragma once

#include "MFC/ToolTipCtrl.h"
#include "ZOUI/MiniToolbar/MiniToolbar.h"

class MiniToolbarWindow : public CWnd
{
    DECLARE_MESSAGE_MAP()

public:
    explicit MiniToolbarWindow(ZOxMiniToolbar& toolbar) : m_toolbar(toolbar) {}
    ~MiniToolbarWindow() override;

    bool Show(CPoint screen, ZOxView* view, bool staysInView, bool takesFocus);
    ZOxView* GetView() const;              // over which it was shown last
    bool IsDocumentInFront() const;        // otherwise the toolbar waits
    void ShowWithDocument(bool isInFront); // one that fades by itself doesn't wait for its document
    void Build();                          // after items were added, or exchanged for those of another layout
    void Update(std::wstring_view name, ZOxMiniToolbar::EInfoType info); // after that of the item has changed
    HWND FindControl(std::wstring_view name) const;
    bool FocusNext(bool forward);
    bool WasReachedByKeys(HWND control) const { return control && control == m_reachedByKeys; }

    // From the controls. The notifier hears of it; afterwards the window may be gone.
    void OnMouseOver(UINT id);
    void OnKey(UINT id, WPARAM key, LPARAM flags, bool isListOpen);
    void OnEntryReached(UINT id); // the current entry of a list may be another one
    void OnEntryChosen(UINT id);
    void OnValueState(UINT id, UINT message); // selection and focus may be others after it
    void OnValueClicked(UINT id);
    void OnWheel(UINT id, int delta);
    void PassWheelToView(UINT id, WPARAM wParam, LPARAM lParam); // which the item has no use for
    void OpenMenu(UINT id);

    const ZOxMiniToolbar::Item& ItemOf(UINT id) const { return m_toolbar.GetItems()[id - kFirstId]; }

private:
    static constexpr UINT kFirstId = 1000; // the ids of the controls count the items from here

    BOOL OnCommand(WPARAM wParam, LPARAM lParam) override;
    BOOL PreTranslateMessage(MSG* message) override;
    void OnPaint();
    void OnSetFocus(CWnd* before);
    void OnEnable(BOOL enable);
    HBRUSH OnCtlColor(CDC* dc, CWnd* control, UINT type);
    void OnTimer(uintptr_t id);
    void OnHScroll(UINT code, UINT position, CWnd* slider);
    LRESULT OnMoved(WPARAM, LPARAM);
    LRESULT OnNcHitTest(CPoint screen);

    void ShowItem(UINT id);                                       // what is known of it, in its control
    bool ShowValueState(UINT id, ZOxMiniToolbar::EInfoType info); // false: it isn't about selection or focus
    void FocusNextValue(UINT id, bool backwards);
    void RemoveEntry(UINT id); // the current one of a list
    void Arrange();
    bool HasWidthFor(UINT id);      // what it shows
    int GetDistanceToMouse() const; // 0 over the toolbar or its open list
    // False when the window is gone afterwards. The notifier gets the names with the rest of what is known.
    bool Tell(ZOxMiniToolbarNotifier::EEventType type, const ZOxMiniToolbar::Item& item,
              const ZOxMiniToolbar::Item* parent = nullptr, ZOxMiniToolbarNotifier::EventArgs args = {});

    ZOxMiniToolbar& m_toolbar;
    std::map<UINT, std::unique_ptr<CWnd>> m_controls; // by id
    std::vector<CRect> m_separators;
    std::vector<std::pair<CRect, std::wstring>> m_captions; // of values
    CToolTipCtrl m_tips;
    HWND m_view = nullptr, m_reachedByKeys = nullptr;
    std::wstring m_textAtFocus; // of the value that has the focus, when it got it
    UINT m_hovered = 0;
    uint64_t m_entryAtOpening = 0; // the current one of the list that was opened last
    bool m_hadMouse = false;
    bool m_isFaded = false; // hidden until the mouse comes near
};
