// A part of the triad of a coordinate system that is under the cursor, and the filter that admits such parts.
#pragma once

#include "Command/UCS/UCSTriadNode.h"
#include "Scene/Selector/FilterItem.h"
#include "VOData/DisplayListSelector.h"

class CGUCSTriadSelection : public VOxSelection
{
    DECLARE_SELECTION(VOxSelection)

public:
    CGUCSTriadSelection(const VOxScenePath& path, const PkGePoint3d& point, const TQuRef<VOxDisplayListItem>& item)
        : VOxSelection(path, point), m_item(item)
    {
    }

    CGUCSTriadNode::EHotZone HotZone() const; // None once the triad is gone

    using VOxSelection::IsEqual;
    bool IsEqual(const SmartPtr<VOxSelection>& other) const override;
    void Draw(VOxGraphicsContext* context, bool isPreview) override;
    BBox BoundingBox() const override;

protected:
    std::wstring GetNameInModel() const override { return std::to_wstring(HotZone()); }

private:
    TQuRef<VOxDisplayListItem> m_item;
};

class CGUCSTriadSelector : public VOxDisplayListSelector
{
public:
    bool OnSelectFilterTest(ZOxSelectionFilter* filter, VOxScenePath& path) override;
    using VOxDisplayListSelector::OnSelection;
    bool OnSelection(SmartPtr<VOxSelection>* selection, VOxDisplayListItem* item, VOxScenePath& path,
                     ZOxSelectionFilter* filter, PkGePoint3d& point) override;
};

class CGUCSTriadFilter : public QVxFilterItemFor<CGUCSTriadSelection>
{
public:
    enum ESubType : uint32_t
    {
        Origin = 1,
        Axes = 2,
        Rotations = 4,
        Planes = 8,
        DirectionPoints = 16,
        AnyPart = 31,
    };

    explicit CGUCSTriadFilter(uint32_t subtypes = AnyPart);

protected:
    bool Admits(const CGUCSTriadSelection& part) override;
};
