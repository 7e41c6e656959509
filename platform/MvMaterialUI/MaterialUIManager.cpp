/*
 * Answers questions about assets and prepares definitions and names for new ones. The functions
 * share no state, so they can be called in any order. GetUniqueMaterialName knows only the names
 * it is given; the caller has to gather all that count.
 */
#include "MvMaterialUI/MaterialUIManager.h"

#include "JAx/Message.h"
#include "KU/StylesCollection.h"
#include "KU/TavrineUtil.h"
#include "MvMaterialUI/Resources.h"

#include <regex>

namespace Morvanta::MaterialUI {

bool MaterialUIManager::IsAppearanceAsset(const KUxTavrineAssetPtr& asset)
{
    return asset && asset->GetAssetType() == KUxTavrineDefs::s_asset_type_appearance;
}

KUxTavrineAssetPtr MaterialUIManager::ExtractAppearanceAsset(const KUxTavrineAssetPtr& material)
{
    return KUxTavrineUtil::GetConnectedAsset(material, KUxTavrineDefs::s_appearance_aspects,
                                             KUxTavrineDefs::s_asset_type_appearance);
}

KUxTavrineDefinitionPtr MaterialUIManager::MakeDefinition(bool ofAppearance)
{
    const std::wstring name = JAxUtil::LoadJAxMessage(ofAppearance ? MSG_NEW_APPEARANCE : MSG_NEW_MATERIAL);
    // Needed in both cases: a new material is built with this appearance.
    const KUxTavrineAssetPtr appearance = KUxTavrineUtil::MakeAppearance(name, {0.8f, 0.8f, 0.8f});
    return (ofAppearance ? appearance : KUxTavrineUtil::MakeMaterial(name, 1, appearance))->GetDefinition();
}

std::wstring MaterialUIManager::GetUniqueMaterialName(const std::wstring& name, const std::vector<std::wstring>& taken)
{
    // Something must stand before the number, so "(3)" counts as a plain name and becomes "(3)(1)"
    // when taken.
    static const std::wregex numbered(L"(.+)\\(\\d+\\)");
    std::wsmatch parts;
    const std::wstring base = std::regex_match(name, parts, numbered) ? parts[1].str() : name;
    std::wstring unique = name;
    // Counting starts at 1 whatever number the name had: if "Steel(7)" is taken, "Steel(1)" is
    // tried first.
    for (int number = 1; std::ranges::any_of(taken,
                                             [&](const std::wstring& other) {
                                                 return ZOxStylesCollection::CaseInsensitiveCompare(other, unique) == 0;
                                             });
         ++number)
        unique = base + L"(" + std::to_wstring(number) + L")";
    return unique;
}

} // namespace Morvanta::MaterialUI
