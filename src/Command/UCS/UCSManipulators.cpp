/*
 * Turns mouse drags on a part of the triad into changes of the placement that the owner's
 * placement data hold. The code relies on an order: InterestedInSelectionSet keeps the picked
 * part, ReplaceTriad puts a preview in place of the triad, Begin makes the dragger that Step uses,
 * and RestoreTriad commits. The base class does what the three kinds of drag share, and the
 * derived ones supply a distance, an angle or offsets. Until the commit a step changes the drag
 * transform alone.
 */
#include "Command/UCS/UCSManipulators.h"

#include "Command/Triad/Resources.h"
#include "Command/UCS/UCSPlacementData.h"
#include "Command/UCS/UCSState.h"
#include "Command/UCS/UCSTriadDisplayList.h"
#include "KU/SelectionSet.h"
#include "Scene/Edit/SnapSteps.h"
#include "Scene/Edit/TransientPreview.h"
#include "Windows/Input.h"
#include "ZOSrv/DocUtil.h"
#include "ZOSrv/Preferences/Preferences.h"
#include "ZOSrv/Util.h"

using Node = CGUCSTriadNode;

CGUCSManipulator::CGUCSManipulator(QVxCGUCSState& owner, Node::EKind kind, UINT cursor, UINT prompt)
    : QVxTriadDragManipulator(cursor, prompt), m_owner(owner), m_kind(kind)
{
}

CGUCSPlacementData& CGUCSManipulator::GetPlacementData() const
{
    return *m_owner.GetPlacementData();
}

// Answers from the committed placement, so the direction stays the same through a drag. An axis
// that is neither X nor Y gives z, so the answer has a meaning just for parts that have an axis.
PkGeVector3d CGUCSManipulator::GetDirection() const
{
    PkGePoint3d origin;
    PkGeVector3d x, y, z;
    GetPlacementData().GetPlacement().getCoordSystem(origin, x, y, z);
    const Node::EAxisType axis = Node::GetAxis(m_zone);
    return axis == WAxTriadTypes::XAxis ? x : axis == WAxTriadTypes::YAxis ? y : z;
}

bool CGUCSManipulator::InterestedInSelectionSet(SmartPtr<ZOxSelectionSet> selections, const PkGePoint3d&)
{
    if (!selections || selections->GetCount() != 1 || !m_owner.CanManipulate(selections))
        return false;
    const auto selection = DynamicCast<CGUCSTriadSelection>(selections->GetFirst());
    if (!selection || Node::GetKind(selection->HotZone()) != m_kind)
        return false;
    m_selection = selection;
    return true;
}

std::unique_ptr<QVx3dXfmTransientPreview> CGUCSManipulator::ReplaceTriad(const PkGeMatrix3d& toScene)
{
    m_zone = m_selection->HotZone();
    CGUCSPlacementData& data = GetPlacementData();
    m_owner.SetActiveHotZone(m_zone, m_kind, Node::GetAxis(m_zone));
    // Without this a move after a turn would still count as a turn, and CommitDrag would rewrite
    // the angles as well. The reset after it makes a drag that ends without a step commit the
    // placement as it was.
    data.ClearDragValues();
    data.ResetDragTransform();
    m_owner.RemoveTriadNode();

    auto preview = std::make_unique<QVx3dXfmTransientPreview>(toScene);
    BuildUCSTriadDisplayList(*preview->GetDisplayList(), {.isPreview = true, .zone = m_zone});
    preview->Show();
    preview->SetTransform(data.GetDragTransform());
    return preview;
}

const PkGeMatrix3d& CGUCSManipulator::GetPlacement() const
{
    return GetPlacementData().GetDragTransform();
}

void CGUCSManipulator::RestoreTriad()
{
    // Commits first, so that the new placement is there when the triad is made again.
    GetPlacementData().CommitDrag();
    m_owner.CreateTriadNode();
    m_owner.UpdateTriadNode();
    if (KAxUtil::GetPreferences()->GetPartPreferences()->GetKeepDragPending())
        m_owner.GetDialog()->RefreshValues();
    else
        m_owner.ExitHotZone(true);
}

// --- Along an axis ---------------------------------------------------------------------------------------------------

