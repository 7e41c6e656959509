// The rows of the Parameters dialog for the debug tools, as they were when somebody asked.
#pragma once

#include "Command/Parameters/TreeListControl.h"
#include "tqu/TempDumpObj.h"

class QVxParameterTreeDumpObj : public TQuTempDumpObj
{
public:
    explicit QVxParameterTreeDumpObj(const QVxTreeListControl& tree);
};

class QVxParameterFolderDumpObj : public TQuTempDumpObj
{
public:
    explicit QVxParameterFolderDumpObj(const ParamTreeFolder& folder);
};
