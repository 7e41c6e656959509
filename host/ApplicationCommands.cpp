// What the menu and the keys of the main window do with documents and views.
#include "Application.h"

#include "JAx/Message.h"
#include "JAx/Util.h"
#include "KU/Document.h"
#include "MFC/CmdUI.h"
#include "MFC/DialogBar.h"
#include "MFC/Resources.h"
#include "QvSrv/SheetMetal/Part.h"
#include "Resources.h"
#include "VO/SceneView.h"
#include "VO/ZorloNavTool.h"
#include "Windows/Input.h"
#include "Windows/System/Path.h"
#include "ZOSrv/AppletManager.h"
#include "ZOSrv/DocManager.h"
#include "ZOSrv/DocTemplate.h"
#include "ZOSrv/Preferences/Preferences.h"
#include "ZOSrv/SceneDoc.h"
#include "ZOSrv/Util.h"
#include "ZOUI/Command/SceneDocUI.h"
#include "ZOUI/Command/UnsavedWork.h"
#include "ZOUI/Files/DocManagerUI.h"
#include "ZOUI/Frame/MainFrame.h"
#include "ZOUI/OpenEditor.h"
#include "ZOUI/Resources.h"

#include <ranges>

namespace {
// As a document of its own.
bool CanOpen(const ZOxTranslatorData& translator)
{
    // Two sorts pass: those that make a part, which OpenDocumentFile imports, and the foreign
    // drawings, which ShowFile shows.
    return !translator.ImportsInto().empty() || JAxUtil::IsPelmoraExtension(translator.TranslatorExtensions());
}
} // namespace

// The range relies on the number of ID_FILE_SAVE lying between those of the other two. The
// handlers for closing, saving, undo and redo use the active document without a test, and count on
// the update handlers to disable them when there is none.
BEGIN_MESSAGE_MAP(Application, ZOxApp)
ON_COMMAND(ID_FILE_NEW, OnNewPart)
ON_COMMAND(ID_NEW_SHEET_METAL_PART, OnNewSheetMetalPart)
ON_COMMAND(ID_NEW_ASSEMBLY, OnNewAssembly)
ON_COMMAND(ID_NEW_DRAWING, OnNewDrawing)
ON_COMMAND(ID_NEW_PRESENTATION, OnNewPresentation)
ON_COMMAND(ID_FILE_OPEN, OnFileOpen)
ON_COMMAND(ID_FILE_SAVE, OnFileSave)
ON_COMMAND(ID_FILE_SAVE_AS, OnFileSaveAs)
ON_COMMAND(ID_FILE_CLOSE, OnFileClose)
ON_COMMAND(ID_APP_EXIT, Close)
ON_COMMAND(ID_EDIT_UNDO, OnUndo)
ON_COMMAND(ID_EDIT_REDO, OnRedo)
ON_COMMAND(ID_NEXT_DOCUMENT, OnNextDocument)
ON_UPDATE_COMMAND_UI_RANGE(ID_FILE_CLOSE, ID_FILE_SAVE_AS, OnUpdateForDocument)
ON_UPDATE_COMMAND_UI(ID_EDIT_UNDO, OnUpdateUndo)
ON_UPDATE_COMMAND_UI(ID_EDIT_REDO, OnUpdateRedo)
ON_UPDATE_COMMAND_UI(ID_NEXT_DOCUMENT, OnUpdateNextDocument)
END_MESSAGE_MAP()

