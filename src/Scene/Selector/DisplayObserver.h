// Draws transient graphics over the scene once the view has rendered it.
#pragma once

#include "VO/SceneViewObserver.h"

class JOxTransientUserObject;

class QVxDisplayObserver : public VOxSceneViewObserver
{
public:
    explicit QVxDisplayObserver(JOxTransientUserObject* object = nullptr) : m_object(object) {}

    void SetUserObject(JOxTransientUserObject* object) { m_object = object; }

    void OnRenderScene(VOxGraphicsContext& context) override;

    // --- For other modules
    void SetIsSketchObj(bool isSketchObject) { m_isSketchObject = isSketchObject; }

private:
    JOxTransientUserObject* m_object; // not owned
    bool m_isSketchObject = false;
};
