// The commands that make annotations: the user clicks what one is attached to, then where it stands, and its dialog
// opens.
#include "Annotations/AnnotationDialog.h"
#include "Annotations/AnnotationPicks.h"
#include "Annotations/Resources.h"
#include "Areas.h"
#include "JAx/Async.h"
#include "KU/SelectionSetMgr.h"
#include "MFC/CmdUI.h"
#include "QvSrv/Annotation/AnnoUtil.h"
#include "QvSrv/Triad/XfmSceneUtil.h"
#include "Scene/Edit/TransientPreview.h"
#include "Scene/Part/EdgeFilter.h"
#include "Scene/Part/FaceFilter.h"
#include "Scene/Part/VertexFilter.h"
#include "Scene/Selector/SelectorState.h"
#include "Scene/Selector/SelectorTarget.h"
#include "VO/SceneUtil.h"
#include "VO/SceneView.h"
#include "VOData/DataUtil.h"
#include "ZOSrv/DocUtil.h"
#include "ZOSrv/EditContext.h"
#include "ZOSrv/RequestPreview.h"
#include "ZOSrv/SceneDoc.h"
#include "ZOUI/Command/DocCmd.h"
#include "ZOUI/Command/SceneDocUI.h"
#include "ZOUI/Command/TargetStateResolver.h"
#include "ZOUI/DocUtil.h"
#include "ZOUI/Frame/View.h"
#include "ky/Assembly/Assembly.h"
#include "ky/Part/Part.h"

namespace {
// The name under which Prepare adds the set of picks to the document and OnTerminate removes it;
// both must use the same one.
constexpr wchar_t kPicks[] = L"NewAnnotation";

// Picks what the annotation is attached to, and then takes it along with the mouse until a click on nothing that it
// could be attached to.
class AnnotationState : public QVxSelectorState
{
public:
    explicit AnnotationState(NewAnnotation kind);

    void Prepare(ZOxSceneDoc& document);
    void MoveTo(const YUxEvent* event);

    YUxTargetStatus OnSelect(const SmartPtr<VOxSelection>& candidate,
                             const SmartPtr<ZOxSelectionSet>& highlight) override;
    YUxTargetStatus OnAccept(const SmartPtr<ZOxSelectionSet>& pick, YUxEvent* event) override;
    void OnPicksLost() override;
    // Picks alone never end the command, not even complete ones: it takes the click that places
    // the text.
    bool IsFinished() const override { return m_isPlaced; }
    // Who puts the text on a face means no edge behind it.
    bool PicksHiddenEdges() const override { return !m_picks.IsComplete(); }
    void OnTerminate(int64_t reason) override;

private:
    void OnPicksChanged();
    void ShowPrompt(bool canBePlaced);
    ZOxRequestPreview::Content MakePreview();
    void ShowCopy();

    const NewAnnotation m_kind;
    ZOxSelectionFilter m_ownFilter;
    AnnotationPicks m_picks;
    // Empty until the mouse has moved since the last pick, and also while the view sees no plane
    // for the text.
    std::optional<PkGePoint3d> m_textPoint;
    bool m_isPlaced = false;

    // The model holds the annotation as a preview, out of sight; a copy goes with the mouse, which only that needs to
    // be drawn for.
    SmartPtr<QVxAddAnnotationReq> m_request;
    // Null while there is no preview. The graphics exist exactly when the copy does, which MoveTo
    // relies on: ShowCopy sets both.
    SmartPtr<QVx3daAnnoUtil> m_copy;
    std::unique_ptr<QVx3dXfmTransientPreview> m_graphics;
    // The first function gives the request to preview, the second runs when the preview has
    // changed and draws the copy from m_request, which the first has left there.
    ZOxRequestPreview m_preview{[this] { return MakePreview(); }, [this] { ShowCopy(); }};
};

class AnnotationTarget : public QVxSelectorTarget
{
    DECLARE_MESSAGE_MAP()

public:
    explicit AnnotationTarget(AnnotationState& state) : QVxSelectorTarget(&state), m_state(state) {}

