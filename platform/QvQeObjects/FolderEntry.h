// The folders of the model browser. What is in them is made when they are opened, and then follows the model.
#pragma once

#include "QE/Entry.h"
#include "ky/Component/Component.h"

class QVxFolderEntry : public QExEntry, public IQExFolderEntry
{
    TQU_META(QVxFolderEntry)

public:
    QVxFolderEntry(uint32_t name, const TQuRef<KYxComponent>& component);

    void Update();
    bool CanChangeChildren() const override { return true; }

protected:
    const TQuRef<KYxComponent>& GetComponent() const { return m_component; }
    // The entries that belong in the folder now: those that are there already, and new ones.
    virtual std::vector<TQuRef<QExEntry>> Collect() = 0;

    bool MayHaveChildren() const override { return true; }
    void MakeChildren() override;

private:
    TQuRef<KYxComponent> m_component;
};

// For nodes of one kind.
class QVxNodeFolderEntry : public QVxFolderEntry
{
    TQU_META(QVxNodeFolderEntry)

public:
    using CollectNodes = std::vector<TQuRef<KYxNode>> (*)(const KYxComponent& component);

    QVxNodeFolderEntry(uint32_t name, const TQuRef<KYxComponent>& component, CollectNodes collect);

protected:
    std::vector<TQuRef<QExEntry>> Collect() override;
    bool MayHaveChildren() const override;

private:
    CollectNodes m_collect;
};

// For records of kinds (QVxObjectKind::newFolder).
template <uint32_t name, QVxNodeFolderEntry::CollectNodes collect>
TQuRef<QVxNodeFolderEntry> QVxNewFolder(TQuSegment& segment, const TQuRef<KYxComponent>& component)
{
    return TQuNew<QVxNodeFolderEntry>(segment, name, component, collect);
}

// The planes, axes and the point that every component has.
class QVxOriginFolderEntry : public QVxNodeFolderEntry
{
    TQU_META(QVxOriginFolderEntry)

public:
    explicit QVxOriginFolderEntry(const TQuRef<KYxComponent>& component);

    bool CanChangeChildren() const override { return false; }
    JAxStringResource GetFilter() const override; // that of what is in it
};

class QVxModelStatesFolderEntry : public QVxFolderEntry
{
    TQU_META(QVxModelStatesFolderEntry)

public:
    explicit QVxModelStatesFolderEntry(const TQuRef<KYxComponent>& component);

protected:
    std::vector<TQuRef<QExEntry>> Collect() override;
};

// For other ways of showing a document: its design views.
class QVxRepresentationFolderEntry : public QVxFolderEntry
{
    TQU_META(QVxRepresentationFolderEntry)

public:
    explicit QVxRepresentationFolderEntry(const TQuRef<KYxComponent>& component);

protected:
    std::vector<TQuRef<QExEntry>> Collect() override;
};

class QIxViewRepFolderEntry : public QVxFolderEntry
{
    TQU_META(QIxViewRepFolderEntry)

public:
    explicit QIxViewRepFolderEntry(const TQuRef<KYxComponent>& component);

protected:
    std::vector<TQuRef<QExEntry>> Collect() override;
    bool MayHaveChildren() const override;
};
