// What the framework's interactors ask this library for: their steps and previews, toolbars and glyphs, controls of
// dialogs that stand for inputs; and what other modules want to know of documents and views.
#include "ZOUI/Interaction/UIxUtil.h"

#include "Command/Input/Panel/Preview.h"
#include "Command/Input/Panel/PreviewRequest.h"
#include "Command/Input/SynchronizedEdits.h"
#include "Command/Parameters/EquationParamDlg.h"
#include "Command/Triad/TriadModifier.h"
#include "Command/Triad/TriadSceneViewObserver.h"
#include "Control/Common/SelectButton.h"
#include "Control/Dimension/RVECController.h"
#include "Control/Dimension/Resources.h"
#include "Control/MiniToolbar/Glyph.h"
#include "Control/MiniToolbar/GlyphImageCache.h"
#include "Control/MiniToolbar/HoverMiniToolbar.h"
#include "Control/MiniToolbar/WAxMiniToolbar.h"
#include "Control/ValueEntry/RealEditCtrl.h"
#include "Interfaces/InertSelector.h"
#include "JAxShared/XmlElement.h"
#include "KU/Document.h"
#include "Pravik/RealEditWnd.h"
#include "Pravik/SelectButton.h"
#include "QE/DocManager.h"
#include "QvSrv/Document/RequestUtil.h"
#include "QvVoObjects/Part/PartNode.h"
#include "QvVoObjects/SceneNodeUtil.h"
#include "Scene/Selector/SelectOther.h"
#include "Scene/Selector/SelectSorter.h"
#include "VO/SceneUtil.h"
#include "VO/SceneView.h"
#include "VO/SelectionController.h"
#include "VOData/DataUtil.h"
#include "VOData/Selection.h"
#include "Vy-Qoj/Checksum.h"
#include "ZOSrv/DocUtil.h"
#include "ZOSrv/SceneDoc.h"
#include "ZOUI/Dialogs/Dialog.h"
#include "ZOUI/Frame/MainFrame.h"
#include "ZOUI/Interaction/Interactor.h"
#include "ZOUI/Util.h"

