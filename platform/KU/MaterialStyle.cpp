/*
 * Keeps materials and appearances as styles around Tavrine assets. A material stores its asset
 * without the appearance, plus a reference by name to an appearance style; GetAsset joins the two
 * again on demand. Stored assets are fixed and shared, so a change is made on a clone that then
 * replaces the old one through SetOwnAsset or SetData. The cache in GetAsset depends on this,
 * because it notices replaced assets, not altered ones.
 */
#include "KU/MaterialStyle.h"

#include "KU/MaterialLook.h"
#include "KU/Resources.h"
#include "KU/TavrineUtil.h"
#include "tqu/ValueImpl.h"

TQU_META_IMPL(ZOxTavrineStyleBase, ZOxStyle)
TQU_META_IMPL(ZOxRenderingStyle, ZOxTavrineStyleBase)
TQU_META_IMPL(ZOxMaterialStyle, ZOxTavrineStyleBase)

static const KUxStyleClassFor<ZOxRenderingStyle> s_renderingClass(MSG_KU_APPEARANCES);
static const KUxStyleClassFor<ZOxMaterialStyle> s_materialClass(MSG_KU_MATERIALS);

using Defs = KUxTavrineDefs;

namespace {
// Comes last, after names and connections are set on a new asset. Null passes through.
KUxTavrineAssetPtr Fixed(const KUxTavrineAssetPtr& asset)
{
    if (asset)
        asset->Fix();
    return asset;
}
} // namespace

// --- Both ------------------------------------------------------------------------------------------------------------

ZOxTavrineStyleBase::ZOxTavrineStyleBase() = default;
ZOxTavrineStyleBase::~ZOxTavrineStyleBase() = default;

KUxTavrineAssetPtr ZOxTavrineStyleBase::GetAsset() const
{
    const KUxTavrineAssetPtr& own = GetOwnAsset();
    const KUxTavrineAssetPtr appearance = GetAppearance();
    if (!own)
        return {};
    // The joined asset is made again when either part was replaced or the style was renamed. At
    // first m_whole is empty, so the comparison with own is already true and m_whole.asset isn't
    // dereferenced.
    if (own != m_whole.own || appearance != m_whole.appearance || m_whole.asset->GetUIName() != GetStyleName()) {
        const KUxTavrineAssetPtr asset = CopyFor(own);
        // Connects to the clone, so the stored asset stays without an appearance.
        asset->SetConnected(Defs::s_appearance_aspects, appearance);
        m_whole = {own, appearance, Fixed(asset)};
    }
    return m_whole.asset;
}

// The clone takes the style's name, whatever the asset was called before. Null gives null.
KUxTavrineAssetPtr ZOxTavrineStyleBase::CopyFor(const KUxTavrineAssetPtr& asset) const
{
    const KUxTavrineAssetPtr copy = asset ? asset->DeepClone() : nullptr;
    if (copy)
        copy->SetUIName(GetStyleName());
    return copy;
}

std::wstring ZOxTavrineStyleBase::GetTavrineLibraryId() const
{
    return GetOwnAsset() ? GetOwnAsset()->GetLibraryId() : std::wstring();
}

void ZOxTavrineStyleBase::SetTavrineLibraryId(const std::wstring& id)
{
    if (!GetOwnAsset() || GetTavrineLibraryId() == id)
        return;
    // The stored asset is fixed and may also be held by the cache or by callers, so the id goes
    // into a clone.
    const KUxTavrineAssetPtr asset = GetOwnAsset()->DeepClone();
    asset->SetLibraryId(id);
    SetOwnAsset(asset);
}

// --- Appearances -----------------------------------------------------------------------------------------------------

ZOxRenderingStyle::ZOxRenderingStyle() = default;
ZOxRenderingStyle::~ZOxRenderingStyle() = default;

void ZOxRenderingStyle::SetAsset(const KUxTavrineAssetPtr& asset)
{
    // The caller's asset is neither renamed nor fixed, since only the clone is stored.
    SetOwnAsset(CopyFor(asset));
}

void ZOxRenderingStyle::SetOwnAsset(const KUxTavrineAssetPtr& asset)
{
    SetData({Fixed(asset)});
}

