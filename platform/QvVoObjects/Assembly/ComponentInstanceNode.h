// Shows a component in its place in an assembly. It has nothing of its own: below it is the component's only node.
#pragma once

#include "QvVoObjects/Assembly/DisplayMeshNode.h"
#include "QvVoObjects/ComponentNode.h"
#include "VOData/InstanceNode.h"
#include "ky/Assembly/ComponentInstance.h"

class WOxComponentInstanceNode : public VOxInstanceNode
{
    TQU_META(WOxComponentInstanceNode)

public:
    explicit WOxComponentInstanceNode(const TQuRef<KYxComponentInstance>& instance);

    const TQuRef<KYxComponentInstance>& GetComponentInstance() const { return m_instance; }
    TQuRef<QVxComponentNode> GetComponentNode() const; // empty while the component is missing or suppressed

    TQuRefBase GetShownInstance() const override { return m_instance; }

    void Update();

private:
    TQuRef<KYxComponentInstance> m_instance;
    QVxDisplayMeshNode::Shared m_displayMesh; // in a lightweight assembly
};
