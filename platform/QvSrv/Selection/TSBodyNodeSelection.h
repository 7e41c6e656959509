// Selections of the faces, edges and vertices of freeform bodies.
#pragma once

#include "QvVoObjects/TSBodyNode.h"
#include "VOData/Selection.h"

// Holds all the data without being a template, so code can handle an entity without knowing its
// kind. The constructor is protected, which leaves the making to QVxTSEntitySelection.
class QVxTSBodyNodeSelection : public VOxSelection
{
public:
    const TQuRef<VOxTSBodyDLNode>& GetBodyNode() const { return m_node; }
    const KOxENTITY& GetEntity() const { return m_entity; }

    using VOxSelection::IsEqual;
    bool IsEqual(const SmartPtr<VOxSelection>& other) const override;
    // Four times the index leaves the two lowest bits to the type. On a base hash of 0, index 3
    // and type 2 add up to 14, which becomes 15; type 3 gives 15 too, and IsEqual has to decide.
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

// Adds only the static type of the entity, from which each kind gets its own record.
template <class EntityOfType> class QVxTSEntitySelection : public QVxTSBodyNodeSelection
{
    DECLARE_SELECTION(QVxTSBodyNodeSelection)

public:
    using Entity = EntityOfType;

    QVxTSEntitySelection(const TQuRef<VOxTSBodyDLNode>& node, const Entity& entity, const VOxScenePath& path,
                         const PkGePoint3d& point = {})
        : QVxTSBodyNodeSelection(node, entity, path, point)
    {
    }

    // The base keeps a plain KOxENTITY, so the typed one is built again from body and index. The
    // constructor accepts only an Entity, which makes the kind right.
    Entity GetTopology() const { return {GetEntity().body, GetEntity().index}; }
};
using QVxTSFaceSelection = QVxTSEntitySelection<KOxFACE>;
using QVxTSEdgeSelection = QVxTSEntitySelection<KOxEDGE>;
using QVxTSVertexSelection = QVxTSEntitySelection<KOxVERTEX>;

// Specializations must be declared before a use would instantiate them; the definitions are in the
// source file.
template <> const VOxSelectionRecord QVxTSFaceSelection::kRecord;
template <> const VOxSelectionRecord QVxTSEdgeSelection::kRecord;
template <> const VOxSelectionRecord QVxTSVertexSelection::kRecord;
