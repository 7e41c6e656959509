/*
 * Decides which values stand beside a weld symbol, in what order and under what name, for each
 * drawing standard. One table ties a letter to the controls of both sides, a value and a tip; the
 * other gives each symbol a string of such letters per standard. GetLayout splits a string of the
 * second table, whose letters mean fields of the first, so a letter added to one needs its
 * counterpart in the other unless it is a mere sign. Layouts and tips are worked out anew at each
 * call from the side's type, its brazing and the standard.
 */
#include "Command/Weld/Feature/WeldSide.h"

#include "Command/Weld/Feature/Resources.h"
#include "Command/Weld/Resources.h"
#include "Ze/Weld/Resources.h"

// --- Fields ----------------------------------------------------------------------------------------------------------

namespace {
using Side = QVxWeldData::Side;

// Several fields share one value: l, r, d, e and f all show SmallLeg. No layout below names two
// fields of the same value, and a new one should not either, or two controls would edit one text.
// A code is unique only within the main fields or within the secondary ones; d and S occur in
// both. The digits 1 to 5 are codes as well, not text.
constexpr QVxWeldSide::Field kFields[] = {
    {QVxWeldSide::kPrefix, IDC_WELDING_ARROW_PREFIX, IDC_WELDING_OTHER_PREFIX, Side::Prefix, MSG_WELD_PREFIX_TIP},
    {L'l', IDC_WELDING_ARROW_SMALL_LEG, IDC_WELDING_OTHER_SMALL_LEG, Side::SmallLeg, MSG_WELD_SMALL_LEG},
    {L'r', IDC_WELDING_ARROW_ROOT, IDC_WELDING_OTHER_ROOT, Side::SmallLeg, MSG_WELD_ROOT},
    {L'd', IDC_WELDING_ARROW_DEPTH_1, IDC_WELDING_OTHER_DEPTH_1, Side::SmallLeg, MSG_WELD_DEPTH},
    {L'e', IDC_WELDING_ARROW_DEPTH_2, IDC_WELDING_OTHER_DEPTH_2, Side::SmallLeg, MSG_WELD_DEPTH},
    {L'f', IDC_WELDING_ARROW_DEPTH_3, IDC_WELDING_OTHER_DEPTH_3, Side::SmallLeg, MSG_WELD_DEPTH},
    {L'D', IDC_WELDING_ARROW_DIAMETER, IDC_WELDING_OTHER_DIAMETER, Side::Thickness, MSG_WELD_DIAMETER},
    {L'S', IDC_WELDING_ARROW_SIZE, IDC_WELDING_OTHER_SIZE, Side::Size, MSG_WELD_SIZE},
    {L'H', IDC_WELDING_ARROW_HEIGHT, IDC_WELDING_OTHER_HEIGHT, Side::Size, MSG_WELD_HEIGHT},
    {L'T', IDC_WELDING_ARROW_TEST, IDC_WELDING_OTHER_TEST, Side::Size, MSG_WELD_TEST_METHOD},
    {L'L', IDC_WELDING_ARROW_LENGTH_1, IDC_WELDING_OTHER_LENGTH_1, Side::Length, MSG_WELD_LENGTH},
    {L'M', IDC_WELDING_ARROW_LENGTH_2, IDC_WELDING_OTHER_LENGTH_2, Side::Length, MSG_WELD_LENGTH},
    {L'a', IDC_WELDING_ARROW_SPACING_1, IDC_WELDING_OTHER_SPACING_1, Side::Spacing, MSG_WELD_SPACING},
    {L'b', IDC_WELDING_ARROW_SPACING_2, IDC_WELDING_OTHER_SPACING_2, Side::Spacing, MSG_WELD_SPACING},
    {L'c', IDC_WELDING_ARROW_SPACING_3, IDC_WELDING_OTHER_SPACING_3, Side::Spacing, MSG_WELD_SPACING},
    {L'E', IDC_WELDING_ARROW_EITHER_SIDE, IDC_WELDING_OTHER_EITHER_SIDE, Side::Thickness, MSG_WELD_EITHER_SIDE},
    {L'1', IDC_WELDING_ARROW_NUMBER_1, IDC_WELDING_OTHER_NUMBER_1, Side::Number, MSG_WELD_NUMBER},
    {L'2', IDC_WELDING_ARROW_NUMBER_2, IDC_WELDING_OTHER_NUMBER_2, Side::Number, MSG_WELD_NUMBER},
    {L'3', IDC_WELDING_ARROW_NUMBER_3, IDC_WELDING_OTHER_NUMBER_3, Side::Number, MSG_WELD_NUMBER},
    {L'4', IDC_WELDING_ARROW_NUMBER_4, IDC_WELDING_OTHER_NUMBER_4, Side::Number, MSG_WELD_NUMBER},
    {L'5', IDC_WELDING_ARROW_NUMBER_5, IDC_WELDING_OTHER_NUMBER_5, Side::Number, MSG_WELD_NUMBER},
    {L'W', IDC_WELDING_ARROW_WIDTH, IDC_WELDING_OTHER_WIDTH, Side::Thickness, MSG_WELD_WIDTH},
    {L'P', IDC_WELDING_ARROW_PITCH_1, IDC_WELDING_OTHER_PITCH_1, Side::Pitch, MSG_WELD_PITCH},
    {L'Q', IDC_WELDING_ARROW_PITCH_2, IDC_WELDING_OTHER_PITCH_2, Side::Pitch, MSG_WELD_PITCH},
    {L't', IDC_WELDING_ARROW_THICKNESS, IDC_WELDING_OTHER_THICKNESS, Side::Thickness, MSG_WELD_THICKNESS},
    {L'G', IDC_WELDING_ARROW_GAP, IDC_WELDING_OTHER_GAP, Side::Gap, MSG_WELD_GAP},
    {L'A', IDC_WELDING_ARROW_ANGLE_1, IDC_WELDING_OTHER_ANGLE_1, Side::Angle, MSG_WELD_ANGLE},
    {L'B', IDC_WELDING_ARROW_ANGLE_2, IDC_WELDING_OTHER_ANGLE_2, Side::Angle, MSG_WELD_ANGLE},

    {L'l', IDC_WELDING_ARROW_SECONDARY_SMALL_LEG, IDC_WELDING_OTHER_SECONDARY_SMALL_LEG, Side::SecondarySmallLeg,
     MSG_WELD_SMALL_LEG},
    {L'd', IDC_WELDING_ARROW_SECONDARY_DEPTH, IDC_WELDING_OTHER_SECONDARY_DEPTH, Side::SecondarySmallLeg,
     MSG_WELD_DEPTH},
    {L'S', IDC_WELDING_ARROW_SECONDARY_SIZE, IDC_WELDING_OTHER_SECONDARY_SIZE, Side::SecondarySize, MSG_WELD_SIZE},
    {L'L', IDC_WELDING_ARROW_SECONDARY_LENGTH_1, IDC_WELDING_OTHER_SECONDARY_LENGTH_1, Side::SecondaryLength,
     MSG_WELD_LENGTH},
    {L'M', IDC_WELDING_ARROW_SECONDARY_LENGTH_2, IDC_WELDING_OTHER_SECONDARY_LENGTH_2, Side::SecondaryLength,
     MSG_WELD_LENGTH},
    {L'1', IDC_WELDING_ARROW_SECONDARY_NUMBER_1, IDC_WELDING_OTHER_SECONDARY_NUMBER_1, Side::SecondaryNumber,
     MSG_WELD_NUMBER},
    {L'2', IDC_WELDING_ARROW_SECONDARY_NUMBER_2, IDC_WELDING_OTHER_SECONDARY_NUMBER_2, Side::SecondaryNumber,
     MSG_WELD_NUMBER},
    {L'P', IDC_WELDING_ARROW_SECONDARY_PITCH_1, IDC_WELDING_OTHER_SECONDARY_PITCH_1, Side::SecondaryPitch,
     MSG_WELD_PITCH},
    {L'Q', IDC_WELDING_ARROW_SECONDARY_PITCH_2, IDC_WELDING_OTHER_SECONDARY_PITCH_2, Side::SecondaryPitch,
     MSG_WELD_PITCH},
    {L'a', IDC_WELDING_ARROW_SECONDARY_SPACING, IDC_WELDING_OTHER_SECONDARY_SPACING, Side::SecondarySpacing,
     MSG_WELD_SPACING},
};
} // namespace

