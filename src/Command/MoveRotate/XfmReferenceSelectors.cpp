#include "Command/MoveRotate/XfmReferenceSelectors.h"

#include "Command/MoveRotate/Resources.h"
#include "Command/MoveRotate/XfmCmdState.h"
#include "Command/MoveRotate/XfmDlgState.h"
#include "Command/UCS/UCSUtilities.h"
#include "JAx/Message.h"
#include "KU/SelectionFilter.h"
#include "QvSrv/Input/GetVectorReq.h"
#include "QvSrv/Triad/XfmSceneUtil.h"
#include "Scene/Part/EdgeFilter.h"
#include "Scene/Part/FaceFilter.h"
#include "Scene/Part/VertexFilter.h"
#include "Scene/Sketch/SketchFilter.h"
#include "Scene/Sketch3D/Sketch3dFilter.h"
#include "Scene/Work/WorkFeatureFilter.h"

// --- Turning a triad -------------------------------------------------------------------------------------------------

QVx3dXfmPlacement AlignTriadToDirection(QVx3dXfmMoveData::EAxisType axis, PkGeVector3d direction,
                                        const QVx3dXfmPlacement& start)
{
    const PkGeVector3d axes[] = {start.triad * PkGeVector3d::kXAxis, start.triad * PkGeVector3d::kYAxis,
                                 start.triad * PkGeVector3d::kZAxis};
    if (axis && direction.dotProduct(axes[axis - WAxTriadTypes::XAxis]) < 0)
        direction = -direction;
    const PkGeMatrix3d triad = BuildAlignedTriadXform(axis, direction.normal(), start.triad);
    const bool standsInTriad = start.object.isEqualTo(start.triad);
    return {triad, standsInTriad ? triad : triad * start.triad.inverse() * start.object};
}

PkGeMatrix3d BuildAlignedTriadXform(QVx3dXfmMoveData::EAxisType axis, const PkGeVector3d& direction,
                                    const PkGeMatrix3d& triad)
{
    if (!axis)
        return triad;
    PkGePoint3d origin;
    PkGeVector3d axes[3];
    triad.getCoordSystem(origin, axes[0], axes[1], axes[2]);
    const int fixed = axis - WAxTriadTypes::XAxis;
    axes[fixed] = direction;
    CGUCSUtilities::Orthonormalize(direction, axes[(fixed + 1) % 3], axes[(fixed + 2) % 3]);
    return PkGeMatrix3d().setCoordSystem(origin, axes[0], axes[1], axes[2]);
}

// --- What the steps have in common -----------------------------------------------------------------------------------

QVx3dXfmReferenceSelectorState::QVx3dXfmReferenceSelectorState(QVx3dXfmDlgState& state, QVx3dXfmMoveData& data,
                                                               UINT prompt)
    : m_state(state), m_data(data)
{
    SetUseStatusStr(true);
    SetStatusStr(JAxUtil::LoadJAxMessage(prompt));
}

QVx3dXfmReferenceSelectorState::~QVx3dXfmReferenceSelectorState()
{
    SetFilter(nullptr);
}

YUxEventTarget* QVx3dXfmReferenceSelectorState::OnActivate()
{
    SetSelectionSet(MakeCounted<ZOxSelectionSet>());
    m_ownFilter = std::make_unique<ZOxSelectionFilter>();
    AddFilters(*m_ownFilter);
    SetFilter(m_ownFilter.get());
    SetFlags(SelectOne | NoEnter);
    return QVxSelectorState::OnActivate();
}

YUxTargetStatus QVx3dXfmReferenceSelectorState::OnAccept(const SmartPtr<ZOxSelectionSet>& pick, YUxEvent*)
{
    const SmartPtr<VOxSelection> reference = pick->GetCount() == 1 ? VOxToSceneSelection(pick->GetFirst()) : nullptr;
    const std::optional<QVx3dXfmPlacement> placement = reference ? GetPlacement(reference) : std::nullopt;
    if (!placement) {
        GetSelectionSet()->RemoveAll(); // what can't be used mustn't end the step
        return {};
    }
    m_data.pendingTriadXform = placement->triad;
    m_data.pendingObjectXform = placement->object;
    m_state.GetCmdState().OnMove();
    m_state.AcceptPendingMove();
    SetFinished();
    return yux::kDone;
}

