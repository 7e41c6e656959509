#include "Areas.h"
#include "Scene/Mesh/MeshFilter.h"
#include "Scene/Mesh/PointCloudFilter.h"
#include "ZOSrv/DocUtil.h"

namespace {
template <QVxPointCloudFilter::EType kType> SmartPtr<ZOxFilterItem> MakeCloudFilter()
{
    return MakeCounted<QVxPointCloudFilter>(kType, false, KAxDocUtil::GetActiveServerDocument());
}

const PickKind meshes(L"meshes", PickKind::MakeOf<VOxMeshFeatureFilter>);
const PickKind meshFaces(L"mesh-faces", PickKind::MakeOf<VOxMeshFaceFilter>, PickKind::Request);
const PickKind meshEdges(L"mesh-edges", PickKind::MakeOf<VOxMeshEdgeFilter>, PickKind::Request);
const PickKind midpoints(L"mesh-midpoints", PickKind::MakeOf<VOxMeshEdgeMidPointFilter>, PickKind::Request);
const PickKind meshVertices(L"mesh-vertices", PickKind::MakeOf<VOxMeshVertexFilter>, PickKind::Request);
const PickKind cloudPoints(L"cloud-points", MakeCloudFilter<QVxPointCloudBaseNode::CloudPoint>, PickKind::Request);
const PickKind cloudPlanes(L"cloud-planes", MakeCloudFilter<QVxPointCloudBaseNode::CloudPlane>, PickKind::Request);
const PickKind clouds(L"clouds", MakeCloudFilter<QVxPointCloudBaseNode::NodePoint>, PickKind::Request);
} // namespace