std::span<const QVxWeldSide::Field> QVxWeldSide::GetFields()
{
    return kFields;
}

// Either side's control leads to the same field, so the caller has to find out the side by itself.
// Null for a control that is no field.
const QVxWeldSide::Field* QVxWeldSide::FindField(UINT id)
{
    const auto found =
        std::ranges::find_if(kFields, [id](const Field& each) { return each.arrow == id || each.other == id; });
    return found == std::end(kFields) ? nullptr : found;
}

// --- What stands beside which symbol ---------------------------------------------------------------------------------

namespace {
using enum WIxSym::SubSymbolType;

// Besides the codes of fields and the signs between them: K is the contour, Z brazing, Y a fillet on top.
constexpr const wchar_t *kNothing = L"", *kShort = L"S1xM(c)K", *kGroove = L"d(S)L-PGB°KZ",
                        *kJisGroove = L"eL(2)-QGB°K", *kIsoGroove = L"dS1xM(c)GB°K";

// S1xM(c)K reads: size, first number, the sign x, second length, third spacing in brackets, and a
// contour. An empty string leaves the values empty and all flags of the layout off.
struct SymbolLayout
{
    WIxSym::SubSymbolType type;
    const wchar_t *ansi, *jis, *iso; // ISO and DIN
    const wchar_t* rest;             // the other standards, and old symbols of ISO and DIN when these had less then
    bool hadLess = false;
};
// One row per type, as the search stops at the first match. Only the ansi column has a Z, so a
// side marked as brazed gets no extra field under another standard.
constexpr SymbolLayout kLayouts[] = {
    {Fillet, L"lxSL-PK", L"lxSL(2)-QK", L"lxS1xM(c)K", L"lxS1xM(c)K"},
    {Plug, L"SafA°(5)K", L"D(e)xL(2)-QA°K", L"S1xM(c)GB°K", kShort},
    {Slot, L"SL-PfA°(5)K", kNothing, kShort, kShort},
    {Stud, L"Sa(4)K", kNothing, kNothing, kNothing},
    {Spot, L"SL(4)K", L"S(1)-PK", L"S1(b)K", L"S1(b)K"},
    {SpotInMiddle, L"SL(4)K", kNothing, L"S1(b)K", L"S1(b)K"},
    {Seam, L"SL-P(4)K", L"SL(2)-QK", kShort, kShort},
    {SeamInMiddle, L"SL-P(4)K", kNothing, kShort, kShort},
    {Back, L"SL-PK", L"SWxM-QGK", kShort, kShort},
    {Surfacing, L"SK", L"SWxMK", L"SK", kShort, true},
    {EdgeFlange, L"r+HL-PtKZ", L"HL(2)-QGK", L"S1xM(c)GB°K", kShort, true},
    {CornerFlange, L"d+HL-PtKZY", L"HL(2)-QGKY", kNothing, kNothing},
    {Square, L"(S)L-PGB°KZY", L"L(2)-QGKY", L"S1xM(c)GKY", L"1xM(c)KY", true},
    {Scarf, kGroove, kNothing, kNothing, kNothing},
    {VGroove, kGroove, kJisGroove, kIsoGroove, kShort, true},
    {Bevel, L"d(S)L-PGB°KZY", L"eL(2)-QGB°KY", L"dS1xM(c)GB°KY", L"S1xM(c)KY", true},
    {UGroove, kGroove, kJisGroove, kIsoGroove, kShort, true},
    {JGroove, L"d(S)L-PGB°KZY", L"eL(2)-QGB°KY", L"dS1xM(c)GB°KY", L"S1xM(c)KY", true},
    {FlareV, kGroove, kJisGroove, kNothing, kNothing},
    {FlareBevel, L"d(S)L-PGB°KZY", L"eL(2)-QGB°KY", kNothing, kNothing},
    {OldEdge, kNothing, kNothing, kShort, kShort},
    {Fold, kNothing, kNothing, kShort, kShort},
    {Inclined, kNothing, kNothing, kShort, kShort},
    {SurfaceJoint, kNothing, kNothing, kShort, kShort},
    {Stake, kNothing, kNothing, kShort, kShort},
    {SteepV, kNothing, kNothing, kIsoGroove, kShort, true},
    {SteepBevel, kNothing, kNothing, kIsoGroove, kShort, true},
    {BroadV, kNothing, kNothing, kIsoGroove, kShort, true},
    {BroadBevel, kNothing, kNothing, kIsoGroove, kShort, true},
    {RemovableBacking, L"K", kNothing, L"K", L"K"},
    {PermanentBacking, L"K", kNothing, L"K", L"K"},
    {Insert, L"K", kNothing, L"K", L"K"},
    {MeltThrough, L"SA°K", kNothing, L"SA°K", L"SA°K"},
    {Test, L"TE3", L"TL(2)", kNothing, kNothing},
    {Edge, kShort, kShort, kShort, kShort},
    {ArcStud, kNothing, kNothing, L"S1K", L"S1K"},
    {DeepSeam, kNothing, kNothing, L"d1xM(c)K", L"d1xM(c)K"},
};

// Picks by type first, then by standard, side and version. The side counts only for backings and
// inserts outside ANSI and JIS, the version only for ISO and DIN. The result must never be null,
// because GetLayout walks it to its end without a check.
const wchar_t* FindLayout(QVxWeldData::StandardType standard, WIxSym::SubSymbolType type, bool isArrow, int version)
{
    using Standards = ZExStandardData;
    const auto found = std::ranges::find(kLayouts, type, &SymbolLayout::type);
    if (found == std::end(kLayouts))
        return kNothing;
    // ANSI and JIS leave with their own columns before the exceptions below, so an ANSI backing
    // has its contour on either side.
    if (standard == Standards::Ansi)
        return found->ansi;
    if (standard == Standards::Jis)
        return found->jis;
    const bool isIso = standard == Standards::Iso || standard == Standards::Din;
    if ((type == RemovableBacking || type == PermanentBacking || type == Insert) && !isArrow)
        return kNothing;
    // The iso column of this row serves DIN alone; ISO has to be stopped here, or it would get the
    // same values.
    if (type == MeltThrough && standard != Standards::Din && standard != Standards::Bsi)
        return kNothing;
    // Without this, GB would take the values of the rest column.
    if ((type == ArcStud || type == DeepSeam) && standard == Standards::Gb)
        return kNothing;
    constexpr int kFirstWithMore = 4;
    // An ISO V groove of version 3 has hadLess set and falls back to S1xM(c)K; from version 4 on
    // it gets dS1xM(c)GB°K. An ISO fillet takes the iso column in any version.
    return isIso && (version >= kFirstWithMore || !found->hadLess) ? found->iso : found->rest;
}
} // namespace

