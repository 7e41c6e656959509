/*
 * Shows a feature in the views while it is being placed. The shared base hangs an observer into
 * each scene view of the topmost document and takes it out again at shutdown. The minimal engine
 * just moves the feature's node, while the ideal engine can also compute the target body and show
 * the result. The punch tool engine builds on the ideal one and repeats the work for each further
 * centre point, with node copies during a move and with successive updates during a computation.
 * Initialize has to build the node tree before a preview can show anything, and shutdown undoes
 * the derived parts first.
 */
#include "Command/Placement/Feature/ShownPreviewEngines.h"

#include "Command/Placement/Feature/ProviderCoordinator.h"
#include "QvSrv/Placement/TooformUtil.h"
#include "VO/SceneView.h"
#include "Vy-Qoj/Topology.h"
#include "ZOSrv/DocUtil.h"
#include "ZOSrv/SceneDoc.h"

#include <ranges>

// --- In the views ----------------------------------------------------------------------------------------------------

void QVxShownPreviewEngine::Attach()
{
    // Views are registered once. A later call just gives the observer the present root node.
    if (!m_observer) {
        m_observer = std::make_unique<QVxCatalogSceneViewObserver>();
        const ZOxSceneDoc* document = KAxDocUtil::GetTopMostDocument(CatalogPlacementData()->GetViewDocument());
        for (POSITION position = document->GetFirstViewPosition(); position;)
            if (auto* view = dynamic_cast<VOxSceneView*>(document->GetNextView(position))) {
                view->AddSceneObserver(m_observer.get());
                view->AddSelectObserver(m_observer.get());
                // The window handle is kept instead of the view pointer, since a view may be
                // closed while the engine lives.
                m_views.push_back(view->GetSafeHwnd());
            }
    }
    m_observer->SetNode(GetRootNode());
}

template <class Work> void QVxShownPreviewEngine::ForEachView(const Work& work) const
{
    for (const HWND window : m_views) // some may have been closed
        if (auto* view = dynamic_cast<VOxSceneView*>(CWnd::FromHandlePermanent(window)))
            work(*view);
}

void QVxShownPreviewEngine::InvalidateViews(int updateState, bool erase)
{
    ForEachView([&](VOxSceneView& view) { view.InvalidateView(updateState, erase); });
}

void QVxShownPreviewEngine::PreviewEnable(int)
{
    // The argument isn't used: switching either way asks for a redraw, and what is visible is
    // decided in Preview.
    InvalidateViews(4, false);
}

void QVxShownPreviewEngine::PreviewShutdown()
{
    // Shutdown can run more than once, from the coordinator and again from the destructors. After
    // the first time there is no observer, and this part is skipped.
    if (m_observer) {
        ForEachView([&](VOxSceneView& view) {
            // The views hold a bare pointer to the observer, so they have to forget it before it
            // is deleted below.
            view.RemoveSceneObserver(m_observer.get());
            view.RemoveSelectObserver(m_observer.get());
        });
        if (ZOxSceneDoc* document = CatalogPlacementData()->GetViewDocument())
            document->UpdateViews(4);
    }
    m_observer = nullptr;
    m_views.clear();
    QVxFeaturePreviewEngine::PreviewShutdown();
}

void QVxShownPreviewEngine::Move(QVxInterfaceElementMachinery* machinery)
{
    if (machinery->GetRole() != QVxInterfaceElementMachinery::kTransformRole)
        return; // it says nothing about where the feature stands
    QVxCatalogPlacementDataCtx& context = *CatalogPlacementData()->GetDataCtx();
    // The context is brought up to date first, because the transform is then read from it.
    machinery->UpdatePlacement(context);
    Place(machinery->GetPlacementTransform(context));
}

// --- Moving what there is --------------------------------------------------------------------------------------------

QVxMinimalPreviewEngine::QVxMinimalPreviewEngine(QVxProviderCoordinator* coordinator,
                                                 QVxPlacementInterfaceCtx* placement)
    : QVxShownPreviewEngine(coordinator, placement, QVX_MINIMAL_PREVIEW)
{
}

QVxMinimalPreviewEngine::~QVxMinimalPreviewEngine()
{
    // Called here because virtual calls from a base class destructor no longer reach the derived
    // class.
    PreviewShutdown();
}

