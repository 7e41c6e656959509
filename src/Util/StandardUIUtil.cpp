/*
 * Builds the list of drafting symbols that a user can insert into text, and fills combo boxes with
 * the names of styles and appearances. For the symbols, GetSymbols picks from the constant tables
 * by the bit masks of a style, or takes a default set, and GetAllZygdtCharacters turns the result
 * into characters with loaded bitmaps. The style functions first look for a list source around the
 * given window and otherwise turn to the active document. FillStyleCombo and SelectStyleInCombo
 * belong together: the first offers the names, the second chooses among them and can add a missing
 * one.
 */
#include "Util/StandardUIUtil.h"

#include "KU/StylesManager.h"
#include "MFC/ComboBox.h"
#include "MFC/ExtensionModule.h"
#include "Util/Resources.h"
#include "Util/StyleListSource.h"
#include "Util/Symbols/Resources.h"
#include "Windows/System/Resource.h"
#include "ZOSrv/DocUtil.h"
#include "ZOSrv/SceneDoc.h"
#include "ZOUI/Material/MaterialUIMgr.h"
#include "ZOUI/UIUtil.h"
#include "Ze/CharInfo.h"
#include "Ze/TextStyle.h"

namespace {

// What is needed to show one symbol: the picture and the text that describes it. The group isn't
// kept here, because the same symbol can be listed under its own group and under the common one.
struct Symbol
{
    WIxCharDesc::ECharType type;
    UINT bitmapId;
    // The id of a message, loaded only when the symbol is added to a list.
    uint32_t description;
};
// The one place that ties a type to its bitmap and description. Add looks types up here without
// checking for a miss, so each type named in the tables below must have an entry. The order has no
// effect on what the user sees, as entries are found by type; the order of the other tables
// decides that. If a type were entered twice, the first entry would be used.
constexpr Symbol kSymbols[] = {
    {WIxCharDesc::Degree, IDB_SYMBOL_DEGREE, MSG_SYMBOL_DEGREE},
    {WIxCharDesc::Diameter, IDB_SYMBOL_DIAMETER, MSG_SYMBOL_DIAMETER},
    {WIxCharDesc::Square, IDB_SYMBOL_SQUARE, MSG_SYMBOL_SQUARE},
    {WIxCharDesc::AllAround, IDB_SYMBOL_ALL_AROUND, MSG_SYMBOL_ALL_AROUND},
    {WIxCharDesc::AllOver, IDB_SYMBOL_ALL_OVER, MSG_SYMBOL_ALL_OVER},
    {WIxCharDesc::Between, IDB_SYMBOL_BETWEEN, MSG_SYMBOL_BETWEEN},
    {WIxCharDesc::PlusMinus, IDB_SYMBOL_PLUS_MINUS, MSG_SYMBOL_PLUS_MINUS},
    {WIxCharDesc::CenterLine, IDB_SYMBOL_CENTER_LINE, MSG_SYMBOL_CENTER_LINE},
    {WIxCharDesc::LessOrEqual, IDB_SYMBOL_LESS_OR_EQUAL, MSG_SYMBOL_LESS_OR_EQUAL},
    {WIxCharDesc::GreaterOrEqual, IDB_SYMBOL_GREATER_OR_EQUAL, MSG_SYMBOL_GREATER_OR_EQUAL},
    {WIxCharDesc::StatisticalTolerance, IDB_SYMBOL_STATISTICAL_TOLERANCE, MSG_SYMBOL_STATISTICAL_TOLERANCE},
    {WIxCharDesc::Times, IDB_SYMBOL_TIMES, MSG_SYMBOL_TIMES},
    {WIxCharDesc::DimensionOrigin, IDB_SYMBOL_DIMENSION_ORIGIN, MSG_SYMBOL_DIMENSION_ORIGIN},
    {WIxCharDesc::Micro, IDB_SYMBOL_MICRO, MSG_SYMBOL_MICRO},
    {WIxCharDesc::ArcLength, IDB_SYMBOL_ARC_LENGTH, MSG_SYMBOL_ARC_LENGTH},
    {WIxCharDesc::Slope, IDB_SYMBOL_SLOPE, MSG_SYMBOL_SLOPE},
    {WIxCharDesc::Counterbore, IDB_SYMBOL_COUNTERBORE, MSG_SYMBOL_COUNTERBORE},
    {WIxCharDesc::Countersink, IDB_SYMBOL_COUNTERSINK, MSG_SYMBOL_COUNTERSINK},
    {WIxCharDesc::Depth, IDB_SYMBOL_DEPTH, MSG_SYMBOL_DEPTH},
    {WIxCharDesc::Angularity, IDB_SYMBOL_ANGULARITY, MSG_SYMBOL_ANGULARITY},
    {WIxCharDesc::ConicalTaper, IDB_SYMBOL_CONICAL_TAPER, MSG_SYMBOL_CONICAL_TAPER},
    {WIxCharDesc::FreeState, IDB_SYMBOL_FREE_STATE, MSG_SYMBOL_FREE_STATE},
    {WIxCharDesc::ProjectedZone, IDB_SYMBOL_PROJECTED_ZONE, MSG_SYMBOL_PROJECTED_ZONE},
    {WIxCharDesc::MaximumMaterial, IDB_SYMBOL_MAXIMUM_MATERIAL, MSG_SYMBOL_MAXIMUM_MATERIAL},
    {WIxCharDesc::Spotface, IDB_SYMBOL_SPOTFACE, MSG_SYMBOL_SPOTFACE},
    {WIxCharDesc::ContinuousFeature, IDB_SYMBOL_CONTINUOUS_FEATURE, MSG_SYMBOL_CONTINUOUS_FEATURE},
    {WIxCharDesc::TangentPlane, IDB_SYMBOL_TANGENT_PLANE, MSG_SYMBOL_TANGENT_PLANE},
    {WIxCharDesc::Circularity, IDB_SYMBOL_CIRCULARITY, MSG_SYMBOL_CIRCULARITY},
    {WIxCharDesc::CircularRunout, IDB_SYMBOL_CIRCULAR_RUNOUT, MSG_SYMBOL_CIRCULAR_RUNOUT},
    {WIxCharDesc::TotalRunout, IDB_SYMBOL_TOTAL_RUNOUT, MSG_SYMBOL_TOTAL_RUNOUT},
    {WIxCharDesc::Straightness, IDB_SYMBOL_STRAIGHTNESS, MSG_SYMBOL_STRAIGHTNESS},
    {WIxCharDesc::Symmetry, IDB_SYMBOL_SYMMETRY, MSG_SYMBOL_SYMMETRY},
    {WIxCharDesc::RegardlessOfSize, IDB_SYMBOL_REGARDLESS_OF_SIZE, MSG_SYMBOL_REGARDLESS_OF_SIZE},
    {WIxCharDesc::SurfaceProfile, IDB_SYMBOL_SURFACE_PROFILE, MSG_SYMBOL_SURFACE_PROFILE},
    {WIxCharDesc::IntersectionPlane, IDB_SYMBOL_INTERSECTION_PLANE, MSG_SYMBOL_INTERSECTION_PLANE},
    {WIxCharDesc::LineProfile, IDB_SYMBOL_LINE_PROFILE, MSG_SYMBOL_LINE_PROFILE},
    {WIxCharDesc::Parallelism, IDB_SYMBOL_PARALLELISM, MSG_SYMBOL_PARALLELISM},
    {WIxCharDesc::Cylindricity, IDB_SYMBOL_CYLINDRICITY, MSG_SYMBOL_CYLINDRICITY},
    {WIxCharDesc::Concentricity, IDB_SYMBOL_CONCENTRICITY, MSG_SYMBOL_CONCENTRICITY},
    {WIxCharDesc::Position, IDB_SYMBOL_POSITION, MSG_SYMBOL_POSITION},
    {WIxCharDesc::Perpendicularity, IDB_SYMBOL_PERPENDICULARITY, MSG_SYMBOL_PERPENDICULARITY},
    {WIxCharDesc::Flatness, IDB_SYMBOL_FLATNESS, MSG_SYMBOL_FLATNESS},
    {WIxCharDesc::CollectionPlane, IDB_SYMBOL_COLLECTION_PLANE, MSG_SYMBOL_COLLECTION_PLANE},
    {WIxCharDesc::DirectionFeature, IDB_SYMBOL_DIRECTION_FEATURE, MSG_SYMBOL_DIRECTION_FEATURE},
    {WIxCharDesc::FilledCircularRunout, IDB_SYMBOL_FILLED_CIRCULAR_RUNOUT, MSG_SYMBOL_FILLED_CIRCULAR_RUNOUT},
    {WIxCharDesc::FilledTotalRunout, IDB_SYMBOL_FILLED_TOTAL_RUNOUT, MSG_SYMBOL_FILLED_TOTAL_RUNOUT},
    {WIxCharDesc::ControlledRadius, IDB_SYMBOL_CONTROLLED_RADIUS, MSG_SYMBOL_CONTROLLED_RADIUS},
    {WIxCharDesc::LeastMaterial, IDB_SYMBOL_LEAST_MATERIAL, MSG_SYMBOL_LEAST_MATERIAL},
    {WIxCharDesc::OrientationPlane, IDB_SYMBOL_ORIENTATION_PLANE, MSG_SYMBOL_ORIENTATION_PLANE},
    {WIxCharDesc::CombinedZone, IDB_SYMBOL_COMBINED_ZONE, MSG_SYMBOL_COMBINED_ZONE},
    {WIxCharDesc::SeparateZones, IDB_SYMBOL_SEPARATE_ZONES, MSG_SYMBOL_SEPARATE_ZONES},
    {WIxCharDesc::OffsetZone, IDB_SYMBOL_OFFSET_ZONE, MSG_SYMBOL_OFFSET_ZONE},
    {WIxCharDesc::LinearOffsetZone, IDB_SYMBOL_LINEAR_OFFSET_ZONE, MSG_SYMBOL_LINEAR_OFFSET_ZONE},
    {WIxCharDesc::AngularOffsetZone, IDB_SYMBOL_ANGULAR_OFFSET_ZONE, MSG_SYMBOL_ANGULAR_OFFSET_ZONE},
    {WIxCharDesc::UnitedFeature, IDB_SYMBOL_UNITED_FEATURE, MSG_SYMBOL_UNITED_FEATURE},
    {WIxCharDesc::Simultaneous, IDB_SYMBOL_SIMULTANEOUS, MSG_SYMBOL_SIMULTANEOUS},
    {WIxCharDesc::CommonTolerance, IDB_SYMBOL_COMMON_TOLERANCE, MSG_SYMBOL_COMMON_TOLERANCE},
    {WIxCharDesc::MinorDiameter, IDB_SYMBOL_MINOR_DIAMETER, MSG_SYMBOL_MINOR_DIAMETER},
    {WIxCharDesc::MajorDiameter, IDB_SYMBOL_MAJOR_DIAMETER, MSG_SYMBOL_MAJOR_DIAMETER},
    {WIxCharDesc::PitchDiameter, IDB_SYMBOL_PITCH_DIAMETER, MSG_SYMBOL_PITCH_DIAMETER},
    {WIxCharDesc::AnyCrossSection, IDB_SYMBOL_ANY_CROSS_SECTION, MSG_SYMBOL_ANY_CROSS_SECTION},
    {WIxCharDesc::AnyLongitudinalSection, IDB_SYMBOL_ANY_LONGITUDINAL_SECTION, MSG_SYMBOL_ANY_LONGITUDINAL_SECTION},
    {WIxCharDesc::SpecificCrossSection, IDB_SYMBOL_SPECIFIC_CROSS_SECTION, MSG_SYMBOL_SPECIFIC_CROSS_SECTION},
    {WIxCharDesc::TwoPointSize, IDB_SYMBOL_TWO_POINT_SIZE, MSG_SYMBOL_TWO_POINT_SIZE},
    {WIxCharDesc::SphericalSize, IDB_SYMBOL_SPHERICAL_SIZE, MSG_SYMBOL_SPHERICAL_SIZE},
    {WIxCharDesc::LeastSquaresSize, IDB_SYMBOL_LEAST_SQUARES_SIZE, MSG_SYMBOL_LEAST_SQUARES_SIZE},
    {WIxCharDesc::InscribedSize, IDB_SYMBOL_INSCRIBED_SIZE, MSG_SYMBOL_INSCRIBED_SIZE},
    {WIxCharDesc::CircumscribedSize, IDB_SYMBOL_CIRCUMSCRIBED_SIZE, MSG_SYMBOL_CIRCUMSCRIBED_SIZE},
    {WIxCharDesc::CircumferenceDiameter, IDB_SYMBOL_CIRCUMFERENCE_DIAMETER, MSG_SYMBOL_CIRCUMFERENCE_DIAMETER},
    {WIxCharDesc::AreaDiameter, IDB_SYMBOL_AREA_DIAMETER, MSG_SYMBOL_AREA_DIAMETER},
    {WIxCharDesc::VolumeDiameter, IDB_SYMBOL_VOLUME_DIAMETER, MSG_SYMBOL_VOLUME_DIAMETER},
    {WIxCharDesc::MaximumRankSize, IDB_SYMBOL_MAXIMUM_RANK_SIZE, MSG_SYMBOL_MAXIMUM_RANK_SIZE},
    {WIxCharDesc::MinimumRankSize, IDB_SYMBOL_MINIMUM_RANK_SIZE, MSG_SYMBOL_MINIMUM_RANK_SIZE},
    {WIxCharDesc::AverageSize, IDB_SYMBOL_AVERAGE_SIZE, MSG_SYMBOL_AVERAGE_SIZE},
    {WIxCharDesc::MedianSize, IDB_SYMBOL_MEDIAN_SIZE, MSG_SYMBOL_MEDIAN_SIZE},
    {WIxCharDesc::MidRangeSize, IDB_SYMBOL_MID_RANGE_SIZE, MSG_SYMBOL_MID_RANGE_SIZE},
    {WIxCharDesc::SizeRange, IDB_SYMBOL_SIZE_RANGE, MSG_SYMBOL_SIZE_RANGE},
    {WIxCharDesc::Translation, IDB_SYMBOL_TRANSLATION, MSG_SYMBOL_TRANSLATION},
    {WIxCharDesc::UnequallyDisposed, IDB_SYMBOL_UNEQUALLY_DISPOSED, MSG_SYMBOL_UNEQUALLY_DISPOSED},
    {WIxCharDesc::Independency, IDB_SYMBOL_INDEPENDENCY, MSG_SYMBOL_INDEPENDENCY},
    {WIxCharDesc::Reciprocity, IDB_SYMBOL_RECIPROCITY, MSG_SYMBOL_RECIPROCITY},
    {WIxCharDesc::Envelope, IDB_SYMBOL_ENVELOPE, MSG_SYMBOL_ENVELOPE},
    {WIxCharDesc::MedianFeature, IDB_SYMBOL_MEDIAN_FEATURE, MSG_SYMBOL_MEDIAN_FEATURE},
    {WIxCharDesc::MinimaxFeature, IDB_SYMBOL_MINIMAX_FEATURE, MSG_SYMBOL_MINIMAX_FEATURE},
    {WIxCharDesc::LeastSquaresFeature, IDB_SYMBOL_LEAST_SQUARES_FEATURE, MSG_SYMBOL_LEAST_SQUARES_FEATURE},
    {WIxCharDesc::CircumscribedFeature, IDB_SYMBOL_CIRCUMSCRIBED_FEATURE, MSG_SYMBOL_CIRCUMSCRIBED_FEATURE},
    {WIxCharDesc::InscribedFeature, IDB_SYMBOL_INSCRIBED_FEATURE, MSG_SYMBOL_INSCRIBED_FEATURE},
    {WIxCharDesc::Alpha, IDB_SYMBOL_ALPHA, MSG_SYMBOL_ALPHA},
    {WIxCharDesc::Beta, IDB_SYMBOL_BETA, MSG_SYMBOL_BETA},
    {WIxCharDesc::Lambda, IDB_SYMBOL_LAMBDA, MSG_SYMBOL_LAMBDA},
    {WIxCharDesc::Pi, IDB_SYMBOL_PI, MSG_SYMBOL_PI},
    {WIxCharDesc::Delta, IDB_SYMBOL_DELTA, MSG_SYMBOL_DELTA},
    {WIxCharDesc::Sigma, IDB_SYMBOL_SIGMA, MSG_SYMBOL_SIGMA},
    {WIxCharDesc::Omega, IDB_SYMBOL_OMEGA, MSG_SYMBOL_OMEGA},
    {WIxCharDesc::Infinity, IDB_SYMBOL_INFINITY, MSG_SYMBOL_INFINITY},
    {WIxCharDesc::SphericalDiameter, IDB_SYMBOL_SPHERICAL_DIAMETER, MSG_SYMBOL_SPHERICAL_DIAMETER},
};

// A symbol that a document's style turns on with this bit.
struct StyleSymbol
{
    // Counted from the lowest bit, which is 0, in the mask that belongs to the table. The same
    // number means another symbol in each table, so an entry can't move between tables without a
    // new bit.
    int bit;
    WIxCharDesc::ECharType type;
};
// Matched against GetGdtSymbols. The rows stand in the order in which the symbols are listed, not
// in that of their bits: Cylindricity has bit 13 but comes fourth, right after Circularity. Rows
// may be moved to change the list, but a bit must stay with its type, or a style would turn on the
// wrong symbol.
constexpr StyleSymbol kToleranceSymbols[] = {
    {0, WIxCharDesc::Straightness},
    {1, WIxCharDesc::Flatness},
    {2, WIxCharDesc::Circularity},
    {13, WIxCharDesc::Cylindricity},
    {3, WIxCharDesc::SurfaceProfile},
    {4, WIxCharDesc::LineProfile},
    {5, WIxCharDesc::Angularity},
    {6, WIxCharDesc::Perpendicularity},
    {7, WIxCharDesc::Parallelism},
    {8, WIxCharDesc::Position},
    {9, WIxCharDesc::CircularRunout},
    {10, WIxCharDesc::Concentricity},
    {16, WIxCharDesc::FilledCircularRunout},
    {11, WIxCharDesc::Symmetry},
    {12, WIxCharDesc::TotalRunout},
    {17, WIxCharDesc::FilledTotalRunout},
    {14, WIxCharDesc::CollectionPlane},
    {15, WIxCharDesc::DirectionFeature},
    {18, WIxCharDesc::IntersectionPlane},
    {19, WIxCharDesc::OrientationPlane},
};
// Matched against GetAuxSymbols. Here the listing order and the order of the bits agree, from 0 to
// 17. Diameter and Square are among the common symbols too, so a style that turns them on gets
// them twice, in two groups.
constexpr StyleSymbol kModifierSymbols[] = {
    {0, WIxCharDesc::MaximumMaterial},
    {1, WIxCharDesc::LeastMaterial},
    {2, WIxCharDesc::ProjectedZone},
    {3, WIxCharDesc::TangentPlane},
    {4, WIxCharDesc::FreeState},
    {5, WIxCharDesc::RegardlessOfSize},
    {6, WIxCharDesc::StatisticalTolerance},
    {7, WIxCharDesc::Between},
    {8, WIxCharDesc::Diameter},
    {9, WIxCharDesc::DimensionOrigin},
    {10, WIxCharDesc::ContinuousFeature},
    {11, WIxCharDesc::Square},
    {12, WIxCharDesc::Translation},
    {13, WIxCharDesc::UnequallyDisposed},
    {14, WIxCharDesc::Independency},
    {15, WIxCharDesc::Reciprocity},
    {16, WIxCharDesc::AllAround},
    {17, WIxCharDesc::AllOver},
};
// Matched against GetAdditionalSymbols. The rank, average, median and mid-range sizes have bits 40
// to 44 but are listed with the other sizes, between bits 24 and 25. Bits above 31 are the reason
// why the mask must be 64 bits wide.
constexpr StyleSymbol kFurtherSymbols[] = {
    {0, WIxCharDesc::CombinedZone},
    {1, WIxCharDesc::Degree},
    {2, WIxCharDesc::PlusMinus},
    {3, WIxCharDesc::ControlledRadius},
    {4, WIxCharDesc::SeparateZones},
    {5, WIxCharDesc::OffsetZone},
    {6, WIxCharDesc::LinearOffsetZone},
    {7, WIxCharDesc::AngularOffsetZone},
    {8, WIxCharDesc::UnitedFeature},
    {9, WIxCharDesc::Simultaneous},
    {10, WIxCharDesc::CommonTolerance},
    {11, WIxCharDesc::MinorDiameter},
    {12, WIxCharDesc::MajorDiameter},
    {13, WIxCharDesc::PitchDiameter},
    {14, WIxCharDesc::AnyCrossSection},
    {15, WIxCharDesc::AnyLongitudinalSection},
    {16, WIxCharDesc::SpecificCrossSection},
    {17, WIxCharDesc::TwoPointSize},
    {18, WIxCharDesc::SphericalSize},
    {19, WIxCharDesc::LeastSquaresSize},
    {20, WIxCharDesc::InscribedSize},
    {21, WIxCharDesc::CircumscribedSize},
    {22, WIxCharDesc::CircumferenceDiameter},
    {23, WIxCharDesc::AreaDiameter},
    {24, WIxCharDesc::VolumeDiameter},
    {40, WIxCharDesc::MaximumRankSize},
    {41, WIxCharDesc::MinimumRankSize},
    {42, WIxCharDesc::AverageSize},
    {43, WIxCharDesc::MedianSize},
    {44, WIxCharDesc::MidRangeSize},
    {25, WIxCharDesc::SizeRange},
    {26, WIxCharDesc::Envelope},
    {27, WIxCharDesc::MedianFeature},
    {28, WIxCharDesc::MinimaxFeature},
    {29, WIxCharDesc::LeastSquaresFeature},
    {30, WIxCharDesc::CircumscribedFeature},
    {31, WIxCharDesc::InscribedFeature},
    {32, WIxCharDesc::Alpha},
    {33, WIxCharDesc::Beta},
    {34, WIxCharDesc::Lambda},
    {35, WIxCharDesc::Pi},
    {36, WIxCharDesc::Delta},
    {37, WIxCharDesc::Sigma},
    {38, WIxCharDesc::Omega},
    {39, WIxCharDesc::Infinity},
};
// Listed in addition to whatever the style or the default set gives, and put into the common group
// instead of the one their type belongs to. No style can turn them off. Degree is among them,
// which GetAllZygdtCharacters relies on to find its preferred current character.
constexpr WIxCharDesc::ECharType kCommonSymbols[] = {
    WIxCharDesc::Diameter,
    WIxCharDesc::ConicalTaper,
    WIxCharDesc::SphericalDiameter,
    WIxCharDesc::ControlledRadius,
    WIxCharDesc::Countersink,
    WIxCharDesc::Degree,
    WIxCharDesc::Depth,
    WIxCharDesc::ArcLength,
    WIxCharDesc::Spotface,
    WIxCharDesc::PlusMinus,
    WIxCharDesc::Counterbore,
    WIxCharDesc::Slope,
    WIxCharDesc::Square,
    WIxCharDesc::LessOrEqual,
    WIxCharDesc::Times,
    WIxCharDesc::CenterLine,
    WIxCharDesc::GreaterOrEqual,
    WIxCharDesc::Micro,
};
// Used when there is no frame style to ask. It shares no type with the common symbols, so without
// a style nothing is listed twice. It is narrower than what styles can turn on: LineProfile and
// Translation, for example, appear only through a style.
constexpr WIxCharDesc::ECharType kDefaultSymbols[] = {
    WIxCharDesc::Straightness,
    WIxCharDesc::Angularity,
    WIxCharDesc::Position,
    WIxCharDesc::Cylindricity,
    WIxCharDesc::Flatness,
    WIxCharDesc::Perpendicularity,
    WIxCharDesc::CircularRunout,
    WIxCharDesc::FilledCircularRunout,
    WIxCharDesc::Circularity,
    WIxCharDesc::Parallelism,
    WIxCharDesc::Concentricity,
    WIxCharDesc::FilledTotalRunout,
    WIxCharDesc::AllAround,
    WIxCharDesc::CollectionPlane,
    WIxCharDesc::Symmetry,
    WIxCharDesc::AllOver,
    WIxCharDesc::SurfaceProfile,
    WIxCharDesc::DirectionFeature,
    WIxCharDesc::TotalRunout,
    WIxCharDesc::MaximumMaterial,
    WIxCharDesc::RegardlessOfSize,
    WIxCharDesc::LeastMaterial,
    WIxCharDesc::StatisticalTolerance,
    WIxCharDesc::ProjectedZone,
    WIxCharDesc::Between,
    WIxCharDesc::UnequallyDisposed,
    WIxCharDesc::TangentPlane,
    WIxCharDesc::DimensionOrigin,
    WIxCharDesc::FreeState,
    WIxCharDesc::ContinuousFeature,
};

// Completes a bare type with its bitmap and description from kSymbols and appends it. The type
// must be in that table, as the result of the search is used unchecked. A null group means the
// type's own.
void Add(WIxCDescVector& symbols, WIxCharDesc::ECharType type, const WIxCharDesc::EGroupType* group = nullptr)
{
    const Symbol& symbol = *std::ranges::find(kSymbols, type, &Symbol::type);
    QVxStandardUIUtil::CreateCharDesc(symbols, symbol.description, symbol.bitmapId, type, group);
}

// Appends the offered symbols whose bits are set, in the order of the table. With
// kToleranceSymbols and the mask 0x2009, bits 0, 3 and 13 are set, and the list gets Straightness,
// Cylindricity and then SurfaceProfile.
void AddWanted(WIxCDescVector& symbols, std::span<const StyleSymbol> offered, uint64_t wanted)
{
    // The shift binds tighter than the and, so the wanted bit is moved to the lowest place first
    // and then tested. Each bit must be below 64 for the shift to be defined.
    for (const StyleSymbol& symbol : offered)
        if (wanted >> symbol.bit & 1)
            Add(symbols, symbol.type);
}

// The symbols to offer, in listing order: those of the style or the default set first, the common
// ones last. A style replaces the default set completely, so one with three empty masks leaves
// just the common symbols.
WIxCDescVector GetSymbols(const ZExFeatureControlFrameStyleWrapper* style)
{
    WIxCDescVector symbols;
    if (style) {
        AddWanted(symbols, kToleranceSymbols, style->GetGdtSymbols());
        AddWanted(symbols, kModifierSymbols, style->GetAuxSymbols());
        AddWanted(symbols, kFurtherSymbols, style->GetAdditionalSymbols());
    } else {
        for (const WIxCharDesc::ECharType type : kDefaultSymbols)
            Add(symbols, type);
    }
    // Add takes the group by address, so it needs a variable. CreateCharDesc copies the value, and
    // the pointer isn't kept after the call.
    constexpr WIxCharDesc::EGroupType kCommon = WIxCharDesc::Common;
    for (const WIxCharDesc::ECharType type : kCommonSymbols)
        Add(symbols, type, &kCommon);
    return symbols;
}

} // namespace

