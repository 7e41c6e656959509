// Starts a presentation of the model. What it is to show waits for its module as a private event.
#pragma once

#include "ZOUI/Command/DocCmd.h"

class ZOxCtxMenuExtender;

class QVxCreatePresentationViewCmd : public ZOxDocCmd
{
    DECLARE_DYNAMIC(QVxCreatePresentationViewCmd)
    DECLARE_MESSAGE_MAP()

public:
    explicit QVxCreatePresentationViewCmd(ZOxSceneDoc* document) : ZOxDocCmd(document, true) {}

    void OnActivate() override;

private:
    void OnUpdateCommand(CCmdUI* ui);
    int OnExtendContextMenu(ZOxCtxMenuExtender* extender);
    ZOxSceneDoc* OpenPresentationDoc() const; // null when the user has chosen no template
};
