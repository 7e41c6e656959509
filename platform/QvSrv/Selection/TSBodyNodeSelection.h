// Selections of the faces, edges and vertices of freeform bodies.
#pragma once

#include "QvSrv/Selection/Resources.h"
#include "QvSrv/Selection/SelectionType.h"
#include "QvVoObjects/TSBodyNode.h"
#include "VOData/Selection.h"

class QVxTSBodyNodeSelection : public VOxSelection
{
public:
    const TQuRef<VOxTSBodyDLNode>& GetBodyNode() const { return m_node; }
    const KOxENTITY& GetEntity() const { return m_entity; }

    using VOxSelection::IsEqual;
    bool IsEqual(const SmartPtr<VOxSelection>& other) const override;
    uint32_t HashKey() const override { return (VOxSelection::HashKey() + 4 * m_entity.index + m_entity.type) | 1; }
    void Draw(VOxGraphicsContext* context, bool isPreview) override;
    BBox BoundingBox() const override;

protected:
    // The path ends with the node, and the point is in its coordinates.
    QVxTSBodyNodeSelection(const TQuRef<VOxTSBodyDLNode>& node, const KOxENTITY& entity, const VOxScenePath& path,
                           const PkGePoint3d& point)
        : VOxSelection(path, point), m_node(node), m_entity(entity)
    {
    }

private:
    TQuRef<VOxTSBodyDLNode> m_node;
    KOxENTITY m_entity;
};

template <class EntityOfType, int32_t kType, uint32_t kName, VOxSelection::EClass kClass>
class QVxTSEntitySelection : public QVxTSBodyNodeSelection
{
    QVX_SELECTION_TYPE(kType, QVxTSBodyNodeSelection)

public:
    using Entity = EntityOfType;

    QVxTSEntitySelection(const TQuRef<VOxTSBodyDLNode>& node, const Entity& entity, const VOxScenePath& path,
                         const PkGePoint3d& point = {})
        : QVxTSBodyNodeSelection(node, entity, path, point)
    {
    }

    Entity GetTopology() const { return {GetEntity().body, GetEntity().index}; }
    std::wstring GetTypeName() const override { return GetTypeNameString(kName); }
    int Classify() const override { return kClass; }
};
using QVxTSFaceSelection =
    QVxTSEntitySelection<KOxFACE, QVxSelectionType::TSplineFace, MSG_QV_FACE, VOxSelection::Face>;
using QVxTSEdgeSelection =
    QVxTSEntitySelection<KOxEDGE, QVxSelectionType::TSplineEdge, MSG_QV_EDGE, VOxSelection::Curve>;
using QVxTSVertexSelection =
    QVxTSEntitySelection<KOxVERTEX, QVxSelectionType::TSplineVertex, MSG_QV_VERTEX, VOxSelection::Point>;
