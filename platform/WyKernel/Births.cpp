/*
 * Keeps a sorted map of which run of node numbers was given out under which random id, so that a
 * number in use again can be told from its earlier use. Note extends the map as nodes are made and
 * leaves a bulletin that takes the entry out or puts it back with the transaction. Get finds the
 * run that a number falls in.
 */
#include "WyKernel/Births.h"

#include "WyKernel/Fragment.h"
#include "tqu/TxnBulletin.h"
#include "tqu/TxnMgr.h"

static constexpr JAxGUID kGuidForBirths = JAxGUID::FromName("KYxBirths");

// Undo takes back from which number on a birth holds.
class KYxBirths::Bulletin : public TQuTxnBulletin
{
public:
    Bulletin(KYxBirths& births, uint32_t first)
        : TQuTxnBulletin(&births.m_database.MainSegment()), m_births(births), m_first(first)
    {
    }

    void Abort() override { Swap(); }
    void Undo() override { Swap(); }
    void Redo() override { Swap(); }

private:
    // The entry and m_other change places: undo moves the birth into m_other and erases the
    // emptied entry, and redo makes an empty entry and gets the birth back.
    void Swap()
    {
        JAxGUID& birth = m_births.m_all[m_first];
        std::swap(birth, m_other);
        if (birth == JAxGUID())
            m_births.m_all.erase(m_first);
    }

    KYxBirths& m_births;
    uint32_t m_first;
    JAxGUID m_other{};
};

KYxBirths::KYxBirths(TQuDatabase& database) : TQuInterface(database, kGuidForBirths), m_database(database) {}

KYxBirths* KYxBirths::Of(const TQuDatabase& database)
{
    return database.Interfaces().Find<KYxBirths>(kGuidForBirths);
}

JAxGUID KYxBirths::Get(const KYxFragment& fragment, uint32_t nodeId)
{
    const auto* births = TQu::InterfaceSet(&fragment).Find<KYxBirths>(kGuidForBirths);
    if (!births || nodeId >= TQuSegment::kFirstHelperId)
        return {};
    // With entries at 5 and 9, number 7 finds 9 and steps back to 5; number 3 finds 5, the first,
    // and has no birth.
    const auto next = births->m_all.upper_bound(nodeId);
    return next == births->m_all.begin() ? JAxGUID() : std::prev(next)->second;
}

bool KYxBirths::Has(const KYxFragment& fragment, uint32_t nodeId, const JAxGUID& birth)
{
    return birth == JAxGUID() || Get(fragment, nodeId) == birth;
}

void KYxBirths::Note(const KYxNode& made)
{
    auto* births = TQu::InterfaceSet(&made).Find<KYxBirths>(kGuidForBirths);
    const uint32_t id = made.GetNodeId();
    if (!births || id >= TQuSegment::kFirstHelperId)
        return;
    if (births->m_newest == JAxGUID() || id <= births->m_newestId) // the number was given out before, and came back
        births->m_newest.Randomize();
    births->m_newestId = id;
    // The last run goes on: after 5, 6 and 7 there is one entry, at 5. If 6 then comes back after
    // undo, it gets a new birth and an entry of its own.
    if (!births->m_all.empty() && births->m_all.rbegin()->second == births->m_newest)
        return;
    births->m_all[id] = births->m_newest;
    TQuTxnMgr::AddBulletin(std::make_unique<Bulletin>(*births, id));
}
