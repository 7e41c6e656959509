// What the browser's entries do that stand for a document's representations, and for what was brought into it.
#pragma once

#include "Browser/EntryHelper.h"
#include "JuSrv/3DPrintMgr.h"
#include "JuSrv/PluvoFolderEntry.h"
#include "QvQeObjects/FolderEntry.h"
#include "QvQeObjects/ModelStateEntry.h"
#include "QvQeObjects/NodeEntry.h"
#include "Scene/Special/Browser/FolderSelection.h"
#include "Scene/Special/Browser/ModelStateSelection.h"

// The folder has a double click, a numbered action and a selection, each with its own conditions:
// a table for the first, an enabled command for the second, no locked table for the third.
class QVxModelStatesFolderEntryHelper : public QVxEntryHelper<QVxModelStatesFolderEntry>
{
public:
    // The result is false even after the command was sent, so it can't tell whether the table
    // opens.
    bool Activate(const TQuRef<QExEntry>& entry, const QExContext& context) const override; // the table of its states
    void DoEntryAction(const TQuRef<QExEntry>& entry, const QExContext& context, int action) const override;
    bool IsEntryActionEnabled(const TQuRef<QExEntry>& entry, const QExContext& context, int action) const override;

protected:
    SmartPtr<JAxSelection> Select(const TQuRef<QVxModelStatesFolderEntry>& entry,
                                  const QExAbsPath& path) const override;
};

// Activation needs the entry's component to be the one that is edited, whereas a click selects a
// state in any component.
class QVxModelStateEntryHelper : public QVxEntryHelper<QVxModelStateEntry>
{
public:
    bool Activate(const TQuRef<QExEntry>& entry, const QExContext& context) const override;

protected:
    SmartPtr<JAxSelection> Select(const TQuRef<QVxModelStateEntry>& entry, const QExAbsPath& path) const override;
};

// Selecting is inherited from the folder template, which needs only the path; just the double
// click differs.
class QVxRepresentationFolderEntryHelper
    : public QVxFolderEntryHelper<QVxRepresentationFolderEntry, QVxRepresentationFolderSelection>
{
public:
    bool Activate(const TQuRef<QExEntry>& entry, const QExContext& context) const override;
};

using QVxPluvoFolderEntryHelper = QVxFolderEntryHelper<JUxPluvoFolderEntry, QVxPluvoBrowserFolderSelection>;

class QVxUserFolderFixedEntryHelper : public QVxEntryHelper<QVxUserFolderFixedEntry>
{
protected:
    // The path must end in the entry, because ComponentOf drops the last element to find the
    // component around it.
    SmartPtr<JAxSelection> Select(const TQuRef<QVxUserFolderFixedEntry>& entry, const QExAbsPath& path) const override;
};

// As with model states, the double click is bound to the edited component and the click is not.
class JUx3DPrinterDocEntryHelper : public QVxEntryHelper<JUx3DPrinterDocEntry>
{
public:
    bool Activate(const TQuRef<QExEntry>& entry, const QExContext& context) const override;

protected:
    SmartPtr<JAxSelection> Select(const TQuRef<JUx3DPrinterDocEntry>& entry, const QExAbsPath& path) const override;
};

// Overrides only Select, so a double click gets whatever the base interface does.
class QVxReferenceFeatureEntryHelper : public QVxEntryHelper<QVxReferenceFeatureEntry>
{
protected:
    SmartPtr<JAxSelection> Select(const TQuRef<QVxReferenceFeatureEntry>& entry, const QExAbsPath& path) const override;
};
