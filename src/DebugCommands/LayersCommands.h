// The commands that open the editors of layers and of object defaults by themselves.
#pragma once

#include "ZOUI/Command/DocCmd.h"

class QVxDebugLayersCommand : public ZOxDocCmd
{
    DECLARE_MESSAGE_MAP()

public:
    explicit QVxDebugLayersCommand(ZOxSceneDoc* document) : ZOxDocCmd(document, true) {}

    void OnActivate() override;
};

class QVxObjectDefaultsCmd : public ZOxDocCmd
{
    DECLARE_MESSAGE_MAP()

public:
    explicit QVxObjectDefaultsCmd(ZOxSceneDoc* document) : ZOxDocCmd(document, true) {}

    void OnActivate() override;
};
