/*
 * Checks how weld data keeps the two sides of a symbol and how they pass through a
 * ZExWeldSymbolData and back. The helpers either list the symbols a standard offers for one side
 * or fill both sides with values that differ, so that a mix-up of sides shows. The tests then swap
 * the sides, write the data to a symbol, read it into other data, and link a side to the fillet
 * bead. Two things matter throughout: the standard decides which side of the symbol the arrow's
 * values go to, and a value that is hidden for a while is kept.
 */
#include "Command/Weld/WeldData.h"

namespace {
using Standard = ZExStandardData::EBasis;

// The vectors run in parallel: index i in types and in bitmaps means the same symbol.
struct Lists
{
    std::vector<uint32_t> types, bitmaps;
    std::vector<CString> texts;
};

Lists GetSymbols(Standard standard, int version, bool isArrowSide = true)
{
    const QVxWeldData data(nullptr, standard);
    Lists lists;
    if (isArrowSide)
        data.GetArrowSideSymbolList(lists.types, lists.bitmaps, lists.texts, version);
    else
        data.GetOtherSideSymbolList(lists.types, lists.bitmaps, lists.texts, version);
    return lists;
}

// The arrow side gets a groove with a second symbol on top, the other side a back weld with its
// own method, contour and prefix.
void Fill(QVxWeldData& data)
{
    data.SetArrowSideType(WIxSym::VGroove);
    data.SetArrowSmallLegValue(L"3");
    data.SetArrowAngleValue(L"60");
    data.SetArrowSecondarySymbol(true);
    data.SetArrowSecondarySizeValue(L"7");
    data.SetOtherSideType(WIxSym::Back);
    data.SetOtherMethodValue(L"G");
    data.SetOtherContourIndex(2);
    data.SetOtherPrefix(L"(E)");
    data.SetTailNote(L"A-2");
}
} // namespace

TEST(WeldData, OffersTheSymbolsOfEachStandardAndKeepsThemOnTheOtherSide)
{
    // With a new symbol, and with one from before there were edges.
    const std::tuple<Standard, size_t, size_t> counts[] = {
        {Standard::Ansi, 26, 25}, {Standard::Iso, 28, 28}, {Standard::Din, 29, 29}, {Standard::Jis, 18, 17},
        {Standard::Bsi, 29, 29},  {Standard::Gb, 27, 27},  {Standard::Gost, 28, 28}};
    // Only Ansi and Jis differ between versions 4 and 2, by one symbol each, for example 26
    // against 25.
    for (const auto& [standard, now, before] : counts) {
        EXPECT_EQ(GetSymbols(standard, 4).types.size(), now) << int(standard);
        EXPECT_EQ(GetSymbols(standard, 2).types.size(), before) << int(standard);
        for (const bool isArrowSide : {true, false}) {
            const Lists lists = GetSymbols(standard, 4, isArrowSide);
            for (size_t i = 0; i < lists.types.size(); ++i) {
                EXPECT_EQ(QVxWeldData::GetSymbolTypeFromBitmapId(lists.bitmaps[i]), lists.types[i]);
                QVxWeldData data(nullptr, standard);
                data.SetArrowSideType(WIxSym::SubSymbolType(lists.types[i]));
                // The swap is what brings the type to the other side, so a type that this side
                // could not hold would come back changed.
                data.SwapSymbolTypes();
                EXPECT_EQ(data.GetOtherSideType(), lists.types[i]) << int(standard);
            }
        }
    }
    EXPECT_EQ(GetSymbols(Standard::Iso, 2).types[15], WIxSym::OldEdge);
    EXPECT_EQ(GetSymbols(Standard::Iso, 2).bitmaps[15], 2883u);
}

TEST(WeldData, GoesThroughASymbolAndBack)
{
    for (const Standard standard : {Standard::Ansi, Standard::Iso}) {
        // The second one starts as Ansi, so in the Iso round it has to take the standard from the
        // symbol.
        QVxWeldData data(nullptr, standard), back(nullptr, Standard::Ansi);
        Fill(data);
        data.SetArrowExtentsThruAll(false);
        ZExWeldSymbolData symbol;
        data.PopulateWeldSymbolData(symbol);
        const bool isAbove = standard == Standard::Iso; // where the standard has the side of the arrow
        EXPECT_EQ((isAbove ? symbol.otherSide : symbol.arrowSide).angle, L"60");

        // A link left in place would show the bead's value instead of the 3 that the symbol
        // brings.
        back.SetArrowLinkName(L"Fillet Weld 7"); // of a symbol that was shown before
        back.SetWeldSymbolData(symbol);
        EXPECT_EQ(back.GetStandardType(), standard);
        EXPECT_EQ(back.GetArrowSideType(), WIxSym::VGroove);
        EXPECT_EQ(back.GetArrowSmallLegValue(), L"3");
        EXPECT_EQ(back.GetArrowSecondarySizeValue(), L"7");
        EXPECT_EQ(back.GetOtherContourIndex(), 2);
        EXPECT_EQ(back.GetOtherMethodValue(), L"G");
        EXPECT_EQ(back.GetOtherPrefix(), L"(E)");
        EXPECT_EQ(back.GetTailNote(), L"A-2");

        // The angle of 60 goes to the other side, but the extents stay with the arrow side.
        data.SwapSymbolTypes();
        EXPECT_FALSE(data.IsArrowExtentsThruAll()) << "how far the bead runs has nothing to do with its symbol";
        EXPECT_EQ(data.GetOtherAngleValue(), L"60");
    }
}

TEST(WeldData, ShowsTheBeadOnALinkedSideAndHidesWhatAFilletOnTopHas)
{
    QVxWeldData data(nullptr, Standard::Ansi);
    data.SetFilletSmallLegValue(L"5 mm");
    data.SetOtherSmallLegValue(L"9");
    // A linked side shows the bead's 5 mm, while its own 9 stays stored beneath.
    data.SetOtherLinkName(QVxWeldData::GetLinkText());
    EXPECT_EQ(data.GetOtherSmallLegValue(), L"5 mm");
    EXPECT_EQ(data.GetArrowSmallLegValue(), L"");
    ZExWeldSymbolData symbol;
    data.PopulateWeldSymbolData(symbol);
    EXPECT_TRUE(symbol.otherSide.isLinkedToNewWeld);
    // A name that matches nothing still counts as a link. Only an empty name brings the 9 back.
    data.SetOtherLinkName(L"gone");
    EXPECT_EQ(data.GetOtherSmallLegValue(), L"5 mm");
    data.SetOtherLinkName({});
    EXPECT_EQ(data.GetOtherSmallLegValue(), L"9");

    data.SetArrowMethodValue(L"G");
    data.SetArrowContourIndex(3);
    // With a second symbol on top, the method reads as empty and the contour as 0. Both stored
    // values show again once it is taken off.
    data.SetArrowSecondarySymbol(true);
    EXPECT_EQ(data.GetArrowMethodValue(), L"");
    EXPECT_EQ(data.GetArrowContourIndex(), 0);
    data.SetArrowSecondarySymbol(false);
    EXPECT_EQ(data.GetArrowMethodValue(), L"G");
    EXPECT_EQ(data.GetArrowContourIndex(), 3);
}
