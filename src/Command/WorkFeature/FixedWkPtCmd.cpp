/*
 * Creates work points at free coordinates and moves existing ones. Creation has two steps: a
 * selector finds the start place from a pick or the pre-selection, then a triad starts there, and
 * each of its endings but Cancel sends a request for a point. QVxFixedWkPtCmdState owns both steps
 * and names the running one in m_currentChild, which the command also asks for its selection set
 * and filter. Moving needs no start pick: OnActivate loads the triad with the selected point, and
 * OnTerminate turns the resulting position into a request that edits that point.
 */
#include "Command/WorkFeature/FixedWkPtCmd.h"

#include "Command/WorkFeature/Resources.h"
#include "JAx/Message.h"
#include "KU/SelectionFilter.h"
#include "MFC/CmdUI.h"
#include "QiKy/FlatPatternUtil.h"
#include "QvSrv/Input/GetPointReq.h"
#include "QvSrv/Selection/WorkFeature/WorkpointSelection.h"
#include "QvSrv/Triad/XfmSceneUtil.h"
#include "QvSrv/WorkFeature/CGUtil.h"
#include "QvSrv/WorkFeature/CoordWorkPointReq.h"
#include "QvVoObjects/WorkFeature/WorkFeatureNode.h"
#include "Scene/Mesh/MeshFilter.h"
#include "Scene/Mesh/MeshSelInferEngine.h"
#include "Scene/Part/EdgeFilter.h"
#include "Scene/Part/VertexFilter.h"
#include "Scene/Sketch/SketchFilter.h"
#include "Scene/Sketch3D/Sketch3dFilter.h"
#include "Scene/Work/WorkFeatureFilter.h"
#include "Util/ModelingChange.h"
#include "ZOSrv/CommandCtx.h"
#include "ZOSrv/DocUtil.h"
#include "ZOSrv/SceneDoc.h"
#include "ZOUI/Command/ContextualCommands.h"
#include "ZOUI/Frame/View.h"
#include "ZOUI/MenuContext.h"
#include "ky/Part/DerivedPartUtil.h"

using Context = ZOxSceneDoc::ECommandContext;

// --- The place to start from -----------------------------------------------------------------------------------------

BEGIN_MESSAGE_MAP(QVxInitPosSelector, QVxSelectorState)
END_MESSAGE_MAP()

QVxInitPosSelector::QVxInitPosSelector() : m_ownFilter(std::make_unique<ZOxSelectionFilter>())
{
    using Vertices = QIxVertexFilter;
    using Midpoints = QIxEdgeMidpointFilter;
    // Take tests against this same filter, so a pre-selected object has to pass what a picked one
    // does.
    m_ownFilter->Add(MakeCounted<Vertices>(Vertices::SurfaceBodies | Vertices::SurfaceBodiesAmongOthers));
    m_ownFilter->Add(MakeCounted<Midpoints>(Midpoints::Line | Midpoints::Circle | Midpoints::Ellipse |
                                            Midpoints::OtherCurve | Midpoints::SurfaceBodies |
                                            Midpoints::BodiesAmongOthers));
    m_ownFilter->Add(MakeCounted<QVxWorkpointFilter>());
    m_ownFilter->Add(MakeCounted<WUxPointFilter>());
    m_ownFilter->Add(MakeCounted<J4xPointFilter>());
    m_ownFilter->Add(MakeCounted<VOxMeshVertexFilter>());
    m_ownFilter->Add(MakeCounted<VOxMeshEdgeMidPointFilter>());
    SetFilter(m_ownFilter.get());
    const auto adjustor = std::make_shared<QVxSelectAdjustor>();
    QVxSelectAdjustorUtil::AddSelectionInferEngines(adjustor.get());
    SetAdjustor(adjustor);
    SetFlags(SelectOne);
    SetUseStatusStr(true);
    SetStatusStr(JAxUtil::LoadJAxMessage(MSG_CG_PICK_START));
}

QVxInitPosSelector::~QVxInitPosSelector()
{
    // Members die before the base class does, so the base has to let go of its plain pointer to
    // m_ownFilter first.
    SetFilter(nullptr);
}

YUxEventTarget* QVxInitPosSelector::OnActivate()
{
    // A fresh set for each activation, so that picks of an earlier run don't count in this one.
    SetSelectionSet(MakeCounted<ZOxSelectionSet>());
    return QVxSelectorState::OnActivate();
}

