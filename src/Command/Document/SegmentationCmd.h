// The entry of context menus for the segments of a document. The module that has them names the entry and does the
// work; the command itself only ends what runs.
#pragma once

#include "ZOUI/Command/DocCmd.h"
#include "ZOUI/Command/EventTarget.h"
#include "ZOUI/Command/TargetResolver.h"

class QVxSegmentationTarget : public ZOxEventTarget
{
    DECLARE_MESSAGE_MAP()
};

class QVxSegmentationCmd : public ZOxDocCmd
{
    DECLARE_DYNAMIC(QVxSegmentationCmd)
    DECLARE_MESSAGE_MAP()

public:
    explicit QVxSegmentationCmd(ZOxSceneDoc* document) : ZOxDocCmd(document, false) {}

    void OnActivate() override;
    YUxTargetResolver* GetResolver() override { return &m_resolver; }

    void OnUpdateCommand(CCmdUI* ui);
    int OnExtendContextMenu(void* extender);

private:
    QVxSegmentationTarget m_target;
    ZOxTargetResolver m_resolver{&m_target};
};
