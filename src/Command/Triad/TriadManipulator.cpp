#include "Command/Triad/TriadManipulator.h"

#include "Command/Triad/Resources.h"
#include "Command/Triad/TriadDisplayFlags.h"
#include "Command/Triad/TriadDisplayList.h"
#include "Command/Triad/TriadSceneViewObserver.h"
#include "Command/Triad/TriadSelection.h"
#include "Control/Common/HUDTooltip.h"
#include "JAx/Message.h"
#include "KU/SelectionSet.h"
#include "VO/GraphicsContext.h"
#include "VO/SceneUtil.h"
#include "VOData/DataUtil.h"
#include "Vy-Qoj/Geometry.h"
#include "ZOSrv/ChangeRequest.h"
#include "ZOSrv/DocUtil.h"
#include "ZOSrv/MVZInfo.h"
#include "ZOSrv/SceneDoc.h"
#include "ZOUI/SceneDocUI.h"
#include "ZOUI/StatusBar.h"
#include "ZOUI/Util.h"

#include <cmath>
#include <numbers>

namespace {
constexpr double kHalfTurn = std::numbers::pi;
constexpr double kDefaultAngle = kHalfTurn / 36;

// The axes along which a plane is dragged.
std::pair<int, int> GetPlaneAxes(WAxTriadTypes::EAxisType normal)
{
    return {normal % 3, (normal + 1) % 3};
}
} // namespace

QVxTriadManipulatorBase::QVxTriadManipulatorBase(UINT prompt, UINT cursor, uint32_t usage)
    : VOxManipulator(VOxSelection::Point, nullptr), m_prompt(prompt), m_cursor(cursor), m_usage(usage)
{
    ExtendedManipulator(this);
}

QVxTriadManipulatorBase::~QVxTriadManipulatorBase() = default;

PkGeVector3d QVxTriadManipulatorBase::Start::GetAxis(int number) const
{
    PkGePoint3d origin;
    PkGeVector3d axes[3];
    applied.getCoordSystem(origin, axes[0], axes[1], axes[2]);
    return axes[number];
}

double QVxTriadManipulatorBase::GetLengthIncrement() const
{
    return Triad().GetDistanceIncrement() / std::abs(Triad().DragScaleFactorForDistance());
}

double QVxTriadManipulatorBase::GetAngleIncrement() const
{
    const double increment = Triad().GetAngleIncrement() / std::abs(Triad().DragScaleFactorForAngle());
    return increment > 0 ? increment : kDefaultAngle;
}

SmartPtr<VOxSelection> QVxTriadManipulatorBase::GetSelection() const
{
    return m_selection;
}

bool QVxTriadManipulatorBase::InterestedInSelectionSet(SmartPtr<ZOxSelectionSet> selections, const PkGePoint3d&)
{
    if (!selections || selections->GetCount() != 1)
        return false;
    const auto selection = DynamicCast<QVxTriadSelection>(selections->GetFirst());
    QVxTriadNode* node = selection ? selection->GetNode() : nullptr;
    if (!node || !Takes(selection->HotZone(), *node->TriadModifierImpl()))
        return false;
    m_selection = selection;
    m_triad = node->TriadModifierImpl();
    m_zone = selection->HotZone();
    return true;
}

bool QVxTriadManipulatorBase::StartDrag(VOxGraphicsContext* context, const PkGeLine3d& ray)
{
    m_triad->SetHotZone(m_zone.hotZone);
    if (!m_triad->NotifyPreDragStart()) {
        Forget();
        return false;
    }
    m_triad->SetActiveManipulator(this);
    const PkGeMatrix3d toScene = m_selection->NetXform() * m_selection->GetNode()->Matrix().inverse();
    m_toTriad = toScene.inverse();
    m_triad->BeginDrag();

    Start start{context, ray, m_triad->GetAppliedXformOfTriad(), m_triad->GetPendingXformOfTriad()};
    start.ray.transformBy(m_toTriad);
    Begin(start);
    m_copy = std::make_unique<QVxTriadDLViewObserver>(*m_triad, toScene);
    m_isDragging = true;
    m_selection->RestoreStatusText();
    m_triad->NotifyDragStart();
    return true;
}

