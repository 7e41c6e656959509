// Points, sizes and rectangles with the arithmetic that dialogs and drawing code use.
#pragma once

#include "Windows/Types.h"

#include <algorithm>

// Adds arithmetic and no data to SIZE, so it can be passed wherever a SIZE is expected. Parts may
// be negative, as for the distance between two points.
class CSize : public SIZE
{
public:
    constexpr CSize() = default;
    constexpr CSize(int width, int height) : SIZE{width, height} {}
    constexpr CSize(const SIZE& size) : SIZE(size) {}

    constexpr CSize operator+(SIZE other) const { return {cx + other.cx, cy + other.cy}; }
    constexpr CSize operator-(SIZE other) const { return {cx - other.cx, cy - other.cy}; }
    constexpr CSize operator-() const { return {-cx, -cy}; }
    constexpr CSize& operator+=(SIZE other) { return *this = *this + other; }
    constexpr CSize& operator-=(SIZE other) { return *this = *this - other; }
};

class CPoint : public POINT
{
public:
    constexpr CPoint() = default;
    constexpr CPoint(int x, int y) : POINT{x, y} {}
    constexpr CPoint(const POINT& point) : POINT(point) {}
    // The halves are read as signed, since positions left of or above the window are negative:
    // 0x0014FFF6 gives x = -10 and y = 20. It is explicit so that a plain number doesn't turn into
    // a point.
    constexpr explicit CPoint(LPARAM packed) // the position that a mouse message carries
        : POINT{static_cast<int16_t>(LOWORD(packed)), static_cast<int16_t>(HIWORD(packed))}
    {
    }

    constexpr void Offset(int dx, int dy)
    {
        x += dx;
        y += dy;
    }
    constexpr void Offset(SIZE size) { Offset(size.cx, size.cy); }

    constexpr CPoint operator+(SIZE size) const { return {x + size.cx, y + size.cy}; }
    constexpr CPoint operator-(SIZE size) const { return {x - size.cx, y - size.cy}; }
    constexpr CPoint operator+(POINT other) const { return {x + other.x, y + other.y}; }
    // The difference of two positions is a distance and therefore a CSize, while adding or taking
    // off a size gives a point again.
    constexpr CSize operator-(POINT other) const { return {x - other.x, y - other.y}; }
    constexpr CPoint& operator+=(SIZE size) { return *this = *this + size; }
    constexpr CPoint& operator-=(SIZE size) { return *this = *this - size; }
};

// Right and bottom lie just outside the rectangle, so that width is right - left. The edges may be
// in the wrong order; nothing sorts them until NormalizeRect is called.
class CRect : public RECT
{
public:
    constexpr CRect() = default;
    constexpr CRect(int left, int top, int right, int bottom) : RECT{left, top, right, bottom} {}
    constexpr CRect(const RECT& rect) : RECT(rect) {}
    // Reads through the pointer at once, so it must not be null.
    constexpr explicit CRect(const RECT* rect) : RECT(*rect) {}
    // The type of the second argument decides its meaning: from (10, 10), a size of (5, 5) ends at
    // (15, 15), but a point (5, 5) is itself the other corner.
    constexpr CRect(POINT topLeft, SIZE size) : RECT{topLeft.x, topLeft.y, topLeft.x + size.cx, topLeft.y + size.cy} {}
    constexpr CRect(POINT topLeft, POINT bottomRight) : RECT{topLeft.x, topLeft.y, bottomRight.x, bottomRight.y} {}

    // Lets a CRect be passed to functions that take a RECT pointer, which may then write into it.
    operator RECT*() { return this; }
    operator const RECT*() const { return this; }

    constexpr int Width() const { return right - left; }
    constexpr int Height() const { return bottom - top; }
    constexpr CSize Size() const { return {Width(), Height()}; }
    constexpr CPoint TopLeft() const { return {left, top}; }
    constexpr CPoint BottomRight() const { return {right, bottom}; }
    // The division drops the fraction towards zero: edges 0 and 5 give 2, edges -5 and 0 give -2.
    constexpr CPoint CenterPoint() const { return {(left + right) / 2, (top + bottom) / 2}; }

