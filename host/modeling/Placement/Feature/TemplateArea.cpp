// The commands that place a feature template in a part, and edit one that was placed. A dialog lists what the feature
// needs; once it has all, signs in the view move and turn it.
#include "Areas.h"
#include "Command/Placement/Feature/CatalogGlyphs.h"
#include "Command/Placement/Feature/CatalogSelectors.h"
#include "Command/Placement/Feature/ProviderCoordinator.h"
#include "Command/Placement/Feature/PunchToolProvider.h"
#include "Command/Placement/Feature/RealProvider.h"
#include "Command/Placement/Feature/SimpleProviders.h"
#include "Command/Placement/Feature/SketchPlaneProvider.h"
#include "Command/UCS/TriadSceneUtil.h"
#include "Control/Common/DialogState.h"
#include "MFC/CmdUI.h"
#include "MFC/Resources.h"
#include "Placement/Feature/TemplateDlg.h"
#include "Placement/FileTextCommand.h"
#include "QvQeObjects/NodeEntry.h"
#include "QvSrv/Placement/TooformUtil.h"
#include "QvSrv/Selection/Part/BodyNodeSelection.h"
#include "QvSrv/Selection/Part/ClientFeatureSelection.h"
#include "QvSrv/WorkFeature/ReferenceUtil.h"
#include "QvVoObjects/ObjectKind.h"
#include "Scene/Sketch/SketchFilter.h"
#include "VO/SceneUtil.h"
#include "VO/SceneView.h"
#include "ZOSrv/DocTemplate.h"
#include "ZOSrv/DocUtil.h"
#include "ZOSrv/EditContext.h"
#include "ZOSrv/SceneDoc.h"
#include "ZOUI/Command/DocCmd.h"
#include "ZOUI/Command/SceneDocUI.h"
#include "ZOUI/Command/TargetStateResolver.h"
#include "ZOUI/Files/DocManagerUI.h"

#include <ranges>

namespace {
// --- The points of a punch tool --------------------------------------------------------------------------------------

// A click on a point of a sketch adds it, and another one on it takes it away. The signs can be picked meanwhile.
class StampPointsStep : public QVxSelectorState
{
public:
    YUxEventTarget* OnActivate() override
    {
        // A sign left from the last run would make the step finished before anything is clicked.
        m_sign = nullptr;
        // Built anew on each activation, since the items that the preview and the edit context add
        // depend on the state of both at that time.
        m_ownFilter = std::make_unique<ZOxSelectionFilter>();
        m_ownFilter->Add(MakeCounted<QVxTRHintPreviewSelectFilterItem>());
        m_ownFilter->Add(MakeCounted<WUxPointFilter>());
        VOxScenePath path(GetDocument()->GetSceneRoot());
        m_provider->GetCoordinator()->PreviewFilter(path, m_ownFilter.get());
        GetEditContext()->CompleteFilter(m_ownFilter.get());
        SetFilter(m_ownFilter.get());
        SetFlags(AutoCtrl);
        SetUseStatusStr(true);
        SetStatusStr(m_provider->GetElementCtx()->Prompt());
        // The step works on the set of the element itself, so points picked earlier are there
        // again, and clicks change them directly.
        SetSelectionSet(m_provider->GetElementCtx()->GetSelectionSet());
        m_provider->SetElementActive(true);
        m_provider->Highlight(true);
        return QVxSelectorState::OnActivate();
    }
    void OnTerminate(int64_t reason) override
    {
        QVxSelectorState::OnTerminate(reason);
        // Exchanged after the base class has ended the step, so that later changes to the step's
        // set don't reach the points, which the element keeps.
        SetSelectionSet(MakeCounted<ZOxSelectionSet>());
        SetFilter(nullptr);
        m_provider->SetElementActive(false);
        m_provider->Highlight(false);
    }
    YUxTargetStatus OnAccept(const SmartPtr<ZOxSelectionSet>& pick, YUxEvent* event) override
    {
        const SmartPtr<ZOxSelectionSet>& points = GetSelectionSet();
        // Loops over a copy, because the set is changed inside. Signs are let through by the same
        // filter and land among the points. One has to be taken out again before the points are
        // counted, or it would pass for a point.
        for (const SmartPtr<ZOxSelection>& each : std::vector(points->GetSelections()))
            if (each->IsA<QVxTRHintPreviewSelection>()) {
                m_sign = each;
                points->Remove(each);
                return yux::kDone;
            }
        // One point is enough; when the last one is taken away, the element is asked for again.
        m_provider->GetElementCtx()->SetSatisfied(!points->IsEmpty());
        // A null point is passed on only when the set has become empty, which tells the provider
        // that nothing is picked any more.
        if (const auto point = DynamicCast<VOxSelection>(pick->GetFirst()); point || points->IsEmpty())
            m_provider->Nominate(QVxProviderCoordinator::Picked, point);
        m_provider->GetCoordinator()->UpdateHintPreview();
        // Last, so that the dialog is refreshed with the new state of the element.
        m_changed();
        return QVxSelectorState::OnAccept(pick, event);
    }
    // Points don't end the step, however many there are. Only a sign does, and the owner then
    // fetches it with GetPickedSign.
    bool IsFinished() const override { return bool(m_sign); }

