// Looks for faults in all bodies of a part, or of the parts of an assembly, and shows what it finds.
#pragma once

#include "DebugCommands/Model/DebugReportDlg.h"
#include "ZOUI/Command/DocCmd.h"
#include "ZOUI/Command/TargetResolver.h"

class QVxBodySanityCheckCmd : public ZOxDocCmd
{
    DECLARE_MESSAGE_MAP()

public:
    explicit QVxBodySanityCheckCmd(ZOxSceneDoc* document) : ZOxDocCmd(document, true) {}

    void OnActivate() override;
    YUxTargetResolver* GetResolver() override { return &m_resolver; }

private:
    void OnUpdate(CCmdUI* ui);

    ZOxTargetResolver m_resolver;
    QVxDebugReportDlg m_report;
};
