/*
 * Moves steps, components and folders within the model browser and keeps a part's history in
 * accord with it. A move is checked first, then made in the history if the component is a part,
 * and last in the folders or in the order stored for the top of an assembly. At the top of a part
 * nothing is stored beside the history. Making and filling a folder are built from such moves,
 * while deleting one only rearranges the browser.
 */
#include "ky/Browser/BrowserOrder.h"

#include "ky/Assembly/Assembly.h"
#include "ky/Browser/BrowserUtil.h"
#include "ky/Part/HistoryMove.h"
#include "ky/Resources.h"
#include "ky/Sketch/SketchRigidSetDef.h"
#include "tqu/ValueImpl.h"

TQU_META_IMPL(KYxBrowserArrangement, KYxNode)

KYxBrowserArrangement::KYxBrowserArrangement() = default;

namespace {
using Nodes = std::vector<TQuRef<KYxNode>>;

bool Has(const Nodes& nodes, const TQuRef<KYxNode>& node)
{
    return std::ranges::find(nodes, node) != nodes.end();
}
} // namespace

Nodes KYxBrowserArrangement::Arrange(Nodes nodes) const
{
    // What m_order names but nodes lacks is passed over, and what m_order doesn't know follows in
    // its given order. With m_order C, A and nodes A, B, C the result is C, A, B.
    Nodes arranged;
    for (const TQuRef<KYxNode>& node : m_order)
        if (node && Has(nodes, node))
            arranged.push_back(node);
    std::ranges::copy_if(nodes, std::back_inserter(arranged),
                         [&, known = arranged](const TQuRef<KYxNode>& node) { return !Has(known, node); });
    return arranged;
}

namespace {
void Insert(Nodes& among, const Nodes& nodes, const KYxBrowserPlace& place)
{
    // The nodes leave first, so that none is listed twice and the iterator found next stays valid.
    // Moving A behind C in A, B, C, D leaves B, C, D and then gives B, C, A, D. A neighbour that
    // isn't in the list counts as the end.
    std::erase_if(among, [&](const TQuRef<KYxNode>& each) { return Has(nodes, each); });
    auto at = place.side == KYxBrowserPlace::Inside ? among.end() : std::ranges::find(among, place.neighbour);
    if (at != among.end() && place.side == KYxBrowserPlace::Behind)
        ++at;
    among.insert(at, nodes.begin(), nodes.end());
}

// Without a folder they stand at the top.
TQuRef<KYxUserBrowserFolder> FolderAt(const KYxBrowserPlace& place)
{
    if (place.side == KYxBrowserPlace::Inside)
        return TQuRefCast<KYxUserBrowserFolder>(place.neighbour);
    return TQuRefCast<KYxUserBrowserFolder>(KYxBrowserUtil::GetBrowserCollectorParent(*place.neighbour));
}

Nodes GetTop(const KYxComponent& component)
{
    Nodes nodes;
    for (const TQuRef<KYxFeature>& feature : component.GetAllFeatures())
        if (KYxBrowserUtil::CanBeInFolder(feature))
            nodes.push_back(feature);
    const auto* assembly = dynamic_cast<const KYxAssembly*>(&component);
    if (assembly)
        for (const TQuRef<KYxComponentInstance>& instance : assembly->GetInstances())
            nodes.push_back(instance);
    // What a collector holds is shown there, so it mustn't appear at the top as well.
    std::erase_if(nodes, [](const auto& each) { return KYxBrowserUtil::GetBrowserCollectorParent(*each); });
    return component.ArrangeForBrowser(std::move(nodes));
}

// Only in the browser.
void Put(const Nodes& nodes, const KYxBrowserPlace& place)
{
    const TQuRef<KYxUserBrowserFolder> folder = FolderAt(place);
    Nodes siblings = folder ? folder->GetChildren() : GetTop(*KYxComponent::Of(*place.neighbour));
    Insert(siblings, nodes, place);
    // Nodes leave their old folder before SetChildren gives them to the new one. Otherwise two
    // collectors would depend on a node, and GetBrowserCollectorParent takes the first that it
    // finds.
    for (const TQuRef<KYxNode>& node : nodes)
        if (const TQuRef<KYxBrowserCollector> before = KYxBrowserUtil::GetBrowserCollectorParent(*node);
            before && before != folder)
            before->Remove(node);
    if (folder)
        folder->SetChildren(siblings);
    else if (const auto assembly = TQuRefCast<KYxAssembly>(KYxComponent::Of(*place.neighbour)))
        assembly->SetBrowserOrder(siblings);
}

// --- In the history of a part ----------------------------------------------------------------------------------------

// The step and all that it holds.
void AppendSteps(const TQuRef<KYxNode>& node, std::vector<TQuRef<KYxFeature>>& steps)
{
    // A folder is a step too, so it comes along with what it holds. A step reached twice is listed
    // once.
    if (const auto feature = TQuRefCast<KYxFeature>(node); feature && !std::ranges::count(steps, feature))
        steps.push_back(feature);
    if (const auto folder = TQuRefCast<KYxBrowserCollector>(node))
        for (const TQuRef<KYxNode>& child : folder->GetChildren())
            AppendSteps(child, steps);
    const auto sketch = TQuRefCast<KYxPlanarSketch>(node);
    if (const auto blocks = sketch ? KYxSketchRigidSetDefsFolder::Of(*sketch) : nullptr)
        for (const TQuRef<KYxSketchRigidSetDef>& block : blocks->GetDefinitions())
            AppendSteps(block, steps);
}

std::vector<TQuRef<KYxFeature>> GetSteps(const TQuRef<KYxNode>& node)
{
    std::vector<TQuRef<KYxFeature>> steps;
    AppendSteps(node, steps);
    // In the order of the history, since MakeMove takes the front as the earliest step and the
    // back as the latest.
    std::ranges::sort(steps, {}, [](const TQuRef<KYxFeature>& each) { return each->GetChronoId(); });
    return steps;
}

KYxHistoryMove MakeMove(const KYxPart& part, const Nodes& nodes, const KYxBrowserPlace& place)
{
    std::vector<TQuRef<KYxFeature>> moved;
    for (const TQuRef<KYxNode>& node : nodes)
        for (const TQuRef<KYxFeature>& step : GetSteps(node))
            moved.push_back(step);
    std::vector<TQuRef<KYxFeature>> beside = GetSteps(place.neighbour);
    // The neighbour itself remains, because CheckMove refuses nodes that are the neighbour or hold
    // it.
    std::erase_if(beside, [&](const TQuRef<KYxFeature>& each) { return std::ranges::count(moved, each); });
    if (place.side == KYxBrowserPlace::Before)
        return {part, moved, beside.front()};
    const std::vector<TQuRef<KYxFeature>> all = part.GetAllFeatures();
    // Behind and Inside both look for the first step after the neighbour's last one that doesn't
    // move itself. In a, b, c, d, moving b behind c finds d; moving d behind c passes over d and
    // gives nullptr for the end.
    auto next = std::ranges::find(all, beside.back());
    while (++next != all.end() && std::ranges::count(moved, *next))
        ;
    return {part, moved, next == all.end() ? nullptr : *next};
}
} // namespace

