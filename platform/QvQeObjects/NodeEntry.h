// The entries of what a component consists of. What they show of an object is told by its kind (QVxObjectKind).
#pragma once

#include "QE/Entry.h"
#include "QE/GlobalManager.h"
#include "ky/Assembly/ComponentInstance.h"
#include "ky/Browser/BrowserCollector.h"
#include "ky/Sketch3d/Geometry3.h"
#include "ky/WorkFeature/UCS.h"

// Any object of the model for which there is no entry of its own.
class QVxNodeEntry : public QExEntry, public IQExIconEntry
{
    TQU_META(QVxNodeEntry)

public:
    explicit QVxNodeEntry(const TQuRef<KYxNode>& node) : QExEntry(node->GetName(), node) {}

    // Entries for the nodes, in their order: those that are there already, and new ones.
    static std::vector<TQuRef<QExEntry>> ForNodes(const std::vector<TQuRef<KYxNode>>& nodes,
                                                  const std::vector<TQuRef<QExEntry>>& present, TQuSegment& segment);

    TQuRef<KYxNode> GetNode() const { return TQuRefCast<KYxNode>(GetObject()); }
    virtual void Update(); // to what the model is now
    std::wstring GetDimensions() const override;
    std::wstring GetFault() const override;
    JAxStringResource GetFilter() const override;

    bool CanRename() const override; // steps of the history, and components
    std::wstring GetName() const override;
    void Rename(const std::wstring& name) override;

    uint32_t GetIconId(const QExContext& context) const override; // 0: none
    bool HasLargeIcon(const QExContext&) const override { return false; }
};

// For records of kinds (QVxObjectKind::newEntry).
template <class Entry> TQuRef<QVxNodeEntry> QVxNewEntry(TQuSegment& segment, const TQuRef<KYxNode>& object)
{
    return TQuNew<Entry>(segment, object);
}

// An object that holds others: they stand below it.
class QVxHolderEntry : public QVxNodeEntry
{
    TQU_META(QVxHolderEntry)

public:
    using QVxNodeEntry::QVxNodeEntry;

    void Update() override;

protected:
    virtual std::vector<TQuRef<KYxNode>> GetHeld() const = 0; // in their order; none once the object is gone

    bool MayHaveChildren() const override { return !GetHeld().empty(); }
    void MakeChildren() override;
};

// A step of the history that holds others.
class QVxBrowserCollectorEntry : public QVxHolderEntry
{
    TQU_META(QVxBrowserCollectorEntry)

public:
    using QVxHolderEntry::QVxHolderEntry;

    TQuRef<KYxBrowserCollector> GetCollector() const { return TQuRefCast<KYxBrowserCollector>(GetObject()); }

protected:
    std::vector<TQuRef<KYxNode>> GetHeld() const override;
};

// A folder of the user.
class QVxUserFolderFixedEntry : public QVxBrowserCollectorEntry, public IQExFolderEntry
{
    TQU_META(QVxUserFolderFixedEntry)

public:
    using QVxBrowserCollectorEntry::QVxBrowserCollectorEntry;

    bool CanChangeChildren() const override { return true; }
    bool CanBeDeleted() const override { return true; }
    bool CanMoveIntoFolder() const override { return true; }
};

// A work plane, axis or point.
class QVxCGEntry : public QVxNodeEntry
{
    TQU_META(QVxCGEntry)

public:
    using QVxNodeEntry::QVxNodeEntry;

    TQuRef<KYxGeometry3> Geometry() const { return TQuRefCast<KYxGeometry3>(GetObject()); }
    bool IsWorkPlaneType() const;
};

// A coordinate system that the user has made.
class QVxUCSEntry : public QVxNodeEntry
{
    TQU_META(QVxUCSEntry)

public:
    using QVxNodeEntry::QVxNodeEntry;

    TQuRef<KYxUCS> UCS() const { return TQuRefCast<KYxUCS>(GetObject()); }
    // Behind the end marker of its history the system isn't computed.
    bool FunctionalInCurrentContext(const QExContext& context) const;
};

// A component of an assembly. Below it is what the browser of that component's document shows.
class WOxCompInstanceEntry : public QVxNodeEntry
{
    TQU_META(WOxCompInstanceEntry)

public:
    using QVxNodeEntry::QVxNodeEntry;

    TQuRef<KYxComponentInstance> GetInstance() const { return TQuRefCast<KYxComponentInstance>(GetObject()); }
    void Update() override;
    bool Activate(const QExAbsPath& path) override; // edits it in its place
};

// A feature that follows one of another model.
class QVxReferenceFeatureEntry : public QVxNodeEntry
{
    TQU_META(QVxReferenceFeatureEntry)

public:
    using QVxNodeEntry::QVxNodeEntry;

    TQuRef<KYxFeature> Feature() const { return TQuRefCast<KYxFeature>(GetObject()); }
};
