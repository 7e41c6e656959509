/*
 * Checks that transactions, undo, redo and abort bring back the right state, by comparing the
 * saved text of a database or by reading members. Do from the model turns a change into one undo
 * step, and the tests then move through the steps. Two tests make seeded random changes and
 * compare with states recorded earlier; the others take one rule each, such as steps shared by two
 * databases, checkpoints, or observers and bulletins that refuse.
 */
#include "Model.h"
#include "tqu/Resources.h"

#include <filesystem>
#include <fstream>
#include <random>

namespace {

// All saved objects with their ids and members.
std::string TextOf(const TQuDatabase& database)
{
    // The process id keeps test programs that run at the same time out of each other's file.
    // Within a process the path is used again for each call, so the file is removed at the end.
    const std::string path = std::filesystem::temp_directory_path() / ("txn" + std::to_string(getpid()));
    EXPECT_TRUE(database.Save(path).IsOk());
    std::ifstream file(path);
    std::string line, text;
    std::getline(file, line); // the next id isn't part of the model, and so the checksum isn't either
    while (std::getline(file, line))
        text += (line.starts_with("end ") ? "end" : line) + '\n';
    std::filesystem::remove(path);
    return text;
}

// Makes random changes to one database, nested up to three transactions deep, and checks after
// each abort that the text from before is back. The fixed seed repeats the same choices in the
// next run of a build, so a failing turn can be found again.
class RandomChanges
{
public:
    explicit RandomChanges(TQuDatabase& database) : m_database(database) {}

    // Gives 0 to count - 1, so count must be at least 1; callers check for empty lists first or
    // add 1.
    int Pick(int count) { return std::uniform_int_distribution(0, count - 1)(m_random); }

    // Some changes, some of them in transactions of their own, of which some are taken back.
    void Make(int depth = 0)
    {
        // Makes one to six changes, since the loop still runs once when Pick gives 0.
        for (int count = Pick(6); count >= 0; --count) {
            if (depth < 3 && Pick(4) == 0)
                MakeInside(depth);
            else
                MakeOne();
        }
    }

private:
    // Runs changes in an inner transaction, half the time without a database. Four outcomes are
    // equally likely: abort, commit and abort later, commit and undo with or without a redo, or
    // just commit.
    void MakeInside(int depth)
    {
        uint32_t id = kNoTxn;
        TQuTxnMgr::StartTxn(Pick(2) ? &m_database : nullptr, L"Step", id);
        const std::string before = TextOf(m_database);
        Make(depth + 1);
        const int outcome = Pick(4);
        if (outcome == 0) {
            TQuTxnMgr::AbortTxns(id);
            EXPECT_EQ(TextOf(m_database), before);
            return;
        }
        TQuTxnMgr::CommitTxn(id);
        if (outcome == 1) {
            MakeOne(); // what came after the step is taken back with it
            // The id is aborted after its own commit, while the transaction that Do opened around
            // it is still running.
            TQuTxnMgr::AbortTxns(id);
            EXPECT_EQ(TextOf(m_database), before);
        }
        // Nothing is compared here, because the undo may find nothing to take back. A wrong result
        // shows up later, when the caller compares the whole state.
        if (outcome == 2 && TQuTxnMgr::UndoTxn().IsOk() && Pick(2))
            TQuTxnMgr::RedoTxn();
    }

    void MakeOne()
    {
        TQuSegment& segment = m_database.MainSegment();
        // Collected anew for each change, since deletes, undos and aborts in between alter which
        // plates exist.
        std::vector<TQuRef<Plate>> plates;
        segment.ForEach([&](TQuIDed& object) {
            if (auto plate = TQuRefCast<Plate>(TQuRefBase(&object)))
                plates.push_back(plate);
        });
        if (plates.empty() || Pick(8) == 0) {
            TQuNew<Plate>(segment)->name = L"new";
            return;
        }
        Plate& plate = *plates[Pick(int(plates.size()))];
        switch (Pick(9)) {
        case 0:
            // Other plates may still point to this one through next, so references to deleted
            // objects are part of the test.
            return TQuRefDeleteTarget(TQuRefBase(&plate));
        case 1:
            // May pick the plate itself, which makes a reference in a circle.
            plate.next = plates[Pick(int(plates.size()))];
            return;
        case 2:
            // The position may equal the size, which appends.
            return plate.holes.Insert(Pick(int(plate.holes.size()) + 1), TQuNew<Hole>(segment, Pick(5)));
        case 3:
            if (!plate.holes.empty())
                plate.holes.Erase(Pick(int(plate.holes.size())));
            return;
        case 4:
            // Unlike the case above, this deletes the hole itself while the plate still lists it.
            if (!plate.holes.empty())
                TQuRefDeleteTarget(plate.holes.back());
            return;
        case 5:
            // Replaces the whole vector by its first half: of five holes two stay, and a single
            // one goes.
            plate.holes = std::vector(plate.holes.begin(), plate.holes.begin() + plate.holes.size() / 2);
            return;
        case 6:
            // With four keys and three texts, notes are often overwritten, sometimes by the same
            // text, and the erase below often meets a missing key.
            return plate.notes.Set(Pick(4), std::to_wstring(Pick(3)));
        case 7:
            return plate.notes.Erase(Pick(4));
        default:
            plate.width = Pick(100);
        }
    }