// --- Moves -----------------------------------------------------------------------------------------------------------

Nodes KYxBrowserOrder::GetSiblings(const KYxNode& node)
{
    const TQuRef<KYxBrowserCollector> folder = KYxBrowserUtil::GetBrowserCollectorParent(node);
    return folder ? folder->GetChildren() : GetTop(*KYxComponent::Of(node));
}

JAxResult KYxBrowserOrder::CheckMove(const Nodes& nodes, const KYxBrowserPlace& place)
{
    // An empty neighbour already fails in CanBeInFolder, so what follows may dereference it.
    if (nodes.empty() || !KYxBrowserUtil::CanBeInFolder(place.neighbour) ||
        (place.side == KYxBrowserPlace::Inside && !FolderAt(place)))
        return JAxResult(MSG_KY_NO_PLACE_IN_BROWSER);
    const TQuRef<KYxComponent> component = KYxComponent::Of(*place.neighbour);
    for (const TQuRef<KYxNode>& node : nodes) {
        const auto folder = TQuRefCast<KYxBrowserCollector>(node);
        if (!KYxBrowserUtil::CanBeInFolder(node) || KYxComponent::Of(*node) != component || node == place.neighbour ||
            (folder && folder->Holds(*place.neighbour)))
            return JAxResult(MSG_KY_NO_PLACE_IN_BROWSER);
    }
    const auto part = TQuRefCast<KYxPart>(component);
    return part ? MakeMove(*part, nodes, place).Check() : JAxResult();
}

JAxResult KYxBrowserOrder::Move(const Nodes& nodes, const KYxBrowserPlace& place)
{
    if (const JAxResult error = CheckMove(nodes, place); error.IsError())
        return error;
    if (const auto part = TQuRefCast<KYxPart>(KYxComponent::Of(*place.neighbour))) {
        const auto beside = TQuRefCast<KYxFeature>(place.neighbour);
        const KYxHistoryMove move = MakeMove(*part, nodes, place);
        // The history comes before the browser: when it refuses, the folders are still as they
        // were.
        if (const JAxResult error = part->SetHistory(move, beside->IsTruncated()); error.IsError())
            return error;
    }
    Put(nodes, place);
    return {};
}

// --- Folders ---------------------------------------------------------------------------------------------------------

JAxResult KYxBrowserOrder::NewFolder(const TQuRef<KYxComponent>& component, const KYxBrowserPlace& place,
                                     const std::wstring& name, TQuRef<KYxUserBrowserFolder>& created)
{
    created = component->NewFeature<KYxUserBrowserFolder>(L"Folder");
    if (!name.empty())
        created->Rename(name);
    return place.neighbour ? Move({created}, place) : JAxResult();
}

JAxResult KYxBrowserOrder::GatherInFolder(const Nodes& nodes, const std::wstring& name,
                                          TQuRef<KYxUserBrowserFolder>& created)
{
    if (nodes.empty() || !nodes.front())
        return JAxResult(MSG_KY_NO_PLACE_IN_BROWSER);
    const TQuRef<KYxNode>& first = nodes.front();
    if (const JAxResult error = NewFolder(KYxComponent::Of(*first), {first, KYxBrowserPlace::Before}, name, created);
        error.IsError())
        return error;
    // With A, B, C, D and the nodes B and D, the folder F first goes before B, which gives A, F,
    // B, C, D. Then both move into it, which leaves A, F, C at the top and, in a part, the history
    // A, F, B, D, C.
    return Move(nodes, {created, KYxBrowserPlace::Inside});
}

void KYxBrowserOrder::DeleteFolder(const TQuRef<KYxBrowserCollector>& folder)
{
    // The children must move out while the folder still stands among its siblings, since it marks
    // their place. This goes straight to Put, so the history keeps its order.
    if (const Nodes children = folder->GetChildren(); !children.empty() && KYxBrowserUtil::CanBeInFolder(folder))
        Put(children, {folder, KYxBrowserPlace::Behind});
    TQuRefDeleteTarget(folder);
}
