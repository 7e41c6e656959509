// Keeps the texture manipulator of the adjust appearance command over what is picked while the user moves the camera.
#pragma once

#include "VO/SceneViewObserver.h"
#include "Windows/Types.h"

class VOxSceneView;
class WAxAdjustAppearanceInteractor;

class QVxTextureManipulatorSceneViewObserver : public VOxSceneViewObserver
{
public:
    explicit QVxTextureManipulatorSceneViewObserver(WAxAdjustAppearanceInteractor* interactor); // of the active view
    ~QVxTextureManipulatorSceneViewObserver() override;

    VOxSceneView* ObservedSceneView() const; // null when there is none any more
    void OnActiveViewChange(VOxSceneView* previous, VOxSceneView* next);

    void OnPostRenderScene(VOxGraphicsContext& context) override;
    void EndInteractive() override;

private:
    WAxAdjustAppearanceInteractor* m_interactor;
    HWND m_view = nullptr;
};