    TQuDatabase& m_database;
    std::mt19937 m_random{7};
};

} // namespace

TEST(Txn, UndoAndRedoRestoreEveryState)
{
    TQuDatabase database;
    RandomChanges changes(database);
    // The entry at now is the current state; the entries behind it are those that redo can reach.
    std::vector<std::string> states{TextOf(database)}; // after each undo step
    size_t now = 0;
    for (int turn = 0; turn < 600 && !testing::Test::HasFailure(); ++turn) {
        const size_t steps = TQuTxnMgr::GetDoneTxns(&database).size();
        switch (changes.Pick(3)) {
        case 0:
            Do(database, [&] { changes.Make(); });
            // A transaction whose changes were all taken back may add no step; then the list stays
            // as it is, and so must the text. Otherwise the undone states go: with four states and
            // now at 1, the first two are kept and the new one becomes entry 2.
            if (TQuTxnMgr::GetDoneTxns(&database).size() > steps) {
                states.resize(++now);
                states.push_back(TextOf(database));
            }
            break;
        case 1:
            // Undo must succeed exactly when there is a step before the current state; at 0 it
            // fails and now stays.
            EXPECT_EQ(TQuTxnMgr::UndoTxn(kLastDoneTxn, &database).IsOk(), now > 0);
            now -= now > 0;
            break;
        default:
            EXPECT_EQ(TQuTxnMgr::RedoTxn(kLastUndoneTxn, &database).IsOk(), now + 1 < states.size());
            now += now + 1 < states.size();
        }
        ASSERT_EQ(TextOf(database), states[now]) << "turn " << turn;
    }
}

TEST(Txn, AbortGivesObjectIdsBack)
{
    TQuDatabase database;
    TQuNew<Plate>(database.MainSegment());
    for (int turn = 0; turn < 2; ++turn) {
        uint32_t id = kNoTxn;
        TQuTxnMgr::StartTxn(&database, L"Preview", id);
        const TQuRef<Plate> first = TQuNew<Plate>(database.MainSegment());
        Do(database, [&] { TQuNew<Plate>(database.MainSegment()); });
        TQuTxnMgr::UndoTxn();
        // The plate outside has id 1, first gets 2 and the undone one 3. An undo keeps its id
        // taken, so the next plate gets 4. The abort frees them all, which is why the second turn
        // sees 2 and 4 again.
        EXPECT_EQ(first.GetObjID(), 2u);
        EXPECT_EQ(TQuNew<Plate>(database.MainSegment()).GetObjID(), 4u);
        TQuTxnMgr::AbortTxns(id);
        EXPECT_FALSE(first);
        EXPECT_TRUE(first.IsGone());
    }
}

TEST(Txn, YoungerObjectsHaveHigherIds)
{
    TQuDatabase database;
    const auto make = [&] {
        TQuRef<Plate> plate;
        Do(database, [&] { plate = TQuNew<Plate>(database.MainSegment()); });
        return plate.GetObjID();
    };
    uint32_t last = make();
    // The two plates made and undone here don't change last, so only the order among the plates
    // that stay is checked.
    for (int turn = 0; turn < 3; ++turn) {
        make();
        make();
        TQuTxnMgr::UndoTxn();
        TQuTxnMgr::UndoTxn();
        for (int i = 0; i < 4; ++i) { // the first of them drops what was undone
            const uint32_t id = make();
            EXPECT_GT(id, last);
            last = id;
        }
    }
}

