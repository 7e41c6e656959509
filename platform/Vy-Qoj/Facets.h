// Triangles in space: how near they come to others, however many they are. Only the sources of this folder include this
// file.
#pragma once

#include "Vy-Qoj/MeshBody.h"
#include "Vy-Qoj/Shape.h"

#include <TopoDS_Shape.hxx>
#include <gp_XYZ.hxx>

struct VYxFacet
{
    std::array<gp_XYZ, 3> corners; // of a line or a point the same ones again
    TopoDS_Shape surface;          // for which it stands; null when it is all there is
    double reach = 0;              // so far that may lie from it
};

class VYxFacets
{
public:
    VYxFacets() = default;
    VYxFacets(const VYxMeshBody& mesh, const PkGeMatrix3d& place);
    explicit VYxFacets(const std::vector<TopoDS_Shape>& pieces); // solids, faces, edges and vertices
    // The same ones again, but much finer ones for what they stand for.
    static VYxFacets Refine(const std::vector<const VYxFacet*>& facets);

    void Add(const VYxFacets& other) { m_all.insert(m_all.end(), other.m_all.begin(), other.m_all.end()); }

    const std::vector<VYxFacet>& GetAll() const { return m_all; }
    BBox GetBox() const;
    std::vector<gp_Pnt> FindShells() const;   // a point of all that hangs together, but not of too many
    bool Encloses(const gp_Pnt& point) const; // as far as they are closed

private:
    std::vector<VYxFacet> m_all;
};

struct VYxNearFacets
{
    std::optional<VYxShape::Distance> nearest; // of those that are all there is
    // Of the others, those that may come nearer: the next ones first.
    std::vector<std::pair<const VYxFacet*, const VYxFacet*>> doubtful;
};

VYxNearFacets VYxFindNear(const VYxFacets& mine, const VYxFacets& theirs);
