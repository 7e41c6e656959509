// A drawing on its way through the scene. The draw target is always set up for the coordinates of the node at hand.
#pragma once

#include "VOData/SceneContext.h"
#include "VOData/SlicingDrawTarget.h"

class VOxRenderContext : public VOxSceneContext
{
public:
    explicit VOxRenderContext(VOxGraphicsContext* graphics);
    ~VOxRenderContext() override;

    void RenderNode(VOxSceneNode& node); // with all below it, unless it is hidden

private:
    bool IsLargeEnough(VOxSceneNode& node, const PkGeMatrix3d& around); // while the user moves the camera

    VOxSlicingDrawTarget m_slicing;
};
