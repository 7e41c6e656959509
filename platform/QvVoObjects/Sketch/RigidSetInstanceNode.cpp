/*
 * Puts the shared node of a block's sketch below each instance. GetNodeOfBlock makes that node on
 * first demand and registers it in the scene tag map, where the other instances find it; Update
 * swaps the child only when the block is another one.
 */
#include "QvVoObjects/Sketch/RigidSetInstanceNode.h"

#include "VOData/DataUtil.h"

TQU_TRANSIENT_META_IMPL(WUxRigidSetInstanceNode, WUxSketchInstanceNode)

TQuRef<WUxSketchNode> WUxRigidSetInstanceNode::GetInstanced() const
{
    return GetChildren().empty() ? nullptr : TQuRefCast<WUxSketchNode>(GetChildren().front());
}

TQuRef<WUxSketchNode> WUxRigidSetInstanceNode::GetNodeOfBlock(const TQuRef<KYxSketchRigidSetDef>& block)
{
    VOxSceneTagMap& shown = VOxDataUtil::GetSceneTagMap();
    auto node = shown.GetScene<WUxSketchNode>(block);
    if (!node && block) {
        node = TQuNew<WUxSketchNode>(TQu::DatabaseOf(block)->TransientSegment(), block);
        // Registered before it is filled, so that a lookup during Update already finds it.
        shown.AttachScene(block, node);
        node->Update();
    }
    return node;
}

bool WUxRigidSetInstanceNode::IsHiddenBelow(const VOxScenePath& above) const
{
    const auto sketch = TQuRefCast<WUxSketchNode>(above.Top());
    return sketch && sketch->IsSolidInstead(above, m_instance);
}

void WUxRigidSetInstanceNode::Update()
{
    SetMatrix(m_instance->GetTransform());
    const TQuRef<WUxSketchNode> block = GetNodeOfBlock(m_instance->GetBlock());
    if (GetInstanced() == block)
        return;
    RemoveAllChildren();
    AddChild(block);
}
