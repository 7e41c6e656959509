/*
 * Integrates area, volume and moments over the faces of a shape, with estimates of the error. Each
 * face is reduced to its border in the parameters u and v: a sum across, from a fixed v up to the
 * border, is itself summed along the edges. SumSurface makes a FaceSums per face, whose
 * constructor does the work: it chooses the rule across, adds the edges and at last closes gaps,
 * which needs the ends that the edges left behind. Pieces of curved borders are halved until a
 * fine and a rough rule agree.
 */
#include "Vy-Qoj/SurfaceSums.h"

#include <BRepAdaptor_Surface.hxx>
#include <BRep_Tool.hxx>
#include <Geom2dAdaptor_Curve.hxx>
#include <Geom2d_Line.hxx>
#include <TColStd_Array1OfReal.hxx>
#include <TopExp_Explorer.hxx>
#include <TopoDS.hxx>
#include <TopoDS_Edge.hxx>
#include <TopoDS_Face.hxx>
#include <math.hxx>
#include <math_Vector.hxx>

#include <algorithm>
#include <array>
#include <cmath>
#include <numbers>
#include <numeric>
#include <optional>
#include <vector>

namespace {
constexpr double kQuarter = std::numbers::pi / 2;

// AddValue fills the sums by position, so its list must keep this order.
enum Sum
{
    Area,
    Volume,
    AreaMoment,
    VolumeMoment = AreaMoment + 3,
    VolumeSquares = VolumeMoment + 3, // xx, yy, zz, xy, yz, zx
    kSums = VolumeSquares + 6
};
using Sums = std::array<double, kSums>;

void AddSums(Sums& sums, const Sums& others, double factor)
{
    for (size_t i = 0; i < kSums; ++i)
        sums[i] += factor * others[i];
}

// Errors and rounding are measured against these, so size must be above 0. For 10: area 100,
// volume and area moment 1000, volume moment 10000, squares 100000.
Sums SizesOf(double size) // how large they may be in a shape of that size
{
    const double volume = size * size * size;
    Sums sizes;
    sizes.fill(volume);
    sizes[Area] = size * size;
    std::fill(sizes.begin() + VolumeMoment, sizes.begin() + VolumeSquares, volume * size);
    std::fill(sizes.begin() + VolumeSquares, sizes.end(), volume * size * size);
    return sizes;
}

// Between -1 and 1, and how much a value there counts.
struct RulePlace
{
    double at, weight;
    double roughWeight = 0; // in a rule with half as many places, which tells how exact this one is
};

std::vector<RulePlace> MakeRule(int count)
{
    math_Vector places(1, count), weights(1, count);
    math::OrderedGaussPointsAndWeights(count, places, weights);
    std::vector<RulePlace> rule;
    for (int i = 1; i <= count; ++i)
        rule.push_back({places(i), weights(i)});
    return rule;
}

std::vector<RulePlace> MakeCheckedRule()
{
    constexpr int kRough = 7, kCount = 2 * kRough + 1;
    math_Vector places(1, kCount), weights(1, kCount);
    math::KronrodPointsAndWeights(kCount, places, weights);
    const std::vector<RulePlace> rough = MakeRule(kRough);
    std::vector<RulePlace> rule;
    // Every second of the 15 Kronrod places is one of the 7 Gauss places, so both sums come from
    // the same values of the surface. Place 2 takes rough[0] and place 14 takes rough[6].
    for (int i = 1; i <= kCount; ++i)
        rule.push_back({places(i), weights(i), i % 2 ? 0 : rough[size_t(i) / 2 - 1].weight});
    return rule;
}

// What an integral over a part of a plane is, here that of a surface's parameters, the border of that part tells: along
// it runs the integral from a fixed line up to it.
class FaceSums
{
public:
    FaceSums(const TopoDS_Face& face, const gp_Pnt& origin, double size)
        : m_surface(face, false), m_origin(origin.XYZ()), m_sign(face.Orientation() == TopAbs_REVERSED ? -1 : 1),
          m_sizes(SizesOf(size))
    {
        ChooseRule();
        // The explorer mixes the orientation of the face into its edges. On the forward face they
        // go around the same way even if the real face is reversed; m_sign carries the reversal
        // instead, into the volumes but not the areas.
        const TopoDS_Face forward = TopoDS::Face(face.Oriented(TopAbs_FORWARD));
        for (TopExp_Explorer edge(forward, TopAbs_EDGE); edge.More(); edge.Next())
            AddEdge(TopoDS::Edge(edge.Current()), forward);
        CloseGaps();
    }

