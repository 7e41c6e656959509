/*
 * Makes one face again of neighbouring round faces that lie on the same surface, and puts it into
 * a copy of the shape. The constructor goes through the shells: JoinFacesOf gathers neighbours
 * over their common edges, and a FaceGroup brings their edges into the parameters of the first
 * face, leaves out the inner ones and builds a face from the rest. Successes are noted in
 * m_joined, which Rebuild then uses to exchange the faces and Follow to tell what became of one.
 * Where a group can't be joined its faces stay as they were.
 */
#include "Vy-Qoj/FaceJoiner.h"

#include "Vy-Qoj/BodyData.h"

#include <BRepAdaptor_Surface.hxx>
#include <BRepCheck_Analyzer.hxx>
#include <BRep_Builder.hxx>
#include <BRep_Tool.hxx>
#include <ElSLib.hxx>
#include <GeomLib.hxx>
#include <Geom_Surface.hxx>
#include <TopExp_Explorer.hxx>
#include <TopTools_IndexedDataMapOfShapeListOfShape.hxx>
#include <TopTools_MapOfShape.hxx>
#include <TopoDS_Iterator.hxx>
#include <TopoDS_Wire.hxx>
#include <gp_Trsf2d.hxx>

#include <algorithm>
#include <cmath>
#include <numbers>
#include <optional>

namespace {
constexpr double kTurn = 2 * std::numbers::pi;
constexpr double kSame = 1e-5; // parameters

// The reverse of evaluating the surface. What isn't a cylinder, cone or sphere is taken for a
// torus, so only surfaces that IsRound accepts may come here. Angles come back within one turn
// from zero, so their differences may be off by a turn.
gp_Pnt2d ParametersOn(const BRepAdaptor_Surface& surface, const gp_Pnt& point)
{
    double u = 0, v = 0;
    switch (surface.GetType()) {
    case GeomAbs_Cylinder:
        ElSLib::Parameters(surface.Cylinder(), point, u, v);
        break;
    case GeomAbs_Cone:
        ElSLib::Parameters(surface.Cone(), point, u, v);
        break;
    case GeomAbs_Sphere:
        ElSLib::Parameters(surface.Sphere(), point, u, v);
        break;
    default:
        ElSLib::Parameters(surface.Torus(), point, u, v);
    }
    return {u, v};
}

// A part of a turn that is nearest to none.
double Rest(double angle)
{
    // Between minus and plus half a turn: 6.2 becomes about -0.083.
    return std::remainder(angle, kTurn);
}

// How parameters on one surface become those on another that lies in the same place; empty when it doesn't.
std::optional<gp_Trsf2d> FindChange(const BRepAdaptor_Surface& from, const BRepAdaptor_Surface& to)
{
    if (from.GetType() != to.GetType())
        return {};
    // One place and a step in each direction from it show whether u and v run the same way on both
    // surfaces or against each other.
    constexpr double kU = 0.3, kV = 0.4, kStep = 0.2;
    const auto change = [&](double u, double v) { return ParametersOn(to, from.Value(u, v)); };
    const gp_Pnt2d start = change(kU, kV), alongU = change(kU + kStep, kV), alongV = change(kU, kV + kStep);
    const bool isRoundAcross = to.GetType() == GeomAbs_Torus;
    const auto across = [&](double difference) { return isRoundAcross ? Rest(difference) : difference; };
    const double uSign = Rest(alongU.X() - start.X()) > 0 ? 1 : -1, vSign = across(alongV.Y() - start.Y()) > 0 ? 1 : -1;
    gp_Trsf2d result;
    // A mirror turns one direction round and half a turn both. Only the mirror makes the change
    // negative, on which Load relies.
    if (uSign * vSign < 0)
        result.SetMirror(uSign < 0 ? gp_Ax2d({0, 0}, {0, 1}) : gp_Ax2d({0, 0}, {1, 0}));
    else if (uSign < 0)
        result.SetRotation({0, 0}, std::numbers::pi);
    // This has to come after the mirror or rotation, which set a translation of their own. If the
    // other surface begins its angle 1 later, u = 0.3 is found at 5.583 there, so 5.283 is added;
    // 0.1 then becomes 5.383, which is -0.9 after a turn.
    result.SetTranslationPart({start.X() - uSign * kU, start.Y() - vSign * kV});
    // Surfaces that only cross or touch have some places in common, mostly such as lie opposite or at a quarter of a
    // turn. These lie all round, and none of them so to another one.
    static const gp_Pnt2d kPlaces[] = {{0.1, 0.2}, {2, 0.9}, {4, -0.7}};
    // So far the change is only a guess from three points. A cylinder of another radius, for
    // example, passes the steps above and fails here.
    for (const gp_Pnt2d& place : kPlaces) {
        const gp_Pnt2d there = place.Transformed(result);
        if (from.Value(place.X(), place.Y()).Distance(to.Value(there.X(), there.Y())) > vyx::get_resabs())
            return {};
    }
    return result;
}

// An edge as one of the faces has it.
struct EdgeUse
{
    TopoDS_Edge edge; // oriented as the whole face needs it
    // In the parameters of the group's surface, not of the face it came from.
    opencascade::handle<Geom2d_Curve> curve;
    double first, last;
    // Set by Build once the edge belongs to a wire.
    bool isUsed = false;

