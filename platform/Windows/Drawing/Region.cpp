/*
 * Wraps a cairo region as a value that can be copied, combined and taken apart into rectangles.
 * RECT holds edges and cairo a corner with a size, so rectangles are converted on the way in and
 * out. The pointer type could share, but copying and assigning duplicate the cairo region, so
 * changing one Region in place leaves the others alone.
 */
#include "Windows/Drawing/Region.h"

#include <cairo.h>

#include <cmath>

static cairo_rectangle_int_t ToCairo(const RECT& rect)
{
    // A rectangle whose edges are reversed gets size 0 instead of a negative one.
    return {rect.left, rect.top, std::max(0, rect.right - rect.left), std::max(0, rect.bottom - rect.top)};
}

static RECT FromCairo(const cairo_rectangle_int_t& rect)
{
    return {rect.x, rect.y, rect.x + rect.width, rect.y + rect.height};
}

Region::Region() : m_region(cairo_region_create(), cairo_region_destroy) {}

Region::Region(const RECT& rect)
{
    const cairo_rectangle_int_t area = ToCairo(rect);
    m_region = {cairo_region_create_rectangle(&area), cairo_region_destroy};
}

Region::Region(const Region& other) : m_region(cairo_region_copy(other.m_region.get()), cairo_region_destroy) {}

Region& Region::operator=(const Region& other)
{
    // The temporary's fresh copy is taken over, which also makes assigning a region to itself
    // harmless.
    m_region = Region(other).m_region;
    return *this;
}

Region Region::RoundRect(const RECT& bounds, SIZE cornerEllipse)
{
    const int width = bounds.right - bounds.left, height = bounds.bottom - bounds.top;
    // Half axes of the corner ellipse, cut down so that two corners fit side by side.
    const double a = std::min(cornerEllipse.cx, width) / 2.0, b = std::min(cornerEllipse.cy, height) / 2.0;
    Region region;
    for (int row = 0; row < height; ++row) {
        // How far the row's middle reaches into the rounded part at the top or the bottom.
        const double depth = b - std::min(row + 0.5, height - row - 0.5);
        // With a and b of 5, row 0 has depth 4.5 and inset 5 - 5 * sqrt(0.19), about 2.8, so 3
        // pixels are skipped at both ends. Where b is 0 the depth is negative, which avoids
        // dividing by it.
        const double inset = depth > 0 ? a - a * std::sqrt(1 - depth * depth / (b * b)) : 0;
        const int skip = static_cast<int>(std::lround(inset));
        region |= RECT{bounds.left + skip, bounds.top + row, bounds.right - skip, bounds.top + row + 1};
    }
    return region;
}

Region& Region::operator&=(const Region& other)
{
    cairo_region_intersect(m_region.get(), other.m_region.get());
    return *this;
}

Region& Region::operator|=(const Region& other)
{
    cairo_region_union(m_region.get(), other.m_region.get());
    return *this;
}

Region& Region::operator-=(const Region& other)
{
    cairo_region_subtract(m_region.get(), other.m_region.get());
    return *this;
}

void Region::Offset(int dx, int dy)
{
    cairo_region_translate(m_region.get(), dx, dy);
}

bool Region::IsEmpty() const
{
    return cairo_region_is_empty(m_region.get());
}

bool Region::Contains(POINT point) const
{
    return cairo_region_contains_point(m_region.get(), point.x, point.y);
}

RECT Region::Bounds() const
{
    cairo_rectangle_int_t bounds;
    cairo_region_get_extents(m_region.get(), &bounds);
    return FromCairo(bounds);
}

std::vector<RECT> Region::Rects() const
{
    // Cairo's rectangles don't overlap, so a caller can treat them one by one without touching a
    // pixel twice.
    std::vector<RECT> rects(cairo_region_num_rectangles(m_region.get()));
    for (size_t i = 0; i < rects.size(); ++i) {
        cairo_rectangle_int_t rect;
        cairo_region_get_rectangle(m_region.get(), static_cast<int>(i), &rect);
        rects[i] = FromCairo(rect);
    }
    return rects;
}
