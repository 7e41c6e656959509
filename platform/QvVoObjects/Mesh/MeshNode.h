// Show a mesh of a part: a node for the feature, and below it one for its triangles.
#pragma once

#include "QvVoObjects/Part/SurfaceLook.h"
#include "VOData/BodyDisplayList.h"
#include "VOData/DisplayListItems.h"
#include "VOData/DisplayListNode.h"
#include "VOData/NodeExtension.h"
#include "ky/Part/MeshFeature.h"
#include "tqu/Owned.h"

// The edges of a mesh. They only show where bodies consist of lines: wireframes and illustrations.
namespace QVxMeshEdges {
bool AreShown(VOxGraphicsContext& graphics);
void AddTo(VOxBodyDisplayList& list, const VYxMeshBody& mesh); // with the faces, which have an outline
} // namespace QVxMeshEdges

class VOxDisplayListIndexedMesh : public VOxDisplayListMesh
{
    TQU_META(VOxDisplayListIndexedMesh)

public:
    using VOxDisplayListMesh::VOxDisplayListMesh;

    // Its corners and edges are picked from beside it, too.
    EShape GetShape() const override { return EShape::Any; }
    bool OnQualify(VOxDLSelectionContext* context, PkGePoint3d& hit) override;

protected:
    void OnDraw(VOxGraphicsContext* graphics, VOxPrimAttrCtx* attributes) override;
};

class VOxMeshBodyNode : public VOxDisplayListNode
{
    TQU_META(VOxMeshBodyNode)

public:
    explicit VOxMeshBodyNode(const TQuRef<KYxMeshFeature>& feature);

    const TQuRef<KYxMeshFeature>& GetFeature() const { return m_feature; }
    VYxMeshBody GetMesh() const { return m_feature ? m_feature->GetMesh() : VYxMeshBody(); }

    // The one that a pick line passes nearby, none when it hits any.
    std::optional<uint32_t> FindNearFacet(const VOxPickLine& line) const;
    // The facets that a ray hits, from front to back; the first of them, false when there is none; and all that a brush
    // takes there. The ray is in the coordinates of the node.
    std::vector<uint32_t> GetHitMeshIndice(const PkGePoint3d& start, const PkGeVector3d& direction) const;
    bool GetSelectedMeshIndex(const PkGePoint3d& start, const PkGeVector3d& direction, uint32_t& facet) const;
    std::vector<uint32_t> GetSelectedMeshIndice(const VYxFacetSelectorData& brush, const PkGePoint3d& start,
                                                const PkGeVector3d& direction) const;

    void Render(VOxRenderContext* context) override;
    bool IsOfModel() const override { return true; }

private:
    std::vector<VOxPickableTriangles::Hit> FindHits(const PkGePoint3d& start, const PkGeVector3d& direction) const;

    TQuRef<KYxMeshFeature> m_feature;
    TQuRef<VOxDisplayListIndexedMesh> m_item;
    TQuOwned<VOxBodyDisplayList> m_lines; // with the faces, as views want them that show edges; none before
    QVxSurfaceLook m_look;
};

class VOxMeshFeatureNode : public VOxGroupNode
{
    TQU_META(VOxMeshFeatureNode)

public:
    static TQuRef<VOxMeshFeatureNode> Create(TQuSegment& segment, const TQuRef<KYxMeshFeature>& feature);

    explicit VOxMeshFeatureNode(const TQuRef<KYxMeshFeature>& feature) : m_feature(feature) {}
    ~VOxMeshFeatureNode() override { TQuRefDeleteTarget(m_body); }

    const TQuRef<KYxMeshFeature>& GetFeature() const { return m_feature; }
    const TQuRef<VOxMeshBodyNode>& GetBodyNode() const { return m_body; }
    bool IsThere() const; // the part has the mesh at present

private:
    TQuRef<KYxMeshFeature> m_feature;
    TQuRef<VOxMeshBodyNode> m_body;
};

// The base of extensions of mesh bodies.
class VOxMeshBodyNodeEx : public VOxNodeExtension
{
public:
    VOxMeshBodyNodeEx() : VOxNodeExtension(VOxMeshBodyNode::_GetMeta()) {}
};
