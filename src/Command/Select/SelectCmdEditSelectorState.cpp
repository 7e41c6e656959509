#include "Command/Select/SelectCmdEditSelectorState.h"

#include "Scene/Selector/Resources.h"
#include "VO/Manipulator.h"

void QVxSelectCmdEditSelectorState::ShowPrompt(UINT cursorId, UINT messageId)
{
    SetCursorShape(cursorId);
    SetStatusText(messageId);
}

YUxTargetStatus QVxSelectCmdEditSelectorState::OnSelect(const SmartPtr<VOxSelection>& candidate,
                                                        const SmartPtr<ZOxSelectionSet>& highlight)
{
    QVxSelectorState::OnSelect(candidate, highlight);
    if (IsFlagOn(CheckingSelectOther))
        return {}; // nothing else is pointed at
    if (VOxManipulator* manipulator = candidate ? candidate->GetManipulator() : nullptr)
        ShowPrompt(manipulator->GetPromptCursor(), manipulator->GetPromptText().id);
    else
        ShowPrompt(IDC_SELECT_CURSOR, 0);
    return {};
}

void QVxSelectCmdEditSelectorState::OnChangeSelect(const SmartPtr<ZOxSelectionSet>& highlight, YUxEvent*)
{
    if (highlight->IsEmpty())
        ShowPrompt(IDC_SELECT_CURSOR, 0);
}

bool QVxSelectCmdEditSelectorState::OnNoSelect(YUxEvent* event)
{
    ShowPrompt(0, 0);
    QVxSelectorState::OnNoSelect(event);
    return false;
}
