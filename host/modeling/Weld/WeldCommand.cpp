/*
 * Lets the user make and edit fillet, groove and cosmetic welds in an assembly. A command gives
 * WeldState the kind and, for editing, the weld; OnOpen then fills the shared QVxWeldData, builds
 * the dialog and opens five pickings, of which m_current is the one that picks now. Picks and
 * changed data lead to UpdateExitButtons, which checks IsComplete and asks for a preview. The
 * preview and the final change both come from MakeRequest, which joins GetDefinition and GetPicks.
 * OnTerminate empties what belongs to one run. Double clicks in the browser or on the beads start
 * the edit command.
 */
#include "Weld/WeldCommand.h"

#include "Areas.h"
#include "Browser/EntryHelper.h"
#include "Command/Weld/Feature/CosmeticWeldDialog.h"
#include "Command/Weld/Feature/FilletWeldDialog.h"
#include "Command/Weld/Feature/GrooveWeldDialog.h"
#include "Command/Weld/Feature/Resources.h"
#include "JAx/Async.h"
#include "MFC/CmdUI.h"
#include "QvSrv/Dimension/UnitUtil.h"
#include "QvSrv/Selection/Assembly/AssemblyFeatureSelection.h"
#include "QvSrv/Weld/WeldEntry.h"
#include "QvSrv/WorkFeature/ReferenceUtil.h"
#include "QvVoObjects/Part/BodyNode.h"
#include "Scene/Part/EdgeFilter.h"
#include "Scene/Part/FaceFilter.h"
#include "Scene/Part/LoopFilter.h"
#include "Scene/Selector/TangencySelStrategy.h"
#include "Scene/Work/WorkFeatureFilter.h"
#include "Vy-Qoj/Geometry.h"
#include "Vy-Qoj/Topology.h"
#include "Weld/Resources.h"
#include "ZOSrv/DocUtil.h"
#include "ZOSrv/EditContext.h"
#include "ZOSrv/Preferences/ColorScheme.h"
#include "ZOSrv/Preferences/Preferences.h"
#include "ZOSrv/SceneDoc.h"
#include "ZOSrv/Util.h"
#include "ZOUI/Command/SceneDocUI.h"
#include "ZOUI/DocUtil.h"
#include "ZOUI/Frame/View.h"
#include "ZOUI/Util.h"
#include "ky/Assembly/Assembly.h"

// --- A run -----------------------------------------------------------------------------------------------------------

BEGIN_MESSAGE_MAP(WeldState, QVxWeldDialogState)
ON_FRAMEWORK_EVENT(DIALOG_APPLY, OnApply)
ON_FRAMEWORK_EVENT(DIALOG_FOCUS_CHANGED, OnFocusChanged)
ON_FRAMEWORK_EVENT(ID_WELD_DATA_CHANGED, UpdateExitButtons)
END_MESSAGE_MAP()

WeldState::WeldState()
    : m_first(m_owner, L"WeldFirst", MSG_PICK_FIRST_FACES, true),
      m_second(m_owner, L"WeldSecond", MSG_PICK_SECOND_FACES, true),
      m_from(m_owner, L"WeldFrom", MSG_PICK_WELD_START, false), m_to(m_owner, L"WeldTo", MSG_PICK_WELD_END, false),
      m_direction(m_owner, L"WeldDirection", MSG_PICK_FILL_DIRECTION, false)
{
}

QVxWeldData& WeldState::GetData() const
{
    // The cast is unchecked, so this state must run in a QVxWeldExeCtx. The reference can be
    // written through even from const methods.
    return static_cast<QVxWeldExeCtx*>(GetExecutionContext())->m_weldData;
}