    Sums total{}, errors{};

private:
    // On the simple surfaces few places give the exact sum across; others are summed up piece by piece.
    void ChooseRule()
    {
        // A rule with n places is exact up to degree 2n - 1. Across a plane the values are at most
        // quadratic, so 2 places do; surfaces that are straight along v get 3. The rules are
        // static because m_across points to them.
        static const std::vector<RulePlace> few = MakeRule(2), some = MakeRule(3), many = MakeRule(8);
        const GeomAbs_SurfaceType type = m_surface.GetType();
        const bool isStraight = type == GeomAbs_Cylinder || type == GeomAbs_Cone || type == GeomAbs_SurfaceOfExtrusion;
        m_across = type == GeomAbs_Plane ? &few : isStraight ? &some : &many;
        if (type == GeomAbs_Plane || isStraight)
            return;
        TColStd_Array1OfReal bounds(1, m_surface.NbVIntervals(GeomAbs_CN) + 1);
        m_surface.VIntervals(bounds, GeomAbs_CN);
        m_bounds.assign(bounds.begin(), bounds.end());
        // Quarter turns from -4 pi to 4 pi replace the bounds, so that the parameters of a face
        // may also lie outside the first turn.
        if (type == GeomAbs_Sphere || type == GeomAbs_Torus) {
            m_bounds.clear();
            for (int quarter = -8; quarter <= 8; ++quarter)
                m_bounds.push_back(quarter * kQuarter);
        }
    }

    void AddEdge(const TopoDS_Edge& edge, const TopoDS_Face& face)
    {
        if (edge.Orientation() != TopAbs_FORWARD && edge.Orientation() != TopAbs_REVERSED)
            return;
        double first, last;
        const opencascade::handle<Geom2d_Curve> curve = BRep_Tool::CurveOnSurface(edge, face, first, last);
        if (curve.IsNull())
            return;
        const Geom2dAdaptor_Curve border(curve, first, last);
        // Any v would do, as a closed border cancels the choice.
        if (!m_start)
            m_start = border.Value(first).Y();
        // Counterclockwise, the integral over du comes out negative, so a forward edge counts -1.
        // In a unit square with v from 0, the upper edge runs from u = 1 to 0 and gives -1, which
        // becomes an area of 1.
        const double sign = edge.Orientation() == TopAbs_REVERSED ? 1 : -1;
        // The ends are kept before the returns below, as CloseGaps also needs those of edges that
        // add nothing.
        m_froms.push_back(border.Value(sign > 0 ? last : first));
        m_tos.push_back(border.Value(sign > 0 ? first : last));
        const bool isLine = border.GetType() == GeomAbs_Line;
        if (isLine && std::abs(border.Line().Direction().X()) < 1e-14)
            return;
        if (isLine && m_surface.GetType() == GeomAbs_Plane) {
            static const std::vector<RulePlace> exact = MakeRule(3);
            Sums rough{};
            AddSums(total, SumAlong(border, first, last, exact, rough), sign);
            return;
        }
        TColStd_Array1OfReal bounds(1, border.NbIntervals(GeomAbs_CN) + 1);
        border.Intervals(bounds, GeomAbs_CN);
        const bool isRound = isLine || border.GetType() == GeomAbs_Circle || border.GetType() == GeomAbs_Ellipse;
        for (int i = 1; i < bounds.Length(); ++i) {
            const double length = bounds(i + 1) - bounds(i);
            // A full circle gets 4 pieces, a half one 2. The 1e-9 keeps rounding from making 3 of
            // an exact half.
            const int pieces = isRound ? std::clamp(int(std::ceil(length / kQuarter - 1e-9)), 1, 4) : 1;
            for (int piece = 0; piece < pieces; ++piece)
                AddPiece(border, bounds(i) + length * piece / pieces, bounds(i) + length * (piece + 1) / pieces, sign);
        }
    }

