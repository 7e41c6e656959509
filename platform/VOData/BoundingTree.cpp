/*
 * Keeps boxes in a binary tree, so that a search can pass over whole groups of them. Inserted
 * leaves wait in m_pending until Settle, which GetBounds calls first, places them one by one or
 * builds the tree anew. Leaves and nodes have exact boxes, while a parent holds rounded search
 * boxes of its two children; Refit carries a change upwards through both. A leaf keeps its number
 * through a rebuild, a node doesn't.
 */
#include "VOData/BoundingTree.h"

namespace {
BBox Joined(BBox box, const BBox& other)
{
    box.Extend(other);
    return box;
}

// What it costs to have a box in the tree: about the chance that a line hits it.
double CostOf(const BBox& box)
{
    if (box.IsEmpty())
        return 0;
    const PkGeVector3d size = box.Max() - box.Min();
    // Half the surface: a box of 1 by 2 by 3 costs 2 + 6 + 3 = 11.
    return size.x * size.y + size.y * size.z + size.z * size.x;
}

float RoundTowards(double value, float end)
{
    constexpr double kLargest = std::numeric_limits<float>::max();
    // The nearest float may lie inside the exact box and then moves one step outwards. An upper
    // end of 1e300 is clamped to the largest float and steps on to infinity, so it is still
    // enclosed.
    const float rounded = static_cast<float>(std::clamp(value, -kLargest, kLargest));
    return (end > 0 ? rounded < value : rounded > value) ? std::nextafter(rounded, end) : rounded;
}
} // namespace

VOxSearchBox::VOxSearchBox(const BBox& box)
{
    constexpr float kInfinity = std::numeric_limits<float>::infinity();
    for (int axis = 0; axis < 3; ++axis) {
        // The ends of an empty box are swapped, so that tests for overlap with it fail.
        min[axis] = box.IsEmpty() ? kInfinity : RoundTowards(box.Min()[axis], -kInfinity);
        max[axis] = box.IsEmpty() ? -kInfinity : RoundTowards(box.Max()[axis], kInfinity);
    }
}

int VOxBoundingTree::Insert(const BBox& box)
{
    int leaf = static_cast<int>(m_leaves.size());
    if (m_freeLeaves.empty())
        m_leaves.emplace_back();
    else {
        leaf = m_freeLeaves.back();
        m_freeLeaves.pop_back();
    }
    m_leaves[leaf] = {box, kPending};
    m_pending.push_back(leaf);
    return leaf;
}

void VOxBoundingTree::Remove(int leaf)
{
    const int parent = m_leaves[leaf].parent;
    // A node has two children, so the parent goes with the leaf and the sibling takes its place. A
    // leaf that is still pending just becomes free.
    if (parent >= 0) {
        const Child* children = m_nodes[parent].children;
        const int sibling = children[children[0].index == ToChild(leaf) ? 1 : 0].index;
        const int above = m_nodes[parent].parent;
        SetChild(PlaceOf(parent), above, sibling);
        m_freeNodes.push_back(parent);
        Refit(above);
        ++m_changes;
    }
    m_leaves[leaf].parent = kFree;
    m_freeLeaves.push_back(leaf);
}

void VOxBoundingTree::Update(int leaf, const BBox& box)
{
    m_leaves[leaf].box = box;
    if (m_leaves[leaf].parent == kPending)
        return;
    PlaceOf(ToChild(leaf)).box = VOxSearchBox(box);
    Refit(m_leaves[leaf].parent);
    ++m_changes;
}

BBox VOxBoundingTree::GetBounds()
{
    Settle();
    // m_root keeps its last entry when the tree runs empty, so the count decides.
    return GetCount() ? BoxOf(m_root.index) : BBox();
}

VOxBoundingTree::Child& VOxBoundingTree::PlaceOf(int child)
{
    const int parent = ParentOf(child);
    if (parent == kNone)
        return m_root;
    Child* children = m_nodes[parent].children;
    return children[0].index == child ? children[0] : children[1];
}

void VOxBoundingTree::SetChild(Child& place, int parent, int child)
{
    place = {VOxSearchBox(BoxOf(child)), child};
    ParentOf(child) = parent;
}

void VOxBoundingTree::SetChildren(int node, int first, int second)
{
    m_nodeBoxes[node] = Joined(BoxOf(first), BoxOf(second));
    SetChild(m_nodes[node].children[0], node, first);
    SetChild(m_nodes[node].children[1], node, second);
}