bool WeldState::OnOpen()
{
    // The order counts. The data is filled before the dialog is built from it, and the pickings
    // are opened before their selection sets are coloured and loaded. m_kind and m_edited must
    // have been set by the command before.
    QVxWeldData& data = GetData();
    data.SetWeldType(QVxWeldData::EWeldType(m_kind));
    data.SetCosmeticWeld(m_kind == KYxWeldDefinition::Cosmetic);
    if (m_edited) {
        data.SetDefinition(m_edited->GetDefinition());
        data.SetExistingFeature(m_edited);
        data.SetEditingFeature(true);
        data.SetFeatureName(m_edited->GetName());
        ShowDistance();
    }

    std::unique_ptr<QVxWeldAnnotationBaseDlg> dialog;
    // Null stands for a picking that the dialog has no button for: a fillet has no fill direction,
    // a groove no start and end, a cosmetic weld no second side and no fill direction.
    std::array<QVxSelectButton*, 5> buttons{}; // as GetPickings
    if (m_kind == KYxWeldDefinition::Fillet) {
        // Its dialog wants both, which a weld can do without.
        if (data.GetFilletStartOffsetValue().IsEmpty())
            data.SetFilletStartOffsetValue(data.GetZeroString());
        if (data.GetFilletEndOffsetValue().IsEmpty())
            data.SetFilletEndOffsetValue(data.GetZeroString());
        auto fillet = std::make_unique<QVxFilletWeldDialog>(data, this);
        // The addresses are taken while the type of the dialog is still known. They stay valid
        // after the move, which hands over the pointer and leaves the dialog where it is.
        buttons = {&fillet->GetSel1Button(), &fillet->GetSel2Button(), &fillet->GetFromSelButton(),
                   &fillet->GetToSelButton()};
        dialog = std::move(fillet);
    } else if (m_kind == KYxWeldDefinition::Groove) {
        auto groove = std::make_unique<QVxGrooveWeldDialog>(data, this);
        buttons = {&groove->GetSel1Button(), &groove->GetSel2Button(), nullptr, nullptr, &groove->GetFillDirButton()};
        dialog = std::move(groove);
    } else {
        auto cosmetic = std::make_unique<QVxCosmeticWeldDialog>(data, this);
        buttons = {&cosmetic->GetSel1Button(), nullptr, &cosmetic->GetFromSelButton(), &cosmetic->GetToSelButton()};
        dialog = std::move(cosmetic);
    }
    dialog->SetEditing(bool(m_edited));
    const auto pickings = GetPickings();
    for (size_t i = 0; i < pickings.size(); ++i)
        pickings[i]->Open(*GetSelectionSetMgr(), buttons[i]);
    const ZOxColorScheme& colors = *KAxUtil::GetPreferences()->GetColorSchemePreferences()->GetCurrentScheme();
    m_first.GetSelectionSet()->SetColor(colors.GetPrimarySelectColor());
    m_second.GetSelectionSet()->SetColor(colors.GetSecondarySelectColor());
    SetFilters();
    LoadEdited();
    // A new weld begins with picking the first side, which may use what was selected before. An
    // edited one already has its picks, so no step is active until the user asks for one.
    m_current = m_edited ? nullptr : &m_first;
    if (m_current)
        m_current->SetFlag(QVxSelectorState::UsePreSelection);
    SetDialog(std::move(dialog));
    return true;
}

void WeldState::OnTerminate(int64_t reason)
{
    m_preview.Hide();
    if (m_edited) // it was selected only to be edited
        GetPreSelectionSet()->RemoveAll();
    QVxWeldDialogState::OnTerminate(reason);
    // The pickings are closed after the base class has ended the state. The fields below are
    // emptied so that the next run doesn't take an old weld, an old comparison or an old distance
    // for its own.
    for (WeldPicking* picking : GetPickings())
        picking->Close(*GetSelectionSetMgr());
    m_current = nullptr;
    m_edited = {};
    m_opened.reset();
    m_distance.reset();
}

void WeldState::ShowDistance()
{
    using enum KYxWeldValue;
    // Beads can be spaced by the gap between them or by the pitch from start to start, which is
    // gap plus length. The standard decides which one is shown. With length 20 and a stored
    // spacing of 30, Ansi and Jis show a pitch of 50; elsewhere a stored pitch of 50 is shown as a
    // spacing of 30.
    const ZExStandardStyle::StandardType standard = GetData().GetStandardType();
    const bool hasPitch = standard == ZExStandardData::Ansi || standard == ZExStandardData::Jis;
    const KYxWeldValue shown = hasPitch ? Pitch : Spacing, kept = hasPitch ? Spacing : Pitch;
    KYxWeldDefinition weld = m_edited->GetDefinition();
    if (weld.Value(kept).empty() || weld.Value(Length).empty() || (hasPitch && !weld.Value(Pitch).empty()))
        return; // of both it goes by the pitch
    const double length = m_edited->GetParameter(Length)->GetValue(),
                 distance = m_edited->GetParameter(kept)->GetValue() + (hasPitch ? length : -length);
    const KYxUnitContext units(GetData().GetUnitManager());
    weld.Value(shown) = QVxUnitUtil::WriteExactly(units, distance, units.System().Length(), vyx::get_resabs());
    // Length and text are noted as they stand now, so that GetDefinition can tell whether the user
    // has changed either of them.
    m_distance = {kept, shown, weld.Value(Length), weld.Value(shown)};
    GetData().SetDefinition(weld);
}