namespace {
constexpr wchar_t kNoChecksum[] = L"NoChecksum";
constexpr uint32_t kAllCandidates = 10'000'000;

TQuRef<KYxComponent> ComponentOf(const ZOxSceneDoc* document)
{
    return document ? KYxComponent::Of(document->GetTQuDb()) : nullptr;
}

TQuRef<KYxPart> PartOf(const ZOxSceneDoc* document)
{
    return TQuRefCast<KYxPart>(ComponentOf(document));
}

std::wstring GetChecksum(const ZOxSceneDoc* document)
{
    const TQuRef<KYxPart> part = PartOf(document);
    std::vector<VYxBODY> bodies = part ? part->GetSolidModelerBodies() : std::vector<VYxBODY>();
    std::erase_if(bodies, [](const VYxBODY& body) { return !vyx::is_SolidBody(body); });
    if (bodies.empty())
        return kNoChecksum;
    const std::string text = vyx::entity_checksum(bodies);
    return {text.begin(), text.end()};
}

PkGePoint3d PixelToWorld(const VOxGraphicsContext* context, CPoint pixel, double depth)
{
    const JOxDrawTarget* target = context ? context->GetDrawTarget() : nullptr;
    return target ? target->DeviceToWorld(PkGePoint3d(pixel.x, pixel.y, depth)) : PkGePoint3d();
}

bool IsOpenDialog(HWND window)
{
    const auto* dialog = dynamic_cast<ZOxDialog*>(CWnd::FromHandlePermanent(window));
    return dialog && dialog->GetStyle() & WS_POPUP;
}

bool HasOpenDialog(HWND parent)
{
    for (HWND window = GetWindow(parent, GW_CHILD); window; window = GetWindow(window, GW_HWNDNEXT))
        if (IsOpenDialog(window) || HasOpenDialog(window))
            return true;
    return false;
}

// --- Controls that stand for inputs. The panels' own and those of other dialogs differ only in their class.

void EnableLike(CWnd& control, const WAxInput& input)
{
    if (bool(control.IsWindowEnabled()) == input.Disabled())
        control.EnableWindow(!input.Disabled());
}

// True: its picture has to be drawn anew.
template <class Button> bool ShowInButton(Button& button, const WAxSelect& input, const WAxEventArgs& args)
{
    EnableLike(button, input);
    switch (args.Event()) {
    case WAxEventArgs::Activated:
        button.SetDownState(true);
        return false;
    case WAxEventArgs::Deactivated:
        button.SetDownState(false);
        return false;
    case WAxEventArgs::Changed:
        button.SetFilledState(input.SelectedCount() != 0);
        return false;
    case WAxEventArgs::DialogRequest:
        button.SetFilledState(input.SelectedCount() != 0);
        button.SetDownState(input.Interactor() && input.Interactor()->ActiveInput() == &input);
        return true;
    default:
        return false;
    }
}

template <class Button> void ClickButton(const QOxUIxUtil& util, Button* button, WAxInput* input)
{
    WAxInteractor* interactor = input ? input->Interactor() : nullptr;
    if (!button || !interactor)
        return;
    const bool isDown = button->GetDownState();
    if (isDown && !input->Disabled())
        interactor->Activate(input);
    else if (!isDown && !input->Disabled() && (input->Satisfied() || input->Optional()))
        interactor->Activate(interactor->PreviousActiveInput());
    else if (auto* select = dynamic_cast<WAxSelect*>(input)) // the input stays what it is, and the button shows that
        util.UpdateSelectButton(button, select, WAxDialogRequestEventArgs(input));
}

void EnableEdit(CWnd& edit, const WAxModifier& triad, const WAxEventArgs* args)
{
    const auto* request = dynamic_cast<const WAxDialogRequestEventArgs*>(args);
    if (args && (!request || request->IncludeEnabling()))
        EnableLike(edit, triad);
}

bool TakesText(const WAxModifier& triad, const WAxEventArgs* args)
{
    if (!args)
        return !triad.Disabled();
    return args->Event() == WAxEventArgs::Dragged || args->Event() == WAxEventArgs::DragEnded ||
           args->Event() == WAxEventArgs::DialogRequest;
}

// Writing a text that is there already would only move the caret of who is typing it.
bool IsShown(const CWnd& edit, const std::wstring& text)
{
    CString shown;
    edit.GetWindowText(shown);
    return shown == text;
}

class QVxQOxUIxUtil : public QOxUIxUtil, public TQuStaticInterface
{
public:
    QVxQOxUIxUtil() : TQuStaticInterface(JAxGuidForQOxUIxUtil) {}

    // --- States and selectors

