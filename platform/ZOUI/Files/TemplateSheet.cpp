/*
 * Runs a file dialog and keeps the chosen path only on IDOK, so a cancelled one leaves the earlier
 * path as it was.
 */
#include "ZOUI/Files/TemplateSheet.h"

#include "Windows/Styles.h"
#include "ZOSrv/Preferences/Preferences.h"
#include "ZOSrv/Util.h"

intptr_t ZOxTemplateSheet::DoModal()
{
    // Title "Part" and filter "*.qpk;" give "Part|*.qpk;|".
    ZOxFileDialog dialog(true, {}, {}, OFN_FILEMUSTEXIST, m_title + L"|" + m_filter + L"|");
    dialog.SetTitle(m_title);
    dialog.SetInitialDir(KAxUtil::GetPreferences()->GetFilePreferences()->GetTemplateDir());
    const intptr_t answer = dialog.DoModal();
    if (answer == IDOK)
        m_file = dialog.GetPathName();
    return answer;
}
