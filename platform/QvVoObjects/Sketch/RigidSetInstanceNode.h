// Shows an instance of a block below the node of the sketch that holds it. Its only child is the node of the block's
// own sketch, which all instances share.
#pragma once

#include "QvVoObjects/Sketch/SketchNode.h"
#include "ky/Sketch/RigidSetInstance2.h"
#include "ky/Sketch/SketchRigidSetDef.h"

class WUxRigidSetInstanceNode : public WUxSketchInstanceNode
{
    TQU_META(WUxRigidSetInstanceNode)

public:
    explicit WUxRigidSetInstanceNode(const TQuRef<KYxRigidSetInstance2>& instance) : m_instance(instance) {}

    TQuRef<KYxSketchInstance2> GetLogical() const override { return m_instance; }
    TQuRef<WUxSketchNode> GetInstanced() const; // empty while the block's sketch isn't shown
    bool IsHiddenBelow(const VOxScenePath& above) const override;
    void Update();

    // The node of a block's sketch. It belongs to no group of its own.
    static TQuRef<WUxSketchNode> GetNodeOfBlock(const TQuRef<KYxSketchRigidSetDef>& block);

private:
    TQuRef<KYxRigidSetInstance2> m_instance;
};
