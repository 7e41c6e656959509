// Points that a scanner has measured, in an order that finds those near a place without looking at the others.
#pragma once

#include "pkge232/BBox.h"
#include "pkge232/Curves3d.h"

#include <memory>
#include <optional>
#include <span>
#include <vector>

// A light handle on points that never change.
class VYxPointCloud
{
public:
    VYxPointCloud() = default;
    explicit VYxPointCloud(std::vector<PkGePoint3d> points); // those that aren't anywhere are left out

    explicit operator bool() const { return m_data != nullptr; }
    std::span<const PkGePoint3d> GetPoints() const; // not in the order in which they came
    BBox GetBox() const;

    // Calls visit(point) for all points in boxes that isWanted(box) answers for.
    template <class IsWanted, class Visit> void ForEachIn(const IsWanted& isWanted, const Visit& visit) const
    {
        if (m_data)
            Walk(0, isWanted, visit);
    }

    // Those next to the place, the nearest first.
    std::vector<PkGePoint3d> FindNearest(const PkGePoint3d& place, size_t count) const;

    // The plane on which the points around the place lie, and the box of these points. Empty when they lie on a line.
    std::optional<PkGePlane> FitPlane(const PkGePoint3d& place, BBox* box = nullptr) const;

private:
    struct Node
    {
        BBox box;
        uint32_t first, end; // of the points in the box
        uint32_t far = 0;    // the second half; the first one follows the node. 0: a leaf
    };
    struct Data
    {
        std::vector<PkGePoint3d> points;
        std::vector<Node> nodes;

        void Build(uint32_t first, uint32_t end);
    };

    template <class IsWanted, class Visit> void Walk(uint32_t index, const IsWanted& isWanted, const Visit& visit) const
    {
        const Node& node = m_data->nodes[index];
        if (!isWanted(node.box))
            return;
        if (node.far) {
            Walk(index + 1, isWanted, visit);
            Walk(node.far, isWanted, visit);
            return;
        }
        for (uint32_t point = node.first; point < node.end; ++point)
            visit(m_data->points[point]);
    }

    std::shared_ptr<const Data> m_data;
};
