// Texts of values, and how the texts of a model are set.
#pragma once

#include "Jo/DrawTarget.h"
#include "pkge232/BBox.h"

#include <string>
#include <vector>

class KYxString;

class QVxStringUtil
{
public:
    static std::wstring PrecisionString(int places) // "0", "0.0", "0.00", …
    {
        return places > 0 ? L"0." + std::wstring(places, L'0') : L"0";
    }

    struct Line
    {
        std::wstring text;
        double width;
    };
    struct Layout
    {
        JOxTextStyle style; // its height is a length
        double lineHeight;
        std::vector<Line> lines; // from the top
    };
    static Layout LayOut(const KYxString& text); // broken where its box ends

    // In the coordinates of its sketch, before it is turned: its own box, or what the lines need.
    static BBox GetBBox(const KYxString& text);
};
