// The reticle in the middle of the view while the user can turn it. Its zones tell what a press will do.
#pragma once

#include "Jo/Camera.h"
#include "MFC/Rect.h"
#include "VO/SceneViewObserver.h"

class JOxDrawTarget;

// Lines over the scene, in coordinates of their own: the origin is the middle of the view, and its shorter side goes
// from -1 to 1.
class QVxReticle
{
public:
    virtual ~QVxReticle() = default;

    virtual void Draw(JOxDrawTarget& target);
    virtual void DrawGeometry(JOxDrawTarget& target) = 0;

protected:
    void SetCamera(JOxDrawTarget& target);

private:
    JOxWorldCamera m_camera{2, 2};
};

class QVxRotateReticle : public QVxReticle
{
public:
    void DrawGeometry(JOxDrawTarget& target) override;

    UINT CursorShape(CPoint pixel, JOxDrawTarget& target); // the cursor stands for the zone
};

class QVxRotateObserver : public VOxSceneViewObserver
{
public:
    void OnPostRenderScene(VOxGraphicsContext& context) override;

    QVxRotateReticle& GetReticle() { return m_reticle; }

private:
    QVxRotateReticle m_reticle;
};
