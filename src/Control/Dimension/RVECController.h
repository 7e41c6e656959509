// Connects a value edit with the view: while the controller runs, a click on a dimension there puts the name of its
// parameter into the edit, and what the user measures becomes its text.
//
// It is a state that a command runs as one of its own, and the edit's notify target: the commands of the edit's menu
// work through it. What it doesn't handle itself goes on to a target of the command.
#pragma once

#include "Control/Dimension/RVECTouchHandler.h"
#include "Control/ValueEntry/RealEditCtrlBase.h"
#include "KU/SelectionSet.h"
#include "ZOUI/Command/State.h"

#include <functional>

class QVxSelectorState;
class RVECControllerImpl;

// What the controller's steps report, beside the messages of ValueDelivery.h. The first ones reach the command's
// target.
enum ERVECControllerNotification : UINT
{
    RVEC_DIMENSIONS_SHOWN = 34815, // of a feature that was picked for it
    RVEC_CONTROLLER_ENDED = 34832,
    RVEC_KEY_IN_VIEW = 34833,       // YUxEvent
    RVEC_CLICK_IN_VIEW = 34834,     // when the button is up again
    RVEC_CONTROLLER_WANTED = 34940, // with its edit: it has to run for what the user wants
    RVEC_LOCK_SELECTION = 34936,    // bool: the edit keeps what is selected in it while the user picks
};

class QVxRVECController : public ZOxComplexState
{
public:
    // With a selector state of the command's own, its picks and those of dimensions work at the same time.
    explicit QVxRVECController(bool deleteFeatureDimNode = true, QVxSelectorState* aggregated = nullptr);
    ~QVxRVECController() override;

    // --- Who is connected
    QVxRealEditCtrlBase* GetRVEC() const;
    void SetRVEC(QVxRealEditCtrlBase* edit);   // not owned; forgotten when it is destroyed
    void SetNonRVECTarget(CCmdTarget* target); // hears what isn't the edit's business
    void UseAlternateTarget(bool use);         // texts go to that target too, instead of into the edit
    CCmdTarget* GetMessageTarget() const;      // takes the messages of ValueDelivery.h

    // --- How it works
    enum EInitialState : int
    {
        TouchDimension = 0,
        Measure = 1,
        ShowDimensions = 2, // of a feature that is picked first
    };
    enum EMeasureType : uint32_t
    {
        MeasureByValue = 0, // a distance, or an angle for an edit that takes one
        MeasureAngle = 1,
        MeasureLoopLength = 2,
        MeasureArea = 3,
    };
    void SetMeasureType(EMeasureType type);
    void SetFinishOnSatisfied(bool finish); // ends after one touch
    void SetAggregatedSelectorState(QVxSelectorState* state);
    void SetDefaultPromptCallback(std::function<CString()> callback);
    const SmartPtr<ZOxFilterItem>& SpecialFilterItem() const;
    void SpecialFilterItem(SmartPtr<ZOxFilterItem> item);           // such picks are for the command, not for the edit
    void ExcludeSelectionSet(SmartPtr<ZOxSelectionSet> selections); // can't be touched
    bool AddTouchHandler(QVxRVECTouchHandler* handler);             // owned from now on; false when it is there already

    // --- What came of it
    void ResetCachedDimValue();

    // --- Driving it
    void ActivateSubState(ZOxState* state, int64_t reason); // null: the initial one
    void OnTyped(); // by the user, who no longer wants what he was measuring or looking for

    CWnd* GetDialogBesideView() const override; // what holds the edit
    YUxEventTarget* OnActivate() override;
    void OnTerminate(int64_t reason) override;
    ZOxState* OnNextState(ZOxState* finished) override;
    ZOxState* OnPreviousState(ZOxState*) override { return nullptr; }
    void OnChildFinished(ZOxState* child, int64_t reason) override;

    // --- For other modules
    bool UseAlternateTarget() const;
    void SetInitialState(EInitialState state);
    void SetMeasureFullPrecisionDiameter(bool isFullPrecision); // with all digits, and of something round its diameter
    void SetMeasureCrossDoc(bool isAcross);                     // by the default command of the document in front
    const SmartPtr<ZOxSelectionSet>& ExcludeSelectionSet() const;
    double GetCachedDimValue() const; // of the last text that was put in; the largest number before
    ZOxSelectionFilter* ActiveFilter() const;
    SmartPtr<ZOxSelectionSet> ActiveSelectionSet() const;
    // Shows the dimensions of the feature in the set, as if it had been picked for that.
    void RedisplayDimensionsforWAx(const SmartPtr<ZOxSelectionSet>& feature);

private:
    std::unique_ptr<RVECControllerImpl> m_impl;
};
