// A document's objects, in segments: the main one is saved, the transient one lives only in memory.
#pragma once

#include "JAx/Result.h"
#include "tqu/IDed.h"

#include <functional>
#include <memory>
#include <string>
#include <vector>

class TQuDatabase;
class TQuInterfaceSet;

class TQuSegment
{
public:
    TQuSegment(TQuDatabase* database, bool saved) : m_database(database), m_saved(saved) {}
    TQuSegment(const TQuSegment&) = delete;
    TQuSegment& operator=(const TQuSegment&) = delete;
    ~TQuSegment();

    TQuDatabase* GetDatabase() const { return m_database; } // null for the process's own segment
    bool IsSaved() const { return m_saved; }

    TQuRef<TQuIDed> Find(uint32_t objectId) const; // empty when there is no such object now
    size_t GetObjectCount() const { return m_count; }

    // Calls the function for every object, in the order of the ids.
    void ForEach(const std::function<void(TQuIDed&)>& function) const;

    template <class T> TQuRef<T> FindFirst() const
    {
        for (const TQuSlot* slot : m_slots)
            if (slot && tqu::IsKindOf(slot->target, T::_GetMeta()))
                return TQuRef<T>(static_cast<T*>(slot->target));
        return {};
    }

private:
    friend class TQuBirth;
    friend class TQuIDed;
    friend class TQuTxnMgr;
    friend class TQuDatabase;

    void Enter(TQuSlot* slot, uint32_t objectId = 0); // with the next free id unless one is given
    void Leave(TQuSlot* slot);

    TQuDatabase* m_database;
    bool m_saved;
    std::vector<TQuSlot*> m_slots; // by id; null where an object is gone for good
    uint32_t m_nextId = 1;
    size_t m_count = 0;
};

class TQuDatabase
{
public:
    TQuDatabase();
    TQuDatabase(const TQuDatabase&) = delete;
    TQuDatabase& operator=(const TQuDatabase&) = delete;
    ~TQuDatabase(); // forgets what the transactions recorded about its objects, then destroys them

    TQuSegment& MainSegment() { return m_main; }
    TQuSegment& TransientSegment() { return m_transient; }
    const TQuSegment& MainSegment() const { return m_main; }
    const TQuSegment& TransientSegment() const { return m_transient; }
    TQuInterfaceSet& Interfaces() const { return *m_interfaces; }

    // The file is replaced only when everything could be written.
    JAxResult Save(const std::string& path);
    // Into an empty database, and without a transaction. A file that can't be read completely leaves it empty.
    JAxResult Load(const std::string& path);

private:
    friend class TQuTxnMgr;

    std::unique_ptr<TQuInterfaceSet> m_interfaces;
    TQuSegment m_main{this, true};
    TQuSegment m_transient{this, false};
};

namespace tqu {
void BeginNew(TQuSegment& segment, const TQuMetaType* meta);
void EndNew(TQuIDed* object); // null when the constructor failed
} // namespace tqu

// Makes an object in a segment. Its constructor may already ask for its database and hand out references to it.
template <class T, class... Arguments> TQuRef<T> TQuNew(TQuSegment& segment, Arguments&&... arguments)
{
    static_assert(std::is_same_v<typename T::MetaClass, T>, "the class lacks TQU_META");
    struct Birth
    {
        TQuIDed* object = nullptr;
        ~Birth() { tqu::EndNew(object); }
    };
    tqu::BeginNew(segment, T::_GetMeta());
    Birth birth;
    T* object = new T(std::forward<Arguments>(arguments)...);
    birth.object = object;
    return TQuRef<T>(object);
}

namespace TQu {
TQuSegment& TransientSegment(); // of the process: for objects that belong to no document
TQuSegment* SegmentOf(const TQuIDed* object);
TQuDatabase* DatabaseOf(const TQuIDed* object);
TQuDatabase* DatabaseOf(const TQuRefBase& ref);
} // namespace TQu
