// Shows the toolbar with typed coordinates again, after the user has closed it.
#pragma once

#include "ZOUI/Command/DocCmd.h"

class QVxPreciseInputCmd : public ZOxDocStateCmd
{
    DECLARE_MESSAGE_MAP()

public:
    explicit QVxPreciseInputCmd(ZOxSceneDoc* document) : ZOxDocStateCmd(document, false) {}

private:
    void OnShowPreciseInputBar();
    void OnUpdateShowPreciseInputBar(CCmdUI* ui);
};
