// The entries of bodies that a part keeps apart from its model: one for each collector, and below it one for each kind
// of body that it holds.
#pragma once

#include "QE/Entry.h"
#include "ky/Part/Collector.h"
#include "tqu/Notifier.h"

class YOxSubGroupEntry;

class QVxBucketEntry : public QExEntry, private TQuObjectObserver
{
    TQU_META(QVxBucketEntry)

public:
    QVxBucketEntry(const std::wstring& label, const TQuRef<QUxCollector>& collector);

    TQuRef<QUxCollector> GetCollector() const { return TQuRefCast<QUxCollector>(GetObject()); }

protected:
    bool MayHaveChildren() const override { return GetCollector() && !GetCollector()->GetAllGeometries().empty(); }
    void MakeChildren() override;

private:
    bool OnEvent(TQuEvent& event) override;

    std::vector<TQuRef<YOxSubGroupEntry>> m_groups; // those that list nothing don't show
};

class YOxSubGroupEntry : public QExEntry
{
    TQU_META(YOxSubGroupEntry)

public:
    YOxSubGroupEntry(uint32_t name, const TQuRef<QUxCollector>& collector);

    // Not as its object, which the entry of the whole collector stands for.
    const TQuRef<QUxCollector>& GetCollector() const { return m_collector; }
    virtual bool Lists(const VYxBODY& body) const = 0;

private:
    TQuRef<QUxCollector> m_collector;
};

class YOxSolidEntry : public YOxSubGroupEntry
{
    TQU_META(YOxSolidEntry)

public:
    explicit YOxSolidEntry(const TQuRef<QUxCollector>& collector);
    bool Lists(const VYxBODY& body) const override;
};

class YOxSurfaceEntry : public YOxSubGroupEntry
{
    TQU_META(YOxSurfaceEntry)

public:
    explicit YOxSurfaceEntry(const TQuRef<QUxCollector>& collector);
    bool Lists(const VYxBODY& body) const override;
};

class YOxWireEntry : public YOxSubGroupEntry
{
    TQU_META(YOxWireEntry)

public:
    explicit YOxWireEntry(const TQuRef<QUxCollector>& collector);
    bool Lists(const VYxBODY& body) const override;
};

// Other programs bring points too. A collector holds none yet.
class YOxPointEntry : public YOxSubGroupEntry
{
    TQU_META(YOxPointEntry)

public:
    explicit YOxPointEntry(const TQuRef<QUxCollector>& collector);
    bool Lists(const VYxBODY&) const override { return false; }
};

// What has to be repaired, of whatever kind.
class YOxDiagEntry : public YOxSubGroupEntry
{
    TQU_META(YOxDiagEntry)

public:
    explicit YOxDiagEntry(const TQuRef<QUxCollector>& collector);
    bool Lists(const VYxBODY& body) const override;
};
