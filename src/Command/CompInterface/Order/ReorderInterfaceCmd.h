// Lets the user drag an interface before or behind another one in the model browser.
#pragma once

#include "ZOUI/Command/DocCmd.h"

class ZOxDataObject;
class ZOxSourceObject;

class QVxReorderInterfaceCmd : public ZOxDocCmd
{
    DECLARE_MESSAGE_MAP()

public:
    explicit QVxReorderInterfaceCmd(ZOxSceneDoc* document) : ZOxDocCmd(document, true) {}

    int OnPopulateData(ZOxSourceObject* source);
    int OnAcceptData(ZOxDataObject* data);
};
