/*
 * Holds the nodes of one component as a graph, and its parameters by id and by name. New nodes
 * pass through Enter, which gives them their fragment before observers hear of them; parameters
 * with an expression come from NewReal, which checks a name in the text, sets the equation and
 * lists them. The walks over the graph keep their own stack or queue and skip deleted nodes, which
 * stay in the lists as empty references. After loading, the two directions of the graph are made
 * to agree.
 */
#include "WyKernel/Fragment.h"

#include "WyKernel/Births.h"
#include "WyKernel/Resources.h"
#include "WyKernel/UnitEquationParser.h"
#include "WyKernel/UnitUtil.h"
#include "tqu/DumpRef.h"
#include "tqu/ValueImpl.h"

TQU_META_IMPL(KYxFragment, TQuIDed)

KYxFragment::KYxFragment(const TQuRef<TQuIDed>& owner, const TQuRef<KYxUnitManager>& units)
{
    BelongTo(owner, units);
}

void KYxFragment::BelongTo(const TQuRef<TQuIDed>& owner, const TQuRef<KYxUnitManager>& units)
{
    m_owner = owner;
    m_units = units;
}

TQuRef<KYxNode> KYxFragment::GetNode(uint32_t nodeId) const
{
    const TQuRef<KYxNode> node = TQuRefCast<KYxNode>(GetSegment()->Find(nodeId));
    // The segment can hold nodes of other fragments too; the id of one of those counts as not
    // found.
    return node && node->GetFragment().get() == this ? node : nullptr;
}

void KYxFragment::Enter(KYxNode& node)
{
    KYxBirths::Note(node);
    // Notify finds whom to tell through m_fragment and stays silent without it, so this has to be
    // set first.
    node.m_fragment = TQuRef<TQuIDed>(this);
    node.Notify(KYxNodeEvent::Added);
}

TQuRef<KYxScalar> KYxFragment::FindVariable(const std::wstring& name) const
{
    const TQuRef<KYxScalar>* found = m_names.Find(name);
    return found ? *found : nullptr;
}

JAxResult KYxFragment::NewDimension(std::wstring_view text, const KYxUnitComplex& unit, TQuRef<KYxReal>& real)
{
    // Numbers whose names are taken are passed over: with 3 next and d3 taken, the result is d4,
    // and 5 is next. After an error the counter stays, so the same number is tried again.
    uint32_t number = m_nextDimension;
    while (FindVariable(GetDimensionName(number)))
        ++number;
    const JAxResult error = NewReal(GetDimensionName(number), text, unit, false, real);
    if (error.IsOk())
        m_nextDimension = number + 1;
    return error;
}

JAxResult KYxFragment::CheckNewName(const std::wstring& name) const
{
    if (!KYxUnitEquationParser::IsValidName(name))
        return JAxResult(MSG_KY_BAD_NAME, {name});
    return FindVariable(name) ? JAxResult(MSG_KY_NAME_TAKEN, {name}) : JAxResult();
}

std::wstring KYxFragment::GetFreeName(const std::wstring& name) const
{
    std::wstring free = name;
    for (uint32_t number = 1; FindVariable(free); ++number)
        free = name + L"_" + std::to_wstring(number);
    return free;
}

void KYxFragment::List(KYxScalar& parameter, const std::wstring& name, bool byUser)
{
    parameter.SetName(name);
    parameter.m_byUser = byUser;
    const TQuRef<KYxScalar> listed(&parameter);
    // The id keeps the order of making, and the name serves FindVariable; a parameter has to be in
    // both maps.
    m_variables.Set(parameter.GetNodeId(), listed);
    m_names.Set(name, listed);
}

void KYxFragment::OnLoaded()
{
    MendDependencies();
}

// A file says both ways who depends on whom. Where it is damaged they differ, and a node would never hear of a change.
void KYxFragment::MendDependencies()
{
    using Nodes = std::vector<TQuRef<KYxNode>>;
    const Nodes nodes = GetNodes();
    // Turns a relation round: for each node that is named, the set of those that name it. Applied
    // to the dependents it yields dependencies, and the other way about.
    const auto findNaming = [&](const Nodes& (KYxNode::*getNamed)() const) {
        std::map<TQuRef<KYxNode>, std::set<TQuRef<KYxNode>>> naming;
        for (const TQuRef<KYxNode>& node : nodes)
            for (const TQuRef<KYxNode>& named : (node.get()->*getNamed)())
                if (named) // and not deleted
                    naming[named].insert(node);
        return naming;
    };
    // Dependencies win, and are filled in only where a node has none. If A lists B as a dependent
    // and B lists nothing, B now depends on A; if B lists only C, A loses B below and C has it.
    for (const auto& [node, dependencies] : findNaming(&KYxNode::GetDependents))
        if (node->GetDependencies().empty())
            node->m_dependencies = Nodes(dependencies.begin(), dependencies.end());
    // Has to come after the loop above, so that the dependencies filled in there count.
    auto dependents = findNaming(&KYxNode::GetDependencies);
    for (const TQuRef<KYxNode>& node : nodes) {
        const std::set<TQuRef<KYxNode>>& right = dependents[node];
        std::set<TQuRef<KYxNode>> told(node->m_dependents.begin(), node->m_dependents.end());
        // Empty references to deleted nodes make no difference. A list that names the right nodes
        // stays as it is, in its own order.
        std::erase_if(told, [](const TQuRef<KYxNode>& each) { return !each; });
        if (told != right)
            node->m_dependents = Nodes(right.begin(), right.end());
    }
}

