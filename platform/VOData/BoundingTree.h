// A tree of bounding boxes: finds those that a pick may hit without looking at the others, and follows single changes.
// Boxes are numbered from 0 on in the order in which they come; the numbers of removed ones are given out again.
#pragma once

#include "pkge232/BBox.h"

#include <vector>

// Half as large as a bounding box and, where its numbers don't suffice, a little wider. Picks touch many of them.
struct VOxSearchBox
{
    VOxSearchBox() = default;
    explicit VOxSearchBox(const BBox& box);

    bool IsEmpty() const { return min[0] > max[0]; }

    float min[3], max[3];
};

enum class VOxOverlap
{
    None,
    Partial,
    Whole, // of the box: nothing in it needs a closer look
};

class VOxBoundingTree
{
public:
    int Insert(const BBox& box);
    void Remove(int number);
    void Update(int number, const BBox& box);

    size_t GetCount() const { return m_leaves.size() - m_freeLeaves.size(); }
    BBox GetBounds();
    const BBox& GetBox(int number) const { return m_leaves[number].box; }

    // Calls visit(number, isWhole) for every box that overlaps the volume, which is anything that tests search boxes.
    // The visits must not change the tree.
    template <class Volume, class Visit> void Query(const Volume& volume, Visit visit)
    {
        Settle();
        if (!GetCount())
            return;
        const VOxOverlap all = volume.Test(m_root.box);
        if (all != VOxOverlap::None)
            Query(m_root.index, all == VOxOverlap::Whole, volume, visit);
    }

private:
    // Leads to an inner node, or by a negative number to a leaf.
    struct Child
    {
        VOxSearchBox box;
        int index;
    };
    struct alignas(64) Node // as large as what the processor fetches at once
    {
        Child children[2];
        int parent;
    };
    struct Leaf
    {
        BBox box;
        int parent;
    };
    // In place of a parent.
    static constexpr int kNone = -1;    // the root
    static constexpr int kPending = -2; // not in the tree yet
    static constexpr int kFree = -3;

    static constexpr int ToChild(int leaf) { return ~leaf; }
    static constexpr int ToLeaf(int child) { return ~child; }
    static constexpr bool IsLeaf(int child) { return child < 0; }

    template <class Volume, class Visit>
    void Query(int child, bool isWhole, const Volume& volume, const Visit& visit) const
    {
        if (IsLeaf(child)) {
            visit(ToLeaf(child), isWhole);
            return;
        }
        const Child(&children)[2] = m_nodes[child].children;
        VOxOverlap overlaps[2];
        for (int i = 0; i < 2; ++i) {
            const Child& next = children[i];
            const bool isEmpty = next.box.IsEmpty();
            overlaps[i] = isEmpty ? VOxOverlap::None : isWhole ? VOxOverlap::Whole : volume.Test(next.box);
            if (overlaps[i] != VOxOverlap::None && !IsLeaf(next.index))
                __builtin_prefetch(&m_nodes[next.index]); // the second one comes while the first is visited
        }
        for (int i = 0; i < 2; ++i)
            if (overlaps[i] != VOxOverlap::None)
                Query(children[i].index, overlaps[i] == VOxOverlap::Whole, volume, visit);
    }

    int& ParentOf(int child) { return IsLeaf(child) ? m_leaves[ToLeaf(child)].parent : m_nodes[child].parent; }
    const BBox& BoxOf(int child) const { return IsLeaf(child) ? m_leaves[ToLeaf(child)].box : m_nodeBoxes[child]; }
    Child& PlaceOf(int child); // where its parent, or the root, keeps it
    void SetChild(Child& place, int parent, int child);
    void SetChildren(int node, int first, int second);
    void Refit(int node);
    int TakeNode();

    void Settle(); // takes in the pending leaves
    void Place(int leaf);
    void Rebuild();
    int Build(std::vector<int>& leaves, size_t first, size_t last);

    Child m_root;
    std::vector<Node> m_nodes;
    std::vector<BBox> m_nodeBoxes; // the exact ones
    std::vector<Leaf> m_leaves;
    std::vector<int> m_freeNodes, m_freeLeaves, m_pending;
    size_t m_changes = 0; // since the tree was built
};
