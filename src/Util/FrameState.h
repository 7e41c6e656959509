// What the views of a document's window show: camera and style of the scene, open entries of the browser.
#pragma once

#include "Jo/Camera.h"
#include "ZOUI/Frame/FrameState.h"

#include <cstdint>
#include <vector>

class QVxFrameState : public ZOxFrameState
{
public:
    QVxFrameState(ZOxSceneDoc* document, ZOxSceneFrm* frame);
    void ApplyState(ZOxSceneDoc* document, ZOxSceneFrm* frame) override;

private:
    JOxWorldCamera m_camera{2, 2};
    int m_viewType = 0;
    std::vector<uint16_t> m_browserState;
};
