// A sketch in space: points and curves in the coordinates of the part, which share points.
#pragma once

#include "WyKernel/Fragment.h"
#include "ky/Sketch/SketchBase.h"
#include "ky/Sketch3d/Constraint3.h"

class KYxSketch3d : public kyx::SketchBase<KYxSketch3d, KYxDimensionConstraint3>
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
    // Through places, two or more, that it keeps.
    TQuRef<KYxRefSpline3> NewRefSpline(const std::vector<PkGePoint3d>& course);
    // Rounds the corner where two lines meet. They stay as they are, but end there for those who look at them. Without
    // a text the radius is that of the document's settings.
    JAxResult NewBend(const TQuRef<KYxLine3>& line, const TQuRef<KYxLine3>& other, const Dimension& radius,
                      TQuRef<KYxBendConstraint>* created = nullptr);

    // Moves points as near to the places as the curves through them let them.
    struct Move
    {
        TQuRef<KYxPoint3> point;
        PkGePoint3d place;
    };
    JAxResult Drag(const std::vector<Move>& moves);

    JAxResult Compute() override;
    std::wstring Describe() const override; // with a line for each thing that it holds

protected:
    uint32_t GetPassingFlags() const override { return Edited; }

private:
    template <class Curve> TQuRef<Curve> Add(const wchar_t* kind, const std::vector<TQuRef<KYxPoint3>>& points);
};
