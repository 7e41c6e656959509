#include "ZOUI/Files/DocManagerUI.h"

#include "MFC/Resources.h"
#include "Windows/Styles.h"
#include "ZOSrv/App.h"
#include "ZOSrv/DocManager.h"
#include "ZOSrv/DocTemplate.h"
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
    JAxPath::SplitInputPath(dialog.GetPathName(), fileName, state);
    // What was chosen for the file before counts no more.
    if (ZOxApp* app = ZOxUtil::GetApp();
        app && (!state.empty() || dynamic_cast<const ZOxPartAssemblyFileOptions*>(app->GetCurrentFileOptions())))
        app->SetCurrentFileOptions(state.empty() ? nullptr : std::make_unique<ZOxPartAssemblyFileOptions>(state));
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
    ZOxOpenEditor::TakeOver();
    if (document->GetPathName().empty())
        return SaveDocumentAs(document);
    const JAxResult result = document->Save(document->GetPathName());
    result.PostResult();
    return result.IsOk();
}

bool ZOxDocManagerUI::SaveDocumentAs(ZOxSceneDoc* document)
{
    ZOxOpenEditor::TakeOver();
    std::wstring path = document->GetPathName().empty() ? document->GetTitle() : document->GetPathName();
    const ZOxDocTemplate* type = ZOxDocManager::FindDocTemplate(*document);
    if (!DoPromptFileName(path, IDS_SAVE_FILE, OFN_OVERWRITEPROMPT | OFN_OFFERED_TYPE, KAxUtilTypes::SaveFile,
                          ZOxDocTemplate::GetFileFilter({document->GetDocumentType()}), type ? type->extension : L""))
        return false;
    const JAxResult result = document->Save(path);
    result.PostResult();
    return result.IsOk();
}
