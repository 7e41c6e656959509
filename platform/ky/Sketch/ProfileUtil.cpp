#include "ky/Sketch/ProfileUtil.h"

#include "ky/Resources.h"
#include "ky/Sketch/SketchUtil.h"
#include "ky/Sketch3d/SketchUtil3d.h"
#include "pkge232/BBox.h"

#include <algorithm>
#include <map>
#include <numeric>

namespace {
constexpr double kTouching = 1e-6; // centimetres, within which the solver brings points together
constexpr double kRoughly = 0.01;  // how far the box of a curve may be off

// Where curves meet, whether they share a point or only have theirs at the same place.
class Corners
{
public:
    size_t Find(const PkGePoint3d& place)
    {
        for (auto near = m_byX.lower_bound(place.x - kTouching);
             near != m_byX.end() && near->first <= place.x + kTouching; ++near)
            if (m_places[near->second].distanceTo(place) <= kTouching)
                return near->second;
        m_byX.emplace(place.x, m_places.size());
        m_places.push_back(place);
        return m_places.size() - 1;
    }
    const PkGePoint3d& operator[](size_t corner) const { return m_places[corner]; }
    size_t GetCount() const { return m_places.size(); }

private:
    std::vector<PkGePoint3d> m_places;
    std::multimap<double, size_t> m_byX;
};

// --- The curves of a sketch ------------------------------------------------------------------------------------------

// All in the coordinates of the sketch.
struct ProfileCurve
{
    KYxICurve2 curve;
    std::shared_ptr<const PkGeCurve3d> shape;
    BBox box{};
    double from = 0, to = 0;
};

struct ProfileEnd
{
    KYxIPoint2 point;
    PkGePoint3d place;
};

// Between corners; without any it is closed in itself.
struct Piece
{
    const ProfileCurve* curve;
    KYxIPoint2 start{}, end{};
    double from = 0, to = 0;
    size_t corners[2]{};

    bool IsWhole() const { return !start; }
    PkGePoint3d GetMiddle() const { return curve->shape->evalPoint((from + to) / 2); }
    KYxCurve2Traversal Traverse(bool isForward) const
    {
        if (IsWhole())
            return KYxCurve2Traversal(curve->curve);
        return KYxCurve2Traversal(curve->curve, isForward ? start : end, isForward ? end : start, isForward);
    }
};

bool BoundsProfiles(const KYxCurve2& curve)
{
    return !curve.IsGeomFlagOn(KYxGeometry2::Construction) && !curve.IsHandle();
}

// Also those that its blocks show.
void CollectCurves(const KYxPlanarSketch& sketch, const KYxSketchOccPath& path, const PkGeMatrix3d& toSketch,
                   std::vector<ProfileCurve>& curves, std::vector<ProfileEnd>& ends)
{
    for (const TQuRef<KYxGeometry2>& geometry : sketch.GetGeometries()) {
        const auto curve = TQuRefCast<KYxCurve2>(geometry);
        const KYxICurve2 seen(KYxSketchOccGeom(geometry, path));
        std::unique_ptr<PkGeCurve3d> shape = curve && BoundsProfiles(*curve) ? seen.GetCurve3d() : nullptr;
        if (!shape || !shape->hasEnds())
            continue;
        shape->transformBy(toSketch);
        ProfileCurve& added = curves.emplace_back(ProfileCurve{.curve = seen, .shape = std::move(shape)});
        added.shape->getInterval(added.from, added.to);
        for (const PkGePoint3d& sample : added.shape->getSamplePoints(kRoughly))
            added.box.Extend(sample);
        const double reach = kRoughly + 3 * kTouching;
        const PkGeVector3d margin(reach, reach, reach);
        added.box = BBox(added.box.Min() - margin, added.box.Max() + margin);
        if (!curve->IsOpen())
            continue;
        for (const TQuRef<KYxPoint2>& point : {curve->GetStartPoint(), curve->GetEndPoint()}) {
            const KYxIPoint2 end(KYxSketchOccGeom(point, path));
            ends.push_back({end, toSketch * end.GetPosition3d()});
        }
    }
    for (const TQuRef<KYxRigidSetInstance2>& instance : KYxSketchUtil::GetSketchBlockInstances(sketch))
        if (const TQuRef<KYxPlanarSketch> block = instance->GetDefinition()) {
            KYxSketchOccPath inner = path;
            inner.Append(instance);
            CollectCurves(*block, inner, toSketch, curves, ends);
        }
}

// --- What they form --------------------------------------------------------------------------------------------------

class ProfileGraph
{
public:
    explicit ProfileGraph(const KYxPlanarSketch& sketch)
    {
        std::vector<ProfileEnd> ends;
        CollectCurves(sketch, {}, sketch.GetTransform().inverse(), m_curves, ends);
        // From left to right, so that each curve looks only at those below and above it.
        std::ranges::stable_sort(ends, {}, [](const ProfileEnd& end) { return end.place.x; });
        for (const ProfileCurve& curve : m_curves)
            Cut(curve, ends);
    }