    bool IsSelectOtherShowing() const override { return QVxSelectOther::Get().IsActive(); }
    VOxSceneView* GetActiveView() const override { return VOxSceneUtil::GetActiveView(); }
    SmartPtr<ZOxSelectionSet> GetSelectionSet(ZOxState* state) const override
    {
        const auto* selector = dynamic_cast<QVxSelectorState*>(state);
        return selector ? selector->GetSelectionSet() : nullptr;
    }
    ZOxSelectionFilter* GetSelectionFilter(ZOxState* state) const override
    {
        const auto* selector = dynamic_cast<QVxSelectorState*>(state);
        return selector ? selector->GetFilter() : nullptr;
    }
    ZOxState* FindSelectorForValue(const std::vector<ZOxState*>& running) const override
    {
        const auto controller = std::ranges::find_if(
            running, [](ZOxState* state) { return dynamic_cast<QVxRVECController*>(state) != nullptr; });
        const auto selector = std::find_if(running.begin(), controller, [](ZOxState* state) {
            return dynamic_cast<QVxSelectorState*>(state) != nullptr;
        });
        return controller != running.end() && selector != controller ? *selector : nullptr;
    }
    ZOxSelectorState* GetFlaggedSelectorState(ZOxState* state) const override
    {
        auto* selector = dynamic_cast<QVxSelectorState*>(state);
        return selector && selector->IsFlagOn(QVxSelectorState::PublishedSelector) ? selector : nullptr;
    }
    bool IsSelectorStateFlagged(ZOxSelectorState* state) const override
    {
        const auto* selector = dynamic_cast<QVxSelectorState*>(state);
        return selector && selector->IsFlagOn(QVxSelectorState::PublishedSelector) &&
               selector->IsFlagOn(QVxSelectorState::ReplaceOnPick);
    }
    std::unique_ptr<ZOxState> CreateInertTargetState() const override
    {
        return std::make_unique<QVxInertTargetState>();
    }
    std::unique_ptr<ZOxState> CreateInertSelector(WAxInteractor* interactor) const override
    {
        return interactor ? std::make_unique<WAxInertSelector>(*interactor) : nullptr;
    }
    UINT GetExtendContextMenuEventId() const override { return ID_EXTEND_DIMENSION_MENU; }
    void AcceptSelection(ZOxSelectorState* state, const SmartPtr<ZOxSelectionSet>& selections) const override
    {
        YUxEvent event;
        if (auto* selector = dynamic_cast<QVxSelectorState*>(state))
            selector->OnAccept(selections, &event);
    }

    // --- Previews

    std::unique_ptr<WAxIPreview> CreatePreview(WAxInteractor* interactor) const override
    {
        return interactor ? std::make_unique<WAxPreview>(*interactor) : nullptr;
    }
    std::unique_ptr<WAxIPreviewRequest> CreatePreviewRequest(WAxIPreviewRequestSupport* owner) const override
    {
        return owner ? std::make_unique<WAxPreviewRequest>(*owner) : nullptr;
    }

    // --- Documents

    TQuRef<VOxSceneNode> GetComponentNode(ZOxSceneDoc* document) const override
    {
        return VOxDataUtil::GetSceneTagMap().GetScene<QVxComponentNode>(ComponentOf(document));
    }
    size_t CountSolidBodiesWithFaces(ZOxSceneDoc* document) const override
    {
        const auto node = TQuRefCast<QIxPartNode>(GetComponentNode(document));
        return node ? std::ranges::count_if(node->GetSolidModelerBodies(),
                                            [](const VYxBODY& body) { return !vyx::get_all_faces(body).empty(); })
                    : 0;
    }
    bool HasListedBodies(ZOxSceneDoc* document) const override
    {
        const auto node = TQuRefCast<QIxPartNode>(GetComponentNode(document));
        return node && !node->GetPart()->GetBodies().empty();
    }
    bool DoBodiesExist(ZOxSceneDoc* document) const override
    {
        return QVxRequestUtil::DoBodiesExist(ComponentOf(document));
    }
    bool IsBaseFeature(ZOxSceneDoc* document) const override
    {
        return QVxRequestUtil::IsBaseFeature(ComponentOf(document));
    }
    bool IsBaseFeatureChecked(ZOxSceneDoc* document) const override { return IsBaseFeature(document); }
    bool IsOnlyOneSolid(ZOxSceneDoc* document) const override
    {
        return QVxRequestUtil::IsOnlyOneSolid(ComponentOf(document));
    }
    void MakeNodeOccurenceVisible(const TQuRef<VOxSceneNode>& node, const VOxScenePath& path, bool) const override
    {
        if (node)
            QVxSceneNodeUtil::MakeNodeOccurenceVisible(*node, path);
    }
    void RemoveOccurenceVisibilityAttribute(const TQuRef<VOxSceneNode>& node, bool) const override
    {
        if (node)
            QVxSceneNodeUtil::RemoveOccurenceVisibilityAttribute(*node);
    }

