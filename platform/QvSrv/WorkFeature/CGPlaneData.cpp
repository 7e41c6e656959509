#include "QvSrv/WorkFeature/CGPlaneData.h"

#include "QvSrv/Mesh/MeshSelection.h"
#include "QvSrv/Selection/EdgeSelection.h"
#include "QvSrv/Selection/FaceSelection.h"
#include "QvSrv/Selection/Resources.h"
#include "QvSrv/Selection/WorkplaneSelection.h"
#include "QvSrv/WorkFeature/CGRequestBuilder.h"
#include "QvSrv/WorkFeature/CGUtil.h"
#include "QvSrv/WorkFeature/Resources.h"
#include "QvVoObjects/AssmNode.h"
#include "VOData/DataUtil.h"
#include "Vy-Qoj/Geometry.h"
#include "Vy-Qoj/Topology.h"
#include "ky/OccurrenceNode.h"

namespace {

// The selection of what a feature was made from, as a pick would give it. The path leads to the feature's component.
SmartPtr<VOxSelection> Select(const KYxWorkReference& reference, VOxScenePath path)
{
    const VOxSceneTagMap& scenes = VOxDataUtil::GetSceneTagMap();
    if (const auto elsewhere = TQuRefCast<KYxOccurrenceNode>(reference.node)) {
        const auto assembly = TQuRefCast<WOxAssmNode>(path.Top());
        const VOxScenePath below = assembly ? assembly->GetInstanceScenePath(elsewhere->GetPath()) : VOxScenePath();
        if (below.IsEmpty())
            return nullptr;
        path.Pop(); // with which the path to the component begins
        for (const TQuRef<VOxSceneNode>& node : below)
            path.Push(node);
        return Select({elsewhere->GetNode(), reference.entity, reference.isMidpoint}, path);
    }
    if (const auto body = TQuRefCast<KYxBody>(reference.node)) {
        const auto node = scenes.GetScene<QIxBodyNode>(body);
        const VYxBODY shape = body->GetGeometry();
        const VYxENTITY entity = vyx::find_entity({&shape, 1}, reference.entity);
        if (!node || !entity)
            return nullptr;
        path.Push(node);
        const PkGePoint3d point = vyx::average_point(entity);
        if (vyx::is_FACE(entity))
            return MakeCounted<QIxFaceSelection>(node, VYxFACE(entity), path, point);
        return MakeCounted<QIxEdgeSelection>(node, VYxEDGE(entity), path, point);
    }
    if (const auto mesh = TQuRefCast<KYxMeshFeature>(reference.node)) {
        const auto node = scenes.GetScene<VOxMeshFeatureNode>(mesh);
        const VYxMeshENTITY entity = vyx::find_entity(mesh->GetMesh(), reference.entity);
        if (!node || !entity)
            return nullptr;
        path.Push(node);
        return QVxSelectOnMesh(node, entity, path);
    }
    return QVxWorkFeatureSelection::Make(TQuRefCast<KYxGeometry3>(reference.node), path);
}

} // namespace

class QVxCGPlaneDataReadReq : public ZOxChangeRequest
{
public:
    QVxCGPlaneDataReadReq(const SmartPtr<QVxWorkplaneSelection>& selection, QVxCGPlaneData& data)
        : ZOxChangeRequest(MSG_QV_WORK_PLANE, TQU_CHANGES_NONE), m_selection(selection), m_data(data)
    {
    }

    JAxResult _Execute(ZOxSceneDoc*) override
    {
        const TQuRef<KYxPlane> plane = m_selection->GetWorkplane();
        const bool isAngle = plane && plane->GetMethod() == KYxWorkMethod::PlaneAtAngle;
        if (!plane || !plane->GetParameter())
            return JAxResult(MSG_QV_NO_PLANE_VALUE);
        m_data.m_kind = isAngle ? QVxCGPlaneData::Angle : QVxCGPlaneData::Offset;
        m_data.m_parameter = plane->GetParameter();
        m_data.m_face = m_data.m_line = nullptr;
        VOxScenePath component = m_selection->GetPath();
        component.Pop(); // the node of the plane
        const PkGeMatrix3d toEditedPart = QVxCGRequestBuilder::ToEditedPartsSpace() * component.NetXform();
        for (const KYxWorkReference& reference : plane->GetReferences()) {
            std::vector<std::unique_ptr<PkGeEntity3d>> geometry;
            if (!reference.GetGeometry(*plane, geometry))
                continue;
            const SmartPtr<VOxSelection> selection = Select(reference, component);
            if (geometry.front()->isKindOf(PkGeEntity3d::kPlane)) {
                m_data.m_referencePlane = static_cast<const PkGePlane&>(geometry.front()->transformBy(toEditedPart));
                m_data.m_face = selection;
            } else {
                m_data.m_line = selection;
            }
        }
        const auto edge = DynamicCast<QIxEdgeSelection>(m_data.m_line);
        const bool isFlipped = edge && QVxCGUtil::IsFlipNeededByCoedge(edge->Edge());
        m_data.m_isReversed = isAngle && isFlipped != (plane->GetSolution() != 0);
        return {};
    }

private:
    SmartPtr<QVxWorkplaneSelection> m_selection;
    QVxCGPlaneData& m_data;
};

SmartPtr<ZOxChangeRequest> QVxCGPlaneDataReadReqFactroy::GetRequest(const SmartPtr<ZOxSelection>& workPlane,
                                                                    QVxCGPlaneData& data)
{
    const auto selection = DynamicCast<QVxWorkplaneSelection>(workPlane);
    if (!selection)
        return nullptr;
    return MakeCounted<QVxCGPlaneDataReadReq>(selection, data);
}