bool QVxTriadManipulatorBase::Drag(VOxGraphicsContext*, const PkGeLine3d& from, const PkGeLine3d& to)
{
    if (!m_isDragging)
        return false;
    PkGeLine3d before = from, now = to;
    before.transformBy(m_toTriad);
    now.transformBy(m_toTriad);
    if (Step(before, now))
        OnPendingXformChanged();
    return true;
}

void QVxTriadManipulatorBase::OnPendingXformChanged()
{
    if (m_copy)
        m_copy->Update();
}

void QVxTriadManipulatorBase::StopShowing()
{
    m_copy.reset();
    m_isDragging = false;
    Finish();
    m_triad->UpdateTriadGraphics();
    m_triad->SetActiveManipulator(nullptr);
}

void QVxTriadManipulatorBase::Forget()
{
    m_selection = nullptr;
    m_triad = nullptr;
}

bool QVxTriadManipulatorBase::EndDrag(VOxGraphicsContext*)
{
    if (!m_isDragging)
        return false;
    const bool isAccepted = m_triad->NotifyPreDragEnd();
    isAccepted ? m_triad->EndDrag() : m_triad->CancelDrag();
    StopShowing();
    WAxMVZInfo::Set(m_usage);
    QVxTriadModifierImpl& triad = *m_triad;
    Forget();
    if (isAccepted)
        triad.NotifyDragEnd(false, true, true);
    return true;
}

bool QVxTriadManipulatorBase::CancelDrag(VOxGraphicsContext*)
{
    if (!m_isDragging)
        return true;
    m_triad->CancelDrag();
    StopShowing();
    QVxTriadModifierImpl& triad = *m_triad;
    Forget();
    triad.NotifyDragBack();
    return true;
}

uint32_t QVxTriadManipulatorBase::GetPromptCursor()
{
    return m_triad && m_triad->GetTriadDisplayFlags() & QVxTriadDisplayFlag::Grips ? m_cursor : 0;
}

bool QVxTriadManipulatorBase::OnClick(VOxGraphicsContext*, const PkGeLine3d&, bool*)
{
    const SmartPtr<QVxTriadSelection> selection = m_selection;
    const WAxTriadZone zone = m_zone;
    Forget();
    if (selection)
        selection->ApplyTickValue();
    // The command may take the triad away when it hears of the new value.
    if (const QVxTriadNode* node = selection ? selection->GetNode() : nullptr)
        node->TriadModifierImpl()->NotifyClick(zone);
    return selection != nullptr;
}

// Explains the hot zone beside the cursor, unless the prompt does.
bool QVxTriadManipulatorBase::OnHover()
{
    m_triad->NotifyHover();
    if (m_isDragging)
        return false;
    const SmartPtr<QVxTriadSelection> selection = m_selection;
    Forget();
    const QVxTriadNode* node = selection ? selection->GetNode() : nullptr;
    ZOxStatusBar* statusBar = ZOxUtil::GetStatusBar();
    if (!node || !statusBar || statusBar->IsHUDStatusLocked() || selection->HasSavedStatusText())
        return false;
    const T::EHotZone tick = selection->TickKind();
    std::wstring text = node->TriadModifierImpl()->GetTooltip(tick ? tick : selection->HotZone().hotZone);
    if (text.empty())
        text = JAxUtil::LoadJAxMessage(m_prompt);
    const std::wstring before = statusBar->GetPaneText(0);
    if (text == before)
        return false;
    QVxHUDTooltip::Get()->DisplayTooltip(text);
    statusBar->LockHUDStatus(true);
    selection->SaveStatusText(before);
    return true;
}

// --- Along an axis ---------------------------------------------------------------------------------------------------

QVxTriadAxialMoveManipulator::QVxTriadAxialMoveManipulator()
    : QVxTriadManipulatorBase(MSG_TRIAD_ALONG_AXIS, IDC_TRIAD_MOVE, WAxMVZInfo::DraggedAway)
{
}

bool QVxTriadAxialMoveManipulator::Takes(const WAxTriadZone& zone, const QVxTriadModifierImpl&) const
{
    return zone.action == T::AxialDrag;
}

void QVxTriadAxialMoveManipulator::Begin(const Start& start)
{
    m_dragger.emplace(GetLengthIncrement(), start.GetAxis(Zone().axis - T::XAxis), start.ray,
                      start.pending * start.applied.inverse(), start.GetPendingOrigin());
}

