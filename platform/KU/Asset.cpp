/*
 * Holds the table of schemas and the assets that follow them. An asset stores only values that
 * differ from its schema's defaults, so a lookup tries its own properties first and then the
 * schema. Connected assets form a tree, which cloning, fixing and comparing walk recursively. A
 * fixed asset refuses changes: an editor works on a deep clone, sets what it needs and then calls
 * Update, since the setters tell no observer. A definition holds a clone of its own and hands out
 * further clones.
 */
#include "KU/Asset.h"

#include <algorithm>

using Defs = KUxTavrineDefs;

namespace morvanta::platform::assets {

// --- Schemas ---------------------------------------------------------------------------------------------------------

namespace {

constexpr JOxColor kWhite{1, 1, 1};

Schema MakeSchema(const wchar_t* name, const wchar_t* type, Properties properties = {})
{
    // The literals decide the type in the variant: 0 becomes int32_t and L"" a wstring.
    // SetProperty later accepts only that type. A property that the caller has passed already
    // wins, as insert replaces nothing.
    properties.insert({{Defs::s_shared_asset, 0}, {Defs::s_thumbnail, L""}, {Defs::s_thumbnail_type, L""}});
    return {name, type, std::move(properties)};
}

// An appearance whose colour counts only while the toggle has that value.
Schema MakeAppearance(const wchar_t* name, const wchar_t* color, const wchar_t* toggle = L"", const Value& on = {})
{
    Schema schema = MakeSchema(name, Defs::s_asset_type_appearance, {{color, kWhite}});
    schema.colorProperty = color;
    schema.toggleProperty = toggle;
    schema.toggleValue = on;
    // The toggle starts as false or 0, in the same type as the value that turns the colour on. For
    // HardwoodSchema that value is 1, so the default is int32_t 0 and the tint is off; for
    // MetalSchema it is true, so the default is false.
    if (*toggle)
        schema.defaults[toggle] = std::holds_alternative<bool>(on) ? Value(false) : Value(0);
    return schema;
}

const std::vector<Schema>& Schemas()
{
    // Built at the first call and constant from then on, so the pointers that Schema::Find gives
    // into it stay valid.
    static const std::vector<Schema> schemas = {
        MakeSchema(Defs::s_material_schema, Defs::s_asset_type_material),
        MakeSchema(Defs::s_structural_schema, Defs::s_asset_type_structural, {{L"structural_density", 1.0}}),
        MakeSchema(Defs::s_texture_schema, Defs::s_asset_type_texture,
                   {{L"texture_file", L""},
                    {L"texture_scale_x", 1.0},
                    {L"texture_scale_y", 1.0},
                    {L"texture_offset_x", 0.0},
                    {L"texture_offset_y", 0.0},
                    {L"texture_rotation", 0.0},
                    {L"texture_scale_locked", true},
                    {L"texture_offset_locked", false},
                    {L"texture_tint", JOxColor{0, 0, 0, 0}}}),
        MakeAppearance(Defs::s_generic_schema, L"generic_diffuse"),
        MakeAppearance(L"HardwoodSchema", L"hardwood_tint_color", L"hardwood_tint_enabled", 1),
        MakeAppearance(L"WaterSchema", L"water_tint_color", L"water_tint_enable", 7),
        MakeAppearance(L"WallPaintSchema", L"wallpaint_color"),
        MakeAppearance(L"CeramicSchema", L"ceramic_color"),
        MakeAppearance(L"ConcreteSchema", L"concrete_color"),
        MakeAppearance(L"GlazingSchema", L"glazing_transmittance_map", L"glazing_transmittance_color", 6),
        MakeAppearance(L"MasonryCMUSchema", L"masonrycmu_color"),
        MakeAppearance(L"MetalSchema", L"common_Tint_color", L"common_Tint_toggle", true),
        MakeAppearance(L"MetallicPaintSchema", L"metallicpaint_base_color"),
        MakeAppearance(L"MirrorSchema", L"mirror_tintcolor"),
        MakeAppearance(L"PlasticVinylSchema", L"plasticvinyl_color"),
        MakeAppearance(L"SolidGlassSchema", L"solidglass_transmittance_custom_color", L"solidglass_transmittance", 6),
        MakeAppearance(L"StoneSchema", L"common_Tint_color", L"common_Tint_toggle", true),
        MakeAppearance(L"FacetraMetalSchema", L"metal_f0"),
        MakeAppearance(L"FacetraOpaqueSchema", L"opaque_albedo"),
        MakeAppearance(L"FacetraTransparentSchema", L"transparent_color"),
        MakeAppearance(L"FacetraLayeredSchema", L"layered_bottom_f0"),
    };
    return schemas;
}

} // namespace

const Schema* Schema::Find(std::wstring_view name)
{
    const auto found = std::ranges::find(Schemas(), name, &Schema::name);
    return found == Schemas().end() ? nullptr : &*found;
}

// --- Assets ----------------------------------------------------------------------------------------------------------

bool AssetData::HasSameContents(const AssetData& other) const
{
    // Maps are sorted by key, so equal contents line up pair by pair. Only stored properties are
    // compared, not the defaults behind them.
    return schema == other.schema && properties == other.properties &&
           std::ranges::equal(connected, other.connected, [](const auto& one, const auto& two) {
               // Below the top the user's names do count, while library ids count at no depth.
               return one.first == two.first && one.second->GetUIName() == two.second->GetUIName() &&
                      one.second->GetData().HasSameContents(two.second->GetData());
           });
}

std::wstring IAssetInstance::GetAssetType() const
{
    const Schema* schema = Schema::Find(m_data.schema);
    return schema ? schema->type : std::wstring();
}

// The pointer leads into this asset or into the schema table. One into the asset dangles once
// SetProperty has erased that value, so copy it before making changes.
const Value* IAssetInstance::FindProperty(const std::wstring& name) const
{
    if (const auto own = m_data.properties.find(name); own != m_data.properties.end())
        return &own->second;
    const Schema* schema = Schema::Find(m_data.schema);
    if (!schema)
        return nullptr;
    const auto found = schema->defaults.find(name);
    return found == schema->defaults.end() ? nullptr : &found->second;
}

SmartPtr<IAssetInstance> IAssetInstance::GetConnected(const std::wstring& purpose) const
{
    const auto found = m_data.connected.find(purpose);
    return found == m_data.connected.end() ? nullptr : found->second;
}

SmartPtr<IAssetDefinition> IAssetInstance::GetDefinition() const
{
    return MakeCounted<IAssetDefinition>(*this);
}

SmartPtr<IAssetInstance> IAssetInstance::DeepClone() const
{
    AssetData data = m_data;
    // Copying the data copied only the pointers. Without this loop a change to the clone's picture
    // would also change the original's.
    for (auto& [purpose, asset] : data.connected)
        asset = asset->DeepClone();
    return MakeCounted<IAssetInstance>(std::move(data));
}

bool IAssetInstance::SetUIName(const std::wstring& name)
{
    if (!m_isFixed)
        m_data.name = name;
    return !m_isFixed;
}

bool IAssetInstance::SetLibraryId(const std::wstring& id)
{
    if (!m_isFixed)
        m_data.libraryId = id;
    return !m_isFixed;
}

bool IAssetInstance::SetProperty(const std::wstring& name, const Value& value)
{
    const Schema* schema = Schema::Find(m_data.schema);
    const auto known = schema ? schema->defaults.find(name) : Properties::const_iterator();
    // The type must match exactly. For texture_scale_x, whose default is 1.0, the double 2.0 is
    // stored, but an int32_t 2 is refused. The check for a schema comes before the iterator is
    // used, which is meaningless without one.
    if (m_isFixed || !schema || known == schema->defaults.end() || known->second.index() != value.index())
        return false;
    // Setting the default again removes the stored value, so an asset put back to 1.0 has the same
    // contents as one never changed.
    if (known->second == value)
        m_data.properties.erase(name);
    else
        m_data.properties[name] = value;
    return true;
}

// The asset is shared, not cloned. Null erases the entry, so the map gets no null pointers here,
// and DeepClone and Fix rely on that. Connections must not form a loop, as both recurse to the
// end.
bool IAssetInstance::SetConnected(const std::wstring& purpose, const SmartPtr<IAssetInstance>& asset)
{
    if (m_isFixed)
        return false;
    if (asset)
        m_data.connected[purpose] = asset;
    else
        m_data.connected.erase(purpose);
    return true;
}

void IAssetInstance::Fix()
{
    m_isFixed = true;
    for (const auto& [purpose, asset] : m_data.connected)
        asset->Fix();
}

void IAssetInstance::Update()
{
    // Runs over a copy, because an observer may add or remove observers while it is told. The
    // count skips those removed meanwhile, which may no longer exist; those added meanwhile wait
    // for the next Update.
    for (IObserver* observer : std::vector(m_observers))
        if (std::ranges::count(m_observers, observer))
            observer->OnAssetChanged(*this);
}

// --- Definitions -----------------------------------------------------------------------------------------------------

IAssetDefinition::IAssetDefinition(const IAssetInstance& asset) : m_asset(asset.DeepClone()) {}

// Contents aren't compared. Two definitions without a library id are the same as soon as their
// names match.
bool IAssetDefinition::IsSame(const IAssetDefinition& other) const
{
    return GetUIName() == other.GetUIName() && GetLibraryId() == other.GetLibraryId();
}

} // namespace morvanta::platform::assets
