// How the axes of a sketch and its origin are picked while a preview shows them.
#pragma once

#include "Scene/Selector/FilterItem.h"
#include "VOData/DisplayList.h"
#include "VOData/DisplayListSelector.h"

// A picked part of the preview, held as the display list that shows it together with the part's
// number. The list may vanish while the selection lives on, so whatever uses it has to test it
// first, while GetPart keeps its answer.
class QVxSketchCSPreviewSelection : public VOxSelection
{
    DECLARE_SELECTION(VOxSelection)

public:
    // These numbers are not those of QVxSketchCSPreviewNode::EPart, where the X axis is 1 and the
    // origin 3. Translate between them by name, as the selector does, and never by a cast.
    enum EPart : uint32_t
    {
        Origin = 1,
        AxisX = 2,
        AxisY = 3,
    };

    QVxSketchCSPreviewSelection(const VOxScenePath& path, const PkGePoint3d& point, const TQuRef<VOxDisplayList>& list,
                                EPart part)
        : VOxSelection(path, point), m_list(list), m_part(part)
    {
    }

    EPart GetPart() const { return m_part; }
    const TQuRef<VOxDisplayList>& GetDisplayList() const
    {
        return m_list;
    } // that shows the part; empty once it is gone

    using VOxSelection::IsEqual;
    bool IsEqual(const SmartPtr<VOxSelection>& other) const override;
    void Draw(VOxGraphicsContext* context, bool isPreview) override;
    BBox BoundingBox() const override;

private:
    TQuRef<VOxDisplayList> m_list;
    EPart m_part;
};

class QVxSketchCSPreviewSelector : public VOxDisplayListSelector
{
public:
    bool OnSelectFilterTest(ZOxSelectionFilter* filter, VOxScenePath& path) override;
    using VOxDisplayListSelector::OnSelection;
    bool OnSelection(SmartPtr<VOxSelection>* selection, VOxDisplayListItem* item, VOxScenePath& path,
                     ZOxSelectionFilter* filter, PkGePoint3d& point) override;
};

class QVxSketchCSPreviewSelectFilterItem : public QVxFilterItemFor<QVxSketchCSPreviewSelection>
{
public:
    QVxSketchCSPreviewSelectFilterItem();

protected:
    // Axes and origin are admitted alike; a filter for one of them would have to look at GetPart()
    // here.
    bool Admits(const QVxSketchCSPreviewSelection&) override { return true; }
};
