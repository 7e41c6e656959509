// A sketch: points and curves on a plane of a part, with what holds between them. It is solved anew when a dimension or
// the plane has changed.
#pragma once

#include "WyKernel/Fragment.h"
#include "ky/Constraint2.h"
#include "ky/Feature.h"
#include "ky/WorkReference.h"

#include <optional>

class KYxPlanarSketch : public KYxFeature
{
    TQU_META(KYxPlanarSketch)

public:
    using Constraint2Type = KYxConstraint2Type::Constraint2Type;

    enum EModelState : uint32_t
    {
        OfObject = 0x1000, // made for another object
        DimensionsOnlyInEdit = 0x800000,
        Edited = 0x1000000, // a passing state
    };

    KYxPlanarSketch();

    // On a work plane or a flat face, which it follows. Its origin is that of the part, brought onto the plane.
    static JAxResult Create(const TQuRef<KYxPart>& part, const KYxWorkReference& support,
                            TQuRef<KYxPlanarSketch>* created = nullptr);

    PkGePlane GetPlane() const { return {m_origin, m_normal}; }
    void SetPlane(const PkGePlane& plane);
    PkGeVector3d GetDirection() const { return m_normal; } // in which geometry is projected onto the sketch
    PkGeMatrix3d GetTransform() const;                     // from its coordinates to those of the part
    PkGePoint3d ToPart(const PkGePoint2d& point) const;
    PkGePoint2d ToSketch(const PkGePoint3d& point) const; // of the point below it

    // --- What it holds
    std::vector<TQuRef<KYxGeometry2>> GetGeometries() const;
    std::vector<TQuRef<KYxConstraint2>> GetConstraints() const;
    // Those of the type or one derived from it that bind the geometry.
    std::vector<TQuRef<KYxConstraint2>> GetConstraints(const TQuMetaType* type, const KYxGeometry2& geometry) const;

    TQuRef<KYxPoint2> NewPoint(const PkGePoint2d& position);
    TQuRef<KYxLine2> NewLine(const TQuRef<KYxPoint2>& start, const TQuRef<KYxPoint2>& end);
    TQuRef<KYxArc2> NewCircle(const TQuRef<KYxPoint2>& center, double radius);
    TQuRef<KYxArc2> NewArc(const TQuRef<KYxPoint2>& center, const TQuRef<KYxPoint2>& start,
                           const TQuRef<KYxPoint2>& end);

    std::wstring NewName(const std::wstring& kind); // with the next number behind it
    // Geometry of other kinds; the caller defines it. Its name begins with the kind.
    template <class Geometry> TQuRef<Geometry> NewGeometry(const std::wstring& kind)
    {
        const TQuRef<Geometry> geometry = GetFragment()->New<Geometry>();
        Enter(geometry, kind);
        return geometry;
    }
    // A constraint of a class of its own, which says itself what it means to the solver.
    template <class Constraint>
    TQuRef<Constraint> NewConstraintOf(Constraint2Type type, const std::vector<TQuRef<KYxGeometry2>>& geometries)
    {
        const TQuRef<Constraint> constraint = GetFragment()->New<Constraint>();
        Enter(constraint, type, geometries);
        return constraint;
    }

    // Refused, with the sketch as before once the transaction is taken back, when the sketch can't become so.
    JAxResult NewConstraint(Constraint2Type type, const std::vector<TQuRef<KYxGeometry2>>& geometries,
                            TQuRef<KYxConstraint2>* created = nullptr);
    struct Dimension
    {
        std::wstring text{}; // its expression; empty: what it measures now
        PkGePoint2d textPoint{};
        bool isReference = false;
    };
    JAxResult NewDimension(Constraint2Type type, const std::vector<TQuRef<KYxGeometry2>>& geometries,
                           const Dimension& dimension, TQuRef<KYxDimensionConstraint2>* created = nullptr);
    // What is drawn in it, its constraints, texts and pictures. Not what it can't be without.
    virtual bool CanDelete(const TQuRef<KYxNode>& object) const;
    // With the curves that were drawn through them, the constraints that bind them, and the points that served nothing
    // else.
    JAxResult Delete(const std::vector<TQuRef<KYxNode>>& objects);
    JAxResult Delete(const TQuRef<KYxNode>& object) { return Delete(std::vector{object}); }
    // Moves a point as near to the place as the constraints let it.
    JAxResult Drag(const TQuRef<KYxPoint2>& point, const PkGePoint2d& place);

    void MarkChanged(); // it is solved by the next update of its part
    JAxResult Compute() override;
    std::wstring Describe() const override; // with a line for each thing that it holds

protected:
    uint32_t GetPassingFlags() const override { return Edited; }

private:
    void Enter(const TQuRef<KYxGeometry2>& geometry, const std::wstring& kind);
    void Enter(const TQuRef<KYxConstraint2>& constraint, Constraint2Type type,
               const std::vector<TQuRef<KYxGeometry2>>& geometries);
    void Remove(const TQuRef<KYxNode>& object);
    template <class Curve> TQuRef<Curve> NewCurve(const wchar_t* kind, const std::vector<TQuRef<KYxPoint2>>& points);
    std::optional<PkGePlane> FindPlane() const; // that it lies on; none when the model has lost it
    bool Solve(const KYxPoint2* dragged = nullptr, const PkGePoint2d& place = {});

    TQuValue<PkGePoint3d> m_origin{this, {}, "origin"};
    TQuValue<PkGeVector3d> m_normal{this, {0, 0, 1}, "normal"};
    TQuValue<KYxWorkReference> m_support{this, {}, "support"};
    TQuVector<TQuRef<KYxGeometry2>> m_geometries{this, "geometries"};
    TQuVector<TQuRef<KYxConstraint2>> m_constraints{this, "constraints"};
    TQuValue<uint32_t> m_lastNumber{this, 0, "lastNumber"}; // of geometry, in names
    bool m_isSolving = false;
};
