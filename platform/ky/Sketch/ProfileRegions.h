// The regions between the curves of a sketch, and the borders of those that are filled. What is filled, the classes
// say that derive from it.
#pragma once

#include "ky/Sketch/ProfileGraph.h"

namespace kyx {

struct ProfileBorder
{
    KYxLoopPtr loop;
    std::vector<bool> goesOn{}; // by curve: what ends behind it only divides what is filled. Empty: nothing does
};

class ProfileRegions
{
protected:
    using Way = ProfileGraph::Way;
    using Regions = std::vector<bool>; // by their numbers; 0 is what lies around everything
    static constexpr size_t kNone = SIZE_MAX, kOutside = 0;

    explicit ProfileRegions(ProfileGraph& graph); // cut at crossings
    ~ProfileRegions() = default;

    bool IsBorder(size_t piece) const { return m_leftOf[2 * piece] != kNone; } // others lead nowhere
    // The regions that nobody reaches from outside without passing one of these pieces.
    Regions Enclose(const std::vector<bool>& pieces) const;

    // The ways around what is filled, which they have on their left. None crosses another. They begin anywhere.
    std::vector<std::vector<Way>> FindBorders() const;
    bool GoesOn(Way way, Way next) const; // it is the same curve, which others have only crossed there
    // Begins where another curve does.
    ProfileBorder MakeBorder(const std::vector<Way>& ways, const std::vector<bool>& isDivided = {}) const;

    static bool IsWithin(const Regions& inner, const Regions& outer);
    static bool Meet(const Regions& one, const Regions& other);
    static void Add(Regions& regions, const Regions& others);

    const ProfileGraph& m_graph;
    std::vector<double> m_areas;   // of regions, with all that lies in them
    std::vector<double> m_islands; // the part of that which isn't theirs
    std::vector<size_t> m_leftOf;  // the region there, by way
    Regions m_isFilled;

private:
    void FindRegions(const std::vector<std::vector<Way>>& loops);
    bool Contains(const std::vector<Way>& region, const std::vector<Way>& others) const;

    std::vector<std::vector<Way>> m_around; // the ways around each region, which they have on their left
};

} // namespace kyx