// K, Z and Y become flags and everything else goes into the values in its order, so these three
// letters cannot serve as codes of fields. The ANSI bevel d(S)L-PGB°KZY gives the values
// d(S)L-PGB° and all three flags.
QVxWeldSide::Layout QVxWeldSide::GetLayout(int version) const
{
    Layout layout;
    for (const wchar_t* code = FindLayout(m_data.GetStandardType(), GetType(), m_isArrow, version); *code; ++code)
        if (*code == L'K')
            layout.hasContour = true;
        else if (*code == L'Z')
            layout.canBeBrazed = true;
        else if (*code == L'Y')
            layout.admitsSecondary = true;
        else
            layout.values += *code;
    // A brazed symbol gets the field G even if it has none of its own: the ANSI edge flange gives
    // r+HL-Pt, and r+HL-PtG once brazed. Grooves have it already and must not get it twice.
    if (layout.canBeBrazed && IsBrazed() && layout.values.find(L'G') == std::wstring::npos)
        layout.values += L'G';
    return layout;
}

// The codes mean the secondary fields here, so l is SecondarySmallLeg and not SmallLeg. Neither
// type nor version plays a part, and no flags are hidden in the string.
std::wstring QVxWeldSide::GetSecondaryLayout() const
{
    const QVxWeldData::StandardType standard = m_data.GetStandardType();
    return standard == ZExStandardData::Ansi  ? L"lxSL-P"
           : standard == ZExStandardData::Jis ? L"lxSL(2)-Q"
                                              : L"dxS2xL(a)";
}