// Appends one entry and doesn't look for duplicates, which lets a type stand in two groups. The
// description is loaded as text at once, while for the bitmap only module and id are noted, to be
// loaded by whoever shows the symbol.
void QVxStandardUIUtil::CreateCharDesc(WIxCDescVector& symbols, const JAxResTypeBase& description, UINT bitmapId,
                                       WIxCharDesc::ECharType type, const WIxCharDesc::EGroupType* group)
{
    constexpr uint32_t kFacility = 75;
    HMODULE module = JAx::GetFacilityHInst(kFacility);
    // Without a module for the facility, MFC searches the application and its extension DLLs for
    // one that holds this bitmap.
    if (!module)
        module = AfxFindResourceHandle(bitmapId, RT_BITMAP);
    symbols.push_back(
        {type, group ? *group : WIxCharDesc::GetGroup(type), module, bitmapId, JAxUtil::LoadJAxMessage(description)});
}

// Replaces the contents of the character list. The text style is optional: it supplies the font
// and, if the symbols are to come from the document, leads to the frame style whose masks choose
// them.
void QVxStandardUIUtil::GetAllZygdtCharacters(const SmartPtr<ZExTextStyleWrapper>& style, QVxCharInfo& characters,
                                              bool fromDocument)
{
    characters.Clear();
    // Stays null when the document isn't wanted, when there is no text style or when none is found
    // for it. GetSymbols then takes the default set.
    const SmartPtr<ZExFeatureControlFrameStyleWrapper> frameStyle =
        fromDocument && style ? ZExSymStyleWrapUtils::GetFCFStyle(style->GetObject()) : nullptr;
    for (const WIxCharDesc& symbol : GetSymbols(frameStyle.get())) {
        const HBITMAP bitmap = symbol.LoadBitmap();
        // A symbol without a picture is left out, and the rest are still listed.
        if (!bitmap)
            continue;
        auto character = std::make_unique<QVxCharDesc>(bitmap, symbol.description, WIxCharDesc::GetText(symbol.type),
                                                       int(symbol.group));
        character->kind = int(symbol.type);
        // Without a text style the font id is 0.
        character->fontId = style ? style->GetGdtFontId() : 0;
        // The first character becomes the current one so that there is one at all, and Degree
        // takes over when it comes. Without a frame style that means Straightness first, then
        // Degree from the common symbols, provided both have bitmaps. If Degree is listed twice,
        // the later one stays current. This has to happen before the move below, which empties the
        // pointer; the character itself stays where it is, so the address remains good.
        if (symbol.type == WIxCharDesc::Degree || characters.Size() == 0)
            characters.SetCurrentCharacter(character.get());
        characters.AddCharacter(std::move(character));
    }
}

