// A list of a component's coordinate systems, with none at the top.
#pragma once

#include "ZOUI/Controls/ComboBox.h"
#include "ky/WorkFeature/UCS.h"

class QVxUCSCombo : public ZOxComboBox
{
    DECLARE_DYNCREATE(QVxUCSCombo)

public:
    void SetFragment(const TQuRef<KYxFragment>& fragment) { m_fragment = fragment; }
    bool UpdateUCSList(); // adds them to the list. False: there are none to be had
    bool UpdateUCSList(const TQuRef<KYxFragment>& fragment);
    TQuRef<KYxUCS> GetActualUCS() const; // the chosen one; empty for none
    uint64_t GetNumberOfUCS() const;

    // --- For other modules
    void ResetSelection() { SetCurSel(0); }

private:
    TQuRef<KYxFragment> m_fragment;
};
