// Materials and appearances of a document are made and edited, and undone.
#include "KU/TavrineLib.h"
#include "MvMaterialUI/MaterialUIManager.h"
#include "QvSrv/Style/Resources.h"
#include "QvSrv/Style/TavrineStyleRequests.h"
#include "Workbench.h"
#include "tqu/TxnMgr.h"

#include <filesystem>

namespace {
using Util = KUxTavrineUtil;
using Morvanta::MaterialUI::MaterialUIManager;

constexpr JOxColor kRed{1, 0, 0}, kGreen{0, 1, 0};

class AssetRequests : public Workbench
{
protected:
    ~AssetRequests() override { KUxTavrineLibManager::GetTavrineLibManager().UnloadLibs(); }

    template <class Style> TQuRef<Style> Find(const wchar_t* name)
    {
        return TQuRefCast<Style>(KUxStylesManager::FindStyle(
            part->GetTQuDb(), {Style::GetInternalStylesCollectionNameStatic(), name}, StylesOfDocument));
    }
    uint32_t Create(const KUxTavrineAssetPtr& asset)
    {
        return part
            ->ProcessChangeRequest(
                *MakeCounted<QVxCreateTavrineStyleReq>(KUxStylesManager::c_MaterialCollection, L"", asset))
            .GetId();
    }
    template <class Request> uint32_t Edit(const KUxTavrineAssetPtr& original, const KUxTavrineAssetPtr& copy)
    {
        QVxTavrineStyleData data{.asset = copy};
        Util::GetAssetPropDataSet(original, copy, data.oldSet, data.newSet);
        return part->ProcessChangeRequest(*MakeCounted<Request>(original->GetUIName(), data)).GetId();
    }
    JOxColor GetColor(const wchar_t* material)
    {
        return Util::GetAppearanceColor(
            MaterialUIManager::ExtractAppearanceAsset(Find<ZOxMaterialStyle>(material)->GetAsset()));
    }
};

TEST_F(AssetRequests, EditAMaterialWithItsAppearance)
{
    ASSERT_EQ(Create(Util::MakeMaterial(L"Clay", 1.8, Util::MakeAppearance(L"Red", kRed))), 0);
    const KUxTavrineAssetPtr clay = Find<ZOxMaterialStyle>(L"Clay")->GetAsset(), copy = clay->DeepClone();
    copy->SetUIName(L"Brick");
    Util::SetAppearanceColor(MaterialUIManager::ExtractAppearanceAsset(copy), kGreen);
    ASSERT_EQ(Edit<QVxEditMaterialStyleReq>(clay, copy), 0);
    EXPECT_FALSE(Find<ZOxMaterialStyle>(L"Clay"));
    EXPECT_EQ(GetColor(L"Brick"), kGreen);
    EXPECT_EQ(Find<ZOxMaterialStyle>(L"Brick")->GetDensity(), 1.8);
    EXPECT_EQ(Util::GetAppearanceColor(Find<ZOxRenderingStyle>(L"Red")->GetAsset()), kGreen);
    ASSERT_TRUE(TQuTxnMgr::UndoTxn().IsOk()); // one step
    EXPECT_EQ(GetColor(L"Clay"), kRed);

    // Another material keeps the appearance that the document has, and no two have one name.
    ASSERT_EQ(Create(Util::MakeMaterial(L"Tile", 2, Util::MakeAppearance(L"red", kGreen))), 0);
    EXPECT_EQ(GetColor(L"Tile"), kRed);
    const KUxTavrineAssetPtr tile = Find<ZOxMaterialStyle>(L"Tile")->GetAsset(), renamed = tile->DeepClone();
    renamed->SetUIName(L"clay");
    EXPECT_EQ(Edit<QVxEditMaterialStyleReq>(tile, renamed), MSG_QV_STYLE_EXISTS);
    EXPECT_EQ(Find<ZOxMaterialStyle>(L"Tile")->GetAsset(), tile);
    EXPECT_EQ(Create(Util::MakeMaterial(L"CLAY", 2)), MSG_QV_STYLE_EXISTS);
    EXPECT_EQ(Create({}), MSG_QV_BROKEN_STYLE);

    // An edit of the appearance alone is seen in both.
    const KUxTavrineAssetPtr red = Find<ZOxRenderingStyle>(L"Red")->GetAsset(), green = red->DeepClone();
    Util::SetAppearanceColor(green, kGreen);
    ASSERT_EQ(Edit<QVxEditRendStyleReq>(red, green), 0);
    EXPECT_EQ(GetColor(L"Tile"), kGreen);
    EXPECT_EQ(GetColor(L"Clay"), kGreen);
}
} // namespace
