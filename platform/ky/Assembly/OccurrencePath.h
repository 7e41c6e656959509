// The component instances that lead from an assembly down to one of the places where a component stands.
#pragma once

#include "JAx/HierPath.h"
#include "ky/Assembly/ComponentInstance.h"
#include "ky/Component/Component.h"
#include "tqu/PassiveOccPath.h"

class KUxPath;

class KYxOccurrencePath : public JAxHierPath
{
public:
    KYxOccurrencePath() = default;
    explicit KYxOccurrencePath(std::vector<TQuRef<KYxComponentInstance>> instances) : m_instances(std::move(instances))
    {
    }

    bool IsValid() const override; // not empty, and all its instances exist
    bool IsEmpty() const { return m_instances.empty(); }
    size_t GetCount() const { return m_instances.size(); }
    const TQuRef<KYxComponentInstance>& operator[](size_t index) const { return m_instances[index]; }
    auto begin() const { return m_instances.begin(); }
    auto end() const { return m_instances.end(); }
    TQuRef<KYxComponentInstance> Last() const { return IsEmpty() ? nullptr : m_instances.back(); } // the deepest
    void Push(const TQuRef<KYxComponentInstance>& instance) { m_instances.push_back(instance); }
    void Pop() { m_instances.pop_back(); }

    PkGeMatrix3d EffectiveTransform() const; // from the component's coordinates to those of the assembly

    // For saving; KYxOccurrenceUtil::GetPath finds the instances again.
    YAZxPassiveOccPath MakePassiveOccPath() const;

    bool operator==(const KYxOccurrencePath& other) const { return m_instances == other.m_instances; }

private:
    std::vector<TQuRef<KYxComponentInstance>> m_instances;
};

class KYxOccurrenceUtil
{
public:
    // Empty when the root no longer has such an occurrence, or a component on the way isn't loaded.
    static KYxOccurrencePath GetPath(const TQuRef<KYxComponent>& root, const YAZxPassiveOccPath& path);

    // To the first place where the component stands; empty when there is none.
    static KYxOccurrencePath FindPath(const TQuRef<KYxComponent>& root, const TQuRef<KYxComponent>& component);

    static TQuRef<KYxComponentInstance> GetInstance(const KYxOccurrencePath& path) { return path.Last(); }
    static TQuRef<KYxComponent> GetComponent(const KYxOccurrencePath& path); // that stands there
    static TQuRef<KYxAssembly> GetOwner(const KYxOccurrencePath& path);      // in which the path begins

    // --- For other modules
    static PkGeMatrix3d GetNetTransform(const KYxOccurrencePath& path) { return path.EffectiveTransform(); }
};
