// The entries of the model browser for a part or an assembly, and for what is in it. They follow the model by
// themselves.
#pragma once

#include "QE/Entry.h"
#include "ky/Assembly.h"
#include "tqu/TxnMgr.h"

// A feature, a body or a work feature.
class QVxNodeEntry : public QExEntry
{
    TQU_META(QVxNodeEntry)

public:
    explicit QVxNodeEntry(const TQuRef<KYxNode>& node) : QExEntry(node->GetName(), node) {}

    virtual void Update(); // to what the model is now
};

// A component of an assembly. Below it is what the browser of that component's document shows.
class WOxCompInstanceEntry : public QVxNodeEntry
{
    TQU_META(WOxCompInstanceEntry)

public:
    explicit WOxCompInstanceEntry(const TQuRef<KYxComponentInstance>& instance);

    TQuRef<KYxComponentInstance> GetInstance() const { return TQuRefCast<KYxComponentInstance>(GetObject()); }
    void Update() override;
};

// A folder for nodes of one kind.
class QVxNodeFolderEntry : public QExEntry
{
    TQU_META(QVxNodeFolderEntry)

public:
    using Collect = std::vector<TQuRef<KYxNode>> (*)(const KYxComponent& component);

    QVxNodeFolderEntry(uint32_t name, const TQuRef<KYxComponent>& component, Collect collect);

    void Update();

protected:
    bool MayHaveChildren() const override;
    void MakeChildren() override;

private:
    TQuRef<KYxComponent> m_component;
    Collect m_collect;
};

// The entry at the top of a document's browser.
class QVxComponentEntry : public QExEntry, private TQuObjectObserver, private TQuTxnObserver
{
    TQU_META(QVxComponentEntry)

public:
    explicit QVxComponentEntry(const TQuRef<KYxComponent>& component);
    static TQuRef<QVxComponentEntry>
    Of(const TQuRef<KYxComponent>& component); // empty when its document has no browser

    const TQuRef<KYxComponent>& GetComponent() const { return m_component; }
    void Update();

protected:
    bool MayHaveChildren() const override { return true; }
    void MakeChildren() override;

private:
    bool OnEvent(TQuEvent& event) override;
    void OnPostCommit(const TQuTxn&) override { Update(); }
    void OnPostAbort(uint32_t) override { Update(); }
    void OnPostUndo(const TQuTxn&) override { Update(); }
    void OnPostRedo(const TQuTxn&) override { Update(); }

    TQuRef<KYxComponent> m_component;
    TQuRef<QVxNodeFolderEntry> m_origin, m_bodies;
    TQuRef<QExEntry> m_end;
    bool m_hasChanged = true;
};
