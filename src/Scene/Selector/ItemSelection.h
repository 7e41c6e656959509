// What is picked item by item, like the parts of a triad: a selection is one item of the node's display list.
#pragma once

#include "KU/SelectionFilter.h"
#include "VOData/DisplayListItem.h"
#include "VOData/DisplayListSelector.h"

class QVxItemSelection : public VOxSelection
{
public:
    using VOxSelection::IsEqual;
    bool IsEqual(const SmartPtr<VOxSelection>& other) const override;
    void Draw(VOxGraphicsContext* context, bool isPreview) override;
    BBox BoundingBox() const override;

protected:
    QVxItemSelection(const VOxScenePath& path, const PkGePoint3d& point, const TQuRef<VOxDisplayListItem>& item)
        : VOxSelection(path, point), m_item(item)
    {
    }

    uint32_t GetItemId() const; // 0 once the item is gone
    std::wstring GetNameInModel() const override { return std::to_wstring(GetItemId()); }

private:
    TQuRef<VOxDisplayListItem> m_item;
};

// Looks at nothing of the node unless the filter admits such selections.
template <class Selection> class QVxItemSelector : public VOxDisplayListSelector
{
public:
    bool OnSelectFilterTest(ZOxSelectionFilter* filter, VOxScenePath&) override
    {
        return filter->PreQualify(typeid(Selection));
    }

    using VOxDisplayListSelector::OnSelection;
    bool OnSelection(SmartPtr<VOxSelection>* selection, VOxDisplayListItem* item, VOxScenePath& path,
                     ZOxSelectionFilter* filter, PkGePoint3d& point) override
    {
        const auto part = MakeCounted<Selection>(path, point, TQuRef<VOxDisplayListItem>(item));
        *selection = filter->Qualify(part) ? part : nullptr;
        return *selection != nullptr;
    }
};
