/*
 * Checks selection sets, their observers, batching and the manager of named sets. A set keeps
 * equal selections once and in order, and tells its observers the net change. A batcher holds back
 * notifications until the outermost one ends. The manager adds named sets to four fixed ones and
 * reports when something in the sets it knows has changed.
 */
#include "TestSelection.h"

#include "KU/SelectionSetMgr.h"

#include <random>

using testing::ElementsAre;
using testing::IsEmpty;

TEST(SelectionSet, HoldsEachThingOnceInOrder)
{
    const auto set = SetOf({3, 1, 2, 1, 3});
    EXPECT_THAT(NumbersOf(set), ElementsAre(3, 1, 2));

    // A removed selection loses its place: 3 was first and comes back at the end.
    set->Subtract(SetOf({3}));
    set->Union(SetOf({3, 2}));
    EXPECT_THAT(NumbersOf(set), ElementsAre(1, 2, 3));
    EXPECT_TRUE(set->Contains(SetOf({3, 1})));
    EXPECT_FALSE(set->Contains(SetOf({3, 4})));
    // An empty set doesn't count as contained, other than in mathematics.
    EXPECT_FALSE(set->Contains(SetOf({})));

    // The set's own order stays, 1 before 3, whatever the order of the argument.
    set->Intersect(SetOf({3, 1, 7}));
    EXPECT_THAT(NumbersOf(set), ElementsAre(1, 3));
    // The set is its own argument here, so none of these calls may empty or alter it before having
    // read it.
    set->SetSelections(set);
    set->Union(set);
    EXPECT_THAT(NumbersOf(set), ElementsAre(1, 3));
    set->Subtract(set);
    EXPECT_THAT(NumbersOf(set), IsEmpty());
}

// Runs the set beside a std::set, and both must agree on every answer. The fixed seed makes a
// failure repeatable, and just 60 different numbers make hits and misses both frequent.
TEST(SelectionSet, FindsItsSelectionsWhateverItsSize)
{
    const auto set = MakeCounted<ZOxSelectionSet>();
    std::set<int> expected;
    std::minstd_rand random(1);
    for (int i = 0; i < 2000; ++i) {
        const int number = random() % 60;
        const auto selection = Number(number);
        ASSERT_EQ(set->Contains(selection) != nullptr, expected.contains(number)) << i;
        // Changes direction every 400 steps: first four of five operations add, then one of five,
        // so that the set passes through its sizes both ways.
        if (random() % 5 < (i / 400 % 2 ? 1 : 4)) { // grows and shrinks
            EXPECT_EQ(set->Add(selection), expected.insert(number).second);
        } else
            EXPECT_EQ(set->Remove(selection), expected.erase(number) == 1);
    }
    auto numbers = NumbersOf(set);
    std::sort(numbers.begin(), numbers.end());
    EXPECT_THAT(numbers, testing::ElementsAreArray(expected));
}

TEST(SelectionSet, TakesNoMoreThanItsMaximum)
{
    const auto set = SetOf({1});
    set->SetMaxSize(2);
    set->SetSelections(SetOf({4, 5, 6}));
    // The old selection makes room first, then 4 and 5 fill the two places and 6 is dropped
    // without an error.
    EXPECT_THAT(NumbersOf(set), ElementsAre(4, 5));
    EXPECT_FALSE(set->Add(Number(7)));
}

TEST(SelectionSet, ItsSorterOrdersAndChoosesAmongEqualOnes)
{
    const auto set = MakeCounted<ZOxSelectionSet>();
    RankSorter sorter;
    set->SetSelectionSorter(&sorter);
    for (const auto& [number, rank] : {std::pair(1, 5), {2, 3}, {3, 5}, {4, 4}, {1, 2}, {2, 9}})
        set->Add(Number(number, rank));
    // Lower ranks come first and also win among equal numbers: 1 moves from rank 5 to rank 2, and
    // 2 keeps rank 3 against 9. That leaves the ranks 2, 3, 4 and 5.
    EXPECT_THAT(NumbersOf(set), ElementsAre(1, 2, 4, 3));
}

