/*
 * Runs the steps in which the user places a triad: setting it down at a point, picking one of its
 * parts to change, and picking a point towards which an axis goes. The steps keep little
 * themselves; they work on the placement data, the fields beside the cursor and the triad node,
 * which they reach through m_owner. A step sets up its filter, cursor and prompt in OnActivate.
 * Those that take a point write it into the request data in OnAccept, and ShowPlacement then
 * carries it to the matrix, the fields and the triad. Keys pressed in a field go to OnFieldKey,
 * those in the view mostly to OnViewKey.
 */
#include "Command/UCS/UCSSelectorStates.h"

#include "Command/Triad/Resources.h"
#include "Command/UCS/Steps/Resources.h"
#include "Command/UCS/TriadSceneUtil.h"
#include "Command/UCS/UCSHUD.h"
#include "Command/UCS/UCSPlacementData.h"
#include "Command/UCS/UCSState.h"
#include "Command/UCS/UCSTriadSelection.h"
#include "Command/UCS/UCSUtilities.h"
#include "KU/SelectionFilter.h"
#include "Scene/Part/EdgeFilter.h"
#include "Scene/Part/VertexFilter.h"
#include "Scene/Selector/Resources.h"
#include "Scene/Sketch/SketchFilter.h"
#include "Scene/Sketch3D/Sketch3dFilter.h"
#include "Scene/Work/WorkFeatureFilter.h"
#include "VO/SceneUtil.h"
#include "VO/SceneView.h"
#include "VOData/GraphicsContext.h"
#include "Windows/Input.h"
#include "ZOSrv/EditContext.h"
#include "ZOUI/Command/TargetStateResolver.h"
#include "ZOUI/Frame/FieldsBesideView.h"

using Triad = CGUCSTriadNode;
using Reference = KYxUCSOffsetPlacement::EReference;

namespace {
// Used by the three steps that pick points, so they agree on what can be picked. The caller owns
// the new filter and hands it on to UseFilter.
std::unique_ptr<ZOxSelectionFilter> MakePointFilter()
{
    using Midpoint = QIxEdgeMidpointFilter;
    auto filter = std::make_unique<ZOxSelectionFilter>();
    filter->Add(
        MakeCounted<QIxVertexFilter>(QIxVertexFilter::SurfaceBodies | QIxVertexFilter::SurfaceBodiesAmongOthers));
    filter->Add(MakeCounted<Midpoint>(Midpoint::Line | Midpoint::OtherCurve | Midpoint::SurfaceBodies |
                                      Midpoint::BodiesAmongOthers));
    filter->Add(MakeCounted<QIxEdgeFilter>(QIxEdgeFilter::Ellipse | QIxEdgeFilter::SurfaceBodiesAmongOthers));
    filter->Add(MakeCounted<QVxWorkpointFilter>());
    filter->Add(MakeCounted<WUxPointFilter>());
    filter->Add(MakeCounted<J4xPointFilter>());
    return filter;
}

// Picks and the cursor are in the scene of the document that the user sees.
PkGePoint3d ToEditedPart(const PkGePoint3d& point)
{
    // Takes away the position that the edited part has in the root: with the part moved there by
    // 100 along x, a pick at 105, 0, 0 becomes 5, 0, 0 in the part.
    return CGUCSUtilities::IsInPlaceEditing() ? QVxTriadSceneUtil::GetXformFromEditedPartToRoot().inverse() * point
                                              : point;
}
} // namespace

// --- What the steps have in common -----------------------------------------------------------------------------------

CGUCSSelectorState::CGUCSSelectorState(QVxCGUCSState* owner) : m_owner(owner) {}

CGUCSSelectorState::~CGUCSSelectorState() = default;

void CGUCSSelectorState::UseFilter(std::unique_ptr<ZOxSelectionFilter> filter)
{
    // SetFilter gets a bare pointer, so m_ownFilter has to keep the filter alive. The new one is
    // set first because the assignment below destroys the former filter, which must be out of use
    // by then.
    SetFilter(filter.get());
    m_ownFilter = std::move(filter);
    GetEditContext()->CompleteFilter(m_ownFilter.get());
}

void CGUCSSelectorState::OnTerminate(int64_t reason)
{
    m_owner->GetDialog()->Close();
    QVxSelectorState::OnTerminate(reason);
}

