// The pictures of weld symbols, and what each drafting standard offers of them.
#include "Command/Weld/WeldData.h"
#include "JAx/Message.h"
#include "Ze/Weld/Resources.h"

namespace {
// Of the arrow side, and of the other. Most pictures stand on their head there.
struct WeldBitmaps
{
    WIxSym::SubSymbolType type;
    // The two ids are equal where one picture serves both sides, as with Stud (2933).
    uint32_t arrow, other;
};
using enum WIxSym::SubSymbolType;

// Shared by the standards, except where a table below replaces a row. No id may appear under two
// types, because GetSymbolTypeFromBitmapId goes back from an id to its type.
constexpr WeldBitmaps kWeldBitmaps[] = {
    {Fillet, 2886, 2885},
    {Plug, 2907, 2906},
    {Slot, 2922, 2921},
    {Stud, 2933, 2933},
    {Spot, 2923, 2923},
    {SpotInMiddle, 2924, 2924},
    {Seam, 2913, 2913},
    {SeamInMiddle, 2914, 2914},
    {Back, 2863, 2862},
    {Surfacing, 2935, 2934},
    {EdgeFlange, 2882, 2881},
    {CornerFlange, 2918, 2917},
    {Square, 2916, 2916},
    {Scarf, 2912, 2912},
    {VGroove, 2920, 2919},
    {Bevel, 2867, 2866},
    {UGroove, 2939, 2938},
    {JGroove, 2896, 2895},
    {FlareV, 2891, 2890},
    {FlareBevel, 2889, 2888},
    {OldEdge, 2883, 2883},
    {Fold, 2893, 2892},
    {Inclined, 2894, 2894},
    {SurfaceJoint, 2936, 2936},
    {SteepV, 2932, 2931},
    {SteepBevel, 2930, 2929},
    {BroadV, 2941, 2940},
    {BroadBevel, 2869, 2868},
    {RemovableBacking, 2911, 2910},
    {PermanentBacking, 2905, 2904},
    {MeltThrough, 2900, 2899},
    {Insert, 2871, 2870},
    {ThreeSides, 2865, 2864},
    {Test, 2884, 2884},
    {Stake, 3211, 3211},
    {Edge, 3228, 3227},
    {ArcStud, 3249, 3249},
    {DeepSeam, 3251, 3250},
};
constexpr WeldBitmaps kJisBitmaps[] = {{Spot, 2925, 2925}, {Seam, 2915, 2915}, {RemovableBacking, 2909, 2908}};
// This pair also stands in kJisBitmaps, so the search by id finds it there without reading this
// table. An id added here alone would come back as None.
constexpr WeldBitmaps kAnsiBitmaps[] = {{RemovableBacking, 2909, 2908}};

// The standard's own table is searched before the shared one, so its rows win. RemovableBacking on
// the arrow side gives 2909 under Jis but 2911 under Iso, while Fillet has no row of its own under
// Jis and falls through to 2886.
uint32_t FindWeldBitmap(ZExStandardStyle::StandardType standard, WIxSym::SubSymbolType type, bool isArrowSide)
{
    // Stays empty for the other standards, and the loop then passes straight on to the shared
    // table.
    std::span<const WeldBitmaps> own;
    if (standard == ZExStandardData::Jis)
        own = kJisBitmaps;
    else if (standard == ZExStandardData::Ansi)
        own = kAnsiBitmaps;
    for (const std::span<const WeldBitmaps> table : {own, std::span<const WeldBitmaps>(kWeldBitmaps)})
        if (const auto found = std::ranges::find(table, type, &WeldBitmaps::type); found != table.end())
            return isArrowSide ? found->arrow : found->other;
    // None has no row in the tables and ends here, which gives the first entry of GetSymbolList
    // its picture.
    return IDB_WELD_NONE;
}
} // namespace

// Needs no standard and does not tell the sides apart: 2886 and 2885 both give Fillet. An id in
// neither table gives None.
WIxSym::SubSymbolType QVxWeldData::GetSymbolTypeFromBitmapId(uint32_t bitmap)
{
    for (const std::span<const WeldBitmaps> table : {std::span<const WeldBitmaps>(kWeldBitmaps), {kJisBitmaps}})
        for (const WeldBitmaps& each : table)
            if (each.arrow == bitmap || each.other == bitmap)
                return each.type;
    return None;
}