TEST(Txn, WritesOutsideSurviveUndoAndRedo)
{
    TQuDatabase database;
    TQuSegment& segment = database.MainSegment();
    const TQuRef<Plate> plate = TQuNew<Plate>(segment);
    const TQuRef<Hole> old = TQuNew<Hole>(segment), inside = TQuNew<Hole>(segment), outside = TQuNew<Hole>(segment);
    plate->holes = {old};
    Do(database, [&] {
        plate->width = 2;
        plate->name = L"inside";
        plate->holes = {inside, old};
        plate->notes.Set(1, L"inside");
        plate->notes.Set(2, L"inside");
    });
    // These writes belong to no transaction and come after the step, so neither undo nor redo may
    // touch them.
    plate->width = 3;
    plate->holes.push_back(outside);
    plate->notes.Set(1, L"outside");
    for (int turn = 0; turn < 2; ++turn) {
        ASSERT_TRUE(TQuTxnMgr::UndoTxn().IsOk());
        // The width written outside wins, while the name, untouched outside, goes back. In the
        // vector and the map this holds per entry: the hole inside and note 2 go, the hole outside
        // and note 1 stay.
        EXPECT_EQ(plate->width, 3);
        EXPECT_EQ(plate->name, L"");
        EXPECT_THAT(plate->holes.Get(), testing::UnorderedElementsAre(old, outside));
        EXPECT_EQ(plate->notes.Get(), (std::map<int, std::wstring>{{1, L"outside"}}));
        ASSERT_TRUE(TQuTxnMgr::RedoTxn().IsOk());
        EXPECT_EQ(plate->width, 3);
        EXPECT_EQ(plate->name, L"inside");
        EXPECT_THAT(plate->holes.Get(), testing::UnorderedElementsAre(inside, old, outside));
        EXPECT_EQ(plate->notes.Get(), (std::map<int, std::wstring>{{1, L"outside"}, {2, L"inside"}}));
    }
    TQuRefDeleteTarget(plate);
    EXPECT_TRUE(TQuTxnMgr::UndoTxn().IsOk()) << "its steps are about an object that is gone for good";
}

TEST(Txn, TransientObjectsTakePartButMakeNoStep)
{
    TQuDatabase database;
    const TQuRef<Plate> plate = TQuNew<Plate>(database.MainSegment());
    TQuRef<Preview> preview;
    Do(database, [&] { preview = TQuNew<Preview>(database.TransientSegment()); });
    EXPECT_TRUE(TQuTxnMgr::GetDoneTxns(&database).empty());
    EXPECT_TRUE(preview);

    // Here the plate gives the transaction a step, and the transient object goes along with it:
    // undo brings the preview back with its old state.
    Do(database, [&] {
        plate->width = 2;
        preview->state = 1;
        TQuRefDeleteTarget(preview);
    });
    EXPECT_FALSE(preview);
    TQuTxnMgr::UndoTxn();
    ASSERT_TRUE(preview);
    EXPECT_EQ(preview->state, 0);

    // Nor does a transaction without a database: what it changed stays.
    EXPECT_TRUE(TQuTxnMgr::WrapInUnidentifiedTxn([&] {
                    plate->width = 5;
                    return JAxResult::Ok();
                }).IsOk());
    // The only step was undone above, and the last transaction added none.
    EXPECT_TRUE(TQuTxnMgr::GetDoneTxns(&database).empty());
    EXPECT_EQ(plate->width, 5);
}

TEST(Txn, EachDocumentHasItsOwnSteps)
{
    TQuDatabase part, assembly;
    const TQuRef<Plate> inPart = TQuNew<Plate>(part.MainSegment()), inAssembly = TQuNew<Plate>(assembly.MainSegment());
    Do(part, [&] { inPart->width = 2; });
    // Started for the assembly, but a step of the part as well, because it writes to a plate
    // there.
    Do(assembly, [&] {
        inPart->width = 3;
        inAssembly->width = 3;
    });
    Do(assembly, [&] { inAssembly->width = 4; });

    // The step on both documents can only go after the newer one of the assembly.
    EXPECT_TRUE(TQuTxnMgr::UndoTxn(kLastDoneTxn, &part).IsOk());
    // Two steps were undone at once: the assembly went from 4 through 3 to 1, the part from 3 to
    // 2. The redo below brings back just the shared one, so the assembly stops at 3.
    EXPECT_EQ(inPart->width, 2);
    EXPECT_EQ(inAssembly->width, 1);
    EXPECT_TRUE(TQuTxnMgr::RedoTxn(kLastUndoneTxn, &assembly).IsOk());
    EXPECT_EQ(inPart->width, 3);
    EXPECT_EQ(inAssembly->width, 3);
    // A change of the part leaves what only the assembly can redo.
    Do(part, [&] { inPart->width = 7; });
    EXPECT_TRUE(TQuTxnMgr::RedoTxn(kLastUndoneTxn, &assembly).IsOk());
    EXPECT_EQ(inAssembly->width, 4);
}

