// Views of a sketch's geometry that answer alike for what lies in the sketch and in a block's instance. A view of
// another kind of geometry is empty.
#pragma once

#include "ky/Sketch/SketchOccGeom.h"

template <class Geometry> class KYxIGeometryOf
{
public:
    KYxIGeometryOf() = default;
    explicit KYxIGeometryOf(const KYxSketchOccGeom& occurrence)
        : m_occurrence(occurrence), m_geometry(TQuRefCast<Geometry>(occurrence.GetGeometry()))
    {
    }
    explicit KYxIGeometryOf(const TQuRef<KYxGeometry2>& geometry) : KYxIGeometryOf(KYxSketchOccGeom(geometry)) {}

    explicit operator bool() const { return bool(m_geometry); }
    const TQuRef<Geometry>& GetGeometry() const { return m_geometry; }
    const KYxSketchOccGeom& GetOccGeom() const { return m_occurrence; }

    bool IsGeomFlagOn(uint32_t anyOf) const { return m_geometry && m_geometry->IsGeomFlagOn(anyOf); }

    // What stands for it in the sketch of the part: itself, or what the instance has there. Empty when nothing does.
    TQuRef<KYxGeometry2> FindGeomOrInstGeom() const
    {
        const KYxSketchOccPath& path = m_occurrence.GetSketchOccPath();
        if (path.IsEmpty() || !m_geometry)
            return m_geometry;
        return path[0] ? path[0]->FindInstanceGeom(m_occurrence) : nullptr;
    }

private:
    KYxSketchOccGeom m_occurrence;
    TQuRef<Geometry> m_geometry;
};

using KYxIGeometry2 = KYxIGeometryOf<KYxGeometry2>;

class KYxIPoint2 : public KYxIGeometryOf<KYxPoint2>
{
public:
    using KYxIGeometryOf::KYxIGeometryOf;

    PkGePoint3d GetPosition3d() const; // in the part
    std::vector<TQuRef<KYxCurve2>> GetCurveUses() const
    {
        return *this ? GetGeometry()->GetCurveUses() : std::vector<TQuRef<KYxCurve2>>();
    }
};

class KYxICurve2 : public KYxIGeometryOf<KYxCurve2>
{
public:
    using KYxIGeometryOf::KYxIGeometryOf;

    bool IsOpen() const { return *this && GetGeometry()->IsOpen(); }
    std::unique_ptr<PkGeCurve3d> GetCurve3d() const; // in the part
    std::optional<PkGePoint3d> GetMidpoint() const;  // in the part; none for a closed curve
};

class KYxILine2 : public KYxIGeometryOf<KYxLine2>
{
public:
    using KYxIGeometryOf::KYxIGeometryOf;

    // --- For other modules
    PkGePoint2d GetStart() const { return GetGeometry()->GetStartPoint()->GetPosition(); }
    PkGePoint2d GetEnd() const { return GetGeometry()->GetEndPoint()->GetPosition(); }
};
