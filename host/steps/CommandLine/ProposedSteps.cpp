// The command line of each application, and the menu lines that put a step into it: with the place that the user has
// selected or clicked, and with names of what is there. Each is grey while its step could do nothing that is meant.
#include "Application.h"
#include "JAx/Util.h"
#include "Steps.h"
#include "Text.h"
#include "Vy-Qoj/Geometry.h"
#include "Vy-Qoj/Topology.h"
#include "ZOSrv/Preferences/SketchPreferences.h"
#include "ZOUI/Command/CommandSupport.h"
#include "ky/Part/Body.h"
#include "ky/Part/Pattern.h"
#include "ky/Sketch3d/Line3.h"
#include "ky/Sketch3d/Point3.h"
#include "ky/Sketch3d/Sketch3d.h"
#include "steps/CommandLine/CommandLine.h"
#include "steps/CommandLine/Resources.h"
#include "steps/CommandLine/Workplace.h"
#include "steps/Part/GeometryAt.h"

#include <numbers>
#include <ostream>

namespace {
// As a word of a step.
std::string WriteName(const std::wstring& name)
{
    // A name with a blank would otherwise fall apart into several words when the step is read.
    return ToUtf8(name.find_first_of(L" \"") == name.npos ? name : QuoteWord(name));
}

// With no more digits than it takes to tell places apart.
template <class... Lengths> std::string WriteLengths(const Workplace& workplace, Lengths... lengths)
{
    // The digits follow from how often the point tolerance fits into the unit: a factor of 1 and a
    // tolerance of 0.000001 would give six. Each length gets a blank in front, so callers that
    // write directly behind a bar cut the first one off with substr(1).
    const KYxUnitSimple& unit = workplace.GetLengthUnit();
    const double digits = std::ceil(std::log10(unit.InternalFactor() / PkGeContext::gTol.equalPoint()));
    const double parts = std::pow(10, digits) / unit.InternalFactor();
    return (... + (" " + ToUtf8(WriteLength(std::round(lengths * parts) / parts, unit))));
}

// About as long, and an even number of the document's unit.
double FindUsual(const Workplace& workplace, double length)
{
    // Rounds to one leading digit in the document's unit. With a factor of 0.1 the length 4 is 40
    // units, the step is 10 of them and 4 stays; with 2.54 it is 1.57 units and becomes 2, which
    // is 5.08. The length has to be above zero because of the logarithm.
    const double unit = workplace.GetLengthUnit().InternalFactor();
    const double step = std::pow(10, std::floor(std::log10(length / unit))) * unit;
    return std::round(length / step) * step;
}

template <class... Lengths> std::string WriteUsual(const Workplace& workplace, Lengths... lengths)
{
    // The result goes right behind a bar or another word, so the blank in front is dropped.
    return WriteLengths(workplace, FindUsual(workplace, lengths)...).substr(1);
}

// --- Solids ----------------------------------------------------------------------------------------------------------

std::string WritePlace(const Workplace& workplace, const PkGePoint3d& place)
{
    return WriteLengths(workplace, place.x, place.y, place.z);
}

VYxFACE FindFace(const KYxPart& part, const PkGePoint3d& place)
{
    // Gives a null face when nothing is at the place, or when what is found there belongs to no
    // body.
    const KYxWorkReference found = FindGeometry(part, place, VYxENTITY::Kind::Face);
    const auto body = TQuRefCast<KYxBody>(found.node);
    return body ? VYxFACE(body->FindEntity(found.entity)) : VYxFACE();
}

// What is put on a face follows it.
std::string WriteBegin(const Workplace& workplace, const std::optional<PkGePoint3d>& place)
{
    // Callers have made sure that there is a part. Without a place the origin is written, and
    // without "on", even if a face happens to be there.
    const bool isOnFace = place && FindFace(*workplace.GetPart(), *place);
    return (isOnFace ? " on" : "") + WritePlace(workplace, place.value_or(PkGePoint3d::kOrigin));
}

std::string ProposeBox(const Workplace& workplace)
{
    if (!workplace.GetPart())
        return {};
    const std::optional<PkGePoint3d> place = workplace.FindPlaceInPart();
    const PkGePoint3d corner = place.value_or(PkGePoint3d::kOrigin);
    // The sizes are rounded before they are added to the corner, so the step has two opposite
    // corners that differ by plain numbers: with a factor of 1 and no place, 0 0 0 and 4 3 2.
    const PkGeVector3d size(FindUsual(workplace, 4), FindUsual(workplace, 3), FindUsual(workplace, 2));
    return "box" + WriteBegin(workplace, place) + "  |" + WritePlace(workplace, corner + size).substr(1);
}

std::string ProposeCylinder(const Workplace& workplace)
{
    if (!workplace.GetPart())
        return {};
    // The place comes from the selection or click and stays as it is; the two sizes behind the bar
    // are selected, to be typed over.
    return "cylinder" + WriteBegin(workplace, workplace.FindPlaceInPart()) + "  |" + WriteUsual(workplace, 1, 2);
}

// Of the first body.
VYxFACE FindUppermostFace(const KYxPart& part)
{
    // Faces are compared by the z of their average point, not by their highest one, so a steep
    // face that reaches further up can lose to a flat one. A part without bodies gives a null
    // face, which ProposeHole checks.
    const std::vector<VYxBODY> bodies = part.GetSolidModelerBodies();
    return bodies.empty() ? VYxFACE()
                          : std::ranges::max(vyx::get_all_faces(bodies.front()), {},
                                             [](const VYxFACE& each) { return vyx::average_point(each).z; });
}

double GetWidth(const VYxFACE& face)
{
    // The middle one of the three sizes of the box: a flat face of 10 by 4 has the sizes 0, 4 and
    // 10, and 4 limits what fits on it. The least one would be 0 there.
    const BBox box = vyx::get_entity_box(face);
    const PkGeVector3d size = box.Max() - box.Min();
    std::array<double, 3> sizes{size.x, size.y, size.z};
    std::ranges::sort(sizes);
    return sizes[1];
}

// Where the part is uppermost above a place within it, which a section shows.
std::optional<PkGePoint3d> FindPlaceAbove(const KYxPart& part, const PkGePoint3d& place)
{
    // Sends a ray straight down on each body, from 1 above its box so that it starts outside. With
    // the top of the box at 5 it starts at 6; a hit after 2 is at height 4. That counts only if it
    // is above the place and above earlier hits; otherwise the result stays empty.
    std::optional<PkGePoint3d> highest;
    for (const VYxBODY& body : part.GetSolidModelerBodies()) {
        const PkGePoint3d start(place.x, place.y, vyx::get_entity_box(body).Max().z + 1);
        double way = 0;
        VYxENTITY hit;
        if (vyx::ray_test_entity(start, -PkGeVector3d::kZAxis, vyx::get_resabs(), body, way, hit) &&
            start.z - way > (highest ? *highest : place).z)
            highest = start - PkGeVector3d::kZAxis * way;
    }
    return highest;
}

std::string ProposeHole(const Workplace& workplace)
{
    const TQuRef<KYxPart>& part = workplace.GetPart();
    if (!part)
        return {};
    // Three tries, from the closest to what the user meant to the most general: the face at the
    // place, the one above it, and at last the middle of the uppermost face. Only a part without a
    // face there gives no proposal.
    std::optional<PkGePoint3d> place = workplace.FindPlaceInPart();
    VYxFACE face = place ? FindFace(*part, *place) : VYxFACE();
    if (place && !face) {
        // The ray goes through the rounded place, so that the hole gets plain coordinates. The
        // place is replaced only when a face was found up there; otherwise the next try begins.
        const std::optional<PkGePoint3d> above = FindPlaceAbove(*part, workplace.Round(*place));
        face = above ? FindFace(*part, *above) : VYxFACE();
        if (face)
            place = above;
    }
    if (!face) { // the click was beside the bodies
        face = FindUppermostFace(*part);
        if (!face)
            return {};
        place = workplace.FindMiddle(face);
    }
    // A face 1 wide gets 0.5, and from 1.6 on it is 0.8. WriteUsual then rounds this in the
    // document's unit.
    const double diameter = std::min(0.8, GetWidth(face) / 2); // something is to be left of a small part
    return "hole" + WritePlace(workplace, *place) + "  |" + WriteUsual(workplace, diameter);
}

TQuRef<KYxFeature> FindSketchToExtrude(const Workplace& workplace)
{
    // The last entry is taken: a sketch whose geometry is selected comes after those selected as a
    // whole, and so goes before them. With nothing of the kind selected it is the current sketch,
    // unless that is one in space.
    auto selected = workplace.GetSelected<KYxPlanarSketch>();
    for (const TQuRef<KYxGeometry2>& each : workplace.GetSelected<KYxGeometry2>())
        if (const auto sketch = TQuRefCast<KYxPlanarSketch>(KYxFeature::GetStepOf(each)))
            selected.push_back(sketch);
    if (!selected.empty())
        return selected.back();
    return workplace.IsSketchInSpace() ? nullptr : workplace.GetSketch();
}

std::string ProposeExtrusion(const Workplace& workplace)
{
    const TQuRef<KYxFeature> sketch = FindSketchToExtrude(workplace);
    if (!workplace.GetPart() || !sketch || sketch->IsTruncated())
        return {};
    // The current sketch needs no name in the step; another one, found through the selection, has
    // to be named.
    const bool isNamed = sketch != workplace.GetSketch();
    return "extrude " + (isNamed ? "sketch " + WriteName(sketch->GetName()) + " " : "") + "|" +
           WriteUsual(workplace, 2);
}

// A second solid in the place of the first one isn't seen, but weighs.
std::wstring WarnOfExtrusion(const Workplace& workplace)
{
    // Needs a sketch, as the result is used unchecked. The menu line is enabled only where
    // ProposeExtrusion has found one in the same way.
    const TQuRef<KYxFeature> sketch = FindSketchToExtrude(workplace);
    if (const TQuRef<KYxFeature> extrusion = Workplace::FindExtrusionOf(*sketch))
        return L"\n" + JAx::LoadJAxMessage(MSG_EXTRUDED_ALREADY, sketch->GetName(), extrusion->GetName());
    return {};
}

std::string ProposePattern(const Workplace& workplace)
{
    if (!workplace.GetPart())
        return {};
    // What can be repeated at all. This list decides about the menu line, gives the default below
    // and filters the names at the end.
    std::vector<TQuRef<KYxFeature>> fit = workplace.GetPart()->GetAllFeatures();
    std::erase_if(fit, [](const TQuRef<KYxFeature>& feature) {
        return PatternUtil::IsFeatureValidForPattern(*feature, true) != PatternUtil::Valid;
    });
    if (fit.empty())
        return {};
    // Selected features come first, then those that made the selected geometry, and without either
    // the last one that fits.
    std::vector<TQuRef<KYxFeature>> repeated = workplace.GetSelected<KYxFeature>();
    if (repeated.empty())
        repeated = workplace.GetMakersOfSelected(*fit.back());
    if (repeated.empty())
        repeated = {fit.back()};
    std::string names;
    // Selected features that don't fit are left out. If none is left the names are empty, and so
    // is the proposal, which greys the menu line.
    for (const TQuRef<KYxFeature>& feature : repeated)
        if (std::ranges::count(fit, feature))
            names += " " + WriteName(feature->GetName());
    // What stands between the bars is selected as a whole: the 3 and a way along the first axis.
    // The names begin with a blank of their own.
    return names.empty() ? "" : "pattern |3  " + WriteUsual(workplace, 2) + WriteLengths(workplace, 0, 0) + "|" + names;
}

// --- Sketches --------------------------------------------------------------------------------------------------------

// As many coordinates as the sketch has.
std::string WritePlaceInSketch(const Workplace& workplace, const PkGePoint3d& place)
{
    return workplace.IsSketchInSpace() ? WritePlace(workplace, place) : WriteLengths(workplace, place.x, place.y);
}

std::string WriteInSketch(const Workplace& workplace, const PkGeVector3d& away = {})
{
    // The offset is in internal lengths and isn't rounded as WriteUsual would do; in a plane its z
    // is dropped.
    return WritePlaceInSketch(workplace, workplace.FindPlaceInSketch() + away);
}

std::string ProposePoint(const Workplace& workplace)
{
    return workplace.IsForDrawing() ? "point |" + WriteInSketch(workplace).substr(1) : "";
}

std::string ProposeCircle(const Workplace& workplace)
{
    // The two blanks before the radius matter: CommandLine::IsByEye cuts the step there to see
    // whether the place is still the proposed one.
    return workplace.IsForDrawing() ? "circle" + WriteInSketch(workplace) + "  |" + WriteUsual(workplace, 1) : "";
}

// From one selected point to another it goes half round, away from the lines there: so it closes the end of a link.
std::string WriteArcBetween(const Workplace& workplace, const KYxPoint2& first, const KYxPoint2& second)
{
    PkGePoint2d start = first.GetPosition(), end = second.GetPosition();
    const PkGePoint2d center = start + (end - start) * 0.5;
    // Square to the way from start to end, on the side over which the arc goes. From (0, 0) to (0,
    // 2) it is (2, 0), and the arc passes on the right.
    const PkGeVector2d outwards(end.y - start.y, start.x - end.x); // an arc goes counterclockwise
    // Adds up how far the ends of the touching lines lie on that side. In the example, two lines
    // that go to x = -3 give -12 and the arc stays; two that go to x = 3 give 12, and swapping the
    // ends sends it round the left.
    double linesOutside = 0;
    for (const KYxPoint2* point : {&first, &second})
        for (const TQuRef<KYxCurve2>& curve : point->GetCurveUses())
            if (const auto line = TQuRefCast<KYxLine2>(curve))
                for (const TQuRef<KYxPoint2>& corner : {line->GetStartPoint(), line->GetEndPoint()})
                    linesOutside += outwards.dotProduct(corner->GetPosition() - center);
    if (linesOutside > 0)
        std::swap(start, end);
    return "arc" + WriteLengths(workplace, center.x, center.y) + "  |" +
           WriteLengths(workplace, start.x, start.y).substr(1) + " " + WriteLengths(workplace, end.x, end.y);
}

std::string ProposeArc(const Workplace& workplace)
{
    if (!workplace.IsForDrawing())
        return {};
    if (const auto sketch = TQuRefCast<KYxPlanarSketch>(workplace.GetSketch())) {
        const auto points = workplace.GetSelected<KYxPoint2>();
        const auto isDrawnHere = [all = sketch->GetGeometries()](const auto& each) {
            return std::ranges::count(all, each) > 0;
        };
        // Both points have to be of the current sketch, since their positions are written as
        // coordinates in it.
        if (points.size() == 2 && std::ranges::all_of(points, isDrawnHere))
            return WriteArcBetween(workplace, *points[0], *points[1]);
    }
    // Otherwise a quarter round: the center is at the place, the start is 1 away along x and the
    // end 1 away along y, which is counterclockwise.
    return "arc" + WriteInSketch(workplace) + "  |" + WriteInSketch(workplace, {1, 0, 0}).substr(1) + " " +
           WriteInSketch(workplace, {0, 1, 0});
}

std::string ProposeText(const Workplace& workplace)
{
    if (!workplace.IsForDrawing() || workplace.IsSketchInSpace())
        return {};
    // Rounded, unlike the places of points, circles and arcs; the table below doesn't mark texts
    // as drawn by eye either.
    return "label" + WritePlaceInSketch(workplace, workplace.Round(workplace.FindPlaceInSketch())) + "  |\"Text\"";
}

// What a constraint or dimension would be about: the geometry of the sketch that is selected. Only where nothing is,
// its newest curve: not when the user has clicked since, and missed what he means, nor that of a finished solid.
struct BoundGeometry
{
    std::string names;
    size_t points = 0, lines = 0, rounds = 0, others = 0;  // rounds are circles and arcs
    size_t corners = 0;                                    // points where curves go on
    std::vector<PkGeVector3d> ways;                        // from point to point, or of the lines
    std::vector<std::pair<PkGePoint3d, PkGePoint3d>> ends; // of the lines
    PkGePoint3d point;                                     // the last one
    // False too when the newest curve stands in for a selection. ProposeDimension then doesn't
    // trust the last click for the place of the text.
    bool isSelected = false;
    bool doLinesMeet = false;
    bool hasFullCircle = false; // in a plane

