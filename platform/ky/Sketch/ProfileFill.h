// What the curves of a sketch fill when they are extruded.
//
// A curve that is closed is an outline, and so are curves that close by their ends as they were drawn. Outlines of one
// depth fill what they hold together. One that lies wholly in what larger ones of its depth hold is deeper: it takes
// away, one within that adds again. This is judged when it is drawn, and stays so wherever it goes later. Other curves
// only divide what they lead through, and add what they close off beside it.
#pragma once

#include "ky/Sketch/ProfileGraph.h"

#include <set>

namespace kyx {

class ProfileFill
{
public:
    // By the names of curves: how deep the outline lies that a curve belongs to. Those of even depth add, the others
    // take away.
    using Depths = std::map<std::string, uint32_t>;

    // The graph is cut at crossings. Outlines that aren't known yet are judged by where they lie. Without any memory,
    // as in files from before there was one, all curves that are joined fill what they enclose together.
    ProfileFill(ProfileGraph& graph, const Depths* known);

    bool IsNested() const; // the borders of regions lie in each other as what is filled and what isn't
    Depths GetDepths() const;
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
    void FindDrawnOutlines(bool onlyRound);
    std::vector<bool> FindBridges() const;
    bool Bounds(const ProfileGraph::Piece& piece, const std::set<size_t>& groups) const;
    uint32_t FindKnownDepth(const Shape& shape) const;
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
    std::vector<size_t> m_outlineOf;             // that was drawn as such, by chain
    std::vector<size_t> m_nesting;               // how many loops lie around a region, by region
    std::vector<uint32_t> m_depths;              // by group
    std::vector<size_t> m_groupOf;               // of curves that are joined, by chain
    std::vector<bool> m_isLoose;                 // the group closes nothing by itself
    Regions m_isFilled;
};

} // namespace kyx
