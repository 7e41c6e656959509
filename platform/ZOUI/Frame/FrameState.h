// What the views of a document's window show, kept to be shown again.
#pragma once

#include "MFC/FrameWnd.h"

class ZOxSceneDoc;

// The window of one document inside the main window.
class ZOxSceneFrm : public CFrameWnd
{
    DECLARE_DYNCREATE(ZOxSceneFrm)

public:
    static ZOxSceneFrm* FromMFCFrame(CFrameWnd* frame) { return dynamic_cast<ZOxSceneFrm*>(frame); } // or null
};

class ZOxFrameState
{
public:
    ZOxFrameState(ZOxSceneDoc*, ZOxSceneFrm*) {}
    virtual ~ZOxFrameState() = default;

    virtual void ApplyState(ZOxSceneDoc* document, ZOxSceneFrm* frame) = 0;
};
