// The mouse and keyboard target of a picking step: highlights what lies under the cursor, and turns clicks, drags,
// double clicks and keys into changes of the step's selection.
#pragma once

#include "KU/SelectionSet.h"
#include "Scene/Selector/SelTransientObj.h"
#include "Scene/Selector/ViewObserverTarget.h"
#include "VOData/Selection.h"

#include <memory>
#include <optional>

class CCmdUI;
class QVxDisplayObserver;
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
    QVX_TANGENCY_RESULT = 4,
    QVX_DROP_SELECTION = 8,
};

class QVxSelectorTarget : public QVxViewObserverTarget
{
    DECLARE_DYNAMIC(QVxSelectorTarget)
    DECLARE_MESSAGE_MAP()

public:
    explicit QVxSelectorTarget(QVxSelectorState* state);
    ~QVxSelectorTarget() override;

    QVxSelectorState* GetSelectorState() const { return m_state; }
    bool DoingSelect() const { return m_isDoingSelect; } // the target itself changes the selection set
    bool DoingBrowserSelect() const { return m_isDoingBrowserSelect; }
    bool IsDragging() const { return m_isAreaSelecting; }
    bool IsBrushing() const { return m_isBrushing; }
    bool IsSuspended() const { return GetState() == Suspended; }
    CRect GetAreaSelectRect() const { return {m_downPoint, m_upPoint}; } // from press to cursor, not in order
    SmartPtr<ZOxSelectionSet> GetAcceptedSelectionSet() const;
    void ClearLastSelection() { m_candidate = nullptr; }
    void ExcludeManipulators(bool exclude) { m_excludesManipulators = exclude; }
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

    YUxTargetStatus OnMouseMove(YUxEvent* event);
    YUxTargetStatus OnMouseLButtonDown(YUxEvent* event);
    YUxTargetStatus OnMouseLButtonUp(YUxEvent* event);
    YUxTargetStatus OnMouseRButtonDown(YUxEvent* event);
    YUxTargetStatus OnMouseLButtonDblClk(YUxEvent* event);
    YUxTargetStatus OnMouseHover(YUxEvent* event);
    YUxTargetStatus OnMouseLeave(YUxEvent* event);
    YUxTargetStatus OnKeyDown(YUxEvent* event);
    YUxTargetStatus OnKeyUp(YUxEvent* event);
    YUxTargetStatus OnTimer(YUxEvent* event);
    YUxTargetStatus OnBrowserSelection(YUxEvent* event);
    YUxTargetStatus OnSelectorSetFocus(YUxEvent* event);
    void OnAnother();
    void OnUpdateAnother(CCmdUI* ui);
    void OnUpdateEnter(CCmdUI* ui);
    void OnTangency();
    void OnUpdateTangency(CCmdUI* ui) {}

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
    ZOxSceneDoc* _GetWorkingDoc() const;
    bool _IsAnyCommandActive() const;

private:
    static constexpr POINT kNoPoint{-999, -999};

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
    void StartDragging(YUxEvent* event);
    SmartPtr<ZOxSelectionSet> FindCandidates(VOxSceneView* view, bool isFast);
    void ShowCoordinates(VOxSceneView* view);
    Search SearchCandidates(const SmartPtr<ZOxSelectionSet>& candidates, const SmartPtr<ZOxSelectionSet>& highlight,
                            SmartPtr<VOxSelection>& found, bool& isModifierChanged, YUxEvent* event,
                            YUxTargetStatus& status);
    bool IsSameCandidate(const SmartPtr<VOxSelection>& candidate) const;
    bool IsWanted(const SmartPtr<ZOxSelectionSet>& highlight, bool& stops) const;
    void ShowNothing();
    void ShowHighlight(const SmartPtr<VOxSelection>& found, SmartPtr<ZOxSelectionSet> highlight, bool isModifierChanged,
                       YUxEvent* event);
    bool SetModifier(const SmartPtr<ZOxSelection>& modifier); // true when it wasn't the only one
    bool ClearModifiers();                                    // true when there were some
    void Redraw(bool withSelections);
    void ForgetHighlight();

    // Clicks
    YUxTargetStatus Press(YUxEvent* event);
    YUxTargetStatus _AcceptSelection(const SmartPtr<ZOxSelectionSet>& pick, YUxEvent* event);
    int AddToSelection(const SmartPtr<ZOxSelectionSet>& pick); // by the rule of Ctrl; answers the selection mode
    YUxTargetStatus EndPick(YUxTargetStatus status, const SmartPtr<ZOxSelectionSet>& pick);
    void AutoscrollSelections(const SmartPtr<ZOxSelectionSet>& pick); // the model browser shows what was picked
    bool _ActivateSingleSelection(const SmartPtr<ZOxSelection>& selection);
    void _GetTSplineObjects(YUxEvent* event); // selects what hangs together with what was clicked
    void ChangeSelection(const SmartPtr<VOxSelection>& selection, bool add);
    void DrawArea(YUxEvent* event);
    YUxTargetStatus EndArea(YUxEvent* event, bool isShift, bool isCtrl);
    void PostMouseMove(YUxEvent* event);
    SmartPtr<ZOxSelectionSet> TakePendingClick();

    // Select Other and changes from outside
    YUxTargetStatus ProcessSelectOtherHover(YUxEvent* event);
    bool ShowSelectOther(YUxEvent* event);
    void KeepChoices(ZOxSelectionSet& candidates);
    void EndSelectOther();
    YUxTargetStatus OnSelectOtherChangeNotify(YUxEvent* event);
    YUxTargetStatus OnTangencyChangeNotify(YUxEvent* event);
    void OnExtendContextMenuSection(ZOxMenuContext& menuContext, UINT section);

    QVxSelectorState* m_state;
    SmartPtr<VOxSelection> m_candidate;    // under the cursor at the last pick
    SmartPtr<ZOxSelectionSet> m_highlight; // and what it highlighted
    PkGePoint3d m_pickPoint;
    std::unique_ptr<QVxDoubleClickWorker> m_clickWorker;

    QVxSelTransientObj m_areaDisplay;
    std::unique_ptr<QVxDisplayObserver> m_areaObserver; // while the target is active and may select areas
    CPoint m_downPoint = kNoPoint;
    CPoint m_upPoint = kNoPoint;
    bool m_isAreaSelecting = false;
    bool m_isBrushing = false;

    bool m_isDoingSelect = false;
    bool m_isDoingBrowserSelect = false;
    bool m_isFinishCursorShown = false; // a click on nothing finishes the step
    bool m_isTracking = false;
    bool m_hoverShowsSelectOther = false;
    bool m_isHoverIgnored = false;
    bool m_isSelectOtherByHover = false;
    bool m_isSelectOtherDisabled = false;
    std::optional<bool> m_wasPreviewAlwaysVisible; // before Select Other highlighted what it lists
    bool m_excludesManipulators = false;
    bool m_isEscDownSeen = false;
    bool m_isEnterDownSeen = false;
    uint32_t m_requestCookie = 0; // the application's at the last mouse move: candidates of older ones are stale
};
