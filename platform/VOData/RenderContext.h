// A drawing on its way through the scene. The draw target is always set up for the coordinates of the node at hand.
#pragma once

#include "VOData/SceneContext.h"
#include "VOData/SlicingDrawTarget.h"

class VOxRenderContext : public VOxSceneContext
{
public:
    explicit VOxRenderContext(VOxGraphicsContext* graphics);
    ~VOxRenderContext() override;

    // With all below it, unless it is hidden, or left out because it is small.
    void RenderNode(VOxSceneNode& node) { RenderNode(node, false); }
    void RenderLargeNode(VOxSceneNode& node) { RenderNode(node, true); } // isn't left out

    // While a component is edited in its place, the others can be drawn translucent. The path leads to that one.
    void FadeInstancesBeside(const VOxScenePath& path) { m_opaquePath = path; }

    bool LeavesOutNodes() const;                                // while the user moves the camera
    bool IsLargeEnough(const PkGePoint3d& middle, double size); // in the coordinates of the node at hand

    VOxSlicingDrawTarget& GetSlicing() { return m_slicing; } // what a section leaves of the node at hand

private:
    void RenderNode(VOxSceneNode& node, bool isLarge);
    bool IsLargeEnough(VOxSceneNode& node);
    bool IsFaded(const VOxSceneNode& node) const;

    VOxScenePath m_opaquePath; // empty: nothing is faded
    VOxSlicingDrawTarget m_slicing;
};
