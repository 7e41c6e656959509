#include "ZOUI/DocManagerUI.h"

#include "JAx/Message.h"
#include "MFC/Resources.h"
#include "MFC/String.h"
#include "Windows/Question.h"
#include "ZOSrv/Resources.h"
#include "ZOSrv/SceneDoc.h"
#include "ZOUI/FileBrowser.h"

#include <filesystem>

ZOxDocManagerUI* ZOxDocManagerUI::Get()
{
    static ZOxDocManagerUI manager;
    return &manager;
}

bool ZOxDocManagerUI::DoPromptFileName(std::wstring& fileName, UINT titleId, DWORD flags,
                                       KAxUtilTypes::EFileDialogType type, const std::wstring& filter,
                                       const std::wstring& defaultExtension)
{
    CString title;
    title.LoadString(titleId);
    while (true) {
        const std::optional<std::wstring> answer = TakeAnswer({QuestionKind::File, title, filter, {}, {}});
        ZOxFileBrowser dialog(title, type == KAxUtilTypes::SaveFile, fileName);
        if (answer ? *answer == L"Cancel" : dialog.DoModal() != IDOK)
            return false;
        std::filesystem::path path = answer ? std::filesystem::path(*answer) : dialog.GetPath();
        if (!path.has_extension() && !defaultExtension.empty())
            path.replace_extension(defaultExtension);
        std::error_code error;
        const bool exists = std::filesystem::exists(path, error);
        if (!exists && flags & OFN_FILEMUSTEXIST)
            JAx::SafeMessageBox(JAx::LoadJAxMessage(MSG_ZO_FILE_NOT_FOUND, path.wstring()), title, MB_ICONWARNING);
        else if (!exists || !(flags & OFN_OVERWRITEPROMPT) ||
                 JAx::SafeMessageBox(JAx::LoadJAxMessage(MSG_ZO_REPLACE_FILE, path.wstring()), title,
                                     MB_YESNO | MB_ICONWARNING | MB_DEFBUTTON2) == IDYES) {
            fileName = path.wstring();
            return true;
        }
    }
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