    // The base class goes first, so that its highlighting is up to date, and its status is the one
    // that counts. The text then follows the mouse.
    YUxTargetStatus OnMouseMove(YUxEvent* event)
    {
        const YUxTargetStatus status = QVxSelectorTarget::OnMouseMove(event);
        m_state.MoveTo(event);
        return status;
    }

private:
    AnnotationState& m_state;
};

BEGIN_MESSAGE_MAP(AnnotationTarget, QVxSelectorTarget)
ON_EVENT(WM_MOUSEMOVE, OnMouseMove)
END_MESSAGE_MAP()

AnnotationState::AnnotationState(NewAnnotation kind) : m_kind(kind)
{
    SetTarget(new AnnotationTarget(*this), true);
    SetFilter(&m_ownFilter);
}

// Runs at each start of the command. The state lives as long as the command object, so the filter
// and m_isPlaced still hold what the last run left.
void AnnotationState::Prepare(ZOxSceneDoc& document)
{
    m_ownFilter.Clear();
    // Edges are taken for every kind. Corners come in for dimensions, faces for texts, surface
    // textures and welding symbols; a hole note gets edges only.
    m_ownFilter.Add(MakeCounted<QIxEdgeFilter>());
    if (m_kind == NewAnnotation::Dimension)
        m_ownFilter.Add(MakeCounted<QIxVertexFilter>());
    else if (m_kind != NewAnnotation::HoleNote)
        m_ownFilter.Add(MakeCounted<QIxFaceFilter>());
    document.GetEditContext()->CompleteFilter(&m_ownFilter);
    SetFlags(NoEnter | UsePreSelection);
    // The set must be there before OnPicksChanged, which reads the picks from it.
    SetSelectionSet(document.GetSelectionSetMgr()->Add(kPicks));
    m_isPlaced = false;
    OnPicksChanged();
}

YUxTargetStatus AnnotationState::OnSelect(const SmartPtr<VOxSelection>& candidate,
                                          const SmartPtr<ZOxSelectionSet>& highlight)
{
    // What can't be attached as well gets an empty status and never reaches the base class, so it
    // isn't offered to the user.
    return AnnotationPicks::CanAdd(m_kind, GetSelectionSet()->GetSelections(), candidate)
               ? QVxSelectorState::OnSelect(candidate, highlight)
               : YUxTargetStatus();
}

YUxTargetStatus AnnotationState::OnAccept(const SmartPtr<ZOxSelectionSet>& pick, YUxEvent* event)
{
    // A click on nothing places the text. MoveTo runs once more for the pixel of this very click,
    // as the last mouse move may have been elsewhere. With incomplete picks or no usable plane the
    // command goes on. A call without an event is no click and goes to the base class.
    if (event && pick->IsEmpty()) {
        MoveTo(event);
        m_isPlaced = m_picks.IsComplete() && m_textPoint;
        return m_isPlaced ? yux::kDone : yux::kContinue;
    }
    const YUxTargetStatus status = QVxSelectorState::OnAccept(pick, event);
    // After the base class, which has to put the pick into the set first.
    OnPicksChanged();
    return status;
}

void AnnotationState::OnPicksLost()
{
    QVxSelectorState::OnPicksLost();
    OnPicksChanged();
}

// Works everything out anew from the whole set, so it doesn't matter whether a pick was added or
// lost. The set of picks is the only source; m_picks is derived from it.
void AnnotationState::OnPicksChanged()
{
    m_picks = AnnotationPicks(m_kind, GetSelectionSet()->GetSelections());
    // The old place belonged to the planes of the old picks. Without it MakePreview returns
    // nothing, and so the old copy disappears too.
    m_textPoint = {};
    ShowPrompt(true);
    GetTarget()->DisableSelectOther(m_picks.IsComplete()); // where the mouse rests is now the place of the text
    m_preview.ShowAfterwards();
}

void AnnotationState::ShowPrompt(bool canBePlaced)
{
    UINT prompt = MSG_ATTACH_ANNOTATION;
    // The order decides: a view that has to be turned comes first, then complete picks, then what
    // is still to be picked. A dimension without picks asks for what to measure, and with one pick
    // that isn't enough yet, for the second corner. Text, surface texture and welding symbol keep
    // the general prompt.
    if (!canBePlaced)
        prompt = MSG_TURN_VIEW_FOR_ANNOTATION;
    else if (m_picks.IsComplete())
        prompt = m_picks.TakesMore() ? MSG_PLACE_DIMENSION : MSG_PLACE_ANNOTATION;
    else if (m_kind == NewAnnotation::Dimension)
        prompt = GetSelectionSet()->IsEmpty() ? MSG_PICK_MEASURED : MSG_PICK_SECOND_CORNER;
    else if (m_kind == NewAnnotation::HoleNote)
        prompt = MSG_PICK_NOTED_HOLE;
    SetStatusText(prompt);
}

void AnnotationState::MoveTo(const YUxEvent* event)
{
    VOxSceneView* view = VOxSceneUtil::GetView(event);
    // Also leaves without a draw target, since the copy is drawn right here, and without complete
    // picks, since only those have planes for the text.
    if (!view || !view->GetGraphicsContext()->GetDrawTarget() || !m_picks.IsComplete())
        return;
    m_textPoint = m_picks.FindTextPoint(*view, event->Position());
    ShowPrompt(m_textPoint.has_value());
    if (!m_textPoint)
        return;
    // A point lies in the plane if the nearest point of the plane is the point itself. For the
    // plane z = 0, (3, 4, 0) gives itself and the copy just moves; (3, 4, 5) gives (3, 4, 0), so
    // the annotation has to be made anew in another plane. The same goes for the first move, when
    // there is no copy.
    const bool staysInPlane = m_copy && m_copy->GetPlane().closestPointTo(*m_textPoint).isEqualTo(*m_textPoint);
    if (!staysInPlane) {
        m_preview.ShowAfterwards();
        return;
    }
    m_copy->MoveText(*m_textPoint);
    m_copy->Draw(*m_graphics->GetDisplayList());
    m_graphics->Redraw();
}

ZOxRequestPreview::Content AnnotationState::MakePreview()
{
    // Cleared first: on the early return ShowCopy must find no request, or it would draw the
    // annotation of the last one.
    m_request = nullptr;
    if (!m_textPoint || !m_picks.IsComplete())
        return {};
    // A text has nothing typed yet and would be invisible at the mouse, so the preview shows a
    // sample. The request that OnTerminate makes in the end has no text.
    m_request = m_picks.MakeRequest(*m_textPoint, m_kind == NewAnnotation::Text ? L"Text" : L"");
    return {KAxDocUtil::GetServerDocument(GetDocument()), m_request};
}

void AnnotationState::ShowCopy()
{
    // The old graphics show the old copy, so they go before it is replaced. If there is no new
    // copy, none are made.
    m_graphics.reset();
    m_copy = QVx3daAnnoUtilFactory::Create(m_request ? m_request->GetAnnotation() : nullptr);
    if (m_copy) {
        // The previewed annotation stands in the model as well. Unless its node is hidden, it
        // would stay at its first place while the copy moves away with the mouse.
        if (const auto node = VOxDataUtil::GetSceneTagMap().GetScene<QVx3DAnnotationNode>(m_copy->GetAnnotation()))
            node->SetVisible(false);
        // The copy has the coordinates of the edited component, which may be placed anywhere in
        // the assembly; the transform brings it to where the component is seen.
        m_graphics = std::make_unique<QVx3dXfmTransientPreview>(QVx3dXfmSceneUtil::GetXformFromEditedPartToRoot());
        m_copy->Draw(*m_graphics->GetDisplayList());
        m_graphics->Show();
    }
    UpdateViews(ZOX_UPDATE_SCENE);
}

// The annotation is seen in the model as long as its dialog is open. Only OK makes it.
void MakeAnnotation(ZOxSceneDoc& document, const SmartPtr<QVxAddAnnotationReq>& request)
{
    ZOxRequestPreview preview([&] { return ZOxRequestPreview::Content{&document, request}; },
                              [] { KAxDocUtil::UpdateViews(); });
    // The annotation exists only after the request has been carried out as a preview, so it can be
    // asked for below but not before. On an error the message is shown and nothing is made.
    if (const JAxResult result = preview.Show(); result.IsError()) {
        result.PostResult();
        return;
    }
    const TQuRef<ZEx3DAnnotation> annotation = request->GetAnnotation();
    // An annotation whose dialog is missing or isn't wanted for new ones skips this block and is
    // made as it stands.
    if (const AnnotationDialog* dialog = AnnotationDialog::Find(*annotation->GetState());
        dialog && dialog->OpensForNew()) {
        AnnotationEdit edit(document, annotation, true);
        if (!dialog->Open(edit))
            return;
        // The dialog has changed only the draft. The request is what gets processed, so it must
        // take over that state.
        request->SetState(*edit.GetDraft<ZExDraftingState>());
    }
    // The same request is still shown as a preview. That is taken back before the request changes
    // the document for good.
    preview.Hide();
    document.ProcessChangeRequest(*request);
}

void AnnotationState::OnTerminate(int64_t reason)
{
    // The preview goes first, while the picks and the request behind it still exist. The picks are
    // cleared last, because the final request is made from them.
    m_preview.Hide();
    QVxSelectorState::OnTerminate(reason);
    GetSelectionSetMgr()->Remove(kPicks, GetSelectionSet());
    if (reason == yux::kDone && m_isPlaced) // the dialog opens when the command has ended
        JAxAsyncProvider::StartAsyncWorker(
            [document = KAxDocUtil::GetServerDocument(GetDocument()), request = m_picks.MakeRequest(*m_textPoint)] {
                MakeAnnotation(*document, request);
            },
            {this});
    m_picks = {};
}

class AnnotationCommand : public ZOxDocStateCmd
{
public:
    AnnotationCommand(ZOxSceneDoc* document, NewAnnotation kind) : ZOxDocStateCmd(document, true), m_state(kind) {}

