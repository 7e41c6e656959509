/*
 * Keeps implementations findable by identifier for as long as they exist. Set and implementation
 * point to each other but neither owns the other: an implementation takes itself out, and a set
 * that goes first clears the pointers of those it lists.
 */
#include "tqu/Interface.h"

TQuInterfaceBase::TQuInterfaceBase(TQuInterfaceSet& set, const JAxGUID& guid) : m_set(&set), m_guid(guid)
{
    // A later implementation with the same identifier takes the place of the earlier one.
    set.m_interfaces[guid] = this;
}

TQuInterfaceBase::~TQuInterfaceBase()
{
    if (!m_set)
        return; // its database was closed first
    const auto found = m_set->m_interfaces.find(m_guid);
    // Removes only its own entry, not that of a successor.
    if (found != m_set->m_interfaces.end() && found->second == this)
        m_set->m_interfaces.erase(found);
}

TQuInterfaceSet::~TQuInterfaceSet()
{
    for (const auto& [guid, each] : m_interfaces)
        each->m_set = nullptr;
}

TQuInterfaceSet& TQu::StaticInterfaceSet()
{
    static TQuInterfaceSet& set = *new TQuInterfaceSet; // outlives the static objects that are registered in it
    return set;
}

TQuInterfaceSet& TQu::InterfaceSet(const TQuDatabase& database)
{
    return database.Interfaces();
}

TQuInterfaceSet& TQu::InterfaceSet(const TQuRefBase& ref)
{
    static TQuInterfaceSet& none = *new TQuInterfaceSet;
    const TQuDatabase* database = DatabaseOf(ref);
    return database ? database->Interfaces() : none;
}

TQuInterfaceSet& TQu::InterfaceSet(const TQuIDed* object)
{
    return InterfaceSet(TQuRefBase(object));
}
