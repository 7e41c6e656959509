// What the browser's entries do that stand for the bodies of collectors. Their tips tell how many of them have errors.
#pragma once

#include "Browser/EntryHelper.h"
#include "QvQeObjects/CollectorEntry.h"
#include "QvSrv/Collector/GroupSelection.h"

// One group of a collector's bodies.
class YOxSubGroupEntrySelection : public YOxSubGroupSelection
{
public:
    YOxSubGroupEntrySelection(const TQuRef<YOxSubGroupEntry>& entry, const TQuRef<YOxMultiBodyNode>& node,
                              const QExAbsPath& browser, const VOxScenePath& path)
        : YOxSubGroupSelection(node, browser, path), m_group(entry)
    {
    }

    void Draw(VOxGraphicsContext* context, bool isPreview) override;
    BBox BoundingBox() const override;

private:
    std::vector<VYxBODY> GetBodies() const;

    TQuRef<YOxSubGroupEntry> m_group;
};

// Each group is a class of its own, so that no two are equal.
template <class Entry> class YOxEntrySelectionOf : public YOxSubGroupEntrySelection
{
public:
    using YOxSubGroupEntrySelection::YOxSubGroupEntrySelection;
};
using YOxSolidEntrySelection = YOxEntrySelectionOf<YOxSolidEntry>;
using YOxSurfaceEntrySelection = YOxEntrySelectionOf<YOxSurfaceEntry>;
using YOxWireEntrySelection = YOxEntrySelectionOf<YOxWireEntry>;
using YOxPointEntrySelection = YOxEntrySelectionOf<YOxPointEntry>;
using YOxDiagEntrySelection = YOxEntrySelectionOf<YOxDiagEntry>;

// The node that shows the collector in the place to which the browser's path leads, with the path to it. Empty: none.
TQuRef<YOxMultiBodyNode> QVxFindCollectorNode(const QExAbsPath& browser, const TQuRef<QUxCollector>& collector,
                                              VOxScenePath& path);

class BucketEntryHelper : public QVxEntryHelper<QVxBucketEntry>
{
public:
    std::wstring GetTooltip(const TQuRef<QExEntry>& entry) const override;

protected:
    SmartPtr<JAxSelection> Select(const TQuRef<QVxBucketEntry>& entry, const QExAbsPath& path) const override;
};

template <class Entry> class YOxSubGroupEntryHelper : public QVxEntryHelper<Entry>
{
protected:
    SmartPtr<JAxSelection> Select(const TQuRef<Entry>& entry, const QExAbsPath& path) const override
    {
        VOxScenePath scene;
        const TQuRef<YOxMultiBodyNode> node = QVxFindCollectorNode(path, entry->GetCollector(), scene);
        return MakeCounted<YOxEntrySelectionOf<Entry>>(entry, node, path, scene);
    }
};

class YOxSolidEntryHelper : public YOxSubGroupEntryHelper<YOxSolidEntry>
{
public:
    std::wstring GetTooltip(const TQuRef<QExEntry>& entry) const override;
};

class YOxSurfaceEntryHelper : public YOxSubGroupEntryHelper<YOxSurfaceEntry>
{
public:
    std::wstring GetTooltip(const TQuRef<QExEntry>& entry) const override;
};

using YOxWireEntryHelper = YOxSubGroupEntryHelper<YOxWireEntry>;
using YOxPointEntryHelper = YOxSubGroupEntryHelper<YOxPointEntry>;

class YOxDiagEntryHelper : public YOxSubGroupEntryHelper<YOxDiagEntry>
{
public:
    bool Activate(const TQuRef<QExEntry>& entry, const QExContext& context) const override; // lets the user repair them
    std::wstring GetTooltip(const TQuRef<QExEntry>& entry) const override;
};
