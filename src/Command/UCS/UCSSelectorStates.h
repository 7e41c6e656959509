// The steps of the commands for coordinate systems in which the user picks something in the view: where the triad
// stands, which part of it to move, and the points towards which its axes turn.
//
// They belong to the commands' main state, write what they find into its placement data, and show the heads-up display,
// whose values and keys come back to them.
#pragma once

#include "Scene/Selector/SelectorState.h"
#include "Windows/Types.h"
#include "ZOUI/Command/KeyTranslator.h"
#include "ZOUI/MiniToolbar/HeadsUpDisplay.h"

struct PkGePoint3d;
class QVxCGUCSState;

class CGUCSSelectorState : public QVxSelectorState, public ZOxHeadsUpDisplayCallback
{
public:
    explicit CGUCSSelectorState(QVxCGUCSState* owner);
    ~CGUCSSelectorState() override;

    void OnTerminate(int64_t reason) override;
    YUxTargetStatus OnKeyDown(YUxEvent* event) override;
    YUxTargetStatus OnKeyUp(YUxEvent* event) override;

    bool HUDPreTranslateMessage(MSG* message, ZOxHeadsUpDisplayEditField* field) override;
    bool HUDValueChanged(ZOxHeadsUpDisplayEditField* field, const CString& text) override;
    bool HUDValueCommitted(ZOxHeadsUpDisplayEditField* field, const CString& text) override;

protected:
    // Enter or Esc, pressed and released while the step runs: in the view, and in a field of the heads-up display.
    virtual YUxTargetStatus OnViewKey(int keyClass) { return {}; }
    virtual bool OnFieldKey(int keyClass, ZOxHeadsUpDisplayEditField* field) = 0; // true: the field doesn't get it

    void UseFilter(std::unique_ptr<ZOxSelectionFilter> filter);
    void ShowPlacement();     // as the request data define it now
    void TakeBackPlacement(); // to what it was when the step began
    void ReActivateOwner(int64_t reason);

    QVxCGUCSState* const m_owner;

private:
    std::unique_ptr<ZOxSelectionFilter> m_ownFilter;
    WPARAM m_heldKey = 0;      // in the view
    WPARAM m_heldFieldKey = 0; // in a field
};

// The triad follows the cursor, from point to point of the model where there are any, until the user accepts a place.
class CGUCSTriadInserterState : public CGUCSSelectorState, public ZOxKeyTranslator
{
public:
    explicit CGUCSTriadInserterState(QVxCGUCSState* owner);

    void MoveTriadToPoint(const PkGePoint3d& point);
    void TakeFreeCoordinates(const PkGePoint3d& point);
    void TrackCursor(YUxEvent* event);

    YUxEventTarget* OnActivate() override;
    void OnTerminate(int64_t reason) override;
    ZOxState* OnNextState(ZOxState* finished) override;
    YUxTargetStatus OnSelect(const SmartPtr<VOxSelection>& candidate,
                             const SmartPtr<ZOxSelectionSet>& highlight) override;
    YUxTargetStatus OnAccept(const SmartPtr<ZOxSelectionSet>& pick, YUxEvent* event) override;
    void OnChangeSelect(const SmartPtr<ZOxSelectionSet>& highlight, YUxEvent* event) override;
    bool OnSameSelect(const SmartPtr<ZOxSelectionSet>& candidates, YUxEvent* event) override;
    bool OnNoSelect(YUxEvent* event) override;
    YUxTargetStatus OnKeyDown(YUxEvent* event) override;
    YUxTargetStatus OnKeyUp(YUxEvent* event) override;

    // The fields open with the first move of the mouse over the view, or when somebody types without one.
    bool PreTranslateMessage(const MSG& message) override;

    bool HUDCommitLock(ZOxHeadsUpDisplayEditField* field, bool toggles) override;

protected:
    bool OnFieldKey(int keyClass, ZOxHeadsUpDisplayEditField* field) override;
};

// The user picks a part of the triad, to drag it or to type how far.
class CGUCSTriadSelectorState : public CGUCSSelectorState
{
public:
    CGUCSTriadSelectorState(QVxCGUCSState* owner, SmartPtr<ZOxSelectionSet> triadSegments);

    YUxEventTarget* OnActivate() override;
    void OnTerminate(int64_t reason) override;
    YUxTargetStatus OnSelect(const SmartPtr<VOxSelection>& candidate,
                             const SmartPtr<ZOxSelectionSet>& highlight) override;
    YUxTargetStatus OnAccept(const SmartPtr<ZOxSelectionSet>& pick, YUxEvent* event) override;
    bool OnNoSelect(YUxEvent* event) override;

    void HUDEditCanceled(ZOxHeadsUpDisplayEditField* field) override;

protected:
    YUxTargetStatus OnViewKey(int keyClass) override;
    bool OnFieldKey(int keyClass, ZOxHeadsUpDisplayEditField* field) override;

private:
    void ShowPrompt(); // of the part that is active

    SmartPtr<ZOxSelectionSet> m_triadSegments;
};

// The user picks a point of the model towards which an axis points from then on.
class CGUCSAssocDirPointSelectorState : public CGUCSSelectorState
{
public:
    using CGUCSSelectorState::CGUCSSelectorState;

    YUxEventTarget* OnActivate() override;
    YUxTargetStatus OnSelect(const SmartPtr<VOxSelection>& candidate,
                             const SmartPtr<ZOxSelectionSet>& highlight) override;
    YUxTargetStatus OnAccept(const SmartPtr<ZOxSelectionSet>& pick, YUxEvent* event) override;
    bool OnNoSelect(YUxEvent* event) override;

protected:
    YUxTargetStatus OnViewKey(int keyClass) override;
    bool OnFieldKey(int keyClass, ZOxHeadsUpDisplayEditField* field) override;
};

// The user picks a point towards which an axis turns once.
class CGUCSDirPointSelectorState : public CGUCSSelectorState
{
public:
    using CGUCSSelectorState::CGUCSSelectorState;

    YUxEventTarget* OnActivate() override;
    YUxTargetStatus OnAccept(const SmartPtr<ZOxSelectionSet>& pick, YUxEvent* event) override;

protected:
    YUxTargetStatus OnViewKey(int keyClass) override;
    bool OnFieldKey(int keyClass, ZOxHeadsUpDisplayEditField* field) override;
};