// The type is an argument, so a symbol can be asked about before the side has it. JIS counts the
// plain spot and seam, the other standards those in the middle.
bool QVxWeldSide::IsSingleSided(QVxWeldData::StandardType standard, uint32_t type)
{
    if (standard == ZExStandardData::Jis)
        return type == Spot || type == Seam || type == Test;
    return type == SpotInMiddle || type == SeamInMiddle || type == Test;
}

// Falls back to the tip of the table where symbol and standard call for no other name. Within a
// case the first rule that fits wins. The version is not asked, so ISO and DIN use the same names
// for old and new symbols.
uint32_t QVxWeldSide::GetTip(const Field& field) const
{
    const WIxSym::SubSymbolType type = GetType();
    const QVxWeldData::StandardType standard = m_data.GetStandardType();
    const bool isIso = standard == ZExStandardData::Iso || standard == ZExStandardData::Din,
               isAnsi = standard == ZExStandardData::Ansi;
    // These are ranges of enumerators: moving a type into or out of them changes what counts as a
    // groove.
    const bool isGroove = (type >= VGroove && type <= JGroove) || (type >= SteepV && type <= BroadBevel);
    // Relies on the secondary values coming after all main ones in the enum. They must leave here,
    // since the type is that of the main symbol: the secondary d of an ISO groove would otherwise
    // be called its preparation.
    if (field.value >= Side::SecondarySmallLeg)
        return field.tip;
    switch (field.code) {
    case L'S':
        // Edge and arc stud have a nominal size in every standard, a fillet only in ISO and DIN.
        if (type == Edge || type == ArcStud || (isIso && type == Fillet))
            return MSG_WELDING_NOMINAL_SIZE;
        if (isIso && (isGroove || type == Square))
            return MSG_WELDING_PENETRATION;
        if (isIso && type == Surfacing)
            return MSG_WELD_THICKNESS;
        if (!isAnsi && (type == Spot || type == SpotInMiddle))
            return MSG_WELD_DIAMETER;
        return (isIso && type == Plug) || (!isAnsi && (type == Seam || type == SeamInMiddle)) ? MSG_WELD_WIDTH
                                                                                              : field.tip;
    case L'l':
        return isIso && type == Fillet ? MSG_WELDING_PENETRATION : field.tip;
    case L'd':
        return type == DeepSeam ? MSG_WELDING_PENETRATION : isIso && isGroove ? MSG_WELDING_PREPARATION : field.tip;
    case L'G':
        if (isIso && type == Plug)
            return MSG_WELDING_FILLING_DEPTH;
        if ((isIso && (isGroove || type == EdgeFlange || type == Square)) ||
            (standard == ZExStandardData::Jis && type == Back))
            return MSG_WELDING_ROOT_GAP;
        // Under ANSI a brazed side renames G, whether GetLayout added it or the symbol had it
        // anyway.
        return isAnsi && IsBrazed() ? MSG_WELD_BRAZING : field.tip;
    case L'B':
        if (isIso && type == Plug)
            return MSG_WELDING_COUNTERSINK_ANGLE;
        return isIso && (isGroove || type == EdgeFlange) ? MSG_WELDING_GROOVE_ANGLE : field.tip;
    default:
        return field.tip;
    }
}
