// Geometry to which an annotation can be attached: a vertex, an edge or a face, also of a component of the assembly, or
// a work feature. All points are in the coordinates of the component to which the annotation belongs.
#pragma once

#include "Vy-Qoj/Entity.h"
#include "ky/Part/PlaceOnFace.h"
#include "ky/WorkFeature/WorkReference.h"

#include <optional>

class KYxBody;

class ZExAnchorGeometry
{
public:
    // As it is now. Where it was cut since, the piece at the point counts, or else the nearest.
    explicit ZExAnchorGeometry(const KYxWorkReference& reference, const std::optional<PkGePoint3d>& point = {});

    explicit operator bool() const { return m_form != nullptr; }
    bool IsCurve() const;   // along which the annotation can slide
    bool IsSurface() const; // over which it can

    const PkGeMatrix3d* GetComponentPlace() const { return m_isElsewhere ? &m_matrix : nullptr; } // in the assembly

    // Where a point lies on the edge or face, and where that place is now. Nothing for geometry without bounds.
    std::optional<KYxPlaceOnFace::Place> GetPlace(const PkGePoint3d& point) const;
    std::optional<KYxPlaceOnFace::Place> Follow(const KYxPlaceOnFace::Place& place, KYxPlaceOnFace::Put& put) const;
    PkGePoint3d GetPoint(const KYxPlaceOnFace::Place& place) const { return m_matrix * place.GetPoint(); }

    PkGePoint3d GetClosest(const PkGePoint3d& point) const; // within its bounds
    // The point under the cursor: of a curve the nearest one, of a surface the first that the ray meets, or nothing.
    std::optional<PkGePoint3d> FindUnder(const PkGeLine3d& ray) const;

    PkGeVector3d GetDirection(const PkGePoint3d& point) const; // of an edge there; null: it is none
    // Of an edge, that of the flat face beside it in whose plane the text lies best, or else of its circle; null: there
    // is none.
    PkGeVector3d GetNormal(const PkGePoint3d& point, const PkGePoint3d& text) const;
    std::optional<PkGePoint3d> GetCenter() const; // of a circle

private:
    std::optional<KYxPlaceOnFace> GetFrame() const;

    std::unique_ptr<PkGeEntity3d> m_form;
    TQuRef<KYxBody> m_body; // of which it is a piece, by that name
    _GeomId m_name;
    VYxENTITY m_entity;         // empty when it isn't a piece of a body
    PkGeMatrix3d m_matrix;      // from the coordinates of that body
    bool m_isElsewhere = false; // in a component of the assembly
};
