#include "Ze/StandardStyle.h"

#include "ZOSrv/SceneDoc.h"
#include "Ze/Resources.h"
#include "tqu/ValueImpl.h"

TQU_META_IMPL(ZExStandardStyle, ZOxStyle)

static const KUxStyleClassFor<ZExStandardStyle> s_class(IDS_ZE_STANDARDS);

ZExStandardStyle::ZExStandardStyle() = default;

ZExStandardStyle::~ZExStandardStyle() = default;

std::vector<TQuRef<ZOxStyle>> ZExStandardStyle::GetStyleList(std::string_view collection) const
{
    std::vector<TQuRef<ZOxStyle>> styles;
    for (const KUxStyleLink& link : GetData().styles)
        if (link.collection == collection)
            if (const TQuRef<ZOxStyle> style = KUxStylesManager::FindStyle(*GetSegment()->GetDatabase(), link))
                styles.push_back(style);
    return styles;
}

TQuRef<KUxObjectDefaultsStyle> ZExStandardStyle::ObjectDefaults() const
{
    return TQuRefCast<KUxObjectDefaultsStyle>(
        KUxStylesManager::FindStyle(*GetSegment()->GetDatabase(), GetData().objectDefaults));
}

TQuRef<ZExDimensionStyle> ZExStandardStyle::GetDimensionStyle() const
{
    return TQuRefCast<ZExDimensionStyle>(
        KUxStylesManager::FindStyle(*GetSegment()->GetDatabase(), GetData().dimensionStyle));
}

TQuRef<ZExWeldStyle> ZExStandardStyle::GetWeldStyle() const
{
    return TQuRefCast<ZExWeldStyle>(KUxStylesManager::FindStyle(*GetSegment()->GetDatabase(), GetData().weldStyle));
}

void ZExStandardStyle::OfferStyle(const ZOxStyle& style)
{
    ZExStandardData data = GetData();
    const KUxStyleLink link{style.GetCollectionName(), style.GetStyleName()};
    if (std::ranges::any_of(data.styles, [&](const KUxStyleLink& each) { return each.Names(link); }))
        return;
    data.styles.push_back(link);
    SetData(data);
}

void ZExStandardStyle::StopOffering(const KUxStyleLink& style)
{
    ZExStandardData data = GetData();
    std::erase_if(data.styles, [&](const KUxStyleLink& link) { return link.Names(style); });
    SetData(data);
}

// Offers each style once, and none that has gone.
void ZExStandardStyle::ChangeLinks(const KUxStyleLink& old, const std::wstring& name)
{
    KUxStyleOf::ChangeLinks(old, name);
    ZExStandardData data = GetData();
    std::vector<KUxStyleLink> styles;
    for (const KUxStyleLink& link : data.styles)
        if (!link.name.empty() && std::ranges::none_of(styles, [&](const auto& each) { return each.Names(link); }))
            styles.push_back(link);
    data.styles = std::move(styles);
    SetData(data);
}

TQuRef<ZExStandardStyle> ZExStandardManager::GetCurrentStandardStyle(const ZOxSceneDoc& document)
{
    const KUxStylesManager* styles = KUxStylesManager::Find(document.GetTQuDb());
    const TQuRef<ZOxStylesCollection> standards =
        styles ? styles->FindStylesCollection(ZExStandardStyle::m_sStandardCollectionName) : nullptr;
    return standards ? TQuRefCast<ZExStandardStyle>(standards->GetDefaultStyle()) : nullptr;
}

ZExStandardStyle::StandardType ZExStandardManager::GetStandardWeldType(const ZOxSceneDoc& document)
{
    const TQuRef<ZExStandardStyle> standard = GetCurrentStandardStyle(document);
    return standard ? standard->GetData().weldType : ZExStandardData::Ansi;
}

ZExStandardUtil::ZExStandardUtil(ZOxSceneDoc& document)
    : TQuInterface(document.GetTQuDb(), JAxGuidForQOxStandardUtil), m_document(document)
{
}

TQuRef<KUxObjectDefaultsStyle> ZExStandardUtil::GetObjectDefaults() const
{
    const TQuRef<ZExStandardStyle> standard = ZExStandardManager::GetCurrentStandardStyle(m_document);
    return standard ? standard->ObjectDefaults() : nullptr;
}

ZExStylesOfStandard::ZExStylesOfStandard(ZOxSceneDoc& document)
    : TQuInterface(document.GetTQuDb(), JAxGuidForZExStandardStyles), m_document(document)
{
}

SmartPtr<ZExFeatureControlFrameStyleWrapper> ZExStylesOfStandard::GetFCFStyle() const
{
    const TQuRef<ZExStandardStyle> standard = ZExStandardManager::GetCurrentStandardStyle(m_document);
    if (!standard)
        return nullptr;
    const ZExOfferedSymbols& symbols = standard->GetData().symbols;
    return new ZExFeatureControlFrameStyleWrapper(symbols.tolerances, symbols.modifiers, symbols.further);
}
