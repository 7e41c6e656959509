// What the browser's entries of analyses do, as long as their part is edited.
#pragma once

#include "Browser/EntryHelper.h"
#include "QvQeObjects/AnalysisEntry.h"

class QVxATFolderEntryHelper : public QVxEntryHelper<QVxATFolderEntry>
{
public:
    bool Activate(const TQuRef<QExEntry>& entry, const QExContext& context) const override;

protected:
    SmartPtr<JAxSelection> Select(const TQuRef<QVxATFolderEntry>& entry, const QExAbsPath& path) const override;
};

// A double click activates and shows an analysis; of the one that is shown it opens the dialog.
class QVxATEntryHelper : public QVxEntryHelper<QVxATEntry>
{
public:
    bool Activate(const TQuRef<QExEntry>& entry, const QExContext& context) const override;

protected:
    SmartPtr<JAxSelection> Select(const TQuRef<QVxATEntry>& entry, const QExAbsPath& path) const override;
};
