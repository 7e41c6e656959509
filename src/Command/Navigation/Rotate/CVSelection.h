// What can be picked of the glass cube, and how a step asks for it.
#pragma once

#include "Command/Navigation/Rotate/CommonViewPreviewNode.h"
#include "Scene/Selector/FilterItem.h"
#include "VOData/DisplayListSelector.h"

class QVxCVSelection : public VOxDLSelection
{
    DECLARE_SELECTION(VOxDLSelection)

public:
    QVxCVSelection(const SmartPtr<VOxDLModelProxy>& proxy, const VOxScenePath& path, const PkGePoint3d& point);

    uint32_t GetItemId() const;
    PkGeVector3d GetDirection() const;
    double GetRotationAngle() const;

    using VOxDLSelection::IsEqual;
    bool IsEqual(const SmartPtr<VOxSelection>& other) const override;
    JAxGUID SpecialDisplayFilter() const override { return m_displayFilter; }
    SmartPtr<VOxDLModelProxy> GetModelProxy() const override { return m_proxy; }

private:
    const QVxCVProxy* GetCVProxy() const { return dynamic_cast<const QVxCVProxy*>(m_proxy.get()); }

    JAxGUID m_displayFilter; // of the view in which it was made
    SmartPtr<VOxDLModelProxy> m_proxy;
};

class QVxCVFilter : public QVxFilterItemFor<QVxCVSelection>
{
public:
    explicit QVxCVFilter(uint32_t mask);

protected:
    bool Admits(const QVxCVSelection&) override { return !CanSelectAll(); } // without a bit it admits nothing
};

class QVxCVSelector : public VOxDisplayListSelector
{
public:
    bool OnSelectFilterTest(ZOxSelectionFilter* filter, VOxScenePath& path) override;
    using VOxDisplayListSelector::OnSelection;
    bool OnSelection(SmartPtr<VOxSelection>* selection, VOxDisplayListItem* item, VOxScenePath& path,
                     ZOxSelectionFilter* filter, PkGePoint3d& point) override;
};