void CGUCSSelectorState::ShowPlacement()
{
    // Has to come first: it makes the matrix from the request data, and the fields and the triad
    // are to show the new one.
    m_owner->GetPlacementData()->UpdatePlacement();
    m_owner->GetDialog()->RefreshValues();
    m_owner->UpdateTriadNode();
}

// Goes back to the request data as they were at the last TakeSnapshot, references included. The
// kind is worked out again from them before anything is shown.
void CGUCSSelectorState::TakeBackPlacement()
{
    m_owner->GetPlacementData()->RestoreSnapshot();
    m_owner->SetPlacementKind(m_owner->ComputePlacementKind());
    ShowPlacement();
}

// The callers return right after this without touching a member, and new ones have to do the same.
void CGUCSSelectorState::ReActivateOwner(int64_t reason)
{
    GetResolver()->ReActivate(m_owner, reason); // it may end the command, and this step with it
}

YUxTargetStatus CGUCSSelectorState::OnKeyDown(YUxEvent* event)
{
    m_heldKey = event->wParam;
    return {};
}

// Acts on the release of the key that was pressed last. With two keys down, the release of the
// first clears m_heldKey and does nothing, and that of the second then finds zero and does nothing
// either.
YUxTargetStatus CGUCSSelectorState::OnKeyUp(YUxEvent* event)
{
    // What was pressed elsewhere, such as in a field, has done its work there.
    if (std::exchange(m_heldKey, 0) != event->wParam)
        return {};
    return OnViewKey(m_owner->ClassifyKey(*event));
}

// Sorts the keys of a field: those that the owner classes as kContinue go to its FilterKey, the
// others act on release through OnFieldKey. What either of them answers is passed on to the
// caller.
bool CGUCSSelectorState::HUDPreTranslateMessage(MSG* message, ZOxHeadsUpDisplayEditField* field)
{
    YUxEvent event;
    event.message = message->message;
    event.wParam = message->wParam;
    event.lParam = message->lParam;
    const int keyClass = m_owner->ClassifyKey(event);
    if (keyClass == yux::kContinue)
        return m_owner->FilterKey(message, field);
    if (message->message == WM_KEYDOWN) {
        // Kept apart from m_heldKey, so that a key pressed in the view and released in a field
        // does nothing.
        m_heldFieldKey = message->wParam;
        return false;
    }
    return std::exchange(m_heldFieldKey, 0) == message->wParam && OnFieldKey(keyClass, field);
}

bool CGUCSSelectorState::HUDValueChanged(ZOxHeadsUpDisplayEditField* field, const CString& text)
{
    return m_owner->OnValueChanged(*field, text);
}

bool CGUCSSelectorState::HUDValueCommitted(ZOxHeadsUpDisplayEditField* field, const CString& text)
{
    return m_owner->OnValueCommitted(*field, text);
}

// --- Where the triad stands ------------------------------------------------------------------------------------------

CGUCSTriadInserterState::CGUCSTriadInserterState(QVxCGUCSState* owner) : CGUCSSelectorState(owner) {}

YUxEventTarget* CGUCSTriadInserterState::OnActivate()
{
    SetSelectionSet(MakeCounted<ZOxSelectionSet>());
    UseFilter(MakePointFilter());
    SetFlags(SelectOne);
    SetCursorShape(IDC_UCS_ORIGIN);
    SetStatusText(MSG_UCS_STEP_PLACE_TRIAD);

    m_owner->SetActiveHotZone(Triad::OriginSphere, Triad::OriginKind, Triad::EAxisType());
    YUxEventTarget* target = QVxSelectorState::OnActivate();
    CGUCSPlacementData& placement = *m_owner->GetPlacementData();
    // The snapshot has to come before ClearReferences, or a cancel would bring back the placement
    // without its references.
    placement.TakeSnapshot();
    placement.GetRequestData().ClearReferences();
    m_owner->SetPlacementKind(m_owner->ComputePlacementKind());
    placement.SetRestoreOnCancel(true);
    return target;
}

void CGUCSTriadInserterState::OnTerminate(int64_t reason)
{
    // Has to come before the flag is cleared below. With a reason other than kCancel the new
    // placement stays.
    if (reason == yux::kCancel && m_owner->GetPlacementData()->GetRestoreOnCancel())
        TakeBackPlacement(); // the triad has followed the cursor
    m_owner->SetLockedFields(0);
    m_owner->SetActiveHotZone(Triad::None, Triad::NoKind, Triad::EAxisType());
    m_owner->GetPlacementData()->SetRestoreOnCancel(false);
    CGUCSSelectorState::OnTerminate(reason);
}

