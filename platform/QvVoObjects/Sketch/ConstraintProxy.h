// Lead from the glyphs that a sketch shows beside its geometry to the constraints that they stand for.
#pragma once

#include "VOData/DLSelection.h"
#include "ky/Sketch/PlanarSketch.h"

class KYxConstraint3;
class KYxGeometry3;
class KYxSketch3d;

// Plane and space sketches differ only in the classes of their objects.
template <class Sketch, class Geometry, class Constraint> struct QVxGeoConstraintGlyph
{
    static constexpr uint32_t kNoType = 0xFFFFFFFF;
    static constexpr uint32_t kProjected = 0xFFFFFFFE; // no constraint: the geometry follows other geometry

    TQuRef<Sketch> sketch{};
    TQuRef<Geometry> geometry{};     // that it is shown beside; empty where the curves of the constraint meet
    TQuRef<Constraint> constraint{}; // empty for the two types without one
    uint32_t type = kNoType;         // of the constraint; glyphs that belong to the bar have none
    uint32_t number = 0;             // of the bar: its own glyphs have this one and the next as items
};

class QVxGeoConstraintModelProxy : public VOxDLModelProxy
{
    TQU_META(QVxGeoConstraintModelProxy)

public:
    using Glyph = QVxGeoConstraintGlyph<KYxPlanarSketch, KYxGeometry2, KYxConstraint2>;

    explicit QVxGeoConstraintModelProxy(const Glyph& glyph) : m_glyph(glyph) {}

    const Glyph& GetGlyph() const { return m_glyph; }
    const TQuRef<KYxPlanarSketch>& GetSketch() const { return m_glyph.sketch; }
    const TQuRef<KYxGeometry2>& GetGeometry() const { return m_glyph.geometry; }
    const TQuRef<KYxConstraint2>& GetConstraint() const { return m_glyph.constraint; }
    uint32_t GetConstraintType() const { return m_glyph.type; }
    uint32_t GetGlyphNumber() const { return m_glyph.number; }

private:
    Glyph m_glyph;
};

class QVxGeoConstraint3ModelProxy : public VOxDLModelProxy
{
    TQU_META(QVxGeoConstraint3ModelProxy)

public:
    using Glyph = QVxGeoConstraintGlyph<KYxSketch3d, KYxGeometry3, KYxConstraint3>;

    explicit QVxGeoConstraint3ModelProxy(const Glyph& glyph) : m_glyph(glyph) {}

    const Glyph& GetGlyph() const { return m_glyph; }
    const TQuRef<KYxSketch3d>& GetSketch() const { return m_glyph.sketch; }
    const TQuRef<KYxGeometry3>& GetGeometry() const { return m_glyph.geometry; }
    const TQuRef<KYxConstraint3>& GetConstraint() const { return m_glyph.constraint; }
    uint32_t GetConstraintType() const { return m_glyph.type; }
    uint32_t GetGlyphNumber() const { return m_glyph.number; }

private:
    Glyph m_glyph;
};

// On what is drawn around the glyphs and can't be picked itself.
class QVxGeoConstraintBoxModelProxy : public VOxModelProxy
{
    TQU_META(QVxGeoConstraintBoxModelProxy)
};

class QVxGeoConstraint3BoxModelProxy : public VOxModelProxy
{
    TQU_META(QVxGeoConstraint3BoxModelProxy)
};
