// Selections of meshes and of what is found on them.
#pragma once

#include "KU/SelectionFilter.h"
#include "QvSrv/Mesh/MeshUtil.h"
#include "QvSrv/Selection/Part/PartSelectionBase.h"
#include "VOData/BodyDisplayList.h"
#include "VOData/PickVolume.h"

// What lies on the triangles of a mesh. It knows the facets on which it was picked and finds the rest by itself.
class QVxMeshBodyNodeSelection : public QIxPartSelectionBase, public VOxBodyDLEntityEnums
{
    DECLARE_SELECTION(QIxPartSelectionBase)

public:
    const TQuRef<VOxMeshBodyNode>& GetBodyNode() const { return m_node; }
    const std::vector<uint32_t>& GetFacets() const { return m_facets; }
    double GetPickTolerance() const { return m_tolerance; } // a length, where it was picked

    const VYxMeshENTITY& GetEntity() const { return m_entity; } // empty for facets, and when there was nothing
    VYxMeshFACE Face() const { return VYxMeshFACE(m_entity); }
    VYxMeshEDGE Edge() const { return VYxMeshEDGE(m_entity); }
    VYxMeshVERTEX Vertex() const { return VYxMeshVERTEX(m_entity); }
    virtual EGeomType GetGeomType() const; // of the face or edge
    BBox GetBoundingBox() const;           // of the whole mesh, in the coordinates of the node

    using QIxPartSelectionBase::IsEqual;
    bool IsEqual(const SmartPtr<VOxSelection>& other) const override;
    uint32_t HashKey() const override;
    void Draw(VOxGraphicsContext* context, bool isPreview) override;
    BBox BoundingBox() const override;
    std::unique_ptr<PkGeEntity3d> AllocPkGeRep() const override;
    void SetTypes() override;
    VYxShape MakeShape() const override;

protected:
    // The path ends with the node, and the point is in its coordinates.
    QVxMeshBodyNodeSelection(const TQuRef<VOxMeshBodyNode>& node, const std::vector<uint32_t>& facets,
                             const VYxMeshENTITY& entity, const VOxScenePath& path, const PkGePoint3d& point,
                             double tolerance);

    using QIxPartSelectionBase::SetTypes;
    PkGeMatrix3d GetGeometryXform() const override { return NetXform(); }
    std::wstring GetNameInModel() const override;

private:
    TQuRef<VOxMeshBodyNode> m_node;
    std::vector<uint32_t> m_facets;
    VYxMeshENTITY m_entity;
    double m_tolerance;
};

class QVxMeshFaceSelectionBase : public QVxMeshBodyNodeSelection
{
    DECLARE_SELECTION(QVxMeshBodyNodeSelection)

public:
    PkGeVector3d GetNormal() const { return vyx::plane_normal(Face()); } // to the outside

protected:
    QVxMeshFaceSelectionBase(const TQuRef<VOxMeshBodyNode>& node, const std::vector<uint32_t>& facets,
                             const VOxScenePath& path, const PkGePoint3d& point, double tolerance);
};

class QVxMeshFaceSelection : public QVxMeshFaceSelectionBase
{
    DECLARE_SELECTION(QVxMeshFaceSelectionBase)

public:
    QVxMeshFaceSelection(const TQuRef<VOxMeshBodyNode>& node, const std::vector<uint32_t>& facets,
                         const VOxScenePath& path, const PkGePoint3d& point, double tolerance);

    bool ExcludeManipulatorFromIsEqual() const override { return true; } // a command may let the user drag a face
};

class QVxMeshEdgeSelectionBase : public QVxMeshBodyNodeSelection
{
    DECLARE_SELECTION(QVxMeshBodyNodeSelection)

protected:
    QVxMeshEdgeSelectionBase(const TQuRef<VOxMeshBodyNode>& node, const std::vector<uint32_t>& facets,
                             const VOxScenePath& path, const PkGePoint3d& point, double tolerance);
};

class QVxMeshEdgeSelection : public QVxMeshEdgeSelectionBase
{
    DECLARE_SELECTION(QVxMeshEdgeSelectionBase)

public:
    QVxMeshEdgeSelection(const TQuRef<VOxMeshBodyNode>& node, const std::vector<uint32_t>& facets,
                         const VOxScenePath& path, const PkGePoint3d& point, double tolerance);
};