// A null, this step itself or the owner gets the answer of the base class; after another finished
// state there is no next one.
ZOxState* CGUCSTriadInserterState::OnNextState(ZOxState* finished)
{
    // A click into the void accepts the place where the triad stands, with nothing picked.
    if (finished && finished != this && finished != m_owner)
        return nullptr;
    return QVxSelectorState::OnNextState(finished);
}

void CGUCSTriadInserterState::TrackCursor(YUxEvent* event)
{
    // A point in the preview wins over the bare cursor position, so the triad jumps onto it.
    const SmartPtr<VOxSelection> underCursor = VOxToSceneSelection(GetPreviewSelectionSet()->GetFirst());
    if (const auto point = CGUCSUtilities::GetPointSel(underCursor, m_owner->IsPartDocument())) {
        MoveTriadToPoint(point->point);
        return;
    }
    const VOxGraphicsContext* graphics = VOxSceneUtil::GetEventGraphicsContext(event);
    if (!graphics || !graphics->GetDrawTarget())
        return;
    // In the plane of the picture through what the camera looks at.
    const JOxDrawTarget& target = *graphics->GetDrawTarget();
    // Just the depth is taken from here; x and y come from the pixel. With the target at depth
    // 0.4, the pixel 300, 200 gives the device point 300, 200, 0.4.
    const double depth = target.WorldToDevice(graphics->GetCamera().GetTarget()).z;
    const CPoint pixel = event->Position();
    MoveTriadToPoint(target.DeviceToWorld({double(pixel.x), double(pixel.y), depth}));
}

// Those that the user hasn't settled by typing.
void CGUCSTriadInserterState::TakeFreeCoordinates(const PkGePoint3d& point)
{
    const PkGePoint3d place = ToEditedPart(point);
    const std::pair<Triad::EHotZone, double> values[] = {
        {Triad::DragX, place.x}, {Triad::DragY, place.y}, {Triad::DragZ, place.z}};
    // The locked fields are a mask of hot zones. With x locked at 10, the place 3, 4, 5 sets y to
    // 4 and z to 5 and leaves the 10.
    for (const auto& [zone, value] : values)
        if (!(m_owner->GetLockedFields() & zone))
            m_owner->GetPlacementData()->SetValue(value, zone);
}

void CGUCSTriadInserterState::MoveTriadToPoint(const PkGePoint3d& point)
{
    // While the user types, the moving cursor must not overwrite the value. OnAccept calls
    // TakeFreeCoordinates itself, so a pick still counts then.
    if (ZOxHeadsUpDisplay::GetHeadsUpDisplay()->IsTyped())
        return;
    if (!m_owner->HasTriadNode()) {
        m_owner->CreateTriadNode();
        m_owner->UpdateTriadNode();
    }
    // The values go into the request data first, since UpdatePlacement makes the matrix from them.
    // The other way round the triad would lag one move behind.
    TakeFreeCoordinates(point);
    m_owner->GetPlacementData()->UpdatePlacement();

    QVxCGUCSDialog& dialog = *m_owner->GetDialog();
    if (m_owner->GetActiveStep() == this && !dialog.IsShown())
        dialog.Show(this, QVxCGUCSDialog::Offsets);
    dialog.RefreshValues(); // at every move: whoever leaves a field takes what it shows
    m_owner->UpdateTriadNode();
}

YUxTargetStatus CGUCSTriadInserterState::OnSelect(const SmartPtr<VOxSelection>& candidate,
                                                  const SmartPtr<ZOxSelectionSet>& highlight)
{
    // A candidate without a point is not passed on to the base class, and the triad stays where it
    // is.
    const auto point = CGUCSUtilities::GetPointSel(candidate, m_owner->IsPartDocument());
    if (!point)
        return {};
    MoveTriadToPoint(point->point);
    return QVxSelectorState::OnSelect(candidate, highlight);
}