    std::vector<KYxLoopPtr> FindClosed();
    std::vector<KYxLoopPtr> FindOpen() const;

private:
    // A piece in one direction: twice its number, and one more backwards.
    using Way = size_t;
    static Way Back(Way way) { return way ^ 1; }
    const Piece& PieceOf(Way way) const { return m_pieces[way / 2]; }
    size_t StartOf(Way way) const { return PieceOf(way).corners[way % 2]; }
    size_t EndOf(Way way) const { return PieceOf(way).corners[1 - way % 2]; }

    void Cut(const ProfileCurve& curve, const std::vector<ProfileEnd>& ends);
    void Add(const Piece& piece);
    std::vector<std::vector<Way>> GetWaysFromCorners() const;
    void DropDeadEnds();
    double GetReach(const std::vector<Way>& ways) const;
    double GetDirection(Way way, double reach) const;
    std::vector<Way> FindFollowers() const;
    double GetArea(const std::vector<Way>& loop) const;
    KYxLoopPtr MakeLoop(const std::vector<Way>& ways, bool isClosed) const;

    std::vector<ProfileCurve> m_curves;
    std::vector<Piece> m_pieces;
    std::multimap<std::pair<size_t, size_t>, size_t> m_piecesBetween; // two corners
    std::vector<bool> m_isDropped;                                    // a piece that bounds no region
    Corners m_corners;
};

// At all ends of curves that lie on it, its own included.
void ProfileGraph::Cut(const ProfileCurve& curve, const std::vector<ProfileEnd>& ends)
{
    struct Stop
    {
        double parameter = 0;
        KYxIPoint2 point;
        size_t corner = 0;
    };
    std::vector<Stop> stops;
    const bool isClosed = curve.shape->isClosed();
    const double length = curve.to - curve.from;
    auto end =
        std::ranges::lower_bound(ends, curve.box.Min().x, {}, [](const ProfileEnd& each) { return each.place.x; });
    for (; end != ends.end() && end->place.x <= curve.box.Max().x; ++end) {
        if (!curve.box.Contains(end->place))
            continue;
        const double parameter = curve.shape->paramOf(end->place);
        if (curve.shape->evalPoint(parameter).distanceTo(end->place) > kTouching)
            continue;
        const size_t corner = m_corners.Find(end->place);
        const auto known = std::ranges::find(stops, corner, &Stop::corner);
        if (known == stops.end())
            stops.push_back({parameter, end->point, corner});
        else if (end->point.GetGeometry() == curve.curve.GetGeometry()->GetStartPoint() ||
                 end->point.GetGeometry() == curve.curve.GetGeometry()->GetEndPoint())
            known->point = end->point; // its own point says it best
    }
    std::ranges::sort(stops, {}, &Stop::parameter);
    if (isClosed && !stops.empty()) {
        stops.push_back(stops.front());
        stops.back().parameter += length;
    }
    if (stops.size() < 2) {
        if (isClosed)
            m_pieces.push_back({.curve = &curve});
        return;
    }
    for (size_t i = 1; i < stops.size(); ++i) {
        const Stop &start = stops[i - 1], &stop = stops[i];
        Add({&curve, start.point, stop.point, start.parameter, stop.parameter, {start.corner, stop.corner}});
    }
}

// What lies on another piece bounds nothing more.
void ProfileGraph::Add(const Piece& piece)
{
    const std::pair<size_t, size_t> corners = std::minmax(piece.corners[0], piece.corners[1]);
    const PkGePoint3d middle = piece.GetMiddle();
    for (auto [other, end] = m_piecesBetween.equal_range(corners); other != end; ++other)
        if (m_pieces[other->second].GetMiddle().distanceTo(middle) <= kTouching)
            return;
    m_piecesBetween.emplace(corners, m_pieces.size());
    m_pieces.push_back(piece);
}

std::vector<std::vector<ProfileGraph::Way>> ProfileGraph::GetWaysFromCorners() const
{
    std::vector<std::vector<Way>> ways(m_corners.GetCount());
    for (Way way = 0; way < 2 * m_pieces.size(); ++way)
        if (!PieceOf(way).IsWhole() && (m_isDropped.empty() || !m_isDropped[way / 2]))
            ways[StartOf(way)].push_back(way);
    return ways;
}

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
    std::vector<Way> followers(2 * m_pieces.size());
    for (const std::vector<Way>& ways : GetWaysFromCorners()) {
        const double reach = GetReach(ways);
        std::vector<std::pair<double, Way>> around;
        for (const Way way : ways)
            around.emplace_back(GetDirection(way, reach), way);
        std::ranges::sort(around);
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
        const double side = way % 2 ? -0.5 : 0.5;
        kyx::WalkAlong(*piece.curve->shape, piece.from, piece.to,
                       [&](const PkGePoint3d& place, const PkGeVector3d& step) {
                           area += side * (place.x * step.y - place.y * step.x);
                       });
    }
    return area;
}

