#include "ZOSrv/AppearancePictures.h"

#include "JAxShared/Util.h"
#include "KU/MaterialStyle.h"
#include "KU/TavrineUtil.h"
#include "ZOSrv/SceneDoc.h"

#include <algorithm>

void ZOxAppearancePictures::Change(const ZOxSceneDoc& document,
                                   const std::function<KUxTavrineAssetPtr(const KUxTavrineAssetPtr&)>& change)
{
    const KUxStylesManager* manager = KUxStylesManager::Find(document.GetTQuDb());
    const TQuRef<ZOxStylesCollection> appearances =
        manager ? manager->FindStylesCollection(KUxStylesManager::c_RenderingCollection) : nullptr;
    if (!appearances)
        return;
    for (const TQuRef<ZOxStyle>& style : appearances->GetAllStyles())
        if (const auto appearance = TQuRefCast<ZOxRenderingStyle>(style))
            if (const KUxTavrineAssetPtr before = appearance->GetAsset(), now = change(before); now != before)
                appearance->SetAsset(now);
}

void ZOxAppearancePictures::Replace(const ZOxSceneDoc& document, const std::wstring& file, const std::wstring& newFile)
{
    Change(document, [&](const KUxTavrineAssetPtr& appearance) {
        return KUxTavrineTextureUtil::WithFiles(
            appearance, [&](const std::wstring& each) { return each == file ? newFile : each; });
    });
}

std::vector<std::wstring> ZOxAppearancePictures::FindLost(const ZOxSceneDoc& document)
{
    std::vector<std::wstring> lost;
    Change(document, [&](const KUxTavrineAssetPtr& appearance) {
        for (const KUxTavrineAssetPtr& texture : KUxTavrineTextureUtil::GetTextures(appearance))
            if (const std::wstring file = KUxTavrineTextureUtil::GetFile(texture);
                KUxTavrineTextureUtil::IsFile(file) && !JAxSharedUtil::VerifyFileExists(file) &&
                !std::ranges::count(lost, file))
                lost.push_back(file);
        return appearance;
    });
    return lost;
}
