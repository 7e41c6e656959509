// The display list of a body: one entity for each face and edge, on the mesh that the body shares with it.
#pragma once

#include "JOData/Color.h"
#include "VOData/DisplayListNode.h"
#include "VOData/Prefetch.h"
#include "VOData/ShapePicking.h"

struct VOxBodyDLEntityEnums
{
    enum EGeomType : uint8_t
    {
        Undetermined = 0,
        Line = 1,
        Circle = 2,
        Ellipse = 3,
        OtherCurve = 4,
        Plane = 5,
        Cylinder = 6,
        EllipticCylinder = 7,
        Cone = 8,
        EllipticCone = 9,
        Sphere = 10,
        OtherSurface = 11,
        Torus = 12,
    };
};

class VOxBodyDLEntity : public VOxDisplayListItem, public VOxBodyDLEntityEnums
{
    TQU_META(VOxBodyDLEntity)

public:
    // The corners of a face's triangles are numbers of its points, three for each triangle.
    struct FaceMesh
    {
        std::span<const PkGePoint3d> points;
        std::span<const PkGeVector3d> normals;
        std::span<const uint32_t> triangles;
    };

    VOxBodyDLEntity(uint32_t index, EGeomType type, const FaceMesh& mesh);
    VOxBodyDLEntity(uint32_t index, EGeomType type, std::span<const PkGePoint3d> polyline);

    // The entity to which a hit item belongs; null when it isn't part of a body.
    static VOxBodyDLEntity* GetEntityItem(VOxDisplayListItem* item);

    bool IsFace() const { return m_isFace; }
    bool IsEdge() const { return !m_isFace; }
    EShape GetShape() const override { return m_isFace ? EShape::Surface : EShape::BodyEdge; }
    uint32_t GetIndex() const { return m_index; } // among the body's faces or edges
    EGeomType GetGeomType() const { return m_type; }

    // The ends of an edge; a closed one has none.
    bool GetEdgeVertices(PkGePoint3d& start, PkGePoint3d& end) const;

    FaceMesh GetMesh() const { return {m_triangles.GetPoints(), m_normals, m_triangles.GetCorners()}; }
    std::span<const PkGePoint3d> GetPolyline() const { return m_triangles.GetPoints(); }

    void DrawOn(JOxDrawTarget& target) const;
    BBox BoundingBox(VOxDLContext* context = nullptr) override { return m_box; }
    void Prefetch() const override { VOxPrefetch(GetPolyline().data(), kFewPoints * sizeof(PkGePoint3d)); }
    bool OnQualify(VOxDLSelectionContext* context, PkGePoint3d& hit) override;
    bool OnQualifyWindow(const VOxFrustumContext& frustum, PkGePoint3d& hit) override;

protected:
    void OnDraw(VOxGraphicsContext* graphics, VOxPrimAttrCtx* attributes) override;

private:
    static constexpr size_t kFewPoints = 4; // which most faces have

    uint32_t m_index;
    EGeomType m_type;
    bool m_isFace;
    VOxPickableTriangles m_triangles; // of an edge only the points
    std::span<const PkGeVector3d> m_normals;
    BBox m_box;
};

class VOxBodyDisplayList : public VOxDisplayList
{
    TQU_META(VOxBodyDisplayList)

public:
    // Faces and edges are added in the order of their indices. The list keeps the owner of their points alive.
    void SetGeometry(std::shared_ptr<const void> owner);
    void AddGeometry(std::shared_ptr<const void> owner) { m_geometry.push_back(std::move(owner)); } // after others
    VOxBodyDLEntity& AddFace(VOxBodyDLEntity::EGeomType type, const VOxBodyDLEntity::FaceMesh& mesh);
    VOxBodyDLEntity& AddEdge(VOxBodyDLEntity::EGeomType type, std::span<const PkGePoint3d> polyline);
    void Clear();

    const std::vector<VOxBodyDLEntity*>& GetFaces() const { return m_faces; }
    const std::vector<VOxBodyDLEntity*>& GetEdges() const { return m_edges; }
    TQuRef<VOxBodyDLEntity> GetFaceItem(uint32_t index) const; // empty when there is none
    TQuRef<VOxBodyDLEntity> GetEdgeItem(uint32_t index) const;

    // Whether a pick that is inside this list hits the entity, and where.
    bool Qualify(VOxBodyDLEntity& entity, VOxDLSelectionContext* context, PkGePoint3d& hit);

    // Draws one entity as the list would; the draw target is set up for the list.
    void DrawFace(VOxBodyDLEntity& face, VOxGraphicsContext* graphics, VOxPrimAttrCtx* attributes);
    void DrawEdge(VOxBodyDLEntity& edge, VOxGraphicsContext* graphics, VOxPrimAttrCtx* attributes);

    // Of the whole list (0), of all faces (1) or of all edges (2).
    SmartPtr<VOxPrimAttrStack> GetAttributes(int which, bool create = false);
    using VOxDisplayList::GetAttributes;

    // Whether the list may be made finer for a close view.
    bool GetRefacetAtWill() const { return m_refacetAtWill; }
    void SetRefacetAtWill(bool refacet) { m_refacetAtWill = refacet; }

protected:
    void DrawItems(VOxGraphicsContext* graphics, VOxPrimAttrCtx* attributes) override;

private:
    // Those that are large enough to be drawn at present.
    std::shared_ptr<const std::vector<VOxBodyDLEntity*>>
    ThinOut(const std::vector<VOxBodyDLEntity*>& entities, std::vector<float>& sizes, VOxGraphicsContext* graphics);
    void DrawAll(const std::vector<VOxBodyDLEntity*>& entities, std::vector<float>& sizes, VOxGraphicsContext* graphics,
                 VOxPrimAttrCtx* attributes);
    JOxColor GetEdgeColor(const JOxDrawTarget& target) const;

    std::vector<std::shared_ptr<const void>> m_geometry;
    std::vector<VOxBodyDLEntity*> m_faces, m_edges;
    std::vector<float> m_faceSizes, m_edgeSizes; // once they are needed
    SmartPtr<VOxPrimAttrStack> m_faceAttributes, m_edgeAttributes;
    bool m_refacetAtWill = true;
};

// A node that shows a body.
class VOxBodyDLNode : public VOxDisplayListNode
{
    TQU_META(VOxBodyDLNode)

public:
    VOxBodyDLNode();

    VOxBodyDisplayList& GetBodyDisplayList() { return static_cast<VOxBodyDisplayList&>(*GetDisplayList()); }
};