KYxLoopPtr ProfileGraph::MakeLoop(const std::vector<Way>& ways, bool isClosed) const
{
    std::vector<KYxCurve2Traversal> traversals;
    for (const Way way : ways)
        traversals.push_back(PieceOf(way).Traverse(way % 2 == 0));
    return std::make_shared<const KYxLoop>(std::move(traversals), isClosed);
}

std::vector<KYxLoopPtr> ProfileGraph::FindClosed()
{
    m_isDropped.assign(m_pieces.size(), false);
    std::vector<std::vector<Way>> loops;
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
                loopOf[first] = loopOf[Back(first)] = loops.size();
                loop.push_back(first);
                continue;
            }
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
    std::vector<KYxLoopPtr> closed;
    for (const std::vector<Way>& loop : loops)
        if (PieceOf(loop.front()).IsWhole() || GetArea(loop) > kTouching * kTouching)
            closed.push_back(MakeLoop(loop, true));
    return closed;
}

std::vector<KYxLoopPtr> ProfileGraph::FindOpen() const
{
    const std::vector<std::vector<Way>> ways = GetWaysFromCorners();
    std::vector<KYxLoopPtr> open;
    std::vector<bool> isDone(ways.size());
    for (size_t corner = 0; corner < ways.size(); ++corner) {
        if (ways[corner].size() != 1 || isDone[corner])
            continue;
        std::vector<Way> chain{ways[corner].front()};
        size_t end = EndOf(chain.back());
        for (; ways[end].size() == 2; end = EndOf(chain.back()))
            chain.push_back(ways[end][ways[end].front() == Back(chain.back())]);
        isDone[end] = true;
        if (ways[end].size() == 1)
            open.push_back(MakeLoop(chain, false));
    }
    return open;
}
} // namespace

