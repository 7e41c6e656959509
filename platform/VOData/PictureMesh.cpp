/*
 * Splits triangles until a picture can be laid on flat pieces. Triangles on curved places go
 * through Bend, which halves sides that span too large an angle, and all end in Cut, which divides
 * them along the borders of the map and stores the corners. Points, normals and border values grow
 * together, so one index fits all three.
 */
#include "VOData/PictureMesh.h"

#include <tuple>

// The map is kept by reference and has to outlive the mesh.
VOxPictureMesh::VOxPictureMesh(const JOxTriangles& surface, const JOxTextureMap& map, bool isBent)
    : m_map(map), m_points(surface.points.begin(), surface.points.end()),
      m_normals(surface.normals.begin(), surface.normals.end())
{
    m_corners.reserve(surface.corners.size());
    m_borders.reserve(m_points.size());
    for (size_t i = 0; i < m_points.size(); ++i)
        m_borders.push_back(map.GetBorders(m_points[i], m_normals[i]));
    for (size_t i = 0; i + 2 < surface.corners.size(); i += 3)
        if (isBent && map.IsCurvedAt(m_normals[surface.corners[i]]))
            Bend(surface.corners[i], surface.corners[i + 1], surface.corners[i + 2], 0);
        else
            Cut(surface.corners[i], surface.corners[i + 1], surface.corners[i + 2], 0);
}

void VOxPictureMesh::DrawOn(JOxDrawTarget& target) const
{
    const JOxPlacedTexture placed{.map = &m_map};
    target.DrawTriangles({m_points, m_normals, m_corners, &placed});
}

// Takes indexes, as references into the lists wouldn't survive their growth.
uint32_t VOxPictureMesh::AddBetween(uint32_t from, uint32_t to, double part)
{
    m_points.push_back(m_points[from] + (m_points[to] - m_points[from]) * part);
    m_normals.push_back((m_normals[from] * (1 - part) + m_normals[to] * part).normal());
    m_borders.push_back(m_map.GetBorders(m_points.back(), m_normals.back()));
    return uint32_t(m_points.size()) - 1;
}

double VOxPictureMesh::GetBend(uint32_t from, uint32_t to) const
{
    constexpr double kNearlyFlat = 0.12; // radians
    // An angle of 0.3 gives 2.5, so that side is halved.
    return m_map.GetAngle(m_points[from], m_points[to]) / kNearlyFlat;
}

// What is decided for a side of a triangle holds for its neighbour, too: no gaps open between them.
void VOxPictureMesh::Bend(uint32_t a, uint32_t b, uint32_t c, int depth)
{
    constexpr int kDeepest = 14; // for planes through the axis
    const double ab = GetBend(a, b), bc = GetBend(b, c), ca = GetBend(c, a);
    if (depth == kDeepest || std::max({ab, bc, ca}) <= 1)
        return Cut(a, b, c, 0);
    // Brings the most bent side to ab. Turning the corners round keeps the direction in which the
    // triangle faces.
    if (bc >= ab && bc >= ca)
        std::tie(a, b, c) = std::tuple(b, c, a);
    else if (ca >= ab)
        std::tie(a, b, c) = std::tuple(c, a, b);
    const uint32_t middle = AddBetween(a, b, 0.5);
    Bend(a, middle, c, depth + 1);
    Bend(middle, b, c, depth + 1);
}

void VOxPictureMesh::Cut(uint32_t a, uint32_t b, uint32_t c, size_t border)
{
    for (; border < JOxTextureMap::kBorders; ++border)
        for (const auto& [from, to, other] : {std::tuple(a, b, c), {b, c, a}, {c, a, b}}) {
            constexpr double kOnIt = 1e-7;
            const double start = m_borders[from][border], end = m_borders[to][border];
            // Cuts only where the ends lie clearly on opposite sides; a corner on the border needs
            // none.
            if (std::min(start, end) > -kOnIt || std::max(start, end) < kOnIt)
                continue;
            const uint32_t middle = AddBetween(from, to, start / (start - end));
            // The value computed for the new point may miss zero by a little, and the pieces could
            // then be cut there again.
            m_borders[middle][border] = 0;
            // The same border again, since it may still cross another side of a piece.
            Cut(from, middle, other, border);
            Cut(middle, to, other, border);
            return;
        }
    m_corners.insert(m_corners.end(), {a, b, c});
}
