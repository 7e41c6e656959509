/*
 * Finds a direction, either from one picked object or from two points, and shows it as an arrow in
 * the part. The first step gives a direction, which ends the picking, or a point, which is passed
 * to the step for the second point; OnChildFinished makes this choice and sets m_next, which
 * OnNextState hands out once. A flip step follows only if ContinueWithFlip asks for it. m_request
 * holds the direction and m_arrow its preview, and both are dropped together in Reset.
 */
#include "Command/Input/Points/GetVectorState.h"

#include "Command/Input/Points/FlipDirection.h"
#include "Command/Input/Points/GetPointState.h"
#include "Command/Input/Points/Resources.h"
#include "KU/SelectionFilter.h"
#include "MFC/App.h"
#include "QvSrv/Selection/Part/EdgeSelection.h"
#include "QvVoObjects/SceneNodeUtil.h"
#include "Scene/Part/EdgeFilter.h"
#include "Scene/Part/FaceFilter.h"
#include "Scene/Part/VertexFilter.h"
#include "Scene/Selector/SelectorState.h"
#include "Scene/Sketch/SketchFilter.h"
#include "Scene/Sketch3D/Sketch3dFilter.h"
#include "Scene/Work/WorkFeatureFilter.h"
#include "VO/SceneViewObserver.h"
#include "VOData/DisplayListItems.h"
#include "VOData/PrimAttr.h"
#include "Vy-Qoj/Geometry.h"
#include "ZOSrv/DocUtil.h"
#include "ZOSrv/EditContext.h"
#include "ZOSrv/Preferences/ColorScheme.h"
#include "ZOSrv/Preferences/Preferences.h"
#include "ZOSrv/SceneDoc.h"
#include "ZOSrv/Util.h"
#include "ZOUI/Command/TargetStateResolver.h"
#include "ZOUI/Frame/View.h"

// --- The first pick: a direction, or the first of two points ---------------------------------------------------------

class GVCSelectState : public QVxSelectorState
{
public:
    explicit GVCSelectState(QVxGetVectorState* owner);

    const SmartPtr<QVxGetVectorReq>& GetVectorReq() const { return m_vector; }
    const SmartPtr<QVxGetPointReq>& GetPointReq() const { return m_point; }

    YUxEventTarget* OnActivate() override;
    void OnTerminate(int64_t reason) override;
    YUxTargetStatus OnSelect(const SmartPtr<VOxSelection>& candidate,
                             const SmartPtr<ZOxSelectionSet>& highlight) override;
    YUxTargetStatus OnAccept(const SmartPtr<ZOxSelectionSet>& pick, YUxEvent* event) override;
    void OnChangeSelect(const SmartPtr<ZOxSelectionSet>& highlight, YUxEvent* event) override;
    TQuRef<VOxDisplayList> GetVOxUserObj() override { return m_hoverLine; }
    VOxSceneViewObserver* GetViewObserver() override { return &m_observer; }

private:
    QVxGetVectorState* m_owner;
    TQuOwned<VOxDisplayList> m_hoverLine;
    VOxDLViewObserver m_observer;
    std::unique_ptr<ZOxSelectionFilter> m_ownFilter; // exists while the step runs
    SmartPtr<QVxGetVectorReq> m_vector;              // what the last pick gave: one of the two
    SmartPtr<QVxGetPointReq> m_point;
};

GVCSelectState::GVCSelectState(QVxGetVectorState* owner) : m_owner(owner) {}

