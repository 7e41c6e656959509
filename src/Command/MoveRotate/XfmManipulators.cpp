#include "Command/MoveRotate/XfmManipulators.h"

#include "Command/MoveRotate/Resources.h"
#include "Command/MoveRotate/XfmCmdState.h"
#include "Command/MoveRotate/XfmDlgState.h"
#include "Command/MoveRotate/XfmTransientPreview.h"
#include "KU/SelectionSet.h"
#include "Scene/Edit/SnapSteps.h"
#include "ZOSrv/DocUtil.h"
#include "ZOSrv/Preferences/Preferences.h"
#include "ZOSrv/Util.h"

namespace {
PkGePoint3d OriginOf(const PkGeMatrix3d& transform)
{
    return PkGePoint3d::kOrigin + transform.translation();
}

QVxSnapSteps Steps()
{
    return GetSnapSteps(KAxDocUtil::GetActiveServerDocument());
}
} // namespace

QVx3dXfmManipulator::QVx3dXfmManipulator(QVx3dXfmDlgState& state, QVx3dXfmMoveData& data, EHotZoneKind kind,
                                         UINT cursor, UINT prompt)
    : QVxTriadDragManipulator(cursor, prompt), m_state(state), m_data(data), m_kind(kind)
{
}

bool QVx3dXfmManipulator::InterestedInSelectionSet(SmartPtr<ZOxSelectionSet> selections, const PkGePoint3d&)
{
    if (!m_state.IsTriadStepActive() || !selections || selections->GetCount() != 1)
        return false;
    const auto selection = DynamicCast<QVx3dXfmTriadSelection>(selections->GetFirst());
    if (!selection || selection->GetHotZoneKind() != m_kind)
        return false;
    m_selection = selection;
    return true;
}

std::unique_ptr<QVx3dXfmTransientPreview> QVx3dXfmManipulator::ReplaceTriad(const PkGeMatrix3d& toScene)
{
    m_state.RemovePreviewTriad();
    return Make3dXfmTriadPreview(GetHotZone(), m_data.pendingTriadXform, toScene);
}

void QVx3dXfmManipulator::OnMoved()
{
    m_state.GetCmdState().OnMove();
}

void QVx3dXfmManipulator::RestoreTriad()
{
    m_state.CreatePreviewTriad();
    m_state.UpdatePreviewTriad();
    Finish();
    if (!KAxUtil::GetPreferences()->GetPartPreferences()->GetKeepDragPending())
        m_state.FinishDragStep(true);
}

// --- Along an axis ---------------------------------------------------------------------------------------------------

QVx3dXfmAxialMoveManipulator::QVx3dXfmAxialMoveManipulator(QVx3dXfmDlgState& state, QVx3dXfmMoveData& data)
    : QVx3dXfmManipulator(state, data, QVx3dXfmTriadSelection::AxisKind, IDC_XFM_ALONG_AXIS, MSG_XFM_DRAG_ALONG_AXIS)
{
}

void QVx3dXfmAxialMoveManipulator::Begin(const PkGeLine3d&)
{
    m_dragger.emplace(Steps().distance, Get3dXfmHotZoneDirection(GetHotZone(), m_data.baseTriadXform),
                      OriginOf(m_data.baseTriadXform), m_data.pendingTriadXform * m_data.baseTriadXform.inverse());
}

bool QVx3dXfmAxialMoveManipulator::Step(const PkGeLine3d& from, const PkGeLine3d& to)
{
    if (!m_dragger->SnapDrag(from, to))
        return false;
    const double way = m_dragger->GetSignedOffset();
    const PkGeVector3d offset = Get3dXfmHotZoneAxes(GetHotZone())[2] * way;
    m_state.ShowMoveValues(offset.x, offset.y, offset.z);
    m_data.SetAxialOffset(way, GetHotZone());
    return true;
}

// --- About an axis ---------------------------------------------------------------------------------------------------

