// The triangles of a surface, divided so that a picture lies on them as on the surface itself.
#pragma once

#include "Jo/DrawTarget.h"
#include "Jo/Texture.h"

#include <array>

class VOxPictureMesh
{
public:
    // Bent: the surface doesn't follow the shape from which the picture comes, so what is curved there is straight
    // here.
    VOxPictureMesh(const JOxTriangles& surface, const JOxTextureMap& map, bool isBent);

    void DrawOn(JOxDrawTarget& target) const;

private:
    using Borders = std::array<double, JOxTextureMap::kBorders>;

    void Bend(uint32_t a, uint32_t b, uint32_t c, int depth);
    void Cut(uint32_t a, uint32_t b, uint32_t c, size_t border);
    uint32_t AddBetween(uint32_t from, uint32_t to, double part);
    double GetBend(uint32_t from, uint32_t to) const; // more than 1: too much for one piece

    const JOxTextureMap& m_map;
    std::vector<PkGePoint3d> m_points;
    std::vector<PkGeVector3d> m_normals;
    std::vector<uint32_t> m_corners;
    std::vector<Borders> m_borders; // of the points
};