// Reads both value lists into fresh data and compares the contents of the assets. If either has no
// asset the answer is false, even when both lack one.
bool KUxMaterialLook::AreSame(const KUxStyleValues& appearance, const KUxStyleValues& other)
{
    const auto read = [](const KUxStyleValues& values) {
        ZOxRenderingData data;
        KUxStyleFieldReader reader(values);
        KUxStyleFields(reader, data);
        return data.asset;
    };
    const KUxTavrineAssetPtr one = read(appearance), two = read(other);
    return one && two && one->GetData().HasSameContents(two->GetData());
}

// --- Materials -------------------------------------------------------------------------------------------------------

ZOxMaterialStyle::ZOxMaterialStyle() = default;
ZOxMaterialStyle::~ZOxMaterialStyle() = default;

void ZOxMaterialStyle::SetOwnAsset(const KUxTavrineAssetPtr& asset)
{
    // Starts from the present data, so that the reference to the appearance and the other values
    // survive.
    ZOxMaterialData data = GetData();
    data.asset = Fixed(asset);
    SetData(data);
}

// Takes a whole asset apart: the connected appearance goes into an appearance style of the
// document, and the material keeps the rest with that style's name.
void ZOxMaterialStyle::SetAsset(const KUxTavrineAssetPtr& asset)
{
    const KUxTavrineAssetPtr appearance =
        KUxTavrineUtil::GetConnectedAsset(asset, Defs::s_appearance_aspects, Defs::s_asset_type_appearance);
    ZOxMaterialData data = GetData();
    data.asset = CopyFor(asset);
    // An asset without an appearance thus leaves the material without one, instead of with its
    // former one.
    data.rendering.name.clear();
    if (appearance) {
        const TQuRef<ZOxStylesCollection> appearances =
            KUxStylesManager::Of(*GetSegment()->GetDatabase()).GetStylesCollection(data.rendering.collection);
        // The repaired name is used for the search, the new style and the reference alike;
        // otherwise the material wouldn't find its appearance again.
        data.rendering.name = ZOxStyle::RepairStyleName(appearance->GetUIName());
        TQuRef<ZOxStyle> style = appearances->GetStyleByName(data.rendering.name, StylesOfDocument);
        if (!style)
            style = appearances->AddStyle(data.rendering.name);
        // An appearance with the same contents is left alone. A different one of that name is
        // overwritten, which shows in every material that refers to it.
        if (const auto rendering = TQuRefCast<ZOxRenderingStyle>(style);
            rendering &&
            (!rendering->GetAsset() || !rendering->GetAsset()->GetData().HasSameContents(appearance->GetData())))
            rendering->SetAsset(appearance);
        data.asset->SetConnected(Defs::s_appearance_aspects, nullptr);
    }
    // Fixed only now, because the connection had to be removed from the clone first.
    data.asset = Fixed(data.asset);
    SetData(data);
}

KUxTavrineAssetPtr ZOxMaterialStyle::GetAppearance() const
{
    // The appearance style caches its asset too, so this stays the same one until the appearance
    // changes, and the material's cache holds.
    const TQuRef<ZOxRenderingStyle> rendering = GetRenderingStyle();
    return rendering ? rendering->GetAsset() : nullptr;
}

double ZOxMaterialStyle::GetDensity() const
{
    return KUxTavrineUtil::GetDensity(GetOwnAsset());
}

TQuRef<ZOxRenderingStyle> ZOxMaterialStyle::GetRenderingStyle() const
{
    // Looked up by name at each call, so a replaced style is found. An empty name means no
    // appearance; with a name, the material must already be in a database.
    return GetData().rendering.name.empty() ? nullptr
                                            : TQuRefCast<ZOxRenderingStyle>(KUxStylesManager::FindStyle(
                                                  *GetSegment()->GetDatabase(), GetData().rendering));
}

TQuRef<ZOxMaterialStyle> ZOxMaterialStyle::GetActive(const TQuDatabase& database)
{
    const KUxStylesManager* manager = KUxStylesManager::Find(database);
    // Like the active lighting style, this is the collection's default, and looking for it makes
    // no collection.
    const TQuRef<ZOxStylesCollection> collection =
        manager ? manager->FindStylesCollection(GetInternalStylesCollectionNameStatic()) : nullptr;
    return collection ? TQuRefCast<ZOxMaterialStyle>(collection->GetDefaultStyle()) : nullptr;
}

void ZOxMaterialStyle::AllowWelding()
{
    ZOxMaterialData data = GetData();
    data.isWeldable = true;
    SetData(data);
}
