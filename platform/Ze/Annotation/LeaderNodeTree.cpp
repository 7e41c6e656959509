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

const ZExLeaderNodeTree::Node* ZExLeaderNodeTree::GetTerminalNode(int anchor) const
{
    return FindNode(*this, [&](const Node& node) { return node.anchor == anchor; });
}

const ZExLeaderNodeTree::Node* ZExLeaderNodeTree::GetNodeAt(const PkGePoint3d& point) const
{
    constexpr double kSame = 1e-6;
    return FindNode(*this, [&](const Node& node) { return node.position.distanceTo(point) < kSame; });
}

ZExLeaderNodeTree::EPart ZExLeaderNodeTree::AnalyzeItemID(uint32_t tag, int* node)
{
    if (node)
        *node = int(tag & ((1u << kPartShift) - 1));
    return EPart(tag >> kPartShift);
}
