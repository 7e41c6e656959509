// What materials and the appearances of surfaces are made of. The schema of an asset says which properties it has.
// Other assets can be connected to it: a picture to an appearance, and to a material its appearance and its physics.
//
// A style keeps its asset as it is: that one is fixed. Whoever edits takes a deep copy, changes that, and gives it to
// the style in a change request.
#pragma once

#include "JOData/Color.h"
#include "Windows/SmartPtr.h"

#include <cstdint>
#include <map>
#include <string>
#include <string_view>
#include <variant>
#include <vector>

struct KUxTavrineDefs
{
    // Types of assets.
    static constexpr wchar_t s_asset_type_material[] = L"Material";
    static constexpr wchar_t s_asset_type_appearance[] = L"Appearance";
    static constexpr wchar_t s_asset_type_structural[] = L"Structural";
    static constexpr wchar_t s_asset_type_texture[] = L"Texture";
    // What is connected to a material.
    static constexpr wchar_t s_appearance_aspects[] = L"appearance_aspects";
    static constexpr wchar_t s_physical_aspects[] = L"physmat_aspects";
    // The plainest schema of each type.
    static constexpr wchar_t s_material_schema[] = L"MaterialSchema";
    static constexpr wchar_t s_generic_schema[] = L"GenericSchema";
    static constexpr wchar_t s_structural_schema[] = L"StructuralSchema";
    static constexpr wchar_t s_texture_schema[] = L"TextureSchema";
    // Properties of every asset.
    static constexpr wchar_t s_shared_asset[] = L"common_Shared_Asset";     // 1: others use it too
    static constexpr wchar_t s_thumbnail[] = L"common_Thumbnail";           // the path of a picture; may be empty
    static constexpr wchar_t s_thumbnail_type[] = L"common_Thumbnail_Type"; // the body that it shows
};

namespace morvanta::platform::assets {

class IAssetDefinition;
class IAssetInstance;

using Value = std::variant<bool, int32_t, double, JOxColor, std::wstring>;
using Properties = std::map<std::wstring, Value>;
// By what they are for: one of KUxTavrineDefs, or the property in whose place a picture stands.
using Connected = std::map<std::wstring, SmartPtr<IAssetInstance>>;

struct Schema
{
    std::wstring name;
    std::wstring type;
    Properties defaults; // all that an asset of the schema has

    // Where an appearance has its colour. Some have it only while another property has a value.
    std::wstring colorProperty{}, toggleProperty{};
    Value toggleValue{};

    static const Schema* Find(std::wstring_view name); // null: nobody knows such assets
};

struct AssetData
{
    std::wstring schema{};
    std::wstring name{};      // as the user reads it
    std::wstring libraryId{}; // of the library that it is from; empty: made in a document
    Properties properties{};  // that aren't as in the schema
    Connected connected{};

    bool HasSameContents(const AssetData& other) const; // whatever names and libraries they have
};

class IAssetInstance : public CountedObj
{
public:
    class IObserver
    {
    public:
        virtual void OnAssetChanged(IAssetInstance& asset) = 0;

    protected:
        ~IObserver() = default;
    };

    explicit IAssetInstance(AssetData data) : m_data(std::move(data)) {}

    const AssetData& GetData() const { return m_data; }
    const std::wstring& GetSchemaName() const { return m_data.schema; }
    std::wstring GetAssetType() const; // one of KUxTavrineDefs; empty for an unknown schema
    const std::wstring& GetUIName() const { return m_data.name; }
    const std::wstring& GetLibraryId() const { return m_data.libraryId; }
    const Value* FindProperty(const std::wstring& name) const; // its own or the schema's; null: it has none such
    SmartPtr<IAssetInstance> GetConnected(const std::wstring& purpose) const;
    SmartPtr<IAssetDefinition> GetDefinition() const;

    SmartPtr<IAssetInstance> DeepClone() const; // which isn't fixed, and nobody observes it

    // --- Changes. False, and nothing happens, when the asset is fixed, or the schema has no such property.
    bool SetUIName(const std::wstring& name);
    bool SetLibraryId(const std::wstring& id);
    bool SetProperty(const std::wstring& name, const Value& value);
    bool SetConnected(const std::wstring& purpose, const SmartPtr<IAssetInstance>& asset); // null: none
    void Fix(); // for good, with what is connected

    void Update(); // after one or several changes: tells the observers

    // --- For other modules
    void AddObserver(IObserver* observer) { m_observers.push_back(observer); }
    void RemoveObserver(IObserver* observer) { std::erase(m_observers, observer); }

private:
    AssetData m_data;
    std::vector<IObserver*> m_observers;
    bool m_isFixed = false;
};

// An asset as a library offers it.
class IAssetDefinition : public CountedObj
{
public:
    explicit IAssetDefinition(const IAssetInstance& asset);

    const std::wstring& GetUIName() const { return m_asset->GetUIName(); }
    const std::wstring& GetLibraryId() const { return m_asset->GetLibraryId(); } // empty: only a document has it
    std::wstring GetAssetType() const { return m_asset->GetAssetType(); }
    SmartPtr<IAssetInstance> MakeInstance() const { return m_asset->DeepClone(); }
    bool IsSame(const IAssetDefinition& other) const; // it has the same name in the same library

private:
    SmartPtr<IAssetInstance> m_asset;
};

} // namespace morvanta::platform::assets

using KUxTavrineAssetPtr = SmartPtr<morvanta::platform::assets::IAssetInstance>;
using KUxTavrineDefinitionPtr = SmartPtr<morvanta::platform::assets::IAssetDefinition>;
