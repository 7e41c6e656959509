/*
 * Turns the sides of each outline into the curves that bound faces. First the pieces of one curve
 * get names that tell them apart, while all their neighbours are still separate; then sides that
 * go on level into the next are joined into one curve with a name made of both. Lines join only
 * with lines and arcs only with arcs, within the kernel's tolerance.
 */
#include "Vy-Qoj/OutlineSides.h"

#include "Vy-Qoj/BodyData.h"
#include "pkge232/Curves3d.h"

#include <algorithm>
#include <numbers>

namespace {
using Sides = std::vector<vyx::OutlineSide>;

PkGePoint3d GetMiddle(const PkGeCurve3d& curve)
{
    double from = 0, to = 0;
    curve.getInterval(from, to);
    return curve.evalPoint((from + to) / 2);
}

// Both as one; null when they aren't level.
std::shared_ptr<const PkGeCurve3d> JoinLines(const PkGeLineSeg3d& one, const PkGeLineSeg3d& other)
{
    const PkGePoint3d start = one.startPoint();
    const PkGeVector3d way = (one.endPoint() - start).normal();
    std::vector<double> places{0, one.length()};
    for (const PkGePoint3d& end : {other.startPoint(), other.endPoint()}) {
        // Places are measured along the first line, so the other may run either way: 0 to 4 and 6
        // to 4 give 0 to 6, in the direction of the first.
        places.push_back((end - start).dotProduct(way));
        if (end.distanceTo(start + way * places.back()) > vyx::get_resabs())
            return {};
    }
    const auto [first, last] = std::ranges::minmax(places);
    return std::make_shared<PkGeLineSeg3d>(start + way * first, start + way * last);
}

std::shared_ptr<const PkGeCurve3d> JoinArcs(const PkGeCircArc3d& one, const PkGeCircArc3d& other)
{
    if (one.center().distanceTo(other.center()) > vyx::get_resabs() ||
        std::abs(one.radius() - other.radius()) > vyx::get_resabs())
        return {};
    constexpr double kTurn = 2 * std::numbers::pi;
    double from = 0, to = 0, otherFrom = 0, otherTo = 0;
    one.getInterval(from, to);
    other.getInterval(otherFrom, otherTo);
    // The tolerance is a length; divided by the radius it becomes an angle.
    const double more = otherTo - otherFrom, tolerance = vyx::get_resabs() / one.radius();
    // Arcs that fill the whole turn have no ends left, so a full circle takes their place.
    if (to - from + more > kTurn - tolerance)
        return std::make_shared<PkGeCircArc3d>(one.center(), one.normal(), one.radius());
    // The middle of an arc is the same whichever way it runs. With 0° to 90° and a piece of 60°
    // behind it, the middle is at 120° and the result ends at 150°; if it isn't there, the piece
    // is taken to lie before the start, which gives −60° to 90°.
    const bool isBehind = GetMiddle(other).distanceTo(one.evalPoint(to + more / 2)) <= vyx::get_resabs();
    return std::make_shared<PkGeCircArc3d>(one.center(), one.normal(), one.refVec(), one.radius(),
                                           isBehind ? from : from - more, isBehind ? to + more : to);
}

std::shared_ptr<const PkGeCurve3d> Join(const PkGeCurve3d& one, const PkGeCurve3d& other)
{
    const auto *line = dynamic_cast<const PkGeLineSeg3d*>(&one), *next = dynamic_cast<const PkGeLineSeg3d*>(&other);
    const auto *arc = dynamic_cast<const PkGeCircArc3d*>(&one), *nextArc = dynamic_cast<const PkGeCircArc3d*>(&other);
    return line && next ? JoinLines(*line, *next) : arc && nextArc ? JoinArcs(*arc, *nextArc) : nullptr;
}

// By their numbers: "side7" is older than "side15".
bool IsOlderSide(const std::string& one, const std::string& other)
{
    return std::pair(one.size(), one) < std::pair(other.size(), other);
}

// A body calls pieces of one face after the first neighbour in the alphabet that the others lack. Here that is the
// oldest one, so that they don't depend on what is drawn beside them later.
void TellPiecesApart(std::vector<Sides>& outlines, const VYxMaker& maker)
{
    struct Piece
    {
        // Points into the outlines, which must not grow or move until the names are written.
        std::string* name;
        std::vector<std::string> neighbours{};
        PkGePoint3d middle;
    };
    std::map<std::string, std::vector<Piece>> pieces; // by the names of their curves
    for (Sides& outline : outlines)
        for (size_t i = 0; i < outline.size(); ++i) {
            vyx::OutlineCurve& curve = outline[i].curve;
            Piece piece{.name = &curve.side, .middle = GetMiddle(*curve.curve)};
            // Adding the size before taking 1 away keeps the index of the first side's predecessor
            // from going below zero.
            for (const size_t beside : {i + outline.size() - 1, i + 1})
                if (const std::string& name = outline[beside % outline.size()].curve.side; name != curve.side)
                    piece.neighbours.push_back(name);
            pieces[curve.side].push_back(std::move(piece));
        }
    for (auto& [name, twins] : pieces) {
        std::map<std::string, int> count;
        // The set counts a neighbour once for each piece, even when it lies on both sides of it.
        for (Piece& twin : twins)
            for (const std::string& neighbour : std::set(twin.neighbours.begin(), twin.neighbours.end()))
                ++count[neighbour];
        bool isOtherThanInBody = false;
        for (Piece& twin : twins) {
            std::erase_if(twin.neighbours, [&](const std::string& each) { return count[each] > 1; });
            std::ranges::sort(twin.neighbours, IsOlderSide);
            // Side7 and side15 are in order by age but not in the alphabet, so the body would
            // choose side15. Where the two orders agree for all pieces, the names stay as they
            // are.
            isOtherThanInBody |= !std::ranges::is_sorted(twin.neighbours);
        }
        if (twins.size() < 2 || !isOtherThanInBody)
            continue;
        // Numbers follow the place of the pieces, not where the outline begins; coordinates within
        // the tolerance count as equal, and the next axis decides.
        std::ranges::stable_sort(twins, [](const Piece& one, const Piece& other) {
            for (int axis = 0; axis < 3; ++axis)
                if (std::abs(one.middle[axis] - other.middle[axis]) > vyx::get_resabs())
                    return one.middle[axis] < other.middle[axis];
            return false;
        });
        // For feature 12, a piece of side1 whose oldest own neighbour is side7 becomes
        // "side1~12.side7". One without such a neighbour gets its place among all the pieces,
        // counted from 1.
        for (size_t i = 0; i < twins.size(); ++i)
            *twins[i].name +=
                "~" + (twins[i].neighbours.empty() ? std::to_string(i + 1)
                                                   : std::to_string(maker.feature) + "." + twins[i].neighbours.front());
    }
}
} // namespace

