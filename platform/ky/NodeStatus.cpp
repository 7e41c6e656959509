/*
 * Works out which nodes of a component are sick, made from sick ones, edited or behind, and keeps
 * just those in a map. The constructor does all the work once, so the statuses don't follow later
 * changes; Get only looks them up. Two further tests tell by class whether a node is a directed or
 * an undirected constraint.
 */
#include "ky/NodeStatus.h"

#include "ky/Assembly/AssyConstraint.h"
#include "ky/Diagnosis/Examination.h"
#include "ky/Sketch/Constraint2.h"
#include "ky/Sketch3d/Constraint3.h"

KYxNodeStatuses::KYxNodeStatuses(const KYxComponent& component)
{
    std::vector<TQuRef<KYxNode>> sick;
    for (const TQuRef<KYxNode>& node : kyx::GetExaminable(component))
        if (!kyx::Examine(node).empty()) {
            sick.push_back(node);
            m_unusual[node].health = KYxNodeStatus::Sick;
        }
    for (const auto& [node, patients] : kyx::FindRelatedTo(sick, component))
        m_unusual[node].health = KYxNodeStatus::Comatose;

    // Health is recorded before this, as a component that is up to date can still hold sick nodes.
    if (component.IsUpToDate())
        return;
    for (const TQuRef<KYxNode>& parameter : component.GetFragment()->GetEdited())
        m_unusual[parameter].isEdited = true;
    for (const TQuRef<KYxFeature>& feature : component.GetChanged()) {
        m_unusual[feature].isBehind = true;
        for (const TQuRef<KYxNode>& dependent : KYxFragment::GetAllDependents(*feature))
            m_unusual[dependent].isBehind = true;
    }
}

KYxNodeStatus KYxNodeStatuses::Get(const TQuRef<KYxNode>& node) const
{
    const auto found = m_unusual.find(node);
    // A node that isn't in the map gets the default status: healthy, neither edited nor behind.
    return found == m_unusual.end() ? KYxNodeStatus() : found->second;
}

KYxNodeStatus kyx::GetStatus(const KYxNode& node)
{
    const TQuRef<KYxComponent> component = KYxComponent::Of(node);
    return component ? KYxNodeStatuses(*component).Get(TQuRef<KYxNode>(const_cast<KYxNode*>(&node))) : KYxNodeStatus();
}

bool kyx::IsDirectedConstraint(const KYxNode& node)
{
    return dynamic_cast<const KYxFeature*>(&node) || dynamic_cast<const KYxEquation*>(&node);
}

bool kyx::IsUndirectedConstraint(const KYxNode& node)
{
    return dynamic_cast<const KYxAssyConstraint*>(&node) || dynamic_cast<const KYxConstraint2*>(&node) ||
           dynamic_cast<const KYxConstraint3*>(&node);
}