CGUCSAxialMoveManipulator::CGUCSAxialMoveManipulator(QVxCGUCSState& owner)
    : CGUCSManipulator(owner, Node::AxisKind, IDC_TRIAD_MOVE, MSG_TRIAD_ALONG_AXIS)
{
}

void CGUCSAxialMoveManipulator::Begin(const PkGeLine3d&)
{
    const PkGePoint3d origin = PkGePoint3d::kOrigin + GetPlacementData().GetPlacement().translation();
    m_dragger.emplace(GetSnapSteps(KAxDocUtil::GetActiveDocument()).distance, GetDirection(), origin, PkGeMatrix3d());
}

bool CGUCSAxialMoveManipulator::Step(const PkGeLine3d& from, const PkGeLine3d& to)
{
    if (!m_dragger->SnapDrag(from, to))
        return false;
    const double way = m_dragger->GetSignedOffset();
    m_owner.ShowDragOffsets(m_zone == Node::DragX ? way : 0, m_zone == Node::DragY ? way : 0,
                            m_zone == Node::DragZ ? way : 0);
    // SetDragDistance starts from the committed placement, so it takes the whole way since Begin,
    // not the way since the last step.
    GetPlacementData().SetDragDistance(way);
    return true;
}

// --- About an axis ---------------------------------------------------------------------------------------------------

CGUCSAxialRotateManipulator::CGUCSAxialRotateManipulator(QVxCGUCSState& owner)
    : CGUCSManipulator(owner, Node::RotationKind, IDC_TRIAD_ROTATE, MSG_TRIAD_ABOUT_AXIS)
{
}

void CGUCSAxialRotateManipulator::Begin(const PkGeLine3d&)
{
    const PkGePoint3d center = PkGePoint3d::kOrigin + GetPlacementData().GetPlacement().translation();
    m_dragger.emplace(GetSnapSteps(KAxDocUtil::GetActiveDocument()).angle, GetDirection(), center, 0);
}

bool CGUCSAxialRotateManipulator::Step(const PkGeLine3d& from, const PkGeLine3d& to)
{
    if (!m_dragger->SnapDrag(from, to))
        return false;
    const double angle = m_dragger->GetAngle();
    m_owner.ShowDragAngle(angle);
    // SetDragAngle negates its argument once more: an angle of 30 goes in as -30 and turns the
    // triad by 30.
    GetPlacementData().SetDragAngle(-angle); // which turns backwards
    return true;
}

// --- Freely ----------------------------------------------------------------------------------------------------------

CGUCSFreeMoveManipulator::CGUCSFreeMoveManipulator(QVxCGUCSState& owner)
    : CGUCSManipulator(owner, Node::OriginKind, IDC_TRIAD_MOVE, MSG_TRIAD_FREELY)
{
}

void CGUCSFreeMoveManipulator::Begin(const PkGeLine3d&)
{
    const PkGePoint3d origin = PkGePoint3d::kOrigin + GetPlacementData().GetPlacement().translation();
    m_dragger.emplace(origin, origin);
}

bool CGUCSFreeMoveManipulator::Step(const PkGeLine3d& from, const PkGeLine3d& to)
{
    constexpr uint32_t kShowingInterval = 200; // milliseconds
    if (!m_dragger->FreeDrag(from, to))
        return false;
    const PkGeVector3d& offset = m_dragger->GetOffset();
    // Unsigned subtraction gives the right interval even when the tick count wraps around to zero.
    // The display may skip a step, but the placement below is set at each successful one.
    if (GetTickCount() - m_lastShown > kShowingInterval) {
        m_lastShown = GetTickCount();
        PkGePoint3d origin;
        PkGeVector3d x, y, z;
        GetPlacementData().GetDragTransform().getCoordSystem(origin, x, y, z);
        // The display takes the way along the triad's own axes, while SetDragOffsets takes it in
        // the coordinates of the component. With the triad turned by 90 degrees about z, an offset
        // of 0, 5, 0 shows as 5 along x.
        m_owner.ShowDragOffsets(offset.dotProduct(x), offset.dotProduct(y), offset.dotProduct(z));
    }
    GetPlacementData().SetDragOffsets(offset.x, offset.y, offset.z);
    return true;
}
