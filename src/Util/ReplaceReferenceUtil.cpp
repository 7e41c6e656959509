/*
 * Runs the dialogs for pointing a link at another source and checks the choice before it is
 * accepted. For a component the path goes from the file prompt through a confirmation, the loading
 * of the document and IsSelectComponentValid to GetSelectedFileAndModelStateName, which settles
 * the path and model state to store. For a spreadsheet an event handler may supply the file;
 * otherwise a dialog is repeated until the choice fits or is cancelled. The output strings are
 * also written on the way to a refusal, so they count only when the result is true.
 */
#include "Util/ReplaceReferenceUtil.h"

#include "JAx/Edition.h"
#include "JAx/Message.h"
#include "MFC/App.h"
#include "MFC/Resources.h"
#include "QvSrv/ClientContext.h"
#include "QvSrv/Document/LinkInterfaces.h"
#include "QvSrv/Parameters/LinkedParamUtil.h"
#include "QvSrv/SheetMetal/Part.h"
#include "Util/Resources.h"
#include "Util/Util.h"
#include "Windows/System/Path.h"
#include "ZOSrv/App.h"
#include "ZOSrv/Changes/ChangeCounts.h"
#include "ZOSrv/DocManager.h"
#include "ZOSrv/DocTemplate.h"
#include "ZOSrv/DocUtil.h"
#include "ZOSrv/PartAssemblyFileOptions.h"
#include "ZOSrv/Path.h"
#include "ZOSrv/Representation.h"
#include "ZOSrv/SceneDoc.h"
#include "ZOSrv/Util.h"
#include "ZOUI/DocUtil.h"
#include "ZOUI/Files/DocManagerUI.h"
#include "ZOUI/Prompter.h"
#include "ZOUI/UIUtil.h"
#include "ZOUI/Util.h"
#include "ky/Component/Component.h"

#include <algorithm>
#include <optional>

namespace {
constexpr UINT kCyclicLinkHelp = 31551;
constexpr UINT kWrongExtension = 0x6050031C; // the same message as for linked objects
// Separated by bars as MFC file dialogs expect, unlike the filter of GetFileFilters, whose parts
// end in null characters.
constexpr wchar_t kSpreadsheetFilter[] = L"Excel Files (*.xls;*.xlsx;*.xlsm)|*.xls;*.xlsx;*.xlsm||";

// The result keeps its dot, as IsSpreadsheet needs: book.xlsx gives .xlsx, and a name without a
// dot gives an empty string.
CString GetExtension(const CString& path)
{
    return FromPath(ToPath(path).extension());
}

// Case doesn't matter, so .XLSX passes, but the whole extension must match: .xlsb and .csv don't.
bool IsSpreadsheet(const CString& extension)
{
    return std::ranges::any_of(std::array{L".xls", L".xlsx", L".xlsm"},
                               [&](const wchar_t* each) { return extension.CompareNoCase(each) == 0; });
}

bool IsSameModelState(const CString& first, const CString& second)
{
    // A state counts as primary when it adds nothing to a path. Two differently written names can
    // therefore mean the same state, which comparing the text alone would miss.
    const auto isPrimary = [](const CString& state) { return YAZx::BuildPathWithRep({}, state).empty(); };
    return first.CompareNoCase(second) == 0 || (isPrimary(first) && isPrimary(second));
}
} // namespace

bool QVxReplaceReferenceUtil::GetFileFilters(const CString& path, CString& filter, CString& defaultExtension)
{
    const int kind = JAxPath(path).GetFileType();
    const bool isPart = kind == QOxDocument::PartDocument;
    // Assemblies are offered only where the assembly functions are available; parts have no such
    // condition.
    if (!isPart && (kind != QOxDocument::AssemblyDocument || !JAxUtil::AssemblyFunctionalityIsAvailable()))
        return false;
    const ZOxDocTemplate* files = KAxUtil::GetDocTemplate(isPart ? ZOxDocSubType::kPart : ZOxDocSubType::kAssembly);
    CString name, extension;
    if (!files || !files->GetDocString(name, ZOxDocTemplate::filterName) ||
        !files->GetDocString(extension, ZOxDocTemplate::filterExt))
        return false;
    // Appended to what the filter already holds. With the name Parts and the extension .abc it
    // gains "Parts", a null, "*.abc" and a null, so the extension has to bring its own dot.
    filter += name + L'\0' + L'*' + extension + L'\0';
    defaultExtension = extension;
    return true;
}

