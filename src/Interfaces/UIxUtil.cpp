/*
 * Answers the framework's questions about running states and open dialogs, and makes the steps,
 * previews and observers it asks for. States arrive as framework pointers and are cast to this
 * library's classes; where the cast fails, the answer is null or false, or nothing happens. Lists
 * of running states are searched from front to back, so their order decides which selector counts.
 * Environment and command events go on to the parameters dialog if there is one, and a change of
 * environment also marks browser entries as modified.
 */
#include "Interfaces/UIxUtil.h"

#include "Command/Input/Panel/Preview.h"
#include "Command/Input/Panel/PreviewRequest.h"
#include "Command/Input/SynchronizedEdits.h"
#include "Command/Parameters/EquationParamDlg.h"
#include "Command/Triad/TriadSceneViewObserver.h"
#include "Control/Dimension/RVECController.h"
#include "Control/Dimension/Resources.h"
#include "Control/Dimension/ShowDimsState.h"
#include "Interfaces/InertSelector.h"
#include "KU/Document.h"
#include "QE/DocManager.h"
#include "Scene/Selector/SelectOther.h"
#include "Scene/Selector/SelectSorter.h"
#include "VO/SceneUtil.h"
#include "VO/SceneView.h"
#include "ZOSrv/DocUtil.h"
#include "ZOSrv/SceneDoc.h"
#include "ZOUI/Dialogs/Dialog.h"
#include "ZOUI/Frame/MainFrame.h"
#include "ZOUI/Util.h"

namespace {
// FromHandlePermanent finds only windows that already have an MFC object and makes no temporary
// one. WS_POPUP leaves out dialogs that are embedded as children in other windows.
bool IsOpenDialog(HWND window)
{
    const auto* dialog = dynamic_cast<ZOxDialog*>(CWnd::FromHandlePermanent(window));
    return dialog && dialog->GetStyle() & WS_POPUP;
}

// Goes depth first through the children and their siblings and stops at the first hit. A window
// without children gives false, which ends the recursion.
bool HasOpenDialog(HWND parent)
{
    for (HWND window = GetWindow(parent, GW_CHILD); window; window = GetWindow(window, GW_HWNDNEXT))
        if (IsOpenDialog(window) || HasOpenDialog(window))
            return true;
    return false;
}
} // namespace

// --- States and selectors --------------------------------------------------------------------------------------------

bool QVxQOxUIxUtil::IsSelectOtherShowing() const
{
    return QVxSelectOther::Get().IsActive();
}

VOxSceneView* QVxQOxUIxUtil::GetActiveView() const
{
    return VOxSceneUtil::GetActiveView();
}

SmartPtr<ZOxSelectionSet> QVxQOxUIxUtil::GetSelectionSet(ZOxState* state) const
{
    const auto* selector = dynamic_cast<QVxSelectorState*>(state);
    return selector ? selector->GetSelectionSet() : nullptr;
}

ZOxSelectionFilter* QVxQOxUIxUtil::GetSelectionFilter(ZOxState* state) const
{
    const auto* selector = dynamic_cast<QVxSelectorState*>(state);
    return selector ? selector->GetFilter() : nullptr;
}

bool QVxQOxUIxUtil::IsShowingDimensions(const std::vector<ZOxState*>& running) const
{
    return std::ranges::any_of(running, [](ZOxState* state) { return dynamic_cast<ShowDimsState*>(state) != nullptr; });
}

// Finds the first value controller, then the first selector ahead of it. For [selector, other,
// controller] that is the selector; for [controller, selector] it is null, since the second search
// ends at the controller. Without a controller the result is null even if the list has selectors.
ZOxState* QVxQOxUIxUtil::FindSelectorForValue(const std::vector<ZOxState*>& running) const
{
    const auto controller = std::ranges::find_if(
        running, [](ZOxState* state) { return dynamic_cast<QVxRVECController*>(state) != nullptr; });
    const auto selector = std::find_if(
        running.begin(), controller, [](ZOxState* state) { return dynamic_cast<QVxSelectorState*>(state) != nullptr; });
    return controller != running.end() && selector != controller ? *selector : nullptr;
}

// The first selector in the list decides, and later ones are not asked. It must have NoExternalSel
// on and NoExternalSelButBrowser off.
bool QVxQOxUIxUtil::IgnoreBrowser(const std::vector<ZOxState*>& running) const
{
    for (ZOxState* state : running)
        if (const auto* selector = dynamic_cast<QVxSelectorState*>(state))
            return selector->IsFlagOn(QVxSelectorState::NoExternalSel) &&
                   !selector->IsFlagOn(QVxSelectorState::NoExternalSelButBrowser);
    return false;
}

ZOxSelectorState* QVxQOxUIxUtil::GetFlaggedSelectorState(ZOxState* state) const
{
    auto* selector = dynamic_cast<QVxSelectorState*>(state);
    return selector && selector->IsFlagOn(QVxSelectorState::PublishedSelector) ? selector : nullptr;
}

