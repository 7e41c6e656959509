// Shows a scene in a dialog.
#pragma once

#include "MFC/Static.h"
#include "VO/SceneViewer.h"

class QVxSceneCtl : public CStatic
{
    DECLARE_DYNCREATE(QVxSceneCtl)
    DECLARE_MESSAGE_MAP()

public:
    void Initialize(); // once the window exists; nothing below works before

    void SetSceneRoot(const TQuRef<VOxGroupNode>& root);
    void SetCamera(JOxWorldCamera camera);
    void AddLight(const JOxLight& light) { m_viewer->AddLight(light); }
    void ClearLights();

    void DrawItem(DRAWITEMSTRUCT* draw) override;
    void OnSize(UINT type, int width, int height);

private:
    void FitToWindow();

    // The viewer refers to the others.
    VOxSceneViewOptions m_options;
    VOxStdSceneRenderObserver m_observer;
    std::unique_ptr<VOxSceneViewer> m_viewer;
    CSize m_lastSize;
};