void QVxMinimalPreviewEngine::Initialize(ZOxSceneDoc* viewDocument, ZOxSceneDoc* sceneDocument,
                                         QVxPlacementCommandType commandType, const VYxBODY& body,
                                         const TQuRef<KYxFeature>& feature, const PkGeMatrix3d& matrix, bool isShown)
{
    // The tree is built even when nothing is to be shown. In that case the hints and the observers
    // are left out.
    if (!InitializeTree(viewDocument, sceneDocument, commandType, body, feature, matrix, true) || !isShown)
        return;
    InitializeHintPreview();
    Attach();
}

void QVxMinimalPreviewEngine::Preview(GenerateMode mode, QVxInterfaceElementMachinery* machinery, GenerateConditions)
{
    // This engine has no result to compute, so Compute just refreshes the hints.
    if (mode == Compute)
        UpdateHintPreview();
    if (mode != GenerateMode::Move || !machinery)
        return;
    Move(machinery);
    // When a placed feature is edited, the moved copy is not shown, but the views are still
    // redrawn.
    Show(GetCommandType() == QVX_EDIT_PLACED ? Nothing : Feature);
    InvalidateViews(4, false);
}

// --- Computing it ----------------------------------------------------------------------------------------------------

QVxIdealPreviewEngine::QVxIdealPreviewEngine(QVxProviderCoordinator* coordinator, QVxPlacementInterfaceCtx* placement,
                                             QVxSpecCatalogType type)
    : QVxShownPreviewEngine(coordinator, placement, type)
{
}

QVxIdealPreviewEngine::~QVxIdealPreviewEngine()
{
    PreviewShutdown();
}

void QVxIdealPreviewEngine::Initialize(ZOxSceneDoc* viewDocument, ZOxSceneDoc* sceneDocument,
                                       QVxPlacementCommandType commandType, const VYxBODY& body,
                                       const TQuRef<KYxFeature>& feature, const PkGeMatrix3d& matrix, bool isShown)
{
    // Unlike the minimal engine, this one hands isShown to the tree and goes by the answer alone.
    if (!InitializeTree(viewDocument, sceneDocument, commandType, body, feature, matrix, isShown))
        return;
    InitializeHintPreview();
    Attach();
}

TQuRef<KYxBody> QVxIdealPreviewEngine::FindBody() const
{
    // A body given to the engine comes first, then the first body of the source part. Null means
    // that there is neither.
    if (GetBody())
        return GetBody();
    const TQuRef<KYxPart>& part = CatalogPlacementData()->GetSourcePart();
    const std::vector<TQuRef<KYxBody>> bodies = part ? part->GetBodies() : std::vector<TQuRef<KYxBody>>();
    return bodies.empty() ? nullptr : bodies.front();
}

bool QVxIdealPreviewEngine::CanCompute() const
{
    const QVxCatalogPlacementData& data = *CatalogPlacementData();
    // A computation needs a target and an answer for the whole interface.
    if (!data.GetTarget() || !data.GetInterfaceCtx()->Satisfied())
        return false;
    const VYxBODY body = data.ReferenceBody(FindBody());
    // Having no body is fine, but one that is there must be solid.
    return !body || vyx::is_SolidBody(body);
}

bool QVxIdealPreviewEngine::CanPreview(GenerateMode mode) const
{
    // Moving needs no answers from the user, so it is possible from the start.
    return mode == GenerateMode::Move || CanCompute();
}

JAxResult QVxIdealPreviewEngine::UpdateTarget()
{
    // The tool is applied once. The punch tool engine has its own version for several points.
    return CatalogPlacementData()->UpdateTarget();
}