    bool Are(size_t wantedPoints, size_t wantedLines, size_t wantedRounds) const
    {
        // An exact match: a single other curve, such as one that is neither line nor arc, rules
        // out each kind that is asked for here.
        return points == wantedPoints && lines == wantedLines && rounds == wantedRounds && !others;
    }
};

PkGePoint3d PlaceOf(const KYxPoint2& point)
{
    // With z as 0, sketches in a plane and in space share the calculations with vectors below.
    return {point.GetPosition().x, point.GetPosition().y, 0};
}

PkGePoint3d PlaceOf(const KYxPoint3& point)
{
    return point.GetPoint();
}

template <class Point, class Line, class Round, class Sketch>
BoundGeometry FindBound(const Workplace& workplace, const Sketch& sketch)
{
    using Geometry = typename Sketch::Geometry;
    // One body for both kinds of sketches: the types say which classes are points, lines and
    // circles there, and PlaceOf hides how they keep their positions.
    const auto all = sketch.GetGeometries();
    if (!all.empty() && !workplace.GetMakersOfSelected(*all.back()).empty())
        return {}; // they don't reach to bodies
    std::vector<TQuRef<Geometry>> bound;
    // Geometry of other sketches is left out. The order of the selection is kept, and decides the
    // order of the names and which line is the first.
    for (const TQuRef<Geometry>& each : workplace.GetSelected<Geometry>())
        if (std::ranges::count(all, each))
            bound.push_back(each);
    BoundGeometry found;
    found.isSelected = !bound.empty();
    const auto selected = workplace.GetSelected<KYxNode>();
    // A selected feature, such as the sketch itself, doesn't count here; other nodes do, and they
    // keep the newest curve from being taken.
    const bool hasSelected =
        std::ranges::any_of(selected, [](const auto& each) { return !TQuRefCast<KYxFeature>(each); });
    // Each match replaces the one before, so the last curve in the sketch's order remains. Points
    // are passed over because a new curve brings its ends along.
    if (bound.empty() && !hasSelected && workplace.IsForDrawing())
        for (const TQuRef<Geometry>& each : all)
            if (!TQuRefCast<Point>(each) && !workplace.HasClickedSince(*each))
                bound = {each};

    std::vector<TQuRef<Point>> points, ends;
    for (const TQuRef<Geometry>& each : bound) {
        // The names begin with a blank, as " A and B", since callers put them right behind the
        // kind or a bar.
        found.names += (found.names.empty() ? " " : " and ") + WriteName(each->GetName());
        if (const auto point = TQuRefCast<Point>(each)) {
            ++found.points;
            found.point = PlaceOf(*point);
            found.corners += point->GetCurveUses().size() > 1;
            points.push_back(point);
        } else if (const auto line = TQuRefCast<Line>(each)) {
            ++found.lines;
            found.ends.emplace_back(PlaceOf(*line->GetStartPoint()), PlaceOf(*line->GetEndPoint()));
            found.ways.push_back(found.ends.back().second - found.ends.back().first);
            for (const TQuRef<Point>& end : {line->GetStartPoint(), line->GetEndPoint()}) {
                // Compares the points themselves, so two lines whose ends merely lie in the same
                // place don't count as meeting.
                found.doLinesMeet |= std::ranges::count(ends, end) > 0;
                ends.push_back(end);
            }
        } else {
            ++(TQuRefCast<Round>(each) ? found.rounds : found.others);
            // Circles in space aren't of this class, so FindDimension proposes a radius for them.
            const auto arc = TQuRefCast<KYxArc2>(each);
            found.hasFullCircle |= arc && arc->IsCircle();
        }
    }
    // Gives two points a direction, as a line has one: it decides between horizontal and vertical,
    // and on which side the text stands.
    if (found.Are(2, 0, 0))
        found.ways.push_back(PlaceOf(*points[1]) - PlaceOf(*points[0]));
    return found;
}

BoundGeometry FindBound(const Workplace& workplace)
{
    // Without a sketch of either kind the result is empty, no constraint or dimension matches, and
    // both menu lines are grey.
    if (const auto inPlane = TQuRefCast<KYxPlanarSketch>(workplace.GetSketch()))
        return FindBound<KYxPoint2, KYxLine2, KYxArc2>(workplace, *inPlane);
    if (const auto inSpace = TQuRefCast<KYxSketch3d>(workplace.GetSketch()))
        return FindBound<KYxPoint3, KYxLine3, KYxCircle3>(workplace, *inSpace);
    return {};
}

// The constraint that leaves most as it is: none makes one line of two edges, or one corner of two. Empty where there
// is none.
std::string FindConstraint(const BoundGeometry& bound, bool isInSpace)
{
    const auto alongAxis = [&] {
        const PkGeVector3d& way = bound.ways.front();
        // The nearer axis wins: a way of (1, 3) becomes vertical, (3, 1) horizontal, and exactly
        // between them it is horizontal.
        return std::abs(way.x) < std::abs(way.y) ? "vertical" : "horizontal";
    };
    if (bound.Are(0, 1, 0) && !isInSpace)
        return alongAxis();
    // Has to come after the test for a line in a plane, which would be fixed otherwise. It catches
    // single points, circles, other curves and lines in space.
    if (bound.points + bound.lines + bound.rounds + bound.others == 1)
        return "fixed";
    // Joining two points is harmless while at most one of them is a corner. Two corners would
    // become one, so in a plane they are aligned instead, and in space nothing is proposed.
    if (bound.Are(2, 0, 0))
        return bound.corners < 2 ? "on-point" : isInSpace ? "" : alongAxis();
    if (bound.Are(1, 1, 0) || bound.Are(1, 0, 1))
        return "on-curve";
    if (bound.Are(0, 2, 0)) {
        // The remainder takes the direction of drawing out: 170 degrees become -10, which is
        // parallel, and 100 become -80, which is perpendicular. Lines with a common end are never
        // made parallel, as they would fall into one.
        const double turn = std::remainder(bound.ways[0].angleTo(bound.ways[1]), std::numbers::pi);
        return bound.doLinesMeet || std::abs(turn) > std::numbers::pi / 4 ? "perpendicular" : "parallel";
    }
    return bound.Are(0, 1, 1) ? "tangent" : bound.Are(0, 0, 2) ? "equal" : "";
}

std::string FindDimension(const BoundGeometry& bound, bool isInSpace)
{
    if (bound.Are(0, 0, 1))
        return bound.hasFullCircle ? "diameter" : "radius";
    if (bound.Are(0, 2, 0)) {
        // Parallel lines enclose no angle to measure, so their distance is proposed, but only in a
        // plane.
        const bool areParallel = bound.ways[0].isParallelTo(bound.ways[1]);
        return !areParallel ? "angle" : isInSpace ? "" : "distance";
    }
    return bound.Are(0, 1, 0) || bound.Are(2, 0, 0) || bound.Are(1, 1, 0) ? "distance" : "";
}

std::string ProposeConstraint(const Workplace& workplace)
{
    const BoundGeometry bound = FindBound(workplace);
    const std::string kind = FindConstraint(bound, workplace.IsSketchInSpace());
    // The kind stands between the bars and is selected, so that another one can be typed over it
    // while the names stay.
    return kind.empty() ? "" : "constrain |" + kind + "|" + bound.names;
}

// The place of an angle says which one is meant: that between the lines as they were drawn.
PkGePoint3d FindPlaceBetween(const std::pair<PkGePoint3d, PkGePoint3d>& one,
                             const std::pair<PkGePoint3d, PkGePoint3d>& other)
{
    const auto findPlace = [](std::pair<PkGePoint3d, PkGePoint3d> ends, const auto& neighbour) {
        // The neighbour counts as a line without ends, so the nearer end is the one towards the
        // corner even if the two lines don't touch.
        const PkGeLine3d line(neighbour.first, neighbour.second - neighbour.first);
        if (line.distanceTo(ends.first) > line.distanceTo(ends.second))
            std::swap(ends.first, ends.second);
        return ends.first + (ends.second - ends.first) * 2 / 3; // not in the middle, where the other one may stand
    };
    const PkGePoint3d place = findPlace(one, other);
    // Halfway between the two places: for lines from (0, 0) to (3, 0) and to (0, 3) these are (2,
    // 0) and (0, 2), and the text stands at (1, 1), inside the angle.
    return place + (findPlace(other, one) - place) / 2;
}

// The distances of a hole from two edges have their texts apart: each stands before its edge, towards its middle.
PkGePoint3d FindPlaceBefore(const std::pair<PkGePoint3d, PkGePoint3d>& edge, const PkGePoint3d& point, double aside)
{
    const PkGeVector3d along = (edge.second - edge.first).normal();
    // For an edge from (0, 0) to (10, 0), the point (2, 4) and 1 aside, the way is 2 and the foot
    // (2, 0). Half the way to the point is (2, 2), and as 2 is less than 5 the text moves on to
    // (3, 2).
    const double way = (point - edge.first).dotProduct(along), length = edge.first.distanceTo(edge.second);
    const PkGePoint3d foot = edge.first + along * way;
    return foot + (point - foot) / 2 + along * (way < length / 2 ? aside : -aside);
}

// The text of a line stands beside it: above, or to the right.
PkGeVector3d FindWayAside(const BoundGeometry& bound)
{
    const PkGeVector3d along = bound.ways.size() == 1 ? bound.ways[0] : PkGeVector3d();
    // A line along (4, 0) gives (0, -4), whose sum is negative, so it is turned to (0, 1), above.
    // One along (0, 4) gives (1, 0), to the right. No single way, or one straight along z, leaves
    // zero and goes diagonally.
    const PkGeVector3d across(along.y, -along.x, 0);
    if (across.isZeroLength())
        return {1, 1, 0};
    return across.normal() * (across.x + across.y < 0 ? -1 : 1);
}

std::string ProposeDimension(const Workplace& workplace)
{
    const BoundGeometry bound = FindBound(workplace);
    const std::string kind = FindDimension(bound, workplace.IsSketchInSpace());
    if (kind.empty())
        return {};
    PkGePoint3d place = workplace.FindPlaceInSketch();
    if (bound.Are(0, 1, 0) && !bound.isSelected) // the last click has made its end, or something else
        place = bound.ends[0].first + (bound.ends[0].second - bound.ends[0].first) / 2;
    const double aside = 12 * workplace.FindTolerance(place); // far enough to read it, however much the view shows
    place += FindWayAside(bound) * aside;
    // These two cases replace the place, so the shift above counts for the other ones only. For an
    // angle the place isn't just layout but chooses the angle.
    if (bound.Are(1, 1, 0))
        place = FindPlaceBefore(bound.ends[0], bound.point, aside);
    if (kind == "angle")
        place = FindPlaceBetween(bound.ends[0], bound.ends[1]);
    // The bar at the very end selects nothing and puts the caret there, so a value can be typed at
    // once.
    return "dimension " + kind + bound.names + " at" + WritePlaceInSketch(workplace, workplace.Round(place)) + " |";
}

// --- The menu --------------------------------------------------------------------------------------------------------

struct Proposal
{
    UINT command, meaning;
    // Called to decide whether the menu line is grey and again when it is chosen, so it must leave
    // the document as it is.
    std::string (*write)(const Workplace& workplace); // empty: it could do nothing
    bool isDrawn = false;                             // where the user has clicked: by eye, unless that is on the grid
    std::wstring (*warn)(const Workplace& workplace) = nullptr; // of what may not be meant
};

// Each ProposalSupport keeps a reference to its row, so the table has to outlive the menu.
constexpr Proposal kProposals[] = {
    {ID_PROPOSE_BOX, MSG_HOW_BOX, ProposeBox},
    {ID_PROPOSE_CYLINDER, MSG_HOW_CYLINDER, ProposeCylinder},
    {ID_PROPOSE_HOLE, MSG_HOW_HOLE, ProposeHole},
    {ID_PROPOSE_EXTRUSION, MSG_HOW_EXTRUSION, ProposeExtrusion, false, WarnOfExtrusion},
    {ID_PROPOSE_PATTERN, MSG_HOW_PATTERN, ProposePattern},
    {ID_PROPOSE_POINT, MSG_HOW_POINT, ProposePoint, true},
    {ID_PROPOSE_CIRCLE, MSG_HOW_CIRCLE, ProposeCircle, true},
    {ID_PROPOSE_ARC, MSG_HOW_ARC, ProposeArc, true},
    {ID_PROPOSE_CONSTRAINT, MSG_HOW_CONSTRAINT, ProposeConstraint},
    {ID_PROPOSE_DIMENSION, MSG_HOW_DIMENSION, ProposeDimension},
    {ID_PROPOSE_TEXT, MSG_HOW_TEXT, ProposeText},
};

// Lives as long as the steps of the application.
class CommandLineMenu
{
public:
    CommandLineMenu(Scenario& scenario, Application& application) : m_line(scenario, application), m_toggle(m_line)
    {
        // Bound by reference, as a copy in the loop would be gone when the menu line is used. The
        // unique_ptr keeps each object in its place while the vector grows.
        for (const Proposal& proposal : kProposals)
            m_proposals.push_back(std::make_unique<ProposalSupport>(proposal, m_line, application));
    }

