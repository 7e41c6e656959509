// Commands for developers that concern the process as a whole.
#pragma once

#include "MFC/Dialog.h"
#include "ZOUI/Command/DocCmd.h"

class QVxDebugAdjustWorkingSetCmd : public ZOxDocCmd
{
    DECLARE_MESSAGE_MAP()

public:
    explicit QVxDebugAdjustWorkingSetCmd(ZOxSceneDoc* document) : ZOxDocCmd(document, false) {}

    void OnActivate() override;
    YUxTargetResolver* GetResolver() override { return nullptr; }
};

// Writes the report that a crash leaves. Nothing ends.
class QVxCrashReportCmd : public ZOxDocCmd
{
    DECLARE_MESSAGE_MAP()

public:
    explicit QVxCrashReportCmd(ZOxSceneDoc* document) : ZOxDocCmd(document, false) {}

    void OnActivate() override;
    YUxTargetResolver* GetResolver() override { return nullptr; }
};

// How much memory the process may take.
class AdjustWorkingSetDlg : public CDialog
{
public:
    explicit AdjustWorkingSetDlg(CWnd* parent);

    BOOL OnInitDialog() override;

protected:
    void DoDataExchange(CDataExchange* exchange) override;
    void OnOK() override;

private:
    UINT m_minimum, m_maximum, m_now; // kilobytes
};
