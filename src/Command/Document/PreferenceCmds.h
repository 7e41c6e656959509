// Commands that switch a preference of the application's windows, and show it as a tick; and the button of the shadows.
#pragma once

#include "ZOUI/Command/DocCmd.h"

// The browser opens the folder of a document's representations by itself.
class QVxBrowserAutoExpandRepresentationsCmd : public ZOxDocCmd
{
    DECLARE_DYNAMIC(QVxBrowserAutoExpandRepresentationsCmd)
    DECLARE_MESSAGE_MAP()

public:
    explicit QVxBrowserAutoExpandRepresentationsCmd(ZOxSceneDoc* document) : ZOxDocCmd(document, false) {}

    void OnActivate() override;

private:
    void OnUpdateCommand(CCmdUI* ui);
};

class QVxHideBlueDotsCmd : public ZOxDocCmd
{
    DECLARE_DYNAMIC(QVxHideBlueDotsCmd)
    DECLARE_MESSAGE_MAP()

public:
    explicit QVxHideBlueDotsCmd(ZOxSceneDoc* document) : ZOxDocCmd(document, false) {}

    void OnActivate() override;

private:
    void OnUpdateCommand(CCmdUI* ui);
};

// Available while the active view casts shadows. What it does is up to who derives from it, with an id for it.
class ShadowSettingCmd : public ZOxDocCmd
{
    DECLARE_DYNAMIC(ShadowSettingCmd)

public:
    explicit ShadowSettingCmd(ZOxSceneDoc* document) : ZOxDocCmd(document, true) {}

    // --- For other modules
    void OnUpdateCommand(CCmdUI* ui);
};
