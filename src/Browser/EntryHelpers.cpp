// What a click selects on entries that belong to a document itself.
#include "Browser/EntryHelper.h"
#include "QvQeObjects/ComponentEntry.h"
#include "QvQeObjects/SketchEntry.h"
#include "QvQeObjects/ViewRepEntry.h"
#include "QvSrv/Selection/Assembly/DocSelection.h"
#include "QvVoObjects/PathUtil.h"
#include "Scene/Sketch/RigidSetSelection.h"
#include "Scene/Special/Browser/DeselTableSelection.h"
#include "Scene/Special/Browser/FolderSelection.h"
#include "Scene/Special/Browser/ViewRepSelection.h"

namespace {
// At the top the whole document.
template <class Entry> class DocumentEntryHelper : public QVxEntryHelper<Entry>
{
protected:
    // The path is translated with the entry still on it, so the selection means the component the
    // entry stands for, not the one around it.
    SmartPtr<JAxSelection> Select(const TQuRef<Entry>&, const QExAbsPath& path) const override
    {
        VOxScenePath component;
        // The condition fills the scene path before the selection takes it. If the path can't be
        // translated, null makes BuildSelection report that nothing was selected.
        return QVxPathUtil::PathToPath(path, component) ? MakeCounted<QVxDocSelection>(component) : nullptr;
    }
};

// The selection gets the view's object and label besides the path, so the place in the browser
// alone isn't enough here.
class DesignViewEntryHelper : public QVxEntryHelper<QIxViewRepEntry>
{
protected:
    SmartPtr<JAxSelection> Select(const TQuRef<QIxViewRepEntry>& entry, const QExAbsPath& path) const override
    {
        return MakeCounted<QVxViewRepSelection>(TQuRefCast<ZOxDesignView>(entry->GetObject()), entry->GetLabel(), path);
    }
};

// Carries the folder object of the sketch blocks along, which is why the plain folder template
// doesn't serve.
class BlocksFolderEntryHelper : public QVxEntryHelper<QVxSketchRigidSetDefsFolderEntry>
{
protected:
    SmartPtr<JAxSelection> Select(const TQuRef<QVxSketchRigidSetDefsFolderEntry>& entry,
                                  const QExAbsPath& path) const override
    {
        return MakeCounted<QVxSketchRigidSetDefsFolderSelection>(entry->GetFolder(), path);
    }
};

// The selection holds the stop node that the entry marks, together with the place of the entry.
class EndEntryHelper : public QVxEntryHelper<QIxEndOfComputeEntry>
{
protected:
    SmartPtr<JAxSelection> Select(const TQuRef<QIxEndOfComputeEntry>& entry, const QExAbsPath& path) const override
    {
        return MakeCounted<QIxStopNodeSelection>(entry->GetStopNode(), path);
    }
};

// Two unrelated entry classes share this code; another fits if it has GetNode().
template <class Entry> class TableEntryHelper : public QVxEntryHelper<Entry>
{
protected:
    SmartPtr<JAxSelection> Select(const TQuRef<Entry>& entry, const QExAbsPath& path) const override
    {
        return MakeCounted<QVxDeselTableSelection>(entry->GetNode(), path);
    }
};

// Registers as soon as the static objects of the library are constructed, without a setup
// function, and unregisters when they are destroyed. The entry class is the key, so a template may
// be listed twice, as TableEntryHelper is, with different entries.
const QVxEntryHelperTable<DocumentEntryHelper<QVxComponentEntry>, DocumentEntryHelper<QIxPartDocEntry>,
                          DesignViewEntryHelper, QVxFolderEntryHelper<QIxViewRepFolderEntry, QVxViewRepFolderSelection>,
                          BlocksFolderEntryHelper, EndEntryHelper, TableEntryHelper<QIxDeselTableEntry>,
                          TableEntryHelper<WOxDeselTableEntry>>
    s_helpers;
} // namespace
