// The page of a document, or of one component, which is measured solid by solid.
#pragma once

#include "Command/MassProperties/MassPropPage.h"

// A mass property page that sends one request for each selected solid and sums the results, while
// selection, totals and controls stay in the base.
class QVxComponentMassPropPage : public QVxMassPropPage
{
public:
    QVxComponentMassPropPage(ZOxSceneDoc* document, const PkGeMatrix3d& transform, bool isMaterialEditable,
                             ZOxExtendPropSheet* sheet, bool areOverridesAllowed);

    // Has to be set before the dialog is initialised, because the base reads GetCompDef there to
    // pick document, material and solids.
    void SetCompDef(const TQuRef<KYxComponentInstance>& component) { m_component = component; }
    TQuRef<KYxComponentInstance> GetCompDef() const override { return m_component; }

    JAxResult GetMassProps(const VYxMassPropRequestor& requestor, bool accumulates) override;
    bool IsMassPropAvailable(const VYxMassPropRequestor& requestor) const override;
    CString GetClipboardHeader() const override;
    void CommitToMaterial() override;
    uint8_t GetMassVolumeOverrides() const override;
    // Lets the base list the part's solids for selection; the list is still disabled if there are
    // fewer than two.
    bool MeasuresSolids() const override { return true; }

private:
    using QVxMassPropPage::GetMassProps;

    TQuRef<KYxComponentInstance> m_component; // empty: the document itself
};
