/*
 * Checks who hears an event sent through TQuNotifier: an observer registers for a subject with a
 * mask of events, and NotifyOf then tells the registered observers in one phase. The tests cover
 * the mask, cancelling, observers that come and go during a notification, and an observer that is
 * itself an object with undo.
 */
#include "tqu/Notifier.h"
#include "Model.h"

TEST(Notifier, TellsWhoAskedForTheEvent)
{
    // The rows fit two bits per small code, bit 2 * code before the change and the next one after
    // it: code 4 after the change is bit 9, or 512. The large codes 1540 and 0x3002235 share bit
    // 60 before the change, where 29 would be bit 58 and stays unheard.
    const struct
    {
        uint32_t code;
        uint64_t phase;
        uint64_t events;
        bool isHeard;
    } cases[] = {
        {4, kAfterChange, 512, true},
        {4, kBeforeChange, 512, false},
        {5, kAfterChange, 512, false},
        {0, kBeforeChange, 21, true},
        {1, kBeforeChange, 21, true},
        {1540, kBeforeChange, 0x1000000000000000, true},
        {0x3002235, kBeforeChange, 0x1000000000000000, true},
        {1540, kAfterChange, 0x1000000000000000, false},
        {29, kBeforeChange, 0x1000000000000000, false},
        {12, kAfterChange, 0x200008000200000A, true},
    };
    for (const auto& [code, phase, events, isHeard] : cases) {
        int subject = 0, heard = 0;
        TQuFunctionalObjectObserver observer([&](TQuEvent& event) {
            ++heard;
            EXPECT_EQ(event.IsPre(), phase == kBeforeChange);
            return false;
        });
        TQuNotifier::NotifyOnEventTo(&subject, observer, events);
        TQuEvent event(&subject, code);
        TQuNotifier::NotifyOf(event, phase);
        EXPECT_EQ(heard, isHeard) << code;
    }
}

TEST(Notifier, OnlyTheBeforePhaseCanBeCancelled)
{
    int subject = 0;
    TQuFunctionalObjectObserver observer([](TQuEvent& event) {
        event.Cancel();
        return false;
    });
    TQuNotifier::NotifyOnEventTo(&subject, observer, ~0ull);
    TQuEvent event(&subject, 1);
    EXPECT_TRUE(TQuNotifier::NotifyOf(event, kAfterChange));
    EXPECT_FALSE(TQuNotifier::NotifyOf(event, kBeforeChange));
}

TEST(Notifier, ObserversComeAndGoWhileTheyAreTold)
{
    std::string log;
    auto subject = std::make_unique<int>();
    std::unique_ptr<TQuFunctionalObjectObserver> first, second, third, late;
    const auto observe = [&](std::unique_ptr<TQuFunctionalObjectObserver>& observer, std::function<bool()> action) {
        observer = std::make_unique<TQuFunctionalObjectObserver>([action](TQuEvent&) { return action(); });
        TQuNotifier::NotifyOnEventTo(subject.get(), *observer, ~0ull);
    };
    observe(first, [&] {
        log += "1";
        second.reset();
        if (!late)
            observe(late, [&] { return log += "4", false; });
        return false;
    });
    observe(second, [&] { return log += "2", false; });
    observe(third, [&] { return log += "3", log.size() > 4; });
    TQuEvent event(subject.get(), 1);
    TQuNotifier::NotifyOf(event, kBeforeChange);
    TQuNotifier::NotifyOf(event, kBeforeChange);
    TQuNotifier::NotifyOf(event, kBeforeChange);
    // Round one gives 13: second is gone before its turn, and late, added meanwhile, has to wait.
    // Round two gives 134. In round three the log is longer than 4, so third returns true and late
    // isn't told.
    EXPECT_EQ(log, "1313413");
    third.reset();
    observe(third, [&] {
        log += "5";
        TQuNotifier::EraseSubject(subject.get());
        subject.reset();
        return false;
    });
    // The new third stands behind late, hence 145. It ends the subject in the middle of being
    // told.
    log.clear();
    TQuNotifier::NotifyOf(event, kBeforeChange);
    EXPECT_EQ(log, "145");
    EXPECT_FALSE(first->HasSubject());
}

namespace {

class Follower : public TQuIDed, public TQuObjectObserver
{
    TQU_META(Follower)

public:
    explicit Follower(TQuRef<Plate> plate) { TQuNotifier::NotifyOnEventTo(plate, *this, ~0ull); }
    bool OnEvent(TQuEvent&) override { return ++heard, false; }
    void Erased(const TQuSubject&) override { heard = -1; }

    int heard = 0;
};
TQU_TRANSIENT_META_IMPL(Follower, TQuIDed)

} // namespace

TEST(Notifier, DeletedObjectsAreDeaf)
{
    TQuDatabase database;
    const TQuRef<Plate> plate = TQuNew<Plate>(database.MainSegment());
    TQuRef<Follower> follower;
    Do(database, [&] {
        // Without this change of a saved object the transaction would leave no step to undo, as
        // the follower is transient.
        plate->width = 2;
        follower = TQuNew<Follower>(database.TransientSegment(), plate);
    });
    // A plain reference, because heard is read below while the creation of the follower is undone.
    const Follower& object = *follower;
    const auto notify = [&] {
        TQuEvent event(plate, 1);
        TQuNotifier::NotifyOf(event, kAfterChange);
    };
    notify();
    TQuTxnMgr::UndoTxn();
    notify();
    EXPECT_EQ(object.heard, 1);
    TQuTxnMgr::RedoTxn();
    notify();
    EXPECT_EQ(object.heard, 2);
    TQuRefDeleteTarget(plate);
    EXPECT_EQ(object.heard, -1);
}
