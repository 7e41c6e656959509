// Moves entries of the browser that the user drags: which ones, where to, and with what request.
#pragma once

#include "QE/Entry.h"
#include "ZOSrv/ProcessChangeRequestInfo.h"
#include "ky/Browser/BrowserOrder.h"

#include <memory>

class QVxFolderReorderHandler
{
public:
    // What can be dragged: steps of the history and components, while the user edits what they belong to.
    bool AdmitsDocument(const ZOxSceneDoc* document) const;
    bool AdmitsPaths(const std::vector<QExAbsPath>& paths) const;
    bool Admits(const ZOxSceneDoc* document, const std::vector<QExAbsPath>& paths) const;

    // Beside the target, or inside that folder.
    bool CanDrop(const std::vector<QExAbsPath>& paths, const QExAbsPath& target, KYxBrowserPlace::ESide side) const;
    ZOxProcessChangeRequestInfo MakeRequest(ZOxSceneDoc* document, const std::vector<QExAbsPath>& paths,
                                            const QExAbsPath& target, KYxBrowserPlace::ESide side) const;
};

class QVxReorderUtil
{
public:
    // Null when the entries stay where they are.
    static std::unique_ptr<QVxFolderReorderHandler> GetReorderHandler(const ZOxSceneDoc* document,
                                                                      const std::vector<QExAbsPath>& paths);
};
