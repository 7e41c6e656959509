// Gives every document its QVxSceneDocUI, and lets operations keep the cameras of the views as they are.
#pragma once

#include "ZOSrv/SceneDocExBuilder.h"

class QVxQOxSceneDocUIExBuilder_QV : public ZOxQOxSceneDocExBuilder
{
public:
    void CreateSceneDocExtension(ZOxSceneDoc* document) override;
    void DestroySceneDocExtension(ZOxSceneDoc* document) override;
};

// While one exists, views of documents don't reset their cameras by themselves.
class QVxSceneDocViewAutoResetCameraPreventer
{
public:
    QVxSceneDocViewAutoResetCameraPreventer();
    QVxSceneDocViewAutoResetCameraPreventer(const QVxSceneDocViewAutoResetCameraPreventer&) = delete;
    ~QVxSceneDocViewAutoResetCameraPreventer();

    static bool IsPreventSceneDocViewAutoResetCamera();

private:
    bool m_isOwner; // the outermost one
};
