// The column header of a list view: titles that are clicked, with dividers that are dragged.
#pragma once

#include "Windows/Controls/Control.h"
#include "Windows/Controls/ListView.h"

struct HeaderItem
{
    std::wstring title;
    int width = 0;
    int format = HDF_STRING | HDF_LEFT;
    int image = 0;
    LPARAM data = 0;

    static UINT TextAlign(int format) // DT_...
    {
        const int justify = format & HDF_JUSTIFYMASK;
        return FlagIf(justify == HDF_RIGHT, DT_RIGHT) | FlagIf(justify == HDF_CENTER, DT_CENTER);
    }
};

class HeaderControl : public Control
{
public:
    static constexpr int kFontChanged = -390; // to its list only: the titles need another height

    using Control::Control;
    LRESULT OnMessage(UINT message, WPARAM wParam, LPARAM lParam) override;

    std::vector<HeaderItem>& Items() { return m_items; }
    void SetWidth(int index, int width); // tells HDN_ITEMCHANGED
    RECT ItemRect(int index) const;
    int Width() const;                                              // of all columns
    int OwnHeight() const { return Font() ? LineHeight() + 4 : 0; } // 0: as the list's font asks for

private:
    void OnFontChanged() override { Notify(kFontChanged, -1); }
    void Paint(HDC dc, const RECT& client, HBRUSH background) override;
    void DrawItem(HDC dc, int index, const RECT& rect);
    void Write(const HDITEMW& from, HeaderItem& item);
    void Read(const HeaderItem& item, HDITEMW& into) const;
    HDHITTESTINFO HitTest(POINT client) const;
    LRESULT Notify(int code, int index);

    void OnMouseDown(POINT client);
    void OnMouseMove(POINT client);
    void OnMouseUp(POINT client);

    bool IsItem(int index) const { return index >= 0 && index < static_cast<int>(m_items.size()); }

    std::vector<HeaderItem> m_items;
    HIMAGELIST m_images = nullptr;
    int m_pressed = -1; // the title under the pressed button
    int m_tracked = -1; // the column whose divider is dragged
    int m_grip = 0;     // from the divider to the mouse
};
