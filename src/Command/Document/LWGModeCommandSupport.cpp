/*
 * Switches the active assembly between its two states by two very different routes. OnCommand is
 * the common frame: it checks ShouldEnable, raises the flag that keeps a second switch out, ends
 * running commands, clears the selection and then calls Switch. The way to the lightweight state
 * saves if need be, closes the document and opens its file again, while LightweightSwitch tells
 * listeners before and after. The way to the full state resolves the same document in place. Both
 * carry the camera over, so that the user keeps his point of view.
 */
#include "Command/Document/LWGModeCommandSupport.h"

#include "Command/Document/Resources.h"
#include "JAx/Message.h"
#include "JAx/ScopedFlag.h"
#include "JAx/Util.h"
#include "KU/Document.h"
#include "KU/SelectionSet.h"
#include "QvSrv/Assembly/AssemblyUtil.h"
#include "VO/SceneView.h"
#include "ZOSrv/App.h"
#include "ZOSrv/Changes/ChangeCounts.h"
#include "ZOSrv/DocManager.h"
#include "ZOSrv/DocUtil.h"
#include "ZOSrv/InPlaceEditor.h"
#include "ZOSrv/LWGDocEvent.h"
#include "ZOSrv/PartAssemblyFileOptions.h"
#include "ZOSrv/Preferences/Preferences.h"
#include "ZOSrv/SceneDoc.h"
#include "ZOSrv/Util.h"
#include "ZOUI/Command/SceneDocUI.h"
#include "ZOUI/DocUtil.h"
#include "ZOUI/Files/DocManagerUI.h"
#include "ZOUI/Frame/MainFrame.h"
#include "ZOUI/Prompter.h"
#include "ZOUI/Util.h"
#include "ky/Component/Component.h"

namespace {
// Shared by both commands and raised while OnCommand does its work, so CanSwitch turns down a
// switch within a switch.
bool s_isSwitching = false;

VOxSceneView* GetSceneViewOf(const ZOxSceneDoc* document)
{
    // Null for a missing document and also when the default view is of another class, so callers
    // test a single result.
    return document ? dynamic_cast<VOxSceneView*>(ZOxUtil::GetDefaultSceneViewOf(document)) : nullptr;
}

// The camera comes by value because its aspect ratio is first fitted to this view: a client area
// of 1200 by 800 gives 1.5, where integer division would give 1.
void ShowFrom(VOxSceneView& view, JOxWorldCamera camera)
{
    CRect area;
    view.GetClientRect(&area);
    if (area.Height() > 0)
        camera.SetAspectRatio(double(area.Width()) / area.Height());
    // Taken before the camera is overwritten, as the animation needs the old position to start
    // from.
    const JOxWorldCamera before = *view.GetGraphicsContext()->GetCamera();
    *view.GetGraphicsContext()->GetCamera() = camera;
    view.AnimateCameraTransition(before, camera);
    view.UpdateLastPerspCamFocalLen();
}

const QOxAssemblyUtil* GetAssemblyUtil()
{
    return TQu::StaticInterfaceSet().Find<QOxAssemblyUtil>(JAxGuidForQOxAssemblyUtil);
}
} // namespace

bool ZOxLWGModeCommandSupport::CanSwitch(const ZOxSceneDoc* document)
{
    return !s_isSwitching && document && !document->GetInPlaceEditor()->IsConnected();
}

void ZOxLWGModeCommandSupport::OnCommand()
{
    ZOxSceneDoc* document = KAxDocUtil::GetActiveDocument();
    if (!ShouldEnable())
        return;
    // Has to come after ShouldEnable, which is false as soon as the flag is up.
    const JAxScopedFlag switching(s_isSwitching);
    document->UI()->TerminateDynamicContexts();
    ZOxDocUtil::CancelDynamicCommands();
    ZOxDocUtil::CancelCommands();
    KAxDocUtil::ClearSelections();
    Switch(*document);
    ZOxDocUtil::RexecuteStaticCommands();
}

// --- To the lightweight state ----------------------------------------------------------------------------------------