KYxWeldDefinition WeldState::GetDefinition() const
{
    KYxWeldDefinition weld = GetData().GetDefinition();
    if (m_distance) {
        // The data holds both the stored and the derived value, but only one may go into the weld.
        // If length and shown text are untouched, the derived one is cleared: the spacing of 30
        // stays and the pitch of 50 goes. If the user changes the length to 25, the spacing is
        // cleared and the pitch of 50 counts. Texts are compared, not numbers, so another way of
        // writing the same value is a change.
        const bool isKept =
            weld.Value(KYxWeldValue::Length) == m_distance->length && weld.Value(m_distance->shown) == m_distance->text;
        weld.Value(isKept ? m_distance->shown : m_distance->kept).clear();
    }
    return weld;
}

void WeldState::LoadEdited()
{
    if (!m_edited)
        return;
    const KYxWeldDefinition weld = m_edited->GetDefinition();
    const auto load = [](WeldPicking& picking, const KYxWorkReference& reference) {
        // A reference for which no selection can be made is left out, so a picking may hold less
        // than the weld refers to.
        if (const auto picked = QVxReferenceUtil::MakeSelection(reference))
            picking.GetSelectionSet()->Add(picked);
    };
    for (const KYxWorkReference& reference : weld.first)
        load(m_first, reference);
    for (const KYxWorkReference& reference : weld.second)
        load(m_second, reference);
    load(m_from, weld.from);
    load(m_to, weld.to);
    load(m_direction, weld.fillDirection);
}

// --- Picking ---------------------------------------------------------------------------------------------------------

void WeldState::SetFilters()
{
    // This runs again from ResetSelectionSet1, and without clearing, the new filters would join
    // the old ones: edges could still be picked after a change to loops.
    for (WeldPicking* picking : GetPickings())
        picking->GetOwnFilter().Clear();
    constexpr uint32_t kWeldable = QIxFaceFilter::Plane | QIxFaceFilter::Cylinder;
    if (m_kind != KYxWeldDefinition::Cosmetic)
        m_first.GetOwnFilter().Add(MakeCounted<QIxFaceFilter>(kWeldable));
    else if (GetData().IsLoopSelection())
        m_first.GetOwnFilter().Add(MakeCounted<QIxLoopFilter>());
    else
        m_first.GetOwnFilter().Add(MakeCounted<QIxEdgeFilter>());
    m_first.SetStatusText(m_kind == KYxWeldDefinition::Cosmetic ? MSG_PICK_WELDED_EDGES : MSG_PICK_FIRST_FACES);
    m_second.GetOwnFilter().Add(MakeCounted<QIxFaceFilter>(kWeldable));
    // These three share planar faces and work planes. The direction also takes straight edges and
    // work axes, which are added below.
    for (WeldPicking* picking : {&m_from, &m_to, &m_direction}) {
        picking->GetOwnFilter().Add(MakeCounted<QIxFaceFilter>(QIxFaceFilter::Plane));
        picking->GetOwnFilter().Add(MakeCounted<QVxWorkplaneFilter>());
    }
    m_direction.GetOwnFilter().Add(MakeCounted<QIxEdgeFilter>(QIxEdgeFilter::Line));
    m_direction.GetOwnFilter().Add(MakeCounted<QVxWorkaxisFilter>());
    for (WeldPicking* picking : GetPickings())
        GetEditContext()->CompleteFilter(&picking->GetOwnFilter());
}

ZOxState* WeldState::GetStepInView(ZOxState* finished)
{
    // Notes the weld as it was opened, for MakeWeld to compare. This is done once per run, since a
    // later call would take the user's changes for the original.
    if (m_edited && !m_opened)
        m_opened.emplace(GetDefinition(), GetPicks());
    // Keeps at most one button down, that of m_current. Buttons that are already right aren't set
    // again, and pickings without a button are skipped.
    for (const WeldPicking* picking : GetPickings())
        if (QVxSelectButton* button = picking->GetButton(); button && button->GetDownState() != (picking == m_current))
            button->SetDownState(picking == m_current);
    // Without a current picking the base class decides on the step.
    return m_current ? m_current : QVxWeldDialogState::GetStepInView(finished);
}

