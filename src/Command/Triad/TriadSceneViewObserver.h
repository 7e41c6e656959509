// Observes the view in which a triad is shown.
#pragma once

#include "VO/SceneViewObserver.h"
#include "Windows/Types.h"

class VOxSceneView;

// Tells the running command when the user moves the camera.
class QVxTriadSceneViewObserver : public VOxSceneViewObserver
{
public:
    QVxTriadSceneViewObserver();
    QVxTriadSceneViewObserver(const QVxTriadSceneViewObserver&) = delete;
    QVxTriadSceneViewObserver& operator=(const QVxTriadSceneViewObserver&) = delete;
    ~QVxTriadSceneViewObserver() override;

    VOxSceneView* ObservedSceneView() const; // null when there is none any more
    void OnActiveViewChange(VOxSceneView* previous, VOxSceneView* next);

    void BeginInteractive() override;
    void EndInteractive() override;

private:
    HWND m_view = nullptr;
};
