#include "Command/Select/SelectCmdEditSelectorState.h"

#include "Command/Select/SketchShowCoincidentDotToolTip.h"
#include "Scene/Selector/Resources.h"
#include "VO/Manipulator.h"

QVxSelectCmdEditSelectorState::QVxSelectCmdEditSelectorState() = default;

QVxSelectCmdEditSelectorState::QVxSelectCmdEditSelectorState(SmartPtr<ZOxSelectionSet> selectionSet,
                                                             ZOxSelectionFilter* filter, uint32_t flags,
                                                             std::shared_ptr<ZOxSelectAdjustor> adjustor,
                                                             QVxSelectSorter* sorter)
    : QVxSelectorState(std::move(selectionSet), filter, flags, std::move(adjustor), sorter)
{
}

QVxSelectCmdEditSelectorState::~QVxSelectCmdEditSelectorState() = default;

void QVxSelectCmdEditSelectorState::SetSketchCoiDotToolTip(std::unique_ptr<QVxSketchShowCoincidentDotToolTip> toolTip)
{
    if (m_dotToolTip)
        m_dotToolTip->OnNoSelect();
    m_dotToolTip = std::move(toolTip);
}

void QVxSelectCmdEditSelectorState::OnTerminate(int64_t reason)
{
    if (m_dotToolTip)
        m_dotToolTip->OnNoSelect();
    QVxSelectorState::OnTerminate(reason);
}

void QVxSelectCmdEditSelectorState::ShowPrompt(UINT cursorId, UINT messageId)
{
    SetCursorShape(cursorId);
    SetStatusText(messageId ? messageId : MSG_SELECT_OBJECTS); // what the user can do here at any time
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
    if (m_dotToolTip)
        m_dotToolTip->OnSelect(candidate);
    return {};
}

YUxTargetStatus QVxSelectCmdEditSelectorState::OnAccept(const SmartPtr<ZOxSelectionSet>& pick, YUxEvent* event)
{
    if (m_dotToolTip && event && event->wParam == MK_LBUTTON)
        m_dotToolTip->OnAccept(pick);
    return QVxSelectorState::OnAccept(pick, event);
}

void QVxSelectCmdEditSelectorState::OnChangeSelect(const SmartPtr<ZOxSelectionSet>& highlight, YUxEvent*)
{
    if (highlight->IsEmpty())
        ShowPrompt(IDC_SELECT_CURSOR, 0);
    if (m_dotToolTip)
        m_dotToolTip->OnChangeSelect(highlight);
}

bool QVxSelectCmdEditSelectorState::OnNoSelect(YUxEvent* event)
{
    ShowPrompt(0, 0);
    if (m_dotToolTip)
        m_dotToolTip->OnNoSelect();
    QVxSelectorState::OnNoSelect(event);
    return false;
}