// Used for the pre-selection as well as for picks. Null, a selection the filter rejects and one
// that yields no point request all give false and leave m_pickedPoint as it was.
bool QVxInitPosSelector::Take(const SmartPtr<ZOxSelection>& selection)
{
    const SmartPtr<QVxGetPointReq> point = selection && m_ownFilter->Qualify(selection)
                                               ? QVxGetPointReq::GetRequestFromSelection(VOxToSceneSelection(selection))
                                               : nullptr;
    // The request gives the point in root coordinates, but the work point is made in the edited
    // part. If that part sits 10 along x in the root, a pick at (15, 0, 0) becomes (5, 0, 0).
    if (point)
        m_pickedPoint = QVx3dXfmSceneUtil::GetXformFromEditedPartToRoot().inverse() * point->GetPoint();
    return bool(point);
}

YUxTargetStatus QVxInitPosSelector::OnAccept(const SmartPtr<ZOxSelectionSet>& pick, YUxEvent*)
{
    // The smart pointer keeps the selection alive through RemoveAll, even if the pick is the
    // selector's own set. None or several at once count as no pick.
    const SmartPtr<ZOxSelection> picked = pick->GetCount() == 1 ? pick->GetFirst() : nullptr;
    GetSelectionSet()->RemoveAll(); // a pick that can't be used mustn't end the step
    // The empty status leaves the step running, and the user can pick again.
    if (!Take(picked))
        return {};
    SetFinished();
    return yux::kDone;
}

// --- New points ------------------------------------------------------------------------------------------------------

BEGIN_MESSAGE_MAP(QVxFixedWkPtCmdState, ZOxComplexState)
END_MESSAGE_MAP()

QVxFixedWkPtCmdState::QVxFixedWkPtCmdState() = default;
QVxFixedWkPtCmdState::~QVxFixedWkPtCmdState() = default;

// Returns null on each path: the child to run is handed out by OnNextState, from m_currentChild. A
// suitable pre-selection skips the picking step, as StartTriad then replaces the selector as the
// current child.
YUxEventTarget* QVxFixedWkPtCmdState::OnActivate()
{
    // The selector exists from the first activation until OnTerminate, so activating again in
    // between doesn't throw away the running step.
    if (m_positionSelector)
        return nullptr;
    m_positionSelector = std::make_unique<QVxInitPosSelector>();
    m_currentChild = m_positionSelector.get();
    if (m_positionSelector->Take(GetPreSelectionSet()->GetFirst()))
        StartTriad();
    return nullptr;
}

void QVxFixedWkPtCmdState::OnTerminate(int64_t)
{
    // Cleared first, since it points into one of the two objects that are deleted next.
    m_currentChild = nullptr;
    m_moveState.reset();
    m_positionSelector.reset();
}

void QVxFixedWkPtCmdState::StartTriad()
{
    // Only a translation, so the triad starts with its axes parallel to those of the edited part.
    const PkGeVector3d start = m_positionSelector->GetPickedPoint().asVector();
    m_moveState = std::make_unique<QVx3dXfmObjectCmdState>(PkGeMatrix3d().setToTranslation(start));
    m_moveState->SetIfRepeatable(true);
    m_moveState->SetMoveTriadOnlyEnabled(false);
    m_currentChild = m_moveState.get();
}

// After Apply the triad goes on from where it was applied.
void QVxFixedWkPtCmdState::OnChildFinished(ZOxState* child, int64_t reason)
{
    // Other reasons don't mean that the child has completed its step, so m_currentChild stays.
    if (reason != yux::kDone && reason != yux::kCancel)
        return;
    // After a cancelled pick m_currentChild stays null, OnNextState has nothing to offer and no
    // triad appears. After a successful one StartTriad sets it again.
    if (child == m_positionSelector.get()) {
        m_currentChild = nullptr;
        if (reason == yux::kDone)
            StartTriad();
        return;
    }
    const QVx3dXfmCmdState::EButtonType button = m_moveState->GetFinalButtonPressed();
    // Apply keeps the triad as the current child, so it runs again for another point. With the
    // other buttons there is no next child, but only Cancel leaves without making a point.
    if (button != QVx3dXfmCmdState::Apply)
        m_currentChild = nullptr;
    if (button == QVx3dXfmCmdState::Cancel)
        return;
    m_moveState->SetInitialXformOfTriad(m_moveState->GetAppliedXformOfTriad());
    CreateWorkPoint();
}

