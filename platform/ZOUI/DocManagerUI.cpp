#include "ZOUI/DocManagerUI.h"

#include "MFC/Resources.h"
#include "Windows/Styles.h"
#include "ZOSrv/SceneDoc.h"

ZOxDocManagerUI* ZOxDocManagerUI::Get()
{
    static ZOxDocManagerUI manager;
    return &manager;
}

bool ZOxDocManagerUI::DoPromptFileName(std::wstring& fileName, UINT titleId, DWORD flags,
                                       KAxUtilTypes::EFileDialogType type, const std::wstring& filter,
                                       const std::wstring& defaultExtension)
{
    ZOxFileDialog dialog(type == KAxUtilTypes::OpenFile, defaultExtension, fileName, flags, filter);
    CString title;
    title.LoadString(titleId);
    dialog.SetTitle(title);
    if (dialog.DoModal() != IDOK)
        return false;
    fileName = dialog.GetPathName();
    return true;
}

ZOxDocManagerUI::OpeningUnrelatedDocument::OpeningUnrelatedDocument(const std::wstring& invokingCommand)
{
    Get()->m_isOpeningUnrelatedDocument = true;
    Get()->m_invokingCommand = invokingCommand;
}

ZOxDocManagerUI::OpeningUnrelatedDocument::~OpeningUnrelatedDocument()
{
    Get()->m_isOpeningUnrelatedDocument = false;
    Get()->m_invokingCommand.clear();
}

bool ZOxDocManagerUI::SaveDocument(ZOxSceneDoc* document)
{
    std::wstring path = document->GetPathName();
    if (path.empty()) {
        path = document->GetTitle();
        if (!DoPromptFileName(path, IDS_SAVE_FILE, OFN_OVERWRITEPROMPT, KAxUtilTypes::SaveFile, {}, {}))
            return false;
    }
    const JAxResult result = document->Save(path);
    result.PostResult();
    return result.IsOk();
}