    bool IsReversed() const { return edge.Orientation() == TopAbs_REVERSED; }
    // In the direction in which the border is walked, so a reversed edge starts at its last
    // parameter.
    gp_Pnt2d Start() const { return curve->Value(IsReversed() ? last : first); }
    gp_Pnt2d End() const { return curve->Value(IsReversed() ? first : last); }
    // The same for both directions, so two uses of an edge can be compared although they run
    // against each other.
    gp_Pnt2d Middle() const { return curve->Value((first + last) / 2); }
    gp_Vec2d Way(bool atStart) const
    {
        gp_Pnt2d point;
        gp_Vec2d way;
        // The last parameter belongs to the start of a reversed edge and to the end of a forward
        // one. The derivative follows the curve, so it is turned round for a reversed edge.
        curve->D1(atStart == IsReversed() ? last : first, point, way);
        return IsReversed() ? -way : way;
    }
};

// One face of the group with all its edges. PlacePieces and Split both use isPlaced to mark what
// they have dealt with.
struct FacePiece
{
    TopoDS_Face face;
    std::vector<EdgeUse> sides;
    bool isPlaced = false;

    void Move(const gp_Vec2d& way)
    {
        // Each curve is replaced by a moved copy, so nobody else who holds the old one is
        // affected.
        for (EdgeUse& side : sides)
            side.curve = opencascade::handle<Geom2d_Curve>::DownCast(side.curve->Translated(way));
    }
};

// Neighbours on one surface.
class FaceGroup
{
public:
    // Keeps only a reference to the list, which must outlive it. It serves for one Join or one
    // Split, since Load adds to the pieces each time.
    explicit FaceGroup(const std::vector<TopoDS_Face>& faces) : m_surface(faces.front(), false), m_faces(faces) {}

    // Null when it can't be done. What reaches over the line where the parameters begin is moved together; what goes
    // all round stays divided there, since the kernel knows only such faces.
    TopoDS_Face Join(bool mayMove)
    {
        // Pieces are either moved until no gap is left, or they stay and may meet themselves after
        // a turn, but not both.
        if (!Load() || (mayMove && !PlacePieces()) || !CollectBorder(!mayMove))
            return {};
        const TopoDS_Face whole = Build();
        return !whole.IsNull() && BRepCheck_Analyzer(whole).IsValid() ? whole : TopoDS_Face();
    }

