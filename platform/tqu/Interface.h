// Interfaces by which modules reach each other without linking: found by identifier for the process, or for a document.
// A missing interface is a normal case: the caller skips the step that needed it.
#pragma once

#include "Windows/Guid.h"
#include "tqu/Database.h"

#include <unordered_map>

class TQuInterfaceSet;

class QOxInterface
{
public:
    virtual ~QOxInterface() = default;
};

// The base of the interfaces of which the process has one.
class QOxStaticInterface : public QOxInterface
{
};

// The registering half of an implementation. It can be found while it exists, and is never deleted by who found it.
class TQuInterfaceBase
{
public:
    TQuInterfaceBase(TQuInterfaceSet& set, const JAxGUID& guid);
    TQuInterfaceBase(const TQuInterfaceBase&) = delete;
    TQuInterfaceBase& operator=(const TQuInterfaceBase&) = delete;
    virtual ~TQuInterfaceBase();

private:
    friend class TQuInterfaceSet;

    TQuInterfaceSet* m_set;
    JAxGUID m_guid;
};

class TQuInterfaceSet
{
public:
    TQuInterfaceSet() = default;
    TQuInterfaceSet(const TQuInterfaceSet&) = delete;
    TQuInterfaceSet& operator=(const TQuInterfaceSet&) = delete;
    ~TQuInterfaceSet();

    // Null when nobody offers the interface.
    template <class T = QOxInterface> T* Find(const JAxGUID& guid) const
    {
        const auto found = m_interfaces.find(guid);
        return found == m_interfaces.end() ? nullptr : dynamic_cast<T*>(found->second);
    }

private:
    friend class TQuInterfaceBase;

    std::unordered_map<JAxGUID, TQuInterfaceBase*> m_interfaces;
};

namespace TQu {
TQuInterfaceSet& StaticInterfaceSet();
TQuInterfaceSet& InterfaceSet(const TQuDatabase& database);
TQuInterfaceSet& InterfaceSet(const TQuRefBase& ref); // of the object's database; an empty set when it has none
TQuInterfaceSet& InterfaceSet(const TQuIDed* object);
} // namespace TQu

// Second base of an implementation that the process has once, as a static object.
class TQuStaticInterface : public TQuInterfaceBase
{
public:
    explicit TQuStaticInterface(const JAxGUID& guid) : TQuInterfaceBase(TQu::StaticInterfaceSet(), guid) {}
};

// Second base of an implementation that a database has. It belongs to whoever made it.
class TQuInterface : public TQuInterfaceBase
{
public:
    TQuInterface(TQuDatabase& database, const JAxGUID& guid) : TQuInterfaceBase(database.Interfaces(), guid) {}
};
