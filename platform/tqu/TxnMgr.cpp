/*
 * Keeps one stack of open transactions and two lists of done and undone ones for all documents,
 * held in a single Manager. Changes arrive as bulletins through AddBulletin and go into the
 * innermost open transaction while the epoch isn't 0. A commit hangs that transaction into the one
 * around it as a single bulletin, or files the outermost one as done if it is an undo step. Undo
 * and redo run the bulletins backwards or forwards with recording off, then move the transaction
 * between the lists. Observers are asked before a commit, undo or redo and told afterwards.
 */
#include "tqu/TxnMgr.h"

#include "tqu/DumpProfile.h"
#include "tqu/Recording.h"
#include "tqu/Resources.h"
#include "tqu/Unrecorded.h"

#include <map>
#include <unordered_set>

namespace {

using Txns = std::vector<std::unique_ptr<TQuTxn>>;

struct Manager
{
    Txns open;                                                       // the innermost last
    Txns done;                                                       // the newest last
    Txns undone;                                                     // the next to redo last
    std::map<const TQuDatabase*, std::unique_ptr<TQuTxn>> following; // what each has computed since its last step
    std::vector<TQuTxnObserver*> observers;                          // by priority
    uint32_t lastId = 0;
    uint64_t lastStamp = 0;
    // While this isn't 0, open has an innermost transaction that isn't waiting, and AddBulletin
    // relies on that. Whatever changes open, a waiting flag or isBusy therefore has to call
    // BeginEpoch afterwards.
    uint64_t epoch = 0;
    bool isBusy = false; // recorded changes are being taken back or brought back

    // Epochs share their counter with NewStamp, so both sort by time: with lastStamp at 7 the next
    // epoch is 8, a stamp taken in it is 9, and the epoch after that is 10. An epoch of 0 means
    // that nothing is recorded.
    void BeginEpoch() { epoch = open.empty() || open.back()->IsWaiting() || isBusy ? 0 : ++lastStamp; }
    TQuTxn* GetCurrent() const
    {
        const auto found =
            std::ranges::find_if(open.rbegin(), open.rend(), [](const auto& txn) { return !txn->IsWaiting(); });
        return found == open.rend() ? nullptr : found->get();
    }
};

Manager& Get()
{
    static Manager& manager = *new Manager; // outlives static observers
    return manager;
}

// Tells the observers before a step and, when this goes, those that were told also after it.
class Told
{
public:
    using Before = JAxResult (TQuTxnObserver::*)(const TQuTxn&);
    using After = void (TQuTxnObserver::*)(const TQuTxn&);

    Told(const TQuTxn& txn, Before before, After after) : m_txn(txn), m_after(after)
    {
        // A copy is walked because an observer may register or remove others while it is told. The
        // check compares addresses only, so it doesn't touch an observer that is gone.
        for (TQuTxnObserver* observer : std::vector(Get().observers)) {
            if (!IsRegistered(observer))
                continue;
            // Noted before it is asked, so that an observer that refuses also gets the call
            // afterwards. Those behind it get neither.
            m_told.push_back(observer);
            result = (observer->*before)(txn);
            if (result.IsError())
                return;
        }
    }
    Told(const Told&) = delete;
    Told& operator=(const Told&) = delete;
    ~Told()
    {
        for (TQuTxnObserver* observer : m_told)
            if (IsRegistered(observer))
                (observer->*m_after)(m_txn);
    }

    static bool IsRegistered(TQuTxnObserver* observer)
    {
        const std::vector<TQuTxnObserver*>& all = Get().observers;
        return std::find(all.begin(), all.end(), observer) != all.end();
    }

    JAxResult result;

private:
    const TQuTxn& m_txn;
    After m_after;
    std::vector<TQuTxnObserver*> m_told;
};

template <class Function> void TellObservers(const Function& function)
{
    for (TQuTxnObserver* observer : std::vector(Get().observers))
        if (Told::IsRegistered(observer))
            function(*observer);
}

// An object was created or deleted. While it is deleted, it lives here.
class ExistenceBulletin final : public TQuTxnBulletin
{
public:
    explicit ExistenceBulletin(TQuIDed& created)
        : TQuTxnBulletin(created.GetSegment()), m_object(&created), m_isCreation(true)
    {
    }
    // m_object is declared before m_away and so is initialised first, while the argument still
    // holds the pointer.
    ExistenceBulletin(TQuSegment& segment, std::unique_ptr<TQuIDed> deleted)
        : TQuTxnBulletin(&segment), m_object(deleted.get()), m_isCreation(false), m_away(std::move(deleted))
    {
    }
    // Only a creation that is taken back at this moment returns its id, as when an undone step is
    // dropped or an aborted one is cleared. The object is deleted before its id is handed back,
    // and the segment must still exist.
    ~ExistenceBulletin() override
    {
        if (!m_isCreation || !m_away)
            return;
        const uint32_t id = m_object.GetObjID();
        m_away.reset();
        GetSegment()->ReturnId(id); // the object never came to be
    }

