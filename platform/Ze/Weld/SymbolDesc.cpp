/*
 * Answers what a dialog asks about weld symbols: which ones a standard offers, which values a weld
 * has, and which arrangements its two sides can have together. What a standard has comes from
 * ZExWeldCatalog; the numbers of the pictures come from a table here, which also feeds one fixed
 * list of services. A caller finds a service by type and group and then asks it for the values of
 * a weld. Apart from that list nothing is kept here, and checkVisibility alone changes a symbol.
 */
#include "Ze/Weld/SymbolDesc.h"

#include "JAx/Message.h"
#include "Ze/Weld/WeldCatalog.h"

#include <algorithm>

namespace {
using enum WIxSym::SubSymbolType;

// By the numbers of the pictures' kinds. Dialogs know a symbol by its picture, so only those share one that no standard
// has together.
struct BmpTypeOf
{
    uint32_t type;
    int bmpType;
};
// GetService makes its services for welds and contours from these rows, so a type without a row
// gets neither a picture nor such a service. Stud and ArcStud can both have 10 because ANSI lists
// only the one and ISO only the other.
constexpr BmpTypeOf kBmpTypes[] = {
    {Fillet, 1},
    {Plug, 2},
    {FlareV, 3},
    {VGroove, 4},
    {Bevel, 5},
    {UGroove, 6},
    {Back, 7},
    {BroadV, 8},
    {EdgeFlange, 9},
    {Stud, 10},
    {Scarf, 11},
    {CornerFlange, 12},
    {Square, 13},
    {SteepBevel, 14},
    {SteepV, 15},
    {Surfacing, 16},
    {JGroove, 17},
    {FlareBevel, 18},
    {BroadBevel, 19},
    {DeepSeam, 20},
    {ArcStud, 10},
    {Spot, 22},
    {SpotInMiddle, 21},
    {Stake, 23},
    {Seam, 24},
    {SeamInMiddle, 39},
    {Edge, 29},
    {OldEdge, 29},
    {Slot, 30},
    {SurfaceJoint, 31},
    {ThreeSides, 32},
    {Test, 33},
    {Fold, 34},
    {RemovableBacking, 35},
    {Insert, 36},
    {MeltThrough, 37},
    {PermanentBacking, 38},
    {Inclined, 11},
    {FieldFlag, 42},
    {FlushContour, 52},
    {FlatContour, 55},
    {ConvexContour, 56},
    {ConcaveContour, 57},
    {BlendedContour, 58},
};

// True for the side above the line. With the arrow side below (1) that is OtherSide; with it above
// (0), ArrowSide compares false with false and is the flipped one.
bool IsFlipped(ZExWeldSymbolHelper::ELocation location, int arrowSidePosition)
{
    const bool isArrowBelow = arrowSidePosition == 1;
    return isArrowBelow == (location == ZExWeldSymbolHelper::OtherSide);
}

bool IsGroove(uint32_t type)
{
    // This compares numbers and so depends on the order in SubSymbolType: a type put between these
    // two counts as a groove and can have a spacer in ANSI.
    return type >= VGroove && type <= JGroove;
}
} // namespace

// --- Services --------------------------------------------------------------------------------------------------------

std::vector<ZExWeldValue> ZExCWeldService::GetValues(const ZExCWeld& weld) const
{
    std::vector<ZExWeldValue> values;
    const ZExCSubWelding line = weld.GetSubWelding();
    // A line whose symbol is gone has no data, so it is left before its state is asked for the
    // standard.
    if (!line)
        return values;
    const auto standard = line.GetState()->GetStandard();
    const bool isSecond = !weld.IsFirst();
    // The type is the service's own and isn't read from the weld, so the caller has to take the
    // service that fits the weld.
    const std::wstring_view fields = ZExWeldCatalog::GetFields(standard, type, isSecond);
    // A value's place is the position of its letter. "zlLP" gives 0 to 3 for a first weld and 10
    // to 13 for a second, so the two never share a place.
    for (size_t i = 0; i < fields.size(); ++i)
        values.emplace_back(weld, int(i) + (isSecond ? int(ZExWeldValue::Secondary) : 0));

    // With a fillet on top, that one has the contour.
    const bool isOnTop = isSecond || !(weld.IsArrowSide() ? line.weldOnArrowSide(false) : line.weldOnOtherSide(false));
    if (isOnTop && ZExWeldCatalog::HasContour(standard, type, weld.IsArrowSide())) {
        values.emplace_back(weld, isSecond ? ZExWeldValue::SecondaryContour : ZExWeldValue::Contour);
        // Finishing needs a contour to apply to and a standard that has methods, which ISO
        // doesn't. It comes after the contour in the list although its place is the lower one, 15
        // against 16.
        if (weld.contourType() != 0 && !ZExWeldCatalog::GetFinishingMethods(standard).empty())
            values.emplace_back(weld, isSecond ? ZExWeldValue::SecondaryFinishing : ZExWeldValue::Finishing);
    }
    // There is a single place for brazing, 20, and none for a second weld, so only the first one
    // lists it.
    if (!isSecond && ZExWeldCatalog::CanBeBrazed(standard, type))
        values.emplace_back(weld, ZExWeldValue::Brazing);
    return values;
}

