/*
 * Holds what the weld standards have, as constant tables: symbols with their texts, contours,
 * finishing methods and the values of each type. The values are strings of letters: GetFields
 * picks the string for a standard and a type, and GetField turns one letter into its name and the
 * text around the value. The other functions are yes-or-no rules on standard and type. Nothing
 * changes after it is built, so calls can come in any order, and the spans and views returned
 * point to static data that callers can hold on to.
 */
#include "Ze/Weld/WeldCatalog.h"

#include "Ze/Weld/Resources.h"

#include <algorithm>

namespace ZExWeldCatalog {

namespace {

using enum WIxSym::SubSymbolType;

// For symbols that are called the same on both sides of the line; one with two texts is written
// out in braces.
constexpr Symbol Same(WIxSym::SubSymbolType type, uint32_t text)
{
    return {type, text, text};
}

// Dialogs get the symbols in the order of the rows, since getWelds goes through them from first to
// last.
constexpr Symbol kAnsi[] = {
    Same(Fillet, MSG_WELD_FILLET),
    Same(Plug, MSG_WELD_PLUG),
    Same(Slot, MSG_WELD_SLOT),
    Same(Stud, MSG_WELD_STUD),
    Same(Spot, MSG_WELD_SPOT),
    Same(SpotInMiddle, MSG_WELD_SPOT_IN_MIDDLE),
    Same(Seam, MSG_WELD_SEAM),
    Same(SeamInMiddle, MSG_WELD_SEAM_IN_MIDDLE),
    Same(Back, MSG_WELD_BACK),
    Same(Surfacing, MSG_WELD_SURFACING),
    Same(EdgeFlange, MSG_WELD_EDGE_FLANGE),
    Same(CornerFlange, MSG_WELD_CORNER_FLANGE),
    Same(Square, MSG_WELD_SQUARE_GROOVE),
    Same(Scarf, MSG_WELD_SCARF),
    Same(VGroove, MSG_WELD_V_GROOVE),
    Same(Bevel, MSG_WELD_BEVEL_GROOVE),
    Same(UGroove, MSG_WELD_U_GROOVE),
    Same(JGroove, MSG_WELD_J_GROOVE),
    Same(FlareV, MSG_WELD_FLARE_V),
    Same(FlareBevel, MSG_WELD_FLARE_BEVEL),
    Same(Test, MSG_WELD_TEST),
    Same(RemovableBacking, MSG_WELD_REMOVABLE_BACKING),
    Same(MeltThrough, MSG_WELD_MELT_THROUGH),
    Same(Insert, MSG_WELD_INSERT),
    Same(Edge, MSG_WELD_EDGE),
};

// Plug stands for slots as well here, so Slot has no row. Surfacing is the one symbol in all the
// lists whose text depends on the side.
constexpr Symbol kJis[] = {
    Same(Fillet, MSG_WELD_FILLET),
    Same(Plug, MSG_WELD_PLUG_OR_SLOT),
    Same(Spot, MSG_WELD_PROJECTION),
    Same(Seam, MSG_WELD_SEAM),
    Same(Back, MSG_WELD_BACK_RUN),
    {Surfacing, MSG_WELD_BUILD_UP, MSG_WELD_SURFACING},
    Same(EdgeFlange, MSG_WELD_FLANGED_EDGES),
    Same(CornerFlange, MSG_WELD_CORNER_JOINT),
    Same(Square, MSG_WELD_SQUARE_GROOVE),
    Same(VGroove, MSG_WELD_V_GROOVE),
    Same(Bevel, MSG_WELD_BEVEL_GROOVE),
    Same(UGroove, MSG_WELD_U_GROOVE),
    Same(JGroove, MSG_WELD_J_GROOVE),
    Same(FlareV, MSG_WELD_FLARE_V),
    Same(FlareBevel, MSG_WELD_FLARE_BEVEL),
    Same(Test, MSG_WELD_TEST),
    Same(Edge, MSG_WELD_EDGE),
};

// The others have these in common, but for the order of two, and add some at the end.
constexpr Symbol kIso[] = {
    Same(Fillet, MSG_WELD_FILLET),
    Same(Plug, MSG_WELD_PLUG),
    Same(Spot, MSG_WELD_SPOT),
    Same(SpotInMiddle, MSG_WELD_SPOT_IN_MIDDLE),
    Same(Seam, MSG_WELD_SEAM),
    Same(SeamInMiddle, MSG_WELD_SEAM_IN_MIDDLE),
    Same(Back, MSG_WELD_BACK),
    Same(Surfacing, MSG_WELD_SURFACING),
    Same(EdgeFlange, MSG_WELD_RAISED_EDGES),
    Same(Square, MSG_WELD_SQUARE_BUTT),
    Same(VGroove, MSG_WELD_SINGLE_V),
    Same(Bevel, MSG_WELD_SINGLE_BEVEL),
    Same(UGroove, MSG_WELD_SINGLE_U),
    Same(JGroove, MSG_WELD_SINGLE_J),
    Same(Edge, MSG_WELD_EDGE),
    Same(Fold, MSG_WELD_FOLD),
    Same(Stake, MSG_WELD_STAKE),
    Same(SurfaceJoint, MSG_WELD_SURFACE_JOINT),
    Same(Inclined, MSG_WELD_INCLINED),
    Same(SteepV, MSG_WELD_STEEP_V),
    Same(SteepBevel, MSG_WELD_STEEP_BEVEL),
    Same(BroadV, MSG_WELD_BROAD_V),
    Same(BroadBevel, MSG_WELD_BROAD_BEVEL),
    Same(RemovableBacking, MSG_WELD_REMOVABLE_BACKING),
    Same(PermanentBacking, MSG_WELD_PERMANENT_BACKING),
};
// These go to the lists of ISO and DIN, and so to GOST and BSI, but not to that of GB.
constexpr Symbol kNewer[] = {Same(ArcStud, MSG_WELD_ARC_STUD), Same(DeepSeam, MSG_WELD_DEEP_SEAM)};

std::vector<Symbol> MakeIsoLike(bool inclinedFirst, std::initializer_list<std::span<const Symbol>> more)
{
    std::vector<Symbol> symbols(std::begin(kIso), std::end(kIso));
    // Neither search is checked for a miss, so kIso must keep both SurfaceJoint and Inclined. The
    // swap comes before the additions and leaves all other symbols where they are.
    if (inclinedFirst)
        std::swap(*std::ranges::find(symbols, SurfaceJoint, &Symbol::type),
                  *std::ranges::find(symbols, Inclined, &Symbol::type));
    // The additions keep their given order. DIN has the 25 common symbols, then MeltThrough,
    // ArcStud and DeepSeam, which makes 28.
    for (const std::span<const Symbol>& each : more)
        symbols.insert(symbols.end(), each.begin(), each.end());
    return symbols;
}

} // namespace

std::span<const Symbol> GetSymbols(Standard standard)
{
    static constexpr Symbol kMelt[] = {Same(MeltThrough, MSG_WELD_MELT_THROUGH)};
    static constexpr Symbol kThreeSides[] = {Same(ThreeSides, MSG_WELD_THREE_SIDES)};
    // Made on the first call and kept until the program ends, because the spans returned below
    // look into these vectors.
    static const std::vector<Symbol> iso = MakeIsoLike(false, {kNewer}), din = MakeIsoLike(true, {kMelt, kNewer}),
                                     gb = MakeIsoLike(false, {kThreeSides});
    // GOST shares the list of ISO, and BSI that of DIN. GetFields groups the standards in another
    // way, so don't carry this pairing over.
    switch (standard) {
    case ZExStandardData::Ansi:
        return kAnsi;
    case ZExStandardData::Jis:
        return kJis;
    case ZExStandardData::Iso:
    case ZExStandardData::Gost:
        return iso;
    case ZExStandardData::Din:
    case ZExStandardData::Bsi:
        return din;
    case ZExStandardData::Gb:
        return gb;
    }
    // A value that is no known standard gets an empty list, over which callers simply don't loop.
    return {};
}

std::span<const WIxSym::SubSymbolType> GetContours(Standard standard)
{
    // The order matters: ANSI and JIS take the first three, so a contour inserted before
    // ConcaveContour would push that one out of their choice.
    static constexpr WIxSym::SubSymbolType kContours[] = {FlushContour, ConvexContour, ConcaveContour, BlendedContour,
                                                          FlatContour};
    const bool hasFew = standard == ZExStandardData::Ansi || standard == ZExStandardData::Jis;
    return std::span(kContours).first(hasFew ? 3 : 5);
}

std::span<const uint32_t> GetFinishingMethods(Standard standard)
{
    static constexpr uint32_t kOfAnsi[] = {MSG_WELD_FINISH_C, MSG_WELD_FINISH_G, MSG_WELD_FINISH_R,
                                           MSG_WELD_FINISH_H, MSG_WELD_FINISH_M, MSG_WELD_FINISH_U};
    static constexpr uint32_t kOfJis[] = {MSG_WELD_FINISH_C, MSG_WELD_FINISH_G, MSG_WELD_FINISH_M, MSG_WELD_FINISH_F};
    if (standard == ZExStandardData::Ansi)
        return kOfAnsi;
    if (standard == ZExStandardData::Jis)
        return kOfJis;
    // The empty list also tells GetValues to leave out the finishing.
    return {};
}

// --- Values ----------------------------------------------------------------------------------------------------------

const Field& GetField(wchar_t code)
{
    // Upper and lower case differ: d is a depth and D a diameter, l the small leg and L the
    // length. N and n are both a number, but 3 reads (3) with the one and 3× with the other. %%c
    // and %%d are drawing codes for the diameter and degree signs.
    static constexpr Field kFields[] = {
        {L'z', MSG_WELD_SIZE, L"", L"", true},
        {L'l', MSG_WELD_SMALL_LEG, L"×", L"", true},
        {L'd', MSG_WELD_DEPTH, L"", L"", true},
        {L'D', MSG_WELD_DIAMETER, L"%%c", L"", true},
        {L'r', MSG_WELD_ROOT, L"", L"", true},
        {L'h', MSG_WELD_HEIGHT, L"", L"", true},
        {L'w', MSG_WELD_WIDTH, L"", L"", true},
        {L't', MSG_WELD_THICKNESS, L"", L"", true},
        {L'T', MSG_WELD_TEST_METHOD, L"", L"", true},
        {L'E', MSG_WELD_EITHER_SIDE, L"", L"", true},
        {L'L', MSG_WELD_LENGTH, L"", L""},
        {L'P', MSG_WELD_PITCH, L"-", L""},
        {L'N', MSG_WELD_NUMBER, L"(", L")"},
        {L'n', MSG_WELD_NUMBER, L"", L"×"}, // in front of a length
        {L'(', MSG_WELD_SPACING, L"(", L")"},
        {L'g', MSG_WELD_GAP, L"", L""},
        {L'a', MSG_WELD_ANGLE, L"", L"%%d"},
    };
    // The code must be in the table, as a miss isn't caught. All letters in the strings of
    // GetFields are; a new one needs its row here first.
    return *std::ranges::find(kFields, code, &Field::code);
}

std::wstring_view GetFields(Standard standard, uint32_t type, bool isSecond)
{
    // In ANSI, JIS, ISO and DIN, and the rest. The first value is the one that a symbol can't do without.
    struct Row
    {
        WIxSym::SubSymbolType type;
        // One string for each column chosen below; an empty one means that the type has no values
        // there.
        const wchar_t* fields[4];
    };
    // The position of a letter is the place under which a weld keeps the value. Moving letters
    // would therefore show stored values under other names: in "dznL(ga" the length is at 3, in
    // "znL(" at 2. A string can have ten letters at most, as the places of a second weld start at
    // 10; the longest now has seven.
    static constexpr Row kRows[] = {
        {Fillet, {L"zlLP", L"zlLNP", L"zlnL(", L"zlnL("}},
        {Plug, {L"z(daN", L"DdLNPa", L"znL(ga", L"znL("}},
        {Slot, {L"zLPdaN", L"", L"znL(", L"znL("}},
        {Stud, {L"z(N", L"", L"", L""}},
        {Spot, {L"zLN", L"zNP", L"zn(", L"zn("}},
        {SpotInMiddle, {L"zLN", L"", L"zn(", L"zn("}},
        {Seam, {L"zLPN", L"zLNP", L"znL(", L"znL("}},
        {SeamInMiddle, {L"zLPN", L"", L"znL(", L"znL("}},
        {Back, {L"zLP", L"zwLPg", L"znL(", L"znL("}},
        {Surfacing, {L"z", L"zwL", L"z", L"znL("}},
        {EdgeFlange, {L"rhLPt", L"hLNPg", L"znL(ga", L"znL("}},
        {CornerFlange, {L"dhLPt", L"hLNPg", L"", L""}},
        {Square, {L"zLPga", L"LNPg", L"znL(g", L"nL("}},
        {Scarf, {L"dzLPga", L"", L"", L""}},
        {VGroove, {L"dzLPga", L"dLNPga", L"dznL(ga", L"znL("}},
        {Bevel, {L"dzLPga", L"dLNPga", L"dznL(ga", L"znL("}},
        {UGroove, {L"dzLPga", L"dLNPga", L"dznL(ga", L"znL("}},
        {JGroove, {L"dzLPga", L"dLNPga", L"dznL(ga", L"znL("}},
        {FlareV, {L"dzLPga", L"dLNPga", L"", L""}},
        {FlareBevel, {L"dzLPga", L"dLNPga", L"", L""}},
        {OldEdge, {L"", L"", L"znL(", L"znL("}},
        {Fold, {L"", L"", L"znL(", L"znL("}},
        {Inclined, {L"", L"", L"znL(", L"znL("}},
        {SurfaceJoint, {L"", L"", L"znL(", L"znL("}},
        {Stake, {L"", L"", L"znL(", L"znL("}},
        {SteepV, {L"", L"", L"dznL(ga", L"znL("}},
        {SteepBevel, {L"", L"", L"dznL(ga", L"znL("}},
        {BroadV, {L"", L"", L"dznL(ga", L"znL("}},
        {BroadBevel, {L"", L"", L"dznL(ga", L"znL("}},
        {MeltThrough, {L"za", L"", L"za", L"za"}},
        {Test, {L"TEN", L"TLN", L"", L""}},
        {Edge, {L"znL(", L"znL(", L"znL(", L"znL("}},
        {ArcStud, {L"", L"", L"zn", L"zn"}},
        {DeepSeam, {L"", L"", L"dnL(", L"dnL("}},
    };
    // The same whatever weld lies beneath. Places run from 10, and 15 is already the finishing, so
    // five letters are the limit, which "zlLNP" reaches with 10 to 14.
    static constexpr const wchar_t* kOfSecond[] = {L"zlLP", L"zlLNP", L"zdLn(", L"zdLn("};

    // BSI falls into the last column with GOST and GB, although its symbols are those of DIN.
    // VGroove thus has "dznL(ga" in DIN but only "znL(" in BSI.
    const size_t column = standard == ZExStandardData::Ansi                                      ? 0
                          : standard == ZExStandardData::Jis                                     ? 1
                          : standard == ZExStandardData::Iso || standard == ZExStandardData::Din ? 2
                                                                                                 : 3;
    if (isSecond)
        return kOfSecond[column];
    const auto* const found = std::ranges::find(kRows, type, &Row::type);
    // Types without a row, such as ThreeSides and the backings, simply have no values.
    return found == std::end(kRows) ? L"" : found->fields[column];
}

bool NamesFilletSize(Standard standard)
{
    // Another grouping again: GOST isn't in it although it shares the symbols of ISO.
    return standard == ZExStandardData::Iso || standard == ZExStandardData::Din || standard == ZExStandardData::Bsi;
}

bool HasContour(Standard standard, uint32_t type, bool isArrowSide)
{
    // In ANSI these three can have a contour on either side, elsewhere on the arrow side only.
    if (type == RemovableBacking || type == PermanentBacking || type == Insert)
        return isArrowSide || standard == ZExStandardData::Ansi;
    // Whether the standard offers the type at all isn't asked here; that is up to GetSymbols.
    return type != None && type != ThreeSides && type != Test;
}

bool CanBeBrazed(Standard standard, uint32_t type)
{
    // A range of numbers, so the order in SubSymbolType decides: a type put between these two can
    // be brazed as well.
    return standard == ZExStandardData::Ansi && type >= EdgeFlange && type <= FlareBevel;
}

bool AdmitsSecondFillet(Standard standard, uint32_t type)
{
    const bool isShort = standard == ZExStandardData::Ansi || standard == ZExStandardData::Jis;
    // The first three admit it in every standard. CornerFlange and FlareBevel are listed by ANSI
    // and JIS only, so the rule for them is limited to those two.
    return type == Square || type == Bevel || type == JGroove ||
           (isShort && (type == CornerFlange || type == FlareBevel));
}

bool IsReferenceSymbol(uint32_t type)
{
    // Two entries are bare numbers, so they won't follow if SubSymbolType is renumbered. The order
    // has no meaning, since the list is only searched for a match.
    static constexpr uint32_t kTypes[] = {SpotInMiddle, Seam, SeamInMiddle, EdgeFlange, CornerFlange,
                                          Square,       Test, 52,           56};
    return std::ranges::count(kTypes, type) > 0;
}

} // namespace ZExWeldCatalog