YUxEventTarget* GVCSelectState::OnActivate()
{
    // Later activations find the filter and leave everything as it is, including the last result.
    // The filter goes in OnTerminate, so a new run begins without one.
    if (!m_ownFilter) {
        m_vector = nullptr;
        m_point = nullptr;
        m_ownFilter = std::make_unique<ZOxSelectionFilter>();
        m_ownFilter->Add(MakeCounted<QIxEdgeFilter>(QIxEdgeFilter::AnyCurve));
        m_ownFilter->Add(MakeCounted<QIxFaceFilter>(QIxFaceFilter::AnyFace));
        m_ownFilter->Add(MakeCounted<QVxWorkplaneFilter>());
        m_ownFilter->Add(MakeCounted<QVxWorkaxisFilter>());
        m_ownFilter->Add(MakeCounted<WUxCurveFilter>());
        m_ownFilter->Add(MakeCounted<WUxPointFilter>());
        m_ownFilter->Add(MakeCounted<J4xCurveFilter>());
        m_ownFilter->Add(MakeCounted<J4xPointFilter>());
        m_ownFilter->Add(MakeCounted<QIxVertexFilter>());
        m_ownFilter->Add(MakeCounted<QVxWorkpointFilter>());
        SetFilter(m_ownFilter.get());
        // The edit context, if there is one, adds to the filter after the step's own kinds are in
        // it.
        if (ZOxEditContext* context = GetEditContext())
            context->CompleteFilter(m_ownFilter.get());
        SetFlags(SelectOne | SamePickPoint); // the line stands where the mouse is

        constexpr int kPriority = 3; // over what the line brings along
        JOxLineStyle style;
        style.pattern = JOxLineStyle::kShortDashed;
        style.width = KAxUtil::GetPreferences()->GetColorSchemePreferences()->GetCurrentScheme()->GetThinLineWidth();
        // The attributes are set once for the life of the step. OnChangeSelect then exchanges just
        // the line that is drawn with them.
        m_hoverLine = TQuOwned(new VOxDisplayList);
        m_hoverLine->PushAttribute(MakeCounted<VOxColorMaterialPrimAttr>(JOxColor{1, 1, 0, 1}, kPriority));
        m_hoverLine->PushAttribute(MakeCounted<VOxLineStylePrimAttr>(style, kPriority));
        m_hoverLine->PushAttribute(MakeCounted<VOxDepthRangePrimAttr>(0.0, 0.1, 1)); // in front of the model

        // A text given as a string takes precedence over one from the resources.
        SetUseStatusStr(!m_owner->GetStatusStr().empty());
        if (UseStatusStr())
            SetStatusStr(m_owner->GetStatusStr());
        else
            SetStatusText(m_owner->GetStatusText());
    }
    return QVxSelectorState::OnActivate();
}

void GVCSelectState::OnTerminate(int64_t reason)
{
    QVxSelectorState::OnTerminate(reason);
    // The observer lets go of the list before the list is destroyed.
    m_observer.SetDisplayList({});
    m_hoverLine.reset();
    SetFilter(nullptr);
    m_ownFilter.reset();
}

YUxTargetStatus GVCSelectState::OnSelect(const SmartPtr<VOxSelection>& candidate,
                                         const SmartPtr<ZOxSelectionSet>& highlight)
{
    // Either use is enough here; which one applies is decided in OnAccept.
    if (QVxGetVectorReq::IsSelectionOk(candidate) || QVxGetPointReq::IsSelectionOk(candidate))
        highlight->Add(candidate);
    return {};
}

void GVCSelectState::OnChangeSelect(const SmartPtr<ZOxSelectionSet>& highlight, YUxEvent*)
{
    // At most one line is shown. A candidate that is good for a point but not for a direction
    // leaves the list empty.
    m_hoverLine->RemoveAll();
    const SmartPtr<VOxSelection> candidate = VOxToSceneSelection(highlight->GetFirst());
    if (const auto request = QVxGetVectorReq::GetRequestFromSelection(candidate))
        m_owner->AddGraphics(m_hoverLine, request, candidate);
}

YUxTargetStatus GVCSelectState::OnAccept(const SmartPtr<ZOxSelectionSet>& pick, YUxEvent*)
{
    // Cleared even for an empty pick, so that a result of an earlier one can't be taken for this
    // one's.
    m_vector = nullptr;
    m_point = nullptr;
    if (!pick || pick->IsEmpty())
        return {};
    const SmartPtr<VOxSelection> selection = VOxToSceneSelection(pick->GetFirst());
    pick->RemoveAll();
    GetSelectionSet()->RemoveAll(); // a pick of no use mustn't end the step
    // A direction is tried first: an object that could give both counts as a direction, and
    // m_point stays null. So at most one of the two is set.
    m_vector = QVxGetVectorReq::GetRequestFromSelection(selection);
    // An object that gives the direction stays selected, while one that gives just a point
    // doesn't.
    if (m_vector)
        GetSelectionSet()->Add(selection);
    else
        m_point = QVxGetPointReq::GetRequestFromSelection(selection);
    if (!m_vector && !m_point)
        return {};
    SetFinished();
    return yux::kDone;
}

// --- The second point ------------------------------------------------------------------------------------------------

class GVCToState : public QVxGetPointState
{
public:
    const SmartPtr<QVxGetPointReq>& GetFrom() const { return m_from; }
    void SetFrom(const SmartPtr<QVxGetPointReq>& from) { m_from = from; }

    bool IsPointAcceptable(const PkGePoint3d& point) const override
    {
        // Two equal points have no direction between them: after (1, 0, 0) the same point is
        // refused and (1, 0, 5) is accepted. Without a first point anything goes.
        return !m_from || !point.isEqualTo(m_from->GetPoint());
    }

private:
    SmartPtr<QVxGetPointReq> m_from;
};

// --- The state -------------------------------------------------------------------------------------------------------

