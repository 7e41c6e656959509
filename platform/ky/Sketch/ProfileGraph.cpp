/*
 * Turns the curves of a sketch and its blocks into a graph in the plane, and walks it to find
 * closed loops and open chains. The constructor collects the curves in sketch coordinates, finds
 * their crossings if asked, and cuts them into pieces between corners. Piece i is used as two
 * ways, 2 * i forward and 2 * i + 1 back, and the later methods work with way numbers. FindLoops
 * follows the ways with the region on the left and marks pieces that bound nothing in m_isDropped.
 * GetWaysFromCorners leaves these out from then on, so what FindOpenChains returns depends on
 * whether FindLoops ran before.
 */
#include "ky/Sketch/ProfileGraph.h"

#include "ky/Sketch/Crossings.h"
#include "ky/Sketch/SketchUtil.h"
#include "pkge232/Spline3d.h"

#include <algorithm>
#include <numeric>

namespace kyx {

namespace {
constexpr double kRoughly = 0.01; // how far the box of a curve may be off

bool BoundsProfiles(const KYxCurve2& curve)
{
    return !curve.IsGeomFlagOn(KYxGeometry2::Construction) && !curve.IsHandle();
}

bool Overlap(const BBox& one, const BBox& other)
{
    return one.Min().x <= other.Max().x && other.Min().x <= one.Max().x && one.Min().y <= other.Max().y &&
           other.Min().y <= one.Max().y;
}
} // namespace

// Returns the number of a stored place within kTouching, or stores this one. The map by x narrows
// the search, and the distance decides. A stored place doesn't move when others join it, and
// numbers stay valid because places are only appended.
size_t Corners::Find(const PkGePoint3d& place)
{
    for (auto near = m_byX.lower_bound(place.x - kTouching); near != m_byX.end() && near->first <= place.x + kTouching;
         ++near)
        if (m_places[near->second].distanceTo(place) <= kTouching)
            return near->second;
    m_byX.emplace(place.x, m_places.size());
    m_places.push_back(place);
    return m_places.size() - 1;
}

// --- The curves
// --------------------------------------------------------------------------------------------------------

ProfileGraph::ProfileGraph(const KYxPlanarSketch& sketch, ECuts cuts)
{
    CollectCurves(sketch, {}, sketch.GetTransform().inverse());
    // From left to right, so that each curve looks only at those below and above it.
    std::ranges::stable_sort(m_ends, {}, [](const End& end) { return end.place.x; });
    // Needed without crossings too, since Cut is given an entry for each curve.
    m_crossings.resize(m_curves.size());
    if (cuts == ECuts::AtCrossings)
        Cross();
    // Pieces keep the address of their curve, so m_curves mustn't grow from here on. Cutting in
    // the collected order gives the earlier curve the piece where two coincide.
    for (size_t i = 0; i < m_curves.size(); ++i)
        Cut(m_curves[i], m_crossings[i]);
}

// Also those that its blocks show.
void ProfileGraph::CollectCurves(const KYxPlanarSketch& sketch, const KYxSketchOccPath& path,
                                 const PkGeMatrix3d& toSketch)
{
    for (const TQuRef<KYxGeometry2>& geometry : sketch.GetGeometries()) {
        const auto curve = TQuRefCast<KYxCurve2>(geometry);
        const KYxICurve2 seen(KYxSketchOccGeom(geometry, path));
        std::unique_ptr<PkGeCurve3d> shape = curve && BoundsProfiles(*curve) ? seen.GetCurve3d() : nullptr;
        if (!shape || !shape->hasEnds())
            continue;
        shape->transformBy(toSketch);
        Curve& added = m_curves.emplace_back(Curve{.curve = seen, .shape = std::move(shape)});
        added.shape->getInterval(added.from, added.to);
        for (const PkGePoint3d& sample : added.shape->getSamplePoints(kRoughly))
            added.box.Extend(sample);
        // The samples follow the curve only roughly. The box is widened by that error and some
        // touching distances, so that the quick tests by box don't rule out a curve that just
        // touches.
        const double reach = kRoughly + 3 * kTouching;
        const PkGeVector3d margin(reach, reach, reach);
        added.box = BBox(added.box.Min() - margin, added.box.Max() + margin);
        // A closed curve adds no ends; places on it come from the ends of others and from
        // crossings.
        if (!curve->IsOpen())
            continue;
        for (const TQuRef<KYxPoint2>& point : {curve->GetStartPoint(), curve->GetEndPoint()}) {
            const KYxIPoint2 end(KYxSketchOccGeom(point, path));
            m_ends.push_back({end, toSketch * end.GetPosition3d()});
        }
    }
    for (const TQuRef<KYxRigidSetInstance2>& instance : KYxSketchUtil::GetSketchBlockInstances(sketch))
        if (const TQuRef<KYxPlanarSketch> block = instance->GetDefinition()) {
            // A copy, so that the next instance beside this one doesn't inherit it in its path.
            KYxSketchOccPath inner = path;
            inner.Append(instance);
            // The path already says where the block is shown, so the same matrix serves at each
            // level.
            CollectCurves(*block, inner, toSketch);
        }
}

// Sweeps from left to right and compares a curve with those whose boxes still reach it. With boxes
// over x from 0 to 4, 3 to 6 and 5 to 9, the third is compared with the second alone, as 4 lies
// before 5.
void ProfileGraph::Cross()
{
    std::vector<size_t> fromLeft(m_curves.size());
    std::iota(fromLeft.begin(), fromLeft.end(), 0);
    std::ranges::stable_sort(fromLeft, {}, [&](size_t curve) { return m_curves[curve].box.Min().x; });
    std::vector<size_t> reached; // that don't end before the next one begins
    for (const size_t next : fromLeft) {
        std::erase_if(reached, [&](size_t other) { return m_curves[other].box.Max().x < m_curves[next].box.Min().x; });
        for (const size_t other : reached) {
            // The lower number goes first, so the name of a corner, made of both curves and a
            // count, doesn't change when one curve moves to the other side of the other.
            const auto [first, second] = std::minmax(next, other);
            const Curve &curve = m_curves[first], &crossed = m_curves[second];
            if (!Overlap(curve.box, crossed.box))
                continue;
            const std::vector<CurveCrossing> crossings = FindCrossings(*curve.shape, *crossed.shape, true);
            for (size_t i = 0; i < crossings.size(); ++i) {
                const KYxLoopCorner corner(curve.curve, crossed.curve, i);
                m_crossings[first].push_back({crossings[i].parameter, corner, crossings[i].place});
                m_crossings[second].push_back({crossings[i].parameterOfOther, corner, crossings[i].place});
            }
        }
        reached.push_back(next);
    }
}

// --- Its pieces ------------------------------------------------------------------------------------------------------

// All ends of curves that lie on it, its own included.
std::vector<ProfileGraph::Stop> ProfileGraph::FindEndsOn(const Curve& curve)
{
    std::vector<Stop> stops;
    // Relies on m_ends being sorted by x: it starts at the left edge of the box and stops past the
    // right one.
    auto end = std::ranges::lower_bound(m_ends, curve.box.Min().x, {}, [](const End& each) { return each.place.x; });
    for (; end != m_ends.end() && end->place.x <= curve.box.Max().x; ++end) {
        if (!curve.box.Contains(end->place))
            continue;
        const double parameter = curve.shape->paramOf(end->place);
        // paramOf gives a parameter for a place beside the curve too, so the point there is
        // compared with the place itself.
        if (curve.shape->evalPoint(parameter).distanceTo(end->place) > kTouching)
            continue;
        const size_t corner = m_corners.Find(end->place);
        // Several ends in one corner make one stop, or there would be pieces of no length between
        // them. The parameter of the first is kept.
        const auto known = std::ranges::find(stops, corner, &Stop::corner);
        if (known == stops.end())
            stops.push_back({parameter, end->point, corner});
        else if (end->point.GetGeometry() == curve.curve.GetGeometry()->GetStartPoint() ||
                 end->point.GetGeometry() == curve.curve.GetGeometry()->GetEndPoint())
            known->point = end->point; // its own point says it best
    }
    return stops;
}

// Another piece is the same curve, closed in itself.
bool ProfileGraph::IsDrawnTwice(const Curve& curve) const
{
    // The boxes are compared first because sampling costs more. m_pieces holds what was cut
    // before, so the earlier curve keeps its piece and the later gets none.
    return std::ranges::any_of(m_pieces, [&](const Piece& other) {
        return other.IsWhole() && other.curve->box.Min().distanceTo(curve.box.Min()) <= kRoughly &&
               other.curve->box.Max().distanceTo(curve.box.Max()) <= kRoughly &&
               std::ranges::all_of(curve.shape->getSamplePoints(kRoughly), [&](const PkGePoint3d& point) {
                   return other.curve->shape->distanceTo(point) <= kTouching;
               });
    });
}

void ProfileGraph::Cut(Curve& curve, const std::vector<Crossing>& crossings)
{
    std::vector<Stop> stops = FindEndsOn(curve);
    // An end that is already in this corner is preferred to the crossing, so the stop keeps a real
    // point.
    for (const Crossing& crossing : crossings)
        if (const size_t corner = m_corners.Find(crossing.place); !std::ranges::count(stops, corner, &Stop::corner))
            stops.push_back({crossing.parameter, crossing.corner, corner});
    bool isClosed = curve.shape->isClosed();
    // The seam becomes a stop at both limits of the interval, and the spline is then cut like an
    // open curve. A stop that was already in that corner gives its point and is removed, or the
    // corner would occur three times. Without other stops the spline stays whole.
    if (isClosed && !stops.empty() && dynamic_cast<const PkGeSpline3d*>(curve.shape.get())) {
        // It may have a corner where it begins.
        const PkGePoint3d start = curve.shape->startPoint();
        Stop seam{curve.from, KYxLoopCorner(curve.curve), m_corners.Find(start)};
        if (const auto known = std::ranges::find(stops, seam.corner, &Stop::corner); known != stops.end()) {
            seam.point = known->point;
            stops.erase(known);
        }
        stops.push_back(seam);
        seam.parameter = curve.to;
        stops.push_back(seam);
        isClosed = false;
    }
    std::ranges::stable_sort(stops, {}, &Stop::parameter);
    // The first stop is repeated one turn later. A circle from 0 to 6.28 with stops at 1 and 4
    // gives pieces from 1 to 4 and from 4 to 7.28; with a stop at 1 alone it gives one piece that
    // returns to its corner. So parameters may exceed curve.to.
    if (isClosed && !stops.empty()) {
        stops.push_back(stops.front());
        stops.back().parameter += curve.to - curve.from;
    }
    // A closed curve gets here only without stops and becomes a whole piece, which has no corners.
    // An open one with fewer than two stops gives no piece.
    if (stops.size() < 2) {
        if (isClosed && !IsDrawnTwice(curve))
            m_pieces.push_back({.curve = &curve, .from = curve.from, .to = curve.to});
        return;
    }
    // AddOutlines reads these. A closed curve has the same corner in both, by which it is taken as
    // an outline by itself.
    curve.corners[0] = stops.front().corner;
    curve.corners[1] = stops.back().corner;
    for (size_t i = 1; i < stops.size(); ++i) {
        const Stop &start = stops[i - 1], &stop = stops[i];
        Add({&curve, start.point, stop.point, start.parameter, stop.parameter, {start.corner, stop.corner}});
    }
}

// What lies on another piece bounds nothing more.
void ProfileGraph::Add(const Piece& piece)
{
    // Sorted, so that a piece from corner 5 to 2 is found under the same key as one from 2 to 5.
    const std::pair<size_t, size_t> corners = std::minmax(piece.corners[0], piece.corners[1]);
    const PkGePoint3d middle = piece.GetMiddle();
    // A line and an arc can join the same two corners, so the middles must agree too. The curve is
    // noted on the older piece, through which ProfileFill still finds it.
    for (auto [other, end] = m_piecesBetween.equal_range(corners); other != end; ++other)
        if (m_pieces[other->second].GetMiddle().distanceTo(middle) <= kTouching) {
            m_pieces[other->second].curvesOnIt.push_back(piece.curve);
            return;
        }
    m_piecesBetween.emplace(corners, m_pieces.size());
    m_pieces.push_back(piece);
}

// A piece that returns to its own corner is listed there twice, once for each way, so it doesn't
// look like a dead end.
std::vector<std::vector<ProfileGraph::Way>> ProfileGraph::GetWaysFromCorners() const
{
    std::vector<std::vector<Way>> ways(m_corners.GetCount());
    for (Way way = 0; way < 2 * m_pieces.size(); ++way)
        if (!PieceOf(way).IsWhole() && (m_isDropped.empty() || !m_isDropped[way / 2]))
            ways[StartOf(way)].push_back(way);
    return ways;
}

// A corner with a single way leads nowhere, so its piece goes and the corner at the other end is
// looked at again. A tail of three lines on a square is taken off from its tip; where it joins, 3
// ways become 2 and it stops. m_isDropped must have its full size before.
void ProfileGraph::DropDeadEnds()
{
    std::vector<std::vector<Way>> ways = GetWaysFromCorners();
    std::vector<size_t> waiting(ways.size());
    std::iota(waiting.begin(), waiting.end(), 0);
    while (!waiting.empty()) {
        const size_t corner = waiting.back();
        waiting.pop_back();
        if (ways[corner].size() != 1)
            continue;
        const Way way = ways[corner].front();
        m_isDropped[way / 2] = true;
        ways[corner].clear();
        std::erase(ways[EndOf(way)], Back(way));
        waiting.push_back(EndOf(way));
    }
}

// How far from a corner the ways from it are compared: near enough that none has turned back.
double ProfileGraph::GetReach(const std::vector<Way>& ways) const
{
    // The farthest of eight samples is used and not the far end, since a piece may return to its
    // corner. A circle of radius 5 cut in one corner has its farthest sample at 10, which limits
    // the reach to 0.2. The shortest piece decides for the whole corner, so that the angles are
    // comparable.
    double reach = 1e300;
    for (const Way way : ways) {
        const Piece& piece = PieceOf(way);
        const PkGePoint3d& corner = m_corners[StartOf(way)];
        double farthest = 0;
        for (int i = 1; i <= 8; ++i)
            farthest = std::max(farthest, corner.distanceTo(piece.curve->shape->evalPoint(
                                              piece.from + (piece.to - piece.from) * i / 8)));
        reach = std::min(reach, farthest);
    }
    return reach / 50;
}

// The angle at which the way leaves a small circle about its corner. Curves that begin in the same direction part
// there.
double ProfileGraph::GetDirection(Way way, double reach) const
{
    const Piece& piece = PieceOf(way);
    const PkGePoint3d& corner = m_corners[StartOf(way)];
    const auto pointAt = [&](double part) {
        const double forward = way % 2 ? 1 - part : part;
        return piece.curve->shape->evalPoint(piece.from + (piece.to - piece.from) * forward);
    };
    // Parts run from 0 at the corner to 1 at the far end, in the direction of the way. Doubling
    // from a small part finds the first exit from the circle and not a later one: on a line of
    // length 10 with reach 0.2 it stops between 4/256 and 8/256, and halving then closes in on
    // 0.02.
    double inside = 0, outside = 1.0 / 256;
    while (outside < 1 && corner.distanceTo(pointAt(outside)) < reach)
        inside = std::exchange(outside, outside * 2);
    for (int i = 0; i < 50; ++i) {
        const double middle = (inside + outside) / 2;
        (corner.distanceTo(pointAt(middle)) < reach ? inside : outside) = middle;
    }
    const PkGeVector3d direction = pointAt(outside) - corner;
    return std::atan2(direction.y, direction.x);
}

// Which way goes on where one ends, if the region is kept on the left.
std::vector<ProfileGraph::Way> ProfileGraph::FindFollowers() const
{
    // Whole and dropped pieces keep 0 here, which means nothing; FindLoops doesn't follow them.
    std::vector<Way> followers(2 * m_pieces.size());
    for (const std::vector<Way>& ways : GetWaysFromCorners()) {
        const double reach = GetReach(ways);
        std::vector<std::pair<double, Way>> around;
        for (const Way way : ways)
            around.emplace_back(GetDirection(way, reach), way);
        std::ranges::sort(around);
        // Sorted by angle, the way out is the next one clockwise from the way by which one came.
        // With ways at 0, 90 and 180 degrees, whoever comes in along the one at 90 leaves at 0 and
        // has the quarter between them on the left.
        for (size_t i = 0; i < around.size(); ++i)
            followers[Back(around[(i + 1) % around.size()].second)] = around[i].second;
    }
    return followers;
}

double ProfileGraph::GetArea(const std::vector<Way>& loop) const
{
    double area = 0;
    for (const Way way : loop) {
        const Piece& piece = PieceOf(way);
        // The walk runs in the direction of the piece, so a backward way counts negative. Each
        // step adds half the cross product of place and step: a square of side 1 gives 1
        // counterclockwise and -1 clockwise.
        const double side = way % 2 ? -0.5 : 0.5;
        kyx::WalkAlong(*piece.curve->shape, piece.from, piece.to,
                       [&](const PkGePoint3d& place, const PkGeVector3d& step) {
                           area += side * (place.x * step.y - place.y * step.x);
                       });
    }
    return area;
}

// Both ways must be of the same curve and direction, since these are read from the first alone.
// Backward, the run begins at the end of the first piece and finishes at the start of the last.
KYxCurve2Traversal ProfileGraph::Traverse(Way first, Way last) const
{
    const Piece &start = PieceOf(first), &end = PieceOf(last);
    const bool isForward = first % 2 == 0;
    return start.IsWhole() ? KYxCurve2Traversal(start.curve->curve)
                           : KYxCurve2Traversal(start.curve->curve, isForward ? start.start : start.end,
                                                isForward ? end.end : end.start, isForward);
}

KYxLoopPtr ProfileGraph::MakeLoop(const std::vector<Way>& ways, bool isClosed) const
{
    std::vector<KYxCurve2Traversal> traversals;
    for (const Way way : ways)
        traversals.push_back(Traverse(way, way));
    return std::make_shared<const KYxLoop>(std::move(traversals), isClosed);
}

// --- Its loops -------------------------------------------------------------------------------------------------------

std::vector<std::vector<ProfileGraph::Way>> ProfileGraph::FindLoops()
{
    m_isDropped.assign(m_pieces.size(), false);
    std::vector<std::vector<Way>> loops;
    // A line between an inner and an outer square is passed both ways by one loop. Dropping it
    // separates the two but may leave new dead ends, so the search starts over. A further pass
    // needs a dropped piece, so this comes to an end.
    for (bool hasBridge = true; hasBridge;) {
        DropDeadEnds();
        hasBridge = false;
        loops.clear();
        const std::vector<Way> followers = FindFollowers();
        std::vector<size_t> loopOf(followers.size(), SIZE_MAX);
        for (Way first = 0; first < followers.size(); ++first) {
            if (m_isDropped[first / 2] || loopOf[first] != SIZE_MAX)
                continue;
            std::vector<Way>& loop = loops.emplace_back();
            if (PieceOf(first).IsWhole()) {
                // Numbers start at 1, as the loop is already in the list; they are only compared.
                // A whole piece makes one loop for both its ways, which is why the test for
                // bridges excepts it.
                loopOf[first] = loopOf[Back(first)] = loops.size();
                loop.push_back(first);
                continue;
            }
            // Each remaining way follows exactly one other, so the walk returns to where it began.
            for (Way way = first; loopOf[way] == SIZE_MAX; way = followers[way]) {
                loopOf[way] = loops.size();
                loop.push_back(way);
            }
        }
        // What has the same region on both sides only leads from one loop to another.
        for (size_t i = 0; i < m_pieces.size(); ++i)
            if (!m_isDropped[i] && !m_pieces[i].IsWhole() && loopOf[2 * i] == loopOf[2 * i + 1])
                m_isDropped[i] = hasBridge = true;
    }
    return loops;
}

bool ProfileGraph::BoundsRegion(const std::vector<Way>& loop) const
{
    // A clockwise loop, such as the outer side of a square, has negative area and bounds nothing
    // here. The small threshold also rejects loops that have practically no width.
    return PieceOf(loop.front()).IsWhole() || GetArea(loop) > kTouching * kTouching;
}

// A chain runs between corners where the number of ways isn't 2 and passes through those where it
// is. Three lines that meet in one corner give three chains. A ring in which each corner has two
// ways is never entered.
std::vector<std::vector<ProfileGraph::Way>> ProfileGraph::FindOpenChains() const
{
    const std::vector<std::vector<Way>> ways = GetWaysFromCorners();
    std::vector<std::vector<Way>> open;
    std::vector<bool> isDone(2 * m_pieces.size()); // by way
    for (size_t corner = 0; corner < ways.size(); ++corner)
        for (const Way first : ways[corner]) {
            if (ways[corner].size() == 2 || isDone[first])
                continue;
            std::vector<Way> chain{first};
            size_t end = EndOf(first);
            // Of the two ways at a corner, the one that doesn't lead back is taken. This ends at
            // the latest at the first corner, which doesn't have two ways.
            for (; ways[end].size() == 2; end = EndOf(chain.back()))
                chain.push_back(ways[end][ways[end].front() == Back(chain.back())]);
            // The same chain would otherwise be found again from its other end.
            isDone[Back(chain.back())] = true;
            // A chain that returns to its first corner is closed and is left out.
            if (end != corner)
                open.push_back(chain);
        }
    return open;
}

} // namespace kyx