    // Edges in the wrong order count as empty too. IsRectNull is stricter and wants all four to be
    // 0.
    constexpr bool IsRectEmpty() const { return left >= right || top >= bottom; }
    constexpr bool IsRectNull() const { return *this == CRect(); }
    constexpr bool PtInRect(POINT point) const
    {
        // From 0 to 10, 9 is inside and 10 is not, so a point on the border of two adjoining
        // rectangles belongs to one of them.
        return point.x >= left && point.x < right && point.y >= top && point.y < bottom;
    }

    constexpr void SetRectEmpty() { *this = {}; }
    constexpr void NormalizeRect()
    {
        if (left > right)
            std::swap(left, right);
        if (top > bottom)
            std::swap(top, bottom);
    }

    constexpr void InflateRect(int dx, int dy) { InflateRect(dx, dy, dx, dy); }
    constexpr void InflateRect(SIZE size) { InflateRect(size.cx, size.cy); }
    // Each amount moves its own side outwards, so (10, 10, 20, 20) inflated by 2 and 3 becomes (8,
    // 7, 22, 23), wider by 4 and higher by 6.
    constexpr void InflateRect(int l, int t, int r, int b) { *this = {left - l, top - t, right + r, bottom + b}; }
    constexpr void DeflateRect(int dx, int dy) { InflateRect(-dx, -dy); }
    constexpr void DeflateRect(SIZE size) { InflateRect(-size.cx, -size.cy); }
    // Nothing stops the sides from passing each other: 10 wide, deflated by 6 on both sides, runs
    // from 6 to 4 and is empty.
    constexpr void DeflateRect(int l, int t, int r, int b) { InflateRect(-l, -t, -r, -b); }

    constexpr void OffsetRect(int dx, int dy) { *this = {left + dx, top + dy, right + dx, bottom + dy}; }
    constexpr void OffsetRect(SIZE size) { OffsetRect(size.cx, size.cy); }
    constexpr void OffsetRect(POINT point) { OffsetRect(point.x, point.y); }
    // Moves the bottom along, so the height stays: 5 to 15 moved to 20 becomes 20 to 35.
    constexpr void MoveToY(int y) { OffsetRect(0, y - top); }
    constexpr void MoveToXY(int x, int y) { OffsetRect(x - left, y - top); }
    constexpr void MoveToXY(POINT point) { MoveToXY(point.x, point.y); }

    // What both have in common; false, and an empty rectangle, when that is nothing.
    constexpr bool IntersectRect(const RECT& a, const RECT& b)
    {
        *this = {std::max(a.left, b.left), std::max(a.top, b.top), std::min(a.right, b.right),
                 std::min(a.bottom, b.bottom)};
        // Rectangles that don't meet give crossed edges, such as left 10 and right 5, and are
        // reset to zeros.
        if (!IsRectEmpty())
            return true;
        SetRectEmpty();
        return false;
    }
    // The smallest rectangle around both; an empty one doesn't count.
    constexpr bool UnionRect(const RECT& a, const RECT& b)
    {
        // Skipping empty ones lets a union be built up in a loop from an empty start, without
        // drawing in the point (0, 0).
        if (CRect(a).IsRectEmpty())
            *this = b;
        else if (CRect(b).IsRectEmpty())
            *this = a;
        else
            *this = {std::min(a.left, b.left), std::min(a.top, b.top), std::max(a.right, b.right),
                     std::max(a.bottom, b.bottom)};
        // If both are empty, the second is kept as it is and the answer is false.
        return !IsRectEmpty();
    }

    constexpr CRect operator+(POINT offset) const
    {
        return {left + offset.x, top + offset.y, right + offset.x, bottom + offset.y};
    }
    constexpr CRect operator-(POINT offset) const
    {
        return {left - offset.x, top - offset.y, right - offset.x, bottom - offset.y};
    }
    constexpr CRect operator&(const RECT& other) const
    {
        CRect common;
        common.IntersectRect(*this, other);
        return common;
    }
    constexpr CRect operator|(const RECT& other) const
    {
        CRect both;
        both.UnionRect(*this, other);
        return both;
    }
};