class QVxMeshEdgeMidPointSelection : public QVxMeshEdgeSelectionBase
{
    DECLARE_SELECTION(QVxMeshEdgeSelectionBase)

public:
    QVxMeshEdgeMidPointSelection(const TQuRef<VOxMeshBodyNode>& node, const std::vector<uint32_t>& facets,
                                 const VOxScenePath& path, const PkGePoint3d& point, double tolerance);

    void Draw(VOxGraphicsContext* context, bool isPreview) override;
    std::unique_ptr<PkGeEntity3d> AllocPkGeRep() const override;
};

class QVxMeshVertexSelection : public QVxMeshBodyNodeSelection
{
    DECLARE_SELECTION(QVxMeshBodyNodeSelection)

public:
    QVxMeshVertexSelection(const TQuRef<VOxMeshBodyNode>& node, const std::vector<uint32_t>& facets,
                           const VOxScenePath& path, const PkGePoint3d& point, double tolerance);
};

// Single triangles. A pick on a mesh gives these first; what the filter wants is then inferred from them.
class QVxMeshFacetSelection : public QVxMeshBodyNodeSelection
{
    DECLARE_SELECTION(QVxMeshBodyNodeSelection)

public:
    // The line is that of the pick, in the coordinates of the node.
    QVxMeshFacetSelection(const TQuRef<VOxMeshBodyNode>& node, const std::vector<uint32_t>& facets,
                          const VOxScenePath& path, const PkGePoint3d& point, const VOxPickLine& line);

    const VOxPickLine& GetPickLine() const { return m_line; }
    double GetSelTolerance(const PkGePoint3d& point) const { return m_line.GetTolerance(point); }
    bool IsBesideMesh() const; // the line passes it: only its corners and edges are picked then

    // Under which it was picked. The selection may outlive the filter, so it keeps a copy.
    const ZOxSelectionFilter* GetSelFilter() const { return m_filter.get(); }
    void SetSelFilter(std::shared_ptr<const ZOxSelectionFilter> filter) { m_filter = std::move(filter); }

    using QVxMeshBodyNodeSelection::IsEqual;
    bool IsEqual(const SmartPtr<VOxSelection>& other) const override;
    uint32_t HashKey() const override;

private:
    VOxPickLine m_line;
    std::shared_ptr<const ZOxSelectionFilter> m_filter;
};

// The selection of a face or edge, as a pick would give it. The path ends with the node of the feature.
SmartPtr<QVxMeshBodyNodeSelection> QVxSelectOnMesh(const TQuRef<VOxMeshFeatureNode>& feature,
                                                   const VYxMeshENTITY& entity, VOxScenePath path);

// A whole mesh, as the step of the history that brought it.
class QVxMeshFeatureSelection : public QIxPartSelectionBase
{
    DECLARE_SELECTION(QIxPartSelectionBase)

public:
    // The path ends with the node of the feature.
    QVxMeshFeatureSelection(const TQuRef<KYxMeshFeature>& feature, const VOxScenePath& path, const PkGePoint3d& point);

    const TQuRef<KYxMeshFeature>& GetFeature() const { return m_feature; }

    TQuRef<TQuIDed> GetSelectionObject() const override { return m_feature; }
    using QIxPartSelectionBase::IsEqual;
    bool IsEqual(const SmartPtr<VOxSelection>& other) const override;
    void Draw(VOxGraphicsContext* context, bool isPreview) override;
    BBox BoundingBox() const override;

protected:
    bool IsWholeStep() const override { return true; }
    std::wstring GetNameInModel() const override;

private:
    TQuRef<KYxMeshFeature> m_feature;
};

// All meshes of a part, which the browser shows together.
class QVxMeshFolderSelection : public QIxPartSelectionBase
{
    DECLARE_SELECTION(QIxPartSelectionBase)

public:
    // The path ends with the node of the part.
    explicit QVxMeshFolderSelection(const VOxScenePath& path) : QIxPartSelectionBase(path, {}) {}

    using QIxPartSelectionBase::IsEqual;
    bool IsEqual(const SmartPtr<VOxSelection>& other) const override;
    void Draw(VOxGraphicsContext* context, bool isPreview) override;
    BBox BoundingBox() const override;
};
