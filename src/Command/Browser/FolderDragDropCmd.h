// Lets entries be dragged inside the model browser: beside others, and into folders. It answers the events with which
// the browser asks the commands of its document (ZOUI/Resources.h).
#pragma once

#include "ZOUI/Command/DocCmd.h"

class QVxFolderDragDropCmd : public ZOxDocCmd
{
    DECLARE_DYNAMIC(QVxFolderDragDropCmd)
    DECLARE_MESSAGE_MAP()

public:
    explicit QVxFolderDragDropCmd(ZOxSceneDoc* document) : ZOxDocCmd(document, true) {}

    int OnPopulateData(void* sourceObject);
    int OnAcceptData(void* dataObject);
    int OnLeaveDrop(void* dataObject);
};
