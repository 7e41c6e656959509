// Colours faces by how they bend.
#pragma once

#include "Command/Analysis/AnalysisCmd.h"

class QVxATGaussianCmd : public QVxATBaseCmd
{
    DECLARE_MESSAGE_MAP()

public:
    using QVxATBaseCmd::QVxATBaseCmd;

    void OnActivate() override;
};
