// The curvature analysis: combs of lines that are laid along faces.
#pragma once

#include "Command/Analysis/AnalysisCmd.h"

class QVxATCurvatureCmd : public QVxATBaseCmd
{
    DECLARE_MESSAGE_MAP()

public:
    using QVxATBaseCmd::QVxATBaseCmd;

    void OnActivate() override { StartNew(std::make_unique<QVxATCurvatureData>(GetDocument())); }
};
