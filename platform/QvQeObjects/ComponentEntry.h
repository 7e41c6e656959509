// The entries of the model browser for a part or an assembly. They follow the model by themselves.
#pragma once

#include "QvQeObjects/DeselTableEntry.h"
#include "QvQeObjects/FolderEntry.h"
#include "QvQeObjects/NodeEntry.h"
#include "QvQeObjects/OleLinkEmbedEntry.h"
#include "ky/Part/StopNode.h"
#include "tqu/TxnMgr.h"

#include <map>

struct QVxObjectKind;

// The marker behind the last step of a history.
class QIxEndOfComputeEntry : public QExEntry
{
    TQU_META(QIxEndOfComputeEntry)

public:
    explicit QIxEndOfComputeEntry(const TQuRef<KYxComponent>& component);

    TQuRef<KYxStopNode> GetStopNode() const { return TQuRefCast<KYxStopNode>(GetObject()); }
};

// The entry at the top of a document's browser.
class QVxComponentEntry : public QExEntry, private TQuObjectObserver, private TQuTxnObserver
{
    TQU_META(QVxComponentEntry)

public:
    explicit QVxComponentEntry(const TQuRef<KYxComponent>& component);
    static TQuRef<QVxComponentEntry> New(const TQuRef<KYxComponent>& component); // of the class for its kind
    static TQuRef<QVxComponentEntry>
    Of(const TQuRef<KYxComponent>& component); // empty when its document has no browser

    const TQuRef<KYxComponent>& GetComponent() const { return m_component; }
    void Update();
    bool Activate(const QExAbsPath& path) override; // leads back from a component that is edited in its place

protected:
    bool MayHaveChildren() const override { return true; }
    void MakeChildren() override;

private:
    using Entries = std::vector<TQuRef<QExEntry>>;
    using Objects = std::vector<TQuRef<KYxNode>>;

    void UpdateFolders();
    void ShowTable(Entries& children);
    void Arrange(Entries& children) const; // as the user has done with objects, whatever stands between them

    bool OnEvent(TQuEvent& event) override;
    void OnPostCommit(const TQuTxn&) override { Update(); }
    void OnPostAbort(uint32_t) override { Update(); }
    void OnPostUndo(const TQuTxn&) override { Update(); }
    void OnPostRedo(const TQuTxn&) override { Update(); }

    TQuRef<KYxComponent> m_component;
    TQuRef<QVxModelStatesFolderEntry> m_modelStates;
    TQuRef<QVxRepresentationFolderEntry> m_representations;
    TQuRef<QVxOriginFolderEntry> m_origin;
    TQuRef<QVxOleLinkEmbedFolderEntry> m_linked;
    std::map<const QVxObjectKind*, TQuRef<QVxNodeFolderEntry>> m_folders;
    TQuRef<QVxDeselTableEntry> m_table; // of the family, while there is one
    TQuRef<QIxEndOfComputeEntry> m_end;
    bool m_hasChanged = true;
    uint64_t m_seenRepresentations = 0;
    uint64_t m_seenItems = 0;
    uint64_t m_seenTables = 0;
};

// A part. Where one document shows several forms of it, such as the folded and the flat one, each has such an entry.
class QIxPartEntry : public QVxComponentEntry
{
    TQU_META(QIxPartEntry)

public:
    explicit QIxPartEntry(const TQuRef<KYxComponent>& part, bool isFlatPattern = false)
        : QVxComponentEntry(part), m_isFlatPattern(isFlatPattern)
    {
    }

    bool IsFlatPattern() const { return m_isFlatPattern; }

private:
    bool m_isFlatPattern;
};

// The one at the top.
class QIxPartDocEntry : public QIxPartEntry
{
    TQU_META(QIxPartDocEntry)

public:
    explicit QIxPartDocEntry(const TQuRef<KYxComponent>& part) : QIxPartEntry(part) {}
};
