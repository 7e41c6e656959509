// Run-time types of database objects: name, base, size and creation. A file names the class of each object by its type.
#pragma once

#include "tqu/DumpObj.h"

#include <cstddef>
#include <memory>
#include <string>
#include <type_traits>
#include <vector>

class TQuIDed;
class TQuMember;
class TQuReader;
class TQuSegment;
class TQuWriter;
struct TQuDescription;

namespace tqu {
class Birth;
}

// How a transacted member of some type is written and read; both are null when the type can't be saved.
struct TQuMemberType
{
    void (*write)(const TQuMember&, TQuWriter&) = nullptr;
    void (*read)(TQuMember&, TQuReader&) = nullptr;
    void (*describe)(const TQuMember&, const TQuSegment&, TQuDescription&) = nullptr; // null: dumps leave it out
};

// Where a class keeps a saved member, and its name in the file.
struct TQuMemberInfo
{
    std::string name;
    ptrdiff_t offset; // from the object's TQuIDed
    const TQuMemberType* type;
};

class TQuMetaType
{
public:
    using Creator = TQuIDed* (*)();

    // Registers the type; its objects can be loaded when there is a creator.
    TQuMetaType(const char* name, size_t size, const TQuMetaType* base, Creator creator = nullptr,
                bool transient = false, bool helper = false);
    TQuMetaType(const TQuMetaType&) = delete;
    TQuMetaType& operator=(const TQuMetaType&) = delete;
    virtual ~TQuMetaType();

    const std::wstring& GetName() const { return m_name; }
    size_t GetObjectSize() const { return m_size; }
    const TQuMetaType* GetBase() const { return m_base; }
    bool IsTransient() const { return m_transient; } // objects of a transient type are never saved
    // Settings, caches and managers, which the user doesn't know as objects. They are counted apart: transcripts name
    // objects by their numbers, and these stay the same whatever helpers a document gets. What derives from one is one.
    bool IsHelper() const { return m_isHelper; }
    Creator GetCreator() const { return m_creator; }

    // Whether the other type is this one or derives from it.
    bool IsMetaBaseOf(const TQuMetaType* other) const
    {
        for (; other; other = other->m_base)
            if (other == this)
                return true;
        return false;
    }

    static const TQuMetaType* Find(const std::wstring& name); // null when no such class is loaded

    bool HasMembers() const { return m_hasMembers; }
    // The members that are saved, in the order of their construction; known once a first object was made.
    const std::vector<TQuMemberInfo>& GetMembers() const { return m_members; }

private:
    friend class tqu::Birth;

    std::wstring m_name;
    size_t m_size;
    const TQuMetaType* m_base;
    Creator m_creator;
    bool m_transient;
    bool m_isHelper;
    mutable bool m_hasMembers = false;
    mutable std::vector<TQuMemberInfo> m_members;
};

// The type of a class whose objects live only in memory: previews, triads, scene nodes of a running command.
class TQuTransientMetaType : public TQuMetaType
{
public:
    TQuTransientMetaType(const char* name, size_t size, const TQuMetaType* base)
        : TQuMetaType(name, size, base, nullptr, true)
    {
    }
};

template <class T> class TQuMeta : public TQuTransientMetaType
{
public:
    TQuMeta(const char* name, const TQuMetaType* base) : TQuTransientMetaType(name, sizeof(T), base) {}
};

// An object that tells its type.
class TQuVMeta : public IDumpObj
{
public:
    virtual const TQuMetaType* GetMeta() const = 0;
};

namespace tqu {
template <class T> constexpr TQuMetaType::Creator CreatorOf()
{
    if constexpr (std::is_default_constructible_v<T>)
        return [] { return static_cast<TQuIDed*>(new T); };
    else
        return nullptr;
}
} // namespace tqu

// Every class of database objects says TQU_META(Class) inside, and in its source file TQU_META_IMPL(Class, Base), or
// TQU_HELPER_META_IMPL when it is a helper, or TQU_TRANSIENT_META_IMPL when its objects are never saved.
#define TQU_META(Class)                                                                                                \
public:                                                                                                                \
    using MetaClass = Class;                                                                                           \
    static const TQuMetaType* _GetMeta();                                                                              \
    const TQuMetaType* GetMeta() const override                                                                        \
    {                                                                                                                  \
        return _GetMeta();                                                                                             \
    }

#define TQU_META_IMPL(Class, Base)                                                                                     \
    const TQuMetaType* Class::_GetMeta()                                                                               \
    {                                                                                                                  \
        static const TQuMetaType meta(#Class, sizeof(Class), Base::_GetMeta(), tqu::CreatorOf<Class>());               \
        return &meta;                                                                                                  \
    }                                                                                                                  \
    [[maybe_unused]] static const TQuMetaType* const s_metaOf##Class = Class::_GetMeta();

#define TQU_HELPER_META_IMPL(Class, Base)                                                                              \
    const TQuMetaType* Class::_GetMeta()                                                                               \
    {                                                                                                                  \
        static const TQuMetaType meta(#Class, sizeof(Class), Base::_GetMeta(), tqu::CreatorOf<Class>(), false, true);  \
        return &meta;                                                                                                  \
    }                                                                                                                  \
    [[maybe_unused]] static const TQuMetaType* const s_metaOf##Class = Class::_GetMeta();

#define TQU_TRANSIENT_META_IMPL(Class, Base)                                                                           \
    const TQuMetaType* Class::_GetMeta()                                                                               \
    {                                                                                                                  \
        static const TQuMeta<Class> meta(#Class, Base::_GetMeta());                                                    \
        return &meta;                                                                                                  \
    }                                                                                                                  \
    [[maybe_unused]] static const TQuMetaType* const s_metaOf##Class = Class::_GetMeta();
