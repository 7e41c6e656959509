// The leader of an annotation: from its root, where the symbol or text stands, over vertices to the places to which it
// is attached. All points lie in the annotation's plane.
//
// Every item that belongs to a leader has a number that tells which part of it was hit.
#pragma once

#include "pkge232/Geometry3d.h"

#include <cstdint>
#include <vector>

class ZExLeaderNodeTree
{
public:
    enum EPart : uint32_t
    {
        NoPart = 0,
        AnchorPoint = 1,
        LeaderNode = 2, // the root, or a vertex
        LeaderLine = 3,
        LandingLine = 7,        // the end of the piece that lies flat beside the symbol
        SecondLandingLine = 11, // the end of the piece at its other side
    };
    static constexpr int kRoot = 1;

    struct Node
    {
        int id = 0;
        int parent = 0; // 0: it is the root
        PkGePoint3d position{};
        int anchor = -1; // which of the attached points it is; −1: none
    };

    void Add(const Node& node) { m_nodes.push_back(node); }
    const std::vector<Node>& GetNodes() const { return m_nodes; } // parents come before their children

    // Null when there is none.
    const Node* GetNode(int id) const;

    static uint32_t MakeItemID(EPart part, int node = 0) { return uint32_t(part) << kPartShift | uint32_t(node); }
    static EPart AnalyzeItemID(uint32_t tag, int* node = nullptr);

    // --- For other modules
    const Node* GetRootNode() const { return GetNode(kRoot); }

private:
    static constexpr int kPartShift = 28;

    std::vector<Node> m_nodes;
};
