// Where a walk through the scene is: the path, its transform and the attributes that hold there.
#pragma once

#include "VOData/ScenePath.h"

class VOxCompiledSceneNode;
class VOxGraphicsContext;

class VOxSceneContext
{
public:
    explicit VOxSceneContext(VOxGraphicsContext* graphics = nullptr) : m_graphics(graphics) {}
    VOxSceneContext(const VOxSceneContext&) = delete;
    VOxSceneContext& operator=(const VOxSceneContext&) = delete;
    virtual ~VOxSceneContext() = default;

    VOxGraphicsContext* GetGraphicsContext() const { return m_graphics; } // null when it isn't about a view
    const VOxScenePath& Path() const { return m_path; }
    const PkGeMatrix3d& NetXform() const { return m_xforms.empty() ? PkGeMatrix3d::kIdentity : m_xforms.back(); }

    SmartPtr<VOxAttributeStack> GetAttributeStack() const; // all attributes on the path, the node's own last
    template <class T> SmartPtr<T> FindAttribute() const { return GetAttributeStack()->template Find<T>(); }

    VOxCompiledSceneNode* GetCompiledNode() const; // of the path's end; null when the scene's index doesn't have it

    // Whether the node is visible where the walk would reach it now, or would be without previews.
    bool Shows(VOxSceneNode& node, bool isWithoutPreviews = false) const;

    // Whether it can be seen below these nodes, which another node may do instead.
    static bool StandsBelow(const VOxScenePath& parents, const VOxSceneNode& node, bool isWithoutPreviews = false);

    virtual void Enter(VOxSceneNode& node);
    virtual void Leave();

private:
    VOxGraphicsContext* m_graphics;
    VOxScenePath m_path;
    std::vector<PkGeMatrix3d> m_xforms; // of the nodes on the path
};
