// What the user tries on the page of mass properties, and what becomes of it.
#include "Command/MassProperties/MassPropPage.h"

void QVxMassPropPage::MassChanged() {}

void QVxMassPropPage::VolumeChanged() {}

void QVxMassPropPage::MaterialChanged() {}

void QVxMassPropPage::SetTrialMass() {}

void QVxMassPropPage::SetTrialVolume() {}

void QVxMassPropPage::SetTrialMaterial(int) {}

void QVxMassPropPage::ClearTrials()
{
    m_trialMassMode = m_trialVolumeMode = VYxMassPropRequestor::AsStored;
    m_trialMass = m_trialVolume = 0;
}

LRESULT QVxMassPropPage::OnQuerySiblings(WPARAM, LPARAM)
{
    return 0;
}

YAZxPassiveOccPath QVxMassPropPage::GetOverridePath() const
{
    return {};
}

void QVxMassPropPage::CommitToOverrideMassVolume() {}

void QVxMassPropPage::RevertMassVolume(bool, bool) {}

BOOL QVxMassPropPage::OnApply()
{
    return ZOxExtendPropPage::OnApply();
}

void QVxMassPropPage::OnCancel()
{
    ZOxExtendPropPage::OnCancel();
}
