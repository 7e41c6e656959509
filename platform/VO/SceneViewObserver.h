// Observers of a scene view: they draw before, with and after the scene, and hear what happens to the view.
#pragma once

#include "VOData/DisplayList.h"

class VOxGraphicsContext;
class VOxSceneNode;
class VOxSceneView;
struct VOxScenePick;
class ZOxSelectionSet;

class VOxSceneViewObserver : public IDumpObj
{
public:
    VOxSceneViewObserver() = default;
    VOxSceneViewObserver(const VOxSceneViewObserver&) = delete;
    VOxSceneViewObserver& operator=(const VOxSceneViewObserver&) = delete;
    ~VOxSceneViewObserver() override; // leaves its views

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
    friend class VOxSceneView;

    std::vector<VOxSceneView*> m_views; // that it observes, once for each way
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
