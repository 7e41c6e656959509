// The mouse and keyboard target of a picking step: highlights what lies under the cursor, and turns clicks, drags,
// double clicks and keys into changes of the step's selection.
#pragma once

#include "Jo/Camera.h"
#include "KU/SelectionSet.h"
#include "Scene/Selector/AreaSelection.h"
#include "Scene/Selector/OtherChoice.h"
#include "Scene/Selector/ViewObserverTarget.h"
#include "VOData/Selection.h"

#include <memory>
#include <optional>

class CCmdUI;
class QVxDoubleClickWorker;
class QVxSelectorState;
class ZOxMenuContext;
class ZOxStatusBar;

// A selection that somebody else put into the step's selection set, or took out of it.
struct QVxOutsideSelection
{
    SmartPtr<ZOxSelection> selection;
    bool isRemoval;
};

// What a change notification (YUX_CHANGE_NOTIFY) brings, as the bits of its second parameter. The first parameter may
// be a selection set.
enum QVxChangeNotification : LPARAM
{
    QVX_OTHER_PREVIEWED = 0,
    QVX_OTHER_CHOSEN = 1,
    QVX_OTHER_DISMISSED = 2,
    QVX_TANGENCY_RESULT = 4,
    QVX_DROP_SELECTION = 8,
};

class QVxSelectorTarget : public QVxViewObserverTarget
{
    DECLARE_MESSAGE_MAP()

public:
    explicit QVxSelectorTarget(QVxSelectorState* state);
    ~QVxSelectorTarget() override;

    QVxSelectorState* GetSelectorState() const { return m_state; }
    bool DoingSelect() const { return m_isDoingSelect; } // the target itself changes the selection set
    bool DoingBrowserSelect() const { return m_isDoingBrowserSelect; }
    bool IsBrushing() const { return m_isBrushing; }
    void DisableSelectOther(bool disable) { m_isSelectOtherDisabled = disable; }

    YUxTargetStatus OnActivate() override;
    void OnTerminate(int64_t reason) override;
    void OnSuspend() override;
    YUxTargetStatus OnExtendContextMenu(YUxEvent* event) override;
    YUxTargetStatus OnGetCursor(YUxEvent* event) override;
    YUxTargetStatus OnGetStatusText(YUxEvent* event) override;
    UINT GetStatusText() const override;
    int GetContextMenu() const override;
    VOxSceneViewObserver* GetViewObserver() override;

    virtual YUxTargetStatus OnChangeNotify(YUxEvent* event);
    virtual void PreSelect(const SmartPtr<VOxSelection>& selection); // highlights without the mouse
    virtual void StopPreSelect(const SmartPtr<VOxSelection>& selection);
    virtual void Select(const SmartPtr<VOxSelection>& selection);
    virtual void UnSelect(const SmartPtr<VOxSelection>& selection);
    virtual YUxTargetStatus AcceptAreaSelection(bool isShift, bool isCtrl, YUxEvent* event,
                                                const SmartPtr<ZOxSelectionSet>& candidates);
    virtual void OnShowSelectOtherMTB() {}
    void OnPicksLost();

    YUxTargetStatus OnMouseMove(YUxEvent* event);
    YUxTargetStatus OnMouseLButtonDown(YUxEvent* event);
    YUxTargetStatus OnMouseLButtonUp(YUxEvent* event);
    YUxTargetStatus OnMouseRButtonDown(YUxEvent* event);
    YUxTargetStatus OnMouseLButtonDblClk(YUxEvent* event);
    YUxTargetStatus OnMouseHover(YUxEvent* event);
    YUxTargetStatus OnMouseLeave(YUxEvent* event);
    YUxTargetStatus OnKeyDown(YUxEvent* event);
    YUxTargetStatus OnKeyUp(YUxEvent* event);
    YUxTargetStatus OnCancelMode(YUxEvent* event);
    YUxTargetStatus OnTimer(YUxEvent* event);
    YUxTargetStatus OnBrowserSelection(YUxEvent* event);
    YUxTargetStatus OnSelectorSetFocus(YUxEvent* event);
    void OnAnother();
    void OnUpdateAnother(CCmdUI* ui);
    void OnUpdateEnter(CCmdUI* ui);
    void OnTangency();
    void OnUpdateTangency(CCmdUI* ui) {}

    // --- For other modules
    void ExcludeManipulators(bool exclude) { m_excludesManipulators = exclude; }

protected:
    SmartPtr<ZOxSelectionSet> GetInputSelectionSet() const; // the current candidate, then the selection
    ZOxStatusBar* GetStatusBar() const;
    void SetUserObjectToViewObserver();
    void UpdateSelectionGraphics();
    void InitStatus();
    bool IsFinished() const;
    bool IsEscapeBack() const;
    bool IsEnterAllowed() const;
    bool Is3DView(VOxSceneView* view) const;

private:
    // What the search under the cursor ended with.
    enum class Search
    {
        Nothing,
        Found,
        Unchanged // somebody dealt with it already
    };

