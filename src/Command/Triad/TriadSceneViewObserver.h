// Observers of the views in which a triad is shown.
#pragma once

#include "VO/SceneViewObserver.h"
#include "Windows/Types.h"
#include "pkge232/Geometry3d.h"
#include "tqu/Owned.h"

class QVxTriadModifierImpl;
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

// The copy that follows the mouse during a drag, in the active view.
class QVxTriadDLViewObserver : public VOxDLViewObserver
{
public:
    // The matrix leads from the coordinates of the triad's transforms to those of the scene.
    QVxTriadDLViewObserver(QVxTriadModifierImpl& triad, const PkGeMatrix3d& toScene);
    QVxTriadDLViewObserver(const QVxTriadDLViewObserver&) = delete;
    QVxTriadDLViewObserver& operator=(const QVxTriadDLViewObserver&) = delete;
    ~QVxTriadDLViewObserver() override;

    void Update(); // shows the triad as it is now

private:
    QVxTriadModifierImpl& m_triad;
    TQuOwned<VOxDisplayList> m_list;
    PkGeMatrix3d m_toScene;
    HWND m_view = nullptr;
};