    // Near a pole, ends of edges that lie within their tolerance of one another may have quite different parameters.
    void CloseGaps()
    {
        constexpr double kGap = 1e-6;
        // Only u is compared, since a gap along v has no du and adds nothing. Sorting loses which
        // ends belong to one edge, but nothing later needs that.
        const auto hasGap = [&] {
            const auto byU = [](const gp_Pnt2d& place) { return place.X(); };
            std::ranges::sort(m_froms, {}, byU);
            std::ranges::sort(m_tos, {}, byU);
            for (size_t i = 0; i < m_froms.size(); ++i)
                if (std::abs(m_froms[i].X() - m_tos[i].X()) > kGap)
                    return true;
            return false;
        };
        if (!hasGap())
            return;
        std::erase_if(m_tos, [&](const gp_Pnt2d& to) {
            const auto next =
                std::ranges::find_if(m_froms, [&](const gp_Pnt2d& from) { return from.Distance(to) <= kGap; });
            const bool goesOn = next != m_froms.end();
            if (goesOn)
                m_froms.erase(next);
            return goesOn;
        });
        // As many starts as ends are left, and none within kGap of these, so next exists and the
        // line has a direction. Straight lines in the parameters join them, counted like forward
        // edges.
        for (const gp_Pnt2d& to : m_tos) {
            const auto next =
                std::ranges::min_element(m_froms, {}, [&](const gp_Pnt2d& from) { return from.Distance(to); });
            const opencascade::handle<Geom2d_Line> line = new Geom2d_Line(to, gp_Vec2d(to, *next));
            AddPiece(Geom2dAdaptor_Curve(line), 0, to.Distance(*next), -1);
            m_froms.erase(next);
        }
    }

    // Halves it until the errors don't count.
    void AddPiece(const Geom2dAdaptor_Curve& border, double first, double last, double sign, int depth = 0)
    {
        static const std::vector<RulePlace> checked = MakeCheckedRule();
        constexpr int kDeepest = 8;
        constexpr double kSmall = 1e-11;
        Sums rough{}, error;
        const Sums sums = SumAlong(border, first, last, checked, rough);
        bool isExact = true;
        for (size_t i = 0; i < kSums; ++i) {
            // With twice as many places the error of an integral is about this power of what it was.
            const double difference = std::abs(sums[i] - rough[i]) / m_sizes[i];
            // A difference of 1e-10 gives 2.8e-12, which passes; 1e-9 gives 8.9e-11 and leads to
            // halving. Above about 1.2e-7 the power would exceed the difference itself, which is
            // then used.
            error[i] = m_sizes[i] * std::min(difference, std::pow(200 * difference, 1.5));
            isExact = isExact && error[i] <= kSmall * m_sizes[i];
        }
        // At the deepest level the sum is taken as it is, and its error is still recorded. Errors
        // count with 1 whatever the sign of the edge, so they can't cancel.
        if (isExact || depth == kDeepest) {
            AddSums(total, sums, sign);
            AddSums(errors, error, 1);
            return;
        }
        const double middle = std::midpoint(first, last);
        AddPiece(border, first, middle, sign, depth + 1);
        AddPiece(border, middle, last, sign, depth + 1);
    }

    Sums SumAlong(const Geom2dAdaptor_Curve& border, double first, double last, const std::vector<RulePlace>& rule,
                  Sums& rough) const
    {
        Sums sums{};
        const double half = (last - first) / 2;
        for (const RulePlace& place : rule) {
            gp_Pnt2d at;
            gp_Vec2d along;
            border.D1(first + half * (1 + place.at), at, along);
            const Sums across = SumAcross(at);
            // The factor half fits the rule's span of 2 to the piece, and along.X() makes it an
            // integral over u, negative where the border runs back.
            AddSums(sums, across, half * along.X() * place.weight);
            AddSums(rough, across, half * along.X() * place.roughWeight);
        }
        return sums;
    }