JAxResult QVxIdealPreviewEngine::Compute(QVxInterfaceElementMachinery* machinery)
{
    QVxCatalogPlacementData& data = *CatalogPlacementData();
    QVxCatalogPlacementDataCtx& context = *data.GetDataCtx();
    // The state has to return to Idle at the end, so errors are collected and the function has no
    // early return.
    context.computeState = QVxCatalogPlacementDataCtx::Computing;
    // The base is set anew each time, so that a computation doesn't build on the result of the one
    // before.
    data.SetBase(data.ReferenceBody(FindBody()));

    JAxResult result;
    for (const auto& element : data.GetInterfaceCtx()->Elements()) {
        QVxInterfaceElementMachinery& each = *element->GetElementMachinery();
        // The first error is kept, yet the other elements are still updated. If the second of
        // three fails, the first and third still put their results into the feature, and the error
        // of the second is returned.
        if (const JAxResult error = each.UpdatePlacement(context); error.IsError())
            result = result.IsError() ? result : error;
        else if (data.GetFeature())
            data.GetFeature()->SetState(element->GetStateIndex(), each.GetResult());
        // When the caller names no element, the first one with the transform role decides where
        // the feature stands.
        if (!machinery && each.GetRole() == QVxInterfaceElementMachinery::kTransformRole)
            machinery = &each;
    }
    // After an error the target is left as it is, because some of the feature's inputs may be out
    // of date.
    if (result.IsOk())
        result = UpdateTarget();
    GetPartNode()->Update(); // no transaction tells it
    // The transform is stored in the data and used for the node in one step, so the two agree.
    // This happens after an error too, since the feature is then shown by itself.
    if (machinery && machinery->GetRole() == QVxInterfaceElementMachinery::kTransformRole)
        Place(data.featureTransform = machinery->GetPlacementTransform(context));
    context.computeState = QVxCatalogPlacementDataCtx::Idle;
    return result;
}

void QVxIdealPreviewEngine::Report(const JAxResult& result, GenerateConditions conditions) const
{
    // Any condition other than DropErrors posts the error.
    if (result.IsError() && conditions != DropErrors)
        result.PostResult();
}

void QVxIdealPreviewEngine::Preview(GenerateMode mode, QVxInterfaceElementMachinery* machinery,
                                    GenerateConditions conditions)
{
    // Without a base node there is no tree in which to show anything.
    if (!GetBaseNode())
        return;
    // A move changes the node's placement and leaves the target alone, which makes it fit for
    // following the cursor.
    if (mode == GenerateMode::Move) {
        if (!machinery)
            return;
        Move(machinery);
        Show(Feature);
        InvalidateViews(4, false);
        return;
    }
    const JAxResult result = Compute(machinery);
    Show(result.IsOk() ? Result : Feature); // what can't be part of the part is shown by itself
    UpdateHintPreview();
    Report(result, conditions);
}

// --- Punch tools -----------------------------------------------------------------------------------------------------

QVxPunchToolPreviewEngine::QVxPunchToolPreviewEngine(QVxProviderCoordinator* coordinator,
                                                     QVxPlacementInterfaceCtx* placement)
    : QVxIdealPreviewEngine(coordinator, placement, QVX_PUNCH_TOOL)
{
}

QVxPunchToolPreviewEngine::~QVxPunchToolPreviewEngine()
{
    PreviewShutdown();
}

void QVxPunchToolPreviewEngine::Initialize(ZOxSceneDoc* viewDocument, ZOxSceneDoc* sceneDocument,
                                           QVxPlacementCommandType commandType, const VYxBODY& body,
                                           const TQuRef<KYxFeature>& feature, const PkGeMatrix3d& matrix, bool isShown)
{
    QVxIdealPreviewEngine::Initialize(viewDocument, sceneDocument, commandType, body, feature, matrix, isShown);
    // The base version returns nothing, so the base node tells whether the tree was built.
    if (!GetBaseNode())
        return;
    // The copies get a group of their own, so they can be cleared without touching the rest of the
    // tree.
    m_group = TQuNew<QIxCatalogIntermediateNode>(TQu::TransientSegment());
    GetBaseNode()->AddChild(m_group);
}

size_t QVxPunchToolPreviewEngine::CountPoints() const
{
    // The cast is unchecked: this engine must be given punch tool placement data. A set that was
    // not handed over yet counts as no points.
    const auto& points = static_cast<QVxPunchToolPlacementData*>(CatalogPlacementData())->GetCenterPointSelSet();
    return points ? points->GetCount() : 0;
}

TQuRef<KYxBody> QVxPunchToolPreviewEngine::FindBody() const
{
    const TQuRef<KYxBody>& chosen = CatalogPlacementData()->GetInterfaceCtx()->GetUserSelectedBody();
    // A body the user has chosen goes before the usual search.
    return chosen ? chosen : QVxIdealPreviewEngine::FindBody();
}

