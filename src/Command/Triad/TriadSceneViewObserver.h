// Observes the view in which a triad is shown.
#pragma once

#include "VO/SceneViewObserver.h"
#include "Windows/Types.h"

class VOxSceneView;
class WAxInteractor;

// Tells the interactor when the user moves the camera; without one, the running command.
class QVxTriadSceneViewObserver : public VOxSceneViewObserver
{
public:
    explicit QVxTriadSceneViewObserver(WAxInteractor* interactor = nullptr);
    QVxTriadSceneViewObserver(const QVxTriadSceneViewObserver&) = delete;
    QVxTriadSceneViewObserver& operator=(const QVxTriadSceneViewObserver&) = delete;
    ~QVxTriadSceneViewObserver() override;

    VOxSceneView* ObservedSceneView() const; // null when there is none any more
    void OnActiveViewChange(VOxSceneView* previous, VOxSceneView* next);

    void BeginInteractive() override;
    void EndInteractive() override;

private:
    WAxInteractor* m_interactor;
    HWND m_view = nullptr;
};
