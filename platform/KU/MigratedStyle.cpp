/*
 * Turns the elements of older style files into assets. Both functions first look the repaired name
 * up in the library and stop when it is taken, then check the numbers, and only then build the
 * asset. What they return is thus known, damaged (no asset), or an asset that may be incomplete. A
 * material takes its appearance from the library, so the colours it names have to be there before
 * it.
 */
#include "KU/MigratedStyle.h"

#include "JAxShared/XmlElement.h"
#include "KU/TavrineLib.h"
#include "KU/TavrineUtil.h"
#include "Windows/System/Path.h"
#include "tqu/Stream.h"

#include <cmath>

namespace {

// The numbers of an attribute; none when it has something else too.
std::vector<double> GetNumbers(const KUxXmlElement& style, const wchar_t* attribute, size_t count)
{
    const std::string text = ToUtf8(style.attribute_value(attribute));
    TQuReader reader(TQu::TransientSegment(), text);
    std::vector<double> numbers(count);
    for (double& number : numbers)
        reader(number);
    const bool areFinite = std::ranges::all_of(numbers, [](double number) { return std::isfinite(number); });
    // An empty result stands for failure, so callers test for it before they index. With a count
    // of 3, "180 70 50 9" gives none, because the reader isn't at its end.
    return reader.HasFailed() || !reader.IsAtEnd() || !areFinite ? std::vector<double>() : numbers;
}

std::wstring GetName(const KUxXmlElement& style)
{
    return ZOxStyle::RepairStyleName(style.attribute_value(L"Name"));
}

} // namespace

KUxMigratedStyle KUxMigratedStyle::MigrateColor(const KUxXmlElement& style, KUxTavrineLib& library,
                                                const std::filesystem::path& folder)
{
    const std::wstring name = GetName(style);
    // This comes before the values are checked: a damaged style whose name is taken counts as
    // known, not as damaged.
    if (library.InstantiateAsset(KUxStylesManager::c_RenderingCollection, name))
        return {.isKnown = true};
    const std::vector<double> channels = GetNumbers(style, L"Color", 3);
    if (name.empty() || channels.empty() || std::ranges::any_of(channels, [](double c) { return c < 0 || c > 255; }))
        return {};
    const std::wstring schema = style.attribute_value(L"Schema");
    const auto* const known = morvanta::platform::assets::Schema::Find(schema);
    // The old schema stays only when it can be found, has a property for the colour, and colours
    // aren't to become generic ones.
    const bool keepsSchema = known && !known->colorProperty.empty() && !KUxTavrineUtil::MigrateColorStylesToGeneric();
    KUxMigratedStyle migrated;
    migrated.asset = MakeCounted<morvanta::platform::assets::IAssetInstance>(morvanta::platform::assets::AssetData{
        .schema = keepsSchema ? schema : KUxTavrineDefs::s_generic_schema, .name = name});
    // Channels go from 0..255 to 0..1: 180 70 50 becomes about 0.706, 0.275, 0.196.
    KUxTavrineUtil::SetAppearanceColor(migrated.asset,
                                       {float(channels[0] / 255), float(channels[1] / 255), float(channels[2] / 255)});
    if (const std::wstring texture = style.attribute_value(L"Texture"); !texture.empty()) {
        const std::filesystem::path file = folder / ToPath(texture);
        std::error_code error;
        // With an error code the query doesn't throw, and a failed one counts as a missing file.
        // The asset gets the path either way.
        migrated.isIncomplete = !std::filesystem::exists(file, error);
        KUxTavrineTextureUtil::SetFile(migrated.asset, FromPath(file));
    }
    return migrated;
}

KUxMigratedStyle KUxMigratedStyle::MigrateMaterial(const KUxXmlElement& style, KUxTavrineLib& library)
{
    const std::wstring name = GetName(style), appearance = style.attribute_value(L"Appearance");
    if (library.InstantiateAsset(KUxStylesManager::c_MaterialCollection, name))
        return {.isKnown = true};
    const std::vector<double> density = GetNumbers(style, L"Density", 1);
    if (name.empty() || density.empty() || density[0] <= 0)
        return {};
    const KUxTavrineAssetPtr look = library.InstantiateAsset(KUxStylesManager::c_RenderingCollection, appearance);
    // Without an appearance the material is complete; one that is named but not found leaves it
    // without a look, and incomplete.
    return {.asset = KUxTavrineUtil::MakeMaterial(name, density[0], look),
            .isIncomplete = !look && !appearance.empty()};
}
