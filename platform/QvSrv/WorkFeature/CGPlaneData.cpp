/*
 * Reads an existing work plane back into a QVxCGPlaneData: its kind, its parameter and the
 * geometry it refers to. The factory gives a request for a work plane selection and null for
 * anything else. Executing leaves the model as it is and writes into the caller's data, which is
 * held by reference and so must outlive the request.
 */
#include "QvSrv/WorkFeature/CGPlaneData.h"

#include "QvSrv/Selection/Part/EdgeSelection.h"
#include "QvSrv/Selection/Resources.h"
#include "QvSrv/Selection/WorkFeature/WorkplaneSelection.h"
#include "QvSrv/WorkFeature/CGRequestBuilder.h"
#include "QvSrv/WorkFeature/CGUtil.h"
#include "QvSrv/WorkFeature/ReferenceUtil.h"
#include "QvSrv/WorkFeature/Resources.h"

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
        // Nothing has been written yet, so on this error the data keeps its former contents.
        if (!plane || !plane->GetParameter())
            return JAxResult(MSG_QV_NO_PLANE_VALUE);
        m_data.m_kind = isAngle ? QVxCGPlaneData::Angle : QVxCGPlaneData::Offset;
        m_data.m_parameter = plane->GetParameter();
        // Cleared because references without geometry are skipped below, and a selection from an
        // earlier reading would then remain.
        m_data.m_face = m_data.m_line = nullptr;
        VOxScenePath component = m_selection->GetPath();
        component.Pop(); // the node of the plane
        // The path's transform comes first, then the step into the edited part.
        const PkGeMatrix3d toEditedPart = QVxCGRequestBuilder::ToEditedPartsSpace() * component.NetXform();
        for (const KYxWorkReference& reference : plane->GetReferences()) {
            std::vector<std::unique_ptr<PkGeEntity3d>> geometry;
            if (!reference.GetGeometry(*plane, geometry))
                continue;
            const SmartPtr<VOxSelection> selection = QVxReferenceUtil::MakeSelection(reference, component);
            // Planar geometry gives the face and the reference plane; anything else counts as the
            // line.
            if (geometry.front()->isKindOf(PkGeEntity3d::kPlane)) {
                m_data.m_referencePlane = static_cast<const PkGePlane&>(geometry.front()->transformBy(toEditedPart));
                m_data.m_face = selection;
            } else {
                m_data.m_line = selection;
            }
        }
        const auto edge = DynamicCast<QIxEdgeSelection>(m_data.m_line);
        const bool isFlipped = edge && QVxCGUtil::IsFlipNeededByCoedge(edge->Edge());
        // A flipped edge and a nonzero solution cancel out: with both, or neither, the angle isn't
        // reversed. An offset never is.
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
