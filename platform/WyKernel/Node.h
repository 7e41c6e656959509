// An object of the model that others can depend on: a parameter, a feature, a body.
#pragma once

#include "tqu/Notifier.h"
#include "tqu/Value.h"

class KYxFragment;

class KYxNode : public TQuIDed
{
    TQU_META(KYxNode)

public:
    TQuRef<KYxFragment> GetFragment() const;
    uint32_t GetNodeId() const { return GetObjID(); }
    const std::wstring& GetName() const { return m_name; }

    // What kind of object it is in the model, bit by bit; files hold the bits. Each kind names those that it has.
    uint32_t GetModelState() const { return m_modelState | m_passingState; }
    bool HasState(uint32_t anyOf) const { return GetModelState() & anyOf; }
    void SetModelState(uint32_t state) { m_modelState = state; }
    void SetPassingState(uint32_t bits, bool on) // neither saved nor undone
    {
        m_passingState = on ? m_passingState | bits : m_passingState & ~bits;
    }

    // A hidden one is there, but neither seen nor picked in the scene.
    bool IsVisible() const { return m_isVisible; }
    void SetVisible(bool isVisible) { m_isVisible = isVisible; }

    // What the node is computed from, and what is computed from it. Those that were deleted are empty.
    const std::vector<TQuRef<KYxNode>>& GetDependents() const { return m_dependents; }

protected:
    KYxNode();

    void SetName(const std::wstring& name) { m_name = name; }
    void SetDependencies(const std::vector<TQuRef<KYxNode>>& dependencies);

    // One of the dependencies has another value than before.
    virtual void OnDependencyChanged() {}
    void TellDependents(); // calls it for all dependents

    void OnMemberChanged() override;
    void OnErased() override;
    void OnRestored() override;

private:
    friend class KYxFragment;

    void Notify(uint32_t code);

    TQuValue<TQuRef<TQuIDed>> m_fragment{this, {}, "fragment"};
    TQuValue<std::wstring> m_name{this, {}, "name"};
    TQuValue<uint32_t> m_modelState{this, 0, "modelState"};
    TQuValue<bool> m_isVisible{this, true, "isVisible"};
    TQuVector<TQuRef<KYxNode>> m_dependencies{this, "dependencies"};
    TQuVector<TQuRef<KYxNode>> m_dependents{this, "dependents"};
    uint32_t m_passingState = 0;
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
