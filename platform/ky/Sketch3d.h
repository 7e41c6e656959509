// A sketch in space: points and curves in the coordinates of the part, with what holds between them. It is solved anew
// when a dimension has changed.
#pragma once

#include "WyKernel/Fragment.h"
#include "ky/Constraint3.h"

class KYxSketch3d : public KYxFeature
{
    TQU_META(KYxSketch3d)

public:
    using Constraint3Type = KYxConstraint3::Constraint3Type;

    enum EModelState : uint32_t
    {
        OfObject = 0x1000,  // made for another object
        Edited = 0x1000000, // a passing state
    };

    KYxSketch3d();

    static TQuRef<KYxSketch3d> Create(const TQuRef<KYxPart>& part);

    // --- What it holds
    std::vector<TQuRef<KYxGeometry3>> GetGeometries() const;
    std::vector<TQuRef<KYxConstraint3>> GetConstraints() const;
    // Those of the type or one derived from it that bind the geometry.
    std::vector<TQuRef<KYxConstraint3>> GetConstraints(const TQuMetaType* type, const KYxGeometry3& geometry) const;
    template <class Constraint> bool HasConstraint(const KYxGeometry3& geometry) const
    {
        return !GetConstraints(Constraint::_GetMeta(), geometry).empty();
    }

    TQuRef<KYxPoint3> NewPoint(const PkGePoint3d& position);
    TQuRef<KYxLine3> NewLine(const TQuRef<KYxPoint3>& start, const TQuRef<KYxPoint3>& end);
    TQuRef<KYxCircle3> NewCircle(const TQuRef<KYxPoint3>& center, const PkGeVector3d& normal, double radius);
    TQuRef<KYxCircle3> NewArc(const TQuRef<KYxPoint3>& center, const TQuRef<KYxPoint3>& start,
                              const TQuRef<KYxPoint3>& end); // the short way
    TQuRef<KYxEllipse3> NewEllipse(const TQuRef<KYxPoint3>& center, const PkGeVector3d& firstHalfAxis,
                                   const PkGeVector3d& secondHalfAxis);
    TQuRef<KYxSpline3> NewSpline(const std::vector<TQuRef<KYxPoint3>>& fitPoints); // two or more
    // At a fit point of the spline. It ends as far on the other side of the point.
    TQuRef<KYxHandle3> NewHandle(const TQuRef<KYxSpline3>& spline, const TQuRef<KYxPoint3>& fitPoint,
                                 const PkGePoint3d& start);
    TQuRef<KYxRefSpline3> NewRefSpline(const std::vector<PkGePoint3d>& places);

    // Refused, with the sketch as before once the transaction is taken back, when the sketch can't become so.
    JAxResult NewConstraint(Constraint3Type type, const std::vector<TQuRef<KYxGeometry3>>& geometries,
                            TQuRef<KYxConstraint3>* created = nullptr);
    struct Dimension
    {
        std::wstring text{}; // its expression; empty: what it measures now
        PkGePoint3d textPoint{};
        bool isReference = false;
    };
    JAxResult NewDimension(Constraint3Type type, const std::vector<TQuRef<KYxGeometry3>>& geometries,
                           const Dimension& dimension, TQuRef<KYxDimensionConstraint3>* created = nullptr);
    // With the curves that were drawn through it, and the constraints that bind it.
    JAxResult Delete(const TQuRef<KYxNode>& object);
    // Moves points as near to the places as the constraints let them.
    struct Move
    {
        TQuRef<KYxPoint3> point;
        PkGePoint3d place;
    };
    JAxResult Drag(const std::vector<Move>& moves);

    void MarkChanged(); // it is solved by the next update of its part
    JAxResult Compute() override;
    std::wstring Describe() const override; // with a line for each thing that it holds

protected:
    uint32_t GetPassingFlags() const override { return Edited; }

private:
    template <class Geometry> TQuRef<Geometry> Add(const wchar_t* kind, const std::vector<TQuRef<KYxPoint3>>& points);
    bool Solve(const std::vector<Move>& moves = {});

    TQuVector<TQuRef<KYxGeometry3>> m_geometries{this, "geometries"};
    TQuVector<TQuRef<KYxConstraint3>> m_constraints{this, "constraints"};
    TQuValue<uint32_t> m_lastNumber{this, 0, "lastNumber"}; // of geometry, in names
    bool m_isSolving = false;
};
