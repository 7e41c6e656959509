// Selections of what round geometry has besides itself: the centre and the radius of curves, the axis and the centre of
// faces. They are made from a pick of the geometry, and lie where that was picked.
#pragma once

#include "QvSrv/Selection/Part/EdgeSelection.h"
#include "QvSrv/Selection/Part/FaceSelection.h"
#include "QvSrv/Selection/Sketch/Sketch3dSelection.h"
#include "QvSrv/Selection/Sketch/SketchGeomSelections.h"
#include "QvSrv/Underlay/PelmEntitySelection.h"

class QVxRound
{
public:
    // Null for a curve that isn't round.
    static std::unique_ptr<PkGePosition3d> MakeCenter(const PkGeEntity3d* curve);
    // From the centre to the point of the curve next to the picked one; all across when the curve is closed.
    static std::unique_ptr<PkGeLineSeg3d> MakeRadius(const PkGeEntity3d* curve, const PkGePoint3d& picked);

    static void Draw(VOxGraphicsContext& context, const PkGeMatrix3d& toScene, const PkGeEntity3d* form);
    // As long as what is in the box, with a quarter of that length beyond each end.
    static PkGeLineSeg3d FitAxis(const PkGeLine3d& axis, const BBox& box);
    static void DrawAxis(VOxGraphicsContext& context, QVxEntityDrawing& drawing, const PkGeLine3d& axis,
                         const BBox& box);
};

// Takes the arguments of a selection of the curve.
template <class CurveSelection> class QVxCenterSelection : public CurveSelection
{
    DECLARE_SELECTION(QIxPartSelectionBase) // no curve

public:
    using CurveSelection::CurveSelection;

    bool CanDelete() const override { return false; }
    void Draw(VOxGraphicsContext* context, bool isPreview) override
    {
        CurveSelection::Draw(context, isPreview);
        QVxRound::Draw(*context, this->GetGeometryXform(), AllocPkGeRep().get());
    }
    std::unique_ptr<PkGeEntity3d> AllocPkGeRep() const override
    {
        return QVxRound::MakeCenter(CurveSelection::AllocPkGeRep().get());
    }
    void SetTypes() override { CurveSelection::SetTypes(this->MeasuredPoint, this->CenterPoint, this->PointGeom); }
};

template <class CurveSelection> class QVxRadiusSelection : public CurveSelection
{
    DECLARE_SELECTION(QIxPartSelectionBase)

public:
    using CurveSelection::CurveSelection;

    bool CanDelete() const override { return false; }
    void Draw(VOxGraphicsContext* context, bool isPreview) override
    {
        CurveSelection::Draw(context, isPreview);
        QVxRound::Draw(*context, this->GetGeometryXform(), AllocPkGeRep().get());
    }
    std::unique_ptr<PkGeEntity3d> AllocPkGeRep() const override
    {
        const PkGeMatrix3d toForm = this->GetGeometryXform().inverse() * this->NetXform();
        return QVxRound::MakeRadius(CurveSelection::AllocPkGeRep().get(), toForm * this->ClosestPoint());
    }
    void SetTypes() override
    {
        const std::unique_ptr<PkGeEntity3d> form = CurveSelection::AllocPkGeRep();
        const auto* curve = dynamic_cast<const PkGeCurve3d*>(form.get());
        CurveSelection::SetTypes(this->MeasuredCurve,
                                 curve && curve->isClosed() ? this->DiameterLine : this->RadiusLine, this->LineGeom);
    }
};

using QIxEdgeCenterPointSelection = QVxCenterSelection<QIxEdgeSelection>;
using QIxEdgeArcRadiusSelection = QVxRadiusSelection<QIxEdgeSelection>;
using WUxArcRadiusSelection = QVxRadiusSelection<WUxCurveSelection>;
using J4xArcRadiusSelection = QVxRadiusSelection<J4xCurveSelection>;
using QVxPelmArcRadiusSelection = QVxRadiusSelection<QVxPelmCurveSelection>;
using QVxPelmEllipArcCenterPointSelection = QVxCenterSelection<QVxPelmCurveSelection>;

template <> const VOxSelectionRecord QIxEdgeCenterPointSelection::kRecord;
template <> const VOxSelectionRecord QIxEdgeArcRadiusSelection::kRecord;
template <> const VOxSelectionRecord WUxArcRadiusSelection::kRecord;
template <> const VOxSelectionRecord J4xArcRadiusSelection::kRecord;
template <> const VOxSelectionRecord QVxPelmArcRadiusSelection::kRecord;
template <> const VOxSelectionRecord QVxPelmEllipArcCenterPointSelection::kRecord;

// About which a face turns.
class QIxAxisSelection : public QIxFaceSelection
{
    DECLARE_SELECTION(QIxFaceSelectionBase)

public:
    using QIxFaceSelection::QIxFaceSelection;

    void Draw(VOxGraphicsContext* context, bool isPreview) override;
    std::unique_ptr<PkGeEntity3d> AllocPkGeRep() const override; // without ends
};

// Of a ball or a ring.
class QIxCenterPointSelection : public QIxFaceSelection
{
    DECLARE_SELECTION(QIxFaceSelectionBase)

public:
    using QIxFaceSelection::QIxFaceSelection;

    void Draw(VOxGraphicsContext* context, bool isPreview) override;
    std::unique_ptr<PkGeEntity3d> AllocPkGeRep() const override;
    void SetTypes() override { QIxFaceSelection::SetTypes(MeasuredPoint, CenterPoint, PointGeom); }
};
