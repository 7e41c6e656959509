/*
 * Turns the activation, keys and focus changes that reach an idle selector into calls on the
 * interactor it was built for. Activation and termination run the base class first and broadcast
 * afterwards, so whoever listens hears of it when the base has done its part. The interactor is
 * held by reference and has to outlive the selector.
 */
#include "Interfaces/InertSelector.h"

#include "JAxShared/Util.h"
#include "Windows/Types.h"
#include "ZOUI/Interaction/Interactor.h"

WAxInertSelector::WAxInertSelector(WAxInteractor& interactor) : m_interactor(interactor)
{
    ResetCursor();
}

YUxEventTarget* WAxInertSelector::OnActivate()
{
    YUxEventTarget* target = QVxInertSelector::OnActivate();
    SetFlag(NoEnter); // the interactor decides what ends
    m_interactor.BroadcastInertActivation();
    return target;
}

void WAxInertSelector::OnTerminate(int64_t reason)
{
    QVxInertSelector::OnTerminate(reason);
    m_interactor.BroadcastInertDeactivation();
}

YUxTargetStatus WAxInertSelector::OnKeyDown(YUxEvent* event)
{
    const bool isShiftPressed = JAxSharedUtil::IsKeyPressed(VK_SHIFT);
    switch (event->wParam) {
    case VK_CONTROL:
        m_interactor.ReEnterState();
        break;
    case VK_RETURN:
        m_interactor.OnReturn();
        break;
    case VK_TAB:
        // Tab alone passes true, Shift+Tab false.
        m_interactor.OnTab(!isShiftPressed);
        break;
    case VK_ESCAPE:
        m_interactor.OnEscape();
        break;
    case VK_OEM_PLUS: // without Shift it is another character
        if (isShiftPressed)
            m_interactor.OnPlus();
        break;
    case VK_ADD:
    case '+': // from those who send characters
        m_interactor.OnPlus();
        break;
    }
    // The same answer for keys that were handled and keys that weren't.
    return yux::kContinue;
}

void WAxInertSelector::OnFocusChange(VOxSceneView*, VOxSceneView* next)
{
    m_interactor.ActiveSceneView(next);
}