// The document tells the user when it fails.
void QVxFixedWkPtCmdState::CreateWorkPoint()
{
    const auto part = TQuRefCast<KYxPart>(KYxComponent::Of(GetDocument()->GetTQuDb()));
    // Adding the translation to the origin turns the vector into a point. A rotation of the triad
    // has no effect on the result.
    const PkGePoint3d place = PkGePoint3d::kOrigin + m_moveState->GetAppliedXformOfTriad().translation();
    const auto request = MakeCounted<CoordWorkPointReq>(place, part);
    GetDocument()->ProcessChangeRequest(*MakeCounted<QVxCGRequestWrapperReq>(request, part));
    UpdateViews(ZOX_UPDATE_SCENE);
}

void QVxFixedWkPtCmdState::OnExtendContextMenu(ZOxMenuContext* menu)
{
    if (m_currentChild == m_positionSelector.get()) // the triad has an entry of its own
        ZOxContextualCommands::Get().InsertContextualCommand(UINT(-1), menu, ZOX_CONTEXTUAL_CANCEL);
}

IMPLEMENT_DYNAMIC(QVxFixedWkPtCmd, ZOxDocStateCmd)

BEGIN_MESSAGE_MAP(QVxFixedWkPtCmd, ZOxDocStateCmd)
ON_COMMAND(ID_CG_FIXED_POINT, OnCommand)
ON_UPDATE_COMMAND_UI(ID_CG_FIXED_POINT, OnUpdateFixedWorkPoint)
END_MESSAGE_MAP()

QVxFixedWkPtCmd::QVxFixedWkPtCmd(ZOxSceneDoc* document) : ZOxDocStateCmd(document, true), m_resolver(&m_state) {}

SmartPtr<ZOxSelectionSet> QVxFixedWkPtCmd::GetSelectionSet()
{
    // The cast gives null for a null child as well as for one that is no selector, so there is no
    // selection set outside the picking step.
    const auto* selector = dynamic_cast<QVxSelectorState*>(m_state.GetCurrentChild());
    return selector ? selector->GetSelectionSet() : nullptr;
}

ZOxSelectionFilter* QVxFixedWkPtCmd::GetSelectionFilter()
{
    const auto* selector = dynamic_cast<QVxSelectorState*>(m_state.GetCurrentChild());
    return selector ? selector->GetFilter() : nullptr;
}

void QVxFixedWkPtCmd::OnUpdateFixedWorkPoint(CCmdUI* ui)
{
    // Either lookup may return null. That counts as no active sketch and as no flat pattern being
    // edited, and doesn't disable the command.
    const QVxCommandCtx* sketch = GetDocument()->GetCommandContext(Context::Sketch, false);
    const auto* flatPattern = TQu::StaticInterfaceSet().Find<QOxFlatPatternUtil>(JAxGuidForQOxFlatPatternUtil);
    if ((sketch && sketch->IsActive()) || !CanMakeWorkFeatures(*GetDocument()) ||
        (flatPattern && flatPattern->IsEditingFlatPattern(GetDocument())))
        ui->Enable(false);
    else
        OnUpdateCommand(ui);
}

// --- Points that are there -------------------------------------------------------------------------------------------

IMPLEMENT_DYNAMIC(QVxFixedWkPtEditCmd, ZOxDocStateCmd)

BEGIN_MESSAGE_MAP(QVxFixedWkPtEditCmd, ZOxDocStateCmd)
ON_COMMAND(ID_CG_EDIT_FIXED_POINT, OnCommand)
ON_UPDATE_COMMAND_UI(ID_CG_EDIT_FIXED_POINT, OnUpdateMovePoint)
ON_FRAMEWORK_EVENT(ZOX_MENU_EDIT, OnExtendEditMenu)
END_MESSAGE_MAP()

QVxFixedWkPtEditCmd::QVxFixedWkPtEditCmd(ZOxSceneDoc* document)
    : ZOxDocStateCmd(document, true), m_resolver(&m_moveState)
{
    // One point is moved once, so unlike the triad for new points this one isn't repeatable.
    m_moveState.SetIfRepeatable(false);
    m_moveState.SetMoveTriadOnlyEnabled(true);
}

SmartPtr<ZOxSelectionSet> QVxFixedWkPtEditCmd::GetSelectionSet()
{
    const auto* selector = dynamic_cast<QVxSelectorState*>(m_moveState.GetCurrentState());
    return selector ? selector->GetSelectionSet() : nullptr;
}

ZOxSelectionFilter* QVxFixedWkPtEditCmd::GetSelectionFilter()
{
    const auto* selector = dynamic_cast<QVxSelectorState*>(m_moveState.GetCurrentState());
    return selector ? selector->GetFilter() : nullptr;
}

