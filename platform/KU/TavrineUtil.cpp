/*
 * Works on assets as trees, in which an asset has a schema, a name, properties and further assets
 * connected to it by purpose. Colours are reached through the property names that the schema
 * gives, densities through the structural asset, and pictures through connected texture assets.
 * Colour and picture depend on each other: a new colour tints the textures, and a newly chosen
 * picture takes the tint away again. The readers begin with a fallback value and hand it back when
 * the asset is null. Conversions to text and to relative paths have counterparts that must be
 * changed together with them.
 */
#include "KU/TavrineUtil.h"

#include "JAx/PrefReg.h"
#include "JAx/Util.h"
#include "JAxShared/XmlElement.h"
#include "KU/MaterialStyle.h"
#include "KU/TavrineLib.h"
#include "Windows/System/Path.h"

#include <charconv>

using namespace morvanta::platform::assets;
using Defs = KUxTavrineDefs;

std::wstring KUxTavrineUtil::GetAssetInstanceUIName(const KUxTavrineAssetPtr& asset)
{
    return asset ? asset->GetUIName() : std::wstring();
}

// Null in three cases: there is no asset, nothing is connected for this purpose, or what is
// connected has another type. Callers needn't check the type again.
KUxTavrineAssetPtr KUxTavrineUtil::GetConnectedAsset(const KUxTavrineAssetPtr& asset, const std::wstring& purpose,
                                                     std::wstring_view type)
{
    const KUxTavrineAssetPtr connected = asset ? asset->GetConnected(purpose) : nullptr;
    return connected && connected->GetAssetType() == type ? connected : nullptr;
}

// --- Appearances -----------------------------------------------------------------------------------------------------

KUxTavrineAssetPtr KUxTavrineUtil::MakeAppearance(const std::wstring& name, const JOxColor& color)
{
    const auto appearance = MakeCounted<IAssetInstance>(AssetData{.schema = Defs::s_generic_schema, .name = name});
    SetAppearanceColor(appearance, color);
    return appearance;
}

// White stands for every case without a colour of its own: no asset, an unknown schema, a schema
// without a colour property, or a toggle that is off.
JOxColor KUxTavrineUtil::GetAppearanceColor(const KUxTavrineAssetPtr& appearance)
{
    JOxColor color{1, 1, 1};
    const Schema* const schema = appearance ? Schema::Find(appearance->GetSchemaName()) : nullptr;
    if (!schema || schema->colorProperty.empty())
        return color;
    bool isOn = true; // a toggle with more than two values doesn't hide the colour
    GetPropertyValue(appearance, schema->toggleProperty, isOn);
    if (isOn)
        GetPropertyValue(appearance, schema->colorProperty, color);
    return color;
}

// Colours count as the same when red, green and blue each differ by less than one step of 8 bits,
// about 0.0039. So 0.500 and 0.503 are the same, 0.500 and 0.505 are not. Alpha isn't compared.
static bool LookSame(const JOxColor& one, const JOxColor& other)
{
    constexpr float kStep = 1.0f / 255;
    return std::abs(one.red - other.red) < kStep && std::abs(one.green - other.green) < kStep &&
           std::abs(one.blue - other.blue) < kStep;
}

bool KUxTavrineUtil::SetAppearanceColor(const KUxTavrineAssetPtr& appearance, const JOxColor& color)
{
    const Schema* const schema = appearance ? Schema::Find(appearance->GetSchemaName()) : nullptr;
    // Must come before the new colour is stored, because GetAppearanceColor reads the old one
    // here. Afterwards both would be equal and the textures would not be tinted. A null appearance
    // does no harm: SetTint then finds no textures.
    if (!LookSame(color, GetAppearanceColor(appearance)))
        KUxTavrineTextureUtil::SetTint(appearance, color);
    // False means that the colour wasn't stored. Textures may have got their tint all the same.
    if (!schema || schema->colorProperty.empty() || !appearance->SetProperty(schema->colorProperty, color))
        return false;
    // A colour behind a toggle counts only while the toggle is on, so storing it switches the
    // toggle to the value that the schema names. Without a toggle the work is done.
    return schema->toggleProperty.empty() || appearance->SetProperty(schema->toggleProperty, schema->toggleValue);
}

// --- Materials -------------------------------------------------------------------------------------------------------

