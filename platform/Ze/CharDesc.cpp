/*
 * Gives the text that stands for a symbol and the group it belongs to. The texts come from a table
 * that is searched by type, while the groups follow from a list of modifiers and from the position
 * of the type among the enumerators. A new symbol therefore needs a row in the table, and its
 * place in ECharType has an effect on its group.
 */
#include "Ze/CharDesc.h"

#include <algorithm>

// Rows are found by their type, so their order is free and differs from that of the enumeration.
// Each enumerator has one row. Some texts have several characters, so callers can't count on a
// length of one.
static constexpr struct
{
    WIxCharDesc::ECharType type;
    const wchar_t* text;
} kTexts[] = {
    {WIxCharDesc::Degree, L"\xB0"},
    {WIxCharDesc::Diameter, L"\xD8"},
    {WIxCharDesc::Square, L"\x25A1"},
    {WIxCharDesc::Between, L"\x2194"},
    {WIxCharDesc::PlusMinus, L"\xB1"},
    {WIxCharDesc::CenterLine, L"\x2104"},
    {WIxCharDesc::LessOrEqual, L"\x2264"},
    {WIxCharDesc::GreaterOrEqual, L"\x2265"},
    {WIxCharDesc::Times, L"\xD7"},
    {WIxCharDesc::DimensionOrigin, L"\x2331"},
    {WIxCharDesc::Micro, L"\xB5"},
    {WIxCharDesc::ArcLength, L"\x2322"},
    {WIxCharDesc::Slope, L"\x2333"},
    {WIxCharDesc::Counterbore, L"\x2334"},
    {WIxCharDesc::Countersink, L"\x2335"},
    {WIxCharDesc::Depth, L"\x21A7"},
    {WIxCharDesc::Angularity, L"\x2220"},
    {WIxCharDesc::ConicalTaper, L"\x2332"},
    {WIxCharDesc::FreeState, L"\x24BB"},
    {WIxCharDesc::ProjectedZone, L"\x24C5"},
    {WIxCharDesc::MaximumMaterial, L"\x24C2"},
    {WIxCharDesc::TangentPlane, L"\x24C9"},
    {WIxCharDesc::Circularity, L"\x25CB"},
    {WIxCharDesc::CircularRunout, L"\x2197"},
    {WIxCharDesc::TotalRunout, L"\x2330"},
    {WIxCharDesc::Straightness, L"\x23E4"},
    {WIxCharDesc::Symmetry, L"\x232F"},
    {WIxCharDesc::RegardlessOfSize, L"\x24C8"},
    {WIxCharDesc::SurfaceProfile, L"\x2313"},
    {WIxCharDesc::LineProfile, L"\x2312"},
    {WIxCharDesc::Parallelism, L"\x2225"},
    {WIxCharDesc::Cylindricity, L"\x232D"},
    {WIxCharDesc::Concentricity, L"\x25CE"},
    {WIxCharDesc::Position, L"\x2316"},
    {WIxCharDesc::Perpendicularity, L"\x27C2"},
    {WIxCharDesc::Flatness, L"\x23E5"},
    {WIxCharDesc::LeastMaterial, L"\x24C1"},
    {WIxCharDesc::Translation, L"\x25B7"},
    {WIxCharDesc::UnequallyDisposed, L"\x24CA"},
    {WIxCharDesc::Independency, L"\x24BE"},
    {WIxCharDesc::Reciprocity, L"\x24C7"},
    {WIxCharDesc::Envelope, L"\x24BA"},
    {WIxCharDesc::MedianFeature, L"\x24B6"},
    {WIxCharDesc::MinimaxFeature, L"\x24B8"},
    {WIxCharDesc::LeastSquaresFeature, L"\x24BC"},
    {WIxCharDesc::CircumscribedFeature, L"\x24C3"},
    {WIxCharDesc::InscribedFeature, L"\x24CD"},
    {WIxCharDesc::Alpha, L"\x3B1"},
    {WIxCharDesc::Beta, L"\x3B2"},
    {WIxCharDesc::Lambda, L"\x3BB"},
    {WIxCharDesc::Pi, L"\x3C0"},
    {WIxCharDesc::Delta, L"\x394"},
    {WIxCharDesc::Sigma, L"\x3A3"},
    {WIxCharDesc::Omega, L"\x3A9"},
    {WIxCharDesc::Infinity, L"\x221E"},
    // Without a character of their own
    {WIxCharDesc::AllAround, L"⌮"},
    {WIxCharDesc::AllOver, L"ALL OVER"},
    {WIxCharDesc::StatisticalTolerance, L"⟨ST⟩"},
    {WIxCharDesc::Spotface, L"SF"},
    {WIxCharDesc::ContinuousFeature, L"⟩CF⟨"},
    {WIxCharDesc::IntersectionPlane, L"◁∥"},
    {WIxCharDesc::CollectionPlane, L"○∥"},
    {WIxCharDesc::DirectionFeature, L"←∥"},
    {WIxCharDesc::OrientationPlane, L"◁∥▷"},
    {WIxCharDesc::FilledCircularRunout, L"⬈"},
    {WIxCharDesc::FilledTotalRunout, L"⬈⬈"},
    {WIxCharDesc::ControlledRadius, L"CR"},
    {WIxCharDesc::SphericalDiameter, L"SØ"},
    {WIxCharDesc::CombinedZone, L"CZ"},
    {WIxCharDesc::SeparateZones, L"SZ"},
    {WIxCharDesc::OffsetZone, L"UZ"},
    {WIxCharDesc::LinearOffsetZone, L"OZ"},
    {WIxCharDesc::AngularOffsetZone, L"VA"},
    {WIxCharDesc::UnitedFeature, L"UF"},
    {WIxCharDesc::Simultaneous, L"SIM"},
    {WIxCharDesc::CommonTolerance, L"CT"},
    {WIxCharDesc::MinorDiameter, L"LD"},
    {WIxCharDesc::MajorDiameter, L"MD"},
    {WIxCharDesc::PitchDiameter, L"PD"},
    {WIxCharDesc::AnyCrossSection, L"ACS"},
    {WIxCharDesc::AnyLongitudinalSection, L"ALS"},
    {WIxCharDesc::SpecificCrossSection, L"SCS"},
    {WIxCharDesc::TwoPointSize, L"LP"},
    {WIxCharDesc::SphericalSize, L"LS"},
    {WIxCharDesc::LeastSquaresSize, L"GG"},
    {WIxCharDesc::InscribedSize, L"GX"},
    {WIxCharDesc::CircumscribedSize, L"GN"},
    {WIxCharDesc::CircumferenceDiameter, L"CC"},
    {WIxCharDesc::AreaDiameter, L"CA"},
    {WIxCharDesc::VolumeDiameter, L"CV"},
    {WIxCharDesc::MaximumRankSize, L"SX"},
    {WIxCharDesc::MinimumRankSize, L"SN"},
    {WIxCharDesc::AverageSize, L"SA"},
    {WIxCharDesc::MedianSize, L"SM"},
    {WIxCharDesc::MidRangeSize, L"SD"},
    {WIxCharDesc::SizeRange, L"SR"},
};

