#include "ky/Sketch/SketchGround.h"

#include "Vy-Qoj/Geometry.h"
#include "Vy-Qoj/Pieces.h"
#include "Vy-Qoj/Topology.h"
#include "ky/Part/BodyResult.h"
#include "ky/Part/Part.h"
#include "ky/Sketch/PlanarSketch.h"
#include "ky/Sketch/SketchShape.h"
#include "tqu/ValueImpl.h"

#include <algorithm>

TQU_HELPER_META_IMPL(KYxSketchBorders, KYxAttribute)

namespace {
// Empty when it lies on none of its own part.
std::vector<VYxENTITY> FindGround(const KYxPlanarSketch& sketch)
{
    const KYxWorkReference& support = sketch.GetSupport();
    const auto body = TQuRefCast<KYxBody>(support.node);
    const bool isOfPart = body && body->GetFragment() == sketch.GetFragment();
    return isOfPart ? vyx::find_pieces(body->GetGeometryBefore(sketch), support.entity) : std::vector<VYxENTITY>();
}

// Where the face beside its ground meets the plane of the sketch.
struct Line
{
    PkGeVector3d across;
    double offset;
};
std::optional<Line> FindLine(const _GeomId& name, const KYxPlanarSketch& sketch)
{
    const auto body = TQuRefCast<KYxBody>(sketch.GetSupport().node);
    const KYxBodyResult::Ptr before = body ? body->GetResultBefore(sketch) : nullptr;
    VYxFACE face = before ? before->FindPlane(name) : VYxFACE();
    if (!face && body)
        face = VYxFACE(body->FindEntity(name, &sketch));
    if (!vyx::is_PlanarFace(face))
        return {};
    PkGePoint3d origin;
    PkGeVector3d x, y;
    sketch.GetPlane().getCoordSystem(origin, x, y);
    const PkGeVector3d normal = vyx::plane_normal(face);
    const PkGeVector3d across(normal.dotProduct(x), normal.dotProduct(y), 0);
    const double slope = across.length();
    if (slope < PkGeContext::gTol.equalVector())
        return {};
    return Line{across / slope, (vyx::plane_point(face) - origin).dotProduct(normal) / slope};
}
} // namespace

std::vector<PkGePoint3d> kyx::FindCornersBelow(const KYxPlanarSketch& sketch)
{
    std::vector<PkGePoint3d> corners;
    for (const VYxENTITY& face : FindGround(sketch))
        for (const VYxEDGE& edge : vyx::get_all_edges(face))
            if (vyx::get_start_vertex(edge) != vyx::get_end_vertex(edge)) // a circle has none
                corners.insert(corners.end(), {vyx::edge_start_position(edge), vyx::edge_end_position(edge)});
    return corners;
}

KYxSketchBorders::KYxSketchBorders() = default;

void KYxSketchBorders::Note(KYxPlanarSketch& sketch)
{
    if (!kyx::SketchShape::IsRedrawn(sketch))
        return;
    auto noted = TQu::FindAttribute<KYxSketchBorders>(sketch);
    const Faces before = noted ? noted->m_faces.Get() : Faces();
    Faces faces;
    std::vector<std::pair<VYxEDGE, VYxFACE>> edges;
    if (!sketch.GetPlace())
        for (const VYxENTITY& ground : FindGround(sketch))
            for (const VYxEDGE& edge : vyx::get_all_edges(ground))
                for (const VYxFACE& beyond : vyx::get_all_faces(edge))
                    if (beyond != ground && vyx::is_PlanarFace(beyond))
                        edges.emplace_back(edge, beyond);
    for (const TQuRef<KYxGeometry2>& geometry : sketch.GetGeometries()) {
        const auto point = TQuRefCast<KYxPoint2>(geometry);
        if (!point || edges.empty())
            continue;
        std::vector<_GeomId>& own = faces[point->GetNodeId()];
        const PkGePoint2d place = point->GetPosition();
        if (const auto known = before.find(point->GetNodeId()); known != before.end()) {
            std::ranges::copy_if(known->second, std::back_inserter(own), [&](const _GeomId& face) {
                const auto line = FindLine(face, sketch);
                return !line || std::abs(place.x * line->across.x + place.y * line->across.y - line->offset) <
                                    PkGeContext::gTol.equalPoint();
            });
            continue;
        }
        const PkGePoint3d inPart = sketch.ToPart(place);
        for (const auto& [edge, beyond] : edges)
            if (vyx::is_point_on_edge(inPart, edge))
                own.push_back(TQuRefCast<KYxBody>(sketch.GetSupport().node)->GetIdAt(beyond, inPart));
    }
    if (faces == before)
        return;
    if (!noted)
        noted = KYxNewAttribute<KYxSketchBorders>(sketch, *sketch.GetSegment());
    noted->m_faces = faces;
}

void KYxSketchBorders::Hold(const KYxPlanarSketch& sketch, kyx::SketchSystem& system)
{
    const auto noted = TQu::FindAttribute<KYxSketchBorders>(sketch);
    std::map<_GeomId, std::optional<Line>> lines;
    for (const auto& [id, faces] : noted && !sketch.GetPlace() ? noted->m_faces.Get() : Faces())
        for (const _GeomId& face : faces) {
            const auto [line, isNew] = lines.try_emplace(face);
            if (isNew)
                line->second = FindLine(face, sketch);
            if (const auto point = TQuRefCast<KYxPoint2>(sketch.GetFragment()->GetNode(id)); point && line->second)
                system.KeepOnLine(system.Of(*point), line->second->across, line->second->offset);
        }
}