    Sums SumAcross(const gp_Pnt2d& to) const // from the fixed line
    {
        Sums sums{};
        const double from = *m_start, sign = to.Y() < from ? -1 : 1;
        double low = std::min(from, to.Y());
        const double high = std::max(from, to.Y());
        // Starts at the first bound above low; without bounds, or beyond the last, the rest is one
        // piece. On a sphere, 0 to 2 is split at 1.571. Nothing is added where low equals high.
        for (auto bound = std::ranges::upper_bound(m_bounds, low); low < high; ++bound) {
            const double next = bound == m_bounds.end() ? high : std::min(*bound, high);
            for (const RulePlace& place : *m_across)
                AddValue(to.X(), std::lerp(low, next, (1 + place.at) / 2), sign * place.weight * (next - low) / 2,
                         sums);
            low = next;
            if (bound == m_bounds.end())
                break;
        }
        return sums;
    }

    void AddValue(double u, double v, double weight, Sums& sums) const
    {
        gp_Pnt point;
        gp_Vec alongU, alongV;
        m_surface.D1(u, v, point, alongU, alongV);
        const gp_XYZ place = point.XYZ() - m_origin, normal = alongU.XYZ().Crossed(alongV.XYZ());
        const double area = weight * normal.Modulus(), cone = weight * m_sign * place.Dot(normal);
        // Slices of a cone, scaled by t from 0 to 1, grow as t squared, and each coordinate adds a
        // factor t. The integrals of t^2, t^3 and t^4 give the 1/3, 1/4 and 1/5 below.
        const double x = place.X(), y = place.Y(), z = place.Z();
        // A solid consists of cones from the origin to its surface.
        AddSums(sums,
                {area, cone / 3, area * x, area * y, area * z, cone * x / 4, cone * y / 4, cone * z / 4,
                 cone * x * x / 5, cone * y * y / 5, cone * z * z / 5, cone * x * y / 5, cone * y * z / 5,
                 cone * z * x / 5},
                1);
    }

    const BRepAdaptor_Surface m_surface;
    const gp_XYZ m_origin;
    const double m_sign;
    const Sums m_sizes;
    const std::vector<RulePlace>* m_across = nullptr;
    std::vector<double> m_bounds; // between the pieces; none: it is one
    std::optional<double> m_start;
    std::vector<gp_Pnt2d> m_froms, m_tos; // where edges begin and end, as they go around the face
};
} // namespace

vyx::SurfaceSums vyx::SumSurface(const TopoDS_Shape& shape, const gp_Pnt& origin, double size)
{
    Sums all{}, errors{};
    for (TopExp_Explorer face(shape, TopAbs_FACE); face.More(); face.Next()) {
        const FaceSums sums(TopoDS::Face(face.Current()), origin, size);
        AddSums(all, sums.total, 1);
        AddSums(errors, sums.errors, 1);
    }
    constexpr double kRounding = 1e-14;
    const Sums sizes = SizesOf(size);
    // Sums that ought to cancel leave rounding noise; for size 10, a volume up to 1e-11 becomes an
    // exact 0.
    for (size_t i = 0; i < kSums; ++i)
        if (std::abs(all[i]) <= kRounding * sizes[i])
            all[i] = 0;

    SurfaceSums result;
    result.area = all[Area];
    result.volume = all[Volume];
    // Moments are about origin and not yet divided: areaMoment / area is the centroid as seen from
    // origin.
    result.areaMoment = {all[AreaMoment], all[AreaMoment + 1], all[AreaMoment + 2]};
    result.volumeMoment = {all[VolumeMoment], all[VolumeMoment + 1], all[VolumeMoment + 2]};
    const double *squares = &all[VolumeSquares], xy = squares[3], yz = squares[4], zx = squares[5];
    result.volumeSquares = gp_Mat(squares[0], xy, zx, xy, squares[1], yz, zx, yz, squares[2]);
    result.areaError = errors[Area];
    result.volumeError = errors[Volume];
    return result;
}