YUxTargetStatus CGUCSTriadInserterState::OnAccept(const SmartPtr<ZOxSelectionSet>& pick, YUxEvent* event)
{
    if (event && pick->IsEmpty() && !GetLastSelectionSet()->IsEmpty())
        return {}; // what lies there gives no point, but it isn't the void
    CGUCSPlacementData& placement = *m_owner->GetPlacementData();
    // A click into the void gives no point here, so the values that the last TrackCursor left
    // stand.
    if (const auto point = CGUCSUtilities::GetPointSelFromSet(pick, m_owner->IsPartDocument())) {
        // Its own origin, where it may stay, is no point from which it can be made.
        if (point->isInPart && !placement.IsReferenceUsed(point->reference) && !m_owner->GetLockedFields()) {
            // Sets the point as a reference and not as mere coordinates. That takes a point in the
            // part, one that isn't used yet, and no typed coordinate, which would contradict it.
            placement.GetRequestData().SetReference(Reference::Origin, point->reference);
            m_owner->KeepPick(pick);
            // The cursor has left its coordinates in the offsets, which are measured from the
            // picked point from now on. For a point at 10, 20, 0 they would put the triad at 20,
            // 40, 0.
            placement.ClearOffsetsAndAngles();
        } else // the place alone, and beside a typed coordinate only the others
            TakeFreeCoordinates(point->point);
    }
    ShowPlacement();
    return yux::kDone;
}

// This, OnSameSelect and OnNoSelect all track the cursor, so the triad follows whether or not what
// lies below it changes. Without an event there is no cursor position to use.
void CGUCSTriadInserterState::OnChangeSelect(const SmartPtr<ZOxSelectionSet>&, YUxEvent* event)
{
    if (event)
        TrackCursor(event);
}

bool CGUCSTriadInserterState::OnSameSelect(const SmartPtr<ZOxSelectionSet>& candidates, YUxEvent* event)
{
    if (event)
        TrackCursor(event);
    return IsDoubleClickable(candidates);
}

bool CGUCSTriadInserterState::OnNoSelect(YUxEvent* event)
{
    m_owner->EnsureDialogDisplayed();
    if (event)
        TrackCursor(event);
    return true;
}

// Passes over the key handling of CGUCSSelectorState, here and in OnKeyUp. So m_heldKey stays zero
// in this step, and a key released in the view doesn't get to OnViewKey by that way.
YUxTargetStatus CGUCSTriadInserterState::OnKeyDown(YUxEvent* event)
{
    return QVxSelectorState::OnKeyDown(event);
}

YUxTargetStatus CGUCSTriadInserterState::OnKeyUp(YUxEvent* event)
{
    return QVxSelectorState::OnKeyUp(event);
}

// Opens the fields at the first key that is meant for them, even before the cursor has put the
// triad anywhere. The answer false lets the message go on.
bool CGUCSTriadInserterState::PreTranslateMessage(const MSG& message)
{
    if (IsForFields(message) && !m_owner->GetDialog()->IsShown()) {
        m_owner->CreateTriadNode();
        m_owner->UpdateTriadNode();
        m_owner->GetDialog()->Show(this, QVxCGUCSDialog::Offsets); // which get the key next
    }
    return false;
}

// kDone commits the field and then ends the step, unless the field refuses its value. Another key
// takes the placement back and ends with kCancel, or ends with kReplaced if there is nothing to
// restore.
bool CGUCSTriadInserterState::OnFieldKey(int keyClass, ZOxHeadsUpDisplayEditField* field)
{
    if (keyClass == yux::kDone) {
        if (field && !HUDValueCommitted(field, field->GetValue()))
            return false; // the field shows that it doesn't take the value
        ReActivateOwner(yux::kDone);
    } else if (m_owner->GetPlacementData()->GetRestoreOnCancel()) {
        TakeBackPlacement();
        ReActivateOwner(yux::kCancel);
    } else
        ReActivateOwner(yux::kReplaced);
    return true;
}

bool CGUCSTriadInserterState::HUDCommitLock(ZOxHeadsUpDisplayEditField* field, bool toggles)
{
    const uint32_t zone = m_owner->GetHotZoneOfField(*field), locked = m_owner->GetLockedFields();
    // A field has the bit of its zone. With x locked, a toggling call for x frees it, and one that
    // doesn't toggle leaves it locked; the bits of y and z stay as they are.
    m_owner->SetLockedFields(toggles ? locked ^ zone : locked | zone);
    return true;
}

// --- A part of the triad ---------------------------------------------------------------------------------------------

