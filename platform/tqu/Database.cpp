#include "tqu/Database.h"

#include "tqu/Interface.h"
#include "tqu/Recording.h"
#include "tqu/SegLoadAnalyzer.h"
#include "tqu/TxnMgr.h"

#include <stdexcept>

namespace {
tqu::Birth* s_birth = nullptr;
}

tqu::Birth::Birth(TQuSegment& segment, const TQuMetaType& meta, uint32_t objectId)
    : segment(segment), meta(meta), objectId(objectId), m_outer(s_birth)
{
    if (segment.m_slots.contains(objectId))
        throw std::logic_error("two objects get the number " + std::to_string(objectId));
    s_birth = this;
}

tqu::Birth::~Birth()
{
    s_birth = m_outer;
}

void tqu::Birth::Finish(TQuIDed& object)
{
    if (!meta.m_hasMembers) {
        meta.m_members = std::move(members);
        meta.m_hasMembers = true;
    }
    m_size = 0;
    RecordCreation(object);
}

tqu::Birth* tqu::Birth::Of(const void* part)
{
    const char* const address = static_cast<const char*>(part);
    const std::less<const char*> isBefore;
    const bool isInside =
        s_birth && !isBefore(address, s_birth->m_memory) && isBefore(address, s_birth->m_memory + s_birth->m_size);
    return isInside ? s_birth : nullptr;
}

void tqu::Birth::SetMemory(void* memory, size_t size)
{
    if (!s_birth || s_birth->m_memory)
        return; // made by plain `new`, perhaps inside the constructor of another object
    s_birth->m_memory = static_cast<char*>(memory);
    s_birth->m_size = size;
}

TQuSegment::~TQuSegment()
{
    Clear();
}

void TQuSegment::Clear()
{
    // A destructor may delete further objects.
    while (!m_slots.empty()) {
        TQuSlot& slot = *m_slots.begin()->second;
        if (slot.target)
            Take(*slot.target);
        else
            Leave(slot);
    }
    m_helpers.clear();
    m_ids = {1};
    m_helperIds = {kFirstHelperId};
}

TQuRef<TQuIDed> TQuSegment::Find(uint32_t objectId) const
{
    const auto found = m_slots.find(objectId);
    return found == m_slots.end() ? TQuRef<TQuIDed>() : TQuRef<TQuIDed>(found->second->target);
}

void TQuSegment::ForEach(const std::function<void(TQuIDed&)>& function) const
{
    for (const auto& [id, slot] : m_slots)
        if (slot->target)
            function(*slot->target);
}

void TQuSegment::Enter(TQuIDed& object, const TQuMetaType& type, uint32_t objectId)
{
    if (!objectId)
        objectId = (type.IsHelper() ? m_helperIds : m_ids).next;
    if (Ids* ids = IdsFor(objectId))
        ids->next = std::max(ids->next, objectId + 1);
    if (type.IsHelper())
        m_helpers[&type] = TQuRefBase(&object);
    TQuSlot& slot = *object.m_slot;
    m_slots.emplace_hint(m_slots.end(), objectId, &slot);
    slot.segment = this;
    slot.objectId = objectId;
    ++m_count;
}

TQuSegment::Ids* TQuSegment::IdsFor(uint32_t objectId)
{
    return objectId < kFirstHelperId ? &m_ids : objectId < kFirstFixedId ? &m_helperIds : nullptr;
}

void TQuSegment::ReturnId(uint32_t objectId)
{
    if (Ids* ids = IdsFor(objectId))
        for (ids->returned.insert(objectId); ids->returned.erase(ids->next - 1);)
            --ids->next;
}

void TQuSegment::SkipIds(uint32_t next)
{
    for (; m_ids.next < next; ++m_ids.next)
        m_ids.returned.insert(m_ids.next);
}

void TQuSegment::Leave(TQuSlot& slot)
{
    if (slot.target)
        --m_count;
    m_slots.erase(slot.objectId);
    slot.segment = nullptr;
}

std::unique_ptr<TQuIDed> TQuSegment::Take(TQuIDed& object)
{
    object.m_slot->target = nullptr;
    --m_count;
    object.OnErased();
    return std::unique_ptr<TQuIDed>(&object);
}

void TQuSegment::Restore(std::unique_ptr<TQuIDed> object)
{
    TQuIDed& restored = *object.release();
    restored.m_slot->target = &restored;
    ++m_count;
    restored.OnRestored();
}

TQuDatabase::TQuDatabase() : m_interfaces(std::make_unique<TQuInterfaceSet>()) {}

TQuDatabase::~TQuDatabase()
{
    SegLoadAnalyzer::Singleton().OnDestroyed(*this);
    TQuTxnMgr::ClearTxns(*this);
}

TQuSegment& TQu::TransientSegment()
{
    static TQuSegment& segment = *new TQuSegment(nullptr, false); // its objects may be deleted by static ones
    return segment;
}

TQuSegment* TQu::SegmentOf(const TQuIDed* object)
{
    return object ? object->GetSegment() : nullptr;
}

TQuDatabase* TQu::DatabaseOf(const TQuIDed* object)
{
    return DatabaseOf(TQuRefBase(object));
}

TQuDatabase* TQu::DatabaseOf(const TQuRefBase& ref)
{
    const TQuSegment* segment = ref.GetSegment();
    return segment ? segment->GetDatabase() : nullptr;
}
