// What is done with assets everywhere. A null asset is none: it has no name and no properties, and stays as it is.
#pragma once

#include "KU/Asset.h"
#include "KU/StylesCollection.h"

#include <functional>

class KUxXmlElement;

// What of an asset differs from another state of it.
struct KUxAssetPropDataSet
{
    std::wstring name{}; // empty: both have the same
    morvanta::platform::assets::Properties properties{};
    morvanta::platform::assets::Connected connected{}; // each as a whole; null: none

    bool IsEmpty() const { return name.empty() && properties.empty() && connected.empty(); }
    void ApplyTo(morvanta::platform::assets::IAssetInstance& asset) const;
};

class KUxTavrineUtil
{
public:
    static std::wstring GetAssetInstanceUIName(const KUxTavrineAssetPtr& asset);

    // False when the asset has no property of the name and type. A fixed one can't be changed.
    template <class T> static bool GetPropertyValue(const KUxTavrineAssetPtr& asset, const std::wstring& name, T& value)
    {
        const auto* const property = asset ? asset->FindProperty(name) : nullptr;
        const T* const typed = property ? std::get_if<T>(property) : nullptr;
        if (typed)
            value = *typed;
        return typed;
    }
    template <class T>
    static bool SetPropertyValue(const KUxTavrineAssetPtr& asset, const std::wstring& name, const T& value)
    {
        return asset && asset->SetProperty(name, value);
    }
    // What is connected for that purpose, if it has the type.
    static KUxTavrineAssetPtr GetConnectedAsset(const KUxTavrineAssetPtr& asset, const std::wstring& purpose,
                                                std::wstring_view type);

    // --- Appearances. One that has no colour at present is white, and so is one whose schema is unknown, which also
    // keeps what it has when a colour is set.
    static KUxTavrineAssetPtr MakeAppearance(const std::wstring& name, const JOxColor& color);
    static JOxColor GetAppearanceColor(const KUxTavrineAssetPtr& appearance);
    static bool SetAppearanceColor(const KUxTavrineAssetPtr& appearance, const JOxColor& color);

    // --- Materials
    enum EInvalidMaterial : uint32_t
    {
        NoPhysicalAsset = 1,
        NoDensity = 4, // or none that a body can have
    };
    static KUxTavrineAssetPtr MakeMaterial(const std::wstring& name, double density,
                                           const KUxTavrineAssetPtr& appearance = {});
    static double GetDensity(const KUxTavrineAssetPtr& material); // g/cm³; also of its physical asset alone
    static bool SetDensity(const KUxTavrineAssetPtr& material, double density);
    static bool ValidateMaterialAsset(const KUxTavrineAssetPtr& material, uint32_t* reasons = nullptr);

    // --- As text, which keeps every bit. Null when the text is none of an asset.
    static std::wstring ConvertAssetInstanceToString(const KUxTavrineAssetPtr& asset);
    static KUxTavrineAssetPtr ConvertStringToAssetInstance(const std::wstring& text);

    // For people and other programs: all properties, also those of the schema, and what is connected.
    //
    //     <Asset LocalUIName="Red">
    //       <assettype Value="Appearance"/>
    //       <BaseSchema Value="GenericSchema"/>
    //       <generic_diffuse Value="1 0 0 1"/>
    //     </Asset>
    static void SaveIAssetInstAttr(KUxXmlElement& element, const KUxTavrineAssetPtr& asset);

    // What an edit has changed: what the original has in its place, and what the copy.
    static void GetAssetPropDataSet(const KUxTavrineAssetPtr& original, const KUxTavrineAssetPtr& copy,
                                    KUxAssetPropDataSet& oldSet, KUxAssetPropDataSet& newSet);

    static std::wstring GetAssetInstanceThumbnail(const KUxTavrineAssetPtr& asset); // a path; may be empty

    static bool DoesSystemAppearanceLibraryExist(); // without it nobody can choose appearances

    // An option of the application: colours of older files become appearances of the generic schema.
    static bool MigrateColorStylesToGeneric();
    static void SetMigrateColorStylesToGeneric(bool migrate);
};

// The pictures of an appearance, and how they lie on surfaces.
class KUxTavrineTextureUtil
{
public:
    enum TextureTransformPropertyType : int
    {
        ScaleX = 0, // how wide and high a picture is on the surface, in centimetres
        ScaleY = 1,
        OffsetX = 2,
        OffsetY = 3,
        Rotation = 4,      // degrees
        ScaleLocked = 14,  // width and height change together
        OffsetLocked = 15, // and so do the offsets
    };

    static KUxTavrineAssetPtr MakeTexture(const std::wstring& file);
    static std::wstring GetFile(const KUxTavrineAssetPtr& texture);
    static bool IsFile(const std::wstring& name); // not a picture that the application brings
    // The first picture becomes that of the file, and lies as before. Empty: the appearance has none any more.
    static void SetFile(const KUxTavrineAssetPtr& appearance, const std::wstring& file);
    // The colour that a picture is to have on the whole. Without alpha it keeps its own.
    static JOxColor GetTint(const KUxTavrineAssetPtr& texture);
    static void SetTint(const KUxTavrineAssetPtr& appearance, const JOxColor& color);
    // With other names for the files of its pictures. The same asset when nothing changes.
    static KUxTavrineAssetPtr WithFiles(const KUxTavrineAssetPtr& asset,
                                        const std::function<std::wstring(const std::wstring& file)>& rename);
    // In files the names of pictures are relative to these.
    static KUxTavrineAssetPtr WithFilesRelativeTo(const std::wstring& path, const KUxTavrineAssetPtr& asset);
    static KUxTavrineAssetPtr WithWholeFiles(const std::wstring& path, const KUxTavrineAssetPtr& asset);
    // All that the appearance has, by the properties in whose place they stand.
    static std::vector<KUxTavrineAssetPtr> GetTextures(const KUxTavrineAssetPtr& appearance);

    // Of the first picture. False when there is none.
    template <class T>
    static bool GetTextureProperty(const KUxTavrineAssetPtr& appearance, TextureTransformPropertyType type, T& value)
    {
        const std::vector<KUxTavrineAssetPtr> textures = GetTextures(appearance);
        return !textures.empty() && KUxTavrineUtil::GetPropertyValue(textures.front(), GetPropertyName(type), value);
    }
    template <class T>
    static void SetPropertyForAllTextures(const KUxTavrineAssetPtr& appearance, TextureTransformPropertyType type,
                                          const T& value)
    {
        for (const KUxTavrineAssetPtr& texture : GetTextures(appearance))
            KUxTavrineUtil::SetPropertyValue(texture, GetPropertyName(type), value);
    }

private:
    static std::wstring GetPropertyName(TextureTransformPropertyType type);
};