bool QVxTriadAxialMoveManipulator::Step(const PkGeLine3d& from, const PkGeLine3d& to)
{
    if (!m_dragger->SnapDrag(from, to))
        return false;
    const double offset = m_dragger->GetSignedOffset();
    const std::wstring text = Triad().DistanceToString(offset);
    Triad().SetAxialEquation(text);
    const double factor = Triad().DragScaleFactorForDistance();
    if (!Triad().NotifyPreRestrictedDrag(text))
        return true;
    Triad().NotifyDrag(text);
    // The command may have turned the sense of the distance.
    if (factor != Triad().DragScaleFactorForDistance())
        Triad().SetAxialEquation(Triad().DistanceToString(offset));
    return true;
}

// --- About an axis ---------------------------------------------------------------------------------------------------

QVxTriadAxialRotateManipulator::QVxTriadAxialRotateManipulator()
    : QVxTriadManipulatorBase(MSG_TRIAD_ABOUT_AXIS, IDC_TRIAD_ROTATE, WAxMVZInfo::DraggedAround)
{
}

bool QVxTriadAxialRotateManipulator::Takes(const WAxTriadZone& zone, const QVxTriadModifierImpl&) const
{
    return zone.action == T::AxialRotate;
}

void QVxTriadAxialRotateManipulator::Begin(const Start& start)
{
    m_dragger.emplace(GetAngleIncrement(), start.GetAxis(Zone().axis - T::XAxis), start.GetAppliedOrigin(),
                      Triad().GetValue(Zone().hotZone));
}

bool QVxTriadAxialRotateManipulator::Step(const PkGeLine3d& from, const PkGeLine3d& to)
{
    if (!m_dragger->SnapDrag(from, to))
        return false;
    double angle = m_dragger->GetAngle();
    if (angle < -kHalfTurn)
        angle += 2 * kHalfTurn;
    else if (angle > kHalfTurn)
        angle -= 2 * kHalfTurn;
    const std::wstring text = Triad().AngleToString(angle);
    Triad().SetRotateEquation(text);
    Triad().NotifyDrag(text);
    return true;
}

// --- In a plane ------------------------------------------------------------------------------------------------------

QVxTriadPlanarMoveManipulator::QVxTriadPlanarMoveManipulator()
    : QVxTriadManipulatorBase(MSG_TRIAD_IN_PLANE, IDC_TRIAD_MOVE, WAxMVZInfo::DraggedFreely)
{
}

bool QVxTriadPlanarMoveManipulator::Takes(const WAxTriadZone& zone, const QVxTriadModifierImpl&) const
{
    return zone.action == T::PlanarDrag;
}

void QVxTriadPlanarMoveManipulator::Begin(const Start& start)
{
    const auto [first, second] = GetPlaneAxes(Zone().axis);
    m_dragger.emplace(GetLengthIncrement(), start.GetPendingOrigin(), start.GetAppliedOrigin(), start.GetAxis(first),
                      start.GetAxis(second));
}

bool QVxTriadPlanarMoveManipulator::Step(const PkGeLine3d& from, const PkGeLine3d& to)
{
    if (!m_dragger->SnapDrag(from, to))
        return false;
    const std::wstring first = Triad().DistanceToString(m_dragger->GetOffsets().x);
    const std::wstring second = Triad().DistanceToString(m_dragger->GetOffsets().y);
    Triad().SetPlanarEquations(first, second);
    Triad().NotifyDrag(first, second);
    return true;
}

// --- Freely ----------------------------------------------------------------------------------------------------------

QVxTriadFreeMoveManipulator::QVxTriadFreeMoveManipulator()
    : QVxTriadManipulatorBase(MSG_TRIAD_FREELY, IDC_TRIAD_MOVE, WAxMVZInfo::DraggedFreely)
{
}

bool QVxTriadFreeMoveManipulator::Takes(const WAxTriadZone& zone, const QVxTriadModifierImpl& triad) const
{
    return zone.hotZone == T::OriginSphere && triad.GetFreeMoveType() != T::FreeMoveFixed;
}

void QVxTriadFreeMoveManipulator::Begin(const Start& start)
{
    constexpr double kLeastIncrement = 0.005;
    Triad().SetFreeMoveType(T::FreeMoving);
    m_increment = Triad().GetDistanceIncrement() != 0 ? Triad().GetDistanceIncrement() : kLeastIncrement;
    m_dragger.emplace(start.GetPendingOrigin(), start.GetAppliedOrigin());
}

