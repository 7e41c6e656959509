/*
 * Cuts what is drawn down to the parts that a section leaves, before it goes on to the base class.
 * Remaining works out these parts from the slicing attributes on a path, and SetParts has to hand
 * them over before the drawing. The parts are bounded by planes in scene coordinates: for
 * triangles and lines they are brought into model coordinates, while single points are taken to
 * the scene instead. Triangles and lines are really clipped, markers and texts stay or go as a
 * whole. Without parts everything passes unchanged.
 */
#include "VOData/SlicingDrawTarget.h"

#include "Jo/Texture.h"
#include "Jo/Util.h"
#include "VOData/SlicingAttr.h"

namespace {

using Plane = VOxFrustumContext::Plane;

struct Corner
{
    PkGePoint3d point;
    PkGeVector3d normal;
    float place; // in a scale of colours
};

double Height(const Plane& plane, const PkGePoint3d& point)
{
    return plane.normal.dotProduct(point.asVector()) - plane.offset;
}

// Goes round the polygon and keeps the corners on the plane or before it, with a new one where a
// side crosses. The order of the corners is kept; a triangle may grow to four corners or vanish.
void Clip(std::vector<Corner>& polygon, const Plane& plane)
{
    std::vector<Corner> kept;
    for (size_t i = 0; i < polygon.size(); ++i) {
        const Corner &a = polygon[i], &b = polygon[(i + 1) % polygon.size()];
        const double heightA = Height(plane, a.point), heightB = Height(plane, b.point);
        if (heightA >= 0)
            kept.push_back(a);
        if ((heightA >= 0) != (heightB >= 0)) {
            // Heights of 3 and -1 give t = 0.75, three quarters of the way from a to b. One height
            // is negative and the other isn't, so the divisor can't be zero.
            const double t = heightA / (heightA - heightB);
            kept.push_back({a.point + (b.point - a.point) * t, a.normal + (b.normal - a.normal) * t,
                            std::lerp(a.place, b.place, float(t))});
        }
    }
    polygon = std::move(kept);
}

} // namespace

VOxSlicingDrawTarget::Parts VOxSlicingDrawTarget::Remaining(const VOxScenePath& path)
{
    SmartPtr<VOxSceneSlicingAttr> slicing;
    for (const TQuRef<VOxSceneNode>& node : path) {
        if (!node || node->IsSlicingIgnored())
            return {};
        const SmartPtr<VOxAttributeStack> attributes = node->GetAttributeStack();
        const auto found = attributes ? attributes->Find<VOxSceneSlicingAttr>() : nullptr;
        // The walk starts at the root, so among equal priorities the deeper attribute wins. A
        // single one decides: sections along the path don't add up.
        if (found && (!slicing || found->GetPriority() >= slicing->GetPriority()))
            slicing = found;
    }
    if (!slicing || slicing->GetSlicingMode() == VOxSceneSlicingAttr::Whole)
        return {};

    // For the root the path stays empty and its planes are taken as scene coordinates; so are
    // those of a reference node that isn't on the path. The check with Contains lets the loop end.
    VOxScenePath toRefNode;
    if (slicing->GetRefNode() != path.Root() && path.Contains(slicing->GetRefNode()))
        for (size_t i = 0; toRefNode.Top() != slicing->GetRefNode(); ++i)
            toRefNode.Push(path[i]);
    const PkGeMatrix3d toScene = toRefNode.NetXform();
    const auto planeAt = [&](int index, double side) {
        const PkGePlane plane = JOxUtil::TransformPlane(slicing->GetPlane(index), toScene);
        const PkGeVector3d normal = plane.normal() * side;
        return Plane{normal, normal.dotProduct(plane.pointOnPlane().asVector())};
    };
    switch (slicing->GetSlicingMode()) {
    case VOxSceneSlicingAttr::BeforeBoth:
        return {VOxFrustumContext({planeAt(0, 1), planeAt(1, 1)})};
    case VOxSceneSlicingAttr::BeforeEither:
        // Split into what is before the first plane, and what is behind the first but before the
        // second. Otherwise things before both would be drawn twice.
        return {VOxFrustumContext({planeAt(0, 1)}), VOxFrustumContext({planeAt(0, -1), planeAt(1, 1)})};
    default:
        return {VOxFrustumContext({planeAt(0, 1)})};
    }
}

