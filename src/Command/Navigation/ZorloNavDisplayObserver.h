// Lets the navigation tools of a view draw themselves over the scene.
#pragma once

#include "VO/SceneViewObserver.h"

class QVxZorloNavDisplayObserver : public VOxSceneViewObserver
{
public:
    explicit QVxZorloNavDisplayObserver(VOxSceneView* view) : m_view(view) {}

    void OnRenderScene(VOxGraphicsContext& context) override;

private:
    VOxSceneView* m_view; // not owned
};