void WeldState::Pick(WeldPicking* picking)
{
    // Null ends the picking. The field is set before the state is activated again, because
    // GetStepInView reads it to choose the step. Before the state is open, setting it is enough.
    m_current = picking;
    if (!IsOpen())
        return;
    GetResolver()->ReActivate(this, yux::kReplaced);
    if (ZOxView* view = ZOxUtil::GetDefaultSceneViewOf(GetDocument()))
        view->ShowWhatRuns(); // the mouse may rest
}

// The dialog may have come to the step by itself: whoever then clicks its button wants to pick.
void WeldState::StopPicking(const WeldPicking& picking)
{
    // With something picked, the click ends the step; with nothing picked, the same step is
    // started again. A picking that is no longer the current one is ignored.
    if (m_current == &picking)
        Pick(picking.IsEmpty() ? m_current : nullptr);
}

// Who goes on in the dialog has picked what he wanted, unless there is nothing yet.
void WeldState::OnFocusChanged()
{
    // A button that is still down means that its step goes on. A picking without a button isn't
    // ended here either.
    if (m_current && !m_current->IsEmpty() && m_current->GetButton() && !m_current->GetButton()->GetDownState())
        Pick(nullptr);
}

void WeldState::OnPicked(WeldPicking& picking)
{
    // Extended first, so that the buttons and the preview already count the whole chain.
    ExtendPicks(picking);
    UpdateExitButtons();
    if (&picking == &m_second && !picking.IsEmpty())
        AskForLeg();
    // Most welds join one face to another. And who has picked where one begins picks its end next.
    WeldPicking* next = nullptr;
    if (&picking == &m_first && m_kind != KYxWeldDefinition::Cosmetic)
        next = &m_second;
    else if (&picking == &m_from)
        next = &m_to;
    // Moves on only if this picking holds something and the next one is empty. Another face added
    // to the first side later therefore doesn't take the user away from it.
    if (!next || picking.IsEmpty() || !next->IsEmpty())
        return;
    // The step can't end while it tells of its pick.
    JAxAsyncProvider::StartAsyncWorker(
        [this, previous = &picking, next] {
            // Checked again, because by now the dialog may be closed or the user may have chosen
            // another step.
            if (IsOpen() && m_current == previous)
                Pick(next);
        },
        {this});
}

// Who has picked what he joins can type at once. More faces can be picked all the same.
void WeldState::AskForLeg()
{
    // A leg that already has a value, typed or from the edited weld, doesn't draw the focus.
    if (m_kind != KYxWeldDefinition::Fillet || !GetData().GetFilletSmallLegValue().IsEmpty())
        return;
    JAxAsyncProvider::StartAsyncWorker(
        [this] {
            // The dialog may have closed before this runs; then there is no field to look for.
            if (CWnd* leg = IsOpen() ? GetWeldDialog()->GetDlgItem(IDC_FILLET_SMALL_LEG) : nullptr)
                leg->SetFocus();
        },
        {this});
}

void WeldState::ExtendPicks(WeldPicking& picking) const
{
    // Only the two sides can grow. Start, end and direction stand for one pick each, which
    // GetPicks takes from the end of their sets.
    if (&picking != &m_first && &picking != &m_second)
        return;
    const SmartPtr<ZOxSelectionSet>& picked = picking.GetSelectionSet();
    // A copy of the list, since the loop below removes from and adds to the set itself.
    const ZOxSelectionSet::List before = picked->GetSelections();
    for (const SmartPtr<ZOxSelection>& each : before) {
        const auto loop = DynamicCast<QIxLoopSelection>(each);
        if (!loop)
            continue;
        // A loop is replaced by its edges, so the weld refers to edges only: the outline of a
        // rectangle becomes four selections, which share the body, path and closest point of the
        // loop.
        picked->Remove(each);
        for (const VYxEDGE& edge : vyx::get_all_edges(loop->GetLoop()))
            picked->Add(
                MakeCounted<QIxEdgeSelection>(loop->GetBodyNode(), edge, loop->GetPath(), loop->ClosestPoint()));
    }
    const QVxTangecySelStrategy neighbours;
    // Loops have been split by now even if chains are switched off; this return only skips the
    // tangent neighbours.
    if (!GetData().IsAutomaticChain() || !neighbours.Qualified(picked))
        return;
    const SmartPtr<ZOxSelectionSet> chain = neighbours.Execute(picked);
    for (const SmartPtr<ZOxSelection>& each : chain->GetSelections())
        if (picking.GetOwnFilter().Qualify(each)) // others can't be welded
            picked->Add(each);
}

