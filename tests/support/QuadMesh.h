// Meshes of quads in rows and columns, for tests of freeform bodies.
#pragma once

#include "Vy-Qoj/TSpline.h"

// Face (row, column) has the number row * columns + column, and its first corner the same number on a tube, else
// row * (columns + 1) + column. A tube goes round: its last column hangs on the first.
struct QuadMesh
{
    std::vector<PkGePoint3d> points;
    std::vector<KOxBODY::Quad> faces;

    void Add(uint32_t rows, uint32_t columns, bool isTube = false)
    {
        const auto first = uint32_t(points.size());
        const uint32_t width = isTube ? columns : columns + 1;
        for (uint32_t row = 0; row <= rows; ++row)
            for (uint32_t column = 0; column < width; ++column)
                points.push_back({double(first + column), double(row), 0});
        for (uint32_t row = 0; row < rows; ++row)
            for (uint32_t column = 0; column < columns; ++column) {
                const uint32_t left = first + row * width + column, right = first + row * width + (column + 1) % width;
                faces.push_back({left, right, right + width, left + width});
            }
    }
    KOxBODY Make() const { return {points, faces}; }
};

// The edge between two vertices.
inline KOxEDGE EdgeBetween(const KOxBODY& body, uint32_t a, uint32_t b)
{
    const auto& edges = body.GetMesh()->edges;
    const std::array<uint32_t, 2> ends{std::min(a, b), std::max(a, b)};
    return {body, uint32_t(std::ranges::find(edges, ends) - edges.begin())};
}
