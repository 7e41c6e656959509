// Shows a curve of a sketch, in the dashes of its line type.
#pragma once

#include "KU/LineProperties.h"
#include "VOData/DisplayListItems.h"
#include "WyKernel/Node.h"

class QVxSketchCurveItem : public VOxDisplayListPolyLine
{
    TQU_META(QVxSketchCurveItem)

public:
    QVxSketchCurveItem(const TQuRef<KYxNode>& curve, const QVxLinePropertiesData& properties,
                       std::vector<PkGePoint3d> points)
        : VOxDisplayListPolyLine(std::move(points)), m_curve(curve), m_properties(properties)
    {
    }

protected:
    void OnDraw(VOxGraphicsContext* graphics, VOxPrimAttrCtx* attributes) override;

private:
    std::vector<double> GetDashes() const; // centimetres; empty: a continuous line
    bool ShowsDashes(const std::vector<double>& dashes, const JOxDrawTarget& target) const;

    TQuRef<KYxNode> m_curve;
    QVxLinePropertiesData m_properties;
};