    TQuRef<TQuIDed> GetObject() const override { return m_object; }
    void Abort() override { Toggle(); }
    void Undo() override { Toggle(); }
    void Redo() override { Toggle(); }

private:
    // One swap serves every direction. A creation starts with its object in the segment, so undo
    // takes it out and redo restores it; a deletion starts with it in m_away, so undo restores it
    // and redo takes it out.
    void Toggle()
    {
        if (m_away)
            GetSegment()->Restore(std::move(m_away));
        else if (TQuIDed* target = m_object.GetTarget()) // not deleted outside of transactions since
            m_away = GetSegment()->Take(*target);
    }

    TQuRef<TQuIDed> m_object;
    bool m_isCreation;
    std::unique_ptr<TQuIDed> m_away;
};

// Both selectors mean the same to a search: the list that is searched decides whether undo or redo
// is meant.
bool IsNewest(uint32_t selector)
{
    return selector == kLastDoneTxn || selector == kLastUndoneTxn;
}

// Gives the size of the list when no transaction has the id, which callers use as the sign for not
// found.
size_t PositionOf(const Txns& txns, uint32_t id)
{
    const auto found = std::find_if(txns.begin(), txns.end(), [&](const auto& txn) { return txn->GetId() == id; });
    return static_cast<size_t>(found - txns.begin());
}

// The positions of the transactions to go through, in that order: the one that is meant comes last, before it all newer
// ones that depend on it because they touch the same documents.
std::vector<size_t> PathTo(const Txns& txns, uint32_t selector, const TQuDatabase* database)
{
    size_t target = txns.size();
    // target is one more than the position that matches, so 0 is left for no match. With an id the
    // database plays no part.
    while (target > 0 &&
           !(IsNewest(selector) ? txns[target - 1]->Touches(database) : txns[target - 1]->GetId() == selector))
        --target;
    if (target == 0)
        return {};
    // Dependence spreads along the path. If the transactions touch {a}, {a, b}, {c} and {b}, and
    // the first is meant, the second joins through a and the fourth through b, while the third
    // stays out. Reversed, the path is 3, 1, 0. Falling positions also let the caller take each
    // one out of the list without shifting those still to come.
    std::vector<size_t> path{target - 1};
    for (size_t i = target; i < txns.size(); ++i)
        if (std::any_of(path.begin(), path.end(),
                        [&](size_t each) { return txns[i]->SharesDatabaseWith(*txns[each]); }))
            path.push_back(i);
    std::reverse(path.begin(), path.end());
    return path;
}

std::unique_ptr<TQuTxn> TakeOut(Txns& txns, size_t position)
{
    std::unique_ptr<TQuTxn> txn = std::move(txns[position]);
    txns.erase(txns.begin() + position);
    return txn;
}

JAxResult CheckStep(const TQuTxn& txn)
{
    JAxResult result;
    // The first error stands, and observers after it aren't asked.
    TellObservers([&](TQuTxnObserver& observer) {
        if (result.IsOk())
            result = observer.OnCheckStep(txn);
    });
    return result;
}

// Takes a transaction back, files it among the undone ones, and only then tells the observers.
template <class File> JAxResult UndoOne(TQuTxn& txn, const File& file)
{
    // Destroyed after busy, as it is declared before it, so the calls afterwards find the
    // transaction filed and recording back as it was.
    const Told told(txn, &TQuTxnObserver::OnPreUndo, &TQuTxnObserver::OnPostUndo);
    if (told.result.IsError())
        return told.result;
    JAxResult result = txn.PreUndo();
    if (result.IsError())
        return result;
    const TQuUnrecorded busy;
    txn.Undo();
    // This check sees the model as it is after the step. On an error the step is reversed at once
    // and file isn't called, so the transaction stays with its old owner.
    result = CheckStep(txn);
    if (result.IsError())
        txn.Redo();
    else
        file();
    return result;
}

// The mirror of UndoOne: here a refused check is answered by undoing again.
template <class File> JAxResult RedoOne(TQuTxn& txn, const File& file)
{
    const Told told(txn, &TQuTxnObserver::OnPreRedo, &TQuTxnObserver::OnPostRedo);
    if (told.result.IsError())
        return told.result;
    JAxResult result = txn.PreRedo();
    if (result.IsError())
        return result;
    const TQuUnrecorded busy;
    txn.Redo();
    result = CheckStep(txn);
    if (result.IsError())
        txn.Undo();
    else
        file();
    return result;
}

} // namespace

