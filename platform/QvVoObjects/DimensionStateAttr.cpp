/*
 * Keeps the drawable state of a dimension in step with the info given last.
 */
#include "QvVoObjects/DimensionStateAttr.h"

TQU_TRANSIENT_META_IMPL(QVxDimensionStateAttr, KYxAttribute)
TQU_TRANSIENT_META_IMPL(QVxFeatureDimensionStateAttr, QVxDimensionStateAttr)

void QVxDimensionStateAttr::Update(const KYxFeatureDimInfo& info)
{
    m_info = info;
    // Later updates change this same object, so references to it still hold.
    if (!m_state)
        m_state = ZExDimState::Create(info);
    m_state->SetFrame(info.frame);
    m_state->SetAnchorPoints(info.anchors);
    m_state->SetTextPoint(info.textPoint);
}