CGUCSTriadSelectorState::CGUCSTriadSelectorState(QVxCGUCSState* owner, SmartPtr<ZOxSelectionSet> triadSegments)
    : CGUCSSelectorState(owner), m_triadSegments(std::move(triadSegments))
{
}

YUxEventTarget* CGUCSTriadSelectorState::OnActivate()
{
    SetSelectionSet(m_triadSegments);
    auto filter = std::make_unique<ZOxSelectionFilter>();
    filter->Add(MakeCounted<CGUCSTriadFilter>());
    UseFilter(std::move(filter));
    SetFlags(NoEnter | NoExternalSel);
    ShowPrompt();
    YUxEventTarget* target = QVxSelectorState::OnActivate();
    // Taken before the fields open, so it holds the state from before anything is typed in them.
    // OnFieldKey goes back to it once HUDEditCanceled has set the flag for that.
    m_owner->GetPlacementData()->TakeSnapshot();
    m_owner->GetDialog()->Show(this, QVxCGUCSDialog::OfHotZone);
    return target;
}

void CGUCSTriadSelectorState::OnTerminate(int64_t reason)
{
    m_owner->GetPlacementData()->SetRestoreOnCancel(false);
    CGUCSSelectorState::OnTerminate(reason);
}

YUxTargetStatus CGUCSTriadSelectorState::OnSelect(const SmartPtr<VOxSelection>& candidate,
                                                  const SmartPtr<ZOxSelectionSet>& highlight)
{
    // Cursor and prompt by zone. The first row serves the origin and the three axis points alike.
    // No zone stands in two rows, so a part with a single zone is highlighted once at most.
    static constexpr struct
    {
        uint32_t zones;
        UINT cursor, prompt;
    } kParts[] = {
        {Triad::OriginSphere | Triad::PointX | Triad::PointY | Triad::PointZ, IDC_UCS_ORIGIN, MSG_UCS_STEP_ORIGIN},
        {Triad::DragX, IDC_TRIAD_MOVE, MSG_UCS_STEP_MOVE_X},
        {Triad::DragY, IDC_TRIAD_MOVE, MSG_UCS_STEP_MOVE_Y},
        {Triad::DragZ, IDC_TRIAD_MOVE, MSG_UCS_STEP_MOVE_Z},
        {Triad::RotateX, IDC_TRIAD_ROTATE, MSG_UCS_STEP_ROTATE_X},
        {Triad::RotateY, IDC_TRIAD_ROTATE, MSG_UCS_STEP_ROTATE_Y},
        {Triad::RotateZ, IDC_TRIAD_ROTATE, MSG_UCS_STEP_ROTATE_Z},
        {Triad::PlaneYZ, IDC_UCS_MOVE_IN_PLANE, MSG_UCS_STEP_MOVE_YZ},
        {Triad::PlaneXZ, IDC_UCS_MOVE_IN_PLANE, MSG_UCS_STEP_MOVE_XZ},
        {Triad::PlaneXY, IDC_UCS_MOVE_IN_PLANE, MSG_UCS_STEP_MOVE_XY},
    };
    const auto part = DynamicCast<CGUCSTriadSelection>(candidate);
    if (!part)
        return {};
    // A bit has to be in the row, in the part and among the segments that the owner lets the user
    // select. A part that fails this leaves cursor and prompt alone.
    for (const auto& [zones, cursor, prompt] : kParts)
        if (zones & part->HotZone() & m_owner->GetSelectableSegments()) {
            SetCursorShape(cursor);
            SetStatusText(prompt);
            highlight->Add(candidate);
        }
    return {};
}

YUxTargetStatus CGUCSTriadSelectorState::OnAccept(const SmartPtr<ZOxSelectionSet>& pick, YUxEvent*)
{
    const auto part = pick && pick->GetCount() == 1 ? DynamicCast<CGUCSTriadSelection>(pick->GetFirst()) : nullptr;
    if (!part)
        return {};
    // From here on the zone stands for the picked item: the former hot zone is left first, and
    // then the item of this zone is looked up again in the triad for the new selection.
    const Triad::EHotZone zone = part->HotZone();
    const Triad::EKind kind = Triad::GetKind(zone);
    m_owner->ExitHotZone(false);
    const auto active = MakeCounted<CGUCSTriadSelection>(m_owner->GetTriadNodePath(), PkGePoint3d::kOrigin,
                                                         m_owner->FindTriadItem(zone));
    GetSelectionSet()->Add(active);
    // Set before the triad and the fields are made again, as both are to go by the new part.
    m_owner->SetActiveHotZone(zone, kind, Triad::GetAxis(zone));
    m_owner->CreateTriadNode();
    m_owner->UpdateTriadNode();
    // The origin and the axis points end this step, for what they need next is a point. The other
    // kinds are changed right here, so the fields are closed and opened again for the new zone.
    if (kind == Triad::OriginKind || kind == Triad::PointKind)
        return yux::kDone;
    if (kind != Triad::NoKind) {
        m_owner->GetDialog()->Close();
        m_owner->GetDialog()->Show(this, QVxCGUCSDialog::OfHotZone);
    }
    return {};
}