std::vector<std::vector<vyx::OutlineCurve>> vyx::join_sides(std::vector<std::vector<OutlineSide>> outlines,
                                                            const VYxMaker& maker)
{
    TellPiecesApart(outlines, maker);
    // Changes the first curve only when both can be joined; the other is a copy, so swapping the
    // names leaves the outline alone.
    const auto join = [&](OutlineCurve& one, OutlineCurve other) {
        const std::shared_ptr<const PkGeCurve3d> both = Join(*one.curve, *other.curve);
        if (!both)
            return false;
        if (IsOlderSide(other.side, one.side)) // the face is called after the older curve
            std::swap(one.side, other.side);
        one = {both, one.side + VYxBodyData::kAndJoined + std::to_string(maker.feature) + "." + other.side};
        return true;
    };
    std::vector<std::vector<OutlineCurve>> joined;
    for (const Sides& outline : outlines) {
        std::vector<OutlineCurve>& curves = joined.emplace_back();
        // Joining is tried only where the side before goes on, and a failure starts a new curve.
        for (size_t i = 0; i < outline.size(); ++i)
            if (i == 0 || !outline[i - 1].goesOn || !join(curves.back(), outline[i].curve))
                curves.push_back(outline[i].curve);
        // The outline is closed, so its last curve may run on into its first. With a single curve
        // left, that would be joined with itself.
        if (curves.size() > 1 && outline.back().goesOn && join(curves.front(), curves.back()))
            curves.pop_back();
    }
    return joined;
}