JAxResult KYxFragment::NewDimension(const std::wstring& name, std::wstring_view text, const KYxUnitComplex& unit,
                                    TQuRef<KYxReal>& real)
{
    const JAxResult error = CheckNewName(name);
    return error.IsError() ? error : NewReal(name, text, unit, false, real);
}

JAxResult KYxFragment::NewUserParameter(const std::wstring& name, std::wstring_view text, const KYxUnitComplex& unit,
                                        TQuRef<KYxReal>& real)
{
    const JAxResult error = CheckNewName(name);
    return error.IsError() ? error : NewReal(name, text, unit, true, real);
}

JAxResult KYxFragment::NewReal(const std::wstring& name, std::wstring_view text, const KYxUnitComplex& unit,
                               bool byUser, TQuRef<KYxReal>& real)
{
    // The text may bring a name of its own, which then replaces the caller's. Callers have looked
    // only at theirs, so this one is checked here.
    const auto [given, expression] = KYxUnitUtil::SplitEquation(text);
    if (const JAxResult error = given.empty() ? JAxResult() : CheckNewName(given); error.IsError())
        return error;
    const TQuRef<KYxReal> made = New<KYxReal>(unit);
    made->m_byUser = byUser;
    // The parameter is listed only after its equation was accepted, so after a bad one just the
    // node has to go, and real is left as it was.
    if (const JAxResult error = made->SetEquation(expression); error.IsError()) {
        TQuRefDeleteTarget(made);
        return error;
    }
    m_variables.Set(made->GetNodeId(), made);
    real = made;
    return made->Rename(given.empty() ? name : given);
}

std::vector<KYxNamingTexts*> KYxFragment::GetNamingTexts() const
{
    // KYxNamingTexts stands beside TQuIDed in an attribute's class, so the dynamic_cast crosses
    // over to it; it gives null for other attributes.
    std::vector<KYxNamingTexts*> texts;
    if (m_owner)
        for (const TQuRef<TQuIDed>& attribute : TQu::GetAttributes(*m_owner.Get()))
            if (auto* each = dynamic_cast<KYxNamingTexts*>(attribute.get()))
                texts.push_back(each);
    return texts;
}

void KYxFragment::ChangeUnits(const KYxUnitSystem& units)
{
    std::vector<KYxReal*> reals;
    for (const auto& [id, parameter] : m_variables.Get())
        if (auto* real = dynamic_cast<KYxReal*>(parameter.get())) // null when it was deleted
            reals.push_back(real);
    // m_units holds the old system until the last step. Texts and parameters go through NameUnits
    // while it is in force, and FollowUnits then needs it beside the new one; setting the new
    // system earlier would lose it. Texts without a known parameter stay as they are.
    for (KYxNamingTexts* texts : GetNamingTexts())
        texts->ChangeExpressions([](const std::wstring& text, const KYxReal* parameter) {
            return parameter ? parameter->NameUnits(text) : text;
        });
    for (KYxReal* real : reals)
        real->NameUnits();
    for (KYxReal* real : reals)
        real->FollowUnits(m_units->System(), units);
    m_units->SetSystem(units);
}

std::vector<TQuRef<KYxNode>> KYxFragment::GetAllDependents(const KYxNode& node, bool (*filter)(const KYxNode&))
{
    // Depth first, without recursion: chains can be as long as a part's history.
    std::vector<TQuRef<KYxNode>> found;
    // Each entry of the stack below is a node and the index of its dependent to look at next. A
    // node is added once its dependents are done, so the list fills from the far end and is
    // reversed at last: where B and C depend on A, and D on both, D, B, C becomes C, B, D.
    std::unordered_set<TQuRef<KYxNode>> seen;
    std::vector<std::pair<const KYxNode*, size_t>> way{{&node, 0}};
    while (!way.empty()) {
        // Both names refer into the stack, so they must not be used after emplace_back, which may
        // move its entries.
        auto& [each, next] = way.back();
        if (next < each->GetDependents().size()) {
            const TQuRef<KYxNode>& dependent = each->GetDependents()[next++];
            // A node that the filter refuses isn't walked through either; what lies behind it is
            // found only if another way leads there.
            if (dependent && (!filter || filter(*dependent)) && seen.insert(dependent).second)
                way.emplace_back(dependent.get(), 0);
        } else {
            if (each != &node)
                found.emplace_back(const_cast<KYxNode*>(each));
            way.pop_back();
        }
    }
    std::reverse(found.begin(), found.end());
    return found;
}

