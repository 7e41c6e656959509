/*
 * Answers the calls that the service side makes on the user interface, mostly by passing them to
 * the utilities for documents, views, browsers and messages. Where a window, view, document or
 * command is looked up, its absence usually leads to an empty answer or to nothing being done.
 * More happens in a few methods: making the edit target adaptive, preselecting sketch geometry and
 * posting a command for it, and showing progress. The one instance made here lives from the
 * library's setup to its end.
 */
#include "Interfaces/ClientContext.h"

#include "Command/Sketch/LineProperties/LinePropertiesContainerWnd.h"
#include "Control/Common/DataAnalysisMonitor.h"
#include "Interfaces/Resources.h"
#include "KU/SelectionSet.h"
#include "MFC/App.h"
#include "Main/LibrarySetup.h"
#include "QvSrv/WorkFeature/ReferenceUtil.h"
#include "QvVoObjects/PathUtil.h"
#include "Scene/Dimension/FeatureDimensionSelection.h"
#include "Scene/Sketch/InactiveSplineHandle.h"
#include "Util/BrowserFolderUtil.h"
#include "Util/UIUtil.h"
#include "Util/Util.h"
#include "VO/SceneUtil.h"
#include "VO/SceneView.h"
#include "Windows/System/DelayLoad.h"
#include "ZOSrv/DocUtil.h"
#include "ZOSrv/EditContext.h"
#include "ZOSrv/Preferences/Preferences.h"
#include "ZOSrv/SceneDoc.h"
#include "ZOSrv/Util.h"
#include "ZOUI/Browser/BrowserView.h"
#include "ZOUI/Command/DocCmd.h"
#include "ZOUI/Command/SceneDocUI.h"
#include "ZOUI/DocUtil.h"
#include "ZOUI/Frame/MainFrame.h"
#include "ZOUI/Util.h"
#include "ky/Component/ModelingSettings.h"
#include "ky/Sketch3d/Geometry3.h"

namespace {
// Defined before the setup object, so it is constructed earlier and destroyed later than the
// object whose functions fill and empty it.
std::unique_ptr<QVxZedadaroClientContext> s_clientContext;
const QVxLibrarySetup s_setup([] { s_clientContext = std::make_unique<QVxZedadaroClientContext>(); },
                              [] { s_clientContext.reset(); });
} // namespace

// --- Documents and the browser ---------------------------------------------------------------------------------------

bool QVxZedadaroClientContext::CloseFramesWithoutSave(const std::vector<ZOxSceneDoc*>& documents)
{
    return ZOxDocUtil::CloseFramesWithoutSave(documents);
}

void QVxZedadaroClientContext::PrepareBrowsersForFullRebuild()
{
    ZOxDocUtil::PrepareBrowsersForFullRebuild();
}

void QVxZedadaroClientContext::ApplyBrowserState(ZOxSceneDoc* document, const std::vector<uint16_t>& state)
{
    // Without a browser view the state is dropped; nothing is kept for a view that opens later.
    if (ZOxBrowserView* browser = QVxBrowserFolderUtil::GetBrowserView(document))
        browser->ApplyState(state);
}

std::vector<uint16_t> QVxZedadaroClientContext::GetBrowserState(ZOxSceneDoc* document)
{
    ZOxBrowserView* browser = QVxBrowserFolderUtil::GetBrowserView(document);
    // An empty state stands for a missing browser view.
    return browser ? browser->GetCurrentState() : std::vector<uint16_t>();
}

bool QVxZedadaroClientContext::GetNextWindowPreference()
{
    // The answer comes from the window preference about hiding the blue dots.
    return KAxUtil::GetPreferences()->GetWindowPreferences()->GetHideBlueDots();
}

bool QVxZedadaroClientContext::IsAutoExpandRepresentations()
{
    return KAxUtil::GetPreferences()->GetWindowPreferences()->GetAutoExpandRepresentations();
}

// --- Views -----------------------------------------------------------------------------------------------------------

VOxGraphicsContext* QVxZedadaroClientContext::GetFirstViewGraphicsContext(ZOxSceneDoc* document)
{
    auto* view = dynamic_cast<VOxSceneView*>(ZOxUtil::GetDefaultSceneViewOf(document));
    // Null if there is no default view or it isn't a VOxSceneView.
    return view ? view->GetGraphicsContext() : nullptr;
}