// Goes through the selections in order and passes over what doesn't fit. With an edge, an origin
// point and a placed work point selected, the third is returned. Points that aren't placed, that
// are derived or that belong to another document than the active one are passed over too. The menu
// entry, the update handler and OnActivate share this test, so they agree on what can be moved.
TQuRef<KYxPoint3> QVxFixedWkPtEditCmd::FindWorkPoint(const SmartPtr<ZOxSelectionSet>& selections) const
{
    for (const SmartPtr<ZOxSelection>& selection : selections->GetSelections()) {
        const auto picked = DynamicCast<QVxWorkpointSelection>(selection);
        const TQuRef<KYxPoint3> point = picked ? picked->GetWorkpoint() : nullptr;
        if (point && point->HasState(KYxGeometry3::Placed) && !point->HasState(KYxGeometry3::OfOrigin) &&
            !KYxDerivedPartUtil::IsGeometryDerived(*point) &&
            KAxDocUtil::DocumentOf(point) == KAxDocUtil::GetActiveServerDocument())
            return point;
    }
    return nullptr;
}

void QVxFixedWkPtEditCmd::OnUpdateMovePoint(CCmdUI* ui)
{
    // The base class decides first. The check after it can only disable, so it never enables what
    // the base has turned off.
    OnUpdateCommand(ui);
    if (!FindWorkPoint(GetPreSelectionSet()))
        ui->Enable(false);
}

int QVxFixedWkPtEditCmd::OnExtendEditMenu(ZOxCtxMenuExtender* extender)
{
    const auto isActive = [this](Context context) {
        return GetDocument()->GetCommandContext(context, true)->IsActive();
    };
    // The entry goes to the top of the menu, and its command ID serves as the message ID of its
    // text too.
    if (!isActive(Context::Sketch) && !isActive(Context::Sketch3d) && FindWorkPoint(extender->GetSelectionSet()))
        extender->GetMenuContext()->InsertMenuW(0, MF_BYPOSITION, ID_CG_EDIT_FIXED_POINT,
                                                JAxUtil::LoadJAxMessage(ID_CG_EDIT_FIXED_POINT));
    return 0;
}

void QVxFixedWkPtEditCmd::OnActivate()
{
    ZOxDocStateCmd::OnActivate();
    m_workPoint = FindWorkPoint(GetPreSelectionSet());
    if (!m_workPoint)
        return GetEventContext()->SetResolver(nullptr); // the command ends
    // Triad and object start from the same transform, so the applied transform of the object
    // directly gives the new position of the point, not a displacement from the old one.
    const auto place = PkGeMatrix3d().setToTranslation(m_workPoint->GetPoint().asVector());
    const auto node = TQuRefCast<QVxWorkpointNode>(QVxCGUtil::GetSceneNode(m_workPoint));
    m_moveState.SetInitialXformOfTriad(place);
    m_moveState.SetInitialXformOfObject(place);
    m_moveState.SetObject(m_workPoint);
    // A point without a scene node is moved without a display list.
    m_moveState.SetObjectDL(node ? node->GetDisplayList() : nullptr);
}

// The change is made here and not when a button is pressed, so each way of ending the command
// except Cancel commits a changed position. The results are read from m_moveState before the base
// class terminates.
void QVxFixedWkPtEditCmd::OnTerminate(int64_t reason)
{
    // Empties the member, so no point is kept between runs. It is null already when OnActivate
    // found none, and then no request is made.
    const TQuRef<KYxPoint3> point = std::exchange(m_workPoint, nullptr);
    const PkGePoint3d place = PkGePoint3d::kOrigin + m_moveState.GetAppliedXformOfObject().translation();
    const bool isCancelled = m_moveState.GetFinalButtonPressed() == QVx3dXfmCmdState::Cancel;
    // A point that ends where it was makes no request, so the document isn't changed for nothing.
    if (point && !isCancelled && !place.isEqualTo(point->GetPoint())) {
        const auto request = MakeCounted<CoordWorkPointReq>(place, point->GetPart());
        // Makes the request change this point instead of adding another one.
        request->SetEditFeature(point, point->GetPrevious());
        GetDocument()->ProcessChangeRequest(*MakeCounted<QVxCGRequestWrapperReq>(request, point->GetPart()));
        UpdateViews(ZOX_UPDATE_SCENE);
    }
    // The state is a member and lives on after the run, so it has to drop the point and its
    // graphics here.
    m_moveState.SetObject(nullptr);
    m_moveState.SetObjectDL(nullptr);
    ZOxDocStateCmd::OnTerminate(reason);
}
