// Gives faces of the kernel their triangles. Only the sources of this folder include this file.
#pragma once

#include <BRepMesh_Context.hxx>

// The kernel's own way takes half a second for a plane with some hundred holes. It also gives up on faces where the
// lines that stand for edges cross, and covers some round ones wrongly. Here each line of a face's border belongs to
// one triangle, whatever happens, so that solids are closed.
class VYxMeshContext : public BRepMesh_Context
{
public:
    VYxMeshContext();

    bool BuildModel() override;
    bool HealModel() override;
};