bool ZOxToLWGModeCommandSupport::ShouldEnable() const
{
    const ZOxSceneDoc* document = KAxDocUtil::GetActiveDocument();
    // CanSwitch comes first because it rejects null, and the utility is looked up before its
    // answer is needed; the chain stops at the first condition that fails.
    return CanSwitch(document) && document->IsFullyResolvedState() && GetAssemblyUtil() &&
           KAxUtil::GetPreferences()->GetAssemblyPreferences()->GetEnableAssemblyLite() &&
           GetAssemblyUtil()->CanBeLightweight(*document);
}

bool ZOxToLWGModeCommandSupport::ShouldSetCheck() const
{
    const ZOxSceneDoc* document = KAxDocUtil::GetActiveDocument();
    return document && document->IsLWResolvedState();
}

namespace {
// Tells other modules of the switch, and keeps the main window out of the user's reach meanwhile.
class LightweightSwitch
{
public:
    // Both events go out even if the first is cancelled. Either one being cancelled forbids the
    // switch, and then the window stays enabled.
    explicit LightweightSwitch(ZOxSceneDoc& document)
        : m_ofDocument(&document, &document), m_ofAssembly(KYxComponent::Of(document.GetTQuDb()), &document)
    {
        for (ZOxLWGDocEvent* event : {&m_ofDocument, &m_ofAssembly})
            TQuNotifier::NotifyOf(*event, kBeforeChange);
        if (!IsForbidden())
            ZOxUtil::GetMainFrameWindow()->EnableWindow(FALSE);
    }
    // A copy would enable the window and send the closing events a second time.
    LightweightSwitch(const LightweightSwitch&) = delete;
    LightweightSwitch& operator=(const LightweightSwitch&) = delete;
    ~LightweightSwitch()
    {
        if (IsForbidden())
            return;
        ZOxUtil::GetMainFrameWindow()->EnableWindow(TRUE);
        if (!m_opened)
            for (ZOxLWGDocEvent* event : {&m_ofDocument, &m_ofAssembly})
                event->SetFailed();
        TQuNotifier::NotifyOf(m_ofDocument, kAfterChange);
        // m_ofAssembly was made from the component of the closed document, so success is reported
        // with a new event for the component of the opened one. Without an opened document the old
        // event goes out, marked as failed.
        if (m_opened) {
            ZOxLWGDocEvent opened(KYxComponent::Of(m_opened->GetTQuDb()), m_opened);
            TQuNotifier::NotifyOf(opened, kAfterChange);
        } else
            TQuNotifier::NotifyOf(m_ofAssembly, kAfterChange);
    }

    bool IsForbidden() const { return m_ofDocument.IsCancelled() || m_ofAssembly.IsCancelled(); }
    void SetOpened(ZOxSceneDoc* document) // null: the file can't be opened any more
    {
        m_opened = document;
        for (ZOxLWGDocEvent* event : {&m_ofDocument, &m_ofAssembly})
            event->SetDocument(document);
    }

private:
    ZOxLWGDocEvent m_ofDocument, m_ofAssembly;
    ZOxSceneDoc* m_opened = nullptr;
};

// The file that is to be opened; empty when the user doesn't want to save the document.
std::wstring SaveForSwitch(ZOxSceneDoc& document)
{
    if (document.GetPathName().empty())
        return ZOxDocManagerUI::Get()->SaveDocument(&document) ? document.GetPathName() : std::wstring();
    const std::wstring path = document.GetPathName();
    // A writable file with a name is not saved here; closing may still be called off, which Switch
    // handles.
    if (!KAxDocUtil::IsFileOSReadOnly(path))
        return path;
    if (AfxMessageBox(JAx::LoadJAxMessage(MSG_SWITCH_READ_ONLY, path), MB_YESNO | MB_ICONWARNING) != IDYES)
        return {};
    // Stays empty, and so counts as a refusal, unless DoFileSaveAsCopy fills in a path.
    std::wstring copy;
    document.DoFileSaveAsCopy(copy, ZOxSceneDoc::CopyAsAnything);
    return copy;
}

// What is lightweight doesn't follow its parts: it shows components where the files have them.
bool Close(ZOxSceneDoc& document)
{
    const JAxScopedFlag needsPlaces(ZOxDocumentChanges::s_needsPlaces);
    return document.UI()->CloseFile();
}

// The state is meant for this file, not for those that are opened later.
ZOxSceneDoc* OpenLightweight(const std::wstring& path)
{
    ZOxApp* app = ZOxUtil::GetApp();
    auto options = std::make_unique<ZOxPartAssemblyFileOptions>();
    options->SetOpenInLWGMode(true);
    app->SetCurrentFileOptions(std::move(options));
    ZOxSceneDoc* document = KAxUtil::GetDocManager()->OpenDocument(path);
    app->SetCurrentFileOptions(nullptr);
    return document;
}
} // namespace