    void WriteGeometryChecksum(ZOxSceneDoc* document, KUxXmlElement& parent) const override
    {
        parent.push_back(KUxXmlElement(L"Geometry")).SetText(GetChecksum(document));
    }
    bool CompareGeometryChecksum(ZOxSceneDoc* document, const KUxXmlElement& baseline,
                                 std::wstring* message) const override
    {
        const KUxXmlElement* geometry = baseline.find(L"Geometry");
        const std::wstring before = geometry ? geometry->GetText() : std::wstring();
        const std::wstring now = GetChecksum(document);
        if (now == before)
            return true;

        std::wstring difference;
        if (before == kNoChecksum) {
            difference = L"No solid in baseline, but there is a solid in the current document";
        } else if (now == kNoChecksum) {
            difference = L"There is a solid in baseline, but not in the current document";
        } else {
            const std::string report = vyx::compare_entity_checksums({now.begin(), now.end()}, //
                                                                     {before.begin(), before.end()});
            if (report.empty())
                return true;
            difference.assign(report.begin(), report.end());
        }
        if (message)
            *message = L"Solid geometry differences detected  ==>  " + difference;
        return false;
    }

    // --- Points of the active view

    PkGePoint3d GetEventWorldPoint(YUxEvent* event) const override
    {
        return event ? PixelToWorld(VOxSceneUtil::GetEventGraphicsContext(event), event->Position(), 0) : PkGePoint3d();
    }
    double DeviceToWorldAtPoint(double pixels, const PkGePoint3d& point) const override
    {
        const VOxGraphicsContext* context = VOxSceneUtil::GetActiveGraphicsContext();
        const JOxDrawTarget* target = context ? context->GetDrawTarget() : nullptr;
        return target ? VOxDataUtil::DeviceToWorldAtPoint(*target, pixels, point) : 0;
    }
    PkGePoint3d DeviceToWorldPoint(CPoint pixel) const override
    {
        constexpr double kDepth = 0.99;
        return PixelToWorld(VOxSceneUtil::GetActiveGraphicsContext(), pixel, kDepth);
    }
    void GetViewTopCenterPoint(PkGePoint3d& point, const PkGeMatrix3d& matrix) const override
    {
        constexpr int kBelowTop = 32; // pixels
        const VOxSceneView* view = VOxSceneUtil::GetActiveView();
        if (!view)
            return;
        CRect rect;
        view->GetWindowRect(&rect);
        point = matrix * DeviceToWorldPoint({rect.Width() / 2, kBelowTop});
    }

    // --- Toolbars and glyphs

    std::unique_ptr<ZOxMiniToolbar> CreateMiniToolbar(WAxInteractor* interactor,
                                                      const PkGePoint3d& position) const override
    {
        return std::make_unique<QVxWAxMiniToolbar>(interactor, position);
    }
    void ShowMiniToolbar(ZOxMiniToolbar& toolbar, const PkGePoint3d& position) const override
    {
        auto& shown = dynamic_cast<QVxWAxMiniToolbar&>(toolbar);
        shown.Position(position);
        shown.ShowMiniToolbar();
    }
    void RefreshMiniToolbar(ZOxMiniToolbar* toolbar, WAxInteractor* interactor) const override
    {
        if (auto* refreshed = dynamic_cast<QVxWAxMiniToolbar*>(toolbar))
            refreshed->Refresh(interactor);
    }
    bool HideMiniToolbar(ZOxMiniToolbar* toolbar) const override
    {
        auto* hidden = dynamic_cast<QVxWAxMiniToolbar*>(toolbar);
        return !hidden || hidden->HideMiniToolbar();
    }
    void SetFocusOnValueEdit(ZOxMiniToolbar& toolbar) const override
    {
        dynamic_cast<const QVxWAxMiniToolbar&>(toolbar).SetFocusOnRVEC();
    }
    bool IsFocusOnValueEdit(const ZOxMiniToolbar& toolbar) const override
    {
        return dynamic_cast<const QVxWAxMiniToolbar&>(toolbar).IsFocusOnRVEC();
    }

