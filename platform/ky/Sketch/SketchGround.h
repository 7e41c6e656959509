// What sketches lie on: its corners and edges, and that it is another one, though it has the same name.
#pragma once

#include "Vy-Qoj/Entity.h"
#include "WyKernel/Object.h"
#include "ky/Part/FaceReach.h"

#include <map>
#include <optional>
#include <vector>

class KYxPlanarSketch;
class KYxPlane;
class KYxPoint2;
class KYxTemplateCopy;
class PkGePlane;
class PkGePoint2d;

namespace kyx {
class SketchSystem;
struct SketchLine;

// The plane looks elsewhere, since the user has made it from something else: sketches on it, and on what was extruded
// there, stand upright again, as on another face.
void PutSketchesAnew(const KYxPlane& plane);
// Of the face on which the sketch lies, as the steps before it have left that, or of what a work plane cuts through. In
// the part.
std::vector<PkGePoint3d> FindCorners(const KYxPlanarSketch& sketch);
} // namespace kyx

// The points of a sketch that were drawn on an edge of its ground, or over it as cuts are, also where only a round or
// cut corner lies between, and on a work plane those at the walls that it cuts through: they go along when an earlier
// step moves that. And how large the ground was, for what was drawn in the middle of it. And the boss to which it
// belongs: when that goes elsewhere, the sketch goes along, once all of it was drawn there. When it was drawn on
// several faces in one plane, each outline goes along with its own. What was drawn around a bore belongs to that. What
// was drawn a little into a wall, so that it surely joins, stays as deep in that.
class KYxSketchBorders : public KYxAttribute
{
    TQU_META(KYxSketchBorders)

public:
    KYxSketchBorders();

    static void Note(KYxPlanarSketch& sketch);                               // what is new in it
    static void Forget(KYxPlanarSketch& sketch) { Set(sketch, {}, {}, {}); } // it lies elsewhere
    // From where the sketch would lie on the plane to where it lies with its boss; none when nobody knows.
    static std::optional<PkGeVector3d> FindWay(const KYxPlanarSketch& sketch, const PkGePlane& plane);
    // Takes outlines along in the shape as drawn, but for those that the equations of the sketch hold.
    static void GoWithFaces(KYxPlanarSketch& sketch, kyx::SketchSystem& system);
    static void Hold(const KYxPlanarSketch& sketch, kyx::SketchSystem& system);
    // What stays around its bore may come beside a face that got smaller.
    static bool HasLeftGround(const KYxPlanarSketch& sketch);
    // They lie on a work plane: nothing on which the sketch depends tells it when the body changes.
    static bool AreOfWalls(const KYxPlanarSketch& sketch);
    static void Copy(const KYxPlanarSketch& original, KYxPlanarSketch& copy, const KYxTemplateCopy& copies);

private:
    struct Border
    {
        _GeomId face; // beyond the edge, or the wall
        double distance = 0;

        template <class Archive> friend void TQuFields(Archive& archive, Border& border)
        {
            archive(border.face, border.distance);
        }
        bool operator==(const Border&) const = default;
    };
    // Of a point that was drawn within a wall, or a hair beside it, as part of something that stands out there.
    struct Root
    {
        _GeomId face;     // through which the outline leaves the wall
        _GeomId back;     // the other side of the wall
        double depth = 0; // below the face

        template <class Archive> friend void TQuFields(Archive& archive, Root& root)
        {
            archive(root.face, root.back, root.depth);
        }
        bool operator==(const Root&) const = default;
        // On which the point is now.
        std::optional<kyx::SketchLine> FindLine(const KYxPlanarSketch& sketch, const PkGePoint2d& point) const;
    };
    // The face on which the sketch lies, or the wall of the bore around which it was drawn, as the step has made it
    // that put it there, in the coordinates of that step.
    struct Boss
    {
        kyx::FaceSide side;
        PkGePoint3d place;  // there, of the middle of what is drawn
        PkGePoint3d middle; // the same in the sketch