void WeldState::AddTangentContinousSelections()
{
    // Does for picks that are already there what OnPicked does for new ones, but without going on
    // to another step.
    ExtendPicks(m_first);
    ExtendPicks(m_second);
    UpdateExitButtons();
}

void WeldState::ResetSelectionSet1()
{
    // The old picks go before the filter changes, as it might not accept them: a selected loop
    // doesn't fit a filter for edges.
    m_first.GetSelectionSet()->RemoveAll();
    SetFilters();
}

void WeldState::ChangeExtents()
{
    // Two ends are needed now, so picking begins with the start. Any other extent ends only a step
    // that was picking an end. Ends picked earlier stay in their sets, but GetPicks leaves them
    // out until FromTo is chosen again.
    if (GetData().GetArrowExtentType() == QVxWeldData::FromTo)
        Pick(&m_from);
    else if (m_current == &m_from || m_current == &m_to)
        Pick(nullptr);
    UpdateExitButtons();
}

// --- The weld --------------------------------------------------------------------------------------------------------

bool WeldState::IsComplete() const
{
    const QVxWeldData& data = GetData();
    // What is required depends on the choice: both ends for FromTo, a bead length for ByLength,
    // and a second side for all but cosmetic welds. One edge can thus be enough for a cosmetic
    // weld. A missing fill direction never holds the weld back.
    const bool hasEnds = data.GetArrowExtentType() != QVxWeldData::FromTo || (!m_from.IsEmpty() && !m_to.IsEmpty()),
               hasLength =
                   data.GetArrowExtentType() != QVxWeldData::ByLength || !data.GetFilletBeadLengthValue().IsEmpty();
    return !m_first.IsEmpty() && (m_kind == KYxWeldDefinition::Cosmetic || !m_second.IsEmpty()) && hasEnds && hasLength;
}

QVxWeldPicks WeldState::GetPicks() const
{
    const auto getPicks = [](const WeldPicking& picking) {
        std::vector<QVxWeldPick> picks;
        for (const SmartPtr<ZOxSelection>& each : picking.GetSelectionSet()->GetSelections())
            picks.push_back(QVxWeldPick::Of(each));
        return picks;
    };
    const auto getPick = [](const WeldPicking& picking) {
        // The last selection counts if there are several. An empty picking gives a default pick
        // rather than an error.
        return picking.IsEmpty() ? QVxWeldPick() : QVxWeldPick::Of(picking.GetSelectionSet()->GetLast());
    };
    QVxWeldPicks picks{.first = getPicks(m_first), .second = getPicks(m_second)};
    if (GetData().GetArrowExtentType() == QVxWeldData::FromTo) {
        picks.from = getPick(m_from);
        picks.to = getPick(m_to);
    }
    picks.fillDirection = getPick(m_direction);
    return picks;
}

SmartPtr<QVxWeldFeatureReq> WeldState::MakeRequest() const
{
    const QVxWeldData& data = GetData();
    const QVxWeldPicks picks = GetPicks();
    // An edited weld is named in the request, so that it is changed and no second one is made. Its
    // symbol isn't part of that; symbol data goes only with a new weld.
    if (m_edited)
        return MakeCounted<QVxWeldFeatureReq>(m_edited, GetDefinition(), picks);
    std::optional<ZExWeldSymbolData> symbol;
    if (data.IsCreateWeldFeatureAndSymbol())
        data.PopulateWeldSymbolData(symbol.emplace());
    return MakeCounted<QVxWeldFeatureReq>(GetDefinition(), picks, symbol);
}

void WeldState::UpdateExitButtons()
{
    QVxWeldAnnotationBaseDlg* dialog = GetWeldDialog();
    // A change can be reported before the dialog has its window or the first picking its set. Then
    // there is nothing to enable yet.
    if (!dialog || !dialog->m_hWnd || !m_first.GetSelectionSet())
        return;
    dialog->EnableOKButton(IsComplete());
    dialog->EnableApplyButton(IsComplete());
    // Asked for even if the weld is incomplete; MakePreview then gives an empty content instead of
    // a request.
    m_preview.ShowAfterwards();
}