// Goes by the active kind, not by the part under the cursor, and so puts back what OnSelect has
// changed when the cursor leaves a part. Without an active part it asks for one to be picked.
void CGUCSTriadSelectorState::ShowPrompt()
{
    UINT cursor = IDC_PICK_CURSOR, prompt = MSG_UCS_STEP_PICK_PART;
    switch (m_owner->GetPlacementData()->GetActiveKind()) {
    case Triad::OriginKind:
        cursor = IDC_UCS_ORIGIN_ACTIVE, prompt = MSG_UCS_STEP_ORIGIN_ACTIVE;
        break;
    case Triad::AxisKind:
    case Triad::PointKind:
        cursor = IDC_TRIAD_MOVE, prompt = MSG_UCS_STEP_AXIS_ACTIVE;
        break;
    case Triad::RotationKind:
        cursor = IDC_TRIAD_ROTATE, prompt = MSG_UCS_STEP_ROTATION_ACTIVE;
        break;
    case Triad::PlaneKind:
        cursor = IDC_UCS_MOVE_IN_PLANE, prompt = MSG_UCS_STEP_PLANE_ACTIVE;
        break;
    case Triad::NoKind:
        break;
    }
    SetCursorShape(cursor);
    SetStatusText(prompt);
}

bool CGUCSTriadSelectorState::OnNoSelect(YUxEvent* event)
{
    m_owner->EnsureDialogDisplayed();
    ShowPrompt();
    return QVxSelectorState::OnNoSelect(event);
}

void CGUCSTriadSelectorState::HUDEditCanceled(ZOxHeadsUpDisplayEditField*)
{
    // OnFieldKey looks at this flag: once it is set, a cancel key there goes back to the snapshot.
    // The rest drops the part from the selection and from the active zone, and rebuilds the triad
    // without it.
    m_owner->GetPlacementData()->SetRestoreOnCancel(true);
    m_triadSegments->RemoveAll();
    m_owner->SetActiveHotZone(Triad::None, Triad::NoKind, Triad::EAxisType());
    m_owner->RebuildTriadNode();
}

YUxTargetStatus CGUCSTriadSelectorState::OnViewKey(int keyClass)
{
    if (keyClass == yux::kDone) {
        // A placement that can't be executed yet keeps the step going. Otherwise the owner comes
        // next, and nothing of this step is touched after that.
        if (!m_owner->ExecuteIfComplete())
            return {};
        m_owner->SetNextStep(m_owner, yux::kDone);
        return yux::kStopOffering; // the step may be gone
    }
    if (keyClass != yux::kCancel)
        return {};
    // Cancelling goes in two stages: with a part active the key just leaves that part, and with
    // none active it cancels the step. The test needs None to be zero.
    if (!m_owner->GetPlacementData()->GetActiveHotZone())
        return yux::kCancel;
    ReActivateOwner(yux::kReplaced);
    return yux::kStopOffering;
}

bool CGUCSTriadSelectorState::OnFieldKey(int keyClass, ZOxHeadsUpDisplayEditField* field)
{
    if (keyClass == yux::kDone) {
        if (field && !HUDValueCommitted(field, field->GetValue()))
            return false;
        GetResolver()->ReActivate(this, yux::kReplaced); // leaves the hot zone, with the value
        return true;
    }
    // Unlike kDone, a cancel doesn't activate the step again: it closes the fields and lets the
    // user pick another part.
    if (m_owner->GetPlacementData()->GetRestoreOnCancel())
        TakeBackPlacement();
    m_owner->GetDialog()->Close();
    ShowPrompt();
    return true;
}

// --- Points towards which the axes go --------------------------------------------------------------------------------

