// Selections of the glyphs that sketches show of their constraints. A glyph stands for its constraint, or for the bar
// that it belongs to: deleting it deletes the one or closes the other.
#pragma once

#include "QvVoObjects/Sketch/ConstraintProxy.h"
#include "VOData/DisplayList.h"
#include "tqu/Owned.h"

class QVxGeoConstraintSelection : public VOxDLSelection
{
    DECLARE_SELECTION(VOxDLSelection)

public:
    QVxGeoConstraintSelection(const SmartPtr<VOxDLModelProxy>& proxy, const VOxScenePath& path,
                              const PkGePoint3d& point);

    SmartPtr<VOxDLModelProxy> GetModelProxy() const override { return m_proxy; }
    bool IsConstraint() const { return m_isConstraint; } // otherwise it stands for the whole bar

    bool IsThere() const override;
    const JAxHierPath* GetHierPath(const std::type_info& type, bool allowDerived = true) override;
    using VOxDLSelection::IsEqual;
    bool IsEqual(const SmartPtr<VOxSelection>& other) const override;
    bool CanDelete() const override;
    JAxResult Delete(SmartPtr<ZOxChangeRequest>& request) override; // leaves it as it is when there is none
    void OnDraw(VOxGraphicsContext* context, bool isPreview) override;

    bool ExcludeManipulatorFromIsEqual() const override { return true; }

protected:
    std::wstring GetNameInModel() const override;
    KUxPathedObject OnTarget() const override; // the constraint; nothing for a glyph of the bar

private:
    SmartPtr<VOxDLModelProxy> m_proxy;
    TQuOwned<VOxDisplayList> m_shown; // the geometry that the constraint binds, as it was drawn last
    bool m_isConstraint;              // not the bar
};