    void SetProvider(QVxPunchToolProvider& provider, std::function<void()> changed)
    {
        // Has to be set before the step is activated, as OnActivate uses it at once. The provider
        // belongs to the coordinator and isn't owned here.
        m_provider = &provider;
        m_changed = std::move(changed);
    }
    SmartPtr<ZOxSelection> GetPickedSign() const { return m_sign; }

private:
    QVxPunchToolProvider* m_provider = nullptr;
    std::function<void()> m_changed;
    std::unique_ptr<ZOxSelectionFilter> m_ownFilter;
    SmartPtr<ZOxSelection> m_sign;
};

// --- Placing ---------------------------------------------------------------------------------------------------------

class PlaceTemplateState : public QVxDialogState, public TemplateDlgOwner
{
    DECLARE_MESSAGE_MAP()

public:
    // The template is in the document. The feature is the one that is edited, or empty.
    void Prepare(std::unique_ptr<ZOxSceneDoc> source, const TQuRef<KYxTemplateFeature>& edited)
    {
        // Comes first, because it also drops the template and the edited feature that are set
        // next.
        Clear();
        m_template = std::move(source);
        m_edited = edited;
    }

    void OnTerminate(int64_t reason) override
    {
        // The base class goes first: the dialog holds a reference to the placement, which Clear
        // destroys.
        QVxDialogState::OnTerminate(reason);
        Clear();
    }
    void OnChildFinished(ZOxState* child, int64_t reason) override;

    // For what is clicked in the model browser. Null while nothing is asked for that it has.
    SmartPtr<ZOxSelectionSet> GetPicks() const;
    // The command hands this to the browser, so that a click there counts as one in the view.
    ZOxSelectionFilter* GetPickFilter() const;

protected:
    bool OnOpen() override;
    void OnAnswered(bool isConfirmed) override;
    void OnModelChanged() override;
    ZOxState* GetStepInView(ZOxState* finished) override;

private:
    using Engine = QVxFeaturePreviewEngine;

    void Clear();
    // Valid only while the dialog is open; OnOpen sets no other type of dialog.
    TemplateDlg& Dialog() const { return static_cast<TemplateDlg&>(*GetDialog()); }
    QVxInterfaceProvider* ProviderOf(const QVxPlacementInterfaceElementCtx& element)
    {
        return m_coordinator->InterfaceProviderCtx()->GetProvider(element.GetTemplateArg());
    }
    QVxInterfaceProvider* FindMissing(); // that asks for what isn't given yet
    void Run(QVxInterfaceProvider* provider);
    void Follow(const SmartPtr<ZOxSelection>& sign);
    void UpdatePreview(Engine::GenerateConditions conditions);
    void TakeStoredPoints();
    TQuRef<KYxBody> FindPickedBody() const;