JAxResult KYxProfileUtil::GetLoopsInSketch(const TQuRef<KYxPlanarSketch>& sketch, std::vector<KYxLoopPtr>& loops)
{
    if (!sketch)
        return JAxResult(MSG_KY_SKETCH_IS_GONE);
    const std::vector<KYxLoopPtr> found = ProfileGraph(*sketch).FindClosed();
    loops.insert(loops.end(), found.begin(), found.end());
    return JAxResult::Ok();
}

JAxResult KYxProfileUtil::GetOpenLoopsInSketch(const TQuRef<KYxPlanarSketch>& sketch, std::vector<KYxLoopPtr>& loops)
{
    if (!sketch)
        return JAxResult(MSG_KY_SKETCH_IS_GONE);
    const std::vector<KYxLoopPtr> found = ProfileGraph(*sketch).FindOpen();
    loops.insert(loops.end(), found.begin(), found.end());
    return JAxResult::Ok();
}

// --- Through space ---------------------------------------------------------------------------------------------------

std::vector<KYxCurve3Traversal> KYxGeomUtil::Get3dPathFromCurve(const TQuRef<KYxCurve3>& curve)
{
    const TQuRef<KYxSketch3d> sketch = curve ? curve->GetSketch3d() : nullptr;
    if (!sketch)
        return {};

    // The curves between their corners. A line ends where a bend leaves it.
    struct Link
    {
        TQuRef<KYxCurve3> curve;
        size_t corners[2];
    };
    std::vector<Link> links;
    Corners corners;
    std::vector<TQuRef<KYxPoint3>> points; // that stand at the corners
    size_t first = SIZE_MAX;
    for (const TQuRef<KYxGeometry3>& geometry : sketch->GetGeometries()) {
        const auto each = TQuRefCast<KYxCurve3>(geometry);
        if (!each || each->IsHandle() || each->IsGeomFlagOn(KYxGeometry3::Construction))
            continue;
        if (!each->IsBounded()) {
            if (each == curve)
                return {{curve, {}, {}}};
            continue;
        }
        const auto line = TQuRefCast<KYxLine3>(each);
        const PkGeLineSeg3d seen =
            line ? KYxSketchUtil3d::GetVisiblePortionOfLine(*line)
                 : PkGeLineSeg3d(each->GetStartPoint()->GetPoint(), each->GetEndPoint()->GetPoint());
        if (each == curve)
            first = links.size();
        links.push_back({each, {corners.Find(seen.startPoint()), corners.Find(seen.endPoint())}});
        points.resize(corners.GetCount());
        for (const TQuRef<KYxPoint3>& point : {each->GetStartPoint(), each->GetEndPoint()})
            if (const size_t corner = corners.Find(point->GetPoint()); corner < points.size())
                points[corner] = point;
            else
                points.resize(corners.GetCount()); // the corner that a bend has rounded
    }
    if (first == SIZE_MAX)
        return {};

    std::vector<std::vector<size_t>> linksAt(corners.GetCount());
    for (size_t i = 0; i < links.size(); ++i)
        for (const size_t corner : links[i].corners)
            linksAt[corner].push_back(i);
    // From an end of the link on, as far as it goes.
    const auto follow = [&](size_t link, bool isForward) {
        std::vector<KYxCurve3Traversal> path;
        size_t end = links[link].corners[isForward];
        while (linksAt[end].size() == 2) {
            link = linksAt[end][linksAt[end].front() == link];
            if (link == first)
                break;
            const size_t start = end;
            end = links[link].corners[links[link].corners[0] == start];
            path.push_back({links[link].curve, points[start], points[end]});
        }
        return path;
    };
    std::vector<KYxCurve3Traversal> path{{curve, points[links[first].corners[0]], points[links[first].corners[1]]}};
    const std::vector<KYxCurve3Traversal> after = follow(first, true);
    path.insert(path.end(), after.begin(), after.end());
    if (!after.empty() && after.back().end == path.front().start)
        return path; // it is closed
    for (const KYxCurve3Traversal& before : follow(first, false))
        path.insert(path.begin(), {before.curve, before.end, before.start});
    return path;
}
