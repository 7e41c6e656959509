// Selections of freeform bodies, and of their faces, edges and vertices.
#pragma once

#include "QvSrv/Selection/GeometrySelection.h"
#include "QvVoObjects/Mesh/TSBodyNode.h"
#include "VOData/MarkerStyle.h"

// The paths of all of them end with the node, and the points are in its coordinates.

class QVxTSBodyNodeSelection : public QVxMeasureableSelection
{
    DECLARE_SELECTION(QVxMeasureableSelection)

public:
    const TQuRef<VOxTSBodyDLNode>& GetBodyNode() const { return m_node; }
    const KOxENTITY& GetEntity() const { return m_entity; }

    // What is highlighted with it, such as that which mirrors it.
    const std::vector<KOxENTITY>& GetCrossHighlightEntities() const { return m_crossHighlighted; }
    // Replaces the earlier list. Entities of other bodies may be in it; they are kept but not
    // drawn by this selection.
    void SetCrossHighlightEntities(const std::vector<KOxENTITY>& entities) { m_crossHighlighted = entities; }
    void SetMarkerStyle(VOxMarkerStyle::EMarkerStyle style) { m_style = style; } // of vertices

    using QVxMeasureableSelection::IsEqual;
    bool IsEqual(const SmartPtr<VOxSelection>& other) const override;
    uint32_t HashKey() const override
    {
        // Built from the entity and the base hash, both of which IsEqual depends on too. The last
        // bit is set so that the key is never 0, which makes some neighbours share one: sums of 12
        // and 13 both give 13. Equal keys therefore don't prove equal selections.
        return (QVxMeasureableSelection::HashKey() + 4 * m_entity.index + m_entity.type) | 1;
    }
    void Draw(VOxGraphicsContext* context, bool isPreview) override;
    BBox BoundingBox() const override;
    void SetTypes() override; // only vertices are measured
    PkGePoint3d MakePoint(bool inNode = false) const override;

protected:
    // The typed entity of a derived class is stored as a plain KOxENTITY, whose type field then
    // tells faces, edges and vertices apart.
    QVxTSBodyNodeSelection(const TQuRef<VOxTSBodyDLNode>& node, const KOxENTITY& entity, const VOxScenePath& path,
                           const PkGePoint3d& point)
        : QVxMeasureableSelection(path, point), m_node(node), m_entity(entity)
    {
    }

    // The number alone isn't unique in a body: face 4 and edge 4 are both "4".
    std::wstring GetNameInModel() const override { return std::to_wstring(m_entity.index); }

private:
    // May be null, in which case Draw does nothing. MakePoint and BoundingBox don't use it; they
    // read the mesh through the entity.
    TQuRef<VOxTSBodyDLNode> m_node;
    // Its body must have a mesh and its index must be within the list for its type, since the
    // lookups don't check either.
    KOxENTITY m_entity;
    std::vector<KOxENTITY> m_crossHighlighted;
    // Affects entities drawn as markers: this style gives 9 pixels, Freeform gives 11.
    VOxMarkerStyle::EMarkerStyle m_style = VOxMarkerStyle::Vertex;
};

// Gives faces, edges and vertices a class and a record each, while all behaviour stays in the
// base. A new entity type needs its own specialisation of kRecord.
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

    // Rebuilds the typed entity from body and index. The type needn't be checked, because the
    // constructor takes nothing but an Entity.
    Entity GetTopology() const { return {GetEntity().body, GetEntity().index}; }
};
using QVxTSFaceSelection = QVxTSEntitySelection<KOxFACE>;
using QVxTSEdgeSelection = QVxTSEntitySelection<KOxEDGE>;
using QVxTSVertexSelection = QVxTSEntitySelection<KOxVERTEX>;

// The specialisations have to be declared before anything uses these records, or other sources
// could instantiate the general template instead of linking to the definitions in the source file.
template <> const VOxSelectionRecord QVxTSFaceSelection::kRecord;
template <> const VOxSelectionRecord QVxTSEdgeSelection::kRecord;
template <> const VOxSelectionRecord QVxTSVertexSelection::kRecord;

// The place of an edge at which it was picked.
class QVxTSEdgePointSelection : public VOxSelection
{
    DECLARE_SELECTION(VOxSelection)

public:
    // The point has no default here, unlike in the selections of entities, because the place is
    // part of what is selected and compared.
    QVxTSEdgePointSelection(const TQuRef<VOxTSBodyDLNode>& node, const KOxEDGE& edge, const VOxScenePath& path,
                            const PkGePoint3d& point)
        : VOxSelection(path, point), m_node(node), m_edge(edge)
    {
    }

    const TQuRef<VOxTSBodyDLNode>& GetBodyNode() const { return m_node; }
    void SetMarkerStyle(VOxMarkerStyle::EMarkerStyle style) { m_style = style; }
    // Hides the edge only; the marker at the picked place is still drawn.
    void SetShowEdge(bool shows) { m_showsEdge = shows; }

    using VOxSelection::IsEqual;
    bool IsEqual(const SmartPtr<VOxSelection>& other) const override;
    void Draw(VOxGraphicsContext* context, bool isPreview) override;
    BBox BoundingBox() const override;

    // --- For other modules
    const KOxEDGE& GetEdge() const { return m_edge; }
    VOxMarkerStyle::EMarkerStyle GetMarkerStyle() const { return m_style; }

private:
    TQuRef<VOxTSBodyDLNode> m_node;
    KOxEDGE m_edge;
    VOxMarkerStyle::EMarkerStyle m_style = VOxMarkerStyle::Free;
    bool m_showsEdge = true;
};

class QVxTSBodySelection : public VOxSelection
{
    DECLARE_SELECTION(VOxSelection)

public:
    // The point may be left out, as neither drawing nor the box of a whole body depends on it.
    QVxTSBodySelection(const TQuRef<VOxTSBodyDLNode>& node, const VOxScenePath& path, const PkGePoint3d& point = {})
        : VOxSelection(path, point), m_node(node)
    {
    }

    const TQuRef<VOxTSBodyDLNode>& GetBodyNode() const { return m_node; }

    using VOxSelection::IsEqual;
    bool IsEqual(const SmartPtr<VOxSelection>& other) const override;
    void Draw(VOxGraphicsContext* context, bool isPreview) override;
    BBox BoundingBox() const override;

private:
    // May be null: nothing is drawn then, and the box is a default one.
    TQuRef<VOxTSBodyDLNode> m_node;
};

// The line between the places at which two things are nearest to each other.
class KOxMiniDistanceSelection : public VOxSelection
{
    DECLARE_SELECTION(VOxSelection)

public:
    // The middle of the line serves as the picked point: a line from (0, 0, 0) to (10, 0, 0)
    // counts as picked at (5, 0, 0).
    KOxMiniDistanceSelection(const VOxScenePath& path, const PkGeLineSeg3d& line)
        : VOxSelection(path, line.midPoint()), m_line(line)
    {
    }

    using VOxSelection::IsEqual;
    bool IsEqual(const SmartPtr<VOxSelection>& other) const override;
    void Draw(VOxGraphicsContext* context, bool isPreview) override;
    BBox BoundingBox() const override;

    // --- For other modules
    const PkGeLineSeg3d& GetLine() const { return m_line; }

private:
    // In the coordinates at the end of the path; Draw and BoundingBox apply NetXform to it.
    PkGeLineSeg3d m_line;
};
