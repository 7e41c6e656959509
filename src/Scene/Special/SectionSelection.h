// One section of a stored analysis, picked in the view. While it is highlighted, a tip tells its area.
#pragma once

#include "QvSrv/Analysis/CrossSectionNode.h"
#include "Scene/Selector/SelectSorter.h"
#include "VOData/DisplayListSelector.h"
#include "VOData/FilterItem.h"
#include "VOData/Selection.h"

class QVxATToolTip;

class QVxATCrossSectionSelection : public VOxSelection
{
    DECLARE_SELECTION(VOxSelection)

public:
    QVxATCrossSectionSelection(const VOxScenePath& path, const PkGePoint3d& point,
                               const TQuRef<QVxATCrossSectionDisplayList>& section);
    ~QVxATCrossSectionSelection() override;

    using VOxSelection::IsEqual;
    bool IsEqual(const SmartPtr<VOxSelection>& other) const override;
    bool IsThere() const override { return m_section && VOxSelection::IsThere(); }
    void Draw(VOxGraphicsContext* context, bool isPreview) override;
    BBox BoundingBox() const override;

    // --- For other modules
    const TQuRef<QVxATCrossSectionDisplayList>& GetSection() const { return m_section; }

protected:
    std::wstring GetNameInModel() const override;

private:
    void ShowToolTip();

    std::unique_ptr<QVxATToolTip> m_toolTip; // from the first drawing on
    TQuRef<QVxATCrossSectionDisplayList> m_section;
};

class QVxATCrossSectionSelectFilterItem : public VOxTypeFilterItem
{
public:
    QVxATCrossSectionSelectFilterItem() : VOxTypeFilterItem(typeid(QVxATCrossSectionSelection), 0u, true) {}

    bool GetString(int, CString&) override { return false; }
    bool GetString(CString& text) override;
    size_t GetCount() override { return 0; }
    using VOxTypeFilterItem::Qualify;
    bool Qualify(const SmartPtr<VOxSelection>& selection) override;
};

class QVxATCrossSectionSelector : public VOxDisplayListSelector
{
public:
    explicit QVxATCrossSectionSelector(ZOxSelectionFilter& filter); // which admits sections from now on

    using VOxDisplayListSelector::OnSelection;
    bool OnSelection(SmartPtr<VOxSelection>* selection, VOxDisplayListItem* item, VOxScenePath& path,
                     ZOxSelectionFilter* filter, PkGePoint3d& point) override;
};

// Sections come before all that they are seen through.
class QVxATCrossSelectSorter : public QVxSelectSorter
{
public:
    bool Compare(const SmartPtr<ZOxSelection>& first, const SmartPtr<ZOxSelection>& second) const override;
};
