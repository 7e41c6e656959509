#include "Command/Weld/Feature/WeldSide.h"

#include "Command/Weld/Feature/Resources.h"
#include "Command/Weld/Resources.h"
#include "Ze/Weld/Resources.h"

// --- Values ----------------------------------------------------------------------------------------------------------

namespace {
using Side = QVxWeldSide;

struct ValueAccess
{
    CString (QVxWeldData::*getArrow)() const;
    CString (QVxWeldData::*getOther)() const;
    void (QVxWeldData::*setArrow)(const CString&);
    void (QVxWeldData::*setOther)(const CString&);
};
#define ACCESS(name)                                                                                                   \
    {                                                                                                                  \
        &QVxWeldData::GetArrow##name, &QVxWeldData::GetOther##name, &QVxWeldData::SetArrow##name,                      \
            &QVxWeldData::SetOther##name                                                                               \
    }
constexpr ValueAccess kValueAccess[] = {
    ACCESS(Prefix),
    ACCESS(SmallLegValue),
    ACCESS(SizeValue),
    ACCESS(LengthValue),
    ACCESS(PitchValue),
    ACCESS(SpacingValue),
    ACCESS(NumberValue),
    ACCESS(ThicknessValue),
    ACCESS(AngleValue),
    ACCESS(GapValue),
    ACCESS(SecondarySmallLegValue),
    ACCESS(SecondarySizeValue),
    ACCESS(SecondaryLengthValue),
    ACCESS(SecondaryPitchValue),
    ACCESS(SecondarySpacingValue),
    ACCESS(SecondaryNumberValue),
};
#undef ACCESS

constexpr Side::Field kFields[] = {
    {Side::kPrefix, 4317, 4517, Side::Prefix, MSG_WELD_PREFIX_TIP},
    {L'l', 4340, 4538, Side::SmallLeg, MSG_WELD_SMALL_LEG},
    {L'r', 4321, 4521, Side::SmallLeg, MSG_WELD_ROOT},
    {L'd', 4293, 4493, Side::SmallLeg, MSG_WELD_DEPTH},
    {L'e', 4294, 4494, Side::SmallLeg, MSG_WELD_DEPTH},
    {L'f', 4295, 4495, Side::SmallLeg, MSG_WELD_DEPTH},
    {L'D', 4296, 4496, Side::Thickness, MSG_WELD_DIAMETER},
    {L'S', 4339, 4537, Side::Size, MSG_WELD_SIZE},
    {L'H', 4305, 4505, Side::Size, MSG_WELD_HEIGHT},
    {L'T', 4347, 4545, Side::Size, MSG_WELD_TEST_METHOD},
    {L'L', 4307, 4507, Side::Length, MSG_WELD_LENGTH},
    {L'M', 4308, 4508, Side::Length, MSG_WELD_LENGTH},
    {L'a', 4341, 4539, Side::Spacing, MSG_WELD_SPACING},
    {L'b', 4342, 4540, Side::Spacing, MSG_WELD_SPACING},
    {L'c', 4343, 4541, Side::Spacing, MSG_WELD_SPACING},
    {L'E', 4297, 4497, Side::Thickness, MSG_WELD_EITHER_SIDE},
    {L'1', 4310, 4510, Side::Number, MSG_WELD_NUMBER},
    {L'2', 4311, 4511, Side::Number, MSG_WELD_NUMBER},
    {L'3', 4312, 4512, Side::Number, MSG_WELD_NUMBER},
    {L'4', 4313, 4513, Side::Number, MSG_WELD_NUMBER},
    {L'5', 4314, 4514, Side::Number, MSG_WELD_NUMBER},
    {L'W', 4349, 4547, Side::Thickness, MSG_WELD_WIDTH},
    {L'P', 4315, 4515, Side::Pitch, MSG_WELD_PITCH},
    {L'Q', 4316, 4516, Side::Pitch, MSG_WELD_PITCH},
    {L't', 4348, 4546, Side::Thickness, MSG_WELD_THICKNESS},
    {L'G', 4304, 4504, Side::Gap, MSG_WELD_GAP},
    {L'A', 4288, 4488, Side::Angle, MSG_WELD_ANGLE},
    {L'B', 4289, 4489, Side::Angle, MSG_WELD_ANGLE},

    {L'l', 4334, 4532, Side::SecondarySmallLeg, MSG_WELD_SMALL_LEG},
    {L'd', 4324, 4523, Side::SecondarySmallLeg, MSG_WELD_DEPTH},
    {L'S', 4333, 4531, Side::SecondarySize, MSG_WELD_SIZE},
    {L'L', 4325, 4524, Side::SecondaryLength, MSG_WELD_LENGTH},
    {L'M', 4326, 4525, Side::SecondaryLength, MSG_WELD_LENGTH},
    {L'1', 4329, 4527, Side::SecondaryNumber, MSG_WELD_NUMBER},
    {L'2', 4330, 4528, Side::SecondaryNumber, MSG_WELD_NUMBER},
    {L'P', 4331, 4529, Side::SecondaryPitch, MSG_WELD_PITCH},
    {L'Q', 4332, 4530, Side::SecondaryPitch, MSG_WELD_PITCH},
    {L'a', 4335, 4533, Side::SecondarySpacing, MSG_WELD_SPACING},
};
} // namespace