bool QVxReplaceReferenceUtil::GetSelectedFileAndModelStateName(const ZOxSceneDoc* document, CString& path,
                                                               CString& modelState)
{
    const YAZxRep* rep = document ? document->GetYAZxRep() : nullptr;
    if (!rep)
        return false;
    // A substitute isn't itself what a link should name, so the representation it was made from is
    // looked up through the active row of its factory.
    if (rep->IsSubstituteRep()) {
        const YAZxFactory* factory = rep->Document()->GetFactory();
        if (!factory) {
            // Without a factory only the file can be named, with no model state. It counts only if
            // it really loads.
            path = JAxPath::PhysicalFilePath(document->GetPathName());
            modelState.Empty();
            ZOxSceneDoc* real = nullptr;
            return KAxUtil::GetDocManager()->LoadDocument(path, real).IsOk() && real;
        }
        const YAZxFactoryRow* row = factory->GetActiveFactoryRow();
        rep = row ? row->GetLODRep() : nullptr;
        // The row's representation is used only when its document is there.
        if (!rep || !rep->SceneDoc())
            return false;
    }
    path = JAxPath::PhysicalFilePath(rep->Path());
    modelState = rep->Name();
    return true;
}

// A document of the wrong kind, or one without a representation or component, is refused silently;
// the later checks tell the user why. The path serves only for the messages.
bool QVxReplaceReferenceUtil::IsSelectComponentValid(const ZOxSceneDoc* document, const CString& path,
                                                     const ZOxSceneDoc* holder)
{
    const ZOxDocSubType* kind = document ? document->GetDocSubType() : nullptr;
    const bool isAssembly = kind && kind->GetCLSID() == ZOxDocSubType::kAssembly;
    const bool isPart =
        kind && (kind->GetCLSID() == ZOxDocSubType::kPart || kind->GetCLSID() == ZOxDocSubType::kSheetMetal);
    if ((!isAssembly && !isPart) || !document->GetYAZxRep() || !KYxComponent::Of(document->GetTQuDb()))
        return false;
    // Returns false so that a check can show its message and leave in one statement.
    const auto refuse = [&](UINT message) {
        ZOxUIUtil::MessageBoxDummy(JAxUtil::LoadJAxMessageN(message, path, path));
        return false;
    };
    const auto isBeingEdited = [&](const ZOxSceneDoc* each) { // in its place in an assembly
        return KAxDocUtil::GetEditingDocument(const_cast<ZOxSceneDoc*>(each)) != each;
    };
    if (isBeingEdited(document))
        return refuse(MSG_LINK_TO_EDITED_FILE);
    const auto* snapshot =
        TQu::InterfaceSet(document->GetTQuDb()).Find<QOxAssemblySnapshot>(JAxGuidForQOxAssemblySnapshot);
    // Only assemblies are checked for this, and those without a snapshot interface pass.
    if (isAssembly && snapshot && !snapshot->CanBeLinked())
        return refuse(MSG_LINK_TO_SNAPSHOT);
    // Without a holder there is nothing that could close a cycle, so the check is left out.
    if (holder && QVxUtil::HasCyclicDependency(*holder, *document)) {
        ZOxUIUtil::OfferHelpHowTo(kCyclicLinkHelp, MSG_CYCLIC_LINK);
        return false;
    }
    if (!ZOxDocumentChanges::Of(document->GetTQuDb())->IsExclusivelyOwned())
        return true;
    ZOxPrompter::PromptEx(L"ll_TQU_YAZX_ALREADY_EXCLUSIVELY_OWNED", nullptr,
                          JAxUtil::LoadJAxMessageN(MSG_EXCLUSIVELY_OWNED, document->GetTitle()));
    return false;
}