    // Those that lie side by side without being moved.
    std::vector<std::vector<TopoDS_Face>> Split()
    {
        std::vector<std::vector<TopoDS_Face>> parts;
        if (!Load())
            return parts;
        for (FacePiece& first : m_pieces) {
            if (first.isPlaced)
                continue;
            first.isPlaced = true;
            std::vector<const FacePiece*> part{&first};
            // The part grows while it is walked through, so neighbours of neighbours come in too.
            // A piece without a common edge gets the gap (1, 1), which is far too large to count
            // as touching.
            for (size_t next = 0; next < part.size(); ++next)
                for (FacePiece& piece : m_pieces)
                    if (!piece.isPlaced && FindGap(piece, *part[next]).value_or(gp_Vec2d(1, 1)).Magnitude() < kSame) {
                        piece.isPlaced = true;
                        part.push_back(&piece);
                    }
            parts.emplace_back();
            for (const FacePiece* piece : part)
                parts.back().push_back(piece->face);
        }
        return parts;
    }

private:
    // Fills the pieces and gives up at the first face or edge that doesn't fit.
    bool Load()
    {
        for (const TopoDS_Face& face : m_faces) {
            const std::optional<gp_Trsf2d> change = FindChange(BRepAdaptor_Surface(face, false), m_surface);
            // Mirrored parameters turn the normal of the surface round. Such a face looks the same
            // way as the first only when its orientation differs, and one that isn't mirrored only
            // when it is equal.
            const bool isTurned = face.Orientation() != m_faces.front().Orientation();
            if (!change || isTurned != change->IsNegative()) // it would look inwards
                return false;
            FacePiece& piece = m_pieces.emplace_back(FacePiece{face, {}});
            // The orientation of the face is left out here; Build gives it to the whole at the
            // end.
            for (TopoDS_Iterator wire(face, false); wire.More(); wire.Next())
                for (TopoDS_Iterator each(wire.Value()); each.More(); each.Next()) {
                    const TopoDS_Edge edge = TopoDS::Edge(each.Value());
                    // Edges inside a face or outside of it bound nothing and have no direction for
                    // walking along the border.
                    if (edge.Orientation() != TopAbs_FORWARD && edge.Orientation() != TopAbs_REVERSED)
                        return false;
                    EdgeUse side{edge, {}, 0, 0};
                    // An edge where a face meets itself has two curves, and the kernel picks one
                    // by the orientations of edge and face. The edges were read without that of
                    // the face, so it is asked as a forward one.
                    const TopoDS_Face forward = TopoDS::Face(face.Oriented(TopAbs_FORWARD));
                    double first, last;
                    opencascade::handle<Geom2d_Curve> curve = BRep_Tool::CurveOnSurface(edge, forward, first, last);
                    if (curve.IsNull())
                        return false;
                    BRep_Tool::Range(edge, side.first, side.last);
                    if (first != side.first || last != side.last) // there are such edges, and not all understand them
                        GeomLib::SameRange(kSame, opencascade::handle<Geom2d_Curve>(curve), first, last, side.first,
                                           side.last, curve);
                    // A changed copy, so the original face keeps its curve.
                    side.curve = opencascade::handle<Geom2d_Curve>::DownCast(curve->Transformed(*change));
                    // After mirroring, the inside would lie at the right of the edge; reversing
                    // brings it back to the left, as FindNext needs it.
                    if (isTurned)
                        side.edge.Reverse();
                    piece.sides.push_back(side);
                }
        }
        return true;
    }

    // The shortest way from an edge of a piece to where the other has it.
    static std::optional<gp_Vec2d> FindGap(const FacePiece& piece, const FacePiece& other)
    {
        // Moving the piece by this closes the gap. It stays empty without a common edge. With
        // several, the one that is nearest already decides.
        std::optional<gp_Vec2d> smallest;
        for (const EdgeUse& side : piece.sides)
            for (const EdgeUse& beside : other.sides)
                if (side.edge.IsSame(beside.edge))
                    if (const gp_Vec2d gap(side.Middle(), beside.Middle());
                        !smallest || gap.Magnitude() < smallest->Magnitude())
                        smallest = gap;
        return smallest;
    }

