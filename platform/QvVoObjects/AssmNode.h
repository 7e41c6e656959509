// Shows an assembly in the scene: a node for each place in which a component stands.
#pragma once

#include "QvVoObjects/ComponentInstanceNode.h"
#include "QvVoObjects/CutBodyNode.h"
#include "VOData/ScenePath.h"
#include "ky/Assembly.h"

class WOxAssmNode : public QVxComponentNode
{
    TQU_META(WOxAssmNode)

public:
    explicit WOxAssmNode(const TQuRef<KYxAssembly>& assembly);

    TQuRef<KYxAssembly> GetAssembly() const { return TQuRefCast<KYxAssembly>(GetComponent()); }
    TQuRef<WOxComponentInstanceNode> GetInstanceNode(const TQuRef<KYxComponentInstance>& instance) const;

    // From this node down to that of the component which stands there; to this node for an empty path. Empty when the
    // occurrence isn't shown.
    VOxScenePath GetInstanceScenePath(const KYxOccurrencePath& path) const;

    const std::vector<TQuRef<WOxCutBodyNode>>& GetCutBodies() const { return m_cutBodies; }

private:
    void OnNodeChanged(KYxNode& node) override;
    void UpdateContent(bool haveHiddenKindsChanged) override;

    void UpdateCuts();

    std::set<TQuRef<KYxComponentInstance>> m_changed; // in the order of their age
    std::vector<TQuRef<WOxCutBodyNode>> m_cutBodies;
    bool m_haveCutsChanged = true;
};