bool QVxZedadaroClientContext::IsModelView(const VOxGraphicsContext& context)
{
    // The context knows just its window handle. FromHandle gives a plain temporary CWnd for a
    // window that MFC doesn't manage, so the cast then fails and the answer is false.
    auto* view = dynamic_cast<VOxSceneView*>(CWnd::FromHandle(context.WindowHandle()));
    return view && view->GetVisualStyle()->IsWireframe();
}

Image QVxZedadaroClientContext::GetPreviewThumbnail(ZOxSceneDoc* document, const SIZE& size, bool asShown)
{
    return QVxUtil::GetPreviewThumbnail(document, size, asShown ? QOX_CANONICAL_CURRENT : QOX_CANONICAL_SAVED);
}

double QVxZedadaroClientContext::GetSnapDistance()
{
    return ZOxUtil::GetDPIBasedSnapDistance();
}

void QVxZedadaroClientContext::SetInactiveSplineHandleSelector(VOxDisplayListNode& node)
{
    // The node is handed a selector of its own, made anew with each call.
    node.SetSelector(std::make_unique<WUxInactiveSplineHandleSelector>());
}

// --- What is edited in its place -------------------------------------------------------------------------------------

PkGeMatrix3d QVxZedadaroClientContext::GetEditTargetTransform()
{
    return QVxUIUtil::GetOccurrenceTransform();
}

// Works on the occurrence that the active command of the active view edits. Both the instance and
// the modeling settings of its component are switched, and nothing changes if the path can't be
// turned into an occurrence path.
void QVxZedadaroClientContext::EnableAdaptiveForEditTarget()
{
    const ZOxView* view = ZOxUtil::GetActiveView();
    const auto* command = view ? dynamic_cast<ZOxDocCmd*>(view->GetActiveCommand()) : nullptr;
    KYxOccurrencePath occurrence;
    if (!command || !QVxPathUtil::PathToPath(command->GetEditContext()->GetScenePath(), occurrence))
        return;
    const TQuRef<KYxComponentInstance> instance = KYxOccurrenceUtil::GetInstance(occurrence);
    if (!instance)
        return;
    instance->EnableAdaptive(true);
    const TQuRef<KYxComponent> component = instance->GetComponent();
    // The instance is adaptive by now, even if its component or the settings are missing.
    if (const auto settings = component ? KYxModelingSettings::Of(*TQu::DatabaseOf(component)) : nullptr) {
        // Changes one flag in a copy and writes the whole set back, so the other options keep
        // their values.
        KYxModelingOptions options = settings->GetOptions();
        options.isAdaptive = true;
        settings->SetOptions(options);
    }
}

// --- Commands --------------------------------------------------------------------------------------------------------

bool QVxZedadaroClientContext::IsSpecialCommandActive()
{
    constexpr UINT kSpecialCommand = 29839;
    ZOxSceneDoc* document = KAxDocUtil::GetActiveDocument();
    const ZOxCommand* command = document ? document->UI()->FindCommand(kSpecialCommand) : nullptr;
    // Finding the command isn't enough, as it must also be the active one. The first test also
    // covers a missing document, since the command is null then.
    return command && command == document->UI()->GetActiveCommand();
}

bool QVxZedadaroClientContext::AllowTestToolbar()
{
    return QVxUtil::AllowTestToolbar();
}

void QVxZedadaroClientContext::UpdateLinePropertiesToolBar(bool refill)
{
    QVxLinePropertiesUIUtil::UpdateToolBarUI(refill);
}

bool QVxZedadaroClientContext::RouteUpdateCommandUI(CCmdTarget& target, uint32_t command, CCmdUI& ui)
{
    constexpr int kUpdate = 0x0111FFFF;
    // True if a handler was found along the target's command route. The handler sets the state
    // through ui.
    return target.OnCmdMsg(command, kUpdate, &ui, nullptr);
}

bool QVxZedadaroClientContext::IsFeatureDimensionSelection(const SmartPtr<ZOxSelection>& selection)
{
    return bool(DynamicCast<QVxFeatureDimensionSelection>(selection));
}