ZOxRequestPreview::Content WeldState::MakePreview() const
{
    if (!IsOpen() || !IsComplete())
        return {};
    return {KAxDocUtil::GetServerDocument(GetDocument()), MakeRequest()};
}

bool WeldState::MakeWeld()
{
    m_preview.Hide();
    // Confirming an edit without changes counts as success and sends no request. If nothing was
    // noted in m_opened, the comparison is false and the request is made.
    if (m_edited && m_opened == Content(GetDefinition(), GetPicks()))
        return true; // as it was
    const bool isMade = KAxDocUtil::GetServerDocument(GetDocument())->ProcessChangeRequest(*MakeRequest()).IsOk();
    // The views are updated after a failed request too, and the caller learns of the failure from
    // the result.
    UpdateViews(ZOX_UPDATE_SCENE);
    return isMade;
}

void WeldState::OnAnswered(bool isConfirmed)
{
    m_preview.Hide();
    // Cancelling only hides the preview. If the weld can't be made, the dialog stays open with its
    // picks, and the preview that was hidden above is asked for again.
    if (isConfirmed && !MakeWeld()) {
        StayOpen();
        UpdateExitButtons();
    }
}

// The next weld joins other faces.
void WeldState::OnApply()
{
    // After a failure everything stays as it was for another try. Only a weld that was made clears
    // the names and picks below; the other values in the data aren't reset here.
    if (!IsComplete() || !MakeWeld())
        return;
    GetData().ForgetNames();
    for (WeldPicking* picking : GetPickings())
        picking->GetSelectionSet()->RemoveAll();
    Pick(&m_first);
    UpdateExitButtons();
}

// --- Commands --------------------------------------------------------------------------------------------------------

void UpdateWeldCommand(ZOxDocCmd& command, CCmdUI* ui)
{
    // The command's own update comes first, because the check below only disables. In the other
    // order the update could enable the command again.
    command.OnUpdateCommand(ui);
    ZOxSceneDoc* document = command.GetDocument();
    const ZOxSceneDoc* edited = KAxDocUtil::GetServerDocument(document); // maybe in its place
    // What counts is the component that is being edited, which may differ from the one in the
    // window: unless it is an assembly, the command is grey.
    if (!TQuRefCast<KYxAssembly>(KYxComponent::Of(edited->GetTQuDb())) ||
        !ZOxDocUtil::IsCommandEnabledInLWMode(document))
        ui->Enable(false);
}

namespace {
template <UINT id, KYxWeldDefinition::EKind kind> class WeldCommandOf : public WeldPickingCommand<WeldState>
{
public:
    explicit WeldCommandOf(ZOxSceneDoc* document) : WeldPickingCommand(document) { m_state.SetKind(kind); }

    const AFX_MSGMAP* GetMessageMap() const override
    {
        using ThisClass = WeldCommandOf;
        // The tables are static in a function of a template, so there is one pair for each
        // combination of id and kind, and each answers its own id. Other messages go on to the map
        // of ZOxDocStateCmd.
        static const AFX_MSGMAP_ENTRY entries[] = {ON_COMMAND(id, OnCommand) ON_UPDATE_COMMAND_UI(id, OnUpdateWeld)};
        static const AFX_MSGMAP map{&ZOxDocStateCmd::GetThisMessageMap, entries, std::size(entries)};
        return &map;
    }
};

class EditWeldCommand : public WeldPickingCommand<WeldState>
{
    DECLARE_MESSAGE_MAP()

public:
    using WeldPickingCommand::WeldPickingCommand;