        template <class Archive> friend void TQuFields(Archive& archive, Boss& boss)
        {
            archive(boss.side, boss.place, boss.middle);
        }
        bool operator==(const Boss&) const = default;
        bool IsEmpty() const { return side.reach.IsEmpty(); }
    };
    // Curves that hang together, when they don't all belong to one face or bore.
    struct Outline
    {
        _GeomId holder; // their face, or the wall of their bore
        Boss boss;
        std::vector<uint32_t> points;
        PkGePoint3d gone; // how far along the axes of the sketch, with the face since it was drawn

        template <class Archive> friend void TQuFields(Archive& archive, Outline& outline)
        {
            archive(outline.holder, outline.boss, outline.points, outline.gone);
        }
        bool operator==(const Outline&) const = default;
        std::vector<TQuRef<KYxPoint2>> FindPoints(const KYxPlanarSketch& sketch) const;
    };
    // For each point that was looked at: none for one that was drawn elsewhere.
    using Borders = std::map<uint32_t, std::vector<Border>>;
    using Roots = std::map<uint32_t, std::vector<Root>>; // of each point that has some

    static Borders Of(const KYxPlanarSketch& sketch);
    static Roots RootsOf(const KYxPlanarSketch& sketch);
    static BBox GroundOf(const KYxPlanarSketch& sketch); // and it has gone along with outlines on it
    static Boss BossOf(const KYxPlanarSketch& sketch);
    static _GeomId HolderOf(const KYxPlanarSketch& sketch); // to which all of it belongs
    static bool IsAroundBore(const KYxPlanarSketch& sketch);
    static bool HasLostHolder(const KYxPlanarSketch& sketch);
    static std::vector<Outline> OutlinesOf(const KYxPlanarSketch& sketch);
    static std::vector<Border> FindKept(const std::vector<Border>& known, const KYxPoint2& point,
                                        const KYxPlanarSketch& sketch);
    static Borders FindAtEdges(const KYxPlanarSketch& sketch, const std::vector<VYxENTITY>& grounds);
    static Roots FindRoots(const KYxPlanarSketch& sketch, const std::vector<VYxENTITY>& grounds);
    static Borders FindAtWalls(const KYxPlanarSketch& sketch); // of what a work plane cuts through
    static Boss FindBoss(const KYxPlanarSketch& sketch, const _GeomId& holder, const BBox& drawn);
    static std::optional<PkGeVector3d> FindWay(const KYxPlanarSketch& sketch, const PkGePlane& plane,
                                               const _GeomId& holder, const Boss& before);
    // On the face, or each on its own; none when one lies elsewhere. Their bosses are still empty.
    static std::vector<Outline> FindOutlines(const KYxPlanarSketch& sketch, const _GeomId& face);
    static void KeepLoose(std::vector<Outline*>& outlines, int axis, const KYxPlanarSketch& sketch,
                          kyx::SketchSystem& system);
    static void Set(KYxPlanarSketch& sketch, const Borders& borders, const BBox& ground, const Boss& boss,
                    const _GeomId& bore = {}, const std::vector<Outline>& outlines = {}, const Roots& roots = {});

    TQuValue<Borders> m_borders{this, {}, "borders"};
    TQuValue<Roots> m_roots{this, {}, "roots"};
    // In the coordinates of the sketch, when it got the shape as drawn.
    TQuValue<PkGePoint3d> m_groundFrom{this, BBox().Min(), "groundFrom"};
    TQuValue<PkGePoint3d> m_groundTo{this, BBox().Max(), "groundTo"};
    TQuValue<Boss> m_boss{this, {}, "side"};    // while all of the sketch is on it; empty: it stays
    TQuValue<_GeomId> m_bore{this, {}, "bore"}; // the wall of the one around which all of it was drawn
    TQuValue<std::vector<Outline>> m_outlines{this, {}, "outlines"}; // while it isn't
};
