#include "DebugCommands/Materials/TavrineLibEntry.h"

#include "KU/LocalStylesManager.h"
#include "KU/MaterialStyle.h"
#include "KU/TavrineLib.h"
#include "KU/TavrineUtil.h"

namespace {
const char* GetCollectionName(TavrineAssetType type)
{
    return type == TavrineAssetType::Colors ? KUxStylesManager::c_RenderingCollection
                                            : KUxStylesManager::c_MaterialCollection;
}
} // namespace

KUxTavrineLib* TavrineLibEntry::GetLibrary() const
{
    KUxTavrineLib* const* const library = std::get_if<KUxTavrineLib*>(&m_source);
    return library ? *library : nullptr;
}

TavrineLibEntry::Records& TavrineLibEntry::Load(TavrineAssetType type)
{
    Records& records = type == TavrineAssetType::Colors ? m_appearances : m_materials;
    if (!records.empty())
        return records;
    if (KUxTavrineLib* const library = GetLibrary()) {
        for (const KUxTavrineDefinitionPtr& definition : library->GetDefinitions(GetCollectionName(type)))
            records.try_emplace(definition->GetUIName());
    } else if (const auto* const xml = std::get_if<KUxXmlElement>(&m_source)) {
        ReadXml(*xml, type);
    } else if (QOxStyles* const styles = std::get<QOxStyles*>(m_source)) {
        if (const TQuRef<ZOxStylesCollection> collection = styles->GetStylesCollection(GetCollectionName(type), false))
            for (const TQuRef<ZOxStyle>& style : collection->GetAllStyles(StylesOfDocument))
                records.try_emplace(style->GetStyleName());
    }
    return records;
}

void TavrineLibEntry::ReadXml(const KUxXmlElement& source, TavrineAssetType type)
{
    for (const KUxXmlElement& asset : source.GetChildren()) {
        const KUxXmlElement* const schema = asset.find(L"BaseSchema");
        if (!schema || !asset.attribute_exists(L"LocalUIName"))
            continue;
        const bool isMaterial = schema->attribute_value(L"Value") == L"PhysMatSchema";
        if (isMaterial == (type == TavrineAssetType::Materials))
            (isMaterial ? m_materials : m_appearances)
                .try_emplace(asset.attribute_value(L"LocalUIName"), TavrineAssetRecord{{}, asset});
    }
}

std::vector<std::wstring> TavrineLibEntry::GetAssetNames(TavrineAssetType type)
{
    std::vector<std::wstring> names;
    for (const auto& [name, unused] : Load(type))
        names.push_back(name);
    return names;
}

const TavrineAssetRecord* TavrineLibEntry::GetAsset(TavrineAssetType type, const std::wstring& name)
{
    Records& records = Load(type);
    const auto found = records.find(name);
    if (found == records.end())
        return nullptr;
    TavrineAssetRecord& record = found->second;
    if (record.asset || std::holds_alternative<KUxXmlElement>(m_source))
        return &record;
    if (KUxTavrineLib* const library = GetLibrary()) {
        record.asset = library->InstantiateAsset(GetCollectionName(type), name);
    } else {
        const TQuRef<ZOxStylesCollection> collection =
            std::get<QOxStyles*>(m_source)->GetStylesCollection(GetCollectionName(type), false);
        const auto style = TQuRefCast<ZOxTavrineStyleBase>(collection->GetStyleByName(name, StylesOfDocument));
        record.asset = style ? style->GetAsset() : nullptr;
    }
    if (!record.asset)
        return nullptr;
    record.xml = KUxXmlElement(L"Asset");
    KUxTavrineUtil::SaveIAssetInstAttr(record.xml, record.asset);
    return &record;
}

KUxXmlElement TavrineLibEntry::GetXml(std::initializer_list<TavrineAssetType> types)
{
    KUxXmlElement all(KUxXmlElement::MakeName(m_name));
    for (const TavrineAssetType type : types)
        for (const std::wstring& name : GetAssetNames(type))
            if (const TavrineAssetRecord* const record = GetAsset(type, name))
                all.push_back(record->xml);
    return all;
}