// --- Styles ----------------------------------------------------------------------------------------------------------

static TQuRef<ZOxStylesCollection> FindCollection(ZOxSceneDoc* document, std::string_view name)
{
    // A missing document gives null, which the callers treat like a missing collection.
    return document ? KUxStylesManager::Of(document->GetTQuDb()).GetStylesCollection(name) : nullptr;
}

// Those of the document that the window is about.
static TQuRef<ZOxStylesCollection> FindCollectionFor(const CWnd* window, std::string_view name)
{
    // A source around the window goes before the active document, so a dialog can show the styles
    // of a document that isn't active.
    const QVxStyleListSource* source = QVxStyleListSource::Around(window);
    return FindCollection(source ? source->GetDocument() : KAxDocUtil::GetActiveServerDocument(), name);
}

// Appends to the list and doesn't clear it, so a caller can gather several collections. False
// means only that there is no collection; one without styles still gives true.
bool QVxStandardUIUtil::GetStyleList(const CWnd* window, const TQuRef<ZOxStylesCollection>& collection,
                                     std::vector<TQuRef<ZOxStyle>>& styles)
{
    if (!collection)
        return false;
    // The source decides which styles are listed and in which order; nothing is sorted or filtered
    // here afterwards.
    if (const QVxStyleListSource* source = QVxStyleListSource::Around(window)) {
        source->GetStyleList(collection, styles);
        return true;
    }
    // Sorted in a list of their own before they are appended, so that entries the caller already
    // had keep their places.
    std::vector<TQuRef<ZOxStyle>> own = collection->GetAllStyles(StylesOfDocument);
    std::ranges::sort(own, {}, [](const TQuRef<ZOxStyle>& style) { return style->GetStyleName(); });
    styles.insert(styles.end(), own.begin(), own.end());
    return true;
}

