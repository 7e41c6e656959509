// The entries of the interfaces of components: a class for each way in which an interface holds its component.
#pragma once

#include "QE/Entry.h"

// Its object is the interface that a glyph in the scene shows.
class QVxInterfaceDefEntry : public QExEntry
{
    TQU_META(QVxInterfaceDefEntry)

public:
    using QExEntry::QExEntry;
};

#define QVX_INTERFACE_ENTRY(Class)                                                                                     \
    class Class : public QVxInterfaceDefEntry                                                                          \
    {                                                                                                                  \
        TQU_META(Class)                                                                                                \
                                                                                                                       \
    public:                                                                                                            \
        using QVxInterfaceDefEntry::QVxInterfaceDefEntry;                                                              \
    };

QVX_INTERFACE_ENTRY(QVxMateInterfaceDefEntry)
QVX_INTERFACE_ENTRY(QVxFlushInterfaceDefEntry)
QVX_INTERFACE_ENTRY(QVxAngleInterfaceDefEntry)
QVX_INTERFACE_ENTRY(QVxTangentInterfaceDefEntry)
QVX_INTERFACE_ENTRY(QVxInsertInterfaceDefEntry)
QVX_INTERFACE_ENTRY(QVxRotateInterfaceDefEntry)
QVX_INTERFACE_ENTRY(QVxRtnTrnInterfaceDefEntry)
QVX_INTERFACE_ENTRY(QVxTranslateInterfaceDefEntry)
QVX_INTERFACE_ENTRY(QVxCompositeInterfaceDefEntry)
QVX_INTERFACE_ENTRY(QIxCompInterfaceEntry) // one that is used by a constraint of the assembly
#undef QVX_INTERFACE_ENTRY
