// What the curves of a sketch fill when they are extruded.
//
// A curve that is closed is an outline, and so are curves that close by their ends as they were drawn, one after the
// other; what else they touch is no matter. One that lies wholly in what larger ones of its depth hold together is one
// deeper. Those of even depth add, the others take away, and the deeper ones win. This is judged when an outline is
// new. Wherever it goes later, it stays so.
//
// An outline remembers too on which side of its curves its inside was. Where it comes to cross itself, what lies on the
// other side is nothing of it: a notch that is deeper than its plate cuts that in two.
//
// Other curves only divide what they lead through, and add what they close off beside it, alone or together.
#pragma once

#include "ky/Sketch/ProfileRegions.h"

#include <optional>

namespace kyx {

class ProfileFill : public ProfileRegions
{
public:
    // How deep the outline lies to which a curve belongs, by the curve's name; with a sign before that, other things.
    using Depths = std::map<std::string, uint32_t>;

    // The graph is cut at crossings. Outlines that aren't known are judged by where they lie now.
    ProfileFill(ProfileGraph& graph, const Depths& known);

    const Depths& GetDepths() const { return m_depths; } // what is known now
    bool HasOutline() const;                             // one that lies in no other
    // Counterclockwise, and in the order in which their first curves were drawn.
    std::vector<ProfileBorder> FindBorders() const;

private:
    using Curves = std::vector<size_t>; // their numbers in the graph

    struct Shape
    {
        Curves curves;
        std::optional<uint32_t> known; // how deep it was
        Regions inside;
        Regions newInside{}; // what others add that aren't known
        double area = 0;
        uint32_t depth = 0;
    };

    struct Net // of curves that are no outline
    {
        Curves curves;
        std::vector<size_t> met; // the shapes there
    };

    std::vector<bool> GetPieces(const Curves& curves) const;
    std::optional<uint32_t> FindKnown(const Curves& curves, const char* role = "") const;
    void Remember(const Curves& curves, uint32_t depth, const char* role = "");
    double Measure(const Regions& regions) const;

    void AddOutlines();
    void AddNets();
    bool JoinShapes(Net& net);
    void AddClosedOff(const std::vector<Net>& nets);
    Regions CloseOff(const std::vector<size_t>& largestFirst, const Curves& curves) const;
    bool AddShape(const Curves& curves, bool isOutline);
    void LeaveOutTurnedOver(const Curves& outline, Regions& inside);
    void Judge();
    void Fill();

    Depths m_depths;
    std::vector<std::string> m_names;          // of the curves
    std::vector<std::vector<size_t>> m_pieces; // of each curve, those that bound something
    std::vector<Shape> m_shapes;
};

} // namespace kyx
