/*
 * Takes the dash pattern from the line type in the curve's document; no line type, or an unknown
 * one, gives no dashes.
 */
#include "QvVoObjects/Sketch/SketchCurveItem.h"

#include "ZOSrv/DocUtil.h"
#include "Ze/LineTypeUtil.h"

TQU_TRANSIENT_META_IMPL(QVxSketchCurveItem, VOxDisplayListDashedLine)

std::vector<double> QVxSketchCurveItem::GetDashes() const
{
    KUxLineType type;
    if (!m_properties.lineType ||
        !ZExLineTypeUtil::GetLineType(*m_properties.lineType, type, KAxDocUtil::DocumentOf(m_curve)))
        return {};
    std::vector<double> dashes = type.LineTypePattern();
    // At a scale of 0.5 a dash of 4 becomes 2.
    for (double& dash : dashes)
        dash *= m_properties.scale.value_or(1);
    return dashes;
}
