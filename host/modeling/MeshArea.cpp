/*
 * Names the kinds of things that can be picked in meshes and point clouds, each tied to a function
 * that makes its filter.
 */
#include "Areas.h"
#include "Scene/Mesh/MeshFilter.h"
#include "Scene/Mesh/PointCloudFilter.h"
#include "ZOSrv/DocUtil.h"

namespace {
template <class Filter> SmartPtr<ZOxFilterItem> Make()
{
    return MakeCounted<Filter>();
}
// The active server document is looked up when an item is made, not when the constants below are
// initialised, as no document need be open then.
template <QVxPointCloudFilter::EType kType> SmartPtr<ZOxFilterItem> MakeCloudFilter()
{
    return MakeCounted<QVxPointCloudFilter>(kType, false, KAxDocUtil::GetActiveServerDocument());
}

// The one kind here without PickKind::Request.
const PickKind meshes(L"meshes", Make<VOxMeshFeatureFilter>);
const PickKind faces(L"mesh-faces", Make<VOxMeshFaceFilter>, PickKind::Request);
const PickKind edges(L"mesh-edges", Make<VOxMeshEdgeFilter>, PickKind::Request);
const PickKind midpoints(L"mesh-midpoints", Make<VOxMeshEdgeMidPointFilter>, PickKind::Request);
const PickKind vertices(L"mesh-vertices", Make<VOxMeshVertexFilter>, PickKind::Request);
const PickKind cloudPoints(L"cloud-points", MakeCloudFilter<QVxPointCloudBaseNode::CloudPoint>, PickKind::Request);
const PickKind cloudPlanes(L"cloud-planes", MakeCloudFilter<QVxPointCloudBaseNode::CloudPlane>, PickKind::Request);
const PickKind clouds(L"clouds", MakeCloudFilter<QVxPointCloudBaseNode::NodePoint>, PickKind::Request);
} // namespace
