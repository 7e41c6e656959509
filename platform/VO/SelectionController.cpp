/*
 * Holds the one record of a pick that the whole process shares; each new pick replaces it.
 */
#include "VO/SelectionController.h"

VOxSelectionController* VOxSelectionController::Get()
{
    static VOxSelectionController controller;
    return &controller;
}

void VOxSelectionController::RecordSelection(const PkGePoint3d& point, const VOxToleranceFigurer& figurer)
{
    m_point = point;
    m_figurer = figurer;
    // Call this only while IsRecording(): the options are dereferenced unchecked.
    m_options = *m_recordOptions;
    m_next = 0;
}
