// The working step of the measure tool: takes the user's picks, has them measured, and shows what came out.
//
// Its operations stand in two sources: MeasureDlgState.cpp runs the tool and keeps the picks, MeasureEvaluation.cpp
// decides what a mode makes of them.
#pragma once

#include "Control/Hosted/UIMDialogState.h"
#include "KU/SelectionSet.h"
#include "VOData/Selection.h"
#include "WyKernel/Unit.h"
#include "tqu/Owned.h"

#include <memory>
#include <vector>

class MessageTranslator;
class QVxMeasureCmdState;
class QVxMeasureDisplayListNode;
class QVxMeasureRenderObserver;
class QVxMeasureRestartBulletin;
class QVxMeasureSelState;
class QVxMeasurement;
class QVxUIMMeasureDialog;
class VOxSceneView;
class ZOxSelectionFilter;

// The unit in which results are repeated. One for the whole process: the user's choice outlives the dialog.
struct DualUnit
{
    enum ECode : int16_t // documents hold the codes
    {
        None = 0,
        Inch = 1,
        Foot = 2,
        Centimetre = 3,
        Millimetre = 4,
        Metre = 5,
        Micron = 6,
        FractionalFoot = 7,
    };

    virtual ~DualUnit() = default;

    static KYxUnitSimple GetUnit(int code); // none for None

    int16_t code = None;
};

// What a mode can do with the objects that were selected before the tool started.
enum EMeasurePreSelStauts : uint32_t
{
    PreSelNotEvaluated = 0,
    PreSelOneForDistance = 1, // it suits the current priority
    PreSelTwoForDistance = 2, // of faces and edges
    PreSelTwoParts = 3,
    PreSelTwoComponents = 4, // also a part and a component
    PreSelLineForAngle = 5,
    PreSelPlaneForAngle = 6,
    PreSelTwoForAngle = 7,
    PreSelThreePoints = 8,
    PreSelAreas = 10,
    PreSelUnusable = 11,
    PreSelReset = 12, // the next single pick starts a measurement
};

class QVxMeasureDlgState : public QVxUIMDialogState
{
    DECLARE_MESSAGE_MAP()

public:
    // How adjustor and picking step find the state. Null inside once the state has ended.
    using Cell = std::shared_ptr<QVxMeasureDlgState*>;

    struct Picks
    {
        SmartPtr<VOxSelection> first, second;      // the second is always the latest
        SmartPtr<VOxSelection> vertex;             // of an angle between three points
        std::vector<SmartPtr<VOxSelection>> areas; // all whose sum is measured, when there are several

        const SmartPtr<VOxSelection>& GetLast() const { return second ? second : first; }
    };

    enum EClearReason : int
    {
        KeepMeasuring = 2, // the filter is built anew
    };

    QVxMeasureDlgState(QVxMeasureCmdState* owner, QVxUIMCommand* command);
    ~QVxMeasureDlgState() override;

    // --- What the tool does now
    uint32_t GetDistAngle() const { return m_mode; } // a QVxMeasurement::EDistAngleType
    void SetDistAngle(uint32_t mode);
    bool IsDistance() const; // whatever its priority
    bool GetDialogUse() const;
    QVxMeasureCmdState* GetCmdState() const { return m_owner; }
    QVxUIMMeasureDialog* GetMeasureDialog() const { return m_dialog.get(); } // null without one
    QVxMeasurement* GetMeasurement() const { return m_measurement.get(); }   // null while the tool doesn't run
    const Picks& GetPicks() const { return m_picks; }
    bool IsThreePointAngle() const { return bool(m_picks.vertex); }
    bool GetDocumentFlagA() const { return m_documentFlagA; } // the document is flat

    EMeasurePreSelStauts GetPreSelSetStatus() const { return m_preSelectionStatus; }
    void SetPreSelSetStatus(const SmartPtr<ZOxSelectionSet>& preSelection);

    // --- What the inference asks about the picks so far
    bool NoPreviousSelections() const { return !m_picks.vertex && !m_picks.first && !m_picks.second; }
    bool PreviousSelectionExists() const { return !NoPreviousSelections(); }
    bool PreviousSelectionIsPoint() const;
    bool PreviousSelectionIsParallel(const SmartPtr<VOxSelection>& selection) const;
    bool PreviousSelectionIsEqual(const SmartPtr<VOxSelection>& selection) const;
    bool IsPickedAgain(const SmartPtr<VOxSelection>& selection) const; // which has no distance or angle to itself
    bool PreviousSelectionIsPointCloudType2() const;
    bool SelectionIsFullCircle(const SmartPtr<VOxSelection>& selection) const;
    SmartPtr<ZOxSelectionSet> GetSelectionSet() const { return m_currentSet; }
    ZOxSelectionFilter* GetSelectionFilter() const; // null while nothing is picked

    // --- The user's choices
    void OnDistance(); // the priorities of distances
    void OnPartPriority();
    void OnComponentPriority();
    bool GetSketchLoops() const { return m_sketchLoops; } // a curve of a sketch offers its loop too
    void SetSketchLoops(bool offer) { m_sketchLoops = offer; }
    int16_t GetLinearPrecision() const { return m_linearPrecision; } // -1: that of the document
    void SetLinearPrecision(int16_t precision) { m_linearPrecision = precision; }
    int16_t GetAnglePrecision() const { return m_anglePrecision; }
    void SetAnglePrecision(int16_t precision) { m_anglePrecision = precision; }
    void UpdateCursor(); // it tells whether results are shown as fractions
    DualUnit* GetDualUnit() const { return m_dualUnit; }
    void SetDualUnit(DualUnit* unit) { m_dualUnit = unit; } // not owned

