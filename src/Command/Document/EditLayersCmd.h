// Opens the styles editor on the layers.
#pragma once

#include "ZOUI/Command/DocCmd.h"

class QVxEditLayersCmd : public ZOxDocCmd
{
    DECLARE_DYNAMIC(QVxEditLayersCmd)
    DECLARE_MESSAGE_MAP()

public:
    explicit QVxEditLayersCmd(ZOxSceneDoc* document) : ZOxDocCmd(document, true) {}

    void OnActivate() override;
};