std::span<const QVxWeldSide::Field> QVxWeldSide::GetFields()
{
    return kFields;
}

const QVxWeldSide::Field* QVxWeldSide::FindField(UINT id)
{
    const auto found =
        std::ranges::find_if(kFields, [id](const Field& each) { return each.arrow == id || each.other == id; });
    return found == std::end(kFields) ? nullptr : found;
}

CString QVxWeldSide::GetValue(EValue value) const
{
    return Get(kValueAccess[value].getArrow, kValueAccess[value].getOther);
}

void QVxWeldSide::SetValue(EValue value, const CString& text)
{
    Set(kValueAccess[value].setArrow, kValueAccess[value].setOther, text);
}

// --- What stands beside which symbol ---------------------------------------------------------------------------------

namespace {
using enum WIxSym::SubSymbolType;

// Besides the codes of fields and the signs between them: K is the contour, Z brazing, Y a fillet on top.
constexpr const wchar_t *kNothing = L"", *kShort = L"S1xM(c)K", *kGroove = L"d(S)L-PGB°KZ",
                        *kJisGroove = L"eL(2)-QGB°K", *kIsoGroove = L"dS1xM(c)GB°K";

struct SymbolLayout
{
    WIxSym::SubSymbolType type;
    const wchar_t *ansi, *jis, *iso; // ISO and DIN
    const wchar_t* rest;             // the other standards, and old symbols of ISO and DIN when these had less then
    bool hadLess = false;
};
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

const wchar_t* FindLayout(QVxWeldData::StandardType standard, WIxSym::SubSymbolType type, bool isArrow, int version)
{
    using Standards = ZExStandardData;
    const auto found = std::ranges::find(kLayouts, type, &SymbolLayout::type);
    if (found == std::end(kLayouts))
        return kNothing;
    if (standard == Standards::Ansi)
        return found->ansi;
    if (standard == Standards::Jis)
        return found->jis;
    const bool isIso = standard == Standards::Iso || standard == Standards::Din;
    if ((type == RemovableBacking || type == PermanentBacking || type == Insert) && !isArrow)
        return kNothing;
    if (type == MeltThrough && standard != Standards::Din && standard != Standards::Bsi)
        return kNothing;
    if ((type == ArcStud || type == DeepSeam) && standard == Standards::Gb)
        return kNothing;
    constexpr int kFirstWithMore = 4;
    return isIso && (version >= kFirstWithMore || !found->hadLess) ? found->iso : found->rest;
}
} // namespace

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
    if (layout.canBeBrazed && IsBrazed() && layout.values.find(L'G') == std::wstring::npos)
        layout.values += L'G';
    return layout;
}

std::wstring QVxWeldSide::GetSecondaryLayout() const
{
    const QVxWeldData::StandardType standard = m_data.GetStandardType();
    return standard == ZExStandardData::Ansi  ? L"lxSL-P"
           : standard == ZExStandardData::Jis ? L"lxSL(2)-Q"
                                              : L"dxS2xL(a)";
}

bool QVxWeldSide::IsSingleSided(QVxWeldData::StandardType standard, uint32_t type)
{
    if (standard == ZExStandardData::Jis)
        return type == Spot || type == Seam || type == Test;
    return type == SpotInMiddle || type == SeamInMiddle || type == Test;
}

uint32_t QVxWeldSide::GetTip(const Field& field) const
{
    const WIxSym::SubSymbolType type = GetType();
    const QVxWeldData::StandardType standard = m_data.GetStandardType();
    const bool isIso = standard == ZExStandardData::Iso || standard == ZExStandardData::Din,
               isAnsi = standard == ZExStandardData::Ansi;
    const bool isGroove = (type >= VGroove && type <= JGroove) || (type >= SteepV && type <= BroadBevel);
    if (field.value >= SecondarySmallLeg)
        return field.tip;
    switch (field.code) {
    case L'S':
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
        return isAnsi && IsBrazed() ? MSG_WELD_BRAZING : field.tip;
    case L'B':
        if (isIso && type == Plug)
            return MSG_WELDING_COUNTERSINK_ANGLE;
        return isIso && (isGroove || type == EdgeFlange) ? MSG_WELDING_GROOVE_ANGLE : field.tip;
    default:
        return field.tip;
    }
}
