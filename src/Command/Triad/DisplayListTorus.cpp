/*
 * Draws an arc as a tube of triangles and lets it be picked. Drawing samples the arc into
 * stations, puts a ring of corners around each, joins neighbouring rings and closes the ends if
 * asked. The thickness is worked out anew at each drawing from the view's scale, while picking and
 * the bounding box use the bare arc.
 */
#include "Command/Triad/DisplayListTorus.h"

#include "VOData/DLSelectionContext.h"
#include "VOData/GraphicsContext.h"

#include <cmath>
#include <numbers>

TQU_TRANSIENT_META_IMPL(QVxDisplayListTorus, VOxDisplayListItem)

namespace {
constexpr double kDefaultPixels = 3;
constexpr double kLeastPixels = 0.0001;
constexpr uint32_t kSides = 9;
} // namespace

QVxDisplayListTorus::QVxDisplayListTorus(const PkGeCircArc3d& arc, double pixels, bool hasCaps)
    : m_arc(arc), m_pixels(pixels < kLeastPixels ? kDefaultPixels : pixels), m_hasCaps(hasCaps)
{
}

BBox QVxDisplayListTorus::BoundingBox(VOxDLContext*)
{
    // A cube around the full circle, which holds the arc whatever its plane and however short it
    // is.
    const PkGeVector3d reach(m_arc.radius(), m_arc.radius(), m_arc.radius());
    return {m_arc.center() - reach, m_arc.center() + reach};
}

bool QVxDisplayListTorus::OnQualify(VOxDLSelectionContext* context, PkGePoint3d& hit)
{
    const VOxPickLine& line = context->GetPickLine();
    if (std::abs(m_arc.endAng() - m_arc.startAng()) < 1e-8)
        return false;
    PkGePoint3d onLine;
    // Takes the point of the arc nearest to the pick line and compares its distance from the line
    // with the tolerance at that point.
    hit = m_arc.closestPointTo(PkGeLine3d(line.GetStart(), line.GetDirection()), onLine);
    return hit.distanceTo(onLine) <= context->GetTolerance(hit);
}

void QVxDisplayListTorus::OnDraw(VOxGraphicsContext* graphics, VOxPrimAttrCtx*)
{
    JOxDrawTarget* target = graphics->GetDrawTarget();
    // The pixels count as the tube's radius, turned into model units. Zoomed far out, the limit of
    // 0.9 keeps the tube from growing over the arc's centre.
    const double radius = std::min(0.9 * m_arc.radius(), target->DeviceToModel(m_pixels, 0));
    const PkGeVector3d normal = m_arc.normal();
    const std::vector<PkGePoint3d> stations = m_arc.getSamplePoints(m_arc.radius() / 500);
    if (stations.size() < 2)
        return;

    std::vector<PkGePoint3d> points;
    std::vector<PkGeVector3d> normals;
    std::vector<uint32_t> corners;
    for (const PkGePoint3d& station : stations) {
        const PkGeVector3d outwards = (station - m_arc.center()).normal();
        // A ring stands across the arc, spanned by the outward direction and the arc's normal,
        // with a corner every 40 degrees.
        for (uint32_t side = 0; side < kSides; ++side) {
            const double angle = side * 2 * std::numbers::pi / kSides;
            normals.push_back(outwards * std::cos(angle) + normal * std::sin(angle));
            points.push_back(station + normals.back() * radius);
        }
    }
    const auto quad = [&](uint32_t a, uint32_t b, uint32_t c, uint32_t d) {
        corners.insert(corners.end(), {a, b, c, a, c, d});
    };
    const auto count = static_cast<uint32_t>(stations.size());
    for (uint32_t station = 0; station + 1 < count; ++station)
        for (uint32_t side = 0; side < kSides; ++side) {
            // The modulo closes the ring. At station 1, side 8 joins corners 17 and 26 to 18 and
            // 9.
            const uint32_t next = (side + 1) % kSides, here = station * kSides, there = here + kSides;
            quad(here + side, there + side, there + next, here + next);
        }
    if (m_hasCaps)
        for (uint32_t side = 1; side + 1 < kSides; ++side) {
            // Each cap is a fan from the first corner of its ring. The last one runs the other way
            // round, so that both face outwards.
            const uint32_t last = (count - 1) * kSides;
            corners.insert(corners.end(), {0, side, side + 1, last, last + side + 1, last + side});
        }
    target->DrawTriangles({points, normals, corners});
}