uint32_t QVxWeldData::GetArrowSideBitmapId(WIxSym::SubSymbolType type) const
{
    return FindWeldBitmap(m_standard, type, true);
}

uint32_t QVxWeldData::GetOtherSideBitmapId(WIxSym::SubSymbolType type) const
{
    return FindWeldBitmap(m_standard, type, false);
}

// Fills three parallel lists, where one index means the same symbol in each. Earlier contents are
// dropped.
void QVxWeldData::GetSymbolList(std::vector<uint32_t>& types, std::vector<uint32_t>& bitmaps,
                                std::vector<CString>& texts, int version, bool isArrowSide) const
{
    types.clear();
    bitmaps.clear();
    texts.clear();
    // The one place that appends, which keeps the three lists equally long.
    const auto add = [&](WIxSym::SubSymbolType type, uint32_t text) {
        types.push_back(type);
        bitmaps.push_back(FindWeldBitmap(m_standard, type, isArrowSide));
        texts.push_back(JAxUtil::LoadJAxMessage(text));
    };
    add(None, MSG_WELD_NONE);
    // From version 3 on, Edge is listed as itself. Below that, Ansi and Jis leave it out and the
    // other standards put OldEdge in its place with Edge's text: version 2 under Iso shows picture
    // 2883 instead of 3228 or 3227.
    constexpr int kFirstWithEdge = 3;
    const bool hadEdge = m_standard != ZExStandardData::Ansi && m_standard != ZExStandardData::Jis;
    for (const ZExWeldCatalog::Symbol& each : ZExWeldCatalog::GetSymbols(m_standard)) {
        const uint32_t text = isArrowSide ? each.arrowText : each.otherText;
        if (each.type != Edge || version >= kFirstWithEdge)
            add(each.type, text);
        else if (hadEdge)
            add(OldEdge, text);
    }
}

void QVxWeldData::GetArrowSideSymbolList(std::vector<uint32_t>& types, std::vector<uint32_t>& bitmaps,
                                         std::vector<CString>& texts, int version) const
{
    GetSymbolList(types, bitmaps, texts, version, true);
}

void QVxWeldData::GetOtherSideSymbolList(std::vector<uint32_t>& types, std::vector<uint32_t>& bitmaps,
                                         std::vector<CString>& texts, int version) const
{
    GetSymbolList(types, bitmaps, texts, version, false);
}

void QVxWeldData::GetArrowSideContourList(std::vector<QVxBitmapComboItem>& items) const
{
    // The second number belongs to the standard and is not the position in the list: picture 2878
    // goes with 2 under Ansi but with 1 under Iso.
    if (m_standard == ZExStandardData::Ansi)
        items = {{2879, 0}, {2878, 2}, {3174, 4}, {3173, 6}};
    else if (m_standard == ZExStandardData::Jis)
        items = {{2879, 0}, {2878, 1}, {3174, 4}, {3173, 6}};
    else
        items = {{2879, 0}, {2878, 1}, {3174, 3}, {3173, 5}, {3172, 8}, {3171, 7}};
}

void QVxWeldData::GetOtherSideContourList(std::vector<QVxBitmapComboItem>& items) const
{
    if (m_standard == ZExStandardData::Ansi)
        items = {{2879, 0}, {2878, 2}, {2874, 4}, {2872, 6}};
    else if (m_standard == ZExStandardData::Jis)
        items = {{2879, 0}, {2878, 8}, {2874, 3}, {2872, 5}};
    else
        items = {{2879, 0}, {2878, 1}, {2874, 3}, {2872, 5}, {2876, 8}, {2880, 7}};
}

void QVxWeldData::GetFinishingMethodList(std::vector<uint32_t>& messages) const
{
    // An empty span from the catalog leaves the caller with an empty list, not with the old one.
    const std::span<const uint32_t> methods = ZExWeldCatalog::GetFinishingMethods(m_standard);
    messages.assign(methods.begin(), methods.end());
}
