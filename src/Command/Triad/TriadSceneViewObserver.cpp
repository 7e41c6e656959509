/*
 * Follows the camera of one view at a time for the sake of a toolbar. OnActiveViewChange moves the
 * registration from view to view, and the constructor and destructor use it too, so adding and
 * removing stay paired. Movements by the user arrive as begin and end calls; other changes are
 * found in idle time by comparing the camera with a kept copy.
 */
#include "Command/Triad/TriadSceneViewObserver.h"

#include "Command/Triad/Resources.h"
#include "Command/Triad/TriadModifierNotifier.h"
#include "Command/View/Resources.h"
#include "VO/SceneUtil.h"
#include "VO/SceneView.h"
#include "ZOSrv/DocUtil.h"
#include "ZOSrv/SceneDoc.h"
#include "ZOUI/Command/Command.h"
#include "ZOUI/Command/SceneDocUI.h"
#include "ZOUI/Interaction/Interactor.h"

namespace {
VOxSceneView* ViewOf(HWND window)
{
    // The handle is looked up anew each time: a window that is gone gives null, where a kept
    // pointer would dangle.
    return dynamic_cast<VOxSceneView*>(CWnd::FromHandlePermanent(window));
}

void TellCommand(UINT id)
{
    ZOxSceneDoc* document = KAxDocUtil::GetActiveDocument();
    if (ZOxCommand* command = document ? document->UI()->GetActiveCommand() : nullptr)
        command->OnCmdMsg(id, CN_RELAYED_EVENT, nullptr, nullptr);
}
} // namespace

QVxTriadSceneViewObserver::QVxTriadSceneViewObserver(WAxInteractor* interactor, QVxTriadModifierNotifier* notifier)
    : m_interactor(interactor), m_notifier(notifier)
{
    OnActiveViewChange(nullptr, VOxSceneUtil::GetActiveView());
}

QVxTriadSceneViewObserver::~QVxTriadSceneViewObserver()
{
    OnActiveViewChange(ObservedSceneView(), nullptr);
}

VOxSceneView* QVxTriadSceneViewObserver::ObservedSceneView() const
{
    return ViewOf(m_view);
}

void QVxTriadSceneViewObserver::OnActiveViewChange(VOxSceneView* previous, VOxSceneView* next)
{
    if (previous)
        previous->RemoveSceneObserver(this);
    if (next) {
        next->AddSceneObserver(this);
        // Taking the camera now keeps the next idle call from mistaking the change of view for a
        // movement.
        m_camera = *next->GetGraphicsContext()->GetCamera();
    }
    m_view = next ? next->GetSafeHwnd() : nullptr;
}

void QVxTriadSceneViewObserver::BeginInteractive()
{
    if (!m_interactor)
        TellCommand(ID_VIEW_BEGIN_INTERACTIVE);
}

void QVxTriadSceneViewObserver::EndInteractive()
{
    if (m_interactor)
        m_interactor->UpdateMTBPosition(); // the toolbar stays beside what it is for
    else
        TellCommand(ID_VIEW_END_INTERACTIVE);
}

bool QVxTriadSceneViewObserver::OnIdle(int)
{
    VOxSceneView* view = ObservedSceneView();
    VOxGraphicsContext* context = view ? view->GetGraphicsContext() : nullptr;
    // While the view is interactive the old copy stays untouched, so the difference is still
    // noticed once the movement has ended.
    if (!context || context->GetFlags() & VOxGraphicsContext::Interactive || m_camera == *context->GetCamera())
        return false;
    // The copy is renewed before anyone is told, so one movement is reported once.
    m_camera = *context->GetCamera();
    if (m_interactor)
        m_interactor->UpdateMTBPosition();
    else if (m_notifier)
        m_notifier->OnCameraChanged();
    return false;
}
