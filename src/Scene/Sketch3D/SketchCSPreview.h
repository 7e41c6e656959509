// Shows how the axes of a sketch would lie, in front of the model and always of the same size on the screen. The user
// can pick an axis, or the origin where that is shown.
#pragma once

#include "JOData/Color.h"
#include "VOData/DisplayListNode.h"
#include "VOData/DisplayListSelector.h"
#include "VOData/FilterItem.h"
#include "VOData/Selection.h"

class QVxSketchCSPreviewNode : public VOxDisplayListNode
{
    TQU_META(QVxSketchCSPreviewNode)

public:
    enum EPart : uint32_t // the lists in its display list
    {
        NoPart = 0,
        AxisX = 1,
        AxisY = 2,
        Origin = 3,
    };

    // The matrix leads from the coordinates of the sketch to those of the parent. With the origin of the sketch as a
    // ball, or with the axes alone, starting elsewhere in its plane.
    explicit QVxSketchCSPreviewNode(const PkGeMatrix3d& sketch);
    QVxSketchCSPreviewNode(const PkGeMatrix3d& sketch, const PkGePoint3d& origin);

    const PkGePoint3d& GetOrigin() const { return m_origin; } // in the coordinates of the sketch

    void UpdateCSDisplayList(const PkGeMatrix3d& sketch) { SetMatrix(sketch); }

    BBox BoundingBoxViewDependent(VOxSceneContext* context) override;

private:
    TQuRef<VOxDisplayList> AddPart(EPart part, const JOxColor& color);
    void AddAxis(EPart part, const PkGeVector3d& direction, double start, const JOxColor& color);

    const PkGePoint3d m_origin;
};

class QVxSketchCSPreviewSelection : public VOxSelection
{
    DECLARE_SELECTION(VOxSelection)

public:
    QVxSketchCSPreviewSelection(const VOxScenePath& path, const PkGePoint3d& point, const TQuRef<VOxDisplayList>& list)
        : VOxSelection(path, point), m_list(list)
    {
    }

    QVxSketchCSPreviewNode::EPart GetPart() const;

    using VOxSelection::IsEqual;
    bool IsEqual(const SmartPtr<VOxSelection>& other) const override;
    void Draw(VOxGraphicsContext* context, bool isPreview) override;
    BBox BoundingBox() const override;

    // --- For other modules
    const TQuRef<VOxDisplayList>& GetDisplayList() const { return m_list; } // of the part; empty once it is gone

private:
    TQuRef<VOxDisplayList> m_list;
};

class QVxSketchCSPreviewSelector : public VOxDisplayListSelector
{
public:
    bool OnSelectFilterTest(ZOxSelectionFilter* filter, VOxScenePath& path) override;
    using VOxDisplayListSelector::OnSelection;
    bool OnSelection(SmartPtr<VOxSelection>* selection, VOxDisplayListItem* item, VOxScenePath& path,
                     ZOxSelectionFilter* filter, PkGePoint3d& point) override;
};

class QVxSketchCSPreviewSelectFilterItem : public VOxTypeFilterItem
{
public:
    QVxSketchCSPreviewSelectFilterItem() : VOxTypeFilterItem(typeid(QVxSketchCSPreviewSelection), 0, true) {}

    using VOxTypeFilterItem::Qualify;
    bool Qualify(const SmartPtr<VOxSelection>& selection) override
    {
        return IsActive() && selection && selection->IsA<QVxSketchCSPreviewSelection>();
    }
};
