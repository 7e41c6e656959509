// A dimension of something that is being placed, as it is picked.
#pragma once

#include "VOData/DisplayList.h"
#include "VOData/FilterItem.h"
#include "VOData/Selection.h"

class QVxFeaturePlacementPreviewSelection : public VOxSelection
{
    DECLARE_SELECTION(VOxSelection)

public:
    QVxFeaturePlacementPreviewSelection(const VOxScenePath& path, const PkGePoint3d& point,
                                        const TQuRef<VOxDisplayList>& list)
        : VOxSelection(path, point), m_list(list)
    {
    }

    const TQuRef<VOxDisplayList>& GetDisplayList() const { return m_list; }

    using VOxSelection::IsEqual;
    bool IsEqual(const SmartPtr<VOxSelection>& other) const override; // dimensions of the same parameter
    bool AllowSorterToDistinguishEqualSelections() const override { return true; }
    void Draw(VOxGraphicsContext* context, bool isPreview) override;
    BBox BoundingBox() const override;

private:
    TQuRef<VOxDisplayList> m_list;
};

class QVxFeaturePlacementPreviewSelectFilterItem : public VOxTypeFilterItem
{
public:
    QVxFeaturePlacementPreviewSelectFilterItem() : VOxTypeFilterItem(0, true) {}

    using VOxTypeFilterItem::Qualify;
    bool Qualify(const SmartPtr<VOxSelection>& selection) override;
};

// Whether a step only takes other dimensions than linear ones just now. It holds for the whole process.
class QVxLinearDimensionPreviewSelectHelper
{
public:
    static void SetNeedFilterOutLinearDimension(bool isNeeded);
    static bool IsNeedFilterOutLinearDimension();
};