namespace {
constexpr wchar_t kDensity[] = L"structural_density";

// Takes a material or the structural asset itself, so the density functions below work with both.
// Null when a material has no structural asset connected.
KUxTavrineAssetPtr GetPhysicalAsset(const KUxTavrineAssetPtr& material)
{
    if (material && material->GetAssetType() == Defs::s_asset_type_structural)
        return material;
    return KUxTavrineUtil::GetConnectedAsset(material, Defs::s_physical_aspects, Defs::s_asset_type_structural);
}
} // namespace

KUxTavrineAssetPtr KUxTavrineUtil::MakeMaterial(const std::wstring& name, double density,
                                                const KUxTavrineAssetPtr& appearance)
{
    // The density belongs to the structural asset and not to the material, which only connects it.
    // Both get the same name.
    const auto physical = MakeCounted<IAssetInstance>(AssetData{.schema = Defs::s_structural_schema, .name = name});
    physical->SetProperty(kDensity, density);
    const auto material = MakeCounted<IAssetInstance>(AssetData{.schema = Defs::s_material_schema, .name = name});
    material->SetConnected(Defs::s_physical_aspects, physical);
    material->SetConnected(Defs::s_appearance_aspects, appearance);
    return material;
}

double KUxTavrineUtil::GetDensity(const KUxTavrineAssetPtr& material)
{
    // Stays the result when there is no structural asset to ask, so a caller can't tell from the
    // number whether a density was stored.
    double density = ZOxMaterialData::kDefaultDensity;
    GetPropertyValue(GetPhysicalAsset(material), kDensity, density);
    return density;
}

bool KUxTavrineUtil::SetDensity(const KUxTavrineAssetPtr& material, double density)
{
    return SetPropertyValue(GetPhysicalAsset(material), kDensity, density);
}

bool KUxTavrineUtil::ValidateMaterialAsset(const KUxTavrineAssetPtr& material, uint32_t* reasons)
{
    // Both checks run, so the reasons can hold two bits at once. The density is checked even
    // without a structural asset, and then it is the default that is judged.
    uint32_t found = GetPhysicalAsset(material) ? 0u : uint32_t(NoPhysicalAsset);
    if (!(GetDensity(material) > 0)) // also when it is no number
        found |= NoDensity;
    // Written on success too, as 0, so the caller needn't clear it first. May be null when only
    // the answer matters.
    if (reasons)
        *reasons = found;
    return found == 0;
}

// --- Texts -----------------------------------------------------------------------------------------------------------

std::wstring KUxTavrineUtil::ConvertAssetInstanceToString(const KUxTavrineAssetPtr& asset)
{
    if (!asset)
        return {};
    KUxAssetContents contents{asset->GetData()};
    TQuWriter writer(TQu::TransientSegment());
    // ConvertStringToAssetInstance reads in this same order: schema, name, library, then the
    // contents. A change to one needs the same change to the other.
    writer(contents.data.schema, contents.data.name, contents.data.libraryId, contents);
    std::wstring text = FromUtf8(writer.Text());
    // Cuts the blanks at the end. For a text of blanks alone, the search gives npos, and npos + 1
    // is 0, so all of it goes.
    text.erase(text.find_last_not_of(L' ') + 1);
    return text;
}

KUxTavrineAssetPtr KUxTavrineUtil::ConvertStringToAssetInstance(const std::wstring& text)
{
    const std::string utf8 = ToUtf8(text);
    TQuReader reader(TQu::TransientSegment(), utf8);
    KUxAssetContents contents;
    reader(contents.data.schema, contents.data.name, contents.data.libraryId, contents);
    // Text left over after a complete asset makes the whole text invalid, and so does an empty
    // schema. The caller gets null and no partly read asset.
    if (reader.HasFailed() || !reader.IsAtEnd() || contents.data.schema.empty())
        return {};
    return MakeCounted<IAssetInstance>(std::move(contents.data));
}

namespace {

template <class Number> std::wstring ToShortestText(Number number)
{
    char digits[32];
    return {digits, std::to_chars(std::begin(digits), std::end(digits), number).ptr};
}

std::wstring ToReadableText(const Value& value)
{
    // bool needs its own branch, since to_chars doesn't take it. A type added to Value must either
    // suit to_chars or get a branch here. A colour becomes four numbers with blanks between them:
    // red 1, green 0.5, blue 0, alpha 1 gives "1 0.5 0 1".
    return std::visit(
        []<class T>(const T& typed) -> std::wstring {
            if constexpr (std::is_same_v<T, std::wstring>)
                return typed;
            else if constexpr (std::is_same_v<T, bool>)
                return typed ? L"true" : L"false";
            else if constexpr (std::is_same_v<T, JOxColor>)
                return ToShortestText(typed.red) + L" " + ToShortestText(typed.green) + L" " +
                       ToShortestText(typed.blue) + L" " + ToShortestText(typed.alpha);
            else
                return ToShortestText(typed);
        },
        value);
}

// Files may bring properties of any name.
KUxXmlElement& AddNamed(KUxXmlElement& parent, const std::wstring& name)
{
    // When MakeName has to alter the name, the real one is kept in an attribute, so it isn't lost
    // and two names that become alike can still be told apart.
    KUxXmlElement& child = parent.push_back(KUxXmlElement(KUxXmlElement::MakeName(name)));
    if (child.GetName() != name)
        child[L"Name"] = name;
    return child;
}

} // namespace

