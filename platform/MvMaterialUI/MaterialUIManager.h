// What the windows for materials and appearances know of assets.
#pragma once

#include "KU/Asset.h"

namespace Morvanta::MaterialUI {

class MaterialUIManager
{
public:
    static KUxTavrineAssetPtr DeepClone(const KUxTavrineAssetPtr& asset)
    {
        return asset ? asset->DeepClone() : nullptr;
    }
    static bool IsAppearanceAsset(const KUxTavrineAssetPtr& asset);
    static KUxTavrineAssetPtr ExtractAppearanceAsset(const KUxTavrineAssetPtr& material); // null: it has none

    static KUxTavrineDefinitionPtr MakeDefinition(bool ofAppearance); // of a new one, else of a material

    // The name itself when it is free, else with the first number that makes it so: "Red(1)", and for that
    // one "Red(2)". Case doesn't matter.
    static std::wstring GetUniqueMaterialName(const std::wstring& name, const std::vector<std::wstring>& taken);
};

} // namespace Morvanta::MaterialUI
