// Finds the point of the model that the navigation tools turn about or zoom to.
#pragma once

#include "KU/SelectionFilter.h"
#include "VO/ZorloNavToolSelector.h"

class QVxZorloNavCmdSelector : public VOxZorloNavToolSelector
{
public:
    bool Select(VOxSceneView* view, const PkGePoint3d& start, const PkGeVector3d& direction,
                PkGePoint3d& found) override;
    void InitFilters() override;

private:
    ZOxSelectionFilter m_filter;
};
