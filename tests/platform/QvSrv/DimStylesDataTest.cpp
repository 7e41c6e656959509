#include "QvSrv/Dimension/DimStylesData.h"
#include "KU/Document.h"
#include "ZOSrv/App.h"
#include "ZOSrv/SceneDoc.h"
#include "Ze/StandardStyle.h"

#include <set>

namespace {
constexpr ZExDimStyle::eHoleType kBlind = ZExDimStyle::eBlindHole, kThrough = ZExDimStyle::eThroughHole;
}

TEST(DimStylesData, EachSettingHasANumberOfItsOwn)
{
    const std::pair<int, int> ranges[] = {{135, 188}, {192, 207}, {235, 312}, {315, 336},
                                          {342, 354}, {356, 357}, {360, 373}};
    size_t expected = 0;
    for (const auto& [first, last] : ranges)
        expected += last - first + 1;
    std::set<int> numbers;
    for (int value = 0; value < int(ZExNoteValue::Count); ++value)
        for (int attribute = 0; attribute <= int(ZExNoteAttribute::AltTolPrecision); ++attribute) {
            const int number = ZExNoteSettings::GetNumber(ZExNoteValue(value), ZExNoteAttribute(attribute));
            if (number < 0)
                continue;
            EXPECT_TRUE(numbers.insert(number).second) << number;
            EXPECT_TRUE(std::ranges::any_of(ranges, [&](const auto& range) {
                return number >= range.first && number <= range.second;
            })) << number;
        }
    EXPECT_EQ(numbers.size(), expected);
}

TEST(DimStylesData, TypesOfHolesHaveTheirOwnSettingsAndOnlyUnusualOnesAreKept)
{
    ZOxApp app(L"Test");
    ZOxSceneDoc* const document = app.NewDocument(QOxDocument::PartDocument);
    KUxStylesManager& styles = KUxStylesManager::Of(document->GetTQuDb());
    const TQuRef<ZOxStylesCollection> dimensions =
        styles.GetStylesCollection(ZExDimensionStyle::GetInternalStylesCollectionNameStatic());
    const auto style = TQuRefCast<ZExDimensionStyle>(dimensions->AddStyle(L"Shop"));
    const auto standard = TQuRefCast<ZExStandardStyle>(
        styles.GetStylesCollection(ZExStandardStyle::m_sStandardCollectionName)->AddStyle(L"House"));
    ZExStandardData ofHouse;
    ofHouse.dimensionStyle.name = L"Shop";
    standard->SetData(ofHouse);
    standard->GetOwningCollection()->SetDefaultStyle(standard);

    const ZExDimensionStyleWrapper wrapper{TQuRef<TQuIDed>(standard)};
    ASSERT_EQ(wrapper.GetStyle(), style) << "that of the document's standard";
    QVxDimStylesData data;
    data.SetValuesFromStyle(wrapper, document);
    EXPECT_EQ(data.GetHoleDiaPrecision(kBlind), 3);
    EXPECT_TRUE(data.GetHoleUseGlobalPrecision(kBlind));

    data.SetHoleDiaPrecision(kBlind, 1);
    data.SetHoleDiaLowerTolerance(kBlind, -0.01);
    data.SetHoleUseDefault(kBlind, false);
    data.SetHoleFormat(kBlind, L"D<DIA>");
    EXPECT_EQ(data.GetHoleDiaPrecision(kThrough), 3);
    EXPECT_EQ(data.GetHoleFormat(kThrough), L"\xD8<DIA>");
    EXPECT_TRUE(data.GetEditFlag(135));
    EXPECT_FALSE(data.GetEditFlag(136));

    ZExDimensionStyleData stored = style->GetData();
    stored.notes = data.GetNotes();
    style->SetData(stored);
    const KUxStyleValues values = style->GetValues(); // as files have them
    ASSERT_TRUE(style->SetValues(values));
    data.SetValuesFromStyle(wrapper, document);
    EXPECT_EQ(data.GetHoleDiaPrecision(kBlind), 1);
    EXPECT_DOUBLE_EQ(data.GetHoleDiaLowerTolerance(kBlind), -0.01);
    EXPECT_EQ(data.GetHoleFormat(kBlind), L"D<DIA>");
    EXPECT_FALSE(data.GetEditFlag(135)) << "the style says so itself";

    data.SetHoleDiaPrecision(kBlind, 3);
    data.SetHoleDiaLowerTolerance(kBlind, 0);
    data.SetHoleUseDefault(kBlind, true);
    data.SetHoleFormat(kBlind, L"");
    EXPECT_EQ(data.GetNotes(), ZExNoteSettings());
}
