// Colours faces by how steep they are against the direction in which a mould is pulled off.
#pragma once

#include "Command/Analysis/AnalysisCmd.h"

class QVxATDraftCmd : public QVxATBaseCmd
{
    DECLARE_MESSAGE_MAP()

public:
    using QVxATBaseCmd::QVxATBaseCmd;

    void OnActivate() override;
};
