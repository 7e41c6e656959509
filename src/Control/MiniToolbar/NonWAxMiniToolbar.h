// The mini-toolbar of commands that run as states, and of what floats over a view without a command.
#pragma once

#include "Control/MiniToolbar/MiniToolbarBase.h"

class QVxNonWAxMiniToolbar : public QVxMiniToolbarBase
{
public:
    explicit QVxNonWAxMiniToolbar(std::unique_ptr<ZOxMiniToolbarNotifier> notifier = nullptr);

    bool CreateEmptyMiniToolbar(std::wstring_view layout);
    bool LoadMiniToolbar(std::wstring_view layout) { return ChangeMiniToolbar(layout, true); }
    bool AddSeparator() { return AddItem(L"Separator", Separator); }
    bool AddNewLine() { return AddItem(L"NewLine", NewLine); }

    // Where the toolbar appears next, on the screen. Without a position that is the middle of the view's upper edge.
    void SetPosition(CPoint screen) { m_position = screen; }
    void SetPosition(const PkGePoint3d& point) { m_position = WorldToActiveViewDevice(point); }
    CPoint GetPosition() const { return m_position; }
    void SetParentView(ZOxView* view) { m_parentView = view; } // null: whichever view is active

    using ZOxMiniToolbar::ShowMiniToolbar;
    bool ShowMiniToolbar(bool staysInView = true);
    using ZOxMiniToolbar::HideMiniToolbar;
    void HideMiniToolbar(bool leavesItEmpty); // empty it stays on the screen, as nothing

protected:
    virtual void OnInitMiniToolbar() {} // it is about to appear for the first time

private:
    static constexpr CPoint kNoPosition{-1, -1};

    bool m_isInitialized = false;
    CPoint m_position = kNoPosition;
    ZOxView* m_parentView = nullptr;
};