void QVxZedadaroClientContext::PreselectSketch3dGeometry(ZOxSceneDoc& document,
                                                         const std::vector<TQuRef<KYxNode>>& nodes)
{
    std::vector<SmartPtr<VOxSelection>> sketched;
    // Keeps only sketched geometry; other nodes are left out without a word.
    for (const TQuRef<KYxNode>& node : nodes)
        if (const auto geometry = TQuRefCast<KYxGeometry3>(node); geometry && geometry->IsSketched())
            sketched.push_back(QVxReferenceUtil::MakeSelection({.node = node}));
    // Leaves the present preselection alone if there is nothing to put in its place.
    if (sketched.empty())
        return;

    // The set belongs to the document being edited, which may be another than the one passed in.
    const SmartPtr<ZOxSelectionSet> selected = KAxDocUtil::GetEditingDocument(&document)->GetPreSelectionSet();
    selected->RemoveAll();
    for (const SmartPtr<VOxSelection>& each : sketched)
        selected->Add(each);

    // Posted rather than sent: the command runs from the message queue after this method has
    // returned, and finds the preselection complete. Without an active view the preselection
    // stays, but no command follows.
    constexpr WPARAM kGoOnWithSelection = 31496;
    if (const VOxSceneView* view = VOxSceneUtil::GetActiveView())
        view->PostMessage(WM_COMMAND, kGoOnWithSelection);
}

// --- What the user is told -------------------------------------------------------------------------------------------

void QVxZedadaroClientContext::SetStatusText(std::wstring_view text)
{
    if (ZOxMainFrame* frame = ZOxUtil::GetMainFrameWindow())
        frame->SetMessageText(text);
}

int QVxZedadaroClientContext::ShowWarningA()
{
    // The box has just an OK button, so the result is IDOK, or 0 if the box couldn't be shown.
    return AfxMessageBox(JAxUtil::LoadJAxMessage(MSG_LINKED_TWICE), MB_ICONEXCLAMATION);
}

int QVxZedadaroClientContext::ShowWarningB()
{
    return AfxMessageBox(JAxUtil::LoadJAxMessage(MSG_LINK_IN_USE), MB_ICONEXCLAMATION);
}

// The library that passes it on may be missing: then nobody wants to know.
void QVxZedadaroClientContext::NotifyUpdate(int kind, const std::wstring& text)
{
    using Notify = void (*)(int code, const wchar_t* text, intptr_t, intptr_t);
    // Looked up once, at the first call. A failed lookup is remembered too, so a library that
    // turns up later isn't noticed.
    static const auto notify = reinterpret_cast<Notify>(BindFunction("libQa.so", "QAxUpdateNotify"));
    if (!notify)
        return;
    // UpdateBegins becomes 2, UpdateGoesOn 4 and UpdateEnds 5; any other kind is passed on as 0.
    const int code = kind == UpdateBegins ? 2 : kind == UpdateGoesOn ? 4 : kind == UpdateEnds ? 5 : 0;
    notify(code, text.c_str(), 0, 0);
}

// The caller owns both the dialog and its monitor between the calls. With create set, hide is
// ignored; without it, a call that finds no dialog does nothing.
void QVxZedadaroClientContext::ShowProgress(std::unique_ptr<CDialog>& dialog,
                                            std::unique_ptr<KYxProgressMonitor>& monitor, bool create, bool hide)
{
    if (create) {
        ZOxMainFrame* frame = ZOxUtil::GetMainFrameWindow();
        auto progress = std::make_unique<QVxProgressDialog>(frame, true);
        progress->Create(IDD_PROGRESS, frame);
        // The monitor gets a bare pointer to the dialog, which stays valid when the ownership
        // moves below. A monitor from an earlier call is destroyed here, before its dialog is
        // replaced.
        monitor = std::make_unique<QUxDataAnalysisMonitor>(progress.get());
        progress->SetWindowText(JAxUtil::LoadJAxMessage(MSG_MODEL_ANALYSIS));
        progress->ShowWindow(SW_SHOW);
        dialog = std::move(progress);
    } else if (dialog) {
        if (hide)
            dialog->ShowWindow(SW_HIDE);
        // The monitor goes first because it was given a pointer to the dialog.
        monitor.reset();
        dialog.reset();
    }
}
