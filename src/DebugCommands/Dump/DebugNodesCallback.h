// Finds the nodes of one model for the graph that developer tools draw of it.
#pragma once

#include "DebugCommands/Dump/DocGraphDumper.h"

// Ids are resolved only after SetRootFragment; until then GetNodeById returns null, and so do the
// lookups by id built on it.
class QVxDebugNodesCallback : public QVxDGDCallback
{
public:
    void SetRootFragment(const TQuRef<KYxFragment>& fragment) { m_rootFragment = fragment; }

    TQuRef<KYxNode> GetNodeById(uint32_t id) const override;
    // 0 stands for a missing node.
    uint32_t GetNodeId(const TQuRef<KYxNode>& node) const override { return node ? node->GetNodeId() : 0; }
    TQuRef<KYxFragment> GetNodeFragment(const TQuRef<KYxNode>& node) const override;
    // An unknown id passes through as a null node, which GetNodeFragment accepts.
    TQuRef<KYxFragment> GetNodeFragmentById(uint32_t id) const override { return GetNodeFragment(GetNodeById(id)); }
    TQuRef<KYxFragment> GetChildFragment(const TQuRef<KYxNode>& node) const override;
    TQuRef<KYxFragment> GetOwnedFragment(const TQuRef<KYxNode>& node) const override;
    TQuRef<KYxFragment> GetOwnedFragmentById(uint32_t id) const override { return GetOwnedFragment(GetNodeById(id)); }

private:
    // Ids are looked up in this fragment alone.
    TQuRef<KYxFragment> m_rootFragment;
};
