// A document's objects, in segments: the main one is saved, the transient one lives only in memory.
#pragma once

#include "JAx/Result.h"
#include "tqu/IDed.h"

#include <functional>
#include <map>
#include <memory>
#include <set>
#include <string>
#include <unordered_map>
#include <vector>

class TQuDatabase;
class TQuInterfaceSet;

class TQuSegment
{
public:
    // From here on those of helpers are counted, see TQuMetaType::IsHelper.
    static constexpr uint32_t kFirstHelperId = 0xF0000000;
    // From here on ids aren't given out: they belong to the origin that every document has (TQuNewFixed).
    static constexpr uint32_t kFirstFixedId = 0xFFFFFF00;

    TQuSegment(TQuDatabase* database, bool saved) : m_database(database), m_saved(saved) {}
    TQuSegment(const TQuSegment&) = delete;
    TQuSegment& operator=(const TQuSegment&) = delete;
    ~TQuSegment();

    TQuDatabase* GetDatabase() const { return m_database; } // null for the process's own segment
    bool IsSaved() const { return m_saved; }

    TQuRef<TQuIDed> Find(uint32_t objectId) const; // empty when there is no such object now
    size_t GetObjectCount() const { return m_count; }
    size_t GetIdCount() const { return m_slots.size(); } // with those of deleted objects that may come back

    // Calls the function for every object, in the order of the ids.
    void ForEach(const std::function<void(TQuIDed&)>& function) const;

    template <class T> TQuRef<T> FindFirst() const // the one with the lowest id
    {
        for (const auto& [id, slot] : m_slots)
            if (tqu::IsKindOf(slot->target, T::_GetMeta()))
                return TQuRef<T>(static_cast<T*>(slot->target));
        return {};
    }

    // The only object of a helper class, or the newest one: a document's settings, a manager.
    template <class T> TQuRef<T> FindHelper() const
    {
        const auto found = m_helpers.find(T::_GetMeta());
        return found == m_helpers.end() ? TQuRef<T>() : TQuRefCast<T>(found->second);
    }

    // Takes the object away, so that references to it are empty, and brings it back.
    std::unique_ptr<TQuIDed> Take(TQuIDed& object);
    void Restore(std::unique_ptr<TQuIDed> object);
    // The object never came to be. Its id is given out again once no higher one is in use: ids tell which object is
    // older.
    void ReturnId(uint32_t objectId);
    uint32_t GetNextId() const { return m_ids.next; }
    void SkipIds(uint32_t next); // those before it, as if their objects had never come to be

private:
    friend class TQuDatabase;
    friend class TQuIDed;
    friend class TQuTxn;
    friend class tqu::Birth;

    // Gives out ids one after the other.
    struct Ids
    {
        uint32_t next;
        std::set<uint32_t> returned{}; // below the next one
    };

    void Enter(TQuIDed& object, const TQuMetaType& type, uint32_t objectId); // 0: with the next free id
    Ids* IdsFor(uint32_t objectId);                                          // null for a fixed one
    void Leave(TQuSlot& slot);
    void Clear();

    TQuDatabase* m_database;
    bool m_saved;
    std::map<uint32_t, TQuSlot*> m_slots;                         // with those of deleted objects that may come back
    std::unordered_map<const TQuMetaType*, TQuRefBase> m_helpers; // the newest of each class
    Ids m_ids{1}, m_helperIds{kFirstHelperId};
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
    JAxResult Save(const std::string& path) const;
    // Into an empty database, and without a transaction. A file that can't be read completely leaves it empty.
    JAxResult Load(const std::string& path);

private:
    JAxResult CreateObjects(const std::string& text, const std::wstring& file);
    JAxResult ReadMembers(const std::string& text, const std::wstring& file);

    std::unique_ptr<TQuInterfaceSet> m_interfaces;
    TQuSegment m_main{this, true};
    TQuSegment m_transient{this, false};
};

namespace tqu {
// The making of one object: tells its constructor where it will live, and lists its members the first time.
class Birth
{
public:
    Birth(TQuSegment& segment, const TQuMetaType& meta, uint32_t objectId = 0);
    Birth(const Birth&) = delete;
    Birth& operator=(const Birth&) = delete;
    ~Birth();

    void Finish(TQuIDed& object); // the constructor has succeeded

    static Birth* Of(const void* part); // of the object that lies there; null when it is no longer, or not, being made
    static void SetMemory(void* memory, size_t size);

    TQuSegment& segment;
    const TQuMetaType& meta;
    const uint32_t objectId;
    std::vector<TQuMemberInfo> members;

private:
    Birth* m_outer;
    char* m_memory = nullptr;
    size_t m_size = 0;
};
} // namespace tqu

// Makes an object in a segment. Its constructor may already ask for its database and hand out references to it.
template <class T, class... Arguments> TQuRef<T> TQuNew(TQuSegment& segment, Arguments&&... arguments)
{
    static_assert(std::is_same_v<typename T::MetaClass, T>, "the class lacks TQU_META");
    tqu::Birth birth(segment, *T::_GetMeta());
    T* object = new T(std::forward<Arguments>(arguments)...);
    birth.Finish(*object);
    return TQuRef<T>(object);
}

// The same with an id that isn't given out. It throws a std::logic_error when another object has it.
template <class T> TQuRef<T> TQuNewFixed(TQuSegment& segment, uint32_t objectId)
{
    tqu::Birth birth(segment, *T::_GetMeta(), objectId);
    T* object = new T;
    birth.Finish(*object);
    return TQuRef<T>(object);
}

namespace TQu {
TQuSegment& TransientSegment(); // of the process: for objects that belong to no document
TQuSegment* SegmentOf(const TQuIDed* object);
TQuDatabase* DatabaseOf(const TQuIDed* object);
TQuDatabase* DatabaseOf(const TQuRefBase& ref);
} // namespace TQu
