/*
 * Fills the list of replacements by asking the user for each lost file, and leaves the change
 * itself to the base class. ValidateInputs goes through the unresolved references first, then the
 * other lost files and the lost pictures. Each goes through the same search, which tries the
 * folder of the latest answer before it shows a dialog. An answer counts only once Check has
 * accepted it.
 */
#include "QvSrv/Document/ResolveFileRequest.h"

#include "MFC/Resources.h"
#include "MvMaterialUI/Editors/Resources.h"
#include "QvSrv/Document/ModelStateUtil.h"
#include "QvSrv/Document/Resources.h"
#include "Windows/System/Path.h"
#include "ZOSrv/AppearancePictures.h"
#include "ZOSrv/DocManager.h"
#include "ZOSrv/DocTemplate.h"
#include "ZOSrv/DocUtil.h"
#include "ZOSrv/Path.h"
#include "ZOSrv/Representation.h"
#include "ZOSrv/RequestArguments.h"
#include "ZOSrv/SceneDoc.h"
#include "ZOSrv/Util.h"
#include "ZOUI/DocUtil.h"
#include "ZOUI/Files/FileDialog.h"

#include <algorithm>
#include <map>

IMPLEMENT_CHANGE_REQUEST(QVxResolveFileRequest, QVxReplaceReferenceReq, L"ResolveFile")

QVxResolveFileRequest::QVxResolveFileRequest() : QVxReplaceReferenceReq(MSG_QV_RESOLVE_FILE, {}) {}

JAxResult QVxResolveFileRequest::Script(ZOxSceneDoc* document)
{
    return m_replacements.empty() ? JAxResult() : QVxReplaceReferenceReq::Script(document); // the user didn't want to
}

JAxResult QVxResolveFileRequest::ValidateInputs(ZOxSceneDoc* document)
{
    // A request that already has its answers, or one that is replayed, must not show dialogs; its
    // files are checked like those of any replacement.
    if (!m_replacements.empty() || KAxUtil::GetTranscriptMgr()->IsReplaying())
        return QVxReplaceReferenceReq::ValidateInputs(document);

    std::map<uint32_t, std::wstring> answers; // by the numbers of the lost files
    std::wstring folder = FromPath(ToPath(document->GetPathName()).parent_path());
    bool hasMoved = false;
    const auto find = [&](const std::wstring& lost) {
        const std::wstring there = FromPath(ToPath(folder) / ToPath(lost).filename());
        // Tried only after a first answer. If the user found a.png in the folder New, a lost b.png
        // is looked for there and taken without a question, provided that it passes the check.
        if (hasMoved && JAxPath::FileExists(there) && CheckAsItIs(*document, lost, there).IsOk())
            return there;
        const std::wstring answer = Ask(*document, lost, folder);
        if (!answer.empty()) { // others may have moved there, too
            folder = FromPath(ToPath(answer).parent_path());
            hasMoved = true;
        }
        return answer;
    };
    for (const YAZxReference& lost : KAxUtil::GetDocManager()->GetReferences(*document)) {
        if (lost.isResolved)
            continue;
        // An empty answer is kept too. A file that is lost in several model states is therefore
        // asked for once, even if the user gives up.
        if (!answers.contains(lost.documentId))
            answers[lost.documentId] = find(lost.path);
        const std::wstring& answer = answers[lost.documentId];
        if (answer.empty() || Find(lost.path, lost.rep))
            continue;
        // Check has loaded the accepted document and holds it open, which is why it can be looked
        // up here.
        const ZOxSceneDoc& found = *KAxUtil::GetDocManager()->FindDocument(answer);
        std::wstring state = lost.rep;
        // The old state is kept if it is empty or the new file has it. Otherwise the user chooses
        // another, and if he doesn't, this reference gets no replacement.
        if (state.empty() || ZOxModelState::Has(found, state) ||
            QVxModelStateUtil::Choose(found, state, JAx::LoadJAxMessage(MSG_QV_CHOOSE_STATE, found.GetTitle(), state)))
            m_replacements.push_back({lost.path, lost.rep, answer, state});
    }
    std::vector<std::wstring> others = ZOxDocManager::GetLostFiles(*document);
    // Leaves out what the loop above has settled, and any document that isn't the family file of
    // this one.
    std::erase_if(others, [&](const std::wstring& file) {
        return Find(file, {}) || !(IsOfOtherProgram(file) || FindMember(*document, file));
    });
    // Added after the filter, so the pictures aren't subject to it.
    std::ranges::copy(ZOxAppearancePictures::FindLost(*document), std::back_inserter(others));
    for (const std::wstring& lost : others)
        if (const std::wstring answer = find(lost); !answer.empty())
            m_replacements.push_back({lost, {}, answer, {}});
    return {};
}

// Somebody else may have changed the file that can take the place.
JAxResult QVxResolveFileRequest::CheckAsItIs(const ZOxSceneDoc& document, const std::wstring& lost,
                                             const std::wstring& file)
{
    ZOxDocUtil::FollowFilesOfOthers(file, &document);
    return Check(document, {lost, {}, file, {}});
}

// Until he names a file that can take the place. Empty when he gives up.
std::wstring QVxResolveFileRequest::Ask(const ZOxSceneDoc& document, const std::wstring& lost,
                                        const std::wstring& folder)
{
    const ZOxDocTemplate* kind = ZOxDocManager::FindDocTemplate(lost);
    CString filter;
    if (kind && kind->GetDocString(filter, ZOxDocTemplate::filterName))
        filter += std::wstring(L"|*") + kind->extension + L"|";
    // A lost document is looked for by its own extension. A linked file can be of any type, and
    // what remains is a picture, for which PNG files are offered.
    if (!kind && !FindLinks(document, lost).empty())
        filter.LoadString(IDS_ALL_FILES);
    else if (!kind)
        filter = JAxUtil::LoadJAxMessage(MSG_ASSET_PICTURE_FILES) + L"|*.png|";
    ZOxFileDialog dialog(true, kind ? kind->extension : L"", FromPath(ToPath(lost).filename()),
                         OFN_FILEMUSTEXIST | OFN_HIDEREADONLY, filter);
    dialog.SetTitle(JAx::LoadJAxMessage(MSG_QV_FIND_FILE, FromPath(ToPath(lost).filename())));
    dialog.SetInitialDir(folder);
    // A file that is refused brings up the reason and then the dialog again; only an accepted file
    // or cancelling ends the loop.
    while (dialog.DoModal() == IDOK) {
        const std::wstring answer = JAxPath::PhysicalFilePath(dialog.GetPathName());
        const JAxResult error = CheckAsItIs(document, lost, answer);
        if (error.IsOk())
            return answer;
        JAx::SafeMessageBox(error.GetString(), {}, MB_ICONWARNING);
    }
    return {};
}
