#include "ky/Template/TemplateCopy.h"

#include "Vy-Qoj/Topology.h"
#include "WyKernel/UnitEquationParser.h"
#include "WyKernel/UnitUtil.h"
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
    if (const auto found = m_parameters.find(from); found != m_parameters.end())
        return found->second;
    const auto same = from && from->IsDocumentParameter()
                          ? TQuRefCast<KYxReal>(m_part->GetFragment()->FindVariable(from->GetName()))
                          : nullptr;
    return same && same->IsDocumentParameter() ? same : nullptr;
}

JAxResult KYxTemplateCopy::CopyParameter(const TQuRef<KYxReal>& from, const TQuRef<KYxReal>& to)
{
    if (const TQuRef<KYxReal> first = FindParameter(from); first && first != to)
        return to->SetEquation(first->GetName()); // of another stamp of the same tool
    m_parameters[from] = to;
    if (from->IsRenamed())
        if (const JAxResult error = to->Rename(to->GetFragment()->GetFreeName(from->GetName())); error.IsError())
            return error;
    if (const auto given = m_given.find(from); given != m_given.end() && !given->second.empty())
        return to->SetEquation(given->second);
    const bool isFree = from->GetDependencies().empty();
    return isFree ? to->SetEquation(from->GetEquationWithUnits()) : to->SetValue(from->GetNominalValue());
}

namespace {
std::vector<TQuRef<KYxScalar>> FindNamed(const std::wstring& expression, const TQuRef<KYxFragment>& fragment)
{
    KYxUnitContext context(fragment->GetUnitManager());
    context.SetLookupFnCtx(KYxUnitUtil::LookupIn(fragment));
    std::vector<std::wstring> names;
    if (const KYxExprTreePtr tree = KYxUnitEquationParser::ParseExpression(expression, context))
        tree->CollectNames(names);
    std::vector<TQuRef<KYxScalar>> named;
    for (const std::wstring& name : names)
        named.push_back(fragment->FindVariable(name));
    return named;
}

// What the user has said of a parameter, besides its name and value.
template <class Translate> JAxResult CopySettings(const KYxReal& from, KYxReal& to, const Translate& translate)
{
    to.SetComment(from.GetComment());
    to.SetKeyParameter(from.IsKeyParameter());
    to.SetExportedParameter(from.IsExportedParameter());
    std::vector<std::wstring> values = from.GetValueList();
    std::ranges::transform(values, values.begin(), translate);
    to.SetValueList(values);
    to.SetAllowCustomValue(from.AllowsCustomValue());
    to.SetAllowCustomOrder(from.AllowsCustomOrder());
    to.SetLengthDisplay(from.GetLengthDisplay());
    KYxRealToleranceInfo tolerance = from.GetTolerance();
    tolerance.upper = translate(tolerance.upper);
    tolerance.lower = translate(tolerance.lower);
    return to.SetTolerance(tolerance);
}
} // namespace

std::wstring KYxTemplateCopy::WriteOut(const KYxReal& original, const std::wstring& expression,
                                       KYxNamedReals& named) const
{
    constexpr size_t kLongest = 10'000;
    std::wstring text = original.NameUnits(expression);
    std::vector<TQuRef<KYxScalar>> all = FindNamed(text, original.GetFragment());
    for (size_t i = 0; i < all.size(); ++i) {
        const auto real = TQuRefCast<KYxReal>(all[i]);
        if (!real || text.size() > kLongest)
            return {};
        if (const TQuRef<KYxReal> copy = FindParameter(real)) {
            named[real->GetName()] = copy;
            continue;
        }
        const std::wstring equation = real->GetEquationWithUnits();
        text = KYxUnitEquationParser::ReplaceName(text, real->GetName(), L"(" + equation + L")");
        std::ranges::copy(FindNamed(equation, real->GetFragment()), std::back_inserter(all));
    }
    return text;
}

JAxResult KYxTemplateCopy::LinkParameters()
{
    for (const auto& [from, to] : m_parameters) {
        const auto translate = [&](const std::wstring& text) {
            KYxNamedReals named;
            return kyx::NameNow(WriteOut(*from, text, named), named);
        };
        if (const JAxResult error = CopySettings(*from, *to, translate); error.IsError())
            return error;
        const auto given = m_given.find(from);
        if (!from->GetEquationObject() || (given != m_given.end() && !given->second.empty()))
            continue;
        KYxNamedReals named;
        const std::wstring text = WriteOut(*from, from->GetEquation(), named);
        if (named.empty() || text.empty())
            continue; // it keeps its value
        if (const JAxResult error = to->SetEquation(kyx::NameNow(text, named)); error.IsError())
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
    for (const TQuRef<KYxReal>& each : table->GetParameters())
        parameters.push_back(FindParameter(each));
    std::vector<std::wstring> cells = table->GetCells();
    KYxNamedReals named;
    for (size_t i = 0; i < cells.size(); ++i)
        if (const TQuRef<KYxReal>& parameter = table->GetParameters()[i % parameters.size()];
            parameter && !cells[i].empty())
            if (const std::wstring text = WriteOut(*parameter, table->GetValue(i), named); !text.empty())
                cells[i] = text;
    to.SetTable(table->GetColumns(), parameters, cells, table->DefRow(), named);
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
