/*
 * Shows a file dialog for styxml files whose flags, filter and title follow from the open
 * parameter: opening demands an existing file, saving asks before it overwrites one.
 */
#include "Control/Styles/StyleDefinitionFile.h"

#include "Control/Styles/Library/Resources.h"
#include "JAx/Message.h"
#include "ZOUI/Files/FileDialog.h"

bool BrowseStyleDefinitionFile(std::wstring& path, bool open)
{
    ZOxFileDialog dialog(open, L"styxml", path, OFN_HIDEREADONLY | (open ? OFN_FILEMUSTEXIST : OFN_OVERWRITEPROMPT),
                         JAxUtil::LoadJAxMessage(open ? MSG_OPENED_STYLE_FILES : MSG_SAVED_STYLE_FILES));
    CString title;
    title.LoadString(open ? IDS_IMPORT_STYLE_FILE : IDS_EXPORT_STYLE_FILE);
    dialog.SetTitle(title);
    if (dialog.DoModal() != IDOK)
        return false;
    path = dialog.GetPathName();
    return true;
}
