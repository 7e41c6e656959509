/*
 * Prompts for file names and saves documents, asking the user before it replaces what others have
 * written. SaveDocument and SaveDocumentAs settle the path and the consent, and SaveDocumentTo
 * does the common rest: it clears the components first, then the target, then writes. An agreement
 * is tied to a ZOxFileDialog::Time of the file, which is compared again before writing, since a
 * file can change while a question is open. Saving elsewhere is a possible answer, so these
 * functions call one another recursively.
 */
#include "ZOUI/Files/DocManagerUI.h"

#include "JAx/Message.h"
#include "MFC/Resources.h"
#include "Windows/Styles.h"
#include "Windows/System/Path.h"
#include "ZOSrv/App.h"
#include "ZOSrv/DocManager.h"
#include "ZOSrv/DocTemplate.h"
#include "ZOSrv/DocumentPart.h"
#include "ZOSrv/PartAssemblyFileOptions.h"
#include "ZOSrv/Path.h"
#include "ZOSrv/Resources.h"
#include "ZOSrv/SceneDoc.h"
#include "ZOSrv/Util.h"
#include "ZOUI/OpenEditor.h"
#include "ZOUI/Util.h"
#include "tqu/RepDocument.h"

#include <algorithm>
#include <filesystem>
#include <map>

ZOxDocManagerUI* ZOxDocManagerUI::Get()
{
    static ZOxDocManagerUI manager;
    return &manager;
}

bool ZOxDocManagerUI::DoPromptFileName(std::wstring& fileName, UINT titleId, DWORD flags,
                                       KAxUtilTypes::EFileDialogType type, const std::wstring& filter,
                                       const std::wstring& defaultExtension, ZOxFileDialog::Time* time)
{
    ZOxFileDialog dialog(type == KAxUtilTypes::OpenFile, defaultExtension, fileName, flags, filter);
    CString title;
    title.LoadString(titleId);
    dialog.SetTitle(title);
    if (dialog.DoModal() != IDOK)
        return false;
    if (time)
        *time = dialog.GetTime();
    std::wstring state;
    JAxPath::SplitInputPath(dialog.GetPathName(), fileName, state);
    // What was chosen for the file before counts no more.
    if (ZOxApp* app = ZOxUtil::GetApp();
        app && (!state.empty() || dynamic_cast<const ZOxPartAssemblyFileOptions*>(app->GetCurrentFileOptions())))
        app->SetCurrentFileOptions(state.empty() ? nullptr : std::make_unique<ZOxPartAssemblyFileOptions>(state));
    return true;
}

// Belongs in the scope that opens the document. These objects don't nest, as the first one to end
// clears the flag and the command.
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

namespace {
bool AskForPath(const ZOxSceneDoc& document, std::wstring& path, ZOxFileDialog::Time& time)
{
    path = document.GetPathName().empty() ? document.GetTitle() : document.GetPathName();
    const ZOxDocTemplate* type = ZOxDocManager::FindDocTemplate(document);
    return ZOxDocManagerUI::Get()->DoPromptFileName(path, IDS_SAVE_FILE, OFN_OVERWRITEPROMPT, KAxUtilTypes::SaveFile,
                                                    ZOxDocTemplate::GetFileFilter({document.GetDocumentType()}),
                                                    type ? type->extension : L"", &time);
}
} // namespace

// Somebody else may have written the file since it was read.
ZOxDocManagerUI::EConsent ZOxDocManagerUI::AskToReplace(ZOxSceneDoc& document)
{
    if (!document.HasFileOfOthers())
        return EConsent::Given;
    const std::wstring name = FromPath(ToPath(document.GetPathName()).filename());
    const int answer = JAx::SafeMessageBox(JAx::LoadJAxMessage(MSG_ZO_FILE_OF_OTHERS, name), {},
                                           MB_YESNOCANCEL | MB_ICONWARNING | MB_DEFBUTTON2);
    std::wstring path;
    ZOxFileDialog::Time time;
    // No means saving under another name. If a step of that fails or is cancelled, the answer is
    // still IDNO and ends as Refused below. After SavedElsewhere the caller mustn't save again.
    if (answer == IDNO && ZOxOpenEditor::TakeOver() && AskForPath(document, path, time) &&
        SaveDocumentTo(document, path, time))
        return EConsent::SavedElsewhere;
    return answer == IDYES ? EConsent::Given : EConsent::Refused;
}

// Others may write the file while the user is asked: then he is asked again.
static bool MayStillReplace(const std::wstring& path, ZOxFileDialog::Time& time)
{
    // The new time is taken over before the question, so a write during the question shows up as
    // another difference. If the user agreed to time 1 and the file has time 2, he is asked; if it
    // has time 3 by then, he is asked again. The reference hands the last agreed time on to the
    // save.
    for (auto now = ZOxFileDialog::TimeOf(path); now != time; now = ZOxFileDialog::TimeOf(path)) {
        time = now;
        if (!ZOxFileDialog::MayReplace(path))
            return false;
    }
    return true;
}

