// How the active view shows the model, as a line of the transcript. Whoever has changed something about the view
// executes one, which takes down the view as it is now. In a replay it sets the view to what was recorded.
#pragma once

#include "ZOSrv/ChangeRequest.h"

class VOxSceneView;

class QVxViewPropReq : public ZOxNoTxnRequest
{
    DECLARE_DYNCREATE(QVxViewPropReq)

public:
    QVxViewPropReq();

    JAxResult InitFromTranscript(ZOxSceneDoc* document, const std::wstring& line) override;
    JAxResult _Execute(ZOxSceneDoc* document) override;

protected:
    void ExchangeArguments(ZOxRequestArguments& arguments) override;

private:
    void Capture(VOxSceneView& view);
    JAxResult ApplyTo(VOxSceneView& view) const;

    bool m_hasGroundReflection = false;
    uint32_t m_velorinFlag = 0;
    int32_t m_viewType = 1;
    int32_t m_cameraType = 0;
    bool m_isPerspectiveWithOrthoFace = false;
    uint32_t m_shadowType = 0;
    bool m_hasTextures = true;
    bool m_usesGpuRayTracing = false;
};
