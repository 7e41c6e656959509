// What the browser's entries of work features and coordinate systems do. A double click edits them.
#pragma once

#include "Browser/EntryHelper.h"
#include "QvQeObjects/FolderEntry.h"
#include "QvQeObjects/NodeEntry.h"

class CGEntryHelper : public QVxEntryHelper<QVxCGEntry>
{
public:
    bool Activate(const TQuRef<QExEntry>& entry, const QExContext& context) const override; // only planes

protected:
    SmartPtr<JAxSelection> Select(const TQuRef<QVxCGEntry>& entry, const QExAbsPath& path) const override;
};

class QVxUCSEntryHelper : public QVxEntryHelper<QVxUCSEntry>
{
public:
    bool Activate(const TQuRef<QExEntry>& entry, const QExContext& context) const override;

protected:
    SmartPtr<JAxSelection> Select(const TQuRef<QVxUCSEntry>& entry, const QExAbsPath& path) const override;
};

class OriginFolderEntryHelper : public QVxEntryHelper<QVxOriginFolderEntry>
{
public:
    // Makes the selection, and yet says no.
    bool BuildSelection(SmartPtr<JAxSelection>& selection, const TQuRef<QExEntry>& entry,
                        const QExAbsPath& parent) const override;
};