// Calls itself for connected assets, so the connections must not form a circle. A null connection
// still leaves its empty element, because that is added before the call returns.
void KUxTavrineUtil::SaveIAssetInstAttr(KUxXmlElement& element, const KUxTavrineAssetPtr& asset)
{
    if (!asset)
        return;
    const AssetData& data = asset->GetData();
    const std::wstring type = asset->GetAssetType();
    const bool isPhysical = type == Defs::s_asset_type_material || type == Defs::s_asset_type_structural;
    element[L"LocalUIName"] = data.name;
    element.push_back(KUxXmlElement(L"assettype"))[L"Value"] = type;
    element.push_back(KUxXmlElement(L"BaseSchema"))[L"Value"] = isPhysical ? L"PhysMatSchema" : data.schema;

    // Works on a copy, so the defaults don't get into the asset. insert leaves existing keys
    // alone: a property that the asset has itself keeps its value, and only absent ones come from
    // the schema.
    Properties properties = data.properties;
    if (const Schema* const schema = Schema::Find(data.schema))
        properties.insert(schema->defaults.begin(), schema->defaults.end());
    for (const auto& [name, value] : properties)
        AddNamed(element, name)[L"Value"] = ToReadableText(value);
    for (const auto& [purpose, connected] : data.connected)
        SaveIAssetInstAttr(AddNamed(element, purpose), connected);
}

// --- Differences -----------------------------------------------------------------------------------------------------

void KUxAssetPropDataSet::ApplyTo(IAssetInstance& asset) const
{
    // An empty name means that the name is no part of the difference.
    if (!name.empty())
        asset.SetUIName(name);
    for (const auto& [property, value] : properties)
        asset.SetProperty(property, value);
    // Connects clones, so later changes to the asset don't reach the set, which can be applied
    // again. Null is passed on as it is, for a purpose under which that side had nothing.
    for (const auto& [purpose, other] : connected)
        asset.SetConnected(purpose, other ? other->DeepClone() : nullptr);
}

void KUxTavrineUtil::GetAssetPropDataSet(const KUxTavrineAssetPtr& original, const KUxTavrineAssetPtr& copy,
                                         KUxAssetPropDataSet& oldSet, KUxAssetPropDataSet& newSet)
{
    // Cleared first, so that both sets are empty when an asset is missing, and nothing from an
    // earlier call remains.
    oldSet = newSet = {};
    if (!original || !copy)
        return;
    if (original->GetUIName() != copy->GetUIName()) {
        oldSet.name = original->GetUIName();
        newSet.name = copy->GetUIName();
    }
    const AssetData &before = original->GetData(), &after = copy->GetData();
    // Goes through the names of both assets, because one may have entries that the other lacks.
    // Names in both are met twice, which only writes the same values again.
    for (const AssetData* data : {&before, &after}) {
        for (const auto& [name, unused] : data->properties) {
            const Value *const one = original->FindProperty(name), *const other = copy->FindProperty(name);
            // Recorded only when both assets give a value and the two differ.
            if (one && other && *one != *other) {
                oldSet.properties[name] = *one;
                newSet.properties[name] = *other;
            }
        }
        for (const auto& [purpose, unused] : data->connected) {
            const KUxTavrineAssetPtr one = original->GetConnected(purpose), other = copy->GetConnected(purpose);
            // Unlike a property, a connection that only one side has is a difference too, with
            // null on the other side. The sets hold the connected assets themselves; ApplyTo makes
            // the clones.
            if (!one || !other || one->GetUIName() != other->GetUIName() ||
                !one->GetData().HasSameContents(other->GetData())) {
                oldSet.connected[purpose] = one;
                newSet.connected[purpose] = other;
            }
        }
    }
}

namespace {
constexpr wchar_t kToGeneric[] = L"MigrateColorsToGeneric";

// Reader and writer of the option both take the key from here, so they can't drift apart.
std::wstring GetOptionsKey()
{
    return JAxUtil::GetFullSoftwareKey() + L"\\" + JAxUtil::GetSystemKeyString() + L"\\Styles";
}
} // namespace