// The old state is kept, so that these can be nested: only the outermost one lets recording
// resume.
TQuUnrecorded::TQuUnrecorded() : m_wasBusy(std::exchange(Get().isBusy, true))
{
    Get().BeginEpoch();
}

TQuUnrecorded::~TQuUnrecorded()
{
    Get().isBusy = m_wasBusy;
    Get().BeginEpoch();
}

uint64_t tqu::CurrentEpoch()
{
    return Get().epoch;
}

uint64_t tqu::NewStamp()
{
    return ++Get().lastStamp;
}

void tqu::Record(std::unique_ptr<TQuTxnBulletin> bulletin)
{
    TQuTxnMgr::AddBulletin(std::move(bulletin));
}

void tqu::RecordCreation(TQuIDed& object)
{
    if (CurrentEpoch())
        Record(std::make_unique<ExistenceBulletin>(object));
}

// Outside of a segment the object is simply deleted. Otherwise it is taken out first, and the
// bulletin owns it so that undo can restore it; when nothing is recorded, the local pointer
// deletes it for good on return.
void tqu::DeleteObject(TQuIDed& object)
{
    TQuSegment* segment = object.GetSegment();
    if (!segment) {
        delete &object;
        return;
    }
    std::unique_ptr<TQuIDed> deleted = segment->Take(object);
    if (CurrentEpoch())
        Record(std::make_unique<ExistenceBulletin>(*segment, std::move(deleted)));
}

// A transaction has no segment of its own. Forget relies on this to keep nested steps when it
// erases bulletins by their segment.
TQuTxn::TQuTxn(uint32_t id, TQuDatabase* database, std::wstring name)
    : TQuTxnBulletin(nullptr), m_id(id), m_database(database), m_name(std::move(name))
{
}

// A null database stands for all documents and matches even a transaction that touched none.
bool TQuTxn::Touches(const TQuDatabase* database) const
{
    return !database || std::find(m_touched.begin(), m_touched.end(), database) != m_touched.end();
}

bool TQuTxn::SharesDatabaseWith(const TQuTxn& other) const
{
    return std::any_of(m_touched.begin(), m_touched.end(),
                       [&](const TQuDatabase* each) { return other.Touches(each); });
}

std::vector<TQuRef<TQuIDed>> TQuTxn::GetObjects() const
{
    std::vector<TQuRef<TQuIDed>> objects;
    CollectObjects(objects);
    std::unordered_set<TQuRef<TQuIDed>> seen;
    std::erase_if(objects, [&](const TQuRef<TQuIDed>& object) { return !seen.insert(object).second; });
    return objects;
}

// Goes down into nested steps, so the list may name an object several times; GetObjects removes
// the repeats.
void TQuTxn::CollectObjects(std::vector<TQuRef<TQuIDed>>& objects) const
{
    for (const auto& bulletin : m_bulletins)
        if (const auto* step = dynamic_cast<const TQuTxn*>(bulletin.get()))
            step->CollectObjects(objects);
        else if (const TQuRef<TQuIDed> object = bulletin->GetObject(); !object.IsGone())
            objects.push_back(object);
}

JAxResult TQuTxn::PreCommit()
{
    for (const auto& bulletin : m_bulletins)
        if (JAxResult result = bulletin->PreCommit(); result.IsError())
            return result;
    return JAxResult::Ok();
}

// Runs for the outermost transaction and from there reaches the nested steps as bulletins. Steps
// that were undone inside can't be redone after this, so they go first.
void TQuTxn::Commit()
{
    m_undone.clear();
    for (const auto& bulletin : m_bulletins)
        bulletin->Commit();
}

// The latest change goes first, because an earlier one expects the model as it was right after it:
// an object created and then deleted must be restored before its creation can be taken back.
// Clearing the bulletins then deletes such objects and frees their ids.
void TQuTxn::Abort()
{
    for (auto bulletin = m_bulletins.rbegin(); bulletin != m_bulletins.rend(); ++bulletin)
        (*bulletin)->Abort();
    m_bulletins.clear();
    m_undone.clear();
}

