/*
 * Watches one scene view for the interactor, and tells it when a scene of its document was
 * rendered or a view command has ended. OnActiveViewChange moves the watch between views; the
 * constructor and destructor use it to start and stop.
 */
#include "Command/Material/TextureManipulatorObserver.h"

#include "Command/Material/AdjustAppearanceInteractor.h"
#include "VO/SceneUtil.h"
#include "VO/SceneView.h"
#include "ZOSrv/DocUtil.h"

QVxTextureManipulatorSceneViewObserver::QVxTextureManipulatorSceneViewObserver(
    WAxAdjustAppearanceInteractor* interactor)
    : m_interactor(interactor)
{
    OnActiveViewChange(nullptr, VOxSceneUtil::GetActiveView());
}

QVxTextureManipulatorSceneViewObserver::~QVxTextureManipulatorSceneViewObserver()
{
    OnActiveViewChange(ObservedSceneView(), nullptr);
}

VOxSceneView* QVxTextureManipulatorSceneViewObserver::ObservedSceneView() const
{
    // The view is found by its window handle, so one that is already destroyed gives null and
    // isn't touched by the destructor.
    return dynamic_cast<VOxSceneView*>(CWnd::FromHandlePermanent(m_view));
}

void QVxTextureManipulatorSceneViewObserver::OnActiveViewChange(VOxSceneView* previous, VOxSceneView* next)
{
    if (previous)
        previous->RemoveSceneObserver(this);
    if (next)
        next->AddSceneObserver(this);
    m_view = next ? next->GetSafeHwnd() : nullptr;
}

void QVxTextureManipulatorSceneViewObserver::OnPostRenderScene(VOxGraphicsContext&)
{
    if (m_interactor->EditingSceneDoc() == KAxDocUtil::GetActiveEditingDocument())
        m_interactor->ViewChanged();
}

void QVxTextureManipulatorSceneViewObserver::EndInteractive()
{
    m_interactor->ViewCommandTerminated();
}
