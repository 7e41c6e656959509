/*
 * Carries a 3D print from the document to its preview and back. Start3DPrintPreview checks the
 * document, announces the command, gathers the bodies and hands over to Enter3DPrintPreview, which
 * makes a second document, shows it, draws the mesh and locks nearly all commands.
 * Update3DPrintPreview redraws that document, and Exit3DPrintPreview takes it down and returns to
 * the original. The state in between lies in the singletons QVx3DPrintContext and QVxDataManager,
 * so the order of the steps matters. The smaller helpers serve the commands and the service dialog
 * as well.
 */
#include "Command/Document/Print/3DPrintPreview.h"

#include "Command/Document/Print/3DPrintCommands.h"
#include "Command/Document/Print/Resources.h"
#include "Command/View/Resources.h"
#include "JAx/Message.h"
#include "KU/Document.h"
#include "KU/LocalStylesManager.h"
#include "QvSrv/Print/3DPrintContext.h"
#include "QvSrv/Print/3DPrintPerformanceChecker.h"
#include "QvSrv/Print/DataManager.h"
#include "QvSrv/Print/Resources.h"
#include "VO/SceneUtil.h"
#include "VO/SceneView.h"
#include "VO/ZoomSceneUtil.h"
#include "ZOSrv/AppletManager.h"
#include "ZOSrv/DocUtil.h"
#include "ZOSrv/Preferences/Preferences.h"
#include "ZOSrv/SceneDoc.h"
#include "ZOSrv/Util.h"
#include "ZOUI/3DPrintPreviewUtil.h"
#include "ZOUI/Command/CommandEvent.h"
#include "ZOUI/Command/SceneDocUI.h"
#include "ZOUI/DocUtil.h"
#include "ZOUI/Frame/MainFrame.h"
#include "ZOUI/Frame/ProgressMeter.h"
#include "ZOUI/Resources.h"
#include "ZOUI/UIUtil.h"
#include "ZOUI/Util.h"

namespace {
// Nobody else may touch the document while it is filled.
class ScopedDocLockInfo
{
public:
    // Remembers the lock state it finds instead of assuming there was none, so it can run inside
    // another lock. A null document is allowed and makes it do nothing.
    explicit ScopedDocLockInfo(ZOxSceneDoc* document)
        : m_document(document), m_before(document ? document->GetLockInfo() : 0)
    {
        if (document)
            document->SetLockInfo(ZOxSceneDoc::LockedForUpdate);
    }
    // A copy would restore the state a second time, possibly after someone else has changed it.
    ScopedDocLockInfo(const ScopedDocLockInfo&) = delete;
    ScopedDocLockInfo& operator=(const ScopedDocLockInfo&) = delete;
    ~ScopedDocLockInfo()
    {
        if (m_document)
            m_document->SetLockInfo(m_before);
    }

private:
    ZOxSceneDoc* m_document;
    uint32_t m_before;
};

// Returns false for a null document or when an observer refuses the command. The meter and the
// performance checker live until the function returns.
bool Initialize3DPrintProgressBar(const ZOxSceneDoc* document)
{
    if (!document)
        return false;
    const QVx3DPrintPerformanceChecker checker(L"Initial 3D Print Preview");
    ZOxProgressMeter meter(JAxUtil::LoadJAxMessage(MSG_PREVIEW_IS_PREPARED));
    meter.SetInternalName(L"__Initialize3DPrintProgressBar");
    meter.Tick();
    if (!Announce3DPrintCommand(ID_3D_PRINT_PREVIEW))
        return false;
    // Done only once the start has been accepted, so a refusal leaves the user's running command
    // alone.
    RestartStaticCommands();
    return true;
}

// Fills the data manager with the bodies to print and sets the context to the first component.
// Without any component the user is told, the data is cleared again and the result is false.
bool Init3DPrintComponents(ZOxSceneDoc* document)
{
    QVxDataManager& manager = *QVxDataManager::Instance();
    QVx3DPrintContext& context = *QVx3DPrintContext::Get();
    manager.SetSelectedBodiesOnly(context.PrintSelected());
    manager.InitBodiesData(document);
    const auto components = manager.GetInstance(document, manager.GetOutputStructure());
    if (components.empty()) {
        ShowNo3DPrintBodiesMessage();
        manager.ClearData();
        return false;
    }
    // At least 1 here, as the empty case has returned; the index counts from 0.
    context.SetCompPageNum(uint32_t(components.size()));
    context.SetCompIndex(0);
    return true;
}

// Puts the camera in front of the whole scene with a small margin. A box of 3 by 4 by 12 has a
// diagonal of 13, so each side moves out by 0.325; the new diagonal is about 13.96, and the camera
// stands that far from the centre along each of the three axes.
void Fit3DPrintPreviewView()
{
    VOxSceneView* view = VOxSceneUtil::GetActiveView();
    if (!view)
        return;
    constexpr double kMargin = 0.025; // of the diagonal
    BBox box = VOxZoomSceneUtil::GetSceneExtent(view, view->GetDocument()->GetSceneRoot());
    const double margin = box.Diagonal() * kMargin;
    if (!box.IsEmpty())
        box = {box.Min() - PkGeVector3d(margin, margin, margin), box.Max() + PkGeVector3d(margin, margin, margin)};
    // With nothing to show, a distance of 1 keeps the camera's position apart from its target,
    // which would otherwise leave it without a direction.
    const double distance = box.IsEmpty() ? 1 : box.Diagonal();
    const PkGePoint3d center = box.IsEmpty() ? PkGePoint3d() : box.Center();
    JOxWorldCamera& camera = *view->GetGraphicsContext()->GetCamera();
    // Equal offsets along all axes give an isometric direction; which way is up comes from the
    // document's own styles.
    camera.SetPositionTargetUpVector(center + PkGeVector3d(distance, distance, distance), center,
                                     KUxStyles::Of(view->GetDocument()->GetTQuDb())->GetUpView());
    VOxZoomSceneUtil::SetFOV(camera, box);
    view->GetDocument()->UpdateAllViews();
}
} // namespace

