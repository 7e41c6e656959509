// Shows a coordinate system that the user has made: three short axes, which keep their size on the screen.
#pragma once

#include "VOData/DisplayListNode.h"
#include "VOData/NodeExtension.h"
#include "ky/Component/Component.h"
#include "ky/WorkFeature/UCS.h"

// Leads from what is drawn to the coordinate system, and to the component in which it is shown.
class QVxUCSProxy : public VOxModelProxy
{
public:
    QVxUCSProxy(const TQuRef<KYxComponent>& component, const TQuRef<KYxUCS>& system)
        : m_component(component), m_system(system)
    {
    }

    const TQuRef<KYxComponent>& GetComponent() const { return m_component; }
    const TQuRef<KYxUCS>& GetUCS() const { return m_system; }

private:
    TQuRef<KYxComponent> m_component;
    TQuRef<KYxUCS> m_system;
};

// The node's matrix is the transform of the coordinate system.
class QVxUCSNode : public VOxDisplayListNode
{
    TQU_META(QVxUCSNode)

public:
    // Says how coordinate systems are picked.
    class Extra : public VOxNodeExtension
    {
    public:
        Extra() : VOxNodeExtension(QVxUCSNode::_GetMeta()) {}
    };

    enum EItem : uint32_t // of the display list
    {
        Origin = 0,
        AxisX = 1,
        AxisY = 2,
        AxisZ = 3,
    };

    QVxUCSNode(const TQuRef<KYxComponent>& component, const TQuRef<KYxUCS>& system)
        : m_component(component), m_system(system)
    {
    }

    const TQuRef<KYxComponent>& GetComponent() const { return m_component; }

    void Update(); // shows it where it is now
    bool IsHiddenBelow(const VOxScenePath& above) const override;

    // --- For other modules
    const TQuRef<KYxUCS>& GetUCS() const { return m_system; }

private:
    void Build();

    TQuRef<KYxComponent> m_component;
    TQuRef<KYxUCS> m_system;
};