std::vector<std::wstring> ZExCWeldService::GetFinishingNames(ZExStandardStyle::StandardType standard) const
{
    std::vector<std::wstring> names;
    // Welds and flags get an empty list, and so do contours in a standard without methods.
    if (group == ZExCSymbolDesc::Contours)
        for (const uint32_t name : ZExWeldCatalog::GetFinishingMethods(standard))
            names.push_back(JAxUtil::LoadJAxMessage(name));
    return names;
}

bool ZExCWeldService::AdmitsSecondWeld(ZExStandardStyle::StandardType standard) const
{
    // The fillet on top has a group of its own, SecondaryFillet, so it can't take another one on
    // top of itself.
    return group == ZExCSymbolDesc::Welds && ZExWeldCatalog::AdmitsSecondFillet(standard, type);
}

ZExWeldServiceBmpTypeEnum ZExWeldSrvUtils::GetBmpType(uint32_t type)
{
    const auto* const found = std::ranges::find(kBmpTypes, type, &BmpTypeOf::type);
    // AllAround ends up with 0 as well, since it has no row in the table.
    return ZExWeldServiceBmpTypeEnum(found == std::end(kBmpTypes) ? 0 : found->bmpType);
}

const ZExCWeldService* ZExWeldSrvUtils::GetService(uint32_t type, int group)
{
    // Built on the first call and constant from then on, so the pointers handed out stay valid and
    // callers don't own them.
    static const std::vector<ZExCWeldService> services = [] {
        constexpr int kFieldName = 39, kAllAroundName = 38;
        std::vector<ZExCWeldService> all;
        const auto add = [&](uint32_t each, int itsGroup, int name = 0) {
            all.push_back({each, itsGroup, ZExWeldServiceNameTypeEnum(name), GetBmpType(each)});
        };
        // FieldFlag is in the table for its picture only. It is skipped here and added below as a
        // flag with a name, or it would count as a weld.
        for (const BmpTypeOf& each : kBmpTypes)
            if (each.type != FieldFlag)
                add(each.type, each.type >= FlushContour && each.type <= FlatContour ? ZExCSymbolDesc::Contours
                                                                                     : ZExCSymbolDesc::Welds);
        // Fillet is now in the list twice, as a weld (group 2) and as the one on top (group 7).
        // That is why a service is looked up by type and group together.
        add(Fillet, ZExCSymbolDesc::SecondaryFillet);
        add(FieldFlag, ZExCSymbolDesc::Flags, kFieldName);
        add(AllAround, ZExCSymbolDesc::Flags, kAllAroundName);
        return all;
    }();
    const auto found = std::ranges::find_if(
        services, [&](const ZExCWeldService& each) { return each.type == type && each.group == group; });
    return found == services.end() ? nullptr : &*found;
}

// --- What a symbol may have ------------------------------------------------------------------------------------------

