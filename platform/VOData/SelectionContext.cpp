/*
 * Carries a pick down the scene as a stack of levels, whose top holds the pick volume in the
 * current node's coordinates, so each Enter needs its Leave.
 */
#include "VOData/SelectionContext.h"

VOxSelectionContextBase::VOxSelectionContextBase(VOxGraphicsContext* graphics, const VOxPickVolume& volume,
                                                 ZOxSelectionFilter* filter,
                                                 const SmartPtr<ZOxSelectionSet>& selections)
    : VOxSceneContext(graphics), m_levels{{volume}}, m_filter(filter), m_selections(selections)
{
}

void VOxSelectionContextBase::SelectNode(VOxSceneNode& node, bool isWholeInside)
{
    const SmartPtr<VOxAttributeStack> attributes = node.GetAttributeStack();
    const auto selectability = attributes ? attributes->Find<VOxSceneSelectabilityAttr>() : nullptr;
    if (!Shows(node) || (selectability && !selectability->IsSelectable()))
        return;
    Enter(node);
    // Set after Enter, so that it marks the node's own level and goes away with it in Leave.
    m_levels.back().isWholeInside = isWholeInside;
    node.Select(this);
    Leave();
}

void VOxSelectionContextBase::Enter(VOxSceneNode& node)
{
    VOxSceneContext::Enter(node);
    // The copy hands isWholeInside on to the child; the volume alone is then moved into its
    // coordinates.
    m_levels.push_back(m_levels.back());
    m_levels.back().volume.Enter(node.Matrix(this));
}

void VOxSelectionContextBase::Leave()
{
    m_levels.pop_back();
    VOxSceneContext::Leave();
}
