// Blocks of cells of a grid. Row and column 0 are its headers.
#pragma once

#include "MFC/Object.h"

#include <cstdint>
#include <vector>

struct CGXCell
{
    uint32_t row = 0, column = 0;

    auto operator<=>(const CGXCell&) const = default;
};

class CGXRange
{
public:
    uint32_t top = 0, left = 0, bottom = 0, right = 0; // the last ones belong to it

    CGXRange() = default;
    CGXRange(uint32_t row, uint32_t column) : CGXRange(row, column, row, column) {}
    CGXRange(uint32_t top, uint32_t left, uint32_t bottom, uint32_t right)
        : top(top), left(left), bottom(bottom), right(right)
    {
    }

    bool Contains(CGXCell cell) const
    {
        return cell.row >= top && cell.row <= bottom && cell.column >= left && cell.column <= right;
    }

    bool operator==(const CGXRange&) const = default;
};

class CGXRangeList : public CObject
{
    DECLARE_DYNCREATE(CGXRangeList)

public:
    std::vector<CGXRange> ranges;

    bool Contains(CGXCell cell) const;
};