    int OnInitialize() override
    {
        const TQuRef<KYxWeldFeature> weld = GetSelected();
        // The selection may have changed since the command was last updated, so it is looked at
        // again. Without a weld the state isn't started.
        if (!weld)
            return 0;
        // Both must be set before the base class starts the state, as OnOpen chooses the dialog
        // and loads the data by them.
        m_state.SetKind(weld->GetWeldKind());
        m_state.SetEdited(weld);
        return ZOxDocStateCmd::OnInitialize();
    }
    void OnUpdateEdit(CCmdUI* ui)
    {
        OnUpdateWeld(ui);
        // Comes after the general check and can only disable, so both conditions must hold.
        if (!GetSelected())
            ui->Enable(false);
    }

private:
    TQuRef<KYxWeldFeature> GetSelected() const
    {
        // Gives null unless exactly one thing is selected and it is a weld. With two welds
        // selected there is none to edit.
        const SmartPtr<ZOxSelectionSet> selected = GetPreSelectionSet();
        const auto feature =
            selected->GetCount() == 1 ? DynamicCast<QVxAssemblyFeatureSelection>(selected->GetFirst()) : nullptr;
        const auto weld = feature ? TQuRefCast<KYxWeldFeature>(feature->Feature()) : nullptr;
        // The weld must belong to the document that is being edited; one that belongs to another
        // document, though it can be selected, is refused.
        return weld && KAxDocUtil::DocumentOf(weld) == KAxDocUtil::GetServerDocument(GetDocument()) ? weld : nullptr;
    }
};

BEGIN_MESSAGE_MAP(EditWeldCommand, ZOxDocStateCmd)
ON_COMMAND(ID_EDIT_WELD, OnCommand)
ON_UPDATE_COMMAND_UI(ID_EDIT_WELD, OnUpdateEdit)
END_MESSAGE_MAP()

const CommandArea weldCommands([](ZOxSceneDoc* document) {
    using enum KYxWeldDefinition::EKind;
    document->UI()->AddCommand(std::make_unique<WeldCommandOf<ID_FILLET_WELD, Fillet>>(document));
    document->UI()->AddCommand(std::make_unique<WeldCommandOf<ID_GROOVE_WELD, Groove>>(document));
    document->UI()->AddCommand(std::make_unique<WeldCommandOf<ID_COSMETIC_WELD, Cosmetic>>(document));
    document->UI()->AddCommand(std::make_unique<EditWeldCommand>(document));
});

// A double click opens the dialog.
class WeldEntryHelper : public QVxEntryHelper<QVxWeldEntry>
{
public:
    bool Activate(const TQuRef<QExEntry>&, const QExContext& context) const override
    {
        // The entry isn't passed on: the edit command finds its weld through the selection, so the
        // weld must be selected when the command starts.
        return IsInScope(context) && StartInView(context, ID_EDIT_WELD);
    }

protected:
    SmartPtr<JAxSelection> Select(const TQuRef<QVxWeldEntry>& entry, const QExAbsPath& path) const override
    {
        return QVxBrowserHelper::SelectNode(entry->GetNode(), ComponentOf(path));
    }
};
const QVxEntryHelperTable<WeldEntryHelper> s_weldEntries;

// So does one on its beads, of which the first click has selected it.
class WeldOpener : public YUxEventTarget
{
    DECLARE_MESSAGE_MAP()

public:
    explicit WeldOpener(ZOxSceneDoc* document) : m_document(document) {}

    YUxTargetStatus OnDoubleClick(YUxEvent*)
    {
        const SmartPtr<ZOxSelectionSet> selected = m_document->GetPreSelectionSet();
        const auto feature =
            selected->GetCount() == 1 ? DynamicCast<QVxAssemblyFeatureSelection>(selected->GetFirst()) : nullptr;
        // The cast is unchecked, so the type that is asked for by typeid and the type of the cast
        // must remain the same.
        const auto* entry = feature && TQuRefCast<KYxWeldFeature>(feature->Feature())
                                ? static_cast<const QExAbsPath*>(feature->GetHierPath(typeid(QExAbsPath)))
                                : nullptr;
        // While another command runs, or if the entry can't be activated, the double click is left
        // to other listeners. Once the weld is opened, none of them gets it.
        if (!entry || m_document->UI()->IsCommandContext() || !QVxBrowserHelper::Activate(*entry))
            return {};
        return yux::kStopOffering;
    }

private:
    // Not owned: the document must live longer than this listener.
    ZOxSceneDoc* m_document;
};

BEGIN_MESSAGE_MAP(WeldOpener, YUxEventTarget)
ON_EVENT(WM_LBUTTONDBLCLK, OnDoubleClick)
END_MESSAGE_MAP()

const CommonListener weldOpener(CommonListener::Navigation,
                                [](ZOxSceneDoc* document) -> std::unique_ptr<YUxEventTarget> {
                                    return std::make_unique<WeldOpener>(document);
                                });
} // namespace
