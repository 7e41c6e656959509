// The step of a command in which the user picks objects.
//
// The state's target finds out what lies under the cursor and asks the state what that means: OnSelect tells what to
// highlight for a candidate, OnAccept hears of a pick, and ends the step with kDone. IsFinished tells whether enough is
// selected already: then Enter may end the step, or it needn't begin. Derive and override these, or use
// QVxCmdSelectorState as it is.
#pragma once

#include "KU/SelectionSet.h"
#include "ZOUI/Command/KeyTranslator.h"
#include "ZOUI/Command/State.h"
#include "ZrkYU/Event.h"

#include <memory>
#include <set>
#include <string>

class JOxTransientUserObject;
class QVxDisplayObserver;
class QVxSelectSorter;
class QVxSelectorSelSetObserver;
class QVxSelectorState;
class QVxSelectorStateObserver;
class QVxSelectorTarget;
class QVxTangecySelStrategy;
class VOxDisplayList;
class VOxSceneView;
class VOxSceneViewObserver;
class VOxSelection;
class ZOxSelectAdjustor;
class ZOxSelectionFilter;
template <class T> class TQuRef;

// The only child of a selector state: lets the target work.
class QVxSelTargetState : public ZOxTargetState, public ZOxKeyTranslator
{
public:
    explicit QVxSelTargetState(QVxSelectorTarget* target) : m_target(target) {}

    YUxEventTarget* OnActivate() override;
    bool PreTranslateMessage(const MSG& message) override; // keys of the view that are meant for Select Other

private:
    QVxSelectorTarget* m_target;
};

class QVxSelectorState : public ZOxSelectorState
{
    DECLARE_MESSAGE_MAP()

public:
    enum EFlag : uint32_t
    {
        StaticCmd = 0x1,                  // serves the default select command
        SelectOne = 0x2,                  // ends after a pick that leaves something selected
        AutoCtrl = 0x4,                   // every pick adds or removes, as if Ctrl were held
        UsePreSelection = 0x8,            // takes what is selected already when it starts
        AllowNone = 0x10,                 // may end with nothing selected
        NoEnter = 0x20,                   // Enter doesn't end it
        NoExternalSel = 0x40,             // ignores selections made elsewhere, and Select Other
        AreaSelect = 0x80,                // a drag selects by a rectangle
        NoExtSelPrompt = 0x100,           // kept for those who use the state
        AllowReselect = 0x200,            // an object that is selected already ends the search under the cursor
        VelocitySelect = 0x400,           // shows boxes while the mouse moves fast
        NoExternalSelButBrowser = 0x800,  // with NoExternalSel: takes selections from the browser all the same
        SelectOtherThroughState = 0x1000, // Select Other tells its choices in the state's name
        SamePickPoint = 0x2000,           // the same object at another point is another candidate
        StopOnEmptySelect = 0x4000,       // a candidate that highlights nothing ends the search
        ReplaceOnPick = 0x8000,           // a pick replaces the selection
        PublishedSelector = 0x20000,      // the one that sibling modules are told of
        BrushSelect = 0x40000,            // a drag adds everything it passes
        TangencySelect = 0x80000,         // a double click extends the selection by tangent neighbours
        EnterToCommit = 0x100000,         // Enter commits the command; implies NoEnter
        CheckingSelectOther = 0x200000,   // on while the target finds out whether there is a choice
        WholePreSelection = 0x400000,     // with UsePreSelection: takes it as a whole
        HighlightSelected = 0x800000,     // selected objects are highlighted like others
    };

    explicit QVxSelectorState(QVxSelectorTarget* target = nullptr);
    QVxSelectorState(SmartPtr<ZOxSelectionSet> selectionSet, ZOxSelectionFilter* filter, uint32_t flags,
                     std::shared_ptr<ZOxSelectAdjustor> adjustor = nullptr, QVxSelectSorter* sorter = nullptr,
                     QVxSelectorTarget* target = nullptr);
    ~QVxSelectorState() override;

    const SmartPtr<ZOxSelectionSet>& GetSelectionSet() const { return m_selectionSet; }
    void SetSelectionSet(SmartPtr<ZOxSelectionSet> selectionSet);
    // The candidates under the cursor at the last pick, and what the application's observers were told is selected.
    // Both exist while the state runs.
    const SmartPtr<ZOxSelectionSet>& GetLastSelectionSet() const { return m_lastSelectionSet; }
    void SetLastSelectionSet(const SmartPtr<ZOxSelectionSet>& selections);
    const SmartPtr<ZOxSelectionSet>& GetAcceptedSelectionSet() const { return m_acceptedSelectionSet; }

    ZOxSelectionFilter* GetFilter() const { return m_filter; }
    void SetFilter(ZOxSelectionFilter* filter) { m_filter = filter; } // not owned
    QVxSelectSorter* GetSorter() const { return m_sorter; }
    void SetSorter(QVxSelectSorter* sorter, bool own);
    std::shared_ptr<ZOxSelectAdjustor> GetAdjustor() const { return m_adjustor; }
    void SetAdjustor(std::shared_ptr<ZOxSelectAdjustor> adjustor) { m_adjustor = std::move(adjustor); }
    QVxSelectorTarget* GetTarget() const { return m_target; }
    void SetTarget(QVxSelectorTarget* target, bool deleteOld);

    uint32_t GetFlags() const { return m_flags; }
    bool IsFlagOn(uint32_t flags) const { return m_flags & flags; } // any of them
    void SetFlags(uint32_t flags);
    void SetFlag(uint32_t flags);
    void ClearFlag(uint32_t flags) { m_flags &= ~flags; } // observers aren't told

