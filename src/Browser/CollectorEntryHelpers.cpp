/*
 * Connects browser entries for groups of bodies with the scene: it finds the node that shows a
 * collector, draws and measures the bodies of one group, and writes the tips with their counts.
 * Selections hold the browser's path and the scene path side by side, the latter filled in by
 * QVxFindCollectorNode. The groups keep no list of bodies but ask the collector each time, so they
 * follow its changes.
 */
#include "Browser/CollectorEntryHelpers.h"

#include "Browser/Resources.h"
#include "QvVoObjects/Part/PartNode.h"
#include "QvVoObjects/PathUtil.h"
#include "Scene/Part/Collector/BodySelection.h"
#include "Vy-Qoj/Geometry.h"

// Translates the browser's path into a scene path, which must end at a part, and then searches the
// part's multi-body nodes for the one with this collector. The path is changed even when none is
// found, so the returned node, not the path, tells of success.
TQuRef<YOxMultiBodyNode> QVxFindCollectorNode(const QExAbsPath& browser, const TQuRef<QUxCollector>& collector,
                                              VOxScenePath& path)
{
    QVxPathUtil::PathToPath(browser, path);
    const auto part = TQuRefCast<QIxPartNode>(path.Top());
    if (!part || !collector)
        return {};
    const TQuRef<YOxInstanceNode> beside = part->GetEEInstanceNode();
    for (const TQuRef<YOxMultiBodyNode>& node : beside->GetMultiBodyNodes())
        if (node->GetCollector() == collector) {
            // The nodes are pushed from the outside inwards, from instance to root to body node,
            // to continue the path that ends at the part.
            path.Push(beside);
            path.Push(beside->GetEERootNode());
            path.Push(node);
            return node;
        }
    return {};
}

std::vector<VYxBODY> YOxSubGroupEntrySelection::GetBodies() const
{
    std::vector<VYxBODY> bodies = GetCollector() ? GetCollector()->GetAllGeometries() : std::vector<VYxBODY>();
    // Keeps what the group lists. Without a group every body is dropped, and without a collector
    // there are none to begin with.
    std::erase_if(bodies, [this](const VYxBODY& body) { return !m_group || !m_group->Lists(body); });
    return bodies;
}

void YOxSubGroupEntrySelection::Draw(VOxGraphicsContext* context, bool isPreview)
{
    // Each body is drawn by a temporary selection of its own, so a group looks just like its
    // bodies selected one by one.
    for (const VYxBODY& body : GetBodies())
        YOxBodySelection(GetBodyNode(), body, GetPath()).Draw(context, isPreview);
}

BBox YOxSubGroupEntrySelection::BoundingBox() const
{
    BBox box;
    for (const VYxBODY& body : GetBodies())
        box.Extend(vyx::get_entity_box(body));
    // The boxes are joined in the coordinates of the bodies and moved by the net transform once,
    // at the end.
    return box.TransformedBy(NetXform());
}

// --- Tips ------------------------------------------------------------------------------------------------------------

namespace {
// Writes one line for each pair, the message's text before the number, with line breaks between
// but not after them. Counts of zero are written too.
std::wstring Tell(std::initializer_list<std::pair<uint32_t, size_t>> counts)
{
    std::wstring text;
    for (const auto& [message, count] : counts)
        text += (text.empty() ? L"" : L"\n") + JAxUtil::LoadJAxMessage(message) + L":  " + std::to_wstring(count);
    return text;
}

// Null if the entry is of another class or has no collector; the tips are then empty.
template <class Entry> TQuRef<QUxCollector> CollectorOf(const TQuRef<QExEntry>& entry)
{
    const auto known = TQuRefCast<Entry>(entry);
    return known ? TQuRef<QUxCollector>(known->GetCollector()) : nullptr;
}
} // namespace

std::wstring BucketEntryHelper::GetTooltip(const TQuRef<QExEntry>& entry) const
{
    const TQuRef<QUxCollector> bodies = CollectorOf<QVxBucketEntry>(entry);
    // The first number is the total of surfaces and solids, including the sick and unchecked ones,
    // unlike in the tips for solids and for surfaces.
    return bodies ? Tell({{MSG_ALL_BODIES, bodies->GetNumAllSurfs() + bodies->GetNumAllSolids()},
                          {MSG_SICK_BODIES, bodies->GetNumAllSickGeometries()},
                          {MSG_UNCHECKED_BODIES, bodies->GetNumAllUncheckedGeometries()}})
                  : std::wstring();
}

std::wstring YOxSolidEntryHelper::GetTooltip(const TQuRef<QExEntry>& entry) const
{
    const TQuRef<QUxCollector> bodies = CollectorOf<YOxSolidEntry>(entry);
    if (!bodies)
        return {};
    const size_t sick = bodies->GetNumAllSickSolids(), unchecked = bodies->GetNumAllUncheckedSolids();
    // Healthy is what remains: of 10 solids with 2 sick and 3 unchecked, 10 - 3 - 2 = 5. The
    // numbers are unsigned, so no body may count as both sick and unchecked, or the difference
    // could wrap round.
    return Tell({{MSG_HEALTHY_BODIES, bodies->GetNumAllSolids() - unchecked - sick},
                 {MSG_SICK_BODIES, sick},
                 {MSG_UNCHECKED_BODIES, unchecked}});
}

std::wstring YOxSurfaceEntryHelper::GetTooltip(const TQuRef<QExEntry>& entry) const
{
    const TQuRef<QUxCollector> bodies = CollectorOf<YOxSurfaceEntry>(entry);
    if (!bodies)
        return {};
    const size_t sick = bodies->GetNumAllSickSurfs(), unchecked = bodies->GetNumAllUncheckedSurfs();
    // The same remainder as for solids, taken from the counts of surfaces.
    return Tell({{MSG_HEALTHY_BODIES, bodies->GetNumAllSurfs() - unchecked - sick},
                 {MSG_SICK_BODIES, sick},
                 {MSG_UNCHECKED_BODIES, unchecked}});
}

std::wstring YOxDiagEntryHelper::GetTooltip(const TQuRef<QExEntry>& entry) const
{
    const TQuRef<QUxCollector> bodies = CollectorOf<YOxDiagEntry>(entry);
    return bodies ? Tell({{MSG_SICK_SOLIDS, bodies->GetNumAllSickSolids()},
                          {MSG_SICK_SURFACES, bodies->GetNumAllSickSurfs()}})
                  : std::wstring();
}

// --- Clicks ----------------------------------------------------------------------------------------------------------

SmartPtr<JAxSelection> BucketEntryHelper::Select(const TQuRef<QVxBucketEntry>& entry, const QExAbsPath& path) const
{
    VOxScenePath scene;
    const TQuRef<YOxMultiBodyNode> node = QVxFindCollectorNode(path, entry->GetCollector(), scene);
    // The selection is made even when no node was found; it then holds an empty node.
    return MakeCounted<YOxBucketSelection>(node, path, scene);
}

bool YOxDiagEntryHelper::Activate(const TQuRef<QExEntry>&, const QExContext& context) const
{
    // The entry isn't passed on: the repair command gets nothing but the context.
    return StartInView(context, ID_REPAIR_BODIES);
}