    YUxTargetResolver* GetResolver() override { return &m_resolver; }
    // The filter and the set of picks must be ready before the base class starts the state.
    int OnInitialize() override
    {
        m_state.Prepare(*GetDocument());
        return ZOxDocStateCmd::OnInitialize();
    }
    void OnUpdateAnnotation(CCmdUI* ui)
    {
        // The base class decides first, and the checks after it can only switch the command off. A
        // part without bodies or an assembly without instances offers nothing to attach to.
        OnUpdateCommand(ui);
        const TQuRef<KYxComponent> edited = KYxComponent::Of(KAxDocUtil::GetServerDocument(GetDocument())->GetTQuDb());
        const auto part = TQuRefCast<KYxPart>(edited);
        const auto assembly = TQuRefCast<KYxAssembly>(edited);
        const bool hasGeometry = part ? !part->GetBodies().empty() : assembly && !assembly->GetInstances().empty();
        if (!hasGeometry || !ZOxDocUtil::IsCommandEnabledInLWMode(GetDocument()))
            ui->Enable(false);
    }

private:
    AnnotationState m_state;
    ZOxTargetStateResolver m_resolver{&m_state};
};

// The id is a template parameter, so each command gets a class and a message map of its own,
// though they share all the behaviour of AnnotationCommand.
template <UINT id, NewAnnotation kind> class AnnotationCommandOf : public AnnotationCommand
{
public:
    explicit AnnotationCommandOf(ZOxSceneDoc* document) : AnnotationCommand(document, kind) {}

    const AFX_MSGMAP* GetMessageMap() const override
    {
        using ThisClass = AnnotationCommandOf;
        // Static inside a member of a template, so there is one table for each id, built at the
        // first call and kept, as MFC holds pointers to it.
        static const AFX_MSGMAP_ENTRY entries[] = {ON_COMMAND(id, OnCommand)
                                                       ON_UPDATE_COMMAND_UI(id, OnUpdateAnnotation)};
        // Messages that aren't in the table go on to the map of ZOxDocStateCmd.
        static const AFX_MSGMAP map{&ZOxDocStateCmd::GetThisMessageMap, entries, std::size(entries)};
        return &map;
    }
};

const CommandArea s_newAnnotations([](ZOxSceneDoc* document) {
    using enum NewAnnotation;
    ZOxSceneDocUI& commands = *document->UI();
    commands.AddCommand(std::make_unique<AnnotationCommandOf<ID_NEW_TEXT, Text>>(document));
    commands.AddCommand(std::make_unique<AnnotationCommandOf<ID_NEW_DIMENSION, Dimension>>(document));
    commands.AddCommand(std::make_unique<AnnotationCommandOf<ID_NEW_HOLE_NOTE, HoleNote>>(document));
    commands.AddCommand(std::make_unique<AnnotationCommandOf<ID_NEW_SURFACE_TEXTURE, SurfaceTexture>>(document));
    commands.AddCommand(std::make_unique<AnnotationCommandOf<ID_NEW_WELDING_SYMBOL, WeldingSymbol>>(document));
});
} // namespace
