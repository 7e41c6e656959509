/*
 * Gathers the given geometries of a space sketch when it is built, then draws them again in a
 * target sketch; the target and the shift are set first, and constraints are bound last, once
 * there are copies to bind.
 */
#include "ky/Sketch3d/Sketch3dCopy.h"

namespace kyx {

Sketch3dCopy::Sketch3dCopy(const TQuRef<KYxSketch3d>& source, const std::vector<TQuRef<KYxGeometry3>>& geometries)
    : SketchCopyBase(source)
{
    for (const TQuRef<KYxGeometry3>& geometry : geometries)
        Visit(geometry);
}

JAxResult Sketch3dCopy::Draw(KYxSketch3d& target, const PkGeVector3d& way)
{
    m_copies.target = &target;
    m_copies.way = way;
    DrawGeometries();
    ParameterCopies parameters(target.GetFragment());
    return BindCopies(parameters);
}

} // namespace kyx
