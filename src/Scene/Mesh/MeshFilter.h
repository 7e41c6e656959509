// Filter items that admit what lies on the meshes of parts, or whole meshes.
#pragma once

#include "QvSrv/Mesh/MeshSelection.h"
#include "Scene/Selector/FilterItem.h"

// Admits selections of one class; a derived one may tell them apart by their shape.
template <class Selection> class VOxMeshFilterFor : public QVxFilterItemFor<Selection>
{
public:
    size_t GetCount() override { return 1; }

protected:
    using QVxFilterItemFor<Selection>::QVxFilterItemFor;
    bool Admits(const Selection&) override { return true; }
};

class VOxMeshFaceFilter : public VOxMeshFilterFor<QVxMeshFaceSelection>
{
public:
    enum ESubType : uint32_t // the same as those of the faces of bodies
    {
        Plane = 0x1,
        Cylinder = 0x2,
        Cone = 0x4,
        Torus = 0x8,
        Sphere = 0x10,
        OtherFace = 0x20,
        AnyFace = 0x3F,
    };

    explicit VOxMeshFaceFilter(uint32_t subtypes = AnyFace);

protected:
    bool Admits(const QVxMeshFaceSelection& selection) override;
};

class VOxMeshEdgeFilter : public VOxMeshFilterFor<QVxMeshEdgeSelection>
{
public:
    enum ESubType : uint32_t
    {
        Line = 0x1,
        CircleOrEllipse = 0x2,
        OtherCurve = 0x4,
        AnyCurve = 0x7,
    };

    explicit VOxMeshEdgeFilter(uint32_t subtypes = AnyCurve);

protected:
    bool Admits(const QVxMeshEdgeSelection& selection) override;
};

class VOxMeshEdgeMidPointFilter : public VOxMeshFilterFor<QVxMeshEdgeMidPointSelection>
{
public:
    enum ESubType : uint32_t
    {
        Line = 0x1,
        Circle = 0x2,
        Ellipse = 0x4,
        OtherCurve = 0x8,
        AnyCurve = 0xF,
    };

    explicit VOxMeshEdgeMidPointFilter(uint32_t subtypes = AnyCurve);

protected:
    bool Admits(const QVxMeshEdgeMidPointSelection& selection) override;
};

class VOxMeshVertexFilter : public VOxMeshFilterFor<QVxMeshVertexSelection>
{
public:
    explicit VOxMeshVertexFilter(uint32_t subtypes = 0);
};

class VOxMeshFacetFilter : public VOxMeshFilterFor<QVxMeshFacetSelection>
{
public:
    explicit VOxMeshFacetFilter(uint32_t subtypes = 0);
};

// Faces, facets, edges and their midpoints, whatever their shape.
class VOxMeshFilter : public QVxNamedFilterItem
{
public:
    explicit VOxMeshFilter(uint32_t subtypes = 0);

    using QVxNamedFilterItem::Qualify;
    bool Qualify(const SmartPtr<VOxSelection>& selection) override;
};

// Those that the model holds at present.
class VOxMeshFeatureFilter : public VOxMeshFilterFor<QVxMeshFeatureSelection>
{
public:
    explicit VOxMeshFeatureFilter(uint32_t subtypes = 0);

protected:
    bool Admits(const QVxMeshFeatureSelection& selection) override { return selection.IsInModel(); }
};

class VOxMeshFolderFilter : public VOxMeshFilterFor<QVxMeshFolderSelection>
{
public:
    explicit VOxMeshFolderFilter(uint32_t subtypes = 0);

protected:
    bool Admits(const QVxMeshFolderSelection& selection) override { return selection.IsInModel(); }
};
