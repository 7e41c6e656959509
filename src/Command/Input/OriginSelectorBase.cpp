/*
 * Lets the inference engine follow the input active at the time of each call: the Ctrl
 * preselection comes from that select's origin selector, or is null without an interactor, select
 * or fitting selector.
 */
#include "Command/Input/OriginSelectorBase.h"

#include "ZOUI/Interaction/Interactor.h"
#include "ZOUI/Interaction/Select.h"

const WAxOriginSnapHelper* WAxOriginInferenceEngine::SnapHelper() const
{
    return dynamic_cast<const WAxOriginSnapHelper*>(QVxOriginInferenceEngine::SnapHelper());
}

SmartPtr<ZOxSelection> WAxOriginInferenceEngine::GetCTRLPreSelection() const
{
    const auto* select = m_interactor ? dynamic_cast<const WAxSelect*>(m_interactor->ActiveInput()) : nullptr;
    const auto* selector = select ? dynamic_cast<const QVxOriginSelectorBase*>(select->SelectorState()) : nullptr;
    return selector ? selector->CTRLPreSelection() : nullptr;
}
