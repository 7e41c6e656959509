// Observes the view in which a triad is shown.
#pragma once

#include "Jo/Camera.h"
#include "MFC/Idle.h"
#include "VO/SceneViewObserver.h"
#include "Windows/Types.h"

class QVxTriadModifierNotifier;
class VOxSceneView;
class WAxInteractor;

// Tells the interactor when the user moves the camera; without one, the running command. Whatever moves the camera, the
// toolbar follows as soon as it stands still: that of the interactor, or else of whom the notifier tells.
class QVxTriadSceneViewObserver : public VOxSceneViewObserver, private JAxIdle
{
public:
    explicit QVxTriadSceneViewObserver(WAxInteractor* interactor = nullptr,
                                       QVxTriadModifierNotifier* notifier = nullptr);
    QVxTriadSceneViewObserver(const QVxTriadSceneViewObserver&) = delete;
    QVxTriadSceneViewObserver& operator=(const QVxTriadSceneViewObserver&) = delete;
    ~QVxTriadSceneViewObserver() override;

    VOxSceneView* ObservedSceneView() const; // null when there is none any more
    void OnActiveViewChange(VOxSceneView* previous, VOxSceneView* next);

    void BeginInteractive() override;
    void EndInteractive() override;

private:
    bool OnIdle(int count) override;

    WAxInteractor* m_interactor;
    QVxTriadModifierNotifier* m_notifier;
    HWND m_view = nullptr;
    JOxWorldCamera m_camera; // for which the toolbar has its place
};
