#include "ky/Sketch/SketchGround.h"

#include "Vy-Qoj/Geometry.h"
#include "Vy-Qoj/Pieces.h"
#include "Vy-Qoj/Topology.h"
#include "ky/Part/BodyResult.h"
#include "ky/Part/Part.h"
#include "ky/Sketch/PlanarSketch.h"
#include "ky/Sketch/SketchShape.h"
#include "ky/Template/TemplateCopy.h"
#include "tqu/ValueImpl.h"

#include <algorithm>

TQU_HELPER_META_IMPL(KYxSketchBorders, KYxAttribute)

namespace {
// Empty when it lies on none of its own part.
std::vector<VYxENTITY> FindFacesBelow(const KYxPlanarSketch& sketch)
{
    const KYxWorkReference& support = sketch.GetSupport();
    const auto body = TQuRefCast<KYxBody>(support.node);
    const bool isOfPart = body && body->GetFragment() == sketch.GetFragment();
    return isOfPart ? vyx::find_pieces(body->GetGeometryBefore(sketch), support.entity) : std::vector<VYxENTITY>();
}

// Where a face beside its ground meets the plane of the sketch. None when it is gone, or doesn't.
std::optional<kyx::SketchLine> FindLine(const _GeomId& name, const KYxPlanarSketch& sketch)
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
    return kyx::SketchLine{across / slope, (vyx::plane_point(face) - origin).dotProduct(normal) / slope};
}
} // namespace

std::vector<PkGePoint3d> kyx::FindCornersBelow(const KYxPlanarSketch& sketch)
{
    std::vector<PkGePoint3d> corners;
    for (const VYxENTITY& face : FindFacesBelow(sketch))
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
    std::vector<std::pair<VYxEDGE, VYxFACE>> edges;
    if (const TQuRef<KYxTransform> place = sketch.GetPlace(); !place || place->GetNeighbour())
        for (const VYxENTITY& ground : FindFacesBelow(sketch))
            for (const VYxEDGE& edge : vyx::get_all_edges(ground))
                for (const VYxFACE& beyond : vyx::get_all_faces(edge))
                    if (beyond != ground && vyx::is_PlanarFace(beyond))
                        edges.emplace_back(edge, beyond);
    const Faces before = Of(sketch);
    Faces faces;
    for (const TQuRef<KYxGeometry2>& geometry : sketch.GetGeometries()) {
        const auto point = TQuRefCast<KYxPoint2>(geometry);
        if (!point || edges.empty())
            continue;
        std::vector<_GeomId>& own = faces[point->GetNodeId()];
        const std::array place{point->GetPosition().x, point->GetPosition().y};
        const PkGePoint3d inPart = sketch.ToPart(point->GetPosition());
        if (const auto known = before.find(point->GetNodeId()); known != before.end())
            std::ranges::copy_if(known->second, std::back_inserter(own), [&](const _GeomId& face) {
                const auto line = FindLine(face, sketch);
                return !line || std::abs(line->MeasureTo(place.data())) < PkGeContext::gTol.equalPoint();
            });
        else
            for (const auto& [edge, beyond] : edges)
                if (vyx::is_point_on_edge(inPart, edge))
                    own.push_back(TQuRefCast<KYxBody>(sketch.GetSupport().node)->GetIdAt(beyond, inPart));
    }
    Set(sketch, faces);
}

void KYxSketchBorders::Hold(const KYxPlanarSketch& sketch, kyx::SketchSystem& system)
{
    std::map<_GeomId, std::optional<kyx::SketchLine>> lines;
    for (const auto& [id, faces] : Of(sketch))
        for (const _GeomId& face : faces) {
            const auto [line, isNew] = lines.try_emplace(face);
            if (isNew)
                line->second = FindLine(face, sketch);
            if (const auto point = TQuRefCast<KYxPoint2>(sketch.GetFragment()->GetNode(id)); point && line->second)
                system.KeepOnLine(system.Of(*point), *line->second);
        }
}

void KYxSketchBorders::Copy(const KYxPlanarSketch& original, KYxPlanarSketch& copy, const KYxTemplateCopy& copies)
{
    Faces faces;
    for (const auto& [id, own] : Of(original))
        if (const TQuRef<KYxNode> point = copies.CopyOf(original.GetFragment()->GetNode(id)))
            for (const _GeomId& face : own)
                if (const _GeomId copied = copies.FindCopied(face); !copied.IsEmpty())
                    faces[point->GetNodeId()].push_back(copied);
    Set(copy, faces);
}

KYxSketchBorders::Faces KYxSketchBorders::Of(const KYxPlanarSketch& sketch)
{
    const auto noted = TQu::FindAttribute<KYxSketchBorders>(sketch);
    return noted ? noted->m_faces.Get() : Faces();
}

void KYxSketchBorders::Set(KYxPlanarSketch& sketch, const Faces& faces)
{
    auto noted = TQu::FindAttribute<KYxSketchBorders>(sketch);
    if (faces.empty()) {
        TQuRefDeleteTarget(noted);
        return;
    }
    if (!noted)
        noted = KYxNewAttribute<KYxSketchBorders>(sketch, *sketch.GetSegment());
    noted->m_faces = faces;
}
