// What the browser's entries of component interfaces do. A double click edits an interface.
#pragma once

#include "Browser/EntryHelper.h"
#include "Browser/Resources.h"
#include "QvQeObjects/InterfaceEntry.h"

// Gives null when the object has no interface node under that path; the helper's BuildSelection
// then returns false.
SmartPtr<JAxSelection> QVxSelectInterface(const TQuRef<TQuIDed>& object, const QExAbsPath& path);

// One body for all kinds of interface: the entry class only has to offer GetObject(), and the
// difference between composite and plain interfaces is settled in QVxSelectInterface.
template <class Entry> class InterfaceEntryHelper : public QVxEntryHelper<Entry>
{
public:
    // Asks nothing about scope. The result is that of StartInView: false without a document or an
    // active view, or when the running commands may not end.
    bool Activate(const TQuRef<QExEntry>&, const QExContext& context) const override
    {
        return this->StartInView(context, ID_EDIT_COMPONENT_INTERFACE);
    }

protected:
    SmartPtr<JAxSelection> Select(const TQuRef<Entry>& entry, const QExAbsPath& path) const override
    {
        return QVxSelectInterface(entry->GetObject(), path);
    }
};
using MateInterfaceEntryHelper = InterfaceEntryHelper<QVxMateInterfaceDefEntry>;
using FlushInterfaceEntryHelper = InterfaceEntryHelper<QVxFlushInterfaceDefEntry>;
using AngleInterfaceEntryHelper = InterfaceEntryHelper<QVxAngleInterfaceDefEntry>;
using TangentInterfaceEntryHelper = InterfaceEntryHelper<QVxTangentInterfaceDefEntry>;
using InsertInterfaceEntryHelper = InterfaceEntryHelper<QVxInsertInterfaceDefEntry>;
using RotateInterfaceEntryHelper = InterfaceEntryHelper<QVxRotateInterfaceDefEntry>;
using RtnTrnInterfaceEntryHelper = InterfaceEntryHelper<QVxRtnTrnInterfaceDefEntry>;
using TranslateInterfaceEntryHelper = InterfaceEntryHelper<QVxTranslateInterfaceDefEntry>;

// A click still selects it through the inherited Select; only the double click is switched off.
class CompositeInterfaceEntryHelper : public InterfaceEntryHelper<QVxCompositeInterfaceDefEntry>
{
public:
    bool Activate(const TQuRef<QExEntry>&, const QExContext&) const override { return false; } // its members are edited
};

// Its double click, unlike that of the template, requires the edited component and sends the
// command through the frame instead of the active view.
class QIxCompInterfaceEntryHelper : public InterfaceEntryHelper<QIxCompInterfaceEntry>
{
public:
    bool Activate(const TQuRef<QExEntry>& entry, const QExContext& context) const override;
};
