// An object of the model that others can depend on: a parameter, a feature, a body.
#pragma once

#include "JAx/Result.h"
#include "WyKernel/Object.h"
#include "tqu/Notifier.h"

class KYxFragment;
class KYxNodeVisitorWYKernel;

class KYxNode : public KYxObject
{
    TQU_META(KYxNode)

public:
    TQuRef<KYxFragment> GetFragment() const;
    uint32_t GetNodeId() const { return GetObjID(); }
    const std::wstring& GetName() const { return m_name; }
    virtual JAxResult Rename(const std::wstring& name);

    // A hidden one is there, but neither seen nor picked in the scene.
    bool IsVisible() const { return m_isVisible; }
    void SetVisible(bool isVisible) { m_isVisible = isVisible; }

    // What the node is computed from, and what is computed from it. Those that were deleted are empty.
    const std::vector<TQuRef<KYxNode>>& GetDependencies() const { return m_dependencies; }
    const std::vector<TQuRef<KYxNode>>& GetDependents() const { return m_dependents; }
    std::vector<TQuRefBase> GetNeeds() const override { return {m_dependencies.begin(), m_dependencies.end()}; }
    virtual bool OnlyShowsDependencies() const { return false; } // it says when one is gone, and goes on

    // --- For developers
    virtual void Accept(KYxNodeVisitorWYKernel& visitor);
    // The model goes without it: because somebody said so, or with others that it is made from.
    virtual bool IsDirectlySuppressed() const { return false; }
    virtual bool IsIndirectlySuppressed() const { return false; }
    bool IsUnsuppressed() const { return !IsDirectlySuppressed() && !IsIndirectlySuppressed(); }
    virtual bool IsExcluded() const { return false; } // it comes later in the history than what is seen

    std::vector<std::wstring> Dump_Name() const override; // its own, and its class
    std::vector<TQuDumpRef> Dump_Children(int relation, std::wstring& label) const override;

protected:
    KYxNode();

    void SetName(const std::wstring& name) { m_name = name; }
    void SetDependencies(const std::vector<TQuRef<KYxNode>>& dependencies);

    // One of the dependencies has another value than before.
    virtual void OnDependencyChanged() {}
    void TellDependents(); // calls it for all dependents

    bool IsWhole() const override;
    void OnMemberChanged() override;
    void OnErased() override;
    void OnRestored() override;

private:
    friend class KYxFragment;

    void Notify(uint32_t code);

    TQuValue<TQuRef<TQuIDed>> m_fragment{this, {}, "fragment"};
    TQuValue<std::wstring> m_name{this, {}, "name"};
    TQuValue<bool> m_isVisible{this, true, "isVisible"};
    TQuVector<TQuRef<KYxNode>> m_dependencies{this, "dependencies"};
    TQuVector<TQuRef<KYxNode>> m_dependents{this, "dependents"};
};

// Tells who observes a fragment that one of its nodes came, went or changed: also by undo and redo. The scene may not
// yet agree with the model then, so observers only note it.
class KYxNodeEvent : public TQuEvent
{
public:
    enum ECode : uint32_t
    {
        Added = 0,
        Removed = 1,
        Changed = 2,
    };

    KYxNodeEvent(TQuSubject subject, uint32_t code, KYxNode& node) : TQuEvent(subject, code), m_node(&node) {}

    KYxNode& GetNode() const { return *m_node; }

private:
    KYxNode* m_node;
};