JAxResult TQuTxn::PreUndo()
{
    for (auto bulletin = m_bulletins.rbegin(); bulletin != m_bulletins.rend(); ++bulletin)
        if (JAxResult result = (*bulletin)->PreUndo(); result.IsError()) {
            // Only those that had already agreed are called off. A nested step that refuses has
            // done the same for its own bulletins.
            for (auto agreed = m_bulletins.rbegin(); agreed != bulletin; ++agreed)
                (*agreed)->AbortUndo();
            return result;
        }
    return JAxResult::Ok();
}

void TQuTxn::AbortUndo()
{
    for (const auto& bulletin : m_bulletins)
        bulletin->AbortUndo();
}

void TQuTxn::Undo()
{
    for (auto bulletin = m_bulletins.rbegin(); bulletin != m_bulletins.rend(); ++bulletin)
        (*bulletin)->Undo();
}

JAxResult TQuTxn::PreRedo()
{
    for (auto bulletin = m_bulletins.begin(); bulletin != m_bulletins.end(); ++bulletin)
        if (JAxResult result = (*bulletin)->PreRedo(); result.IsError()) {
            for (auto agreed = m_bulletins.begin(); agreed != bulletin; ++agreed)
                (*agreed)->AbortRedo();
            return result;
        }
    return JAxResult::Ok();
}

void TQuTxn::AbortRedo()
{
    for (const auto& bulletin : m_bulletins)
        bulletin->AbortRedo();
}

void TQuTxn::Redo()
{
    for (const auto& bulletin : m_bulletins)
        bulletin->Redo();
}

// Nested steps were closed when they were committed, so their lists can be merged. Changes in
// segments that aren't saved don't count: a transaction with nothing else touches no document and
// so makes no undo step.
void TQuTxn::Close()
{
    m_touched.clear();
    const auto touch = [this](const TQuDatabase* database) {
        if (database && !Touches(database))
            m_touched.push_back(database);
    };
    for (const auto& bulletin : m_bulletins)
        if (const auto* step = dynamic_cast<const TQuTxn*>(bulletin.get()))
            std::for_each(step->m_touched.begin(), step->m_touched.end(), touch);
        else if (const TQuSegment* segment = bulletin->GetSegment(); segment && segment->IsSaved())
            touch(segment->GetDatabase());
}

// Everything recorded after the step goes into it, since it can't stay when the step is taken
// back. From b0, S, b1, b2 the call takes S, which now ends with b1, b2, and leaves b0. Only
// direct steps are searched, newest first.
std::unique_ptr<TQuTxn> TQuTxn::TakeStep(uint32_t selector)
{
    for (size_t i = m_bulletins.size(); i-- > 0;) {
        auto* const step = dynamic_cast<TQuTxn*>(m_bulletins[i].get());
        if (!step || !(IsNewest(selector) ? step->IsUndoStep() : step->m_id == selector))
            continue;
        // Let go before the resize, which would otherwise delete the step.
        m_bulletins[i].release();
        std::move(m_bulletins.begin() + i + 1, m_bulletins.end(), std::back_inserter(step->m_bulletins));
        m_bulletins.resize(i);
        // The changes that were added may lie in further documents.
        step->Close();
        return std::unique_ptr<TQuTxn>(step);
    }
    return nullptr;
}

// Drops the bulletins of one document at every depth and clears the pointers to it; what was
// recorded for other documents can still be undone. The segments must still exist, as each
// bulletin is asked for the database of its own.
void TQuTxn::Forget(const TQuDatabase& database)
{
    for (const auto& bulletin : m_bulletins)
        if (auto* const step = dynamic_cast<TQuTxn*>(bulletin.get()))
            step->Forget(database);
    for (const auto& step : m_undone)
        step->Forget(database);
    std::erase_if(m_bulletins, [&](const std::unique_ptr<TQuTxnBulletin>& bulletin) {
        return bulletin->GetSegment() && bulletin->GetSegment()->GetDatabase() == &database;
    });
    std::erase(m_touched, &database);
    if (m_database == &database)
        m_database = nullptr;
    for (const TQuDatabase** origin : {&m_origin, &m_madeIn})
        if (*origin == &database)
            *origin = nullptr;
}

TQuTxnObserver::TQuTxnObserver(int priority) : m_priority(priority)
{
    std::vector<TQuTxnObserver*>& all = Get().observers;
    // A new observer comes after those of equal priority: with 0, 0 and 5 registered, another 0
    // goes third.
    all.insert(std::upper_bound(all.begin(), all.end(), this,
                                [](const auto* a, const auto* b) { return a->GetPriority() < b->GetPriority(); }),
               this);
}