    std::unique_ptr<QVxGlyphContainer> CreateGlyphContainer(ZOxSceneDoc* document, WAxGlyphTypes::ECompassDirection,
                                                            const PkGePoint3d& point,
                                                            const PkGeVector2d& offset) const override
    {
        if (!document)
            return nullptr;
        auto container = std::make_unique<QVxGlyphContainer>(point, std::make_unique<QVxGlyphContainerNotifier>());
        container->deviceOffset = offset;
        return container;
    }
    std::unique_ptr<QVxGlyphContainer> CreateGlyphContainerAtWindow(ZOxSceneDoc* document,
                                                                    WAxGlyphTypes::ECompassDirection direction,
                                                                    const PkGePoint3d& point, HWND window,
                                                                    bool besideIt) const override
    {
        if (!document)
            return nullptr;
        CRect rect;
        if (window)
            GetWindowRect(window, &rect);
        PkGeVector2d offset = GetOffset(direction, rect.Width(), rect.Height());
        if (besideIt)
            offset = PkGeVector2d(offset.x + 40, offset.y - 40);
        return CreateGlyphContainer(document, direction, point, offset);
    }
    std::unique_ptr<QVxGlyphContainer> CreateGlyphContainerAtTriadDimension(ZOxMiniToolbar* toolbar,
                                                                            ZOxSceneDoc* document,
                                                                            WAxGlyphTypes::ECompassDirection direction,
                                                                            QVxTriadModifier* triad) const override
    {
        if (!document || !triad)
            return nullptr;
        const PkGePoint3d position = triad->DimensionPosition(toolbar, GetActiveView(), triad->ActiveDimension());
        return CreateGlyphContainerAtWindow(document, direction, position, triad->ActiveDimensionWindow(), false);
    }
    HBITMAP GetGlyphMenuBitmap(QVxGlyph* glyph) const override
    {
        return glyph ? GetMenuBitmap(glyph->ImageResourceId()) : nullptr;
    }
    HBITMAP GetMenuBitmap(uint32_t resourceId) const override
    {
        return GlyphImageCache::Get().GetMenuBitmap(resourceId);
    }

    // Glyphs are 24 pixels high, rows of them 26 apart.
    PkGeVector2d GetLeftMiddleOffset(double, double height) const override { return {-6, (24 - height) * 0.5 + 1.5}; }
    PkGeVector2d GetRightMiddleOffset(double width, double height) const override
    {
        return {width, (24 - height) * 0.5 + 1.5};
    }
    PkGeVector2d GetRightOffset(double width, double height) const override { return {width + 12, height - 5}; }
    PkGeVector2d GetLeftRowOffset(double, double height, int row) const override { return {-4, row * 26 + height + 1}; }
    void RefreshHoverMiniToolbar(ZOxSceneDoc* document) const override
    {
        QVxGlyphHoverManager::DismissHoverToolbars(document);
    }

    // --- Controls of dialogs