    const CommandLine& GetLine() const { return m_line; }

private:
    class Toggle : public ZOxCommandSupport
    {
    public:
        explicit Toggle(CommandLine& line) : ZOxCommandSupport(ID_COMMAND_LINE), m_line(line) {}

        bool ShouldSetCheck() const override { return m_line.IsOpen(); }
        void OnCommand() override { m_line.IsOpen() ? m_line.Close() : m_line.Open(); }

    private:
        CommandLine& m_line;
    };

    class ProposalSupport : public ZOxCommandSupport
    {
    public:
        ProposalSupport(const Proposal& proposal, CommandLine& line, const Application& application)
            : ZOxCommandSupport(proposal.command), m_proposal(proposal), m_line(line), m_application(application)
        {
        }

        // A new Workplace each time, so the answer follows what is selected now.
        bool ShouldEnable() const override { return !m_proposal.write(Workplace(m_application)).empty(); }
        void OnCommand() override
        {
            const Workplace workplace(m_application);
            // The warning and the step are both made from the same Workplace before Propose opens
            // the line and moves the keyboard.
            const std::wstring warning = m_proposal.warn ? m_proposal.warn(workplace) : L"";
            m_line.Propose(FromUtf8(m_proposal.write(workplace)), JAxUtil::LoadJAxMessage(m_proposal.meaning) + warning,
                           m_proposal.isDrawn && !ZOxSketchPreferences().IsSnappingToGrid());
        }

