// Geometry to which an annotation can be attached: a vertex, an edge or a face, also of a component of the assembly, or
// a work feature. All points are in the coordinates of the component to which the annotation belongs.
#pragma once

#include "Vy-Qoj/Entity.h"
#include "ky/WorkFeature/WorkReference.h"

#include <optional>

class ZExAnchorGeometry
{
public:
    explicit ZExAnchorGeometry(const KYxWorkReference& reference); // as it is now

    explicit operator bool() const { return m_form != nullptr; }
    bool IsCurve() const;   // along which the annotation can slide
    bool IsSurface() const; // over which it can

    const PkGeMatrix3d* GetComponentPlace() const { return m_isElsewhere ? &m_matrix : nullptr; } // in the assembly

    // Its relative place in the box of the edge or face as that was made, and the point there. What is attached keeps
    // that place when the model changes, and stays where it is when something is cut off or joined. Nothing for
    // geometry without bounds.
    std::optional<PkGePoint3d> GetRelative(const PkGePoint3d& point) const;
    PkGePoint3d GetPoint(const PkGePoint3d& relative) const;

    // Of the pieces into which it was cut the one at the point, by its name; the point comes onto that.
    _GeomId FindPiece(PkGePoint3d& point) const;

    PkGePoint3d GetClosest(const PkGePoint3d& point) const;
    // The point under the cursor: of a curve the nearest one, of a surface the first that the ray meets, or nothing.
    std::optional<PkGePoint3d> FindUnder(const PkGeLine3d& ray) const;

    PkGeVector3d GetDirection(const PkGePoint3d& point) const; // of an edge there; null: it is none
    // Of an edge, that of the flat face beside it in whose plane the text lies best, or else of its circle; null: there
    // is none.
    PkGeVector3d GetNormal(const PkGePoint3d& point, const PkGePoint3d& text) const;
    std::optional<PkGePoint3d> GetCenter() const; // of a circle

private:
    std::unique_ptr<PkGeEntity3d> m_form;
    VYxENTITY m_entity;         // empty when it isn't a piece of a body
    VYxENTITY m_made;           // the same before it was cut
    PkGeMatrix3d m_matrix;      // from the coordinates of that body
    bool m_isElsewhere = false; // in a component of the assembly
};
