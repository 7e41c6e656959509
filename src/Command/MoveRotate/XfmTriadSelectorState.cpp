/*
 * Lets the user pick a triad part and keeps cursor shape and status text in step with what is hit
 * or selected. Over a selectable part OnSelect shows that part's own prompt; elsewhere ShowPrompt
 * goes back to the part already selected. A click and a key typed before the first pick both end
 * in SelectTriadPart, which finishes the old preview's step, replaces the selection and builds the
 * next preview. The selection set is handed in at construction and used again at each activation,
 * whereas the filter is made anew.
 */
#include "Command/MoveRotate/XfmTriadSelectorState.h"

#include "Command/MoveRotate/Resources.h"
#include "Command/MoveRotate/XfmCmdState.h"
#include "Command/MoveRotate/XfmDlgState.h"
#include "Command/MoveRotate/XfmTriadSelection.h"
#include "JAx/Message.h"
#include "KU/SelectionFilter.h"
#include "Scene/Selector/Resources.h"
#include "ZOSrv/EditContext.h"
#include "ZOUI/Frame/FieldsBesideView.h"

using T = WAxTriadTypes;

namespace {
struct Prompt
{
    UINT cursor, message;
};

// Of a part under the cursor.
Prompt GetPrompt(T::EHotZone zone)
{
    switch (zone) {
    case T::OriginSphere:
        return {IDC_XFM_FREELY, MSG_XFM_ORIGIN};
    case T::DragX:
        return {IDC_XFM_ALONG_AXIS, MSG_XFM_X_AXIS};
    case T::DragY:
        return {IDC_XFM_ALONG_AXIS, MSG_XFM_Y_AXIS};
    case T::DragZ:
        return {IDC_XFM_ALONG_AXIS, MSG_XFM_Z_AXIS};
    case T::RotateX:
        return {IDC_XFM_ABOUT_AXIS, MSG_XFM_ABOUT_X};
    case T::RotateY:
        return {IDC_XFM_ABOUT_AXIS, MSG_XFM_ABOUT_Y};
    case T::RotateZ:
        return {IDC_XFM_ABOUT_AXIS, MSG_XFM_ABOUT_Z};
    case T::PlaneYZ:
        return {IDC_XFM_IN_PLANE, MSG_XFM_YZ_PLANE};
    case T::PlaneXZ:
        return {IDC_XFM_IN_PLANE, MSG_XFM_XZ_PLANE};
    case T::PlaneXY:
        return {IDC_XFM_IN_PLANE, MSG_XFM_XY_PLANE};
    default:
        return {IDC_PICK_CURSOR, MSG_XFM_PICK_SEGMENT};
    }
}

// While a part is selected and the cursor is elsewhere.
UINT GetDragMessage(int kind)
{
    switch (kind) {
    case QVx3dXfmTriadSelection::OriginKind:
        return MSG_XFM_DRAG_FREELY;
    case QVx3dXfmTriadSelection::AxisKind:
        return MSG_XFM_DRAG_ALONG_AXIS;
    case QVx3dXfmTriadSelection::RotationKind:
        return MSG_XFM_DRAG_ABOUT_AXIS;
    case QVx3dXfmTriadSelection::PlaneKind:
        return MSG_XFM_DRAG_IN_PLANE;
    default:
        return MSG_XFM_PICK_SEGMENT;
    }
}
} // namespace

BEGIN_MESSAGE_MAP(QVx3dXfmTriadSelectorState, QVxSelectorState)
END_MESSAGE_MAP()

QVx3dXfmTriadSelectorState::QVx3dXfmTriadSelectorState(QVx3dXfmDlgState& state, QVx3dXfmMoveData& data,
                                                       SmartPtr<ZOxSelectionSet> selections)
    : m_state(state), m_data(data), m_triadSelectionSet(std::move(selections))
{
    SetUseStatusStr(true);
}

QVx3dXfmTriadSelectorState::~QVx3dXfmTriadSelectorState()
{
    // The base class was given a bare pointer to m_ownFilter, and members are destroyed before the
    // base is. It has to let go of the filter here, while that still exists.
    SetFilter(nullptr);
}

