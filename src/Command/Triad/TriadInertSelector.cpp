#include "Command/Triad/TriadInertSelector.h"

#include "Command/Triad/Resources.h"
#include "MFC/App.h"
#include "VO/SceneView.h"
#include "WJ/Dialog.h"

QVxTriadInertSelector::QVxTriadInertSelector(CCmdTarget* target) : m_commandTarget(target)
{
    ResetCursor();
}

void QVxTriadInertSelector::OnFocusChange(VOxSceneView*, VOxSceneView* next)
{
    m_commandTarget->OnCmdMsg(ID_TRIAD_VIEW_CHANGED, CN_RELAYED_EVENT, next, nullptr);
}

YUxTargetStatus QVxTriadInertSelector::OnKeyDown(YUxEvent* event)
{
    if (event->wParam == VK_RETURN)
        PostCommand(m_commandTarget, DIALOG_CONFIRMED);
    else if (event->wParam == VK_ESCAPE)
        PostCommand(m_commandTarget, DIALOG_CANCELLED);
    return yux::kTake;
}