// Sent before the change, so that observers can still refuse; the result carries their answer.
bool Announce3DPrintCommand(UINT id)
{
    ZOxCommandEvent event(KAxApp::Get(), ZOxCommandEvent::Starts, id);
    return TQuNotifier::NotifyOf(event, kBeforeChange);
}

void Announce3DPrintCommandEnd(UINT id)
{
    ZOxCommandEvent event(KAxApp::Get(), ZOxCommandEvent::Ended, id);
    TQuNotifier::NotifyOf(event, kAfterChange);
}

// Without an active view the command is dropped silently.
void PostCommandToActiveView(UINT id)
{
    if (ZOxView* view = ZOxUtil::GetActiveView())
        ZOxUtil::InvokeCommand(id, view, true);
}

void RestartStaticCommands()
{
    ZOxDocUtil::CancelCommands(); // the default commands start anew
}

void ShowNo3DPrintBodiesMessage()
{
    ZOxUIUtil::OkBox(MSG_PRINT_WITHOUT_BODIES);
}

// Looks for an active editing environment. A part is checked against all contexts, an assembly
// only against those up to and including Sketch, and any other document type against none, so it
// passes.
bool Check3DPrintDocument(ZOxSceneDoc* document)
{
    using Context = ZOxSceneDoc::ECommandContext;
    int kinds = 0; // of environments in which the document can't be printed
    if (document->GetDocumentType() == QOxDocument::PartDocument)
        kinds = int(Context::Count);
    else if (document->GetDocumentType() == QOxDocument::AssemblyDocument)
        kinds = int(Context::Sketch) + 1;
    // Stops at the first active context, so the user gets a single message.
    for (int kind = 0; kind < kinds; ++kind)
        if (document->FindActiveContext(Context(kind))) {
            ZOxUIUtil::OkBox(MSG_PRINT_WHILE_EDITING);
            return true;
        }
    return false;
}

void Apply3DPrintFileOptions(const std::wstring& extension)
{
    // Takes the original document, because during the preview the active one may be the preview's.
    // Without a document or a translator for the extension nothing is shown.
    ZOxSceneDoc* document = QVx3DPrintContext::Get()->GetOriginalDoc();
    ZOxTranslatorExtension* translator =
        ZOxAppletManager::GetAppletManager()->GetTranslatorExtensionFromFileExt(extension);
    if (document && translator)
        translator->ShowOptions(*document, ZOxUtil::GetApp()->GetCurrentSaveFileOptions());
}

bool Start3DPrintPreview(ZOxSceneDoc* document, QVx3DPrintPreviewCmd* command)
{
    // Has to be read before the null document is replaced by the active one below.
    const bool entersMode = !document;
    if (!document)
        document = KAxDocUtil::GetActiveServerDocument();
    // The order counts: the checks come before the announcement, and the bodies are gathered only
    // after observers have agreed and other commands are cancelled.
    if (!document || Check3DPrintDocument(document) || !Initialize3DPrintProgressBar(document) ||
        !Init3DPrintComponents(document))
        return false;
    ZOxSceneDoc* preview = Enter3DPrintPreview(command, entersMode);
    if (preview)
        preview->UpdateAllViews();
    return preview != nullptr;
}