// A frame is computed from a plate in another document. Whatever is done, undone and redone in either, both are
// what their own newest steps say.
TEST(Txn, WhatFollowsAnotherDocumentIsNoPartOfTheSteps)
{
    TQuDatabase part, assembly;
    const TQuRef<Plate> plate = TQuNew<Plate>(part.MainSegment()), frame = TQuNew<Plate>(assembly.MainSegment());
    const auto follow = [&] {
        return TQuTxnMgr::Follow(assembly, [&] {
            frame->notes.Set(1, std::to_wstring(plate->width));
            frame->end = plate->width + frame->object;
            // The error comes after the writes, so a failing run has already changed the frame.
            return plate->width == 7 ? JAxResult(MSG_TQU_BROKEN_FILE) : JAxResult::Ok();
        });
    };
    ASSERT_TRUE(follow().IsOk());

    std::mt19937 random{7};
    const auto pick = [&](int count) { return std::uniform_int_distribution(0, count - 1)(random); };
    const auto newest = [](const TQuDatabase& database) {
        const auto steps = TQuTxnMgr::GetDoneTxns(&database);
        return steps.empty() ? 0 : steps.back()->GetId();
    };
    // Maps the newest step of each document to the text first seen with that pair. Coming back to
    // the same pair by undo or redo must give the same text.
    std::map<std::pair<uint32_t, uint32_t>, std::string> known;
    for (int turn = 0; turn < 1500 && !testing::Test::HasFailure(); ++turn) {
        TQuDatabase& changed = pick(2) ? part : assembly;
        TQuDatabase& other = &changed == &part ? assembly : part;
        const uint32_t stays = newest(other);
        const int action = pick(4);
        if (action == 0)
            TQuTxnMgr::UndoTxn(kLastDoneTxn, &changed);
        else if (action == 1)
            TQuTxnMgr::RedoTxn(kLastUndoneTxn, &changed);
        else
            Do(changed, [&] {
                if (&changed == &part) {
                    plate->width = pick(9);
                    return;
                }
                if (pick(3) == 0)
                    frame->next = TQuNew<Plate>(assembly.MainSegment());
                frame->object = pick(5);
                // The step changes object, so it brings end up to date itself. The note depends on
                // the width alone, which stays, and so no follow is needed after such a step.
                frame->end = plate->width + frame->object;
            });
        if (&changed == &part || action < 2) {
            EXPECT_EQ(follow().IsOk(), plate->width != 7);
        }
        // Neither the action nor the follow may add or remove a step of the other document.
        EXPECT_EQ(newest(other), stays);
        const std::string state = TextOf(part) + TextOf(assembly);
        EXPECT_EQ(state, known.try_emplace({newest(part), newest(assembly)}, state).first->second) << "turn " << turn;
    }
}

TEST(Txn, ClosedDocumentLeavesTheStepsOfOthers)
{
    TQuDatabase part;
    const TQuRef<Plate> inPart = TQuNew<Plate>(part.MainSegment());
    {
        TQuDatabase assembly;
        // This step touches both documents, and the plate it makes in the assembly is gone again
        // before the commit.
        Do(assembly, [&] {
            inPart->width = 2;
            TQuRefDeleteTarget(TQuNew<Plate>(assembly.MainSegment()));
        });
        Do(assembly, [&] { TQuNew<Plate>(assembly.MainSegment()); });
    }
    // The step on the assembly alone went with it; the shared one remains for the part.
    EXPECT_EQ(TQuTxnMgr::GetDoneTxns().size(), 1u);
    EXPECT_TRUE(TQuTxnMgr::UndoTxn(kLastDoneTxn, &part).IsOk());
    EXPECT_EQ(inPart->width, 1);
}

