// How dimensions of a drawing standard are written.
#pragma once

class ZExDimStyle
{
public:
    enum eFractionStackStyle : int
    {
        eNotStacked = -1,
        eHorizontal = 0,
        eDiagonal = 1,
        eTolerance = 2 // on top of each other, without a line
    };
};
