/*
 * Stands for a whole body, reached either through a browser entry or through a pick in the scene.
 * A selection made from an entry starts without a scene path; GetHierPath derives one from the
 * entry when it is first asked for and keeps it in m_path. HashKey rests on the place of the body
 * rather than its identity, and Draw goes through its edges and faces, changing settings of the
 * context and the display list for that time.
 */
#include "Scene/Part/Collector/BodySelection.h"

#include "JAx/Util.h"
#include "QE/Entry.h"
#include "QvVoObjects/Part/PartNode.h"
#include "QvVoObjects/PathUtil.h"
#include "Scene/Part/Resources.h"
#include "VOData/DataUtil.h"
#include "VOData/GraphicsContext.h"
#include "Vy-Qoj/Geometry.h"
#include "Vy-Qoj/Topology.h"
#include "ZOSrv/DocUtil.h"
#include "ZOSrv/SceneDoc.h"

#include <bit>

constinit const VOxSelectionRecord YOxBodySelection::kRecord{
    .type = 130, .name = MSG_COLLECTED_BODY, .word = L"collected body", .rank = VOxSelection::Body};

YOxBodySelection::YOxBodySelection(const TQuRef<YOxMultiBodyNode>& node, const QUxRef& body, const QExAbsPath& entry)
    : YOxBodySelection(node, body.GetTarget(), {})
{
    // Assigned in the body because a delegating constructor cannot initialise members itself.
    m_entry = entry;
}

YOxBodySelection::YOxBodySelection(const TQuRef<YOxMultiBodyNode>& node, const VYxBODY& body, const VOxScenePath& path,
                                   const PkGePoint3d& point, const BBox& box)
    : YOxBodyNodeSelection(node, body, path, point, box)
{
    TakeBoxWhenEmpty(vyx::get_entity_box(body));
}

namespace {
// To the part in the place that the entry is below.
VOxScenePath FindPartPath(std::span<const TQuRef<QExEntry>> entries, const TQuRef<KYxPart>& part)
{
    KYxOccurrencePath occurrence;
    // Entries run from the outside in, so the instances are pushed in the order of nesting.
    // Entries that stand for something else are skipped.
    for (const TQuRef<QExEntry>& entry : entries)
        if (const auto instance = TQuRefCast<KYxComponentInstance>(entry->GetObject()))
            occurrence.Push(instance);
    VOxScenePath path;
    const ZOxSceneDoc* document = KAxDocUtil::DocumentOf(part);
    // With no instance above it, the part is taken as the one its document shows directly, and the
    // path is just scene root and part node. If the node or the document is not found, the path
    // stays empty.
    if (!occurrence.IsEmpty())
        QVxPathUtil::PathToPath(occurrence, path, true);
    else if (const auto node = VOxDataUtil::GetSceneTagMap().GetScene<QIxPartNode>(part); node && document) {
        path.Push(document->GetSceneRoot());
        path.Push(node);
    }
    return path;
}

VOxScenePath FindScenePath(const QExAbsPath& entry, const TQuRef<YOxMultiBodyNode>& node, const TQuRef<KYxPart>& part)
{
    constexpr size_t kBelowPart = 4; // the body's entry, and those of the groups that list it
    const std::span entries(entry.GetEntries());
    // The size has to be checked before the subtraction below, which would wrap around for fewer
    // than four entries. With six entries the first two are searched for instances; with exactly
    // four none are, and the part counts as the top one.
    if (entries.size() < kBelowPart || !entry.IsValid() || !node)
        return {};
    VOxScenePath path = FindPartPath(entries.first(entries.size() - kBelowPart), part);
    const auto top = TQuRefCast<QIxPartNode>(path.Top());
    if (!top)
        return {};
    // The nodes are pushed from parent to child, ending with the node of the body.
    path.Push(top->GetEEInstanceNode());
    path.Push(top->GetEEInstanceNode()->GetEERootNode());
    path.Push(node);
    return path;
}
} // namespace

const JAxHierPath* YOxBodySelection::GetHierPath(const std::type_info& type, bool allowDerived)
{
    // An invalid entry gives null at once; the base is not asked for this type.
    if (type == typeid(QExAbsPath))
        return m_entry.IsValid() ? &m_entry : nullptr;
    if (type == typeid(VOxScenePath) && !m_path.IsValid() && allowDerived)
        m_path = FindScenePath(m_entry, GetBodyNode(), GetPart());
    return YOxBodyNodeSelection::GetHierPath(type, allowDerived);
}

bool YOxBodySelection::CanDelete() const
{
    return IsRepaired();
}

namespace {
// Adds the six 32-bit halves of the coordinates, each shifted one bit further than the last, so
// that the order of the coordinates matters. For (1,0,0) the high half 0x3FF00000 is shifted by 1
// and gives 0x7FE00000; for (0,1,0) it is shifted by 3 and gives 0xFF800000. Overflow just wraps.
uint32_t SumUp(const PkGePoint3d& corner)
{
    uint32_t sum = 0;
    int word = 0;
    for (const double coordinate : {corner.x, corner.y, corner.z}) {
        const auto bits = std::bit_cast<uint64_t>(coordinate);
        sum += uint32_t(bits) << word++;
        sum += uint32_t(bits >> 32) << word++;
    }
    return sum;
}
} // namespace

// Bodies that were computed anew are other ones, but lie in the same place.
uint32_t YOxBodySelection::HashKey() const
{
    // Read once, at the first call; later changes to the environment have no effect.
    static const bool hasNoKeys = JAxUtil::IsEnvVarDefined("OldSelections");
    // While the box is empty the key stays 0 and the next call tries again. Once computed, it is
    // kept even if the box changes.
    if (m_hashKey == 0 && !hasNoKeys && !GetBoundingBox().IsEmpty()) {
        const BBox box = BoundingBox();
        m_hashKey = SumUp(box.Min()) + 5 + SumUp(box.Max());
    }
    return m_hashKey;
}

void YOxBodySelection::Draw(VOxGraphicsContext* context, bool)
{
    if (!GetBodyNode())
        return;
    // The former style and refacet setting are remembered here and put back at the end, since
    // context and list are shared with other drawing.
    const bool wasFilled = context->IsRenderStyleOn(VOxGraphicsContext::FilledHighlights);
    context->SetRenderStyle(VOxGraphicsContext::FilledHighlights, true);
    VOxBodyDisplayList& list = GetBodyNode()->GetBodyDisplayList();
    const bool refacetsAtWill = list.GetRefacetAtWill();
    list.SetRefacetAtWill(false);
    {
        // The inner block ends the life of this object before the settings are restored, so its
        // destructor still runs under the ones made above.
        Drawing drawing(*this, context);
        const bool isFilled = context->IsRenderStyleOn(VOxGraphicsContext::OutlinedHighlights);
        // A wire body has no faces to show it, so its edges are drawn in either style.
        if (!isFilled || vyx::is_WireBody(Body()))
            for (const VYxEDGE& edge : vyx::get_all_edges(Body()))
                drawing.Edge(edge);
        for (const VYxFACE& face : vyx::get_all_faces(Body()))
            if (isFilled)
                drawing.Face(face);
            else
                drawing.Silhouette(face);
    }
    list.SetRefacetAtWill(refacetsAtWill);
    context->SetRenderStyle(VOxGraphicsContext::FilledHighlights, wasFilled);
}