    void Ask(QVxPlacementInterfaceElementCtx& element) override
    {
        // A row is chosen in the dialog and comes back through ChooseSize, so no step in the view
        // is started for it.
        if (!dynamic_cast<QVxTableProvider*>(ProviderOf(element))) // whose rows the dialog offers
            Run(ProviderOf(element));
    }
    void EnterValue(QVxPlacementInterfaceElementCtx& element, QVxRealEditCtrl& edit) override;
    // A value can be wrong while it is still being changed, so errors aren't reported here.
    void OnValueChanged() override { UpdatePreview(Engine::DropErrors); }
    void ChooseSize(QVxPlacementInterfaceElementCtx& element, int row) override;
    void Reverse(QVxPlacementInterfaceElementCtx& element) override;
    void Align(QVxPlacementInterfaceElementCtx& element) override;

    std::unique_ptr<ZOxSceneDoc> m_template;
    TQuRef<KYxTemplateFeature> m_edited;
    bool m_isEditing = false;
    std::unique_ptr<QVxPlacementInterfaceCtx> m_placement; // these exist while the dialog is open
    std::unique_ptr<QVxProviderCoordinator> m_coordinator;
    std::unique_ptr<QVxCatalogTRHintSelector> m_signs;
    StampPointsStep m_points;