// --- Styles, thumbnails and options ----------------------------------------------------------------------------------

std::wstring KUxTavrineUtil::GetAssetInstanceThumbnail(const KUxTavrineAssetPtr& asset)
{
    std::wstring path;
    GetPropertyValue(asset, Defs::s_thumbnail, path);
    return path;
}

bool KUxTavrineUtil::DoesSystemAppearanceLibraryExist()
{
    // Looks at the libraries that are loaded at the moment, not at the disk, so the answer can
    // change when one is loaded or removed.
    return std::ranges::any_of(
        KUxTavrineLibManager::GetTavrineLibManager().GetAllTavrineLibs(), [](const KUxTavrineLib* library) {
            return KUxTavrineLibPathUtil::IsSystemAppearanceTavrineLibrary(library->GetLibPath());
        });
}

bool KUxTavrineUtil::MigrateColorStylesToGeneric()
{
    HKEY key;
    bool migrates = false;
    // The key is valid only after a successful open, so reading and closing stay inside. If it
    // can't be opened, the answer is false, and asking doesn't create it.
    if (JAxPref_Reg::OpenKey(HKEY_CURRENT_USER, GetOptionsKey(), key).IsOk()) {
        JAxPref_Reg::Read(key, kToGeneric, migrates);
        JAxPref_Reg::CloseKey(key);
    }
    return migrates;
}

void KUxTavrineUtil::SetMigrateColorStylesToGeneric(bool migrate)
{
    HKEY key;
    if (JAxPref_Reg::CreateKey(HKEY_CURRENT_USER, GetOptionsKey(), key).IsOk()) {
        JAxPref_Reg::Write(key, kToGeneric, migrate);
        JAxPref_Reg::CloseKey(key);
    }
}

// --- Pictures --------------------------------------------------------------------------------------------------------

namespace {
constexpr wchar_t kTextureFile[] = L"texture_file", kTextureTint[] = L"texture_tint";
}

KUxTavrineAssetPtr KUxTavrineTextureUtil::MakeTexture(const std::wstring& file)
{
    const auto texture = MakeCounted<IAssetInstance>(AssetData{.schema = Defs::s_texture_schema, .name = L"Texture"});
    texture->SetProperty(kTextureFile, file);
    return texture;
}

std::wstring KUxTavrineTextureUtil::GetFile(const KUxTavrineAssetPtr& texture)
{
    std::wstring file;
    KUxTavrineUtil::GetPropertyValue(texture, kTextureFile, file);
    return file;
}

bool KUxTavrineTextureUtil::IsFile(const std::wstring& name)
{
    // Windows allows no > in file names, so the mark can't be part of a real one: "wood.png" is a
    // file, "a.dll>#12" is not. Whether the file exists isn't checked.
    constexpr std::wstring_view kInResources = L">#";
    return !name.empty() && name.find(kInResources) == std::wstring::npos;
}

// An empty file takes the pictures away, otherwise the first texture gets the new file, or a
// texture is made if there is none. The appearance must not be null.
void KUxTavrineTextureUtil::SetFile(const KUxTavrineAssetPtr& appearance, const std::wstring& file)
{
    const std::vector<KUxTavrineAssetPtr> textures = GetTextures(appearance);
    if (file.empty()) {
        // A copy, because SetConnected changes the map that the loop would otherwise be walking
        // through. Connections that aren't textures stay.
        const auto connected = appearance->GetData().connected;
        for (const auto& [purpose, asset] : connected)
            if (std::ranges::count(textures, asset))
                appearance->SetConnected(purpose, {});
    } else if (!textures.empty()) {
        textures.front()->SetProperty(kTextureFile, file);
        SetTint(appearance, {0, 0, 0, 0}); // the user wants the picture that he has chosen
    } else if (const Schema* schema = Schema::Find(appearance->GetSchemaName())) {
        // The texture is connected under the name of the colour property, so it takes the place of
        // the plain colour.
        appearance->SetConnected(schema->colorProperty, MakeTexture(file));
    }
}

JOxColor KUxTavrineTextureUtil::GetTint(const KUxTavrineAssetPtr& texture)
{
    // All zeros, alpha included, stands for no tint. SetFile writes the same value to remove one.
    JOxColor tint{0, 0, 0, 0};
    KUxTavrineUtil::GetPropertyValue(texture, kTextureTint, tint);
    return tint;
}