    // The first piece stays, and in each round the one with the smallest gap to those in place is
    // moved there. If one ends at u = 6.283 and its neighbour begins with the same edge at 0, the
    // neighbour moves by 6.283. Pieces that fit already come first and hardly move. It fails when
    // one has no edge in common with those in place.
    bool PlacePieces()
    {
        m_pieces.front().isPlaced = true;
        for (size_t left = m_pieces.size() - 1; left > 0; --left) {
            FacePiece* next = nullptr;
            gp_Vec2d way;
            for (FacePiece& piece : m_pieces)
                for (const FacePiece& there : m_pieces)
                    if (!piece.isPlaced && there.isPlaced)
                        if (const std::optional<gp_Vec2d> gap = FindGap(piece, there);
                            gap && (!next || gap->Magnitude() < way.Magnitude())) {
                            next = &piece;
                            way = *gap;
                        }
            if (!next)
                return false;
            next->Move(way);
            next->isPlaced = true;
        }
        return true;
    }

    // Edges between pieces vanish, but for those where the whole meets itself after a turn.
    bool CollectBorder(bool mayGoRound)
    {
        std::vector<EdgeUse*> sides;
        for (FacePiece& piece : m_pieces)
            for (EdgeUse& side : piece.sides)
                sides.push_back(&side);
        // Each use of an edge is looked at on its own, so of a pair both vanish or both stay.
        for (size_t i = 0; i < sides.size(); ++i) {
            EdgeUse* twin = nullptr;
            for (size_t other = 0; other < sides.size(); ++other)
                if (other != i && sides[i]->edge.IsSame(sides[other]->edge))
                    twin = sides[other];
            // No other piece has this edge, so it bounds the whole.
            if (!twin) {
                m_border.push_back(*sides[i]);
                continue;
            }
            const gp_Vec2d gap(sides[i]->Middle(), twin->Middle());
            if (gap.Magnitude() < kSame)
                continue;
            // A gap of (6.283, 0) is a whole turn and leaves nothing of itself in either
            // direction.
            const bool isWhole = std::abs(Rest(gap.X())) < kSame && std::abs(Rest(gap.Y())) < kSame;
            const bool isAlongU = std::abs(sides[i]->Start().X() - sides[i]->End().X()) < kSame,
                       isAlongV = std::abs(sides[i]->Start().Y() - sides[i]->End().Y()) < kSame;
            // When the pieces were moved, any gap that is left means that the group goes round,
            // and Join fails. Otherwise the edge may stay only if it is a whole turn away and one
            // parameter is equal at both its ends.
            if (!mayGoRound || !isWhole || (!isAlongU && !isAlongV))
                return false;
            m_border.push_back(*sides[i]);
        }
        // Without a border there is no wire to build.
        return !m_border.empty();
    }

    TopoDS_Face Build()
    {
        BRep_Builder builder;
        TopoDS_Face whole;
        // Edges keep a curve for each surface they lie on. With a surface of its own the new face
        // gets its own entries, and the curves of the old faces aren't overwritten.
        const opencascade::handle<Geom_Surface> surface =
            opencascade::handle<Geom_Surface>::DownCast(BRep_Tool::Surface(m_faces.front())->Copy());
        builder.MakeFace(whole, surface, BRep_Tool::Tolerance(m_faces.front()));
        // Each edge that isn't used yet begins another wire, so holes get theirs as well.
        for (EdgeUse& first : m_border) {
            if (first.isUsed)
                continue;
            TopoDS_Wire wire;
            builder.MakeWire(wire);
            EdgeUse* side = &first;
            do {
                side->isUsed = true;
                builder.Add(wire, side->edge);
                AddCurve(*side, surface);
                side = FindNext(*side);
            } while (side && !side->isUsed);
            // The way has to end where it began. If it stops, or runs into another edge that was
            // used before, there is no proper ring.
            if (side != &first)
                return {};
            wire.Closed(true);
            builder.Add(whole, wire);
        }
        return TopoDS::Face(whole.Oriented(m_faces.front().Orientation()));
    }