bool QVxTriadFreeMoveManipulator::Step(const PkGeLine3d& from, const PkGeLine3d& to)
{
    if (!m_dragger->FreeDrag(from, to))
        return false;
    PkGePoint3d origin;
    PkGeVector3d axes[3];
    Triad().GetPendingXformOfTriad().getCoordSystem(origin, axes[0], axes[1], axes[2]);
    std::wstring texts[3];
    for (int axis = 0; axis < 3; ++axis) {
        const double offset = m_dragger->GetOffset().dotProduct(axes[axis].normal());
        texts[axis] = Triad().DistanceToString(std::floor(offset / m_increment + 1e-9) * m_increment);
    }
    Triad().SetFreeMoveEquations(texts[0], texts[1], texts[2], true);
    Triad().NotifyDrag(texts[0], texts[1], texts[2]);
    return true;
}

void QVxTriadFreeMoveManipulator::Finish()
{
    Triad().SetFreeMoveType(T::FreeMoveIdle);
}

// --- About the start -------------------------------------------------------------------------------------------------

QVxTriadSphereRotateManipulator::QVxTriadSphereRotateManipulator()
    : QVxTriadManipulatorBase(MSG_TRIAD_ABOUT_START, 0, WAxMVZInfo::DraggedAround)
{
}

bool QVxTriadSphereRotateManipulator::Takes(const WAxTriadZone& zone, const QVxTriadModifierImpl&) const
{
    return zone.action == T::SphereRotate;
}

void QVxTriadSphereRotateManipulator::Begin(const Start&)
{
    PkGePoint3d origin;
    PkGeVector3d x, y, z;
    Triad().GetOriginalXfromOfTriad().getCoordSystem(origin, x, y, z);
    m_dragger.emplace(GetAngleIncrement(), z, origin, Triad().GetRotateSphereValue());
}

bool QVxTriadSphereRotateManipulator::Step(const PkGeLine3d& from, const PkGeLine3d& to)
{
    if (!m_dragger->SnapDrag(from, to))
        return false;
    Triad().SetSphereRotateFlag(m_dragger->SignFlipped());
    double angle = m_dragger->GetAngle();
    if (Triad().GetSphereRotateFlag())
        angle -= 2 * kHalfTurn;
    if (angle < -Triad().GetAngleScope())
        angle += 2 * kHalfTurn;
    else if (angle > Triad().GetAngleScope())
        angle -= 2 * kHalfTurn;
    if (Triad().SnapToFullForRotateSphere() && std::abs(angle) <= vyx::get_resabs())
        angle = 2 * kHalfTurn / Triad().DragScaleFactorForAngle();
    const std::wstring text = Triad().AngleToString(angle);
    Triad().SetRotateEquation(text);
    Triad().NotifyDrag(text);
    return true;
}

// --- The drag sphere -------------------------------------------------------------------------------------------------

QVxTriadSphereDragManipulator::QVxTriadSphereDragManipulator()
    : QVxTriadManipulatorBase(MSG_TRIAD_IN_PLANE, 0, WAxMVZInfo::DraggedFreely)
{
}

bool QVxTriadSphereDragManipulator::Takes(const WAxTriadZone& zone, const QVxTriadModifierImpl& triad) const
{
    return zone.hotZone == T::DragSphere && triad.GetFreeMoveType() != T::FreeMoveIdle;
}

void QVxTriadSphereDragManipulator::Begin(const Start& start)
{
    const double increment = 10 * start.context->GetModelTolerance() / std::abs(Triad().DragScaleFactorForDistance());
    m_inPlane.emplace(increment, start.GetPendingOrigin(), start.GetAppliedOrigin(), start.GetAxis(0),
                      start.GetAxis(1));
    m_alongAxis.emplace(increment, start.GetAxis(0), start.ray, start.pending * start.applied.inverse());
}

bool QVxTriadSphereDragManipulator::Step(const PkGeLine3d& from, const PkGeLine3d& to)
{
    const auto text = [&](double length) { return Triad().DistanceToString(length); };
    if (Triad().GetFreeMoveType() == T::FreeMoveInPlane && m_inPlane->SnapDrag(from, to))
        Triad().SetFreeMoveEquations(text(m_inPlane->GetOffsets().x), text(m_inPlane->GetOffsets().y),
                                     Triad().GetDragZEquation(), true);
    else if (Triad().GetFreeMoveType() == T::FreeMoveAlongAxis && m_alongAxis->SnapDrag(from, to))
        Triad().SetFreeMoveEquations(text(m_alongAxis->GetSignedOffset()), Triad().GetDragYEquation(),
                                     Triad().GetDragZEquation(), true);
    else
        return false;
    Triad().NotifyDrag(Triad().GetDragXEquation(), Triad().GetDragYEquation(), Triad().GetDragZEquation());
    return true;
}