void ZOxToLWGModeCommandSupport::Switch(ZOxSceneDoc& document)
{
    VOxSceneView* view = GetSceneViewOf(&document);
    if (!view)
        return;
    constexpr int kRealistic[] = {5, 7};
    // A copy, because it is needed after this view's document has been closed.
    const JOxWorldCamera camera = *view->GetGraphicsContext()->GetCamera();
    if (std::ranges::count(kRealistic, view->GetVisualStyle() ? view->GetVisualStyle()->GetRenderingMode() : 0)) {
        ZOxPrompter::PromptEx(L"wo_SWITCH_LWG_REALISTIC_WARNING");
        return;
    }
    if (document.GetInPlaceEditor()->IsConnected()) {
        ZOxPrompter::PromptEx(L"wo_SWITCH_LWG_INPLACE_EDIT_WARNING");
        return;
    }
    if (KAxUtil::GetDocManager()->IsKeptOpen(document)) {
        ZOxPrompter::PromptEx(L"wo_SWITCH_LWG_OTHER_OPEN_WARNING");
        return;
    }

    // Lives until Switch returns, so unless a listener forbade the switch, each return below
    // enables the window again and reports the outcome. Until SetOpened gets a document, that
    // outcome is a failure.
    LightweightSwitch change(document);
    const std::wstring path = change.IsForbidden() ? std::wstring() : SaveForSwitch(document);
    if (path.empty())
        return;
    ZOxStatusBar* status = ZOxUtil::GetStatusBar();
    const CString prompt = status->GetPaneText(0);
    status->SetPaneText(0, JAx::LoadJAxMessage(MSG_SWITCH_CLOSING, path));
    if (!Close(document)) { // the user wants to go on with his changes
        status->SetPaneText(0, prompt);
        return;
    }
    // The document is closed from here on: work with the path, the saved camera and the newly
    // opened document instead.
    status->SetPaneText(0, JAx::LoadJAxMessage(MSG_SWITCH_OPENING, path));
    ZOxSceneDoc* opened = OpenLightweight(path);
    change.SetOpened(opened);
    if (VOxSceneView* newView = GetSceneViewOf(opened))
        ShowFrom(*newView, camera);
    if (!opened)
        AfxMessageBox(JAx::LoadJAxMessage(MSG_SWITCH_NOT_OPENED, path), MB_OK | MB_ICONERROR);
}

// --- To the full state -----------------------------------------------------------------------------------------------

bool ZOxToFullModeCommandSupport::ShouldEnable() const
{
    ZOxSceneDoc* document = KAxDocUtil::GetActiveDocument();
    return CanSwitch(document) && document->GetDocumentType() == QOxDocument::AssemblyDocument &&
           document->IsLWResolvedState() &&
           !document->FindActiveContext(ZOxSceneDoc::ECommandContext::RepairEnvironment);
}

bool ZOxToFullModeCommandSupport::ShouldSetCheck() const
{
    const ZOxSceneDoc* document = KAxDocUtil::GetActiveDocument();
    return document && document->IsFullyResolvedState();
}

void ZOxToFullModeCommandSupport::Switch(ZOxSceneDoc& document)
{
    VOxSceneView* view = GetSceneViewOf(&document);
    if (!view || !GetAssemblyUtil())
        return;
    document.GetPreSelectionSet()->RemoveAll();
    const JOxWorldCamera camera = *view->GetGraphicsContext()->GetCamera();
    if (!GetAssemblyUtil()->ResolveInPlace(document))
        return;
    // The same document and view go on here, so the camera saved above is put back into that view,
    // not into a new one.
    ShowFrom(*view, camera);
    document.UpdateAllViews();
}
