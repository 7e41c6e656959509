// A sketch in space: points and curves in the coordinates of the part, which share points.
#pragma once

#include "WyKernel/Fragment.h"
#include "ky/Spline3.h"

class KYxSketch3d : public KYxFeature
{
    TQU_META(KYxSketch3d)

public:
    enum EModelState : uint32_t
    {
        OfObject = 0x1000,  // made for another object
        Edited = 0x1000000, // a passing state
    };

    KYxSketch3d();

    static TQuRef<KYxSketch3d> Create(const TQuRef<KYxPart>& part);

    std::vector<TQuRef<KYxGeometry3>> GetGeometries() const;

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

    // Moves points as near to the places as the curves through them let them.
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
    void Enter(const TQuRef<KYxGeometry3>& geometry, const wchar_t* kind);
    bool Solve(const std::vector<Move>& moves = {});

    TQuVector<TQuRef<KYxGeometry3>> m_geometries{this, "geometries"};
    TQuValue<uint32_t> m_lastNumber{this, 0, "lastNumber"}; // of geometry, in names
    bool m_isSolving = false;
};
