#include "ZOSrv/DocManager.h"

#include "ZOSrv/App.h"
#include "ZOSrv/SceneDoc.h"
#include "ZOUI/Util.h"

ZOxSceneDoc* ZOxDocManager::FindDocument(const std::wstring& path) const
{
    if (const ZOxApp* app = ZOxUtil::GetApp())
        for (const auto& document : app->GetDocuments())
            if (!path.empty() && document->GetPathName() == path)
                return document.get();
    return nullptr;
}

ZOxSceneDoc* ZOxDocManager::OpenDocument(const std::wstring& path) const
{
    ZOxApp* app = ZOxUtil::GetApp();
    return app ? app->OpenDocumentFile(path) : nullptr;
}
