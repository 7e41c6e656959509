// What each drafting standard knows of welds: their symbols, contours and finishing methods, and which values stand
// beside a symbol.
#pragma once

#include "Ze/StandardStyle.h"

#include <span>

class WIxSym
{
public:
    // Files and presets hold the numbers.
    enum SubSymbolType : uint32_t
    {
        None = 0,
        Fillet = 6,
        Plug = 8,
        Slot = 9,
        Stud = 10,
        Spot = 11,
        SpotInMiddle = 12, // on the line itself
        Seam = 13,
        SeamInMiddle = 14,
        Back = 15,
        Surfacing = 16,
        EdgeFlange = 17,
        CornerFlange = 18,
        Square = 19,
        Scarf = 20,
        VGroove = 21,
        Bevel = 22,
        UGroove = 23,
        JGroove = 24,
        FlareV = 25,
        FlareBevel = 26,
        OldEdge = 27, // of symbols from before there was Edge
        Fold = 28,
        Inclined = 29,
        SurfaceJoint = 30,
        SteepV = 31,
        SteepBevel = 32,
        BroadV = 33,
        BroadBevel = 34,
        RemovableBacking = 35,
        PermanentBacking = 36,
        MeltThrough = 37,
        Insert = 38,
        FlushContour = 39,
        ConvexContour = 40,
        ConcaveContour = 41,
        BlendedContour = 42,
        FlatContour = 43,
        FieldFlag = 44,
        AllAround = 45,
        ThreeSides = 48,
        Test = 51,
        Stake = 59,
        Edge = 60,
        ArcStud = 61,
        DeepSeam = 62,
    };
};

namespace ZExWeldCatalog {

using Standard = ZExStandardStyle::StandardType;

struct Symbol
{
    WIxSym::SubSymbolType type;
    uint32_t arrowText, otherText; // messages: how it is called on either side
};

// In the order in which they are offered, without "none".
std::span<const Symbol> GetSymbols(Standard standard);
std::span<const WIxSym::SubSymbolType> GetContours(Standard standard);
std::span<const uint32_t> GetFinishingMethods(Standard standard); // messages; empty: the standard writes none

// A value that can stand beside a symbol.
struct Field
{
    wchar_t code;     // in the lists of GetFields
    uint32_t meaning; // a message
    const wchar_t *prefix, *suffix;
    bool isInFront = false; // of the symbol, as the size of the cross section is; lengths and numbers follow it
};
const Field& GetField(wchar_t code);
// The codes of a symbol's values, in the order of their places in a dialog. Without a second weld, an empty text says
// that the symbol has no values; a fillet on top of another weld has fewer than one that stands alone.
std::wstring_view GetFields(Standard standard, uint32_t type, bool isSecond);

// A letter says whether the size of a fillet is its leg or its throat. Otherwise it is the leg.
bool NamesFilletSize(Standard standard);
bool HasContour(Standard standard, uint32_t type, bool isArrowSide);
bool CanBeBrazed(Standard standard, uint32_t type);
bool AdmitsSecondFillet(Standard standard, uint32_t type);
// It says something of both sides, so the other one has no weld of its own.
bool IsReferenceSymbol(uint32_t type);

} // namespace ZExWeldCatalog
