/*
 * Registers mesh features, mesh faces, edges, midpoints and vertices, and the parts of point
 * clouds as kinds that can be picked by name.
 */
#include "Areas.h"
#include "Scene/Mesh/MeshFilter.h"
#include "Scene/Mesh/PointCloudFilter.h"
#include "ZOSrv/DocUtil.h"

namespace {
// The type is a template argument so that each instance is a function without parameters, as the
// kinds need. The document is looked up when a filter is made, not when the static objects are
// built.
template <QVxPointCloudFilter::EType kType> SmartPtr<ZOxFilterItem> MakeCloudFilter()
{
    return MakeCounted<QVxPointCloudFilter>(kType, false, KAxDocUtil::GetActiveServerDocument());
}

const PickKind s_meshes(L"meshes", PickKind::MakeOf<VOxMeshFeatureFilter>);
const PickKind s_meshFaces(L"mesh-faces", PickKind::MakeOf<VOxMeshFaceFilter>, PickKind::Request);
const PickKind s_meshEdges(L"mesh-edges", PickKind::MakeOf<VOxMeshEdgeFilter>, PickKind::Request);
const PickKind s_midpoints(L"mesh-midpoints", PickKind::MakeOf<VOxMeshEdgeMidPointFilter>, PickKind::Request);
const PickKind s_meshVertices(L"mesh-vertices", PickKind::MakeOf<VOxMeshVertexFilter>, PickKind::Request);
const PickKind s_cloudPoints(L"cloud-points", MakeCloudFilter<QVxPointCloudBaseNode::CloudPoint>, PickKind::Request);
const PickKind s_cloudPlanes(L"cloud-planes", MakeCloudFilter<QVxPointCloudBaseNode::CloudPlane>, PickKind::Request);
const PickKind s_clouds(L"clouds", MakeCloudFilter<QVxPointCloudBaseNode::NodePoint>, PickKind::Request);
} // namespace
