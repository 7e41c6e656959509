// The step in which the user picks what is measured, with the adjustor that infers other candidates from what lies
// under the cursor.
#pragma once

#include "Command/Measure/MeasureDlgState.h"
#include "Command/Measure/Resources.h"
#include "KU/SelectionFilter.h"
#include "Scene/Selector/SelectAdjustor.h"
#include "Scene/Selector/SelectorState.h"

class QVxMeasureSelState : public QVxSelectorState
{
public:
    QVxMeasureSelState(QVxMeasureDlgState* owner, SmartPtr<ZOxSelectionSet> selectionSet,
                       std::shared_ptr<ZOxSelectAdjustor> adjustor, uint32_t flags);

    void UpdateFilter(int64_t reason); // empties it, and fills it again when measuring goes on
    void ShowCursor(bool isAllowed);   // to pick what is under it

    UINT GetStatusText() const override;
    int GetContextMenu() const override { return IDM_MEASURE; }
    YUxEventTarget* OnActivate() override;
    YUxTargetStatus OnSelect(const SmartPtr<VOxSelection>& candidate,
                             const SmartPtr<ZOxSelectionSet>& highlight) override;
    YUxTargetStatus OnAccept(const SmartPtr<ZOxSelectionSet>& pick, YUxEvent* event) override;
    bool IsFinished() const override;
    // Who points at the face that he has picked first means no edge behind it.
    bool PicksHiddenEdges() const override { return m_owner->NoPreviousSelections(); }
    void OnChangeSelect(const SmartPtr<ZOxSelectionSet>& highlight, YUxEvent* event) override;
    bool OnNoSelect(YUxEvent* event) override;
    YUxTargetStatus OnKeyDown(YUxEvent* event) override;

private:
    QVxMeasureDlgState* m_owner;
    ZOxSelectionFilter m_measureFilter;
};

class QVxMeasureSelAdjuster : public QVxSelectAdjustor
{
public:
    explicit QVxMeasureSelAdjuster(QVxMeasureDlgState::Cell cell) : m_cell(std::move(cell)) {}

    void Adjust(SmartPtr<ZOxSelectionSet> candidates) override;

private:
    QVxMeasureDlgState::Cell m_cell;
};