namespace {
// Turns each notification into a short word, so that a test can compare kind, content and order in
// one string.
class Recorder : public ZOxSelectionSetObserver
{
public:
    void OnAdd(SmartPtr<ZOxSelectionSet> set) override { Tell("+", set); }
    void OnAdd(SmartPtr<ZOxSelection> selection) override { Tell("+", selection); }
    void OnRemove(SmartPtr<ZOxSelectionSet> set) override { Tell("-", set); }
    void OnRemove(SmartPtr<ZOxSelection> selection) override { Tell("-", selection); }
    void OnSetDeleted() override { log += "deleted "; }
    void OnEndBatch() override { log += "batch "; }
    void OnCompositeChange() override { log += "changed "; }

    // Empties the log as well, so each step is compared with its own notifications alone.
    std::string Take() { return std::exchange(log, {}); }

private:
    // The numbers follow each other without a separator, {45} for 4 and 5, which is clear for
    // single digits only.
    void Tell(const char* sign, const SmartPtr<ZOxSelectionSet>& set)
    {
        log += sign + std::string("{");
        for (const int number : NumbersOf(set))
            log += std::to_string(number);
        log += "} ";
    }
    void Tell(const char* sign, const SmartPtr<ZOxSelection>& selection)
    {
        log += sign + std::to_string(DynamicCast<NumberSelection>(selection)->number) + " ";
    }

    std::string log;
};
} // namespace

TEST(SelectionSet, TellsObserversWhatReallyChanged)
{
    auto set = SetOf({1, 2});
    Recorder each, once;
    // This observer gets one OnCompositeChange where the other gets a removal and an addition. A
    // change that consists of one of them reaches both alike.
    once.NotifyOnce(true);
    set->AddObserver(&each);
    // Added twice but told once, as the expected strings show.
    set->AddObserver(&each);
    set->AddObserver(&once);

    // The order of the cases matters, since each starts from what the one before has left. When
    // {1, 2, 3, 4, 5} becomes {5, 6}, the 5 stays and isn't mentioned.
    const struct
    {
        std::function<void()> change;
        std::string each, once;
    } cases[] = {
        {[&] { set->Add(Number(3)); }, "+3 ", "+3 "},
        {[&] { set->Add(Number(3)); }, "", ""},
        {[&] { set->Remove(Number(9)); }, "", ""},
        {[&] { set->Union(SetOf({2, 4, 5})); }, "+{45} ", "+{45} "},
        {[&] { set->SetSelections(SetOf({5, 6})); }, "-{1234} +{6} ", "changed "},
        {[&] { set->SetSelections(SetOf({5, 6, 7})); }, "+{7} ", "+{7} "},
        {[&] { set->Remove(Number(7)); }, "-7 ", "-7 "},
        {[&] { set->RemoveAll(); }, "-{56} ", "-{56} "},
        {[&] { set->RemoveAll(); }, "", ""},
        {[&] { set = nullptr; }, "deleted ", "deleted "},
    };
    for (const auto& [change, eachHeard, onceHeard] : cases) {
        change();
        EXPECT_EQ(each.Take(), eachHeard);
        EXPECT_EQ(once.Take(), onceHeard);
    }
}

TEST(SelectionSet, SurvivesObserversThatEndWhileTheyAreTold)
{
    struct Ending : ZOxSelectionSetObserver
    {
        void OnAdd(SmartPtr<ZOxSelection>) override { action(); }
        std::function<void()> action;
    };
    auto set = SetOf({});
    auto first = std::make_unique<Ending>(), second = std::make_unique<Ending>();
    set->AddObserver(first.get());
    set->AddObserver(second.get());
    second->action = [] { ADD_FAILURE() << "told after its end"; };
    // Runs in the middle of the set's notification and ends the observer still to be told, the set
    // itself and finally the observer being told. That last reset also destroys this function, so
    // nothing may follow it.
    first->action = [&] {
        second.reset();
        set = nullptr;
        first.reset();
    };
    set->Add(Number(1));
    // Also proves that the first observer was told at all.
    EXPECT_FALSE(first);
}