// The target has the tool once: each stamp works on what the one before has left.
JAxResult QVxPunchToolPreviewEngine::UpdateTarget()
{
    QVxCatalogPlacementData& data = *CatalogPlacementData();
    // This covers the first point, where the tool already stands, so the loop below begins at 1.
    JAxResult result = data.UpdateTarget();
    for (const auto& element : data.GetInterfaceCtx()->Elements()) {
        auto* punch = dynamic_cast<QVxPunchToolElementMachinery*>(element->GetElementMachinery());
        const size_t count = punch ? punch->GetRelativeTransforms().size() : 0;
        // With three points the target is updated three times: once above, then for i = 1 and i =
        // 2, each on the body just made. The first error or a missing body ends the series.
        for (size_t i = 1; i < count && result.IsOk() && data.GetDataCtx()->body; ++i) {
            data.SetBase(data.GetDataCtx()->body->GetGeometry());
            punch->StandAt(i);
            result = data.UpdateTarget();
        }
        // The tool goes back to the first point even after an error, since the copies are placed
        // on the assumption that it stands there. With a single point it was never moved.
        if (count > 1)
            punch->StandAt(0);
    }
    return result;
}

// The feature stands at the first point itself.
void QVxPunchToolPreviewEngine::ShowStamps(const QVxPunchToolElementMachinery& machinery)
{
    // Each move builds the copies anew; without this they would pile up.
    ClearStamps();
    // Three transforms give two copies. Each node carries the matrix of one point and has the same
    // feature node as its child.
    for (const TQuRef<KYxTransform>& stamp : machinery.GetRelativeTransforms() | std::views::drop(1)) {
        const auto node = TQuNew<QIxCatalogIntermediateNode>(TQu::TransientSegment());
        node->SetMatrix(stamp->GetTransform());
        node->AddChild(m_featureNode);
        m_group->AddChild(node);
        m_stamps.push_back(node);
    }
}

void QVxPunchToolPreviewEngine::ClearStamps()
{
    for (const TQuRef<QIxCatalogIntermediateNode>& stamp : std::exchange(m_stamps, {})) {
        // The feature node is taken out first, so that destroying a copy can't take it along for
        // the others.
        stamp->RemoveAllChildren(); // they are shared
        m_group->RemoveChild(stamp);
        stamp->Destroy();
    }
}

void QVxPunchToolPreviewEngine::Preview(GenerateMode mode, QVxInterfaceElementMachinery* machinery,
                                        GenerateConditions conditions)
{
    // Unlike the ideal engine, this one does nothing when no element is named.
    if (!GetBaseNode() || !machinery)
        return;
    // Without points the tool has no place to stand, so both the copies and the feature disappear.
    if (CountPoints() == 0) {
        ClearStamps();
        Show(Nothing);
        InvalidateViews(4, false);
        return;
    }
    const auto* punch = dynamic_cast<const QVxPunchToolElementMachinery*>(machinery);
    QVxIdealPreviewEngine::Preview(mode, machinery, conditions);
    // During a move the copies stand in for the other points. After a computation they go, as the
    // result already contains the stamps; if it failed, the feature at the first point is what
    // remains.
    if (mode == GenerateMode::Move && punch)
        ShowStamps(*punch);
    else
        ClearStamps();
    // The copies change after the base class has done its part, so another redraw is needed.
    InvalidateViews(4, false);
}

bool QVxPunchToolPreviewEngine::CanPreview(GenerateMode mode) const
{
    // Even a move needs a point here, which the base class would allow without one.
    return CountPoints() > 0 && QVxIdealPreviewEngine::CanPreview(mode);
}

void QVxPunchToolPreviewEngine::PreviewShutdown()
{
    // The group goes before the base class shuts down, because the base node is still needed to
    // detach it. Clearing the reference afterwards lets a second shutdown skip this part.
    if (m_group) {
        ClearStamps();
        GetBaseNode()->RemoveChild(m_group);
        m_group->Destroy();
    }
    m_group = {};
    QVxIdealPreviewEngine::PreviewShutdown();
}