    void UpdateSelectButton(JEVxSelectButton* button, WAxSelect* input, const WAxEventArgs& args) const override
    {
        if (button && input)
            ShowInButton(*button, *input, args);
    }
    void UpdateSelectButton(QVxSelectButton* button, WAxSelect* input, const WAxEventArgs& args) const override
    {
        if (button && input && ShowInButton(*button, *input, args))
            button->Invalidate();
    }
    void UpdateDimensionEdit(JEVxWnd* edit, WAxModifier* triad, uint32_t dimension,
                             const WAxEventArgs* args) const override
    {
        if (!edit || !triad)
            return;
        EnableEdit(*edit, *triad, args);
        const std::wstring text = triad->GetDimensionText(dimension);
        if (TakesText(*triad, args) && !IsShown(*edit, text))
            edit->SetWindowTextW(text, false);
    }
    void UpdateDimensionEdit(CWnd* window, WAxModifier* triad, uint32_t dimension,
                             const WAxEventArgs* args) const override
    {
        auto* edit = dynamic_cast<QVxRealEditCtrl*>(window);
        if (!edit || !triad)
            return;
        EnableEdit(*edit, *triad, args);
        const std::wstring text = triad->GetDimensionText(dimension);
        if (TakesText(*triad, args) && !IsShown(*edit, text))
            edit->SetWindowText(text);
    }
    void OnSelectButtonClicked(JEVxSelectButton* button, WAxInput* input) const override
    {
        ClickButton(*this, button, input);
    }
    void OnSelectButtonClicked(QVxSelectButton* button, WAxInput* input) const override
    {
        ClickButton(*this, button, input);
    }
    void CommitDimensionEdit(JEVxWnd* window, WAxModifier* triad, uint32_t dimension) const override
    {
        const auto* edit = dynamic_cast<JEVxRealEditWnd*>(window);
        JEVxRealParser* parser = edit ? edit->GetRealParser() : nullptr;
        if (parser && !parser->IsErrorState())
            Commit(*window, triad, dimension);
    }
    void CommitDimensionEdit(CWnd* window, WAxModifier* triad, uint32_t dimension) const override
    {
        const auto* edit = dynamic_cast<QVxRealEditCtrl*>(window);
        if (edit && edit->GetCtrlState() != QVxRealEditCtrlBase::Invalid)
            Commit(*window, triad, dimension);
    }

    // --- Values and triads

    std::unique_ptr<VOxSceneViewObserver> CreateTriadSceneViewObserver(WAxInteractor* interactor) const override
    {
        return std::make_unique<QVxTriadSceneViewObserver>(interactor);
    }
    std::unique_ptr<ZOxSynchronizedRvecs> CreateSynchronizedEdits(const ZOxRvecDataSource& source,
                                                                  ZOxRvecControllerMgr& manager,
                                                                  ZOxMiniToolbar& toolbar,
                                                                  const std::wstring& item) const override
    {
        return MakeSynchronizedEdits(source, manager, toolbar, item);
    }

    // --- Replay of recorded picks

    SmartPtr<ZOxSelection> ReplaySelection(ZOxSelectionFilter* filter, ZOxSelectorState* selector) const override
    {
        auto* state = dynamic_cast<QVxSelectorState*>(selector);
        VOxSceneView* view = VOxSceneUtil::GetActiveView();
        if (!state || !view)
            return nullptr;
        VOxSelectionController* controller = VOxSelectionController::Get();
        controller->SetSelectionOptions(nullptr); // or the replayed pick would be recorded over the other one
        const PkGePoint3d point = controller->GetReplaySelectionPoint();
        const VOxSelectionOptions options = controller->GetReplaySelectionOptions();
        int next = controller->GetReplayNextSelection();

        if (QVxSelectSorter* sorter = state->GetSorter()) {
            VOxToleranceFigurer figurer = view->GetToleranceFigurer();
            figurer.SetPerspective(controller->IsReplayPerspective());
            if (figurer.IsPerspective()) {
                figurer.SetViewDirection(controller->GetReplayToleranceFigurerViewDir());
                figurer.SetEyePoint(controller->GetReplayToleranceFigurerEyePoint());
            }
            figurer.SetBaseTolerance(controller->GetReplayToleranceFigurerBaseTol());
            sorter->SetViewpoint(point, figurer);
        }
        const auto candidates = MakeCounted<ZOxSelectionSet>();
        view->Select(point, candidates, filter, state->GetSorter(), nullptr, options);

        const auto offered = MakeCounted<ZOxSelectionSet>();
        for (const SmartPtr<ZOxSelection>& candidate : candidates->GetSelections())
            if (!candidate->IsModifier())
                offered->Add(candidate);
        if (ZOxSceneDoc* document = KAxDocUtil::GetActiveDocument())
            document->GetPreviewSelectionSet()->SetSelections(offered);
        const auto accepted = MakeCounted<ZOxSelectionSet>();
        for (const SmartPtr<ZOxSelection>& candidate : offered->GetSelections())
            if (const auto inScene = DynamicCast<VOxSelection>(candidate))
                state->OnSelect(inScene, accepted);

        const ZOxSelectionSet::List& found = accepted->GetSelections();
        if (next < 0) // counted from the end
            next += int(found.size());
        return next >= 0 && next < int(found.size()) ? found[next] : nullptr;
    }
    void SetRecordSelectionOptions(VOxSelectionController* controller) const override
    {
        if (controller)
            controller->SetSelectionOptions(
                std::make_unique<VOxSelectionOptions>(VOxSelectionOptions{.depth = kAllCandidates}));
    }
    void ClearRecordSelectionOptions(VOxSelectionController* controller) const override
    {
        if (controller)
            controller->SetSelectionOptions(nullptr);
    }