    QVxInterfaceProvider* m_next = nullptr;    // runs as the next step
    QVxInterfaceProvider* m_running = nullptr; // or ran last
    bool m_hasGiven = false;                   // the user has, in the last step
    bool m_isDragging = false;                 // the running one moves or turns the feature
    std::vector<VYxBODY> m_bodies;             // of the part, as the preview knows them
};

BEGIN_MESSAGE_MAP(PlaceTemplateState, QVxDialogState)
END_MESSAGE_MAP()

void PlaceTemplateState::Clear()
{
    // These point to providers that the coordinator owns, so they are reset before it goes. The
    // rest goes in the reverse order of its making in OnOpen: the signs use the coordinator, that
    // uses the placement, and that uses the template.
    m_next = m_running = nullptr;
    m_hasGiven = m_isDragging = false;
    m_signs = nullptr;
    m_coordinator = nullptr; // the preview goes
    m_placement = nullptr;
    m_template = nullptr;
    m_edited = {};
    m_bodies.clear();
}

bool PlaceTemplateState::OnOpen()
{
    const TQuRef<KYxTemplateFeature> feature =
        m_template ? KYxTemplateFeature::Of(m_template->GetTQuDb()) : TQuRef<KYxTemplateFeature>();
    const auto part = TQuRefCast<KYxPart>(KYxComponent::Of(GetDocument()->GetTQuDb()));
    // False means that the dialog doesn't open: there is no template, or the document isn't a
    // part.
    if (!feature || !part)
        return false;
    // Kept apart from the feature itself, because undo can take the feature away while the dialog
    // is open. OnModelChanged compares the two to notice it.
    m_isEditing = bool(m_edited);
    m_placement = std::make_unique<QVxPlacementInterfaceCtx>(feature);
    if (m_isEditing) {
        // The stored values come first, then the arguments whose references are lost are marked as
        // missing, and FindMissing finds those. The order of an argument is its index among the
        // elements.
        m_placement->SetValues(m_edited->GetValues());
        for (const TQuRef<KYxTemplateArg>& lost : m_edited->GetLostArgs()) // they are asked for again
            m_placement->Elements().at(lost->GetOrder())->SetSatisfied(false);
        // Done before the providers are made from the placement, so that they start with the
        // points already in the sets.
        TakeStoredPoints();
    }
    m_coordinator = std::make_unique<QVxProviderCoordinator>();
    m_coordinator->CreatePreviewEngine(feature->IsPunchTool() ? QVX_PUNCH_TOOL : QVX_IDEAL_PREVIEW, m_placement.get());
    m_coordinator->PreviewEngine()->SetShowsDimensions(true);
    m_coordinator->PopulateProvider(m_placement.get());
    m_signs = std::make_unique<QVxCatalogTRHintSelector>(m_coordinator->InterfaceProviderCtx());

    m_bodies = part->GetSolidModelerBodies();
    const std::vector<TQuRef<KYxBody>> bodies = part->GetBodies();
    // While editing, the preview has to start from the body as it was before the first step of the
    // feature. On today's body the feature would be applied on top of itself. An empty part gives
    // an empty body.
    const VYxBODY body = bodies.empty() ? VYxBODY()
                         : m_isEditing  ? bodies.front()->GetGeometryBefore(*m_edited->GetFeatures().front())
                                        : bodies.front()->GetGeometry();
    m_coordinator->Initialize(GetActiveDocument(), m_template.get(), m_isEditing ? QVX_EDIT_PLACED : QVX_PLACE, body,
                              m_edited, QVxTriadSceneUtil::GetXformFromEditedPartToRoot(), true);
    SetDialog(std::make_unique<TemplateDlg>(*m_placement, part, *this, this));
    // A placed feature has its values already, so it can be shown at once. If an argument is lost,
    // UpdatePreview computes nothing until it is given.
    if (m_isEditing)
        UpdatePreview(Engine::DropErrors);
    return true;
}

// The points of a punch tool are there to begin with, so that a click adds another one or takes one away.
void PlaceTemplateState::TakeStoredPoints()
{
    for (const auto& element : m_placement->Elements())
        if (const auto* punch = dynamic_cast<const QVxPunchToolElementMachinery*>(element->GetElementMachinery()))
            for (const KYxWorkReference& point : punch->GetValue().picks)
                if (const SmartPtr<VOxSelection> pick = QVxReferenceUtil::MakeSelection(point))
                    element->GetSelectionSet()->Add(pick);
}

// The feature goes into the body on which it was placed; without one, into the first.
TQuRef<KYxBody> PlaceTemplateState::FindPickedBody() const
{
    // The first element with a picked body decides. When editing without such a pick, the body
    // that the feature's own steps put out is used. An empty result leaves the choice to the
    // preview.
    for (const auto& element : m_placement->Elements())
        if (const auto pick = DynamicCast<QIxBodyNodeSelection>(element->GetSelectionSet()->GetFirst()))
            return pick->GetBodyNode()->GetBody();
    if (m_edited)
        for (const TQuRef<KYxFeature>& step : m_edited->GetFeatures())
            if (const TQuRef<KYxBody> body = step->GetOutputBody())
                return body;
    return {};
}

// --- Steps in the view -----------------------------------------------------------------------------------------------

QVxInterfaceProvider* PlaceTemplateState::FindMissing()
{
    // Goes in the order of the elements, so the user is asked in that order. One that has a driver
    // gets its value from there and isn't asked for.
    for (const auto& provider : m_coordinator->InterfaceProviderCtx()->Elements())
        if (!provider->GetElementCtx()->IsSatisfied() && !provider->GetElementMachinery()->GetDriver())
            return provider.get();
    return nullptr;
}

ZOxState* PlaceTemplateState::GetStepInView(ZOxState*)
{
    // Decides what the user does next. A provider that was asked for comes first, then the first
    // one still missing, then the punch tool's points, and if there is none of these, the signs.
    // The request is taken out, so it holds for one step only.
    QVxInterfaceProvider* provider = std::exchange(m_next, nullptr);
    if (!provider)
        provider = FindMissing();
    // Reached when all is given. The loop doesn't stop at the first, so with several such
    // providers the last one is taken.
    if (!provider && !m_isDragging) // more points of a punch tool can be picked until the dialog closes
        for (const auto& each : m_coordinator->InterfaceProviderCtx()->Elements())
            if (dynamic_cast<QVxPunchToolProvider*>(each.get()))
                provider = each.get();
    // Remembered beyond the step: the browser's picks, the sign it may return and OnModelChanged
    // all go by it.
    m_running = provider;
    // Read once as well. Errors are worth reporting only right after the user has given something,
    // not when a step merely starts again.
    const bool hasGiven = std::exchange(m_hasGiven, false);
    // While a sign is dragged, the provider itself runs, and the step for picking points stays out
    // of it.
    auto* punch = m_isDragging ? nullptr : dynamic_cast<QVxPunchToolProvider*>(provider);
    if (!provider || punch || dynamic_cast<QVxRealProvider*>(provider)) // nobody picks on the part as it is
        UpdatePreview(hasGiven ? Engine::ReportErrors : Engine::DropErrors);
    Dialog().Refresh();
    if (!provider) { // the values may be changed at once
        // Goes backwards, and each selection replaces the one before. With values A and B in this
        // order, B is selected first and A last, so the dialog ends on the first value.
        for (const auto& element : m_placement->Elements() | std::views::reverse)
            if (element->GetElementMachinery()->GetKind() == KYxTemplateArg::Real)
                Dialog().Select(*element);
        return m_signs.get();
    }
    // During a drag the dialog keeps its own selection, for instance the value that the user is
    // typing.
    if (!m_isDragging)
        Dialog().Select(*provider->GetElementCtx());
    if (!punch)
        return provider;
    // The step is told its provider before it is returned, since its activation depends on it. The
    // callback refreshes the dialog after each click on a point.
    m_points.SetProvider(*punch, [this] { Dialog().Refresh(); });
    return &m_points;
}

void PlaceTemplateState::OnChildFinished(ZOxState* child, int64_t reason)
{
    // The end of a step can arrive while the dialog closes, when the providers are gone.
    if (!IsOpen() || !m_coordinator)
        return;
    const bool wasDragging = std::exchange(m_isDragging, false);
    // Esc during a drag ends the drag alone. Otherwise the base class handles it, and nothing
    // below is done.
    if (reason == yux::kCancel && !wasDragging)
        return QVxDialogState::OnChildFinished(child, reason);
    // Run has put the step aside for another and has already set which. The user has given
    // nothing, so no flag is set.
    if (reason == yux::kReplaced)
        return;
    SmartPtr<ZOxSelection> sign;
    // The picked sign is kept in a different place by each type of step: the selector, the step
    // for points, or the provider that ran.
    if (child == m_signs.get())
        m_signs->SelectedDisplayItemProvider(sign);
    else if (child == &m_points)
        sign = m_points.GetPickedSign();
    else if (m_running)
        sign = m_running->GetExtraSelection();
    // A sign isn't an answer. It leads to another step, and m_hasGiven stays false.
    if (sign)
        return Follow(sign);
    m_hasGiven = true;
}

SmartPtr<ZOxSelectionSet> PlaceTemplateState::GetPicks() const
{
    // The filter is there only if a provider runs, so m_running isn't null in the first case.
    return GetPickFilter() ? m_running->GetSelectionSet() : nullptr;
}

ZOxSelectionFilter* PlaceTemplateState::GetPickFilter() const
{
    // The pointer stays set after its step has ended, hence the test whether the element is still
    // active.
    return m_running && m_running->IsElementActive() ? m_running->GetFilter() : nullptr;
}

// The argument for which the picked sign stands is given anew, or the feature moves with the mouse.
void PlaceTemplateState::Follow(const SmartPtr<ZOxSelection>& sign)
{
    const auto hint = DynamicCast<QVxTRHintPreviewSelection>(sign);
    if (!hint)
        return;
    // One provider owns the sign, and it is told of the pick before it runs. As the next step it
    // is run even if its element has long been satisfied; that is how a given argument can be
    // changed.
    for (const auto& provider : m_coordinator->InterfaceProviderCtx()->Elements())
        if (provider->OwnsDisplayItem(hint->GetDlItem())) {
            provider->OnDisplayItemPicked(sign);
            m_next = provider.get();
            // An arrow or handle for dragging moves the feature with the mouse; another sign asks
            // for its argument anew.
            m_isDragging = bool(TQuRefCast<QVxCatalogDragGlyph>(hint->GetDlItem()));
            return;
        }
}

void PlaceTemplateState::Run(QVxInterfaceProvider* provider)
{
    // The provider may be null, as not each element has one, and the dialog may be closing.
    if (!provider || !IsOpen() || !GetResolver())
        return;
    // Set before the state is activated again, because GetStepInView reads it there. The reason
    // given makes OnChildFinished ignore the end of the step that is broken off.
    m_next = provider;
    GetResolver()->ReActivate(this, yux::kReplaced);
}

void PlaceTemplateState::UpdatePreview(Engine::GenerateConditions conditions)
{
    QVxInterfaceElementMachinery* place = nullptr;
    // Only the first element with this role is kept; without one the preview gets null.
    for (const auto& element : m_placement->Elements())
        if (!place && element->GetElementMachinery()->GetRole() == QVxInterfaceElementMachinery::kTransformRole)
            place = element->GetElementMachinery();
    // The body is found anew each time, as the picks may have changed. Placement and engine both
    // have to know it before anything is computed.
    const TQuRef<KYxBody> body = FindPickedBody();
    m_placement->SetUserSelectedBody(body);
    m_coordinator->PreviewEngine()->SetBody(body);
    // Nothing is computed while an argument is missing. The dialog is refreshed all the same,
    // since it shows what is missing.
    if (m_placement->Satisfied() && m_coordinator->CanPreview(Engine::Compute))
        m_coordinator->Preview(Engine::Compute, place, conditions);
    Dialog().Refresh();
}

// --- What the dialog says --------------------------------------------------------------------------------------------

void PlaceTemplateState::EnterValue(QVxPlacementInterfaceElementCtx& element, QVxRealEditCtrl& edit)
{
    QVxInterfaceProvider* provider = ProviderOf(element);
    // Typing in a field whose element isn't active starts its step first. Whether it is active is
    // tested again afterwards, because Run can change that, and the event reaches the provider
    // only if it is.
    if (!element.IsActive())
        Run(provider);
    if (provider && element.IsActive())
        provider->OnCmdMsg(PLACEMENT_EDIT_ENTERED, CN_RELAYED_EVENT, &edit, nullptr);
}

void PlaceTemplateState::ChooseSize(QVxPlacementInterfaceElementCtx& element, int row)
{
    // The row has to be active before the placement takes the size from it. What comes of that is
    // reported, and the preview is updated in either case.
    if (auto* table = dynamic_cast<QVxTableProvider*>(ProviderOf(element)))
        table->SetActiveRow(row);
    m_placement->TakeSize().PostResult();
    UpdatePreview(Engine::ReportErrors);
}

void PlaceTemplateState::Reverse(QVxPlacementInterfaceElementCtx& element)
{
    QVxInterfaceElementMachinery& machinery = *element.GetElementMachinery();
    // The direction is kept even if nothing is picked yet, and applies once something is. Only a
    // satisfied element has something to refresh.
    machinery.SetReversed(!machinery.IsReversed());
    if (!element.IsSatisfied())
        return;
    ProviderOf(element)->Refresh();
    UpdatePreview(Engine::ReportErrors);
}

void PlaceTemplateState::Align(QVxPlacementInterfaceElementCtx& element)
{
    if (auto* provider = dynamic_cast<QVxSketchPlaneProvider*>(ProviderOf(element))) {
        // Set before the step starts, so that it asks for the alignment and not for the plane.
        provider->SetMode(QVxSketchPlaneProvider::AlignCS);
        Run(provider);
    }
}

void PlaceTemplateState::OnAnswered(bool isConfirmed)
{
    // After a cancel nothing is written to the part, and the preview goes when the state ends.
    if (!isConfirmed)
        return;
    // Has to be done before the commit, which would otherwise take what lies under the mouse for a
    // pick.
    for (const auto& element : m_placement->Elements()) // what the mouse has only passed over isn't picked
        if (auto* plane = dynamic_cast<QVxSketchPlaneElementMachinery*>(element->GetElementMachinery()))
            plane->DropPick();
    // If the feature can't be made, the dialog stays open with all values, and the user can
    // correct them.
    if (m_coordinator->PreviewEngine()->CatalogPlacementData()->Commit().IsError())
        StayOpen();
}

// Undo may take away what was picked, and the body on which the preview works.
void PlaceTemplateState::OnModelChanged()
{
    const auto part = TQuRefCast<KYxPart>(KYxComponent::Of(GetDocument()->GetTQuDb()));
    // Changes that leave the bodies as they were are passed over, or each of them would compute
    // the preview again. The part isn't null here, as OnOpen refuses other documents.
    if (!IsOpen() || !m_coordinator || part->GetSolidModelerBodies() == m_bodies)
        return;
    // Stored before anything else is done, so that a further change reported meanwhile is compared
    // with the new bodies.
    m_bodies = part->GetSolidModelerBodies();
    if (m_isEditing && (!m_edited || m_edited->GetFeatures().empty())) {
        // The feature that is edited has been undone. The message is posted, not sent, so the
        // dialog closes only after this call has returned.
        GetDialog()->PostMessage(WM_COMMAND, IDCANCEL);
        return;
    }
    for (const auto& element : m_placement->Elements()) {
        const int32_t kind = element->GetElementMachinery()->GetKind();
        // Relies on the order of the kinds: those up to Curve are picked in the model, apart from
        // Real, which is a number. They count as given only while their set still holds something.
        // When editing, stored references may be valid without a selection, so these are left
        // alone.
        if (kind <= KYxTemplateArg::Curve && kind != KYxTemplateArg::Real && !m_isEditing)
            element->SetSatisfied(!element->GetSelectionSet()->IsEmpty());
    }
    m_coordinator->UpdateHintPreview();
    UpdatePreview(Engine::DropErrors);
    // Asks for what undo took away. If that step runs already it is left running, since starting
    // it again would break it off.
    if (FindMissing() && m_running != FindMissing())
        Run(FindMissing());
}

// --- Commands --------------------------------------------------------------------------------------------------------

std::wstring s_fileToInsert; // until the command takes it; empty: the user is asked

class TemplateCmd : public ZOxDocStateCmd
{
public:
    explicit TemplateCmd(ZOxSceneDoc* document) : ZOxDocStateCmd(document, true) {}