    // Writes to the edge that the old shape has too, not to a copy. So the new face still shares
    // it with its neighbours, and the shell stays connected.
    void AddCurve(const EdgeUse& side, const opencascade::handle<Geom_Surface>& surface) const
    {
        BRep_Builder builder;
        const double tolerance = BRep_Tool::Tolerance(side.edge);
        const auto twin = std::ranges::find_if(
            m_border, [&](const EdgeUse& other) { return &other != &side && other.edge.IsSame(side.edge); });
        if (twin != m_border.end() && side.IsReversed())
            return; // the twin sees to both
        const TopoDS_Edge edge = TopoDS::Edge(side.edge.Oriented(TopAbs_FORWARD));
        // Two uses mean that the face meets itself here. Both curves go in at once, that of the
        // forward use first.
        if (twin == m_border.end())
            builder.UpdateEdge(edge, side.curve, surface, {}, tolerance);
        else
            builder.UpdateEdge(edge, side.curve, twin->curve, surface, {}, tolerance);
        builder.Range(edge, surface, {}, side.first, side.last);
    }

    // The whole lies at the left. Where it touches itself the way goes round what belongs to it.
    EdgeUse* FindNext(const EdgeUse& side)
    {
        const gp_Pnt2d end = side.End();
        // Points back to where the way came from; the turns are measured from there.
        const gp_Vec2d back = -side.Way(false);
        EdgeUse* next = nullptr;
        // More than any angle below can be, so the first candidate is taken.
        double smallest = 2 * kTurn;
        for (EdgeUse& other : m_border) {
            // Compared in parameters and not in space: the ends of a full circle round a cylinder
            // lie a turn apart, so another edge has to follow there.
            if (other.Start().Distance(end) > Reach(side, other))
                continue;
            // The smallest one is the sharpest turn to the left. Coming along u, a turn towards v
            // gives 1.57, straight on 3.14, and a turn away from v 4.71.
            double angle = -back.Angle(other.Way(true)); // clockwise
            // Going straight back counts as a full turn and is the last choice.
            if (angle <= 1e-9)
                angle += kTurn;
            if (angle < smallest) {
                smallest = angle;
                next = &other;
            }
        }
        return next;
    }

    // At least 1e-5, and more for inexact edges: a tolerance of 1e-4 lets ends 1e-3 apart meet.
    static double Reach(const EdgeUse& one, const EdgeUse& other)
    {
        return std::max({kSame, 10 * BRep_Tool::Tolerance(one.edge), 10 * BRep_Tool::Tolerance(other.edge)});
    }

    // The surface of the first face, to whose parameters all pieces are brought.
    const BRepAdaptor_Surface m_surface;
    const std::vector<TopoDS_Face>& m_faces;
    std::vector<FacePiece> m_pieces;
    // Copies of the sides that stay, filled by CollectBorder. Build holds pointers into it, so it
    // must not grow from then on.
    std::vector<EdgeUse> m_border;
};
} // namespace

// All shells are searched before anything is rebuilt, so m_joined is complete by then. When
// nothing could be joined, m_shape stays the given shape itself.
VYxFaceJoiner::VYxFaceJoiner(const TopoDS_Shape& shape) : m_shape(shape)
{
    for (TopExp_Explorer shell(shape, TopAbs_SHELL); shell.More(); shell.Next())
        JoinFacesOf(shell.Current());
    if (!m_joined.IsEmpty())
        m_shape = Rebuild(shape);
}

// Planes and free surfaces are left out. The types are those that ParametersOn can handle.
bool VYxFaceJoiner::IsRound(const TopoDS_Shape& face)
{
    const GeomAbs_SurfaceType type = BRepAdaptor_Surface(TopoDS::Face(face), false).GetType();
    return type == GeomAbs_Cylinder || type == GeomAbs_Cone || type == GeomAbs_Sphere || type == GeomAbs_Torus;
}