// While the preview of a 3D print is shown, the user leaves it first, or the application.
BOOL Application::OnCmdMsg(UINT id, int code, void* extra, AFX_CMDHANDLERINFO* info)
{
    // A caller that passes info only asks who would handle the command, so it is never locked out.
    const bool isLocked =
        In3DPrintPreviewMode() && id != ID_APP_EXIT && !info && (code == CN_COMMAND || code == CN_UPDATE_COMMAND_UI);
    AFX_CMDHANDLERINFO handler;
    // Passing a handler info makes this a question: nothing is executed. Commands that the
    // application itself doesn't handle go their usual way even in the preview.
    if (!isLocked || !ZOxApp::OnCmdMsg(id, CN_COMMAND, nullptr, &handler))
        return ZOxApp::OnCmdMsg(id, code, extra, info);
    if (code == CN_UPDATE_COMMAND_UI)
        static_cast<CCmdUI*>(extra)->Enable(FALSE);
    // Reports the command as handled, so that it is dropped and nobody else receives it.
    return TRUE;
}

// The view closes its steering wheel itself. Whoever types elsewhere in the window sees it too.
static bool CloseSteeringWheel(const VOxSceneView* view, HWND typedInto)
{
    // Keys typed into the view itself reach its wheel anyway, and those of another top-level
    // window, such as a dialog, belong to that window.
    if (!view || typedInto == view->m_hWnd || GetAncestor(typedInto, GA_ROOT) != GetAncestor(view->m_hWnd, GA_ROOT))
        return false;
    VOxZorloNavTool* tool = view->GetZorloNavTool();
    // The release is sent only if the wheel took the press. True means that the key is used up.
    return tool && tool->OnKeyDown(VK_ESCAPE, 0, 0) && tool->OnKeyUp(VK_ESCAPE, 0, 0);
}

// Whoever takes something back while he is dragging means the drag.
static bool CancelDrag()
{
    // A negative state means that the button is down. Without it a captured mouse doesn't count as
    // a drag, and the null handle leads to false below.
    const HWND dragging = GetKeyState(VK_LBUTTON) < 0 ? GetCapture() : nullptr;
    if (!dynamic_cast<VOxSceneView*>(CWnd::FromHandlePermanent(dragging)))
        return false;
    // Sent and not posted, so the drag has ended before the key is reported as used, and the same
    // Ctrl+Z doesn't also undo a step.
    SendMessage(dragging, WM_CANCELMODE, 0, 0);
    return true;
}

// Esc leads out of that preview, also after a click into its view.
BOOL Application::PreTranslateMessage(MSG* message)
{
    const bool isPress = message->message == WM_KEYDOWN, isEscape = isPress && message->wParam == VK_ESCAPE;
    const bool isUndo = isPress && message->wParam == 'Z' && GetKeyState(VK_CONTROL) < 0;
    // Both checks come before the base class, which could otherwise turn the key into a command or
    // pass it to the field that has the focus. Each yields false when it has nothing to end, and
    // the message goes on.
    if ((isEscape && CloseSteeringWheel(GetView(), message->hwnd)) ||
        (isUndo && CancelDrag()) || // though a field shows the value, and has the keys
        ZOxApp::PreTranslateMessage(message))
        return TRUE;
    // A disabled frame means that a dialog is open in front of it, and a running command needs Esc
    // for itself.
    if (!isEscape || !In3DPrintPreviewMode() || !m_frame->IsWindowEnabled() ||
        GetActiveDocument()->UI()->IsCommandContext())
        return FALSE;
    // The first dialog bar at the top of the frame gets the key as if it had been typed there, and
    // its answer decides whether the message is used up.
    for (CWnd* child = m_frame->GetWindow(GW_CHILD); child; child = child->GetNextWindow())
        if (auto* bar = dynamic_cast<CDialogBar*>(child); bar && bar->IsAtTop())
            return bar->PreTranslateMessage(message);
    return FALSE;
}

// --- Files ---------------------------------------------------------------------------------------------------------

void Application::OnNewPart()
{
    ShowNewDocumentOf(ZOxDocSubType::kPart);
}

void Application::OnNewSheetMetalPart()
{
    ShowNewDocumentOf(ZOxDocSubType::kSheetMetal);
}

void Application::OnNewAssembly()
{
    ShowNewDocumentOf(ZOxDocSubType::kAssembly);
}

