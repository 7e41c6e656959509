// Styles that are made of an asset of the material libraries: materials and the appearances of surfaces.
#pragma once

#include "JOData/Material.h"
#include "KU/AssetFields.h"
#include "KU/StylesManager.h"

class ZOxTavrineStyleBase : public ZOxStyle
{
    TQU_META(ZOxTavrineStyleBase)

public:
    static constexpr wchar_t kLibraryField[] = L"LibraryId"; // where it is from is no part of what it is

    ~ZOxTavrineStyleBase() override;

    // It bears the style's name. That of a material has the appearance that the document has for it. Null: there is
    // none.
    KUxTavrineAssetPtr GetAsset() const;
    // Takes a copy. The appearance of a material becomes a style of the same document, or changes it.
    virtual void SetAsset(const KUxTavrineAssetPtr& asset) = 0;
    std::wstring GetTavrineLibraryId() const;
    void SetTavrineLibraryId(const std::wstring& id);
    bool CanBeSaved() const override { return bool(GetOwnAsset()); }

    static uint64_t GetChangeCount() { return s_changes; } // of all of them, in whichever document

protected:
    ZOxTavrineStyleBase();

    void OnMemberChanged() override { ++s_changes; }

    virtual const KUxTavrineAssetPtr& GetOwnAsset() const = 0;
    virtual void SetOwnAsset(const KUxTavrineAssetPtr& asset) = 0;
    virtual KUxTavrineAssetPtr GetAppearance() const { return {}; }
    KUxTavrineAssetPtr CopyFor(const KUxTavrineAssetPtr& asset) const; // with the style's name

private:
    struct Whole
    {
        KUxTavrineAssetPtr own, appearance, asset;
    };
    static inline uint64_t s_changes = 0;
    mutable Whole m_whole; // as it was last asked for: the asset is another one only when something has changed
};

struct ZOxRenderingData
{
    KUxTavrineAssetPtr asset{};

    template <class Fields> friend void KUxStyleFields(Fields& fields, ZOxRenderingData& data)
    {
        KUxAssetFields(fields, data.asset, KUxTavrineDefs::s_generic_schema, ZOxTavrineStyleBase::kLibraryField);
    }
};

class ZOxRenderingStyle : public KUxStyleOf<ZOxRenderingData, ZOxTavrineStyleBase>
{
    TQU_META(ZOxRenderingStyle)

public:
    ZOxRenderingStyle();
    ~ZOxRenderingStyle() override;

    static const char* GetInternalStylesCollectionNameStatic() { return KUxStylesManager::c_RenderingCollection; }
    const char* GetCollectionName() const override { return GetInternalStylesCollectionNameStatic(); }
    void SetAsset(const KUxTavrineAssetPtr& asset) override;

protected:
    const KUxTavrineAssetPtr& GetOwnAsset() const override { return GetData().asset; }
    void SetOwnAsset(const KUxTavrineAssetPtr& asset) override;
};

struct ZOxMaterialData
{
    KUxTavrineAssetPtr asset{};                                          // without its appearance
    KUxStyleLink rendering{KUxStylesManager::c_RenderingCollection, {}}; // how bodies of the material look
    bool isWeldable = false;

    static constexpr double kDefaultDensity = 1; // g/cm³, also of what has no material

    template <class Fields> friend void KUxStyleFields(Fields& fields, ZOxMaterialData& data)
    {
        KUxAssetFields(fields, data.asset, KUxTavrineDefs::s_material_schema, ZOxTavrineStyleBase::kLibraryField);
        fields(L"Rendering", data.rendering);
        fields(L"Weldable", data.isWeldable);
    }
};

class ZOxMaterialStyle : public KUxStyleOf<ZOxMaterialData, ZOxTavrineStyleBase>
{
    TQU_META(ZOxMaterialStyle)

public:
    ZOxMaterialStyle();
    ~ZOxMaterialStyle() override;

    static const char* GetInternalStylesCollectionNameStatic() { return KUxStylesManager::c_MaterialCollection; }
    const char* GetCollectionName() const override { return GetInternalStylesCollectionNameStatic(); }
    void SetAsset(const KUxTavrineAssetPtr& asset) override;
    TQuRef<ZOxRenderingStyle> GetRenderingStyle() const; // may be empty
    double GetDensity() const;                           // g/cm³
    void AllowWelding();                                 // the user agreed, though it wasn't meant for it

    static TQuRef<ZOxMaterialStyle> GetActive(const TQuDatabase& database); // the document's material; may be empty

protected:
    const KUxTavrineAssetPtr& GetOwnAsset() const override { return GetData().asset; }
    void SetOwnAsset(const KUxTavrineAssetPtr& asset) override;
    KUxTavrineAssetPtr GetAppearance() const override;
};
