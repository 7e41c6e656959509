// The base of every object of a database: it has an id in its segment and can be referred to.
#pragma once

#include "tqu/MetaType.h"
#include "tqu/Ref.h"

#include <algorithm>
#include <new>
#include <vector>

// Attributes: objects that hang on another one, found by their type, and deleted with it. Deleting one takes it off.
namespace TQu {
void AddAttribute(TQuIDed& object, TQuIDed& attribute);
std::vector<TQuRef<TQuIDed>> GetAttributes(const TQuIDed& object); // in the order in which they came
} // namespace TQu

class TQuIDed : public TQuVMeta
{
    TQU_META(TQuIDed)

public:
    TQuIDed(const TQuIDed&) = delete;
    TQuIDed& operator=(const TQuIDed&) = delete;
    ~TQuIDed() override;

    static void* operator new(size_t size);
    static void operator delete(void* memory, size_t size);

    TQuSegment* GetSegment() const { return m_slot->segment; } // null when the object was made without TQuNew
    uint32_t GetObjID() const { return m_slot->objectId; }

    // Plain members are attributes, those that lead to other objects are predecessors, and what hangs on the object are
    // its children.
    std::vector<std::wstring> Dump_Name() const override;
    std::vector<TQuDumpRef> Dump_Children(int relation, std::wstring& label) const override;
    void Dump_Attributes(TQuDumpAttrs& attributes) const override;

    // What it is made from. A file is damaged when that leads back to the object: who follows it would never end.
    virtual std::vector<TQuRefBase> GetNeeds() const { return {}; }

protected:
    TQuIDed();

    // A transacted member has changed, whoever did it: a program, undo, redo or the abort of a transaction. For
    // dropping what was computed from the members; write no transacted member here.
    virtual void OnMemberChanged() {}
    // The same for a vector, before OnMemberChanged: which of its entries were replaced. For what is kept for each
    // entry and must not be gone through as a whole whenever one of many entries comes or goes.
    virtual void OnEntriesReplaced(const TQuMember& /*vector*/, size_t /*index*/, size_t /*removed*/, size_t /*added*/)
    {
    }
    virtual void OnErased() {}   // deleted, but undo may bring the object back; delete no other object here
    virtual void OnRestored() {} // and here it is again
    // All objects of a file are there, with their members. It is damaged when one lacks what it can't be without.
    virtual bool IsWhole() const { return true; }
    virtual void OnLoaded() {} // and nothing is missing

private:
    friend class TQuDatabase;
    friend class TQuMember;
    friend class TQuMemberBulletin;
    friend class TQuRefBase;
    friend class TQuSegment;
    friend void TQu::AddAttribute(TQuIDed& object, TQuIDed& attribute);
    friend std::vector<TQuRef<TQuIDed>> TQu::GetAttributes(const TQuIDed& object);

    TQuSlot* m_slot;
    uint64_t m_birthEpoch = 0; // what is written in it needs no old values: undo takes the whole object away
    std::vector<TQuRef<TQuIDed>> m_attributes;
};

namespace TQu {
// Whether so many references or more are there, and all lead somewhere.
template <class References> bool AreAllLoaded(const References& references, size_t atLeast = 0)
{
    return references.size() >= atLeast &&
           std::all_of(references.begin(), references.end(), [](const TQuRefBase& each) { return each.IsLoaded(); });
}

template <class T> TQuRef<T> FindAttribute(const TQuIDed& object)
{
    for (const TQuRef<TQuIDed>& attribute : GetAttributes(object))
        if (TQuRef<T> found = TQuRefCast<T>(attribute))
            return found;
    return {};
}
} // namespace TQu
