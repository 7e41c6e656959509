// The step in which the user picks what a cross-section analysis cuts: one planar face or work plane, from which its
// sections are placed and whose plane can be dragged, or the planes themselves.
#pragma once

#include "Command/Analysis/AnalysisSelState.h"
#include "KU/SelectionFilter.h"

class QVxATCSSelState : public QVxATSelState
{
public:
    QVxATCSSelState(QVxATCmdState& owner, QVxATCrossSectionData& data, const SmartPtr<ZOxSelectionSet>& selections);
    ~QVxATCSSelState() override;

    YUxEventTarget* OnActivate() override;
    YUxTargetStatus OnSelect(const SmartPtr<VOxSelection>& candidate,
                             const SmartPtr<ZOxSelectionSet>& highlight) override;
    YUxTargetStatus OnAccept(const SmartPtr<ZOxSelectionSet>& pick, YUxEvent* event) override;
    bool IsFinished() const override; // one pick is enough to place sections
    void OnStoredPicksLoaded() override;

    QVxATCmdState& GetOwner() const { return m_owner; }
    QVxATCrossSectionData& GetSectionData() const { return m_data; }

private:
    void UpdateHandles();

    QVxATCmdState& m_owner;
    QVxATCrossSectionData& m_data;
    ZOxSelectionFilter m_filter;
    SmartPtr<VOxSelection> m_dragged; // has the handle; others may keep the selection longer than this state lasts
};