int VOxBoundingTree::TakeNode()
{
    if (m_freeNodes.empty()) {
        m_nodes.emplace_back();
        m_nodeBoxes.emplace_back();
        return static_cast<int>(m_nodes.size()) - 1;
    }
    const int node = m_freeNodes.back();
    m_freeNodes.pop_back();
    return node;
}

void VOxBoundingTree::Refit(int node)
{
    for (; node >= 0; node = m_nodes[node].parent) {
        const BBox box = Joined(BoxOf(m_nodes[node].children[0].index), BoxOf(m_nodes[node].children[1].index));
        // The boxes above are joined from this one, so they stay the same too.
        if (m_nodeBoxes[node] == box)
            return;
        m_nodeBoxes[node] = box;
        PlaceOf(node).box = VOxSearchBox(box);
    }
}

void VOxBoundingTree::Settle()
{
    if (!m_changes && m_pending.empty())
        return;
    // Built anew so rarely that it costs each change little more than its own place in the tree.
    if (m_changes + m_pending.size() > GetCount() / 2) {
        // With 10 leaves, up to 5 changes leave the tree standing and the sixth has it rebuilt.
        Rebuild();
        return;
    }
    // A leaf that was removed while pending and then reused is listed twice; the check skips
    // entries that are free or already placed.
    for (const int leaf : m_pending)
        if (m_leaves[leaf].parent == kPending)
            Place(leaf);
    m_changes += m_pending.size();
    m_pending.clear();
}

void VOxBoundingTree::Place(int leaf)
{
    // Beside the leaf where the new one makes the boxes above it grow least.
    const BBox box = m_leaves[leaf].box;
    int beside = m_root.index;
    while (!IsLeaf(beside)) {
        const int first = m_nodes[beside].children[0].index, second = m_nodes[beside].children[1].index;
        const double firstGrows = CostOf(Joined(BoxOf(first), box)) - CostOf(BoxOf(first));
        const double secondGrows = CostOf(Joined(BoxOf(second), box)) - CostOf(BoxOf(second));
        beside = firstGrows <= secondGrows ? first : second;
    }

    // TakeNode may move m_nodes, so the reference is taken after it. SetChildren changes the
    // parent of beside, so parent and place are found before, and it joins the new node's box,
    // which SetChild then needs.
    const int parent = ParentOf(beside), node = TakeNode();
    Child& place = PlaceOf(beside);
    SetChildren(node, beside, ToChild(leaf));
    SetChild(place, parent, node);
    Refit(parent);
}

void VOxBoundingTree::Rebuild()
{
    // Pending leaves are gathered too, which is why m_pending can be emptied below.
    std::vector<int> leaves;
    leaves.reserve(GetCount());
    for (size_t leaf = 0; leaf < m_leaves.size(); ++leaf)
        if (m_leaves[leaf].parent != kFree)
            leaves.push_back(static_cast<int>(leaf));
    m_nodes.clear();
    m_nodeBoxes.clear();
    m_freeNodes.clear();
    m_pending.clear();
    m_changes = 0;
    if (!leaves.empty())
        SetChild(m_root, kNone, Build(leaves, 0, leaves.size()));
}

int VOxBoundingTree::Build(std::vector<int>& leaves, size_t first, size_t last)
{
    if (last - first == 1)
        return ToChild(leaves[first]);

    // Halves on both sides of the middle, along the direction in which the boxes are spread most.
    BBox centers;
    for (size_t i = first; i < last; ++i)
        if (const BBox& box = m_leaves[leaves[i]].box; !box.IsEmpty())
            centers.Extend(box.Center());
    const PkGeVector3d spread = centers.IsEmpty() ? PkGeVector3d() : centers.Max() - centers.Min();
    const int axis = spread.x >= spread.y && spread.x >= spread.z ? 0 : spread.y >= spread.z ? 1 : 2;
    // Halving by count keeps the tree balanced: 5 leaves split into 2 and 3. Neither half of two
    // or more leaves is empty, so the recursion ends; an empty range mustn't be passed in.
    const size_t middle = (first + last) / 2;
    std::nth_element(leaves.begin() + first, leaves.begin() + middle, leaves.begin() + last, [&](int a, int b) {
        const BBox &left = m_leaves[a].box, &right = m_leaves[b].box;
        return left.Min()[axis] + left.Max()[axis] < right.Min()[axis] + right.Max()[axis];
    });

    // Held as a number, since the calls below may move m_nodes.
    const int node = TakeNode();
    const int low = Build(leaves, first, middle), high = Build(leaves, middle, last);
    SetChildren(node, low, high);
    return node;
}
