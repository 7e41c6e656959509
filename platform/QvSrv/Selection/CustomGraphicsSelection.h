// Selections of graphics that other applications put into the scene.
#pragma once

#include "VOData/DisplayListItem.h"
#include "VOData/Selection.h"

class VOxCustomGraphicsSelection : public VOxSelection
{
    DECLARE_SELECTION(VOxSelection)

public:
    using VOxSelection::VOxSelection; // the path ends with the display list node that shows them

    bool IsBurnThrough() const; // nothing of the model hides them, so they are picked before it

    void Draw(VOxGraphicsContext* context, bool isPreview) override;
};

// The base of the selections of single faces, edges and vertices of a custom body. To filters they are graphics too.
class VOxCustomBodyNodeSelection : public VOxCustomGraphicsSelection
{
public:
    const TQuRef<VOxDisplayListItem>& GetEntity() const { return m_entity; }

    using VOxCustomGraphicsSelection::IsEqual;
    bool IsEqual(const SmartPtr<VOxSelection>& other) const override;
    uint32_t HashKey() const override;
    void Draw(VOxGraphicsContext* context, bool isPreview) override;
    BBox BoundingBox() const override;

protected:
    // The path ends with the node of the body, and the point is in its coordinates.
    VOxCustomBodyNodeSelection(const TQuRef<VOxDisplayListItem>& entity, const VOxScenePath& path,
                               const PkGePoint3d& point)
        : VOxCustomGraphicsSelection(path, point), m_entity(entity)
    {
    }

private:
    TQuRef<VOxDisplayListItem> m_entity;
};

class VOxCustomBodyNodeFaceSelection : public VOxCustomBodyNodeSelection
{
    DECLARE_SELECTION(VOxCustomBodyNodeSelection)

public:
    VOxCustomBodyNodeFaceSelection(const TQuRef<VOxDisplayListItem>& entity, const VOxScenePath& path,
                                   const PkGePoint3d& point)
        : VOxCustomBodyNodeSelection(entity, path, point)
    {
    }
};

class VOxCustomBodyNodeEdgeSelection : public VOxCustomBodyNodeSelection
{
    DECLARE_SELECTION(VOxCustomBodyNodeSelection)

public:
    VOxCustomBodyNodeEdgeSelection(const TQuRef<VOxDisplayListItem>& entity, const VOxScenePath& path,
                                   const PkGePoint3d& point)
        : VOxCustomBodyNodeSelection(entity, path, point)
    {
    }
};

class VOxCustomBodyNodeVertexSelection : public VOxCustomBodyNodeSelection
{
    DECLARE_SELECTION(VOxCustomBodyNodeSelection)

public:
    // The box is the room around the vertex in which it was picked, in the coordinates of the body's node.
    VOxCustomBodyNodeVertexSelection(const TQuRef<VOxDisplayListItem>& entity, const VOxScenePath& path,
                                     const PkGePoint3d& point, const BBox& box)
        : VOxCustomBodyNodeSelection(entity, path, point), m_box(box)
    {
    }

    BBox BoundingBox() const override { return m_box.TransformedBy(NetXform()); }

private:
    BBox m_box;
};
