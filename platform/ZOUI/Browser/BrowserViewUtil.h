// What modules may ask of the browser view of a document.
#pragma once

#include "tqu/Interface.h"

class ZOxSceneDoc;

class QOxBrowserViewUtil : public QOxInterface
{
public:
    // Shows at the model states which of them a change applies to. False when the browser doesn't show any.
    virtual bool UpdateEditScopeButtons(ZOxSceneDoc* document) = 0;

    virtual void ExpandModelStateBrowserEntry(ZOxSceneDoc* from, ZOxSceneDoc* to, bool keepsChildStates) = 0;
    virtual void ExpandPluvoBrowserEntry(ZOxSceneDoc* document) = 0;
    virtual bool IsPluvoBrowserEntryExpanded(ZOxSceneDoc* document) = 0;
};
constexpr JAxGUID JAxGuidForQOxBrowserViewUtil = JAxGUID::FromName("QOxBrowserViewUtil");
