// Serves other modules with the browser view of a document. It belongs to whoever makes it for the document.
#pragma once

#include "ZOUI/Browser/BrowserViewUtil.h"

class QVxQOxBrowserViewUtil : public QOxBrowserViewUtil, public TQuInterface
{
public:
    explicit QVxQOxBrowserViewUtil(TQuDatabase& database) : TQuInterface(database, JAxGuidForQOxBrowserViewUtil) {}

    bool UpdateEditScopeButtons(ZOxSceneDoc* document) override;
    void ExpandModelStateBrowserEntry(ZOxSceneDoc* from, ZOxSceneDoc* to, bool keepsChildStates) override;
    void ExpandPluvoBrowserEntry(ZOxSceneDoc* document) override;
    bool IsPluvoBrowserEntryExpanded(ZOxSceneDoc* document) override;
};