QVx3dXfmAxialRotateManipulator::QVx3dXfmAxialRotateManipulator(QVx3dXfmDlgState& state, QVx3dXfmMoveData& data)
    : QVx3dXfmManipulator(state, data, QVx3dXfmTriadSelection::RotationKind, IDC_XFM_ABOUT_AXIS,
                          MSG_XFM_DRAG_ABOUT_AXIS)
{
}

void QVx3dXfmAxialRotateManipulator::Begin(const PkGeLine3d&)
{
    m_dragger.emplace(Steps().angle, Get3dXfmHotZoneDirection(GetHotZone(), m_data.baseTriadXform),
                      OriginOf(m_data.baseTriadXform), m_data.angle);
}

bool QVx3dXfmAxialRotateManipulator::Step(const PkGeLine3d& from, const PkGeLine3d& to)
{
    if (!m_dragger->SnapDrag(from, to))
        return false;
    m_state.ShowAngleValue(m_dragger->GetAngle());
    m_data.SetRotation(m_dragger->GetAngle(), Get3dXfmHotZoneAxisIndex(GetHotZone()));
    return true;
}

// --- In a plane ------------------------------------------------------------------------------------------------------

QVx3dXfmPlanarMoveManipulator::QVx3dXfmPlanarMoveManipulator(QVx3dXfmDlgState& state, QVx3dXfmMoveData& data)
    : QVx3dXfmManipulator(state, data, QVx3dXfmTriadSelection::PlaneKind, IDC_XFM_IN_PLANE, MSG_XFM_DRAG_IN_PLANE)
{
}

void QVx3dXfmPlanarMoveManipulator::Begin(const PkGeLine3d&)
{
    const auto [first, second, normal] = Get3dXfmHotZoneAxes(GetHotZone());
    m_dragger.emplace(Steps().distance, OriginOf(m_data.pendingTriadXform), OriginOf(m_data.baseTriadXform),
                      m_data.baseTriadXform * first, m_data.baseTriadXform * second);
}

bool QVx3dXfmPlanarMoveManipulator::Step(const PkGeLine3d& from, const PkGeLine3d& to)
{
    if (!m_dragger->SnapDrag(from, to))
        return false;
    const auto [u, v] = m_dragger->GetOffsets();
    const auto [first, second, normal] = Get3dXfmHotZoneAxes(GetHotZone());
    const PkGeVector3d offset = first * u + second * v;
    m_state.ShowMoveValues(offset.x, offset.y, offset.z);
    m_data.SetPlanarOffset(u, v, GetHotZone());
    return true;
}

// --- Freely ----------------------------------------------------------------------------------------------------------

QVx3dXfmFreeMoveManipulator::QVx3dXfmFreeMoveManipulator(QVx3dXfmDlgState& state, QVx3dXfmMoveData& data)
    : QVx3dXfmManipulator(state, data, QVx3dXfmTriadSelection::OriginKind, IDC_XFM_FREELY, MSG_XFM_DRAG_FREELY)
{
}

bool QVx3dXfmFreeMoveManipulator::InterestedInSelectionSet(SmartPtr<ZOxSelectionSet> selections,
                                                           const PkGePoint3d& point)
{
    return m_data.originInputMode != QVx3dXfmMoveData::TypesOrigin &&
           QVx3dXfmManipulator::InterestedInSelectionSet(selections, point);
}

void QVx3dXfmFreeMoveManipulator::Begin(const PkGeLine3d&)
{
    m_data.originInputMode = QVx3dXfmMoveData::DragsOrigin;
    m_dragger.emplace(OriginOf(m_data.pendingTriadXform), OriginOf(m_data.baseTriadXform));
}

bool QVx3dXfmFreeMoveManipulator::Step(const PkGeLine3d& from, const PkGeLine3d& to)
{
    if (!m_dragger->FreeDrag(from, to))
        return false;
    const PkGeVector3d& offset = m_dragger->GetOffset();
    m_state.ShowMoveValues(offset.x, offset.y, offset.z);
    m_data.SetFreeOffset(offset.x, offset.y, offset.z);
    return true;
}