TEST(Txn, OpenTransactionIsUndoneInItsOwnSteps)
{
    TQuDatabase database;
    const TQuRef<Plate> plate = TQuNew<Plate>(database.MainSegment());
    Do(database, [&] { plate->width = 2; });
    uint32_t command = kNoTxn;
    TQuTxnMgr::StartTxn(&database, L"Command", command);
    // The step with width 2 lies before the open command and is out of reach, so there is nothing
    // to undo yet.
    EXPECT_EQ(TQuTxnMgr::UndoTxn(0xFFFFFFFD).GetId(), MSG_TQU_NOTHING_TO_UNDO);
    Do(database, [&] { plate->width = 3; });
    Do(database, [&] { plate->width = 4; });
    EXPECT_TRUE(TQuTxnMgr::UndoTxn(0xFFFFFFFD).IsOk());
    EXPECT_EQ(plate->width, 3);
    EXPECT_TRUE(TQuTxnMgr::RedoTxn(0xFFFFFFFF).IsOk());
    EXPECT_EQ(plate->width, 4);
    EXPECT_TRUE(TQuTxnMgr::CommitTxn(command).IsOk());
    // The two inner steps became part of the command, which counts as one step. Undoing it
    // therefore goes from 4 straight back to 2.
    EXPECT_EQ(TQuTxnMgr::GetDoneTxns(&database).size(), 2u);
    EXPECT_TRUE(TQuTxnMgr::UndoTxn(0xFFFFFFFD).IsOk());
    EXPECT_EQ(plate->width, 2);
    EXPECT_EQ(TQuTxnMgr::AbortTxns(command).GetId(), MSG_TQU_NO_SUCH_TXN);
}

TEST(Txn, AbortReturnsToCheckpoints)
{
    TQuDatabase database;
    const TQuRef<Plate> plate = TQuNew<Plate>(database.MainSegment());
    uint32_t none = 0;
    // A checkpoint needs an open transaction; without one the id is set to kNoTxn.
    EXPECT_TRUE(TQuTxnMgr::CheckPointTxn(none).IsError());
    EXPECT_EQ(none, kNoTxn);
    uint32_t drag = kNoTxn, first = kNoTxn, second = kNoTxn;
    TQuTxnMgr::StartTxn(&database, L"Drag", drag);
    plate->width = 2;
    TQuTxnMgr::CheckPointTxn(first);
    plate->width = 3;
    TQuTxnMgr::CheckPointTxn(second);
    plate->width = 4;
    // Aborting a checkpoint takes back only what came after it and leaves the transaction open, so
    // the earlier ones can still be used. The id itself is used up, as the second attempt shows.
    EXPECT_TRUE(TQuTxnMgr::AbortTxns(second).IsOk());
    EXPECT_EQ(plate->width, 3);
    EXPECT_TRUE(TQuTxnMgr::AbortTxns(first).IsOk());
    EXPECT_EQ(plate->width, 2);
    EXPECT_TRUE(TQuTxnMgr::AbortTxns(second).IsError());
    EXPECT_TRUE(TQuTxnMgr::AbortTxns(drag).IsOk());
    EXPECT_EQ(plate->width, 1);
}

namespace {

constexpr uint32_t kRefused = 0xE0020FFF;

// Logs each call with its name, + before and - after the action. A refusal counts only in the
// calls that return a result; the others drop the answer. The log is held by reference and must
// outlive the observer.
class Witness : public TQuTxnObserver
{
public:
    Witness(std::string name, int priority, std::string& log) : TQuTxnObserver(priority), m_name(name), m_log(log) {}

    JAxResult OnPreCommit(const TQuTxn&) override { return Answer("+commit"); }
    void OnPostCommit(const TQuTxn&) override { Answer("-commit"); }
    void OnPreAbort(const TQuTxn&, uint32_t) override { Answer("+abort"); }
    void OnPostAbort(uint32_t) override { Answer("-abort"); }
    JAxResult OnPreUndo(const TQuTxn&) override { return Answer("+undo"); }
    void OnPostUndo(const TQuTxn&) override { Answer("-undo"); }

    bool refuses = false;

private:
    JAxResult Answer(const std::string& what)
    {
        m_log += m_name + what + ' ';
        return refuses ? JAxResult(kRefused) : JAxResult::Ok();
    }

