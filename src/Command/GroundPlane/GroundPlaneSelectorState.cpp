#include "Command/GroundPlane/GroundPlaneSelectorState.h"

#include "Command/GroundPlane/GroundPlaneDlgState.h"

YUxEventTarget* QVxGroundPlaneSelectorState::OnActivate()
{
    SetSelectionSet(m_owner.GetSelectionSet());
    SetFilter(m_owner.GetSelectionFilter());
    SetFlags(AllowNone | NoExternalSel);
    return QVxSelectorState::OnActivate();
}

YUxTargetStatus QVxGroundPlaneSelectorState::OnSelect(const SmartPtr<VOxSelection>& candidate,
                                                      const SmartPtr<ZOxSelectionSet>& highlight)
{
    if (const auto triad = DynamicCast<CGUCSTriadSelection>(candidate))
        triad->SetManipulator(std::make_unique<QVxGroundPlaneTriadMover>(m_owner, triad.get()));
    else if (const auto boundary = DynamicCast<QVxGroundPlaneSelection>(candidate))
        boundary->SetManipulator(std::make_unique<QVxGroundPlaneStretcher>(m_owner, boundary.get()));
    else
        return {};
    highlight->Add(candidate);
    ShowPrompt(candidate.get());
    return {};
}

// A press picks one part, which a drag then moves.
YUxTargetStatus QVxGroundPlaneSelectorState::OnAccept(const SmartPtr<ZOxSelectionSet>& pick, YUxEvent*)
{
    const SmartPtr<ZOxSelection> part = pick->GetFirst();
    if (!part) {
        GetSelectionSet()->RemoveAll();
        return {};
    }
    GetSelectionSet()->SetSelections(ZOxSelectionSet::List{part});
    if (const auto triad = DynamicCast<CGUCSTriadSelection>(part))
        return triad->HotZone() == CGUCSTriadNode::OriginSphere ? yux::kDone : yux::kContinue;
    m_owner.SetModified();
    return {};
}

void QVxGroundPlaneSelectorState::OnChangeSelect(const SmartPtr<ZOxSelectionSet>& highlight, YUxEvent*)
{
    if (highlight->IsEmpty())
        ShowPrompt(nullptr);
}

bool QVxGroundPlaneSelectorState::OnNoSelect(YUxEvent* event)
{
    const bool isPressed = event && event->wParam & MK_LBUTTON; // a drag may be about to begin
    if (!isPressed)
        GetSelectionSet()->RemoveAll();
    ShowPrompt(nullptr);
    return QVxSelectorState::OnNoSelect(event);
}

void QVxGroundPlaneSelectorState::ShowPrompt(const VOxSelection* part)
{
    constexpr UINT kArrow = 32512;
    VOxManipulator* manipulator = part ? part->GetManipulator() : nullptr;
    SetCursorShape(manipulator ? manipulator->GetPromptCursor() : kArrow);
    SetStatusText(manipulator ? manipulator->GetPromptText().id : 0);
}

// --- The origin ------------------------------------------------------------------------------------------------------

YUxTargetStatus QVxGroundPlaneTriadMoveState::OnAccept(const SmartPtr<ZOxSelectionSet>& pick, YUxEvent* event)
{
    if (QVxGroundPlaneSelectorState::OnAccept(pick, event) == yux::kDone)
        return {}; // the origin again
    SetFinished();
    return yux::kDone;
}

bool QVxGroundPlaneTriadMoveState::OnNoSelect(YUxEvent* event)
{
    ShowPrompt(nullptr);
    return QVxSelectorState::OnNoSelect(event);
}
