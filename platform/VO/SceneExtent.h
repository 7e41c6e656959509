// How far what is seen of a scene reaches. Boxes of nodes may reach further: they have room for what is hidden in some
// places, and one that is turned gets another box around it.
#pragma once

#include "VOData/SceneContext.h"

class VOxDisplayListItem;

class VOxSceneExtent
{
public:
    enum EContent
    {
        Everything,
        Model, // without what stands around it, and as it is without previews
    };

    static BBox Find(VOxSceneNode& root, EContent content, VOxGraphicsContext* graphics = nullptr)
    {
        VOxSceneExtent extent(content, graphics);
        extent.Add(root);
        return extent.m_box;
    }

private:
    VOxSceneExtent(EContent content, VOxGraphicsContext* graphics) : m_content(content), m_scene(graphics) {}

    void Add(VOxSceneNode& node);
    void Add(VOxDisplayListItem& item, const PkGeMatrix3d& toScene);
    bool IsInside(const BBox& box) const;

    const EContent m_content;
    VOxSceneContext m_scene;
    BBox m_box;
};