    YUxTargetResolver* GetResolver() override { return &m_resolver; }
    // Passed on from the state, so they change with the step that runs and are null between the
    // steps that pick.
    SmartPtr<ZOxSelectionSet> GetSelectionSet() override { return m_state.GetPicks(); }
    ZOxSelectionFilter* GetSelectionFilter() override { return m_state.GetPickFilter(); }
    int OnInitialize() override
    {
        std::unique_ptr<ZOxSceneDoc> source;
        TQuRef<KYxTemplateFeature> edited;
        // There are three ends: an error is reported and leaves no document; a user who declines
        // leaves none either, but no error; otherwise the state takes the document over. Returning
        // 0 keeps the command from starting.
        const JAxResult result = Open(source, edited);
        if (result.IsError())
            result.PostResult();
        if (!source)
            return 0;
        m_state.Prepare(std::move(source), edited);
        return 1;
    }

protected:
    // No document: the user doesn't want to.
    virtual JAxResult Open(std::unique_ptr<ZOxSceneDoc>& source, TQuRef<KYxTemplateFeature>& edited) = 0;

    bool IsForPart() const { return bool(TQuRefCast<KYxPart>(KYxComponent::Of(GetDocument()->GetTQuDb()))); }

private:
    // The resolver keeps the address of the state, so the state has to be declared first.
    PlaceTemplateState m_state;
    ZOxTargetStateResolver m_resolver{&m_state};
};

class PlaceTemplateCmd : public TemplateCmd
{
    DECLARE_MESSAGE_MAP()

public:
    using TemplateCmd::TemplateCmd;