namespace {
std::vector<TQuRef<KYxNode>> Existing(std::vector<TQuRef<KYxNode>> nodes)
{
    std::erase_if(nodes, [](const TQuRef<KYxNode>& node) { return !node; });
    return nodes;
}
} // namespace

std::vector<TQuRef<KYxNode>> KYxFragment::GetImmediateDependents(const KYxNode& node)
{
    return Existing(node.GetDependents());
}

std::vector<TQuRef<KYxNode>> KYxFragment::GetImmediateDependencies(const KYxNode& node)
{
    return Existing(node.GetDependencies());
}

TQuRef<KYxNode> KYxFragment::FindPredecessor(const KYxNode& node, const TQuMetaType* type, bool isAny)
{
    // Breadth first: direct dependencies come before theirs, so the nearest match wins, and among
    // equally near ones the one queued first.
    std::vector<TQuRef<KYxNode>> next = GetImmediateDependencies(node);
    std::unordered_set<TQuRef<KYxNode>> seen(next.begin(), next.end());
    // The queue grows while it is walked, hence the index: push_back can make iterators invalid.
    for (size_t i = 0; i < next.size(); ++i) {
        if (tqu::IsKindOf(next[i].get(), type))
            return next[i];
        if (isAny)
            for (const TQuRef<KYxNode>& further : GetImmediateDependencies(*next[i]))
                if (seen.insert(further).second)
                    next.push_back(further);
    }
    return {};
}

std::vector<TQuRef<KYxNode>> KYxFragment::GetAllDependencies(const KYxNode& node)
{
    std::vector<TQuRef<KYxNode>> found;
    std::unordered_set<TQuRef<KYxNode>> seen;
    const auto add = [&](const KYxNode& each) {
        for (const TQuRef<KYxNode>& dependency : GetImmediateDependencies(each))
            if (seen.insert(dependency).second)
                found.push_back(dependency);
    };
    add(node);
    // The result is also the queue. Nearer nodes come first, which is no compute order: with A
    // made from B and C, and B from C, it is B, C.
    for (size_t i = 0; i < found.size(); ++i)
        add(*found[i]);
    return found;
}

std::vector<TQuRef<KYxNode>> KYxFragment::GetNodes() const
{
    std::vector<TQuRef<KYxNode>> nodes;
    GetSegment()->ForEach([&](TQuIDed& object) {
        if (auto* node = dynamic_cast<KYxNode*>(&object); node && node->GetFragment().get() == this)
            nodes.emplace_back(node);
    });
    return nodes;
}

std::vector<TQuRef<KYxNode>> KYxFragment::SortNodesComputeOrder(const std::vector<TQuRef<KYxNode>>& nodes) const
{
    // Depth first, without recursion, over all that the nodes are computed from.
    const std::unordered_set<TQuRef<KYxNode>> wanted(nodes.begin(), nodes.end());
    std::vector<TQuRef<KYxNode>> sorted;
    std::unordered_set<TQuRef<KYxNode>> seen;
    // The set drops duplicates and makes the order of the starts independent of the caller's.
    for (const TQuRef<KYxNode>& start : std::set(nodes.begin(), nodes.end())) {
        if (!start || !seen.insert(start).second)
            continue;
        std::vector<std::pair<TQuRef<KYxNode>, size_t>> way{{start, 0}};
        while (!way.empty()) {
            auto& [each, next] = way.back();
            if (next < each->GetDependencies().size()) {
                const TQuRef<KYxNode> dependency = each->GetDependencies()[next++];
                // This also ends the walk in a cycle, whose nodes can't all come after what they
                // need.
                if (dependency && seen.insert(dependency).second)
                    way.emplace_back(dependency, 0);
            } else {
                if (wanted.contains(each))
                    sorted.push_back(each);
                way.pop_back();
            }
        }
    }
    return sorted;
}

std::vector<TQuDumpRef> KYxFragment::Dump_Children(int relation, std::wstring& label) const
{
    std::vector<TQuDumpRef> children = TQuIDed::Dump_Children(relation, label);
    if (relation == Children)
        for (const TQuRef<KYxNode>& node : GetNodes())
            children.emplace_back(node);
    return children;
}
