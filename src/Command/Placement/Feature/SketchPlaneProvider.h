// The step in which the sketch of a feature template gets its place: a face or a work plane is picked, and then the
// sketch can be moved and turned there, get its values, or follow an axis of the part.
#pragma once

#include "Command/Placement/Feature/GeometryProviders.h"
#include "Command/Placement/Feature/HintPreview.h"
#include "Command/Placement/Feature/PlaceDragState.h"
#include "Command/Placement/Feature/ProviderCoordinator.h"
#include "Control/Dimension/RVECController.h"
#include "Scene/Sketch3D/SketchCSPreview.h"

class QVxCatalogDragGlyph;
class QVxDeselCSAlignState;
class QVxPlaceSelState;

class QVxSketchPlaneProvider : public QVxInterfaceProvider
{
public:
    enum PositionMode : int32_t
    {
        PlaceSelect = 1,
        Translate = 2,
        Rotate = 3,
        ValueEntry = 4,
        AlignCS = 5,
    };

    QVxSketchPlaneProvider(QVxProviderCoordinator* coordinator, QVxPlacementInterfaceElementCtx* element);
    ~QVxSketchPlaneProvider() override;

    void SetMode(PositionMode mode) { m_nextMode = mode; } // of the next activation
    QVxSketchPlaneElementMachinery& GetMachinery() const
    {
        return *static_cast<QVxSketchPlaneElementMachinery*>(GetElementMachinery());
    }
    TQuRef<KYxPlanarSketch> PlanarSketch() const { return GetMachinery().PlanarSketch(); }
    void AbsorbCurrentTransRot() { GetMachinery().AbsorbCurrentTransRot(); }
    void SetCurrentRotate(double angle);
    void SetCurrentTrans(double x, double y);
    // What is under the cursor or was picked. Without a selection the preview is only brought up to date.
    void Nominate(QVxProviderCoordinator::FeedBackMode mode, const SmartPtr<VOxSelection>& selection);

    YUxEventTarget* OnActivate() override;
    void OnTerminate(int64_t reason) override;
    ZOxState* OnNextState(ZOxState* finished) override;
    void OnChildFinished(ZOxState* child, int64_t reason) override;

    void CreateDisplay(const TQuRef<VOxDisplayList>& hints, bool isInPlacement) override;
    void RemoveDisplay(const TQuRef<VOxDisplayList>& hints, bool isInPlacement) override;
    void UpdateDisplay(const TQuRef<VOxDisplayList>& hints, bool isInPlacement) override;
    bool OwnsDisplayItem(const TQuRef<VOxDisplayListItem>& item) const override;
    void OnDisplayItemPicked(const SmartPtr<ZOxSelection>& pick) override;
    void Highlight(bool isActive) override;
    void Refresh() override;

    SmartPtr<ZOxSelectionSet> GetSelectionSet() const override;
    ZOxSelectionFilter* GetFilter() const override;
    std::unique_ptr<ZOxSelectionFilter> CreateFilter() const override;

    const TQuRef<QVxTRHintPreviewNode>& GetHintNode() const { return m_hintNode; }

private:
    const QVxSelectorState* FindPickingStep() const; // null while nothing in the model can be picked
    void DropDrag();
    template <class Target> void StartDrag(Target& target);
    TQuRef<VOxDisplayList> MakeArrow() const;

    PositionMode m_mode = PlaceSelect, m_nextMode = PlaceSelect;
    SmartPtr<ZOxSelectionSet> m_placeSet; // all of these exist while the step runs
    std::unique_ptr<QVxPlaceSelState> m_placeSelect;
    std::unique_ptr<QVxPlaceTranslateState> m_translate;
    std::unique_ptr<QVxPlaceRotateState> m_rotate;
    std::unique_ptr<QVxRVECController> m_valueEntry;
    std::unique_ptr<QVxDeselCSAlignState> m_align;

    TQuRef<QVxTRHintPreviewNode> m_hintNode; // in the coordinates of the sketch
    TQuRef<QVxSketchPreviewNode> m_sketchNode;
    TQuRef<QVxCatalogDragGlyph> m_translateGlyph, m_rotateGlyph;
    TQuRef<VOxDisplayList> m_arrow;
};

class QVxPlaceSelState : public QVxSelectorState
{
public:
    explicit QVxPlaceSelState(QVxSketchPlaneProvider* provider) : m_provider(provider) {}
    ~QVxPlaceSelState() override;

    YUxEventTarget* OnActivate() override;
    YUxTargetStatus OnSelect(const SmartPtr<VOxSelection>& candidate,
                             const SmartPtr<ZOxSelectionSet>& highlight) override;
    bool OnSameSelect(const SmartPtr<ZOxSelectionSet>& candidates, YUxEvent* event) override;
    bool OnNoSelect(YUxEvent* event) override;

private:
    QVxSketchPlaneProvider* m_provider;
    std::unique_ptr<ZOxSelectionFilter> m_ownFilter;
};

// Picks the edge or work axis that an axis of the sketch follows.
class QVxDeselAxisSelState : public QVxSelectorState
{
public:
    explicit QVxDeselAxisSelState(QVxSketchPlaneProvider* provider) : m_provider(provider) {}
    ~QVxDeselAxisSelState() override;

    YUxEventTarget* OnActivate() override;
    void OnTerminate(int64_t reason) override;
    YUxTargetStatus OnSelect(const SmartPtr<VOxSelection>& candidate,
                             const SmartPtr<ZOxSelectionSet>& highlight) override;
    YUxTargetStatus OnAccept(const SmartPtr<ZOxSelectionSet>& pick, YUxEvent* event) override;
    bool OnNoSelect(YUxEvent* event) override;

private:
    bool Takes(const SmartPtr<VOxSelection>& axis) const; // it gives the sketch a direction
    void ShowTurned(const SmartPtr<VOxSelection>& axis);  // null: as it was

    QVxSketchPlaneProvider* m_provider;
    std::unique_ptr<ZOxSelectionFilter> m_ownFilter;
};

// Picks an axis of the sketch, and then what it follows. The origin lets the sketch go again.
class QVxDeselCSAlignState : public QVxSelectorState
{
public:
    explicit QVxDeselCSAlignState(QVxSketchPlaneProvider* provider);
    ~QVxDeselCSAlignState() override;

    YUxEventTarget* OnActivate() override;
    void OnTerminate(int64_t reason) override;
    YUxTargetStatus OnAccept(const SmartPtr<ZOxSelectionSet>& pick, YUxEvent* event) override;
    ZOxState* OnNextState(ZOxState* finished) override;
    void OnChildFinished(ZOxState* child, int64_t reason) override;

    const QVxSelectorState* GetAxisStep() const { return m_wantsAxis ? &m_axisState : nullptr; } // that is asked for

private:
    QVxSketchPlaneProvider* m_provider;
    SmartPtr<ZOxSelectionSet> m_set;
    std::unique_ptr<ZOxSelectionFilter> m_ownFilter;
    TQuRef<QVxSketchCSPreviewNode> m_axesNode;
    bool m_wantsAxis = false; // one of the sketch was picked
    QVxDeselAxisSelState m_axisState;
};
