// Welds of an assembly.
#include "QvSrv/Weld/WeldEntry.h"

#include "QE/Resources.h"
#include "QvQeObjects/Resources.h"
#include "QvVoObjects/Assembly/WeldbeadNode.h"
#include "QvVoObjects/ObjectKind.h"

TQU_TRANSIENT_META_IMPL(QVxWeldEntry, QVxNodeEntry)

JAxStringResource QVxWeldEntry::GetFilter() const
{
    const TQuRef<KYxWeldFeature> weld = GetWeld();
    return weld && weld->IsConsumed() ? MSG_QV_FILTER_UNCONSUMED_WELD_BEADS : MSG_QV_FILTER_CONSUMED_WELD_BEADS;
}

namespace {
TQuRef<VOxSceneNode> NewWeldNode(TQuSegment& segment, const TQuRef<KYxNode>& object)
{
    const auto weld = TQuRefCast<KYxWeldFeature>(object);
    // Cosmetic welds have a node class of their own; the other kinds share the bead node.
    // UpdateWeldNode has to tell the same two classes apart.
    if (weld->GetWeldKind() == KYxWeldDefinition::Cosmetic)
        return TQuNew<QVxCosmeticWeldNode>(segment, weld);
    return TQuNew<QVxWeldbeadNode>(segment, weld);
}

void UpdateWeldNode(VOxSceneNode& node)
{
    // The static cast below holds because NewWeldNode makes just these two classes. A third one
    // would need its own branch here, or it would be taken for a cosmetic weld.
    if (auto* beads = dynamic_cast<QVxWeldbeadNode*>(&node))
        beads->Update();
    else
        static_cast<QVxCosmeticWeldNode&>(node).Update();
}

const QVxKindOf<KYxWeldFeature> s_welds({
    .newSceneNode = &NewWeldNode,
    .updateSceneNode = &UpdateWeldNode,
    .newEntry = &QVxNewEntry<QVxWeldEntry>,
    .icon = IDI_WELD_BEADS,
});
} // namespace
