// What a sketch fills in files from before sketches remembered their outlines. Nothing new uses it.
//
// Curves that are joined at their ends fill all that they enclose together. Where such shapes overlap they are one. A
// shape within another is a hole there, and one within the hole is filled again: after each change anew, so a hole that
// reaches over an edge is none any more. Lines that lead through a shape without closing anything only divide it, and
// add to it what they close off beside it.
#pragma once

#include "ky/Sketch/ProfileRegions.h"

#include <set>

namespace kyx {

class ProfileJoinedFill : public ProfileRegions
{
public:
    explicit ProfileJoinedFill(ProfileGraph& graph); // which is cut at crossings

    bool HasDividedHoles() const; // in which curves separate regions
    std::vector<ProfileBorder> FindBorders() const;

private:
    // What curves fill. They are known by the numbers of their groups.
    struct Shape
    {
        std::set<size_t> closed{}, loose{};
        Regions inside{};
    };

    void GroupChains();
    std::vector<bool> FindBridges() const;
    double Measure(const Regions& regions) const;
    Regions EncloseBy(const std::set<size_t>& groups) const;
    void Take(std::vector<Shape>& shapes, std::vector<size_t>& shapeOf, size_t taker, size_t taken) const;
    std::vector<size_t> FindDepths(const std::vector<Shape>& shapes) const;
    void JoinOverlapping(std::vector<Shape>& shapes, std::vector<size_t>& shapeOf) const;
    std::vector<Shape> FindShapes() const;
    void Fill(const std::vector<Shape>& shapes);

    std::vector<std::vector<size_t>> m_groupsAt; // that meet at each corner
    std::vector<size_t> m_groupOf;               // of curves that are joined, by chain
    std::vector<bool> m_isLoose;                 // the group closes nothing by itself
};

} // namespace kyx
