// Keeps a pick for playing it again: where and how it was made, and which of the candidates was taken in the end.
#pragma once

#include "VO/SelectionOptions.h"
#include "VO/ToleranceFigurer.h"

#include <memory>

class VOxSelectionController
{
public:
    static VOxSelectionController* Get();

    // It records while it has options. Picks use those in place of their own.
    bool IsRecording() const { return m_recordOptions != nullptr; }
    VOxSelectionOptions* GetRecordSelectionOptions() const { return m_recordOptions.get(); }
    void SetSelectionOptions(std::unique_ptr<VOxSelectionOptions> options) { m_recordOptions = std::move(options); }

    void RecordSelection(const PkGePoint3d& point, const VOxToleranceFigurer& figurer);
    void RecordNextSelection(int index) { m_next = index; } // Select Other went on to that candidate

    const PkGePoint3d& GetReplaySelectionPoint() const { return m_point; }
    const VOxSelectionOptions& GetReplaySelectionOptions() const { return m_options; }
    int GetReplayNextSelection() const { return m_next; }
    bool IsReplayPerspective() const { return m_figurer.IsPerspective(); }
    const PkGeVector3d& GetReplayToleranceFigurerViewDir() const { return m_figurer.GetViewDirection(); }
    const PkGePoint3d& GetReplayToleranceFigurerEyePoint() const { return m_figurer.GetEyePoint(); }
    double GetReplayToleranceFigurerBaseTol() const { return m_figurer.GetBaseTolerance(); }

private:
    std::unique_ptr<VOxSelectionOptions> m_recordOptions;
    PkGePoint3d m_point;
    VOxToleranceFigurer m_figurer;
    VOxSelectionOptions m_options;
    int m_next = 0;
};