void Application::OnNewDrawing()
{
    ShowNewDocumentOf(ZOxDocSubType::kDrawing);
}

void Application::OnNewPresentation()
{
    ShowNewDocumentOf(ZOxDocSubType::kPresentation);
}

// Begins with the user's template for the kind, where he has one.
void Application::ShowNewDocumentOf(const JAxGUID& subType)
{
    // Sheet metal has no kind of its own: extension and type come from the ordinary part, while
    // the template is looked up under its own subtype.
    const bool isSheetMetal = subType == ZOxDocSubType::kSheetMetal;
    const ZOxDocTemplate* kind = KAxUtil::GetDocTemplate(isSheetMetal ? ZOxDocSubType::kPart : subType);
    const std::wstring name = ZOxDocManager::GetDefaultTemplateNameFromTemplateFile(subType);
    const std::filesystem::path folder = ToPath(KAxUtil::GetPreferences()->GetFilePreferences()->GetTemplateDir());
    // The name comes without an extension, so "Plate" becomes "Plate" plus that of the kind. An
    // empty name means that there is no template, and a blank document is made.
    if (!name.empty())
        KAxUtil::GetDocManager()->OpenAsTemplate(FromPath(folder / ToPath(name + kind->extension)));
    else if (isSheetMetal)
        ShowNewSheetMetalPart();
    else
        ShowNewDocument(kind->type);
}

void Application::OnFileOpen()
{
    std::wstring file;
    std::wstring filter =
        ZOxDocTemplate::GetFileFilter({QOxDocument::PartDocument, QOxDocument::AssemblyDocument,
                                       QOxDocument::DrawingDocument, QOxDocument::PresentationDocument},
                                      MSG_ALL_DOCUMENTS);
    // Adds a pair of description and pattern for each translator: "Other files" with ".oth" gives
    // "Other files|*.oth|".
    for (const ZOxTranslatorData* other : ZOxAppletManager::GetAppletManager()->FindTranslators(&CanOpen))
        filter += other->TranslatorFilter() + L"|*" + other->TranslatorExtensions() + L"|";
    // Nothing happens when the user cancels. OpenDocumentFile reports its errors itself, so its
    // result isn't needed.
    if (ZOxDocManagerUI::Get()->DoPromptFileName(file, IDS_OPEN_FILE, OFN_FILEMUSTEXIST, KAxUtilTypes::OpenFile, filter,
                                                 {}))
        OpenDocumentFile(file);
}

void Application::OnFileSave()
{
    ZOxDocManagerUI::Get()->SaveDocument(GetActiveDocument());
}

void Application::OnFileSaveAs()
{
    ZOxDocManagerUI::Get()->SaveDocumentAs(GetActiveDocument());
}

// The document closes alone, so changes that another open document still holds are judged with
// that one staying.
bool Application::MayClose(ZOxSceneDoc& document)
{
    return MayClose(document, {&document});
}

// Asks everything that could stop the closing, but closes nothing itself. Running commands and
// open editors are ended first, so that what they leave in the document is counted among the
// losses.
bool Application::MayClose(ZOxSceneDoc& document, const std::vector<const ZOxSceneDoc*>& closing)
{
    if (!ZOxUnsavedWork::MayEndCommands(*document.UI()))
        return false;
    if (!ZOxOpenEditor::TakeOver())
        return false;
    const ZOxDocManager& files = *KAxUtil::GetDocManager();
    // Depends on the whole list of closing documents, since what one of them leaves behind may
    // still be held by one that stays.
    std::vector<ZOxSceneDoc*> losses = files.GetLosses(document, closing);
    if (losses.empty())
        return true;
    std::wstring names;
    for (const ZOxSceneDoc* each : losses | std::views::reverse) // the document itself first
        names += (names.empty() ? L"" : L", ") + each->GetTitle();
    const int answer =
        JAx::SafeMessageBox(JAx::LoadJAxMessage(MSG_SAVE_CHANGES, names), {}, MB_YESNOCANCEL | MB_ICONWARNING);
    if (answer == IDYES) {
        // What is saved under another name changes those that show it.
        for (; !losses.empty(); losses = files.GetLosses(document, closing))
            if (!ZOxDocManagerUI::Get()->SaveDocuments(losses))
                return false;
        return true;
    }
    // Cancel, or a box that was closed without an answer, keeps the document open.
    if (answer != IDNO)
        return false;
    // After a No the changes are given up. Only documents that are left over are reloaded here;
    // CloseDocument deals with the others.
    std::erase_if(losses, [&](const ZOxSceneDoc* each) { return !files.IsLeftOver(*each); });
    if (!losses.empty())
        ReopenDocuments(losses); // nobody needs them
    return true;
}