TQuTxnObserver::~TQuTxnObserver()
{
    std::erase(Get().observers, this);
}

JAxResult TQuTxnMgr::StartTxn(TQuDatabase* database, const std::wstring& name, uint32_t& id, const TQuDatabase* origin)
{
    TakeBackPreviews();
    auto txn = std::make_unique<TQuTxn>(kNoTxn, database, name);
    txn->m_origin = origin;
    return Open(std::move(txn), id);
}

// Every kind of transaction starts here, previews and computations included. The id is kNoTxn
// after a refusal, so callers can pass it to IsOpen without harm; the first real one is 1.
JAxResult TQuTxnMgr::Open(std::unique_ptr<TQuTxn> txn, uint32_t& id)
{
    Manager& manager = Get();
    id = kNoTxn;
    if (manager.isBusy)
        return JAxResult(MSG_TQU_TXN_BUSY);
    id = txn->m_id = ++manager.lastId;
    manager.open.push_back(std::move(txn));
    manager.BeginEpoch();
    return JAxResult::Ok();
}

JAxResult TQuTxnMgr::CommitTxn(uint32_t id)
{
    const Manager& manager = Get();
    if (manager.isBusy)
        return JAxResult(MSG_TQU_TXN_BUSY);
    if (!IsOpen(id))
        return JAxResult(MSG_TQU_NO_SUCH_TXN);
    // Waiting previews on top are taken back rather than committed, down to but not including the
    // transaction itself.
    TakeBackPreviewsFrom(PositionOf(manager.open, id) + 1);
    // Works from the inside outwards. After an error the transaction with the id is still open,
    // while those inside it that were already committed are steps by now.
    while (IsOpen(id))
        if (JAxResult result = CommitInnermost(); result.IsError())
            return result;
    return JAxResult::Ok();
}

JAxResult TQuTxnMgr::CommitInnermost()
{
    Manager& manager = Get();
    // Declared before told and so destroyed after it, since told still refers to the transaction
    // when it makes its last calls.
    std::unique_ptr<TQuTxn> kept; // when it leaves no trace, until the observers were told
    const Told told(*manager.open.back(), &TQuTxnObserver::OnPreCommit, &TQuTxnObserver::OnPostCommit);
    if (told.result.IsError())
        return told.result;
    // Bulletins are asked only when the outermost transaction ends, because a nested one can still
    // be taken back with those around it.
    if (manager.open.size() == 1)
        if (JAxResult result = manager.open.back()->PreCommit(); result.IsError())
            return result;

    std::unique_ptr<TQuTxn> txn = std::move(manager.open.back());
    manager.open.pop_back();
    manager.BeginEpoch();
    // Must come after the observers were asked, as they may have added changes.
    txn->Close();
    if (!manager.open.empty()) {
        TQuTxn& outer = *manager.open.back();
        // A new step ends redo only for the documents that it touched; undone steps of others
        // stay.
        DropUndone(outer.m_undone, txn->m_touched);
        outer.m_bulletins.push_back(std::move(txn));
        return JAxResult::Ok();
    }
    txn->Commit();
    if (txn->m_follower) {
        manager.following[txn->m_follower] = std::move(txn);
    } else if (txn->IsUndoStep()) {
        // What was computed before this step becomes its first bulletins. Undo runs backwards, so
        // it takes back the step's own changes first and the computed ones after them.
        for (const TQuDatabase* each : txn->m_touched)
            if (auto computed = manager.following.extract(each))
                txn->m_bulletins.insert(txn->m_bulletins.begin(), std::move(computed.mapped()));
        DropUndone(manager.undone, txn->m_touched);
        manager.done.push_back(std::move(txn));
    } else
        kept = std::move(txn);
    return JAxResult::Ok();
}

void TQuTxnMgr::DropUndone(std::vector<std::unique_ptr<TQuTxn>>& undone, const std::vector<const TQuDatabase*>& changed)
{
    // Going backwards keeps the positions still to visit valid. Observers get the transaction when
    // it has left the list but still exists; after that its undone creations free their ids.
    for (size_t i = undone.size(); i-- > 0;)
        if (std::ranges::any_of(changed, [&](const TQuDatabase* each) { return undone[i]->Touches(each); })) {
            const std::unique_ptr<TQuTxn> dropped = TakeOut(undone, i);
            TellObservers([&](TQuTxnObserver& observer) { observer.OnForget(*dropped); });
        }
}

