// The handle that a plane spline shows at one of its points before the user bends it there: it can be picked, but not
// dragged.
#pragma once

#include "Scene/Selector/FilterItem.h"
#include "VO/Manipulator.h"
#include "VOData/DisplayListNode.h"
#include "VOData/DisplayListSelector.h"
#include "ky/Sketch/Spline2.h"

// Shows the line of the handle and then its two ends.
class WUxInactiveSplineHandle : public VOxDisplayListNode
{
    TQU_META(WUxInactiveSplineHandle)

public:
    WUxInactiveSplineHandle(const TQuRef<KYxSpline2>& spline, const TQuRef<KYxPoint2>& point)
        : m_spline(spline), m_point(point)
    {
    }

    const TQuRef<KYxSpline2>& GetSpline() const { return m_spline; }
    const TQuRef<KYxPoint2>& GetPoint() const { return m_point; }

private:
    TQuRef<KYxSpline2> m_spline;
    TQuRef<KYxPoint2> m_point;
};

class WUxInactiveSplineHandleSelection : public VOxSelection
{
    DECLARE_SELECTION(VOxSelection)

public:
    WUxInactiveSplineHandleSelection(const VOxScenePath& path, const PkGePoint3d& point,
                                     const TQuRef<VOxDisplayList>& list, bool isStart, bool isEnd)
        : VOxSelection(path, point), m_list(list), m_isStart(isStart), m_isEnd(isEnd)
    {
    }

    TQuRef<KYxPoint2> GetPoint() const; // of the spline; empty when the path doesn't end with a handle
    TQuRef<KYxSpline2> GetSpline() const;
    bool IsStartPoint() const { return m_isStart; }
    bool IsEndPoint() const { return m_isEnd; }
    bool IsPoint() const { return m_isStart || m_isEnd; }

    bool AllowSorterToDistinguishEqualSelections() const override { return true; } // its ends count before its line
    using VOxSelection::IsEqual;
    bool IsEqual(const SmartPtr<VOxSelection>& other) const override;
    void Draw(VOxGraphicsContext* context, bool isPreview) override;
    BBox BoundingBox() const override;

private:
    TQuRef<VOxDisplayList> m_list;
    bool m_isStart, m_isEnd;
};

class WUxInactiveHandleManipulator : public VOxManipulator
{
public:
    explicit WUxInactiveHandleManipulator(VOxSelection* selection) : VOxManipulator(VOxSelection::Point, selection) {}

    uint32_t GetPromptCursor() override;
    JAxStringResource GetPromptText() override;
};

class WUxInactiveSplineHandleSelector : public VOxDisplayListSelector
{
public:
    bool OnSelectFilterTest(ZOxSelectionFilter* filter, VOxScenePath& path) override;
    using VOxDisplayListSelector::OnSelection;
    bool OnSelection(SmartPtr<VOxSelection>* selection, VOxDisplayListItem* item, VOxScenePath& path,
                     ZOxSelectionFilter* filter, PkGePoint3d& point) override;
};

class WUxInactiveSplineHandleFilter : public VOxTypeFilterItem
{
public:
    WUxInactiveSplineHandleFilter() : VOxTypeFilterItem(typeid(WUxInactiveSplineHandleSelection), 0u, true) {}
};