bool QVxReplaceReferenceUtil::SelectComponentFromOpenFileDlg(const CString& currentPath,
                                                             const CString& currentModelState, CWnd* /*parent*/,
                                                             CCmdTarget* waiting, const ZOxSceneDoc* holder,
                                                             CString& path, CString& modelState)
{
    // The path goes into the prompt as its starting point and comes out as the choice.
    path = currentPath;
    modelState.Empty();
    CString filter, extension;
    if (!GetFileFilters(currentPath, filter, extension) ||
        !ZOxDocManagerUI::Get()->DoPromptFileName(path, IDS_OPEN_FILE, OFN_FILEMUSTEXIST | OFN_HIDEREADONLY,
                                                  KAxUtilTypes::OpenFile, filter, extension))
        return false;
    // The model state is chosen in the options of the file dialog. Without such options it stays
    // empty.
    if (const auto* options =
            dynamic_cast<const ZOxPartAssemblyFileOptions*>(ZOxUtil::GetApp()->GetCurrentFileOptions()))
        modelState = options->GetAlternateRep();
    // The kind of file may not change, and the same source again is no replacement. The same file
    // with another model state is one, and goes on.
    if (JAxPath(path).GetFileType() != JAxPath(currentPath).GetFileType() ||
        (path.CompareNoCase(currentPath) == 0 && IsSameModelState(modelState, currentModelState)))
        return false;
    if (const int answer = ZOxPrompter::PromptEx(L"qi_REPLACE_BASE_COMPONENT_PROMPT");
        answer == IDNO || answer == IDCANCEL)
        return false;

    ZOxDocUtil::FollowFilesOfOthers(std::wstring(path), holder);
    ZOxDocManager& manager = *KAxUtil::GetDocManager();
    ZOxSceneDoc* document = manager.FindDocument(path);
    if (!document) {
        // Only created when there is a target; the wait cursor ends with this block.
        std::optional<CWaitCursor> wait;
        if (waiting)
            wait.emplace();
        manager.LoadDocument(path, document).PostResult();
    }
    // Holds the document open during the checks, which may load another one.
    auto keepsOpen = document ? manager.KeepOpen(*document) : nullptr;
    // Saved because GetSelectedFileAndModelStateName overwrites the model state with the one that
    // is active in the document.
    const CString chosenState = modelState;
    const bool isFound =
        IsSelectComponentValid(document, path, holder) && GetSelectedFileAndModelStateName(document, path, modelState);
    // The user's choice wins if the document has a state of that name; otherwise the active one
    // stays.
    if (isFound && ZOxModelState::Find(*document, chosenState))
        modelState = chosenState;
    // Released before the clean-up below, since our own hold would otherwise keep a refused
    // document open.
    keepsOpen.reset();
    if (!isFound)
        KAxDocUtil::CloseUnreferencedDocuments();
    return isFound;
}

bool QVxReplaceReferenceUtil::SelectExcelFileFromOpenFileDlg(const CString& currentPath, ZOxSceneDoc* holder,
                                                             CString& path)
{
    path.Empty();
    const CString currentExtension = GetExtension(currentPath);
    if (currentExtension.IsEmpty())
        return false;
    const bool wasSpreadsheet = IsSpreadsheet(currentExtension);

    // The answer never changes afterwards: the loop below is skipped when a file was supplied, and
    // is otherwise left only by its break or returns.
    const int answer = ZOxDocManagerUI::Get()->GetFileUIEventsMgr().GetInsertFilename(kSpreadsheetFilter, holder, path);
    // A spreadsheet can be replaced only by a spreadsheet. If the current file was of another
    // kind, a supplied file of any extension is taken.
    if (answer == ZOxFileUIEventsHandler::Stop ||
        (answer == ZOxFileUIEventsHandler::FileSupplied && wasSpreadsheet && !IsSpreadsheet(GetExtension(path))))
        return false;
    while (answer != ZOxFileUIEventsHandler::FileSupplied) {
        ZOxFileDialog dialog(true, currentExtension, currentPath, OFN_HIDEREADONLY, kSpreadsheetFilter);
        if (dialog.DoModal() != IDOK)
            return false;
        path = dialog.GetPathName();
        // Choosing the current file again counts as cancelling.
        if (path.CompareNoCase(currentPath) == 0)
            return false;
        if (IsSpreadsheet(GetExtension(path)))
            break;
        // After the message the dialog opens again, once more at the current file.
        ZOxUIUtil::MessageBoxDummy(JAxUtil::LoadJAxMessage(kWrongExtension));
    }

    // Without a holder there are no other links to compare the folder with.
    if (!holder || !QVxLinkedParamUtil::IsDuplicateLinkFolder(*holder, path))
        return true;
    // The warning needs a client context, but the file is refused with or without one.
    if (QVxKAxClientContext* context = QVxKAxClientContext::Get())
        context->ShowWarningA();
    return false;
}
