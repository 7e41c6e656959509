#include "ky/Template/TemplateCopy.h"

#include "Vy-Qoj/Topology.h"
#include "WyKernel/UnitEquationParser.h"
#include "ky/Template/TemplateTable.h"

#include <algorithm>

JAxResult KYxTemplateCopy::Copy(const Step& from, Step& to)
{
    const JAxResult result = from->CopyTo(*this, to);
    if (result.IsOk())
        m_copies[from] = to;
    return result;
}

// --- Parameters ------------------------------------------------------------------------------------------------------

TQuRef<KYxReal> KYxTemplateCopy::FindParameter(const TQuRef<KYxReal>& from) const
{
    const auto found = m_parameters.find(from);
    return found == m_parameters.end() ? nullptr : found->second;
}

JAxResult KYxTemplateCopy::CopyParameter(const TQuRef<KYxReal>& from, const TQuRef<KYxReal>& to)
{
    if (const TQuRef<KYxReal> first = FindParameter(from); first && first != to)
        return to->SetEquation(first->GetName()); // of another stamp of the same tool
    m_parameters[from] = to;
    to->SetLengthDisplay(from->GetLengthDisplay());
    if (const auto given = m_given.find(from); given != m_given.end() && !given->second.empty())
        return to->SetEquation(given->second);
    if (const JAxResult error = to->SetTolerance(from->GetTolerance()); error.IsError())
        return error;
    // Names mean something else here, see LinkParameters.
    const bool isFree = from->GetDependencies().empty();
    return isFree ? to->SetEquation(from->GetEquationWithUnits()) : to->SetValue(from->GetNominalValue());
}

JAxResult KYxTemplateCopy::LinkParameters()
{
    constexpr size_t kLongest = 10'000;
    for (const auto& [from, to] : m_parameters) {
        const TQuRef<KYxEquation> equation = from->GetEquationObject();
        const auto given = m_given.find(from);
        if (!equation || (given != m_given.end() && !given->second.empty()))
            continue;
        std::wstring text = from->GetEquationWithUnits();
        KYxUnitEquationParser::NewNames names;
        std::vector<TQuRef<KYxNode>> named = equation->GetDependencies();
        const auto isThere = [](const TQuRef<KYxNode>& each) { return bool(TQuRefCast<KYxReal>(each)); };
        for (size_t i = 0; i < named.size() && text.size() <= kLongest && isThere(named[i]); ++i) {
            const auto real = TQuRefCast<KYxReal>(named[i]);
            if (const auto copy = m_parameters.find(real); copy != m_parameters.end()) {
                names[real->GetName()] = copy->second->GetName();
                continue;
            }
            // What doesn't come along is written out.
            text =
                KYxUnitEquationParser::ReplaceName(text, real->GetName(), L"(" + real->GetEquationWithUnits() + L")");
            if (const TQuRef<KYxEquation> further = real->GetEquationObject())
                named.insert(named.end(), further->GetDependencies().begin(), further->GetDependencies().end());
        }
        if (names.empty() || text.size() > kLongest || !std::ranges::all_of(named, isThere))
            continue; // it keeps its value
        if (const JAxResult error = to->SetEquation(KYxUnitEquationParser::ReplaceNames(text, names)); error.IsError())
            return error;
    }
    return {};
}

// --- References ------------------------------------------------------------------------------------------------------

TQuRef<KYxNode> KYxTemplateCopy::CopyOf(const TQuRef<KYxNode>& node) const
{
    const auto found = m_copies.find(node);
    return found == m_copies.end() ? nullptr : found->second;
}

KYxWorkReference KYxTemplateCopy::FindCopied(const KYxWorkReference& reference) const
{
    if (!TQuRefCast<KYxBody>(reference.node))
        return {.node = CopyOf(reference.node), .isMidpoint = reference.isMidpoint};
    const std::vector<uint32_t> makers = vyx::get_features(reference.entity);
    const auto isCopied = [&](uint32_t maker) { return bool(CopyOf(reference.node->GetFragment()->GetNode(maker))); };
    if (makers.empty() || !std::ranges::all_of(makers, isCopied))
        return {};
    return {m_body, Rename(reference.entity), reference.isMidpoint};
}

// Names tell the numbers of the features, "7.top", and those of the curves that made the sides, "7.side12".
_GeomId KYxTemplateCopy::Rename(const _GeomId& entity) const
{
    const TQuRef<KYxFragment> fragment = m_copies.begin()->first->GetFragment();
    const std::string& text = entity.text;
    std::string renamed;
    for (size_t i = 0; i < text.size();) {
        const size_t end = std::min(text.find_first_not_of("0123456789", i), text.size());
        if (end == i) {
            renamed += text[i++];
            continue;
        }
        const std::string number = text.substr(i, end - i);
        const bool isFeature = text.compare(end, 1, ".") == 0, isCurve = renamed.ends_with("side");
        const TQuRef<KYxNode> copy =
            isFeature || isCurve ? CopyOf(fragment->GetNode(static_cast<uint32_t>(std::stoul(number)))) : nullptr;
        renamed += copy ? std::to_string(copy->GetNodeId()) : number;
        i = end;
    }
    // The faces beside an edge or a vertex stand in the order of their names.
    if (renamed.find('|') == std::string::npos || renamed.find('~') != std::string::npos)
        return {renamed};
    std::vector<std::string> faces;
    for (size_t start = 1, end; start <= renamed.size(); start = end + 1) {
        end = std::min(renamed.find('|', start), renamed.size());
        faces.push_back(renamed.substr(start, end - start));
    }
    std::ranges::sort(faces);
    renamed.resize(1);
    for (const std::string& face : faces)
        renamed += (renamed.size() > 1 ? "|" : "") + face;
    return {renamed};
}

void KYxTemplateCopy::CopyTable(const TQuRef<KYxTemplateArg>& from, KYxTemplateFeature& to) const
{
    const auto table = from ? TQu::FindAttribute<KYxTemplateTableArgAttr>(*from) : nullptr;
    if (!table)
        return;
    std::vector<TQuRef<KYxReal>> parameters;
    for (const TQuRef<KYxReal>& each : table->GetParameters()) {
        const auto copy = m_parameters.find(each);
        parameters.push_back(copy == m_parameters.end() ? TQuRef<KYxReal>() : copy->second);
    }
    to.SetTable(table->GetColumns(), parameters, table->GetCells(), table->DefRow());
}

TQuRef<KYxTemplateFeature> KYxTemplateCopy::Group(const std::wstring& kind, const std::vector<Step>& steps,
                                                  const std::vector<TQuRef<KYxTemplateArg>>& args)
{
    const auto group = m_part->NewFeature<KYxTemplateFeature>(kind);
    for (const Step& step : steps)
        group->Add(step);
    group->m_args = args;
    return group;
}
