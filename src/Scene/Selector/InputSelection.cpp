/*
 * Constructor and destructor keep the count that InstancesExist reads, so a handle counts for as
 * long as its selection object lives.
 */
#include "Scene/Selector/InputSelection.h"

#include "Scene/Selector/Resources.h"

constinit const VOxSelectionRecord WAxSelection::kRecord{.type = 329, .name = MSG_INPUT_HANDLE};

int WAxSelection::s_count = 0;

WAxSelection::WAxSelection(const VOxScenePath& path, const PkGePoint3d& point) : VOxSelection(path, point)
{
    ++s_count;
    IsModifier(true);
}

WAxSelection::~WAxSelection()
{
    --s_count;
}
