// Shows a curve of a sketch, in the dashes of its line type.
#pragma once

#include "KU/LineProperties.h"
#include "VOData/DisplayListDashedLine.h"
#include "WyKernel/Node.h"

class QVxSketchCurveItem : public VOxDisplayListDashedLine
{
    TQU_META(QVxSketchCurveItem)

public:
    QVxSketchCurveItem(const TQuRef<KYxNode>& curve, const QVxLinePropertiesData& properties,
                       std::vector<PkGePoint3d> points)
        : VOxDisplayListDashedLine(std::move(points), {}), m_curve(curve), m_properties(properties)
    {
    }

protected:
    std::vector<double> GetDashes() const override; // as the line type has them now

private:
    TQuRef<KYxNode> m_curve;
    QVxLinePropertiesData m_properties;
};
