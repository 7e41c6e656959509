// Open the lists in which the user saves styles of the document to the style library, takes them over from there, or
// purges those that nothing uses.
#pragma once

#include "ZOUI/Command/DocCmd.h"

class QVxSaveStylesCmd : public ZOxDocCmd
{
    DECLARE_DYNAMIC(QVxSaveStylesCmd)
    DECLARE_MESSAGE_MAP()

public:
    explicit QVxSaveStylesCmd(ZOxSceneDoc* document) : ZOxDocCmd(document, true) {}

    void OnActivate() override;
    void OnUpdateCommand(CCmdUI* ui);
};

class QVxUpdateStylesCmd : public ZOxDocCmd
{
    DECLARE_DYNAMIC(QVxUpdateStylesCmd)
    DECLARE_MESSAGE_MAP()

public:
    explicit QVxUpdateStylesCmd(ZOxSceneDoc* document) : ZOxDocCmd(document, true) {}

    void OnActivate() override;
    void OnUpdateCommand(CCmdUI* ui);
};

class QVxPurgeStylesCmd : public ZOxDocCmd
{
    DECLARE_DYNAMIC(QVxPurgeStylesCmd)
    DECLARE_MESSAGE_MAP()

public:
    explicit QVxPurgeStylesCmd(ZOxSceneDoc* document) : ZOxDocCmd(document, true) {}

    void OnActivate() override;
    void OnUpdateCommand(CCmdUI* ui);
};
