/*
 * Gives each object a slot, through which references reach it without keeping it alive. A
 * reference holds the slot and its serial number at that time, so it can tell when the place has
 * gone to another object. For objects of a segment, operator new tells tqu::Birth about the
 * memory, and the base constructor then finds the birth and enters the segment. Attributes hang on
 * their object by such references and are deleted before it.
 */
#include "tqu/IDed.h"

#include "tqu/Database.h"
#include "tqu/Notifier.h"
#include "tqu/Recording.h"

#include <deque>

namespace {

// Places are given out again with a new serial number, so that old references to them stay empty.
class SlotPool
{
public:
    TQuSlot* Take(TQuIDed* target)
    {
        if (m_free.empty())
            m_free.push_back(&m_slots.emplace_back());
        TQuSlot* slot = m_free.back();
        // The serial grows with each use. If a slot had 5 and is taken again with 6, a reference
        // that remembers 5 doesn't match the new object.
        m_free.pop_back();
        *slot = {target, ++m_lastSerial, nullptr, 0};
        return slot;
    }

    void Return(TQuSlot* slot)
    {
        *slot = {};
        m_free.push_back(slot);
    }

private:
    // A deque, because references and objects keep addresses of slots, and growing a vector would
    // move them.
    std::deque<TQuSlot> m_slots;
    std::vector<TQuSlot*> m_free;
    uint64_t m_lastSerial = 0;
};

SlotPool& Slots()
{
    static SlotPool& pool = *new SlotPool; // outlives every static reference
    return pool;
}

} // namespace

const TQuMetaType* TQuIDed::_GetMeta()
{
    static const TQuMetaType meta("TQuIDed", sizeof(TQuIDed), nullptr);
    return &meta;
}

TQuIDed::TQuIDed() : m_slot(Slots().Take(this))
{
    if (tqu::Birth* birth = tqu::Birth::Of(this)) {
        // The class comes from the birth: while this base constructor runs, the virtual GetMeta
        // can't yet answer for the derived class.
        birth->segment.Enter(*this, birth->meta, birth->objectId);
        m_birthEpoch = tqu::CurrentEpoch();
    }
}

TQuIDed::~TQuIDed()
{
    TQuNotifier::EraseSubject(this);
    // The segment must be left while the slot still names it; Return clears the slot.
    if (m_slot->segment)
        m_slot->segment->Leave(*m_slot);
    Slots().Return(m_slot);
}

void* TQuIDed::operator new(size_t size)
{
    void* memory = ::operator new(size);
    tqu::Birth::SetMemory(memory, size);
    return memory;
}

void TQuIDed::operator delete(void* memory, size_t size)
{
    ::operator delete(memory, size);
}

TQuRefBase::TQuRefBase(const TQuIDed* object)
{
    if (object) {
        m_slot = object->m_slot;
        m_serial = m_slot->serial;
    }
}

uint32_t TQuRefBase::GetObjID() const
{
    return IsGone() ? 0 : m_slot->objectId;
}

TQuSegment* TQuRefBase::GetSegment() const
{
    return IsGone() ? nullptr : m_slot->segment;
}

bool tqu::IsKindOf(const TQuIDed* object, const TQuMetaType* base)
{
    return object && base->IsMetaBaseOf(object->GetMeta());
}

void TQuRefDeleteTarget(const TQuRefBase& ref)
{
    TQuIDed* target = ref.GetTarget();
    if (!target)
        return;
    // The loop runs over a copy of the list, so deletions can't upset it. Attributes go first,
    // each with its own attributes.
    for (const TQuRef<TQuIDed>& attribute : TQu::GetAttributes(*target))
        TQuRefDeleteTarget(attribute);
    tqu::DeleteObject(*target);
}

void TQu::AddAttribute(TQuIDed& object, TQuIDed& attribute)
{
    // Deleted attributes stay listed as empty references, until none can come back.
    std::erase_if(object.m_attributes, [](const TQuRef<TQuIDed>& each) { return each.IsGone(); });
    object.m_attributes.emplace_back(&attribute);
}

std::vector<TQuRef<TQuIDed>> TQu::GetAttributes(const TQuIDed& object)
{
    // Keeps the order of the list but passes over entries that aren't loaded, such as deleted ones
    // that undo may bring back.
    std::vector<TQuRef<TQuIDed>> attributes;
    std::copy_if(object.m_attributes.begin(), object.m_attributes.end(), std::back_inserter(attributes),
                 [](const TQuRef<TQuIDed>& each) { return each.IsLoaded(); });
    return attributes;
}
