#include "DebugCommands/Materials/TavrineCompareState.h"

#include <algorithm>

void TavrineCompareState::Compare(TavrineLibEntry& base, TavrineLibEntry& compare, TavrineAssetType type)
{
    m_results.clear();
    m_base = &base;
    m_compare = &compare;
    m_type = type;
    std::vector<std::wstring> remaining = base.GetAssetNames(type);
    for (const std::wstring& name : compare.GetAssetNames(type)) {
        if (std::erase(remaining, name) == 0) {
            m_results.push_back({TavrineCompareResult::CompareOnly, name});
            continue;
        }
        const TavrineAssetRecord *const one = base.GetAsset(type, name), *const other = compare.GetAsset(type, name);
        TavrineCompareResult result{TavrineCompareResult::Different, name,
                                    KUxXmlElement(KUxXmlElement::MakeName(name))};
        if (one && other && one->asset && other->asset ? !one->asset->GetData().HasSameContents(other->asset->GetData())
                                                       : FindDifference(name, result.xml))
            m_results.push_back(std::move(result));
    }
    for (const std::wstring& name : remaining)
        m_results.push_back({TavrineCompareResult::BaseOnly, name});
}

const KUxXmlElement& TavrineCompareState::GetXml(size_t index)
{
    TavrineCompareResult& result = m_results[index];
    if (!result.xml.GetChildren().empty() || !result.xml.GetAttributes().empty())
        return result.xml;
    if (result.kind == TavrineCompareResult::Different)
        FindDifference(result.name, result.xml);
    else if (const TavrineAssetRecord* const record =
                 (result.kind == TavrineCompareResult::BaseOnly ? m_base : m_compare)->GetAsset(m_type, result.name))
        result.xml = record->xml;
    return result.xml;
}

KUxXmlElement TavrineCompareState::GetXmlOfKind(TavrineCompareResult::EKind kind)
{
    KUxXmlElement all(L"Compare_Result");
    all[L"Asset_Type"] = m_type == TavrineAssetType::Colors ? L"Colors" : L"Materials";
    all[L"Baseline"] = m_base->GetName();
    all[L"Compare"] = m_compare->GetName();
    for (const auto& [ofGroup, name] : {std::pair(TavrineCompareResult::BaseOnly, L"Base_Only"),
                                        std::pair(TavrineCompareResult::CompareOnly, L"Compare_Only"),
                                        std::pair(TavrineCompareResult::Different, L"Diff")}) {
        if (kind != TavrineCompareResult::All && kind != ofGroup)
            continue;
        KUxXmlElement& group = all.push_back(KUxXmlElement(name));
        for (size_t i = 0; i < m_results.size(); ++i)
            if (m_results[i].kind == ofGroup)
                group.push_back(GetXml(i));
    }
    return all;
}

// --- Differences between elements ------------------------------------------------------------------------------------

bool TavrineCompareState::FindDifference(const std::wstring& name, KUxXmlElement& output) const
{
    static const KUxXmlElement none; // of an asset that can't be read
    const TavrineAssetRecord *const one = m_base->GetAsset(m_type, name), *const other =
                                                                              m_compare->GetAsset(m_type, name);
    return FindDifference(one ? one->xml : none, other ? other->xml : none, output);
}

bool TavrineCompareState::FindDifference(const KUxXmlElement& base, const KUxXmlElement& compare, KUxXmlElement& output)
{
    const size_t before = output.GetChildren().size();
    const auto addValues = [&](const std::wstring& name, const std::wstring& one, const std::wstring& other) {
        KUxXmlElement& change = output.push_back(KUxXmlElement(name));
        change[L"Baseline"] = one;
        change[L"Compare"] = other;
    };
    auto attributes = compare.GetAttributes();
    for (const auto& [name, value] : base.GetAttributes()) {
        const auto found = std::ranges::find(attributes, name, [](const auto& each) { return each.first; });
        if (found == attributes.end() || found->second != value)
            addValues(name, value, found == attributes.end() ? L"" : found->second);
        if (found != attributes.end())
            attributes.erase(found);
    }
    for (const auto& [name, value] : attributes)
        addValues(name, L"", value);

    const auto addChild = [&](const KUxXmlElement& child, const wchar_t* missing) {
        KUxXmlElement& change = output.push_back(KUxXmlElement(child.GetName()));
        change[missing] = L"";
        change.push_back(child);
    };
    std::vector<const KUxXmlElement*> children;
    for (const KUxXmlElement& child : compare.GetChildren())
        children.push_back(&child);
    for (const KUxXmlElement& child : base.GetChildren()) {
        const auto found = std::ranges::find(children, child.GetName(), &KUxXmlElement::GetName);
        if (found == children.end()) {
            addChild(child, L"Compare");
            continue;
        }
        KUxXmlElement change(child.GetName());
        if (FindDifference(child, **found, change))
            output.push_back(std::move(change));
        children.erase(found);
    }
    for (const KUxXmlElement* child : children)
        addChild(*child, L"Base");
    return output.GetChildren().size() > before;
}