// While one question is open, others may write the files of which nobody has asked, or already has.
bool ZOxDocManagerUI::MayReplaceComponents(const ZOxSceneDoc& document)
{
    std::map<std::wstring, ZOxFileDialog::Time> agreed;
    const auto isToAsk = [&](const ZOxSceneDoc* each) {
        const auto known = agreed.find(each->GetPathName());
        return each->HasFileOfOthers() &&
               (known == agreed.end() || known->second != ZOxFileDialog::TimeOf(each->GetPathName()));
    };
    while (true) {
        // The components are fetched anew in each round, because an answer can save one elsewhere
        // and so change the list.
        const std::vector<ZOxSceneDoc*> components = document.GetComponentsToSave();
        const auto next = std::ranges::find_if(components, isToAsk);
        if (next == components.end())
            return true;
        const std::wstring path = (*next)->GetPathName();
        // Recorded before the question: a component written while it is open no longer matches and
        // is asked about again, while one with an unchanged time isn't.
        agreed[path] = ZOxFileDialog::TimeOf(path);
        if (AskToReplace(**next) == EConsent::Refused)
            return false;
    }
}

bool ZOxDocManagerUI::SaveDocumentTo(ZOxSceneDoc& document, const std::wstring& path, ZOxFileDialog::Time time)
{
    if (!MayReplaceComponents(document))
        return false;
    // The list is taken after the questions, which may have changed it. The target's time is
    // checked last, to keep the span until Save short.
    std::vector<ZOxSceneDoc*> saved = document.GetComponentsToSave();
    saved.push_back(&document);
    if (!ZOxDocumentPart::MayAllSave(saved) || !MayStillReplace(path, time))
        return false;
    const JAxResult result = document.Save(path, time);
    // The file was written between the check and the save. For the document's own file
    // SaveDocument asks afresh; for another path the old time no longer matches, so
    // MayStillReplace asks.
    if (result.GetId() == MSG_ZO_FILE_JUST_WRITTEN) // so there is something to ask
        return path == document.GetPathName() ? SaveDocument(&document) : SaveDocumentTo(document, path, time);
    result.PostResult();
    return result.IsOk();
}

bool ZOxDocManagerUI::SaveDocument(ZOxSceneDoc* document)
{
    if (!ZOxOpenEditor::TakeOver())
        return false;
    if (document->GetPathName().empty())
        return SaveDocumentAs(document);
    // Anything but Given ends here: SavedElsewhere is a success without a further save.
    if (const EConsent consent = AskToReplace(*document); consent != EConsent::Given)
        return consent == EConsent::SavedElsewhere;
    return SaveDocumentTo(*document, document->GetPathName(), ZOxFileDialog::TimeOf(document->GetPathName()));
}

bool ZOxDocManagerUI::SaveDocuments(const std::vector<ZOxSceneDoc*>& documents)
{
    // Stops at the first document that isn't saved; those before it stay saved. Unsaved steps are
    // looked up when a document's turn comes, so one that has none left after an earlier save
    // isn't saved again.
    return std::ranges::all_of(documents,
                               [&](ZOxSceneDoc* each) { return !each->HasUnsavedSteps() || SaveDocument(each); });
}

namespace {
std::wstring JoinNames(const std::vector<ZOxSceneDoc*>& documents)
{
    std::wstring names;
    for (const ZOxSceneDoc* each : documents)
        names += (names.empty() ? L"" : L", ") + each->GetTitle();
    return names;
}

// Open documents that refer to this one do so under its new name too, which not everybody expects who makes a variant.
bool MayTakeAlong(const ZOxSceneDoc& document)
{
    std::vector<ZOxSceneDoc*> takers = ZOxUtil::GetApp()->GetAllDocuments();
    std::erase_if(takers, [&](const ZOxSceneDoc* each) {
        const auto references = KAxUtil::GetDocManager()->GetReferences(*each);
        return each->GetShownState() || !std::ranges::count(references, document.GetPathName(), &YAZxReference::path);
    });
    return takers.empty() ||
           JAx::SafeMessageBox(JAx::LoadJAxMessage(MSG_ZO_TAKERS_GO_ALONG, document.GetTitle(), JoinNames(takers)), {},
                               MB_OKCANCEL | MB_ICONINFORMATION) == IDOK;
}
} // namespace

bool ZOxDocManagerUI::SaveDocumentAs(ZOxSceneDoc* document)
{
    std::wstring path;
    ZOxFileDialog::Time time;
    if (!ZOxOpenEditor::TakeOver() || !AskForPath(*document, path, time))
        return false;
    // For a first save or the same path both questions below are left out, and the components go
    // along as in SaveDocument.
    const bool isOther = !document->GetPathName().empty() && path != document->GetPathName();
    if (isOther && !MayTakeAlong(*document))
        return false;
    const std::wstring changed = isOther ? JoinNames(document->GetComponentsToSave()) : std::wstring();
    const int answer = changed.empty() ? IDYES
                                       : JAx::SafeMessageBox(JAx::LoadJAxMessage(MSG_ZO_SAVE_COMPONENTS_TOO, changed),
                                                             {}, MB_YESNOCANCEL | MB_ICONWARNING);
    if (answer == IDYES)
        return SaveDocumentTo(*document, path, time);
    // No writes the document alone, so only this one goes to MayAllSave and its components aren't
    // asked about; Cancel ends here.
    if (answer != IDNO || !ZOxDocumentPart::MayAllSave({document}) || !MayStillReplace(path, time))
        return false;
    const JAxResult result = document->SaveAlone(path, time);
    result.PostResult();
    return result.IsOk();
}
