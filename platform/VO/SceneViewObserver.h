// Observers of a scene view: they draw before, with and after the scene, and hear what happens to the view.
#pragma once

#include "VOData/DisplayList.h"

class VOxGraphicsContext;
class VOxSceneNode;
struct VOxScenePick;
class ZOxSelectionSet;

class VOxSceneViewObserver : public IDumpObj
{
public:
    // Only active observers draw.
    bool IsActive() const { return m_active; }
    void SetActive(bool active) { m_active = active; }

    virtual void OnPreRenderScene(VOxGraphicsContext& /*context*/) {}
    virtual void OnRenderScene(VOxGraphicsContext& /*context*/) {}
    virtual void OnPostRenderScene(VOxGraphicsContext& /*context*/) {}

    // What the observer draws, in the coordinates of the scene.
    virtual BBox BoundingBox(VOxGraphicsContext* /*context*/) { return {}; }

    virtual void BeginInteractive() {} // the user starts to move the camera
    virtual void EndInteractive() {}
    virtual void OnViewDestroy() {}

private:
    bool m_active = true;
};

// Draws one display list over the scene. The list belongs to whoever made it.
class VOxDLViewObserver : public VOxSceneViewObserver
{
public:
    TQuRef<VOxDisplayList> GetDisplayList() const { return m_displayList; }
    void SetDisplayList(const TQuRef<VOxDisplayList>& list) { m_displayList = list; }

    void OnRenderScene(VOxGraphicsContext& context) override;

private:
    TQuRef<VOxDisplayList> m_displayList;
};

// Shows a node that isn't part of the scene, and lets it be picked like the scene.
class VOxSceneSelectObserver : public VOxSceneViewObserver
{
public:
    virtual TQuRef<VOxSceneNode> GetNode() const { return m_node; }
    virtual void SetNode(const TQuRef<VOxSceneNode>& node) { m_node = node; }

    void OnRenderScene(VOxGraphicsContext& context) override;
    // Adds what the pick hits of the node.
    virtual void Select(const VOxScenePick& pick, const SmartPtr<ZOxSelectionSet>& candidates);

private:
    TQuRef<VOxSceneNode> m_node;
};
