// Geometry of plane sketches where it is seen: a block's geometry is seen once in each of the block's instances.
#pragma once

#include "ky/Sketch/PlanarSketch.h"

class KYxSketchOccGeom;

// What shows another sketch in the one that holds it. Blocks are inserted this way.
class KYxSketchInstance2 : public KYxGeometry2
{
    TQU_META(KYxSketchInstance2)

public:
    virtual TQuRef<KYxPlanarSketch> GetDefinition() const = 0; // the sketch that it shows
    virtual PkGeMatrix3d GetTransform() const = 0; // from the definition's coordinates to those of the sketch around it
    // What stands in the sketch around it for a geometry of the definition; empty when nothing does.
    virtual TQuRef<KYxGeometry2> FindInstanceGeom(const KYxSketchOccGeom& /*geometry*/) const { return {}; }

protected:
    KYxSketchInstance2();
};

// The instances that lead from a sketch of the part down to a geometry, the outermost first.
class KYxSketchOccPath
{
public:
    bool IsEmpty() const { return m_instances.empty(); }
    size_t GetCount() const { return m_instances.size(); }
    const TQuRef<KYxSketchInstance2>& operator[](size_t index) const { return m_instances[index]; }
    auto begin() const { return m_instances.begin(); }
    auto end() const { return m_instances.end(); }

    void Append(const TQuRef<KYxSketchInstance2>& instance) { m_instances.push_back(instance); }
    bool HasSameRootPath(const KYxSketchOccPath& root) const;        // whether it begins with the other path
    void MakeRelativeTo(const TQuRef<KYxSketchInstance2>& instance); // keeps what follows the instance, if it has it

    PkGeMatrix3d NetTransform3d() const; // from the innermost sketch's coordinates to those of the outermost

    bool operator==(const KYxSketchOccPath&) const = default;

private:
    std::vector<TQuRef<KYxSketchInstance2>> m_instances;
};

class KYxSketchOccGeom
{
public:
    KYxSketchOccGeom() = default;
    explicit KYxSketchOccGeom(const TQuRef<KYxGeometry2>& geometry, const KYxSketchOccPath& path = {})
        : m_geometry(geometry), m_path(path)
    {
    }

    bool IsNotNull() const { return bool(m_geometry); }
    const TQuRef<KYxGeometry2>& GetGeometry() const { return m_geometry; }
    const KYxSketchOccPath& GetSketchOccPath() const { return m_path; }
    // The sketch that lies in the part, or the one that holds the geometry.
    TQuRef<KYxPlanarSketch> GetPlanarSketch(bool outermost) const;

    PkGeMatrix3d GetTransform() const;                   // from the coordinates of its sketch to those of the part
    std::unique_ptr<PkGeEntity3d> GetGeometry3d() const; // in the part; null when the geometry is gone

    bool operator==(const KYxSketchOccGeom&) const = default;

private:
    TQuRef<KYxGeometry2> m_geometry;
    KYxSketchOccPath m_path;
};