BEGIN_MESSAGE_MAP(QVxGetVectorState, ZOxComplexState)
ON_COMMAND(ID_DIRECTION_BY_POINTS, OnPoint)
ON_COMMAND(ID_DIRECTION_BY_OBJECT, OnPlane)
ON_FRAMEWORK_EVENT(ID_FLIP_DIRECTION, OnFlipDirection)
END_MESSAGE_MAP()

QVxGetVectorState::QVxGetVectorState(const TQuRef<KYxFeature>& feature, const VOxScenePath& path, bool isAxis,
                                     bool isTwoHeaded)
    : m_feature(feature), m_path(path), m_isAxis(isAxis), m_isTwoHeaded(isTwoHeaded && !isAxis),
      m_selections(MakeCounted<ZOxSelectionSet>())
{
    SetStatusText(MSG_PICK_DIRECTION);
}

QVxGetVectorState::~QVxGetVectorState()
{
    // The arrow hangs in the part's node, which may outlive this state, so it's taken out.
    RemoveGraphics();
}

void QVxGetVectorState::SetPartNode(const TQuRef<VOxGroupNode>& node, const TQuRef<KYxComponent>& component)
{
    // Needed before a direction is picked: without a node CreateVectorNode makes no arrow, though
    // the request is kept.
    m_partNode = node;
    m_component = component;
}

QVxSelectorState* QVxGetVectorState::GetSelectorState() const
{
    return m_select.get();
}

YUxEventTarget* QVxGetVectorState::OnActivate()
{
    if (!m_select) {
        m_select = std::make_unique<GVCSelectState>(this);
        // The set belongs to this state and not to the step, so that RestartWith and Reset can
        // empty it.
        m_select->SetSelectionSet(m_selections);
        m_from = std::make_unique<QVxGetPointState>();
        m_to = std::make_unique<GVCToState>();
        m_flip = std::make_unique<GVCFlipState>(this);
        m_next = m_select.get();
    }
    return nullptr;
}

void QVxGetVectorState::OnTerminate(int64_t)
{
    m_next = nullptr;
    m_select.reset();
    m_from.reset();
    m_to.reset();
    m_flip.reset();
}

ZOxState* QVxGetVectorState::OnNextState(ZOxState*)
{
    return std::exchange(m_next, nullptr);
}

ZOxState* QVxGetVectorState::OnPreviousState(ZOxState* finished)
{
    m_next = nullptr;
    // Back from the first step leaves the state. From any other, what was found is dropped and the
    // first pick is made again.
    if (finished == m_select.get())
        return nullptr;
    Reset();
    return m_select.get();
}

void QVxGetVectorState::OnChildFinished(ZOxState* child, int64_t reason)
{
    // A step that was left in another way has no result to take over.
    if (reason != yux::kDone && reason != yux::kNext)
        return;
    // No step follows unless a first point is found below; a complete direction thus ends the
    // picking.
    m_next = nullptr;
    SmartPtr<QVxGetPointReq> from;
    if (child == m_select.get()) {
        if (m_select->GetVectorReq()) {
            m_request = m_select->GetVectorReq();
            CreateVectorNode();
        }
        // Null when the step gave a direction, since it sets one of the two.
        from = m_select->GetPointReq();
    } else if (child == m_from.get())
        from = m_from->GetPointReq();
    else if (child == m_to.get()) {
        // SetFrom was called before this step began, so both points are there. They're copied into
        // the new request.
        m_request = MakeCounted<GVCFromToReq>(*m_to->GetFrom(), *m_to->GetPointReq());
        CreateVectorNode();
    }
    if (from) {
        // The first point may come from the general pick or from the step that asks for points
        // alone; from here on both go the same way.
        m_to->SetFrom(from);
        m_next = m_to.get();
    }
}

void QVxGetVectorState::ContinueWithFlip()
{
    // Nothing in this class calls for the flip by itself. It has to be asked for before
    // OnNextState is, as finishing a step clears m_next.
    m_next = m_flip.get();
}

// --- Commands --------------------------------------------------------------------------------------------------------

void QVxGetVectorState::RestartWith(ZOxState* step, int64_t reason)
{
    m_selections->RemoveAll(); // what is selected can't be picked again
    // Set before ReActivate, so that the step is there when the resolver asks for it.
    m_next = step;
    GetResolver()->ReActivate(this, reason);
}

void QVxGetVectorState::OnPoint()
{
    RestartWith(m_from.get(), yux::kCancel);
}

void QVxGetVectorState::OnPlane()
{
    AfxMessageBox(L"not yet implemented");
    RestartWith(m_select.get(), yux::kCancel);
}

void QVxGetVectorState::AskAgain()
{
    // RestartWith empties just the selection; the old direction and its arrow have to go as well.
    Reset();
    RestartWith(m_select.get(), yux::kBack);
}

