/*
 * Registers the entry classes for the kinds of interfaces and gives them one shared way to list
 * what an interface holds, so the classes differ in type but not in that behaviour.
 */
#include "QvQeObjects/InterfaceEntry.h"

TQU_TRANSIENT_META_IMPL(QVxInterfaceDefEntry, QVxHolderEntry)
TQU_TRANSIENT_META_IMPL(QVxAtomicInterfaceDefEntry, QVxInterfaceDefEntry)
TQU_TRANSIENT_META_IMPL(QVxMateInterfaceDefEntry, QVxAtomicInterfaceDefEntry)
TQU_TRANSIENT_META_IMPL(QVxFlushInterfaceDefEntry, QVxAtomicInterfaceDefEntry)
TQU_TRANSIENT_META_IMPL(QVxAngleInterfaceDefEntry, QVxAtomicInterfaceDefEntry)
TQU_TRANSIENT_META_IMPL(QVxTangentInterfaceDefEntry, QVxAtomicInterfaceDefEntry)
TQU_TRANSIENT_META_IMPL(QVxInsertInterfaceDefEntry, QVxAtomicInterfaceDefEntry)
TQU_TRANSIENT_META_IMPL(QVxRotateInterfaceDefEntry, QVxAtomicInterfaceDefEntry)
TQU_TRANSIENT_META_IMPL(QVxRtnTrnInterfaceDefEntry, QVxAtomicInterfaceDefEntry)
TQU_TRANSIENT_META_IMPL(QVxTranslateInterfaceDefEntry, QVxAtomicInterfaceDefEntry)
TQU_TRANSIENT_META_IMPL(QVxCompositeInterfaceDefEntry, QVxInterfaceDefEntry)
TQU_TRANSIENT_META_IMPL(QIxCompInterfaceEntry, QVxAtomicInterfaceDefEntry)

std::vector<TQuRef<KYxNode>> QVxInterfaceDefEntry::GetHeld() const
{
    const TQuRef<KYxCompInterfaceConstraint> interface = GetInterface();
    // The cast gives nothing when the entry has no object or one of another class; such an entry
    // simply holds nothing.
    if (!interface)
        return {};
    // Kept in a variable so that both iterators come from the same list while the members are
    // copied as plain nodes.
    const auto members = interface->GetMembers();
    return {members.begin(), members.end()};
}