    std::string m_name;
    std::string& m_log;
};

// Logs ? when asked whether an undo may go ahead, and ! when an undo it was asked about is called
// off.
class RefusingBulletin : public TQuTxnBulletin
{
public:
    RefusingBulletin(std::string name, bool refuses, std::string& log)
        : TQuTxnBulletin(nullptr), m_name(name), m_refuses(refuses), m_log(log)
    {
    }
    JAxResult PreUndo() override
    {
        m_log += m_name + "? ";
        return m_refuses ? JAxResult(kRefused) : JAxResult::Ok();
    }
    void AbortUndo() override { m_log += m_name + "! "; }

private:
    std::string m_name;
    bool m_refuses;
    std::string& m_log;
};

} // namespace

TEST(Txn, ObserversMayRefuse)
{
    TQuDatabase database;
    const TQuRef<Plate> plate = TQuNew<Plate>(database.MainSegment());
    std::string log;
    // The one with priority 2 is made first, so the log shows that the order follows the priority.
    Witness late("b", 2, log), early("a", 1, log);
    uint32_t id = kNoTxn;
    TQuTxnMgr::StartTxn(&database, L"Change", id);
    plate->width = 2;
    early.refuses = true;
    EXPECT_EQ(TQuTxnMgr::CommitTxn(id).GetId(), kRefused);
    EXPECT_TRUE(TQuTxnMgr::IsOpen(id));
    early.refuses = false;
    EXPECT_TRUE(TQuTxnMgr::CommitTxn(id).IsOk());
    // In the first attempt a refuses, so b isn't even asked, but a still gets its closing call.
    // The second attempt runs through both.
    EXPECT_EQ(log, "a+commit a-commit a+commit b+commit a-commit b-commit ");

    log.clear();
    late.refuses = true;
    EXPECT_EQ(TQuTxnMgr::UndoTxn().GetId(), kRefused);
    EXPECT_EQ(plate->width, 2);
    late.refuses = false;
    EXPECT_TRUE(TQuTxnMgr::UndoTxn().IsOk());
    // When b refuses, both still get the closing call, so OnPostUndo alone doesn't mean that
    // anything was undone.
    EXPECT_EQ(log, "a+undo b+undo a-undo b-undo a+undo b+undo a-undo b-undo ");
}

TEST(Txn, BulletinsMayRefuse)
{
    TQuDatabase database;
    const TQuRef<Plate> plate = TQuNew<Plate>(database.MainSegment());
    std::string log;
    // No transaction is open, so the bulletin isn't taken.
    EXPECT_FALSE(TQuTxnMgr::AddBulletin(std::make_unique<RefusingBulletin>("x", true, log)));
    Do(database, [&] {
        plate->width = 2;
        Do(database, [&] { EXPECT_TRUE(TQuTxnMgr::AddBulletin(std::make_unique<RefusingBulletin>("a", true, log))); });
        Do(database, [&] { TQuTxnMgr::AddBulletin(std::make_unique<RefusingBulletin>("b", false, log)); });
    });
    EXPECT_EQ(TQuTxnMgr::UndoTxn().GetId(), kRefused);
    // Bulletins of inner transactions count for the outer step and are asked newest first. As a
    // refuses, b, which had agreed, is told that the undo is off.
    EXPECT_EQ(log, "b? a? b! ");
    EXPECT_EQ(plate->width, 2);
}

TEST(Txn, TellsWhichObjectsItTouched)
{
    TQuDatabase database;
    const TQuRef<Plate> plate = TQuNew<Plate>(database.MainSegment());
    TQuRef<Hole> hole;
    Do(database, [&] {
        hole = TQuNew<Hole>(database.MainSegment());
        plate->holes.push_back(hole);
        Do(database, [&] { plate->width = 3; });
    });
    const auto objects = TQuTxnMgr::GetDoneTxns(&database).back()->GetObjects();
    // The plate is changed in the outer and the inner transaction but is listed once, after the
    // hole that was made first.
    EXPECT_THAT(objects, testing::ElementsAre(hole, plate));
    TQuTxnMgr::UndoTxn();
    EXPECT_THAT(TQuTxnMgr::GetUndoneTxns(&database).back()->GetObjects(), testing::ElementsAre(hole, plate));
}
