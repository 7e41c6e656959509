/*
 * Follows a walk through the scene and answers what holds where it stands. Enter and Leave keep
 * two stacks of the same height, the path and the net transforms, and so must be called in pairs.
 * Shows is asked about a child before Enter, while the path still ends with its parent.
 */
#include "VOData/SceneContext.h"

#include "VOData/OccurrenceAttr.h"

TQU_TRANSIENT_META_IMPL(VOxSceneOccurrenceAttr, VOxAttribute)
TQU_TRANSIENT_META_IMPL(VOxSceneStandInAttr, VOxAttribute)
TQU_TRANSIENT_META_IMPL(VOxScenePreviewedAttr, VOxSceneStandInAttr)

SmartPtr<VOxAttributeStack> VOxSceneContext::GetAttributeStack() const
{
    auto all = MakeCounted<VOxAttributeStack>();
    for (const TQuRef<VOxSceneNode>& node : m_path)
        if (const SmartPtr<VOxAttributeStack> attributes = node ? node->GetAttributeStack() : nullptr)
            for (const SmartPtr<VOxAttribute>& attribute : attributes->GetAttributes())
                all->Push(attribute);
    return all;
}

bool VOxSceneContext::Shows(VOxSceneNode& node, bool isWithoutPreviews) const
{
    const SmartPtr<VOxAttributeStack> attributes = node.GetAttributeStack();
    const auto occurrence = attributes ? attributes->Find<VOxSceneOccurrenceAttr>() : nullptr;
    if (!occurrence)
        return node.IsVisible() && !node.IsHiddenBelow(m_path) &&
               (!attributes || StandsBelow(m_path, node, isWithoutPreviews));
    // With the occurrence path R/A/N, the node N is shown only while the walk stands at R/A; its
    // visibility isn't asked.
    const VOxScenePath& path = occurrence->GetPath();
    return path.GetCount() == m_path.GetCount() + 1 && path.Top().get() == &node && path.HasSameRootPath(m_path);
}

bool VOxSceneContext::StandsBelow(const VOxScenePath& parents, const VOxSceneNode& node, bool isWithoutPreviews)
{
    const SmartPtr<VOxAttributeStack> attributes = node.GetAttributeStack();
    if (!attributes)
        return true;
    bool isSeen = true;
    for (const SmartPtr<VOxAttribute>& attribute : attributes->GetAttributes())
        if (const auto standIn = DynamicCast<VOxSceneStandInAttr>(attribute);
            standIn && !(isWithoutPreviews && DynamicCast<VOxScenePreviewedAttr>(attribute))) {
            const VOxScenePath& path = standIn->GetPath();
            const size_t above = path.GetCount() - 1;
            // The last node is left out: A/B/N fits below R/A/B, which ends with A/B. The counts
            // are compared first, since end() - above could otherwise lie before the beginning.
            const bool isThere =
                parents.GetCount() >= above && std::equal(path.begin(), path.end() - 1, parents.end() - above);
            if (isThere && !standIn->IsStandIn())
                return false; // also what stands in for something there
            isSeen = isSeen && isThere == standIn->IsStandIn();
        }
    return isSeen;
}

void VOxSceneContext::Enter(VOxSceneNode& node)
{
    const PkGeMatrix3d& matrix = node.Matrix(this);
    // The shared identity is known by its address, which saves a multiplication; an equal matrix
    // stored elsewhere is simply multiplied.
    m_xforms.push_back(&matrix == &PkGeMatrix3d::kIdentity ? NetXform() : NetXform() * matrix);
    m_path.Push(TQuRef<VOxSceneNode>(&node));
}

void VOxSceneContext::Leave()
{
    m_path.Pop();
    m_xforms.pop_back();
}
