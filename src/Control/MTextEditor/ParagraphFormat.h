// How a paragraph of the multi-line text editor is laid out. Lengths are twips.
#pragma once

#include <cstddef>
#include <vector>

struct ParagraphFormat
{
    enum Alignment
    {
        kDefaultAlignment,
        kLeft,
        kCenter,
        kRight,
        kJustified,
        kDistributed
    };
    enum SpacingKind
    {
        kDefaultSpacing,
        kExactly,
        kAtLeast,
        kMultiple // of 240 for each line
    };
    struct TabStop
    {
        int position = 0;
        int kind = 0;   // left, centre, right, decimal
        int leader = 0; // none, dots, middle dots, hyphens, a line

        bool operator==(const TabStop&) const = default;
    };
    static constexpr size_t kMaxTabStops = 32;

    int firstIndent = 0, leftIndent = 0, rightIndent = 0;
    int alignment = kDefaultAlignment;
    int spaceBefore = 0, spaceAfter = 0;
    int spacingKind = kDefaultSpacing;
    int spacing = 0;
    std::vector<TabStop> tabStops; // by their positions

    // A second stop at a position is dropped, and so is what lies before the line or is one too many.
    void AddTabStop(const TabStop& stop);

    bool operator==(const ParagraphFormat&) const = default;
};
