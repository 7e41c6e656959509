#include "Ze/ObjectDefaultsStyleUtil.h"

#include "KU/StylesManager.h"

std::string_view ZExObjectDefaultsStyleUtil::MapObjectDefaultEntryToObjectStyleType(std::string_view entry)
{
    static constexpr std::pair<std::string_view, const char*> kTypes[] = {
        {"Notes", KUxStylesManager::c_TextStyleCollection},
    };
    const auto found = std::ranges::find(kTypes, entry, [](const auto& each) { return each.first; });
    return found == std::end(kTypes) ? std::string_view() : found->second;
}