    private:
        const Proposal& m_proposal;
        CommandLine& m_line;
        const Application& m_application;
    };

    // Declared before the toggle and the proposals, which keep references to it: it is made first
    // and destroyed last.
    CommandLine m_line;
    Toggle m_toggle;
    std::vector<std::unique_ptr<ProposalSupport>> m_proposals;
};

// - `print answers`: what the command line has said since the last time, and what is typed there
const StepArea s_commandLineSteps([](Scenario& scenario, Application& application, const Folders&) {
    // The print step holds this pointer, and with it the menu and the line stay alive. Being
    // shared, it lets the lambda be copied.
    const auto menu = std::make_shared<CommandLineMenu>(scenario, application);
    scenario.AddPrint("answers", [menu, before = std::wstring()](std::ostream& output) mutable {
        const std::wstring& all = menu->GetLine().GetAnswers();
        // Normally the old text is the beginning of the new one, and only the rest is printed.
        // Once Tell has cut off old rows that is no longer so, and everything that is left is
        // printed.
        std::string answers = ToUtf8(all.substr(all.starts_with(before) ? before.size() : 0));
        before = all;
        std::erase(answers, '\r');
        // The new part begins with the break that separates it from the old one. It is a single
        // character only after the carriage returns are gone; the comparison gives 1 or 0 as the
        // count to erase.
        answers.erase(0, answers.starts_with('\n'));
        output << answers << (answers.empty() ? "" : "\n") << "in the line: " << Quote(menu->GetLine().GetLine())
               << "\n";
    });
});
} // namespace