// --- The radius ------------------------------------------------------------------------------------------------------

QVxTriadRadiusDragManipulator::QVxTriadRadiusDragManipulator()
    : QVxTriadManipulatorBase(MSG_TRIAD_ALONG_AXIS, 0, WAxMVZInfo::DraggedFreely)
{
}

bool QVxTriadRadiusDragManipulator::Takes(const WAxTriadZone& zone, const QVxTriadModifierImpl&) const
{
    return zone.hotZone == T::eDragRadius;
}

void QVxTriadRadiusDragManipulator::Begin(const Start& start)
{
    m_dragger.emplace(GetLengthIncrement(), Triad().GetDragRadiusValue(), start.GetAppliedOrigin(), start.GetAxis(0),
                      start.GetAxis(1));
}

bool QVxTriadRadiusDragManipulator::Step(const PkGeLine3d& from, const PkGeLine3d& to)
{
    if (!m_dragger->SnapDrag(from, to))
        return false;
    const std::wstring text = Triad().DistanceToString(m_dragger->GetRadialDistance());
    Triad().SetRadiusEquation(text);
    Triad().NotifyDrag(text);
    return true;
}

// --- Factors ---------------------------------------------------------------------------------------------------------

QVxTriadScaleManipulator::QVxTriadScaleManipulator(UINT prompt) : QVxTriadManipulatorBase(prompt, IDC_TRIAD_SCALE, 0) {}

void QVxTriadScaleManipulator::Begin(const Start& start)
{
    // From nothing no factor leads anywhere.
    m_startFactor = Triad().GetValue(Zone().hotZone);
    if (std::abs(m_startFactor) < vyx::get_resabs())
        m_startFactor = 1;
    m_dragger = MakeDragger(start);
}

bool QVxTriadScaleManipulator::Step(const PkGeLine3d& from, const PkGeLine3d& to)
{
    if (!m_dragger->SnapDrag(from, to))
        return false;
    const std::wstring text = QVxTriadModifierImpl::UnitlessToString(m_startFactor * m_dragger->GetScaleRatio());
    Triad().SetScaleEquation(text);
    Triad().NotifyDrag(text);
    return true;
}

QVxTriadAxialScaleManipulator::QVxTriadAxialScaleManipulator() : QVxTriadScaleManipulator(MSG_TRIAD_SCALE_AXIS)
{
    m_action = T::AxialScale;
}

std::unique_ptr<QVxScaleDragger> QVxTriadAxialScaleManipulator::MakeDragger(const Start& start) const
{
    return std::make_unique<QVxAxialScaleDragger>(start.GetAxis(Zone().axis - T::XAxis), start.ray,
                                                  start.GetPendingOrigin());
}

QVxTriadPlanarScaleManipulator::QVxTriadPlanarScaleManipulator() : QVxTriadScaleManipulator(MSG_TRIAD_SCALE_PLANE)
{
    m_action = T::PlanarScale;
}

std::unique_ptr<QVxScaleDragger> QVxTriadPlanarScaleManipulator::MakeDragger(const Start& start) const
{
    const auto [first, second] = GetPlaneAxes(Zone().axis);
    return std::make_unique<QVxPlanarScaleDragger>(start.ray, start.GetAppliedOrigin(), start.GetAxis(first),
                                                   start.GetAxis(second));
}

QVxTriadGlobalScaleManipulator::QVxTriadGlobalScaleManipulator() : QVxTriadScaleManipulator(MSG_TRIAD_SCALE_ALL)
{
    m_action = T::UniformScale;
}

// Over the length of an arrow the size doubles.
std::unique_ptr<QVxScaleDragger> QVxTriadGlobalScaleManipulator::MakeDragger(const Start& start) const
{
    const double length = start.context->GetModelTolerance() * GetTriadScreenExtent();
    return std::make_unique<QVxGlobalScaleDragger>(start.ray, start.GetAxis(0), length);
}
