/*
 * Looks up a leader's nodes by their id and splits the number of an item that was hit into part
 * and node.
 */
#include "Ze/Annotation/LeaderNodeTree.h"

#include <algorithm>

namespace {
template <class Test> const ZExLeaderNodeTree::Node* FindNode(const ZExLeaderNodeTree& tree, const Test& test)
{
    const auto found = std::ranges::find_if(tree.GetNodes(), test);
    return found == tree.GetNodes().end() ? nullptr : &*found;
}
} // namespace

const ZExLeaderNodeTree::Node* ZExLeaderNodeTree::GetNode(int id) const
{
    return FindNode(*this, [&](const Node& node) { return node.id == id; });
}

ZExLeaderNodeTree::EPart ZExLeaderNodeTree::AnalyzeItemID(uint32_t tag, int* node)
{
    // Of the 32 bits the lower 28 are the node: 0x20000001 gives LeaderNode and node 1.
    if (node)
        *node = int(tag & ((1u << kPartShift) - 1));
    return EPart(tag >> kPartShift);
}