YUxEventTarget* CGUCSAssocDirPointSelectorState::OnActivate()
{
    SetSelectionSet(MakeCounted<ZOxSelectionSet>());
    UseFilter(MakePointFilter());
    SetFlags(SelectOne);
    // The arrow, the rotation and the point of an axis ask for the same point. A zone without an
    // axis leaves cursor and prompt as they were.
    switch (m_owner->GetPlacementData()->GetActiveHotZone()) {
    case Triad::DragX:
    case Triad::RotateX:
    case Triad::PointX:
        SetCursorShape(IDC_PICK_CURSOR);
        SetStatusText(MSG_UCS_STEP_PICK_POINT_X);
        break;
    case Triad::DragY:
    case Triad::RotateY:
    case Triad::PointY:
        SetCursorShape(IDC_TRIAD_ROTATE);
        SetStatusText(MSG_UCS_STEP_PICK_POINT_Y);
        break;
    case Triad::DragZ:
    case Triad::RotateZ:
    case Triad::PointZ:
        SetStatusText(MSG_UCS_STEP_PICK_POINT_Z);
        break;
    default:
        break;
    }
    m_owner->GetDialog()->Show(this, QVxCGUCSDialog::OfHotZone);
    return QVxSelectorState::OnActivate();
}

YUxTargetStatus CGUCSAssocDirPointSelectorState::OnSelect(const SmartPtr<VOxSelection>& candidate,
                                                          const SmartPtr<ZOxSelectionSet>& highlight)
{
    const auto point = CGUCSUtilities::GetPointSel(candidate, m_owner->IsPartDocument());
    if (!point)
        return yux::kLetGo;
    const CGUCSPlacementData& placement = *m_owner->GetPlacementData();
    // A reference has to lie in the part and away from the points in use, since two points at one
    // place give no direction. Such a candidate is not highlighted, while kLetGo above is for one
    // that gives no point at all.
    if (!point->isInPart || placement.IsReferenceUsed(point->reference) ||
        placement.IsReferencePointUsed(point->reference))
        return {};
    return QVxSelectorState::OnSelect(candidate, highlight);
}

YUxTargetStatus CGUCSAssocDirPointSelectorState::OnAccept(const SmartPtr<ZOxSelectionSet>& pick, YUxEvent*)
{
    const auto point = CGUCSUtilities::GetPointSelFromSet(pick, m_owner->IsPartDocument());
    if (!point) {
        GetSelectionSet()->RemoveAll(); // it would end the step
        return {};
    }
    // The active zone decides which axis the picked point directs. The matrix follows in
    // ShowPlacement, which makes it from the references.
    static constexpr std::pair<Triad::EHotZone, Reference> kReferences[] = {
        {Triad::PointX, Reference::XDirection},
        {Triad::PointY, Reference::YDirection},
        {Triad::PointZ, Reference::ZDirection},
    };
    CGUCSPlacementData& placement = *m_owner->GetPlacementData();
    for (const auto& [zone, reference] : kReferences)
        if (zone == placement.GetActiveHotZone())
            placement.GetRequestData().SetReference(reference, point->reference);
    m_owner->KeepPick(pick);
    ShowPlacement();
    return yux::kDone;
}

bool CGUCSAssocDirPointSelectorState::OnNoSelect(YUxEvent* event)
{
    m_owner->EnsureDialogDisplayed();
    return QVxSelectorState::OnNoSelect(event);
}

YUxTargetStatus CGUCSAssocDirPointSelectorState::OnViewKey(int keyClass)
{
    // A picked point is what completes this step, so kDone doesn't end it here; a cancel does.
    return keyClass == yux::kCancel ? yux::kCancel : yux::kContinue;
}

bool CGUCSAssocDirPointSelectorState::OnFieldKey(int, ZOxHeadsUpDisplayEditField*)
{
    // Whichever key it is, the fields close without a commit from here, and the step goes on
    // waiting for a point.
    m_owner->GetDialog()->Close();
    return true;
}

// Unlike the step above, this one stores no reference: OnAccept works out angles from where the
// point lies at that moment, and the point plays no part after that.
YUxEventTarget* CGUCSDirPointSelectorState::OnActivate()
{
    SetSelectionSet(MakeCounted<ZOxSelectionSet>());
    UseFilter(MakePointFilter());
    SetFlags(SelectOne);
    SetCursorShape(IDC_PICK_CURSOR);
    SetStatusText(MSG_UCS_STEP_PICK_POINT);
    m_owner->GetDialog()->Show(this, QVxCGUCSDialog::OfHotZone);
    return QVxSelectorState::OnActivate();
}