    // --- Picks and results
    void SetMeasureSelection(const SmartPtr<VOxSelection>& pick); // the user has accepted it
    void SetShiftHeld(bool isHeld) { m_isShiftHeld = isHeld; }    // at the pick that comes
    void SetDialogTitle(const SmartPtr<VOxSelection>& pick);      // also without one
    bool ProcessMeasurement(); // false: the picks can't be measured, and the record holds nothing
    void MeasureAgain();       // the last result, since something else is wanted of it
    void ClearSelections(int64_t reason);
    void Restart(bool isByShortcut);                                   // forgets what was picked; not without a dialog
    void StopMeasuring() { m_isEnding = true; }                        // when the picking step has ended
    void SwapPreviousSelections() { std::swap(m_picks, m_lastPicks); } // with those of the last result; twice: nothing
    UINT GetStatusMessage() const;                                     // what the user shall do next
    bool IsPreSelectionComplete() const;                               // with what the current set holds

    // --- The graphics of the result
    TQuRef<QVxMeasureDisplayListNode> GetDisplayNode() const { return m_displayNode; }
    void InvalidateDisplay();
    void OnViewDestroyed() { m_view = nullptr; }
    void AddBulletin(QVxMeasureRestartBulletin* bulletin) { m_bulletins.push_back(bulletin); }
    void RemoveBulletin(QVxMeasureRestartBulletin* bulletin) { std::erase(m_bulletins, bulletin); }
    void OnDisplayLost(); // the transaction that made the node was taken back

    YUxEventTarget* OnActivate() override;
    void OnTerminate(int64_t reason) override;
    ZOxState* OnNextState(ZOxState* finished) override;
    ZOxState* OnPreviousState(ZOxState* finished) override;
    void OnChildFinished(ZOxState* child, int64_t reason) override;

    // --- For other modules
    bool PreviousSelectionIsCurve() const;
    bool PreviousSelectionIsLinear() const;

private:
    class KnownPicks;

    // --- Running the tool
    void OnDialogCommit();
    void OnDialogCancel();
    void OnDone() override;
    void OnMeasureRestart() { Restart(true); }
    void Initialise();
    void End(int64_t reason);
    void CreateSelectionSets();
    void HighlightPicks(); // in the colours that tell their order
    void RememberPicks();  // so that the state hears when they are gone
    void OnPicksLost();
    void DetachBulletins();

    // --- Evaluation
    EMeasurePreSelStauts EvaluateDistance(const ZOxSelectionSet& selections);
    EMeasurePreSelStauts EvaluateAngle(const ZOxSelectionSet& selections) const;
    EMeasurePreSelStauts EvaluateArea(const ZOxSelectionSet& selections) const;
    void StartDisplay(); // of a new measurement
    void MeasureThreePoints();
    void ForgetPicks();
    bool Measure(const SmartPtr<VOxSelection>& first); // with the other picks
    void MeasureAndShow();
    void UpdateDistanceResult();
    void UpdateAngleResult();
    void UpdateLoopResult();
    void UpdateAreaResult();
    void ShowResults();
    bool IsMeasurementComplete() const; // for a value edit
    void SendValue();                   // to the one that asked for it

    QVxMeasureCmdState* m_owner;
    std::unique_ptr<QVxUIMMeasureDialog> m_dialog;
    std::unique_ptr<MessageTranslator> m_keys; // while it measures for a field
    std::unique_ptr<QVxMeasureSelState> m_selectionState;
    SmartPtr<ZOxSelectionSet> m_currentSet;
    SmartPtr<ZOxSelectionSet> m_previousSets[3]; // in the primary, secondary and tertiary colour
    std::unique_ptr<KnownPicks> m_knownPicks;
    Picks m_picks;
    Picks m_lastPicks; // of the last result, whatever was measured
    ZOxState* m_activeChild = nullptr;
    ZOxState* m_nextChild = nullptr; // null ends the command
    uint32_t m_mode = 0;
    bool m_isInitialised = false;
    bool m_isEnding = false;
    bool m_isFresh = false; // nothing was measured since the last clear
    bool m_isValueSent = false;
    Cell m_cell;
    std::unique_ptr<QVxMeasurement> m_measurement;
    std::vector<QVxMeasureRestartBulletin*> m_bulletins; // not owned
    TQuOwned<QVxMeasureDisplayListNode> m_displayNode;
    VOxSceneView* m_view = nullptr; // that shows the result
    ZOxSceneDoc* m_document = nullptr;
    bool m_documentFlagA = false, m_documentFlagB = false;
    int16_t m_linearPrecision = -1, m_anglePrecision = -1;
    DualUnit* m_dualUnit = nullptr;
    EMeasurePreSelStauts m_preSelectionStatus = PreSelNotEvaluated;
    int m_preSelectionCount = 0; // that the status was found for; -1: unusable
    bool m_dropFirstPick = false;
    std::unique_ptr<QVxMeasureRenderObserver> m_renderObserver;
    bool m_isShiftHeld = false;
    bool m_isPointPair = false;
    bool m_sketchLoops = true;
};
