// What the curves of a sketch fill when they are extruded.
//
// Curves that are joined at their ends fill all that they enclose together. Where such shapes overlap they are one. A
// shape within another is a hole there, and one within the hole is filled again. Lines that lead through a shape
// without closing anything only divide it, and add to it what they close off beside it.
#pragma once

#include "ky/Sketch/ProfileGraph.h"

#include <set>

namespace kyx {

class ProfileFill
{
public:
    explicit ProfileFill(ProfileGraph& graph); // which is cut at crossings

    bool HasDividedHoles() const; // in which curves separate regions
    // The borders of what is filled. None crosses another.
    std::vector<KYxLoopPtr> FindOutlines() const;

private:
    using Way = ProfileGraph::Way;
    using Regions = std::vector<bool>; // by their numbers; 0 is what lies around everything

    // What curves fill. They are known by the numbers of their groups.
    struct Shape
    {
        std::set<size_t> closed{}, loose{};
        Regions inside{};
    };

    void FindRegions(const std::vector<std::vector<Way>>& loops);
    bool Contains(const std::vector<Way>& region, const std::vector<Way>& others) const;
    void GroupChains();
    std::vector<bool> FindBridges() const;
    double Measure(const Regions& regions) const;
    Regions Enclose(const std::set<size_t>& groups) const;
    void Take(std::vector<Shape>& shapes, std::vector<size_t>& shapeOf, size_t taker, size_t taken) const;
    std::vector<size_t> FindDepths(const std::vector<Shape>& shapes) const;
    void JoinOverlapping(std::vector<Shape>& shapes, std::vector<size_t>& shapeOf) const;
    std::vector<Shape> FindShapes() const;
    void Fill(const std::vector<Shape>& shapes);
    bool GoesOn(Way way, Way next) const;
    KYxLoopPtr MakeOutline(std::vector<Way> ways) const;

    const ProfileGraph& m_graph;
    std::vector<std::vector<Way>> m_around;      // the ways around each region, which they have on their left
    std::vector<double> m_areas;                 // of regions, with all that lies in them
    std::vector<size_t> m_leftOf;                // the region there, by way
    std::vector<std::vector<size_t>> m_groupsAt; // that meet at each corner
    std::vector<size_t> m_groupOf;               // of curves that are joined, by chain
    std::vector<bool> m_isLoose;                 // the group closes nothing by itself
    Regions m_isFilled;
};

} // namespace kyx