    SmartPtr<ZOxSelectionSet> GetPreviewSet() const;
    SmartPtr<ZOxSelectionSet> GetModifierSet() const;
    bool IsFlagOn(uint32_t flags) const;
    bool IsAdditive(const YUxEvent* event) const; // by the event's keys, without one by those held now

    // Under the cursor
    bool IsFastMove(YUxEvent* event);
    void TrackMouse(YUxEvent* event, UINT milliseconds);
    void StopTracking(YUxEvent* event);
    void StartHover(YUxEvent* event);
    YUxTargetStatus SelectPart(YUxEvent* event, bool isFast);
    bool HasViewMoved() const; // since the last pick: something else lies under the cursor
    bool HasModelChanged() const;
    bool IsHighlightGone() const; // somebody else has taken it away, such as the wheel or another command
    void StartDragging(YUxEvent* event);
    SmartPtr<ZOxSelectionSet> FindCandidates(VOxSceneView* view, bool isFast);
    void ShowCoordinates(VOxSceneView* view);
    Search SearchCandidates(const SmartPtr<ZOxSelectionSet>& candidates, const SmartPtr<ZOxSelectionSet>& highlight,
                            SmartPtr<VOxSelection>& found, bool& isModifierChanged, YUxEvent* event,
                            YUxTargetStatus& status);
    bool IsSameCandidate(const SmartPtr<VOxSelection>& candidate) const;
    bool IsWanted(const SmartPtr<ZOxSelectionSet>& highlight, bool& stops) const;
    void ShowNothing(YUxEvent* event);
    void ShowHighlight(const SmartPtr<VOxSelection>& found, SmartPtr<ZOxSelectionSet> highlight, bool isModifierChanged,
                       YUxEvent* event);
    bool SetModifier(const SmartPtr<ZOxSelection>& modifier); // true when it wasn't the only one
    bool ClearModifiers();                                    // true when there were some
    void Redraw(bool withSelections);
    void ForgetHighlight();
    void EndHighlight(YUxEvent* event);

    // Clicks
    YUxTargetStatus Press(YUxEvent* event);
    YUxTargetStatus _AcceptSelection(const SmartPtr<ZOxSelectionSet>& pick, YUxEvent* event);
    int AddToSelection(const SmartPtr<ZOxSelectionSet>& pick); // by the rule of Ctrl; answers the selection mode
    YUxTargetStatus EndPick(YUxTargetStatus status, const SmartPtr<ZOxSelectionSet>& pick);
    void AutoscrollSelections(const SmartPtr<ZOxSelectionSet>& pick); // the model browser shows what was picked
    bool _ActivateSingleSelection(const SmartPtr<ZOxSelection>& selection);
    void _GetTSplineObjects(YUxEvent* event); // selects what hangs together with what was clicked
    void ChangeSelection(const SmartPtr<VOxSelection>& selection, bool add);
    YUxTargetStatus EndArea(YUxEvent* event);
    void PostMouseMove(YUxEvent* event);
    SmartPtr<ZOxSelectionSet> TakePendingClick();
    YUxTargetStatus AcceptPendingClick(YUxEvent* event);

    // Select Other and changes from outside
    YUxTargetStatus ProcessSelectOtherHover(YUxEvent* event);
    YUxTargetStatus OnSelectOtherChangeNotify(YUxEvent* event);
    YUxTargetStatus OnTangencyChangeNotify(YUxEvent* event);
    void OnExtendContextMenuSection(ZOxMenuContext& menuContext, UINT section);

    QVxSelectorState* m_state;
    SmartPtr<VOxSelection> m_candidate;    // under the cursor at the last pick
    SmartPtr<ZOxSelectionSet> m_highlight; // and what it highlighted
    bool m_isHighlighted = false;          // in the preview set
    PkGePoint3d m_pickPoint;
    std::optional<JOxWorldCamera> m_pickCamera;
    uint32_t m_requestCookie = 0; // the application's at the last pick: candidates of older ones are stale
    std::unique_ptr<QVxDoubleClickWorker> m_clickWorker;

    QVxAreaSelection m_area;
    QVxOtherChoice m_others;
    bool m_isBrushing = false;

    bool m_isDoingSelect = false;
    bool m_isDoingBrowserSelect = false;
    bool m_isFinishCursorShown = false; // a click on nothing finishes the step
    bool m_isTracking = false;
    bool m_hoverShowsSelectOther = false;
    bool m_isHoverIgnored = false;
    bool m_hidesHighlight = false; // of what lies under the cursor, since a context menu opened
    bool m_isSelectOtherDisabled = false;
    bool m_excludesManipulators = false;
    bool m_isEscDownSeen = false;
    bool m_isEnterDownSeen = false;
};
