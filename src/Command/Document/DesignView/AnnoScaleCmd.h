// Gives the active design view a scale for its annotations, from its menu in the model browser.
#pragma once

#include "ZOSrv/Representation.h"
#include "ZOUI/Command/DocCmd.h"

class ZOxCtxMenuExtender;

class QVxDesignViewAnnoScaleCmd : public ZOxDocCmd
{
    DECLARE_MESSAGE_MAP()

public:
    explicit QVxDesignViewAnnoScaleCmd(ZOxSceneDoc* document) : ZOxDocCmd(document, true) {}

    void OnActivate() override;

private:
    void OnScale(UINT id);
    void OnUpdateCommand(CCmdUI* ui);
    int OnExtendContextMenu(ZOxCtxMenuExtender* extender);

    UINT m_id = 0; // with which the user started it
};
