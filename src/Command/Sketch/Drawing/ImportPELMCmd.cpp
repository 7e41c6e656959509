/*
 * Asks for a file and passes it to the translator found for its name; a separate static method
 * writes the setting that says whether drawings go into a sketch.
 */
#include "Command/Sketch/Drawing/ImportPELMCmd.h"

#include "Command/Sketch/Drawing/Resources.h"
#include "JAx/Util.h"
#include "MFC/Resources.h"
#include "Util/UIUtil.h"
#include "ZOSrv/App.h"
#include "ZOSrv/AppletManager.h"
#include "ZOSrv/Preferences/Reg.h"
#include "ZOUI/Util.h"

BEGIN_MESSAGE_MAP(WUxImportPELMCmd, ZOxDocCmd)
ON_COMMAND(ID_IMPORT_PELM, OnCommand)
ON_UPDATE_COMMAND_UI(ID_IMPORT_PELM, OnUpdateCommand)
END_MESSAGE_MAP()

void WUxImportPELMCmd::OnActivate()
{
    constexpr int64_t kNothingChosen = 1;
    CString path;
    if (!QVxUIUtil::DoPromptKDRFileName(path, IDS_OPEN_FILE, KAxUtilTypes::OpenFile)) {
        // Every way out must finish the event context; cancelling does so with a code of its own.
        GetEventContext()->Finish(kNothingChosen);
        return;
    }
    if (auto* translator = ZOxAppletManager::GetAppletManager()->GetTranslatorExtensionFromFileName(path)) {
        ZOxApp* app = ZOxUtil::GetApp();
        translator->Import(path, app->GetCurrentFileOptions()).PostResult();
        // Cleared after use, so that the options don't carry over to the next import.
        app->SetCurrentFileOptions(nullptr);
    }
    GetEventContext()->Finish(yux::kDone);
}

bool WUxImportPELMCmd::SetInsertToSketchKey(bool isIntoSketch)
{
    constexpr wchar_t kName[] = L"InsertingIntoSketch";
    HKEY application = nullptr, translator = nullptr, settings = nullptr;
    if (JAxUtil::GetAppRegistryKey(HKEY_CURRENT_USER, application).IsError())
        return true;
    const JAxResult found = ZOxReg::OpenKey(application, JAxUtil::GetTranslatorsKeyString() + L"\\KDR", translator);
    // Closed before the result is tested, so that both ways out release it.
    ZOxReg::CloseKey(application);
    if (found.IsError())
        return true;
    bool isWritten = false;
    if (ZOxReg::CreateKey(translator, kName, settings).IsOk()) { // or opens it
        // The key and the value in it have the same name, and the value is the text TRUE or FALSE.
        isWritten = ZOxReg::Write(settings, kName, std::wstring_view(isIntoSketch ? L"TRUE" : L"FALSE")).IsOk();
        ZOxReg::CloseKey(settings);
    }
    ZOxReg::CloseKey(translator);
    return isWritten;
}
