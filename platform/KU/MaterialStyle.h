// Styles that are made of an asset of the material libraries: materials and the appearances of surfaces.
#pragma once

#include "KU/StylesManager.h"
#include "Ze/LineProperties.h"

struct KUxTavrineAsset
{
    std::wstring name{};      // empty: there is none
    std::wstring libraryId{}; // of the material library that it is from

    bool operator==(const KUxTavrineAsset&) const = default;
    explicit operator bool() const { return !name.empty(); }
};

class ZOxTavrineStyleBase : public ZOxStyle
{
    TQU_META(ZOxTavrineStyleBase)

public:
    static constexpr wchar_t kLibraryField[] = L"LibraryId"; // where it is from is no part of what it is

    ~ZOxTavrineStyleBase() override;

    virtual const KUxTavrineAsset& GetAsset() const = 0;
    const std::wstring& GetTavrineLibraryId() const { return GetAsset().libraryId; }
    virtual void SetTavrineLibraryId(const std::wstring& id) = 0;
    bool CanBeSaved() const override { return bool(GetAsset()); }

protected:
    ZOxTavrineStyleBase();
};

struct ZOxRenderingData
{
    KUxTavrineAsset asset{};
    JOxColor color{0.7, 0.7, 0.7, 1};

    bool operator==(const ZOxRenderingData&) const = default;
    template <class Fields> friend void KUxStyleFields(Fields& fields, ZOxRenderingData& data)
    {
        fields(L"Asset", data.asset.name);
        fields(ZOxTavrineStyleBase::kLibraryField, data.asset.libraryId);
        fields(L"Color", data.color);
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
    const KUxTavrineAsset& GetAsset() const override { return GetData().asset; }
    void SetTavrineLibraryId(const std::wstring& id) override;
};

struct ZOxMaterialData
{
    KUxTavrineAsset asset{};
    KUxStyleLink rendering{KUxStylesManager::c_RenderingCollection, {}}; // how bodies of the material look
    bool isWeldable = false;
    double density = kDefaultDensity;

    static constexpr double kDefaultDensity = 1; // g/cm³, also of what has no material

    bool operator==(const ZOxMaterialData&) const = default;
    template <class Fields> friend void KUxStyleFields(Fields& fields, ZOxMaterialData& data)
    {
        fields(L"Asset", data.asset.name);
        fields(ZOxTavrineStyleBase::kLibraryField, data.asset.libraryId);
        fields(L"Rendering", data.rendering);
        fields(L"Weldable", data.isWeldable);
        fields(L"Density", data.density);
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
    const KUxTavrineAsset& GetAsset() const override { return GetData().asset; }
    void SetTavrineLibraryId(const std::wstring& id) override;
    TQuRef<ZOxRenderingStyle> GetRenderingStyle() const; // may be empty
    double GetDensity() const { return GetData().density; }
    void AllowWelding(); // the user agreed, though it wasn't meant for it

    static TQuRef<ZOxMaterialStyle> GetActive(const TQuDatabase& database); // the document's material; may be empty
};
