// Boxes that can be picked, without a model behind them: for measuring and testing the scene.
#pragma once

#include "VOData/BodyDisplayList.h"
#include "VOData/DisplayListSelector.h"

// A face or an edge of a box.
class BoxEntitySelection : public VOxSelection
{
public:
    BoxEntitySelection(const VOxScenePath& path, const PkGePoint3d& point, VOxBodyDLEntity& entity)
        : VOxSelection(path, point), m_entity(&entity)
    {
    }

    VOxBodyDLEntity& GetEntity() const { return *m_entity; }

    std::wstring GetTypeName() const override { return m_entity->IsFace() ? L"Face" : L"Edge"; }
    uint32_t HashKey() const override;
    using VOxSelection::IsEqual;
    bool IsEqual(const SmartPtr<VOxSelection>& other) const override;
    void Draw(VOxGraphicsContext* context, bool isPreview) override;
    BBox BoundingBox() const override { return m_entity->BoundingBox().TransformedBy(NetXform()); }
    int Classify() const override { return m_entity->IsFace() ? Face : Curve; }

private:
    TQuRef<VOxBodyDLEntity> m_entity;
};

class BoxFaceSelection : public BoxEntitySelection
{
public:
    using BoxEntitySelection::BoxEntitySelection;
};

class BoxEdgeSelection : public BoxEntitySelection
{
public:
    using BoxEntitySelection::BoxEntitySelection;
};

class BoxNode : public VOxBodyDLNode
{
    TQU_META(BoxNode)

public:
    BoxNode(const PkGePoint3d& low, const PkGePoint3d& high);
};

// Boxes of size 1 on a grid that is about as long as wide and high, with gaps of size 1 between them.
TQuRef<VOxGroupNode> MakeBoxGrid(TQuSegment& segment, int faceCount);
