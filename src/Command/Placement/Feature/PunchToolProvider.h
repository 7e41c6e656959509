// The step of a punch tool. The points at which it is stamped are picked by the command; here the tool is turned, in
// eighths of a circle, and gets its values.
#pragma once

#include "Command/Placement/Feature/SketchPlaneProvider.h"

class QVxPunchToolProvider : public QVxInterfaceProvider
{
public:
    enum PositionMode : int32_t
    {
        Points = 1,
        ToolPoint = 2,
        Rotate = 3,
        ValueEntry = 4,
        Unused = 5,
    };

    QVxPunchToolProvider(QVxProviderCoordinator* coordinator, QVxPlacementInterfaceElementCtx* element);
    ~QVxPunchToolProvider() override;

    QVxPunchToolElementMachinery& GetMachinery() const
    {
        return *static_cast<QVxPunchToolElementMachinery*>(GetElementMachinery());
    }
    void AbsorbCurrentTransRot() { GetMachinery().AbsorbCurrentTransRot(); }
    void SetCurrentRotate(double angle);
    // A point was picked, which the command has put into the element's set, or something has turned the tool.
    void Nominate(QVxProviderCoordinator::FeedBackMode mode, const SmartPtr<VOxSelection>& selection);

    YUxEventTarget* OnActivate() override;
    void OnTerminate(int64_t reason) override;
    ZOxState* OnNextState(ZOxState* finished) override;
    ZOxState* OnPreviousState(ZOxState*) override { return m_previous; }
    void OnChildFinished(ZOxState* child, int64_t reason) override;

    void CreateDisplay(const TQuRef<VOxDisplayList>& hints, bool isInPlacement) override;
    void RemoveDisplay(const TQuRef<VOxDisplayList>& hints, bool isInPlacement) override;
    void UpdateDisplay(const TQuRef<VOxDisplayList>& hints, bool isInPlacement) override;
    bool OwnsDisplayItem(const TQuRef<VOxDisplayListItem>& item) const override;
    void OnDisplayItemPicked(const SmartPtr<ZOxSelection>& pick) override;
    void Highlight(bool isActive) override;
    SmartPtr<ZOxSelectionSet> GetSelectionSet() const override;

    // --- For other modules
    PositionMode Mode() const { return m_mode; }
    void SetMode(PositionMode mode) { m_nextMode = mode; }
    void ClearPoints() { GetMachinery().ClearCenterPoints(); }

private:
    PositionMode m_mode = Points, m_nextMode = Points;
    std::unique_ptr<QVxPlaceRotateState> m_rotate;
    std::unique_ptr<QVxRVECController> m_valueEntry;
    ZOxState* m_previous = nullptr;

    TQuRef<QVxTRHintPreviewNode> m_hintNode;
    TQuRef<QVxSketchPreviewNode> m_sketchNode;
    TQuRef<QVxCatalogDragGlyph> m_rotateGlyph; // at the first point
};