void Application::OnFileClose()
{
    ZOxSceneDoc* document = GetActiveDocument();
    if (!MayClose(*document))
        return;
    CloseDocument(document);
}

// Works in two rounds: all documents are asked about first, and only then is any closed. A single
// refusal therefore leaves all of them open, though what was saved until then stays saved.
void Application::Close()
{
    // A copy, so that sorting doesn't disturb the application's own list. The key is the number of
    // components: a part with 0 is asked about before an assembly with 3.
    std::vector<ZOxSceneDoc*> documents;
    for (const auto& each : GetDocuments())
        documents.push_back(each.get());
    // Assemblies come behind what they show, which may be saved under another name.
    std::ranges::stable_sort(
        documents, {}, [](const ZOxSceneDoc* each) { return KAxUtil::GetDocManager()->GetComponents(*each).size(); });
    // Grows with each question: for a part P and an assembly A it is {P} and then {P, A}, so each
    // document is judged together with those already agreed on.
    std::vector<const ZOxSceneDoc*> closing;
    for (ZOxSceneDoc* each : documents) {
        closing.push_back(each);
        if (!MayClose(*each, closing))
            return;
    }
    while (!GetDocuments().empty())
        CloseDocument(GetDocuments().back().get());
    // The frame is only hidden, as the destructor still needs it.
    m_isClosed = true;
    m_frame->ShowWindow(SW_HIDE);
}

// --- Changes and views ---------------------------------------------------------------------------------------------

void Application::OnUndo()
{
    GetActiveDocument()->Undo(); // which tells the user of a failure
}

void Application::OnRedo()
{
    GetActiveDocument()->Redo();
}

void Application::OnNextDocument()
{
    // Goes round: with three documents the third is followed by the first. The active one must be
    // in the list, or reading the entry behind it would go past the end.
    const auto& documents = GetDocuments();
    const auto active = std::ranges::find(documents, GetActiveDocument(), &std::unique_ptr<ZOxSceneDoc>::get);
    Show((active + 1 == documents.end() ? documents.front() : active[1]).get());
}

// --- What can be used now ------------------------------------------------------------------------------------------

void Application::OnUpdateForDocument(CCmdUI* ui)
{
    // Asks for a view and not just for a document, so these commands need something that the user
    // can see.
    ui->Enable(GetView() != nullptr);
}

void Application::OnUpdateUndo(CCmdUI* ui)
{
    // The steps come from the document manager and not from the document. The test for null stands
    // first because the document is then dereferenced.
    ui->Enable(GetActiveDocument() && !KAxUtil::GetDocManager()->GetUndoSteps(*GetActiveDocument()).empty());
}

void Application::OnUpdateRedo(CCmdUI* ui)
{
    ui->Enable(GetActiveDocument() && !KAxUtil::GetDocManager()->GetRedoSteps(*GetActiveDocument()).empty());
}

void Application::OnUpdateNextDocument(CCmdUI* ui)
{
    ui->Enable(GetDocuments().size() > 1);
}
