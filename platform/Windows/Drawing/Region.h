// An area of any shape, made of rectangles: clipping and windows that are not rectangular.
#pragma once

#include "Windows/Types.h"

#include <memory>
#include <vector>

struct _cairo_region;

class Region
{
public:
    Region();
    Region(const RECT& rect);
    Region(const Region& other);
    Region& operator=(const Region& other);

    static Region RoundRect(const RECT& bounds, SIZE cornerEllipse);

    Region& operator&=(const Region& other);
    Region& operator|=(const Region& other);
    Region& operator-=(const Region& other);
    void Offset(int dx, int dy);

    bool IsEmpty() const;
    bool Contains(POINT point) const;
    RECT Bounds() const;
    std::vector<RECT> Rects() const;

private:
    std::shared_ptr<_cairo_region> m_region;
};