// A face that wasn't joined is its own answer.
TopoDS_Shape VYxFaceJoiner::Follow(const TopoDS_Shape& face) const
{
    return m_joined.IsBound(face) ? m_joined(face) : face;
}

void VYxFaceJoiner::JoinFacesOf(const TopoDS_Shape& shell)
{
    std::vector<TopoDS_Face> faces;
    for (TopoDS_Iterator each(shell, false); each.More(); each.Next())
        if (IsRound(each.Value()))
            faces.push_back(TopoDS::Face(each.Value()));
    // Only round faces are entered, so an edge towards a plane has one face here, not two. So has
    // one where a face meets itself, since each face is entered once.
    TopTools_IndexedDataMapOfShapeListOfShape facesOf;
    for (const TopoDS_Face& face : faces)
        TopExp::MapShapesAndUniqueAncestors(face, TopAbs_EDGE, TopAbs_FACE, facesOf);

    std::vector<bool> isSeen(faces.size());
    for (size_t first = 0; first < faces.size(); ++first) {
        if (isSeen[first])
            continue;
        isSeen[first] = true;
        const BRepAdaptor_Surface surface(faces[first], false);
        std::vector<TopoDS_Face> group{faces[first]};
        for (size_t next = 0; next < group.size(); ++next)
            for (TopExp_Explorer edge(group[next], TopAbs_EDGE); edge.More(); edge.Next()) {
                const TopTools_ListOfShape& beside = facesOf.FindFromKey(edge.Current());
                // With three or more faces at an edge it isn't clear which belong together.
                if (beside.Extent() != 2)
                    continue;
                for (const TopoDS_Shape& each : beside) {
                    const size_t index =
                        size_t(std::ranges::find_if(faces, [&](const TopoDS_Face& face) { return face.IsSame(each); }) -
                               faces.begin());
                    // Compared with the first face and not with the neighbour, so small deviations
                    // can't add up along the group. One that doesn't fit isn't marked and can
                    // begin a group of its own later.
                    if (isSeen[index] || !FindChange(BRepAdaptor_Surface(faces[index], false), surface))
                        continue;
                    isSeen[index] = true;
                    group.push_back(faces[index]);
                }
            }
        const auto join = [this](const std::vector<TopoDS_Face>& parts, bool mayMove) {
            const TopoDS_Face whole =
                parts.size() > 1 ? vyx::Try([&] { return FaceGroup(parts).Join(mayMove); }) : TopoDS_Face();
            // All old faces lead to the same new one. Nothing is noted after a failure, so another
            // attempt can follow.
            if (!whole.IsNull())
                for (const TopoDS_Face& face : parts)
                    m_joined.Bind(face, whole);
            return !whole.IsNull();
        };
        // Other groups are first tried as a whole. When that fails, or for a torus, only pieces
        // that fit together without being moved are joined.
        const bool mayMove = surface.GetType() != GeomAbs_Torus;
        if (group.size() == 1 || (mayMove && join(group, true)))
            continue;
        for (const std::vector<TopoDS_Face>& parts : FaceGroup(group).Split())
            join(parts, false);
    }
}

// Goes down to the faces and exchanges them there; what lies above them is built anew.
TopoDS_Shape VYxFaceJoiner::Rebuild(const TopoDS_Shape& shape) const
{
    if (shape.ShapeType() == TopAbs_FACE)
        return Follow(shape);
    BRep_Builder builder;
    TopoDS_Shape rebuilt = shape.EmptyCopied();
    // Adding to a reversed shape would turn its parts round, so it is forward until all are in.
    rebuilt.Orientation(TopAbs_FORWARD);
    TopTools_MapOfShape added; // several faces have become one
    for (TopoDS_Iterator each(shape, false); each.More(); each.Next())
        if (const TopoDS_Shape piece = Rebuild(each.Value()); added.Add(piece))
            builder.Add(rebuilt, piece);
    // The empty copy doesn't know that the old shape was closed, so this is carried over.
    rebuilt.Closed(shape.Closed());
    rebuilt.Orientation(shape.Orientation());
    return rebuilt;
}