void TQuTxnMgr::DropUndone(const TQuDatabase& database)
{
    DropUndone(Get().undone, {&database});
}

JAxResult TQuTxnMgr::AbortTxns(uint32_t id)
{
    Manager& manager = Get();
    if (manager.isBusy)
        return JAxResult(MSG_TQU_TXN_BUSY);
    // The transaction is open, or a step of an open one.
    TakeBackPreviewsFrom(IsOpen(id) ? PositionOf(manager.open, id) + 1 : 0);
    // Looked up anew, since taking back previews may have shortened the list.
    size_t depth = PositionOf(manager.open, id);
    std::unique_ptr<TQuTxn> step;
    // Not open itself, so it is sought as a step, from the innermost transaction outwards. With 3
    // and 5 open and step 4 inside 3, it is found at depth 0; raised to 1, depth keeps 3 open
    // while 5 is aborted, and then step 4 goes with all that 3 recorded after it.
    if (depth == manager.open.size()) {
        while (!step && depth > 0)
            step = manager.open[--depth]->TakeStep(id);
        if (!step)
            return JAxResult(MSG_TQU_NO_SUCH_TXN);
        ++depth;
    }

    const TQuTxn& newest = depth < manager.open.size() ? *manager.open.back() : *step;
    TellObservers([&](TQuTxnObserver& observer) { observer.OnPreAbort(newest, id); });
    {
        // Keeps the reversal from being recorded. When it ends, the transaction that is now
        // innermost gets a new epoch.
        const TQuUnrecorded busy;
        for (; manager.open.size() > depth; manager.open.pop_back())
            manager.open.back()->Abort();
        if (step)
            step->Abort();
    }
    TellObservers([&](TQuTxnObserver& observer) { observer.OnPostAbort(id); });
    return JAxResult::Ok();
}

JAxResult TQuTxnMgr::CheckPointTxn(uint32_t& id)
{
    id = kNoTxn;
    return GetCurrentTxn() ? StartTxn(nullptr, {}, id) : JAxResult(MSG_TQU_NO_SUCH_TXN);
}

JAxResult TQuTxnMgr::WrapInUnidentifiedTxn(const std::function<JAxResult()>& action)
{
    uint32_t id = kNoTxn;
    JAxResult result = StartTxn(nullptr, {}, id);
    if (result.IsError())
        return result;
    result = action();
    if (result.IsOk())
        result = CommitTxn(id);
    // Still open after an error in the action or the commit. The action may also have ended it
    // itself, and then there is nothing to abort.
    if (IsOpen(id))
        AbortTxns(id);
    return result;
}

JAxResult TQuTxnMgr::WithChangeForNow(const std::function<void()>& change, const std::function<JAxResult()>& action)
{
    TakeBackPreviews();
    uint32_t id = kNoTxn;
    if (const JAxResult error = Open(std::make_unique<TQuTxn>(kNoTxn, nullptr, std::wstring()), id); error.IsError())
        return error;
    // Takes the change back however the function is left. It aborts directly, not through
    // AbortTxns, so observers aren't told. The action must close whatever it opens, because the
    // innermost transaction is the one that goes.
    struct TakingBack
    {
        ~TakingBack()
        {
            const TQuUnrecorded busy;
            Get().open.back()->Abort();
            Get().open.pop_back();
        }
    } const takingBack;
    change();
    return action();
}

JAxResult TQuTxnMgr::UndoTxn(uint32_t selector, const TQuDatabase* database, const TQuDatabase* origin)
{
    Manager& manager = Get();
    if (manager.isBusy)
        return JAxResult(MSG_TQU_TXN_BUSY);
    TakeBackPreviews();
    if (!manager.open.empty()) {
        TQuTxn& outer = *manager.open.back();
        // The step comes out together with the changes made after it. If the undo is refused it
        // goes back in that form, so those changes stay part of it.
        std::unique_ptr<TQuTxn> step = outer.TakeStep(selector);
        if (!step)
            return JAxResult(MSG_TQU_NOTHING_TO_UNDO);
        const JAxResult result = UndoOne(*step, [&] { outer.m_undone.push_back(std::move(step)); });
        if (result.IsError())
            outer.m_bulletins.push_back(std::move(step));
        return result;
    }
    const std::vector<size_t> path = PathTo(manager.done, selector, database);
    // If one is refused, the path ends there and the newer ones before it stay undone.
    for (const size_t position : path) {
        // Computed changes lie on top of the step and have to go before it.
        TakeOffFollowing(*manager.done[position]);
        const JAxResult result =
            UndoOne(*manager.done[position], [&] { manager.undone.push_back(TakeOut(manager.done, position)); });
        if (result.IsError())
            return result;
        TQuTxn& undone = *manager.undone.back();
        undone.m_undoneAfter = manager.lastId;
        undone.m_madeIn = undone.m_origin;
        if (origin)
            undone.m_origin = origin;
    }
    return path.empty() ? JAxResult(MSG_TQU_NOTHING_TO_UNDO) : JAxResult::Ok();
}

