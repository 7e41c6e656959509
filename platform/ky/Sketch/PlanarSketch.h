// A sketch: points and curves on a plane of a part or an assembly, with what holds between them. It is solved anew when
// a dimension or the plane has changed.
#pragma once

#include "WyKernel/Fragment.h"
#include "ky/Sketch/Constraint2.h"
#include "ky/Sketch/SketchBase.h"
#include "ky/WorkFeature/Transform.h"
#include "ky/WorkFeature/WorkReference.h"

#include <optional>

class KYxComponent;

class KYxPlanarSketch : public kyx::SketchBase<KYxPlanarSketch, KYxDimensionConstraint2>
{
    TQU_META(KYxPlanarSketch)

public:
    using Constraint2Type = KYxConstraint2Type::Constraint2Type;

    enum EModelState : uint32_t
    {
        OfObject = 0x1000, // made for another object
        PutAnew = 0x8000,  // since its ground was redefined, until the next computation
        DimensionsOnlyInEdit = 0x800000,
        Edited = 0x1000000, // a passing state
    };

    KYxPlanarSketch();

    // On a work plane or a flat face, which it follows. Its origin is that of the component, brought onto the plane, or
    // that of the coordinate system to which the plane belongs.
    static JAxResult Create(const TQuRef<KYxComponent>& component, const KYxWorkReference& support,
                            TQuRef<KYxPlanarSketch>* created = nullptr);

    bool IsHealthy() const { return m_isHealthy; } // false when the model has lost what it lies on

    PkGePlane GetPlane() const;
    void SetPlane(const PkGePlane& plane);
    const KYxWorkReference& GetSupport() const { return m_support; } // that it lies on
    KYxWorkReference GetGround() const; // the same, or what stands for it in a template; empty while nothing does
    // Elsewhere on its plane, or turned there: the place is in the coordinates that the sketch has without one. The
    // part isn't updated yet.
    void PlaceAt(const PkGePoint2d& origin, double angle, const TQuRef<KYxPlanarSketch>& neighbour = {});
    TQuRef<KYxTransform> GetPlace() const { return m_place; } // empty until it was placed
    PkGeVector3d GetDirection() const { return m_normal; }    // in which geometry is projected onto the sketch
    PkGeMatrix3d GetTransform() const;                        // from its coordinates to those of the part
    PkGePoint3d ToPart(const PkGePoint2d& point) const;
    PkGePoint2d ToSketch(const PkGePoint3d& point) const; // of the point below it

    // --- What it holds
    TQuRef<KYxPoint2> NewPoint(const PkGePoint2d& position);
    TQuRef<KYxLine2> NewLine(const TQuRef<KYxPoint2>& start, const TQuRef<KYxPoint2>& end);
    TQuRef<KYxArc2> NewCircle(const TQuRef<KYxPoint2>& center, double radius);
    TQuRef<KYxArc2> NewArc(const TQuRef<KYxPoint2>& center, const TQuRef<KYxPoint2>& start,
                           const TQuRef<KYxPoint2>& end);

    bool CanDelete(const TQuRef<KYxNode>& object) const override; // also texts and pictures
    // Moves a point as near to the place as the constraints let it.
    JAxResult Drag(const TQuRef<KYxPoint2>& point, const PkGePoint2d& place);
    // Drawn by eye alone, beside no body, and nothing is made of it: its first value may still tell how large it is
    // meant to be.
    bool IsSizeOpen() const;
    // About a fixed point or its origin: all but what is fixed or projected. Dimensions keep their values for now.
    void Scale(double factor);

    // --- The user enters a sketch, draws in it and leaves it: until then nothing that he has drawn is settled
    void SetVisited(bool isVisited);
    uint32_t GetVisit() const
    {
        return m_visit;
    } // its number, which follows from the steps before it; 0: he isn't there

    bool IsLostWithout(const std::set<TQuRef<KYxFeature>>& gone) const override; // the plane on which it lies
    void ChangeReferences(const std::function<void(KYxWorkReference&)>& change) override;
    void FollowHistory() override { FollowReferences({&m_support.Get(), 1}); }
    JAxResult Compute() override;
    JAxResult CopyTo(KYxTemplateCopy& copies, TQuRef<KYxFeature>& copy) const override;
    std::wstring Describe() const override; // with a line for each thing that it holds

protected:
    JAxResult DeleteContents() override; // also the blocks that were defined in it, which no other sketch may show
    uint32_t GetPassingFlags() const override { return Edited; }

private:
    template <class Curve> TQuRef<Curve> NewCurve(const wchar_t* kind, const std::vector<TQuRef<KYxPoint2>>& points);
    std::optional<PkGePlane> FindPlane() const; // that it lies on; none when the model has lost it
    PkGePlane GoWithGround(const PkGePlane& plane);

    TQuValue<PkGePoint3d> m_origin{this, {}, "origin"};
    TQuValue<PkGeVector3d> m_normal{this, {0, 0, 1}, "normal"};
    TQuValue<PkGeVector3d> m_axis{this, {}, "axis"}; // X; null: a horizontal one
    TQuValue<KYxWorkReference> m_support{this, {}, "support"};
    // The ground on which it was put, and where that looked then.
    TQuValue<KYxWorkReference> m_ground{this, {}, "ground"};
    TQuValue<PkGeVector3d> m_firstNormal{this, {}, "firstNormal"};
    TQuValue<PkGeVector3d> m_way{this, {}, "way"}; // on its plane, that it has gone with a boss
    TQuValue<bool> m_isHealthy{this, true, "isHealthy"};
    TQuValue<TQuRef<KYxTransform>> m_place{this, {}, "place"};
    uint32_t m_visit = 0;
};