void KUxTavrineTextureUtil::SetTint(const KUxTavrineAssetPtr& appearance, const JOxColor& color)
{
    for (const KUxTavrineAssetPtr& texture : GetTextures(appearance))
        texture->SetProperty(kTextureTint, color);
}

namespace {
using Rename = std::function<std::wstring(const std::wstring& file)>;

// Changes the asset in place and tells whether anything was changed, so whoever must keep the
// original passes a clone.
bool RenameFiles(IAssetInstance& asset, const Rename& rename)
{
    bool isChanged = false;
    std::wstring file;
    if (KUxTavrineUtil::GetPropertyValue(&asset, kTextureFile, file) && KUxTavrineTextureUtil::IsFile(file))
        if (const std::wstring renamed = rename(file); renamed != file)
            isChanged = asset.SetProperty(kTextureFile, renamed);
    // The |= evaluates its right side even after a change was found. With || the remaining
    // connections would be skipped and keep their old files.
    for (const auto& [purpose, connected] : asset.GetData().connected)
        isChanged |= connected && RenameFiles(*connected, rename);
    return isChanged;
}

// A relative path is completed from the current directory, and dots are resolved by text alone:
// C:\Libs\sub\..\A.lib gives C:\Libs. The file needn't exist.
std::filesystem::path FolderOf(const std::wstring& path)
{
    return std::filesystem::absolute(ToPath(path)).lexically_normal().parent_path();
}
} // namespace

KUxTavrineAssetPtr KUxTavrineTextureUtil::WithFiles(const KUxTavrineAssetPtr& asset, const Rename& rename)
{
    if (!asset || asset->GetData().connected.empty()) // most have no picture
        return asset;
    const KUxTavrineAssetPtr copy = asset->DeepClone();
    // Without a change the caller gets the asset that he passed, not a clone, so he must not
    // assume that the result is his own to alter.
    return RenameFiles(*copy, rename) ? copy : asset;
}

KUxTavrineAssetPtr KUxTavrineTextureUtil::WithFilesRelativeTo(const std::wstring& path, const KUxTavrineAssetPtr& asset)
{
    // With the library in C:\Libs, C:\Libs\Pics\wood.png becomes Pics\wood.png, and
    // C:\Pics\wood.png becomes ..\Pics\wood.png. Names that are already relative stay.
    return WithFiles(asset, [folder = FolderOf(path)](const std::wstring& name) {
        const std::filesystem::path file = ToPath(name);
        return file.is_absolute() ? FromPath(file.lexically_normal().lexically_relative(folder)) : name;
    });
}

KUxTavrineAssetPtr KUxTavrineTextureUtil::WithWholeFiles(const std::wstring& path, const KUxTavrineAssetPtr& asset)
{
    return WithFiles(asset, [folder = FolderOf(path)](const std::wstring& name) {
        // Joining with an absolute name gives that name alone, so only relative ones are completed
        // from the folder.
        const std::filesystem::path file = (folder / ToPath(name)).lexically_normal();
        const std::filesystem::path beside = folder / file.filename(); // as when both were given away
        std::error_code error;
        // The file beside the library is taken only when the named one is missing and that one is
        // there. If neither exists, the named path stays. The error code keeps exists from
        // throwing, and a failed check counts as missing.
        return FromPath(!exists(file, error) && exists(beside, error) ? beside : file);
    });
}

std::vector<KUxTavrineAssetPtr> KUxTavrineTextureUtil::GetTextures(const KUxTavrineAssetPtr& appearance)
{
    // Only direct connections are searched, in the order of their map, and this order decides
    // which texture is the first for SetFile.
    std::vector<KUxTavrineAssetPtr> textures;
    if (appearance)
        for (const auto& [purpose, asset] : appearance->GetData().connected)
            if (asset->GetAssetType() == Defs::s_asset_type_texture)
                textures.push_back(asset);
    return textures;
}

std::wstring KUxTavrineTextureUtil::GetPropertyName(TextureTransformPropertyType type)
{
    // Has no default case, so compilers can warn when a new enumerator isn't handled. A value
    // outside the cases gives an empty name.
    switch (type) {
    case ScaleX:
        return L"texture_scale_x";
    case ScaleY:
        return L"texture_scale_y";
    case OffsetX:
        return L"texture_offset_x";
    case OffsetY:
        return L"texture_offset_y";
    case Rotation:
        return L"texture_rotation";
    case ScaleLocked:
        return L"texture_scale_locked";
    case OffsetLocked:
        return L"texture_offset_locked";
    }
    return {};
}