JAxResult TQuTxnMgr::RedoTxn(uint32_t selector, const TQuDatabase* database)
{
    Manager& manager = Get();
    if (manager.isBusy)
        return JAxResult(MSG_TQU_TXN_BUSY);
    TakeBackPreviews();
    TQuTxn* const outer = manager.open.empty() ? nullptr : manager.open.back().get();
    // Inside an open transaction only its own undone steps can be brought back, and they return to
    // it as bulletins.
    Txns& undone = outer ? outer->m_undone : manager.undone;
    const std::vector<size_t> path = PathTo(undone, selector, database);
    for (const size_t position : path) {
        if (!outer)
            TakeOffFollowing(*undone[position]);
        const JAxResult result = RedoOne(*undone[position], [&] {
            if (outer)
                outer->m_bulletins.push_back(TakeOut(undone, position));
            else {
                manager.done.push_back(TakeOut(undone, position));
                // Done again, it belongs to the window where it was made, whichever one took it
                // back.
                manager.done.back()->m_origin = manager.done.back()->m_madeIn;
            }
        });
        if (result.IsError())
            return result;
    }
    return path.empty() ? JAxResult(MSG_TQU_NOTHING_TO_REDO) : JAxResult::Ok();
}

namespace {
const TQuTxn* FirstOfPath(const Txns& txns, const TQuTxn& step)
{
    // The step has to be in the list, because an empty path has no front.
    return txns[PathTo(txns, step.GetId(), nullptr).front()].get();
}
} // namespace

const TQuTxn* TQuTxnMgr::GetFirstToUndo(const TQuTxn& step)
{
    return FirstOfPath(Get().done, step);
}

const TQuTxn* TQuTxnMgr::GetFirstToRedo(const TQuTxn& step)
{
    return FirstOfPath(Get().undone, step);
}

// --- Previews --------------------------------------------------------------------------------------------------------

JAxResult TQuTxnMgr::StartPreview(TQuDatabase* database, const std::wstring& name, TQuPreviewer* previewer,
                                  uint32_t& id)
{
    // What others have put on top of this previewer's own would go with that, unasked.
    const Txns& open = Get().open;
    const auto own = std::find_if(open.rbegin(), open.rend(),
                                  [&](const auto& txn) { return previewer && txn->m_previewer == previewer; });
    // The distance to the end is the position plus one. With T, P and Q open and P this
    // previewer's newest, it is 2: Q is taken back if it waits, and the new preview lies directly
    // on P.
    if (own != open.rend())
        TakeBackPreviewsFrom(size_t(open.rend() - own));

    auto txn = std::make_unique<TQuTxn>(kNoTxn, database, name);
    txn->m_previewer = previewer;
    txn->m_isPreview = true;
    return Open(std::move(txn), id);
}

void TQuTxnMgr::CompletePreview(uint32_t id)
{
    Manager& manager = Get();
    // It may have been taken back in the meantime.
    if (!IsOpen(id))
        return;
    manager.open[PositionOf(manager.open, id)]->m_isWaiting = true;
    manager.BeginEpoch();
}

void TQuTxnMgr::TakeBackPreviews()
{
    TakeBackPreviewsFrom(0);
}

void TQuTxnMgr::TakeBackPreviewsFrom(size_t depth)
{
    const Manager& manager = Get();
    while (!manager.isBusy && manager.open.size() > depth && manager.open.back()->m_isWaiting) {
        TQuTxn& newest = *manager.open.back();
        // Kept by value, because the previewer may abort the transaction itself, and newest would
        // then refer to nothing.
        const uint32_t id = newest.m_id;
        // Emptying the pointer first also ends any recursion: a previewer that comes back here
        // finds none to ask, and the preview is just aborted.
        if (TQuPreviewer* previewer = std::exchange(newest.m_previewer, nullptr)) // it is asked once
            previewer->TakeBackPreviews(newest.m_database);
        if (IsOpen(id))
            AbortTxns(id);
    }
}