bool QVxStandardUIUtil::GetStyleList(const CWnd* window, std::string_view collection,
                                     std::vector<TQuRef<ZOxStyle>>& styles)
{
    // A collection that isn't found arrives as null in the other overload, which answers false.
    return GetStyleList(window, FindCollectionFor(window, collection), styles);
}

// Appends the names in the order in which the source or the collection gives the styles. Unlike
// GetStyleList it doesn't sort them when there is no source. False means that the collection
// wasn't found, and the names are then untouched.
bool QVxStandardUIUtil::GetStyleNameList(const CWnd* window, std::string_view collection,
                                         std::vector<std::wstring>& names)
{
    const QVxStyleListSource* source = QVxStyleListSource::Around(window);
    const TQuRef<ZOxStylesCollection> found = FindCollectionFor(window, collection);
    if (!found)
        return false;
    std::vector<TQuRef<ZOxStyle>> styles;
    if (source)
        source->GetStyleList(found, styles);
    else
        styles = found->GetAllStyles(StylesOfDocument);
    // Empty references are skipped, so there can be fewer names than styles.
    for (const TQuRef<ZOxStyle>& style : styles)
        if (style)
            names.push_back(style->GetStyleName());
    return true;
}

// The combo box is itself the window from which the source is sought, so it must already sit in
// its dialog for the right document to be found. Without a reset the names are added to the
// present entries, and the width of the list stays as it was.
void QVxStandardUIUtil::FillStyleCombo(CComboBox& combo, std::string_view collection, bool reset)
{
    if (reset)
        combo.ResetContent();
    std::vector<std::wstring> names;
    // The result isn't needed: if the collection is missing there are no names, and after a reset
    // the combo box is left empty.
    GetStyleNameList(&combo, collection, names);
    for (const std::wstring& name : names)
        combo.AddString(name);
    if (reset)
        ZOxUIUtil::SizeDroplistWidthToContent(&combo, 0);
}

