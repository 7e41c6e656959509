/*
 * Numbers the regions that the pieces of a graph enclose, and finds which are shut in and where
 * filled ones end. A piece has two ways, 2n forward and 2n + 1 back, and m_leftOf gives the region
 * to the left of either, so both entries together tell what the piece parts. The constructor fills
 * this and m_around, its counterpart by region. Enclose floods through both, FindBorders picks
 * ways by m_leftOf and m_isFilled, and MakeBorder turns such a border into a loop.
 */
#include "ky/Sketch/ProfileRegions.h"

#include "ky/Groups.h"
#include "ky/Sketch/Crossings.h"

#include <algorithm>

namespace kyx {

// Leaves m_isFilled empty: it needs an entry for each region before FindBorders is called.
ProfileRegions::ProfileRegions(ProfileGraph& graph) : m_graph(graph)
{
    FindRegions(graph.FindLoops());
}

// Both sets have to be of the same regions, since outer is read at the indices of inner. An empty
// set lies within any other.
bool ProfileRegions::IsWithin(const Regions& inner, const Regions& outer)
{
    for (size_t i = 0; i < inner.size(); ++i)
        if (inner[i] && !outer[i])
            return false;
    return true;
}

bool ProfileRegions::Meet(const Regions& one, const Regions& other)
{
    for (size_t i = 0; i < one.size(); ++i)
        if (one[i] && other[i])
            return true;
    return false;
}

void ProfileRegions::Add(Regions& regions, const Regions& others)
{
    for (size_t i = 0; i < others.size(); ++i)
        regions[i] = regions[i] || others[i];
}

// --- Regions ---------------------------------------------------------------------------------------------------------

// Whether the endless line passes the box.
static bool Passes(const PkGePoint3d& start, const PkGeVector3d& way, const BBox& box)
{
    // The cross product measures how far the centre is from the line, and the right side how far
    // the box reaches across it, both scaled by the length of way. Along the x axis this is just
    // |toCenter.y| <= half.y.
    const PkGeVector3d toCenter = box.Center() - start, half = (box.Max() - box.Min()) / 2;
    return std::abs(way.x * toCenter.y - way.y * toCenter.x) <= std::abs(way.x * half.y) + std::abs(way.y * half.x);
}

// Loops that bound a region get numbers from 1 on. The others are outlines seen from outside, and
// their ways go to the region that they lie in, which can only be searched once all regions have
// their areas and boxes.
void ProfileRegions::FindRegions(const std::vector<std::vector<Way>>& loops)
{
    m_leftOf.assign(2 * m_graph.GetPieces().size(), kNone);
    m_around.resize(1);
    // Loops that share a piece hang together, directly or through others.
    Groups hanging(loops.size());
    std::vector<size_t> loopOf(m_leftOf.size(), kNone);
    for (size_t loop = 0; loop < loops.size(); ++loop)
        for (const Way way : loops[loop])
            loopOf[way] = loop;
    for (size_t loop = 0; loop < loops.size(); ++loop) {
        for (const Way way : loops[loop])
            if (loopOf[ProfileGraph::Back(way)] != kNone)
                hanging.Join(loop, loopOf[ProfileGraph::Back(way)]);
        if (!m_graph.BoundsRegion(loops[loop]))
            continue;
        for (const Way way : loops[loop])
            m_leftOf[way] = m_around.size();
        m_around.push_back(loops[loop]);
    }

    // The outside is larger than any region, so the search for the smallest one can begin with it.
    m_areas = {std::numeric_limits<double>::infinity()};
    std::vector<BBox> boxes(1);
    std::vector<size_t> pieceOf{kNone};
    for (size_t region = 1; region < m_around.size(); ++region) {
        m_areas.push_back(std::abs(m_graph.GetArea(m_around[region])));
        BBox& box = boxes.emplace_back();
        // The whole curve's box, even if only a piece of it bounds the region: it just spares the
        // costlier test with rays.
        for (const Way way : m_around[region])
            box.Extend(m_graph.PieceOf(way).curve->box);
        pieceOf.push_back(hanging.Find(loopOf[m_around[region].front()]));
    }

    // What hangs together lies in the smallest region around it.
    const auto findAround = [&](const std::vector<Way>& outer) {
        size_t smallest = kOutside;
        // Regions of the same group are left out: they touch this outline from within and can't
        // lie around it.
        const size_t own = hanging.Find(loopOf[outer.front()]);
        const PkGePoint3d place = m_graph.PieceOf(outer.front()).GetMiddle();
        for (size_t region = 1; region < m_areas.size(); ++region)
            if (pieceOf[region] != own && m_areas[region] < m_areas[smallest] && boxes[region].Contains(place) &&
                Contains(m_around[region], outer))
                smallest = region;
        return smallest;
    };
    m_islands.resize(m_areas.size());
    std::vector<std::pair<Way, size_t>> found;
    for (const std::vector<Way>& loop : loops) {
        // An uncut closed curve comes with one way only, which has its inside on the left. Its
        // back still needs the region around it, so it isn't skipped although the way has a region
        // already.
        const bool isWhole = m_graph.PieceOf(loop.front()).IsWhole();
        if (!isWhole && m_leftOf[loop.front()] != kNone)
            continue;
        const size_t around = findAround(loop);
        // A 2 by 3 rectangle standing free in a 10 by 10 square adds 6 here, while m_areas of the
        // square stays 100.
        m_islands[around] += std::abs(m_graph.GetArea(loop));
        for (const Way way : loop)
            found.emplace_back(isWhole ? ProfileGraph::Back(way) : way, around);
    }
    // Only now, since findAround casts its rays against m_around: the outline of one island in
    // there would turn the count for the next.
    for (const auto& [way, region] : found) {
        m_leftOf[way] = region;
        m_around[region].push_back(way);
    }
}

// Whether the region has the others inside. They may touch its border here and there, and a ray may pass a corner, so
// several are asked.
bool ProfileRegions::Contains(const std::vector<Way>& region, const std::vector<Way>& others) const
{
    // The starts are spread over the ways: of ten, numbers 0, 2, 4, 6 and 8 are asked, and a
    // single one five times, at 0.31 to 0.658 of its length in parameters. Each ray also has
    // another direction, so that a bad hit spoils one vote and three of five still decide.
    constexpr int kRays = 5;
    int votes = 0;
    for (int ray = 0; ray < kRays; ++ray) {
        const ProfileGraph::Piece& from = m_graph.PieceOf(others[others.size() * ray / kRays]);
        const auto [start, end] =
            from.IsWhole() ? std::pair(from.curve->from, from.curve->to) : std::pair(from.from, from.to);
        const PkGePoint3d place = from.curve->shape->evalPoint(std::lerp(start, end, 0.31 + 0.087 * ray));
        const double angle = 0.4837 + 1.1 * ray;
        const PkGeVector3d direction(std::cos(angle), std::sin(angle), 0);
        bool isInside = false;
        for (const Way way : region) {
            const ProfileGraph::Piece& piece = m_graph.PieceOf(way);
            if (!Passes(place, direction, piece.curve->box))
                continue;
            // Beyond the farthest point of the box: with a diagonal of 4 and the centre 10 away
            // that is at most 12 off, and the ray is 28 long.
            const double reach = 2 * (piece.curve->box.Diagonal() + piece.curve->box.Center().distanceTo(place));
            const PkGeLineSeg3d line(place, place + direction * reach);
            const double turn = piece.curve->to - piece.curve->from;
            // Open at one end, so that a crossing right at a cut between two pieces of a curve
            // counts once. A piece of a closed curve may run past the end of the parameters, hence
            // the second try one turn on.
            const auto isOnPiece = [&](double parameter) { return parameter > piece.from && parameter <= piece.to; };
            for (const CurveCrossing& crossing : FindCrossings(*piece.curve->shape, line))
                if (piece.IsWhole() || isOnPiece(crossing.parameter) || isOnPiece(crossing.parameter + turn))
                    isInside = !isInside;
        }
        votes += isInside;
    }
    return votes > kRays / 2;
}

ProfileRegions::Regions ProfileRegions::Enclose(const std::vector<bool>& pieces) const
{
    // All count as enclosed until the flood from outside reaches them. With a circle inside
    // another and only the inner one in pieces, it passes the outer one and leaves the disc; with
    // only the outer one, ring and disc both stay.
    Regions isInside(m_around.size(), true);
    std::vector<size_t> reached{kOutside};
    isInside[kOutside] = false;
    while (!reached.empty()) {
        const size_t region = reached.back();
        reached.pop_back();
        for (const Way way : m_around[region]) {
            const size_t next = m_leftOf[ProfileGraph::Back(way)];
            if (!isInside[next] || pieces[way / 2])
                continue;
            isInside[next] = false;
            reached.push_back(next);
        }
    }
    return isInside;
}

// --- Borders ---------------------------------------------------------------------------------------------------------

std::vector<std::vector<ProfileRegions::Way>> ProfileRegions::FindBorders() const
{
    std::vector<std::vector<Way>> borders, bordersFrom(m_graph.GetCorners().GetCount());
    for (Way way = 0; way < m_leftOf.size(); ++way) {
        const size_t left = m_leftOf[way], right = m_leftOf[ProfileGraph::Back(way)];
        // With both sides filled the piece lies inside what is filled and is no border, so
        // neighbouring regions merge.
        if (left == kNone || !m_isFilled[left] || m_isFilled[right])
            continue;
        if (m_graph.PieceOf(way).IsWhole())
            borders.push_back({way});
        else
            bordersFrom[m_graph.StartOf(way)].push_back(way);
    }
    // A way that comes back to a corner has gone round something.
    for (size_t first = 0; first < bordersFrom.size(); ++first)
        while (!bordersFrom[first].empty()) {
            // Around a corner filled and empty parts take turns, so as many of these ways lead in
            // as out, and the walk finds one to go on by.
            std::vector<Way> passed;
            size_t corner = first;
            do {
                passed.push_back(bordersFrom[corner].back());
                bordersFrom[corner].pop_back();
                corner = m_graph.EndOf(passed.back());
                const auto start = std::ranges::find(passed, corner, [&](Way way) { return m_graph.StartOf(way); });
                // Only the part since the last visit is cut out. After A-B, B-C, C-B the loop
                // B-C-B goes, A-B stays, and the walk goes on from B. So no border passes a corner
                // twice.
                if (start != passed.end()) {
                    borders.emplace_back(start, passed.end());
                    passed.erase(start, passed.end());
                }
            } while (!passed.empty());
        }
    return borders;
}

bool ProfileRegions::GoesOn(Way way, Way next) const
{
    const ProfileGraph::Piece &piece = m_graph.PieceOf(way), &other = m_graph.PieceOf(next);
    const bool isForward = way % 2 == 0;
    if (piece.curve != other.curve || isForward != (next % 2 == 0))
        return false;
    const double gap = isForward ? other.from - piece.to : piece.from - other.to;
    // On a parameter range of 1, the piece from 0.5 to 1 is followed by that from 0 to 0.5: the
    // gap is -1, one whole turn. A closed curve of the kind kOtherCurve keeps its break there.
    const bool isRound = piece.curve->shape->isClosed() && !piece.curve->shape->isKindOf(PkGeEntity3d::kOtherCurve);
    const double turn = piece.curve->to - piece.curve->from, tolerance = turn * 1e-9;
    return std::abs(gap) < tolerance || (isRound && std::abs(std::abs(gap) - turn) < tolerance);
}

// The ways have to be closed and in order, and begin where another curve does, if there is more
// than one. Otherwise the second case would take a run that is split between end and front for a
// whole curve.
ProfileBorder ProfileRegions::MakeBorder(const std::vector<Way>& ways, const std::vector<bool>& isDivided) const
{
    if (m_graph.PieceOf(ways.front()).IsWhole())
        return {m_graph.MakeLoop(ways, true)};
    if (GoesOn(ways.back(), ways.front())) // all round one curve
        return {std::make_shared<const KYxLoop>(
            std::vector{KYxCurve2Traversal(m_graph.PieceOf(ways.front()).curve->curve)}, true)};
    std::vector<KYxCurve2Traversal> traversals;
    std::vector<bool> goesOn;
    // Ways of one curve become one traversal. Of a1, a2, b, where a2 goes on from a1, the step at
    // a2 adds a1 to a2, and the last one adds b.
    for (size_t first = 0, i = 0; i < ways.size(); ++i)
        if (i + 1 == ways.size() || !GoesOn(ways[i], ways[i + 1])) {
            traversals.push_back(m_graph.Traverse(ways[first], ways[i]));
            goesOn.push_back(!isDivided.empty() && isDivided[m_graph.EndOf(ways[i])]);
            first = i + 1;
        }
    return {std::make_shared<const KYxLoop>(std::move(traversals), true), goesOn};
}

} // namespace kyx