    void SetFinished(bool finished = true) { m_isFinished = finished; }
    bool GetSelectInnerEntity() const { return m_selectInnerEntity; }
    void SetSelectInnerEntity(bool inner) { m_selectInnerEntity = inner; }
    bool GetUseDefaultMouseHover() const { return m_useDefaultMouseHover; }
    bool UseStatusStr() const { return m_useStatusStr; }
    void SetUseStatusStr(bool use) { m_useStatusStr = use; }
    const std::wstring& GetStatusStr() const { return m_statusStr; }
    void SetStatusStr(std::wstring text); // is shown at once

    void RegisterObserver(QVxSelectorStateObserver* observer) { m_observers.insert(observer); }
    void UnregisterObserver(QVxSelectorStateObserver* observer) { m_observers.erase(observer); }

    void SetCursorShape(UINT cursorId) override;
    void SetStatusText(UINT messageId) override;
    YUxEventTarget* OnActivate() override;
    void OnTerminate(int64_t reason) override;
    ZOxState* OnNextState(ZOxState* finished) override;
    ZOxState* OnPreviousState(ZOxState* finished) override;

    // What the candidate highlights, and a click on it selects: nothing to pass over it.
    virtual YUxTargetStatus OnSelect(const SmartPtr<VOxSelection>& candidate,
                                     const SmartPtr<ZOxSelectionSet>& highlight);
    // The selection set has changed by a pick. Without an event the program did it.
    virtual YUxTargetStatus OnAccept(const SmartPtr<ZOxSelectionSet>& pick, YUxEvent* event);
    virtual bool DoAreaSelect() { return true; }
    virtual void AddAreaSelectFilters(ZOxSelectionFilter& filter);
    virtual void InitStatus();
    virtual JOxTransientUserObject* GetUserObj() { return nullptr; } // drawn over the scene
    virtual TQuRef<VOxDisplayList> GetVOxUserObj();
    virtual VOxSceneViewObserver* GetViewObserver();
    virtual bool IsFinished() const { return m_isStarted && m_selectionSet && !m_selectionSet->IsEmpty(); }
    virtual bool IsEscapeBack() const { return false; }
    virtual bool PicksHiddenEdges() const { return !IsFlagOn(StaticCmd); } // those that a face covers
    virtual void OnChangeSelect(const SmartPtr<ZOxSelectionSet>& highlight, YUxEvent* event) {}
    virtual bool OnSameSelect(const SmartPtr<ZOxSelectionSet>& candidates, YUxEvent* event) { return false; }
    virtual bool OnNoSelect(YUxEvent* event);
    virtual bool IsDoubleClickable(const SmartPtr<ZOxSelectionSet>& pick) const { return false; }
    virtual YUxTargetStatus OnDoubleClick(const SmartPtr<ZOxSelectionSet>& pick, YUxEvent* event) { return {}; }
    virtual void OnMouseHover(YUxEvent* event);
    virtual YUxTargetStatus OnKeyUp(YUxEvent* event);
    virtual YUxTargetStatus OnKeyDown(YUxEvent* event);
    virtual void OnClickNowhere(YUxEvent* event) {}
    virtual QVxTangecySelStrategy* GetSelectStrategy();
    virtual void FilterAreaSelection(const SmartPtr<ZOxSelectionSet>& selections) {}
    // Records the candidates without modifiers, of which the first goes to `modifier` unless that has one.
    virtual void FilterModifierSelections(const SmartPtr<ZOxSelectionSet>& candidates,
                                          SmartPtr<ZOxSelection>& modifier);
    virtual bool IsSuspendedNotifyTarget(const SmartPtr<ZOxSelection>& selection) const { return false; }
    virtual void OnRemoved(const SmartPtr<ZOxSelectionSet>& selections) {}
    virtual void OnPicksLost(); // some aren't there any more; the step goes on with the others
    virtual bool PopulateFromPreSelectionSet();
    virtual SmartPtr<ZOxSelectionSet> FilterPreSelectionSet(const SmartPtr<ZOxSelectionSet>& preSelection);
    virtual void OnFocusChange(VOxSceneView* previous, VOxSceneView* next) {}

    // As Enter does: runs the command's contextual command to commit or, where there is none, its OK.
    static void Commit();

    void OnSelectDone();
    void OnUpdateSelectDone(CCmdUI* ui);

    // --- For other modules
    bool IsBrushing() const;
    void SetDefaultMouseHover(bool use) { m_useDefaultMouseHover = use; }
    void SetViewObserver(QVxDisplayObserver* observer); // owned from now on

protected:
    bool IsInFront() const; // the status bar isn't for who waits in another window

private:
    friend class QVxSelectorTarget;

    void StoreFlags(uint32_t flags);

    QVxSelectorTarget* m_target;
    std::unique_ptr<QVxSelTargetState> m_targetState;
    ZOxSelectionFilter* m_filter = nullptr;
    QVxSelectSorter* m_sorter = nullptr;
    bool m_ownsSorter = false;
    std::shared_ptr<ZOxSelectAdjustor> m_adjustor;
    SmartPtr<ZOxSelectionSet> m_selectionSet;
    uint32_t m_flags = 0;
    bool m_isStarted = false;
    bool m_isFinished = false;
    bool m_useDefaultMouseHover = false;
    bool m_useStatusStr = false;
    bool m_selectInnerEntity = false;
    bool m_isEnterDown = false;
    std::wstring m_statusStr;
    std::unique_ptr<QVxDisplayObserver> m_displayObserver;
    std::unique_ptr<QVxSelectorSelSetObserver> m_selectionSetObserver;
    SmartPtr<ZOxSelectionSet> m_lastSelectionSet;
    SmartPtr<ZOxSelectionSet> m_acceptedSelectionSet;
    std::unique_ptr<QVxTangecySelStrategy> m_strategy;
    std::set<QVxSelectorStateObserver*> m_observers;
};