// Tries the entries of the combo box first, then, if falling back is allowed, the collection, and
// at last the first entry. True means that the named style or an entry beginning with its name is
// selected. False doesn't mean that nothing is: the first entry may have been taken instead.
// Windows sends no selection change to the parent for any of this, so a caller must update what
// depends on it.
bool QVxStandardUIUtil::SelectStyleInCombo(CComboBox& combo, std::string_view collection, const std::wstring& name,
                                           bool fallBack)
{
    // A longer name that begins like this one serves too, but only when there is none of just this name.
    if (const int index = combo.FindStringExact(-1, name); index != CB_ERR) {
        combo.SetCurSel(index);
        return true;
    }
    if (combo.SelectString(-1, name) != CB_ERR)
        return true;
    // When falling back isn't allowed the search ends here, and the selection is still the one
    // from before the call.
    const TQuRef<ZOxStylesCollection> styles = fallBack ? FindCollectionFor(&combo, collection) : nullptr;
    if (!styles)
        return false;
    if (const TQuRef<ZOxStyle> style = styles->GetStyleByName(name)) {
        // The style exists but wasn't listed, so it is added. The index comes from AddString
        // because a sorted combo box may insert the name anywhere.
        combo.SetCurSel(combo.AddString(style->GetStyleName()));
        return true;
    }
    // Fails only when the combo box is empty. There is then no entry to name in a message, so the
    // user isn't told anything.
    if (combo.SetCurSel(0) == CB_ERR)
        return false;
    CString first;
    combo.GetLBText(0, first);
    // The user learns which entry was taken instead. An empty name means that none was asked for,
    // so that message names just the replacement.
    ZOxUIUtil::MessageBoxDummy(name.empty() ? JAxUtil::LoadJAxMessageN(MSG_NO_STYLE_CHOSEN, first)
                                            : JAxUtil::LoadJAxMessageN(MSG_STYLE_MISSING, name, first));
    // False although an entry is selected, so that the caller can tell a replacement from the
    // style it asked for.
    return false;
}

// Adds the names to whatever the combo box holds and selects none. Both pointers must be valid, as
// neither is checked.
void QVxStandardUIUtil::InitAppearancesCombo(CComboBox* combo, ZOxSceneDoc* document)
{
    std::vector<std::wstring> names;
    ZOxMaterialUIMgr::Get().GetSelectedTavrineLibNames(names, ZOxMaterialUIMgr::Appearance, *document);
    for (const std::wstring& name : names)
        combo->AddString(name);
}
