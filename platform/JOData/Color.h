// Colours of lines, faces and selections, with the values that stand for "no colour of its own".
#pragma once

struct JOxColor
{
    float red = 0, green = 0, blue = 0, alpha = 1; // 0 to 1

    static const JOxColor notAColor;     // no colour is set
    static const JOxColor notAColor2;    // the same in lists that show "by layer" beside it
    static const JOxColor specialColor2; // automatic: whatever stands out from the background

    bool operator==(const JOxColor&) const = default;
};
