/*
 * Appends the names of a document's material or appearance styles to a list, through one manager
 * that the whole program shares.
 */
#include "ZOUI/MaterialUIMgr.h"

#include "KU/StylesManager.h"
#include "ZOSrv/SceneDoc.h"

ZOxMaterialUIMgr& ZOxMaterialUIMgr::Get()
{
    static ZOxMaterialUIMgr manager;
    return manager;
}

void ZOxMaterialUIMgr::GetSelectedTavrineLibNames(std::vector<std::wstring>& names, int asset,
                                                  ZOxSceneDoc& document) const
{
    const char* name =
        asset == Appearance ? KUxStylesManager::c_RenderingCollection : KUxStylesManager::c_MaterialCollection;
    // Names already in the list stay, and a document without the collection adds none.
    if (const auto collection = KUxStylesManager::Of(document.GetTQuDb()).GetStylesCollection(name))
        for (const TQuRef<ZOxStyle>& style : collection->GetAllStyles())
            names.push_back(style->GetStyleName());
}