YUxEventTarget* QVx3dXfmTriadSelectorState::OnActivate()
{
    SetSelectionSet(m_triadSelectionSet);
    m_ownFilter = std::make_unique<ZOxSelectionFilter>();
    m_ownFilter->Add(MakeCounted<QVx3dXfmTriadFilter>());
    SetFilter(m_ownFilter.get());
    // The edit context gets the filter when the triad filter is already in it and the state
    // already uses it.
    GetEditContext()->CompleteFilter(m_ownFilter.get());
    SetFlags(NoEnter | NoExternalSel);
    ShowPrompt();
    return QVxSelectorState::OnActivate();
}

void QVx3dXfmTriadSelectorState::SetPrompt(UINT cursor, UINT message)
{
    SetCursorShape(cursor);
    SetStatusStr(JAxUtil::LoadJAxMessage(message)); // that the value fields show too
}

YUxTargetStatus QVx3dXfmTriadSelectorState::OnSelect(const SmartPtr<VOxSelection>& candidate,
                                                     const SmartPtr<ZOxSelectionSet>& highlight)
{
    const auto part = DynamicCast<QVx3dXfmTriadSelection>(candidate);
    // Zones are bits, so one test against the mask of selectable segments is enough. A part that
    // fails it is left out of the highlight, and the prompt stays as it was.
    if (!part || !(part->HotZone() & m_state.GetCmdState().GetSelectableTriadSegments()))
        return {};
    const Prompt prompt = GetPrompt(part->HotZone());
    SetPrompt(prompt.cursor, prompt.message);
    highlight->Add(candidate);
    return {};
}

bool QVx3dXfmTriadSelectorState::OnNoSelect(YUxEvent* event)
{
    ShowPrompt();
    return QVxSelectorState::OnNoSelect(event);
}

void QVx3dXfmTriadSelectorState::ShowPrompt()
{
    const int kind = m_state.GetSelectedHotZoneKind();
    // An origin whose coordinates are typed has a prompt of its own, which the dialog state shows.
    // The other cases combine two sources: the cursor follows the exact zone, the message its
    // kind. With DragY selected that is IDC_XFM_ALONG_AXIS and MSG_XFM_DRAG_ALONG_AXIS; with
    // nothing selected both lookups reach their defaults and ask for a segment.
    if (kind == QVx3dXfmTriadSelection::OriginKind && m_data.originInputMode == QVx3dXfmMoveData::TypesOrigin)
        m_state.ShowTypedOriginPrompt();
    else
        SetPrompt(GetPrompt(m_state.GetSelectedHotZone()).cursor, GetDragMessage(kind));
}

// The next part takes the place of the one before, whose step is accepted. Its selection lies on the main triad: the
// preview, which may have been hit, goes.
void QVx3dXfmTriadSelectorState::SelectTriadPart(T::EHotZone zone)
{
    // Comes before the set changes, so that the step is finished while its own part is still the
    // selected one.
    if (m_state.HasPreviewTriad())
        m_state.FinishDragStep(false);
    m_triadSelectionSet->SetSelections(ZOxSelectionSet::List{MakeCounted<QVx3dXfmTriadSelection>(
        m_state.GetMainTriadPath(), PkGePoint3d::kOrigin, m_state.FindMainTriadItem(zone))});

    // From here on the set holds the new part. The command state hears of the change first, then
    // the preview is created before it is updated, and prompt and toolbar come last.
    m_state.GetCmdState().OnTriadSegmentSelectionChangeEvent();
    m_state.CreatePreviewTriad();
    m_state.UpdatePreviewTriad();
    ShowPrompt();
    m_state.RefreshMiniToolbar();
}

YUxTargetStatus QVx3dXfmTriadSelectorState::OnAccept(const SmartPtr<ZOxSelectionSet>& pick, YUxEvent*)
{
    // A pick of several items, or of something other than a triad part, leaves the current part
    // selected.
    if (const auto part = pick->GetCount() == 1 ? DynamicCast<QVx3dXfmTriadSelection>(pick->GetFirst()) : nullptr)
        SelectTriadPart(part->HotZone());
    return {};
}

// Who types before he has picked a part means the whole triad: its fields open, and get the key next.
bool QVx3dXfmTriadSelectorState::PreTranslateMessage(const MSG& message)
{
    // The single & binds tighter than &&, so the last term tests whether the origin is among the
    // selectable segments. Once a part is picked, keys no longer change the selection here. The
    // result is false in either case, so the message isn't used up and travels on.
    const bool isPicked = m_state.GetSelectedHotZone();
    if (!isPicked && IsForFields(message) && m_state.GetCmdState().GetSelectableTriadSegments() & T::OriginSphere)
        SelectTriadPart(T::OriginSphere);
    return false;
}