    void OnUpdate(CCmdUI* ui)
    {
        OnUpdateCommand(ui);
        // Only takes away what the base class allowed; it doesn't enable anything.
        if (!IsForPart())
            ui->Enable(false);
    }

protected:
    JAxResult Open(std::unique_ptr<ZOxSceneDoc>& source, TQuRef<KYxTemplateFeature>&) override
    {
        // Taken out at once, so that the file serves for one start. The next one from a button
        // finds the string empty and asks the user.
        std::wstring file = std::exchange(s_fileToInsert, {});
        if (file.empty() && !ZOxDocManagerUI::Get()->DoPromptFileName(
                                file, IDS_OPEN_FILE, OFN_FILEMUSTEXIST | OFN_HIDEREADONLY, KAxUtilTypes::OpenFile,
                                ZOxDocTemplate::GetFileFilter({QOxDocument::PartDocument}), {}))
            return {};
        return QVxTooformUtil::OpenTemplate(file, source);
    }
};

BEGIN_MESSAGE_MAP(PlaceTemplateCmd, TemplateCmd)
ON_COMMAND(ID_PLACE_TEMPLATE, OnCommand)
ON_UPDATE_COMMAND_UI(ID_PLACE_TEMPLATE, OnUpdate)
END_MESSAGE_MAP()

class EditTemplateCmd : public TemplateCmd
{
    DECLARE_MESSAGE_MAP()

public:
    using TemplateCmd::TemplateCmd;