    // --- The application

    bool IsDialogOpen() const override { return ZOxUtil::GetMainFrameWindow() && HasOpenDialog(GetDesktopWindow()); }
    void OnEnvironmentEvent(ZOxEnvironment*, uint32_t environmentId, int event, ZOxSceneDoc* document) const override
    {
        constexpr uint32_t kModeling = 1;
        constexpr int kEntered = 1, kLeft = 3;
        EquationParamDlg* parameters = EquationParamDlg::GetDlg();
        if (parameters && environmentId == kModeling && (event == kEntered || event == kLeft))
            parameters->OnEnvironmentChanged(document);
        const bool hasBrowser = document && (document->GetDocumentType() == QOxDocument::PartDocument ||
                                             document->GetDocumentType() == QOxDocument::AssemblyDocument);
        if (!hasBrowser || environmentId != kModeling || (event != kEntered && event != kLeft) ||
            KAxDocUtil::GetServerDocument(document) != document)
            return;
        // What these entries show depends on what the user works in.
        const QExDocManager* browser = QExDocManager::Of(document->GetTQuDb());
        if (browser && browser->representationsFolder)
            for (const TQuRef<QExEntry>& entry : browser->representationsFolder->GetChildren())
                entry->SetModified();
        if (browser && browser->modelStatesFolder)
            browser->modelStatesFolder->SetModified();
    }
    void OnManagedCommandDisablednessChanged(uint32_t command, bool) const override
    {
        if (EquationParamDlg* parameters = EquationParamDlg::GetDlg())
            parameters->OnManagedCommandDisablednessChanged(command);
    }

private:
    PkGeVector2d GetOffset(WAxGlyphTypes::ECompassDirection direction, double width, double height) const
    {
        switch (direction) {
        case WAxGlyphTypes::RightBelow:
            return {width, height - 5};
        case WAxGlyphTypes::RightAbove:
            return {width - 34, -40};
        case WAxGlyphTypes::LeftUnder:
            return {-6, height};
        case WAxGlyphTypes::LeftBelow:
            return {-6, height - 5};
        case WAxGlyphTypes::LeftMiddle:
            return GetLeftMiddleOffset(width, height);
        case WAxGlyphTypes::RightMiddle:
            return GetRightMiddleOffset(width, height);
        case WAxGlyphTypes::LeftRow:
            return GetLeftRowOffset(width, height, 0);
        case WAxGlyphTypes::Right:
            return GetRightOffset(width, height);
        default:
            return {0, 0};
        }
    }

    static void Commit(CWnd& edit, WAxModifier* triad, uint32_t dimension)
    {
        CString text;
        edit.GetWindowText(text);
        const uint64_t serial = edit.GetSerial();
        if (triad)
            triad->SetDimensionText_Old(dimension, text);
        if (SerialNumber::IsAlive(serial))
            edit.SetFocus();
    }
};

const QVxQOxUIxUtil s_uIUtil;
} // namespace