std::vector<ZExCSymbolDesc> ZExWeldSymbolHelper::getWelds(const ZExCSubWelding& subWelding, ELocation location)
{
    std::vector<ZExCSymbolDesc> symbols;
    if (!subWelding)
        return symbols;
    // One answer does for the whole list, as all its symbols would stand on the same side of the
    // line.
    const bool isFlipped = IsFlipped(location, subWelding.GetArrowSidePosition());
    for (const ZExWeldCatalog::Symbol& each : ZExWeldCatalog::GetSymbols(subWelding.GetState()->GetStandard())) {
        ZExCSymbolDesc symbol;
        symbol.type = each.type;
        symbol.group = ZExCSymbolDesc::Welds;
        symbol.stringId = location == ArrowSide ? each.arrowText : each.otherText;
        symbol.bmpType = ZExWeldSrvUtils::GetBmpType(each.type);
        symbol.isFlipped = isFlipped;
        symbols.push_back(std::move(symbol));
    }
    return symbols;
}

std::vector<ZExCSymbolDesc> ZExWeldSymbolHelper::getWeldDesc(const ZExWeldStyleWrapper& style, ELocation location)
{
    std::vector<ZExCSymbolDesc> contours;
    const std::span offered = ZExWeldCatalog::GetContours(style.GetStandard());
    // Contours that the standard lacks are listed too, but not as offered: ANSI gets FlatContour
    // with isOffered false. The loop counts on the contours having consecutive numbers.
    for (uint32_t type = FlushContour; type <= FlatContour; ++type) {
        ZExCSymbolDesc contour;
        contour.type = type;
        contour.group = ZExCSymbolDesc::Contours;
        contour.isOffered = std::ranges::count(offered, WIxSym::SubSymbolType(type)) > 0;
        contour.bmpType = ZExWeldSrvUtils::GetBmpType(type);
        contour.isFlipped = IsFlipped(location, style.GetArrowSidePosition());
        contours.push_back(std::move(contour));
    }
    return contours;
}

void ZExWeldSymbolHelper::checkVisibility(ZExCSubWelding subWelding)
{
    // 1 is the spacer, and from 2 on come the ways to stagger; 0 goes with any pair and needs no
    // check. The parameter is a copy, but it leads to the same state, so the reset arrives there.
    const int association = subWelding.associationType();
    if ((association == 1 && !allowedSpacer(subWelding)) || (association >= 2 && !allowedStaggerType(subWelding)))
        subWelding.setAssociationType(0);
}

bool ZExWeldSymbolHelper::allowedIdentLine(const ZExCSubWelding& subWelding)
{
    if (!subWelding)
        return false;
    const auto standard = subWelding.GetState()->GetStandard();
    // A weld on either side is enough. The second ones needn't be asked, as they don't stay
    // without a first.
    return standard != ZExStandardData::Ansi && standard != ZExStandardData::Jis &&
           (subWelding.weldOnArrowSide(true).weldType() != 0 || subWelding.weldOnOtherSide(true).weldType() != 0);
}

int ZExWeldSymbolHelper::allowedStaggerType(const ZExCSubWelding& subWelding)
{
    // Only the first welds count, so a fillet on top of a bevel doesn't allow staggering. The
    // result is 1 or 0.
    return subWelding.weldOnArrowSide(true).weldType() == Fillet &&
           subWelding.weldOnOtherSide(true).weldType() == Fillet;
}

bool ZExWeldSymbolHelper::allowedSpacer(const ZExCSubWelding& subWelding)
{
    // The line is tested first because its state is used right after.
    return subWelding && subWelding.GetState()->GetStandard() == ZExStandardData::Ansi &&
           IsGroove(subWelding.weldOnArrowSide(true).weldType()) &&
           IsGroove(subWelding.weldOnOtherSide(true).weldType());
}

const ZExCWeldService* ZExWeldSymbolHelper::GetSecondaryFilletService(ZExStandardStyle::StandardType)
{
    // The standard plays no part in this lookup; whether a weld can have the fillet on top is up
    // to AdmitsSecondWeld.
    return ZExWeldSrvUtils::GetService(Fillet, ZExCSymbolDesc::SecondaryFillet);
}

const ZExCWeldService* ZExWeldSymbolHelper::GetFieldService(ZExStandardStyle::StandardType)
{
    return ZExWeldSrvUtils::GetService(FieldFlag, ZExCSymbolDesc::Flags);
}

const ZExCWeldService* ZExWeldSymbolHelper::GetAllArroundService(ZExStandardStyle::StandardType)
{
    return ZExWeldSrvUtils::GetService(AllAround, ZExCSymbolDesc::Flags);
}