    void OnUpdate(CCmdUI* ui)
    {
        OnUpdateCommand(ui);
        if (!FindSelected())
            ui->Enable(false);
    }

protected:
    JAxResult Open(std::unique_ptr<ZOxSceneDoc>& source, TQuRef<KYxTemplateFeature>& edited) override
    {
        edited = FindSelected();
        // The selection can have changed since the button was last updated, hence the second test.
        if (!edited)
            return {};
        // Has to come after FindSelected, which reads this set. The feature is held by its own
        // reference by then.
        GetPreSelectionSet()->RemoveAll(); // its mark would show the feature as it was, beside the preview
        return QVxTooformUtil::MakeTemplate(*edited, source);
    }

private:
    TQuRef<KYxTemplateFeature> FindSelected() const
    {
        const SmartPtr<ZOxSelectionSet> selected = GetPreSelectionSet();
        // With two features selected it isn't clear which is meant, so the result is empty.
        const auto feature = selected && selected->GetCount() == 1
                                 ? DynamicCast<QIxClientFeatureSelection>(selected->GetFirst())
                                 : nullptr;
        const auto placed = feature ? TQuRefCast<KYxTemplateFeature>(feature->GetFeature()) : nullptr;
        // In an assembly, a placed feature of some other part can be selected too. It is refused,
        // because the state works on the part of this document.
        const bool isOwn = placed && KYxComponent::Of(*placed) == KYxComponent::Of(GetDocument()->GetTQuDb());
        return isOwn ? placed : TQuRef<KYxTemplateFeature>();
    }
};

BEGIN_MESSAGE_MAP(EditTemplateCmd, TemplateCmd)
ON_COMMAND(ID_EDIT_TEMPLATE, OnCommand)
ON_UPDATE_COMMAND_UI(ID_EDIT_TEMPLATE, OnUpdate)
END_MESSAGE_MAP()

const CommandArea templates([](ZOxSceneDoc* document) {
    document->UI()->AddCommand(std::make_unique<PlaceTemplateCmd>(document));
    document->UI()->AddCommand(std::make_unique<EditTemplateCmd>(document));
});

// Hands the file over through s_fileToInsert and starts the same command as the button. The string
// is defined above and so exists before this object.
FileTextCommand s_insertTemplateTextCommand(L"InsertTemplate",
                                            L"Lets the user place a feature template in the part.\r\n"
                                            L"Usage: InsertTemplate \"<file>\"",
                                            ID_PLACE_TEMPLATE, s_fileToInsert, L"There is no part, or no file.");
} // namespace

// --- In the browser --------------------------------------------------------------------------------------------------

// A double click on a placed feature edits it.
class PlacedTemplateEntry : public QVxBrowserCollectorEntry
{
    TQU_META(PlacedTemplateEntry)

public:
    using QVxBrowserCollectorEntry::QVxBrowserCollectorEntry;

    bool Activate(const QExAbsPath&) override
    {
        VOxSceneView* view = VOxSceneUtil::GetActiveView();
        // Posted, so the command starts after the browser has dealt with the click. It finds the
        // feature through the selection, not through this entry. Without a view nothing is
        // started.
        return view && view->PostMessage(WM_COMMAND, ID_EDIT_TEMPLATE);
    }
};
TQU_TRANSIENT_META_IMPL(PlacedTemplateEntry, QVxBrowserCollectorEntry)

namespace {
// Ties the entry to its type of feature, so that the browser makes this one for it.
const QVxKindOf<KYxTemplateFeature> s_placedTemplates({.newEntry = &QVxNewEntry<PlacedTemplateEntry>});
}
