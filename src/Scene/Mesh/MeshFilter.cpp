/*
 * Decides which selections on meshes pass a filter. The face, edge and midpoint filters translate
 * the geometric type of a selection into one bit of their own ESubType and ask IsSelectable about
 * it. Vertices and facets are told apart by their class alone, as they keep the Admits of the
 * base. The combined filter works without Admits: it compares classes in Qualify and looks at no
 * shape.
 */
#include "Scene/Mesh/MeshFilter.h"

#include "Scene/Mesh/Resources.h"

namespace {
constexpr QVxNamedFilterItem::Texts kMesh{MSG_MESH_ENTITIES, {}}, kFaces{MSG_MESH_FACES, {}},
    kEdges{MSG_MESH_EDGES, {}}, kMidpoints{MSG_MESH_MIDPOINTS, {}}, kVertices{MSG_MESH_VERTICES, {}},
    kFeatures{MSG_MESHES, {}}, kFolders{MSG_MESH_FOLDERS, {}};
} // namespace

VOxMeshFaceFilter::VOxMeshFaceFilter(uint32_t subtypes) : VOxMeshFilterFor(kFaces, subtypes) {}

bool VOxMeshFaceFilter::Admits(const QVxMeshFaceSelection& selection)
{
    using Shape = VOxBodyDLEntityEnums;
    switch (selection.GetGeomType()) {
    case Shape::Plane:
        return IsSelectable(Plane);
    case Shape::Cylinder:
    case Shape::EllipticCylinder:
        return IsSelectable(Cylinder);
    case Shape::Cone:
    case Shape::EllipticCone:
        return IsSelectable(Cone);
    case Shape::Torus:
        return IsSelectable(Torus);
    case Shape::Sphere:
        return IsSelectable(Sphere);
    // A type without a case of its own counts as OtherFace, so each face gets an answer.
    default:
        return IsSelectable(OtherFace);
    }
}

VOxMeshEdgeFilter::VOxMeshEdgeFilter(uint32_t subtypes) : VOxMeshFilterFor(kEdges, subtypes) {}

bool VOxMeshEdgeFilter::Admits(const QVxMeshEdgeSelection& selection)
{
    switch (selection.GetGeomType()) {
    case VOxBodyDLEntityEnums::Line:
        return IsSelectable(Line);
    case VOxBodyDLEntityEnums::Circle:
    // Both share one bit here but have one each for midpoints. The same number thus differs in
    // meaning, 0x4 being OtherCurve here and Ellipse there, so a mask can't be passed from one
    // filter to the other.
    case VOxBodyDLEntityEnums::Ellipse:
        return IsSelectable(CircleOrEllipse);
    default:
        return IsSelectable(OtherCurve);
    }
}

VOxMeshEdgeMidPointFilter::VOxMeshEdgeMidPointFilter(uint32_t subtypes) : VOxMeshFilterFor(kMidpoints, subtypes) {}

bool VOxMeshEdgeMidPointFilter::Admits(const QVxMeshEdgeMidPointSelection& selection)
{
    switch (selection.GetGeomType()) {
    case VOxBodyDLEntityEnums::Line:
        return IsSelectable(Line);
    case VOxBodyDLEntityEnums::Circle:
        return IsSelectable(Circle);
    case VOxBodyDLEntityEnums::Ellipse:
        return IsSelectable(Ellipse);
    default:
        return IsSelectable(OtherCurve);
    }
}

VOxMeshVertexFilter::VOxMeshVertexFilter(uint32_t subtypes) : VOxMeshFilterFor(kVertices, subtypes) {}
VOxMeshFacetFilter::VOxMeshFacetFilter(uint32_t subtypes) : VOxMeshFilterFor(kMesh, subtypes) {}
VOxMeshFeatureFilter::VOxMeshFeatureFilter(uint32_t subtypes) : VOxMeshFilterFor(kFeatures, subtypes) {}
VOxMeshFolderFilter::VOxMeshFolderFilter(uint32_t subtypes) : VOxMeshFilterFor(kFolders, subtypes) {}

VOxMeshFilter::VOxMeshFilter(uint32_t subtypes)
    : QVxNamedFilterItem(kMesh, typeid(QVxMeshFaceSelection), typeid(QVxMeshEdgeSelection), subtypes)
{
    // The base constructor takes two classes, so the other two are added here. The four have to
    // stay the same as those in Qualify.
    AddPreQualifyTypeInfo(typeid(QVxMeshFacetSelection));
    AddPreQualifyTypeInfo(typeid(QVxMeshEdgeMidPointSelection));
}

bool VOxMeshFilter::Qualify(const SmartPtr<VOxSelection>& selection)
{
    // The test for null has to come before IsA. Vertices aren't in the list and need their own
    // filter.
    return IsActive() && selection &&
           selection
               ->IsA<QVxMeshFaceSelection, QVxMeshFacetSelection, QVxMeshEdgeSelection, QVxMeshEdgeMidPointSelection>();
}