bool TQuTxnMgr::IsMakingPreview()
{
    return std::ranges::any_of(Get().open, [](const auto& txn) { return txn->m_isPreview && !txn->m_isWaiting; });
}

// A preview lies over transactions that have nothing to do with it, and works in one without a name.
const TQuTxn* DumpProfile::FindTransaction()
{
    const Txns& open = Get().open;
    if (TQuTxnMgr::IsMakingPreview()) {
        const auto named =
            std::ranges::find_if(open.rbegin(), open.rend(), [](const auto& txn) { return !txn->GetName().empty(); });
        return named == open.rend() ? open.back().get() : named->get();
    }
    const auto outermost = std::ranges::find_if(open, [](const auto& txn) { return !txn->IsWaiting(); });
    return outermost == open.end() ? nullptr : outermost->get();
}

// --- What a document computes from others ----------------------------------------------------------------------------

JAxResult TQuTxnMgr::Follow(TQuDatabase& database, const std::function<JAxResult()>& compute)
{
    TakeBackPreviews();
    // The new computation must start from the document's own state, not from the last result. That
    // is gone even if this one fails.
    TakeOffFollowing(database);
    auto txn = std::make_unique<TQuTxn>(kNoTxn, nullptr, std::wstring());
    // Decides where the commit files the transaction, but only if it is the outermost; inside an
    // open one it becomes an ordinary step.
    txn->m_follower = &database;
    uint32_t id = kNoTxn;
    JAxResult result = Open(std::move(txn), id);
    if (result.IsOk())
        result = compute();
    if (result.IsOk())
        result = CommitTxn(id);
    if (IsOpen(id))
        AbortTxns(id);
    return result;
}

// Observers aren't told: they hear of what comes next, which may well lead to the same again.
void TQuTxnMgr::TakeOffFollowing(const TQuDatabase& database)
{
    // Taken out of the map before it is aborted, and unrecorded, so that an open transaction
    // doesn't take the reversal for a change of its own.
    if (auto computed = Get().following.extract(&database)) {
        const TQuUnrecorded busy;
        computed.mapped()->Abort();
    }
}

void TQuTxnMgr::TakeOffFollowing(const TQuTxn& step)
{
    for (const TQuDatabase* each : step.m_touched)
        TakeOffFollowing(*each);
}

// --- What there is ---------------------------------------------------------------------------------------------------

const TQuTxn* TQuTxnMgr::GetCurrentTxn()
{
    return Get().GetCurrent();
}

uint32_t TQuTxnMgr::GetNewestId()
{
    return Get().lastId;
}

bool TQuTxnMgr::IsOpen(uint32_t id)
{
    return PositionOf(Get().open, id) < Get().open.size();
}

namespace {
std::vector<const TQuTxn*> Select(const Txns& txns, const TQuDatabase* database)
{
    std::vector<const TQuTxn*> selected;
    for (const auto& txn : txns)
        if (txn->Touches(database))
            selected.push_back(txn.get());
    return selected;
}
} // namespace

std::vector<const TQuTxn*> TQuTxnMgr::GetDoneTxns(const TQuDatabase* database)
{
    return Select(Get().done, database);
}

std::vector<const TQuTxn*> TQuTxnMgr::GetUndoneTxns(const TQuDatabase* database)
{
    return Select(Get().undone, database);
}

void TQuTxnMgr::ClearTxns(const TQuDatabase& database)
{
    Manager& manager = Get();
    // Dropped without an abort, so what was computed stays in the document.
    manager.following.erase(&database);
    for (const auto& [follower, txn] : manager.following) // it may have opened the document, or changed it
        txn->Forget(database);
    for (Txns* txns : {&manager.open, &manager.done, &manager.undone})
        for (const auto& txn : *txns)
            txn->Forget(database);
    // A transaction that also touched another document stays and can still be undone there. Open
    // ones stay in any case, since their callers hold the ids.
    for (Txns* txns : {&manager.done, &manager.undone})
        for (size_t i = txns->size(); i-- > 0;)
            if ((*txns)[i]->m_touched.empty()) {
                const std::unique_ptr<TQuTxn> dropped = TakeOut(*txns, i);
                TellObservers([&](TQuTxnObserver& observer) { observer.OnForget(*dropped); });
            }
}

// Needs no look at the stack, as an epoch other than 0 guarantees an innermost transaction that
// records.
bool TQuTxnMgr::AddBulletin(std::unique_ptr<TQuTxnBulletin> bulletin)
{
    if (!Get().epoch)
        return false;
    Get().open.back()->m_bulletins.push_back(std::move(bulletin));
    return true;
}
