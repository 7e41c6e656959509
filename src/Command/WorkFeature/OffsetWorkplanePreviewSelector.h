// Makes the preview of a plane pickable, so that the user can take hold of it.
#pragma once

#include "VOData/DisplayList.h"
#include "VOData/DisplayListSelector.h"

// One pick of the preview plane. Besides the path and point of the base class it holds the display
// list that was hit, and it ranks as a face.
class OffsetWorkplanePreviewSelection : public VOxSelection
{
public:
    OffsetWorkplanePreviewSelection(const VOxScenePath& path, const PkGePoint3d& point,
                                    const TQuRef<VOxDisplayList>& preview)
        : VOxSelection(path, point), m_preview(preview)
    {
    }

    // The same number stands in kRecord, so the two have to change together.
    static int32_t SelectionTypeID() { return 335; }

    std::wstring GetTypeName() const override;
    int32_t GetSelectionType() const override { return SelectionTypeID(); }
    bool IsKindOf(int32_t type) const override { return type == SelectionTypeID() || VOxSelection::IsKindOf(type); }
    using VOxSelection::IsEqual;
    // Declaring this overload hides those of the base class, which is why the using declaration
    // stands above it.
    bool IsEqual(const SmartPtr<VOxSelection>& other) const override;
    int Classify() const override { return Face; }
    void Draw(VOxGraphicsContext* context, bool isPreview) override;
    BBox BoundingBox() const override;

private:
    TQuRef<VOxDisplayList> m_preview;
};

// Decides what a hit on the preview becomes. It has no state of its own: what it needs comes with
// the item and the path.
class OffsetWorkplanePreviewSelector : public VOxDisplayListSelector
{
public:
    bool OnSelectFilterTest(ZOxSelectionFilter* filter, VOxScenePath& path) override;
    using VOxDisplayListSelector::OnSelection;
    bool OnSelection(SmartPtr<VOxSelection>* selection, VOxDisplayListItem* item, VOxScenePath& path,
                     ZOxSelectionFilter* filter, PkGePoint3d& point) override;
};