std::wstring WIxCharDesc::GetText(ECharType type)
{
    // A linear search through the table. The type must be one of the enumerators: the number 7,
    // for example, is not one and has no row.
    return std::ranges::find(kTexts, type, [](const auto& each) { return each.type; })->text;
}

WIxCharDesc::EGroupType WIxCharDesc::GetGroup(ECharType type)
{
    // The modifiers must be picked out first. Several of them, such as FreeState, MaximumMaterial
    // and LeastMaterial, have numbers within the range that the default branch takes for
    // tolerances.
    switch (type) {
    case AllAround:
    case AllOver:
    case Between:
    case StatisticalTolerance:
    case DimensionOrigin:
    case FreeState:
    case ProjectedZone:
    case MaximumMaterial:
    case ContinuousFeature:
    case TangentPlane:
    case RegardlessOfSize:
    case LeastMaterial:
    case Translation:
    case UnequallyDisposed:
    case Independency:
    case Reciprocity:
        return Modifiers;
    default:
        // Compares by number: Angularity is 21 and OrientationPlane 50, so Position with 41 is a
        // tolerance, while Depth with 20 and CombinedZone with 51 are Further. ConicalTaper,
        // Spotface and ControlledRadius lie within the range but are no tolerances, so they are
        // excluded by name. An enumerator inserted between the two bounds becomes a tolerance
        // unless it is excluded here or listed above.
        return type >= Angularity && type <= OrientationPlane && type != ConicalTaper && type != Spotface &&
                       type != ControlledRadius
                   ? Tolerances
                   : Further;
    }
}