ZOxSceneDoc* Enter3DPrintPreview(QVx3DPrintPreviewCmd* command, bool entersMode)
{
    QVx3DPrintContext& context = *QVx3DPrintContext::Get();
    // Save Copy As reaches the preview without the service dialog, so what that dialog would have
    // stored is set here, with the file type taken from the translator's current one.
    if (ZOx3DPrintPreviewUtil::InSaveCopyAs()) {
        context.SetUseMe();
        context.SetWorkFlowFlag(QVx3DPrintContext::SaveCopyAs);
        context.SetSelectedFileType(ZOxTranslatorExtension::GetCurrentFileType());
    }
    ZOxSceneDoc* preview = context.CreatePreviewDocNoSketch();
    if (!preview)
        return nullptr;
    ZOx3DPrintPreviewUtil::Set3DPrintPreviewMode(preview);
    KAxApp::Get()->In3DPrintPreviewMode(entersMode);

    ZOxMainFrame* frame = ZOxUtil::GetMainFrameWindow();
    // A preview document that already has a view is not brought up a second time.
    if (!preview->GetFirstViewPosition()) {
        ZOxUtil::GetApp()->BringToUser(preview);
        ZOx3DPrintPreviewUtil::Set3DPrintPreviewFrameWnd(frame);
    }
    if (command)
        command->ShowBar(frame);
    // The look is set before Update3DPrintPreview, so that the first drawing already follows it:
    // faces visible, edges hidden.
    context.SetShowStyle(QVx3DPrintContext::NewMesh);
    context.SetReDrawPreviewImageFlag(true);
    context.SetMeshFaceVisibility(true);
    context.SetMeshEdgeVisibility(false);
    Update3DPrintPreview(false);
    // The bar was created before the mesh was drawn, so its facet count and file size are filled
    // in afterwards.
    if (command)
        command->UpdateBar();

    // From here on only finishing and cancelling are permitted. A later redraw replaces this lock
    // for its duration and then puts it back.
    preview->SetLockInfo(ZOxSceneDoc::LockedCommands);
    for (const UINT permitted : {ID_DONE, UINT(ID_PREVIEW_CANCEL)})
        preview->UI()->AddPermittedCommand(permitted);
    Fit3DPrintPreviewView();
    if (ZOxView* view = ZOxUtil::GetActiveView())
        view->SendMessage(WM_COMMAND, ID_VIEW_ISO);
    return preview;
}

// Does nothing when there is no preview document.
void Update3DPrintPreview(bool fitsView)
{
    QVx3DPrintContext& context = *QVx3DPrintContext::Get();
    ZOxSceneDoc* preview = context.GetPreviewDoc();
    if (!preview)
        return;
    const ScopedDocLockInfo lock(preview);
    // Asked before this function makes its own meter. Inside another progress display, as when a
    // caller already has one, the meter gets no name and no first tick of its own.
    const bool isFirstMeter = !ZOxProgressMeter::ActiveMeter();
    ZOxProgressMeter meter(JAxUtil::LoadJAxMessage(MSG_PREVIEW_IS_DRAWN));
    if (isFirstMeter) {
        meter.SetInternalName(L"__Update3DPrintProgressBar");
        meter.Tick();
    }
    // The translator of the chosen format draws the preview, so what is seen depends on the
    // extension. If none is found, the views are still refreshed.
    if (auto* translator =
            ZOxAppletManager::GetAppletManager()->GetTranslatorExtensionFromFileExt(context.GetPreviewExtension()))
        translator->DrawPreview(*preview);
    context.SetReDrawPreviewImageFlag(false);
    preview->UpdateAllViews();
    if (fitsView)
        Fit3DPrintPreviewView();
}

void Exit3DPrintPreview()
{
    Announce3DPrintCommandEnd(ID_3D_PRINT_PREVIEW);
    QVx3DPrintContext& context = *QVx3DPrintContext::Get();
    // Fetched before the environment and the preview document are taken down, as it is needed
    // after them.
    ZOxSceneDoc* document = context.GetOriginalDoc();
    ZOx3DPrintPreviewUtil::ExitPreviewEnvironment();
    context.ClearPreviewDoc();
    if (!document)
        return;
    // The selection is restored before the document's frame comes to the front. Without an
    // original document neither step is possible.
    QVxDataManager::Instance()->RestoreSelection(document);
    ZOxUtil::ActivateFirstDocFrameWnd(document);
}

// Runs the ordinary Save Copy As with the print job's file type. The bodies are cleared whether or
// not a file was written, so printing again needs InitBodiesData first.
std::wstring SaveCopyAsFor3DPrint(uint32_t flags)
{
    ZOxFileDialogPreferences& preferences = *KAxUtil::GetPreferences()->GetFileDialogPreferences();
    constexpr auto kKind = ZOxFileDialogPreferences::SaveCopy;
    const std::wstring filter = JAxUtil::LoadJAxMessage(MSG_QV_PRINT_FILTER);
    // Only the general copy preselects the print filter; the service keeps the user's. When the
    // filter is already the right one, there is nothing to set or to take back.
    const bool changesFilter = flags == kSavesAnyCopy && preferences.GetLastFilter(kKind) != filter;
    if (changesFilter)
        preferences.SetLastFilter(kKind, filter);
    ZOxTranslatorExtension::SetCurrentFileType(QVx3DPrintContext::Get()->GetSelectedFileType());
    std::wstring file;
    if (ZOxSceneDoc* document = KAxDocUtil::GetActiveServerDocument())
        document->DoFileSaveAsCopy(file, flags);
    // No file was written, so the filter set above isn't left behind for the next ordinary copy.
    if (file.empty() && changesFilter)
        preferences.SetLastFilter(kKind, {});
    QVxDataManager::Instance()->ClearData();
    return file;
}
