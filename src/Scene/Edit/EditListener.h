// Lets the user drag manipulators while a command runs: those that the command gives it, and those that the selected
// objects carry. Register it with the command as a listener.
#pragma once

#include "KU/SelectionSet.h"
#include "Scene/Selector/ViewObserverTarget.h"
#include "VO/SceneViewObserver.h"
#include "pkge232/Curves3d.h"

#include <memory>
#include <vector>

class VOxGraphicsContext;
class VOxManipulator;
class ZOxSelectionFilter;

class QVxEditListener : public QVxViewObserverTarget
{
    DECLARE_DYNAMIC(QVxEditListener)
    DECLARE_MESSAGE_MAP()

public:
    explicit QVxEditListener(SmartPtr<ZOxSelectionSet> selectionSet = nullptr); // null: that of the running command
    ~QVxEditListener() override;

    void AddSetManipulator(VOxManipulator* manipulator) { m_setManipulators.push_back(manipulator); } // not owned
    void SetSelectionSet(SmartPtr<ZOxSelectionSet> selectionSet);
    bool IsManipulatorActive() const { return !m_activeManipulators.empty(); }
    bool IsStateActive() const { return GetState() == Active; }

    YUxTargetStatus OnActivate() override;
    void OnTerminate(int64_t reason) override;
    void OnSuspend() override;
    YUxTargetStatus OnExtendContextMenu(YUxEvent* event) override;
    VOxSceneViewObserver* GetViewObserver() override { return &m_viewObserver; }
    virtual bool InterestedInSelection(const SmartPtr<ZOxSelection>& selection) const { return true; }

    YUxTargetStatus OnLButtonDown(YUxEvent* event);
    YUxTargetStatus OnMouseMove(YUxEvent* event);
    YUxTargetStatus OnLButtonUp(YUxEvent* event);
    YUxTargetStatus OnMouseLButtonDblClk(YUxEvent* event);
    YUxTargetStatus OnMouseHover(YUxEvent* event);
    YUxTargetStatus OnChar(YUxEvent* event);
    YUxTargetStatus OnCancelMode(YUxEvent* event);
    YUxTargetStatus OnCaptureChanged(YUxEvent* event);

protected:
    // Each answers false when the drag has ended thereby.
    bool StartDrag(VOxManipulator* manipulator, VOxGraphicsContext* context);
    bool Drag(VOxManipulator* manipulator, VOxGraphicsContext* context, const PkGeLine3d& ray,
              const PkGePoint3d& point);
    bool DetectLMButtonUp(YUxEvent* event); // the view never heard of the release: it is posted now

private:
    using Manipulators = std::vector<VOxManipulator*>;

    // Keeps the selection that owns the manipulator: an undo in the middle of the drag may unselect it.
    class Dragged
    {
    public:
        explicit Dragged(VOxManipulator* manipulator);
        operator VOxManipulator*() const { return m_manipulator; }

    private:
        VOxManipulator* m_manipulator;
        SmartPtr<ZOxSelection> m_owner; // null when a command owns it
    };

    struct Place // under the cursor
    {
        PkGePoint3d point;
        PkGeLine3d ray;
    };

    SmartPtr<ZOxSelectionSet> GetSelectionSet(VOxSceneView* view) const;
    SmartPtr<ZOxSelection> Choose(const std::vector<SmartPtr<ZOxSelection>>& selections, bool last) const;
    bool AllManipulatorsWantReselect() const;
    YUxTargetStatus ContinueDrag(YUxEvent* event, VOxSceneView* view);
    YUxTargetStatus BeginDrag(YUxEvent* event, VOxSceneView* view);
    YUxTargetStatus EndDrag(YUxEvent* event, VOxSceneView* view);
    YUxTargetStatus Click(YUxEvent* event, VOxSceneView* view);
    void ExecuteRequests(VOxSceneView* view, const std::vector<Dragged>& manipulators);
    void CancelManipulators(VOxGraphicsContext* context);
    void FinishInteraction();
    void ReleaseCaptureView();
    void UpdateMouseMoveCursor();
    void StartTracking(YUxEvent* event);
    void EndTracking();

    VOxSceneViewObserver m_viewObserver; // draws nothing, but keeps the listener attached to its view
    Place m_last;                        // of the last press, step, release or double click
    bool m_isDragging = false;
    bool m_isArmed = false; // a press was seen: a move may start a drag
    HWND m_captureView = nullptr;
    SmartPtr<ZOxSelectionSet> m_selectionSet;
    SmartPtr<ZOxSelectionSet> m_reselectSet;
    Manipulators m_setManipulators;
    std::vector<Dragged> m_activeManipulators;
    HWND m_trackingView = nullptr; // while hovering is noticed

    // After a hover that asked for a drag, the cursor must leave the place first.
    enum class Threshold
    {
        Off,
        Pending,
        Running
    } m_threshold = Threshold::Off;
    PkGePoint3d m_thresholdOrigin;
};

// Considers only selections that its filter accepts, and neither menus nor double clicks.
class QVxStaticEditListener : public QVxEditListener
{
    DECLARE_DYNAMIC(QVxStaticEditListener)
    DECLARE_MESSAGE_MAP()

public:
    explicit QVxStaticEditListener(std::unique_ptr<ZOxSelectionFilter> filter,
                                   SmartPtr<ZOxSelectionSet> selectionSet = nullptr);
    ~QVxStaticEditListener() override;

    YUxTargetStatus OnExtendContextMenu(YUxEvent* event) override { return {}; }
    bool InterestedInSelection(const SmartPtr<ZOxSelection>& selection) const override;
    YUxTargetStatus OnMouseLButtonDblClk(YUxEvent* event) { return {}; }

protected:
    void SetFilter(std::unique_ptr<ZOxSelectionFilter> filter);

private:
    std::unique_ptr<ZOxSelectionFilter> m_filter;
};