void VOxSlicingDrawTarget::DrawTriangles(const JOxTriangles& triangles)
{
    if (m_parts.empty()) {
        JOxDrawTargetSurrogate::DrawTriangles(triangles);
        return;
    }
    std::vector<PkGePoint3d> points;
    std::vector<PkGeVector3d> normals;
    std::vector<uint32_t> corners;
    std::vector<float> places;
    const bool hasPlaces = triangles.texture && !triangles.texture->places.empty();
    std::vector<Corner> polygon;
    for (const VOxFrustumContext& inScene : m_parts) {
        const VOxFrustumContext part = inScene.Inside(GetModelingMatrix());
        for (size_t first = 0; first + 2 < triangles.corners.size(); first += 3) {
            polygon.clear();
            for (size_t i = first; i < first + 3; ++i) {
                const uint32_t corner = triangles.corners[i];
                polygon.push_back({triangles.points[corner],
                                   triangles.normals.empty() ? PkGeVector3d() : triangles.normals[corner],
                                   hasPlaces ? triangles.texture->places[corner] : 0});
            }
            for (const Plane& plane : part.GetPlanes())
                Clip(polygon, plane);
            const auto start = static_cast<uint32_t>(points.size());
            for (const Corner& corner : polygon) {
                points.push_back(corner.point);
                if (!triangles.normals.empty())
                    normals.push_back(corner.normal);
                if (hasPlaces)
                    places.push_back(corner.place);
            }
            // Clipping a triangle leaves a convex polygon, so a fan from its first corner fills
            // it: four corners from start 4 give 4, 5, 6 and 4, 6, 7. Fewer than three corners add
            // nothing.
            for (uint32_t i = 2; i < polygon.size(); ++i)
                corners.insert(corners.end(), {start, start + i - 1, start + i});
        }
    }
    if (corners.empty())
        return;
    JOxPlacedTexture texture = triangles.texture ? *triangles.texture : JOxPlacedTexture();
    texture.places = places;
    JOxDrawTargetSurrogate::DrawTriangles({points, normals, corners, triangles.texture ? &texture : nullptr});
}

void VOxSlicingDrawTarget::DrawPolyline(std::span<const PkGePoint3d> points)
{
    if (m_parts.empty()) {
        JOxDrawTargetSurrogate::DrawPolyline(points);
        return;
    }
    std::vector<PkGePoint3d> chain;
    const auto drawChain = [&] {
        if (!chain.empty())
            JOxDrawTargetSurrogate::DrawPolyline(chain);
        chain.clear();
    };
    for (const VOxFrustumContext& inScene : m_parts) {
        const VOxFrustumContext part = inScene.Inside(GetModelingMatrix());
        for (size_t i = 0; i + 1 < points.size(); ++i) {
            PkGePoint3d start = points[i], end = points[i + 1];
            if (!part.Clip(start, end))
                continue;
            // A piece that starts where the last one ended extends the chain; after a gap the
            // chain is drawn and a new one begins. A line that leaves the part and comes back thus
            // gives two polylines.
            if (chain.empty() || chain.back() != start) {
                drawChain();
                chain.push_back(start);
            }
            chain.push_back(end);
        }
        // Ends the chain here, so that it doesn't run on into the next part.
        drawChain();
    }
}

void VOxSlicingDrawTarget::DrawMarker(const PkGePoint3d& point, double pixels)
{
    if (Remains(point))
        JOxDrawTargetSurrogate::DrawMarker(point, pixels);
}

void VOxSlicingDrawTarget::DrawText(const PkGePoint3d& anchor, double pixelsRight, double pixelsUp,
                                    std::wstring_view text, const JOxTextStyle& style)
{
    if (Remains(anchor))
        JOxDrawTargetSurrogate::DrawText(anchor, pixelsRight, pixelsUp, text, style);
}

bool VOxSlicingDrawTarget::Remains(const PkGePoint3d& point) const
{
    const PkGePoint3d inScene = GetModelingMatrix() * point;
    return m_parts.empty() || std::any_of(m_parts.begin(), m_parts.end(),
                                          [&](const VOxFrustumContext& part) { return part.Contains(inScene); });
}
