/*
 * Resolves ids through the root fragment and leads from a node to the fragment that it lies in or,
 * for component definitions and instances, to that of their component. Without a root or a node
 * the answer is null.
 */
#include "DebugCommands/Dump/DebugNodesCallback.h"

#include "ky/Component/ComponentDef.h"

TQuRef<KYxNode> QVxDebugNodesCallback::GetNodeById(uint32_t id) const
{
    return m_rootFragment ? m_rootFragment->GetNode(id) : nullptr;
}

TQuRef<KYxFragment> QVxDebugNodesCallback::GetNodeFragment(const TQuRef<KYxNode>& node) const
{
    return node ? node->GetFragment() : nullptr;
}

// Here features have no fragments of their own.
TQuRef<KYxFragment> QVxDebugNodesCallback::GetChildFragment(const TQuRef<KYxNode>&) const
{
    return {};
}

TQuRef<KYxFragment> QVxDebugNodesCallback::GetOwnedFragment(const TQuRef<KYxNode>& node) const
{
    // Stays null for nodes of other types, which therefore own no fragment.
    TQuRef<KYxComponent> component;
    if (const auto definition = TQuRefCast<KYxComponentDef>(node))
        component = definition->GetComponent();
    else if (const auto instance = TQuRefCast<KYxComponentInstance>(node))
        component = instance->GetComponent();
    return component ? component->GetFragment() : nullptr;
}
