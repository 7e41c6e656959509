// Starts a new cross-section analysis.
#pragma once

#include "Command/Analysis/AnalysisCmd.h"

class QVxATCrossSectionCmd : public QVxATBaseCmd
{
    DECLARE_MESSAGE_MAP()

public:
    using QVxATBaseCmd::QVxATBaseCmd;

    void OnActivate() override;
};