namespace {
// The angle about the axis that turns the one direction to the other, as far as both are seen along the axis. More than
// half a turn goes the other way round.
double GetTurn(const PkGeVector3d& from, const PkGeVector3d& to, const PkGeVector3d& axis)
{
    // Takes out what runs along the axis, which has to be of unit length for this. The direction
    // in from has to be square to the axis already, as it isn't projected.
    const PkGeVector3d seen = to - axis * to.dotProduct(axis);
    // A direction that runs along the axis shows no angle about it, so nothing is turned.
    if (seen.length() <= 1e-6)
        return 0;
    // The cross product gives the sign, and atan2 keeps the result within half a turn either way.
    // From 1, 0, 0 to 0, 1, 1 about z, seen is 0, 1, 0 and the result is pi / 2, a quarter turn.
    return std::atan2(from.crossProduct(seen).dotProduct(axis), from.dotProduct(seen));
}
} // namespace

YUxTargetStatus CGUCSDirPointSelectorState::OnAccept(const SmartPtr<ZOxSelectionSet>& pick, YUxEvent*)
{
    const auto point = CGUCSUtilities::GetPointSelFromSet(pick, m_owner->IsPartDocument());
    if (!point) {
        GetSelectionSet()->RemoveAll(); // it would end the step
        return {};
    }
    CGUCSPlacementData& placement = *m_owner->GetPlacementData();
    const Triad::EHotZone zone = placement.GetActiveHotZone();
    // With another zone active the pick turns nothing, and the step just ends.
    if (zone == Triad::PointX || zone == Triad::PointY || zone == Triad::PointZ) {
        const PkGePoint3d origin = PkGePoint3d::kOrigin + placement.GetPlacement().translation();
        const PkGeVector3d direction = (point->point - origin).normal();
        // Starts from unturned axes, so the three angles replace the former ones instead of adding
        // to them.
        PkGeVector3d x = PkGeVector3d::kXAxis, y = PkGeVector3d::kYAxis, z = PkGeVector3d::kZAxis;

        // Turns about z, then y, then x, each time about the axis as the turns before have left
        // it. The axis that is being aimed gets no turn about itself, which couldn't move it. For
        // PointX and the direction 0.5, 0.5, 0.707 that makes 45 degrees about z, -45 about y and
        // none about x.
        const double aboutZ = zone == Triad::PointZ ? 0 : GetTurn(zone == Triad::PointX ? x : y, direction, z);
        x.rotateBy(aboutZ, z);
        y.rotateBy(aboutZ, z);
        const double aboutY = zone == Triad::PointY ? 0 : GetTurn(zone == Triad::PointX ? x : z, direction, y);
        // x and z have to follow the turn about y, since the last turn goes about the new x and,
        // for PointZ, starts from the new z.
        x.rotateBy(aboutY, y);
        z.rotateBy(aboutY, y);
        const double aboutX = zone == Triad::PointX ? 0 : GetTurn(zone == Triad::PointY ? y : z, direction, x);
        placement.SetValue(aboutZ, Triad::RotateZ);
        placement.SetValue(aboutY, Triad::RotateY);
        placement.SetValue(aboutX, Triad::RotateX);
    }
    ShowPlacement();
    return yux::kDone;
}

YUxTargetStatus CGUCSDirPointSelectorState::OnViewKey(int keyClass)
{
    // The key class doubles as the status here, so a cancel goes straight back to the caller.
    if (keyClass != yux::kDone)
        return keyClass;
    // Executes before the owner is activated again, so an incomplete placement keeps the user in
    // this step.
    if (!m_owner->ExecuteIfComplete())
        return {};
    ReActivateOwner(yux::kDone);
    return yux::kStopOffering; // the step may be gone
}

bool CGUCSDirPointSelectorState::OnFieldKey(int keyClass, ZOxHeadsUpDisplayEditField*)
{
    if (keyClass == yux::kDone && !m_owner->ExecuteIfComplete())
        return false;
    // The key class becomes the reason, which tells the owner whether the step was finished or
    // cancelled.
    ReActivateOwner(keyClass);
    return true;
}