std::optional<QVx3dXfmPlacement>
QVx3dXfmReferenceSelectorState::GetPlacement(const SmartPtr<VOxSelection>& reference) const
{
    const SmartPtr<QVxGetVectorReq> direction = QVxGetVectorReq::GetRequestFromSelection(reference);
    if (!direction || !direction->IsValid())
        return {};
    const PkGeMatrix3d toEditedPart = QVx3dXfmSceneUtil::GetXformFromEditedPartToRoot().inverse();
    return AlignTriadToDirection(m_state.GetSelectedAxisIndex(), toEditedPart * direction->GetDirection(),
                                 {m_data.baseTriadXform, m_data.baseObjectXform});
}

// --- Each step -------------------------------------------------------------------------------------------------------

QVx3dXfmPointSelectorState::QVx3dXfmPointSelectorState(QVx3dXfmDlgState& state, QVx3dXfmMoveData& data)
    : QVx3dXfmReferenceSelectorState(state, data, MSG_XFM_PICK_POINT)
{
}

void QVx3dXfmPointSelectorState::AddFilters(ZOxSelectionFilter& filter) const
{
    using Midpoints = QIxEdgeMidpointFilter;
    filter.Add(MakeCounted<QIxVertexFilter>(QIxVertexFilter::SurfaceBodies));
    filter.Add(MakeCounted<Midpoints>(Midpoints::Line | Midpoints::Circle | Midpoints::Ellipse | Midpoints::OtherCurve |
                                      Midpoints::SurfaceBodies));
    filter.Add(MakeCounted<QVxWorkpointFilter>());
    filter.Add(MakeCounted<WUxPointFilter>());
    filter.Add(MakeCounted<J4xPointFilter>());
}

std::optional<QVx3dXfmPlacement> QVx3dXfmPointSelectorState::GetPlacement(const SmartPtr<VOxSelection>& reference) const
{
    const SmartPtr<QVxGetPointReq> point = QVxGetPointReq::GetRequestFromSelection(reference);
    if (!point)
        return {};
    const PkGeMatrix3d toEditedPart = QVx3dXfmSceneUtil::GetXformFromEditedPartToRoot().inverse();
    const PkGeVector3d origin = (toEditedPart * point->GetPoint()).asVector();
    QVx3dXfmPlacement placement{m_data.pendingTriadXform, m_data.pendingObjectXform};
    placement.triad.setTranslation(origin);
    if (m_state.IsMovingExistingObject())
        placement.object.setTranslation(origin);
    return placement;
}

QVx3dXfmLineSelectorState::QVx3dXfmLineSelectorState(QVx3dXfmDlgState& state, QVx3dXfmMoveData& data)
    : QVx3dXfmReferenceSelectorState(state, data, MSG_XFM_PICK_LINE)
{
}

void QVx3dXfmLineSelectorState::AddFilters(ZOxSelectionFilter& filter) const
{
    filter.Add(MakeCounted<QIxEdgeFilter>(QIxEdgeFilter::Line | QIxEdgeFilter::SurfaceBodies));
    filter.Add(MakeCounted<QVxWorkaxisFilter>());
    filter.Add(MakeCounted<WUxCurveFilter>(WUxCurveFilter::Lines | WUxCurveFilter::ExceptProjected |
                                           WUxCurveFilter::ExceptOfObject));
    filter.Add(MakeCounted<J4xCurveFilter>(J4xCurveFilter::Lines | J4xCurveFilter::ExceptProjected |
                                           J4xCurveFilter::ExceptOfObject));
}

QVx3dXfmPlaneSelectorState::QVx3dXfmPlaneSelectorState(QVx3dXfmDlgState& state, QVx3dXfmMoveData& data)
    : QVx3dXfmReferenceSelectorState(state, data, MSG_XFM_PICK_PLANE)
{
}

void QVx3dXfmPlaneSelectorState::AddFilters(ZOxSelectionFilter& filter) const
{
    filter.Add(MakeCounted<QIxFaceFilter>(QIxFaceFilter::Plane | QIxFaceFilter::SurfaceBodies));
    filter.Add(MakeCounted<QVxWorkplaneFilter>());
}
