// Shows an assembly in the scene: its components, each in its places, and cut as its features cut them.
#pragma once

#include "QvVoObjects/Assembly/ComponentInstanceNode.h"
#include "QvVoObjects/Assembly/CutBodyNode.h"
#include "VOData/ScenePath.h"
#include "ky/Assembly/Assembly.h"

class WOxAssmNode : public QVxComponentNode
{
    TQU_META(WOxAssmNode)

public:
    explicit WOxAssmNode(const TQuRef<KYxAssembly>& assembly) : QVxComponentNode(assembly) {}

    TQuRef<KYxAssembly> GetAssembly() const { return TQuRefCast<KYxAssembly>(GetComponent()); }
    TQuRef<WOxComponentInstanceNode> GetInstanceNode(const TQuRef<KYxComponentInstance>& instance) const;

    // From this node down to that of the component which stands there; to this node for an empty path. Empty when the
    // occurrence isn't shown.
    VOxScenePath GetInstanceScenePath(const KYxOccurrencePath& path) const;

    const std::vector<TQuRef<WOxCutBodyNode>>& GetCutBodies() const { return m_cutBodies; }

private:
    void OnUpdated() override;

    std::vector<TQuRef<WOxCutBodyNode>> m_cutBodies;
};