int QVxGetVectorState::OnFlipDirection()
{
    // Two flips give the first direction back. Before there is a direction, the command does
    // nothing but still counts as handled.
    if (m_request) {
        m_request->SetReversed(!m_request->IsReversed());
        UpdateVectorNode();
    }
    return 1;
}

void QVxGetVectorState::InitFromSelection(const SmartPtr<VOxSelection>& selection, bool isReversed)
{
    const auto request = QVxGetVectorReq::GetRequestFromSelection(selection);
    // A selection that gives no direction leaves the present one and its arrow untouched.
    if (!request)
        return;
    // Set before the arrow is made, so that it points the right way from the start.
    request->SetReversed(isReversed);
    m_request = request;
    CreateVectorNode();
}

void QVxGetVectorState::Reset()
{
    // Returns to the time before the first pick; the node and the component from SetPartNode stay.
    RemoveGraphics();
    m_request = nullptr;
    m_selections->RemoveAll();
}

// --- What the view shows ---------------------------------------------------------------------------------------------

void QVxGetVectorState::AddGraphics(const TQuRef<VOxDisplayList>& list, const SmartPtr<QVxGetVectorReq>& request,
                                    const SmartPtr<VOxSelection>& selection)
{
    if (!request || !request->IsValid())
        return;
    const auto edge = DynamicCast<QIxEdgeSelection>(selection);
    // The line runs past the edge at both ends: an edge of length 10 gives 12 on each side of the
    // base point, anything else 2.
    const double length = edge ? vyx::edge_length(edge->Edge()) + 2 : 2; // on each side
    // The request has its own coordinates, and its transform brings the line into those of the
    // scene.
    const PkGePoint3d base = request->GetTransform() * request->GetBasePoint();
    const PkGeVector3d reach = request->GetTransform() * request->GetDirectionForPreview() * length;
    list->Add(TQuRef<VOxDisplayListItem>(new VOxDisplayListLine(base - reach, base + reach)));
}

void QVxGetVectorState::GetArrow(PkGePoint3d& point, PkGeVector3d& direction) const
{
    // The arrow becomes a child of the part's node, so its position is wanted in the node's
    // coordinates. The inverse of the path's transform leads there from the scene.
    const PkGeMatrix3d toNode = m_path.NetXform().inverse();
    point = toNode * (m_request->GetTransform() * m_request->GetBasePoint());
    direction = toNode * m_request->GetDirection();
}

void QVxGetVectorState::CreateVectorNode()
{
    // An arrow that exists is moved and not made a second time, so the node has at most one from
    // here.
    if (m_arrow)
        return UpdateVectorNode();
    if (!m_partNode || !m_request || !m_request->IsValid())
        return;
    PkGePoint3d point;
    PkGeVector3d direction;
    GetArrow(point, direction);
    // The constructor drops the two heads for an axis, so both flags are never set at once.
    m_arrow = TQuOwned(new QVxVectorPreviewNode(point, direction, m_isAxis, m_isTwoHeaded));
    ReattachPreviewNode();
}

void QVxGetVectorState::UpdateVectorNode()
{
    // Called for each flip, also when there was no node to make an arrow for.
    if (!m_arrow || !m_request)
        return;
    PkGePoint3d point;
    PkGeVector3d direction;
    GetArrow(point, direction);
    m_arrow->UpdateVector(point, direction);
    UpdateActiveViews();
}

void QVxGetVectorState::ReattachPreviewNode()
{
    if (!m_arrow || !m_partNode)
        return;
    m_partNode->AddChild(m_arrow);
    // A copy, because m_path has to go on ending at the part for GetArrow.
    VOxScenePath path = m_path;
    path.Push(m_arrow);
    QVxSceneNodeUtil::MakeNodeOccurenceVisible(*m_arrow, path);
    UpdateActiveViews();
}

void QVxGetVectorState::RemovePreviewNode()
{
    if (!m_arrow || !m_partNode)
        return;
    m_partNode->RemoveChild(m_arrow);
    // Takes back what MakeNodeOccurenceVisible did when the arrow was attached.
    QVxSceneNodeUtil::RemoveOccurenceVisibilityAttribute(*m_arrow);
    UpdateActiveViews();
}

void QVxGetVectorState::RemoveGraphics()
{
    // The arrow has to leave its parent before it's let go. Without an arrow both steps do
    // nothing, so repeated calls do no harm.
    RemovePreviewNode();
    m_arrow.reset();
}

void QVxGetVectorState::UpdateActiveViews() const
{
    // Without an active document there is nothing to redraw.
    if (ZOxSceneDoc* document = KAxDocUtil::GetActiveDocument())
        document->UpdateViews(ZOX_UPDATE_SCENE);
}
