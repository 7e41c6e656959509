/*
 * Prompts for a file name and saves documents, through one shared instance. A path that comes back
 * from the prompt is split into the file and a state, and the state goes to the application as the
 * current file options. SaveDocument prompts only for a document without a path and posts the
 * result of the save whether it succeeded or not.
 */
#include "ZOUI/DocManagerUI.h"

#include "MFC/Resources.h"
#include "Windows/Styles.h"
#include "ZOSrv/App.h"
#include "ZOSrv/PartAssemblyFileOptions.h"
#include "ZOSrv/Path.h"
#include "ZOSrv/SceneDoc.h"
#include "ZOUI/OpenEditor.h"
#include "ZOUI/Util.h"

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
    std::wstring state;
    // Only now is fileName changed, so a cancelled prompt leaves the caller's name as it was.
    JAxPath::SplitInputPath(dialog.GetPathName(), fileName, state);
    // What was chosen for the file before counts no more.
    if (ZOxApp* app = ZOxUtil::GetApp();
        app && (!state.empty() || dynamic_cast<const ZOxPartAssemblyFileOptions*>(app->GetCurrentFileOptions())))
        app->SetCurrentFileOptions(state.empty() ? nullptr : std::make_unique<ZOxPartAssemblyFileOptions>(state));
    return true;
}

// The flag and the command stay in the shared instance for as long as this object lives. Use one
// at a time: the end of an inner one clears them for the outer one too.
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
    ZOxOpenEditor::TakeOver();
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
