/*
 * Answers which library is selected for materials or appearances and lists the styles a document
 * offers of either kind. Each call turns the asset number into a collection name, by which the
 * library manager keeps the selection and the document's styles are found. The selection itself
 * isn't stored here.
 */
#include "ZOUI/Material/MaterialUIMgr.h"

#include "KU/MaterialStyle.h"
#include "KU/TavrineUtil.h"
#include "ZOSrv/SceneDoc.h"

ZOxMaterialUIMgr& ZOxMaterialUIMgr::Get()
{
    static ZOxMaterialUIMgr manager;
    return manager;
}

const char* ZOxMaterialUIMgr::CollectionOf(int asset)
{
    // Any number other than Appearance counts as a material.
    return asset == Appearance ? KUxStylesManager::c_RenderingCollection : KUxStylesManager::c_MaterialCollection;
}

KUxTavrineLib* ZOxMaterialUIMgr::GetSelectedLibInfo(int asset) const
{
    return KUxTavrineLibManager::GetTavrineLibManager().GetActiveLib(CollectionOf(asset));
}

void ZOxMaterialUIMgr::SelectLib(int asset, KUxTavrineLib* library)
{
    KUxTavrineLibManager::GetTavrineLibManager().SetActiveLib(CollectionOf(asset), library);
}

// Names are appended; what the vector already holds stays.
void ZOxMaterialUIMgr::GetSelectedTavrineLibNames(std::vector<std::wstring>& names, int asset,
                                                  ZOxSceneDoc& document) const
{
    if (const auto collection = KUxStylesManager::Of(document.GetTQuDb()).GetStylesCollection(CollectionOf(asset)))
        for (const TQuRef<ZOxStyle>& style : collection->GetAllStyles())
            names.push_back(style->GetStyleName());
}

std::map<std::wstring, std::wstring, ZOxStylesCollection::CaseInsensitivePtrLess>
ZOxMaterialUIMgr::GetSelectedTavrineLibNamesAndThumbnails(int asset, ZOxSceneDoc& document) const
{
    std::map<std::wstring, std::wstring, ZOxStylesCollection::CaseInsensitivePtrLess> names;
    // Without such a collection the map stays empty. Of names that the comparator treats as equal,
    // emplace keeps the first.
    if (const auto collection = KUxStylesManager::Of(document.GetTQuDb()).GetStylesCollection(CollectionOf(asset)))
        for (const TQuRef<ZOxStyle>& style : collection->GetAllStyles())
            names.emplace(style->GetStyleName(), KUxTavrineUtil::GetAssetInstanceThumbnail(
                                                     TQuRefCast<ZOxTavrineStyleBase>(style)->GetAsset()));
    return names;
}