TEST(SelectionBatcher, TellsRegisteredObserversOnceAtTheEnd)
{
    Recorder observer;
    {
        const ZOxSelectionBatcher outer;
        // Registered, but it ends before the outer batcher does, as locals are destroyed in
        // reverse order. The batcher must have forgotten it by then.
        Recorder gone;
        ZOxSelectionBatcher::Register(&gone);
        {
            const ZOxSelectionBatcher inner;
            ZOxSelectionBatcher::Register(&observer);
            ZOxSelectionBatcher::Register(&observer);
        }
        EXPECT_TRUE(ZOxSelectionBatcher::Batching());
        // The end of the inner batcher tells nobody. The single "batch " below comes from the
        // outer one, despite two registrations.
        EXPECT_EQ(observer.Take(), "");
    }
    EXPECT_FALSE(ZOxSelectionBatcher::Batching());
    EXPECT_EQ(observer.Take(), "batch ");
}

TEST(SelectionSetMgr, KeepsNamedSetsInTheOrderOfTheirRegistration)
{
    ZOxSelectionSetMgr sets;
    const auto first = sets.Add(L"Pick"), other = sets.Add(L"Other"), second = SetOf({1});
    // A second set under the same name doesn't push the first one out: both stay listed, and Get
    // finds the later one.
    EXPECT_EQ(sets.Add(L"Pick", second), second);
    EXPECT_EQ(sets.Get(L"Pick", false), second);
    EXPECT_EQ(sets.Get(L"None", false), nullptr);
    EXPECT_THAT(sets.GetSelectionSets(),
                ElementsAre(sets.GetPreviewSelectionSet(), sets.GetPreSelectionSet(), sets.GetDrawSelectionSet(),
                            sets.GetModifierSelectionSet(), first, other, second));

    // With a set given, just that one leaves the name. Without it, as below, the name is gone.
    sets.Remove(L"Pick", first);
    EXPECT_EQ(sets.Get(L"Pick", false), second);
    sets.Remove(L"Pick");
    EXPECT_EQ(sets.Get(L"Pick", false), nullptr);

    sets.GetPreSelectionSet()->Add(Number(1));
    // Drops the registered sets. The four fixed ones stay, and so does what they contain.
    sets.RemoveAll();
    EXPECT_EQ(sets.GetSelectionSets().size(), 4u);
    EXPECT_EQ(sets.GetPreSelectionSet()->GetCount(), 1u);
}

TEST(SelectionSetMgr, TellsWhenSomethingElseIsToBeHighlighted)
{
    int changes = 0;
    ZOxSelectionSetMgr sets([&] { ++changes; });
    // Resets the counter, so each call counts from the one before.
    const auto expectChange = [&](int count, const char* what) { EXPECT_EQ(std::exchange(changes, 0), count) << what; };
    sets.GetPreSelectionSet()->Add(Number(1));
    // Replacing the selection is one change, though it removes and adds.
    sets.GetPreSelectionSet()->SetSelections(SetOf({2, 3}));
    expectChange(2, "selected, and replaced");
    const auto set = SetOf({4});
    sets.Add(L"A", set);
    sets.Add(L"B", set);
    expectChange(2, "registered");
    // The same set is still registered as "B", so nothing visible has changed.
    sets.Remove(L"A", set);
    expectChange(0, "still registered");
    set->Add(Number(5));
    sets.RemoveAll();
    expectChange(2, "changed, and no longer registered");
    // The manager no longer listens to this set, although the test still holds it.
    set->RemoveAll();
    expectChange(0, "nobody sees it any more");
}
