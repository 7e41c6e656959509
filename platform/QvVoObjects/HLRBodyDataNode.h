// What a view with hidden lines shows of a model that stands elsewhere: its lines come from the model's cached
// graphics.
#pragma once

#include "VOData/CachedGraphicsSceneNode.h"

class WIxHLRBodyDataNode : public VOxGroupNode
{
    TQU_META(WIxHLRBodyDataNode)

public:
    WIxHLRBodyDataNode(const TQuRef<VOxGroupNode>& modelRoot, const TQuRef<VOxSceneNode>& tessellation,
                       const PkGeMatrix3d& transform);

    const TQuRef<VOxGroupNode>& GetModelRoot() const { return m_modelRoot; } // of the model's own scene
    const TQuRef<VOxSceneNode>& GetTessellation() const { return m_tessellation; }
    const PkGeMatrix3d& GetTransform() const { return m_transform; } // places the model in the view

    BBox BoundingBox(VOxSceneContext* context) override;
    void Select(VOxSelectionContextBase* context) override;

private:
    TQuRef<VOxGroupNode> m_modelRoot;
    TQuRef<VOxSceneNode> m_tessellation;
    PkGeMatrix3d m_transform;
};
