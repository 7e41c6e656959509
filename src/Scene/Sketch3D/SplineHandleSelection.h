// The handle of a spline in space as something that can be picked and dragged.
#pragma once

#include "QvVoObjects/Sketch3d/SplineHandleNode.h"
#include "Scene/Edit/PreviewManipulator.h"
#include "Scene/Selector/FilterItem.h"

#include <optional>

class QVxAxialMoveDragger;

class SplineHandleSelection : public VOxSelection
{
    DECLARE_SELECTION(VOxSelection)

public:
    // The path ends with the handle's node.
    SplineHandleSelection(const VOxScenePath& path, const PkGePoint3d& point, const TQuRef<VOxDisplayList>& list)
        : VOxSelection(path, point), m_list(list)
    {
    }

    using VOxSelection::IsEqual;
    bool IsEqual(const SmartPtr<VOxSelection>& other) const override;
    bool ExcludeManipulatorFromIsEqual() const override { return true; }
    void Draw(VOxGraphicsContext* context, bool isPreview) override; // even when the handle is hidden
    BBox BoundingBox() const override;

private:
    TQuRef<VOxDisplayList> m_list;
};

class J4xSplineHandleFilter : public QVxFilterItemFor<SplineHandleSelection>
{
public:
    J4xSplineHandleFilter();

protected:
    bool Admits(const SplineHandleSelection&) override { return true; }
};

// Moves a tip along the handle. The other one mirrors it about the fit point.
class SplineHandleManipulator : public QVxPreviewManipulator
{
public:
    explicit SplineHandleManipulator(VOxSelection* selection);
    ~SplineHandleManipulator() override;

    bool StartDialog(VOxGraphicsContext* context, PkGePoint3d* point) override;
    uint32_t GetPromptCursor() override;
    JAxStringResource GetPromptText() override;

protected:
    bool MakePreview(VOxDisplayList& preview, const VOxGraphicsContext* context) override;
    void MovePreview(VOxDisplayList& preview, const PkGeLine3d& from, const PkGeLine3d& to) override;
    std::optional<PkGePlane> FindPlaneOfDrag() const override { return std::nullopt; }
    SmartPtr<ZOxChangeRequest> MakeRequest() const override;

private:
    TQuRef<KYxHandle3> m_handle;
    bool m_isStartTip = false;
    std::unique_ptr<QVxAxialMoveDragger> m_dragger; // from the first step on
    std::optional<PkGeLineSeg3d> m_moved;           // once the handle has been moved
};