bool QVxQOxUIxUtil::IsSelectorStateFlagged(ZOxSelectorState* state) const
{
    const auto* selector = dynamic_cast<QVxSelectorState*>(state);
    return selector && selector->IsFlagOn(QVxSelectorState::PublishedSelector) &&
           selector->IsFlagOn(QVxSelectorState::ReplaceOnPick);
}

std::unique_ptr<ZOxState> QVxQOxUIxUtil::CreateInertTargetState() const
{
    return std::make_unique<QVxInertTargetState>();
}

std::unique_ptr<ZOxState> QVxQOxUIxUtil::CreateInertSelector(WAxInteractor* interactor) const
{
    return interactor ? std::make_unique<WAxInertSelector>(*interactor) : nullptr;
}

UINT QVxQOxUIxUtil::GetExtendContextMenuEventId() const
{
    return ID_EXTEND_DIMENSION_MENU;
}

void QVxQOxUIxUtil::AcceptSelection(ZOxSelectorState* state, const SmartPtr<ZOxSelectionSet>& selections) const
{
    // OnAccept wants an event, but the caller has none to give, so it gets a fresh one that lives
    // only until this method returns.
    YUxEvent event;
    if (auto* selector = dynamic_cast<QVxSelectorState*>(state))
        selector->OnAccept(selections, &event);
}

// --- Previews --------------------------------------------------------------------------------------------------------

std::unique_ptr<WAxIPreview> QVxQOxUIxUtil::CreatePreview(WAxInteractor* interactor) const
{
    // WAxPreview takes a reference, so null has to be caught before the pointer is dereferenced.
    return interactor ? std::make_unique<WAxPreview>(*interactor) : nullptr;
}

std::unique_ptr<WAxIPreviewRequest> QVxQOxUIxUtil::CreatePreviewRequest(WAxIPreviewRequestSupport* owner) const
{
    return owner ? std::make_unique<WAxPreviewRequest>(*owner) : nullptr;
}

// --- Values and triads -----------------------------------------------------------------------------------------------

std::unique_ptr<VOxSceneViewObserver> QVxQOxUIxUtil::CreateTriadSceneViewObserver(WAxInteractor* interactor) const
{
    return std::make_unique<QVxTriadSceneViewObserver>(interactor);
}

std::unique_ptr<ZOxSynchronizedRvecs> QVxQOxUIxUtil::CreateSynchronizedEdits(const ZOxRvecDataSource& source,
                                                                             ZOxRvecControllerMgr& manager,
                                                                             ZOxMiniToolbar& toolbar,
                                                                             const std::wstring& item) const
{
    return MakeSynchronizedEdits(source, manager, toolbar, item);
}

// --- The application -------------------------------------------------------------------------------------------------

bool QVxQOxUIxUtil::IsDialogOpen() const
{
    // Without a main frame window the answer is false and nothing is searched. Top-level windows
    // are children of the desktop, so a search from there reaches dialogs that are not inside the
    // main frame.
    return ZOxUtil::GetMainFrameWindow() && HasOpenDialog(GetDesktopWindow());
}

void QVxQOxUIxUtil::OnEnvironmentEvent(ZOxEnvironment*, uint32_t environmentId, int event, ZOxSceneDoc* document) const
{
    constexpr uint32_t kModeling = 1;
    constexpr int kEntered = 1, kLeft = 3;
    // The dialog is told before the document is examined, so it also hears of null documents and
    // of types that the rest of the method passes over.
    EquationParamDlg* parameters = EquationParamDlg::GetDlg();
    if (parameters && environmentId == kModeling && (event == kEntered || event == kLeft))
        parameters->OnEnvironmentChanged(document);
    const bool hasBrowser = document && (document->GetDocumentType() == QOxDocument::PartDocument ||
                                         document->GetDocumentType() == QOxDocument::AssemblyDocument);
    // The browser is touched only when modeling is entered or left, and only for a part or
    // assembly that is its own server document. An event of 2, for example, ends here.
    if (!hasBrowser || environmentId != kModeling || (event != kEntered && event != kLeft) ||
        KAxDocUtil::GetServerDocument(document) != document)
        return;
    // What these entries show depends on what the user works in.
    const QExDocManager* browser = QExDocManager::Of(document->GetTQuDb());
    // Representations are marked one by one, the model states by their folder alone. The browser
    // or either folder may be missing.
    if (browser && browser->representationsFolder)
        for (const TQuRef<QExEntry>& entry : browser->representationsFolder->GetChildren())
            entry->SetModified();
    if (browser && browser->modelStatesFolder)
        browser->modelStatesFolder->SetModified();
}

// The bool is dropped: the dialog learns which command changed, but not to what.
void QVxQOxUIxUtil::OnManagedCommandDisablednessChanged(uint32_t command, bool) const
{
    if (EquationParamDlg* parameters = EquationParamDlg::GetDlg())
        parameters->OnManagedCommandDisablednessChanged(command);
}

// Its constructor runs with the static initialization and gives the interface's id to the base.
// The class declares no fields and its methods are const, so one constant object is enough.
static const QVxQOxUIxUtil s_uIUtil;
