#include "ZOUI/UIUtil.h"

#include "MFC/CmdUI.h"
#include "ZOUI/MainFrame.h"
#include "ZOUI/Util.h"

bool ZOxUIUtil::IsCommandEnabled(UINT id)
{
    ZOxMainFrame* frame = ZOxUtil::GetMainFrameWindow();
    if (!frame)
        return false;
    CTestCmdUI ui;
    ui.m_nID = id;
    ui.DoUpdate(frame, TRUE);
    return ui.m_isEnabled;
}
