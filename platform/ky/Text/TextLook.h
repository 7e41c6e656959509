// How a text of a model is set, beside its letters: where its lines stand, how far apart, and in which colours.
#pragma once

#include "JOData/Color.h"

struct KYxTextLook
{
    // Files hold the numbers.
    enum EHorizontal : int
    {
        Left = 0,
        Center = 1,
        Right = 2,
    };
    enum EVertical : int
    {
        Top = 0,
        Middle = 1,
        Bottom = 2,
        Baseline = 3, // only of a single line
    };
    enum ELineSpacing : int
    {
        NoSpacing = 0, // as a factor of 1
        Factor = 1,    // of the lines' height
        Distance = 2,  // centimetres
    };

    int horizontal = Left;
    int vertical = Top;
    int lineSpacingStyle = Factor;
    double lineSpacing = 1;

    bool isColorByLayer = true;
    JOxColor color{0, 0, 0, 1};
    bool hasFill = false; // behind the letters
    JOxColor fill{1, 1, 1, 1};
    int frame = 0; // 1: there is one

    bool hasBox = false;       // the text fills a box, and isn't turned; of a text in a sketch, KYxString::HasBox tells
    bool isSingleLine = false; // line breaks count as nothing
    bool isFitted = false;     // the letters are as wide as it takes to fill the length
    double fitStart = 0, fitEnd = 0;

    double GetFitLength() const { return fitEnd - fitStart; }

    bool operator==(const KYxTextLook&) const = default;
};

template <class Archive> void TQuFields(Archive& archive, KYxTextLook& look)
{
    const auto color = [&](JOxColor& exchanged) {
        archive(exchanged.red, exchanged.green, exchanged.blue, exchanged.alpha);
    };
    archive(look.horizontal, look.vertical, look.lineSpacingStyle, look.lineSpacing, look.isColorByLayer, look.hasFill,
            look.frame, look.hasBox, look.isSingleLine, look.isFitted, look.fitStart, look.fitEnd);
    color(look.color);
    color(look.fill);
}
