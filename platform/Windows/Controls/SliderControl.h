// The slider: a thumb that is dragged along a channel.
#pragma once

#include "Windows/Controls/CommonControls.h"
#include "Windows/Controls/Control.h"

class SliderControl : public Control
{
public:
    using Control::Control;
    LRESULT OnMessage(UINT message, WPARAM wParam, LPARAM lParam) override;

private:
    void Paint(HDC dc, const RECT& client, HBRUSH background) override;

    bool Has(DWORD style) const { return (Style() & style) != 0; }
    void SetPosition(int position);
    void Move(int position, UINT code); // by the user
    void Tell(UINT code) const;

    // Places along the slider: left to right, or top to bottom.
    int Length() const;
    int PlaceOf(int position) const;
    int PositionAt(int place) const;
    RECT Across(int first, int last, int from, int to) const; // the rectangle for places and distances from the edge
    RECT ThumbRect() const;
    RECT ChannelRect() const;

    int m_minimum = 0;
    int m_maximum = 100;
    int m_position = 0;
    int m_lineSize = 1;
    int m_pageSize = 0; // 0: a fifth of the range
    std::vector<int> m_ticks;
    int m_tickFrequency = 1;
    bool m_isDragging = false;
    int m_grip = 0;
};
