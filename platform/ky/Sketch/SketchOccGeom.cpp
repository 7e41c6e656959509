/*
 * Places what is drawn in a sketch where it is seen in the part, through the instances on its
 * path. The path's transforms are multiplied from the outermost instance inwards and put behind
 * the transform of the outermost sketch; points and curves are then carried through that product.
 */
#include "ky/Sketch/SketchOccGeom.h"

#include "ky/Sketch/IGeometry2.h"

#include <algorithm>

TQU_META_IMPL(KYxSketchInstance2, KYxGeometry2)

KYxSketchInstance2::KYxSketchInstance2() = default;

bool KYxSketchOccPath::HasSameRootPath(const KYxSketchOccPath& root) const
{
    // The count is compared first, since std::equal reads as many elements of this path as root
    // has.
    return root.GetCount() <= GetCount() && std::equal(root.begin(), root.end(), begin());
}

void KYxSketchOccPath::MakeRelativeTo(const TQuRef<KYxSketchInstance2>& instance)
{
    const auto found = std::ranges::find(m_instances, instance);
    if (found != m_instances.end())
        m_instances.erase(m_instances.begin(), found + 1);
}

PkGeMatrix3d KYxSketchOccPath::NetTransform3d() const
{
    PkGeMatrix3d matrix;
    // For a path A, B the product is A * B, so a point goes through B first.
    for (const TQuRef<KYxSketchInstance2>& instance : m_instances)
        if (instance)
            matrix = matrix * instance->GetTransform();
    return matrix;
}

TQuRef<KYxPlanarSketch> KYxSketchOccGeom::GetPlanarSketch(bool outermost) const
{
    if (outermost && !m_path.IsEmpty())
        return m_path[0] ? m_path[0]->GetPlanarSketch() : nullptr;
    return m_geometry ? m_geometry->GetPlanarSketch() : nullptr;
}

PkGeMatrix3d KYxSketchOccGeom::GetTransform() const
{
    const TQuRef<KYxPlanarSketch> sketch = GetPlanarSketch(true);
    return sketch ? sketch->GetTransform() * m_path.NetTransform3d() : PkGeMatrix3d();
}

std::unique_ptr<PkGeEntity3d> KYxSketchOccGeom::GetGeometry3d() const
{
    if (!m_geometry)
        return nullptr;
    std::unique_ptr<PkGeEntity3d> geometry = m_geometry->GetGeometry();
    // The geometry comes placed by its own sketch, so the inverse first takes it back to that
    // sketch's coordinates. With an empty path it already lies right.
    if (geometry && !m_path.IsEmpty())
        geometry->transformBy(GetTransform() * m_geometry->GetPlanarSketch()->GetTransform().inverse());
    return geometry;
}

PkGePoint3d KYxIPoint2::GetPosition3d() const
{
    const PkGePoint2d& place = GetGeometry()->GetPosition();
    return GetOccGeom().GetTransform() * PkGePoint3d{place.x, place.y, 0};
}

std::unique_ptr<PkGeCurve3d> KYxICurve2::GetCurve3d() const
{
    std::unique_ptr<PkGeEntity3d> geometry = *this ? GetOccGeom().GetGeometry3d() : nullptr;
    return std::unique_ptr<PkGeCurve3d>(dynamic_cast<PkGeCurve3d*>(geometry.release()));
}

std::optional<PkGePoint3d> KYxICurve2::GetMidpoint() const
{
    const std::unique_ptr<PkGeCurve3d> curve = IsOpen() ? GetCurve3d() : nullptr;
    if (!curve)
        return {};
    double start = 0, end = 0;
    // Halfway in the parameter, which need not be halfway in length.
    curve->getInterval(start, end);
    return curve->evalPoint((start + end) / 2);
}
