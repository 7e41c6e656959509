// Brings a document from the cloud drive, with all files that it needs, up to date. Whoever derives from it knows which
// selections stand for such a document.
#pragma once

#include "ZOUI/Command/DocCmd.h"

class QVxLinkCloudFileCheckForUpdatesCmd : public ZOxDocCmd
{
    DECLARE_DYNAMIC(QVxLinkCloudFileCheckForUpdatesCmd)
    DECLARE_MESSAGE_MAP()

public:
    explicit QVxLinkCloudFileCheckForUpdatesCmd(ZOxSceneDoc* document) : ZOxDocCmd(document, true) {}

    virtual bool CanBeEnabled(const SmartPtr<ZOxSelectionSet>& /*selected*/) { return false; }
    virtual void CheckForUpdates(const SmartPtr<ZOxSelectionSet>& selected);
    virtual ZOxSceneDoc* GetRefdCloudFileDoc(const SmartPtr<ZOxSelectionSet>& selected); // null: there is none

    void OnCheckForUpdates();
    int OnExtendContextMenu(void* extender);
};
