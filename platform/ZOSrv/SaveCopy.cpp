// Copies of a document, in its own format or in that of another program.
#include "MFC/Resources.h"
#include "Windows/System/Path.h"
#include "Windows/System/Shell.h"
#include "ZOSrv/AppletManager.h"
#include "ZOSrv/DocManager.h"
#include "ZOSrv/DocTemplate.h"
#include "ZOSrv/Preferences/Preferences.h"
#include "ZOSrv/Resources.h"
#include "ZOSrv/SceneDoc.h"
#include "ZOSrv/Util.h"
#include "ZOUI/3DPrintPreviewUtil.h"
#include "ZOUI/Files/DocManagerUI.h"
#include "tqu/TxnMgr.h"

namespace {
// The text names the type in the prompt and is also what the preferences remember. The extension
// has its dot: ".abc" becomes "*.abc" in the filter and is compared with the extension of a path.
struct FileType
{
    std::wstring text, extension;
};

// The one with which the prompt begins comes first.
std::vector<FileType> GetCopyTypes(const ZOxSceneDoc& document, uint32_t flags)
{
    std::vector<FileType> types;
    const bool isForPrinting = flags == ZOxSceneDoc::CopyForPrinting;
    // The own format stands before those of the applets, and is left out when the copy is to be
    // printed.
    if (const ZOxDocTemplate* own = ZOxDocManager::FindDocTemplate(document); own && !isForPrinting) {
        CString text;
        own->GetDocString(text, ZOxDocTemplate::filterName);
        types.push_back({text, own->extension});
    }
    for (const auto& [text, extension] : ZOxAppletManager::GetAppletManager()->GetPrintFileTypes())
        types.push_back({text, extension});
    const std::wstring first =
        isForPrinting
            ? ZOxTranslatorExtension::GetCurrentFileType()
            : KAxUtil::GetPreferences()->GetFileDialogPreferences()->GetLastFilter(ZOxFileDialogPreferences::SaveCopy);
    // The order of the others stays: of A, B and C with C remembered come C, A and B. A remembered
    // text that no type has changes nothing.
    std::ranges::stable_partition(types, [&](const FileType& type) { return type.text == first; });
    return types;
}
} // namespace

// The document stays with its own file: unlike Save with a new path, WriteFile here is followed by
// no change of path, title or saved step.
JAxResult ZOxSceneDoc::WriteCopy(const std::wstring& path)
{
    if (KAxUtil::GetDocManager()->FindDocument(path))
        return Save(path);         // its own file, or it refuses
    TQuTxnMgr::TakeBackPreviews(); // a file holds only what was confirmed
    return ZOxDocManager::WriteFile(*this, path);
}

// Gives back the file in path, or an empty path when the user cancels, the writing fails or an
// export lists no file.
void ZOxSceneDoc::DoFileSaveAsCopy(std::wstring& path, uint32_t flags)
{
    const std::vector<FileType> types = GetCopyTypes(*this, flags);
    std::wstring filter;
    for (const FileType& type : types)
        filter += type.text + L"|*" + type.extension + L"|";
    std::wstring file = FromPath(ToPath(m_path).parent_path() / ToPath(m_title));
    path.clear();
    if (types.empty() ||
        !ZOxDocManagerUI::Get()->DoPromptFileName(file, IDS_SAVE_FILE, OFN_OVERWRITEPROMPT, KAxUtilTypes::SaveFile,
                                                  filter, types.front().extension))
        return;

    // What the file is called decides, not the filter chosen in the prompt.
    const std::wstring extension = FromPath(ToPath(file).extension());
    const auto type = std::ranges::find_if(
        types, [&](const FileType& each) { return CString(each.extension).CompareNoCase(extension) == 0; });
    // An extension that no type has still means the own format, so "box.old" is written as the
    // document itself would be. For printing it ends in the message that nothing translates it.
    const bool isOwn = type == types.end() ? flags != CopyForPrinting
                                           : type->extension == ZOxTranslatorManager::GetFilterExtension(*this);
    std::vector<std::wstring> written;
    JAxResult result;
    if (isOwn) {
        result = WriteCopy(file);
        written.push_back(file);
    } else if (ZOxTranslatorExtension* translator =
                   type == types.end()
                       ? nullptr
                       : ZOxAppletManager::GetAppletManager()->GetTranslatorExtensionFromFileExt(extension))
        result = translator->Export(*this, file, written);
    else
        result = JAxResult(MSG_ZO_NOT_TRANSLATED, {file});
    result.PostResult();
    if (result.IsError() || written.empty())
        return;
    path = file;
    // Printing takes its first type from elsewhere, so its choice must not replace the one
    // remembered for copies.
    if (type != types.end() && flags != CopyForPrinting)
        KAxUtil::GetPreferences()->GetFileDialogPreferences()->SetLastFilter(ZOxFileDialogPreferences::SaveCopy,
                                                                             type->text);
    if (ZOx3DPrintPreviewUtil::In3DPrint())
        for (const std::wstring& each : written)
            ShellExecute(L"print", ToPath(each)); // the service takes it from there
}
