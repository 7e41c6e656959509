// The tab control: titles in rows above the page that its owner shows.
#pragma once

#include "Windows/Controls/CommonControls.h"
#include "Windows/Controls/Control.h"
#include "Windows/Controls/ControlDrawing.h"

#include <optional>

// m_current is -1 or a valid index into m_tabs, and whatever inserts or deletes tabs has to keep
// it so. Anything that affects a tab's size must be followed by Arrange.
class TabControl : public Control
{
public:
    using Control::Control;
    LRESULT OnMessage(UINT message, WPARAM wParam, LPARAM lParam) override;

private:
    struct Tab
    {
        std::wstring title;
        // -1 stands for no icon; SizeOf and DrawTab test for it.
        int image = -1;
        LPARAM data = 0;
        // In client coordinates, set by Arrange and not enlarged for the chosen tab.
        RECT rect;
    };

    void Paint(HDC dc, const RECT& client, HBRUSH background) override;
    void OnFontChanged() override { Arrange(); }
    std::optional<LRESULT> OnTabMessage(UINT message, WPARAM wParam, LPARAM lParam);

    // True if at least one of the given bits is set, so several styles can be asked for at once.
    bool Has(DWORD style) const { return (Style() & style) != 0; }
    int Count() const { return static_cast<int>(m_tabs.size()); }
    bool IsTab(int index) const { return index >= 0 && index < Count(); }

    static void Write(const TCITEMW& from, Tab& tab);
    static void Read(const Tab& tab, TCITEMW& into);
    void Arrange();
    SIZE SizeOf(const Tab& tab) const;
    int StripHeight() const; // of all rows
    void RedrawStrip() const;
    int HitTest(POINT client) const;
    void Choose(int index); // by the user: the parent may refuse
    void DrawTab(HDC dc, int index);

    std::vector<Tab> m_tabs;
    int m_current = -1;
    int m_rows = 1;
    int m_rowHeight = 0;
    HIMAGELIST m_images = nullptr;
    SIZE m_itemSize;
    SIZE m_padding{6, 3};
    int m_minWidth = 0;
};
