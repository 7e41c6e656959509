/*
 * Checks which selections a filter lets through and what it makes of them. Type items are
 * alternatives, of which one has to admit the selection, while entity items must all agree and may
 * also replace it by another. Populate sends selections through both stages into a set. The last
 * test covers generators, which are registered for an object type and a kind of document as long
 * as they live.
 */
#include "TestSelection.h"

#include "KU/SelectionFilter.h"
#include "KU/SelectionGenerator.h"
#include "tqu/Database.h"

using testing::ElementsAre;

namespace {
// Sub-types: 1 odd numbers, 2 even numbers.
class NumberFilter : public ZOxTypeFilterItem
{
public:
    explicit NumberFilter(uint32_t subtypes) : ZOxTypeFilterItem(typeid(NumberSelection), subtypes, true) {}

    // The base goes first because the cast below is used without a check and needs a
    // NumberSelection. After that the parity picks the bit: 13 asks for 1, 22 for 2.
    bool Qualify(const SmartPtr<ZOxSelection>& selection) override
    {
        if (!ZOxTypeFilterItem::Qualify(selection))
            return false;
        return CanSelectAll() || IsSelectable(DynamicCast<NumberSelection>(selection)->number % 2 ? 1 : 2);
    }
    // Asks with every bit set, so one held bit is enough. A word of zero holds none, although it
    // admits everything.
    bool HoldsAnyBit() const { return IsSelectable(~0u); }
};

// Gives the tens for a number.
class TensFilter : public ZOxEntityFilterItem
{
public:
    TensFilter() : ZOxEntityFilterItem(nullptr, true) {}

    // Integer division drops the last digit: 25 / 10 * 10 is 20.
    bool TranslateSelection(const SmartPtr<ZOxSelection>& accepted, SmartPtr<ZOxSelection>& result) override
    {
        result = Number(DynamicCast<NumberSelection>(accepted)->number / 10 * 10);
        return true;
    }
};
} // namespace

// Zero stands for no restriction and not for nothing. The word 4 shows the difference: it holds a
// bit, but neither 1 nor 2, and so admits no number.
TEST(SelectionFilter, ASubtypeWordOfZeroAdmitsAll)
{
    const struct
    {
        uint32_t subtypes;
        bool odd, even;
    } cases[] = {{0, true, true}, {1, true, false}, {2, false, true}, {3, true, true}, {4, false, false}};
    for (const auto& [subtypes, odd, even] : cases) {
        NumberFilter& item = *new NumberFilter(subtypes);
        ZOxSelectionFilter filter;
        filter.Add(&item);
        EXPECT_EQ(filter.Qualify(Number(1)), odd) << subtypes;
        EXPECT_EQ(filter.Qualify(Number(2)), even) << subtypes;
        EXPECT_EQ(item.HoldsAnyBit(), subtypes != 0);

        // A filter whose one item is inactive passes nothing, whereas one without items passes
        // everything but null.
        item.SetActive(false);
        EXPECT_FALSE(filter.Qualify(Number(1)) || filter.Qualify(Number(2)));
        EXPECT_FALSE(filter.PreQualify(typeid(NumberSelection)));
    }
}

TEST(SelectionFilter, PassesWhatATypeItemAdmitsAndEveryEntityItemLetsThrough)
{
    ZOxSelectionFilter filter;
    EXPECT_TRUE(filter.Qualify(Number(1)));
    EXPECT_TRUE(filter.PreQualify(typeid(OtherSelection)));
    EXPECT_FALSE(filter.Qualify(nullptr));

    // With false the item shuts out the given entity, here 5, and lets others pass. It says
    // nothing about types, so PreQualify still accepts them.
    filter.Add(MakeCounted<ZOxEntityFilterItem>(Number(5), false));
    EXPECT_TRUE(filter.PreQualify(typeid(OtherSelection)));
    EXPECT_FALSE(filter.Qualify(Number(5)));
    EXPECT_TRUE(filter.Qualify(Number(6)));

    filter.Add(MakeCounted<NumberFilter>(1u));
    filter.Add(MakeCounted<ZOxTypeFilterItem>(typeid(OtherSelection), 0u, true));
    EXPECT_TRUE(filter.PreQualify(typeid(OtherSelection)));
    // From the first type item on, one of them has to admit the selection. 6 is even, and the
    // number item takes odd ones.
    EXPECT_FALSE(filter.Qualify(Number(6)));
    EXPECT_TRUE(filter.Qualify(MakeCounted<OtherSelection>(6)));
    // Its type is admitted, but the item made from Number(5) excludes it all the same.
    EXPECT_FALSE(filter.Qualify(MakeCounted<OtherSelection>(5)));

    // With true the item lets through its own entity alone, so 9 is refused although it is odd and
    // not excluded.
    filter.Add(MakeCounted<ZOxEntityFilterItem>(Number(7), true));
    EXPECT_FALSE(filter.Qualify(Number(9)));
    EXPECT_TRUE(filter.Qualify(Number(7)));
}

TEST(SelectionFilter, PopulatesASetWithWhatItMakesOfTheSelections)
{
    ZOxSelectionFilter filter;
    filter.Add(MakeCounted<NumberFilter>(1u));
    filter.Add(MakeCounted<TensFilter>());
    const auto set = SetOf({30});
    set->Populate(SetOf({11, 12, 13, 22, 25}), filter);
    // The odd numbers 11, 13 and 25 become 10, 10 and 20. The second 10 is already there, and the
    // 30 from before keeps its place.
    EXPECT_THAT(NumbersOf(set), ElementsAre(30, 10, 20));
}

TEST(SelectionGenerator, MakesTheSelectionOfAnObjectInItsKindOfDocument)
{
    struct Document : QOxDocument, TQuInterface
    {
        explicit Document(TQuDatabase& database) : TQuInterface(database, JAxGuidForQOxDocument) {}
        EType GetDocumentType() const override { return PartDocument; }
    };
    TQuDatabase database;
    const Document document(database);
    const KUxPathedObject object(KUxPath(&database), MakeCounted<KUxIDedObject>(TQuRef<TQuIDed>(), 0x5014600u));
    EXPECT_FALSE(JAxSelection::Generate(object));
    {
        const auto make = [](KUxPathedObject object) -> JAxSelection* {
            // The mask leaves 0x4600 of 0x5014600, which proves below that this function was given
            // the right object.
            return new NumberSelection(object.Object()->GetObjectType() & 0xff00);
        };
        const KUxSelectionGenerator assembly(QOxDocument::AssemblyDocument, 0x5014600,
                                             [](KUxPathedObject) { return static_cast<JAxSelection*>(nullptr); });
        EXPECT_FALSE(JAxSelection::Generate(object));
        const KUxSelectionGenerator part(QOxDocument::PartDocument, 0x5014600, make);
        const auto selection = DynamicCast<NumberSelection>(JAxSelection::Generate(object));
        ASSERT_TRUE(selection);
        EXPECT_EQ(selection->number, 0x4600);
    }
    // Both generators ended with the block, and their registration with them.
    EXPECT_FALSE(JAxSelection::Generate(object));
}
