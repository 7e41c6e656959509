// The entries of the interfaces of components: a class for each way in which an interface holds its component.
#pragma once

#include "QvQeObjects/NodeEntry.h"
#include "ky/Assembly/CompInterface.h"

// Its object is the interface that a glyph in the scene shows.
class QVxInterfaceDefEntry : public QVxHolderEntry
{
    TQU_META(QVxInterfaceDefEntry)

public:
    using QVxHolderEntry::QVxHolderEntry;

    TQuRef<KYxCompInterfaceConstraint> GetInterface() const
    {
        return TQuRefCast<KYxCompInterfaceConstraint>(GetObject());
    }
    bool CanRename() const override { return true; }

protected:
    std::vector<TQuRef<KYxNode>> GetHeld() const override; // the members of a composite
};

class QVxAtomicInterfaceDefEntry : public QVxInterfaceDefEntry
{
    TQU_META(QVxAtomicInterfaceDefEntry)

public:
    enum EState : uint32_t
    {
        Locked = 0x80, // by a module: neither edited nor grouped
    };

    using QVxInterfaceDefEntry::QVxInterfaceDefEntry;

    uint32_t GetState() const { return m_state; }
    void SetState(uint32_t state) { m_state = state; }

private:
    uint32_t m_state = 0;
};

#define QVX_INTERFACE_ENTRY(Class, Base)                                                                               \
    class Class : public Base                                                                                          \
    {                                                                                                                  \
        TQU_META(Class)                                                                                                \
                                                                                                                       \
    public:                                                                                                            \
        using Base::Base;                                                                                              \
    };

QVX_INTERFACE_ENTRY(QVxMateInterfaceDefEntry, QVxAtomicInterfaceDefEntry)
QVX_INTERFACE_ENTRY(QVxFlushInterfaceDefEntry, QVxAtomicInterfaceDefEntry)
QVX_INTERFACE_ENTRY(QVxAngleInterfaceDefEntry, QVxAtomicInterfaceDefEntry)
QVX_INTERFACE_ENTRY(QVxTangentInterfaceDefEntry, QVxAtomicInterfaceDefEntry)
QVX_INTERFACE_ENTRY(QVxInsertInterfaceDefEntry, QVxAtomicInterfaceDefEntry)
QVX_INTERFACE_ENTRY(QVxRotateInterfaceDefEntry, QVxAtomicInterfaceDefEntry)
QVX_INTERFACE_ENTRY(QVxRtnTrnInterfaceDefEntry, QVxAtomicInterfaceDefEntry)
QVX_INTERFACE_ENTRY(QVxTranslateInterfaceDefEntry, QVxAtomicInterfaceDefEntry)
QVX_INTERFACE_ENTRY(QVxCompositeInterfaceDefEntry, QVxInterfaceDefEntry)
// One that is used by a constraint of the assembly.
QVX_INTERFACE_ENTRY(QIxCompInterfaceEntry, QVxAtomicInterfaceDefEntry)
#undef QVX_INTERFACE_ENTRY
