/*
 * Builds a tree of timed computations. A Step makes itself the innermost one when it starts, and
 * when it finishes it hands its record to the step around it, or to the open transaction if there
 * is none. All steps share one Profile without a lock, and they must end in the reverse order of
 * their start, as local objects do.
 */
#include "tqu/DumpProfile.h"

#include "Windows/Input.h"
#include "tqu/TxnMgr.h"

bool DumpProfile::s_isEnabled = false;

namespace {
struct Profile
{
    std::vector<DumpProfile::Record> transactions;
    uint32_t lastTransaction = kNoTxn;
    DumpProfile::Step* step = nullptr; // the innermost that is computed
    bool keepsResults = true;
    bool recordsPreviews = false;
};

Profile& TheProfile()
{
    static Profile profile;
    return profile;
}
} // namespace

void DumpProfile::SetEnabled(bool isEnabled)
{
    // Only the change from off to on clears the profile. Switching off leaves the records
    // readable, and steps still running are unaffected because they own theirs.
    if (isEnabled && !s_isEnabled) {
        TheProfile().transactions.clear();
        TheProfile().lastTransaction = kNoTxn;
    }
    s_isEnabled = isEnabled;
}

const std::vector<DumpProfile::Record>& DumpProfile::GetTransactions()
{
    return TheProfile().transactions;
}

bool DumpProfile::KeepsResults()
{
    return TheProfile().keepsResults;
}

void DumpProfile::KeepResults(bool keep)
{
    TheProfile().keepsResults = keep;
}

bool DumpProfile::RecordsPreviews()
{
    return TheProfile().recordsPreviews;
}

void DumpProfile::RecordPreviews(bool record)
{
    TheProfile().recordsPreviews = record;
}

void DumpProfile::Add(Record record)
{
    Profile& profile = TheProfile();
    const TQuTxn* const open = FindTransaction();
    const uint32_t id = open ? open->GetId() : kNoTxn;
    // Work outside a transaction gets an entry for each outermost step. Steps in transactions A,
    // A, none, none, A make four entries: the last A no longer matches, since lastTransaction was
    // overwritten.
    if (profile.transactions.empty() || id == kNoTxn || id != profile.lastTransaction) {
        Record transaction;
        transaction.name = std::to_wstring(profile.transactions.size() + 1) + L". " + // many have the same name
                           (open && !open->GetName().empty() ? open->GetName() : L"Without a name");
        transaction.isPreview = record.isPreview;
        profile.transactions.push_back(std::move(transaction));
        profile.lastTransaction = id;
    }
    Record& transaction = profile.transactions.back();
    // Only outermost records arrive here, and their time includes what ran inside them, so nothing
    // is counted twice.
    transaction.seconds += record.seconds;
    // The latest error stays; a later success doesn't clear it.
    if (record.error.IsError())
        transaction.error = record.error;
    transaction.records.push_back(std::move(record));
}

// --- One computation -------------------------------------------------------------------------------------------------

void DumpProfile::Step::Start(const TQuIDed& object, const std::wstring& name)
{
    const bool isPreview = TQuTxnMgr::IsMakingPreview();
    // Without a record the destructor skips Finish, and the chain of steps was not touched.
    if (isPreview && !RecordsPreviews())
        return;
    m_record = std::make_unique<Record>();
    m_record->name = name;
    m_record->type = object.GetMeta()->GetName();
    m_record->objectId = object.GetObjID();
    m_record->object = TQuRef<TQuIDed>(const_cast<TQuIDed*>(&object));
    m_record->isPreview = isPreview;
    m_outer = std::exchange(TheProfile().step, this);
    // Read last, so that setting up the record isn't measured.
    QueryPerformanceCounter(&m_start);
}

void DumpProfile::Step::SetResult(std::any result)
{
    // Call it only on a step that IsRecorded, as m_record is null otherwise.
    if (KeepsResults())
        m_record->result = std::move(result);
}

void DumpProfile::Step::Finish()
{
    int64_t end, perSecond;
    QueryPerformanceCounter(&end);
    QueryPerformanceFrequency(&perSecond);
    // Before the early return below, or the profile would keep pointing to a step that is being
    // destroyed.
    TheProfile().step = m_outer;
    // 25,000 ticks at 10,000,000 a second give 0.0025; dividing the integers would give 0.
    m_record->seconds = double(end - m_start) / double(perSecond);
    // An error keeps even an empty step. The time of an omitted one still counts in the step
    // around it, which has its own clock.
    if (m_isOmittedIfEmpty && m_record->records.empty() && m_record->error.IsOk())
        return;
    if (m_outer)
        m_outer->m_record->records.push_back(std::move(*m_record));
    else
        Add(std::move(*m_record));
}
